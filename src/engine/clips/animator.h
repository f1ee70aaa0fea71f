// Plays authored clips: keyed movements of the objects of its template, and calls of methods by name.
//
// Without `idle` the first clip plays whenever the object becomes active. With it, nothing plays until someone asks;
// `idle` is also the name of that state. A clip that has ended leaves everything as its last keys say.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/class.h"
#include "engine/world/component.h"

namespace engine {

// What a track changes: the shift in the Rect, the place of the object, or the alpha of its AlphaGroup.
ENUM(ClipField, x, y, scaleX, scaleY, rotation, alpha)

struct ClipKey {
  float time = 0, value = 0;
  RECORD(ClipKey, time, value)
};
struct ClipTrack {
  Ref<Object> target;
  ClipField field = ClipField::x;
  std::vector<ClipKey> keys;  // by time, joined by straight lines
  RECORD(ClipTrack, target, field, keys)
};
struct ClipEvent {
  float time = 0;
  std::string call;  // "AwardItemsCanvas.StartPlay": on the nearest object upwards with that class
  RECORD(ClipEvent, time, call)
};
struct Clip {
  std::string name;
  float length = 0;
  std::vector<ClipEvent> events;
  std::vector<ClipTrack> tracks;
  RECORD(Clip, name, length, events, tracks)
};

class Animator : public Component {
 public:
  CLASS(Animator, Component)

  std::vector<Clip> clips;
  std::string idle;
  float speed = 1;

  // From its start; without a name the first clip. The name of the idle state stops what plays.
  void play(std::string_view clip = {});
  void stop();
  bool playing() const { return playing_ >= 0; }
  const std::string& state() const;  // the clip that plays, else the idle state

  void onEnable() override;
  void onDisable() override;

 private:
  friend class Clips;
  int playing_ = -1;
  float time_ = 0;
  size_t nextEvent_ = 0;
};

}  // namespace engine
