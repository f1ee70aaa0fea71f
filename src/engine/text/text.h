// The text of a widget; what its fields mean stands in assets/UI/format.md. Assign them at any time.
#pragma once

#include "engine/text/text_block.h"
#include "engine/ui/graphic.h"

namespace engine {

class Text : public Graphic, public TextStyle {
 public:
  CLASS(Text, Graphic)
  Text();

  std::string text;
  Insets margins;
  // Lines longer than the room run through it as behind a slot, moved to the left by so much: fields of one line.
  bool slot = false;
  float moved = 0;

  Area room() const;  // of the letters, in the object's own coordinates
  // The letters, for carets and effects on single ones; up to date with the fields and the rectangle.
  TextBlock& block();
  // Makes the letters in the background; true once they are there.
  bool prepare(float pixelsPerUnit);

  void draw(Batch& batch, const Affine& to, const Paint& paint) override;
  int plane() const override { return 2; }
  bool isCaption() const override { return !text.empty(); }
  float neededWidth() override;
  float neededHeight(float width) override;
  uint32_t needNumber() override;

 private:
  void findRest();

  TextBlock block_;
  IntVec2 screen_;  // for which the block knows its rest
};

}  // namespace engine
