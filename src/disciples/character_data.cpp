/*
 * Keeps the attributes of a record in step with what feeds them. Realm, level, awakening and
 * traits write prep offsets under names of their own, while books and the further gifts of talents
 * go in as temporary ones, so one source can be renewed without touching the others. Init ties the
 * record to its stage, and from then on a change of realm or level reaches the attributes through
 * the event. DeepClone yields a copy for use elsewhere, Sanitize forces a received record into
 * bounds, and the last function decides whether a disciple may be sent home.
 */
#include "disciples/character_data.h"

#include "battle/skill.h"
#include "core/tell_player.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/relation_system.h"
#include "disciples/traits.h"
#include "notices/game_process.h"

// An attribute that the record lacks counts as 0.
float CharacterData::GetPropertyBaseValue(PropertyType type) const {
  const Property* property = propertiesDict.Find(type);
  return property ? property->GetBaseValue() : 0;
}

std::string CharacterData::GetPropertyDescription(PropertyType type) const {
  const Property* property = propertiesDict.Find(type);
  // For a missing attribute a fresh Property of that type supplies the text, so a window can
  // describe it all the same.
  return property ? property->GetDescription() : Property(type).GetDescription();
}

std::vector<Relation> CharacterData::GetRelations() const { return RelationSystem::singleton()->GetRelations(OnlyID); }

bool CharacterData::HasTalent(std::string_view name) const {
  return std::find(talents.begin(), talents.end(), name) != talents.end();
}

// Goes by the maxima of this moment: whoever raises them later has to fill again.
void CharacterData::FillHealthAndMood() {
  Health = MaxHealth();
  Mood = MaxMood();
}

const SkillData* CharacterData::MainBook() const {
  // The slot can be absent or, after RemoveSkillData, hold null. Both come out as null here.
  const auto* book = skillNames.Find(0);
  return book ? book->get() : nullptr;
}

const Skill* CharacterData::MainSkill() const {
  const SkillData* book = MainBook();
  return book ? book->Template() : nullptr;
}

void CharacterData::Init() {
  // The mark is the record's own address, so a second call does not add the handler twice, while a
  // copy, which carries another address, can still be bound.
  if (isInit_ == this) return;
  isInit_ = this;
  stage.OnLevelOrStageNumChange.add(this, &CharacterData::OnLevelOrStageNumChange);
}

void CharacterData::OnLevelOrStageNumChange(int level, 境界 stageNum) {
  LevelOrStageNumChangeProperties(propertiesDict, level, stageNum, GrowthRatio_level, GrowthRatio);
}

// Both exponents start at zero, so the first level and the realm numbered 1 give a factor of 1.
// With ratios 1.1 and 1.8, an overall level of 3 gives 1.1 * 1.1 = 1.21, and the realm numbered 2
// gives 1.8.
CharacterData::Growth CharacterData::GrowthAt(int level, 境界 stageNum, float growthRatio_level, float growthRatio) {
  return {std::pow(growthRatio_level, static_cast<float>(Stage::AllLevel(level, stageNum) - 1)),
          std::pow(growthRatio, static_cast<float>(static_cast<int>(stageNum) - 1))};
}

void CharacterData::LevelOrStageNumChangeProperties(PropertiesDict& dict, int level, 境界 stageNum,
                                                    float growthRatio_level, float growthRatio) {
  const Growth growth = GrowthAt(level, stageNum, growthRatio_level, growthRatio);
  for (PropertyType type : growing) {
    dict[type].AddPropertyPrepOffset("小阶", {.w = growth.level});
    // A realm factor of 0, as from a ratio of 0 beyond the first realm, means none and is not
    // written.
    if (growth.stage > 0) dict[type].AddPropertyPrepOffset("境界", {.w = growth.stage});
  }
}

// Does not check MaxAwakeningLevel. The bonus is in place before the event, so listeners already
// find the new attributes.
void CharacterData::AwakeningUpgrade() {
  ++AwakeningLevel;
  RefreshAwakening();
  if (isInstance) OnAwakening(AwakeningLevel);
}

void CharacterData::RefreshAwakening() {
  if (AwakeningLevel == 0) return;
  for (PropertyType type : growing) {
    Property& property = propertiesDict[type];
    // Reckoned from the base value, not from the grown one: a base of 50 at awakening level 2
    // gives 50 * 0.2 * 2 = 20. That is why a new base value calls for another refresh.
    property.AddPropertyPrepOffset("觉醒", {.x = AwakeningBonus(property.GetBaseValue(), AwakeningLevel)});
  }
}

