/*
 * Finds the figure that carries the skins for a body and a view. Ordinary bodies are looked up by
 * position in the index asset, special disciples by name among the body templates. A figure that
 * cannot be found there comes back as null, which callers have to check.
 */
#include "disciples/looks/skeleton_data_asset_so.h"

#include "data/tables/prefab_manager.h"
#include "engine/assets/resources.h"
#include "engine/figures/figure.h"
#include "world/units/body_animator.h"

REFLECT(SkeletonDataAssetSO) { AUTHORED(skeletonAssets); }

FigureData* SkeletonDataAssetSO::GetAsset(BodyType ordinary, bool 正面) const {
  // Two for the back plus one for a woman: the woman's back is 3. The list must therefore keep its
  // order, and a shorter one gives null.
  const size_t index = (正面 ? 0 : 2) + (ordinary == BodyType::Woman ? 1 : 0);
  return index < skeletonAssets.size() ? skeletonAssets[index].asset : nullptr;
}

FigureData* SkeletonDataAssetSO::GetAsset(const SkinStruct& skinStruct, bool 正面) const {
  if (skinStruct.bodyType() != BodyType::SpecialMan) return GetAsset(skinStruct.bodyType(), 正面);
  // Names may come from other players, so they are looked for among our templates and never become part of a path.
  for (const Object* disciple : Resources::loadTemplates("Prefabs/Body")) {
    const auto animator = disciple->get<HumanAnimator>();
    if (disciple->name != skinStruct.性别Str || !animator) continue;
    const SkeletonAnimator* view = 正面 ? animator->faceAnim : animator->backAnim;
    // The first template that fits by name decides, even if it lacks this view.
    return view ? view->skeletonAnim()->data() : nullptr;
  }
  return nullptr;
}

const SkeletonDataAssetSO& PrefabManager::skeletonDataAssetSo() {
  if (auto* index = Resources::load<SkeletonDataAssetSO>("ScriptableObjects/皮肤索引")) return *index;
  // Without the asset, callers get an empty index that lasts as long as the program, so their
  // lookups give null figures.
  static const SkeletonDataAssetSO none;
  return none;
}

// Goes to the body template directly, not through the index, and relies on it having a
// HumanAnimator with a front view.
FigureData* PrefabManager::human_face() {
  return BodyTemplate(false)->get<HumanAnimator>()->faceAnim->skeletonAnim()->data();
}
FigureData* PrefabManager::woman_face() {
  return BodyTemplate(true)->get<HumanAnimator>()->faceAnim->skeletonAnim()->data();
}
