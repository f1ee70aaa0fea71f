/*
 * Leads the player from today's masters to a level, then to a team, and on into a fight or a
 * sweep. A tap on a master opens the list of levels up to the highest one open; a level leads to
 * the team page, which receives the start callback made on the first page and Sweep. Both store
 * the choice with SetBossBattleData; the start then enters the scene, while Sweep collects the
 * rewards on the spot. Attempts and the master's day can change while the pages are open, so they
 * are checked again on the way.
 */
#include "modes/training/windows/training_canvases.h"

#include <ranges>

#include "core/tell_player.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/prefab_manager.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/training_map_manager.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/asking.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/item_views.h"
#include "world/units/body_animator.h"
#include "world/units/body_kinds.h"

namespace {

SkillTrainingQuestSystem& Training() { return *SkillTrainingQuestSystem::singleton(); }

void ChooseLevel(const std::string& bossName) {
  if (!Training().HasAttemptOrTell()) return;
  // This runs much later, from the team page, so it holds its own copy of the name and is bound to
  // no owner.
  const auto start = [bossName](const Team& team, int level) {
    if (!Training().HasAttemptOrTell()) return false;  // sweeps may have used them up meanwhile
    // The scene builds its fight from this when it starts, so it must be stored before Enter.
    TrainingMapManager::SetBossBattleData(team, bossName, level);
    Arena::Enter("Training");
    return true;
  };
  SkillTrainingOpenCanvas::Present(CanvasType::FullPanel, bossName, true,
                                   SkillTrainingOpenCanvas::Start{unowned, start},
                                   Training().GetCurrentLevel(bossName));
}

// An unknown name leaves the figure as it was. Skin 1 is worn only where the data has it.
void ShowBeast(Figure& figure, const std::string& name) {
  const Animal* beast = PrefabManager::enemies[name];
  if (!beast) return;
  figure.setData(beast->get<BodyAnimator>()->GetFaceAnim()->skeletonAnim()->data());
  if (figure.data()->skin("1")) figure.wear("1");
  figure.play("idle", true);
}

}  // namespace

REFLECT(SkillTraningUnitUI) {}
REFLECT(TrainingCard) { AUTHORED(skeletonGraphic, 推荐战力); }

void TrainingCard::ShowMaster(const std::string& bossName, int level, const std::vector<std::string>& essenceGrades) {
  ShowBeast(*skeletonGraphic, bossName);
  推荐战力->text = "推荐战力:" + Training().so->Level(level).推荐战力();

  // The grade is put in front of each kind of essence here. Two kinds and three grades give six
  // cells, which follow 灵石 and 声望, eight in all.
  std::vector<std::string> names{"灵石", "声望"};
  for (const std::string& kind : SkillTrainingSingletonSOEx::Essences(bossName, ""))
    for (const std::string& grade : essenceGrades) names.push_back(grade + kind);
  // The cells that already lie below the card are gathered once; later calls fill the same set
  // again.
  if (!_awards) _awards = SelfGrowthPrefab<SimpleKroBehaviour>(object().allBelow<SimpleKroBehaviour>(true));
  Fill(_awards, names, [](SimpleKroBehaviour& cell, const std::string& name) {
    ItemCell{.icon = "Image", .count = ""}.Show(cell, name, 1);
  });
}

// ---- today's masters ----------------------------------------------------------------------------------------------

REFLECT(SkillTrainingUnit) { AUTHORED(bodyNameText); }

void SkillTrainingUnit::Show(const std::string& bossName) {
  bodyNameText->text = bossName;
  ShowMaster(bossName, Training().GetCurrentLevel(bossName), {"天级", "地级", "玄级"});
}

REFLECT(SkillTrainingCanvas) {
  AUTHORED(剩余次数Text, 刷新时间Text, unitPrefab);
  METHODS(CloseBtnOnClick);
}

void SkillTrainingCanvas::onWake() {
  ChallengeListCanvas::onWake();
  // A page left open past midnight thus fills itself with the masters of the new day.
  PlayerDailySystem::OnNewDay.add(this, &Self::ShowMasters);
}

void SkillTrainingCanvas::Show(Callback<void()> closeOnClickCallback) {
  this->closeOnClickCallback = std::move(closeOnClickCallback);
  ShowMasters();
}

void SkillTrainingCanvas::ShowMasters() {
  Fill(_units, unitPrefab, Training().MastersOfToday(), [this](SkillTrainingUnit& card, const std::string& bossName) {
    card.Show(bossName);
    // A card may show another master after the next fill, so its click is set each time, with a
    // copy of the name.
    OnClick(card.getBelow<Button>(), {this, [bossName] { ChooseLevel(bossName); }});
  });
  Refresh();
  onFrame();
}

void SkillTrainingCanvas::Refresh() {
  剩余次数Text->text = format("还剩:{0}次", SkillTrainingQuestSystem::AttemptsLeft());
}

