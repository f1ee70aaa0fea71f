// A grown sect in which the windows on disciples are played. With PICTURES set to a folder, Look leaves pictures there.
#pragma once

#include <gtest/gtest.h>

#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "ui/disciples/details/body_details_canvas.h"

class School : public GrownSect, public Tracked {
 public:
  explicit School(const SectPlan& plan) : GrownSect(plan) {
    playerMessages().add(this, [this](const std::string& text, float, bool) { told_ = text; });
    run(2, 0.1);  // the clouds of the arrival part
  }

  static DiscipleList Roster() { return BodyManagerES::singleton()->AllCharacterData(false); }
  static int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
  static void Give(std::string_view item, int count) { PlayerItemData::AddCount(item, count); }
  Object& RosterButton() const { return *find("MainCanvas")->findBelow("弟子"); }
  std::string Told() { return std::exchange(told_, ""); }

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
  template <class Window>
  Window& Await() {
    EXPECT_TRUE(untilReally([] { return Window::singleton() && Window::singleton()->isOpen; }, 5));
    return *Window::singleton();
  }
  BodyDetailsCanvas& OpenPage(const DiscipleRecord& disciple) {
    ShowDisciple(disciple);
    return Await<BodyDetailsCanvas>();
  }
  void OnPage(const std::string& path) { Press("BodyDetailsCanvas/root/" + path); }
  std::string TextAt(const std::string& path) const {
    const Object* found = find(path);
    return found ? found->get<Text>()->text : "(hidden)";
  }
  void Write(std::string_view text) {
    for (int i = 0; i < 8; ++i) key("Backspace");
    type(text);
    key("Return");
    run(0.1);
  }
  void Look(const std::string& name) {
    const char* folder = std::getenv("PICTURES");
    if (!folder) return;
    run(2.5);  // until the toasts are gone
    picture(std::string(folder) + "/" + name + ".png");
  }

 private:
  std::string told_;
};
