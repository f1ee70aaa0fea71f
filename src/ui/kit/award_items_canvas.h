// The popup that shows what the player has just received. It only shows: the items are his before it loads.
//
//   AwardItemsCanvas::Grant("邮件奖励", mail.items, [&] { mail.claimed = true; Save(); });
//   AwardItemsCanvas::ShowGranted("奖励", items);                                // what a rule has granted itself
//   AwardItemsCanvas::Present(CanvasType::PopUpPanel, "声望提升", cells, 3, 4);   // cells of one's own, levels
//
// It adds up what a list names twice. What comes while a reward is on screen waits its turn.
#pragma once

#include <deque>

#include "core/self_growth_prefab.h"
#include "data/items/item_list.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/award_unit.h"

ENUM(ShowType, 默认, 声望)

class Widget;
void AddAwardMsg(Widget cell, const AwardItemsShowUnit& unit);  // a tap shows the item's tooltip, or the label's

class AwardItemsCanvas : public SingleCanvas<AwardItemsCanvas> {
  CLASS(AwardItemsCanvas, BaseCanvas)
 public:
  using Units = std::vector<AwardItemsShowUnit>;

  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Text> titleText, numberText;
  Ref<Button> Mask;
  Ref<Object> defaultTop, shengWangTop;
  Ref<Figure> skeletonGraphic;
  float scaleEffect = 1.8f;  // how far the level number swells
  float freeHeight = 0;      // above the board and below, where the hint to go on lies

  static Event<void()>& closeCallbackOnce();  // runs at the next close, whoever opened the popup
  static inline Event<void()> OnClosing;

  // Rewards::Grant, and then the popup. `mark` runs inside this call.
  static void Grant(std::string title, ItemList items, const std::function<void()>& mark = {},
                    Callback<void()> closeCallback = {});
  static void ShowGranted(std::string title, const ItemList& items, Callback<void()> closeCallback = {});

  void Show(std::string title, Units awardItemsShowUnits, Callback<void()> closeCallback = {},
            ShowType showType = ShowType::默认);
  void Show(std::string title, Units awardItemsShowUnits, int oldLevel, int newLevel,
            Callback<void()> closeCallback = {}, ShowType showType = ShowType::声望);
  void ScrollToNumber(int startValue, int endValue);
  bool isShow() const { return state_ == State::Showing; }

  // Called by the opening clip: no tap closes what has not been seen.
  void StartPlay();
  void OnPlayEndCanClose();

  void onFrame() override;

 private:
  enum class State { Free, Showing, RunningCallbacks };
  struct CacheAwardCanvas {
    std::string title;
    Units awardItemsShowUnits;
    Callback<void()> closeCallback;
    ShowType showType;
    std::optional<int> level;
  };

  void OpenAnim(Callback<void()> callback) override;
  bool MayClose() override;
  void CloseNow(bool isManagerCommand) override;
  bool ShowOrQueue(CacheAwardCanvas request);  // true when it shows
  void SwitchShowType(ShowType showType);
  void StopNumber();
  Routine PopNumber(int times);

  SelfGrowthPrefab<SimpleKroBehaviour> units;
  Callback<void()> closeCallback_;
  std::deque<CacheAwardCanvas> CacheAwardCanvasQueue;
  RoutineHandle scrollCoroutine;
  State state_ = State::Free;
};
