/*
 * Stamps fading copies of a sprite out of fixed pools. SpriteParticle builds its pool in Init; its
 * onFrame then stamps a copy at each interval while playing, going round the pool, and ages the
 * active ones until they are switched off. SpriteParticleOnce takes single requests: Add puts one
 * in the first free slot and poses the sprite of the same index, and onFrame shows, fades and
 * frees it. In both, the index ties a sprite to its timing, so the paired arrays must stay in
 * step.
 */
#include "toolkit/animation/sprite_particle.h"

#include "engine/draw/sprite.h"
#include "engine/space/space.h"

namespace {

Object& NewUnit(int number, Object& parent) {
  Object& unit = *Object::create(format("rendererUnit{0}", number), &parent);
  // Nothing shows until a stamp or a request that has come due switches the unit on.
  unit.setActive(false);
  return unit;
}

// Depth never sorts here, so a copy takes its place just behind its source by order.
void Imitate(Sprite& copy, const Sprite& source, Color color) {
  copy.picture = source.picture, copy.frame = source.frame, copy.flipX = source.flipX;
  copy.layer = source.layer, copy.order = source.order - 1;
  copy.color = color;
}

}  // namespace

REFLECT(SpriteParticle) {}

Object& SpriteParticle::worldRoot() {
  static Ref<Object> root;
  if (!root) root = Object::create("SpriteParticleWorldRoot");
  return *root;
}

// The check comes first, so bad data leaves the present trail untouched. The index returns to 0
// because the new pool may be smaller than the old. lifeTime is copied here, while colour and
// functions are read from the shared data as the trail runs.
void SpriteParticle::Init(std::shared_ptr<SpriteParticleDataModule> data) {
  if (!data || data->poolSize < 1) throw std::invalid_argument("SpriteParticle needs a pool of one copy at least");
  DestroyCopies();
  dataModule = data;
  simulateCountdown = Countdown(data->interval);
  lifeTime = data->lifeTime;
  simulateIndex = 0;
  for (int i = 0; i < data->poolSize; ++i) {
    Sprite* copy = NewUnit(i, object()).add<Sprite>();
    copy->material = data->renderMaterial, copy->color = data->startColor;
    rendererPool.push_back(copy);
  }
  timer.assign(rendererPool.size(), std::numeric_limits<float>::lowest());
}

// Copies in world space hang under worldRoot() and would not go with this object, so they are
// destroyed one by one.
void SpriteParticle::DestroyCopies() {
  for (const Ref<Sprite>& copy : std::exchange(rendererPool, {}))
    if (copy) copy->object().destroy();
}

// Takes the slot stamped longest ago, even if its copy still lives. With an interval of 0.1 and a
// life of 0.5, a pool of 5 lets copies live out; a pool of 3 reuses them after 0.3. An offsetTime
// of -0.2 makes a copy start 0.2 old.
void SpriteParticle::SimulateNextUnit(Vec3 position, float offsetTime) {
  if (rendererPool.empty()) throw std::logic_error("SpriteParticle stamps before Init");
  const Sprite& source = *get<Sprite>();
  Sprite& copy = *rendererPool[simulateIndex];
  Imitate(copy, source, dataModule->startColor);

  Object& unit = copy.object();
  // A copy left in the world last time comes back under the sprite's object first, so that the
  // local scale set below is relative to the source.
  unit.setParent(&object(), Keep::Local);
  unit.setLocalRotation({});
  unit.setLocalScale(Vec3(1, 1, 1) * (1 + dataModule->extendSizeScale));
  unit.setPosition(position);
  if (dataModule->worldSpace) {
    unit.setParent(&worldRoot());
    Space::setRotation(unit, Space::rotation(object()));
  }
  // Read after the change of parent, since onFrame sets the local scale under whichever parent the
  // copy ended with.
  startScale = unit.localScale();
  unit.setActive(true);
  timer[simulateIndex] = Time::game() + offsetTime;
  simulateIndex = (simulateIndex + 1) % rendererPool.size();
}

