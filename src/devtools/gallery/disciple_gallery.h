// Forty disciples as the game rolls them, each in all animations, from the front and then from behind.
#pragma once

#include <string>

#include "core/kro_behaviour.h"
#include "engine/figures/figure.h"

class BodyAnimator;
class GalleryLabel;

class DiscipleGallery : public Component {
  CLASS(DiscipleGallery, Component)
 public:
  int count = 40, columns = 5;
  Vec2 cell{1.15f, 1.2f};
  int seed = 0;  // 0: others each time

  void onStart() override;
};

class GalleryDisciple : public KroBehaviour {
  CLASS(GalleryDisciple, KroBehaviour)
 public:
  void Show(BodyAnimator& animator, size_t first);

 private:
  void Play();
  void OnCompleted(FigureEntry& entry);

  Ref<BodyAnimator> animator_;
  Ref<GalleryLabel> label_;
  size_t animation_ = 0;
};
