/*
 * Checks figures of bones and slots on two levels: the bare data, whose poses are compared number
 * by number with those of a Python player, and the component that plays animations, raises their
 * events and places the bones. Most tests of the component share a fixture built on one small
 * bell, whose listeners write all they hear into a single string. Taking that string empties it,
 * so each check sees just what came since the one before. The last tests cover loading in the
 * background and the messages for data that does not fit.
 */
#include "engine/figures/figure.h"

#include <cstdlib>
#include <fstream>
#include <list>
#include <map>

#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"
#include "engine/ui/canvas.h"

using namespace engine;

namespace {

struct Part {
  std::string picture;
  float number[10];  // the picture's upper left corner as x and y axis and origin, y down; then the tint
};

// Lists the visible pieces in drawing order. The pose keeps five numbers for each bone and after
// them four of tint for each slot, so with two bones the tint of slot 1 begins at 2 * 5 + 4 = 14.
std::vector<Part> drawn(const FigureData& figure, const FigurePose& pose) {
  std::vector<Part> parts;
  for (uint8_t slot : pose.order) {
    const auto* piece = figure.look().piece(pose.motion.choices[slot * 2]);
    const float* tint = &pose.motion.numbers[figure.bones().size() * 5 + slot * 4];
    // Slots without a piece or with no opacity are left out, and the number of parts must still
    // agree with the reference.
    if (!piece || tint[3] <= 0) continue;
    Affine to = pose.bones[figure.slots()[slot].bone];
    // The origin moves from the bone to the upper left corner of the piece, which is the greatest
    // y because y points up here. The flip to y down follows in the signs below.
    to.origin = to * Vec2{piece->where.min.x, piece->where.max.y};
    parts.push_back(
        {piece->picture->assetPath(),
         {to.x.x, -to.x.y, -to.y.x, to.y.y, to.origin.x, -to.origin.y, tint[0], tint[1], tint[2], tint[3]}});
  }
  return parts;
}

// The art build's own player says what every figure looks like at several times of every animation.
TEST(FigureData, PosesLikeTheReferencePlayer) {
  Driver game;
  const std::string file = game.dataFolder() + "reference.txt", source = __FILE__;
  const std::string program = source.substr(0, source.rfind('/')) + "/reference.py";
  // Must be set before the script starts, since a child process inherits the environment as it is
  // then.
  setenv("FIGURES", (App::builtFolder() + "art/figures").c_str(), 1);
  ASSERT_EQ(std::system(("python3 '" + program + "' '" + file + "'").c_str()), 0);

  std::ifstream reference(file);
  std::string line;
  FigurePose pose;
  int moments = 0;
  // Each moment is a line with @, figure, animation, time and number of parts, followed by one
  // line for each part. The loop ends at the first failure, as the lines after it might no longer
  // be read in step.
  while (std::getline(reference, line) && !HasFailure()) {
    auto head = split(line, '\t');
    ASSERT_EQ(head[0], "@");
    auto* figure = Resources::load<FigureData>(head[1]);
    ASSERT_TRUE(figure) << line;
    const FigureAnimation* animation = figure->animation(head[2]);
    ASSERT_TRUE(animation) << line;
    figure->pose({{{animation, static_cast<float>(*parseNumber(head[3]))}}}, pose);
    auto parts = drawn(*figure, pose);
    ASSERT_EQ(toText(parts.size()), head[4]) << line;
    for (const Part& part : parts) {
      std::string wanted;
      std::getline(reference, wanted);
      // Names are compared from behind the last "../" on, so "../../skills/木" counts as
      // "skills/木". Where there is none, rfind gives npos, and adding one makes it zero, which
      // selects the whole name.
      auto values = split(wanted, '\t');
      ASSERT_TRUE(part.picture.ends_with(values[0].substr(values[0].rfind("../") + 1 ? values[0].rfind("../") + 3 : 0)))
          << line << ": " << part.picture << " instead of " << values[0];
      // The values are shifted by one because the name comes first. Numbers 4 and 5 are the
      // position and may be off by 0.05, the others by 0.002.
      for (size_t i = 0; i < 10; ++i)
        ASSERT_NEAR(part.number[i], *parseNumber(values[i + 1]), i == 4 || i == 5 ? 0.05 : 0.002)
            << line << ": number " << i << " of " << wanted;
    }
    ++moments;
  }
  // Guards against a reference that is empty or cut short, which would pass without comparing
  // much.
  EXPECT_GT(moments, 1000);
}

// Two seconds of swinging with four events, one of them at the very start and one at the very end.
constexpr const char* bell = R"({"height":10, "unit":10,
  "bones":[{"name":"root","x":0,"y":0},{"name":"rope","parent":"root","x":0,"y":-10}],
  "slots":[{"name":"rope","bone":"rope","pic":"rope"}], "skins":[],
  "animations":{
    "ring":{"length":2,"events":[[0,"start"],[2,"end"],[0.5,"ding"],[1.5,"dong"]],
            "bones":{"rope":{"rot":[[0,0,"l"],[2,90]]}}},
    "lift":{"length":1,"bones":{"root":{"y":[[0,-5]]}}},
    "still":{"length":0}}})";

