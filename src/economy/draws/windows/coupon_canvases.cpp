/*
 * Runs the coupon page, its row of level boxes and the popup that reveals drawn coupons. A tap on
 * the page reaches DrawDianQuan, which draws through Coupons and starts Reveal; that plays the
 * figure, waits, and presents the popup with a place to fly to. The popup flies the coupons in,
 * offers to double them, and on closing flies them out before the window really closes. Progress
 * lives in the save data of Coupons, whose update events make the page rebuild its level units.
 */
#include "economy/draws/windows/coupon_canvases.h"

#include "audio/sound_manager.h"
#include "core/rounding.h"
#include "core/time/calendar.h"
#include "economy/draws/windows/time_box_reward_canvas.h"
#include "economy/shops/windows/shop_pages.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "ui/kit/asking.h"
#include "ui/kit/item_views.h"

// ---- the reveal -----------------------------------------------------------------------------------------------------

REFLECT(DrawDianQuanCanvas) {
  AUTHORED(closeBtn, 双倍按钮Btn, dianQuanPrefab, startPointParent, pointListParent, 后面特效列表, 前面特效列表,
           moveDuration, maxRotateTime, minRotateTime);
}

// The popup may be shown again while coupons of an earlier reveal are left, so everything old is
// cleared before the new ones are laid out. An empty list leaves the popup without coupons and
// without the double button, and CloseNow then closes it at once.
void DrawDianQuanCanvas::Show(const Coupons::Drawn& drawList, Vec3 upPosition, Callback<void()> onX2BtnClick) {
  if (!units) units = SelfGrowthPrefab<SimpleKroBehaviour>(&*dianQuanPrefab);
  OnClick(closeBtn, {this, [this] { Close(); }});
  upPosition_ = upPosition;
  leaving_ = false;
  // Float and TurnLight restart themselves without end and hold plain references to these objects,
  // so their tweens must die before the units are discarded.
  for (const Ref<Object>& coupon : std::exchange(unitList, {})) killTweensBelow(*coupon);
  units.DestroyAllGC();
  SetShown(双倍按钮Btn, false);
  if (drawList.empty() || drawList.size() > 10) return;

  for (size_t i = 0; i < drawList.size(); ++i) {
    Object& coupon = units.GetNext()->object();
    coupon.setParent(pointListParent->child(i), Keep::Local);
    unitList.push_back(&coupon);
    Fill(coupon, drawList[i]);
    // The start is staggered by 0.2 seconds: the first coupon leaves at once, the tenth after 1.8.
    FlyIn(coupon, i * 0.2f);
  }
  OfferDouble(std::move(onX2BtnClick));
}

void DrawDianQuanCanvas::Fill(Object& coupon, const Item_Probability& drawn) {
  const auto& [item, count] = drawn.ItemWithCount;
  SetPicture(coupon, "icon", drawn.icon);
  SetText(coupon, "Text", format("{0}{1}", count, item->Name));
  // Clears effects already hanging on the coupon, so that just the pair cloned below remains.
  for (Object* part : coupon.children())
    if (part->name.ends_with("前景特效") || part->name.ends_with("底部特效")) part->destroy();

  // Serves as the index into both effect lists: a count of 1280 gives 1, a count of 100 gives 0.
  const size_t big = count == 1280 || count == 6480;
  Object *behind = 后面特效列表.at(big)->clone(&coupon), *before = 前面特效列表.at(big)->clone(&coupon);
  // As first sibling it is drawn beneath the icon and the text; the other clone stays last and is
  // drawn over them.
  behind->setSiblingIndex(0);
  for (Object* effect : {behind, before}) {
    effect->setLocalPosition({});
    effect->setActive(true);
  }
}