void SpriteParticle::onFrame() {
  if (!dataModule) return;
  // The countdown is asked before isPlaying, so it is still polled while the trail is stopped.
  if (simulateCountdown.IfCountdownOverThenFlushWithIntervalMode() && isPlaying)
    SimulateNextUnit(object().position() + dataModule->startPositionOffset + Vec3(0, 0, 0.001f));
  for (size_t i = 0; i < rendererPool.size(); ++i) {
    const Ref<Sprite> copy = rendererPool[i];
    if (!copy || !copy->object().active()) continue;
    const auto age = static_cast<float>(Time::game() - timer[i]);
    // With a lifeTime of 0 this already holds at age 0, which keeps the divisions below from
    // dividing by zero.
    if (age >= lifeTime) {
      copy->object().setActive(false);
      continue;
    }
    if (dataModule->alphaFunction) copy->color.a = dataModule->alphaFunction(age / lifeTime);
    // Scales from startScale, not from the present scale, so the factors do not pile up from frame
    // to frame.
    if (dataModule->scaleFunction) copy->object().setLocalScale(startScale * dataModule->scaleFunction(age / lifeTime));
  }
}

REFLECT(SpriteParticleOnce) {}

Ref<SpriteParticleOnce> SpriteParticleOnce::singleton() {
  static Ref<SpriteParticleOnce> made;
  if (made) return made;
  made = Object::create("Sprite Particle Once")->add<SpriteParticleOnce>();
  made->Init();
  return made;
}

// Each sprite sits beneath a holder, and scaling the holder makes the sprite grow around the
// holder's position. Filled slots are left alone.
void SpriteParticleOnce::Init() {
  for (int i = 0; i < poolSize; ++i)
    if (!rendererPool[i]) rendererPool[i] = Object::create("sprite", &NewUnit(i, object()))->add<Sprite>();
}

void SpriteParticleOnce::Add(std::shared_ptr<SpriteParticleOnceDataModule> dataModule) {
  if (!dataModule || !dataModule->renderer) throw std::invalid_argument("An afterimage needs a sprite to copy");
  SpriteParticleOnceDataModule& data = *dataModule;
  // This writes into the caller's object: to be added again, it needs orderTime set below 0, or
  // its age counts from the first time.
  if (data.orderTime < 0) data.orderTime = Time::game();
  const auto slot = std::find(dataModuleArray.begin(), dataModuleArray.end(), nullptr);
  if (slot == dataModuleArray.end()) return;
  *slot = dataModule;

  Sprite& copy = *rendererPool[slot - dataModuleArray.begin()];
  Imitate(copy, *data.renderer, data.startColor);
  if (data.renderMaterial) copy.material = data.renderMaterial;
  const Object& source = data.renderer->object();
  Object& holder = *copy.object().parent();
  holder.setPosition(source.position() + data.startPositionOffset + data.ancherOffset);
  holder.setLocalScale(source.scale() * (1 + data.extendSizeScale));
  Space::setRotation(holder, Space::rotation(source));
  // Comes last, because moving or scaling the holder moves the sprite too. With the source at x 5,
  // no start offset and an anchor of 2, the holder stands at 7 and the sprite at 5; doubling the
  // holder's scale takes the sprite to 3.
  copy.object().setPosition(holder.position() - data.ancherOffset);
}

void SpriteParticleOnce::onFrame() {
  for (int i = 0; i < poolSize && rendererPool[i]; ++i) {
    auto& data = dataModuleArray[i];
    const double age = data ? Time::game() - data->orderTime - data->delayTime : 0;
    // Freed before setActive, so the holder is hidden in the same frame. Ordered at 10 with a
    // delay of 1 and a life of 2, a copy shows after 11 and is freed once 13 has passed.
    if (data && age > data->lifeTime) data = nullptr;
    Object& holder = *rendererPool[i]->object().parent();
    holder.setActive(data && age > 0);
    if (!holder.active()) continue;
    const auto share = static_cast<float>(age / data->lifeTime);
    if (data->alphaFunction) rendererPool[i]->color.a = data->alphaFunction(share);
    // A copy that outlives its source keeps its last size.
    if (data->scaleFunction && data->renderer)
      holder.setLocalScale(data->renderer->object().scale() * (1 + data->extendSizeScale) * data->scaleFunction(share));
  }
}
