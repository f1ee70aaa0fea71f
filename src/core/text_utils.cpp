/*
 * Splits a duration into days, hours, minutes and seconds for the two duration texts, and writes
 * bonuses with sign or percent mark. Both duration functions build a Duration first and differ
 * only in which zero units they show. The rest passes a number or text to toText or OtherTool.
 */
#include "core/text_utils.h"

#include "core/other_tool.h"

namespace TextUtils {
namespace {

struct Duration {
  int days, hours, minutes;
  double seconds;
  int wholeSeconds;  // rounded after the split, so that 60 can appear

  explicit Duration(double all) {
    all = std::max(all, 0.0);
    const int whole = toInt(all);
    days = whole / 86400;
    hours = whole / 3600 % 24;
    minutes = whole / 60 % 60;
    // Takes off the whole minutes but keeps the fraction: 3725.4 leaves 3725.4 − 3720 = 5.4.
    seconds = all - (whole - whole % 60);
    wholeSeconds = toInt(std::nearbyint(seconds));
  }
};

}  // namespace

std::string ToStringFormatSeconds(double seconds) {
  const Duration d(seconds);
  if (d.days) return format("{0}天{1}小时{2}分{3}秒", d.days, d.hours, d.minutes, d.wholeSeconds);
  if (d.hours) return format("{0}小时{1}分{2}秒", d.hours, d.minutes, d.wholeSeconds);
  if (d.minutes) return format("{0}分{1}秒", d.minutes, d.wholeSeconds);
  return format("{0}秒", d.wholeSeconds);
}

std::string ToStringFormatSecondsF0(double seconds) {
  const Duration d(seconds);
  // Whether this unit or a smaller one still holds something. 86700 s gives 1, 0, 5, 0: the hours
  // stay because minutes follow, the seconds go, and the text is 1天0小时5分钟.
  const bool rest[] = {true, d.hours || d.minutes || d.seconds > 0, d.minutes || d.seconds > 0, d.seconds > 0};
  const int values[] = {d.days, d.hours, d.minutes, d.wholeSeconds};
  const char* const units[] = {"天", "小时", "分钟", "秒"};
  std::string text;
  for (int i = 0; i < 4; ++i)
    if (rest[i] && (values[i] || !text.empty())) text += toText(values[i]) + units[i];
  return text.empty() ? "0秒" : text;
}

std::string ToStringFormat(float number, std::string_view format) {
  return (number >= 0 ? "+" : "") + toText(number, format);
}

std::string ToStringFormatAsPercentage(float number, bool mul100) {
  // The pattern brings the sign itself, so none is put in front as in ToStringFormat.
  return toText(mul100 ? number * 100 : number, "+0.000;-0.000") + "%";
}

std::string ToStringFormatAsPercentageF1(float number, bool mul100) {
  return toText(mul100 ? number * 100 : number, "0.0") + "%";
}

std::string AddColor(std::string_view text, Color color) { return OtherTool::ToStringColor(text, color); }

}  // namespace TextUtils
