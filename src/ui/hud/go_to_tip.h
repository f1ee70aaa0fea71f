// Where 前往 leads: to a building and into its window, to a screen, or to a toast that says why not yet. Places on the sect
// map are reached from any scene.
//
//   GoToTipComponent::GoToTip(TipType::交易阁);      // from below the HUD: OnGoToTip(TipType::交易阁)
//   GoToTipComponent::GotoFactory("灵木");           // to what makes it
#pragma once

#include <string>

#include "notices/pass_tasks.h"
#include "notices/tip_type.h"

class ArchiveMissionAction;
class Body;
class Building;
enum class 清理类型 : int;

struct GoToTipComponent {
  static bool CheckCanGoToTip(TipType tipType);
  static void GoToTip(TipType tipType);
  static void GoToTip(const ArchiveMissionAction& archiveMissionAction);
  static void GoToTip(TXZTaskType txzTaskType);
  static void GoToShopPanel(TipType tipType, int pages, const std::string& lineName = {});

  static void GotoBuilding(const std::string& buildName);
  static void GotoBuilding(清理类型 i清理类型);
  static void GotoBuilding(TipType tipType);
  static void GotoFactory(TipType tipType);
  static void GotoFactory(const std::string& outPutName);
  static std::string GetFactoryNameFormOutName(const std::string& outPutName);  // empty when nothing makes it
  // For one that does not stand: its site, else the shelf on which it lies. In the sect only.
  static bool MoveToWhatIsOwned(const std::string& buildingName);
  // The same, or its card in the shop while the player owns fewer than wanted.
  static void TryOpenBuildingCanvas(const std::string& buildingName, int wanted = 1);
  static void MoveToBuilding(Ref<Building> building);
  static void MoveToBody(Ref<Body> body);

  // True when "Main" has to be loaded first: the action then runs once its buildings stand, and the caller stops.
  static bool CheckMainAndBuildLoad(Callback<void()> action);

  // Bring a row of a list into view.
  static void ScrollToChild(Ref<ScrollView> scrollRect, Ref<Object> child, float delayTime);
  static void ScrollToChild_X(Ref<ScrollView> scrollRect, Ref<Object> child, float doTime);
};
