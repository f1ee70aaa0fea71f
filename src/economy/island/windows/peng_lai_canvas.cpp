/*
 * Shows the ship's page and lets the player load tribute, following the ship through port and
 * voyage. Show and a timed onFrame ask FollowClock whether the ship has come or gone; ShowState
 * then redraws the page and compares the ship's state with the one last shown, to choose between
 * arrival, departure and a still picture. Tribute goes from ItemOnClick through SimulateUse, which
 * previews it, to UseBtnOnClick, which commits it and may send the ship off. An award is held in a
 * member until an arriving ship has finished its animation.
 */
#include "economy/island/windows/peng_lai_canvas.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "economy/island/peng_lai_system.h"
#include "economy/island/windows/island_popups.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/slider.h"
#include "notices/action_handler.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"

using enum 船状态;

REFLECT(PengLaiCanvas) {
  AUTHORED(skeleton, frame, 时间公告栏, unitPrefab, 推荐使用列表, pageText, currentPriceText, 灵石, 仙缘, 补天石,
           出航倒计时);
  AUTHORED(currentPriceAmount, simulateAmount, 中间选择材料的Mask, 出航贡品数量和滑块父类, 出航倒计时ParentTrans,
           _pengLaiLoftBtn);
  AUTHORED(选择弹出, 选择弹出Frame, 上贡按钮, 上贡滑块, barAmount, 贡品图标, 上贡数量, 贡品名字, 贡品单价);
  AUTHORED(小时十位Text, 小时个位Text, 分钟十位Text, 分钟个位Text, 秒钟十位Text, 秒钟个位Text);
  AUTHORED(小时十位Image, 小时个位Image, 分钟十位Image, 分钟个位Image, 秒钟十位Image, 秒钟个位Image);
  METHODS(Back, LastPage, NextPage, OnPlusButtonClicked, OnMinusButtonClicked, CloseItemSelect, UseBtnOnClick);
  METHODS(MidMenuMaskOnClick, OnPenglaiLoftClick, OnPengLaiJiangLiClick);
}

namespace {

constexpr int cap = PengLaiSystem::发船最大贡品数量;
constexpr float coverAlpha = 0.4f;

PengLaiSystem& Island() { return *PengLaiSystem::singleton(); }
// The cast comes before the division; in whole numbers every tribute below the cap would give 0.
float Share(int tribute) { return static_cast<float>(tribute) / cap; }
// Seconds below zero count as zero, so a clock that has run out stands at 00:00:00.
Date AsTimeOfDay(double seconds) { return Date{}.plusSeconds(std::max(seconds, 0.0)); }

}  // namespace

// ---- the page -------------------------------------------------------------------------------------------------------

void PengLaiCanvas::Show(bool chunkState) {
  ShowCurrencies();  // before any gift: they count up when it has been seen
  if (chunkState) {  // the player comes in
    SoundManager::PlaySound(SoundName::default_scene_进入蓬莱仙舟);
    FollowClock();
  }
  ShowState();
}

void PengLaiCanvas::onFrame() {
  // The system is checked first because Island() dereferences it without asking. The timer then
  // keeps the work below from running on every frame.
  if (!PengLaiSystem::singleton() || !timer.IfCountdownOverThenFlush()) return;
  // A change of state needs the whole page redrawn; between changes only the visible clock is
  // renewed.
  if (FollowClock()) return ShowState();
  Island().InPort() ? ShowDepartureTime() : ShowReturnTime();
}

bool PengLaiCanvas::FollowClock() {
  int price = 0;
  const auto news = Island().ChunkState(price);
  // The price is used for a return alone. The award is kept here rather than shown, since the ship
  // may still have to sail in.
  if (news == PengLaiSystem::Returned) award = ShipBackAward(price);
  return news != PengLaiSystem::Nothing;
}

AwardUnits PengLaiCanvas::ShipBackAward(int price) {
  AwardUnits gifts = Island().ShipBackAward(price);
  // Empty gifts are taken to mean that the ship never sailed; the message mentions returned
  // tribute only if there was some. The action after it is triggered in either case.
  if (gifts.empty()) TellPlayer(price > 0 ? "物品不足，昨日未出发，贡品已退回" : "物品不足，昨日未出发", 5);
  ActionHandler::TriggerAction(ActionEnum::蓬莱仙舟返航);
  return gifts;
}

