/*
 * Moves, upgrades, enchants and breaks up skill books, whether they lie in the store or sit in a
 * disciple's slot. A Place says where a book is; as windows hold on to places, the actions check
 * that the book is still there before they change anything. Put and ChangeAndSave carry out
 * changes for both kinds of place and keep record, unit and save in step. Costs and yields come
 * from the level table and the book's enchantments.
 */
#include "disciples/raising/books.h"

#include "battle/character.h"
#include "battle/skill.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/raising/raising.h"
#include "disciples/skill_system.h"
#include "disciples/wounds.h"
#include "engine/base/random.h"
#include "world/units/body_kinds.h"

using Books::Book;
using Books::Place;

namespace {

constexpr int exclusiveQuality = 5;

bool IsBook(const Book& book) { return book && !book->skillName.empty(); }
bool InStore(const Book& book) { return std::ranges::count(SkillSystem::singleton()->Skills(), book); }

// A window may have been open while the book went elsewhere.
bool IsStillThere(const Place& place) {
  // The very same book must be there, not one of the same name.
  if (!place.skillData) return false;
  if (!place.characterData) return InStore(place.skillData);
  return Books::InSlot(place.characterData, place.index).skillData == place.skillData;
}

// A stored book needs a save and no more. For a carried one the bonuses are refreshed after the
// change and still inside KeepWounds, which has to span both; the unit and the save follow once
// the record is final.
template <class Action>
void ChangeAndSave(const Place& place, Action&& change) {
  if (!place.characterData) return change(), SkillSystem::singleton()->Save();
  KeepWounds(*place.characterData, [&] {
    change();
    place.characterData->RefreshBonuses();
  });
  if (Body* body = BodyManager::FindPlayerBody(place.characterData->OnlyID)) body->character()->OnSkillCDChange();
  Raising::Save(*place.characterData);
}

// In place of the book that is there; none empties it.
void Put(const Place& place, const Book& book) {
  if (!place.characterData) {
    const auto store = SkillSystem::singleton();
    return book ? store->ReplaceSkillData(place.skillData, book) : store->RemoveSkillData({place.skillData});
  }
  // The unit drops the slot's skill before the record changes and gets the new one after, so the
  // two steps can't be merged or swapped.
  ChangeAndSave(place, [&] {
    Body* body = BodyManager::FindPlayerBody(place.characterData->OnlyID);
    if (body) body->RemoveSkill(place.index);
    place.characterData->ReplaceSkillData(place.index, book);
    if (body) body->AddSkill(book, place.index);
  });
}

// The store takes any book, and an empty hand fits anywhere. An exclusive book fits the special
// disciple it belongs to.
bool MayHold(const Place& place, const Book& book) {
  if (!book || !place.characterData) return true;
  const std::string owner = Books::ExclusiveOwner(*book);
  return owner.empty() || place.characterData->IsSpecialHuman(owner);
}

std::vector<int> SlotsOf(const CharacterData& disciple) {
  std::vector<int> slots;
  for (const auto& [slot, book] : disciple.skillNames)
    if (IsBook(book)) slots.push_back(slot);
  std::ranges::sort(slots);
  return slots;
}

const SkillLevelUpConfig* RowOf(int level) { return DataManager::SkillLevelUpConfigData.Find(toText(level)); }
// NeedBook is a pattern that the kind of skill is put into, so each kind has its own essence.
ItemAmount EssenceOf(const SkillLevelUpConfig& row, const SkillData& book) {
  return {format(row.NeedBook, book.GetMySkillType()), row.NeedBookCount};
}

int RankOf(const SkillData& book, 技能排序类型 key) {
  switch (key) {
    case 技能排序类型::稀有度:
      return book.GetQuality();
    case 技能排序类型::灵根属性:
      return static_cast<int>(book.Get灵根Type());
    case 技能排序类型::功法类型:
      return static_cast<int>(book.GetMySkillType());
    case 技能排序类型::星级:
      return static_cast<int>(book.enchantEffectList.size());
    case 技能排序类型::等级:
      break;
  }
  return book.upgrade;
}

}  // namespace

