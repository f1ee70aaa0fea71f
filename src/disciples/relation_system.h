// Who is what to whom. Disciples who do things together grow fond of each other; friends at 100 may swear brotherhood or
// marry, a couple at 100 has a child, and kin fight better side by side.
//
//   RelationSystem::singleton()->AddAffinity(a.OnlyID, b.OnlyID, RelationSystem::GetRelationshipSpeed(a, b), true);
//
// Each relation stands in the rows of both sides, and every write keeps the two equal.
#pragma once

#include <memory>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "core/time/countdown.h"

class Body;
class CharacterData;

ENUM(RelationType, 朋友, 兄弟, 姐妹, 伴侣, 亲子, 前任_藕断丝连, 前任_恩断义绝)

struct RelationData {
  float favorability = 0;
  RelationType relationType = RelationType::朋友;
  std::vector<int64_t> parentsIds;  // of 亲子
  bool isLook = false;              // the player has seen that this friendship is full
  RECORD(RelationData, favorability, relationType, parentsIds, isLook)
};

struct RelationSystemData {
  using Row = BDictionary<int64_t, RelationData>;  // by partner
  BDictionary<int64_t, Row> relationships;
  std::vector<int64_t> unnamed;  // newborns whom the player has not named yet
  RECORD(RelationSystemData, relationships, unnamed)
};

// A relation as the first of the two sees it.
struct Relation {
  int64_t firstManOnlyID = -1, secondManOnlyID = -1;
  float favorability = 0;
  RelationType relation = RelationType::朋友;
  std::vector<int64_t> parentsIds;
};

class RelationSystem : public Component {
  CLASS(RelationSystem, Component)
  SINGLETON(RelationSystem)
 public:
  using Record = std::shared_ptr<CharacterData>;
  static constexpr float full = 100;

  RelationSystemData esData;
  Countdown chunkInterval{180};  // between two looks for a birth

  // A pair that is missing is made, with the affinity as it is given, and saved whatever `saveNow` says.
  void AddRelationship(int64_t a, int64_t b, float favorability, RelationType relationType, bool saveNow);
  void AddAffinity(int64_t a, int64_t b, float addFavorability, bool saveNow);
  // Leaves a pair of another kind alone.
  void UpdateAffinity(int64_t a, int64_t b, float newFavorability, RelationType relationType, bool saveNow);
  void SetRelationType(int64_t a, int64_t b, float newFavorability, RelationType relationType);
  Relation GetRelationship(int64_t a, int64_t b, float initialFavorability, RelationType initialRelationType,
                           bool saveNow);

  void AddFamilyRelationship(int64_t parent1, int64_t parent2, int64_t child, float favorability, bool saveNow);
  void UpdateFamilyAffinity(int64_t parent1, int64_t parent2, int64_t child, float newFavorability, bool saveNow);
  RelationData& GetFamilyRelationship(int64_t parent1, int64_t parent2, int64_t child, float initialFavorability,
                                      bool saveNow);

  RelationData* TryGetRelationship(int64_t a, int64_t b);  // none between strangers
  std::vector<Relation> GetRelations(int64_t id);
  bool HasRelationship(int64_t a, int64_t b, RelationType relationType) const;
  bool HasRelationType(int64_t id, RelationType relationType) const;
  bool TryGetRelationCharacter(int64_t id, RelationType relationType, std::vector<int64_t>& partners) const;
  static float GetRelationshipSpeed(const CharacterData& first, const CharacterData& second);

  RelationSystemData::Row& EnsureCharacterExists(int64_t id);
  void RemoveCharacter(int64_t id);
  void Save() const;

  // For the player's team, when a battle is set up. Strangers become friends by it.
  void RelationEffectBuff(const std::vector<Ref<Body>>& bodies);
  static void AddRelationEffectBuff(Body& first, Body& second, RelationType type);

  // One child at most, and only while the player is in the sect. It has joined and is saved when the event comes, which
  // comes again at each start until the child is named.
  void ChunkDeliverBaby();
  void OnNamed(int64_t child);  // by its page
  static inline Event<void(Record father, Record mother, Record child, Callback<void()> seen)> mOnBirth;

  void onWake() override;
  void onFrame() override;

 private:
  const RelationData* Find(int64_t a, int64_t b) const;
  void Write(int64_t a, int64_t b, float favorability, RelationType relationType);
  void Deliver(const Record& father, const Record& mother);
  void Announce(const Record& father, const Record& mother, const Record& child);
  void AnnounceUnnamed();

  bool resumed_ = false;
};
