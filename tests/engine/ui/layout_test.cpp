/*
 * Checks where widgets come to stand under anchors, pivots, groups, fitters, world canvases and
 * backdrops. Sizes and places are mostly read right after a change with no frame between, because
 * reading them brings the layout up to date. Where a group's plain fields are set, or a backdrop
 * has to grow, a frame runs first. Widgets count in canvas units, while object positions and
 * corners on the screen canvas count in pixels, two to a unit.
 */
#include "engine/testing/driver.h"
#include "engine/ui/canvas.h"
#include "engine/ui/groups.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"

namespace engine {
namespace {

class Places : public testing::Test {
 protected:
  Places() {
    canvas = Object::create("Canvas");
    canvas->add<Canvas>();
  }

  // Both anchors sit in the parent's centre, so the size difference is the size itself and places
  // count from that centre.
  Rect& widget(Object* parent, Vec2 size, std::string_view name = "widget") {
    Rect& rect = Rect::of(*Object::create(name, parent));
    rect.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.setSizeDifference(size);
    return rect;
  }

  Driver game{{.screen = {2160, 4680}}};  // two pixels for each unit, 2340 units high
  Object* canvas;
};

TEST_F(Places, AreRightAsSoonAsTheyAreRead) {
  Rect& page = Rect::of(*Object::create("page", canvas));
  EXPECT_EQ(page.size(), (Vec2{1080, 2340}));

  Rect& card = widget(&page.object(), {100, 200});
  card.setAnchoredPosition({40, 0});
  // The page's centre is at 540 units; 40 more make 580, or 1160 pixels.
  EXPECT_EQ(card.object().position().xy(), (Vec2{1160, 2340}));
  EXPECT_EQ(card.corners()[0], (Vec2{1060, 2140}));
  EXPECT_EQ(card.fromScreen({1060, 2140}), (Vec2{-50, -100}));
  EXPECT_TRUE(card.contains({1060, 2140}));
  // The lower left corner belongs to the widget, the right edge does not: 1160 + 50 * 2 = 1260.
  EXPECT_FALSE(card.contains({1260, 2140}));

  // Whoever moves the object moves the widget.
  card.object().setPosition({1080, 2340});
  EXPECT_EQ(card.anchoredPosition(), (Vec2{0, 0}));
  game.frame();
  EXPECT_EQ(card.object().position().xy(), (Vec2{1080, 2340}));

  card.setPivot({0, 0});
  card.setSize({300, 300});
  // The pivot stays in the middle of the screen and the card now lies above and to the right of
  // it: 1080 + 600 and 2340 + 600.
  EXPECT_EQ(card.corners()[2], (Vec2{1680, 2940}));
}

TEST_F(Places, HoldWhenTheParentChanges) {
  Rect& left = widget(canvas, {100, 100}, "left");
  left.setAnchoredPosition({-300, 0});
  Rect& card = widget(canvas, {50, 50});
  Vec2 before = card.object().position().xy();
  card.object().setParent(&left.object());
  EXPECT_EQ(card.object().position().xy(), before);
  // The card kept its place on the screen, so its distance from the new parent is what changed.
  EXPECT_EQ(card.anchoredPosition(), (Vec2{300, 0}));
  card.object().setParent(canvas, Keep::Local);
  EXPECT_EQ(card.anchoredPosition(), (Vec2{300, 0}));
}

TEST_F(Places, StretchedWidgetsFollowTheirParent) {
  Rect& frame = widget(canvas, {400, 400});
  Rect& inner = Rect::of(*Object::create("inner", &frame.object()));
  inner.setSizeDifference({-40, -60});
  EXPECT_EQ(inner.size(), (Vec2{360, 340}));
  frame.setSize({200, 200});
  EXPECT_EQ(inner.size(), (Vec2{160, 140}));
  inner.setSize({100, 100});
  // On a stretched widget the size is stored as a difference from the parent: 100 - 200.
  EXPECT_EQ(inner.sizeDifference(), (Vec2{-100, -100}));
}

TEST_F(Places, ListsGrowWithTheirRows) {
  Rect& list = widget(canvas, {300, 0}, "list");
  // With the pivot on the upper edge the list grows downwards.
  list.setPivot({0.5f, 1});
  auto* column = list.object().add<Column>();
  column->spacing = {10, 10};
  column->margins = {0, 5, 0, 5};
  list.object().add<SizeFitter>()->fit = Fit::height;
  Rect& first = widget(&list.object(), {300, 100});
  Rect& second = widget(&list.object(), {300, 50});
  // 5 + 100 + 10 + 50 + 5: margins, rows and one gap.
  EXPECT_EQ(list.size().y, 170);
  // Code reads the places of rows from the upper left corner of their list.
  EXPECT_EQ(first.anchoredPosition(), (Vec2{150, -55}));
  // Down to the middle of the second row: 5 + 100 + 10 + 25.
  EXPECT_EQ(second.anchoredPosition(), (Vec2{150, -140}));

  first.object().setActive(false);
  // A hidden row takes its gap along: 5 + 50 + 5.
  EXPECT_EQ(list.size().y, 60);
  EXPECT_EQ(second.anchoredPosition().y, -30);

  first.object().setActive(true);
  first.object().setSiblingIndex(1);
  EXPECT_EQ(second.anchoredPosition().y, -30);

  second.object().destroy();
  EXPECT_EQ(list.size().y, 110);

  // A group that is switched off leaves everything where it stands.
  column->setEnabled(false);
  list.rebuild();
  EXPECT_EQ(first.anchoredPosition().y, -55);
  first.setAnchoredPosition({0, 0});
  game.frame();
  EXPECT_EQ(first.anchoredPosition(), (Vec2{0, 0}));
}

TEST_F(Places, SettingsOfAGroupCountFromTheNextLayoutOn) {
  Rect& bar = widget(canvas, {1000, 100}, "bar");
  auto* row = bar.object().add<Row>();
  Rect& a = widget(&bar.object(), {100, 100});
  Rect& b = widget(&bar.object(), {100, 100});
  b.object().add<LayoutElement>()->grow = 1;
  EXPECT_EQ(b.size().x, 900);
  row->spacing.x = 50;
  game.frame();
  // The growing widget gets what is left: 1000 - 100 - 50.
  EXPECT_EQ(b.size().x, 850);
  b.object().get<LayoutElement>()->ignore = true;
  a.object().get<Rect>()->setSize({300, 100});
  row->align = Align::right;
  game.frame();
  // With b ignored, a ends at the right edge, so its centre is at 1000 - 150. That this is 850
  // again is chance.
  EXPECT_EQ(a.anchoredPosition().x, 850);
}

TEST_F(Places, HiddenPartsAreLaidOutWhenAskedFor) {
  Rect& page = widget(canvas, {500, 500}, "page");
  page.object().setActive(false);
  Rect& list = widget(&page.object(), {100, 0}, "list");
  list.object().add<Column>();
  list.object().add<SizeFitter>()->fit = Fit::height;
  widget(&list.object(), {100, 70});
  EXPECT_EQ(list.size().y, 70);
  widget(&list.object(), {100, 70});
  // Rebuilding from the canvas has to reach the list through a page that is switched off.
  canvas->rect()->rebuild();
  EXPECT_EQ(list.size().y, 140);
}

TEST_F(Places, CanvasesInTheWorldKeepTheirPlaceThere) {
  Object* bubble = Object::create("bubble");
  bubble->setPosition({3, 4});
  Object* board = Object::create("board", bubble);
  board->setLocalScale({0.01f, 0.01f, 1});
  board->add<Canvas>()->space = CanvasSpace::world;
  board->rect()->setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  board->rect()->setSizeDifference({100, 50});
  game.frame();
  EXPECT_EQ(board->position().xy(), (Vec2{3, 4}));
  // At a scale of 0.01 the board is 1 by 0.5, so its upper right corner lies 0.5 and 0.25 from the
  // centre.
  EXPECT_EQ(board->rect()->corners()[2], (Vec2{3.5f, 4.25f}));
  bubble->setPosition({0, 0});
  EXPECT_EQ(board->rect()->corners()[2], (Vec2{0.5f, 0.25f}));
}

TEST_F(Places, ABackdropGrowsAroundItsPivotOnlyWhereItsParentShows) {
  Rect& picture = widget(canvas, {1200, 2000});
  picture.setPivot({0.5f, 0.25f});
  picture.setAnchoredPosition({0, -500});
  auto* backdrop = picture.object().add<Backdrop>();
  game.frame();
  // The picture reaches 500 units below its pivot and needs 670, a scale of 1.34. Above it has
  // 1500 and needs 1670, which asks for less, so the top overshoots.
  EXPECT_EQ(picture.corners()[0].y, 0);  // the lower edge was the furthest from covering: 670 units below the pivot
  EXPECT_GT(picture.corners()[2].y, 4680);

  // The margins take 170 off both needs, leaving exactly the 500 and 1500 that the picture has
  // unscaled.
  backdrop->margins = {0, 170, 0, 170};
  game.frame();
  EXPECT_EQ(picture.object().localScale(), Vec3(1, 1, 1));

  // The left and lower edges now run through the pivot at distance zero, so they must not enter
  // into the scale.
  picture.setPivot({0, 0});  // in a corner, which no growth moves
  picture.setAnchoredPosition({-600, -1000});
  game.frame();
  EXPECT_EQ(picture.object().localScale(), Vec3(1, 1, 1));

  const Vec3 scale = canvas->localScale();
  canvas->add<Backdrop>();  // nothing above it to cover
  game.frame();
  EXPECT_EQ(canvas->localScale(), scale);
}

}  // namespace
}  // namespace engine
