// What can be drawn into: the screen, or a texture that pictures show.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/picture.h"

namespace engine {

class Batch;

struct Bitmap {
  IntVec2 size;
  std::vector<uint32_t> pixels;  // red, green, blue, alpha, a byte each; top row first

  bool savePng(const std::string& file) const;
  static Bitmap loadPng(const std::string& file);  // empty when it cannot be read
};

class Target {
 public:
  explicit Target(IntVec2 size);
  ~Target();
  Target(const Target&) = delete;

  IntVec2 size() const { return size_; }
  // Replaces what was there by what `paint` collects.
  void draw(const Color& background, const std::function<void(Batch&)>& paint);
  bool drawn() const { return frame_; }  // not before the first drawing, nor after the card has lost everything
  // What was drawn last, for images and sprites.
  const Picture* picture() const { return &picture_; }
  Bitmap image() const;

 private:
  void drop();

  IntVec2 size_;
  uint32_t frame_ = 0, stencil_ = 0;  // made when something is drawn for the first time
  Picture picture_;
};

class Screen {
 public:
  // What draws in every frame, the lowest order first: textures of cameras -100, the world 0, windows 100.
  static int paint(int order, std::function<void(Batch&)> paint);
  // What a frame shows, without showing it: for measuring.
  static void collect(Batch& batch);
  // Draws now and reads it back, with or without a display; waits for pictures that are still on their way.
  static Bitmap image();
};

}  // namespace engine
