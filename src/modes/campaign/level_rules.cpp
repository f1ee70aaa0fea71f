/*
 * Turns the rows of the level tables into enemies, story lines, prices and rewards. The small
 * functions answer one question about a row each, and Settle joins them when a level is won: it
 * takes the cost, collects the sure, drawn and star awards, records the stars and grants the lot
 * at once. State lives in Campaign(), which holds the chosen level, the difficulty and the saved
 * progress; nothing is kept here.
 */
#include "modes/campaign/level_rules.h"

#include <numeric>

#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/tables/prefab_manager.h"
#include "ui/kit/award_unit.h"
#include "world/units/body_kinds.h"

namespace {

using Awards = std::vector<ItemAward_Star>;

Plot::DialogSoData LineOf(const WorldLevelPlotConfig& row) {
  return {.SpeakPeople = static_cast<Plot::SpeakPeople>(row.speakPeople),
          .roleName = row.peopleName,
          .isLeft = row.onLeft,
          .skeletonDataAsset = Campaign().GetSkeletonDataAsset(row.skeletonDataAssetName),
          .icon = row.peopleIcon.empty() ? nullptr : PrefabManager::spriteDict().values[row.peopleIcon],
          .SpeakMsg = row.speakMsg};
}

// Draws one prize or none. Chances are in ten-thousandths: 2000 and 3000 become weights of 0.2 and
// 0.3, and the remaining 0.5 stands for nothing. The row needs one chance for each prize, and
// their sum must not pass 10000.
ItemList DrawRandomAward(const WorldLevelConfig& row) {
  constexpr float certain = 10000;
  const ItemList prizes = LevelRules::RandomAwards(row);
  if (prizes.empty()) return {};
  std::vector<float> weights;
  for (int chance : row.randomProbability) weights.push_back(static_cast<float>(chance) / certain);
  weights.push_back(1 - std::accumulate(weights.begin(), weights.end(), 0.0f));  // nothing
  const auto drawn = static_cast<size_t>(OtherTool::RandomSequence(weights));
  // The last index is the added weight for nothing: with two prizes, 0 and 1 win and 2 does not.
  return drawn + 1 < weights.size() ? ItemList{prizes[drawn]} : ItemList();
}

void AddStarAwards(Awards& awards, const WorldLevelConfig& row, int stars, int old) {
  constexpr const char* names[] = {"首通", "二星", "三星"};
  // Pays only the stars above the old count: 3 stars after 1 pay for the third and the second, and
  // 3 after 3 pay nothing. Stars must lie between 1 and 3, as they index the names.
  for (int star = stars; star > old; --star) {
    awards.push_back({{std::string(LevelRules::starItem), LevelRules::StarAward(row, star)}, star});
    logDebug("<color=blue>获得{0}奖励</color>", names[star - 1]);
  }
}

}  // namespace

// ---- enemies ------------------------------------------------------------------------------------------------------

std::array<EnemyList, LevelRules::waveCount> LevelRules::Waves(const WorldLevelConfig& row) {
  // The spans look into the row's own lists, so the row must outlive the answer.
  return {{{row.enemy_1, row.increase_1}, {row.enemy_2, row.increase_2}, {row.enemy_3, row.increase_3}}};
}

std::shared_ptr<CharacterData> LevelRules::CreateEnemy(const WorldLevelConfig& row, std::string_view name,
                                                       std::span<const float> increase) {
  const Animal* kind = PrefabManager::enemies[name];
  if (!kind) return nullptr;
  auto record =
      EnemyManager::CreateRandomCharacterData(*kind, static_cast<境界>(row.rolejingjie), row.roleLevel, kind->灵根);
  // Before Grow, which then works on the increased record.
  Fighters::Increase(*record, increase);
  Fighters::Grow(*record);
  return record;
}

std::string LevelRules::Recommended(const WorldLevelConfig& row) {
  const auto realm = static_cast<境界>(row.rolejingjie);
  return Stage::GetStageStr(realm) + Stage::GetLevelStr(realm, row.roleLevel);
}

// ---- story --------------------------------------------------------------------------------------------------------

