// What the player does with skill books: teach, take off, raise, enchant, break up. A book is in the store or in one slot of
// one disciple, never in two places and never lost. Each rule tells the player why it refuses, and saves what it changes.
#pragma once

#include <memory>

#include "data/items/cost.h"
#include "disciples/skill_data.h"

class CharacterData;

ENUM(技能排序类型, 稀有度, 灵根属性, 功法类型, 星级, 等级)

// A book and where it is; or an empty slot.
struct SkillDataWithBody {
  std::shared_ptr<SkillData> skillData;
  std::shared_ptr<CharacterData> characterData{};  // none: in the store
  int index = -1;                                  // his slot
};

namespace Books {

using Book = std::shared_ptr<SkillData>;
using Place = SkillDataWithBody;

inline constexpr int basicSlot = 0, activeSlot = 1;  // the others are passive
inline constexpr std::string_view noActiveBookTalent = "普攻大师";
inline constexpr std::string_view shard = "功法升阶碎片";

技能类型 KindOfSlot(int slot);
Place InSlot(const std::shared_ptr<CharacterData>& disciple, int slot);
std::vector<Book> HeldBy(const CharacterData& disciple);  // in the order of his slots
std::vector<Place> All();                                 // the store, then the disciples within the gate
void Sort(std::vector<Place>& books, 技能排序类型 key);   // the highest first; equals keep their order
std::string ExclusiveOwner(const SkillData& book);        // the one who may hold it; empty: anybody

// Levels
int MaxLevel();
Cost LevelCost(const SkillData& book, int toLevel);
int AffordableLevel(const SkillData& book);
bool Upgrade(const Place& place, int toLevel);

Cost EnchantCost(const SkillData& book);
bool Enchant(const Place& place);

bool Unload(const Place& place);
// The chosen book goes into the slot, and what was there goes to where the chosen one was.
bool Replace(const Place& slot, const Place& chosen);

ItemList YieldOf(const std::vector<Book>& books);  // shards first
void Decompose(std::vector<Book> books);           // those that are in the store

}  // namespace Books