// From all attributes: a trait may have given something else when the record was saved.
void CharacterData::ClearTalentAndPersonalityOffset() {
  for (int i = 0; i < propertiesDict.Count(); ++i) {
    Property& property = propertiesDict[propertiesDict.TypeAt(i)];
    for (const auto* names : {&personalities, &talents})
      for (const std::string& name : *names)
        if (property.HasPropertyPerpOffset(name)) property.RemovePropertyPrepOffset(name);
  }
}

// A trait may also have left the game since.
void CharacterData::ReloadTalentAndPersonalityOffset() {
  // Old offsets go first, so an attribute that a trait no longer touches does not keep what it
  // once got.
  ClearTalentAndPersonalityOffset();
  const auto add = [this](const std::vector<std::string>& names, const auto& templates) {
    for (const std::string& name : names) {
      const ICharacterEffect* trait = templates[name];
      if (!trait) {
        logWarning("{0}: 没有 {1}", BodyName, name);
        // The name stays in the list; it merely adds nothing.
        continue;
      }
      const PropertiesDict& offsets = trait->data.offsetDict;
      for (int i = 0; i < offsets.Count(); ++i) {
        const MyVector5& offset = offsets.At(i).GetBaseValueVector();
        // Attributes that the trait leaves alone get no offset by its name.
        if (offset.HasTrueValue()) propertiesDict[offsets.TypeAt(i)].AddPropertyPrepOffset(name, offset);
      }
    }
  };
  add(personalities, PrefabManager::personalities);
  add(talents, PrefabManager::talents);
}

// Takes back what the last call gave, then gathers anew. The exchange empties bonuses_ before
// anything is added, so the sums below count only this round.
void CharacterData::RefreshBonuses() {
  for (const auto& [type, name, offset] : std::exchange(bonuses_, {}))
    propertiesDict[type].RemovePropertyTempOffset(name);
  const auto add = [this](const std::vector<NamedOffset>& offsets) {
    for (const NamedOffset& bonus : offsets) {
      // The offset is stored under its name, so a namesake must carry the sum: two alike books of
      // 5 each end with 10. The list keeps the single offsets, since sums in it would be counted
      // again with a third copy.
      MyVector5 sum = bonus.offset;
      for (const auto& [type, name, offset] : bonuses_)  // two copies of a book name theirs alike
        if (type == bonus.type && name == bonus.name) sum = sum + offset;
      propertiesDict[bonus.type].AddPropertyTempOffset(bonus.name, sum);
      bonuses_.push_back(bonus);
    }
  };
  for (const auto& [slot, book] : skillNames)
    if (const Skill* skill = book ? book->Template() : nullptr) add(skill->Offsets(*book, slot));
  for (const std::string& name : talents)
    if (const Talent* talent = PrefabManager::talents[name]) add(talent->Offsets(*this));
  // Comes last, and only for the player's side, so listeners find the gifts of books and talents
  // already there.
  if (camp == 0) OnRefreshBonuses(*this);
}

std::shared_ptr<CharacterData> CharacterData::DeepClone() const {
  auto clone = std::make_shared<CharacterData>(*this);
  clone->heredity = {};
  clone->skinData.head = SkinData::hasHead;
  clone->skinData.animalSkinData = {};
  clone->isInstance = false;
  clone->isInit_ = nullptr;  // may be the address that a later clone gets
  // The copied dictionary still points to the books of the original. New ones are made, so that a
  // change to the clone's book does not reach the disciple's own.
  clone->skillNames.Clear();
  for (const auto& [slot, book] : skillNames) {
    if (!book || book->skillName.empty()) continue;
    auto copy = std::make_shared<SkillData>();
    copy->skillName = book->skillName;
    copy->upgrade = book->upgrade;
    clone->skillNames.Set(slot, std::move(copy));
  }
  clone->Calculation();
  return clone;
}

