/*
 * Compares texts made from durations, numbers, colors and grid positions with the exact expected
 * strings, and reads some of them back. Tables hold the edge cases, such as a minute reached by
 * rounding or input that can't be parsed. The vector turns are compared with a small tolerance,
 * because sine and cosine are not exact.
 */
#include "core/other_tool.h"
#include "core/text_utils.h"
#include "core/vector_tool.h"

namespace {

using namespace TextUtils;

TEST(TextUtils, WritesDurations) {
  // Below a minute seconds are rounded, halves to the even number, so 59.7 gives 60秒 and not a
  // minute. From a minute on they are cut: 3724.5 ends in 4秒. The compact form drops zero units at
  // the end, but 60.3 keeps its 0秒 because of the fraction.
  const struct {
    double seconds;
    const char *full, *compact;
  } cases[] = {
      {0, "0秒", "0秒"},
      {45.5, "46秒", "46秒"},
      {44.5, "44秒", "44秒"},
      {59.7, "60秒", "60秒"},
      {60, "1分0秒", "1分钟"},
      {60.3, "1分0秒", "1分钟0秒"},
      {3600, "1小时0分0秒", "1小时"},
      {3601, "1小时0分1秒", "1小时0分钟1秒"},
      {3724.5, "1小时2分4秒", "1小时2分钟4秒"},
      {86400, "1天0小时0分0秒", "1天"},
      {86460, "1天0小时1分0秒", "1天0小时1分钟"},
      {90061, "1天1小时1分1秒", "1天1小时1分钟1秒"},
      {-5, "0秒", "0秒"},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(ToStringFormatSeconds(c.seconds), c.full);
    EXPECT_EQ(ToStringFormatSecondsF0(c.seconds), c.compact);
  }
}

TEST(TextUtils, WritesSignedNumbersAndPercentages) {
  EXPECT_EQ(ToStringFormat(1.5f, "F2"), "+1.50");
  EXPECT_EQ(ToStringFormat(-2, "F2"), "-2.00");
  EXPECT_EQ(ToStringFormat(0), "+0");
  EXPECT_EQ(ToStringFormatAsPercentage(0.25f, true), "+25.000%");
  // Only true multiplies by 100: 0.25 becomes 25, while -1.5 stays as it is.
  EXPECT_EQ(ToStringFormatAsPercentage(-1.5f, false), "-1.500%");
  EXPECT_EQ(ToStringFormatAsPercentageF1(0.25f, true), "25.0%");
}

TEST(OtherTool, WrapsTextsInTags) {
  EXPECT_EQ(OtherTool::ToStringColor("{0}宗主", Color{1, 0.5f, 0}), "<color=#FF8000>{0}宗主</color>");
  EXPECT_EQ(OtherTool::ToStringBadge("剑", "+1", 0.8f), "剑<size=80.0%>+1</size>");
  // The leading # and the case of the letters don't matter, and a missing alpha counts as FF.
  EXPECT_EQ(OtherTool::HexToColor("#AFFF3C"), OtherTool::HexToColor("afff3cFF"));
  // Text that is no color gives magenta.
  for (const char* wrong : {"", "12345", "#12345", "12345G"})
    EXPECT_EQ(OtherTool::HexToColor(wrong), (Color{1, 0, 1})) << wrong;
}

TEST(OtherTool, FindsTheNextNumberOfNines) {
  const std::pair<float, int> cases[] = {{0, 9999}, {9999.5f, 9999}, {10000, 99999}, {250000, 999999}};
  // The result has at least four nines. 9999.5 still belongs to 9999, and 10000 is the first to
  // need five.
  for (auto [input, nines] : cases) EXPECT_EQ(OtherTool::FormatNumber(input), nines);
}

TEST(IntVector2, IsReadAsItIsWritten) {
  EXPECT_EQ(ToString(IntVector2{3, -2}), "3,-2");
  // Spaces are skipped, and what follows the second number is ignored.
  EXPECT_EQ(ParseIntVector2(" 3 , -2,7"), (IntVector2{3, -2}));
  for (const char* wrong : {"", "3", "3,x", ","}) EXPECT_FALSE(ParseIntVector2(wrong)) << wrong;
}

TEST(VectorTool, TurnsClockwise) {
  const Vec2 right = VectorTool::VectorClockwiseRotate({0, 1}, VectorTool::ToPi(90));
  EXPECT_NEAR(right.x, 1, 1e-6);
  EXPECT_NEAR(right.y, 0, 1e-6);
  // The same turn as above, with x stretched by 4.
  const Vec2 flat = VectorTool::VectorEllipticalRotate({0, 1}, VectorTool::ToPi(90), 4, 1);
  EXPECT_NEAR(flat.x, 4, 1e-5);
}

}  // namespace
