/*
 * Draws small scenes into targets, reads the pixels back and compares them with colours worked out
 * by hand. It covers rectangles, clips, masks, materials, pictures, sorting, a lost context and
 * filled images. Canvas16 carries most of it: draw clears the target, lets the test paint through
 * a Batch and keeps the result, and at looks up one pixel. Other tests use their own targets, or a
 * Batch alone when just the number of calls matters.
 */
#include "engine/assets/resources.h"
#include "engine/draw/batch.h"
#include "engine/draw/sprite.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/text/text_block.h"
#include "engine/ui/image.h"

using namespace engine;

namespace {

constexpr Color clear{0, 0, 0, 0}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
// Pixels are packed with alpha in the highest byte, then blue, green and red in the lowest.
constexpr uint32_t redPixel = 0xFF0000FF, greenPixel = 0xFF00FF00, bluePixel = 0xFFFF0000;

Area area(float left, float bottom, float right, float top) { return {{left, bottom}, {right, top}}; }

// A small target; places are pixels from its lower left, as for those who draw.
struct Canvas16 {
  // Comes before the target, so that the game is running when the target is made.
  Driver game;
  Target target{{16, 16}};
  Bitmap image;

  void draw(const std::function<void(Batch&)>& paint) {
    target.draw(clear, paint);
    image = target.image();
  }
  // Rows of the image run from the top, while y counts from the bottom: y = 0 is row 15.
  uint32_t at(int x, int y) const { return image.pixels[static_cast<size_t>((15 - y) * 16 + x)]; }
};

}  // namespace

TEST(Batch, DrawsRectanglesWhereTheyAreToldAndBlends) {
  Canvas16 canvas;
  canvas.draw([](Batch& batch) {
    batch.picture(nullptr, {}, area(2, 3, 6, 8), {.color = red});
    // A point (x, y) lands at (14 - 2y, 10 + 2x), so the 2 by 1 rectangle covers x from 12 to 14
    // and y from 10 to 14. The far edges are not filled, which is why 14 and 11 in row 10 stay
    // empty.
    Affine turned{{0, 2}, {-2, 0}, {14, 10}};  // a quarter turn to the left, twice as large
    batch.picture(nullptr, turned, area(0, 0, 2, 1), {.color = green});
    // Half blue over red leaves about 127 of red and 128 of blue, and the result is still opaque.
    batch.picture(nullptr, {}, area(4, 3, 6, 4), {.color = blue.withAlpha(0.5f)});
  });
  EXPECT_EQ(canvas.at(2, 3), redPixel);
  EXPECT_EQ(canvas.at(5, 7), redPixel);
  EXPECT_EQ(canvas.at(6, 7), 0u);
  EXPECT_EQ(canvas.at(1, 3), 0u);
  EXPECT_EQ(canvas.at(5, 8), 0u);
  EXPECT_EQ(canvas.at(12, 10), greenPixel);
  EXPECT_EQ(canvas.at(13, 13), greenPixel);
  EXPECT_EQ(canvas.at(14, 10), 0u);
  EXPECT_EQ(canvas.at(11, 10), 0u);
  EXPECT_EQ(canvas.at(4, 3) >> 24, 0xFFu);
  EXPECT_NEAR(canvas.at(4, 3) & 0xFF, 127, 1);
  EXPECT_NEAR(canvas.at(4, 3) >> 16 & 0xFF, 128, 1);
}

TEST(Batch, ClipsMeetAndCutWithoutMovingWhatIsShown) {
  std::vector<uint32_t> pixels;
  // The lowest byte is i itself, so no two pixels are alike and a shift by a single one would
  // show.
  for (uint32_t i = 0; i < 256; ++i) pixels.push_back(0xFF000000 | i * 0x050301);
  SheetWriter writer;
  SheetPlace place = writer.add({16, 16}, pixels.data());
  Canvas16 whole, cut;
  auto paint = [&](Batch& batch) { batch.place(place, {}, area(0, 0, 16, 16), {}); };
  whole.draw(paint);
  cut.draw([&](Batch& batch) {
    batch.pushClip(area(2, 2, 14, 14));
    // The second clip narrows the first: together they leave x from 2 to 9 and y from 5 to 14.
    batch.pushClip(area(0, 5, 9, 20));
    paint(batch);
    batch.popClip();
    batch.popClip();
    // Painted after both clips are popped, this corner must appear. The loop below leaves out its
    // column.
    batch.picture(nullptr, {}, area(15, 0, 16, 1), {});
  });
  for (int y = 0; y < 16; ++y)
    for (int x = 0; x < 15; ++x) {
      bool inside = x >= 2 && x < 9 && y >= 5 && y < 14;
      ASSERT_EQ(cut.at(x, y), inside ? whole.at(x, y) : 0u) << x << ' ' << y;
    }
  EXPECT_EQ(whole.image.pixels, pixels);
  EXPECT_EQ(cut.at(15, 0), 0xFFFFFFFFu);
}