// By local places: the window is still growing.
void DrawDianQuanCanvas::FlyIn(Object& coupon, float delay) {
  // The coupon hangs on a point of pointListParent, so both offsets are taken off the start to
  // express it in that point's own space. With the start at (0, -300), the list at (0, 100) and
  // the point at (50, 20), the coupon begins at (-50, -420), and the flight to zero ends on its
  // point.
  coupon.setLocalPosition(startPointParent->localPosition() - pointListParent->localPosition() -
                          coupon.parent()->localPosition());
  // Keeps the coupon invisible during its delay; the growth begins with the flight.
  coupon.setLocalScale({});
  const auto start = [this, &coupon] {
    tween(coupon).scaleTo(0.8f, moveDuration);
    SoundManager::PlaySound(SoundName::default_scene_星星);
  };
  // Floating starts on arrival because it moves the same local position as the flight and would
  // pull against it.
  const auto arrive = [this, &coupon] {
    Float(coupon);
    TurnLight(Widget(coupon).At("light"));
  };
  tween(coupon)
      .moveLocalTo({}, moveDuration)
      .ease(Ease::OutBack)
      .delay(delay)
      .onStart({this, start})
      .onComplete({this, arrive});
}

// Drifts to a random spot around the coupon's own point, then calls itself for the next one. It
// ends when the coupon's tweens are killed.
void DrawDianQuanCanvas::Float(Object& coupon) {
  tween(coupon)
      .moveLocalTo(randomInDisc() * 10, randomFloat(1, 1.8f))
      .ease(Ease::InOutSine)
      .onComplete({this, [this, &coupon] { Float(coupon); }});
}

// One full linear turn ends at the angle it began with, so the reset to zero before the next turn
// is not seen, though each turn picks its own duration.
void DrawDianQuanCanvas::TurnLight(Object& light) {
  killTweens(light);
  light.setLocalRotation({});
  tween(light)
      .rotateTo(360, randomFloat(minRotateTime, maxRotateTime))
      .ease(Ease::Linear)
      .onComplete({this, [this, &light] { TurnLight(light); }});
}

void DrawDianQuanCanvas::OfferDouble(Callback<void()> book) {
  Object& button = 双倍按钮Btn->object();
  killTweens(button);
  button.setActive(true);
  button.setLocalScale({});
  tween(button).scaleTo(1, 0.3f).delay(0.2f);
  // Holds `book` by value, since it runs after the video, long after OfferDouble has returned. The
  // coupons are booked first, then the labels change and the button goes.
  const auto doubled = [this, book] {
    book();
    for (const Ref<Object>& coupon : unitList) Widget(coupon).At<Text>("Text").text += "X2";
    SetShown(双倍按钮Btn, false);
  };
  OnClick(button, {this, [this, doubled] { AskForVideo({this, doubled}); }});
}

// Closes in two stages while coupons are on a visible window: this call sends them off, and the
// last to arrive calls the base. With no coupons, or on a window that is not active, it closes
// straight away.
void DrawDianQuanCanvas::CloseNow(bool isManagerCommand) {
  SetShown(双倍按钮Btn, false);
  if (unitList.empty() || !object().activeInTree()) {
    for (const Ref<Object>& coupon : std::exchange(unitList, {})) killTweensBelow(*coupon);
    return BaseCanvas::CloseNow(isManagerCommand);
  }
  closeInterval.CountDownOverRightNow();  // the screen may be cleared while they fly
  // Another close during the flight must not call FlyOut again, which would kill the running
  // tweens and start them anew. The flights keep the isManagerCommand of the first call.
  if (std::exchange(leaving_, true)) return;
  for (const Ref<Object>& coupon : unitList) FlyOut(*coupon, isManagerCommand);
}

// The killed tweens include the endless floating, which would otherwise fight the flight.
void DrawDianQuanCanvas::FlyOut(Object& coupon, bool isManagerCommand) {
  killTweensBelow(coupon);
  const auto arrive = [this, &coupon, isManagerCommand] {
    std::erase(unitList, Ref<Object>(&coupon));
    coupon.setActive(false);
    // Delays are random, so any coupon may be the last one home; the emptied list decides, not the
    // order.
    if (unitList.empty()) BaseCanvas::CloseNow(isManagerCommand);
  };
  tween(coupon)
      .moveTo(upPosition_, moveDuration)
      .ease(Ease::OutBack)
      .delay(randomFloat(0, 0.2f))
      .onStart({this, [this, &coupon] { tween(coupon).scaleTo(0.3f, moveDuration); }})
      .onComplete({this, arrive});
}