技能类型 Books::KindOfSlot(int slot) {
  return slot == basicSlot ? 技能类型::攻击 : slot == activeSlot ? 技能类型::技能 : 技能类型::被动;
}

Place Books::InSlot(const std::shared_ptr<CharacterData>& disciple, int slot) {
  const Book* book = disciple->skillNames.Find(slot);
  // An empty slot still gives a place with its disciple and index, so that Replace can fill it.
  return {book && IsBook(*book) ? *book : nullptr, disciple, slot};
}

std::vector<Book> Books::HeldBy(const CharacterData& disciple) {
  std::vector<Book> books;
  for (int slot : SlotsOf(disciple)) books.push_back(disciple.skillNames.Get(slot));
  return books;
}

std::vector<Place> Books::All() {
  std::vector<Place> all;
  for (const Book& book : SkillSystem::singleton()->Skills()) all.push_back({book});
  for (const auto& disciple : BodyManagerES::singleton()->AllCharacterData(false))
    for (int slot : SlotsOf(*disciple)) all.push_back(InSlot(disciple, slot));
  // Sort dereferences each book without a test, so empty ones have to go here.
  std::erase_if(all, [](const Place& place) { return !IsBook(place.skillData) || !place.skillData->Template(); });
  return all;
}

void Books::Sort(std::vector<Place>& books, 技能排序类型 key) {
  if (key < 技能排序类型::稀有度 || key > 技能排序类型::等级) return logWarning("排序为实现方法");
  // Highest first. Equal ones keep their order, so an earlier sort by another key still shows
  // within them.
  std::ranges::stable_sort(books, std::greater{}, [key](const Place& place) { return RankOf(*place.skillData, key); });
}

// The owner is the first special disciple whose own data holds a book of this name. Lower
// qualities are answered without that search.
std::string Books::ExclusiveOwner(const SkillData& book) {
  if (book.GetQuality() < exclusiveQuality) return {};
  for (const SpecialHuman* special : PrefabManager::specialHumans)
    for (const Book& own : HeldBy(*special->get<Character>()->data))
      if (own->skillName == book.skillName) return special->object().name;
  return {};
}

// The number of rows stands for the highest level, so the table must run from 1 without gaps.
int Books::MaxLevel() { return DataManager::SkillLevelUpConfigData.Count(); }

// Without items that the game does not have.
Cost Books::LevelCost(const SkillData& book, int toLevel) {
  Cost cost;
  // From level 2 to 4 the rows 3 and 4 are added up. A target that is not above the present level
  // costs nothing.
  for (int level = book.upgrade + 1; level <= toLevel; ++level) {
    const SkillLevelUpConfig* row = RowOf(level);
    if (!row) continue;
    for (const auto& [name, count] : {ItemAmount{"灵石", row->NeedStone}, EssenceOf(*row, book)}) {
      if (PlayerItemData::HasItemSO(name))
        cost.Add(name, count);
      else
        logError("找不到物品 {0}", name);
    }
  }
  return cost;
}

int Books::AffordableLevel(const SkillData& book) {
  // Each try prices the whole way from the book's present level, not just the next step, so the
  // result can be paid in one go.
  int level = book.upgrade;
  while (level < MaxLevel() && LevelCost(book, level + 1).CanPay()) ++level;
  return level;
}

bool Books::Upgrade(const Place& place, int toLevel) {
  // Tested before the payment, so that an outdated window takes no items.
  if (!IsStillThere(place) || toLevel <= place.skillData->upgrade || toLevel > MaxLevel()) return false;
  if (!LevelCost(*place.skillData, toLevel).TryPay()) return Refuse("材料不足");
  ChangeAndSave(place, [&] { place.skillData->SetUpgrade(toLevel); });
  return true;
}

