// The record of one person or creature: a disciple, a beast, the sect master. Whoever needs it longer than a moment
// holds it by std::shared_ptr; the roster (BodyManagerES) owns those of the sect.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "disciples/looks/skin_data.h"
#include "disciples/property.h"
#include "disciples/skill_data.h"
#include "disciples/spirit_root.h"
#include "disciples/stage.h"

struct Relation;

ENUM(角色品质, 普通, 优秀, 卓越, 天骄, 传奇, 天道)

// What the parents leave to a child at least.
struct Heredity {
  int minAttack = 0, minDefense = 0, minSpirit = 0;
  int Sum() const { return minAttack + minDefense + minSpirit; }
  RECORD(Heredity, minAttack, minDefense, minSpirit)
};

class CharacterData : public Tracked {
 public:
  static constexpr int MaxAwakeningLevel = 5;  // whoever awakens looks to it

  int64_t OnlyID = -1;
  std::string BodyName;
  int firstNameIndex = 0;  // the row of the surname
  int camp = 0;            // 0 is the player's side, 1 the other one
  灵根Type 灵根 = 灵根Type::金;
  float Health = 100, Mood = 100;
  角色品质 角色的品质 = 角色品质::普通;
  SkinData skinData;
  Heredity heredity;
  PropertiesDict propertiesDict;
  int AwakeningLevel = 0;
  float GrowthRatio = 2, GrowthRatio_level = 0;  // what a realm, and a level, multiplies
  std::vector<std::string> talents, personalities;
  std::string ApprenticeshipDay = "-1";
  BDictionary<int, std::shared_ptr<SkillData>> skillNames;  // by slot, 0 to 3; none: an empty one
  Stage stage;

  bool isInstance = false;  // a fighter is bound to it, and hears of awakenings
  Event<void(int level)> OnAwakening;

  CharacterData() = default;
  explicit CharacterData(int64_t onlyID) : OnlyID(onlyID) {}

  // Attributes as they are now, and what they start from.
  float GetPropertyValue(PropertyType type) const { return propertiesDict.Value(type); }
  float GetPropertyBaseValue(PropertyType type) const;
  void SetPropertyBaseValue(PropertyType type, float value) { propertiesDict[type].SetBaseValue(value); }
  std::string GetPropertyDescription(PropertyType type) const;

// Attack(), BaseAttack() and SetBaseAttack(value), and so on.
#define ATTRIBUTE(Name, type)                                                   \
  float Name() const { return GetPropertyValue(PropertyType::type); }           \
  float Base##Name() const { return GetPropertyBaseValue(PropertyType::type); } \
  void SetBase##Name(float value) { SetPropertyBaseValue(PropertyType::type, value); }
  ATTRIBUTE(MaxHealth, 最大生命)
  ATTRIBUTE(MaxMood, 最大心情)
  ATTRIBUTE(Attack, 攻击)
  ATTRIBUTE(Defense, 防御)
  ATTRIBUTE(Spirit, 神识)
  ATTRIBUTE(Crit, 会心)
  ATTRIBUTE(CritMulti, 会心倍率)
  ATTRIBUTE(GrowthSpeed, 修炼速度)
  ATTRIBUTE(Charisma, 魅力值)
  ATTRIBUTE(MoveSpeed, 移动速度)
  ATTRIBUTE(AtkSpeed, 攻击速度)
#undef ATTRIBUTE
  float MoodRatio() const { return Mood / MaxMood(); }
  void FillHealthAndMood();

  bool IsAnimal() const { return skinData.IsAnimal(); }
  bool IsSpecialHuman() const { return skinData.IsSpecialHuman(); }
  bool IsSpecialHuman(std::string_view name) const {  // the player may have given the name to others, too
    return IsSpecialHuman() && BodyName == name;
  }
  bool IsWoman() const { return skinData.IsWoman(); }
  bool IsMan() const { return skinData.IsMan(); }
  bool HasTalent(std::string_view name) const;
  bool CanCultivate() const { return !HasTalent("灵力丧失"); }  // whether experience does anything for him
  bool CanLearn() const { return CanCultivate() && !stage.CurrentStageIsMaxLevelAndExpMax(); }  // before a breakthrough
  std::vector<Relation> GetRelations() const;

  // Once for each record that was read, made or copied: from then on realm and level change its attributes.
  void Init();
  void Calculation() { propertiesDict.Calculation(); }

  // The attributes that realm, level and awakening multiply.
  static constexpr PropertyType growing[] = {PropertyType::攻击, PropertyType::防御, PropertyType::最大生命,
                                             PropertyType::神识};
  struct Growth {
    float level, stage;  // factors; 0 is none
  };
  static Growth GrowthAt(int level, 境界 stageNum, float growthRatio_level, float growthRatio);
  static void LevelOrStageNumChangeProperties(PropertiesDict& dict, int level, 境界 stageNum, float growthRatio_level,
                                              float growthRatio);
  static float AwakeningBonus(float baseValue, int awakeningLevel) {
    return baseValue * 0.2f * static_cast<float>(awakeningLevel);
  }
  void AwakeningUpgrade();
  void RefreshAwakening();  // after a change of the base values, which it adds to

  // What traits add to the attributes. Take it away before a change of the two lists, and give it back after.
  void ClearTalentAndPersonalityOffset();
  void ReloadTalentAndPersonalityOffset();

  // What books, talents and the sect add for as long as they are his, with a unit or without. Again after each change.
  void RefreshBonuses();
  static inline Event<void(CharacterData&)> OnRefreshBonuses;  // of the player's side: the sect gives its own

  // What he strikes with: the book in slot 0, and its template. None without one.
  const SkillData* MainBook() const;
  const Skill* MainSkill() const;
  void ReplaceSkillData(int index, std::shared_ptr<SkillData> data) { skillNames.Set(index, std::move(data)); }
  void RemoveSkillData(int index) { skillNames.Set(index, nullptr); }

  // For fights and previews. Skill books come along without enchantments, empty slots do not.
  std::shared_ptr<CharacterData> DeepClone() const;

  // For a record that another player sent: what this game does not know goes, the rest is brought into its bounds.
  void Sanitize();

  RECORD(CharacterData, OnlyID, BodyName, firstNameIndex, camp, 灵根, Health, Mood, 角色的品质, skinData, heredity,
         propertiesDict, AwakeningLevel, GrowthRatio, GrowthRatio_level, talents, personalities, ApprenticeshipDay,
         skillNames, stage)

 private:
  void OnLevelOrStageNumChange(int level, 境界 stageNum);

  const CharacterData* isInit_ = nullptr;  // itself; a copy is not
  std::vector<NamedOffset> bonuses_;       // of books and talents
};

namespace CharacterEx {

inline int GetInt(float property) { return toInt(std::floor(property)); }

// Whether a disciple may be sent home; tells the player why not.
bool 弟子是否可以遣返(const CharacterData& characterData);

// Who holds him back: the name of the building that he is locked to, and of his post in the sect; empty for none.
inline Event<std::string(int64_t onlyID)> LockedBuildingOf, SectPostOf;

}  // namespace CharacterEx
