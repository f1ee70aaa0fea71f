/*
 * Shows a list of figures in a grid and plays each through its animations and skins. onStart makes
 * one place per figure, and Show builds the figure there, fits it to the cell and adds the label.
 * Next starts one animation, and OnCompleted calls it again; after the last animation the skin
 * changes and the round starts over. Events appear in the label.
 */
#include "devtools/gallery/figure_gallery.h"

#include "devtools/gallery/gallery_label.h"
#include "disciples/looks/skin_data.h"
#include "engine/base/random.h"
#include "world/units/skeleton_animator.h"

REFLECT(FigureGallery) { AUTHORED(figures, columns, cell); }
REFLECT(GalleryFigure) {}

void FigureGallery::onStart() {
  const int rows = (static_cast<int>(figures.size()) + columns - 1) / columns;
  for (int i = 0; i < static_cast<int>(figures.size()); ++i) {
    Object* place = Object::create(figures[i]->assetName(), &object());
    const int column = i % columns, row = i / columns;
    place->setLocalPosition(
        {(column - (columns - 1) / 2.0f) * cell.x, ((rows - 1) / 2.0f - row) * cell.y - cell.y * 0.4f});
    // The figure may take 0.7 of the cell's height; the rest is left for the label.
    place->add<GalleryFigure>()->Show(figures[i], {cell.x, cell.y * 0.7f});
  }
}

void GalleryFigure::Show(FigureData* data, Vec2 room) {
  // The figure gets a child object of its own, so that scaling it does not scale the label.
  Object* place = Object::create("figure", &object());
  auto* figure = place->add<Figure>();
  figure->setData(data);
  animator_ = place->add<SkeletonAnimator>();
  const std::string& first = data->animations()[0].name;
  // The size is measured in the middle of the first animation, so the data needs at least one.
  figure->play(first, false).setTime(data->animation(first)->length / 2);
  const Vec2 size = figure->bounds().size();
  // Only shrinks: a figure of 2 by 1 in a room of 1 by 0.7 gets min(1, 0.5, 0.7) = 0.5.
  const float scale = std::min({1.0f, room.x / size.x, room.y / size.y});
  place->setLocalScale({scale, scale, 1});
  label_ = GalleryLabel::Under(object());
  // Measured again after scaling. A lower edge of -0.5 puts the label at -0.64, one of 0.1 at
  // -0.16.
  const float lower = figure->bounds().min.y - object().position().y;  // buildings reach below their origin
  label_->object().setLocalPosition({0, std::min(lower, -0.02f) - 0.14f});
  Next();
}

void GalleryFigure::Next() {
  Figure& figure = *animator_->skeletonAnim();
  const auto& animations = figure.data()->animations();
  // Must come before the name is read, as the index is now one past the last animation.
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
  // A figure with this skin is dressed in parts picked at random. Others step through their skins
  // in turn, and at "default" keep what they wear.
  if (figure.data()->skin(SkinData::hasHead)) {
    const HumanSkinData parts = HumanSkinData::Pick(*figure.data(), sharedRandom());
    SkeletonAnimator::ChangeClothes(figure, figure.data(),
                                    {parts.hair, parts.brow, parts.eye, parts.clothes, SkinData::hasHead});
  } else if (const FigureSkin& skin = skins[++skin_ % skins.size()]; skin.name() != "default") {
    figure.wear(skin);
  }
}

// The label shows the event until the next one or until Next rewrites it. Only "act" also starts
// the effect, at the time and place of the figure's current pose.
void GalleryFigure::OnEvent(FigureEntry& entry, const std::string& name) {
  label_->text = object().name + "\n<color=#CB4A33>" + entry.name() + " " + name + "!</color>";
  if (name != "act") return;
  const Figure& figure = *animator_->skeletonAnim();
  run(animator_->StartEffect({.color = {0.9f, 0.5f, 0.2f, 1},
                              .duration = 0.4f,
                              .animName = entry.name(),
                              .trackTime = entry.time(),
                              .worldPosition = figure.object().position(),
                              .endScale = 1.4f,
                              .bodyScaleChange = false}));
}

void GalleryFigure::OnCompleted(FigureEntry& entry) {
  // An animation that does not loop moves on when it completes. A loop of length 1 is played
  // twice, since its first round ends before 1.5.
  if (!entry.loop() || entry.time() > 1.5) Next();
}
