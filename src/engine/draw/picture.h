// A picture of the art library, by name: "items/灵木". What it measures is always known; its pixels come when something
// shows it and go again when nothing does.
#pragma once

#include "engine/assets/asset.h"
#include "engine/draw/sheets.h"

namespace engine {

class Object;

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
  // Whoever draws it: marks the picture as shown and fetches its pixels when they are not there.
  SheetPlace place() const;
  // The part that holds any colour at all; the sheets keep no more of it.
  const Area& filled() const { return filled_; }
  // Fetches the pixels ahead of need; true when they are there. Without a display nobody sees what is missing, and who
  // draws there waits for all of it: always true.
  bool prepare() const;

 private:
  friend class PictureStore;
  friend class Target;
  SheetPlace place_;
  Area filled_{{0, 0}, {1, 1}};
  int home_ = -1;  // the store's texture that holds it
};

// The pixels of all pictures: fetched in the background, at most 256 MB at a time.
class PictureStore {
 public:
  // Fetches what a tree shows in any of its parts; true when all is there. Template loads wait for it.
  static bool prepare(const Object& tree);
  // Waits for everything that was asked for; false when there was nothing. For tools and tests.
  static bool finish();
  static size_t bytes();  // on the graphics card

  static std::unique_ptr<Asset> make(std::string_view name);  // for Resources; none when there is no such picture
};

}  // namespace engine
