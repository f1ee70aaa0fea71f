// What makes a disciple somebody: two personalities, which colour life in the sect, and four talents, most of which
// show in fights. Each is a template, and records name them. A trait adds offsets to the attributes of whoever has it;
// some also act on the living unit, which then carries an instance of the template.
//
//   const Talent* talent = PrefabManager::talents["力大如牛"];
//   text->text = talent->Description();
#pragma once

#include <memory>
#include <string>

#include "core/kro_behaviour.h"
#include "disciples/property.h"

class Character;
class CharacterData;
class Map;

inline constexpr int personalitySlots = 2, talentSlots = 4;

struct CharacterEffectOffsetData {
  PropertiesDict offsetDict;  // the base offset of each attribute is what the trait adds
  int quality = 1;            // 1 to 4
  bool NeedInstance = false;  // it acts on the unit
  bool 能否被抽取 = true;     // by chance; not what special disciples are born with
  std::string DefaultDescription;
  RECORD(CharacterEffectOffsetData, offsetDict, quality, NeedInstance, 能否被抽取, DefaultDescription)

  std::string GetDescription() const;  // from the numbers, where there is no text
};

class ICharacterEffect : public KroBehaviour {
  CLASS(ICharacterEffect, KroBehaviour)
 public:
  CharacterEffectOffsetData data;

  const CharacterEffectOffsetData& effectData() const { return data; }
  std::string Description() const { return data.GetDescription(); }
  int Quality() const { return data.quality; }
  bool NeedInstance() const { return data.NeedInstance; }
  bool 能否被抽取() const { return data.能否被抽取; }

  // Of an instance: its unit gets and loses it, and enters a battle map. Overriding ones call these as well. The unit
  // destroys what it loses, so whatever an instance listens to as its owner lets go of it.
  virtual void OnAdd(Character& character);
  virtual void OnRemove(Character& character);
  virtual void EnterBattle(Map&) {}

  void onDestroy() override { TakeBack(); }  // the record outlives the scene

 protected:
  // A temporary offset on the own unit, which goes when the trait goes.
  void Give(PropertyType type, std::string_view name, const MyVector5& offset);
  bool HasGiven() const { return !given_.empty(); }
  void TakeBack();

  Ref<Character> self;
  bool isAdd = false;  // between OnAdd and OnRemove

 private:
  std::shared_ptr<CharacterData> record_;
  std::vector<std::pair<PropertyType, std::string>> given_;
};

class Personality : public ICharacterEffect {
  CLASS(Personality, ICharacterEffect)
};
class Talent : public ICharacterEffect {
  CLASS(Talent, ICharacterEffect)
 public:
  // Beside those of the template, what depends on who has it.
  virtual std::vector<NamedOffset> Offsets(const CharacterData& /*owner*/) const { return {}; }
};

// A kind that differs from its family by a few constants.
#define TRAIT_KIND(Name, Reflected, Family, ...) \
  class Name : public Family {                   \
    CLASS(Name, Reflected)                       \
   public:                                       \
    Name() : Family(__VA_ARGS__) {}              \
  };                                             \
  REFLECT(Name) {}
