// A picture of the art library, by name: "items/灵木". What it measures is always known; its pixels come when something
// shows it and go again when nothing does.
#pragma once

#include "engine/assets/asset.h"
#include "engine/draw/sheets.h"

namespace engine {

class Object;
struct Silhouette;

class Picture : public Asset {
 public:
  CLASS(Picture, Asset)

  Vec2 size;                  // pixels of one frame
  Vec2 pivot;                 // from the lower left, in pixels; lies on the object's place
  float pixelsPerUnit = 160;  // on the map
  Insets slice;               // margins that keep their size; all 0: stretches as a whole
  bool sliced = false;
  int frames = 1;  // strips are rows of equal frames, played from the left

  // The part of the picture that shows frame n, for Batch::picture.
  Area frame(int n) const {
    float width = 1.0f / static_cast<float>(frames), left = static_cast<float>(n) * width;
    return {{left, 0}, {left + width, 1}};
  }
  // Its own rectangle in the world, with the pivot at the origin.
  Area worldArea() const { return {-pivot / pixelsPerUnit, (size - pivot) / pixelsPerUnit}; }

  using Place = SheetPlace;
  // Whoever draws it: marks the picture as shown. Pixels that are not there yet are fetched on the spot.
  SheetPlace place() const;
  // The part that holds any colour at all; the sheets keep no more of it.
  const Area& filled() const { return filled_; }
  const Silhouette* silhouette() const { return silhouette_; }  // none: nothing is known of its shape
  // So large that a frame which has to wait for its pixels comes too late: a page's background, no row's icon.
  bool large() const { return size.x * size.y > 1'000'000; }
  // Fetches the pixels in the background, so that no frame waits for them; true when they are there. Without a display
  // nobody minds the wait: always true.
  bool prepare() const;

 private:
  friend class PictureStore;
  friend class Target;
  SheetPlace place_;
  Area filled_{{0, 0}, {1, 1}};
  const Silhouette* silhouette_ = nullptr;
  int stored_ = -1;  // its number in the store
};

// The pixels of all pictures: each comes by itself, and stays until its room is needed.
class PictureStore {
 public:
  // Fetches what the active parts of a tree show; true when all is there. Template loads wait for it.
  static bool prepare(const Object& tree);
  // Waits for everything that was asked for; false when there was nothing. For tools and tests.
  static bool finish();
  static size_t bytes();  // on the graphics card

  static std::unique_ptr<Asset> make(std::string_view name);  // for Resources; none when there is no such picture
};

}  // namespace engine
