/*
 * Delays and merges writes of save values, and fronts the JSON stores and the preferences. Enqueue
 * keeps at most one waiting entry per key and file and gives the worker a turn for it; Write later
 * takes the entry out and hands it to Saves. Calls that act at once settle the waiting entry
 * first: loading writes it out, while saving now or deleting drops it, so an older value cannot
 * land on top of a newer state.
 */
#include "data/saves/player_data.h"

#include <charconv>
#include <map>

#include "core/per_game.h"
#include "core/time/coroutine_task_worker.h"
#include "engine/base/random.h"
#include "engine/files/files.h"
#include "engine/run/task.h"

namespace {

// A value that waits for its turn to be written. Later calls for the same key put theirs in its place, so the first
// turn already writes the latest.
struct Waiting {
  std::string key, file;
  const ValueType* type;
  std::shared_ptr<void> value;
  Ref<const Entity> owner;  // while it lives, its member counts instead of the value
  const void* member;
};

struct State : Tracked {
  State() {
    // One hook reports whether values still wait; the other runs the worker's outstanding turns so
    // that they are handed over before the batch.
    Files::holdsBack.add(this, [this] { return !waiting.empty(); });
    Files::beforeBatch.add(this, [this] {
      if (taskWorker) taskWorker->RunAllTasks();
    });
  }

  std::vector<Waiting> waiting;
  Ref<CoroutineTaskWorker> taskWorker;
  std::map<PlayerDataType, SaveJsonData> saveDatas;

  auto Find(std::string_view key, std::string_view file) {
    return std::find_if(waiting.begin(), waiting.end(),
                        [&](const Waiting& w) { return w.key == key && w.file == file; });
  }
  void Write(std::string_view key, std::string_view file) {
    auto found = Find(key, file);
    // Normal when the value was written early or dropped: its turn still comes and finds nothing.
    if (found == waiting.end()) return;
    // Taken out before writing, so that the list no longer holds an entry whose value is already
    // on its way.
    Waiting due = std::move(*found);
    waiting.erase(found);
    // Once the owner has ended, member points nowhere, and the copy taken at the call is written.
    Saves::write(due.file, due.key, *due.type, due.owner ? due.member : due.value.get());
  }
};
PerGame<State> state;

}  // namespace

// Key "WorldSystem" with no file, or with just ".es3", gives "WorldSystem.es3"; another file name
// stays as given.
std::string PlayerData::FileOf(std::string_view key, std::string_view file) {
  if ((!file.empty() && file != ".es3") || key.empty()) return std::string(file);
  return std::string(key) + ".es3";
}

void PlayerData::Enqueue(std::string_view key, std::string_view fileName, const ValueType& type,
                         std::shared_ptr<void> value, const Entity* owner, const void* member) {
  const std::string file = FileOf(key, fileName);
  Waiting save{std::string(key), file, &type, std::move(value), owner, member};
  if (auto found = state->Find(key, file); found != state->waiting.end()) {
    *found = std::move(save);
    // The turn queued for the first call serves the new value too.
    return;
  }
  state->waiting.push_back(std::move(save));
  // While quitting, a later turn may never come.
  if (quitting()) return state->Write(key, file);
  if (!state->taskWorker) state->taskWorker = CoroutineTaskWorker::Initialize();
  // The task keeps its own copies, because the views it was given may end before its turn.
  state->taskWorker->EnqueueTask({unowned, [key = std::string(key), file] { state->Write(key, file); }});
}

void PlayerData::WriteWaiting(std::string_view key, std::string_view file) { state->Write(key, FileOf(key, file)); }

void PlayerData::Forget(std::string_view key, std::string_view file) {
  if (auto found = state->Find(key, FileOf(key, file)); found != state->waiting.end()) state->waiting.erase(found);
}

bool PlayerData::ES3KeyExists(std::string_view key, std::string_view file) {
  // Without this, a value still waiting would seem not to exist.
  WriteWaiting(key, file);
  return Saves::has(FileOf(key, file), key);
}

void PlayerData::DeleteKey(std::string_view key, std::string_view file) {
  // A waiting write would otherwise bring the key back after its removal.
  Forget(key, file);
  Saves::remove(FileOf(key, file), key);
}

std::string PlayerData::GetJsonPathName(PlayerDataType type) { return format("{0}.json", type); }

SaveJsonData& PlayerData::LoadJsonPlayerData(PlayerDataType type) {
  // The file is read only on the first request. Map entries do not move, so the reference stays
  // good while other stores are loaded.
  auto [found, fresh] = state->saveDatas.try_emplace(type);
  if (fresh) found->second = SaveJsonDataFileIO::LoadPlayerData(GetJsonPathName(type));
  return found->second;
}

void PlayerData::SaveJsonPlayerData(PlayerDataType type) {
  SaveJsonDataFileIO::SavePlayerData(GetJsonPathName(type), LoadJsonPlayerData(type));
}

void PlayerData::SavePrefsFloat(std::string_view key, float value, bool saveNow) {
  Preferences::setFloat(key, value);
  if (saveNow) Preferences::flush();
}

void PlayerData::SavePrefsInt(std::string_view key, int64_t value, bool saveNow) {
  Preferences::setInt(key, value);
  if (saveNow) Preferences::flush();
}

void PlayerData::SavePrefsString(std::string_view key, std::string_view value, bool saveNow) {
  Preferences::setText(key, value);
  if (saveNow) Preferences::flush();
}

int64_t PlayerData::GetOnlyPrefID() {
  const std::string id = randomId();
  uint64_t halves[2] = {};
  // Reads 32 hex digits as two 64-bit halves and folds them with XOR, as 0x0F and 0xF0 give 0xFF.
  // The result may be negative.
  for (size_t i : {0, 1}) std::from_chars(&id[i * 16], &id[i * 16] + 16, halves[i], 16);
  return static_cast<int64_t>(halves[0] ^ halves[1]);
}
