// For tests: "Main" past the tutorial, loaded and ready, with a master, the restored halls and what the plan asks for.
//
//   GrownSect game({.level = 3, .buildings = {"灵树", {"伙房", 2}}, .disciples = 4, .items = {{"灵石", 5000}}});
//   game.Find<Factory>("灵树")->AddJob(...);
//   game.run(10);                                  // it is a Driver
//   game.Restart();                                // everything was saved
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/testing/driver.h"

class Body;
class Building;
class CharacterData;
class Worker;

struct SectPlan {
  struct Built {
    Built(const char* name, int level = 1) : name(name), level(level) {}
    Built(std::string name, int level = 1) : name(std::move(name)), level(level) {}
    std::string name;
    int level;
  };

  int level = 1;  // of the sect and its guardian stone; the land of that level is open and cleared
  std::vector<Built> buildings;
  int disciples = 0;
  std::vector<std::pair<std::string, int>> items;
  bool traits = true;  // false: disciples have none, so that all their rates are 1
  bool halls = true;   // false: of the starting layout only the gate stands
  IntVec2 screen{1080, 1920};
  bool missions = false;  // true: those of its levels are still open, and the HUD keeps offering the finished ones
  std::string assets{};   // as in DriverOptions
};

class GrownSect : public Driver {
 public:
  explicit GrownSect(const SectPlan& plan = {});

  // Finished and loaded, on the free place nearest to the middle of the view. Throws when the land is full.
  Building* Build(const std::string& name, int level = 1);
  template <class T = Building>
  T* Find(std::string_view name) const {  // the first of that name; none when there is none
    return dynamic_cast<T*>(FindBuilding(name));
  }

  // At the gate; the sect makes room for him. Without a record: the same disciples in every run.
  Body* Recruit(std::shared_ptr<CharacterData> record = nullptr);
  Body* Disciple(int index) const;  // of those who work, in the roster's order
  Worker* WorkerOf(int index) const;

  void Restart();        // quits, starts again, and waits as below
  void Kill();           // the same without goodbye
  void KillOnceSaved();  // a second later, when all that was queued has reached the disk
  void EnterMain();      // from another scene
  void AwaitLoad();      // until "Main" has loaded; the path search is ready then, too

 private:
  Building* FindBuilding(std::string_view name) const;
  void RestoreHalls(const SectPlan& plan);

  bool traits_;
  uint64_t seed_ = 1;
  std::vector<Vec3> places_;
};
