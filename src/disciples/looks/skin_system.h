// The costumes that the sect owns, and who wears them. A costume is worn by one disciple at a time; giving it to another
// one undresses the first.
#pragma once

#include <string>
#include <vector>

#include "core/kro_behaviour.h"
#include "disciples/looks/skin_data.h"

struct SkinSaveData {
  std::string skinName;
  std::string useBodyOnlyID;  // the wearer's; empty: nobody wears it
  RECORD(SkinSaveData, skinName, useBodyOnlyID)

  const SkinStruct& Struct() const;
};

struct SkinSystemSaveData {
  std::vector<std::shared_ptr<SkinSaveData>> skins;  // as they came; the same one may be there twice
  RECORD(SkinSystemSaveData, skins)
};

class SkinSystem : public KroBehaviour {
  CLASS(SkinSystem, KroBehaviour)
  SINGLETON(SkinSystem)
 public:
  const std::vector<std::shared_ptr<SkinSaveData>>& AllSkin() const { return esData_.skins; }
  void AddSkin(const std::string& skinName, bool saveNow);
  void RemoveSkin(const SkinSaveData& skinSaveData);
  void ChangeDress(SkinSaveData& skinSaveData, int64_t newUseBodyOnlyID);
  void TakeBackFrom(int64_t onlyID);  // all that he wears, when his record is replaced by one without it
  // The two steps of ChangeDress. Each changes the wearer's record and his unit, and saves the roster.
  void Undress(const SkinSaveData& skinSaveData, bool saveNow);  // the part still names him
  void GetDressed(SkinSaveData& skinSaveData, std::string useBodyOnlyID, bool saveNow);
  void Save() const;

  void onWake() override;

 private:
  SkinSystemSaveData esData_;
};