void SkillTrainingCanvas::onFrame() { ShowTimeToMidnight(*刷新时间Text); }

// ---- the levels of one --------------------------------------------------------------------------------------------

REFLECT(SkillTrainingOpenCanvasChooseLevelUnit) {
  AUTHORED(levelHint);
  METHODS(OnClick, BtnOnClick);
}

void SkillTrainingOpenCanvasChooseLevelUnit::Show(SkillTrainingOpenCanvas& parent, const std::string& bossName,
                                                  int level, Clicked onclick) {
  this->parent = &parent;
  this->level = level;
  this->onclick = std::move(onclick);
  levelHint->text = format("功法修行·{0}{1}阶", bossName, level);
  ShowMaster(bossName, level, {Training().so->Level(level).奖励功法级别});
}

void SkillTrainingOpenCanvasChooseLevelUnit::OnClick() { parent->BattleOnClick(level); }

REFLECT(SkillTrainingOpenCanvas) { AUTHORED(unitPrefab, scrollRect); }

void SkillTrainingOpenCanvas::Show(std::string bossName, bool reShow, Start startBattleOnCLick, int chooseLevel) {
  this->bossName = std::move(bossName);
  this->startBattleOnCLick = std::move(startBattleOnCLick);
  theChooseLevel = chooseLevel;
  // A tap on row 2 of five fills the page anew with levels 1 and 2 and does not scroll. Show takes
  // the name and the callback by value, so the members passed here are copied before it moves into
  // them.
  const Row::Clicked listUpTo{
      this, [this](Row&, int level) { Show(this->bossName, false, this->startBattleOnCLick, level); }};
  Fill(_units, unitPrefab, std::views::iota(1, chooseLevel + 1),
       [&](Row& row, int level) { row.Show(*this, this->bossName, level, listUpTo); });
  if (reShow) run(ScrollTo(chooseLevel));
}

Routine SkillTrainingOpenCanvas::ScrollTo(int level) {
  co_await endOfFrame();  // the rows have their heights then
  const float down = level < 7 ? 1 : std::min(static_cast<float>(level - 7) * 0.5f, 1.0f);
  scrollRect->setNormalized({0, 1 - down});
}

// Only levels below the top of the list are offered for a sweep: with five listed, level 4 is and
// level 5 is not.
void SkillTrainingOpenCanvas::BattleOnClick(int level) {
  const auto stillTeaches = [this] { return Training().TeachesTodayOrTell(bossName); };
  TeamSelectCanvas::Present(CanvasType::FullPanel,
                            TeamRequest{.battleName = BattleName(),
                                        .rightTips = "推荐战力\n" + Training().so->Level(level).推荐战力(),
                                        .battleType = BattleType::功法特训,
                                        .level = level,
                                        .startBattleOnClick = startBattleOnCLick,
                                        .mayStillGo = {this, stillTeaches},
                                        .isCanSkip = level < theChooseLevel,
                                        .onSkipAction = {this, &Self::Sweep}});
}

// The team page must be open, as the price comes from its singleton. Each refusal comes before the
// payment, so a refused sweep costs nothing. The level is compared with the highest one open now,
// whatever the list offered: with 5 open, 4 passes and 5 is refused.
bool SkillTrainingOpenCanvas::Sweep(const Team& team, int level) {
  TeamSelectCanvas& page = *TeamSelectCanvas::singleton();
  const Cost price = page.SweepPrice();
  const int unlocked = Training().GetCurrentLevel(bossName);
  logDebug("level:{0}  ; GetCurrentLevel:{1}; bossName:{2}", level, unlocked, bossName);
  if (!Training().HasAttemptOrTell() || !CanPayOrTell(price, "{0}数量不足")) return false;
  if (level >= unlocked) return Refuse("该等级还未挑战通关");
  price.TryPay();

  logDebug("播放跳过动画");
  // The rewards are worked out from the stored lesson, so this must come first. It replaces the
  // team, boss and level of the last fight.
  TrainingMapManager::SetBossBattleData(team, bossName, level);
  const ItemList rewards = TrainingMapManager::胜利获取奖励();
  page.ReFlush(false);
  const auto backToMenu = [] {
    if (Scenes::active() != "Main") return Arena::LeaveForMain();  // swept after a fight, or on the campaign's map
    CanvasManager::singleton()->CloseAllUI();
    CanvasManager::singleton()->OpenMenuUI();
  };
  // There was no fight, so the time is 0 and no other try is offered. The way back to the training
  // closes the team page.
  SkillTrainingVictoryCanvas::Present(CanvasType::FullPanel, 0.0f, BattleName(), rewards,
                                      ResultActions{.backMenuCallback = backToMenu,
                                                    .backTrainingCallback = {&page, [&page] { page.Close(); }},
                                                    .showAgainBtn = false});
  return true;
}