class Figures : public testing::Test {
 protected:
  void SetUp() override {
    data.read(bell, {});
    figure = Object::create("bell")->add<Figure>();
    figure->setData(&data);
  }
  // Returns the entry it was given, so that a call to play can be wrapped in it.
  FigureEntry& listen(FigureEntry& entry) {
    entry.event.add(unowned, [this](FigureEntry&, const std::string& name) { notices += name + " "; });
    entry.completed.add(unowned, [this](FigureEntry& entry) { notices += "completed@" + toText(entry.time()) + " "; });
    return entry;
  }
  std::string taken() { return std::exchange(notices, ""); }

  Driver game;
  FigureData data;
  Ref<Figure> figure;
  std::string notices;
};

// A loop of 2.6 seconds hears a whole round and then 0.6 of the next, so "start ding" again. Four
// seconds end exactly on the third round's start, which is still raised. At speed 0 not even the
// event at time 0 comes.
TEST_F(Figures, RaisesEveryEventInOrderWhateverTheFrameLength) {
  struct {
    bool loop;
    float speed;
    double frame;
    int frames;
    const char* notices;
  } cases[] = {
      {false, 1, 0.25, 2, "start ding "},
      {false, 1, 0.25, 12, "start ding dong end completed@2 "},
      {false, 1, 5, 2, "start ding dong end completed@2 "},
      {true, 1, 2.6, 1, "start ding dong end completed@2 start ding "},
      {true, 4, 1, 1, "start ding dong end completed@2 start ding dong end completed@4 start "},
      {false, 0, 1, 3, ""},
  };
  for (auto& c : cases) {
    figure->speed = c.speed;
    listen(figure->play("ring", c.loop));
    for (int i = 0; i < c.frames; ++i) game.frame(c.frame);
    EXPECT_EQ(taken(), c.notices) << c.frames << " frames of " << c.frame;
  }
}

TEST_F(Figures, JumpsWithoutRaisingWhatItPasses) {
  FigureEntry& entry = listen(figure->play("ring", true));
  // 3.5 is 1.5 into the second round. The event lying exactly there is raised by the next frame,
  // those before it are not.
  entry.setTime(3.5);
  game.frame(0.25);
  EXPECT_EQ(taken(), "dong ");
  EXPECT_DOUBLE_EQ(entry.time(), 3.75);
  // The part is 0.25 long and begins at "ding", so half a second holds two rounds and the start of
  // a third. The time reported goes on counting over the rounds.
  entry.setPart(0.5, 0.75);
  entry.setTime(0);
  game.frame(0.5);
  EXPECT_EQ(taken(), "ding completed@0.25 ding completed@0.5 ding ");
}

