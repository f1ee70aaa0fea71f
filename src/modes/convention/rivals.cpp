#include "modes/convention/rivals.h"

#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "engine/base/random.h"
#include "modes/convention/xian_men_tier.h"
#include "modes/cultivators.h"
#include "services/local_services_so.h"

namespace {

constexpr int pointsPerRealm = 400;

SkinData Master(uint64_t seed) {
  Random random(~seed);
  SkinData looks;
  looks.bodyType = BodyManager::ManOrWoman(random);
  if (const FigureData* figure = PrefabManager::skeletonDataAssetSo().GetAsset(looks.bodyType, true))
    looks.humanSkinData = HumanSkinData::Pick(*figure, random);
  return looks;
}

ScoreProperties Dress(const std::string& slug, const std::string& name, uint64_t seed, int score) {
  if (slug == 仙门大会SlugName) return Rivals::Sect(name, seed, score).GetDict();
  return {{"宗门名字", name}, {"宗主皮肤", Master(seed).ToJson()}};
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

XianMenNetPlayerData Rivals::Sect(const std::string& name, uint64_t seed, int score) {
  // Whoever is let into the convention has disciples of the third realm. Levels rise evenly over the points of a realm.
  const int points = score + static_cast<int>(境界::结丹期) * pointsPerRealm;
  const 境界 realm = RealmAt(points);
  const int highest = HighestLevel(realm);
  const double level = 1.0 + highest * (static_cast<double>(points) / pointsPerRealm - static_cast<int>(realm));

  Random random(seed);
  const auto stage = [&] { return std::pair(realm, std::clamp(toInt(level + random.nextDouble() - 0.5), 1, highest)); };
  XianMenNetPlayerData sect = Generate(random, stage, score);
  sect.玩家名字 = name;
  sect.宗门形象 = Master(seed);
  return sect;
}
