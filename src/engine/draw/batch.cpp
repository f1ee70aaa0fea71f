#include "engine/draw/batch.h"

#include "engine/draw/picture.h"

namespace engine {
namespace {

constexpr size_t deepestMask = 8;

uint8_t toByte(float v) { return static_cast<uint8_t>(std::clamp(v, 0.0f, 1.0f) * 255 + 0.5f); }
uint16_t toShort(float v) { return static_cast<uint16_t>(std::clamp(v, 0.0f, 1.0f) * 65535 + 0.5f); }

bool inside(const Area& inner, const Area& outer) {
  return inner.min.x >= outer.min.x && inner.min.y >= outer.min.y && inner.max.x <= outer.max.x &&
         inner.max.y <= outer.max.y;
}

// Cuts the first edge off a stretch of a rectangle and moves what lies on it along.
void trim(float& from, float& to, float& uvFrom, float& uvTo, float min, float max) {
  float length = to - from, uvLength = uvTo - uvFrom, start = from, uvStart = uvFrom;
  if (from < min) from = min, uvFrom = uvStart + uvLength * (min - start) / length;
  if (to > max) to = max, uvTo = uvStart + uvLength * (max - start) / length;
}

}  // namespace

// A paint made ready for vertices.
struct Batch::Ink {
  int texture;
  int look;
  uint8_t color[4], dark[3], layer;
};

struct Batch::Point {
  Vec2 at, uv;
  Color color;
};

void Batch::begin(Vec2 size) {
  size_ = size;
  vertices_.clear(), indices_.clear(), calls_.clear(), looks_.clear(), masks_.clear();
  clips_.assign(1, {{0, 0}, size});
  stencil_ = {};
}

Batch::Ink Batch::inkOf(const Paint& paint, const SheetPlace& place, bool picture, const Affine& to, Vec2 middle) {
  Ink ink{picture ? place.texture : -1, -1, {}, {}, static_cast<uint8_t>(picture ? place.layer : noPicture)};
  Color dark = paint.dark;
  if (const Look* look = paint.material) {
    if (look->additive) ink.layer |= light;
    if (look->effect == Effect::white) dark = paint.color;
    if (look->effect == Effect::outline && dark.a <= 0) dark = look->tint;
    if (look->effect > Effect::white) {
      PlacedLook placed{*look, {}, {}};
      if (look->effect == Effect::scroll || look->effect == Effect::shine)
        placed.min = place.min, placed.max = place.max;
      if (look->effect == Effect::hole)
        placed.min = to * (middle + look->center), placed.max.x = to.x.length() * look->radius;
      if (looks_.empty() || looks_.back() != placed) looks_.push_back(placed);
      ink.look = static_cast<int>(looks_.size()) - 1;
    }
  }
  ink.color[0] = toByte(paint.color.r), ink.color[1] = toByte(paint.color.g), ink.color[2] = toByte(paint.color.b);
  ink.color[3] = toByte(paint.color.a);
  ink.dark[0] = toByte(dark.r), ink.dark[1] = toByte(dark.g), ink.dark[2] = toByte(dark.b);
  return ink;
}

void Batch::call(const Ink& ink) {
  if (!calls_.empty()) {
    Call& last = calls_.back();
    bool sameTexture = ink.texture < 0 || last.texture < 0 || ink.texture == last.texture;
    if (sameTexture && last.look == ink.look && last.stencil == stencil_) {
      if (last.texture < 0) last.texture = ink.texture;
      return;
    }
  }
  calls_.push_back({static_cast<uint32_t>(indices_.size()), 0, ink.texture, ink.look, stencil_});
}

uint32_t Batch::add(Vec2 at, Vec2 uv, const Ink& ink) {
  vertices_.push_back({at,
                       toShort(uv.x),
                       toShort(uv.y),
                       {ink.color[0], ink.color[1], ink.color[2], ink.color[3]},
                       {ink.dark[0], ink.dark[1], ink.dark[2]},
                       ink.layer});
  return static_cast<uint32_t>(vertices_.size()) - 1;
}

void Batch::picture(const Picture* picture, const Affine& to, const Area& where, const Paint& paint, const Area& part) {
  if (paint.color.a <= 0) return;
  if (!picture) return quad(to, where, {}, inkOf(paint, {}, false, to, where.center()), nullptr);
  const SheetPlace place = picture->place();
  if (place.texture < 0) return;

  // The sheets keep only what holds colour.
  Area shown = where, uv = part;
  const Area& filled = picture->filled();
  if (!inside(part, filled)) {
    if (!part.overlaps(filled)) return;
    trim(uv.min.x, uv.max.x, shown.min.x, shown.max.x, filled.min.x, filled.max.x);
    trim(uv.min.y, uv.max.y, shown.min.y, shown.max.y, filled.min.y, filled.max.y);
  }
  Vec2 size = place.max - place.min;
  quad(to, shown, {place.min + uv.min * size, place.min + uv.max * size}, inkOf(paint, place, true, to, where.center()),
       nullptr);
}

void Batch::place(const SheetPlace& place, const Affine& to, const Area& where, const Paint& paint,
                  const std::array<Color, 4>* corners) {
  if (place.texture < 0 || paint.color.a <= 0) return;
  quad(to, where, {place.min, place.max}, inkOf(paint, place, true, to, where.center()), corners);
}

void Batch::quad(const Affine& to, const Area& where, const Area& uv, const Ink& ink,
                 const std::array<Color, 4>* corners) {
  Area bounds = to.bounds(where);
  const Area& clip = clips_.back();
  if (!bounds.overlaps(clip)) return;
  bool upright = to.x.y == 0 && to.y.x == 0 && to.x.x > 0 && to.y.y > 0;
  bool whole = inside(bounds, clip);
  if (!whole && (!upright || corners)) {
    const Color white;
    const Point points[] = {
        {to * where.min, uv.min, corners ? (*corners)[0] : white},
        {to * Vec2{where.max.x, where.min.y}, {uv.max.x, uv.min.y}, corners ? (*corners)[1] : white},
        {to * where.max, uv.max, corners ? (*corners)[2] : white},
        {to * Vec2{where.min.x, where.max.y}, {uv.min.x, uv.max.y}, corners ? (*corners)[3] : white}};
    return polygon(points, ink, nullptr);
  }

  call(ink);
  uint32_t first = 0;
  if (whole) {
    Vec2 corner = to * where.min, x = to.x * where.size().x, y = to.y * where.size().y;
    first = add(corner, uv.min, ink);
    add(corner + x, {uv.max.x, uv.min.y}, ink);
    add(corner + x + y, uv.max, ink);
    add(corner + y, {uv.min.x, uv.max.y}, ink);
  } else {
    Area cut = uv;
    trim(bounds.min.x, bounds.max.x, cut.min.x, cut.max.x, clip.min.x, clip.max.x);
    trim(bounds.min.y, bounds.max.y, cut.min.y, cut.max.y, clip.min.y, clip.max.y);
    first = add(bounds.min, cut.min, ink);
    add({bounds.max.x, bounds.min.y}, {cut.max.x, cut.min.y}, ink);
    add(bounds.max, cut.max, ink);
    add({bounds.min.x, bounds.max.y}, {cut.min.x, cut.max.y}, ink);
  }
  if (corners)
    for (uint32_t i = 0; i < 4; ++i) {
      const Color& c = (*corners)[i];
      uint8_t* color = vertices_[first + i].color;
      for (auto [part, value] : {std::pair{0, c.r}, {1, c.g}, {2, c.b}, {3, c.a}})
        color[part] = toByte(static_cast<float>(color[part]) / 255 * value);
    }
  indices_.insert(indices_.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  calls_.back().count += 6;
}

// A convex shape that may hang over the clip, or over the part of its picture that exists.
void Batch::polygon(std::span<const Point> points, const Ink& ink, const Area* onPicture) {
  std::array<Point, 16> shape, next;  // each of the eight cuts adds one corner at most
  size_t count = points.size();
  std::copy(points.begin(), points.end(), shape.begin());

  auto cut = [&](auto distance) {  // keeps where it is not negative
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
      const Point &a = shape[i], &b = shape[(i + 1) % count];
      float da = distance(a), db = distance(b);
      if (da >= 0) next[kept++] = a;
      if ((da >= 0) != (db >= 0)) {
        float t = da / (da - db);
        next[kept++] = {lerp(a.at, b.at, t), lerp(a.uv, b.uv, t), lerp(a.color, b.color, t)};
      }
    }
    std::copy(next.begin(), next.begin() + static_cast<ptrdiff_t>(kept), shape.begin());
    count = kept;
  };
  const Area& clip = clips_.back();
  cut([&](const Point& p) { return p.at.x - clip.min.x; });
  cut([&](const Point& p) { return clip.max.x - p.at.x; });
  cut([&](const Point& p) { return p.at.y - clip.min.y; });
  cut([&](const Point& p) { return clip.max.y - p.at.y; });
  if (onPicture) {
    // Places on the sheets may run downwards.
    Vec2 min{std::min(onPicture->min.x, onPicture->max.x), std::min(onPicture->min.y, onPicture->max.y)};
    Vec2 max{std::max(onPicture->min.x, onPicture->max.x), std::max(onPicture->min.y, onPicture->max.y)};
    cut([&](const Point& p) { return p.uv.x - min.x; });
    cut([&](const Point& p) { return max.x - p.uv.x; });
    cut([&](const Point& p) { return p.uv.y - min.y; });
    cut([&](const Point& p) { return max.y - p.uv.y; });
  }
  if (count < 3) return;

  call(ink);
  uint32_t first = static_cast<uint32_t>(vertices_.size());
  for (size_t i = 0; i < count; ++i) {
    add(shape[i].at, shape[i].uv, ink);
    uint8_t* color = vertices_.back().color;
    const Color& c = shape[i].color;
    if (c == Color{}) continue;
    for (auto [part, value] : {std::pair{0, c.r}, {1, c.g}, {2, c.b}, {3, c.a}})
      color[part] = toByte(static_cast<float>(color[part]) / 255 * value);
  }
  for (uint32_t i = 2; i < count; ++i) indices_.insert(indices_.end(), {first, first + i - 1, first + i});
  calls_.back().count += 3 * (static_cast<uint32_t>(count) - 2);
}

void Batch::mesh(const Picture* picture, std::span<const Corner> corners, std::span<const uint16_t> triangles,
                 const Paint& paint) {
  if (corners.empty() || paint.color.a <= 0) return;
  SheetPlace place;
  if (picture && (place = picture->place()).texture < 0) return;

  const Area& clip = clips_.back();
  const Area filled = picture ? picture->filled() : Area{{0, 0}, {1, 1}};
  Area bounds{corners[0].at, corners[0].at}, used{corners[0].uv, corners[0].uv};
  for (const Corner& corner : corners) {
    bounds = bounds.joined({corner.at, corner.at});
    used = used.joined({corner.uv, corner.uv});
  }
  if (!(bounds.min.x < clip.max.x && clip.min.x < bounds.max.x && bounds.min.y < clip.max.y &&
        clip.min.y < bounds.max.y))
    return;

  Vec2 size = place.max - place.min;
  auto uvOf = [&](const Corner& corner) { return picture ? place.min + corner.uv * size : Vec2{}; };
  Ink ink = inkOf(paint, place, picture);
  if (inside(bounds, clip) && (!picture || inside(used, filled))) {
    call(ink);
    uint32_t first = static_cast<uint32_t>(vertices_.size());
    for (const Corner& corner : corners) add(corner.at, uvOf(corner), ink);
    for (uint16_t index : triangles) indices_.push_back(first + index);
    calls_.back().count += static_cast<uint32_t>(triangles.size());
    return;
  }
  const Area onSheet{place.min + filled.min * size, place.min + filled.max * size};
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    Point points[3];
    for (size_t k = 0; k < 3; ++k) points[k] = {corners[triangles[i + k]].at, uvOf(corners[triangles[i + k]]), {}};
    polygon(points, ink, picture ? &onSheet : nullptr);
  }
}

