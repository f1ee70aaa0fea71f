/*
 * Runs the sect's page: the master's card with its renaming, the tower levels, volumes and links,
 * and the ladder of prosperity rewards. The card and the ladder read KingdomManager's data
 * directly. A rename passes through EditName(), AskToRename() and Rename(), and the stored name
 * changes only in the last. The ladder's rungs are made once and refreshed when the score changes;
 * they climb to the page above them for bonus icons and for the hint boxes that they share.
 */
#include "ui/sect/sheng_wang_canvas.h"

#include "audio/sound_manager.h"
#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "data/saves/count_time_system.h"
#include "disciples/character_data.h"
#include "economy/events/windows/gift_code_canvas.h"
#include "engine/draw/picture.h"
#include "engine/draw/window.h"
#include "engine/figures/figure.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/text/text_block.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "sect/kingdom_manager.h"
#include "services/service_settings.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/name_field.h"
#include "ui/kit/progress.h"
#include "ui/sect/hint_boxes.h"

using Rung = gameFanRongDuPanelUnit;

REFLECT(ShengWangCanvas) {
  AUTHORED(menuBtnGroup, 繁荣度奖励类型图标, 详情, 详情反, 辉煌之塔层数, 自然之塔层数, 碧波之塔层数, 燃烧之塔层数,
           大地之塔层数, 音效滑块, 音乐滑块);
  METHODS(兑换码OnClick, Tap签到, 社区OnClick);
}
REFLECT(GamePlayerDetailsPanel) {
  AUTHORED(bodyName, bodyBirthday, bodyOnlyID, shengWangLevel, 宗门名, shengWangAmount, skeleton, RenameInput,
           ReNameBtn, KingDomRenameInput, KingDomReNameBtn);
  METHODS(ShowReNameInput, ShowKingdomReNameInput);
}
REFLECT(GameFanRongDuPanel) { AUTHORED(leftUnit, rightUnit, 当前繁荣度); }
REFLECT(gameFanRongDuPanelUnit) {
  AUTHORED(领取需要分数, 等级, 左边的奖励Icon, 右边的奖励Icon, 领取, 领取按钮, 领取遮罩, up, down, mid, leftImage,
           rightImage, redDotImage);
  METHODS(领取按钮相应, LeftImageOnClick, RightImageOnClick);
}

namespace {

KingdomManager& Sect() { return *KingdomManager::singleton(); }
const std::vector<繁荣度奖励>& Ladder() { return Sect().繁荣度单例数据->繁荣度奖励列表; }

void BindVolume(Slider& slider, PrefabsFloat& volume) {
  // The slider takes the stored volume before the listener is added, so setting it does not write
  // the volume back. The listener holds volume by reference, which must therefore outlive it; both
  // callers pass a member of the SoundManager singleton.
  slider.setSilently(volume.value);
  slider.valueChanged.add(SoundManager::singleton(), [&volume](float now) { volume.ChangeValue(now); });
}

void OpenPage(const std::string& url) {
  if (url.empty()) return logError("URL 不能为空！");
  if (!Window::openAddress(url)) logWarning("打不开这个网址：{0}", url);
}

}  // namespace

void ShengWangCanvas::onWake() {
  BaseCanvas::onWake();
  // Bound on waking and not in Show(), which would add one more listener at each opening.
  BindVolume(*音效滑块, SoundManager::singleton()->soundVolume);
  BindVolume(*音乐滑块, SoundManager::singleton()->musicVolume);
}

void ShengWangCanvas::Show() {
  HintBoxes{详情, 详情反}.Hide();
  menuBtnGroup->OnClick(0);
  // A link without an address in the settings has its button hidden, so a player does not reach
  // the empty case of OpenPage() from here.
  SetShown(this, "root/框/宗主/按钮/签到", !ServiceSettings::Get().checkInUrl.empty());
  SetShown(this, "root/框/宗主/按钮/社区", !ServiceSettings::Get().communityUrl.empty());
  辉煌之塔层数->text = toText(StupasTowerMapManager::GetProcess("辉煌之塔"));
  自然之塔层数->text = toText(StupasTowerMapManager::GetProcess("自然之塔"));
  碧波之塔层数->text = toText(StupasTowerMapManager::GetProcess("碧波之塔"));
  燃烧之塔层数->text = toText(StupasTowerMapManager::GetProcess("燃烧之塔"));
  大地之塔层数->text = toText(StupasTowerMapManager::GetProcess("大地之塔"));
}

