/*
 * Who wears what is written down twice: the garment holds the wearer's id, and the wearer's looks
 * hold the garment's name in the slot for its part. ChangeDress brings both up to date, raises
 * OnChangeDress and saves. Undress clears only the slot in the looks; the id on the garment and
 * the saving are up to its caller.
 */
#include "disciples/skin_system.h"

#include "data/player_data.h"
#include "world/units/body_animator.h"

REFLECT(SkinSystem) {}

const SkinStruct& SkinSaveData::Struct() const { return BodyAnimator::GetStruct(skinName); }

void SkinSystem::onWake() {
  esData_ = PlayerData::ES3Load("SkinSystem", SkinSystemSaveData{});
}

void SkinSystem::Save() const { PlayerData::ES3SaveAsync(this, "SkinSystem", esData_); }

void SkinSystem::AddSkin(const std::string& skinName, bool saveNow) {
  esData_.skins.push_back(std::make_shared<SkinSaveData>(SkinSaveData{skinName, {}}));
  if (saveNow) Save();
}

void SkinSystem::RemoveSkin(const SkinSaveData& skinSaveData) {
  // Compared by address, since several garments may have the same name.
  std::erase_if(esData_.skins, [&](const auto& skin) { return skin.get() == &skinSaveData; });
  Save();
}

void SkinSystem::ChangeDress(SkinSaveData& skinSaveData, int64_t newUseBodyOnlyID) {
  const std::string wearer = toText(newUseBodyOnlyID);
  if (skinSaveData.useBodyOnlyID == wearer) return;
  SkinData* looks = FindSkinData(newUseBodyOnlyID);
  if (!looks) return logError("没有找到body {0}", wearer);

  std::string* worn = looks->OtherSkinData.Part(skinSaveData.Struct().部位);
  if (worn && !worn->empty()) {
    const auto old = std::ranges::find_if(
        esData_.skins, [&](const auto& skin) { return skin->skinName == *worn && skin->useBodyOnlyID == wearer; });
    // Hair may be worn without a garment in the list, so a miss is reported for the other parts
    // only.
    if (old != esData_.skins.end()) (*old)->useBodyOnlyID.clear();
    else if (worn != &looks->OtherSkinData.hair) logError("{0} 没有找到？", *worn);
  }
  // Must come before the new id is set, for Undress finds the former wearer by the old one: when a
  // garment goes from 7 to 9, this empties the slot of 7.
  Undress(skinSaveData);
  skinSaveData.useBodyOnlyID = wearer;
  if (worn) *worn = skinSaveData.skinName;
  OnChangeDress(newUseBodyOnlyID);
  Save();
}

// Takes it off whoever wears it; somebody who has left the sect keeps nothing.
void SkinSystem::Undress(const SkinSaveData& skinSaveData) {
  const auto wearer = parseInt(skinSaveData.useBodyOnlyID);
  SkinData* looks = wearer ? FindSkinData(*wearer) : nullptr;
  if (!looks) return;
  if (std::string* worn = looks->OtherSkinData.Part(skinSaveData.Struct().部位)) worn->clear();
  OnChangeDress(*wearer);
}
