/*
 * Makes the record of a disciple by chance, from two parents or from a template, and hands it
 * back; adding it to the roster is left to the caller. The first two ways meet in the long
 * CreateBodyCharacterData, which takes quality, traits and heredity as settled and rolls the rest.
 * Each way passes through Join for the id, the common values and full health. Either a given score
 * is split into cards that each buy a trait of that quality, or traits are drawn freely and their
 * sum decides the quality.
 */
#include "disciples/body_manager.h"

#include <climits>

#include "battle/character.h"
#include "core/other_tool.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "disciples/traits.h"
#include "engine/assets/resources.h"

const BodyManager::Names BodyManager::defaultSkills{"基础剑法", "基础弓法", "基础拳法", "基础术式",
                                                    "基础枪法", "基础飞剑", "基础治疗"};

namespace {

using Names = BodyManager::Names;

constexpr std::pair<PropertyType, float> defaultValues[] = {
    {PropertyType::修炼速度, 1},       {PropertyType::建造速度, 1},     {PropertyType::攻击速度, 1},
    {PropertyType::生产速度, 1},       {PropertyType::剑类功法, 1},     {PropertyType::拳类功法, 1},
    {PropertyType::弓类功法, 1},       {PropertyType::术类功法, 1},     {PropertyType::枪类功法, 1},
    {PropertyType::无类别功法, 1},     {PropertyType::克制伤害, 1},     {PropertyType::被克制伤害, 1},
    {PropertyType::非克制关系伤害, 1}, {PropertyType::心情下降速度, 1}, {PropertyType::伤害减免, 1},
    {PropertyType::效果抵抗, 0},       {PropertyType::效果命中, 0},     {PropertyType::基础功法冷却, 1},
    {PropertyType::终极功法冷却, 1}};

int64_t FreshID() {
  const BodyManagerES* roster = BodyManagerES::singleton().get();
  // The roster takes an id of -1 for nobody, so it is passed over below, as is 0. GetCharacterData
  // throws before the roster is loaded, hence `loaded` is asked first.
  const bool loaded = roster && roster->isLoadSaveComponentEnd();
  for (;;) {
    const int64_t id = PlayerData::GetOnlyPrefID();
    if (id != -1 && id != 0 && !(loaded && roster->GetCharacterData(id, true))) return id;
  }
}

// What every disciple has who joins today.
void Join(CharacterData& data, int camp) {
  data.OnlyID = FreshID();
  data.camp = camp;
  data.ApprenticeshipDay = NetworkTime::GetDateTime().text("yyyy年M月d日 dddd");
  BodyManager::SetCommonValues(data);
  data.ReloadTalentAndPersonalityOffset();
  // Last, because SetCommonValues sets the maximum mood and the traits have just brought in their
  // offsets.
  data.FillHealthAndMood();
}

// Adds up to `count` traits of one quality, or of any for 0, that are not taken yet.
template <class T>
void Draw(const TemplateTable<T>& traits, Random& random, int count, int quality, Names& taken) {
  std::vector<const T*> candidates;
  for (const T* trait : traits)
    if (trait->data.能否被抽取 && (!quality || trait->Quality() == quality)) candidates.push_back(trait);
  for (; count > 0; --count) {
    // Sifted again before each pick, so a name picked a moment ago, or in `taken` from the start,
    // cannot come twice. When candidates run out, fewer than `count` are added.
    std::erase_if(candidates, [&](const T* trait) { return std::ranges::count(taken, trait->object().name) > 0; });
    if (candidates.empty()) return;
    taken.push_back(OtherTool::RandomPick(candidates, random)->object().name);
  }
}

// One for each card, which says its quality.
template <class T>
Names Draw(const TemplateTable<T>& traits, Random& random, std::span<const int> cards, const Names& except) {
  // Starting from `except` bars those names, and the return cuts them off again. Cards {3, 1, 3}
  // ask for one trait of quality 1, then two of quality 3: the names come in rising quality, not
  // in card order.
  Names taken = except;
  for (int quality = 1; quality <= 4; ++quality)
    Draw(traits, random, static_cast<int>(std::ranges::count(cards, quality)), quality, taken);
  return {taken.begin() + static_cast<ptrdiff_t>(except.size()), taken.end()};
}

int Qualities(const Names& names, const auto& traits) {
  int sum = 0;
  for (const std::string& name : names) sum += traits[name]->Quality();
  return sum;
}

}  // namespace

