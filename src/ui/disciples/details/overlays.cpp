/*
 * Runs the panels that open over a disciple's page to change him or send him away. Open keeps the
 * record that the panel's button later works on. Most handlers first check that the panel is open,
 * then ask Raising for the change, and on success have the page beneath drawn again. The farewell
 * differs: it closes before it acts, and leaves the page to the callback it was given.
 */
#include "ui/disciples/details/overlays.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/refund_lines.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"

namespace {

// Holds finished words instead of a link to the disciple, so the old values outlive a reroll that
// changes him in place.
struct BaseValues {
  std::string attack, defense, spirit;

  void ShowIn(Text& attackText, Text& defenseText, Text& spiritText) const {
    attackText.text = attack;
    defenseText.text = defense;
    spiritText.text = spirit;
  }
};

// The base value, then the present one in brackets, smaller and green, both without decimals: a
// base of 52 and a present value of 61 read 52(61).
BaseValues Snapshot(const CharacterData& disciple) {
  auto words = [&](PropertyType type) {
    const std::string now = format("({0:F0})", disciple.GetPropertyValue(type));
    return toText(disciple.GetPropertyBaseValue(type), "F0") +
           OtherTool::ToStringSize(OtherTool::ToStringColor(now, Color{0.033f, 0.538f, 0.105f, 1}), 0.85f);
  };
  return {words(PropertyType::攻击), words(PropertyType::防御), words(PropertyType::神识)};
}

}  // namespace

REFLECT(DetailsOverlay) {
  AUTHORED(frame);
  METHODS(Close);
}

void DetailsOverlay::Open(Raising::Record disciple) {
  characterData = std::move(disciple);
  Panel().Open();
}

void DetailsOverlay::Close() { Panel().Close(); }

// Uses the defaults of ReFlush, so the page returns to its first tab with purging allowed. The
// overlay must sit somewhere below a BodyDetailsCanvas.
void DetailsOverlay::RefreshPage() const { object().getAbove<BodyDetailsCanvas>()->ReFlush(); }

// ---- another trait --------------------------------------------------------------------------------------------------

REFLECT(MengPoPanel) {
  AUTHORED(countText, titleText, 标题, 孟婆汤图标, 标题图标, quialityColor);
  METHODS(OnClick);
}

void MengPoPanel::Show(Raising::Record disciple, Raising::TraitKind kind, std::string trait, int quality) {
  Open(std::move(disciple));
  kind_ = kind;
  trait_ = std::move(trait);
  const ItemAmount soup = Raising::SoupFor(quality);
  // Qualities count from 1 and the colours from 0, so quality 3 takes entry 2. A quality of 0, or
  // one past the list, makes at() throw.
  const Color colour = quialityColor.at(static_cast<size_t>(quality - 1));
  titleText->text = "确定要使用孟婆汤洗练 <b>" + OtherTool::ToStringColor(trait_, colour) + "</b> 吗？";
  标题->text = soup.name;
  孟婆汤图标->picture = 标题图标->picture = ItemIcon(soup.name);
  ShowWhereToGetItCanvas::AddItemMsg(孟婆汤图标, soup.name);
  ShowCount(*countText, soup.name, soup.count, CountStyle::NeededFirst);
}

void MengPoPanel::OnClick() {
  // Names the trait by kind and text as Show kept them; when the reroll is refused, the panel
  // stays open.
  if (!IsOpen() || !Raising::RerollTrait(characterData, kind_, trait_)) return;
  RefreshPage();
  Close();
}

// ---- awakening ------------------------------------------------------------------------------------------------------

REFLECT(AwakeningPanel) {
  AUTHORED(attack, defense, spirit, health, nextAttack, nextDefense, nextSpirit, nextHealth, countText, btn,
           消耗材料图标);
  METHODS(AwakenOnClick);
}

void AwakeningPanel::Show(Raising::Record disciple) {
  Open(std::move(disciple));
  ShowValues();
}

void AwakeningPanel::Close() {
  RefreshPage();
  DetailsOverlay::Close();
}

void AwakeningPanel::ShowValues() {
  const int level = characterData->AwakeningLevel;
  auto show = [&](PropertyType type, Text& now, Text& next) {
    const float base = characterData->GetPropertyBaseValue(type);
    // Both columns come from the same base and formula and differ in the number of stars alone.
    auto at = [&](int stars) { return toText(CharacterEx::GetInt(base + CharacterData::AwakeningBonus(base, stars))); };
    now.text = at(level);
    // At the cap the next column repeats the present one, as no further star exists.
    next.text = at(std::min(level + 1, CharacterData::MaxAwakeningLevel));
  };
  show(PropertyType::攻击, *attack, *nextAttack);
  show(PropertyType::防御, *defense, *nextDefense);
  show(PropertyType::神识, *spirit, *nextSpirit);
  show(PropertyType::最大生命, *health, *nextHealth);

  SetDim(btn, level >= CharacterData::MaxAwakeningLevel);
  // No pills are asked for at the cap. The colour is set by hand because ShowCount, which
  // otherwise chooses it, is not reached.
  if (level >= CharacterData::MaxAwakeningLevel) {
    countText->text = "已满级";
    countText->colour = {1, 1, 1, 1};
    return;
  }
  const ItemAmount pills = Raising::需要消耗的材料(*characterData);
  消耗材料图标->picture = ItemIcon(pills.name);
  ShowWhereToGetItCanvas::AddItemMsg(消耗材料图标, pills.name);
  ShowCount(*countText, pills.name, pills.count, CountStyle::RedOrWhite);
}

