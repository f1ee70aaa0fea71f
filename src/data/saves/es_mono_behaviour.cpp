/*
 * Runs the life of a component with a save file of its own: load or create the record, credit the
 * time away, then save at intervals, on pause, on quit and on request. Loading must come first,
 * since saves out of turn wait for loaded_. Each save stamps the record with the game's clock and
 * its zone, and the next start measures the time away from that stamp. Once the file has been
 * deleted, discarded_ stops further saves.
 */
#include "data/saves/es_mono_behaviour.h"

#include "core/text_utils.h"
#include "core/time/network_time.h"
#include "core/time/update_ex.h"
#include "data/saves/player_data.h"
#include "engine/base/random.h"

REFLECT(ESSaveComponent) { SAVED(lastSaveTicks, zoneAhead); }
REFLECT(SavedBehaviour) {}

// With dice of its own: when a record is saved must not change how a fight goes.
static float Jitter(float min, float max) {
  static Random dice(1);
  return min + (max - min) * static_cast<float>(dice.nextDouble());
}

static std::string KeyOf(std::string_view typeStr, std::string_view onlyID) {
  // Type "TravelSystem" and identity "Travel" give "ESMonoSaveManager_TravelSystem_Travel". Two
  // components with the same pair would share one file.
  return format("ESMonoSaveManager_{0}_{1}", typeStr, onlyID);
}

void ESMonoSaveManager::SaveData(std::string_view typeStr, std::string_view onlyID, const Record& record) {
  PlayerData::ES3Save(KeyOf(typeStr, onlyID), record);
}

ESMonoSaveManager::Record ESMonoSaveManager::LoadData(std::string_view typeStr, std::string_view onlyID) {
  return PlayerData::ES3Load<Record>(KeyOf(typeStr, onlyID), Record());
}

bool ESMonoSaveManager::KeyExists(std::string_view typeStr, std::string_view onlyID) {
  return PlayerData::ES3KeyExists(KeyOf(typeStr, onlyID));
}

void ESMonoSaveManager::DestroyData(std::string_view typeStr, std::string_view onlyID) {
  Saves::removeFile(KeyOf(typeStr, onlyID) + ".es3");
}

void ESMonoSaveManager::SetAside(std::string_view typeStr, std::string_view onlyID) {
  const std::string key = KeyOf(typeStr, onlyID);
  Saves::setAside(key + ".es3", key);
}

// On today's clock: a flight moves that, but is no longer for it.
static Date LastSave(const ESSaveComponent& record) {
  const Date then{record.lastSaveTicks, Date::Kind::Local};
  // Example: saved 28800 seconds ahead of universal time and loaded at 32400, the stamp moves 3600
  // seconds forward, so the change of zone does not count as time away.
  return record.zoneAhead == record.unknownZone ? then : then.plusSeconds(NetworkTime::ZoneAhead() - record.zoneAhead);
}

Date SavedBehaviour::LocalTime() { return NetworkTime::GetDateTime(); }

void SavedBehaviour::onStart() {
  randomU = Jitter(-5, 5);
  ESMonoSaveManager::OnSave.add(this, [this] { SaveOutOfTurn(); });
  if (loadOnStart && activeSave) LoadOnStart();
}

bool SavedBehaviour::TryLoad() {
  try {
    // An unreadable record, one that Load refuses and one that throws all end as false, so
    // LoadOnStart has one way to recover.
    return record_ && LoadRecord(record_);
  } catch (...) {
    logException(object().name);
    return false;
  }
}

void SavedBehaviour::LoadOnStart() {
  const bool known = ESMonoSaveManager::KeyExists(TypeStr(), OnlyIDStr());
  record_ = known ? ESMonoSaveManager::LoadData(TypeStr(), OnlyIDStr()) : CreateRecord();
  if (!known) Save();
  if (!TryLoad()) {
    logError("数据Load错误, 重新初始化数据：{0}", object().name);
    // The old file is set aside before the save below writes a fresh record under the same key.
    ESMonoSaveManager::SetAside(TypeStr(), OnlyIDStr());
    record_ = CreateRecord();
    LoadRecord(record_);
    // This also stamps the new record with the present time; its initial 0 would otherwise count
    // as an enormous time away.
    Save();
  }
  OnLoadSaveComponentAfter();
  CalculateOfflineEarnings(LastSave(*record_));
  loaded_ = true;
}

void SavedBehaviour::CalculateOfflineEarnings(Date lastSaveTime) {
  // A clock that was set back is no time away.
  const double away = std::max(NetworkTime::GetDateTime() - lastSaveTime, 0.0);
  if (!ApplyOfflineEarnings(away)) return;
  logDebug("{0} 离线挂机时间： {1}", object().name, TextUtils::ToStringFormatSeconds(away));
  Save();
}

void SavedBehaviour::Save() {
  if (!activeSave || !record_ || discarded_) return;
  record_->lastSaveTicks = NetworkTime::GetDateTime().ticks;
  record_->zoneAhead = toInt(NetworkTime::ZoneAhead());
  SaveRecord(*record_);
  autoSaveTimer = 0;
  ESMonoSaveManager::SaveData(TypeStr(), OnlyIDStr(), record_);
}

void SavedBehaviour::onFrame() {
  if (!AutoSave) return;
  autoSaveTimer += Time::delta();
  // With an interval of 60 the first save comes after 55 to 65 seconds and later ones after 60 to
  // 65. The random part spreads the writes of components that started together.
  if (autoSaveTimer < autoSaveInterval + randomU) return;
  randomU = autoSaveInterval > 1 ? Jitter(0, 5) : 0;
  RunSaveBeforeButNotSave();
  if (autoSaveInterval + randomU < 10) logWarning("存档时间间隔过短 {0}", autoSaveInterval + randomU);
  Save();
}

// The timer is set to 0 as its value is handed out, so the same seconds are not reported twice.
void SavedBehaviour::RunSaveBeforeButNotSave() { OnSaveBefore(std::exchange(autoSaveTimer, 0.0f)); }

// The time away is replayed from the last save, but not what the player did after it.
void SavedBehaviour::SaveOutOfTurn() {
  // Until loading has finished, the live state is not yet that of the file, and saving it would
  // overwrite the player's progress.
  if (!loaded_ || !activeSave || discarded_) return;
  RunSaveBeforeButNotSave();
  Save();
}

void SavedBehaviour::onQuit() { SaveOutOfTurn(); }

void SavedBehaviour::onPause() {
  pauseStartTime = Time::real();
  SaveOutOfTurn();
}

void SavedBehaviour::onResume() {
  const double away = Time::real() - pauseStartTime;
  // When nothing was earned there is no need to write again, because onPause has already saved.
  if (!loaded_ || discarded_ || !ApplyOfflineEarnings(away)) return;
  logDebug("切换回来时间 {0}： {1}", object().name, static_cast<float>(away));
  // In one batch with what it has earned.
  UpdateEx::NextFrameRun(
      this, [this] { SaveOutOfTurn(); }, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Unscaled,
      UpdateEx::InstanceType::DontDestroy);
}

void SavedBehaviour::DestroySelf(bool destroyMySaveComponent) {
  if (destroyMySaveComponent && AutoSave && OnlyIDStr() != "-1") {
    ESMonoSaveManager::DestroyData(TypeStr(), OnlyIDStr());
    // The object lives on for another second; without this mark a save in that time would bring
    // the deleted file back.
    discarded_ = true;
  }
  object().setActive(false);
  UpdateEx::DelayRun(&object(), 1, [object = &object()] { object->destroy(); });
}