void BodyManager::SetCommonValues(CharacterData& data) {
  data.SetPropertyBaseValue(PropertyType::最大心情, 100);
  data.SetPropertyBaseValue(PropertyType::会心倍率, 2);
  data.SetPropertyBaseValue(PropertyType::移动速度, 1);
  for (const auto& [type, value] : defaultValues) data.SetPropertyBaseValue(type, value);
}

角色品质 BodyManager::DrawCategory() {
  const float draw = randomFloat();
  // The chances are added up until they pass the draw: for 0.75 the sums 0.40 and 0.70 are too low
  // and 0.88 is enough, which gives index 2.
  float sum = 0;
  for (size_t i = 0; i < 角色品质随机概率.size(); ++i)
    if ((sum += 角色品质随机概率[i]) > draw) return static_cast<角色品质>(i);
  return 角色品质::普通;
}

角色品质 BodyManager::RandomQuality(Random& random, int& score) {
  const 角色品质 quality = DrawCategory();
  score = RandomScore(random, quality);
  return quality;
}

int BodyManager::RandomScore(Random& random, 角色品质 quality) {
  const IntVec2 band = 角色品质具体分数分布区间.at(static_cast<size_t>(quality));
  // The upper end of next is exclusive, hence the + 1: band {9, 11} becomes next(9, 12) and can
  // give 9, 10 or 11.
  return random.next(band.x, band.y + 1);
}

角色品质 BodyManager::QualityOfScore(int score) {
  const auto& bands = 角色品质具体分数分布区间;
  // A score of 20 lies in {18, 22} and gives index 3, while 5 or 27 lies in no band.
  const auto band = std::ranges::find_if(bands, [=](IntVec2 each) { return score >= each.x && score <= each.y; });
  return band == bands.end() ? 角色品质::普通 : static_cast<角色品质>(band - bands.begin());
}

BodyType BodyManager::ManOrWoman(Random& random) { return random.next(2) ? BodyType::Woman : BodyType::Man; }

std::string BodyManager::RandomName(Random& random, BodyType bodyType, int& firstNameIndex) {
  const auto& names = DataManager::HumanNameData;
  firstNameIndex = random.next(0, names.Count());
  const HumanName& given = names.At(random.next(0, names.Count()));
  return names.At(firstNameIndex).ID + (bodyType == BodyType::Man ? given.Man : given.Woman);
}

void BodyManager::RandomBaseProperties(CharacterData& data, Random& random) {
  const size_t quality = std::min(static_cast<size_t>(data.角色的品质), 属性点数.size() - 1);
  // What the parents gave counts against the points of the quality: with 30 points and a heredity
  // of 5, 6 and 4, 15 are left to share out.
  int points = 属性点数[quality] - data.heredity.Sum();
  // ShareOut deals three cards of at least 1 each, which takes no fewer than 3 points.
  if (points <= 2) {
    logWarning("属性继承已经超过品质 {0}", points);
    points = 3;
  }
  ShareOut(points, data, random);
}

void BodyManager::ShareOut(int points, CharacterData& data, Random& random) {
  const Heredity& least = data.heredity;
  const auto cards = OtherTool::GenerateRandomCards(random, points, 3, 1, points);
  data.SetPropertyBaseValue(PropertyType::攻击, static_cast<float>(least.minAttack + cards[0]));
  data.SetPropertyBaseValue(PropertyType::防御, static_cast<float>(least.minDefense + cards[1]));
  data.SetPropertyBaseValue(PropertyType::神识, static_cast<float>(least.minSpirit + cards[2]));
}

BodyManager::Traits BodyManager::RandomPersonalityAndTalent(Random& random, int totalScore, int personalityCount,
                                                            int talentCount, const Traits& except) {
  // Each card is from 1 to 4, so the score must lie between the number of cards and four times
  // that; six cards can carry 6 to 24. The first personalityCount cards go to personalities, the
  // others to talents.
  const auto cards = OtherTool::GenerateRandomCards(random, totalScore, personalityCount + talentCount, 1, 4);
  const std::span all(cards);
  const auto own = static_cast<size_t>(personalityCount);
  Traits traits;
  traits.personalities = Draw(PrefabManager::personalities, random, all.first(own), except.personalities);
  traits.talents = Draw(PrefabManager::talents, random, all.subspan(own), except.talents);
  return traits;
}

