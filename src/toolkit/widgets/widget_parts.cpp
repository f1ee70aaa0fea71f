/*
 * Small independent widgets that adapt a text, a rect or a particle effect to their surroundings.
 * Most work in a frame hook: they measure the parent, the text or the source, compute a size,
 * place or colour, and write it back. CurvedText and ButtonTextSetter remember what they last
 * applied and act again on a change, while the fitting and path widgets compute anew each frame.
 */
#include "toolkit/widgets/widget_parts.h"

#include "core/rounding.h"
#include "core/vector_tool.h"
#include "engine/particles/particles.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/groups.h"
#include "engine/ui/layout.h"

static Vec2 ParentSize(const Object& object) {
  const Object* parent = object.parent();
  return parent && parent->rect() ? parent->rect()->size() : Vec2{};
}

// The height is measured at the text's present width, so it depends on how the lines wrap there.
static Vec2 PreferredSize(Text& text) { return {text.neededWidth(), text.neededHeight(text.rect().size().x)}; }

REFLECT(CurvedText) { AUTHORED(text, curve, curveMultiplier, referencePoint, rotationMode, rotationAngle); }

void CurvedText::onFrame() {
  if (text && HasParametersChanged()) OnValidate();
}

void CurvedText::OnValidate() {
  if (!text) return;
  ApplyCurveAndRotation();
  SaveLastState();
}

// Not a point: x is the leftmost edge of the letters, y the rightmost. Without any quads the right
// end stays below the left.
Vec2 CurvedText::Extent() const {
  const TextBlock& letters = text->block();
  Vec2 ends{std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest()};
  for (size_t i = 0; i < letters.characterCount(); ++i)
    if (const auto quad = letters.quad(i)) ends = {std::min(ends.x, (*quad)[0].x), std::max(ends.y, (*quad)[2].x)};
  return ends;
}

void CurvedText::ApplyCurveAndRotation() {
  if (!text) return;
  const float minX = GetMinX(), width = GetTextWidth();
  // Also stops a text without visible letters, before the division by the width.
  if (!(width > 0)) return;
  TextBlock& letters = text->block();
  for (size_t i = 0; i < letters.characterCount(); ++i) {
    auto quad = letters.quad(i);
    if (!quad) continue;
    auto middle = [&] { return ((*quad)[0] + (*quad)[2]) / 2; };
    // The curve is read from 0 at the left end to 1 at the right: a letter whose middle lies 25
    // into a width of 100 takes the value at 0.25. The whole letter moves by one lift, so it keeps
    // its shape.
    const float lift = curve.at((middle().x - minX) / width) * curveMultiplier;
    for (Vec2& corner : *quad) corner.y += lift;
    if (referencePoint) {
      // The middle is computed again here, so the direction starts from the lifted letter.
      const Vec3 direction = referencePoint->position() - Vec3(object().world() * middle(), object().world().z);
      ApplyRotation(*quad, GetRotationAngle(direction.normalized(), rotationMode) + rotationAngle);
    }
    letters.setQuad(i, *quad);
  }
}

// Degrees, counterclockwise. In Top mode a point straight above gives 0 and one to the right gives
// -90, which turns the letter's top towards it.
float CurvedText::GetRotationAngle(Vec3 direction, RotationMode mode) {
  const auto [x, y] = direction.xy();
  if (mode == RotationMode::Left) return degrees(std::atan2(y, -x));
  if (mode == RotationMode::Top) return degrees(std::atan2(-x, y));
  if (mode == RotationMode::Bottom) return degrees(std::atan2(x, -y));
  return degrees(std::atan2(y, x));
}

void CurvedText::ApplyRotation(std::array<Vec2, 4>& vertices, float angle) {
  const Vec2 middle = (vertices[0] + vertices[2]) / 2;
  // The helper turns clockwise and takes radians, hence the minus sign. Turning about the middle
  // keeps the letter in its place on the curve.
  for (Vec2& vertex : vertices) vertex = middle + VectorTool::VectorClockwiseRotate(vertex - middle, -radians(angle));
}

bool CurvedText::AnimationCurveEquals(const Curve& a, const Curve& b) {
  // The form with both ends also finds curves of different length unequal.
  return std::equal(a.keys.begin(), a.keys.end(), b.keys.begin(), b.keys.end(),
                    [](const Curve::Key& x, const Curve::Key& y) { return x.time == y.time && x.value == y.value; });
}

bool CurvedText::HasParametersChanged() const {
  // Measured from the last saved position and not from the last frame, so a slow drift adds up
  // until it counts. The caller must have checked that there is a text.
  const bool moved = referencePoint && (referencePoint->position() - lastReferencePointPosition).length() >= 1e-5f;
  return moved || text->text != lastText || !AnimationCurveEquals(lastCurve, curve) ||
         curveMultiplier != lastCurveMultiplier || rotationMode != lastRotationMode ||
         rotationAngle != lastRotationAngle;
}

