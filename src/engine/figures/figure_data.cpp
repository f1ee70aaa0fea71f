/*
 * Finds the parts of a figure by name, puts skins together and works out where everything is at
 * one moment. pose() starts from the still motion, lets the animations overwrite their channels in
 * turn, carries the bones from parent to child and then orders the slots for drawing.
 */
#include "engine/figures/figure_data.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

REFLECT(FigureData) {}

namespace {

template <class List>
auto* named(List& list, std::string_view name) {
  auto found = std::find_if(list.begin(), list.end(), [&](auto& entry) { return entry.name == name; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

FigureSkin& FigureSkin::add(const FigureSkin& other) {
  // An empty skin takes on the slots of the first one added. They are compared by address, before
  // any piece is changed.
  if (!slots_) slots_ = other.slots_;
  if (other.slots_ && other.slots_ != slots_) throw std::invalid_argument(other.name_ + " is a skin for other slots");
  // Pieces without a picture leave what is there: {A, B} and {none, C, D} give {A, C, D}.
  if (pieces_.size() < other.pieces_.size()) pieces_.resize(other.pieces_.size());
  for (size_t i = 0; i < other.pieces_.size(); ++i)
    if (other.pieces_[i].picture) pieces_[i] = other.pieces_[i];
  return *this;
}

int FigureData::bone(std::string_view name) const {
  auto* found = named(bones_, name);
  return found ? static_cast<int>(found - bones_.data()) : -1;
}

const FigureSkin* FigureData::skin(std::string_view name) const {
  auto found = std::find_if(skins_.begin(), skins_.end(), [&](const FigureSkin& skin) { return skin.name() == name; });
  return found == skins_.end() ? nullptr : &*found;
}

const FigureAnimation* FigureData::animation(std::string_view name) const {
  auto* found = named(animations_, name);
  // Only one step is followed, so another name for another name gives null.
  if (found && !found->motion) found = named(animations_, found->same);
  return found ? found->motion.get() : nullptr;
}

void FigureData::pose(std::span<const Moment> moments, FigurePose& pose) const {
  pose.motion = still_;
  for (const Moment& moment : moments) moment.animation->apply(moment.time, pose.motion);

  pose.bones.resize(bones_.size());
  const float* moved = pose.motion.numbers.data();
  // One pass is enough, because a parent's matrix is finished before its children need it. Turn
  // and place are added to the set-up, scales multiplied.
  for (size_t i = 0; i < bones_.size(); ++i, moved += FigureMotion::perBone) {
    const FigureBone& bone = bones_[i];
    float turn = bone.turn + moved[0], cosine = std::cos(turn), sine = std::sin(turn);
    float width = bone.scale.x * moved[3], height = bone.scale.y * moved[4];
    Affine own{{cosine * width, sine * width},
               {-sine * height, cosine * height},
               {bone.at.x + moved[1], bone.at.y + moved[2]}};
    pose.bones[i] = bone.parent < 0 ? own : pose.bones[bone.parent] * own;
  }

  // Most slots stay in their place; those that are drawn above another one follow right behind it.
  const int16_t* choices = pose.motion.choices.data();
  auto count = static_cast<int16_t>(slots_.size());
  pose.order.clear();
  auto above = [&](int slot) { return choices[FigureMotion::aboveOf(slot)]; };
  bool moves = false;
  for (int16_t i = 0; i < count; ++i) moves |= above(i) >= 0;
  // With four slots and slot 0 above slot 2 the order is 1, 2, 0, 3. The inner loop is skipped
  // while no slot moves.
  for (int16_t i = 0; i < count; ++i) {
    if (above(i) < 0) pose.order.push_back(static_cast<uint8_t>(i));
    for (int16_t j = 0; moves && j < count; ++j)
      if (above(j) == i) pose.order.push_back(static_cast<uint8_t>(j));
  }
}

}  // namespace engine
