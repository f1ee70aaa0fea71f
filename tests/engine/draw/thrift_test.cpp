// Drawing saves memory and pixels, and nobody may see it.
#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/draw/batch.h"
#include "engine/draw/renderer.h"
#include "engine/draw/silhouette.h"
#include "engine/draw/target.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "engine/tilemap/tile_map.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

using Painter = std::function<void(Batch&)>;

// Paints into a fresh target of its own, so two calls share no pixels and can be compared side by
// side.
Bitmap drawn(IntVec2 size, const Painter& paint) {
  Target target(size);
  target.draw({1, 0, 1, 1}, paint);
  return target.image();
}

// Nothing covers below a mask, not even below one that lets everything through.
Painter withoutThrift(Painter paint) {
  // Captures the painter by value, so the wrapper may outlive the one it was made from. Whatever
  // that painter itself holds by reference must still be alive when it runs.
  return [=](Batch& batch) {
    batch.pushMask(true);
    // The mask is declared finished before anything is drawn into it. The content therefore lies
    // inside an empty mask that lets it all through, and the same pixels come out without the
    // sparing.
    batch.maskDrawn();
    paint(batch);
    batch.popMask();
  };
}

// Both bitmaps must have the same size, for the loop takes its length from the first alone.
int differingPixels(const Bitmap& a, const Bitmap& b) {
  constexpr int rounding = 8;
  int count = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i) {
    auto differs = [&](int part) {
      // The casts to int keep the subtraction signed; unsigned parts would wrap around. A part of
      // 200 against 208 still counts as equal, against 209 it differs.
      return std::abs(int(a.pixels[i] >> part & 255) - int(b.pixels[i] >> part & 255)) > rounding;
    };
    // The three tests join into one truth value, so a pixel adds at most one however many of its
    // parts differ. The top eight bits are not compared.
    count += differs(0) || differs(8) || differs(16);
  }
  return count;
}

// Measures the painted area without drawing to a target: 1 means that the whole size was filled
// once, 2 that it was filled twice. The batch must be finished before it is asked.
float screensOf(Vec2 size, const Painter& paint) {
  Batch batch(size);
  paint(batch);
  batch.finish();
  return batch.screensFilled();
}

std::vector<const Picture*> library() {
  std::vector<const Picture*> all;
  // The text needs a name of its own, because the lines split from it are views into it. A line's
  // picture name ends at its first space; a line without a space is a name as a whole.
  const std::string index = *ShippedFile::whole(App::builtFolder() + "art/pictures.txt");
  for (std::string_view line : split(index, '\n'))
    if (!line.empty()) all.push_back(Resources::load<Picture>(line.substr(0, line.find(' '))));
  return all;
}

// The painter copies the span but not the pictures' list, so the list must live as long as the
// painter is used.
Painter sideBySide(std::span<const Picture* const> pictures) {
  return [=](Batch& batch) {
    for (size_t i = 0; i < pictures.size(); ++i) {
      // Cells of 8 by 8, 32 to a row: picture 33 lands at (8, 8). One row needs a target of 256 by
      // 8, and 256 by 256 has room for 1024 pictures.
      const Vec2 at{static_cast<float>(i % 32 * 8), static_cast<float>(i / 32 * 8)};
      batch.picture(pictures[i], {}, {at, at + Vec2{8, 8}}, {});
    }
  };
}

}  // namespace

TEST(Covering, OnlyWhatIsSolidSparesWhatLiesBelow) {
  Material light, hole;
  light.additive = true, hole.effect = Effect::hole, hole.radius = 20;
  const Area all{{0, 0}, {128, 128}}, half{{0, 0}, {64, 128}};
  // Each case lays something above a full red page. Half a page gives 0.5 for itself and 0.5 for
  // the red left beside it, so 1 in all; a veil spares nothing and gives 1 + 1 = 2.
  const struct {
    const char* name;
    Paint above;
    Area where, clip;
    float screens;
  } cases[] = {
      {"a full page", {}, all, all, 1},
      {"half a page", {}, half, all, 1},
      {"a clipped page", {}, all, half, 1},
      {"a veil", {.color = {0, 0, 0, 0.5f}}, all, all, 2},
      {"light", {.material = &light}, all, all, 2},
      {"a hole", {.material = &hole}, all, all, 2},
  };
  for (const auto& c : cases) {
    const Painter paint = [&](Batch& batch) {
      batch.picture(nullptr, {}, all, {.color = {1, 0, 0, 1}});
      // The clip holds for the upper picture alone. What it cuts away must not count as covering,
      // or the red there would be missing.
      batch.pushClip(c.clip);
      batch.picture(nullptr, {}, c.where, c.above);
      batch.popClip();
    };
    EXPECT_FLOAT_EQ(screensOf(all.max, paint), c.screens) << c.name;
  }
}

