/*
 * Three windows offer pools as tabs, take the price, roll the outcome and play an animation before
 * a page of cards shows it. PayAndDraw must come first: it pays, rolls and stores the outcome in a
 * member, from which ShowResults and, for disciples and skills, the animation read. When payment
 * fails it returns false, leaves that member as it was, and may offer the player a way to buy what
 * is lacking. HideAnim puts the animation's parts back to rest for the next draw.
 */
#include "economy/draws/windows/draw_canvases.h"

#include "audio/sound_manager.h"
#include "battle/character.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/asking.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"
#include "world/units/body_kinds.h"

// The size is taken after the picture is set, so that it comes from the new picture and not from
// the one shown before.
static void ShowNative(Image& image, const Picture* picture) {
  SetPicture(image, picture);
  image.setNativeSize();
}

// ---- disciples ------------------------------------------------------------------------------------------------------

REFLECT(DrawHumanCanvas) {
  AUTHORED(soData, skeletonGraphic, humanFigure, drawImage, 单抽Icon, 十连Icon, 单抽, 十连抽, 招募令unitPrefab);
  AUTHORED(childSkeleton, child1Skeleton, childSkeletonAsset0, childSkeletonAsset1, childSkeletonAsset2,
           childSkeletonParent, childSkeletonMask, 小鸡动画播放时的背景, effectTans, jumpHint);
  METHODS(CloseOnClick, 十方堂OnClick, OpenDuiHuanCanvas);
}

void DrawHumanCanvas::Init() {
  // Returning to the main page is one of two moments at which newcomers are announced;
  // CloseOnClick is the other.
  CanvasManager::singleton()->BackShowMainCanvas.add(this, &DrawHumanCanvas::TellWhoWaitsOutside);
  clickInterval = Countdown(2);
  Offer(soData->pools);
  SetShown(jumpHint, false);
  Fill(招募令units, 招募令unitPrefab, soData->抽卡道具, [](SimpleKroBehaviour& cell, const ItemSO* token) {
    // The cell is read by position: under its first child, child 0 is the icon and child 1 the
    // counter. Reordering the prefab's children breaks this.
    const Object& inner = *cell.object().child(0);
    SetPicture(inner.child(0), token->icon);
    ItemCounter::Bind(inner.child(1), token->Name);
    Widget(cell).At<ClickShowItemMsg>("BG").itemSo = token;
  });
}

void DrawHumanCanvas::ShowTab(SimpleKroBehaviour& tab, const DrawPool& offered, Callback<void()> choose) {
  // The cast is unchecked. It holds because Init offers the pools of soData, so another kind of
  // pool must not be put among them.
  const auto& pool = static_cast<const UpPool&>(offered);
  SetPicture(tab, pool.unitSprite);
  SetText(tab, "name", pool.抽池名字);
  SetShown(tab, "name", !pool.isSpecial);
  ShowTimeLeft(tab, pool);
  OnClick(tab, std::move(choose));
}

void DrawHumanCanvas::ShowMain() {
  const auto& pool = Chosen<UpPool>();
  SetPicture(单抽Icon, pool.消耗道具->icon);
  SetPicture(十连Icon, pool.消耗道具->icon);
  SetPicture(drawImage, pool.mainSprite);
  SetShown(drawImage, pool.mainSprite != nullptr);
  // DrawAnim later asks whether this figure is active to decide if there is an entrance to play,
  // so its visibility is more than decoration.
  SetShown(skeletonGraphic, pool.mainSkeletonDataAsset != nullptr);
  // A pool without a skeleton leaves the old data in the hidden figure.
  if (pool.mainSkeletonDataAsset) skeletonGraphic->setData(pool.mainSkeletonDataAsset);
  ShowFeatured(pool, pool.初始功法类型, "<color=white>距离必定招募还有</color>{0}<color=white>次</color>");
  if (pool.isSpecial) ShowSpecialHuman(pool);
}

