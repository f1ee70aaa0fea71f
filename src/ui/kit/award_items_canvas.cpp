/*
 * Shows one reward at a time and queues the others. Every request passes through ShowOrQueue,
 * which fills the popup if state_ is Free and otherwise stores the request. CloseNow runs the
 * callbacks and sets state_ back to Free, after which onFrame reopens the popup for the next
 * request in line. Rewards come from callers with cells of their own, from Grant, or from rules
 * heard through OnRewardGranted.
 */
#include "ui/kit/award_items_canvas.h"

#include "core/per_game.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "engine/clips/animator.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "notices/reward_notice.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/page_sound.h"
#include "ui/kit/tooltips.h"

namespace {

PerGame<Event<void()>> atNextClose;

// Subscribes during static initialisation, so a rule that reports a reward gets its popup without
// knowing this class.
[[maybe_unused]] const EventToken hearsRules = OnRewardGranted.add(
    [](const std::string& title, const ItemList& items) { AwardItemsCanvas::ShowGranted(title, items); });

void ShowCell(Widget cell, const AwardItemsShowUnit& unit, bool labels) {
  SetPicture(cell, "BG/icon", unit.icon);
  SetText(cell, "数量/text", labels && unit.count == 0 ? unit.name : toText(unit.count));
  AddAwardMsg(cell, unit);
}

// Each name once with its sum, where it first stood.
AwardUnits MergedByName(const AwardUnits& cells) {
  // Cells of A 2, B 1, A 3 become A 5, B 1. Icon and description stay those of the first cell of
  // that name.
  AwardUnits merged;
  for (const AwardItemsShowUnit& cell : cells) {
    const auto first = std::ranges::find(merged, cell.name, &AwardItemsShowUnit::name);
    if (first == merged.end())
      merged.push_back(cell);
    else
      first->count += cell.count;
  }
  return merged;
}

// All that a season pays is higher than the screen, whose size may change meanwhile.
void ShrinkToScreen(Object& board, float freeHeight) {
  // With a parent 1000 high, freeHeight 200 and a board of 1600, room is 800 and the scale 0.5.
  // The cap at 1 keeps a small board from being enlarged.
  const float room = board.parent()->rect()->size().y - freeHeight;
  const float scale = std::min(room / board.rect()->size().y, 1.0f);
  board.setLocalScale({scale, scale, 1});
}

Routine ScaleSmoothly(Ref<Object> object, float from, float to, float seconds) {
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += Time::delta();
    // The curve starts and ends gently: a quarter of the time gives about 0.16 of the way, half
    // gives 0.5. Capping t at 1 makes the last step land exactly on the target, however long the
    // frame was.
    const float t = std::min(elapsed / seconds, 1.0f), scale = from + (to - from) * t * t * (3 - 2 * t);
    object->setLocalScale({scale, scale, scale});
    co_await nextFrame();
  }
}

}  // namespace

void AddAwardMsg(Widget cell, const AwardItemsShowUnit& unit) {
  if (PlayerItemData::HasItemSO(unit.name))
    ShowMsgCanvas::AddItemMsg(cell, unit.name);
  else
    ShowMsgCanvas::AddItemMsg(cell, unit.name, unit.describe);
}

REFLECT(AwardItemsCanvas) {
  AUTHORED(unitPrefab, titleText, Mask, defaultTop, shengWangTop, skeletonGraphic, numberText, scaleEffect, freeHeight);
  METHODS(StartPlay, OnPlayEndCanClose);
}

Event<void()>& AwardItemsCanvas::closeCallbackOnce() { return *atNextClose; }

void AwardItemsCanvas::Grant(std::string title, ItemList items, const std::function<void()>& mark,
                             Callback<void()> closeCallback) {
  // Marking comes first: if it throws, nothing has been granted, and whatever the grant sets off
  // already finds the reward marked.
  if (mark) mark();
  Rewards::Grant(items);
  ShowGranted(std::move(title), items, std::move(closeCallback));
}

void AwardItemsCanvas::ShowGranted(std::string title, const ItemList& items, Callback<void()> closeCallback) {
  Present(CanvasType::PopUpPanel, std::move(title), AwardItemsShowUnit::Of(items), std::move(closeCallback));
}

void AwardItemsCanvas::Show(std::string title, Units awardItemsShowUnits, Callback<void()> closeCallback,
                            ShowType showType) {
  ShowOrQueue({std::move(title), std::move(awardItemsShowUnits), std::move(closeCallback), showType, std::nullopt});
}

void AwardItemsCanvas::Show(std::string title, Units awardItemsShowUnits, int oldLevel, int newLevel,
                            Callback<void()> closeCallback, ShowType showType) {
  // The pulse starts only if this request is on screen. When it was queued, the number still
  // belongs to the reward being shown and must be left alone.
  if (ShowOrQueue({std::move(title), std::move(awardItemsShowUnits), std::move(closeCallback), showType, newLevel}))
    ScrollToNumber(oldLevel, newLevel);
}

