/*
 * Shows the leaderboard in two ways: as a podium with a list of the best players, and as award
 * tiers with the score each one takes. Both pages share the podium, the player's own line and the
 * query for the top entries. The list page limits how often it asks, while the tier page asks each
 * time it is enabled and fills its thresholds in as answers arrive. Requests are tied to a round
 * of list_, which each reload restarts.
 */
#include "modes/nian/windows/ranking_pages.h"

#include "disciples/looks/foreign_looks.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/scroll_view.h"
#include "modes/nian/nian_shou_map_manager.h"
#include "modes/nian/windows/envelope_pages.h"
#include "sect/kingdom_manager.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/disciple_views.h"

namespace {

constexpr uint32_t listed = 50;

const std::string* NameIn(const ScoreProperties& datas) { return ScoreReader::Property(datas, "宗门名字"); }
const std::string* LooksIn(const ScoreProperties& datas) { return ScoreReader::Property(datas, "宗主皮肤"); }

int64_t Best() { return NianShouMapManager::singleton()->最高分数; }

}  // namespace

// ---- one line -----------------------------------------------------------------------------------------------------

REFLECT(NianShouPaiHangBangUnit) { AUTHORED(排名, 名字, 最高分数, skeleton); }

void NianShouPaiHangBangUnit::SetData(int64_t rank, int64_t score, const ScoreProperties& datas) {
  const std::string *name = NameIn(datas), *looks = LooksIn(datas);
  // The rank text is optional, so a unit that has none assigned can still be filled.
  if (排名) 排名->text = rank == -1 ? "--" : toText(rank);
  名字->text = name ? escapeText(ScoreReader::Name(*name)) : "";
  最高分数->text = toText(score);
  const std::optional<SkinData> master = looks ? ForeignLooks::Read(*looks) : std::nullopt;
  // Looks that are absent or cannot be read hide the figure, so a reused line does not keep the
  // portrait of the entry before.
  SetShown(skeleton, master.has_value());
  if (master) ShowPortrait(*skeleton, *master);
}

void NianShouPaiHangBangUnit::SetData(const ScoreEntry& entry) {
  SetData(ScoreReader::Rank(entry), ScoreReader::Score(entry), entry.properties);
}

// Takes the ordinary path with a placeholder name: rank -1 prints "--", and without looks the
// figure is hidden.
void NianShouPaiHangBangUnit::ShowNobody() { SetData(-1, 0, {{"宗门名字", "虚位以待"}}); }

// ---- both pages ---------------------------------------------------------------------------------------------------

REFLECT(NianShouBoardPage) { AUTHORED(selfUnit, 前三名); }

void NianShouBoardPage::onWake() {
  ShowPodium({});
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &NianShouBoardPage::UpdateScore);
}

void NianShouBoardPage::UpdateScore(const UpdateScoreData& data) {
  // ShowSelf is virtual, so on the tier page a new score also marks the player's tier afresh.
  if (data.slugName == 年兽榜.slug) ShowSelf();
}

void NianShouBoardPage::ShowSelf() {
  const auto sect = KingdomManager::singleton()->获得宗门信息();
  // The player's line is built from local data, so it needs no answer from the board.
  selfUnit->SetData(NianShouMapManager::singleton()->当前排名, Best(), ScoreProperties(sect.begin(), sect.end()));
}

NianShouBoardPage::Entries NianShouBoardPage::ShowPodium(Entries entries) {
  for (size_t i = 0; i < 前三名.size(); ++i)
    i < entries.size() ? 前三名[i]->SetData(entries[i]) : 前三名[i]->ShowNobody();
  // With three places and ten entries the last seven are returned; with two entries the third
  // place shows nobody and the rest is empty. The min matters, as a subspan must not begin past
  // the end.
  return entries.subspan(std::min(entries.size(), 前三名.size()));
}