// ---- a level --------------------------------------------------------------------------------------------------------

REFLECT(LeiChongUnit) {
  AUTHORED(累充等级, needItemCountText, nextLevelText, awardBoxCountText, 累充进度条, needItemImage, box已领取Image,
           blackBG, awardBoxBtn, skeletonGraphic, 箱子详情, awardItemList);
}

// The level must be stored first, as the methods called below and the later clicks read it.
void LeiChongUnit::Flush(int currentUnitLevel) {
  _currentLevel = currentUnitLevel;
  累充等级->text = toText(_currentLevel);
  ShowProgress();
  ShowBox();
  SetShown(箱子详情, false);
  OnClick(awardBoxBtn, {this, &LeiChongUnit::OnBoxClick});
  OnClick(箱子详情, "CloseBG", {this, &LeiChongUnit::CloseDetails});
}

// A level already passed shows a full bar without numbers. The current one shows the count held:
// with 120 of 200 the text reads 120/200 and the bar stands at 120 of 200.
void LeiChongUnit::ShowProgress() {
  const int has = Coupons::Data().hasCount, need = Coupons::Config().Level(_currentLevel).下一级需要获得的点券.count;
  const bool current = _currentLevel >= Coupons::GetCurrentLevel();
  SetShown(needItemCountText, current);
  SetShown(nextLevelText, current);
  SetShown(needItemImage, current);
  needItemCountText->text = format("{0}/{1}", has, need);
  nextLevelText->text = format("达到{0}级仙君", _currentLevel + 1);
  累充进度条->setBounds(0, need);
  累充进度条->set(current ? has : need);
}

void LeiChongUnit::ShowBox() {
  const bool received = Coupons::Data().IsReceived(_currentLevel);
  // Counts the entries, not their amounts: three awards of ten pieces each read x3.
  awardBoxCountText->text = format("x{0}", std::ssize(Coupons::Config().Level(_currentLevel).奖励));
  SetShown(blackBG, received);
  SetShown(box已领取Image, received);
  SetShown(skeletonGraphic, !received);
  if (Coupons::CanReceive(_currentLevel))
    skeletonGraphic->play("animation", true).setPart(0.5f, 0.7f);
  else
    skeletonGraphic->play("1", false);
}

void LeiChongUnit::OnBoxClick() {
  // The copy stays valid if Receive fires OnReceiveUpdate, on which the page discards and rebuilds
  // its units, this one among them.
  const int level = _currentLevel;
  // A level not yet passed just previews its awards.
  if (level >= Coupons::GetCurrentLevel()) return OpenDetails();
  if (Coupons::Receive(level)) TimeBoxRewardCanvas::ShowGranted(Coupons::Config().Level(level).奖励, "3");
}

void LeiChongUnit::OpenDetails() {
  SetShown(箱子详情, true);
  // A closing still under way would hide the panel when it completes, even though it has just been
  // reopened.
  killTweens(箱子详情);
  箱子详情->setLocalScale({});
  tween(箱子详情).scaleTo(1, 0.2f);
  SoundManager::PlaySound(SoundName::default_ui_气泡);
  const auto& awards = Coupons::Config().Level(_currentLevel).奖励;
  // The cells are fixed in number: with two awards and four cells, the last two are hidden. Awards
  // beyond the cells are not listed.
  for (size_t i = 0; i < awardItemList.size(); ++i) {
    SetShown(awardItemList[i], i < awards.size());
    if (i < awards.size())
      ItemCell{.icon = "", .count = "Text"}.Show(awardItemList[i], awards[i].item->Name, awards[i].count);
  }
}

void LeiChongUnit::CloseDetails() {
  tween(箱子详情).scaleTo(0, 0.15f).onComplete({this, [this] { SetShown(箱子详情, false); }});
}

