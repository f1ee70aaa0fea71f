// A grown sect in which the windows on disciples are played.
#pragma once

#include "devtools/testing/played_sect.h"
#include "disciples/character_data.h"
#include "ui/disciples/details/body_details_canvas.h"

class School : public PlayedSect {
 public:
  explicit School(const SectPlan& plan) : PlayedSect(plan) {
    run(2, 0.1);  // the clouds of the arrival part
  }

  Object& RosterButton() const { return *at("MainCanvas").findBelow("弟子"); }

  BodyDetailsCanvas& OpenPage(const DiscipleRecord& disciple) {
    ShowDisciple(disciple);
    return Await<BodyDetailsCanvas>();
  }
  void OnPage(const std::string& path) { Tap("BodyDetailsCanvas/root/" + path); }
  void Write(std::string_view text) {
    for (int i = 0; i < 8; ++i) key("Backspace");
    type(text);
    key("Return");
    run(0.1);
  }
  void Look(std::string_view name) {
    if (Looking()) run(2.5);  // until the toasts are gone
    PlayedSect::Look(name);
  }
};
