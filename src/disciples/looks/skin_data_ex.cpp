/*
 * Turns a record of looks into pairs of an asset and a skin name, and hands them to
 * SkeletonAnimator to put on a figure. SkinsOf picks the source: an animal's single skin, the
 * given asset while no costume is worn, else the choice of BodyAnimator. The SkinDataEx functions
 * leave the figure as it is when that list is empty; those of HumanSinDataEx pass on whatever the
 * asset has.
 */
#include "disciples/looks/skin_data_ex.h"

#include "data/tables/prefab_manager.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "engine/figures/figure.h"
#include "world/units/body_animator.h"

namespace {

using Skins = SkeletonAnimator::Skins;

// A name that the asset has no skin for is dropped without a message, so the list may be shorter
// than the parts. The pairs point to the asset, which must outlive them.
Skins AllFrom(FigureData& asset, const HumanSkinData& parts, bool addHead) {
  Skins skins;
  for (const std::string& name : parts.AllSkinNames())
    if (asset.skin(name)) skins.push_back({&asset, name});
  if (addHead && asset.skin(SkinData::hasHead)) skins.push_back({&asset, SkinData::hasHead});
  return skins;
}

Skins SkinsOf(const SkinData& skin, const Figure& figure, FigureData* asset, bool hasHead) {
  if (skin.IsAnimal()) {
    if (skin.animalSkinData.skinName.empty()) return {};
    return {{asset ? asset : figure.data(), skin.animalSkinData.skinName}};
  }
  // With a costume on, neither the asset nor hasHead has a say any more.
  if (asset && skin.OtherSkinData.IsNullOrEmpty()) return AllFrom(*asset, skin.humanSkinData, hasHead);
  // Who is seen from behind stays so.
  const SkinStruct& clothes = BodyAnimator::GetStruct(skin.Visible().clothes);
  // A figure without data counts as seen from the front; without the first test, two null pointers
  // would pass for a match.
  const bool behind = figure.data() && figure.data() == PrefabManager::skeletonDataAssetSo().GetAsset(clothes, false);
  return BodyAnimator::GetSkinData(skin, !behind);
}

}  // namespace

void SkinDataEx::ChangeClothes(const SkinData& skin, Figure& figure, FigureData* asset) {
  const Skins skins = SkinsOf(skin, figure, asset, true);
  if (!skins.empty()) SkeletonAnimator::ChangeClothes(figure, skins);
}

void SkinDataEx::ChangeClothesUI(const SkinData& skin, Figure& figure, FigureData* asset, bool hasHead) {
  const Skins skins = SkinsOf(skin, figure, asset, hasHead);
  if (!skins.empty()) SkeletonAnimator::ChangeClothesUI(figure, skins);
}

// The figure must have its data already, since the slots to drop are looked up there.
void SkinDataEx::WearWithoutHands(Figure& figure, FigureSkin skin) {
  for (const FigureSlot& slot : figure.data()->slots())
    if (slot.name.starts_with("hand")) skin.drop(slot.pic);
  figure.wear(skin);
}

void HumanSinDataEx::ChangeClothes(const HumanSkinData& parts, Figure& figure, FigureData* asset) {
  if (asset) SkeletonAnimator::ChangeClothes(figure, AllFrom(*asset, parts, true));
}

void HumanSinDataEx::ChangeClothesUI(const HumanSkinData& parts, Figure& figure, FigureData* asset, bool addHead) {
  if (asset) SkeletonAnimator::ChangeClothesUI(figure, AllFrom(*asset, parts, addHead));
}
