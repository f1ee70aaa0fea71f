// Colours in whole numbers: hue 0 to 360, all else 0 to 255. Setters keep to that, constructors take what they get.
#pragma once

#include "core/game.h"

namespace ColorSwitch {

class ColorRGB {
 public:
  ColorRGB(int r, int g, int b) : _r(r), _g(g), _b(b) {}
  // Alpha is dropped here, and GetColor answers with 1 in its place.
  explicit ColorRGB(Color color) : ColorRGB(toInt(color.r * 255), toInt(color.g * 255), toInt(color.b * 255)) {}
  Color GetColor() const { return {_r / 255.0f, _g / 255.0f, _b / 255.0f, 1}; }
  bool operator==(const ColorRGB&) const = default;

  int R() const { return _r; }
  int G() const { return _g; }
  int B() const { return _b; }
  void SetR(int value) { _r = std::clamp(value, 0, 255); }
  void SetG(int value) { _g = std::clamp(value, 0, 255); }
  void SetB(int value) { _b = std::clamp(value, 0, 255); }

 private:
  int _r, _g, _b;
};

// What HSV and HSL have in common. Saturation is not the same quantity in both: RGB (153, 51, 51)
// has about 170 in HSV and about 127 in HSL, so the pair can't be carried over from one to the
// other.
class HueAndSaturation {
 public:
  HueAndSaturation(int h, int s) : _h(h), _s(s) {}
  bool operator==(const HueAndSaturation&) const = default;

  int H() const { return _h; }
  int S() const { return _s; }
  // Stops at the ends instead of going round: 370 becomes 360, not 10.
  void SetH(int value) { _h = std::clamp(value, 0, 360); }
  void SetS(int value) { _s = std::clamp(value, 0, 255); }

 private:
  int _h, _s;
};

// V is the strongest channel, so full V is white only without saturation.
class ColorHSV : public HueAndSaturation {
 public:
  ColorHSV(int h, int s, int v) : HueAndSaturation(h, s), _v(v) {}
  bool operator==(const ColorHSV&) const = default;

  int V() const { return _v; }
  void SetV(int value) { _v = std::clamp(value, 0, 255); }

 private:
  int _v;
};

// L is midway between the strongest and the weakest channel: 255 is white and 0 is black, whatever
// the saturation.
class ColorHSL : public HueAndSaturation {
 public:
  ColorHSL(int h, int s, int l) : HueAndSaturation(h, s), _l(l) {}
  bool operator==(const ColorHSL&) const = default;

  int L() const { return _l; }
  void SetL(int value) { _l = std::clamp(value, 0, 255); }

 private:
  int _l;
};

namespace ColorHelper {

ColorHSV RgbToHsv(ColorRGB rgb);
ColorRGB HsvToRgb(ColorHSV& hsv);  // turns a hue of 360 into 359, in the record itself
ColorHSL RgbToHsl(ColorRGB rgb);
ColorRGB HslToRgb(ColorHSL hsl);

}  // namespace ColorHelper
}  // namespace ColorSwitch
