/*
 * Holds the player's disciples in four lists keyed by id, together with their save. Records pass
 * through Prepare on their way in, whether from Load, AddCharacterData or ChangeCharacterData.
 * Save only marks the roster and asks for a batch; the handler set up in onWake then writes it,
 * except on quitting, when it is written at once. Lookups go through esData, which throws until
 * the roster is loaded. Records of the worker list become units through BodyManager.
 */
#include "disciples/body_manager_es.h"

#include <stdexcept>

#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "disciples/wounds.h"
#include "engine/files/files.h"
#include "engine/run/task.h"
#include "world/map/main_map.h"
#include "world/player.h"

REFLECT(BodyManagerESData) { SAVED(workerList, relaxList, travelList, outsideList, MaxBodyCount); }
REFLECT(BodyManagerES) { EXECUTION_ORDER(-49); }

std::vector<BodyManagerESData::List*> BodyManagerESData::Lists(bool andOutside) {
  // The order must match BodyList, because Named and ListOf turn one into the other by position,
  // and outsideList must stay last for pop_back to take it off.
  std::vector<List*> lists{&workerList, &relaxList, &travelList, &outsideList};
  if (!andOutside) lists.pop_back();
  return lists;
}

// None for a value that names no list.
static BodyManagerESData::List* Named(BodyManagerESData& roster, BodyList list) {
  const auto lists = roster.Lists();
  return static_cast<size_t>(list) < lists.size() ? lists[static_cast<size_t>(list)] : nullptr;
}

// Only lasting offsets are saved: values, growth and bonuses come back with this. His traits give what they give today.
static void Prepare(CharacterData& disciple) {
  disciple.Init();
  disciple.Calculation();
  KeepWounds(disciple, [&] {
    disciple.ReloadTalentAndPersonalityOffset();
    disciple.RefreshAwakening();  // in old saves a washing left it behind
    disciple.RefreshBonuses();
  });
}

static constexpr std::string_view drumKey = "DrumCountPrefsInt";
int BodyManagerES::DrumClickData::count() const { return PlayerData::GetPrefsInt(drumKey); }
void BodyManagerES::DrumClickData::SetCount(int value) { PlayerData::SavePrefsInt(drumKey, value, true); }

void BodyManagerES::LoadAnew() {
  // The direct write and not the Save below, which would only ask for a batch and let the load
  // read old data.
  ESMonoBehaviour::Save();
  LoadOnStart();
}

void BodyManagerES::Save() {
  if (quitting()) return ESMonoBehaviour::Save();  // the last batch leaves when it has gone
  changed_ = true;
  Files::askForBatch();
}

void BodyManagerES::onWake() {
  loadOnStart = false;  // the main scene says when
  ESMonoSaveManager::OnSave.add(this, [this] {
    const bool replayed = Player::singleton() && Player::singleton()->isPlayerStartEnd();
    if (replayed && drumClickData.count() > 0) drumClickData.SetCount(0);
  });
  Files::beforeBatch.add(this, [this] {
    // The flag is cleared before writing, so a Save that comes in meanwhile counts for the next
    // batch. A batch without changes writes nothing.
    if (std::exchange(changed_, false)) ESMonoBehaviour::Save();
  });
}

BodyManagerESData& BodyManagerES::esData() const {
  if (!saveComponent()) throw std::logic_error("the roster is not loaded yet");
  return *saveComponent();
}

bool BodyManagerES::Load(BodyManagerESData& record) {
  for (auto* list : record.Lists()) {
    for (int64_t onlyID : list->Keys()) {
      // An id without a record is dropped, so that later code can use the records unchecked.
      if (const Record& disciple = (*list)[onlyID]) {
        disciple->stage.KeepInBounds();
        disciple->camp = 0;  // his unit is looked for on the player's side
        Prepare(*disciple);
      } else {
        list->Remove(onlyID);
      }
    }
  }
  return true;
}