// A row of the grid is two and a half pixels high here, so every other one begins in the middle of a pixel.
TEST(Covering, PiecesThatEndAtTheEdgeOfARowLeaveNoCrack) {
  const Paint white{.color = {1, 1, 1, 1}}, blue{.color = {0, 0, 1, 1}};
  // The seam at 102.5 is 41 rows of 2.5 up, and so falls in the middle of a pixel.
  const Area below{{0, 0}, {128, 102.5f}}, above{{0, 102.5f}, {128, 320}};
  const Painter sideBySide = [&](Batch& batch) {
    batch.picture(nullptr, {}, below, white);
    batch.picture(nullptr, {}, above, white);
    batch.picture(nullptr, {}, {{0, 200}, {60, 320}}, blue);  // the upper piece is cut around it
  };
  // Here the blue covers the lower part of one large page, so the page has to be cut at the seam
  // rather than begin there.
  const Painter onAPage = [&](Batch& batch) {
    batch.picture(nullptr, {}, {below.min, above.max}, white);
    batch.picture(nullptr, {}, below, blue);
  };
  // No pixel may differ, unlike in the tests with whole scenes, which allow a few.
  for (const Painter& paint : {sideBySide, onAPage})
    EXPECT_EQ(differingPixels(drawn({128, 320}, paint), drawn({128, 320}, withoutThrift(paint))), 0);
}

TEST(Covering, TheSectLooksTheSameFromEverywhere) {
  Driver game({.scene = "Main", .screen = {271, 587}});
  game.run(3);
  Camera& camera = *Camera::main();
  const struct {
    Vec2 at;
    float size;
  } views[] = {{{3.8f, 17.1f}, 9.4f}, {{0, 16}, 25}, {{0, 1}, 6}, {{-24, 16}, 9}, {{12, 26}, 3}};
  float saved = 0;
  for (const auto& [at, size] : views) {
    SCOPED_TRACE(toText(at.x) + " " + toText(at.y));
    camera.object().setPosition(at);
    camera.size = size;
    // Reads the camera through a reference each time it runs, so both ways of drawing must be done
    // before the next view moves it.
    const Painter thrifty = [&](Batch& batch) {
      batch.fill(camera.background);
      Renderer::drawAll(batch, camera.toPixels(), camera.view());
    };
    const Painter plain = withoutThrift(thrifty);
    EXPECT_LE(differingPixels(drawn({271, 587}, thrifty), drawn({271, 587}, plain)), 5);
    // The backgrounds alone could account for one screen in each of the five views, so a sum above
    // 7 needs more than two screens spared elsewhere.
    saved += screensOf({271, 587}, plain) - screensOf({271, 587}, thrifty);
  }
  EXPECT_GT(saved, 7) << "more than the background of each view";
}

TEST(Covering, AGroundAsTheBackgroundLooksLikeItsPieces) {
  Driver game({.scene = "Main", .screen = {271, 587}});
  game.run(3);
  Camera& camera = *Camera::main();
  camera.object().setPosition({3.8f, 17.1f});
  camera.size = 6;
  // The scene must hold a map with grounds, as the pointer is used without a check; of several,
  // the last one wins.
  TileMap* land = nullptr;
  for (TileMap* map : allInScene<TileMap>())
    if (map->grounds) land = map;
  const Painter paint = [&](Batch& batch) { land->draw(batch, camera.toPixels()); };
  // The picture and its cost are taken before the map is changed below, since the one painter
  // serves both states.
  const Bitmap thrifty = drawn({271, 587}, paint);
  const float screens = screensOf({271, 587}, paint);
  land->dark.a = 1;  // changes no colour, but every piece is drawn as a picture
  EXPECT_LE(differingPixels(thrifty, drawn({271, 587}, paint)), 5);
  EXPECT_LT(screens, screensOf({271, 587}, paint) - 0.3f);
}