// Writes one string to each child line of the box, in order. There must be at least as many
// strings as lines, or at() throws. An empty string hides its line, so {"", text, ""} leaves only
// the middle one of three.
void ShengWangCanvas::Hint(const std::vector<std::string>& hint, Vec2 screenPoint) {
  const Object& box = HintBoxes{详情, 详情反}.ShowAt(screenPoint);
  for (size_t i = 0; Object * line : box.children()) {
    const std::string& text = hint.at(i++);
    SetText(line, "", text);
    SetShown(line, !text.empty());
  }
}

bool ShengWangCanvas::IsPointerOverDialog() const {
  return Rect::of(详情反->active() ? *详情反 : *详情).contains(Input::position());
}

void ShengWangCanvas::onFrame() { HintBoxes{详情, 详情反}.HideWhenPressedOutside(); }

void ShengWangCanvas::兑换码OnClick() { DuiHuanMaCanvas::Present(CanvasType::PopUpPanel); }

void ShengWangCanvas::Tap签到() {
  OpenPage(ServiceSettings::Get().checkInUrl);
  CountTimeSystem::SetValue("Tap签到", TimeType::永久, {}, true);
}

void ShengWangCanvas::社区OnClick() { OpenPage(ServiceSettings::Get().communityUrl); }

// ---- the master's card ----------------------------------------------------------------------------------------------

void GamePlayerDetailsPanel::Show() {
  TabPanel::Show();
  const KingdomMangerData& sect = Sect().kingdomMgrData;
  // Null while the sect has no master: the birthday and the ID are then blank, and ShowNames()
  // leaves his name blank too.
  const CharacterData* master = sect.monsterData.get();
  ShowNames();
  bodyBirthday->text = master ? master->ApprenticeshipDay : "";
  bodyOnlyID->text = master ? toText(master->OnlyID) : "";
  shengWangLevel->text = toText(sect.声望.level);
  shengWangAmount->amount = ProgressTo(sect.声望.maxExp(), sect.声望.exp);
  ShowPortrait(*skeleton, master);
  // Closes a field that was left open when the card was last seen.
  HideInputs();
}

void GamePlayerDetailsPanel::ShowNames() {
  // The names are typed by the player and are escaped because a Text reads markup, such as the
  // colour tag in LeftImageOnClick().
  宗门名->text = escapeText(NameOf(Whose::宗门));
  bodyName->text = Sect().kingdomMgrData.monsterData ? escapeText(NameOf(Whose::宗主)) : "";
}

// Returns the stored name itself, so Rename() can assign through it. For 宗主 the master must exist;
// ShowNames() and EditName() check that before they call.
std::string& GamePlayerDetailsPanel::NameOf(Whose whose) {
  KingdomMangerData& sect = Sect().kingdomMgrData;
  return whose == Whose::宗门 ? sect.kingdomName : sect.monsterData->BodyName;
}

NameField GamePlayerDetailsPanel::FieldOf(Whose whose) const {
  return whose == Whose::宗门 ? NameField{KingDomRenameInput, KingDomReNameBtn} : NameField{RenameInput, ReNameBtn};
}

void GamePlayerDetailsPanel::EditName(Whose whose) {
  if (whose == Whose::宗主 && !Sect().kingdomMgrData.monsterData) return;
  FieldOf(whose).Open(NameOf(whose), {this, [this, whose](const std::string& typed) { AskToRename(whose, typed); }});
}

void GamePlayerDetailsPanel::AskToRename(Whose whose, const std::string& typed) {
  // A name that is not accepted closes the field and goes no further, so no video is offered for
  // it.
  if (!NameField::Accept(typed)) return FieldOf(whose).Hide();
  // The typed name is captured by value because it is used only after the question and the video,
  // long after this call has returned. Declining the question hides the field and leaves the name
  // alone.
  const Callback<void()> rename{this, [this, whose, typed] { Rename(whose, typed); }};
  Confirm("观看广告", "观看广告可以对宗门进行一次改名", {this, [rename] { AskForVideo(rename); }},
          {this, [this, whose] { FieldOf(whose).Hide(); }});
}

void GamePlayerDetailsPanel::Rename(Whose whose, const std::string& typed) {
  logDebug(whose == Whose::宗门 ? "宗门改名——广告播放完成" : "宗主改名——广告播放完成");
  FieldOf(whose).Hide();
  // The name is stored before the save and before the card and the main canvas are told, so that
  // both can read the new one.
  NameOf(whose) = typed;
  Sect().Save();
  ShowNames();
  MainCanvas::singleton()->OnReName();
}

void GamePlayerDetailsPanel::HideInputs() {
  FieldOf(Whose::宗主).Hide();
  FieldOf(Whose::宗门).Hide();
}

void GamePlayerDetailsPanel::onFrame() {
  if (Input::back()) HideInputs();
}

// ---- the ladder of prosperity ---------------------------------------------------------------------------------------

