/*
 * Runs the windows around the fight: the entry page with dates, rank and attempts, the further
 * pages behind tabs, and the result. The entry page takes its local best from the map manager and
 * its rank from there or from the leaderboard service, whose answers reach it through UpdateScore.
 * Starting a fight goes through team selection to Start, which spends a free attempt first and a
 * video attempt only when no free one is left.
 */
#include "modes/nian/windows/nian_shou_canvas.h"

#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "economy/draws/draw_pools.h"
#include "economy/events/activities.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "modes/nian/nian_shou_map_manager.h"
#include "modes/nian/nian_shou_so.h"
#include "modes/nian/windows/envelope_pages.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_unit.h"
#include "ui/kit/item_views.h"

namespace {

NianShouMapManager& Manager() { return *NianShouMapManager::singleton(); }

DailyTime& FreeAttempts() { return PlayerDailySystem::GetEveryDayTime("免费年兽挑战次数", 3); }
DailyTime& VideoAttempts() { return PlayerDailySystem::GetEveryDayTime("广告年兽挑战次数", 3); }

void Fight(const Team& team, DailyTime& attempts) {
  // Tested here as well as in Start, because a video's callback can come later, when a battle is
  // already running or the attempts have changed.
  if (Manager().isBattle || attempts.Left() < 1) return;
  // The attempt is spent before the battle is created, so leaving the fight early does not give it
  // back.
  PlayerDailySystem::GetAward(attempts);
  Manager().team = team;
  Manager().CreateBattle();
}

}  // namespace

// ---- before the fight ---------------------------------------------------------------------------------------------

REFLECT(NianShouCanvas) {
  AUTHORED(灵石数量, 补天石数量, 鞭炮数量, 剩余时间, 最大分数, 排名, 次数显示, 开始按钮, 观看广告图标);
  METHODS(点击开始按钮, BackMainMap, ShowOtherOnClick);
}

void NianShouCanvas::Enter() {
  Arena::Enter(Active::年兽大作战, [] { OpenOnStage(); });
}

void NianShouCanvas::OpenOnStage() {
  Present(CanvasType::FullPanel, ActiveSystem::singleton()->Find(Active::年兽大作战));
}

void NianShouCanvas::onWake() {
  BaseCanvas::onWake();
  ItemCounter::Bind(灵石数量, "灵石");
  ItemCounter::Bind(补天石数量, "补天石");
  ItemCounter::Bind(鞭炮数量, "红包");
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::UpdateScore);
}

void NianShouCanvas::Show(const Active* active) {
  this->active = active;
  // Show can run more than once on the same window; clearing first keeps ShowRank from being bound
  // twice. It drops the other listeners of this event too.
  Manager().mOnBestSent.clear();
  Manager().mOnBestSent.add(this, &Self::ShowRank);
  ShowDates();
  ShowRank();
  ShowAttempts();
}

void NianShouCanvas::onFrame() {
  if (!cd.IfCountdownOverThenFlush()) return;
  ShowDates();
  ShowAttempts();  // they are full again at midnight
}

void NianShouCanvas::ShowDates() {
  const Date now = NetworkTime::GetDateTime();
  // Without an active the date stays blank and the start button is hidden.
  剩余时间->text = active ? active->日期描述(now) : "";
  SetShown(开始按钮, active && active->GetActiveType(now) == ActiveType::正在开始);
}

void NianShouCanvas::ShowRank() {
  最大分数->text = toText(Manager().最高分数);
  // -1 stands for a rank that is not known yet, and makes the page ask the service for it below.
  排名->text = Manager().当前排名 == -1 ? "查询中..." : toText(Manager().当前排名);
  if (Manager().当前排名 == -1)
    UOSGameSDKManager::Instance().GetScore(年兽榜.slug, {}, {this, [this] { 排名->text = "暂无排名"; }});
}

void NianShouCanvas::UpdateScore(const UpdateScoreData& data) {
  if (data.slugName != 年兽榜.slug) return;
  排名->text = data.rank == -1 ? "暂无排名" : toText(data.rank);
  最大分数->text = toText(std::max(data.score, Manager().最高分数));  // a better one may still be on its way
}

