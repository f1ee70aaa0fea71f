// Footprints as debug shapes, for whoever lays out buildings. Call them in each frame in which they should show.
#pragma once

class AutoBuild;
class Building;

namespace Outlines {

void Draw(const Building& building);  // walkable cells green, the others red
void Draw(const AutoBuild& layout);   // with a red mark on each cell that an earlier entry covers

}  // namespace Outlines
