// What the player does to one disciple. Each rule asks first and tells the player why not, then pays, changes the record and
// its unit, and saves both. Books are in books.h, farewells in dismissal.h.
#pragma once

#include <memory>
#include <optional>

#include "data/items/cost.h"
#include "disciples/stage.h"

class ICharacterEffect;
enum class 角色品质 : int;

namespace Raising {

using Record = std::shared_ptr<CharacterData>;

void Save(const CharacterData& disciple);  // the roster, and his unit if he has one

void Rename(CharacterData& disciple, std::string name);
void SetWorking(const Record& disciple, bool working);  // or resting, without a unit
bool Recruit(const Record& disciple);                   // from outside the gate; false while the sect is full
Record ChangeFate(const CharacterData& disciple);       // somebody new of the same sex, under his id

// Awakening
ItemAmount 需要消耗的材料(角色品质 quality, int fromLevel);
ItemAmount 需要消耗的材料(const CharacterData& disciple);  // of his next level
bool Awaken(CharacterData& disciple);

// New base values of attack, defence and spirit
inline const ItemAmount rerollCost{"根骨丹", 1};
bool RerollBase(const Record& disciple);

// Another trait of the same quality, for a bowl of soup
enum class TraitKind { Personality, Talent };
inline constexpr int maxRerolledQuality = 4;
const ICharacterEffect* FindTrait(TraitKind kind, std::string_view name);
ItemAmount SoupFor(int quality);
bool RerollTrait(const Record& disciple, TraitKind kind, const std::string& name);

// The next realm
Cost BreakthroughCost(const Stage& stage);
Record AfterBreakthrough(const CharacterData& disciple);  // a copy
bool BreakThrough(CharacterData& disciple);

}  // namespace Raising

// Pills laid out for a disciple. Nothing is spent until he swallows them.
class PillTray {
 public:
  explicit PillTray(Raising::Record disciple = nullptr) : disciple_(std::move(disciple)) {}

  int Chosen(std::string_view pill) const;
  int Left(std::string_view pill) const;  // in the store, beside those
  bool Add(const std::string& pill, int count);
  bool Remove(const std::string& pill, int count);
  void FillUp();         // to the end of his realm, the largest first
  void TakeBackSpare();  // he may have trained meanwhile, and reach that end with fewer

  Stage Preview() const;
  bool Swallow();

  static float ItemExpAddRatio();

 private:
  bool IsEnough() const;
  ItemList Held() const;  // the chosen ones that are still there
  static int64_t ExpOf(const ItemAmount& pills);

  Raising::Record disciple_;
  std::vector<ItemAmount> chosen_;
};