std::optional<Plot> LevelRules::BuildPlot(LevelPlace place, 剧情类型 type, int wave) {
  Plot plot{.出现波次 = wave, .plotType = type, .plots = {}};
  for (const WorldLevelPlotConfig& row : WorldSystem::WorldLevelPlotConfigs) {
    if (LevelPlace{row.worldId, row.level} != place || row.plotType != static_cast<int>(type)) continue;
    // The wave matters for fight plots alone; lines of other types are taken whatever wave their
    // row names. The lines keep the order of the table.
    if (type != 剧情类型::战斗剧情 || row.boNum == wave) plot.plots.push_back(LineOf(row));
  }
  return plot.plots.empty() ? std::nullopt : std::optional(std::move(plot));
}

// Asks in turn whether the difficulty is normal, the level has such a plot and it has not been
// saved as seen. Only then is the name of the point looked up.
std::optional<std::string> LevelRules::DueSpecialPlot(LevelPlace place) {
  if (Campaign().IsHard() || !BuildPlot(place, 剧情类型::特殊点剧情)) return std::nullopt;
  if (Campaign().esData.GetSpecialPlotSaveData(place.worldId, place.level)) return std::nullopt;
  for (const SpecialPlotName& point : Campaign().WorldLevelSo->特殊剧情点名字) {
    if (LevelPlace{point.worldId, point.level} != place) continue;
    logDebug("需要前往{0}完成特殊剧情", point.Name);
    return point.Name;
  }
  // A text, not an empty optional: the plot is still due, though no point is listed for this
  // level.
  return "null";
}

// ---- price and pay ------------------------------------------------------------------------------------------------

std::optional<std::string> LevelRules::Shortage(const WorldLevelConfig& row) {
  // When both are lacking, the action points are the reason given.
  if (!Campaign().CheckTiLi(row.xingDongLiCount)) return "行动力不足";
  if (Campaign().IsHard() && Campaign().esData.GetHardCount(row.worldId, row.level) < 1) return "挑战次数不足";
  return std::nullopt;
}

// Reputation comes in the number of the stones; the row's own column for it is not read.
ItemList LevelRules::SureAwards(const WorldLevelConfig& row) {
  return ItemList{{"灵石", row.awardLingShiCount}, {"声望", row.awardLingShiCount}}.Add(
      ItemList(row.awardMustList, row.awardMustCountList));
}

ItemList LevelRules::RandomAwards(const WorldLevelConfig& row) {
  // A first entry of "NULL" marks a row without random prizes; later entries are not checked for
  // it.
  if (row.awardRandomList.empty() || row.awardRandomList.front() == "NULL") return {};
  return {row.awardRandomList, row.awardRandomCountList};
}

int LevelRules::StarAward(const WorldLevelConfig& row, int star) {
  // Any number but 1 and 2 answers the three-star amount.
  return star == 1 ? row.awardFirstCount : star == 2 ? row.twoStarAward : row.threeStarAward;
}

Awards LevelRules::Settle(const Team& team, std::optional<int> deadCount) {
  WorldSystem& campaign = Campaign();
  const WorldLevelConfig& row = *campaign.NowWorldLevelConfig();
  campaign.UseTiLi(row.xingDongLiCount);
  campaign.CheckIsHard();

  Awards awards;
  ItemList plain = SureAwards(row);
  for (const ItemAmount& item : plain.Add(DrawRandomAward(row))) {
    // An unknown item is logged and left out, so one wrong name in a row does not cost the player
    // the other awards.
    if (PlayerItemData::HasItemSO(item.name))
      awards.push_back({item});
    else
      logError("物品配置错误，不存在{0}物品", item.name);
  }
  if (deadCount) {
    // No dead gives 3 stars, one gives 2, and two or more give 1, as a victory is worth at least
    // one star. The old count must be read before UpdateStar below; with 1 old star and one dead,
    // only the second star is paid.
    const int stars = std::max(3 - *deadCount, 1), old = campaign.GetLevelStar(row);
    logDebug("<color=yellow>本次通关阵亡了{0}名弟子,获得了{1}颗星星,原来是{2}颗星星</color>", *deadCount, stars, old);
    AddStarAwards(awards, row, stars, old);
    campaign.esData.UpdateNowLevel(campaign.NowDifficulty(), row.worldId, row.level);
    campaign.esData.UpdateStar(campaign.NowDifficulty(), row.worldId, row.level, stars);
  }

  ItemList items;
  // The grant takes plain items, while the returned awards still tell which of them came from a
  // star.
  for (const ItemAmount& award : awards) items.Add(award.name, award.count);
  Rewards::Grant(items, [&] { team.ShareVictory(victoryExp); });
  return awards;
}
