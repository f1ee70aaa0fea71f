// Impulses that shake every steered camera. They run on unscaled time, so a paused battle still trembles out.
#pragma once

#include "engine/world/component.h"

namespace engine {

class ImpulseSource : public Component {
 public:
  CLASS(ImpulseSource, Component)

  Vec3 velocity{0, -1, 0};   // direction and reach, in world units at force 1
  float amplitudeGain = 1;   // of the scene: scales every impulse
  float frequencyGain = 1;   // 1: about eight swings a second
  float sustainTime = 0.2f;  // at full strength
  float decayTime = 0.7f;    // then fading away

  void fire(float force = 1) const;
};

// How far all impulses together move the view in this frame.
Vec2 shakeOffset();

}  // namespace engine
