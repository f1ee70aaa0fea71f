/*
 * Shows one disciple and answers the buttons around him. The Open_ methods go through Begin, which
 * sets the bars for the use, calls Show to fill the header and the first tab, and then works out
 * the arrows; what is special to a use is set after Begin returns. From then on onFrame keeps the
 * moving values up to date and writes them when they differ from what is shown. The panels and
 * handlers work on characterData, so it has to be replaced before anything is redrawn.
 */
#include "ui/disciples/details/body_details_canvas.h"

#include "battle/skill.h"
#include "core/per_game.h"
#include "core/rounding.h"
#include "disciples/body_manager.h"
#include "disciples/looks/skin_system.h"
#include "disciples/raising/books.h"
#include "engine/figures/figure.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "sect/kingdom_manager.h"
#include "ui/disciples/details/overlays.h"
#include "ui/disciples/details/stage_panel.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/disciples/looks/wardrobe.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/asking.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/name_field.h"
#include "ui/kit/red_dot_ui.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

// Reached through a static accessor, so a listener can sign up without a canvas at hand. Back
// takes the contents out before calling them.
PerGame<Event<void()>> closedOnce;

// Empty when he has no body or the body has no WorkerAI; ShowName then leaves out the brackets.
std::string_view DoingOf(const CharacterData& disciple) {
  const Body* body = BodyManager::FindPlayerBody(disciple.OnlyID);
  const WorkerAI* mind = body ? body->get<WorkerAI>() : nullptr;
  return mind ? mind->WorkingStateMsg : std::string_view();
}

// Gives -1 for one who is not in the list, and the arrows count on that: one step right from -1 is
// 0, the first of the list.
ptrdiff_t PlaceOf(const DiscipleList& list, const DiscipleRecord& disciple) {
  const auto found = std::ranges::find(list, disciple);
  return found == list.end() ? -1 : found - list.begin();
}

}  // namespace

REFLECT(BodyDetailsCanvas) {
  AUTHORED(proipertyPanel, stagePanel, skillPanel, relationPanel, awakeningPanel, xilianPanel, huanZhuangPanel,
           qianfanPanel);
  AUTHORED(skeletonUI, bodyName, 品质, 境界Text, MoodText, 战斗力, 灵根Image, 性别, 品质框, MoodImage, 基础功法Image,
           stars, RenameInput, ReNameBtn, menuBtnImage, 品质框集合, 心情图标, star, man, human, 分页选中图标,
           分页未选中图标);
  AUTHORED(painting);
  AUTHORED(DownFrame, DrawCharacterDownFrame, 遣返招收Trans, 觉醒按钮, chooseFrames, backBtn, chooseCancelBtn,
           chooseOkBtn, 遣返按钮, 招收按钮, 换装按钮, leftPage, rightPage);
  METHODS(ShowOnClick, Back, ShowReNameInput, 免费改命, OnAwakening, 洗练OnClick, HuanZhuangOnClick, 遣返弟子按钮响应,
          招收弟子按钮响应);
}

Event<void()>& BodyDetailsCanvas::closeOnceCallbackStatic() { return *closedOnce; }

void BodyDetailsCanvas::onWake() {
  BaseCanvas::onWake();
  // One flag governs both buttons. Show raises it for every disciple, and Open_DrawCharacter
  // lowers it again.
  可以觉醒和换装.onValueChange.add(this, [this](bool offered) {
    SetShown(觉醒按钮, offered);
    SetShown(换装按钮, offered);
  });
  OnClick(leftPage, {this, [this] { TurnPage(-1); }});
  OnClick(rightPage, {this, [this] { TurnPage(+1); }});
  OnClick(chooseCancelBtn, {this, [this] { Choose(false); }});
  OnClick(chooseOkBtn, {this, [this] { Choose(true); }});
  // Reads characterData at the moment of the tap, so one handler serves whoever the arrows lead
  // to.
  OnClick(灵根Image, {this, [this] { TellPlayer(format("{0}灵根", characterData->灵根)); }});
}

// ---- its uses -------------------------------------------------------------------------------------------------------

void BodyDetailsCanvas::Open_DrawCharacter(DiscipleRecord disciple, bool canRedraw, bool canPurge) {
  Begin(Use::Draw, std::move(disciple), canPurge);
  // These lines must follow Begin, which hides this bar, frees the back button and, through Show,
  // raises the flag. While a redraw is on offer, the back button is locked.
  SetShown(DrawCharacterDownFrame, canRedraw);
  backBtn->interactable = !canRedraw;
  可以觉醒和换装.SetValue(false);
}

