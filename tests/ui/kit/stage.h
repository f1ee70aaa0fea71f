// An empty screen with the real windows, items and tables.
#pragma once

#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/widget.h"

struct KitTest : testing::Test {
  Driver game;
  Object* page = Object::create("page");

  KitTest() {
    DataManager::Init();
    Object::create("EventSystem")->add<EventSystem>();
    Object::create("windows")->add<CanvasManager>();
    page->add<Canvas>()->order = -1;
  }

  // A template with its middle at this point of the screen.
  Object& Put(std::string_view path, Vec2 point = {540, 960}) {
    Object* widget = Resources::loadTemplate(path)->clone(page);
    widget->setPosition(point);
    game.frame();
    return *widget;
  }

  // All texts that show below it, in order.
  static std::string Words(Widget widget) {
    std::string words;
    for (Text* text : widget->allBelow<Text>()) words += (words.empty() ? "" : "|") + text->text;
    return words;
  }

  static bool OnScreen(const Rect& box) {
    const auto corners = box.corners();
    return std::all_of(corners.begin(), corners.end(),
                       [](Vec2 at) { return at.x > -1 && at.x < 1081 && at.y > -1 && at.y < 1921; });
  }
};
