/*
 * Finds the picture for an item or a root in the game's tables, and for a mood among the faces
 * that the caller gives.
 */
#include "ui/kit/icons.h"

#include "core/rounding.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"

const Picture* ItemIcon(std::string_view itemName) {
  const ItemSO* item = PlayerItemData::GetItemSO(itemName);
  return item ? item->icon : nullptr;
}

const Picture* RootIcon(const CharacterData& disciple) {
  return PrefabManager::spriteDict().values[toText(disciple.灵根)];
}

const Picture* MoodFace(const CharacterData& disciple, std::span<const Picture* const> faces) {
  if (faces.empty()) return nullptr;
  const int count = static_cast<int>(faces.size());
  // With 4 faces a ratio of 0.3 gives 1.2 and so face 1; a full 1.0 gives 4, which the clamp
  // brings back to the last face, 3.
  const int face = RoundEven(disciple.MoodRatio() * static_cast<float>(count));
  return faces[static_cast<size_t>(std::clamp(face, 0, count - 1))];
}