void PengLaiCanvas::ShowState() {
  PengLaiSystem& island = Island();
  const bool inPort = island.InPort();
  // Compares against the state the page last showed, which is saved, so a change that happened
  // while the page was closed is still played on the next opening. It is recorded at once and
  // therefore played only once.
  const bool moved = island.data.上一次打开UI页面的船的状态 != island.data.当前船状态;
  if (moved) {
    island.data.上一次打开UI页面的船的状态 = island.data.当前船状态;
    island.Save();
  }

  Choice().Hide();
  ReflushPlayerItemData();
  ShowUnit();
  ShowTribute();
  ShowHarbour(inPort);
  inPort ? ShowDepartureTime() : ShowReturnTime();
  SetShown(中间选择材料的Mask, !inPort);
  // When the ship has just left, the board stays hidden and the figure stays visible, because
  // ShipLeave still has to play the departure and fades the board in after it.
  SetShown(时间公告栏, !inPort && !moved);
  SetShown(skeleton, inPort || moved);
  // A delayed call from an earlier ShipEntry would bring the harbour controls back even if the
  // ship has left since. It would also have unlocked the frame, so that is done here in its place.
  mooring_.kill();
  frame->interactable = true;
  skeleton->play("idle", true);
  // Returns early because ShipEntry presents the award itself once the ship is in.
  if (moved && inPort) return ShipEntry();
  if (moved) ShipLeave();
  ShipEntryCallBack();  // what a double tap, an early leave or a ship that sails at once has kept from the player
}

void PengLaiCanvas::ShowCurrencies() {
  // Ends a running count, which would otherwise overwrite these figures. The values kept in xy and
  // ls are the starting points of the next CountUp.
  counting_.kill();
  仙缘->text = toText(xy = PlayerItemData::GetCount("仙缘"));
  灵石->text = toText(ls = PlayerItemData::GetCount("灵石"));
  补天石->text = toText(PlayerItemData::GetCount("补天石"));
}

void PengLaiCanvas::ShowTribute() {
  currentPriceText->text = format("{0}/{1}", Island().data.currentPrice, cap);
  currentPriceAmount->amount = Share(Island().data.currentPrice);
  simulateAmount->amount = 0;
}

void PengLaiCanvas::ShowHarbour(bool shown) {
  SetShown(出航贡品数量和滑块父类, shown);
  SetShown(出航倒计时ParentTrans, shown);
}

void PengLaiCanvas::ShowDepartureTime() {
  出航倒计时->text = "距离蓬莱仙舟出航\n还剩 " + AsTimeOfDay(PengLaiSystem::发船倒计时()).text("HH:mm:ss");
}

void PengLaiCanvas::ShowReturnTime() {
  const Date left = AsTimeOfDay(PengLaiSystem::返港倒计时());
  // Each digit has its own memory in digits_, tens before units: 17:05:09 is passed on as 1, 7, 0,
  // 5, 0, 9.
  FlushTime(digits_[0], left.hourOfDay() / 10, 小时十位Text, 小时十位Image);
  FlushTime(digits_[1], left.hourOfDay() % 10, 小时个位Text, 小时个位Image);
  FlushTime(digits_[2], left.minuteOfHour() / 10, 分钟十位Text, 分钟十位Image);
  FlushTime(digits_[3], left.minuteOfHour() % 10, 分钟个位Text, 分钟个位Image);
  FlushTime(digits_[4], left.secondOfMinute() / 10, 秒钟十位Text, 秒钟十位Image);
  FlushTime(digits_[5], left.secondOfMinute() % 10, 秒钟个位Text, 秒钟个位Image);
}

void PengLaiCanvas::FlushTime(int& lastT, int currentT, Ref<Text> text, Ref<Image> image) {
  // Stores the new digit before the flip starts, so an unchanged digit does nothing. The text
  // changes halfway, at 90 degrees, when the image stands edge-on and the swap can't be seen.
  if (std::exchange(lastT, currentT) == currentT) return;
  sequence(image)
      .then(tween(image).rotateTo(Vec3{0, 90, 0}, 0.1f))
      .call({text, [text, currentT] { text->text = toText(currentT); }})
      .then(tween(image).rotateTo(Vec3{}, 0.1f));
}