Cost Books::EnchantCost(const SkillData& book) {
  // A book with two enchantments costs 1000 · 3 = 3000 灵石 and 10 shards.
  return Cost("灵石", 1000 * (static_cast<int>(book.enchantEffectList.size()) + 1)).Add(shard, 10);
}

bool Books::Enchant(const Place& place) {
  if (!IsStillThere(place)) return false;
  SkillData& book = *place.skillData;
  if (std::ssize(book.enchantEffectList) >= SkillData::maxEnchatEffect) return Refuse("功法已经满阶");
  const Cost cost = EnchantCost(book);
  if (const auto lacking = cost.Lacking()) return Refuse(*lacking == shard ? *lacking : "灵石不足");
  // The result can be ignored: Lacking has just found nothing missing.
  cost.TryPay();
  ChangeAndSave(place, [&] { book.AddEnchantEffect(EnchantEffect::RandomGet(sharedRandom())); });
  return true;
}

bool Books::Unload(const Place& place) {
  // The basic slot can't be emptied, though Replace may swap its book.
  if (!place.characterData || place.index == basicSlot || !IsStillThere(place)) return false;
  // Into the store first: for a moment both places have the book, while the other order would
  // leave it in neither.
  SkillSystem::singleton()->AddSkillData(place.skillData);
  Put(place, nullptr);
  return true;
}

bool Books::Replace(const Place& slot, const Place& chosen) {
  if (!slot.characterData || slot.index < 0 || !IsStillThere(chosen)) return false;
  // Read afresh, because the book in the caller's place may be outdated.
  const Book old = InSlot(slot.characterData, slot.index).skillData;
  if (chosen.skillData == old) return Refuse("替换的功法与当前功法相同");
  if (chosen.characterData == slot.characterData) return Refuse("不能替换自己身上的功法");
  // A swap moves two books, so both are tested before the first one moves.
  if (!MayHold(slot, chosen.skillData)) return Refuse("该技能只能" + ExclusiveOwner(*chosen.skillData) + "装备");
  if (!MayHold(chosen, old)) return Refuse("专属功法不能换给别人，请选没人装备的功法", 2);

  // First out of its slot: no book may be bound to two units.
  Put(slot, nullptr);
  // With A in the slot and B in the store, A takes B's place there and then B goes into the slot.
  // If the slot was empty, B is just removed from the store. B must leave its old place before the
  // next line binds it.
  Put(chosen, old);
  Put(slot, chosen.skillData);
  return true;
}

ItemList Books::YieldOf(const std::vector<Book>& books) {
  int shards = 0;
  ItemList essences;
  for (const Book& book : books) {
    // Quality 3 with two enchantments gives 3 + 5 · 2 = 13.
    shards += book->GetQuality() + 5 * static_cast<int>(book->enchantEffectList.size());
    // Runs one level past the book's own, so a book at 0 still counts row 1, and one at 2 counts
    // rows 1 to 3. At the highest level the extra row is not found and adds nothing.
    for (int level = 1; level <= std::min(book->upgrade, MaxLevel()) + 1; ++level)
      if (const SkillLevelUpConfig* row = RowOf(level)) essences.Add({EssenceOf(*row, *book)});
  }
  ItemList yield(shard, shards);
  // Halved after summing over all books: two books with 3 of the same essence give 3, where
  // halving each would give 2. A single one gives nothing.
  for (const auto& [name, count] : essences.Summed())
    if (count >= 2) yield.Add(name, count / 2);
  return yield;
}

void Books::Decompose(std::vector<Book> books) {
  // Books that a disciple carries, or that have left the store since, drop out before the yield is
  // counted.
  std::erase_if(books, std::not_fn(InStore));
  Rewards::Grant(YieldOf(books), [&] { SkillSystem::singleton()->RemoveSkillData(books); });
}
