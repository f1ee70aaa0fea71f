// Pictures in widgets.
#pragma once

#include "engine/draw/picture.h"
#include "engine/ui/graphic.h"

namespace engine {

ENUM(ImageType, automatic, simple, sliced, tiled)  // automatic: sliced if the picture has margins for it
ENUM(FillDirection, right, left, up, down, clockwise, counterclockwise)  // in which a growing amount fills it

class Image : public Graphic {
 public:
  CLASS(Image, Graphic)

  const Picture* picture = nullptr;  // none: a plain area
  ImageType type = ImageType::automatic;
  bool keep = false;  // its proportions: as large as fits, in the middle
  FillDirection fill = FillDirection::right;
  float amount = 1;  // 0 to 1

  void setNativeSize();

  void draw(Batch& batch, const Affine& to, const Paint& paint) override;
  float neededWidth() override;
  float neededHeight(float width) override;
  uint32_t needNumber() override;

 private:
  const Picture* arrived(const Picture* wanted);

  const Picture* drawn_ = nullptr;
  int64_t drawnAt_ = -2;  // frame
};

// What code draws: the view of a camera, for example.
class RawImage : public Graphic {
 public:
  CLASS(RawImage, Graphic)

  const Picture* picture = nullptr;
  Area part{{0, 0}, {1, 1}};

  void draw(Batch& batch, const Affine& to, const Paint& paint) override;
};

}  // namespace engine
