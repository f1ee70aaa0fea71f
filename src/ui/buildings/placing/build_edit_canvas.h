// The map's editing mode: a shelf with what lies in storage, and the tools that place, move and paint (building_ui.h).
//
//   BuildEditCanvas::Edit({this, [](BuildEditCanvas& bar) { bar.OpenBuildFrame(BuildType::Decorative); }});
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class Building;
class BuildingUI;
class SetTileUI;
struct Placement;
enum class BuildType : int;

class BuildEditCanvas : public SingleCanvas<BuildEditCanvas> {
  CLASS(BuildEditCanvas, BaseCanvas)
 public:
  static constexpr bool endsWithScene = true;

  Ref<BuildingUI> buildingUI;
  Ref<SetTileUI> setTileUI;
  Ref<SimpleKroBehaviour> typeUnitPrefab, buildUnitPrefab;
  Ref<Object> buildChooseFrame, emptyHint;

  BuildType buildType{};
  Callback<void()> closeOnClick;   // at every close
  Event<void()> ChangeBuildFrame;  // a tab is shown

  // Gets it, opens it unless it is open, and hands it over.
  static void Edit(Callback<void(BuildEditCanvas&)> then = {});
  static bool IsEditing() { return singleton() && singleton()->isEnable(); }
  static BuildType TypeOf(std::string_view buildName);

  bool isEnable() const { return effective(); }
  bool isBuilding() const;
  bool isSettingTile() const;

  void OpenBuildFrame(BuildType type);
  void ShowStock();  // this tab, or the first on which a building waits
  void FlushOpenBuildFrame();
  void EnterBuildMode(Placement placement);  // in the middle of the view, which first finds room for it
  void EnterBuildMode(Placement placement, Vec3 pointer);
  void EnterSetTile(const std::string& tileName, bool isWater);

  void CloseOnClick();
  void onWake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void CloseNow(bool isManagerCommand) override;
  bool TakesFinger();

  SelfGrowthPrefab<SimpleKroBehaviour> typeUnits, buildUnits;
};