void CurvedText::SaveLastState() {
  lastText = text->text;
  if (referencePoint) lastReferencePointPosition = referencePoint->position();
  lastCurve = curve;
  lastCurveMultiplier = curveMultiplier;
  lastRotationMode = rotationMode;
  lastRotationAngle = rotationAngle;
}

REFLECT(ButtonTextSetter) { AUTHORED(interactableColor, disinteractableColor); }

void ButtonTextSetter::onStart() {
  button = get<Button>();
  // Gathered once; texts added below later keep their own colour.
  for (Text* text : object().allBelow<Text>()) texts.push_back(text);
  Flush();
}

void ButtonTextSetter::onFrame() {
  if (button && button->interactable != lastInteractable) Flush();
}

void ButtonTextSetter::Flush() {
  lastInteractable = button->interactable;
  // The text's own alpha is kept, so a fade set elsewhere survives the change of colour. A text
  // may be gone by now, hence the test.
  for (const Ref<Text>& text : texts)
    if (text) text->colour = SetAlpha(lastInteractable ? interactableColor : disinteractableColor, text->colour.a);
}

REFLECT(CustomFontTextBestFit) { AUTHORED(designSize, sizeCache); }

Ref<Text> CustomFontTextBestFit::targetText() {
  if (!_targetText) _targetText = get<Text>();
  return _targetText;
}

void CustomFontTextBestFit::onLate() {
  Text& text = *targetText();
  const Vec2 room = ParentSize(object()) - Vec2{1, 1}, needed = PreferredSize(text);
  auto fitting = static_cast<float>(designSize);
  // Scales the present size by room over need: size 20 needing 200 in a room of 100 becomes 10.
  // The tighter axis wins, and designSize is the upper limit.
  if (needed.x > 0) fitting = std::min(fitting, room.x / needed.x * text.size);
  if (needed.y > 0) fitting = std::min(fitting, room.y / needed.y * text.size);
  text.size = std::max(std::trunc(fitting), 1.0f);  // from 0 it would never grow again
}

REFLECT(LayoutElementEx) { AUTHORED(sourceLayout, sourceText, enableWidth, enableHeight, maxWidth, maxHeight); }

void LayoutElementEx::onStart() { layoutElement = get<LayoutElement>(); }

// What a member prefers is the size of its Rect.
void LayoutElementEx::onFrame() {
  if (!layoutElement || (!sourceLayout && !sourceText)) return;
  // With both sources set, the text decides.
  const Vec2 needed = sourceText ? PreferredSize(*sourceText) : Layout::needed(Rect::of(sourceLayout->object()));
  Rect& rect = Rect::of(object());
  const Vec2 now = rect.size();
  // An axis that is not enabled keeps its present size.
  rect.setSize(
      {enableWidth ? std::min(maxWidth, needed.x) : now.x, enableHeight ? std::min(maxHeight, needed.y) : now.y});
}

REFLECT(UIParticleSystemPathEx) { AUTHORED(speed, length, centerOffset, sizeOffset, lengthOffsetRatio); }

void UIParticleSystemPathEx::onFrame() {
  const Vec2 size = ParentSize(object()) + sizeOffset;
  const float half = size.x + size.y;
  // Besides negative sizes this stops a path of no length, which would divide by 0.
  if (size.x < 0 || size.y < 0 || half == 0) return;
  // Wrapping after a full round of the border keeps the number small.
  length = std::fmod(length + speed * Time::delta(), 2 * half);
  const float share = std::fmod(lengthOffsetRatio + length / (2 * half), 1.0f);
  const bool back = share >= 0.5f;
  // In 100 by 50 half a round is 150. A share of 0.4 goes 120: 100 along the bottom, then 20 up
  // the right side. The second half is the same way subtracted from the far corner, so 0.75 lies
  // at (25, 50), on the top.
  const float way = (back ? share - 0.5f : share) * 2 * half;
  const Vec2 gone{std::clamp(way, 0.0f, size.x), std::clamp(way - size.x, 0.0f, size.y)};
  Rect::of(object()).setAnchoredPosition((back ? size - gone : gone) - size / 2 + centerOffset);
}

REFLECT(ParticlePlayOnEnable) {}

void ParticlePlayOnEnable::onWake() { particleSystem = get<Particles>(); }

void ParticlePlayOnEnable::onEnable() {
  // An object without particles may carry this too; enabling it then does nothing.
  if (particleSystem) particleSystem->play();
}

REFLECT(FPSDisplay) { AUTHORED(text, pollingTime); }

void FPSDisplay::onFrame() {
  // Unscaled time keeps the figure right when the game runs slowed or paused.
  time += Time::unscaledDelta();
  ++frameCount;
  if (time < pollingTime) return;
  // The average over the interval: 30 frames in 0.51 seconds show 59.
  text->text = format("{0} FPS", RoundEven(static_cast<float>(frameCount) / time));
  frameCount = 0;
  // The excess carries over, so the updates do not drift later and later.
  time -= pollingTime;
}
