/*
 * Keeps a demonstration scene in motion: a runner swings from side to side and leaves fading
 * copies, while a countdown deals blows to a victim, each with a shake and a growing echo. The
 * health bar gets this component as its target and reads it through IHPBar, so a blow only has to
 * change `health`.
 */
#include "devtools/gallery/toolkit_gallery.h"

#include "engine/draw/sprite.h"
#include "toolkit/animation/object_parts.h"
#include "toolkit/animation/sprite_particle.h"

REFLECT(ToolkitGallery) { AUTHORED(portrait, runner, victim); }

static float FadeOut(float share) { return 0.6f * (1 - share); }

void ToolkitGallery::onStart() {
  HPBar::singleton()->SetTarget(get<IHPBar>());
  auto trail = std::make_shared<SpriteParticleDataModule>();
  trail->poolSize = 5, trail->interval = 0.12f, trail->lifeTime = 0.5f, trail->worldSpace = true;
  trail->alphaFunction = FadeOut;
  runner->get<SpriteParticle>()->Init(trail);
  runner->get<SpriteParticle>()->Play();
}

void ToolkitGallery::onFrame() {
  runner->setLocalPosition({1.5f * static_cast<float>(std::sin(Time::game() * 3)), 0});
  if (nextStrike_.IfCountdownOverThenFlush()) Strike();
}

void ToolkitGallery::Strike() {
  constexpr float blow = 40;
  // Health never reaches 0: twelve blows take 500 down to 20, and the thirteenth refills it.
  health = health > blow ? health - blow : maxValue();
  victim->get<ObjectShake>()->Shake(0.15f, 0.4f);
  auto echo = std::make_shared<SpriteParticleOnceDataModule>();
  echo->renderer = victim->get<Sprite>();
  echo->lifeTime = 0.4f;
  echo->alphaFunction = FadeOut;
  echo->scaleFunction = [](float share) { return 1 + 2 * share; };
  SpriteParticleOnce::singleton()->Add(echo);
}