TEST_F(Figures, CompletesAnimationsWithoutLengthOnce) {
  // Asked to loop, yet a round of no length must neither repeat for ever within a frame nor
  // complete again in the next ones.
  listen(figure->play("still", true));
  game.run(0.1);
  EXPECT_EQ(taken(), "completed@0 ");
}

TEST_F(Figures, QueuedOnesFollowWithoutLosingTime) {
  listen(figure->play("ring", false));
  Ref<FigureEntry> next = &figure->queue("ring", true);
  // The first entry ends at 2, and the 0.25 left of the frame goes to the queued one. That one has
  // no listeners, so it adds no notices.
  game.frame(2.25);
  EXPECT_EQ(taken(), "start ding dong end completed@2 ");
  EXPECT_EQ(figure->current(), next);
  EXPECT_DOUBLE_EQ(next->time(), 0.25);
}

TEST_F(Figures, ListenersMayReplaceClearOrDestroyWhatTalksToThem) {
  Ref<FigureEntry> first = &listen(figure->play("ring", true));
  // Added after the listener that takes notes, so the completion is written down before the entry
  // is replaced.
  first->completed.add(unowned, [&](FigureEntry&) { listen(figure->play("ring", false)); });
  // Nine seconds would be four and a half rounds, but just one is heard. The replacement does not
  // start until the next frame.
  game.frame(9);
  EXPECT_EQ(taken(), "start ding dong end completed@2 ") << "nothing comes from an entry that was replaced";
  EXPECT_FALSE(first);
  game.frame(0.1);
  EXPECT_EQ(taken(), "start ");

  figure->current()->event.add(unowned, [&](FigureEntry&, const std::string&) { figure->clear(); });
  game.frame(9);
  EXPECT_EQ(taken(), "ding ");
  EXPECT_EQ(figure->current(), nullptr);

  // The harshest case: the listener destroys the object whose figure is calling it, in the middle
  // of a frame.
  figure->play("ring", true).event.add(unowned, [&](FigureEntry&, const std::string&) {
    figure->object().destroyNow();
  });
  game.frame(9);
  EXPECT_FALSE(figure);
}

TEST_F(Figures, StandsWhileInactiveOrPausedUnlessItIsUnscaled) {
  FigureEntry& entry = figure->play("ring", true);
  figure->object().setActive(false);
  game.frame(0.5);
  EXPECT_EQ(entry.time(), 0);
  figure->object().setActive(true);
  // The scale belongs to the whole game, not to this figure, so it is set back to 1 at the end.
  Time::setScale(0);
  game.frame(0.5);
  EXPECT_EQ(entry.time(), 0);
  figure->unscaled = true;
  game.frame(0.5);
  EXPECT_DOUBLE_EQ(entry.time(), 0.5);
  Time::setScale(1);
}

TEST_F(Figures, HigherTracksReplaceOnlyWhatTheyMove) {
  // At 2 the rope is turned by 90. Ten units of the data make one of the world, so the rope hangs
  // at 10 / 10 = 1 and the lift of 5 adds 0.5.
  figure->play("ring", false).setTime(2);
  figure->play("lift", true, 1);
  Affine rope = *figure->bone("rope");
  EXPECT_NEAR(rope.origin.y, 1.5, 1e-5) << "in units of the world: the rope hangs at 1, the root is lifted by half";
  EXPECT_NEAR(rope.x.y, -0.1, 1e-5) << "turned by a quarter, clockwise";
  // Without the upper track the lift is gone, while the turn from the lower one stays.
  figure->clear(1);
  figure->mirrored = true;
  rope = *figure->bone("rope");
  EXPECT_NEAR(rope.origin.y, 1, 1e-5);
  EXPECT_NEAR(rope.y.x, -0.1, 1e-5);
  EXPECT_FALSE(figure->bone("clapper"));
}

