// The card of a building's first work slot: who works there, his mood and best traits, and the lock that keeps him.
//
//   workerUpFrame->UpdateUI(BuildingDetailsCanvasWorkerUpFrame::WorkerAt(*building), building, "生产速度");
#pragma once

#include "disciples/character_data_order_by.h"

class Building;
class CharacterData;
class Worker;

class BuildingDetailsCanvasWorkerUpFrame : public Component {
  CLASS(BuildingDetailsCanvasWorkerUpFrame, Component)
 public:
  Ref<Figure> skeleton;
  Ref<Text> bodyName, lockWorkText;
  Ref<Image> MoodImage;
  Ref<Button> lockWorkBtn;
  Ref<Object> vacantHint;
  std::vector<Ref<Button>> 性格Btns;
  std::vector<const Picture*> 心情图标, 资质品质图标;  // the lowest first

  Ref<Worker> worker;

  // Who is in the slot, else who is locked to it and away; none otherwise.
  static Worker* WorkerAt(Building& building, int slot = 0);
  // Lets the player choose among all who work in the sect, and locks him to the first slot.
  static void ChooseWorker(Building& workplace);
  static void ChooseWorker(Building& workplace, int slot, Callback<CharacterDataOrderBy::List()> candidates,
                           排序类型 order);

  // Traits whose description holds the words come first.
  void UpdateUI(Worker* shown, Building* workplace, std::string_view 显示词条包含字则优先显示);
  void LockWorkBtnOnClick();
  void BodyDetailOnClick();
  void onFrame() override;

 private:
  std::shared_ptr<CharacterData> Holder() const;  // whom it shows
  void ShowTraits(const CharacterData* disciple, std::string_view keyword);
  void ShowLock();
  void ShowName();

  Ref<Building> building;
  std::string_view shownState_;
};
