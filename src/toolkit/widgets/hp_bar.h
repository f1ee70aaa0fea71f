// A health bar for one large enemy: strips of 50 points lie on one another, each in its own colour. What a hit takes
// flashes white and drains away. The layers have their pivot at the left.
#pragma once

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"

class IHPBar {
 public:
  virtual ~IHPBar() = default;
  virtual float maxValue() const = 0;
  virtual float currentValue() const = 0;
  virtual const Picture* protraitSprite() const = 0;  // may be none
  virtual int viewType() const = 0;                   // 1: large
};

class HPBar : public KroBehaviour {
 public:
  CLASS(HPBar, KroBehaviour)
  SINGLETON(HPBar)

  struct WhiteShackData {
    float startRatio, endRatio;
    double timePoint;
    int sortingOrder;
    Ref<Image> targetImage;
  };

  Ref<Object> root;
  std::vector<Ref<Image>> barImage;  // four: the strip below, dim and bright, then the upper one
  std::vector<Color> barColor;       // by strip, round and round
  Ref<Rect> frame;
  Ref<Text> hpStripCount;
  Ref<Image> protraitImage;

  std::array<float, 4> barFillAmount{};
  std::array<int, 4> barOrder{};  // negative: hidden
  std::vector<WhiteShackData> whiteShackList;

  Ref<IHPBar> target() const { return _target; }
  void SetTarget(Ref<IHPBar> target);  // SetTarget(boss.get<IHPBar>()); none hides the bar
  float HP_NODE() const { return std::min(_target->maxValue(), 50.0f); }
  int GetSortingOrder(float value) const { return 3 * Strip(value); }

  void onFrame() override;

 private:
  int Strip(float value) const { return toInt(value / HP_NODE()); }
  float Fraction(float value) const { return std::fmod(value / HP_NODE(), 1.0f); }
  void AddFlashes(float last, float current);
  void Drain(float current);
  void ShowLayers(float current);
  void ShowFlashes();

  Ref<IHPBar> _target;
  float _lastCurrentValue = 0, _currentHiddenValue = 0;
  Countdown deathAndNullCountdown{1};
};