// Looks at an unchanged ground once and then twenty times more, so that tests can compare the
// first look with the last. No frame of the game runs between these looks.
struct GroundAtRest : Driver {
  GroundAtRest() : Driver({.scene = "Main", .screen = {271, 587}}) {
    run(3);
    for (TileMap* map : allInScene<TileMap>())
      if (map->grounds) land = map;
    first = look();
    for (int i = 0; i < 20; ++i) kept = look();
  }
  Bitmap look() const {
    return drawn({271, 587}, [this](Batch& batch) { land->draw(batch, Camera::main()->toPixels()); });
  }
  IntVec2 middle() const { return land->layout().cellAt(Camera::main()->object().position()); }

  TileMap* land = nullptr;
  Bitmap first, kept;
};

TEST(Covering, AGroundAtRestShowsItsNewTiles) {
  GroundAtRest game;
  EXPECT_LE(differingPixels(game.first, game.kept), 5);
  // The tile set here must look different from the one in the middle of the view, or the next
  // check has nothing to find.
  game.land->setTile(game.middle(), game.land->grounds->grounds[0].tile);
  // Each of the twenty looks is compared, as the old picture could return later and not just in
  // the first look after the change.
  for (int i = 0; i < 20; ++i) ASSERT_GT(differingPixels(game.kept, game.look()), 100) << i;
}

// Else the first frame of a finger's move would wait for all of them.
TEST(PictureStore, KeepsWhatAGroundAtRestIsMadeOf) {
  GroundAtRest game;
  // Remembers where each piece lies now, to be compared at the end.
  std::vector<std::pair<const Picture*, SheetPlace>> pieces;
  // Nine cells along a diagonal through the middle of the view, from (-4, 4) to (4, -4) around it.
  for (int x = -4; x <= 4; ++x)
    for (const Picture* piece : game.land->piecesAt(game.middle() + IntVec2{x, -x}))
      if (!piece->silhouette()->plain) pieces.emplace_back(piece, piece->place());
  ASSERT_FALSE(pieces.empty());
  game.land->color.r = 0.9f;  // to be drawn and kept anew, after this look at its pieces
  for (int i = 0; i < 20; ++i) game.frame(), game.look();
  // The pieces are taken out of the crowd, for drawing them again would itself keep them in use.
  auto others = library();
  std::erase_if(others, [&](const Picture* other) {
    return std::ranges::count(pieces, other, [](const auto& piece) { return piece.first; });
  });
  // Crowds the store with 32 other pictures at a time. A last group of fewer is left out: 100
  // pictures make three groups and leave four.
  for (size_t i = 0; i + 32 <= others.size(); i += 32) {
    game.frame(), game.frame();
    drawn({256, 8}, sideBySide(std::span(others).subspan(i, 32)));
  }
  // An unchanged place shows that the piece was not moved while the others came.
  for (const auto& [piece, place] : pieces) EXPECT_EQ(piece->place(), place) << piece->assetPath();
}

TEST(Covering, NoGroundIsMissedBelowTheEdgeOfAnother) {
  Driver game({.scene = "Main", .screen = {271, 587}});
  game.run(3);
  Camera& camera = *Camera::main();
  TileMap* land = nullptr;
  for (TileMap* map : allInScene<TileMap>())
    if (map->grounds) land = map;
  // The sum below is whole-number arithmetic, so a patch shares one ground: cells (2, 4) to (3, 5)
  // all give 1 * 5 + 2 * 9 = 23, taken modulo the number of grounds.
  const auto& grounds = land->grounds->grounds;
  for (int y = 0; y < 20; ++y)  // patches of two by two cells, up to the rim
    for (int x = 0; x < 20; ++x)
      land->setTile({x, y}, grounds[static_cast<size_t>(x / 2 * 5 + y / 2 * (x / 2 + 8)) % grounds.size()].tile);
  camera.object().setPosition({0, 4});
  const Painter paint = [&](Batch& batch) { land->draw(batch, camera.toPixels()); };
  for (float size : {1.5f, 5.0f}) {  // further away, whole pieces drawn as pictures show their seams
    camera.size = size;
    // Must be set back for the second size, because the pass before it ended with 1.
    land->dark.a = 0;
    const Bitmap thrifty = drawn({271, 587}, paint);
    land->dark.a = 1;
    // A few depend on where earlier tests left room on the sheets; a missed piece would be hundreds.
    EXPECT_LE(differingPixels(thrifty, drawn({271, 587}, paint)), 15) << size;
  }
}

