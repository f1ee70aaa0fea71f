// Makes disciples: a new one by chance, a child of two, a special one from the template. And makes their units; the
// component in "Main" keeps those that live in the sect. What is static works in any scene.
//
//   auto disciple = BodyManager::CreateBodyCharacterData();
//   BodyManagerES::singleton()->AddCharacterData(disciple, BodyList::Worker, true);
//
// With a source of random numbers of its own, the same seed gives the same disciple, but for his id.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "core/vector_tool.h"
#include "disciples/character_data.h"

class Body;
class MainMap;
class Map;
class Worker;

class BodyManager : public Component {
  CLASS(BodyManager, Component)
  SINGLETON(BodyManager)
 public:
  using Record = std::shared_ptr<CharacterData>;
  using Names = std::vector<std::string>;

  // By 角色品质: the chance, the sum of the qualities of all six traits (both ends included), the points to share out
  // among attack, defence and spirit.
  static constexpr std::array 角色品质随机概率{0.40f, 0.30f, 0.18f, 0.06f, 0.04f, 0.02f};
  static constexpr std::array<IntVec2, 6> 角色品质具体分数分布区间{
      {{6, 8}, {9, 11}, {12, 17}, {18, 22}, {23, 24}, {30, 30}}};
  static constexpr std::array 属性点数{20, 30, 40, 50, 50};  // 天道 are never rolled

  static const Names defaultSkills;  // one of them is the first skill of everybody

  static Record CreateBodyCharacterData();
  static Record CreateBodyCharacterData(Random& random, BodyType bodyType);  // as good as his traits
  static Record CreateBodyCharacterData(Random& random, BodyType bodyType, const Heredity& heredity, 角色品质 quality,
                                        const Names& personalities, const Names& talents, int camp);
  // A man or a woman with traits that add up to the score.
  static Record CreateOfQuality(Random& random, 角色品质 quality, int score, int camp = 0);
  // None when there is no such special disciple.
  static Record CreateSpecialHumanCharacterData(const std::string& bodyName, int camp);
  static Record DeliverBaby(Random& random, const CharacterData& father, const CharacterData& mother);

  static 角色品质 DrawCategory();
  static 角色品质 RandomQuality(Random& random, int& score);
  static int RandomScore(Random& random, 角色品质 quality);  // within its band
  static 角色品质 QualityOfScore(int score);                 // 普通 outside all bands
  static BodyType ManOrWoman(Random& random);
  static std::string RandomName(Random& random, BodyType bodyType, int& firstNameIndex);
  static void RandomBaseProperties(CharacterData& data, Random& random);
  static void ShareOut(int points, CharacterData& data, Random& random);  // on top of what his parents gave him
  static void SetCommonValues(CharacterData& data);  // the rates and speeds that everybody starts with

  struct Traits {
    Names personalities, talents;
  };
  // So many of each, whose qualities add up to the score. None of `except` comes again.
  static Traits RandomPersonalityAndTalent(Random& random, int totalScore, int personalityCount, int talentCount,
                                           const Traits& except = {});

  // Units: world/work/body_manager_units.cpp
  using Units = BDictionary<int64_t, Ref<Body>>;
  using OnLoaded = Callback<void(Body*, Worker*)>;

  Ref<MainMap> mainMap;
  std::array<Units, 2> activeBody;  // by camp
  float 激活时间 = 0;
  Event<void()> OnChangePlayerCountAction;

  static const Names& defaultWorkAICanWorkBuildNames();
  static Body* manPrefab();
  static Body* womanPrefab();

  // Throws when he has a listed unit already, or no template.
  static Body* CreateBodyFromData(const Record& data, bool addInActiveBodyList);
  // With a worker, on the main map. A failure is logged and leaves nothing behind.
  Body* CreatePlayerBodyFromData(const Record& data, Map* map, OnLoaded OnLoadSaveComponentAfter = {});
  // A new disciple joins. None when he has to wait outside, or while the player is not in the sect.
  static Body* GetPlayerHumanBody(const Record& data, bool saveNow);
  static inline Event<void()> mOnJoin;                        // also of one who waits outside
  static constexpr const char* waitsUntold = "十方堂待告知";  // a saved mark, until the player has heard of him
  static Body* FindPlayerBody(int64_t onlyID);
  static std::string LockedBuildingOf(int64_t onlyID);  // empty: none
  static void WhenLoaded(Body* body, OnLoaded callback);
  void RemoveBody(Body* body);  // its own save stays

  void onWake() override;
  void onFrame() override { 激活时间 += Time::delta(); }
  void onPause() override { FillWaitingSlots(); }
  void onQuit() override { FillWaitingSlots(); }

 private:
  void FillWaitingSlots();
};