TEST(Batch, MasksKeepToTheirShapeAlsoInOneAnother) {
  Canvas16 canvas;
  auto fill = [](Batch& batch, Color color) { batch.picture(nullptr, {}, area(0, 0, 16, 16), {.color = color}); };
  canvas.draw([&](Batch& batch) {
    // What is drawn between pushMask and maskDrawn forms the shape; what follows is kept to it
    // until popMask. The outer shape spans 2 to 12.
    batch.pushMask(false);
    batch.picture(nullptr, {}, area(2, 2, 12, 12), {});
    batch.maskDrawn();
    fill(batch, red);
    batch.pushMask(true);  // all but a hole, which reaches beyond the outer shape
    batch.picture(nullptr, {}, area(6, 6, 16, 16), {});
    batch.maskDrawn();
    // Green reaches the outer shape except the hole from 6 on: (2, 2) turns green while (6, 6)
    // keeps its red.
    fill(batch, green);
    batch.popMask();
    // The inner mask is gone but the outer one still holds, so blue shows at (11, 11) and not at
    // (12, 12).
    batch.picture(nullptr, {}, area(10, 10, 16, 16), {.color = blue});
    batch.popMask();
    batch.picture(nullptr, {}, area(15, 15, 16, 16), {.color = red});
  });
  EXPECT_EQ(canvas.at(1, 1), 0u);
  EXPECT_EQ(canvas.at(2, 2), greenPixel);
  EXPECT_EQ(canvas.at(6, 6), redPixel);
  EXPECT_EQ(canvas.at(11, 11), bluePixel);
  EXPECT_EQ(canvas.at(12, 12), 0u);
  EXPECT_EQ(canvas.at(15, 15), redPixel);
}

TEST(Batch, TintsAndClipsCostNoCallButAMaskDoes) {
  Batch batch({100, 100});
  Material white, light, glow;
  white.effect = Effect::white, light.additive = true, glow.effect = Effect::glow;
  // Clip, tint and material change in every round, and the batch must still join the ten pictures
  // into one call. The glow effect further down then starts a second.
  for (int i = 0; i < 10; ++i) {
    batch.pushClip(area(0, 0, 50.0f + static_cast<float>(i), 50));
    Paint paint{.color = {1, 0.1f * static_cast<float>(i), 0, 1}, .dark = blue, .material = i % 2 ? &white : &light};
    batch.picture(nullptr, {{1, 1}, {-1, 1}, {30, 20}}, area(0, 0, 40, 40), paint);
    batch.popClip();
  }
  EXPECT_EQ(batch.calls(), 1u);
  batch.picture(nullptr, {}, area(0, 0, 5, 5), {.material = &glow});
  EXPECT_EQ(batch.calls(), 2u);
}

TEST(Material, ColoursPixelsAsItsEffectSays) {
  // Left half dark red, right half dark green.
  std::vector<uint32_t> pixels;
  for (int i = 0; i < 256; ++i) pixels.push_back(i % 16 < 8 ? 0xFF000040 : 0xFF004000);
  SheetWriter writer;
  SheetPlace place = writer.add({16, 16}, pixels.data());
  struct Case {
    const char* name;
    Effect effect;
    uint32_t left, middle, right;
  } cases[] = {
      {"white", Effect::white, bluePixel, bluePixel, bluePixel},
      {"glow", Effect::glow, 0xFF000080, 0xFF008000, 0xFF008000},
      {"scroll", Effect::scroll, 0xFF004000, 0xFF000040, 0xFF000040},
      {"hole", Effect::hole, 0xFF000040, 0, 0xFF004000},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    // Each case gets all the settings, so it also shows that an effect leaves foreign ones alone.
    // Glow doubles 0x40 to 0x80 without shifting, and scroll swaps the halves by an offset of 0.5
    // without brightening them.
    Material material;
    material.effect = c.effect;
    material.tint = {2, 2, 2, 1};
    material.offset = {0.5f, 0};
    material.radius = 4;
    Canvas16 canvas;
    Paint paint{.color = c.effect == Effect::white ? blue : Color{}, .material = &material};
    canvas.draw([&](Batch& batch) { batch.place(place, {}, area(0, 0, 16, 16), paint); });
    EXPECT_EQ(canvas.at(2, 8), c.left);
    EXPECT_EQ(canvas.at(9, 8), c.middle);
    EXPECT_EQ(canvas.at(13, 8), c.right);
  }
  Driver game;
  ASSERT_TRUE(Resources::load<Material>("Materials/sprite_white"));
  EXPECT_EQ(Resources::load<Material>("Materials/sprite_white_outline")->effect, Effect::outline);
}

