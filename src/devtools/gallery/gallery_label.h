// A line of text in the world, for the developers' galleries.
#pragma once

#include <string>

#include "core/game.h"
#include "engine/draw/renderer.h"
#include "engine/text/text_block.h"

class GalleryLabel : public Renderer {
  CLASS(GalleryLabel, Renderer)
 public:
  std::string text;
  float size = 0.1f;  // in units of the world

  // Below a cell of a gallery.
  static GalleryLabel* Under(Object& cell);

  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;

 private:
  TextBlock block_;
};
