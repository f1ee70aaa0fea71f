#include "engine/ui/image.h"

#include "engine/draw/silhouette.h"
#include "engine/run/time.h"
#include "engine/ui/control.h"
#include "engine/ui/parts.h"

namespace engine {
namespace {

// What a clock hand has passed from the top, as a fan around the middle.
void drawWedge(Batch& batch, const Picture* picture, const Affine& to, const Area& where, const Paint& paint,
               float amount, bool mirrored) {
  Corner corners[7];
  constexpr uint16_t fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
  Vec2 size = where.size();
  auto add = [&, n = 0](Vec2 share) mutable {
    if (mirrored) share.x = 1 - share.x;
    corners[n++] = {to * (where.min + size * share), share};
  };
  add({0.5f, 0.5f});
  add({0.5f, 1});
  // The hand passes the corners of the rectangle at odd eighths; where it stands now it meets an edge.
  const Vec2 edges[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
  size_t passed = 0;
  while (passed < 4 && amount > 0.125f + 0.25f * passed) add(edges[passed++]);
  Vec2 hand{std::sin(amount * 2 * pi), std::cos(amount * 2 * pi)};
  add(Vec2{0.5f, 0.5f} + hand * (0.5f / std::max(std::abs(hand.x), std::abs(hand.y))));
  const size_t triangles = passed + 1;
  batch.mesh(picture, {corners, triangles + 2}, {fan, triangles * 3}, paint);
}

void drawTiled(Batch& batch, const Picture& picture, const Affine& to, const Area& where, const Paint& paint) {
  // Each tile covers for itself, but not the seams between them.
  const bool solid = picture.silhouette() && picture.silhouette()->solid == Area{{0, 0}, {1, 1}};
  if (solid && paint.color.a >= 1 && !paint.material && to.upright()) batch.cover(to.bounds(where));
  for (float x = where.min.x; x < where.max.x; x += picture.size.x)
    for (float top = where.max.y; top > where.min.y; top -= picture.size.y) {
      Vec2 size{std::min(picture.size.x, where.max.x - x), std::min(picture.size.y, top - where.min.y)};
      Vec2 share = {size.x / picture.size.x, size.y / picture.size.y};
      batch.picture(&picture, to, {{x, top - size.y}, {x + size.x, top}}, paint, {{0, 1 - share.y}, {share.x, 1}});
    }
}

// The part that is filled, in shares.
Area filledPart(FillDirection fill, float amount) {
  switch (fill) {
    case FillDirection::left:
      return {{1 - amount, 0}, {1, 1}};
    case FillDirection::up:
      return {{0, 0}, {1, amount}};
    case FillDirection::down:
      return {{0, 1 - amount}, {1, 1}};
    default:
      return {{0, 0}, {amount, 1}};
  }
}

}  // namespace

REFLECT(Image) { AUTHORED(picture, type, keep, fill, amount); }
REFLECT(RawImage) { AUTHORED(picture, part); }

void Image::setNativeSize() {
  if (picture) rect().setSize(picture->size);
}

float Image::neededWidth() { return picture ? picture->size.x : 0; }
float Image::neededHeight(float) { return picture ? picture->size.y : 0; }
uint32_t Image::needNumber() { return static_cast<uint32_t>(reinterpret_cast<uintptr_t>(picture) >> 4); }

// A large picture takes a few frames to come. Until then the one stays that it replaces before the player's eyes.
const Picture* Image::arrived(const Picture* wanted) {
  const bool isSeen = std::exchange(drawnAt_, Time::frame()) >= Time::frame() - 1;
  if (isSeen && drawn_ && wanted && wanted != drawn_ && wanted->large() && !wanted->prepare()) return drawn_;
  return drawn_ = wanted;
}

void Image::draw(Batch& batch, const Affine& to, const Paint& paint) {
  const Picture* shown = picture;
  if (const Control* control = partsOf(rect()).control; works(control)) shown = control->picture(shown);
  shown = arrived(shown);
  Area where = rect().area();
  const Paint tinted = ownPaint(paint);
  if (tinted.color.a <= 0 || where.empty() || (keep && !shown)) return;

  if (keep) {
    Vec2 room = where.size(), size = shown->size * std::min(room.x / shown->size.x, room.y / shown->size.y);
    where = {where.center() - size * 0.5f, where.center() + size * 0.5f};
  }
  float share = std::clamp(amount, 0.0f, 1.0f);
  if (share == 0) return;
  const bool against = fill == FillDirection::counterclockwise;
  if ((against || fill == FillDirection::clockwise) && share < 1)
    return drawWedge(batch, shown, to, where, tinted, share, against);

  Area part = filledPart(fill, share);
  Area filled = {where.min + where.size() * part.min, where.min + where.size() * part.max};
  bool sliced = shown && shown->sliced && (type == ImageType::automatic || type == ImageType::sliced);
  if (sliced)
    batch.sliced(*shown, to, filled, tinted);  // its ends stay whole when it is filled in part
  else if (shown && type == ImageType::tiled)
    drawTiled(batch, *shown, to, filled, tinted);
  else
    batch.picture(shown, to, filled, tinted, part);
}

void RawImage::draw(Batch& batch, const Affine& to, const Paint& paint) {
  if (!picture) return;
  batch.picture(picture, to, rect().area(), ownPaint(paint), part);
}

}  // namespace engine
