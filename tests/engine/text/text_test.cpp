/*
 * Checks text on its way from markup to carets. readLetters turns a string with tags into letters;
 * a TextBlock takes its text by set and is then laid out in an area, where it breaks lines and may
 * shrink its letters. Carets are the tests' window on the result: linesOf rebuilds the broken
 * lines from them, and byteAt has to lead back from them to the same bytes.
 */
#include "engine/base/text.h"
#include "engine/testing/driver.h"
#include "engine/text/markup.h"
#include "engine/text/text.h"
#include "engine/text/text_block.h"
#include "engine/ui/canvas.h"

using namespace engine;

namespace {

// Letters without an advance are left out, so the result holds what takes up width in a line. With
// raw set, tags are not read and come out as typed.
std::string shownText(std::string_view text, bool raw = false) {
  std::vector<Letter> letters;
  readLetters(text, true, raw, letters);
  std::string shown;
  for (const Letter& letter : letters)
    if (letter.advance > 0) appendCharacter(shown, letter.character);
  return shown;
}

TEST(Text, TakesTagsAndShowsEverythingElseAsTyped) {
  Driver game;
  const std::pair<const char*, const char*> cases[] = {
      {"<color=#D46E3F>灵石</color> x3", "灵石 x3"},
      {"<color=yellow><全新玩法:战胜领主、夺取奖励></color>", "<全新玩法:战胜领主、夺取奖励>"},
      {"<size=80.0%><b>a</b></size><color=#11223344>b", "ab"},
      {"1<2>0 <color=#12>x <size=40>y <sprite name=\"nothing\">",
       "1<2>0 <color=#12>x <size=40>y <sprite name=\"nothing\">"},
      {"a</color></b> < <b>c</b> <", "a</color></b> < c <"},
  };
  for (auto [text, shown] : cases) EXPECT_EQ(shownText(text), shown);
  EXPECT_EQ(shownText("<b>x</b>", true), "<b>x</b>") << "raw";
  std::string name = "</color><size=900%>掌门";
  EXPECT_EQ(shownText("<color=red>" + escapeText(name) + "</color>"), name) << "names cannot bring tags in";
}

TEST(Text, NestedTagsReturnToWhatWasAround) {
  Driver game;
  std::vector<Letter> letters;
  // The tags cross: </color> ends the colour while the inner size is still open, so 三 keeps 0.5 x
  // 0.5 = 0.25 without colour. Each </size> then takes back one size, to 0.5 and to 1.
  readLetters("<size=50%><color=#FF0000>一<size=50%>二</color>三</size>四</size>五", false, false, letters);
  ASSERT_EQ(letters.size(), 5u);
  const float scales[] = {0.5f, 0.25f, 0.25f, 0.5f, 1};
  for (size_t i = 0; i < 5; ++i) {
    EXPECT_EQ(letters[i].scale, scales[i]) << i;
    EXPECT_EQ(letters[i].coloured, i < 2) << i;
  }
}

// The lines as they stand, read off the places of the carets.
std::vector<std::string> linesOf(const TextBlock& block, std::string_view text) {
  std::vector<std::string> lines(1);
  float last = block.caret(0).y;
  for (size_t at = 0; at < text.size();) {
    size_t begin = at;
    nextCharacter(text, at);
    // y grows upwards, so a caret lower than the one before it stands on a new line.
    if (block.caret(begin).y < last) lines.emplace_back();
    last = block.caret(begin).y;
    if (text[begin] != '\n') lines.back() += text.substr(begin, at - begin);
  }
  return lines;
}

TEST(Text, BreaksLinesWhereReadersExpectIt) {
  Driver game;
  using Lines = std::vector<std::string>;
  // Widths count in letter sizes: 3 means 90 units. A full stop may not begin a line and an
  // opening bracket may not end one, so the break comes earlier there. A number stays whole even
  // where it is too wide, while a long run of letters is split.
  const std::tuple<const char*, float, Lines> cases[] = {
      {"弟子下山了", 3, {"弟子下", "山了"}},
      {"弟子下。山了", 3, {"弟子", "下。", "山了"}},
      {"弟子都下山。", 5, {"弟子都", "下山。"}},
      {"弟子（下山）", 3, {"弟子", "（下", "山）"}},
      {"去 Lin Feng 家", 3, {"去 Lin ", "Feng ", "家"}},
      {"弟子\n下山", 9, {"弟子", "下山"}},
      {"1234567", 2, {"1234567"}},
      {"aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa", 10, {"aaaaaaaaaaaaaaaaaaaaaaaa", "aaaaaaaaaaaa"}},
  };
  for (const auto& [text, sizes, lines] : cases) {
    TextBlock block;
    block.set(text, {.size = 30});
    block.layOut({{0, 0}, {sizes * 30, 600}});
    EXPECT_EQ(linesOf(block, text), lines);
    // A line is 1.2 times as high as its letters, 36 for 30, so three lines want 108.
    EXPECT_FLOAT_EQ(block.preferredHeight(sizes * 30), lines.size() * 36.0f);
  }
}

TEST(Text, MeasuresInFractionsOfAPixel) {
  Driver game;
  TextBlock block;
  block.set("青云山脉 LV.12", {.size = 44});
  EXPECT_NEAR(block.preferredWidth(), 310.948, 0.001);
  block.set("Wi-Fi 100%", {.size = 44, .bold = false});
  EXPECT_NEAR(block.preferredWidth(), 232.672, 0.001);
}

TEST(Text, ShrinksUntilItFits) {
  Driver game;
  TextBlock block;
  block.set("看一段广告吧好不好", {.size = 34, .min = 20});
  block.layOut({{0, 0}, {200, 40}});
  // Nine letters of 22 take 198 of the 200 units; 23 would need 207. In the narrower area below,
  // shrinking stops at min, though 9 x 20 = 180 is still wider than 100.
  EXPECT_EQ(block.letterSize(), 22);
  EXPECT_TRUE(block.fits());
  block.layOut({{0, 0}, {100, 40}});
  EXPECT_EQ(block.letterSize(), 20);
  EXPECT_FALSE(block.fits());
  block.layOut({{0, 0}, {400, 40}});
  EXPECT_EQ(block.letterSize(), 34) << "it grows back";
}

TEST(Text, ALabelShrinksByItselfWhileItCanBeRead) {
  Driver game;
  Object* canvas = Object::create("Canvas");
  canvas->add<Canvas>();
  Text& label = *Object::create("label", canvas)->add<Text>();
  label.size = 34;
  label.rect().setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  label.rect().setSizeDifference({240, 40});
  label.text = "看一段广告吧好不好";
  // 240 / 9 leaves 26 for each letter. Thirteen letters would need 18, but the label stops at 24
  // although no min was set here. block() follows a changed text without a frame in between.
  EXPECT_EQ(label.block().letterSize(), 26);
  label.text += "，好不好";
  EXPECT_EQ(label.block().letterSize(), 24);
}

TEST(Text, FindsItsWayBackFromACaret) {
  Driver game;
  std::string text = "掌门 abc\n\n弟子一二三四五";
  TextBlock block;
  block.set(text, {.size = 30, .raw = true});
  block.layOut({{50, 20}, {170, 420}});
  // The point lies 1 to the right of the caret and 10 above it, so it falls on the letter that
  // begins there. Line breaks and the empty line must lead back to their own bytes too.
  for (size_t at = 0; at < text.size(); nextCharacter(text, at))
    EXPECT_EQ(block.byteAt(block.caret(at) + Vec2{1, 10}), at);
  EXPECT_EQ(block.byteAt(block.caret(text.size()) + Vec2{1, 10}), text.size());
  EXPECT_EQ(block.byteAt({9999, -9999}), text.size());
  EXPECT_EQ(block.byteAt({-9999, 9999}), 0u);

  block.set("", {.size = 30, .align = Align::center});
  block.layOut({{0, 0}, {100, 36}});
  EXPECT_EQ(block.caret(0).x, 50) << "an empty field shows where the first letter will stand";
  EXPECT_EQ(block.byteAt({80, 10}), 0u);
}

TEST(Text, PreparesItsLettersInTheBackground) {
  Driver game;
  TextBlock block;
  block.set("一丁七万丈三上下不与丐丑", {.size = 31, .outline = {0, 0, 0, 1}});
  block.layOut({{0, 0}, {900, 40}});
  block.setRest(1.5f);
  // The first call has to return at once with false instead of waiting for the letters; calling
  // again is how one learns that they are ready.
  EXPECT_FALSE(block.prepare());
  EXPECT_TRUE(game.untilReally([&] { return block.prepare(); }));
}

}  // namespace