void NianShouBoardPage::AskTop(Callback<void(Entries)> answered, Callback<void()> failed) {
  const auto sift = [answered](const ScoreList& top) {
    std::vector<ScoreEntry> sound;
    // Entries without a name or looks are dropped and not replaced: if 4 of 50 lack one, 46 are
    // shown.
    for (const ScoreEntry& entry : top.scores)
      if (sound.size() < listed && NameIn(entry.properties) && LooksIn(entry.properties)) sound.push_back(entry);
    // The receiver gets a span over this local vector, so it must use the entries within the call
    // and not keep them.
    answered(sound);
  };
  UOSGameSDKManager::Instance().ListLeaderboardScores(年兽榜.slug, 0, {list_.Round(), sift}, failed, listed);
}

// ---- the best fifty -----------------------------------------------------------------------------------------------

REFLECT(NianShouPaiHangBangPanel) { AUTHORED(unitPrefab, hint); }

void NianShouPaiHangBangPanel::onWake() {
  NianShouBoardPage::onWake();
  units = SelfGrowthPrefab<NianShouPaiHangBangUnit>(&*unitPrefab);
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::FlushCD);
}

void NianShouPaiHangBangPanel::onEnable() {
  // Opening the page again before the countdown is over keeps the lines already there.
  if (cd.IfCountdownOverThenFlush()) GetData();
}

void NianShouPaiHangBangPanel::FlushCD(const UpdateScoreData& data) {
  // Only ends the wait; the list is fetched the next time the page is enabled.
  if (data.slugName == 年兽榜.slug) cd.CountDownOverRightNow();
}

void NianShouPaiHangBangPanel::GetData() {
  // The new round comes first, and both answers below are bound to it.
  const Owner round = list_.Restart();
  ShowSelf();
  units.DestroyAllGC();
  hint->text = "查询中...";
  SetShown(hint, true);
  const auto show = [this](Entries entries) {
    SetShown(hint, false);
    // ShowPodium fills the top places and hands on the remainder, so nobody is listed twice.
    Fill(units, ShowPodium(entries),
         [](NianShouPaiHangBangUnit& line, const ScoreEntry& entry) { line.SetData(entry); });
  };
  AskTop({round, show}, {round, [this] { hint->text = "查询失败..."; }});
}

// ---- the tiers ----------------------------------------------------------------------------------------------------

REFLECT(NianShouAwardPanel) { AUTHORED(nianShouSo, unitPrefab, _scrollRect, defaultSprite, selectSprite); }

void NianShouAwardPanel::onEnable() {
  // Dropped before Refresh, so that estimates made during this opening do not begin from the list
  // of an earlier one.
  _top100ScoresResponse.reset();
  Refresh();
  UOSGameSDKManager::Instance().GetScore(年兽榜.slug, {});  // others have fought since, or a new season has begun
}

void NianShouAwardPanel::Refresh() {
  list_.Restart();
  // Must be empty before Fill, because ShowTier appends one tier per row and later answers find
  // their row by that index.
  tiers.clear();
  Fill(_units, unitPrefab, nianShouSo->年兽活动百分比奖励数据,
       [this](SimpleKroBehaviour& row, const NianShouAwardData& data) { ShowTier(row, data); });
  设置前三名();
  ShowSelf();
  // Asked only after the rows are complete. Score tiers need no request, as their threshold is
  // authored.
  for (size_t tier = 0; tier < tiers.size(); ++tier)
    if (tiers[tier].data->是否是百分比奖励) AskThreshold(tier);
}

void NianShouAwardPanel::ShowSelf() {
  NianShouBoardPage::ShowSelf();
  CheckPlayerAtGears();
}

void NianShouAwardPanel::ShowTier(SimpleKroBehaviour& row, const NianShouAwardData& data) {
  const bool byRank = data.是否是百分比奖励;
  // Comes before ShowThreshold, which looks the row up in tiers.
  tiers.push_back({&row, &data});
  // A percentage tier shows the lowest score it could take until the board answers.
  ShowThreshold(tiers.size() - 1, byRank ? nianShouSo->MinScore() : data.分数);
  SetText(row, "排名百分比BG/排名Text/分数", byRank ? data.Tier() : toText(data.分数));
  SetText(row, "排名百分比BG/排名Text/Text", byRank ? "排名" : "分数");
  RowAwards::Show(row, data.awards);
}

