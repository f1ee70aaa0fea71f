/*
 * Checks toText, format, the parsers and the UTF-8 helpers, mostly with tables of input and
 * expected text. Broken input is to be refused by the parsers, left as it stands by format and
 * mended by cleanUtf8.
 */
#include "engine/base/text.h"

#include "engine/reflect/enumeration.h"

using namespace engine;

ENUM(TextTestSeason, 春, 夏 = -2)

namespace {

TEST(Text, WritesNumbersByTheirFormat) {
  // Halves round away from zero, judged by the short decimal form: 1.005f is stored slightly below
  // 1.005, yet F2 gives 1.01. A value that rounds to zero loses its minus, so -0.0001 takes the
  // positive half of a two-part format. Clock formats cut instead of rounding: 125.9 seconds is
  // 02:05.
  struct {
    FormatArg value;
    const char *format, *expected;
  } cases[] = {
      {1.5f, "", "1.5"},
      {0.1f, "", "0.1"},
      {100.0f, "", "100"},
      {1234567.8f, "", "1234568"},
      {12345678.0f, "", "12345680"},
      {-0.00012f, "", "-0.00012"},
      {-0.0f, "", "0"},
      {0.1, "", "0.1"},
      {1e30f, "", "1E+30"},
      {NAN, "", "NaN"},
      {INT64_MIN, "", "-9223372036854775808"},
      {UINT64_MAX, "", "18446744073709551615"},
      {1.005f, "F2", "1.01"},
      {1.5f, "F", "1.50"},
      {2.5f, "F0", "3"},
      {-0.4f, "F0", "0"},
      {999.96f, "F1", "1000.0"},
      {5, "F1", "5.0"},
      {0.25f, "P1", "25.0%"},
      {0.12345f, "P", "12.35%"},
      {0, "P0", "0%"},
      {7, "D2", "07"},
      {-7, "D2", "-07"},
      {128, "D2", "128"},
      {10, "X2", "0A"},
      {7.6f, "0", "8"},
      {0, "0", "0"},
      {100, "0", "100"},
      {7, "00", "07"},
      {1234, "000", "1234"},
      {0.25f, "0.0", "0.3"},
      {-12.34f, "0.0", "-12.3"},
      {25.0f, "+0.000;-0.000", "+25.000"},
      {-1.5f, "+0.000;-0.000", "-1.500"},
      {0, "+0.000;-0.000", "+0.000"},
      {-0.0001f, "+0.000;-0.000", "+0.000"},
      {1.50f, "0.##", "1.5"},
      {2.0f, "#.##", "2"},
      {0.5f, "0%", "50%"},
      {125.9f, "mm\\:ss", "02:05"},
      {3725, "h\\:mm\\:ss", "1:02:05"},
      {true, "", "True"},
      {TextTestSeason::夏, "", "夏"},
      {TextTestSeason::夏, "D", "-2"},
      {Vec3(1, 2.5f, -3), "", "(1, 2.5, -3)"},
      {Vec2{1, 2}, "F1", "(1.0, 2.0)"},
  };
  for (auto& c : cases) EXPECT_EQ(toText(c.value, c.format), c.expected) << c.format;
}

TEST(Text, FillsPatternsFromConfiguration) {
  EXPECT_EQ(format("{1}级 {0:00} {1}", 5, "三"), "三级 05 三");
  EXPECT_EQ(format("{2} %s %n {a} {} {0", 1), "{2} %s %n {a} {} {0");
  EXPECT_EQ(format("{0}"), "{0}");
  // What is filled in is not searched again, or an argument holding braces would be replaced in
  // turn.
  EXPECT_EQ(format("{0}", "{0}"), "{0}");
  // Doubled braces are no escape: the inner {0} becomes 1 and the outer pair stays.
  EXPECT_EQ(format("{{0}}", 1), "{1}");
  EXPECT_EQ(format("{99999999999999999999}", 1), "{99999999999999999999}");
}

TEST(Text, ParsesWholeTextsOnly) {
  EXPECT_EQ(parseInt(" +12 "), 12);
  EXPECT_EQ(parseInt("-9223372036854775808"), INT64_MIN);
  // The last one is a single step above INT64_MAX, so it must fail and not wrap.
  for (const char* wrong : {"", " ", "+", "+-1", "1.0", "12a", "9223372036854775808"})
    EXPECT_FALSE(parseInt(wrong)) << wrong;
  EXPECT_EQ(parseNumber("\t-1.5e2\n"), -150);
  EXPECT_EQ(parseNumber(".5"), 0.5);
  for (const char* wrong : {"", "1,5", "nan", "inf", "1e999", "1 2"}) EXPECT_FALSE(parseNumber(wrong)) << wrong;
  EXPECT_EQ(parseBool(" TRUE "), true);
  EXPECT_EQ(parseBool("False"), false);
  EXPECT_FALSE(parseBool("1"));
}

TEST(Text, CountsCharactersAndMendsBrokenOnes) {
  EXPECT_EQ(characterCount("a宗😀"), 3u);
  // The emoji lies outside the basic plane and takes two UTF-16 units, hence 4 here against 3
  // characters.
  EXPECT_EQ(utf16Length("a宗😀"), 4u);
  // A lone continuation, an overlong form, half a surrogate pair, a cut character.
  for (std::string_view broken : {"\x80", "\xC0\xAF", "\xED\xA0\x80", "\xE5\xAE"}) {
    // Every broken byte counts as one character. Cleaning puts U+FFFD, the bytes EF BF BD, in its
    // place, and cleaning again changes nothing.
    EXPECT_EQ(characterCount(broken), broken.size());
    std::string clean = cleanUtf8(broken);
    EXPECT_EQ(cleanUtf8(clean), clean);
    EXPECT_TRUE(clean.starts_with("\xEF\xBF\xBD"));
  }
  EXPECT_EQ(cleanUtf8("宗门😀"), "宗门😀");
}

}  // namespace
