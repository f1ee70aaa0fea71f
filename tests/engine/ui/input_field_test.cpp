/*
 * Drives one text field as a player would, with taps, typed text, keys and input method events,
 * and checks what it shows, holds and reports. The fixture writes both of the field's events into
 * one string, so their order is checked along with their text. Typing reaches the field once a tap
 * has selected it; Return, a lost selection or being switched off ends the writing.
 */
#include "engine/ui/input_field.h"

#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

class Writing : public testing::Test {
 protected:
  Writing() {
    Object::create("Events")->add<EventSystem>();
    Object* canvas = Object::create("Canvas");
    canvas->add<Canvas>();
    Object* object = Object::create("field", canvas);
    // Switched off while it is put together, so that the field wakes with its text, hint and limit
    // in place.
    object->setActive(false);
    field = object->add<InputField>();
    field->text = Object::create("text", object)->add<Text>();
    field->hint = Object::create("hint", object)->add<Text>();
    field->limit = 5;
    field->textChanged.add(unowned, [this](const std::string& text) { heard += text + "|"; });
    field->editEnded.add(unowned, [this](const std::string& text) { heard += "ended " + text; });
    object->setActive(true);
  }

  std::string heard;
  // Declared after heard and so destroyed before it: an event raised while the game is torn down
  // still finds the string.
  Driver game;
  InputField* field;
};

TEST_F(Writing, NeedsATapAndEndsWithReturn) {
  game.type("无人听");
  EXPECT_EQ(heard, "");
  EXPECT_TRUE(field->hint->object().active());

  game.tap({500, 500});
  game.type("灵石");
  game.type("<b>多多的");  // cut at the limit, shown as typed
  // The limit counts characters, not bytes: two for 灵石 and three for the tag make 5.
  EXPECT_EQ(field->text->text, "灵石<b>");
  EXPECT_TRUE(field->text->raw);
  EXPECT_FALSE(field->hint->object().active());
  game.key("Return");
  EXPECT_EQ(heard, "灵石|灵石<b>|ended 灵石<b>");
  game.type("x");
  EXPECT_EQ(field->value(), "灵石<b>");
}

TEST_F(Writing, ShowsWhatAnInputMethodPutsTogether) {
  game.tap({500, 500});
  game.type("宗门");
  game.key("Left");
  Input::feed({.kind = InputEvent::Kind::Composition, .text = "shan"});
  game.frame();
  EXPECT_EQ(field->text->text, "宗shan门");
  const Bitmap seen = Screen::image();
  const auto underlined = [&](size_t byte) {
    const Vec2 at = field->text->rect().toScreen(field->text->block().caret(byte) + Vec2{5, 1});
    // Screen y counts upwards and the rows of the bitmap downwards, hence the flip; the corner
    // pixel serves as background.
    return seen.pixels[static_cast<size_t>((seen.size.y - 1 - toInt(at.y)) * seen.size.x + toInt(at.x))] !=
           seen.pixels[0];
  };
  // 宗 takes bytes 0 to 2, shan 3 to 6, and 门 begins at 7.
  EXPECT_TRUE(underlined(3) && underlined(6));
  EXPECT_FALSE(underlined(0) || underlined(7));
  EXPECT_EQ(field->value(), "宗门");
  game.key("Backspace");  // the input method's own
  EXPECT_EQ(field->value(), "宗门");
  Input::feed({.kind = InputEvent::Kind::Composition});
  game.type("山");
  EXPECT_EQ(field->value(), "宗山门");
  EXPECT_EQ(heard, "宗门|宗山门|");

  Input::feed({.kind = InputEvent::Kind::Composition, .text = "天下"});
  game.frame();
  // Losing the selection puts the unfinished 天下 in at the caret, behind 山; the five characters
  // just fill the limit.
  EventSystem::select(nullptr);
  EXPECT_EQ(field->value(), "宗山天下门") << "a button beside the field takes what stands there";
}

TEST_F(Writing, TakesOnlyWhatTheTypefaceShows) {
  game.tap({500, 500});
  // Dropped are the emoji, the joiner, the tab, the line break and the lone first byte of a longer
  // character.
  game.type("云\U0001F600\u200D清\t\n\xE5");
  EXPECT_EQ(field->value(), "云清");
  game.type("\u200B\u00A0\u2003");
  EXPECT_EQ(field->value(), "云清  ") << "a name of unseen letters would be none";
}

