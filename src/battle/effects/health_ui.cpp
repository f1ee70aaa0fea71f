/*
 * Keeps a health bar over a fighter's head and shows a loss or gain with two fills: one jumps to
 * the new ratio, the other slides after it. The canvas hands out bars from a growing pool, and
 * Init binds a bar to its body before DamageHealth or RecoverHealth is called on it. The late
 * update then moves the bar along with the head.
 */
#include "battle/effects/health_ui.h"

#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "world/units/body.h"

REFLECT(HealthUI) { AUTHORED(white, health, green, yellow, red); }
REFLECT(HealthCanvas) { AUTHORED(healthUIPrefab); }

namespace {

Ref<HealthCanvas> instance;

void Slide(Image& bar, float ratio) { tween(bar).fillTo(ratio, 0.2f).ease(Ease::OutCirc).unscaled(); }

// Fighters are drawn larger than their colliders.
Vec3 DrawnHead(const Body& body) {
  return body.footPosition() + (body.headPosition() - body.footPosition()) * body.GatVisual()->localScale().y;
}

}  // namespace

void HealthUI::Init(Body* self) {
  selfBody = self;
  killTweens(white);
  killTweens(health);
  white->amount = health->amount = 1;
  health->colour = green;
  object().setLocalRotation({});
  onLate();
}

float HealthUI::Begin(const IHealth& unit, Color behind) {
  // A unit without a maximum counts as empty, which also avoids dividing by zero. 30 of 100 gives
  // 0.3 and red, 50 gives yellow, 70 green.
  const float ratio = unit.MaxHealth() > 0 ? std::clamp(unit.CurrentHealth() / unit.MaxHealth(), 0.0f, 1.0f) : 0;
  object().setActive(true);
  killTweens(white);
  killTweens(health);
  white->colour = behind;
  health->colour = ratio < 0.333f ? red : ratio < 0.666f ? yellow : green;
  return ratio;
}

void HealthUI::DamageHealth(const IHealth& unit) {
  health->amount = Begin(unit, {1, 1, 1, 1});
  Slide(*white, health->amount);
}

void HealthUI::RecoverHealth(const IHealth& unit) {
  white->amount = Begin(unit, {0, 1, 0, 1});
  Slide(*health, white->amount);
}

void HealthUI::Hide() { object().setActive(false); }

void HealthUI::onLate() {
  // Both fills must be empty: after the last blow `white` is still sliding down, and the bar stays
  // until that is done.
  if (health->amount + white->amount <= 0) return Hide();  // nothing hovers over the fallen
  const Ref<Camera> camera = Camera::main();
  if (selfBody && camera) object().setPosition(camera->worldToScreen(DrawnHead(*selfBody)));
}

Ref<HealthCanvas> HealthCanvas::singleton() {
  if (!instance) Ref<Object>(Resources::loadTemplate("UI/HealthCanvas"))->clone();
  return instance;
}

void HealthCanvas::onWake() {
  instance = this;
  healthUIs = SelfGrowthPrefab<HealthUI>(healthUIPrefab);
}

HealthUI* HealthCanvas::GetHealthUI(Body* body) {
  HealthUI* bar = healthUIs.GetNext();
  bar->Init(body);
  return bar;
}

HealthUI* HealthCanvas::GetBodyHealthUI(Body* body) {
  HealthUI* found = nullptr;
  healthUIs.Foreach([&](HealthUI* bar) {
    if (bar->selfBody && bar->selfBody->OnlyID() == body->OnlyID()) found = bar;
  });
  return found;
}

void HealthCanvas::HideHealthUI(HealthUI* bar) {
  // A bar given back must not be found by GetBodyHealthUI any more.
  if (bar) bar->selfBody = nullptr;
  healthUIs.DestroyOnGC(bar);
}