BodyManager::Record BodyManager::CreateBodyCharacterData() {
  Random random(static_cast<uint64_t>(randomInt(0, INT_MAX)));
  const BodyType bodyType = ManOrWoman(random);
  return CreateBodyCharacterData(random, bodyType);
}

BodyManager::Record BodyManager::CreateBodyCharacterData(Random& random, BodyType bodyType) {
  Names personalities, talents;
  Draw(PrefabManager::personalities, random, personalitySlots, 0, personalities);
  Draw(PrefabManager::talents, random, talentSlots, 0, talents);
  // The reverse of CreateOfQuality: here the traits come first and their sum picks the band that
  // names the quality.
  const int score = Qualities(personalities, PrefabManager::personalities) + Qualities(talents, PrefabManager::talents);
  return CreateBodyCharacterData(random, bodyType, {}, QualityOfScore(score), personalities, talents, 0);
}

BodyManager::Record BodyManager::CreateOfQuality(Random& random, 角色品质 quality, int score, int camp) {
  // Score and quality are not checked against each other: the score shapes the traits, the quality
  // sets the attribute points. RandomQuality yields a pair that fits.
  const Traits traits = RandomPersonalityAndTalent(random, score, personalitySlots, talentSlots);
  const BodyType bodyType = ManOrWoman(random);
  return CreateBodyCharacterData(random, bodyType, {}, quality, traits.personalities, traits.talents, camp);
}

BodyManager::Record BodyManager::CreateBodyCharacterData(Random& random, BodyType bodyType, const Heredity& heredity,
                                                         角色品质 quality, const Names& personalities,
                                                         const Names& talents, int camp) {
  auto data = std::make_shared<CharacterData>();
  data->skinData.bodyType = bodyType;
  data->BodyName = RandomName(random, bodyType, data->firstNameIndex);
  data->角色的品质 = std::min(quality, 角色品质::传奇);  // 天道 come from templates only
  data->heredity = heredity;
  data->GrowthRatio = 1.8f;
  data->GrowthRatio_level = 1.1f;

  auto roll = [&](PropertyType type, int value) { data->SetPropertyBaseValue(type, static_cast<float>(value)); };
  roll(PropertyType::最大生命, random.next(80, 150));
  roll(PropertyType::魅力值, OtherTool::GenerateNormalRandomInRange(random, 1, 101));
  roll(PropertyType::会心, random.next(10, 20));
  // Reads the quality and the heredity set above, so it cannot move ahead of them.
  RandomBaseProperties(*data, random);

  const BodyType body = data->IsWoman() ? BodyType::Woman : BodyType::Man;
  if (const FigureData* figure = PrefabManager::skeletonDataAssetSo().GetAsset(body, true))
    data->skinData.humanSkinData = HumanSkinData::Pick(*figure, random);
  data->灵根 = static_cast<灵根Type>(random.next(5));

  data->personalities = personalities;
  data->talents = talents;
  auto book = std::make_shared<SkillData>();
  book->skillName = OtherTool::RandomPick(defaultSkills, random);
  data->skillNames.Set(0, std::move(book));
  for (int slot = 1; slot < 4; ++slot) data->skillNames.Set(slot, nullptr);
  // Only after the traits are in place, because Join works out their offsets.
  Join(*data, camp);
  return data;
}

BodyManager::Record BodyManager::CreateSpecialHumanCharacterData(const std::string& bodyName, int camp) {
  const auto* body = Resources::loadTemplate<Character>("Prefabs/Body/" + bodyName);
  if (!body || !body->data->IsSpecialHuman()) {
    logError("没有天道弟子 {0}", bodyName);
    return nullptr;
  }
  // A deep copy, since Join writes id, camp and values into the record and would otherwise change
  // the template itself.
  Record data = body->data->DeepClone();
  data->BodyName = bodyName;
  Join(*data, camp);
  return data;
}

// ---- children -------------------------------------------------------------------------------------------------------