namespace {

// Also for numbers that are none.
template <class T>
void Bound(T& value, T low, T high, T otherwise) {
  // Asked this way round because every comparison with NaN is false, so NaN gets the fallback too.
  // A value out of range gets the fallback and not the nearest bound: a growth ratio of 12 becomes
  // 1.8, not 10.
  if (!(value >= low && value <= high)) value = otherwise;
}
// Enumerations have no fallback: they move to the nearer end of the range.
template <NamedEnum E>
void Bound(E& value, E low, E high) {
  value = std::clamp(value, low, high);
}

void KeepKnown(std::vector<std::string>& names, const auto& templates, size_t most) {
  // Unknown names go before the cut, so they take no place from known ones: with room for two, a
  // known, an unknown and a known name leave both known ones.
  std::erase_if(names, [&](const std::string& name) { return !templates.ContainsKey(name); });
  if (names.size() > most) names.resize(most);
}

// Expects a book whose template exists; the caller drops the others first. It changes the book
// itself, not a copy.
void Sanitize(SkillData& book) {
  book.upgrade = std::clamp(book.upgrade, 1, book.Template()->maxUpgrade);
  auto& enchantments = book.enchantEffectList;
  std::erase_if(enchantments, [](EnchantEffect& effect) {
    const EnchantEffectConfig* row = DataManager::EnchantEffectConfigData.Find(effect.name);
    // The second argument of the row is the highest value allowed, the first is what replaces one
    // out of range. With 10 and 30, a 45 becomes 10.
    if (row) Bound<float>(effect.value, 0, row->Args.at(1), row->Args.at(0));
    return !row;
  });
  if (enchantments.size() > SkillData::maxEnchatEffect) enchantments.resize(SkillData::maxEnchatEffect);
}

}  // namespace

// The order matters: ratios and stage are bounded before the attributes are calculated, and health
// and mood come last because their maxima are attributes that may have just been replaced.
void CharacterData::Sanitize() {
  KeepKnown(talents, PrefabManager::talents, talentSlots);
  KeepKnown(personalities, PrefabManager::personalities, personalitySlots);
  const auto books = std::exchange(skillNames, {});
  for (const auto& [slot, book] : books) {
    // Checked before the book is cleaned, which needs its template.
    if (slot < 0 || slot > 3 || !book || !book->Template()) continue;
    ::Sanitize(*book);
    skillNames.Set(slot, book);
  }

  Bound(skinData.bodyType, BodyType::Man, BodyType::SpecialWoman);
  Bound(灵根, 灵根Type::无, 灵根Type::土);
  Bound(角色的品质, 角色品质::普通, 角色品质::天道);
  stage.KeepInBounds();
  AwakeningLevel = std::clamp(AwakeningLevel, 0, MaxAwakeningLevel);

  Bound(GrowthRatio, 0.0f, 10.0f, 1.8f);
  Bound(GrowthRatio_level, 0.0f, 2.0f, 1.1f);
  Calculation();
  // Backwards, so that removing an entry does not shift those still to be visited.
  for (int i = propertiesDict.Count(); i-- > 0;) {
    const PropertyType type = propertiesDict.TypeAt(i);
    if (!enumerationOf(type).has(static_cast<int>(type)))
      propertiesDict.RemoveProperty(type);
    else if (!propertiesDict.At(i).IsWithin(1e9f))
      propertiesDict.AddProperty(type, Property(type));
  }
  Bound(Health, 0.0f, MaxHealth(), MaxHealth());
  Bound(Mood, 0.0f, MaxMood(), MaxMood());
}

// The checks run in order and the first that fails ends the matter, so the player hears a single
// reason. Without a roster, those about commission, building and last disciple are skipped.
bool CharacterEx::弟子是否可以遣返(const CharacterData& characterData) {
  if (characterData.IsSpecialHuman()) return Refuse("天道弟子无法遣返");
  // From the first recruit on, the tutorial counts on every hand, and has no way to replace one. What comes after the
  // raised stone can wait for weeks.
  if (GameProcessData::IsProcessComplete(GameProcessFlag::教程等待玩家抽取鸽笼弟子) &&
      !GameProcessData::IsProcessComplete(GameProcessFlag::监听宗门守护石升级))
    return Refuse("宗门初建，正缺人手，暂时无法遣返");

  const int64_t onlyID = characterData.OnlyID;
  if (const BodyManagerES* roster = BodyManagerES::singleton().get()) {
    if (roster->IsTravelBody(onlyID)) return Refuse("弟子正在进行任务委托中,无法遣返");
    const std::string building = LockedBuildingOf(onlyID);
    // A lock counts only while he is in the worker list; one who rests is not held back by it.
    if (!building.empty() && roster->esData().workerList.ContainsKey(onlyID))
      return Refuse("弟子在" + building + "锁定工作中,无法遣返");
    // Visitors need a loft that stands, and a site needs hands.
    if (roster->AllCharacterData(true).size() == 1) return Refuse("这是宗门最后一名弟子，无法遣返");
  }
  const std::string post = SectPostOf(onlyID);
  return post.empty() || Refuse("弟子正在宗门任职" + post + ",无法遣返");
}