// Just the first entry of the list is portrayed. With an empty list, or an entry without a prefab,
// record stays null and ShowPortrait is called with null.
void DrawHumanCanvas::ShowSpecialHuman(const UpPool& pool) {
  const SpecialHuman* featured =
      pool.特殊角色UpPool.empty() ? nullptr : PrefabManager::specialHumans[pool.特殊角色UpPool.front()];
  const CharacterData* record = featured ? featured->get<Character>()->data.get() : nullptr;
  ShowPortrait(*humanFigure, record);
  if (record) logDebug("{0}", record->skinData.ToString());
}

bool DrawHumanCanvas::PayAndDraw(int count) {
  const auto& pool = Chosen<UpPool>();
  // Payment comes before the roll. On failure drawn_ still holds the previous draw, so the caller
  // must heed the result.
  if (!Cost(pool.消耗道具->Name, count).TryPay()) {
    // What is passed on is the shortfall: a draw of ten with 3 tokens in hand asks for 7.
    On招募令不足(count - PlayerItemData::GetCount(pool.消耗道具->Name));
    return false;
  }
  // The roll is also told whether the chosen index is 0, so the order in which the pools are
  // offered matters.
  drawn_ = Draws::DrawHuman(pool, chooseIndex == 0, count, sharedRandom());
  // Or-ed, not assigned: a later draw that brings no newcomer must not erase one that has not been
  // announced yet.
  进入十方堂 |= drawn_.进入十方堂;
  return true;
}

void DrawHumanCanvas::On招募令不足(int startnum) {
  const ItemSO* token = Chosen<UpPool>().消耗道具;
  // The price row is found by the token it adds, not by the item it sells. Without such a row the
  // error is logged and nothing is offered.
  const auto row = std::ranges::find(soData->抽卡道具价格, token, &BuyItemPrice::addItemSo);
  if (row == soData->抽卡道具价格.end()) return logError("没有找到这个物品的价格");
  // Pointers are captured by value, so the sentence does not depend on this function's locals. The
  // count appears twice because each item bought brings one token: for 7 it names 7 bought and 7
  // extra.
  const auto sentence = [token, sold = row->itemSo](int count) {
    return format("{0}不足,购买{1}瓶{2}额外获得{3}个{4}", token->Name, count, sold->Name, count, token->Name);
  };
  OfferTokens(*row, startnum, {unowned, sentence});
}

void DrawHumanCanvas::DrawAnim() {
  // The animation's parts are moved to where the pool's figure stands before either path below
  // starts them.
  childSkeletonParent->setPosition(skeletonGraphic->object().position());
  if (!skeletonGraphic->object().active()) return 抽卡动画();
  // With a figure on show, the token animation waits until its "appear" has ended; without one it
  // begins at once.
  skeletonGraphic->play("appear", false).completed.add(this, [this](FigureEntry&) { 抽卡动画(); });
}

static FigureEntry& Enter(Figure& figure, FigureData* data) {
  SetShown(figure, true);
  // The data is set before play, because "animation" has to be found in the new data. The returned
  // entry lets the caller attach its handlers.
  figure.setData(data);
  return figure.play("animation", false);
}

void DrawHumanCanvas::抽卡动画() {
  for (const auto& part : {jumpHint, 小鸡动画播放时的背景, childSkeletonMask}) SetShown(part, true);
  // The glow starts hidden, so that one left over from an earlier draw does not give away this
  // result.
  SetShown(effectTans, false);
  PlayDrawSound(SoundName::default_ui_招募令);
  FigureEntry& takeOff = Enter(*childSkeleton, childSkeletonAsset0);
  takeOff.event.add(this, [this](FigureEntry&, const std::string& event) {
    // The animation sends "light" whatever was drawn; the glow follows just when drawn_.great is
    // set.
    if (event == "light" && drawn_.great) SetShown(effectTans, true);
  });
  // The second part is started by the end of the first, on the same figure with other data.
  takeOff.completed.add(this, [this](FigureEntry&) { FlyToTheGate(); });
}

