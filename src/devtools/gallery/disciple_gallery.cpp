/*
 * Fills a grid with clones of the two body templates in random looks and plays their animations
 * without end. onStart places and dresses each body, then hands it to a GalleryDisciple through
 * Show. From there OnCompleted turns the body, picks the animation and calls Play again.
 */
#include "devtools/gallery/disciple_gallery.h"

#include <set>

#include "devtools/gallery/gallery_label.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

REFLECT(DiscipleGallery) { AUTHORED(count, columns, cell, seed); }
REFLECT(GalleryDisciple) {}

void DiscipleGallery::onStart() {
  Random random(seed ? static_cast<uint64_t>(seed) : sharedRandom().bits());
  std::set<std::string> seen;
  // Rounds up: 40 in 5 columns make 8 rows, 41 make 9.
  const int rows = (count + columns - 1) / columns;
  for (int i = 0; i < count; ++i) {
    const bool woman = i % 2;
    Object* body = Resources::loadTemplate(woman ? "Prefabs/Body/womanBody" : "Prefabs/Body/manBody")->clone(&object());
    body->get<Body>()->NeverSave();
    body->get<Body>()->onStartSetFace = {-1, -1};
    // The grid is centred: with 5 columns, column 0 lies 2 cells to the left and column 4 as far
    // to the right. Row 0 is the top one.
    const int column = i % columns, row = i / columns;
    body->setLocalPosition(
        {(column - (columns - 1) / 2.0f) * cell.x, ((rows - 1) / 2.0f - row) * cell.y - cell.y * 0.35f});

    auto animator = body->get<BodyAnimator>();
    SkinData skin;
    skin.bodyType = woman ? BodyType::Woman : BodyType::Man;
    // Rolls until the pair of hair and clothes is new, for men and women together. The count must
    // not exceed the pairs there are, or this never ends.
    do skin.humanSkinData = HumanSkinData::Pick(*animator->faceAnim->skeletonAnim()->data(), random);
    while (!seen.insert(skin.humanSkinData.hair + skin.humanSkinData.clothes).second);
    animator->ChangeSkin(*SkinData::FromJson(skin.ToJson()));  // as it would come from another player
    body->add<GalleryDisciple>()->Show(*animator, static_cast<size_t>(i));
  }
}

void GalleryDisciple::Show(BodyAnimator& animator, size_t first) {
  animator_ = &animator;
  label_ = GalleryLabel::Under(object());
  animation_ = first;
  Play();
}

void GalleryDisciple::Play() {
  const FigureData& data = *animator_->faceAnim->skeletonAnim()->data();
  const std::string& name = data.animations()[animation_ % data.animations().size()].name;
  FigureEntry* entry = animator_->PlayAnim(name, data.animation(name)->ring);
  // Play gets a new entry each time, so the listener has to be added each time.
  entry->completed.add(this, &GalleryDisciple::OnCompleted);
  label_->text = name;
}

void GalleryDisciple::OnCompleted(FigureEntry& entry) {
  // A loop completes at every round and stays until 1.5 is reached: one of length 0.6 moves on at
  // 1.8.
  if (entry.loop() && entry.time() < 1.5) return;
  animator_->SetFaceDown(!animator_->IsfaceDown());
  // The number grows at every second turn, so each animation is seen from both sides. Odd numbers
  // are flipped.
  if (animator_->IsfaceDown()) {
    ++animation_;
    animator_->SetFlipX(animation_ % 2);
  }
  Play();
}