void GameFanRongDuPanel::onWake() {
  // The score may change before the panel is first shown; units is then empty, and only the score
  // text is written. The number that comes with the event is ignored in favour of the stored
  // score.
  Sect().宗门繁荣度变化.add(this, [this](float) { ShowScore(); });
}

void GameFanRongDuPanel::Show() {
  TabPanel::Show();
  // The rungs must exist before ShowScore(), which sets their red dots; the loop then uses those
  // dots to scroll to the first reward that is waiting. If none waits, the scroll position is left
  // alone.
  Init();
  ShowScore();
  for (const auto& rung : units)
    if (rung->redDotImage->object().active())
      return GoToTipComponent::ScrollToChild(rung->object().getAbove<ScrollView>(), &rung->object(), 0);
}

void GameFanRongDuPanel::ShowScore() {
  for (const auto& rung : units) rung->刷新状态();
  当前繁荣度->text = format("当前繁荣度:{0}分", Sect().kingdomMgrData.宗门繁荣度);
}

void GameFanRongDuPanel::Init() {
  if (!units.empty()) return;
  for (int index = 0; const 繁荣度奖励& reward : Ladder()) {
    // Even rungs stand on the left and odd ones on the right. Rungs 0 and 1 are the two models
    // themselves, 2 is a copy of the left one and 3 of the right. Init() overwrites what a copy
    // took over from its filled model.
    Rung& model = index % 2 ? *rightUnit : *leftUnit;
    units.push_back(index < 2 ? &model : clone(model, model.object().parent()));
    units.back()->Init(index++, reward);
  }
}

// Works only while the rung stands somewhere beneath a ShengWangCanvas, as the result is not
// checked.
ShengWangCanvas& Rung::Page() const { return *object().getAbove<ShengWangCanvas>(); }
const Picture* Rung::BonusIcon() const { return Page().繁荣度奖励类型图标.at(static_cast<size_t>(award->奖励类型)); }

void Rung::Init(int rung, const 繁荣度奖励& reward) {
  index = rung;
  // Points into the ladder's own list, so that list must stay in place as long as the rung is
  // used.
  award = &reward;
  领取需要分数->text = format("{0}分", KingdomManager::繁荣度奖励领取所需经验(index));
  等级->text = toText(index + 1);
  SetPicture(左边的奖励Icon, reward.奖励材料->icon);
  SetPicture(右边的奖励Icon, BonusIcon());
  // The first rung has no line upward and the last none downward: of five rungs, index 0 hides up
  // and index 4 hides down.
  SetShown(up, index > 0);
  SetShown(down, index + 1 < std::ssize(Ladder()));
}

// A claimed rung shows 领取 under its mask, with gold lines. A waiting one shows it with the red dot
// and a button that can be pressed. A rung that is neither hides it.
void Rung::刷新状态() {
  const bool claimed = Sect().已领取繁荣度奖励(index), waiting = Sect().可领取繁荣度奖励(index);
  SetShown(领取, claimed || waiting);
  SetShown(领取遮罩, claimed);
  SetShown(redDotImage, waiting);
  领取按钮->interactable = waiting;
  up->colour = mid->colour = down->colour = OtherTool::HexToColor(claimed ? "F2B33E" : "FFFFFF");
}

void Rung::领取按钮相应() {
  // Asked again at the click, so a button state that has gone stale cannot claim a reward. The
  // rung is refreshed before the popup opens, which leaves the button dead behind it.
  if (!Sect().可领取繁荣度奖励(index)) return;
  Sect().领取繁荣度奖励(index);
  刷新状态();
  const ItemSO& item = *award->奖励材料;
  const std::string bonus = toText(award->奖励类型);
  AwardItemsCanvas::Present(CanvasType::PopUpPanel, "繁荣度奖励",
                            AwardItemsCanvas::Units{{item.icon, award->奖励材料数量, item.Name, item.Description},
                                                    {BonusIcon(), toInt(award->奖励值), bonus, bonus}});
}

void Rung::LeftImageOnClick() {
  const ItemSO& item = *award->奖励材料;
  // The held count is read at the tap, so it is up to date even if the rung was drawn long before.
  Page().Hint({format("<color=#EE6F2C>{0}</color>", item.Name), item.Description,
               format("拥有数量：{0}", PlayerItemData::GetCount(item.Name))},
              HintBoxes::PointOver(leftImage, 50));
}

void Rung::RightImageOnClick() {
  // The empty first and last strings hide those lines, leaving the bonus alone in the box.
  Page().Hint({"", toText(award->奖励类型) + TextUtils::ToStringFormatAsPercentage(award->奖励值, false), ""},
              HintBoxes::PointOver(rightImage, 50));
}
