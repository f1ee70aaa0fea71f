// A grown sect in which the windows on disciples are played.
#pragma once

#include <gtest/gtest.h>

#include "data/items/player_item_data.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "ui/disciples/details/body_details_canvas.h"

class School : public PlayedSect {
 public:
  explicit School(const SectPlan& plan) : PlayedSect(plan) {
    run(2, 0.1);  // the clouds of the arrival part
  }

  Object& RosterButton() const { return *find("MainCanvas")->findBelow("弟子"); }

  // Taps, and lets what it opens or closes come to rest.
  void Press(const std::string& path) {
    tap(path);
    run(0.35);
  }
  void Press(Widget widget) { Press(place(*widget)); }
  void Press(const char* path) { Press(std::string(path)); }
  void Press(Vec2 point) {
    tap(point);
    run(0.35);
  }
  BodyDetailsCanvas& OpenPage(const DiscipleRecord& disciple) {
    ShowDisciple(disciple);
    return Await<BodyDetailsCanvas>();
  }
  void OnPage(const std::string& path) { Press("BodyDetailsCanvas/root/" + path); }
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
