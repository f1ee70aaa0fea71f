/*
 * Shows pooled effects for a time and takes them down again. The manager draws one from the pool,
 * Leap resets and starts it, and onFrame calls Down when its time is over, which hides it and
 * returns it to the root.
 */
#include "battle/effects/graphic_effect.h"

#include "core/other_tool.h"
#include "engine/draw/renderer.h"

REFLECT(GraphicEffect) { AUTHORED(poolMaxSize); }
REFLECT(GraphicEffectManager) {}

void GraphicEffect::onWake() {
  for (Renderer* part : object().allBelow<Renderer>(true))
    if (part->layer != SortingLayer::Floor) upright_.push_back(part);
}

void GraphicEffect::SetLayer(SortingLayer layer, int order) {
  for (const Ref<Renderer>& part : upright_) {
    part->layer = layer;
    part->order = order;
  }
}

void GraphicEffect::Leap(float timeLength) {
  // Ends an earlier showing, with whatever a subclass still holds, and leaves the former parent
  // before the transform is reset.
  Down();
  object().setActive(true);
  OtherTool::ResetToLocalDefaultTransform(object());
  SetLayer(SortingLayer::Fly);
  timeCountdown.interval = timeLength;
  timeCountdown.Flush();
  isLeap = true;
}

void GraphicEffect::Down() {
  isLeap = false;
  object().setActive(false);
  // Without a manager there is no root to return to, so it stays where it is.
  if (const auto manager = GraphicEffectManager::singleton())
    object().setParent(&manager->graphicEffectRoot(), Keep::Local);
}

void GraphicEffect::onFrame() {
  if (isLeap && timeCountdown.isCountdownOver()) Down();
}

GraphicEffect* GraphicEffectManager::Leap(GraphicEffectName effectName, float lifeTime) {
  GraphicEffect& effect = pool_.Next(effectName);
  effect.Leap(lifeTime);
  return &effect;
}

GraphicEffect* GraphicEffectManager::Leap(const GraphicEffectLeapData& data) {
  GraphicEffect* effect = Leap(data.name, data.lifeTime);
  Object& shown = effect->object();
  if (data.parent) {
    shown.setParent(data.parent, Keep::Local);
    effect->SetLayer(SortingLayer::Default);
  }
  shown.setLocalScale(data.localScale);
  shown.setLocalRotation(data.localEulerAngles);
  // Set last, as a change of parent that keeps local values would move it.
  shown.setPosition(data.position);
  return effect;
}
