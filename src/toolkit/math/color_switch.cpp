/*
 * Converts colours between whole-number RGB and HSV or HSL. Both ways out of RGB take the hue and
 * the extremes from one Spread and differ in how they derive the other two numbers. On the way
 * back, HSV picks one of six sectors of the hue circle, while HSL reads one curve at three places,
 * a third of a turn apart.
 */
#include "toolkit/math/color_switch.h"

namespace ColorSwitch::ColorHelper {
namespace {

// The converters unpack it by position, so min, max and hue must stay in this order.
struct Spread {
  float min, max;
  int hue = 0;

  explicit Spread(Color c) : min(std::min({c.r, c.g, c.b})), max(std::max({c.r, c.g, c.b})) {
    const float d = max - min;
    if (d == 0) return;
    // With red on top the angle is negative when blue beats green: (1, 0, 0.5) gives -30, and 360
    // more makes it 330.
    if (max == c.r)
      hue = toInt(60 * (c.g - c.b) / d + (c.g < c.b ? 360 : 0));
    else
      hue = toInt(max == c.g ? 60 * (c.b - c.r) / d + 120 : 60 * (c.r - c.g) / d + 240);
  }
};

// A share as a byte; beyond its ends it begins anew.
int Wrapped(float share) {
  const float channel = share * 255, rest = std::fmod(channel, 255.0f);
  if (channel > 255) return toInt(rest == 0 ? 255 : rest);
  if (channel < 0) return toInt(rest == 0 ? 0 : rest + 255);
  return toInt(channel);
}

float ChannelAt(float position, float m1, float m2) {
  if (position < 0) position += 1;
  if (position > 1) position -= 1;
  if (position * 6 < 1) return m1 + (m2 - m1) * position * 6;
  if (position * 2 < 1) return m2;
  if (position * 3 < 2) return m1 + (m2 - m1) * (2.0f / 3 - position) * 6;
  return m1;
}

}  // namespace

ColorHSV RgbToHsv(ColorRGB rgb) {
  const auto [min, max, hue] = Spread(rgb.GetColor());
  return {hue, max == 0 ? 0 : toInt(255 * ((max - min) / max)), toInt(255 * max)};
}

ColorRGB HsvToRgb(ColorHSV& hsv) {
  // 360 / 60 would be sector 6, which the check below answers with black.
  if (hsv.H() == 360) hsv.SetH(359);
  if (hsv.S() == 0) return {hsv.V(), hsv.V(), hsv.V()};
  const float position = hsv.H() / 60.0f, s = hsv.S() / 255.0f, value = hsv.V() / 255.0f;
  const int sector = toInt(position);
  if (sector < 0 || sector > 5) return {0, 0, 0};
  const float u = position - sector;
  const int v = Wrapped(value), p = Wrapped(value * (1 - s)), q = Wrapped(value * (1 - s * u)),
            w = Wrapped(value * (1 - s * (1 - u)));
  const ColorRGB sectors[] = {{v, w, p}, {q, v, p}, {p, v, w}, {p, q, v}, {w, p, v}, {v, p, q}};
  return sectors[sector];
}

ColorHSL RgbToHsl(ColorRGB rgb) {
  const auto [min, max, hue] = Spread(rgb.GetColor());
  // Equal extremes are caught first, as black and white would divide by zero. Extremes of 0.8 and
  // 0.4 give l = 0.6 and s = 0.4 / 0.8 = 0.5.
  const float l = (max + min) / 2, s = max == min ? 0 : (max - min) / (l <= 0.5f ? 2 * l : 2 - 2 * l);
  return {hue, toInt(255 * s), toInt(255 * l)};
}

ColorRGB HslToRgb(ColorHSL hsl) {
  if (hsl.S() == 0) return {hsl.L(), hsl.L(), hsl.L()};
  const float h = hsl.H() / 360.0f, s = hsl.S() / 255.0f, l = hsl.L() / 255.0f;
  // The highest and the lowest channel, with l midway: l = 0.6 and s = 0.5 give back 0.8 and 0.4.
  const float m2 = l <= 0.5f ? l * (1 + s) : l + s - l * s, m1 = 2 * l - m2;
  return ColorRGB(Color{ChannelAt(h + 1.0f / 3, m1, m2), ChannelAt(h, m1, m2), ChannelAt(h - 1.0f / 3, m1, m2)});
}

}  // namespace ColorSwitch::ColorHelper
