// The roster: the records of all disciples of the sect, in four lists by where each of them is. Nobody is in two.
// It lasts as long as the game and is loaded anew at each entry into "Main": keep ids across scenes, not records.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "data/saves/es_mono_behaviour.h"

class Body;
class CharacterData;
class Worker;

ENUM(BodyList, Worker, Relax, Travel, Outside)

class BodyManagerESData : public ESSaveComponent {
  CLASS(BodyManagerESData, ESSaveComponent)
 public:
  using List = BDictionary<int64_t, std::shared_ptr<CharacterData>>;

  List workerList;   // in the sect, with a living unit
  List relaxList;    // at rest
  List travelList;   // on a commission
  List outsideList;  // at the gate, because the sect was full
  int MaxBodyCount = 10;

  // The first ones, in the order above.
  std::vector<List*> Lists(bool andOutside = true);
};

class BodyManagerES : public ESMonoBehaviour<BodyManagerESData> {
  CLASS(BodyManagerES, ESMonoBehaviour<BodyManagerESData>)
  SINGLETON(BodyManagerES)
 public:
  using Record = std::shared_ptr<CharacterData>;

  // Beats of the drum that the next replay of the time away makes up for.
  class DrumClickData {
   public:
    int count() const;
    void SetCount(int value);
  };
  DrumClickData drumClickData;

  BodyManagerESData& esData() const;  // throws before it was loaded
  void LoadAnew();                    // what has changed meanwhile is saved first
  void Save() override;               // with the next batch: once for all who change in a frame

  // Does not take him out of another list.
  void AddCharacterData(const Record& characterData, BodyList list, bool saveNow);
  void RemoveCharacterData(const CharacterData& characterData, BodyList list, bool saveNow);
  // Puts a record in the place of the one with this id, and gives it the id.
  void ChangeCharacterData(int64_t onlyID, const Record& characterData, bool saveNow);

  std::vector<Record> AllCharacterData(bool andOutside) const;
  std::vector<Record> GetOutsideCharacterData() const;
  Record GetCharacterData(int64_t onlyID, bool andOutside) const;  // none for an unknown one
  bool TryGetCharacterData(int64_t onlyID, Record& characterData, bool andOutside) const {
    return bool(characterData = GetCharacterData(onlyID, andOutside));
  }
  BodyManagerESData::List& GetAllWorkerCharacterDatas() const { return esData().workerList; }
  std::optional<BodyList> ListOf(int64_t onlyID) const;
  bool IsFullBodyCount() const;  // whoever waits outside does not count
  bool IsOutsideBody(int64_t onlyID) const { return esData().outsideList.ContainsKey(onlyID); }
  bool IsTravelBody(int64_t onlyID) const { return esData().travelList.ContainsKey(onlyID); }

  // Without those who are locked to a building; empty outside the sect.
  static std::vector<Record> NoLockWorkCharacters(std::vector<Record> old);
  Routine InstanceWorkerBodies();  // those that are missing, one in each frame
  // Calls back once his unit is loaded. False when he does not work in the sect.
  bool TryInstanceOrFindWorkerBody(int64_t onlyID, Callback<void(Body*, Worker*)> OnLoadSaveComponentAfter);

  std::string TypeStr() const override { return "BodyManagerES"; }
  std::string OnlyIDStr() const override { return "PlayerBodyManagerES"; }
  void onWake() override;

 protected:
  bool Load(BodyManagerESData& record) override;
  void Store(BodyManagerESData&) override {}  // it is always as the record says
  std::shared_ptr<BodyManagerESData> FirstCreate() override { return std::make_shared<BodyManagerESData>(); }
  bool ApplyOfflineEarnings(double) override { return false; }

 private:
  bool changed_ = false;
};