// ---- the page -------------------------------------------------------------------------------------------------------

REFLECT(DianQuanDefaultCanvas) {
  AUTHORED(dianQuanSo, topItemShowComponent, belowButtonComponent, skeletonGraphic, oneDrawBtn, tenDrawBtn, TVImage,
           tenDrawRedDotImage, OneDrawLastTimeText, TenDrawText, TenDrawLastTimeText, 抽卡延时);
  AUTHORED(leiChongUnitPrefab, scrollRect, leftBtn, rightBtn, leftRedDot, rightRedDot);
}

// Must run once, or the buttons' page would be subscribed to the same events twice. A changed
// level runs the whole Show and moves to the newest unit, while the other two events rebuild the
// units and keep the place.
void DianQuanDefaultCanvas::Init() {
  units = SelfGrowthPrefab<LeiChongUnit>(&*leiChongUnitPrefab);
  OnClick(oneDrawBtn, {this, [this] { DrawDianQuan(1); }});
  OnClick(tenDrawBtn, {this, &DianQuanDefaultCanvas::TenDrawOnClick});
  OnClick(leftBtn, {this, [this] { Page(*leftBtn, -1); }});
  OnClick(rightBtn, {this, [this] { Page(*rightBtn, +1); }});
  scrollRect->scrolled.add(this, &DianQuanDefaultCanvas::OnScrolled);
  LeiChongSaveData& data = Coupons::Data();
  data.OnHasCountUpdate.add(this, &DianQuanDefaultCanvas::ShowLevels);
  data.OnReceiveUpdate.add(this, &DianQuanDefaultCanvas::ShowLevels);
  data.OnNowLevelUpdate.add(this, &DianQuanDefaultCanvas::Show);
}

void DianQuanDefaultCanvas::Show() {
  if (!units) Init();
  ShowLevels();
  scrollRect->setOffset({});
  nowIndex = 0;
  // Starting from index 0, this glides to the last unit, which is the current level: with five
  // units it adds 4.
  OnLeftOrRightClick(units.ShowCount() - 1);
}

// Makes the first frame refresh the timers instead of waiting out the interval.
void DianQuanDefaultCanvas::onEnable() { tick_.CountDownOverRightNow(); }

void DianQuanDefaultCanvas::onFrame() {
  if (tick_.IfCountdownOverThenFlush()) ShowTimers();
}

void DianQuanDefaultCanvas::ShowTimers() {
  const double wait = Coupons::SecondsUntilOneDraw();
  oneDrawBtn->interactable = wait <= 0;
  SetShown(OneDrawLastTimeText, wait > 0);
  // Minutes and seconds: 754 seconds read 12:34.
  if (wait > 0) OneDrawLastTimeText->text = format("剩余时间{0}:{1}", toInt(wait) / 60, toInt(wait) % 60);

  const bool hasTen = Coupons::HasTenDraw(), free = Coupons::Data().firstFree;
  tenDrawBtn->interactable = hasTen;
  TenDrawText->text = free ? "免费抽取十次" : "抽取十次";
  SetShown(TVImage, !free);
  SetShown(tenDrawRedDotImage, hasTen);
  SetShown(TenDrawLastTimeText, !hasTen);
  if (hasTen) return;
  const int left = toInt(SecondsToMidnight());
  // 45296 seconds read 12:34:56.
  TenDrawLastTimeText->text = format("剩余时间：{0}:{1}:{2}", left / 3600, left / 60 % 60, left % 60);
}

void DianQuanDefaultCanvas::TenDrawOnClick() {
  if (revealing_.running()) return;
  if (Coupons::Data().firstFree) return DrawDianQuan(10);
  logDebug("****播放广告*****");
  // The draw happens in the innermost callback, so declining the question costs nothing and draws
  // nothing.
  Confirm("观看广告", "观看广告可抽取一次十连", {this, [this] { AskForVideo({this, [this] { DrawDianQuan(10); }}); }});
}