void BodyDetailsCanvas::Open_DetailsBody(DiscipleRecord disciple, bool canPurge) {
  Begin(Use::Details, std::move(disciple), canPurge);
}

void BodyDetailsCanvas::Open_ChooseBody(DiscipleList otherCharacters, 排序类型 orderType, DiscipleRecord disciple,
                                        ChooseOrBack chooseOrBack) {
  Begin(Use::Choose, std::move(disciple), true, std::move(otherCharacters), orderType);
  chooseOrBack_ = std::move(chooseOrBack);
}

void BodyDetailsCanvas::Open_遣返招收(DiscipleList otherCharacters, 排序类型 orderType, DiscipleRecord disciple,
                                      bool 显示招募, Callback<void()> changed) {
  Begin(Use::Roster, std::move(disciple), true, std::move(otherCharacters), orderType);
  SetShown(招收按钮, 显示招募);
  changeCallback = std::move(changed);
}

void BodyDetailsCanvas::Begin(Use use, DiscipleRecord disciple, bool canPurge, DiscipleList list, 排序类型 order) {
  // An overlay left open from an earlier use would still hold the previous disciple.
  for (DetailsOverlay* overlay : object().allBelow<DetailsOverlay>()) SetShown(overlay, false);
  SetShown(huanZhuangPanel, false);
  SetShown(DownFrame, use != Use::Draw);
  SetShown(DrawCharacterDownFrame, false);
  SetShown(遣返招收Trans, use == Use::Roster);
  for (const auto& frame : chooseFrames) SetShown(frame, use == Use::Choose);
  backBtn->interactable = true;

  // A list of one has nowhere to turn to and is kept as empty. PlaceOf then gives -1, and both
  // arrows hide: -1 > 0 and 0 < 0 are false.
  all_ = list.size() > 1 ? std::move(list) : DiscipleList{};
  order_ = order;
  Show(ShowFlag::属性, std::move(disciple), canPurge);
  // Comes after Show, because it looks for the new characterData in the list.
  SetPage();
}

void BodyDetailsCanvas::SetPage() {
  // Sorted afresh from the given list each time, so a change in the values it is ordered by moves
  // the disciple to his new place. In a list of three, place 0 hides the left arrow and place 2
  // the right one.
  others = CharacterDataOrderBy::Sort(all_, order_);
  const ptrdiff_t place = PlaceOf(others, characterData);
  SetShown(leftPage, place > 0);
  SetShown(rightPage, place + 1 < std::ssize(others));
}

void BodyDetailsCanvas::TurnPage(int by) {
  const ptrdiff_t place = PlaceOf(others, characterData) + by;
  // The place is found in the order sorted last; SetPage sorts again after the new disciple is
  // shown.
  if (place < 0 || place >= std::ssize(others)) return;
  Show(ShowFlag::属性, others[static_cast<size_t>(place)], true);
  SetPage();
}

void BodyDetailsCanvas::Choose(bool chosen) {
  // The answer goes out before Back tells its own listeners of the closing. The callback is
  // emptied first, so one request gets one answer.
  std::exchange(chooseOrBack_, nullptr)(chosen, characterData);
  Back();
}

void BodyDetailsCanvas::Back() {
  MapInteraction::End(InterationType::OnlyMouseDownHasBody);
  // The loop runs over copies, so a listener may replace either callback without disturbing it.
  // Close comes last, after the listeners have run.
  for (const Callback<void()>& told : {closeCallBack, OnCloseCallBack}) told();
  closedOnce->take()();
  Close();
}

void BodyDetailsCanvas::GetBody() {
  if (isOpen) Back();
}

void BodyDetailsCanvas::CloseChanged() {
  // The reverse order of Back: the page closes first, and then whoever opened the roster hears
  // that it has changed.
  Close();
  std::exchange(changeCallback, nullptr)();
}

// ---- showing --------------------------------------------------------------------------------------------------------

