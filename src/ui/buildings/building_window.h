// The base of the windows that a tap on a building opens: the building shown, its name and level, the level-up button
// with its hint, and the way back to the map.
//
//   class WarehouseCanvas : public SingleBuildingWindow<WarehouseCanvas> {
//     CLASS(WarehouseCanvas, BuildingWindow)
//     void Show(Warehouse* warehouse) { Bind(warehouse); ... }
//
// Which class opens which window: the table in building_windows.cpp.
#pragma once

#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "ui/framework/base_canvas.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"

class Building;
class WorkAINode;
class WorkingSpace;

class BuildingWindow : public BaseCanvas {
  CLASS(BuildingWindow, BaseCanvas)
 public:
  Ref<Text> buildName, buildLevel;  // a template names those that it has
  Ref<Object> 升级提示, levelUpFace;

  void LevelUpOnClick();  // the window closes when the upgrade begins
  void CloseOnClick() { Close(); }
  void Refresh() override;

 protected:
  void CloseNow(bool isManagerCommand) override;
  // In place of the one before; none is fine. Its workers show at once.
  void Bind(Building* shown, std::string_view levelPattern = "等级:{0}级");
  // At each Refresh, which also follows when somebody has entered or left one of its work slots.
  virtual void OnWorkersChanged() {}
  bool IsLeftBehind() const;  // its building is gone, or the edit bar has taken the map

  Ref<Building> building;

 private:
  void StopListening();
  void ShowLevelUpHint(bool possible);
  void HearWorker(int slot, WorkingSpace*, WorkAINode*);
};

template <class X, class Base = BuildingWindow>
class SingleBuildingWindow : public SingleCanvas<X, Base> {
 public:
  static constexpr const char* folder = "UI/BuildingsUICanvas/";
};

// A small one on the map itself. It lies behind the HUD, whose buttons may lead away while it is open.
template <class X>
class MapSign : public SingleBuildingWindow<X> {
 public:
  void RefreshOrder() override {}  // its template says -1
  void onFrame() override {
    if (this->isOpen && this->IsLeftBehind()) this->Close();
  }
};

// What floats over the map for as long as the scene lasts, below the HUD and all windows. Whoever drags it drags the map.
template <class X>
class MapLayer : public SingleBuildingWindow<X, BaseCanvas>, public DragHandler {
 public:
  static constexpr bool endsWithScene = true;

  static X& Shown() {
    X& layer = *X::Instance();
    if (!layer.isOpen) layer.Open(CanvasType::ShowAlways);
    return layer;
  }
  void RefreshOrder() override {}  // its template says -1
  void OpenAnim(Callback<void()> callback) override {
    this->object().active() ? callback() : BaseCanvas::OpenAnim(std::move(callback));
  }
  bool drags(Vec2 way) const override { return way.length() > PlayerInteractionManager::widestTap; }
  void onDrag(const Pointer& pointer) override {
    CameraManager& view = *CameraManager::singleton();  // after a pinch it may follow the finger by itself
    if (!view.isDragging && Input::touches().size() == 1) view.DragBy(pointer.movement);
  }
};

// A building's picture for cards and dialogs. A missing one is logged, and the image stays as it is.
void ShowBuildingPicture(Object& image, std::string_view buildingName);
