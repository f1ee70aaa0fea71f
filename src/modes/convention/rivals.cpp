#include "modes/convention/rivals.h"

#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "disciples/raising/books.h"
#include "engine/base/random.h"
#include "modes/convention/xian_men_tier.h"
#include "modes/cultivators.h"
#include "services/local_services_so.h"

namespace {

constexpr int pointsPerRealm = 400;
constexpr double weakest = -0.6, strongest = 0.8;  // realms by which a sect is off its score

SkinData Master(uint64_t seed) {
  Random random(~seed);
  SkinData looks;
  looks.bodyType = BodyManager::ManOrWoman(random);
  if (const FigureData* figure = PrefabManager::skeletonDataAssetSo().GetAsset(looks.bodyType, true))
    looks.humanSkinData = HumanSkinData::Pick(*figure, random);
  return looks;
}

// Stars and book levels, as the player's own have them by then.
void Season(XianMenNetDataEx::CharacterNetData& disciple, double height) {
  const double beyond = std::max(height - static_cast<int>(境界::结丹期), 0.0);
  disciple.AwakeningLevel = std::min(static_cast<int>(beyond / 2), CharacterData::MaxAwakeningLevel);
  for (auto&& [slot, book] : disciple.skillNames)
    book.upgrade = std::min(1 + static_cast<int>(2 * beyond), Books::MaxLevel());
}

// On average of the player's five best, so that one who breaks through, or is kept weak, changes little. The stone allows
// the next realm days before they have what it takes.
double TeamRealm() {
  const auto roster = BodyManagerES::singleton();
  if (!roster || !roster->saveComponent()) return 1;
  std::vector<int> realms(Team::maxMembers);  // 0: an empty place
  for (const auto& disciple : roster->AllCharacterData(false))
    realms.push_back(static_cast<int>(disciple->stage.stageNum));
  std::ranges::sort(realms, std::greater());
  return std::accumulate(realms.begin(), realms.begin() + Team::maxMembers, 0.0) / Team::maxMembers;
}

// A new season begins at 0 points, but the rivals have grown meanwhile, as the player's team has.
ScoreProperties Dress(const std::string& slug, const std::string& name, uint64_t seed, int score) {
  if (slug != 仙门大会榜.slug) return {{"宗门名字", name}, {"宗主皮肤", Master(seed).ToJson()}};
  return Rivals::Sect(name, seed, score, TeamRealm()).GetDict();
}
[[maybe_unused]] const bool entered = (LocalServicesSO::dressRival = Dress);

}  // namespace

境界 Rivals::RealmAt(int score) {
  return static_cast<境界>(std::clamp(score / pointsPerRealm, 1, static_cast<int>(境界::大罗金仙)));
}

int Rivals::HighestLevel(境界 realm) { return std::max(Stage::GetMaxLevel(realm) - 2, 1); }

XianMenNetPlayerData Rivals::Generate(Random& random, const RandomStage& randomStage, int score) {
  XianMenNetPlayerData rival;
  for (size_t i = 0; i < Team::maxMembers; ++i) {
    const auto record = BodyManager::CreateBodyCharacterData(random, BodyManager::ManOrWoman(random));
    std::tie(record->stage.stageNum, record->stage.level) = randomStage();
    Cultivators::TeachAnyBook(*record, random);
    rival.characterNetDatas.push_back(XianMenNetDataEx::GetCharacterNetData(*record));
  }
  rival.玩家名字 = rival.characterNetDatas[0].BodyName;
  rival.宗门形象 = rival.characterNetDatas[0].skinData;
  rival.战斗力 = toText(XianMenNetDataEx::CombatPower(rival.characterNetDatas));
  rival.score = toText(score);
  return rival;
}

XianMenNetPlayerData Rivals::Sect(const std::string& name, uint64_t seed, int score, double leastRealm) {
  Random random(seed);
  // In realms; the fraction stands for the levels. Neighbours on the board differ, so that it matters whom one picks.
  const double earned = static_cast<int>(境界::结丹期) + static_cast<double>(score) / pointsPerRealm;
  const double height = std::max(earned, leastRealm + 0.3) + std::lerp(weakest, strongest, random.nextDouble());
  const auto stage = [&] {
    const double own =
        std::clamp(height + 0.5 * random.nextDouble() - 0.25, 1.0, static_cast<int>(境界::大罗金仙) + 0.99);
    const auto realm = static_cast<境界>(static_cast<int>(own));
    return std::pair(realm, 1 + static_cast<int>((own - std::floor(own)) * Stage::GetMaxLevel(realm)));
  };
  XianMenNetPlayerData sect = Generate(random, stage, score);
  for (auto& disciple : sect.characterNetDatas) Season(disciple, height);
  sect.战斗力 = toText(XianMenNetDataEx::CombatPower(sect.characterNetDatas));
  sect.玩家名字 = name;
  sect.宗门形象 = Master(seed);
  return sect;
}
