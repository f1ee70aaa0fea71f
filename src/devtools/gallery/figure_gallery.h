// Every figure of the art library with all its animations in turn, in each of its skins. Names what it plays, shows events
// as they come, and throws a tinted copy of itself with each blow.
#pragma once

#include <string>
#include <vector>

#include "core/kro_behaviour.h"
#include "engine/figures/figure.h"

class GalleryLabel;
class SkeletonAnimator;

class FigureGallery : public Component {
  CLASS(FigureGallery, Component)
 public:
  std::vector<FigureData*> figures;
  int columns = 8;
  Vec2 cell{1.4f, 2};

  void onStart() override;
};

class GalleryFigure : public KroBehaviour {
  CLASS(GalleryFigure, KroBehaviour)
 public:
  void Show(FigureData* data, Vec2 room);

 private:
  void Next();
  void NextSkin();
  void OnEvent(FigureEntry& entry, const std::string& name);
  void OnCompleted(FigureEntry& entry);

  Ref<SkeletonAnimator> animator_;
  Ref<GalleryLabel> label_;
  size_t animation_ = 0, skin_ = 0;
};
