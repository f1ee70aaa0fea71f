// What the steps of the tutorial have in common: camera, HUD, missions and waiting. For src/story/tutorial only.
#pragma once

#include "buildings/building.h"
#include "notices/action_handler.h"
#include "story/dialog/script.h"
#include "story/tutorial/course.h"
#include "ui/hud/main_canvas.h"

namespace stagecraft {

using namespace Controls;
using Deed = Script::Deed;
using Done = Course::Done;

void Announce(std::string_view step);  // in the log

// Scripts. A step whose own script fails counts as done: better a lesson lost than a player stuck.
Script ScriptOf(const Done& done);
Script Aside(Owner owner);  // one that no step waits for
void GiveUp(const Done& done);
void FreeDriver();  // the next step may begin

// The map
Ref<Building> First(std::string_view name);
int CountOf(std::string_view name);
void LookAt(Vec3 place, float seconds = 0.4f);
void LookAtFirst(std::string_view name, float seconds);
void Behold(Script& s, Vec3 place);  // takes the map from the player and goes there
void ZoomBack();
void OnlyAllow(std::vector<std::string> buildings, std::string refusal);
void AllowAll();

// Windows
inline MainCanvas& Hud() { return *MainCanvas::singleton(); }
void OpenHud();
void ClearScreen();
void ShowBuildHint(bool shown);
template <class Page>
void CloseIfOpen() {
  if (IsOpen<Page>()) Page::singleton()->Close();
}

// A part of a window, for as long as that shows.
template <class Page, class Part>
FindWidget PartOf(Part Page::* part) {
  return [part]() -> Object* { return Page::singleton() && Page::singleton()->effective() ? &*Widget((*Page::singleton()).*part) : nullptr; };
}
Spot OnCaption(FindWidget button);  // of a button too wide for the ring
// The nth of its kind that shows below a widget; none when there are fewer.
template <class Row>
Object* Nth(Object* list, size_t index = 0) {
  const std::vector<Row*> rows = list ? list->allBelow<Row>() : std::vector<Row*>();
  return index < rows.size() ? &rows[index]->object() : nullptr;
}
template <class Page>
Object* IfOpen() {
  return IsOpen<Page>() ? &Page::singleton()->object() : nullptr;
}

// Missions and waiting. Each of these runs its deed once.
struct Mission {
  int index, level;
  const MissionData& data() const;
  void Add() const;
  bool IsComplete() const;
  bool IsClaimed() const;
  void Pay() const { Course::CompleteMission(index, level); }
};
bool IsClaimed(const MissionData& mission);
void When(ActionEnum event, Owner owner, std::function<bool(const ActionArgs&)> test, Deed deed);
void WhenNamed(ActionEnum event, std::string name, Owner owner, Deed deed);
void WhenCleared(std::string debris, Owner owner, Deed deed);
// This mission, or with `anyOther` whichever comes first. One that is complete already counts at once.
void WhenComplete(Mission mission, bool anyOther, Owner owner, std::function<void(const MissionData&)> deed);
// When the popup of this mission's reward closes; at once when it has come and gone.
void AfterReward(const MissionData& mission, Owner owner, Deed deed);
// At that next close in whatever scene, and as soon as the player stands free in the sect then.
void AfterAnyReward(Callback<void()> deed);

}  // namespace stagecraft
