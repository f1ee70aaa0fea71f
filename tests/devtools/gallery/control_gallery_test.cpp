/*
 * Works the controls of the gallery scene by simulated taps, drags and keys, reading each answer
 * from one shared news line, so that a refused tap shows as the former message staying in place.
 */
#include "devtools/gallery/control_gallery.h"

#include "engine/testing/driver.h"
#include "engine/ui/scroll_view.h"

namespace {

TEST(ControlGallery, EveryControlAnswers) {
  Driver game({.scene = "ControlGallery", .screen = {1080, 2340}});
  const std::string& news = game.at("ControlGallery/顶/消息").get<Text>()->text;
  const std::string page = "ControlGallery/页/内容/";

  game.tap(page + "按钮区/一/主");
  EXPECT_EQ(news, "点了 1 下");
  game.tap(page + "按钮区/一/次");
  EXPECT_EQ(news, "点了“次按钮”");
  game.tap(page + "按钮区/一/不能");
  EXPECT_EQ(news, "点了“次按钮”");
  game.tap(page + "选/乙");
  EXPECT_EQ(news, "开了");
  game.tap(page + "滑/条");
  // Dragging to x = 0 at the same height pulls the slider to its low end.
  game.drag(game.place(game.at(page + "滑/条")), {0, game.place(game.at(page + "滑/条")).y});
  EXPECT_EQ(news, "滑到 0.00");
  game.tap(page + "写/框");
  game.type("灵石");
  EXPECT_EQ(news, "正在写：灵石");
  game.key("Return");
  EXPECT_EQ(news, "写好了：灵石");

  game.tap("ControlGallery/顶/放行");
  game.tap(page + "按钮区/一/主");
  EXPECT_EQ(news, "关了");

  // A long sideways drag moves the inner list and leaves the page where it is.
  auto strip = game.at(page + "横").get<ScrollView>();
  auto whole = game.at("ControlGallery/页").get<ScrollView>();
  Vec2 at = game.place(strip->object());
  game.drag(at, at - Vec2{300, 20});
  EXPECT_GT(strip->offset().x, 200);
  EXPECT_EQ(whole->offset().y, 0);
  // From the same starting point, but mostly along y, so the page takes the drag although it
  // begins on the inner list.
  game.drag(at, at + Vec2{20, 300});
  EXPECT_GT(whole->offset().y, 100);
}

}  // namespace
