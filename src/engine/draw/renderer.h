// Base of everything that is drawn in the world: sprites, figures, particles, tile maps. Sorted by layer, then order, then
// place in the hierarchy; a SortingGroup above makes the whole subtree one item. z never sorts.
#pragma once

#include "engine/draw/batch.h"
#include "engine/world/component.h"

namespace engine {

ENUM(SortingLayer, Floor, Default, Fly, Cloud, Top)  // from back to front

class Camera;

class Renderer : public Component {
 public:
  CLASS(Renderer, Component)

  SortingLayer sorting = SortingLayer::Default;
  int order = 0;
  Color color;
  Color dark{0, 0, 0, 0};
  Material* material = nullptr;

  virtual Area bounds() const { return {}; }  // in the world; outside the view nothing is drawn
  // `view` leads from the world to pixels.
  virtual void draw(Batch& batch, const Affine& view) = 0;

  void onEnable() override;   // derived classes that need these handlers call them
  void onDisable() override;
};

class SortingGroup : public Component {
 public:
  CLASS(SortingGroup, Component)
  SortingLayer sorting = SortingLayer::Default;
  int order = 0;
};

}  // namespace engine
