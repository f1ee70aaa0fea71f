/*
 * Exercises the save layer from the write queue up to components that save themselves.
 * ES3SaveAsync writes a record when the queue is idle and holds the ones that follow; ES3Load
 * already sees a waiting record while StoredLevel reads the file, so the two differ for what is
 * still queued. Stall is the sample component: it loads in its first frame, stores itself at
 * intervals, when the player leaves and when the game ends, and is told how many seconds it
 * missed. Restarts and crashes of the driver show what was really kept.
 */
#include <filesystem>

#include "core/collections/b_dictionary.h"
#include "core/time/network_time.h"
#include "core/time/update_ex.h"
#include "data/saves/es_mono_behaviour.h"
#include "data/saves/player_data.h"
#include "data/saves/pref_value.h"
#include "data/saves/spare_records.h"
#include "devtools/testing/shortcuts.h"
#include "engine/base/device_clock.h"
#include "engine/files/files.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"

namespace {

struct Progress {
  int level = 0;
  RECORD(Progress, level)
};

// The fallback of -1 tells a record that is not stored from one stored with the default level 0.
int StoredLevel(std::string_view key) { return Saves::read(std::string(key) + ".es3", key, Progress{-1}).level; }

TEST(PlayerData, WritesQueuedRecordsOneByOne) {
  Driver game;
  for (int i = 1; i <= 3; ++i) PlayerData::ES3SaveAsync("A", Progress{i});
  PlayerData::ES3SaveAsync("B", Progress{7});
  // The first record goes out at once, and within 0.12 s the other two of A follow; B stands
  // behind them.
  EXPECT_EQ(StoredLevel("A"), 1);
  game.run(0.12, 0.02);
  EXPECT_EQ(StoredLevel("A"), 3);
  EXPECT_EQ(StoredLevel("B"), -1);
  EXPECT_EQ(PlayerData::ES3Load("B", Progress{}).level, 7) << "what waits is already true";
}

TEST(PlayerData, AQueuedRecordIsWrittenAsItIsThen) {
  struct System : Tracked {
    Progress record{1};
  };
  Driver game;
  // With the game's time stopped the queue must still run, so it may not count scaled seconds.
  Time::setScale(0);
  System living;
  auto ending = std::make_unique<System>();
  // Takes the idle queue's first write, so that the two records after it have to wait.
  PlayerData::ES3SaveAsync("busy", Progress{});
  // The owner goes along so that the record can be read at the moment of writing, 2 and not 1.
  // When the owner dies first, as ending does, its 1 is still written.
  PlayerData::ES3SaveAsync(&living, "A", living.record);
  PlayerData::ES3SaveAsync(ending.get(), "B", ending->record);
  living.record.level = 2;
  ending.reset();
  game.run(0.3);
  EXPECT_EQ(StoredLevel("A"), 2);
  EXPECT_EQ(StoredLevel("B"), 1);
}

TEST(PlayerData, AWriteAtOnceOvertakesWhatWaits) {
  Driver game;
  PlayerData::ES3SaveAsync("busy", Progress{});
  PlayerData::ES3SaveAsync("A", Progress{1});
  // The 1 that waits must not be written over this 2 later; deleting B likewise has to take its
  // waiting record out of the queue.
  PlayerData::ES3Save("A", Progress{2});
  PlayerData::ES3SaveAsync("B", Progress{1});
  PlayerData::DeleteKey("B");
  game.run(1);
  EXPECT_EQ(StoredLevel("A"), 2);
  EXPECT_FALSE(PlayerData::ES3KeyExists("B"));
}

TEST(PlayerData, NothingThatWaitsIsLost) {
  Driver game;
  for (const char* key : {"A", "B", "C"}) PlayerData::ES3SaveAsync(key, Progress{1});
  game.away(1);
  EXPECT_EQ(StoredLevel("C"), 1);
  for (const char* key : {"A", "B", "C"}) PlayerData::ES3SaveAsync(key, Progress{2});
  game.restart();
  EXPECT_EQ(StoredLevel("C"), 2);
}

TEST(PlayerData, KeysNeverLeadOutOfTheFolder) {
  Driver game;
  for (const char* key : {"", "../A", "a/b"}) {
    game.expectError(format("\"{0}", key));
    PlayerData::ES3Save(key, Progress{1});
    EXPECT_FALSE(PlayerData::ES3KeyExists(key)) << key;
  }
}

TEST(PlayerData, OneBadEntryCostsNoOther) {
  Driver game;
  // The second value is no record. Its key stays with a null pointer, so the map keeps three
  // entries and the other two keep their levels.
  Files::write("Roster.es3", R"({"Roster":{"keys":[1,2,3],"values":[{"level":5},"?",{"level":7}]}})");
  using Roster = BDictionary<int64_t, std::shared_ptr<Progress>>;
  game.expectError("only partly readable");
  const Roster roster = PlayerData::ES3Load("Roster", Roster());
  ASSERT_EQ(roster.Count(), 3);
  EXPECT_EQ(roster[1]->level, 5);
  EXPECT_FALSE(roster[2]);
  EXPECT_EQ(roster[3]->level, 7);
}

TEST(PlayerData, KeepsSideFilesAndPreferences) {
  Driver game;
  SaveJsonData& process = PlayerData::LoadJsonPlayerData(PlayerDataType::gameProcess);
  EXPECT_EQ(process.GetIntValue("主线教程"), 0);
  process.SetIntValue("主线教程", 12);
  process.Value("人名") = "鸽老";
  // Text that is no number reads as 0.
  EXPECT_EQ(process.GetIntValue("人名"), 0);
  PlayerData::SaveJsonPlayerData(PlayerDataType::gameProcess);
  EXPECT_EQ(Files::read("gameProcess.json"), R"({"dataKey":["主线教程","人名"],"dataValue":["12","鸽老"]})");

  PlayerData::SavePrefsInt("two", 2);
  EXPECT_FALSE(PlayerData::GetPrefabsBool("two"));
  PrefabsInt difficulty("小秘境难度UI保存");
  int told = 0;
  difficulty.onValueChange.add(unowned, [&](int now) { told = now; });
  difficulty.ChangeValue(4);
  EXPECT_EQ(told, 4);

  game.restart();
  EXPECT_EQ(PlayerData::LoadJsonPlayerData(PlayerDataType::gameProcess).GetIntValue("主线教程"), 12);
  EXPECT_EQ(PrefabsInt("小秘境难度UI保存").value, 4);
  EXPECT_EQ(PrefabsFloat("SoundVolumeKey").value, 1);
}

TEST(PlayerData, GivesIdentitiesThatDiffer) { EXPECT_NE(PlayerData::GetOnlyPrefID(), PlayerData::GetOnlyPrefID()); }

// A shop that keeps itself.
class StallRecord : public ESSaveComponent {
  CLASS(StallRecord, ESSaveComponent)
 public:
  int coins = 0;
};
REFLECT(StallRecord) { SAVED(coins); }

class Stall : public ESMonoBehaviour<StallRecord> {
  CLASS(Stall, ESMonoBehaviour<StallRecord>)
 public:
  int coins = 10;
  double away = -1;
  std::string TypeStr() const override { return "Stall"; }
  std::string OnlyIDStr() const override { return "42"; }

