/*
 * Fetches the best of the leaderboard in two requests and appends rows as the answers come.
 * needFlush decides whether opening the panel asks again: a new score or a failed request sets it,
 * and onEnable takes it back. Both requests answer through callbacks tied to one round of list_,
 * so that replies to an abandoned round do not mix with the rows of the next.
 */
#include "modes/convention/windows/ranking_panel.h"

#include "core/time/update_ex.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/convention/xian_men_tier.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/kit/disciple_views.h"

REFLECT(XianMenPaiMinPanel) { AUTHORED(needFlush, 自己的排名, unitPrefab, hint); }

void XianMenPaiMinPanel::onWake() {
  units = SelfGrowthPrefab<XianMenPaiMinUnit>(unitPrefab);
  // Added on waking and not in onEnable, so that opening the panel again adds no second call.
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::UpdateScoreCallback);
}

void XianMenPaiMinPanel::onEnable() {
  // Cleared before the request starts, so a score or failure that comes while it runs can set it
  // again without being overwritten.
  if (!std::exchange(needFlush, false)) return;
  ShowOwnRow();
  ReflushNetData();
}

void XianMenPaiMinPanel::UpdateScoreCallback(const UpdateScoreData& updateScoreData) {
  if (updateScoreData.slugName != 仙门大会榜.slug) return;
  needFlush = true;
  UpdateEx::NextFrameRun(this, [this] { ShowOwnRow(); });  // the lobby has heard it too by then
}

void XianMenPaiMinPanel::ShowOwnRow() {
  自己的排名->ShowData(XianMenDaHuiManager::GetNetPlayerData(), XianMenCanvas::singleton()->rank);
}

Task<> XianMenPaiMinPanel::ReflushNetData() {
  const Owner round = list_.Restart();
  units.DestroyAllGC();
  hint->text = "查询中...";
  SetShown(hint, true);

  const Callback<void(const ScoreList&)> page{round,
                                              [this](const ScoreList& list) { LeaderboardCallbackScores(list); }};
  const Callback<void()> failed{round, [this] {
                                  logWarning("查询失败");
                                  hint->text = "查询失败...";
                                  needFlush = true;
                                }};
  // The first screenful comes sooner alone.
  co_await UOSGameSDKManager::Instance().ListLeaderboardScores(仙门大会榜.slug, 0, page, failed, 10);
  // Another round may have begun during the wait. Places 11 to 50 follow, which with the first ten
  // make up mostRows.
  if (round.lives())
    co_await UOSGameSDKManager::Instance().ListLeaderboardScores(仙门大会榜.slug, 10, page, failed, 40);
}

void XianMenPaiMinPanel::LeaderboardCallbackScores(const ScoreList& response) {
  constexpr int mostRows = 50;
  SetShown(hint, false);
  for (const ScoreEntry& entry : response.scores) {
    if (units.ShowCount() == mostRows) return;
    const auto sect = XianMenNetPlayerData::FromEntry(entry);
    // Leaves no empty row, but the rank comes from the entry: if the fourth cannot be read, 3 is
    // followed by 5.
    if (!sect) continue;
    logDebug("add: {0} {1}", sect->玩家名字, sect->score);
    units.GetNext(true)->ShowData(*sect, ScoreReader::Rank(entry));
  }
}

REFLECT(XianMenPaiMinUnit) {
  AUTHORED(排名图标, 第一名到第三名, 天梯排名, 玩家名称, 战力, 宗门形象, 天梯分, 天梯排名图标, 天梯排名小段, childs,
           星星);
}

void XianMenPaiMinUnit::ShowData(const XianMenNetPlayerData& netPlayerData, int rank) {
  // Ranks count from 1, so 1 to 3 pick pictures 0 to 2. A negative rank shows as dashes.
  const bool medal = rank >= 1 && rank <= 3;
  SetShown(排名图标, medal);
  if (medal) 排名图标->picture = 第一名到第三名.at(static_cast<size_t>(rank - 1));
  天梯排名->text = rank < 0 ? "--" : toText(rank);
  玩家名称->text = escapeText(netPlayerData.玩家名字);
  战力->text = netPlayerData.战斗力;
  天梯分->text = netPlayerData.score;
  ShowPortrait(*宗门形象, netPlayerData.宗门形象);
  const XianMenTier tier(netPlayerData.tier);
  天梯排名图标->picture = tier.Icon();
  天梯排名小段->text = tier.division;

  const auto& members = netPlayerData.characterNetDatas;
  // The slots are fixed: those beyond the line-up are hidden, and disciples beyond the slots are
  // left out.
  for (size_t k = 0; k < childs.size(); ++k) {
    const Widget slot = childs[k];
    SetShown(slot, k < members.size());
    if (k >= members.size()) continue;
    ShowPortrait(slot.At<Figure>("skeleton"), members[k].skinData);
    ShowStars(slot.At("星级"), members[k].AwakeningLevel, 星星.at(1), 星星.at(0));
  }
}