namespace {

// Each trait of the parents passes on by chance; a genius has the pick of all.
Names Inherit(const Names& fathers, const Names& mothers, const auto& templates, int slots, bool genius) {
  Names names = fathers;
  // A trait that both parents have goes in once and so gets a single roll of 0.3, not two.
  for (const std::string& name : mothers)
    if (std::ranges::find(fathers, name) == fathers.end()) names.push_back(name);
  std::erase_if(names, [&](const std::string& name) {
    return !templates.ContainsKey(name) || !OtherTool::RandomSuccess(genius ? 1 : 0.3f);
  });
  names = OtherTool::RandomPick(names, slots);
  for (const std::string& name : names) logDebug("继承： {0}", name);
  return names;
}

// What the inherited traits leave of the score goes into new ones.
BodyManager::Traits TraitsOfChild(Random& random, const CharacterData& father, const CharacterData& mother, int score,
                                  bool genius) {
  BodyManager::Traits traits;
  auto& [personalities, talents] = traits;
  personalities =
      Inherit(father.personalities, mother.personalities, PrefabManager::personalities, personalitySlots, genius);
  talents = Inherit(father.talents, mother.talents, PrefabManager::talents, talentSlots, genius);
  score -= Qualities(personalities, PrefabManager::personalities) + Qualities(talents, PrefabManager::talents);
  logDebug("是否属性突破： {0}  {1} {2}", score, personalities.size(), talents.size());

  const int personalityCount = personalitySlots - static_cast<int>(personalities.size());
  const int talentCount = talentSlots - static_cast<int>(talents.size());
  const int count = personalityCount + talentCount;
  // Each open place needs a card of 1 to 4. With 4 places, a rest of 2 is raised to 4 and a rest
  // of 20 cut to 16, so the child's traits need not add up to the score. Passing `traits` keeps
  // inherited ones from being drawn again.
  const auto fresh = BodyManager::RandomPersonalityAndTalent(random, std::clamp(score, count, count * 4),
                                                             personalityCount, talentCount, traits);
  personalities.insert(personalities.end(), fresh.personalities.begin(), fresh.personalities.end());
  talents.insert(talents.end(), fresh.talents.begin(), fresh.talents.end());
  return traits;
}

Heredity HeredityOf(const CharacterData& father, const CharacterData& mother, bool genius) {
  const auto least = [&](PropertyType type) {
    // The weaker parent sets the minimum: attack 12 and 9 give 9, or 10 for a genius, as the bool
    // counts as 1.
    return toInt(std::min(father.GetPropertyBaseValue(type), mother.GetPropertyBaseValue(type))) + genius;
  };
  const Heredity heredity{least(PropertyType::攻击), least(PropertyType::防御), least(PropertyType::神识)};
  logDebug("def : {0} attack : {1} spirit : {2}", heredity.minDefense, heredity.minAttack, heredity.minSpirit);
  return heredity;
}

}  // namespace

BodyManager::Record BodyManager::DeliverBaby(Random& random, const CharacterData& father, const CharacterData& mother) {
  logDebug("---生娃---");
  const auto [low, high] = std::minmax(father.角色的品质, mother.角色的品质);
  // From the lower parent's quality to the higher's, both included: parents at 1 and 3 give 1, 2
  // or 3. A genius goes one step further, but not beyond 传奇.
  const int drawn = random.next(static_cast<int>(low), static_cast<int>(high) + 1);
  const bool genius = OtherTool::RandomSuccess(0.2f);
  const auto quality = std::min(static_cast<角色品质>(drawn + genius), 角色品质::传奇);
  logDebug("是否为天才： {0}", genius);

  const Traits traits = TraitsOfChild(random, father, mother, RandomScore(random, quality), genius);
  const Heredity heredity = HeredityOf(father, mother, genius);
  const BodyType bodyType = ManOrWoman(random);
  Record child = CreateBodyCharacterData(random, bodyType, heredity, quality, traits.personalities, traits.talents, 0);
  // The extra 1 in the heredity is taken off the points to share out, so while more than 2 of
  // those remain it does not raise the total. This one comes on top and lifts the sum of the three
  // by 3.
  if (genius)
    for (PropertyType type : {PropertyType::攻击, PropertyType::防御, PropertyType::神识})
      child->propertiesDict[type].AddBaseValue(1);
  logDebug("{0} 与 {1} 生下 {2}: {3}{4}", father.BodyName, mother.BodyName, child->BodyName, child->角色的品质,
           genius ? "，天才" : "");
  logDebug("------");
  return child;
}
