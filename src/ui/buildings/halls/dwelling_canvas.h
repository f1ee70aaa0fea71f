// Who lives in a dwelling: the disciples fill all dwellings in turn, ten to a room. And the small window of the gate.
#pragma once

#include <span>

#include "ui/buildings/building_window.h"

class CharacterData;
class Dwelling;

class DwellingCanvas : public SingleBuildingWindow<DwellingCanvas> {
  CLASS(DwellingCanvas, BuildingWindow)
 public:
  using Places = std::vector<Ref<Object>>;

  Ref<Button> 升级按钮;
  Ref<Text> 升级按钮Text;
  Ref<Object> room0, room1;
  Places room0BodyUnits, room1BodyUnits;

  void Show(Dwelling* dwelling);
  static void ShowRoom(const Places& places, std::span<const std::shared_ptr<CharacterData>> residents);
  void CloseOnClick();
};

class FrontDoorCanvas : public SingleBuildingWindow<FrontDoorCanvas> {
  CLASS(FrontDoorCanvas, BuildingWindow)
 public:
  void Show();
  void GetBodyBtnOnClick();
  void Back() { Close(); }
};
