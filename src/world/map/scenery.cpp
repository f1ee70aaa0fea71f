/*
 * Sways pictures in the wind, sends cranes across the land and hides wild plants where the map is
 * built on or opened. Swing turns game time and place into a value from -1 to 1, from which
 * LivelySprite makes a fresh transform at each draw, so that no error adds up. CraneFlight changes
 * between resting and flying, told apart by its velocity. WildGrowth asks the map a few times a
 * second about the cell or the floor under its plants.
 */
#include "world/map/scenery.h"

#include "engine/base/random.h"
#include "world/map/main_map.h"

namespace {

// Neighbours must not move as one.
float PhaseOf(Vec2 place) { return place.x * 0.9f + place.y * 1.7f; }

float Swing(Vec2 place, float period) {
  // The remainder is taken before the narrowing to float, so that long play costs no precision.
  // 1024 whole swings end where they began, hence no jump.
  return std::sin(static_cast<float>(std::fmod(Time::game() / period, 1024)) * 2 * pi + PhaseOf(place));
}

// What looks random must not change what is random in the game.
float Between(float min, float max) {
  static Random dice(1);
  return lerp(min, max, static_cast<float>(dice.nextDouble()));
}

// What lies flat stays under a building, but must not hide any floor that the player lays.
bool Covered(const Sprite& thing, const MainMap& map) {
  const auto paved = [&](Vec3 place) {
    return map.GetTileFromWorldPosition(TilemapLayer::Ground2X2, place) != nullptr;
  };
  const Vec3 foot = thing.object().position();
  if (thing.layer != SortingLayer::Floor) return map.IsBuiltOver(foot) || paved(foot);
  const Area flat = thing.bounds();
  // Looks at points of the ellipse within the bounds. With half sizes of 0.6 and 0.3, the corner
  // gives hypot(1, 1) = 1.41 and is left out, while (0.3, 0.15) gives 0.71 and counts.
  const Vec2 half = (flat.max - flat.min) * 0.5f, step{0.3f, 0.15f};
  for (float x = -half.x; x <= half.x; x += step.x)
    for (float y = -half.y; y <= half.y; y += step.y)
      if (std::hypot(x / half.x, y / half.y) < 1 && paved(Vec3{flat.center().x + x, flat.center().y + y})) return true;
  return false;
}

}  // namespace

REFLECT(LivelySprite) { AUTHORED(lean, drift, period, pictures, interval); }

Area LivelySprite::bounds() const {
  Area still = Sprite::bounds();
  Vec2 room{std::abs(drift.x) + lean * 0.05f, std::abs(drift.y)};
  return {still.min - room, still.max + room};
}

void LivelySprite::draw(Batch& batch, const Affine& view) {
  if (!pictures.empty()) {
    // The phase is made positive because a negative float does not convert to size_t. 5 + 2.6
    // gives 7, the last of four pictures.
    auto shown = static_cast<size_t>(Time::game() / interval + std::abs(PhaseOf(object().world().origin)));
    picture = pictures[shown % pictures.size()];
  }
  // The wind comes in gusts: a slow swing carries a quicker one.
  const Vec2 place = object().world().origin;
  float swing = Swing(place, period);
  // The weights add up to 1, so the lean stays within its limit. A tenth of the place gives
  // neighbours nearly the same gust.
  float gust = lean == 0 ? swing : swing * 0.7f + Swing(place * 0.1f, period * 3.7f) * 0.3f;
  Affine wind{{1, 0}, {std::tan(radians(lean * gust)), 1}, drift * swing};
  // Takes back what the shear does to the foot, which then moves by the drift alone.
  wind.origin += place - wind.direction(place);
  Sprite::draw(batch, view * wind);
}

REFLECT(CraneFlight) { AUTHORED(over, pause, speed); }

void CraneFlight::onStart() { Rest(); }

void CraneFlight::Rest() {
  for (Object* bird : object().children()) bird->setActive(false);
  // Zero velocity marks the rest that onFrame waits out.
  velocity_ = {};
  departure_ = Time::game() + Between(pause.x, pause.y);
}

void CraneFlight::Depart() {
  bool left = Between(0, 1) < 0.5f;
  Vec2 from{left ? over.max.x : over.min.x, Between(over.min.y, over.max.y)};
  Vec2 to{left ? over.min.x : over.max.x, Between(over.min.y, over.max.y)};
  velocity_ = (to - from).normalized() * speed;
  object().setPosition(from);
  object().setLocalScale({left ? 1.0f : -1.0f, 1, 1});
  for (Object* bird : object().children()) bird->setActive(true);
}

void CraneFlight::onFrame() {
  if (velocity_ == Vec2{}) {
    if (Time::game() >= departure_) Depart();
    return;
  }
  Vec3 at = object().position() + velocity_ * Time::delta();
  object().setPosition(at);
  // Strictly beyond the edge, since a flight starts exactly on it.
  if (at.x < over.min.x || at.x > over.max.x) Rest();
}

REFLECT(WildGrowth) { AUTHORED(untilBuilt); }

void WildGrowth::onFrame() {
  if (Time::game() < nextLook_ || !MainMap::singleton()) return;
  nextLook_ = Time::game() + 0.3;
  const MainMap& map = *MainMap::singleton();
  for (Object* plant : object().children()) {
    const OverlayTilePtr& cell = map.pathMap().GetGridObject(plant->position());
    if (!cell) continue;
    // Flowers come back once the cover is gone; other growth is only switched off here.
    if (untilBuilt)
      plant->setActive(!Covered(*plant->get<Sprite>(), map));
    else if (cell->blockFlag().canBuild)
      plant->setActive(false);
  }
}