void BodyManagerES::AddCharacterData(const Record& characterData, BodyList list, bool saveNow) {
  logDebug("获得弟子： {0}", characterData->BodyName);
  Prepare(*characterData);
  // Only this list is touched: to move him, RemoveCharacterData must take him out of the old one,
  // or he stands in both. A value that names no list leaves him prepared but unlisted.
  if (auto* named = Named(esData(), list)) named->Set(characterData->OnlyID, characterData);
  if (saveNow) Save();
}

void BodyManagerES::RemoveCharacterData(const CharacterData& characterData, BodyList list, bool saveNow) {
  if (auto* named = Named(esData(), list)) named->Remove(characterData.OnlyID);
  if (saveNow) Save();
}

void BodyManagerES::ChangeCharacterData(int64_t onlyID, const Record& characterData, bool saveNow) {
  if (onlyID == -1) return;
  // The new record takes over the id, so that key and OnlyID agree, and below it takes the old
  // one's place in the list that holds it.
  characterData->OnlyID = onlyID;
  for (auto* list : esData().Lists()) {
    if (Record* old = list->Find(onlyID)) {
      Prepare(*characterData);
      *old = characterData;
      break;
    }
  }
  if (saveNow) Save();
}

std::vector<BodyManagerES::Record> BodyManagerES::AllCharacterData(bool andOutside) const {
  std::vector<Record> all;
  for (const auto* list : esData().Lists(andOutside))
    all.insert(all.end(), list->ValueList().begin(), list->ValueList().end());
  return all;
}

std::vector<BodyManagerES::Record> BodyManagerES::GetOutsideCharacterData() const {
  return esData().outsideList.Values();
}

BodyManagerES::Record BodyManagerES::GetCharacterData(int64_t onlyID, bool andOutside) const {
  for (auto* list : esData().Lists(andOutside))
    if (Record* found = list->Find(onlyID)) return *found;
  return nullptr;
}

bool BodyManagerES::IsFullBodyCount() const {
  int count = 0;
  // Those outside take no place: with a MaxBodyCount of 10, lists of 6, 3 and 1 are full however
  // many wait.
  for (const auto* list : esData().Lists(false)) count += list->Count();
  return count >= esData().MaxBodyCount;
}

std::optional<BodyList> BodyManagerES::ListOf(int64_t onlyID) const {
  const auto lists = esData().Lists();
  for (size_t i = 0; i < lists.size(); ++i)
    if (lists[i]->ContainsKey(onlyID)) return static_cast<BodyList>(i);
  return {};
}

std::vector<BodyManagerES::Record> BodyManagerES::NoLockWorkCharacters(std::vector<Record> old) {
  if (!BodyManager::singleton()) return {};
  std::erase_if(old, [](const Record& record) { return !BodyManager::LockedBuildingOf(record->OnlyID).empty(); });
  return old;
}

Routine BodyManagerES::InstanceWorkerBodies() {
  // A copy of the ids, since the list can change while the routine waits between frames; one who
  // has left by then is only logged.
  const std::vector<int64_t> ids = esData().workerList.KeyList();
  for (int64_t onlyID : ids) {
    guarded("a disciple", [&] { TryInstanceOrFindWorkerBody(onlyID, {}); });
    co_await endOfFrame();
  }
  co_await nextFrame();
}

bool BodyManagerES::TryInstanceOrFindWorkerBody(int64_t onlyID,
                                                Callback<void(Body*, Worker*)> OnLoadSaveComponentAfter) {
  if (onlyID == -1) return false;
  // If he has a unit already, the callback is handed to that one and no second is made.
  if (Body* body = BodyManager::FindPlayerBody(onlyID)) {
    BodyManager::WhenLoaded(body, std::move(OnLoadSaveComponentAfter));
    return true;
  }
  // Only the worker list is searched, so one without a unit who relaxes, travels or waits outside
  // gets false.
  const Record* record = esData().workerList.Find(onlyID);
  if (!record) {
    logWarning("{0}已不存在", onlyID);
    return false;
  }
  return BodyManager::singleton()->CreatePlayerBodyFromData(*record, MainMap::singleton().get(),
                                                            std::move(OnLoadSaveComponentAfter));
}