void NianShouCanvas::ShowAttempts() {
  const int free = FreeAttempts().Left();
  // With 2 free attempts left this reads "2/3"; with none left and 3 videos it reads "观看广告(3/3)",
  // and the video icon appears.
  次数显示->text = free >= 1 ? format("{0}/3", free) : format("观看广告({0}/3)", VideoAttempts().Left());
  SetShown(观看广告图标, free < 1);
}

void NianShouCanvas::点击开始按钮() {
  TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.battleName = "年兽大作战",
                                                               .view = "年兽大作战",
                                                               .battleType = BattleType::年兽大作战,
                                                               .startBattleOnClick = {this, &Self::Start}});
}

bool NianShouCanvas::Start(const Team& team, int) {
  if (FreeAttempts().Left() > 0)
    Fight(team, FreeAttempts());
  else if (VideoAttempts().Left() > 0)
    AskForVideo({this, [team] { Fight(team, VideoAttempts()); }});
  else
    TellPlayer("今日挑战次数已用完");
  // After a video the fight begins in the callback, so this can answer false although a battle
  // follows.
  return Manager().isBattle;
}

void NianShouCanvas::BackMainMap() {
  // The flag is set by the first tap, so further taps do not start the way back again; onEnable
  // clears it.
  if (!std::exchange(onclick, true)) Manager().BackMainMap();
}

void NianShouCanvas::ShowOtherOnClick(int index) {
  NianShouOthersCanvas::Present(CanvasType::FullPanel, static_cast<年兽活动分页>(index));
}

REFLECT(NianShouDownPanel) { AUTHORED(closeBtn, type, 按钮); }

void NianShouDownPanel::FlushBtnSprite() { Mark(static_cast<int>(type)); }

// ---- the further pages --------------------------------------------------------------------------------------------

REFLECT(NianShouOthersCanvas) {
  AUTHORED(分页, 按钮, 按钮显示, type);
  METHODS(ChangePageOnClick);
}

void NianShouOthersCanvas::Show(年兽活动分页 type) {
  // The old page is read in the same step that stores the new one, because the marker has to start
  // from the old button.
  const size_t from = static_cast<size_t>(std::exchange(this->type, type)), to = static_cast<size_t>(type);
  ShowOnly(分页, static_cast<int>(type));
  killTweens(按钮显示);
  // The marker becomes a child of the new button, is put back at the old button's position, and
  // then slides to local zero, the new button's origin. The parent must change first, as the
  // tween's target is relative to it. Showing the same page again leaves it in place.
  按钮显示->setParent(按钮.at(to));
  按钮显示->setSiblingIndex(0);
  按钮显示->setPosition(按钮.at(from)->position());
  tween(按钮显示).moveLocalTo({}, 0.2f);
}

void NianShouOthersCanvas::Refresh() {
  if (const auto shop = getBelow<NianShouDuiHuanCanvas>()) shop->Refresh();
}

// ---- the result ---------------------------------------------------------------------------------------------------

REFLECT(NianShouVictoryCanvas) {
  AUTHORED(unitPrefab, 造成伤害总量, 我的最高记录, 新记录图标);
  METHODS(YesOnClick, BackMenuOnClick);
}

void NianShouVictoryCanvas::Show(int64_t damage, int64_t best, const ItemList& itemWithCounts,
                                 Callback<void()> backMenuCallback, Callback<void()> yesOnClick) {
  this->backMenuCallback = std::move(backMenuCallback);
  this->yesOnClick = std::move(yesOnClick);
  造成伤害总量->text = toText(damage);
  我的最高记录->text = toText(best);
  // A tie counts as a record: with damage 500 and best 500 the icon shows, with best 501 it does
  // not.
  SetShown(新记录图标, damage >= best);
  ItemCell{}.Fill(_units, unitPrefab, itemWithCounts.Summed());
  DealOut(*unitPrefab->object().parent(), 0.4f);
}

void NianShouVictoryCanvas::Leave(Callback<void()> then) {
  // The callback is a copy, so it can still be called after CloseNow, whatever becomes of the
  // window's own members.
  if (!MayClose()) return;
  CloseNow(false);
  then();
}