bool AwardItemsCanvas::ShowOrQueue(CacheAwardCanvas request) {
  // RunningCallbacks queues as well as Showing. Once taken here, the popup becomes Free again only
  // in CloseNow.
  if (state_ != State::Free) {
    CacheAwardCanvasQueue.push_back(std::move(request));
    return false;
  }
  state_ = State::Showing;
  closeCallback_ = std::move(request.closeCallback);
  get<Animator>()->play();
  SwitchShowType(request.showType);
  StopNumber();
  titleText->text = request.title;
  numberText->text = request.level ? toText(*request.level) : "";
  Fill(units, unitPrefab, MergedByName(request.awardItemsShowUnits),
       [&](SimpleKroBehaviour& cell, const AwardItemsShowUnit& unit) {
         ShowCell(cell, unit, request.level.has_value());
       });
  // Must follow Fill, because DealOut animates only those children of the list that are active by
  // then.
  DealOut(*unitPrefab->object().parent(), 0.15f);
  return true;
}

void AwardItemsCanvas::SwitchShowType(ShowType showType) {
  const bool reputation = showType == ShowType::声望;
  defaultTop->setActive(!reputation);
  shengWangTop->setActive(reputation);
  SoundOpening(reputation ? SoundName::default_ui_高级箱子 : SoundName::default_ui_普通箱子);
  if (!reputation) return;
  skeletonGraphic->play("appear", false);
  skeletonGraphic->queue("idle", true);
}

void AwardItemsCanvas::ScrollToNumber(int startValue, int endValue) {
  StopNumber();
  // A level that has not risen gets no pulse; the number stays as ShowOrQueue set it.
  if (endValue <= startValue) return;
  SetShown(numberText, true);
  numberText->text = toText(endValue);
  // One pulse for each level gained, while the text shows the final level from the start. From 3
  // to 5, the 5 swells and shrinks twice, about 0.55 s each time.
  scrollCoroutine = run(PopNumber(endValue - startValue));
}

void AwardItemsCanvas::StopNumber() {
  // A routine stopped in mid-pulse leaves the number swollen, hence the scale reset below.
  scrollCoroutine.stop();
  numberText->object().setLocalScale({1, 1, 1});
}

Routine AwardItemsCanvas::PopNumber(int times) {
  while (times-- > 0) {
    co_await ScaleSmoothly(&numberText->object(), 1, scaleEffect, 0.3f);
    co_await ScaleSmoothly(&numberText->object(), scaleEffect, 1, 0.25f);
  }
}

void AwardItemsCanvas::StartPlay() { Mask->interactable = false; }
void AwardItemsCanvas::OnPlayEndCanClose() { Mask->interactable = true; }

// Asked to show one more while it is open, it would start over with the same reward.
void AwardItemsCanvas::OpenAnim(Callback<void()> callback) {
  if (!isOpen || !object().active()) BaseCanvas::OpenAnim(std::move(callback));
}

// A reward that the callbacks bring waits for the next frame: shown at once, it would go with this close.
bool AwardItemsCanvas::MayClose() { return state_ != State::RunningCallbacks && BaseCanvas::MayClose(); }

void AwardItemsCanvas::CloseNow(bool isManagerCommand) {
  // Set before the callbacks run, so a reward they ask for is queued and a close they ask for is
  // refused by MayClose.
  state_ = State::RunningCallbacks;
  guarded("AwardItemsCanvas", [this] {  // whatever happens, the popup must not stay in the player's way
    OnClosing();
    // The one-time listeners are taken out before they run, so one that registers again is kept
    // for the following close.
    closeCallbackOnce().take()();
    closeCallback_();
  });
  // Stands outside the guarded block so that a failing callback still frees the popup. Left in
  // RunningCallbacks, it would refuse to close and only queue what comes.
  state_ = State::Free;
  // A callback that clears the screen has taken it off the manager's list already.
  const bool cleared = canvasType == CanvasType::PopUpPanel &&
                       !std::ranges::count(CanvasManager::singleton()->popupPanels, Ref<BaseCanvas>(this));
  BaseCanvas::CloseNow(isManagerCommand || cleared);
}

// The popup stays active while it shrinks, so the next reward follows without a gap.
void AwardItemsCanvas::onFrame() {
  ShrinkToScreen(*titleText->object().parent(), freeHeight);
  if (state_ != State::Free || CacheAwardCanvasQueue.empty()) return;
  // Takes one request per close: ShowOrQueue sets Showing again, so the rest of the queue waits.
  // The order of arrival is kept.
  CacheAwardCanvas next = std::move(CacheAwardCanvasQueue.front());
  CacheAwardCanvasQueue.pop_front();
  Open(CanvasType::PopUpPanel);
  ShowOrQueue(std::move(next));
}