void AwakeningPanel::AwakenOnClick() {
  if (!IsOpen() || !Raising::Awaken(*characterData)) return;
  SoundManager::PlaySound(SoundName::default_ui_小屏打开);
  // Reads the new level, so the columns move on by one star and the price becomes that of the next
  // awakening.
  ShowValues();
  RefreshPage();
}

// ---- new base values ------------------------------------------------------------------------------------------------

REFLECT(XiLianPanel) {
  AUTHORED(countText, querenPanel);
  METHODS(OnClick);
}

void XiLianPanel::Show(Raising::Record disciple) {
  Open(std::move(disciple));
  ShowWhereToGetItCanvas::AddItemMsg(Widget(object()).At("框/丹"), Raising::rerollCost.name);
  ShowCount(*countText, Raising::rerollCost.name, Raising::rerollCost.count, CountStyle::NeededFirst);
}

void XiLianPanel::OnClick() {
  // Closes once the first roll has succeeded; querenPanel then shows the result and offers the
  // further rolls.
  if (IsOpen() && querenPanel->Roll(characterData)) Close();
}

REFLECT(XiLianQueRenPanel) {
  AUTHORED(countText, oldAtkText, oldDefText, oldSpiText, newAtkText, newDefText, newSpiText);
  METHODS(继承OnClick, 再来一次OnClick);
}

bool XiLianQueRenPanel::Roll(const Raising::Record& disciple) {
  // Must be taken before RerollBase, which overwrites the values. On a repeated roll the old
  // column therefore shows the result of the previous roll, not what he had at the start.
  const auto before = Snapshot(*disciple);
  if (!Raising::RerollBase(disciple)) return false;
  EventSystem::ignoreSecondTap();  // a double tap would wash away what may have been his best
  const auto after = Snapshot(*disciple);

  // On a repeated roll the panel is already open, so a sound marks the new result.
  if (IsOpen())
    SoundManager::PlaySound(SoundName::default_ui_小屏打开);
  else
    Open(disciple);
  before.ShowIn(*oldAtkText, *oldDefText, *oldSpiText);
  after.ShowIn(*newAtkText, *newDefText, *newSpiText);
  ShowCount(*countText, Raising::rerollCost.name, Raising::rerollCost.count, CountStyle::NeededFirst);
  RefreshPage();
  return true;
}

void XiLianQueRenPanel::再来一次OnClick() {
  if (IsOpen()) Roll(characterData);
}

// ---- farewell -------------------------------------------------------------------------------------------------------

REFLECT(QianFanPanel) {
  AUTHORED(角色名字, 遣返提醒, skeleton, unitPrefab);
  METHODS(OnClick);
}

void QianFanPanel::Show(Raising::Record disciple, Callback<void()> dismissed) {
  Open(std::move(disciple));
  dismissed_ = std::move(dismissed);
  DiscipleView{skeleton, 角色名字}.Show(*characterData);
  // Takes the name from the label that DiscipleView has just filled, so it must come after it.
  遣返提醒->text =
      "确定要将" + 角色名字->text + "遣返下山吗？\n<color=#D46E3F>弟子下山后无法找回，遣返后将获得</color>";

  // Worked out once and kept, so that what the panel promises, what Dismiss receives and what is
  // shown afterwards are the same.
  弟子遣返返还 = 计算弟子遣返的返还材料(*characterData);
  Fill(units_, unitPrefab, RefundLines(弟子遣返返还), [this](SimpleKroBehaviour& card, const AwardItemsShowUnit& line) {
    SetPicture(card, "Image", line.icon);
    SetText(card, "text/text", line.count);
    ::OnClick(card, "Image", {this, [name = line.name] { TellPlayer(name); }});
  });
}

void QianFanPanel::OnClick() {
  if (!IsOpen()) return;
  Close();
  // If the dismissal fails, the page stays and no refund is shown.
  if (!Dismiss(characterData, 弟子遣返返还)) return;
  // Closes the page of the one who has left before the refund appears.
  dismissed_();
  ShowRefund(RefundLines(弟子遣返返还));
}
