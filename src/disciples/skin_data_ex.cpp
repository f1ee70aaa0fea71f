/*
 * Turns somebody's looks into a list of skins, each paired with the figure asset it is taken from,
 * and hands that list to SkeletonAnimator. An empty list leaves the figure as it is.
 */
#include "disciples/skin_data_ex.h"

#include "data/prefab_manager.h"
#include "disciples/skeleton_data_asset_so.h"
#include "world/units/body_animator.h"

namespace {

SkeletonAnimator::Skins Skins(const SkinData& skin, const Figure& figure, FigureData* asset) {
  SkeletonAnimator::Skins skins;
  if (skin.IsAnimal()) {
    if (!skin.animalSkinData.skinName.empty())
      skins.push_back({asset ? asset : figure.data(), skin.animalSkinData.skinName});
    return skins;
  }
  // Worn clothes outweigh the asset: with any in OtherSkinData, the one passed in is not used.
  if (!asset || !skin.OtherSkinData.IsNullOrEmpty()) {
    // Who is seen from behind stays so.
    const SkinStruct& clothes = BodyAnimator::GetStruct(skin.Visible().clothes);
    // The first test keeps a figure that has no data yet from counting as seen from behind.
    const bool behind = figure.data() && figure.data() == PrefabManager::skeletonDataAssetSo().GetAsset(clothes, false);
    return BodyAnimator::GetSkinData(skin, !behind);
  }
  // A name that the asset lacks is left out, so the figure may end up with only some of the skins.
  for (const std::string& name : skin.humanSkinData.AllSkinNames())
    if (asset->skin(name)) skins.push_back({asset, name});
  if (asset->skin(skin.head)) skins.push_back({asset, skin.head});
  return skins;
}

}  // namespace

void SkinDataEx::ChangeClothes(const SkinData& skin, Figure& figure, FigureData* asset) {
  if (const auto skins = Skins(skin, figure, asset); !skins.empty()) SkeletonAnimator::ChangeClothes(figure, skins);
}

void SkinDataEx::ChangeClothesUI(const SkinData& skin, Figure& figure, FigureData* asset) {
  if (const auto skins = Skins(skin, figure, asset); !skins.empty()) SkeletonAnimator::ChangeClothesUI(figure, skins);
}
