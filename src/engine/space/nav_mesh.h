// Where one can stand among shapes in three dimensions, y up. Recast and Detour stay behind nav_mesh.cpp.
#pragma once

#include "engine/space/space.h"

namespace engine {

class Mesh;

struct NavSource {
  const Mesh* mesh = nullptr;  // none: a box of this size
  Vec3 size;
  Basis placement;
  int area = 0;  // 0 to 31
};

struct NavSettings {
  float agentRadius = 0.5f, agentHeight = 2, agentClimb = 0.4f, agentSlope = 45;

  static std::vector<NavSettings>& all();  // the kinds of walkers; at first the usual one alone
};

class NavMesh : public Tracked {
 public:
  // In the background; the old mesh answers meanwhile. Of several builds the last one counts.
  void build(std::span<const NavSource> sources, const Volume& bounds, const NavSettings& settings);
  bool building() const { return finished_ != started_; }

  // On the areas whose bits are set.
  std::optional<Vec3> nearest(Vec3 point, float distance, int32_t areas) const;

 private:
  struct Built;
  std::shared_ptr<Built> built_;
  int started_ = 0, finished_ = 0;
};

}  // namespace engine
