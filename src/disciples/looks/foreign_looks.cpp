/*
 * Makes received looks fit to be drawn. Read parses the text and hands it to Mend, which settles
 * the body, finds the figure for it and checks the part names against that figure's skins. Natural
 * parts that fail are replaced, costume parts are only emptied.
 */
#include "disciples/looks/foreign_looks.h"

#include "battle/character.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "engine/base/random.h"
#include "world/units/body_kinds.h"

namespace {

using namespace HumanAnimatorEx;

// False when one had to go, or was missing.
bool KeepKnown(HumanSkinData& parts, const FigureData& figure) {
  bool whole = true;
  for (const std::string* key : {&Brow, &Hair, &Eye, &Clothes}) {
    std::string& name = *parts.Part(*key);
    // The prefix keeps parts in their place: a hair that the figure does have is still refused as
    // a brow. An empty name fails too.
    if (name.starts_with(*key) && figure.skin(name)) continue;
    name.clear();
    whole = false;
  }
  return whole;
}

void FillGaps(HumanSkinData& parts, const FigureData& figure) {
  // A fixed seed, so the same figure yields the same plain parts at each showing.
  Random alwaysTheSame(1);
  HumanSkinData plain = HumanSkinData::Pick(figure, alwaysTheSame);
  for (const std::string* key : {&Brow, &Hair, &Eye, &Clothes})
    if (std::string& name = *parts.Part(*key); name.empty()) name = *plain.Part(*key);
}

}  // namespace

bool ForeignLooks::Mend(SkinData& skin, std::string_view bodyName) {
  if (skin.IsSpecialHuman()) {
    const SpecialHuman* body = PrefabManager::specialHumans[bodyName];
    if (!body) return false;
    // Body and natural parts come from the template, whatever was sent; only the costume is kept
    // from the sender.
    const SkinData& born = body->get<Character>()->data->skinData;
    skin.bodyType = born.bodyType;
    skin.humanSkinData = born.humanSkinData;
  } else if (!skin.IsMan() && !skin.IsWoman()) {
    return false;
  }
  const FigureData* figure =
      PrefabManager::skeletonDataAssetSo().GetAsset(skin.IsWoman() ? BodyType::Woman : BodyType::Man, true);
  if (!figure) return false;
  skin.animalSkinData = {};
  // The result does not matter here: where the costume is empty, the own part shows.
  KeepKnown(skin.OtherSkinData, *figure);
  if (!skin.IsSpecialHuman() && !KeepKnown(skin.humanSkinData, *figure)) FillGaps(skin.humanSkinData, *figure);
  return true;
}

// Nothing comes back unless the text parses and Mend accepts it, so callers do not get a
// half-mended look.
std::optional<SkinData> ForeignLooks::Read(std::string_view text) {
  auto skin = SkinData::FromJson(text);
  return skin && Mend(*skin) ? skin : std::nullopt;
}