void NianShouAwardPanel::设置前三名() {
  AskTop({list_.Round(), [this](Entries entries) { ShowPodium(entries); }});
}

// The tier's last entry has the lowest score in it; the first answer only tells where that is.
void NianShouAwardPanel::AskThreshold(size_t tier) {
  const std::string name = tiers[tier].data->Tier();
  const auto onLast = [this, tier](const ScoreList& last) {
    // A last entry below MinScore does not earn the tier, so its score would be a misleading
    // threshold; the estimate is used instead.
    if (last.scores.empty() || !CheckScoreCanUp(last.scores[0].score)) return On该档位没有数据时(tier);
    ShowThreshold(tier, ScoreReader::Score(last.scores[0]));
  };
  const auto onFirst = [=, this](const ScoreList& first) {
    // Must be ruled out before the subtraction below, which would otherwise go under zero. A total
    // of 40 asks for one entry from position 39, the last.
    if (first.total == 0) return On该档位没有数据时(tier);
    GetPlayerCurrent档位(name, first.total - 1, 1, {list_.Round(), onLast});
  };
  GetPlayerCurrent档位(name, 0, 1, {list_.Round(), onFirst});
}

// Estimates the threshold from the top of the whole board when the tier itself gives none.
void NianShouAwardPanel::On该档位没有数据时(size_t tier) {
  const auto estimate = [this, tier](const ScoreList& top) {
    if (top.scores.empty()) return ShowThreshold(tier, 0);
    const int count = static_cast<int>(top.scores.size());
    const float share = static_cast<float>(tiers[tier].data->百分比) / 100;
    // For 25 percent of 10 entries: 2.5 rounds up to 3, minus one is index 2, the third best
    // score. A share of 0 gives -1, which the next line turns into the last entry.
    int index = toInt(std::ceil(share * static_cast<float>(count))) - 1;
    if (index < 0 || index >= count) index = count - 1;
    ShowThreshold(tier, ScoreReader::Score(top.scores[static_cast<size_t>(index)]));
  };
  GetPlayerScoreList(0, 100, {list_.Round(), estimate});
}

void NianShouAwardPanel::GetPlayerCurrent档位(const std::string& 查询档位, uint32_t start, uint32_t count,
                                              Answer callback) {
  UOSGameSDKManager::Instance().ListLeaderboardScores(年兽榜.slug, start, std::move(callback), {}, count, 查询档位);
}

// Answers twice when it has an older list: with that at once, then with the fresh one.
void NianShouAwardPanel::GetPlayerScoreList(uint32_t start, uint32_t count, Answer callback) {
  if (_top100ScoresResponse) callback(*_top100ScoresResponse);
  const auto keep = [this, callback](ScoreList top) {
    // Scores under MinScore are removed before the list is kept, so the estimate counts only
    // entries that can earn a percentage tier.
    std::erase_if(top.scores, [this](const ScoreEntry& entry) { return !CheckScoreCanUp(entry.score); });
    callback(_top100ScoresResponse.emplace(std::move(top)));
  };
  UOSGameSDKManager::Instance().ListLeaderboardScores(年兽榜.slug, start, {list_.Round(), keep}, {}, count);
}

void NianShouAwardPanel::ShowThreshold(size_t tier, int64_t score) { SetText(tiers[tier].row, "分数/分数Text", score); }

void NianShouAwardPanel::CheckPlayerAtGears() {
  // The rows hold pointers into the same authored list that FindData searches, so comparing
  // addresses identifies the tier. When nothing is earned this is null and each row gets the
  // default picture.
  const NianShouAwardData* own = nianShouSo->FindData(Best(), NianShouMapManager::singleton()->Tier);
  for (const Tier& tier : tiers) {
    SetPicture(tier.row, tier.data == own ? selectSprite : defaultSprite);
    if (tier.data == own) GoToTipComponent::ScrollToChild(_scrollRect, &tier.row->object(), 0.1f);
  }
}
