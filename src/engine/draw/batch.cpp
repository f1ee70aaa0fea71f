/*
 * Turns pictures, letters and triangles into cut, coloured vertices and groups them into calls.
 * The drawing methods drop what is transparent or outside the clip, make an Ink from the paint and
 * end in quad(), outlined() or polygon(); picture() and sliced() also record the pixels they hide.
 * Vertices are added first, then shape() claims the last ones and joins them to the running call
 * if texture, look and stencil agree. Clips are cut here by geometry, while masks become stencil
 * bits that the calls carry. Some scratch memory is static and shared by all batches, so drawing
 * belongs to one thread.
 */
#include "engine/draw/batch.h"

#include <bit>
#include <cstring>

#include "engine/draw/contour.h"
#include "engine/draw/convex.h"
#include "engine/draw/picture.h"
#include "engine/draw/silhouette.h"
#include "engine/draw/triangles.h"

namespace engine {
namespace {

constexpr size_t deepestMask = 8;
constexpr float worthAnOutline = 80;      // pixels saved; fewer do not pay for its triangles
constexpr float worthCovering = 0.0002f;  // of the target
constexpr float worthAContour = 0.001f;   // of the target, for a picture to cover row by row
constexpr float worthBands = 150;         // pixels saved beyond the outline

constexpr Area wholePicture{{0, 0}, {1, 1}};

float areaOf(const Area& area) { return area.size().x * area.size().y; }

// Triangles that overlap count twice. Winding does not matter, because each cross product loses
// its sign.
float areaOf(std::span<const Corner> corners, std::span<const uint16_t> triangles) {
  float twice = 0;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const Vec2 first = corners[triangles[i]].at;
    twice += std::abs(cross(corners[triangles[i + 1]].at - first, corners[triangles[i + 2]].at - first));
  }
  return twice / 2;
}

// Of so many pixels in plain colour.
bool worthACall(float pixels, Vec2 target) { return pixels > std::max(0.1f * target.x * target.y, 10'000.0f); }

// From one rectangle onto another.
Affine stretch(const Area& from, const Area& onto) {
  // The source must have width and height, as both divide. From 0.5 to 1 onto 100 to 200 gives a
  // scale of 200 and an origin of 100 - 0.5 * 200 = 0.
  const Vec2 scale{onto.size().x / from.size().x, onto.size().y / from.size().y};
  return {{scale.x, 0}, {0, scale.y}, onto.min - from.min * scale};
}

// The added half makes the cast round: 0.5 becomes 128, not 127.
uint8_t toByte(float v) { return static_cast<uint8_t>(std::clamp(v, 0.0f, 1.0f) * 255 + 0.5f); }
uint16_t toShort(float v) { return static_cast<uint16_t>(std::clamp(v, 0.0f, 1.0f) * 65535 + 0.5f); }

// Multiplies bytes as shares of one: 128 tinted by 0.5 becomes 64.
void tint(uint8_t (&color)[4], const Color& by) {
  for (auto [part, value] : {std::pair{0, by.r}, {1, by.g}, {2, by.b}, {3, by.a}})
    color[part] = toByte(static_cast<float>(color[part]) / 255 * value);
}

bool inside(const Area& inner, const Area& outer) {
  return inner.min.x >= outer.min.x && inner.min.y >= outer.min.y && inner.max.x <= outer.max.x &&
         inner.max.y <= outer.max.y;
}

// Cuts the first edge off a stretch of a rectangle and moves what lies on it along.
void trim(float& from, float& to, float& uvFrom, float& uvTo, float min, float max) {
  // Lengths and starts are kept before either end moves, so the second cut is still measured on
  // the uncut stretch. A stretch of 0 to 10 with uv 0 to 1, cut to 2 to 8, ends with uv 0.2 to
  // 0.8.
  float length = to - from, uvLength = uvTo - uvFrom, start = from, uvStart = uvFrom;
  if (from < min) {
    from = min;
    uvFrom = uvStart + uvLength * (min - start) / length;
  }
  if (to > max) {
    to = max;
    uvTo = uvStart + uvLength * (max - start) / length;
  }
}

// Tells whether what lies below may be left out. Additive light lets it through, and effects
// beyond white are not relied on to stay opaque.
bool hides(const Paint& paint) {
  const Look* look = paint.material;
  return paint.color.a >= 1 && !(look && (look->additive || look->effect > Effect::white));
}

// The upright rectangle within one that may lean, as a tree does in the wind. Empty if it leans far.
Area uprightWithin(const Affine& to, const Area& area) {
  // Each side of the bounds gives way by the whole shear: a square of 100 whose top is shifted by
  // 10 has bounds of 0 to 110 and keeps 10 to 100, which lies inside it at all heights.
  const Area around = to.bounds(area);
  const Vec2 lean{std::abs(to.y.x) * area.size().y, std::abs(to.x.y) * area.size().x};
  return {around.min + lean, around.max - lean};
}

// The piece between two neighbouring lines, so `lines` needs one entry more than there are bands.
Silhouette bandOf(const Contour& contour, size_t band) {
  const Contour::Line &low = contour.lines[band], &high = contour.lines[band + 1];
  return {.outline = {{{low.left, low.y}, {low.right, low.y}, {high.right, high.y}, {high.left, high.y}}},
          .corners = 4};
}

// Row by row of the grid that remembers covers, so that none of its cells falls between two of them.
void coverRows(Batch& batch, const Contour& contour, const Affine& placed, const Area& filled) {
  const Area shown = uprightWithin(placed, filled).cut(batch.visible());
  // Pictures that stand upside down are left out as well: the rows below divide by the y scale and
  // count upwards.
  if (shown.empty() || areaOf(shown) < worthAContour * areaOf({{}, batch.targetSize()}) || placed.y.y <= 0) return;
  // Leads from the contour's cells, as column and row, to pixels.
  const Affine to = placed * stretch({{}, {Contour::cells, Contour::cells}}, contour.area);
  const float height = batch.targetSize().y / Triangles::rows, narrowest = batch.targetSize().x / Triangles::columns;
  const float rise = to.x.y * Contour::cells;  // from one end of a row of cells to the other
  auto cellAt = [](float at) { return static_cast<int>(std::min(std::max(0.0f, at), Contour::cells - 1.0f)); };
  // Takes the grid rows that lie wholly in `shown`: with a height of 10 and 13 to 47 shown, these
  // are 20 to 30 and 30 to 40.
  for (float row = std::ceil(shown.min.y / height); (row + 1) * height <= shown.max.y; ++row) {
    const float low = row * height, high = low + height;
    // The range of cells this row of pixels can touch anywhere along its width. If the picture's
    // rows rise to one side, the range widens by that rise, so that no touched cell is missed.
    const float from = (low - to.origin.y - std::max(rise, 0.0f)) / to.y.y;
    const float upTo = (high - to.origin.y - std::min(rise, 0.0f)) / to.y.y;
    // In a leaning picture the columns shift sideways between the lowest and highest of these
    // cells. `start` is taken at the middle, and a run later loses half the shift at both ends.
    const float start = to.origin.x + to.y.x * (from + upTo) / 2, lean = std::abs(to.y.x) * (upTo - from) / 2;
    uint64_t opaque = ~uint64_t{0};
    // A column stays only if it is opaque in all the cells touched.
    for (int cell = cellAt(from), last = cellAt(upTo); cell <= last; ++cell) opaque &= contour.opaque[cell];
    // Adding the lowest set bit carries through its run, and the AND then drops that run: 0110110
    // becomes 0110000.
    for (; opaque; opaque &= opaque + (opaque & -opaque)) {  // one run of bits after the other
      const int first = std::countr_zero(opaque), end = first + std::countr_one(opaque >> first);
      const float a = start + to.x.x * static_cast<float>(first), b = start + to.x.x * static_cast<float>(end);
      // In a mirrored picture to.x.x is negative and `a` lies to the right of `b`.
      const Area run{{std::min(a, b) + lean, low}, {std::max(a, b) - lean, high}};
      if (run.size().x > narrowest) batch.cover(run.cut(shown));
    }
  }
}

// How closely a whole picture is cut out: closer paints fewer pixels, and costs more triangles.
enum class Cut { rectangle, outline, bands };

Cut cutOf(const Silhouette& silhouette, const Area& filled, const Affine& placed) {
  const float pixels = std::abs(placed.determinant());
  const Contour* contour = silhouette.contour.get();
  if (contour && (areaOf(filled) - silhouette.saved - contour->size) * pixels > worthBands) return Cut::bands;
  return silhouette.saved * pixels > worthAnOutline ? Cut::outline : Cut::rectangle;
}

bool scrolls(const Paint& paint) { return paint.material && paint.material->effect == Effect::scroll; }

struct Patch {
  Area where, onSheet;
};

// The sheets keep only what holds colour.
Patch patchOf(Area where, Area part, const Area& filled, const SheetPlace& place) {
  // Here the part is cut and `where` follows: if the picture is filled from 0.1 on, a full part
  // drawn at 0 to 100 shrinks to 10 to 100.
  if (!inside(part, filled)) {
    trim(part.min.x, part.max.x, where.min.x, where.max.x, filled.min.x, filled.max.x);
    trim(part.min.y, part.max.y, where.min.y, where.max.y, filled.min.y, filled.max.y);
  }
  const Vec2 size = place.max - place.min;
  return {where, {place.min + part.min * size, place.min + part.max * size}};
}

}  // namespace

// A paint made ready for vertices.
struct Batch::Ink {
  int texture;
  int look;
  uint8_t color[4], dark[3], layer;
  bool flat = false;
};

struct Batch::Point {
  Vec2 at, uv;
  Color color;

  Point mixed(const Point& o, float t) const { return {lerp(at, o.at, t), lerp(uv, o.uv, t), lerp(color, o.color, t)}; }
};

void Batch::begin(Vec2 size) {
  size_ = size;
  vertices_.clear();
  shapes_.clear();
  covers_.clear();
  indices_.clear();
  calls_.clear();
  looks_.clear();
  masks_.clear();
  // The whole target is the first clip and popClip() leaves it in place, so clips_.back() can be
  // read at any time.
  clips_.assign(1, {{0, 0}, size});
  stencil_ = {};
  background_.reset();
}

void Batch::fill(const Color& color) {
  // An opaque colour over everything hides all that was collected, so that is forgotten.
  // Translucent, or under a mask or clip, the colour is drawn as an ordinary shape.
  if (color.a < 1 || !masks_.empty() || clips_.size() > 1) return picture(nullptr, {}, {{}, size_}, {color});
  begin(size_);
  background_ = color;
}

// Without a picture the texture is -1 and the layer carries the noPicture mark, which lets the
// shape join a call of any texture.
Batch::Ink Batch::inkOf(const Paint& paint, const SheetPlace& place, bool picture, const Affine& to, Vec2 middle) {
  Ink ink{picture ? place.texture : -1, -1, {}, {}, static_cast<uint8_t>(picture ? place.layer : noPicture)};
  Color dark = paint.dark;
  if (const Look* look = paint.material) {
    if (look->additive) ink.layer |= light;
    // With dark equal to the colour, black and white texels come out the same and just the
    // picture's alpha is left.
    if (look->effect == Effect::white) dark = paint.color;
    if (look->effect == Effect::outline && dark.a <= 0) dark = look->tint;
    // Effects beyond white need values of their own in the shader, kept in looks_. An entry equal
    // to the last one is used again, as a new index would split the call.
    if (look->effect > Effect::white) {
      PlacedLook placed{*look, {}, {}};
      if (look->effect == Effect::scroll || look->effect == Effect::shine) {
        placed.min = place.min;
        placed.max = place.max;
      }
      if (look->effect == Effect::hole) {
        // The hole is measured in pixels, so its centre and radius go through `to`; the radius
        // takes the scale of the x axis.
        placed.min = to * (middle + look->center);
        placed.max.x = to.x.length() * look->radius;
      }
      if (looks_.empty() || looks_.back() != placed) looks_.push_back(placed);
      ink.look = static_cast<int>(looks_.size()) - 1;
    }
  }
  ink.color[0] = toByte(paint.color.r);
  ink.color[1] = toByte(paint.color.g);
  ink.color[2] = toByte(paint.color.b);
  ink.color[3] = toByte(paint.color.a);
  ink.dark[0] = toByte(dark.r);
  ink.dark[1] = toByte(dark.g);
  ink.dark[2] = toByte(dark.b);
  return ink;
}

// Plain colour fits a call of any texture: plain, then texture 2, then plain again make one call,
// which takes on texture 2 at the second shape. A new call begins at the shape about to be added,
// so shape() must call this before its push.
void Batch::call(const Ink& ink) {
  if (!calls_.empty()) {
    Call& last = calls_.back();
    bool sameTexture = ink.texture < 0 || last.texture < 0 || ink.texture == last.texture;
    if (sameTexture && last.look == ink.look && last.stencil == stencil_ && last.flat == ink.flat) {
      if (last.texture < 0) last.texture = ink.texture;
      return;
    }
  }
  calls_.push_back({static_cast<uint32_t>(shapes_.size()), 0, ink.texture, ink.look, stencil_, ink.flat});
}

void Batch::shape(const Area& bounds, size_t corners, const Ink& ink) {
  call(ink);
  shapes_.push_back({bounds, static_cast<uint32_t>(vertices_.size() - corners), static_cast<uint32_t>(corners)});
  ++calls_.back().count;
}

// Under a mask nothing counts as hidden, since the drawing may not show everywhere. `below` is the
// number of shapes so far, so a cover has to be recorded before the shape that hides, or that
// shape would be left out too.
void Batch::cover(const Area& pixels) {
  if (masks_.empty()) covers_.push_back({pixels.cut(clips_.back()), static_cast<uint32_t>(shapes_.size())});
}

void Batch::coverWith(const Affine& to, const Area& solid, const Paint& paint) {
  if (solid.empty() || !hides(paint)) return;
  const Area pixels = uprightWithin(to, solid);
  // On a target of 1920 x 1080 this asks for about 415 pixels.
  if (!pixels.empty() && areaOf(pixels) >= worthCovering * size_.x * size_.y) cover(pixels);
}

void Batch::add(Vec2 at, Vec2 uv, const Ink& ink) {
  Vertex& vertex = vertices_.emplace_back();
  vertex.at = at;
  vertex.u = toShort(uv.x);
  vertex.v = toShort(uv.y);
  std::memcpy(vertex.color, ink.color, sizeof ink.color);
  std::memcpy(vertex.dark, ink.dark, sizeof ink.dark);
  vertex.layer = ink.layer;
}

void Batch::picture(const Picture* picture, const Affine& to, const Area& where, const Paint& paint, const Area& part) {
  const Area bounds = to.bounds(where);
  if (paint.color.a <= 0 || !bounds.overlaps(clips_.back())) return;
  if (!picture) {
    Ink ink = inkOf(paint, {}, false, to, where.center());
    // Wide plain areas leave the textured call for a flat one. On 1920 x 1080 that takes more than
    // 207,360 pixels; on small targets the floor of 10,000 holds.
    ink.flat = ink.look < 0 && worthACall(areaOf(bounds.cut(clips_.back())), size_);
    coverWith(to, where, paint);
    return quad(to, where, {}, ink, nullptr);
  }
  const Area& filled = picture->filled();
  // An empty part, such as a middle without width from sliced(), still counts if it lies within
  // the filled area.
  if (!inside(part, filled) && !part.overlaps(filled)) return;
  const SheetPlace place = picture->place();
  if (place.texture < 0) return;
  const Ink ink = inkOf(paint, place, true, to, where.center());

  // An empty part goes straight to the quad below, as stretch() would divide by its size.
  if (const Silhouette* silhouette = picture->silhouette(); silhouette && !part.empty()) {
    const Affine placed = to * stretch(part, where);
    coverWith(placed, silhouette->solid.cut(part), paint);
    // Outline and bands fit the whole picture at rest; scrolling moves its colours across those
    // edges.
    if (part == wholePicture && !scrolls(paint)) {
      const Contour* contour = silhouette->contour.get();
      if (contour && hides(paint)) coverRows(*this, *contour, placed, filled);
      const Cut cut = cutOf(*silhouette, filled, placed);
      if (cut == Cut::outline) return outlined(*silhouette, placed, place, ink);
      if (cut == Cut::bands) {
        for (size_t i = 0; i < Contour::bands; ++i) outlined(bandOf(*contour, i), placed, place, ink);
        return;
      }
    }
  }
  const Patch patch = patchOf(where, part, filled, place);
  quad(to, patch.where, patch.onSheet, ink, nullptr);
}

void Batch::outlined(const Silhouette& silhouette, const Affine& to, const SheetPlace& place, const Ink& ink) {
  const size_t count = silhouette.corners;
  // Shared by all calls of this method, and room for eight: a silhouette may not have more
  // corners.
  static std::array<Point, 8> points;  // making them costs as much as filling them
  const Vec2 start = to * silhouette.outline[0];
  Area bounds{start, start};
  for (size_t i = 0; i < count; ++i) {
    const Vec2 share = silhouette.outline[i], at = to * share;
    points[i].at = at;
    points[i].uv = place.min + share * (place.max - place.min);
    bounds = bounds.joined({at, at});
  }
  if (!bounds.overlaps(clips_.back())) return;
  if (!inside(bounds, clips_.back())) return polygon({points.data(), count}, ink, nullptr);
  for (size_t i = 0; i < count; ++i) add(points[i].at, points[i].uv, ink);
  shape(bounds, count, ink);
}

void Batch::place(const SheetPlace& place, const Affine& to, const Area& where, const Paint& paint,
                  const std::array<Color, 4>* corners) {
  if (place.texture < 0 || paint.color.a <= 0) return;
  quad(to, where, {place.min, place.max}, inkOf(paint, place, true, to, where.center()), corners);
}

// Wholly inside the clip, the four corners are used as they are. An upright rectangle that hangs
// over is trimmed together with its uv. Anything else goes to polygon(), also if the corners have
// colours, because a trimmed corner would need a mixed one.
void Batch::quad(const Affine& to, const Area& where, const Area& uv, const Ink& ink,
                 const std::array<Color, 4>* corners) {
  Area bounds = to.bounds(where);
  const Area& clip = clips_.back();
  if (!bounds.overlaps(clip)) return;
  // Trimming pairs bounds.min with uv.min, which is true only if neither axis is mirrored.
  bool upright = to.upright() && to.x.x > 0 && to.y.y > 0;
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

  const size_t first = vertices_.size();
  if (whole) {
    Vec2 corner = to * where.min, x = to.x * where.size().x, y = to.y * where.size().y;
    add(corner, uv.min, ink);
    add(corner + x, {uv.max.x, uv.min.y}, ink);
    add(corner + x + y, uv.max, ink);
    add(corner + y, {uv.min.x, uv.max.y}, ink);
  } else {
    Area cut = uv;
    trim(bounds.min.x, bounds.max.x, cut.min.x, cut.max.x, clip.min.x, clip.max.x);
    trim(bounds.min.y, bounds.max.y, cut.min.y, cut.max.y, clip.min.y, clip.max.y);
    add(bounds.min, cut.min, ink);
    add({bounds.max.x, bounds.min.y}, {cut.max.x, cut.min.y}, ink);
    add(bounds.max, cut.max, ink);
    add({bounds.min.x, bounds.max.y}, {cut.min.x, cut.max.y}, ink);
  }
  // The colours are in the same order in which both branches added the corners.
  for (size_t i = 0; corners && i < 4; ++i) tint(vertices_[first + i].color, (*corners)[i]);
  shape(bounds, 4, ink);
}

// A convex shape that may hang over the clip, or over the part of its picture that exists.
void Batch::polygon(std::span<const Point> points, const Ink& ink, const Area* onPicture) {
  static Convex<Point> kept;
  kept.assign(points);
  kept.keepWithin(clips_.back());
  // This second cut goes by uv, so that a triangle reaching past the filled part takes nothing
  // from the sheet there.
  if (onPicture) kept.keepWithin(*onPicture, &Point::uv);
  // Returns before shape(), which would otherwise record a shape without corners.
  if (kept.points().empty()) return;

  Area bounds{kept.points()[0].at, kept.points()[0].at};
  for (const auto& [at, uv, c] : kept.points()) {
    add(at, uv, ink);
    bounds = bounds.joined({at, at});
    if (c != Color{}) tint(vertices_.back().color, c);
  }
  shape(bounds, kept.points().size(), ink);
}

void Batch::mesh(const Picture* picture, std::span<const Corner> corners, std::span<const uint16_t> triangles,
                 const Paint& paint) {
  if (corners.empty() || paint.color.a <= 0) return;
  SheetPlace place;
  if (picture && (place = picture->place()).texture < 0) return;

  const Affine toSheet = stretch(wholePicture, {place.min, place.max});
  const Area filled = picture ? toSheet.bounds(picture->filled()) : Area{};
  Ink ink = inkOf(paint, place, picture);
  ink.flat = !picture && ink.look < 0 && worthACall(areaOf(corners, triangles), size_);
  // Indices left over after the last full three are ignored. Each triangle becomes a shape of its
  // own, and cutting may give it more than three corners.
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    Point points[3];
    for (size_t k = 0; k < 3; ++k)
      points[k] = {corners[triangles[i + k]].at, toSheet * corners[triangles[i + k]].uv, {}};
    polygon(points, ink, picture ? &filled : nullptr);
  }
}

void Batch::sliced(const Picture& picture, const Affine& to, const Area& where, const Paint& paint, float scale) {
  const Insets& slice = picture.slice;
  Vec2 size = where.size();
  // Margins that do not fit side by side shrink together.
  float fitX = std::min(1.0f, size.x / std::max(1e-6f, (slice.left + slice.right) * scale));
  float fitY = std::min(1.0f, size.y / std::max(1e-6f, (slice.bottom + slice.top) * scale));
  // Both directions take the smaller fit, so the corners keep their proportions. Margins of 20 and
  // 20 in a width of 30 fit at 0.75.
  float fit = std::min(fitX, fitY) * scale;
  const float x[] = {where.min.x, where.min.x + slice.left * fit, where.max.x - slice.right * fit, where.max.x};
  const float y[] = {where.min.y, where.min.y + slice.bottom * fit, where.max.y - slice.top * fit, where.max.y};
  struct Part {
    float from, to;
  };
  // The middle stretches, but it is cut rather than squeezed: squeezed edges would blur.
  auto parts = [fit](float before, float after, float whole, float room) {
    // A picture 100 wide with margins of 20, a fit of 1 and room for 30 shows its stretch from 35
    // to 65. With room for 200 the whole middle of 60 is shown and stretched.
    float middle = whole - before - after, shown = std::min(middle, fit > 0 ? room / fit : middle);
    float from = before + (middle - shown) / 2;
    return std::array<Part, 3>{{{0, before / whole}, {from / whole, (from + shown) / whole}, {1 - after / whole, 1}}};
  };
  const auto u = parts(slice.left, slice.right, picture.size.x, x[2] - x[1]);
  const auto v = parts(slice.bottom, slice.top, picture.size.y, y[2] - y[1]);
  // Each of the nine parts covers for itself, but not the seams between them.
  if (const Silhouette* silhouette = picture.silhouette()) {
    const Area& solid = silhouette->solid;
    // If the solid area spans the middle, its edges lie in the margins, which are drawn at `fit`.
    // So the cover is measured inwards from the outer corners at that scale: a solid.min of 0.05
    // in a picture of 100 starts it 5 units in at a fit of 1.
    if (inside({{u[0].to, v[0].to}, {u[2].from, v[2].from}}, solid)) {
      const Vec2 whole = picture.size * fit;
      coverWith(to, {where.min + solid.min * whole, where.max - (Vec2{1, 1} - solid.max) * whole}, paint);
    }
  }
  for (size_t row = 0; row < 3; ++row)
    for (size_t column = 0; column < 3; ++column) {
      Area cell{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
      if (!cell.empty())
        this->picture(&picture, to, cell, paint, {{u[column].from, v[row].from}, {u[column].to, v[row].to}});
    }
}

void Batch::pushClip(const Area& pixels) {
  Area both = clips_.back().cut(pixels);
  // Clips that do not meet leave a point and not a rectangle turned inside out. It is pushed all
  // the same, so that the pops match.
  if (both.empty()) both.max = both.min;
  clips_.push_back(both);
}

void Batch::popClip() {
  if (clips_.size() > 1) clips_.pop_back();
}

void Batch::pushMask(bool inverted) {
  // Pushed even beyond the deepest level, so that maskDrawn() and popMask() find their entry. Such
  // a mask leaves the stencil alone.
  masks_.push_back({calls_.size(), 0, inverted, stencil_});
  if (masks_.size() > deepestMask) return;
  // Each level has its own bit: 1, 2, 4 and so on. `care` still holds just the outer masks, so the
  // shape leaves marks only where those let it.
  stencil_.write = static_cast<uint8_t>(1 << (masks_.size() - 1));
  stencil_.value |= stencil_.write;
}

void Batch::maskDrawn() {
  Mask& mask = masks_.back();
  mask.to = calls_.size();
  if (masks_.size() > deepestMask) return;
  uint8_t bit = stencil_.write;
  // Two masks in one another end with care 3 and value 3. If the inner one is inverted, value
  // stays 1, which asks for pixels it did not mark.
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
      // A copy, as the push below may move calls_ in memory.
      Call again = calls_[i];
      // Masks nested within the shape write other bits and have already taken theirs away.
      if (again.stencil.write != clearing.write) continue;
      // With care and value at 0 this writes a zero wherever the shape was drawn, so the next mask
      // of this level finds no old marks.
      again.stencil = clearing;
      calls_.push_back(again);
    }
  }
  stencil_ = mask.outside;
  masks_.pop_back();
}

}  // namespace engine
