// Base of everything that is drawn in the world: sprites, figures, particles, tile maps. Sorted by layer, then order,
// then place in the hierarchy; a SortingGroup above makes the whole subtree one item. z never sorts.
#pragma once

#include "engine/draw/batch.h"
#include "engine/world/component.h"

namespace engine {

ENUM(SortingLayer, Floor, Default, Fly, Cloud, Top)  // from back to front

class Renderer : public Component {
 public:
  CLASS(Renderer, Component)

  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  Color color;
  Color dark{0, 0, 0, 0};
  const Material* material = nullptr;

  Paint paint() const { return {color, dark, material}; }

  // Widgets are drawn by their canvas and not with the world.
  virtual bool inWorld() const { return !object().rect(); }
  // In the world; outside the view nothing is drawn. Empty: always drawn.
  virtual Area bounds() const { return {}; }
  // `view` leads from the world to pixels.
  virtual void draw(Batch& batch, const Affine& view) = 0;

  void onEnable() override;  // derived classes that need these handlers call them
  void onDisable() override;

  // Everything of the running scenes that shows in this part of the world, back to front.
  static void drawAll(Batch& batch, const Affine& view, const Area& visible);
};

class SortingGroup : public Component {
 public:
  CLASS(SortingGroup, Component)

  SortingLayer layer = SortingLayer::Default;
  int order = 0;

  void onEnable() override;
  void onDisable() override;
};

}  // namespace engine