 protected:
  bool Load(StallRecord& record) override { return coins = record.coins, coins >= 0; }
  void Store(StallRecord& record) override { record.coins = coins; }
  // A first record has 0 coins, which replaces the 10 the component starts with.
  std::shared_ptr<StallRecord> FirstCreate() override { return std::make_shared<StallRecord>(); }
  bool ApplyOfflineEarnings(double seconds) override { return away = seconds, false; }
};
REFLECT(Stall) {}

// Made up of TypeStr and OnlyIDStr, so it changes with either.
constexpr const char* stallKey = "ESMonoSaveManager_Stall_42";

// The frame lets the component start and load before the caller looks at it.
Stall* Open(Driver& game) {
  Stall* stall = Object::create("stall")->add<Stall>();
  game.frame();
  return stall;
}

TEST(ESMonoBehaviour, SavesItselfAndLearnsHowLongThePlayerWasAway) {
  Driver game;
  Stall* stall = Open(game);
  EXPECT_TRUE(PlayerData::ES3KeyExists(stallKey));
  EXPECT_LT(stall->away, 1);
  stall->coins = 33;
  // In steps of one second, 33 is not stored after 50 and is stored after 66, so an autosave falls
  // in between.
  game.run(50, 1);
  EXPECT_NE(std::static_pointer_cast<StallRecord>(ESMonoSaveManager::LoadData("Stall", "42"))->coins, 33);
  game.run(16, 1);
  EXPECT_EQ(std::static_pointer_cast<StallRecord>(ESMonoSaveManager::LoadData("Stall", "42"))->coins, 33);
  game.away(120);
  EXPECT_NEAR(stall->away, 120, 1);

  game.restart();
  NetworkTime::AddHour(2);
  stall = Open(game);
  EXPECT_EQ(stall->coins, 33);
  EXPECT_NEAR(stall->away, 7200 - 120, 100) << "saved at the end, after the two minutes above";

  game.restart();
  NetworkTime::AddHour(-5);
  EXPECT_EQ(Open(game)->away, 0) << "a clock set back is no time away";
}

Routine Sleep() {
  co_await nextFrame();
  advanceDeviceClock(8 * 3600);
  // The frame after the jump lets the game notice it before quitting.
  co_await nextFrame();
  App::quit();
}

TEST(ESMonoBehaviour, ANightOfASleepingMachineIsTimeAway) {
  Driver game;
  setDeviceClock(Date::of(2025, 3, 1));
  SetClock(Date::of(2025, 3, 1));
  Stall* stall = Open(game);
  runRoutine(nullptr, Sleep());
  App::loop();
  EXPECT_NEAR(stall->away, 8 * 3600, 10);
  EXPECT_NEAR(NetworkTime::GetDateTime() - Date::of(2025, 3, 1), 8 * 3600, 10) << "counted once";
}

TEST(ESMonoBehaviour, SavesWhenThePlayerLeaves) {
  Driver game;
  Open(game)->coins = 1;
  game.away(1);
  game.crashAndRestart();
  Stall* stall = Open(game);
  EXPECT_EQ(std::exchange(stall->coins, 2), 1);
  game.restart();
  EXPECT_EQ(Open(game)->coins, 2);
}

TEST(ESMonoBehaviour, KeepsAnUnusableRecordAside) {
  Driver game;
  Open(game)->coins = -1;
  // Long enough for the autosave to store the -1 that Load refuses.
  game.run(66, 1);
  game.restart();
  game.expectError("数据Load错误");
  EXPECT_EQ(Open(game)->coins, 0);
  Files::flush();
  EXPECT_FALSE(std::filesystem::is_empty(game.dataFolder() + "aside"));
}

TEST(ESMonoBehaviour, TakesItsFileWithItWhenItEnds) {
  Driver game;
  Stall* stall = Open(game);
  Ref<Object> object = &stall->object();
  stall->DestroySelf(true);
  EXPECT_FALSE(object->active());
  // A component on its way out may not write again, neither when asked nor when the player leaves,
  // or the deleted file would come back.
  stall->Save();
  game.away(1);
  EXPECT_FALSE(PlayerData::ES3KeyExists(stallKey));
  game.run(1.1, 0.1);
  EXPECT_FALSE(object);

  Stall* actor = Object::create("actor")->add<Stall>();
  // Set before the first frame, since the component loads when it starts; the 70 s then run past
  // the autosave without a file.
  actor->AutoSave = actor->loadOnStart = actor->activeSave = false;
  game.run(70, 1);
  EXPECT_FALSE(PlayerData::ES3KeyExists(stallKey));
}

TEST(PlayerData, TheBareEndingMeansTheFileOfTheKey) {
  Driver game;
  PlayerData::ES3Save("Tower", 4, ".es3");
  EXPECT_EQ(PlayerData::ES3Load("Tower", 0, "Tower.es3"), 4);

  BaseSaveData<std::string, int> counts("Herbs");
  counts.datas.Set("灵草", 2);
  counts.Save();
  // The record lies under its name in a file of that name plus _SaveData.es3, and a new object
  // reads it when it is built.
  EXPECT_TRUE(PlayerData::ES3KeyExists("Herbs", "Herbs_SaveData.es3"));
  EXPECT_EQ((BaseSaveData<std::string, int>("Herbs").datas["灵草"]), 2);
}

TEST(SaveJsonData, SavesThroughItsOwner) {
  SaveJsonData store;
  int saves = 0;
  auto save = [&] { ++saves; };
  store.SetIntValue("count", 3, save);
  // 3 - 5 would be -2, but the value stops at 0.
  store.AddIntValue("count", -5, save);
  store.SetStringValue("name", "abc", save);
  // The entry holds text, so adding to it and setting an int or a bool are turned down without a
  // save.
  store.AddIntValue("name", 1, save);
  store.SetIntValue("name", 1, save);
  store.SetBoolValue("name", true, save);
  // Asking for a missing flag stores the default, hence the True below, but saves nothing: the
  // three saves come from the first three calls.
  EXPECT_TRUE(store.GetBoolValue("seen", true));
  EXPECT_EQ(store.dataValue, (std::vector<std::string>{"0", "abc", "True"}));
  EXPECT_EQ(saves, 3);
  for (bool seen : {false, true}) {
    store.SetBoolValue("seen", seen, save);
    EXPECT_EQ(store.GetBoolValue("seen", !seen), seen);
  }
}

}  // namespace