void PengLaiCanvas::Back() {
  MapInteraction::End(InterationType::OtherInteraction);
  Close();
}

void PengLaiCanvas::MidMenuMaskOnClick() { TellPlayer("等待蓬莱仙舟返回"); }

void PengLaiCanvas::OnPenglaiLoftClick() {
  PengLaiDuiHuanCanvas::GetSingleton({this, [this](PengLaiDuiHuanCanvas& shop) {
                                        shop.Open(CanvasType::PopUpPanel);
                                        shop.Show();
                                        // Purchases change the currencies, so they are read again
                                        // when the shop closes.
                                        shop.closeOnceCallback.add(this, &PengLaiCanvas::ShowCurrencies);
                                      }});
}

void PengLaiCanvas::OnPengLaiJiangLiClick() { PengLaiJiangLiCanvas::Present(CanvasType::PopUpPanel); }

// ---- the materials --------------------------------------------------------------------------------------------------

void PengLaiCanvas::ReflushPlayerItemData() {
  unitDatas.clear();
  for (const auto& [name, count] : PlayerItemData::GetData()) {
    const ItemSO* item = PlayerItemData::GetItemSO(name);
    // Doubled materials are left out because ShowUnit puts them in the recommended list. What
    // remains must have a ship price, as tribute is valued by it.
    if (item && item->itemType == ItemType::生产材料 && item->ShipPrice > 0 && !Island().IsDouble(*item))
      unitDatas.push_back(item);
  }
  pager_.Reset(unitDatas.size());
}

void PengLaiCanvas::ShowUnit() {
  const auto& doubles = Island().data.doubleUpItem;
  for (size_t i = 0; i < 推荐使用列表.size(); ++i) {
    // Widgets beyond the number of doubled items get no item and are hidden; so is an item without
    // a ship price.
    const ItemSO* item = i < doubles.size() ? PlayerItemData::GetItemSO(doubles[i]) : nullptr;
    SetShown(推荐使用列表[i], item && item->ShipPrice > 0);
    if (item) ShowMaterial(推荐使用列表[i], *item);
  }
  Fill(itemUnits_, unitPrefab, pager_.PageOf(unitDatas),
       [this](SimpleKroBehaviour& unit, const ItemSO* item) { ShowMaterial(unit, *item); });
  pager_.ShowOn(*pageText);
}

void PengLaiCanvas::ShowMaterial(Widget unit, const ItemSO& item) {
  SetPicture(unit, "icon", item.icon);
  ItemCounter::Bind(unit.At("count/text"), item.Name);  // a harvest may still be coming in
  OnClick(unit, {this, [this, item = &item] { ItemOnClick(*item); }});
}

void PengLaiCanvas::TurnPage(int by) {
  // The list is redrawn only if the pager really moved.
  if (pager_.Turn(by)) ShowUnit();
}

void PengLaiCanvas::ItemOnClick(const ItemSO& itemSo) {
  // The allowance is tested first, so that a player who has reached the limit isn't told that he
  // lacks the goods.
  if (Island().AllowanceLeft(itemSo) <= 0) return TellPlayer("该物品已经达到上贡上限");
  const int maxCount = Island().MostToOffer(itemSo);
  if (maxCount == 0) return TellPlayer("数量不足");

  // Set before the slider is shown, because SimulateUse ignores any count that arrives without an
  // item.
  simulateUseItem = &itemSo;
  Choice().Open();
  贡品名字->text = itemSo.Name;
  贡品单价->text = format(Island().IsDouble(itemSo) ? "+{0}(双倍)" : "+{0}", Island().UnitValue(itemSo));
  SetPicture(贡品图标, itemSo.icon);
  CountSlider::On(上贡滑块).Show({.max = maxCount}, {this, &PengLaiCanvas::SimulateUse});
}