TEST(Picture, ShowsItsPixelsOnlyWhereItHasSome) {
  Canvas16 canvas;
  const auto* picture = Resources::load<Picture>("buildings/伙房");
  ASSERT_TRUE(picture);
  EXPECT_EQ(picture->size, Vec2(576, 588));
  EXPECT_FALSE(Resources::load<Picture>("buildings/没有的"));

  // The sheets hold the picture without its empty border; drawn whole or as a mesh it must look as the PNG does.
  Target rectangle({576, 588}), mesh({576, 588});
  Area whole{{0, 0}, picture->size};
  // The texture coordinates span the whole picture, empty border included, so both ways of drawing
  // must allow for the trimmed border alike.
  const Corner corners[] = {{whole.min, {0, 0}}, {{576, 0}, {1, 0}}, {whole.max, {1, 1}}, {{0, 588}, {0, 1}}};
  const uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
  rectangle.draw(clear, [&](Batch& batch) { batch.picture(picture, {}, whole, {}); });
  mesh.draw(clear, [&](Batch& batch) { batch.mesh(picture, corners, triangles, {}); });
  Bitmap a = rectangle.image(), b = mesh.image();
  int difference = 0, filled = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    for (int part = 0; part < 32; part += 8)
      difference = std::max(difference, std::abs(static_cast<int>(a.pixels[i] >> part & 255) -
                                                 static_cast<int>(b.pixels[i] >> part & 255)));
    // Counts opaque pixels, for two empty images would match as well.
    filled += a.pixels[i] >> 24 == 0xFF;
  }
  EXPECT_LE(difference, 3);
  EXPECT_GT(filled, 60'000);
}

TEST(Renderer, SortsByLayerOrderHierarchyAndGroup) {
  Driver game;
  const auto* picture = Resources::load<Picture>("items/灵木");
  auto sprite = [&](Object* parent, int order, SortingLayer layer = SortingLayer::Default) {
    auto* made = Object::create("s", parent)->add<Sprite>();
    made->picture = picture, made->order = order, made->layer = layer;
    return made;
  };
  // Colours tell who lies on top of all others at the same place.
  auto top = [&] {
    Target target({4, 4});
    // One unit is 100 pixels and the origin lies at the target's centre, so the sprites overlap at
    // the one pixel that is read.
    Affine view{{100, 0}, {0, 100}, {2, 2}};
    target.draw(clear, [&](Batch& batch) { Renderer::drawAll(batch, view, area(-1, -1, 1, 1)); });
    return target.image().pixels[5];
  };
  Sprite* first = sprite(nullptr, 0);
  Sprite* second = sprite(nullptr, 0);
  // With dark and color equal, every shade of the picture comes out as that one colour, and the
  // pixel can be compared exactly.
  first->dark = first->color = red, second->dark = second->color = green;
  EXPECT_EQ(top(), greenPixel) << "a later one lies in front";
  first->object().setSiblingIndex(5);
  EXPECT_EQ(top(), redPixel) << "another place in the hierarchy";
  second->order = 1;
  EXPECT_EQ(top(), greenPixel) << "order goes before the hierarchy";
  first->layer = SortingLayer::Fly;
  EXPECT_EQ(top(), redPixel) << "the layer goes before order";

  Object* group = Object::create("组");
  auto* sorting = group->add<SortingGroup>();
  // Top layer and order 1000 would win by themselves, but inside the group they rank the sprite
  // only among the group's own.
  Sprite* inner = sprite(group, 1000, SortingLayer::Top);
  inner->dark = inner->color = blue;
  EXPECT_EQ(top(), redPixel) << "inside a group only the group counts";
  sorting->layer = SortingLayer::Top;
  EXPECT_EQ(top(), bluePixel);
  sorting->setEnabled(false);
  // Floor would sink the sprite if the group still counted; switched off, it leaves the sprite to
  // its own Top layer.
  sorting->layer = SortingLayer::Floor;
  EXPECT_EQ(top(), bluePixel) << "a group that is off groups nothing";
  inner->object().setActive(false);
  EXPECT_EQ(top(), redPixel);
}

