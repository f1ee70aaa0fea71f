// The roster: the records of all disciples of the sect, in four lists by where each of them is. Nobody is in two.
#pragma once

#include <memory>
#include <vector>

#include "core/b_dictionary.h"
#include "data/es_mono_behaviour.h"

class CharacterData;
struct SkinData;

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

  BodyManagerESData& esData() const;  // throws before it was loaded

  // Does not take him out of another list.
  void AddCharacterData(const Record& characterData, BodyList list, bool saveNow);
  void RemoveCharacterData(const CharacterData& characterData, BodyList list, bool saveNow);
  // Puts a record in the place of the one with this id, and gives it the id.
  void ChangeCharacterData(int64_t onlyID, const Record& characterData, bool saveNow);

  std::vector<Record> AllCharacterData(bool andOutside) const;
  std::vector<Record> GetOutsideCharacterData() const;
  Record GetCharacterData(int64_t onlyID, bool andOutside) const;  // none for an unknown one
  bool IsFullBodyCount() const;                                    // whoever waits outside does not count
  bool IsOutsideBody(int64_t onlyID) const { return esData().outsideList.ContainsKey(onlyID); }
  bool IsTravelBody(int64_t onlyID) const { return esData().travelList.ContainsKey(onlyID); }

  std::string TypeStr() const override { return "BodyManagerES"; }
  std::string OnlyIDStr() const override { return "PlayerBodyManagerES"; }
  void onWake() override;
  void onDestroy() override;

 protected:
  bool Load(BodyManagerESData& record) override;
  void Store(BodyManagerESData&) override {}  // it is always as the record says
  std::shared_ptr<BodyManagerESData> FirstCreate() override { return std::make_shared<BodyManagerESData>(); }
  bool ApplyOfflineEarnings(double) override { return false; }

 private:
  // For the store of costumes.
  SkinData* FindSkinData(int64_t onlyID);
  void OnChangeDress(int64_t) { Save(); }
};