void DianQuanDefaultCanvas::DrawDianQuan(int count) {
  if (count == 1 && revealing_.running()) return;  // its reveal would replace the one that is coming
  const Coupons::Drawn drawn = count == 1 ? Coupons::DrawOne(sharedRandom()) : Coupons::DrawTen(sharedRandom());
  // Updates the buttons at once rather than at the next tick, as the draw has just changed what is
  // available.
  ShowTimers();
  // The draw already stands at this point; an inactive page merely skips showing it.
  if (!drawn.empty() && object().activeInTree()) revealing_ = run(Reveal(drawn));
}

// Takes the coupons by value because the routine goes on after the caller's local has gone.
Routine DianQuanDefaultCanvas::Reveal(Coupons::Drawn drawn) {
  skeletonGraphic->play("act", false);
  skeletonGraphic->queue("idle", true);
  delayedCall(this, 0.1f, [] { SoundManager::PlaySound(SoundName::default_ui_抽卡火焰); });
  co_await seconds(抽卡延时);

  const auto& counters = topItemShowComponent->ItemDic();
  const auto counter = counters.find(drawn.front().ItemWithCount.item);
  // The coupons fly to the counter of the first one's item, or to the bar itself if it has no such
  // counter.
  const Vec3 upPosition =
      (counter != counters.end() ? Widget(counter->second).At("icon") : topItemShowComponent->object()).position();
  DrawDianQuanCanvas::Present(CanvasType::PopUpPanel, drawn, upPosition,
                              Callback<void()>{unowned, [drawn] { Coupons::AddAward(drawn); }});
}

void DianQuanDefaultCanvas::ShowLevels() {
  units.DestroyAllGC();
  // Levels count from 1 and units from 0, so unit i shows level i + 1.
  for (int level = 1; level <= Coupons::GetCurrentLevel(); ++level) units.GetNext(true)->Flush(level);
  for (const auto& arrow : {leftBtn, rightBtn}) SetShown(arrow, units.ShowCount() > 1);
  ShowLeftOrRightRedDot();
}

// A dot points to boxes out of view. With nowIndex 2, a box ready at level 1 lights the left dot,
// while one at level 3 is in view and lights neither.
void DianQuanDefaultCanvas::ShowLeftOrRightRedDot() {
  bool left = false, right = false;
  for (int index = 0; index < units.ShowCount(); ++index) {
    if (!Coupons::CanReceive(index + 1)) continue;
    left |= index < nowIndex;
    right |= index > nowIndex;
  }
  SetShown(leftRedDot, left);
  SetShown(rightRedDot, right);
}

void DianQuanDefaultCanvas::OnScrolled(Vec2) {
  // The glide of the arrows scrolls the strip too, and its positions in between would overwrite
  // the index already chosen.
  if (!paging_.done()) return;
  // Five units at 0.6 of the way give 2.4, hence index 2.
  nowIndex = RoundEven(scrollRect->normalized().x * static_cast<float>(units.ShowCount() - 1));
  ShowLeftOrRightRedDot();
}

void DianQuanDefaultCanvas::Page(Button& button, int add) {
  button.interactable = false;
  OnLeftOrRightClick(add, {&button, [&button] { button.interactable = true; }});
}

void DianQuanDefaultCanvas::OnLeftOrRightClick(int add, Callback<void()> callback) {
  // A step beyond either end keeps the index, but the glide below still runs, so the callback that
  // frees the arrow button comes all the same.
  if (nowIndex + add >= 0 && nowIndex + add < units.ShowCount()) nowIndex += add;
  // Finishes the earlier glide instead of dropping it, so that its own callback can free its
  // button.
  paging_.complete();
  ScrollView& strip = *scrollRect;
  // The units may have been created a moment ago, and the width read below needs a finished
  // layout.
  strip.rect().rebuild();
  paging_ = tween(strip)
                .between(strip.offset().x, strip.rect().size().x * nowIndex, 0.16f,
                         [&strip](float x) { strip.setOffset({x, 0}); })
                .ease(Ease::Linear)
                .unscaled()
                .onComplete(std::move(callback));
  ShowLeftOrRightRedDot();
}