// Against the same pictures drawn as two plain triangles, of which the batch knows nothing.
TEST(Covering, ContoursLoseNothingOfAPictureNorOfWhatLiesBelow) {
  Driver game;
  constexpr IntVec2 size{256, 256};
  const Area all{{0, 0}, {256, 256}};
  const uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
  const struct {
    Vec2 scale, lean;
  } poses[] = {{{1, 1}},         {{-1, 1}},           {{0.3f, 0.3f}},      {{3, 3}},           {{1, -1}},
               {{1, 1}, {9, 0}}, {{1, 1}, {-12, 12}}, {{-1, 1}, {30, 30}}, {{1, 1}, {0, -40}}, {{0, 0}, {-90, 90}}};
  float saved = 0, savedLeaning = 0;
  for (const char* name :
       {"buildings/灵树", "buildings/宗门大门", "buildings/锻石场", "nature/竹丛_大", "scenery/云_1", "scenery/坛"})
    for (const auto& [scale, lean] : poses) {
      const Picture* picture = Resources::load<Picture>(name);
      // Maps the unit square to 241 by 233 pixels about the middle of the target. At scale 1 it
      // runs from (8.3, 11.6) to (249.3, 244.6), so its edges fall between pixels; at scale 3 it
      // begins at (-231.7, -220.4) and reaches beyond the target on every side.
      const Affine to{{scale.x * 241, lean.y}, {lean.x, scale.y * 233}, Vec2{128.3f, 127.6f} - scale * Vec2{120, 116}};
      const Painter ground = [&](Batch& batch) { batch.picture(nullptr, {}, all, {.color = {0, 0, 1, 1}}); };
      const Painter thrifty = [&](Batch& batch) { ground(batch), batch.picture(picture, to, {{0, 0}, {1, 1}}, {}); };
      const Painter plain = [&](Batch& batch) {
        std::vector<Corner> corners;
        // The corners go round the square, as the two triangles expect: they share the diagonal
        // from corner 0 to corner 2.
        for (Vec2 uv : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}}) corners.push_back({to * uv, uv});
        ground(batch), batch.mesh(picture, corners, triangles, {});
      };
      EXPECT_LE(differingPixels(drawn(size, thrifty), drawn(size, plain)), 5)
          << name << " at " << scale.x << " " << scale.y << ", leaning " << lean.x << " " << lean.y;
      const float less = screensOf(all.max, plain) - screensOf(all.max, thrifty);
      // Only the upright pose at full size counts here, once for each of the six pictures, so 1.8
      // asks for 0.3 of a screen on average.
      if (scale == Vec2{1, 1} && lean == Vec2{}) saved += less;
      if (lean == Vec2{9, 0}) savedLeaning += less;
    }
  EXPECT_GT(saved, 1.8f) << "silhouettes alone save less";
  EXPECT_GT(savedLeaning, 0.9f * saved) << "a tree in the wind still covers";
}

TEST(Covering, OutlinesHugSlantedPictures) {
  Driver game;
  const Picture* half = Resources::load<Picture>("ground/草地地块_边03");  // half a diamond
  const Painter paint = [&](Batch& batch) { batch.picture(half, {}, {{0, 0}, {136, 72}}, {}); };
  // Passes from 0.26 to 0.34 of the rectangle; drawn as a plain rectangle the picture would fill
  // all of it.
  EXPECT_NEAR(screensOf({136, 72}, paint), 0.3f, 0.04f);
}

