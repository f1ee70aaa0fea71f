// The strip of open missions on the HUD. It shows them, pays them, and keeps offering what is finished until it is claimed.
// An arrow shows beginners the building of their first mission.
#pragma once

#include <memory>

#include "core/kro_behaviour.h"
#include "core/self_growth_prefab.h"
#include "core/time/countdown.h"

struct WorldLevelTask;
class ArchiveMissionAction;
class Building;
class GeneralMissionCanvas;

class MainCanvasMissionUIPanel : public Component {
  CLASS(MainCanvasMissionUIPanel, Component)
  SINGLETON(MainCanvasMissionUIPanel)
 public:
  using Mission = std::shared_ptr<ArchiveMissionAction>;
  static constexpr size_t mostCards = 6;  // and the campaign's

  Ref<Object> 箭头;
  Ref<SimpleKroBehaviour> unitPrefab;
  std::vector<const Picture*> missionIcon;
  Ref<::GeneralMissionCanvas> GeneralMissionCanvas;  // its own, which it shows and hides by itself
  Ref<Button> closeMask, 任务按钮;
  Ref<Image> 任务边框;

  void Flush();    // rebuilds it, as soon as the HUD is alone on the screen
  void Refresh();  // now, if a Flush is waiting

  void OpenGeneralMissionCanvas(const Mission& mission);
  void OnWorldTaskClick(const WorldLevelTask* task);  // shows it once the player is free
  void OnWorldTaskShow(const WorldLevelTask* task);
  void CloseGeneralMissionCanvas(Callback<void()> onClose = {});
  bool WindowShows() const;
  void OnClickCloseGeneralMissionCanvas();
  void 领取奖励(const Mission& mission);  // pays once, whichever window asks
  void 任务边框动画();
  void ForgetFirstCard() { firstTitle.clear(); }  // so that the next one does not open by itself

  void onWake() override;
  void onEnable() override;
  void onLate() override;
  void onDisable() override;

 private:
  void ShowCard(SimpleKroBehaviour& card, const Mission& mission);
  void PointAtBuildingOf(const std::string& title);
  void AddStoryCard();
  void ShowIn(::GeneralMissionCanvas& window, const Mission& mission, Callback<void()> afterGoTo);
  void OpenWindow();
  void PresentMissions();
  bool MayRemind() const;
  void Remind();
  void OpenNewFirstCard();

  static constexpr float rollSeconds = 0.26f;
  SelfGrowthPrefab<SimpleKroBehaviour> units_;
  std::vector<Mission> 等待领取奖励;
  Ref<Object> firstCard_;
  std::string firstTitle, hintTitle;
  Ref<Building> hintBuild_;
  Countdown cd_{1};
  bool needRefresh = false;
};