void BodyDetailsCanvas::Show(ShowFlag flag, DiscipleRecord disciple, bool canPurge) {
  // Set before the rest, since the helpers below read it instead of taking the disciple as an
  // argument.
  characterData = std::move(disciple);
  isCanPurge = canPurge;
  // A new showing brings a free change of fate with it; ChangeFate sets the count to 1 again after
  // its own call of Show.
  刷新次数 = 0;
  可以觉醒和换装.SetValue(true);

  DiscipleView{.portrait = skeletonUI, .root = 灵根Image, .frame = 品质框, .frames = 品质框集合}.Show(*characterData);
  ShowPainting(*painting, *skeletonUI, characterData.get());
  品质->text = toText(characterData->角色的品质);
  SetShown(性别, !characterData->IsAnimal());
  性别->picture = characterData->IsMan() ? man : human;
  ShowStars(stars, characterData->AwakeningLevel, star.at(1), star.at(0));
  SetDim(觉醒按钮, characterData->AwakeningLevel >= CharacterData::MaxAwakeningLevel);
  for (const auto& button : {遣返按钮, 换装按钮}) SetDim(button, characterData->IsSpecialHuman());
  ShowName(DoingOf(*characterData));
  HideRenameInput();
  ShowOnClick(static_cast<int>(flag));

  // Forces the next call to write. If two disciples in turn had level 12 and mood 80, the
  // comparison would find no difference, and the battle power of the first would stay until the
  // countdown ran out.
  shownLevel_ = -1;
  ShowWhatChanges();
}

void BodyDetailsCanvas::ShowOnClick(int showFlag) {
  MarkTab(menuBtnImage, showFlag, 分页未选中图标, 分页选中图标);
  // A number outside the four tabs marks the buttons but leaves the panels alone.
  if (showFlag < 0 || showFlag > static_cast<int>(ShowFlag::关系)) return;
  // Shows or hides the panel and reports whether it is now active, so a hidden tab is not filled.
  // With 1, stagePanel is shown and the other three are hidden.
  auto select = [&](const auto& panel, ShowFlag tab) {
    SetShown(panel, showFlag == static_cast<int>(tab));
    return panel->object().active();
  };
  if (select(proipertyPanel, ShowFlag::属性)) proipertyPanel->Show(characterData, isCanPurge);
  if (select(stagePanel, ShowFlag::修行)) stagePanel->Show(characterData);
  if (select(skillPanel, ShowFlag::功法)) skillPanel->Show(characterData);
  if (select(relationPanel, ShowFlag::关系)) relationPanel->Show(characterData);
  ShowBasicBook();
}

// Does not go through Show as ReFlush does, so the free change of fate is not given back and the
// tab is not chosen anew.
void BodyDetailsCanvas::Refresh() {
  if (stagePanel->object().active()) stagePanel->KeepUp();
  skillPanel->Show(characterData);
  ShowBasicBook();
}

void BodyDetailsCanvas::ShowBasicBook() {
  const Books::Book book = Books::InSlot(characterData, Books::basicSlot).skillData;
  const Skill* skill = book ? book->Template() : nullptr;
  // Hidden with an empty slot, with a book that has no template, and with a template that has no
  // picture.
  SetShown(基础功法Image, skill && skill->typeSprite);
  if (!skill) return;
  基础功法Image->picture = skill->typeSprite;
  OnClick(基础功法Image,
          {this, [words = format("{0}(属于{1})", book->skillName, skill->skillType)] { TellPlayer(words); }});
}

void BodyDetailsCanvas::ShowName(std::string_view doing) {
  shownDoing_ = doing;
  // The name can be typed by the player and ends up in rich text, so it is escaped; otherwise a
  // tag in it would change how the line is drawn.
  bodyName->text =
      format(doing.empty() ? "{0}" : "{0}<size=60%>({1})</size>", escapeText(characterData->BodyName), doing);
}

void BodyDetailsCanvas::ShowWhatChanges() {
  if (const std::string_view doing = DoingOf(*characterData); doing != shownDoing_) ShowName(doing);

  // Rounded before comparing, so that small drifts write nothing: 79.6 and 80.3 both count as 80.
  const int level = characterData->stage.AllLevel(), mood = RoundEven(characterData->Mood);
  if (level != shownLevel_ || mood != shownMood_) {
    // A new level ends the countdown at once, so the battle power below is redrawn in this same
    // frame. A change of mood alone waits for it.
    if (std::exchange(shownLevel_, level) != level) fl.CountDownOverRightNow();
    shownMood_ = mood;
    DiscipleView{.stage = 境界Text, .mood = MoodImage, .moods = 心情图标}.Show(*characterData);
    MoodText->text = toText(mood, "00");
  }
  // The battle power and the red dots are worked out when the countdown ends, which spares doing
  // it every frame.
  if (fl.IfCountdownOverThenFlush()) {
    战斗力->text = CharacterDataOrderBy::角色战斗力Str(*characterData);
    CanvasCheckCharacter();
    // He trains and heals while his page is open.
    const std::tuple growth{level, characterData->stage.exp, RoundEven(characterData->Health)};
    // Stores the new values and compares the old ones in one step; the open panels are rewritten
    // when level, experience or rounded health has moved.
    if (std::exchange(shownGrowth_, growth) == growth) return;
    if (proipertyPanel->object().active()) proipertyPanel->ShowValues();
    if (stagePanel->object().active()) stagePanel->KeepUp();
  }
}

