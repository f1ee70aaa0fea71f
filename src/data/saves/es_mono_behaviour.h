// Components that keep themselves: each has a save file of its own, is loaded when it starts, saved about once a
// minute and when the player leaves, and told how long the player was away.
//
//   class TravelSystem : public ESMonoBehaviour<TravelESData> {
//     CLASS(TravelSystem, ESMonoBehaviour<TravelESData>)
//     std::string TypeStr() const override { return "TravelSystem"; }
//     std::string OnlyIDStr() const override { return "Travel"; }
//     ...
//   };
//
// Handlers that a derived class overrides call this one's as well.
#pragma once

#include <memory>
#include <string>

#include "core/kro_behaviour.h"

// What every record knows of itself. Records are classes with names, so that each is loaded as what it was.
class ESSaveComponent : public Reflectable {
  CLASS(ESSaveComponent, Reflectable)
 public:
  static constexpr int unknownZone = -1'000'000;

  int64_t lastSaveTicks = 0;    // the game's clock
  int zoneAhead = unknownZone;  // seconds that it was ahead of universal time; older saves do not know
};

// The files of such components, by their type and identity.
class ESMonoSaveManager {
 public:
  using Record = std::shared_ptr<ESSaveComponent>;

  static void SaveData(std::string_view typeStr, std::string_view onlyID, const Record& record);
  static Record LoadData(std::string_view typeStr, std::string_view onlyID);  // none when absent or unreadable
  static bool KeyExists(std::string_view typeStr, std::string_view onlyID);
  static void DestroyData(std::string_view typeStr, std::string_view onlyID);
  // Copies a record that turned out to be unusable aside.
  static void SetAside(std::string_view typeStr, std::string_view onlyID);

  // All save themselves now, as when the player leaves "Main".
  static void Save() { OnSave(); }
  static void SaveSelf() { Save(); }
  static inline Event<void()> OnSave;
};

// All of it that does not depend on the kind of record.
class SavedBehaviour : public KroBehaviour {
  CLASS(SavedBehaviour, KroBehaviour)
 public:
  // All three are off for figures that exist for one fight only: set them before the component starts.
  bool AutoSave = true;
  bool loadOnStart = true;
  bool activeSave = true;
  float autoSaveInterval = 60;  // seconds of game time

  Event<void(float)> OnSaveBefore;  // with the seconds since the last save
  Event<void()> OnLoadSaveComponentAfter;
  bool isLoadSaveComponentEnd() const { return loaded_; }
  static Date LocalTime();  // the game's clock

  virtual std::string TypeStr() const = 0;
  virtual std::string OnlyIDStr() const = 0;  // "-1": nothing of its own to delete

  virtual void LoadOnStart();
  virtual void Save();
  // Gathers the time for those who count it, without writing.
  void RunSaveBeforeButNotSave();
  // Hides the object at once and destroys it a second later.
  virtual void DestroySelf(bool destroyMySaveComponent);

  void onStart() override;
  void onFrame() override;
  void onPause() override;
  void onResume() override;
  void onQuit() override;

 protected:
  using Record = ESMonoSaveManager::Record;
  virtual bool LoadRecord(const Record& record) = 0;
  virtual void SaveRecord(ESSaveComponent& record) = 0;
  virtual Record CreateRecord() = 0;

  // The player was away for so many seconds, never less than 0. True when that changed something.
  virtual bool ApplyOfflineEarnings(double offlineSeconds) = 0;

  Record record_;

 private:
  bool TryLoad();
  void CalculateOfflineEarnings(Date lastSaveTime);
  void SaveOutOfTurn();

  float autoSaveTimer = 0, randomU = 0;
  double pauseStartTime = 0;
  bool loaded_ = false, discarded_ = false;
};

template <class T>
class ESMonoBehaviour : public SavedBehaviour {
 public:
  T* saveComponent() const { return static_cast<T*>(record_.get()); }

 protected:
  // Applies a record to the live component; false when it cannot be used.
  virtual bool Load(T& record) = 0;
  // Copies the live state into the record.
  virtual void Store(T& record) = 0;
  virtual std::shared_ptr<T> FirstCreate() = 0;

 private:
  bool LoadRecord(const Record& record) final {
    return record->classInfo().is(T::staticClass()) && Load(static_cast<T&>(*record));
  }
  void SaveRecord(ESSaveComponent& record) final { Store(static_cast<T&>(record)); }
  Record CreateRecord() final { return FirstCreate(); }
};
