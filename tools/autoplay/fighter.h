// The finger that goes to war: an errand for each mode, which does nothing while that mode is shut. He sends his five
// strongest, fights at double speed, and keeps a record. The campaign is in campaign.cpp, the rest in challenges.cpp.
#pragma once

#include <map>

#include "finger.h"

class Cost;
struct LevelPlace;
enum class QuestType : int;
enum class 难度 : int;

ENUM(Mode, 下山历练, 困难历练, 年兽, 功法特训, 仙门大会, 修行之塔, 秘境)

class Fighter : public Finger {
 public:
  using Finger::Finger;

  std::string FightRecord() const;  // a line for each mode

 protected:
  virtual bool Affords(const Cost& cost) = 0;

  void Campaign();
  void Training();
  void Convention();
  void Tower();
  void Realm();
  void YearBeast();
  bool IsUnfought(Mode mode) const;  // though it is open
  void CheckModes() const;           // throws when one is

  static bool IsOpen(Mode mode);
  bool OpenDoor(QuestType door);
  bool EnterConvention();  // up to its lobby
  bool EnterFestival();    // up to the year beast's page

  bool hurried = false;   // one fight in each mode, unless a mission asks for more
  bool forfeits = false;  // each fight, as soon as he can

 private:
  enum class Outcome { Missed, Lost, Won };
  struct Record {
    int won = 0, lost = 0, swept = 0;
    double seconds = 0;
    std::string lastWon;
  };

  int Rounds(int atLeisure) const { return hurried ? 1 : atLeisure; }
  bool FormTeam();
  bool SetOut();
  Outcome Fight(Mode mode, const std::string& what);  // up to its result
  bool Sweep(Mode mode);                              // from the team's page to the result

  bool TravelTo(难度 difficulty, int world);
  bool OpenLevel(难度 difficulty, LevelPlace place);  // up to the team's page
  Outcome FightLevel(难度 difficulty, LevelPlace place);
  void Advance(难度 difficulty);
  void SpendStamina();
  void OpenStarChests();

  Outcome Train(int belowHighest);
  Outcome Duel();
  Outcome Climb();
  bool SetDifficulty(const Text& label, std::string_view realm, int difficulty);
  void ChooseInRealm();
  void ClaimBeastTasks();

  std::map<Mode, Record> records_;
};
