// Collects everything a frame shows, back to front, and hands it to the graphics card in as few calls as possible.
// All places are pixels of the target, origin at its lower left; callers bring the camera in through `to`.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/sheets.h"

namespace engine {

class Picture;
struct Silhouette;

// colour multiplies; dark is what black becomes (its alpha does not count). Neither ends a batch, few materials do.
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
  explicit Batch(Vec2 size = {}) { begin(size); }
  void begin(Vec2 size);  // forgets everything but its memory

  // The whole target in one colour. An opaque one below all else costs nothing: the card clears with it.
  void fill(const Color& color);
  // The part of a picture that fills an upright rectangle in the coordinates `to` leads out of. None: plain colour.
  void picture(const Picture* picture, const Affine& to, const Area& where, const Paint& paint,
               const Area& part = {{0, 0}, {1, 1}});
  // Keeps the picture's margins at `scale` units a pixel and stretches the rest.
  void sliced(const Picture& picture, const Affine& to, const Area& where, const Paint& paint, float scale = 1);
  // Free shapes: triangles of three indices each, corners already in pixels.
  void mesh(const Picture* picture, std::span<const Corner> corners, std::span<const uint16_t> triangles,
            const Paint& paint);
  // Letters and others that keep their own place on the sheets. Colours: lower left, lower right, upper right, upper
  // left, each multiplied by the paint's.
  void place(const SheetPlace& place, const Affine& to, const Area& where, const Paint& paint,
             const std::array<Color, 4>* corners = nullptr);

  // Nothing outside is drawn until the matching pop; nested ones meet. Shapes are cut here, so it costs no call.
  void pushClip(const Area& pixels);
  void popClip();
  // What is drawn between push and pop shows only where the mask's shape is opaque (or, inverted, where it is not).
  // Up to eight lie in one another.
  void pushMask(bool inverted);  // then draw the shape, then:
  void maskDrawn();              // then draw what is masked, then:
  void popMask();

  // What is drawn next hides these pixels wholly, so what came before is left out there. Plain colours and pictures
  // say so themselves; this is for what is solid only together, as the tiles of a map.
  void cover(const Area& pixels);

  Vec2 targetSize() const { return size_; }
  // What a drawing may leave out: the clip of the moment.
  const Area& visible() const { return clips_.back(); }
  size_t calls() const { return calls_.size(); }  // what the card gets so far

  // Leaves out what is covered and makes triangles of the rest. Once, when all is collected; the card does it itself.
  void finish();
  float screensFilled() const;  // after that: how often each pixel is painted, on average

 private:
  friend class Card;
  friend class Triangles;

  struct Vertex {
    Vec2 at;
    uint16_t u, v;  // of 65535
    uint8_t color[4];
    uint8_t dark[3];
    uint8_t layer;  // of the sheets, and marks
  };
  static constexpr uint8_t light = 64, noPicture = 128;

  struct Stencil {
    uint8_t care = 0, value = 0;  // draws where these bits have this value
    uint8_t write = 0;            // or: puts `value` into this bit
    bool operator==(const Stencil&) const = default;
  };
  struct Call {
    uint32_t first = 0, count = 0;  // shapes; when finished, indices
    int texture = -1;               // -1: any will do
    int look = -1;                  // of looks_
    Stencil stencil;
    bool flat = false;  // wide areas of plain colour, which are painted faster without a look at any texture
  };
  struct Shape {  // convex
    Area bounds;
    uint32_t first, count;  // vertices
  };
  struct Cover {
    Area pixels;
    uint32_t below;  // so many shapes
  };
  struct PlacedLook {
    Look look;
    Vec2 min, max;  // where the whole picture lies; of a hole its centre and (radius, 0) in pixels
    bool operator==(const PlacedLook&) const = default;
  };
  struct Mask {
    size_t from, to;  // the calls that drew the shape
    bool inverted;
    Stencil outside;
  };
  struct Ink;
  struct Point;

  Ink inkOf(const Paint& paint, const SheetPlace& place, bool picture, const Affine& to = {}, Vec2 middle = {});
  void quad(const Affine& to, const Area& where, const Area& uv, const Ink& ink, const std::array<Color, 4>* corners);
  void polygon(std::span<const Point> points, const Ink& ink, const Area* onPicture);
  void outlined(const Silhouette& silhouette, const Affine& to, const SheetPlace& place, const Ink& ink);
  void coverWith(const Affine& to, const Area& solid, const Paint& paint);
  void call(const Ink& ink);
  void shape(const Area& bounds, size_t corners, const Ink& ink);  // of the vertices that were added last
  void add(Vec2 at, Vec2 uv, const Ink& ink);

  Vec2 size_;
  std::optional<Color> background_;
  std::vector<Vertex> vertices_;
  std::vector<Shape> shapes_;
  std::vector<Cover> covers_;
  std::vector<uint32_t> indices_;
  std::vector<Call> calls_;
  std::vector<PlacedLook> looks_;
  std::vector<Area> clips_;
  std::vector<Mask> masks_;
  Stencil stencil_;
};

}  // namespace engine
