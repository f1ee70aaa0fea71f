/*
 * Fills the pages that end a fight and answers their buttons. Each Show passes through Offer,
 * which keeps the callbacks, stamps in the two title letters and fades in the shade. The buttons
 * use those callbacks later: the two plain ways out close the page before they call on, while a
 * retry asks its callback first. The longer victory overloads build on the plain one, which hides
 * stars and level name, so they must show theirs after it.
 */
#include "ui/battle/result_canvases.h"

#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "modes/training/skill_training_quest_system.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/award_unit.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/item_views.h"

namespace {

// Shrinks a letter from 1.6 times its size to normal. With a delay it stays hidden until the tween
// starts, else it would stand there oversized while it waits. Old tweens go first, because the
// page may be shown again before they end.
void Stamp(Object& letter, float delay) {
  killTweens(letter);
  letter.setLocalScale({1.6f, 1.6f, 1.6f});
  letter.setActive(delay == 0);
  const auto appear = [&letter] { letter.setActive(true); };
  tween(letter).scaleTo(1, 0.6f).ease(Ease::InBack).delay(delay).unscaled().onStart({&letter, appear});
}

// Hides the info box each time, since a cell filled again may still show it from a campaign award.
void ShowAward(SimpleKroBehaviour& cell, const ItemAmount& item) {
  ItemCell{}.Show(cell, item.name, item.count);
  SetShown(cell, "信息框", false);
}

std::string WithAttempts(std::string_view pattern) {
  return format(pattern, SkillTrainingQuestSystem::AttemptsLeft(), SkillTrainingQuestSystem::AttemptsPerDay());
}

}  // namespace

// Counts down while it walks from left to right: with 2 the tests are 2 > 0, 1 > 0 and 0 > 0, so
// left and middle show and the right one hides. Zero or less hides all three.
void SetAwardStar(Widget cell, int starCount, const Picture* star, std::string_view path) {
  Object& row = cell.At(path);
  row.setActive(true);
  for (std::string_view name : {"星星_左", "星星_中", "星星_右"}) {
    SetPicture(row, name, star);
    SetShown(row, name, starCount-- > 0);
  }
}

REFLECT(BattleResultCanvas) {
  AUTHORED(继续战斗按钮);
  METHODS(TryAgainOnClick, BackTrainingOnClick, BackMenuOnClick);
}

void BattleResultCanvas::Offer(ResultActions actions, Object& firstLetter, Object& secondLetter) {
  actions_ = std::move(actions);
  SetShown(继续战斗按钮, actions_.showAgainBtn);
  Stamp(firstLetter, 0);
  Stamp(secondLetter, 0.3f);
  // The field darkens slowly: whoever fell last is seen falling.
  if (const auto shade = Widget(this).At("遮罩").get<AlphaGroup>()) {
    killTweens(shade);
    shade->alpha = 0;
    tween(shade).fadeTo(1, 0.9f).ease(Ease::InQuad).unscaled();
  }
}

// Takes the callback by value, so it survives if what it calls shows this page anew and replaces
// actions_. When the page may not close, the callback does not run either.
void BattleResultCanvas::Leave(Callback<void()> then) {
  if (!MayClose()) return;
  CloseNow(false);
  then();
}

// What starts a new fight has usually cleared all windows itself.
void BattleResultCanvas::TryAgainOnClick() {
  // The order counts: isOpen is read after the callback, which may have closed the page already.
  if (actions_.againCallback() && isOpen) Close();
}

// ---- victory ------------------------------------------------------------------------------------------------------

REFLECT(SkillTrainingVictoryCanvas) {
  AUTHORED(unitPrefab, 胜, 利, 星星, useTime, 战斗次数, 关卡名字Text, 星星框, 普通星星, 困难星星, 星星列表);
}

std::string SkillTrainingVictoryCanvas::GetTimeStr(float useT) { return ClockText(useT); }

void SkillTrainingVictoryCanvas::Show(float useT, const ItemList& itemWithCounts, ResultActions actions,
                                      const std::string& BtnStr) {
  useTime->text = GetTimeStr(useT);
  // An empty text leaves whatever the label held last.
  if (!BtnStr.empty()) 战斗次数->text = BtnStr;
  Fill(units_, unitPrefab, itemWithCounts, ShowAward);
  DealOut(*unitPrefab->object().parent(), 0.7f);
  SetShown(星星, false);
  ShowLevelName("");
  Offer(std::move(actions), *胜, *利);
}

void SkillTrainingVictoryCanvas::Show(float useT, const std::string& levelName, const ItemList& itemWithCounts,
                                      ResultActions actions) {
  Show(useT, itemWithCounts.Summed(), std::move(actions), WithAttempts("再次挑战 {0}/{1}"));
  ShowLevelName(levelName);
}

void SkillTrainingVictoryCanvas::Show(float useT, const WonWorldLevel& won,
                                      const std::vector<ItemAward_Star>& itemAwardStars, ResultActions actions,
                                      const std::string& BtnStr) {
  // Comes first with an empty list, because it also hides the stars and the level name that the
  // next lines bring back.
  Show(useT, ItemList(), std::move(actions), BtnStr);
  ShowStar(won);
  ShowLevelName(format("关卡:{0}-{1}", won.worldId, won.level));
  Fill(units_, itemAwardStars, [&](SimpleKroBehaviour& cell, const ItemAward_Star& award) {
    ShowAward(cell, award);
    // Awards outside 1 to 3 stars stay plain cells, as ShowAward left them.
    if (award.StarCount < 1 || award.StarCount > 3) return;
    const bool first = award.StarCount == 1;
    SetShown(cell, "信息框", true);
    SetText(cell, "信息框/msgText", "首次奖励");
    SetShown(cell, "信息框/msgText", first);
    SetAwardStar(cell, award.StarCount, won.hard ? 困难星星 : 普通星星, "信息框/星星列表");
    // Must follow SetAwardStar, which switches the row on. An award for one star shows the text
    // instead of the row.
    SetShown(cell, "信息框/星星列表", !first);
  });
  DealOut(*unitPrefab->object().parent(), 0.7f);
}

void SkillTrainingVictoryCanvas::ShowStar(const WonWorldLevel& won) {
  SetShown(星星, true);
  ShowStars(星星列表, won.stars, won.hard ? 困难星星 : 普通星星, 星星框);
}

void SkillTrainingVictoryCanvas::ShowLevelName(const std::string& name) {
  关卡名字Text->text = name;
  SetShown(关卡名字Text->object().parent(), !name.empty());
}

// ---- defeat -------------------------------------------------------------------------------------------------------

REFLECT(SkillTrainingDefeatCanvas) {
  AUTHORED(继续战斗text, 失, 败);
  METHODS(ToDisciples);
}

// Over this page: whoever has raised them may try again at once.
void SkillTrainingDefeatCanvas::ToDisciples() { BrowseDisciples(); }

void SkillTrainingDefeatCanvas::Show(ResultActions actions) {
  // Written only here, so the label keeps the count from the moment the page was shown.
  继续战斗text->text = WithAttempts("再次挑战（{0}/{1}）");
  Offer(std::move(actions), *失, *败);
}
