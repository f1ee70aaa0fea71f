/*
 * Sets the authored figures out in a centred grid and lets each run through its animations without
 * end. Completion drives the round: Next plays one animation and hooks OnCompleted to its entry,
 * and OnCompleted calls Next again. After the last animation the figure changes its looks and
 * starts over. Events show in the label until Next rewrites it.
 */
#include "gallery/figure_gallery.h"

#include "disciples/skin_data.h"
#include "engine/base/random.h"
#include "gallery/gallery_label.h"
#include "world/units/skeleton_animator.h"

REFLECT(FigureGallery) { AUTHORED(figures, columns, cell); }
REFLECT(GalleryFigure) {}

void FigureGallery::onStart() {
  // Rounded up: 7 figures in 3 columns take 3 rows. There must be at least 1 column.
  const int rows = (static_cast<int>(figures.size()) + columns - 1) / columns;
  for (int i = 0; i < static_cast<int>(figures.size()); ++i) {
    Object* place = Object::create(figures[i]->assetName(), &object());
    const int column = i % columns, row = i / columns;
    // With 3 columns the places stand at -1, 0 and 1 cells from the middle.
    place->setLocalPosition({(column - (columns - 1) / 2.0f) * cell.x, ((rows - 1) / 2.0f - row) * cell.y - cell.y * 0.4f});
    place->add<GalleryFigure>()->Show(figures[i]);
  }
}

void GalleryFigure::Show(FigureData* data) {
  Object* figure = Object::create("figure", &object());
  figure->add<Figure>()->setData(data);
  animator_ = figure->add<SkeletonAnimator>();
  const float height = data->height / data->unitsPerWorld;
  // Only ever shrinks: a height of 2.6 gives a scale of 0.5, a height of 1 stays as it is.
  const float scale = std::min(1.0f, 1.3f / height);
  object().setLocalScale({1, 1, 1});
  figure->setLocalScale({scale, scale, 1});
  label_ = GalleryLabel::Under(object());
  label_->size = 0.13f;
  // Last, because it uses both animator_ and label_.
  Next();
}

void GalleryFigure::Next() {
  Figure& figure = *animator_->skeletonAnim();
  const auto& animations = figure.data()->animations();
  if (animation_ == animations.size()) {
    animation_ = 0;
    NextSkin();
  }
  const std::string& name = animations[animation_++].name;
  FigureEntry& entry = figure.play(name, figure.data()->animation(name)->ring);
  entry.event.add(this, &GalleryFigure::OnEvent);
  entry.completed.add(this, &GalleryFigure::OnCompleted);
  label_->text = object().name + "\n" + name;
}

void GalleryFigure::NextSkin() {
  Figure& figure = *animator_->skeletonAnim();
  const auto& skins = figure.data()->skins();
  if (figure.data()->skin(SkinData::hasHead)) {
    const HumanSkinData parts = HumanSkinData::Pick(*figure.data(), sharedRandom());
    SkeletonAnimator::ChangeClothes(figure, figure.data(),
                                    {parts.hair, parts.brow, parts.eye, parts.clothes, SkinData::hasHead});
  } else if (!skins.empty()) {
    // skin_ just counts on; with 3 skins a count of 4 wears index 1.
    figure.wear(skins[skin_++ % skins.size()]);
  }
}

void GalleryFigure::OnEvent(FigureEntry& entry, const std::string& name) {
  label_->text = object().name + "\n<color=#CB4A33>" + entry.name() + " " + name + "!</color>";
  if (name != "act") return;
  const Figure& figure = *animator_->skeletonAnim();
  run(animator_->StartEffect({.color = {0.9f, 0.5f, 0.2f, 1}, .duration = 0.4f, .animName = entry.name(),
                              .trackTime = entry.time(), .worldPosition = figure.object().position(),
                              .endScale = 1.4f, .bodyScaleChange = false}));
}

void GalleryFigure::OnCompleted(FigureEntry& entry) {
  // A loop goes on until it completes with more than 1.5 on its clock; anything else gives way at
  // its first completion.
  if (!entry.loop() || entry.time() > 1.5) Next();
}
