// A picture of the art library, by name: "items/灵木". What it measures is always known; its pixels come when something
// shows it and go again when nothing does.
#pragma once

#include "engine/assets/asset.h"

namespace engine {

class Picture : public Asset {
 public:
  CLASS(Picture, Asset)

  Vec2 size;                  // pixels of one frame
  Vec2 pivot;                 // from the lower left, in pixels; lies on the object's place
  float pixelsPerUnit = 160;  // on the map
  Insets slice;               // margins that keep their size; all 0: stretches as a whole
  bool sliced = false;
  int frames = 1;             // strips are rows of equal frames, played from the left

  // Where the pixels lie now: a layer of the sheets, or a texture of its own. Filled in by the picture store.
  struct Place {
    int texture = -1;  // -1: not there yet, nothing is drawn
    int layer = 0;
    Vec2 min, max;     // of the whole picture, 0 to 1, min at its lower left
  };
  const Place& place() const;  // marks the picture as shown and fetches it when it is not there
  bool ready() const { return place_.texture >= 0; }

 private:
  friend class PictureStore;
  Place place_;
  int64_t shown_ = -1;  // frame in which it was last drawn
};

}  // namespace engine
