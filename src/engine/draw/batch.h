// Collects everything a frame shows, back to front, and hands it to the graphics card in as few calls as possible.
// All places are pixels of the target, origin at its lower left; callers bring the camera in through `to`.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/sheets.h"

namespace engine {

class Material;
class Picture;

// colour multiplies; dark is what black becomes (its alpha does not count). Neither ends a batch, a material does.
struct Paint {
  Color color;
  Color dark{0, 0, 0, 0};
  const Material* material = nullptr;
};

struct Corner {
  Vec2 at;
  Vec2 uv;  // 0 to 1 on the picture, origin at its lower left
};

class Batch {
 public:
  // The part of a picture that fills an upright rectangle of the coordinates `to` leads out of. No picture: plain colour.
  void picture(const Picture* picture, const Affine& to, const Area& where, const Paint& paint,
               const Area& part = {{0, 0}, {1, 1}});
  // Keeps the picture's margins at `scale` units a pixel and stretches the rest.
  void sliced(const Picture& picture, const Affine& to, const Area& where, const Paint& paint, float scale = 1);
  // Free shapes: triangles of three indices each, corners already in pixels.
  void mesh(const Picture* picture, std::span<const Corner> corners, std::span<const uint16_t> triangles,
            const Paint& paint);
  // Letters and others that keep their own place on the sheets. Colours: lower left, lower right, upper right, upper left,
  // each multiplied by the paint's.
  void place(const SheetPlace& place, const Affine& to, const Area& where, const Paint& paint,
             const std::array<Color, 4>* corners = nullptr);

  // Nothing outside is drawn until the matching pop; nested ones meet.
  void pushClip(const Area& pixels);
  void popClip();
  // What is drawn between push and pop shows only where the mask's shape is opaque (or, inverted, where it is not).
  void pushMask(bool inverted);  // then draw the shape, then:
  void maskDrawn();              // then draw what is masked, then:
  void popMask();

  Vec2 targetSize() const { return size_; }
  // What a drawing may leave out: the clip of the moment.
  const Area& visible() const;

 private:
  friend class BatchDrawing;

  struct Vertex {
    Vec2 at;
    uint16_t u, v;     // of 65535
    uint8_t color[4];  // straight
    uint8_t dark[4];   // the last one is the layer of the sheets
  };
  Vec2 size_;
};

}  // namespace engine
