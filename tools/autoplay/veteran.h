// The player who stays: two sittings a day, each a programme of errands that begin and end on the bare map. He reads the
// records to make up his mind, but acts by taps alone. An errand that is interrupted comes round again.
#pragma once

#include <map>
#include <memory>

#include "data/cost.h"
#include "engine/base/random.h"
#include "finger.h"

class AbandonedBuilding;
class CharacterData;
class Factory;
class FactoryOutputSO;
class LevelledBuilding;
enum class QuestType : int;

struct Wishes {
  int level = 10;
  uint64_t seed = 1;
  std::string keep, pictures, log;
  bool kills = false;
  bool gifts = false;  // whatever he lacks for a purchase is given to him
};

class Veteran : public Finger {
 public:
  using Say = std::function<void(const std::string& line)>;

  Veteran(Driver& game, Wishes wishes, Say say);
  static void SetClockFor(const Wishes& wishes);  // before the game starts

  void Play();  // to the level that was wished; throws a Failure
  std::string Summary() const;

 private:
  using Errand = void (Veteran::*)();
  using Disciple = std::shared_ptr<CharacterData>;

  // Days and sittings (veteran.cpp)
  void Watch() override;
  void TakePicture();
  void Tutorial();
  void Sitting(bool morning);
  void Do(std::initializer_list<Errand> errands);
  void Linger();
  void Away(double seconds);
  void Restart(bool killed);
  void CheckProgress();
  void CheckModes();
  int Day() const;

  // The estate (estate.cpp)
  void Collect();
  void RaiseStone();
  void Build();
  void Clear();
  void Upgrade();
  void Produce();
  void Staff();
  void PostSentries();
  void Trade();
  void SendSquads();
  void Research();
  void MakeRoomInBag();
  void SeeWorkBegin();
  bool Affords(const Cost& cost);
  bool Spares(const Cost& cost);  // beside what the stone needs, and within his allowance
  const FactoryOutputSO* BestRecipe(const Factory& factory);
  bool BeginSite(AbandonedBuilding& site);
  void LevelUp(LevelledBuilding& building);

  // Disciples, draws and claims (people.cpp)
  static std::vector<Disciple> Favourites();
  void Raise();
  void Teach();
  void Draw();
  void ClaimLogins();
  void ClaimPass();
  void ClaimLetters();
  void ClaimProsperity();
  void ClaimAround();
  void SendShip();
  bool Pick(const Disciple& disciple);
  bool OpenPage(const Disciple& disciple, int tab);
  void DrawWith(std::string_view token);

  // The modes (modes.cpp)
  void Campaign();
  void Training();
  void Convention();
  void Tower();
  void Realm();
  void YearBeast();
  bool OpenDoor(QuestType door);
  bool FightLevel(int world, int level, bool& won);
  bool SetOut();
  bool Fight(const std::string& mode);  // up to its result; true for a victory
  void ChooseInRealm();

  Wishes wishes_;
  Say say_;
  Random chance_;
  double played_ = 0, watchedAt_ = 0, killAt_ = 0;  // seconds
  int level_ = 0, stones_ = 0;                      // as he saw them last
  int allowance_ = 0;                               // 灵石 for what is no must
  int achievements_ = 0;
  double way_ = 0;
  std::set<std::string> pictured_;
  std::map<std::string, int> done_;
  struct Record {
    int won = 0, lost = 0;
  };
  std::map<std::string, Record> fights_;
};
