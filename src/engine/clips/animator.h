// Plays authored clips: keyed movements of the objects of its template, and calls of methods by name, in game time.
//
// Without `idle` the first clip plays whenever the object becomes active. With it, nothing plays until someone asks;
// `idle` is the name of that state. A clip that has ended leaves everything as its last keys say; one that loops never
// ends by itself.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/class.h"
#include "engine/world/component.h"

namespace engine {

// What a track changes: the anchored position of a widget or the local one of any other object, its scale and rotation,
// the alpha of its AlphaGroup.
ENUM(ClipField, x, y, scaleX, scaleY, rotation, alpha)

struct ClipKey {
  float time = 0, value = 0;
  RECORD(ClipKey, time, value)
};
struct ClipTrack {
  Ref<Object> target;
  ClipField field = ClipField::x;
  bool smooth = false;        // slows down at every key; else straight lines join them
  std::vector<ClipKey> keys;  // by time
  RECORD(ClipTrack, target, field, smooth, keys)
};
struct ClipEvent {
  float time = 0;
  std::string call;  // "AwardItemsCanvas.StartPlay"
  RECORD(ClipEvent, time, call)
};
struct Clip {
  std::string name;
  float length = 0;
  bool loop = false;
  std::vector<ClipEvent> events;  // by time
  std::vector<ClipTrack> tracks;
  RECORD(Clip, name, length, loop, events, tracks)
};

class Animator : public Component {
 public:
  CLASS(Animator, Component)

  std::vector<Clip> clips;
  std::string idle;
  float speed = 1;
  float delay = 0;        // seconds in which all stands as the first keys say
  bool unscaled = false;  // goes on while the game is paused

  // From its start; without a name the first clip. The name of the idle state stops what plays.
  void play(std::string_view clip = {});
  void stop();
  bool playing() const { return now_ != nullptr; }
  const std::string& state() const { return now_ ? now_->name : idle; }

  void onEnable() override;
  void onDisable() override { stop(); }

 private:
  friend class Clips;
  const Clip* now_ = nullptr;
  float time_ = 0;
  size_t nextEvent_ = 0;
  int64_t born_ = 0;    // the frame in which it was started
  uint32_t plays_ = 0;  // another number after each start and stop
};

}  // namespace engine
