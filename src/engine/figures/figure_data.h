// What a figure consists of: bones, slots that hang on them, skins that fill the slots, animations that move all of it.
// The files come from art/rigs, where format.md describes them; several figures may share bones, slots and animations.
//
//   auto* man = Resources::load<FigureData>("man_front");
//   FigureSkin outfit;
//   for (auto name : {"toufa/gg_1_1_toufa_3", "yifu/gg_1_1_yifu_7"})
//     if (const FigureSkin* skin = man->skin(name)) outfit.add(*skin);
//   figure.wear(outfit);
//
// Places are in units of the figure, y up, soles at the origin.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/figures/figure_animation.h"

namespace engine {

class Picture;

struct FigureBone {
  std::string name;
  int parent = -1;  // always an earlier one
  Vec2 at;
  float turn = 0;  // in radians
  Vec2 scale{1, 1};
};

struct FigureSlot {
  std::string name;
  int bone = 0;
  int pic = -1;  // what it shows unless an animation says otherwise
};

// Pictures for the slots. Skins of all figures that share their slots can be put together; later ones win.
class FigureSkin {
 public:
  struct Piece {
    const Picture* picture = nullptr;
    Area where;                        // in the frame of the slot's bone
    const Picture* closeUp = nullptr;  // the same with more pixels, for a figure that is shown large
  };

  const std::string& name() const { return name_; }
  bool empty() const { return pieces_.empty(); }
  FigureSkin& add(const FigureSkin& other);  // throws when the slots are not the same
  void drop(int pic) {
    if (piece(pic)) pieces_[static_cast<size_t>(pic)] = {};
  }

  const Piece* piece(int pic) const {
    return static_cast<size_t>(pic) < pieces_.size() && pieces_[pic].picture ? &pieces_[pic] : nullptr;
  }
  const std::vector<Piece>& pieces() const { return pieces_; }

 private:
  friend class FigureReader;
  std::string name_;
  const void* slots_ = nullptr;  // says whose slots it fits
  std::vector<Piece> pieces_;    // by number of the pic
};

// Where everything is at one moment.
struct FigurePose {
  FigureMotion motion;
  std::vector<Affine> bones;   // to the figure's own coordinates
  std::vector<uint8_t> order;  // the slots, back to front
};

class FigureData : public Asset {
 public:
  CLASS(FigureData, Asset)

  float height = 0;           // for names and bubbles above the head
  float unitsPerWorld = 320;  // of the figure, in one unit of the world

  const std::vector<FigureBone>& bones() const { return bones_; }
  const std::vector<FigureSlot>& slots() const { return slots_; }
  int bone(std::string_view name) const;  // -1: none

  const std::vector<FigureSkin>& skins() const { return skins_; }  // in the order of the file
  const FigureSkin* skin(std::string_view name) const;
  const FigureSkin& look() const { return look_; }  // of a figure that nobody has dressed yet

  struct Animation {
    std::string name;
    std::shared_ptr<const FigureAnimation> motion;
    std::string same;  // another name for this one
  };
  const std::vector<Animation>& animations() const { return animations_; }
  const FigureAnimation* animation(std::string_view name) const;

  // The set-up pose with these animations laid over it, one after the other.
  struct Moment {
    const FigureAnimation* animation;
    float time;
  };
  void pose(std::span<const Moment> moments, FigurePose& pose) const;

  // From the text of its file; `find` gives the figure that it is based on. Throws when something does not fit.
  void read(std::string_view text, const std::function<const FigureData*(const std::string&)>& find);

 private:
  friend class FigureReader;
  std::vector<FigureBone> bones_;
  std::vector<FigureSlot> slots_;
  std::vector<FigureSkin> skins_;
  std::vector<Animation> animations_;
  std::vector<std::string> worn_;  // what look_ is made of
  FigureSkin look_;
  FigureMotion still_;                              // nothing moved
  std::shared_ptr<std::vector<std::string>> pics_;  // names of what slots show, shared with all that share the slots
};

}  // namespace engine