TEST_F(Writing, ATapWhileAnInputMethodIsAtWorkLeavesTheCaret) {
  game.tap({500, 500});
  game.type("宗门");
  game.key("Home");
  Input::feed({.kind = InputEvent::Kind::Composition, .text = "shan"});
  game.frame();
  // Home left the caret at 0; had this tap moved it, 山 would not come out in front.
  game.tap({500, 500});
  game.type("山");
  EXPECT_EQ(field->value(), "山宗门");
}

TEST_F(Writing, KnowsKeysThatComeAndGoInOneFrame) {
  game.tap({500, 500});
  game.type("甲乙丙");
  // Both keys are up again before a frame runs, so looking at held keys alone would miss Ctrl+A.
  for (bool down : {true, false})
    for (const char* key : {"Left Ctrl", "A"}) Input::feedKey(key, down);
  game.frame();
  game.frame();
  game.type("丁");
  EXPECT_EQ(field->value(), "丁");
}

TEST_F(Writing, KnowsTheKeysOfEditing) {
  game.tap({500, 500});
  game.type("甲乙丙");
  for (const char* key : {"Home", "Delete", "End", "Backspace"}) game.key(key);
  EXPECT_EQ(field->value(), "乙");
  Input::feedKey("Left Ctrl", true);
  game.key("A");
  Input::feedKey("Left Ctrl", false);
  game.type("丁");
  EXPECT_EQ(field->value(), "丁");
}

TEST_F(Writing, ANewNameTakesThePlaceOfTheOldOne) {
  field->set("新宗");
  // The tap marks the whole old name; were it kept, 2 and 4 characters would overrun the limit of
  // 5.
  game.tap({500, 500});
  game.type("天下一宗");
  EXPECT_EQ(field->value(), "天下一宗");
}

TEST_F(Writing, TextSetByCodeIsSilent) {
  field->set("一二三四五六");
  EXPECT_EQ(field->value(), "一二三四五");
  EXPECT_EQ(field->text->text, "一二三四五");
  EXPECT_EQ(heard, "");
  // Whoever is switched off while writing has ended.
  game.tap({500, 500});
  field->object().setActive(false);
  EXPECT_EQ(heard, "ended 一二三四五");
  EXPECT_FALSE(field->editing());
}

TEST_F(Writing, LongTextRunsBehindItsSlotWithTheCaret) {
  field->limit = 0;
  field->rect().setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  field->rect().setSizeDifference({300, 80});
  game.frame();
  Vec2 middle = game.place(field->object());
  // Each of these characters takes three bytes in UTF-8, and caret counts bytes.
  auto at = [&](size_t character) { return field->text->block().caret(character * 3).x; };
  float left = field->text->room().min.x, right = field->text->room().max.x;
  auto seen = [&](size_t character) { return at(character) >= left - 0.1f && at(character) < right; };

  game.tap(middle);
  game.type("一二三四五六七八九十甲乙丙丁戊己庚辛壬癸");
  game.frame();
  EXPECT_TRUE(seen(20) && !seen(0));
  game.key("Home");
  game.frame();
  EXPECT_TRUE(seen(0) && !seen(20));
  for (int i = 0; i < 12; ++i) game.key("Right");
  game.frame();
  EXPECT_TRUE(seen(12) && !seen(0) && !seen(20));

  // A finger held beyond the end draws the rest of the text along, and marks it.
  game.press(middle);
  game.move(middle + Vec2{400, 0});
  // The finger rests during this second, so the text has to run on without further moves.
  game.run(1);
  EXPECT_TRUE(seen(20) && !seen(0));
  game.release();
  game.type("完");
  EXPECT_TRUE(field->value().starts_with("一二三") && field->value().ends_with("完"));
  // Appending would give 63 bytes; fewer than 60 means that 完 replaced at least two marked
  // characters.
  EXPECT_LT(field->value().size(), 20 * 3u);

  field->set("一二三四五六七八九十甲乙丙丁戊己庚辛壬癸");
  game.key("Return");
  game.frame();
  EXPECT_TRUE(seen(0) && !seen(20));  // left alone it shows its beginning
}

}  // namespace
}  // namespace engine
