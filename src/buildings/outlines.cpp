/*
 * Draws building footprints cell by cell as debug shapes. One Draw takes a placed building and
 * colours its cells by whether the outer ring lists them; the other replays a layout's entries in
 * order and marks where they overlap.
 */
#include "buildings/outlines.h"

#include "buildings/build_es_manager.h"
#include "buildings/building.h"
#include "core/gizmos_tools.h"
#include "data/tables/prefab_manager.h"
#include "world/map/main_map.h"

namespace {

constexpr Color green{0, 1, 0, 1}, red{1, 0, 0, 1}, white{1, 1, 1, 1};

}  // namespace

void Outlines::Draw(const Building& building) {
  const Vec3 middle = building.object().position();
  const Footprint all = building.GetBuildPointLocalPosition(middle, building.flipX());
  const std::vector<int> walkable = building.GetOuterRingLocalPosition(middle, building.flipX()).indices;
  for (int index : all.indices)
    GizmosTools::DrawIsometric(all.positions[static_cast<size_t>(index)], Building::cellSize,
                               std::ranges::count(walkable, index) ? green : red);
}

void Outlines::Draw(const AutoBuild& layout) {
  std::vector<Vec3> covered;
  for (const AutoBuilding& entry : AutoBuildESData(*layout.map, layout.datas).buildings) {
    const Building* model = PrefabManager::buildings[entry.buildName];
    if (!model) continue;
    for (Vec3 cell : model->GetBuildPointLocalPosition(entry.worldPoint, entry.buildFlipX).positions) {
      GizmosTools::DrawIsometric(cell, Building::cellSize, white);
      // Positions are floats, so cells count as the same when closer than a quarter of a cell's
      // height: 0.125 for a height of 0.5.
      if (std::ranges::any_of(covered, [&](Vec3 other) { return (other - cell).length() < Building::cellSize.y / 4; }))
        GizmosTools::DrawIsometric(cell, Building::cellSize / 2, red);
      // Added only after the test, or the cell would match itself.
      covered.push_back(cell);
    }
  }
}