void Batch::sliced(const Picture& picture, const Affine& to, const Area& where, const Paint& paint, float scale) {
  const Insets& slice = picture.slice;
  Vec2 size = where.size();
  // Margins that do not fit side by side shrink together.
  float fitX = std::min(1.0f, size.x / std::max(1e-6f, (slice.left + slice.right) * scale));
  float fitY = std::min(1.0f, size.y / std::max(1e-6f, (slice.bottom + slice.top) * scale));
  float fit = std::min(fitX, fitY) * scale;
  const float x[] = {where.min.x, where.min.x + slice.left * fit, where.max.x - slice.right * fit, where.max.x};
  const float y[] = {where.min.y, where.min.y + slice.bottom * fit, where.max.y - slice.top * fit, where.max.y};
  struct Part {
    float from, to;
  };
  // The middle stretches, but it is cut rather than squeezed: squeezed edges would blur.
  auto parts = [fit](float before, float after, float whole, float room) {
    float middle = whole - before - after, shown = std::min(middle, fit > 0 ? room / fit : middle);
    float from = before + (middle - shown) / 2;
    return std::array<Part, 3>{{{0, before / whole}, {from / whole, (from + shown) / whole}, {1 - after / whole, 1}}};
  };
  const auto u = parts(slice.left, slice.right, picture.size.x, x[2] - x[1]);
  const auto v = parts(slice.bottom, slice.top, picture.size.y, y[2] - y[1]);
  for (size_t row = 0; row < 3; ++row)
    for (size_t column = 0; column < 3; ++column) {
      Area cell{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
      if (!cell.empty())
        this->picture(&picture, to, cell, paint, {{u[column].from, v[row].from}, {u[column].to, v[row].to}});
    }
}

void Batch::pushClip(const Area& pixels) {
  Area both = clips_.back().cut(pixels);
  if (both.empty()) both.max = both.min;
  clips_.push_back(both);
}

void Batch::popClip() {
  if (clips_.size() > 1) clips_.pop_back();
}

void Batch::pushMask(bool inverted) {
  masks_.push_back({calls_.size(), 0, inverted, stencil_});
  if (masks_.size() > deepestMask) return;
  stencil_.write = static_cast<uint8_t>(1 << (masks_.size() - 1));
  stencil_.value |= stencil_.write;
}

void Batch::maskDrawn() {
  Mask& mask = masks_.back();
  mask.to = calls_.size();
  if (masks_.size() > deepestMask) return;
  uint8_t bit = stencil_.write;
  stencil_ = mask.outside;
  stencil_.care |= bit;
  if (!mask.inverted) stencil_.value |= bit;
}

void Batch::popMask() {
  Mask mask = masks_.back();
  if (masks_.size() <= deepestMask) {
    // The shape again, to take its marks away.
    Stencil clearing{0, 0, static_cast<uint8_t>(1 << (masks_.size() - 1))};
    for (size_t i = mask.from; i < mask.to; ++i) {
      Call again = calls_[i];
      if (again.stencil.write != clearing.write) continue;
      again.stencil = clearing;
      calls_.push_back(again);
    }
  }
  stencil_ = mask.outside;
  masks_.pop_back();
}

}  // namespace engine
