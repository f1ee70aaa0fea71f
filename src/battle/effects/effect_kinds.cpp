/*
 * Gives the pooled effects their own behaviour: after-images that trail a sprite, an animation
 * that restarts with each Leap, and circles that show their front or back. The trail emits images
 * each flashInterval along the way since the last emission, then fades them until their life is
 * over. SetFlash and Set must come after Leap, which takes the effect down and resets its
 * transform first.
 */
#include "battle/effects/effect_kinds.h"

#include "engine/figures/figure.h"

REFLECT(FlashGraphicEffect) { AUTHORED(prefab, flashInterval, 补帧, alphaMin, alphaMax, spriteLife); }
REFLECT(骨骼动画特效) { AUTHORED(anim, skeletonAnimation); }
REFLECT(FormationEffect) { AUTHORED(faceName, backName); }
REFLECT(法阵类特效) { AUTHORED(skeletonAnimation); }
REFLECT(法阵正反类特效) { AUTHORED(正, 反); }

void FlashGraphicEffect::SetFlash(Sprite* followed, float interval, int between, float lowest, float highest) {
  target = followed;
  flashInterval = interval;
  补帧 = between;
  alphaMin = lowest;
  alphaMax = highest;
  lastPos = target->object().position();
  lastRotate = target->object().rotation();
  flush_ = 0;
  // Built on first use, then kept for later trails.
  if (!units_) units_ = SelfGrowthPrefab<Sprite>(prefab);
  units_.DestroyAllGC();
  delayGC.clear();
}

void FlashGraphicEffect::Down() {
  units_.DestroyAllGC();
  delayGC.clear();
  target = nullptr;
  GraphicEffect::Down();
}

void FlashGraphicEffect::onFrame() {
  GraphicEffect::onFrame();
  if (!target) return Down();
  // While time stands still, nothing is emitted or fades.
  if (Time::delta() == 0) return;
  flush_ -= Time::delta();
  if (flush_ <= 0 && target->effective()) Emit();
  Fade();
}

void FlashGraphicEffect::Emit() {
  const Object& followed = target->object();
  const Vec3 position = followed.position();
  // Takes the shorter way round: from 350 to 10 degrees the turn back is -20, not 340.
  const float rotation = followed.rotation(), turn = std::remainder(lastRotate - rotation, 360.0f);
  for (int i = 1; i <= 补帧 + 1; ++i) {
    // With 补帧 1 this is 0.5 and 1: one image halfway and one at the last position, none at the
    // sprite itself.
    const float back = static_cast<float>(i) / static_cast<float>(补帧 + 1);
    Sprite* image = units_.GetNext();
    image->picture = target->picture;
    image->flipX = target->flipX;
    image->flipY = target->flipY;
    image->layer = target->layer;
    image->order = target->order - 1;
    image->object().setPosition(lerp(position, lastPos, back));
    image->object().setRotation(rotation + turn * back);
    image->object().setLocalScale(followed.localScale());
    delayGC.push_back({image, spriteLife});
  }
  flush_ = flashInterval;
  lastPos = position;
  lastRotate = rotation;
}

void FlashGraphicEffect::Fade() {
  for (auto& [image, remaining] : delayGC) {
    remaining -= Time::delta();
    // With alphaMax 0.8 and alphaMin 0.3, alpha falls from 0.8 to 0.3 by half of the life and then
    // stays there.
    image->color.a = std::max(alphaMin, remaining / spriteLife - (1 - alphaMax));
    if (remaining <= 0) units_.DestroyOnGC(image.get());
  }
  std::erase_if(delayGC, [](const AfterImage& image) { return image.remaining <= 0; });
}

void 骨骼动画特效::Leap(float timeLength) {
  GraphicEffect::Leap(timeLength);
  skeletonAnimation->clear();
  skeletonAnimation->play(anim, false);
}

void FormationEffect::Set(Vec3 bodyPosition, Vec3 bodyFaceDir, float backBodyDistance) {
  object().setPosition(bodyPosition - bodyFaceDir * backBodyDistance);
  ShowSide(bodyFaceDir.y > 0);
  // Multiplies the present scale, so a second Set without a Leap between would flip it back.
  // Direction (1, -1) mirrors, (1, 1) does not.
  if (bodyFaceDir.x * bodyFaceDir.y <= 0) object().setLocalScale(object().localScale() * Vec3{-1, 1, 1});
}

void 法阵类特效::ShowSide(bool back) { skeletonAnimation->play(back ? backName : faceName, false); }

void 法阵正反类特效::ShowSide(bool back) {
  正->setActive(!back);
  反->setActive(back);
  if (Figure* figure = (back ? 反 : 正)->get<Figure>()) figure->play(back ? backName : faceName, false);
}