TEST(Covering, TheWorldRestsBelowAPageAndIsBackWithItsFirstGap) {
  Driver game({.screen = {128, 256}});
  // Static, so that the painters can still read them after this test has returned.
  static float page = 0;  // how wide; painters stay for ever
  static int collected = 0;
  Screen::paint(1, [](Batch& batch) {
    ++collected;
    if (page > 0) batch.fill({1, 0, 0, 1});
  });
  Screen::paint(1000, [](Batch& batch) { batch.picture(nullptr, {}, {{0, 0}, {page, 256}}, {}); });
  // One column short of the 128 of the screen, so the red below shows through the gap.
  page = 127;
  const Bitmap withGap = Screen::image();
  page = 128;
  // Lets one image pass under the full page before the counting starts.
  Screen::image();
  collected = 0;
  for (int i = 0; i < 12; ++i) Screen::image();
  EXPECT_EQ(collected, 1) << "once, for its pictures";
  page = 127;
  EXPECT_EQ(differingPixels(Screen::image(), withGap), 0);
  // One more than before: the painter below ran again in the very image that had the gap.
  EXPECT_EQ(collected, 2);
  // With no width the page is empty and the red is not filled, so the painters left behind paint
  // nothing.
  page = 0;
}

TEST(PictureStore, KeepsWithinItsMemoryAndBringsBackWhatWentAway) {
  Driver game;
  const auto all = library();
  auto show = [&](size_t first) {
    game.frame(), game.frame();
    return drawn({32, 8}, sideBySide(std::span(all).subspan(first, 1)));
  };
  std::vector<Bitmap> looks;
  // Takes every third picture, so look k belongs to picture 3k. The limit is checked after each
  // one, not just at the end.
  for (size_t i = 0; i < all.size(); i += 3) {
    looks.push_back(show(i));
    ASSERT_LE(PictureStore::bytes(), 160'000'000u) << all[i]->assetPath();
  }
  // Every seventh look is drawn again, by now long after its first showing, and must match exactly
  // within the rounding.
  for (size_t i = 0; i < looks.size(); i += 7)
    EXPECT_EQ(differingPixels(show(i * 3), looks[i]), 0) << all[i * 3]->assetPath();
}

TEST(PictureStore, MoreThanTheSheetsHoldShowsWholeInItsFirstFrame) {
  Driver game;
  std::vector<const Picture*> many;
  float pixels = 0;
  for (const Picture* picture : library()) {
    const Vec2 size = picture->size * picture->filled().size();
    // The sum is tested before a picture is added, so it may pass 27 million by one picture. With
    // at least 50,000 pixels each that makes 541 pictures at most, or 17 rows of the grid.
    if (size.x * size.y < 50'000 || size.x * size.y > 350'000 || pixels > 27e6f) continue;
    many.push_back(picture), pixels += size.x * size.y;
  }
  const Bitmap together = drawn({256, 256}, sideBySide(many));
  ASSERT_GT(PictureStore::bytes(), 160'000'000u) << "too few to fill the sheets";

  game.run(0.1);
  EXPECT_LE(PictureStore::bytes(), 160'000'000u);
  for (size_t i = 0; i < many.size(); ++i) {
    std::vector<const Picture*> one{many[i]};
    const Bitmap alone = drawn({8, 8}, sideBySide(one));
    // The middle of the picture's cell, with rows counted from the top: picture 33 has its middle
    // at (12, 12), which is row 255 - 8 - 4 = 243 and column 12. In the small target the same
    // point is row 3, column 4.
    const Bitmap middle{{1, 1}, {together.pixels[(255 - i / 32 * 8 - 4) * 256 + i % 32 * 8 + 4]}};
    EXPECT_EQ(differingPixels({{1, 1}, {alone.pixels[3 * 8 + 4]}}, middle), 0) << many[i]->assetPath();
  }
}

TEST(SheetWriter, GoesOnBeyondTheSharedSheets) {
  Driver game;
  SheetWriter writer;
  std::vector<SheetPlace> places;
  // Fills each block with its own number as the colour, so a mix-up of two places shows. The
  // pixels live only until the end of the statement, so add must be done with them when it
  // returns.
  for (uint32_t i = 0; i < SheetWriter::sharedSheets + 2; ++i)
    places.push_back(writer.add({600, 600}, std::vector<Pixel>(600 * 600, 0xFF000000 | i).data()));
  // The square reaches eight pixels to each side of the origin, so the one pixel shows the inside
  // of the block and not its edge.
  for (uint32_t i = 0; i < places.size(); ++i)
    EXPECT_EQ(drawn({1, 1}, [&](Batch& batch) { batch.place(places[i], {}, {{-8, -8}, {8, 8}}, {}); }).pixels[0],
              0xFF000000 | i);
}
