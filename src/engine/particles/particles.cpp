#include "engine/particles/particles.h"

#include "engine/base/random.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/world/object.h"

namespace engine {
namespace {

constexpr float pixelsOfWidgets = 160;  // a unit of the world is as long in a window as on the map
constexpr size_t mostDead = 64;         // that lie before the living ones in any case

std::vector<Particles*> systems;
// A source of their own: what looks random must not change what is random in the game.
Random dice(1);

float between(float min, float max) { return lerp(min, max, static_cast<float>(dice.nextDouble())); }

Vec2 toward(float angle) {
  float a = radians(angle);
  return {std::cos(a), std::sin(a)};
}

}  // namespace

REFLECT(Particles) {
  AUTHORED(picture, frames, count, rate, loop, life, playOnEnable, ahead, simulationSpeed, from, radius, area, speed,
           turn, spread, gravity, spin, orbit, waver, size, alpha, fade, endColor);
  METHODS(play, stop, clear);
}

void Particles::advanceAll() {
  for (size_t i = 0; i < systems.size(); ++i) systems[i]->advance(Time::delta() * systems[i]->simulationSpeed);
}

void Particles::onEnable() {
  Renderer::onEnable();
  [[maybe_unused]] static const int entered = App::atPhase(Phase::Particles, &Particles::advanceAll);
  systems.push_back(this);
  if (playOnEnable) play();
}

void Particles::onDisable() {
  Renderer::onDisable();
  std::erase(systems, this);
  clear();
}

void Particles::play() {
  if (!effective()) return;  // it begins by itself when it shows
  emitting_ = true;
  left_ = count;
  next_ = time_;
  // All the room at once: a loop would go on asking for more until its dead are first cleared away.
  const float alive = loop && interval() > 0 ? life / interval() : static_cast<float>(count);
  living_.reserve(static_cast<size_t>(std::clamp(alive, 0.0f, 1000.0f)) * (loop ? 2 : 1) + (loop ? mostDead + 4 : 0));
  // What has been going on for a while does not keep time with its neighbours.
  if (loop && ahead > 0) next_ -= between(0, interval());
  advance(ahead);
}

void Particles::stop() { emitting_ = false; }

void Particles::clear() {
  stop();
  living_.clear();
  first_ = 0;
}

float Particles::interval() const {
  return rate > 0 ? 1 / rate : loop && count > 0 ? life / static_cast<float>(count) : 0;
}

void Particles::advance(double seconds) {
  time_ += seconds;
  const float interval = this->interval();
  while (emitting_ && next_ <= time_) {
    if (loop && interval <= 0) break;
    // Those that would be dead already are left out, however long the frame was.
    if (next_ + life > time_)
      emit(next_);
    else if (loop)
      next_ += interval * std::floor((time_ - life - next_) / interval);
    next_ += interval;
    if (!loop && --left_ <= 0) emitting_ = false;
  }
  while (first_ < living_.size() && living_[first_].birth + life <= time_) ++first_;
  if (first_ == living_.size() || (first_ > mostDead && first_ * 2 > living_.size())) {
    living_.erase(living_.begin(), living_.begin() + static_cast<ptrdiff_t>(first_));
    first_ = 0;
  }
}

void Particles::emit(double birth) {
  Particle p{birth, from, toward(turn + between(-spread, spread) / 2) * speed, 0};
  if (orbit != 0) {
    p.angle = between(0, 360);
  } else {
    p.place += toward(between(0, 360)) * (radius * std::sqrt(between(0, 1)));
    p.place += Vec2{between(-area.x, area.x), between(-area.y, area.y)} / 2;
    if (waver != 0) p.angle = between(0, 360);
  }
  living_.push_back(p);
}

Area Particles::bounds() const {
  float reach = from.length() + radius + area.length() / 2 + speed * life + std::abs(gravity) * life * life / 2 + waver;
  if (picture) reach += std::max(size.x, size.y) * picture->size.length() / picture->pixelsPerUnit;
  const Affine& world = object().world();
  float scale = std::max(world.x.length(), world.y.length());
  Vec2 half{reach * scale, reach * scale};
  return {world.origin - half, world.origin + half};
}

void Particles::draw(Batch& batch, const Affine& view) { drawParticles(batch, view * object().world(), paint()); }

void Particles::draw(Batch& batch, const Affine& to, const Paint& paint) {
  Affine unit{{pixelsOfWidgets, 0}, {0, pixelsOfWidgets}, {}};
  drawParticles(batch, to * unit, {color * paint.color, dark, material ? material : paint.material});
}

void Particles::drawParticles(Batch& batch, const Affine& to, const Paint& paint) const {
  // Without the own rotation, which is for the pictures.
  float tilt = object().localRotation().z;
  Affine space = to;
  if (tilt != 0) {
    Vec2 across = toward(tilt), scale = object().localScale().xy();
    Affine turned = Affine{across, {-across.y, across.x}, {}} * Affine{{scale.x, 0}, {0, scale.y}, {}};
    space = to * turned.inverse() * Affine{{scale.x, 0}, {0, scale.y}, {}};
  }
  const Area where = picture ? picture->worldArea() : Area{{-0.05f, -0.05f}, {0.05f, 0.05f}};
  const int strip = picture && frames ? picture->frames : 1;
  const bool recoloured = endColor != Color{};

  for (size_t i = first_; i < living_.size(); ++i) {
    const Particle& p = living_[i];
    float age = static_cast<float>(time_ - p.birth), part = age / life;
    Vec2 at = p.place + p.velocity * age;
    at.y -= gravity * age * age / 2;
    if (orbit != 0) at += toward(p.angle + orbit * age) * Vec2{radius, radius / 2};
    if (waver != 0) at.x += std::sin(radians(p.angle) + age * 2.5f) * waver;

    Paint own = paint;
    if (recoloured) own.color = own.color * lerp(Color{}, endColor, part);
    own.color.a *= lerp(alpha.x, alpha.y, part);
    if (part < fade.x) own.color.a *= part / fade.x;
    if (1 - part < fade.y) own.color.a *= (1 - part) / fade.y;

    float scale = lerp(size.x, size.y, part), angle = tilt + spin * age;
    Vec2 across = angle == 0 ? Vec2{scale, 0} : toward(angle) * scale;
    Affine place = space * Affine{across, {-across.y, across.x}, at};
    Area frame =
        strip > 1 ? picture->frame(std::min(strip - 1, toInt(part * static_cast<float>(strip)))) : Area{{0, 0}, {1, 1}};
    batch.picture(picture, place, where, own, frame);
  }
}

}  // namespace engine
