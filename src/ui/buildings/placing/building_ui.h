// The two tools of the edit bar: one places or moves a building under the finger, the other paints floors.
#pragma once

#include <optional>

#include "buildings/building_data.h"
#include "core/collections/b_dictionary.h"
#include "data/items/cost.h"

class Building;
class UIMoveHandler;

struct Placement {
  BuildingESData record;           // name, level and mirroring
  int buildingESDataIndex = -1;    // in the storage of its name, when it comes from there
  Ref<Building> oldBuild{};        // moves this one instead of placing a new one
  bool okClickThenCloseUI = true;  // false: a decoration that is not from storage is followed by another
  Cost price{};                    // tested before each copy, and taken when it stands
  Callback<void()> OKCallback{}, CancelCallback{}, RetrieveCallback{};
};

class BuildingUI : public Component {
  CLASS(BuildingUI, Component)
 public:
  Ref<Object> btnsRoot;
  Ref<Object> btnsRoom;  // their row stays within it
  Ref<Button> backBtn, okBtn, flipXBtn, retrieveBtn;
  Ref<Text> okHint;
  Ref<Image> dragging;  // over the whole map while the ghost is out: any finger moves it
  Ref<UIMoveHandler> uiMoveHandler;

  Ref<Building> hintBuild;  // the ghost
  bool isBuilding = false, draggingHint = false;
  bool canBuildMsg = false;  // it fits where it is
  Event<void()> OnEnd;       // in whichever way, before the placement's own callback

  // Cancels the one that runs. Places are pixels of the screen.
  void StartBuild(Placement wanted, Vec3 defaultMousePosition);
  void OnMouseUp(Vec3 position);
  void SimulateMouseDown(Vec3 position);
  void SimulateMouseHold(Vec3 position);
  void FlushBuildHint();

  void FlipXBtnOnClick();
  void OKBtnOnClick();
  void BackBtnOnClick();
  void RetrieveBtnBtnOnClick();

  void onWake() override;
  void onLate() override;

 private:
  void LiftGhost();
  void CheckAt(Vec3 worldPoint);
  void ConfirmMove();
  void ConfirmNew();
  void TintGhost(Color tint);
  void ClearHintColor();
  void Back();

  Placement placement;
  Vec3 startScenePos, mousePosition, lastWillBuildPosition;
  std::vector<IntVec2> last;  // the footprint as it is coloured
  std::vector<std::pair<Ref<SortingGroup>, SortingLayer>> lifted_;
  std::vector<std::pair<Ref<Renderer>, Color>> tinted_;  // with their own colours
};

class SetTileUI : public Component {
  CLASS(SetTileUI, Component)
 public:
  Ref<Object> rootFrame;
  Ref<Text> tileTypeName;
  Ref<Image> 陆地或水池图标;
  const Picture *陆地 = nullptr, *水池 = nullptr;

  bool isSetting = false;

  void StartSetTile(const std::string& name, Callback<void()> ended, bool isWater);
  void MouseHold(Vec3 position);  // a press paints as well
  void MouseUp(Vec3 position);
  void YesBtnOnClick() { Back(); }
  void BackBtnOnClick();  // takes all strokes back
  void ParentUIChangeBuildType() { Back(); }
  void Back();

 private:
  void PaintTo(Vec3 position);
  void Paint(Vec3 position);
  bool MayPaint(IntVec2 cell, const std::string& oldName) const;

  std::string tileName;
  bool isPressed_ = false;  // since the brush came
  Vec3 paintedTo_;          // on the screen
  Callback<void()> callback;
  BDictionary<IntVec2, std::string> oldTileDict;
};
