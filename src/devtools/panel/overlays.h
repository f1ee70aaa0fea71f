// What the developers' tools draw over the scene: the cell under the pointer, and everybody's debug shapes.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/ui/graphic.h"

// Hairlines in pixels of the screen. Each lasts for the frame in which it was added.
class ScreenLines : public Graphic {
  CLASS(ScreenLines, Graphic)
 public:
  struct Line {
    Vec2 from, to;
    Color color;
  };

  void Add(const Line& line);
  std::span<const Line> Lines() const;

  void draw(Batch& batch, const Affine& to, const Paint& paint) override;

 private:
  std::vector<Line> lines_;
  int64_t frame_ = -1;
};

// The key A shows the path cell and the tile under the pointer.
class Developer : public Component {
  CLASS(Developer, Component)
 public:
  Ref<Text> labelStyle;  // the label itself, as the template dresses it
  Ref<ScreenLines> lines;
  bool show = false;

  void DrawIsometric(Vec3 center, Vec2 size, Color color);  // in the world
  void DrawLine(Vec3 start, Vec3 end);                      // in pixels from the upper left corner

  void onFrame() override;
  void onLate() override;

 private:
  Color color_;
};

// The debug-drawing pass: once in a frame it runs BGizmos, and shows what is drawn through GizmosTools.
class GizmosPass : public Component {
  CLASS(GizmosPass, Component)
 public:
  Ref<ScreenLines> lines;

  void onWake() override;
  void onLate() override;

 private:
  void ShowLine(Vec3 from, Vec3 to, Color color);
};
