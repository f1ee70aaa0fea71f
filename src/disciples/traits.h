// What makes a disciple somebody: two personalities, which colour life in the sect, and four talents, most of which
// show in fights. Each is a template, and records name them. A trait adds offsets to the attributes of whoever has it;
// some also act on the living unit, which then carries an instance of the template.
//
//   const Talent* talent = PrefabManager::talents["力大如牛"];
//   text->text = talent->Description();
#pragma once

#include <string>

#include "core/kro_behaviour.h"
#include "disciples/property.h"

class Character;
class Map;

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

  int Quality() const { return data.quality; }
  std::string Description() const { return data.GetDescription(); }

  // Of an instance: its unit gets and loses it, and enters a battle map. Overriding ones call these as well.
  virtual void OnAdd(Character& character);
  virtual void OnRemove(Character& character);
  virtual void EnterBattle(Map&) {}

 protected:
  Ref<Character> self;
  bool isAdd = false;  // between OnAdd and OnRemove
};

class Personality : public ICharacterEffect {
  CLASS(Personality, ICharacterEffect)
};
class Talent : public ICharacterEffect {
  CLASS(Talent, ICharacterEffect)
};