// The three figures share one time line; each enters it where its part begins.
void DrawHumanCanvas::FlyToTheGate() {
  SetShown(小鸡动画播放时的背景, false);
  FigureEntry& flight = Enter(*childSkeleton, childSkeletonAsset1);
  // The flight starts partway into its animation, not at time zero.
  flight.setTime(2.6666667);
  flight.event.add(this, [this](FigureEntry&, const std::string& event) {
    // The second figure enters on the "next" event, not at the flight's end, so both can be on
    // screen together. PlayThenReveal hangs on this second figure, so without the event the cards
    // would not be reached from here.
    if (event != "next") return;
    Enter(*child1Skeleton, childSkeletonAsset2);
    PlayThenReveal(*child1Skeleton, 4.3333335f);
  });
  flight.completed.add(this, [this](FigureEntry&) {
    SetShown(childSkeleton, false);
    SetShown(effectTans, false);
    SetShown(jumpHint, false);
  });
}

void DrawHumanCanvas::HideAnim() {
  // This may be called at any stage, so all three figures are cleared, whichever is playing.
  for (const auto& figure : {skeletonGraphic, childSkeleton, child1Skeleton}) figure->clear(0);
  // The children are switched off one by one and the parent is left alone, so the next draw can
  // bring back each part by itself.
  for (Object* part : childSkeletonParent->children()) part->setActive(false);
  SetShown(jumpHint, false);
}

void DrawHumanCanvas::ShowResults() { RevealIn<ShowHumanCardCanvas>(drawn_.awards); }

void DrawHumanCanvas::TellWhoWaitsOutside() {
  // The flag is cleared in the same step that reads it, so two callers still give one
  // announcement.
  if (std::exchange(进入十方堂, false)) TellWhereNewcomersWait();
}

void DrawHumanCanvas::CloseOnClick() {
  Close();
  TellWhoWaitsOutside();  // it may have lain over another page
}

void DrawHumanCanvas::十方堂OnClick() { BrowseOutsideDisciples(); }

void DrawHumanCanvas::OpenDuiHuanCanvas() { ShopDuiHuanCanvas::Visit(DuiHuanType::师门商店); }

// ---- skills ---------------------------------------------------------------------------------------------------------

static constexpr const char* ticket = "功法抽取券";

REFLECT(DrawSkillCanvas) {
  AUTHORED(soData, iconImage, backImage, skeletonRoot, skeleton, 功法抽取卷数量);
  METHODS(ShowAllSkillOnClick);
}

void DrawSkillCanvas::Init() {
  Offer(soData->pools);
  ItemCounter::Bind(功法抽取卷数量, ticket);
}

void DrawSkillCanvas::ShowTab(SimpleKroBehaviour& tab, const DrawPool& offered, Callback<void()> choose) {
  const auto& pool = static_cast<const SkillUpPool&>(offered);
  ShowNative(Widget(tab).At<Image>("sprite"), pool.btnSprite);
  SetText(tab, "name", pool.抽池名字);
  ShowTimeLeft(tab, pool);
  // Both the picture and the tab around it choose the pool, so the callback is copied here and not
  // moved as in the other windows.
  OnClick(tab, "sprite", choose);
  OnClick(tab, choose);
}

void DrawSkillCanvas::ShowMain() {
  const auto& pool = Chosen<SkillUpPool>();
  SetPicture(iconImage, pool.iconSprite);
  SetPicture(backImage, pool.backSprite);
  ShowFeatured(pool, pool.功法类型Image, "<color=white>距离必定获得还有</color>{0}<color=white>次</color>");
}

bool DrawSkillCanvas::PayAndDraw(int count) {
  if (!Cost(ticket, count).TryPay()) {
    // A single draw that cannot be paid gets a plain message. A larger one gets an offer for the
    // missing tickets: ten wanted with 4 in hand asks for 6.
    if (count == 1)
      TellPlayer("功法抽取券不足");
    else
      On招募令不足(PlayerItemData::GetItemSO("功法升阶碎片"), count - PlayerItemData::GetCount(ticket));
    return false;
  }
  skillDatas = Draws::DrawSkills(Chosen<SkillUpPool>(), count, sharedRandom());
  return true;
}