TEST(Card, EverythingComesBackAfterTheContextWasLost) {
  Driver game;
  TextBlock letters;
  letters.set("山门", {.size = 20});
  letters.layOut(area(0, 32, 64, 64));
  Target inner({16, 16}), outer({64, 64});
  const auto* onSheet = Resources::load<Picture>("items/灵木");
  const auto* alone = Resources::load<Picture>("windows/蓬莱海");
  ASSERT_TRUE(onSheet && alone);
  auto look = [&] {
    // Drawn first, since the outer target uses it as a picture. The scene joins four sources: a
    // target, a picture on a sheet, one of its own, and letters.
    inner.draw(green, [](Batch&) {});
    outer.draw(clear, [&](Batch& batch) {
      batch.picture(inner.picture(), {}, area(0, 0, 16, 16), {});
      batch.picture(onSheet, {}, area(16, 0, 40, 32), {});
      batch.picture(alone, {}, area(40, 0, 64, 32), {});
      letters.draw(batch, {}, red, {});
    });
    return outer.image().pixels;
  };
  auto before = look();
  // These places are counted from the top, so rows 48 and 56 lie in the lower half, each inside
  // one of the three pictures. The letters fill the upper half and are checked by their count of
  // empty pixels.
  for (auto [x, y] : {std::pair(8, 56), {28, 48}, {52, 48}})
    EXPECT_NE(before[static_cast<size_t>(y * 64 + x)], 0u) << x;
  EXPECT_NE(std::count(before.begin(), before.begin() + 64 * 32, 0u), 64 * 32);  // letters
  size_t bytes = PictureStore::bytes();
  Window::renewContext();
  // Pictures come back to other places on the sheets, which may round otherwise.
  const auto after = look();
  for (size_t i = 0; i < before.size(); ++i)
    for (int part = 0; part < 32; part += 8) ASSERT_NEAR(after[i] >> part & 255, before[i] >> part & 255, 3) << i;
  // Reloading must replace the lost pictures, not count them a second time.
  EXPECT_LE(PictureStore::bytes(), bytes);
}

TEST(Batch, TheShineMovesWhileTheGameIsPaused) {
  Material material;
  material.effect = Effect::shine;
  Canvas16 canvas;
  const std::vector<uint32_t> pixels(256, bluePixel);
  SheetWriter writer;
  const SheetPlace place = writer.add({16, 16}, pixels.data());
  Time::setScale(0);
  auto after = [&](double seconds) {
    canvas.game.frame(seconds);
    canvas.draw([&](Batch& batch) { batch.place(place, {}, area(0, 0, 16, 16), {.material = &material}); });
    return canvas.image.pixels;
  };
  // The frames end at 0.75, 1.25 and 3.75 seconds. The first and last are 3 seconds apart and look
  // alike, so the shine repeats in that time, though the time scale is 0.
  const auto first = after(0.75);
  EXPECT_NE(after(0.5), first);
  EXPECT_EQ(after(2.5), first);
}

TEST(Image, FillsWithAndAgainstTheClock) {
  Canvas16 canvas;
  Image& image = *Object::create("dial")->add<Image>();
  image.rect().setSize({16, 16});
  image.colour = red;
  // A quarter starts at the top: clockwise it fills the upper right, against the clock the upper
  // left. The lower half stays empty both times.
  image.amount = 0.25f;
  for (FillDirection fill : {FillDirection::clockwise, FillDirection::counterclockwise}) {
    image.fill = fill;
    canvas.draw([&](Batch& batch) { image.draw(batch, {.origin = {8, 8}}, {}); });
    EXPECT_EQ(canvas.at(12, 12) == redPixel, fill == FillDirection::clockwise);
    EXPECT_EQ(canvas.at(3, 12) == redPixel, fill == FillDirection::counterclockwise);
    EXPECT_EQ(canvas.at(3, 3) | canvas.at(12, 3), 0u);
  }
}
