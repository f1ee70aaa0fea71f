// Small parts for widgets: bent, tinted and fitted texts, capped sizes, a light that runs round a frame.
#pragma once

#include "core/game.h"
#include "engine/tween/curve.h"

ENUM(RotationMode, Left, Right, Top, Bottom)  // the side of a letter that looks at the point

// Lifts the letters of a line along a curve, and turns them towards a point.
class CurvedText : public Component {
 public:
  CLASS(CurvedText, Component)

  Ref<Text> text;
  Curve curve{{{0, 0}, {1, 1}}};
  float curveMultiplier = 1;
  Ref<Object> referencePoint;
  RotationMode rotationMode = RotationMode::Right;
  float rotationAngle = 0;

  void ApplyCurveAndRotation();
  bool HasParametersChanged() const;
  void SaveLastState();
  void OnValidate();  // both at once
  float GetMinX() const { return Extent().x; }
  float GetTextWidth() const { return Extent().y - Extent().x; }

  static float GetRotationAngle(Vec3 direction, RotationMode mode);
  static void ApplyRotation(std::array<Vec2, 4>& vertices, float angle);  // around their middle
  static bool AnimationCurveEquals(const Curve& a, const Curve& b);

  void onStart() override { OnValidate(); }
  void onFrame() override;

 private:
  Vec2 Extent() const;  // the left and the right end of the letters

  std::string lastText;
  Vec3 lastReferencePointPosition;
  Curve lastCurve;
  float lastCurveMultiplier = 0, lastRotationAngle = 0;
  RotationMode lastRotationMode = RotationMode::Right;
};

// Tints the texts of the button on its object by whether that can be used; their alpha stays.
class ButtonTextSetter : public Component {
 public:
  CLASS(ButtonTextSetter, Component)
  Color interactableColor, disinteractableColor;

  void Flush();
  static Color SetAlpha(Color color, float alpha) { return color.withAlpha(alpha); }

  void onStart() override;
  void onFrame() override;

 private:
  Ref<Button> button;
  std::vector<Ref<Text>> texts;
  bool lastInteractable = false;
};

// Sizes the letters on its object so that they fit its parent, a step each frame.
class CustomFontTextBestFit : public Component {
 public:
  CLASS(CustomFontTextBestFit, Component)
  int designSize = 36;  // at most
  int sizeCache = 36;

  Ref<Text> targetText();
  void onLate() override;

 private:
  Ref<Text> _targetText;
};

// The LayoutElement on its object asks for what a group or a text needs, up to a limit. The text comes last.
class LayoutElementEx : public Component {
 public:
  CLASS(LayoutElementEx, Component)
  Ref<LayoutGroup> sourceLayout;
  Ref<Text> sourceText;
  bool enableWidth = true, enableHeight = true;
  float maxWidth = std::numeric_limits<float>::max(), maxHeight = std::numeric_limits<float>::max();

  void onStart() override;
  void onFrame() override;

 private:
  Ref<Component> layoutElement;
};

// Runs round its parent's border, counter-clockwise from the lower left corner.
class UIParticleSystemPathEx : public Component {
 public:
  CLASS(UIParticleSystemPathEx, Component)
  float speed = 0, length = 0;
  Vec2 centerOffset, sizeOffset;
  float lengthOffsetRatio = 0;

  void onFrame() override;
};

class ParticlePlayOnEnable : public Component {
 public:
  CLASS(ParticlePlayOnEnable, Component)
  void onWake() override;
  void onEnable() override;

 private:
  Ref<Particles> particleSystem;
};

class FPSDisplay : public Component {
 public:
  CLASS(FPSDisplay, Component)
  Ref<Text> text;
  float pollingTime = 1;

  void onFrame() override;

 private:
  float time = 0;
  int frameCount = 0;
};