void DrawSkillCanvas::On招募令不足(const ItemSO* itemSo, int startnum) {
  // No price table is searched here. The row is filled by position, with the item sold first and
  // the ticket it brings third, so the order must match BuyItemPrice.
  const BuyItemPrice row{itemSo, PlayerItemData::GetItemSO("补天石"), PlayerItemData::GetItemSO(ticket), 300};
  const auto sentence = [itemSo](int count) {
    return format("道具不足,购买{0}个{1}额外获得{2}个功法抽取券", count, itemSo->Name, count);
  };
  OfferTokens(row, startnum, {unowned, sentence});
}

void DrawSkillCanvas::DrawAnim() {
  SetShown(skeletonRoot, true);
  // The skin depends on skillDatas, so the roll must be stored before the animation starts.
  skeleton->wear(skillDatas.great ? "jin" : "bai");
  PlayThenReveal(*skeleton);
  PlayDrawSound(SoundName::default_ui_功法抽取);
}

void DrawSkillCanvas::HideAnim() {
  skeleton->clear(0);
  SetShown(skeletonRoot, false);
}

void DrawSkillCanvas::ShowResults() { RevealIn<ShowSkillCardCanvas>(skillDatas.names); }

void DrawSkillCanvas::ShowAllSkillOnClick() { SkillChooseCanvas::OpenLibrary(); }

// ---- costumes -------------------------------------------------------------------------------------------------------

REFLECT(DrawSkinCanvas) {
  AUTHORED(soData, skeletonRoot, skeleton, 金丝绸数量, 积分兑换Btn);
  METHODS(OpenDuiHuan, On金丝绸Click);
}

void DrawSkinCanvas::Init() {
  Offer(soData->pools);
  ItemCounter::Bind(金丝绸数量, "金丝绸");
  // The arrows are needed only when there is a second pool to turn to. This stands after Offer,
  // which takes the pools in.
  for (const char* arrow : {"root/框/左", "root/框/右"}) SetShown(*this, arrow, upPools.size() > 1);
}

void DrawSkinCanvas::ShowTab(SimpleKroBehaviour& tab, const DrawPool& pool, Callback<void()> choose) {
  ShowNative(*tab.get<Image>(), static_cast<const SkinUpPool&>(pool).btnSprite);
  SetText(tab, "name", pool.抽池名字);
  OnClick(tab, std::move(choose));
}

bool DrawSkinCanvas::PayAndDraw(int count) {
  // The price grows with the count: one draw costs 300 and ten cost 3000. PayOrTell tells the
  // player of a shortage itself, so no offer follows here.
  if (!PayOrTell(Cost("金丝绸", 一抽需要数量 * count), count == 1 ? "{0}不足" : "{0}数量不足")) return false;
  skinDatas = Draws::DrawSkins(Chosen<SkinUpPool>(), count, sharedRandom());
  return true;
}

void DrawSkinCanvas::DrawAnim() {
  SetShown(skeletonRoot, true);
  PlayDrawSound(SoundName::default_ui_服装抽取);
  PlayThenReveal(*skeleton);
}

void DrawSkinCanvas::HideAnim() {
  skeleton->clear(0);
  SetShown(skeletonRoot, false);
}

void DrawSkinCanvas::ShowResults() { RevealIn<ShowSkinDrawCanvas>(skinDatas); }

void DrawSkinCanvas::OpenDuiHuan() {
  // The button stays hidden while the exchange is open; the callback given to Visit brings it
  // back.
  SetShown(积分兑换Btn, false);
  ShopDuiHuanCanvas::Visit(DuiHuanType::服装兑换, {this, [this] { SetShown(积分兑换Btn, true); }});
}

void DrawSkinCanvas::On金丝绸Click() { OnGoToTip(TipType::商城金丝绸); }