TEST_F(Figures, StandsOnTheLowerEdgeOfItsRectAndFillsItsHeight) {
  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  Object* widget = Object::create("widget", canvas);
  auto* portrait = widget->add<Figure>();
  ASSERT_TRUE(widget->rect());
  widget->rect()->setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  widget->rect()->setSize({300, 200});
  portrait->setData(&data);
  // The figure is 10 high in its data and the rect 200, so it grows twentyfold. About the middle
  // of the rect that puts the root at -100 and the rope at 100.
  Vec2 soles = portrait->bone("root")->origin, top = portrait->bone("rope")->origin;
  EXPECT_NEAR(soles.x, 0, 1e-3);
  EXPECT_NEAR(soles.y, -100, 1e-3);
  EXPECT_NEAR(top.y, 100, 1e-3);
}

TEST_F(Figures, TurnsToItsCloseUpsOnlyWhenShownLarge) {
  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  Object* widget = Object::create("widget", canvas);
  auto* portrait = widget->add<Figure>();
  widget->rect()->setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  // A list, since the figure is given the address of its data and the elements of a list stay in
  // place while it grows.
  std::list<FigureData> kinds;
  // Shows one piece at the given height and returns the bytes of the screenshot, so that two looks
  // can be compared whole.
  auto seen = [&](const std::string& piece, float height) {
    kinds.emplace_back().read(R"({"height":160, "unit":160, "bones":[{"name":"root","x":0,"y":0}], "animations":{},
      "slots":[{"name":"it","bone":"root","pic":"it"}], "skins":[{"name":"default","pics":{"it":[)" +
                                  piece + "]}}]}",
                              {});
    portrait->setData(&kinds.back());
    widget->rect()->setSize({height, height});
    const std::string file = game.dataFolder() + "seen.png";
    EXPECT_TRUE(game.picture(file));
    std::ifstream png(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(png), {});
  };
  const std::string wood = R"("../../skills/木",0,-160)", fire = R"("../../skills/火",0,-160)";
  const std::string both = wood + R"(,"../../skills/火")";
  // Comes first because the next two checks would prove nothing if both pictures looked alike. At
  // 160, the height in the data, the first name is shown; at 320, twice that, the second.
  EXPECT_FALSE(seen(wood, 320) == seen(fire, 320));
  EXPECT_TRUE(seen(both, 160) == seen(wood, 160));
  EXPECT_TRUE(seen(both, 320) == seen(fire, 320));
  canvas->setActive(false);
}

TEST_F(Figures, UnknownNamesAreErrorsAndChangeNothing) {
  FigureEntry& entry = figure->play("ring", true);
  EXPECT_THROW(figure->play("sing", true), std::invalid_argument);
  EXPECT_THROW(figure->wear("gold"), std::invalid_argument);
  // A failed play must leave the running entry in place, the very same one and not a fresh start
  // of it.
  EXPECT_EQ(figure->current(), &entry);
}

TEST(FigureTemplates, LoadInTheBackgroundWithoutADisplay) {
  Driver game;
  Load<Object> window = Resources::loadTemplateAsync("UI/MainCanvas");
  EXPECT_TRUE(game.until([&] { return window.done(); }));
}

TEST(FigureDataFiles, SayWhatDoesNotFit) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"base":"nobody"})", "nobody"},
      {R"({"bones":[{"name":"a","parent":"b"}]})", "nothing is called b"},
      {R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"x"}]})", "nothing is called x"},
      {R"({"animations":{"a":{"length":1,"bones":{"x":{}}}}})", "nothing is called x"},
      {R"({"animations":{"act":"act_1"}})", "another name for nothing"},
      {R"({"preview":["red"]})", "no skin called red"},
  };
  // Each text is read into fresh data, and the function for finding a base answers with nothing.
  // The message has to contain the fragment beside the text, so an error for some other reason
  // does not pass.
  for (auto [text, wrong] : cases) {
    FigureData data;
    try {
      data.read(text, [](const std::string&) { return nullptr; });
      ADD_FAILURE() << "accepted: " << text;
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(wrong), std::string::npos) << text << ": " << error.what();
    }
  }
}

}  // namespace