void BodyDetailsCanvas::CanvasCheckCharacter() {
  RedDots::SetRedDotStatus(RedDotType::弟子突破, RedDotManager::CheckCanAddStage(*characterData));
  RedDots::SetRedDotStatus(RedDotType::关系列表, RedDotManager::CheckRelationMax(*characterData));
}

void BodyDetailsCanvas::onFrame() {
  // Frames may come before the first Show, when there is no disciple yet.
  if (!characterData) return;
  ShowWhatChanges();
  if (Input::back()) HideRenameInput();
}

// ---- buttons --------------------------------------------------------------------------------------------------------

// The template, the pill and the book of a special disciple are found by his name.
void BodyDetailsCanvas::HideRenameInput() {
  NameField{RenameInput, ReNameBtn}.Hide();
  // Stands after Hide, so that it has the last word on whether the button is seen.
  SetShown(ReNameBtn, !characterData->IsSpecialHuman());
}

void BodyDetailsCanvas::ShowReNameInput() {
  auto rename = [this](const std::string& name) {
    Raising::Rename(*characterData, name);
    // Passes on the activity already shown, so the brackets after the name stay.
    ShowName(shownDoing_);
  };
  NameField{RenameInput, ReNameBtn}.Edit(characterData->BodyName, {this, rename});
}

void BodyDetailsCanvas::免费改命() {
  if (!isOpen) return;
  // The first change after a showing is free and raises the count to 1; from then on a tap leads
  // to the question about the video.
  if (刷新次数 == 0) return ChangeFate();

  // Remembers who was on the page when the question was asked. If another has been shown by the
  // time the video ends, he is left unchanged.
  const Callback<void()> watched{this, [this, asked = characterData] {
                                   if (characterData != asked) return;
                                   ChangeFate();
                                   TellPlayer("改命成功！");
                                 }};
  Confirm("观看广告", "观看广告,可以获得一次改命的机会", {this, [watched] { AskForVideo(watched); }},
          [] { logDebug("取消看广告"); });
}

void BodyDetailsCanvas::ChangeFate() {
  // The page goes on with the record that Raising returns. Show sets the count to 0, so the 1 has
  // to be written after it.
  Show(ShowFlag::属性, Raising::ChangeFate(*characterData), false);
  刷新次数 = 1;
}

void BodyDetailsCanvas::OnAwakening() {
  if (characterData->AwakeningLevel >= CharacterData::MaxAwakeningLevel) return TellPlayer("已达到最高觉醒等级");
  awakeningPanel->Show(characterData);
}

void BodyDetailsCanvas::洗练OnClick() {
  if (characterData->IsSpecialHuman()) return TellPlayer("天道弟子无法洗练");
  xilianPanel->Show(characterData);
}

void BodyDetailsCanvas::HuanZhuangOnClick() {
  if (characterData->IsSpecialHuman()) return TellPlayer("天道弟子无法换装");
  const auto dressed = [this] {
    ShowPortrait(*skeletonUI, characterData.get());
    relationPanel->ShowClothes();  // a friend may have worn it
  };
  // With clothes in store the panel opens without a look at the level. The level serves to pick
  // the explanation when there are none: not yet unlocked, or unlocked and nothing drawn.
  if (!SkinSystem::singleton()->AllSkin().empty()) return huanZhuangPanel->Show(characterData, {this, dressed});
  constexpr int from = KingdomManager::服装抽取解锁等级;
  const bool unlocked = KingdomManager::singleton()->kingdomMgrData.kingdomLevel >= from;
  TellPlayer(unlocked ? "没有抽取任何服装" : format("宗门守护石{0}级时解锁", from));
}

void BodyDetailsCanvas::遣返弟子按钮响应() {
  // The panel closes this page through CloseChanged once he has gone.
  if (CharacterEx::弟子是否可以遣返(*characterData))
    qianfanPanel->Show(characterData, {this, &BodyDetailsCanvas::CloseChanged});
}

void BodyDetailsCanvas::招收弟子按钮响应() {
  if (Raising::Recruit(characterData)) CloseChanged();
}
