// 委托板: a card for each commission, on which it is taken, manned, hurried and paid. A card remembers the squad that
// was chosen for it; one that is under way knows its own, and nothing here changes it.
#pragma once

#include "ui/buildings/building_window.h"
#include "ui/disciples/disciple_choice.h"

class TravelDoorCanvas;
struct TravelJob;

class TravelDoorUnitUI : public Component {
  CLASS(TravelDoorUnitUI, Component)
 public:
  enum class TravelShowType { 未领取, 小队选择, 已领取, 未解锁 };

  Ref<Object> 任务面板未领取, 小队选择面板, 任务面板已领取, 未解锁;
  Ref<Text> travelName, needTime, 推荐灵根, 推荐境界, minBodyCount, level, flushTimeText;
  Ref<Image> 任务级别框;
  std::vector<const Picture*> 任务级别框集;
  std::vector<Ref<Object>> awards, bodyBtns;
  Ref<Image> greatSuccessAmount, timeRightAmount;
  Ref<Text> greatSuccessText, squadTime, squadDemands, jobName, jobRunningText, timeRightText;
  Ref<Figure> teamSpine;
  Ref<Object> notCompleteTrams, completeTrams;

  DiscipleList bodys;  // one for each button; none: an empty place

  void Show(TravelDoorCanvas& window, int slot, TravelShowType type);
  void BodySet(size_t i, DiscipleRecord characterData, bool refreshUINow);
  void Refresh();  // whom it shows
  void RefreshUI();
  void ShowRerolls();
  void FlushIsStartTravel();
  bool ShowsSquad() const { return travelShowType == TravelShowType::小队选择; }
  DiscipleList OrderAllPlayerHuman() const;
  static float TimeFactor(const DiscipleList& squad);

  void FlushOnClick();
  void GetOnClick() { Show(TravelShowType::小队选择); }
  void 返回未领取状态() { Show(TravelShowType::未领取); }
  void AutoTeamOnClick();
  void GoToTravelOnClick();
  void SpeedUpBuildingOnClick();
  void TravelCompleteAndGetReward();
  void UnlockOnClick();

  void onFrame() override;

 private:
  TravelJob& job() const;
  DiscipleList Squad() const;  // without the empty places
  void Show(TravelShowType type);
  void ShowFreshOffer();
  void ShowOffer();
  void DropUnavailable();
  void ChooseFor(size_t place);
  void OpenMenuOf(size_t place);

  Ref<TravelDoorCanvas> canvas;
  int index = 0;
  TravelShowType travelShowType = TravelShowType::未领取;
  std::string_view showSkin;  // what the squad's figure plays; empty: it is not dressed yet
  Countdown timer{secondsLook};
};

class TravelDoorCanvas : public SingleBuildingWindow<TravelDoorCanvas> {
  CLASS(TravelDoorCanvas, BuildingWindow)
 public:
  std::vector<Ref<TravelDoorUnitUI>> units;

  void Show();
  void Refresh() override;
  // Whom the player does not see in a squad, another one may take.
  bool IsInSquad(int64_t onlyID) const;
  void onWake() override;
  void onFrame() override;

 private:
  Countdown cd{secondsLook};
};