void PengLaiCanvas::SimulateUse(int count) {
  if (!simulateUseItem) return;
  simulateUseCount = count;
  // With 300 loaded and 5 pieces worth 20 each, more is 100: the text reads 300+100 and the
  // preview bar stands at the share of 400. Nothing is spent yet.
  const int now = Island().data.currentPrice, more = count * Island().UnitValue(*simulateUseItem);
  上贡数量->text = CountSlider::On(上贡滑块).Label();
  currentPriceText->text = format("{0}<color=#1CA819>+{1}</color> / {2}", now, more, cap);
  simulateAmount->amount = Share(now + more);
}

void PengLaiCanvas::OnPlusButtonClicked() { CountSlider::On(上贡滑块).Step(+1); }
void PengLaiCanvas::OnMinusButtonClicked() { CountSlider::On(上贡滑块).Step(-1); }

void PengLaiCanvas::CloseItemSelect() {
  // Without an item, late reports from the slider are ignored and can't bring the preview back
  // after ShowTribute has cleared it.
  simulateUseItem = nullptr;
  simulateUseCount = 0;
  Choice().Close();
  ShowTribute();
}

void PengLaiCanvas::UseBtnOnClick() {
  if (!simulateUseItem) return;
  // The disciples go on eating while the player makes up his mind.
  const int count = std::min(simulateUseCount, Island().MostToOffer(*simulateUseItem));
  // Must come before CloseItemSelect, which forgets the item and the count. The redraw that
  // follows then shows the new tribute.
  const 船状态 state = Island().UseItem(simulateUseItem->Name, count, true);
  ShowUnit();
  CloseItemSelect();
  if (state != 出行中) return;
  // This departure is played right here, so it is recorded as shown; otherwise the next ShowState
  // would play it again.
  Island().data.上一次打开UI页面的船的状态 = 出行中;
  Island().Save();
  ShipLeave();
}

// ---- coming and going -----------------------------------------------------------------------------------------------

void PengLaiCanvas::ShipEntry() {
  // The page stays locked through the arrival and for 0.7 seconds after it, until the delayed call
  // unlocks it and shows the harbour. That call is kept in mooring_ so that ShowState can cancel
  // it.
  frame->interactable = false;
  ShowHarbour(false);
  skeleton->play("enter", false).completed.add(this, [this](FigureEntry&) {
    skeleton->play("idle", true);
    mooring_ = delayedCall(this, 0.7f, [this] {
      frame->interactable = true;
      ShowHarbour(true);
    });
    ShipEntryCallBack();
  });
}

void PengLaiCanvas::ShipEntryCallBack() {
  if (award.empty()) return;
  // The exchange empties the member while handing the award over, so a second call finds nothing
  // to show.
  AwardItemsCanvas::Present(CanvasType::PopUpPanel, "交易奖励", std::exchange(award, {}),
                            Callback<void()>{this, &PengLaiCanvas::CountUp});
}

void PengLaiCanvas::CountUp() {
  const auto show = [this](float progress) {
    // Moves in twentieths: a progress of 0.52 gives floor(10.4) / 20 = 0.5, so a count going from
    // 100 to 250 shows 175. The target is read anew at each step and follows any change made
    // meanwhile.
    const double t = std::floor(progress * 20) / 20;
    const auto between = [t](int from, const char* item) {
      return toText(toInt(std::ceil(from + t * (PlayerItemData::GetCount(item) - from))));
    };
    仙缘->text = between(xy, "仙缘");
    灵石->text = between(ls, "灵石");
  };
  // ShowCurrencies finishes the count with the exact figures and stores them as the next starting
  // point.
  counting_ = tween(this).between(0, 1, 1, show).ease(Ease::Linear).onComplete({this, &PengLaiCanvas::ShowCurrencies});
}

void PengLaiCanvas::ShipLeave() {
  SetShown(中间选择材料的Mask, true);
  // The mask is up from the first moment and only its colour fades in.
  中间选择材料的Mask->colour.a = 0;
  tween(中间选择材料的Mask).fadeTo(coverAlpha, 0.1f);
  ShowHarbour(false);
  skeleton->play("out", false).completed.add(this, [this](FigureEntry&) {
    SetShown(时间公告栏, true);
    // Starts transparent, so the board fades in once the ship is out of sight instead of popping
    // up.
    时间公告栏->alpha = 0;
    tween(时间公告栏).fadeTo(1, 1);
  });
}
