/*
 * Keeps the list of owned costumes in step with what the disciples' records say they wear.
 * ChangeDress frees what the new wearer had on, takes the costume off its old wearer and puts it
 * on the new one. Undress and GetDressed go through Wear, which writes the record, refreshes the
 * unit if there is one and saves the roster; the costume list is saved separately.
 */
#include "disciples/looks/skin_system.h"

#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

REFLECT(SkinSystem) {}

namespace {

CharacterData* Disciple(std::string_view onlyID) {
  const auto id = parseInt(onlyID);
  return id ? BodyManagerES::singleton()->GetCharacterData(*id, true).get() : nullptr;
}

void Wear(CharacterData& disciple, std::string_view 部位, std::string_view skinName) {
  // A key that is none of the four parts leaves the record alone, but the unit is still refreshed.
  if (std::string* worn = disciple.skinData.OtherSkinData.Part(部位)) *worn = skinName;
  if (Body* body = BodyManager::FindPlayerBody(disciple.OnlyID)) body->ReSetAnimator(disciple);
  BodyManagerES::singleton()->Save();
}

}  // namespace

const SkinStruct& SkinSaveData::Struct() const { return BodyAnimator::GetStruct(skinName); }

void SkinSystem::onWake() {
  esData_ = PlayerData::ES3Load("SkinSystem", SkinSystemSaveData{});
  // The loops below dereference each entry without a test.
  std::erase(esData_.skins, nullptr);
}

void SkinSystem::Save() const { PlayerData::ES3SaveAsync(this, "SkinSystem", esData_); }

void SkinSystem::AddSkin(const std::string& skinName, bool saveNow) {
  esData_.skins.push_back(std::make_shared<SkinSaveData>(SkinSaveData{skinName, {}}));
  if (saveNow) Save();
}

void SkinSystem::RemoveSkin(const SkinSaveData& skinSaveData) {
  // Compared by address, because two entries may have the same name. The wearer's record is not
  // touched.
  std::erase_if(esData_.skins, [&](const auto& skin) { return skin.get() == &skinSaveData; });
  Save();
}

void SkinSystem::ChangeDress(SkinSaveData& skinSaveData, int64_t newUseBodyOnlyID) {
  const std::string wearer = toText(newUseBodyOnlyID);
  if (skinSaveData.useBodyOnlyID == wearer) return;
  // Looked up before anything changes, so an unknown id leaves both costumes where they were.
  CharacterData* disciple = Disciple(wearer);
  if (!disciple) return logError("没有找到body {0}", wearer);

  HumanSkinData& costume = disciple->skinData.OtherSkinData;
  const std::string* worn = costume.Part(skinSaveData.Struct().部位);
  if (worn && !worn->empty()) {
    // If 7 wears A and is given B, the entry of A is freed here. The name alone would not do:
    // another disciple may wear a second A.
    const auto old = std::ranges::find_if(
        esData_.skins, [&](const auto& skin) { return skin->skinName == *worn && skin->useBodyOnlyID == wearer; });
    if (old != esData_.skins.end())
      (*old)->useBodyOnlyID.clear();
    else if (worn != &costume.hair)
      logError("{0} 没有找到？", *worn);
  }
  // Must come before GetDressed, which overwrites the old wearer's id that Undress needs. Both are
  // told not to save, so that the list is saved once at the end.
  Undress(skinSaveData, false);
  GetDressed(skinSaveData, wearer, false);
  Save();
}

void SkinSystem::TakeBackFrom(int64_t onlyID) {
  const std::string wearer = toText(onlyID);
  for (const auto& skin : esData_.skins)
    if (skin->useBodyOnlyID == wearer) skin->useBodyOnlyID.clear();
  Save();
}

void SkinSystem::Undress(const SkinSaveData& skinSaveData, bool saveNow) {
  if (skinSaveData.useBodyOnlyID.empty()) return;
  // He may have left the sect.
  if (CharacterData* wearer = Disciple(skinSaveData.useBodyOnlyID)) Wear(*wearer, skinSaveData.Struct().部位, "");
  if (saveNow) Save();
}

// What he wore in this part before is overwritten in his record, but its entry is not freed;
// ChangeDress sees to that beforehand.
void SkinSystem::GetDressed(SkinSaveData& skinSaveData, std::string useBodyOnlyID, bool saveNow) {
  skinSaveData.useBodyOnlyID = useBodyOnlyID;
  if (CharacterData* wearer = Disciple(useBodyOnlyID))
    Wear(*wearer, skinSaveData.Struct().部位, skinSaveData.skinName);
  else
    logError("找不到角色 {0}", useBodyOnlyID);
  if (saveNow) Save();
}
