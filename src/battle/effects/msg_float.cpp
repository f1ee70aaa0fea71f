/*
 * Turns hits, heals and words into texts that pop up over a unit. The Add methods fill a MsgFloat
 * record, AddMsgFloat counts it under its parent and settles how it moves, and Show hands it to a
 * pooled unit and finds it a place. World positions become screen positions once, when the record
 * is made, so a text does not follow its unit. When its lifetime is over a unit goes back through
 * RemoveMsgFloat, which also lowers the parent's count. Meanwhile the late update lifts older
 * texts out of the way of newer ones.
 */
#include "battle/effects/msg_float.h"

#include <algorithm>
#include <ranges>

#include "audio/sound_manager.h"
#include "battle/damage.h"
#include "core/per_game.h"
#include "engine/assets/resources.h"
#include "engine/camera/camera.h"
#include "engine/draw/window.h"
#include "engine/run/time.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/rect.h"

REFLECT(MsgFloatUnit) { AUTHORED(icon, trueDamageImage, msg, group, root, lane, jumpYCurve); }
REFLECT(MsgFloatCanvas) {
  AUTHORED(unitPrefab, 真实伤害图标, 暴击图标, 伤害类型对应的字体OutLine颜色, 恢复, critColor, defaultColor, 毒Gradient,
           火Gradient, 恢复Gradient, whiteGradient);
}

namespace {

constexpr Vec3 aboveHead{0, 0.2f};
constexpr float letterTime = 0.1f, hopTime = 0.5f;
constexpr float fan = 1.15f;     // widths by which a text steps aside: as wide as it pops
constexpr float reach = 2;       // but at most so many of its heights, or nobody knows whose it is
constexpr float legible = 0.3f;  // of its alpha

Ref<MsgFloatCanvas> instance;
Random dice(1);  // how a number flies must not change how a fight goes

Vec3 OnScreen(Vec3 world) {
  const Ref<Camera> camera = Camera::main();
  return camera ? Vec3(camera->worldToScreen(world)) : world;
}

Area Aside(Area text, float by) { return {text.min + Vec2{by, 0}, text.max + Vec2{by, 0}}; }

// What begins on the screen does not leave it at the sides.
Area KeptInSight(Area text, Vec3 start) {
  const float screen = static_cast<float>(Window::size().x);
  if (start.x < 0 || start.x > screen) return text;
  // On a screen 1920 wide, a text from 1850 to 1950 moves by -30, and one from -30 to 70 by +30.
  // If the text is wider than the screen, its left edge wins.
  return Aside(text, std::max(-text.min.x, std::min(0.f, screen - text.max.x)));
}

Vec3 Evenly(float scale) { return {scale, scale, scale}; }
std::string Whole(float amount) { return toText(toInt(std::floor(amount))); }
// Above 10 the fraction is cut off, so 12.7 reads 12; smaller amounts, where it matters more, keep
// it.
std::string Fine(float amount) { return amount > 10 ? Whole(amount) : toText(amount, "F1"); }

void ShowIcon(Image& image, const Picture* picture) {
  image.picture = picture;
  // Units are reused: without a picture in the new record, the one of the last showing has to
  // disappear.
  image.object().setActive(picture);
}

// Ten fighters at double speed must still sound like blows, not like a drum roll.
struct Blows {
  double next = 0;  // may sound, on the clock that double speed leaves alone
};
PerGame<Blows> blows;

void SoundBlow(Vec3 onScreen, bool isCrit) {
  const Vec2 screen{static_cast<float>(Window::size().x), static_cast<float>(Window::size().y)};
  // A blow outside the screen returns before `next` is touched, so it cannot mute one in view.
  // Those that do sound are at least 0.2 seconds apart, at most about five a second.
  if (onScreen.x < 0 || onScreen.y < 0 || onScreen.x > screen.x || onScreen.y > screen.y) return;
  if (Time::unscaled() < blows->next) return;
  blows->next = Time::unscaled() + 0.2;
  SoundManager::PlayBlow(isCrit);
}

}  // namespace

// ---- one text -------------------------------------------------------------------------------------------------------

void MsgFloatUnit::Init(MsgFloat record, MsgFloatCanvas& canvas) {
  msgFloat = std::move(record);
  ShowIcon(*icon, msgFloat.sprite);
  ShowIcon(*trueDamageImage, msgFloat.feadSprite);
  msg->text = msgFloat.message;
  msg->gradient = msgFloat.colorGradient;
  msg->outline = msgFloat.outlineColor;
  msg->colour = msgFloat.faceColor;
  msg->bold = msgFloat.italicSlant > 0;
  group->alpha = 1;
  object().setLocalScale(msgFloat.scale);
  object().setPosition(msgFloat.startPos);
  // Animations have moved the root and Shift has moved the lane. Both start from zero again, or
  // the new text would inherit the offsets of the last one.
  root->setLocalPosition({});
  lane->setLocalPosition({});
  // The layout has to fit the new text by now, because FindRoom measures this unit as soon as Init
  // returns.
  object().rect()->rebuild();
  // At infinite time all hops are over: each letter lies flat and is shown. This clears what an
  // earlier PopPop left in the text block.
  HopLetters(std::numeric_limits<float>::infinity());

  switch (msgFloat.msgAnimType) {
    // Both AddMsgFloat overloads replace Auto beforehand; a record that still had it would stand
    // still until its time is up.
    case MsgAnimType::Auto:
      break;
    case MsgAnimType::Bigger:
      DoAnimBigger();
      break;
    case MsgAnimType::Jump:
      DoAnimJump();
      break;
    case MsgAnimType::UpFloat:
      DoAnimUpFloat();
      break;
    case MsgAnimType::PopPop:
      DoAnimPopPop();
      break;
  }
  // Comes after the switch, because DoAnimPopPop may lengthen lifeTime.
  delayedCall(this, msgFloat.lifeTime, [this, &canvas] { canvas.RemoveMsgFloat(this); });
}

// Nothing of one showing may reach into the next.
void MsgFloatUnit::onDisable() {
  killTweens(this);
  killTweens(object());
  killTweens(root);
  killTweens(group);
}

Area MsgFloatUnit::Covers() const {
  // Measured at the root, which sits inside the lane, so the movement of the animation and that of
  // Shift both count.
  const Rect& row = *root->rect();
  return {row.toScreen(row.area().min), row.toScreen(row.area().max)};
}

void MsgFloatUnit::Shift(Vec2 pixels) {
  const Rect& own = *object().rect();
  // The difference of two converted points drops the object's own position and leaves just the
  // distance, in local units.
  lane->setLocalPosition(lane->localPosition() + Vec3(own.fromScreen(pixels) - own.fromScreen({})));
}

float MsgFloatUnit::Rise() const {
  // With three texts showing before it and a scale of 1.2, a text rises by 36 plus 30 to 40 at
  // random. Later ones thus climb higher, and two of the same moment seldom move alike.
  return msgFloat.endOffsetY * 10 * msgFloat.scale.y + static_cast<float>(dice.next(30, 40));
}

void MsgFloatUnit::Pop(float peak, Vec3 end, Ease endEase) {
  // With a lifeTime of 0.7 and a lerpT of 0.1, the text pops to its peak by 0.1, fades from 0.1 to
  // 0.7 and takes its end scale from 0.6 to 0.7. The lifetime has to be longer than lerpT, or
  // `rest` would not be positive.
  const float step = msgFloat.lerpT, rest = msgFloat.lifeTime - step;
  tween(this).scaleTo(msgFloat.scale * peak, step).ease(Ease::OutBack);
  tween(this).scaleTo(end, step).ease(endEase).delay(rest);
  tween(group).fadeTo(0, rest).ease(Ease::InCubic).delay(step);
}

void MsgFloatUnit::DoAnimBigger() { Pop(1.5f, msgFloat.scale, Ease::InOutCirc); }

void MsgFloatUnit::DoAnimUpFloat() {
  Pop(1.15f, {}, Ease::InExpo);
  tween(root).moveLocalYTo(Rise(), msgFloat.lifeTime).ease(Ease::OutCubic);
}

void MsgFloatUnit::DoAnimJump() {
  Pop(1.15f, {}, Ease::InExpo);
  const int aside = dice.next(30, 70) * (dice.next(2) ? 1 : -1);
  tween(root).moveLocalYTo(Rise(), msgFloat.lifeTime).ease(jumpYCurve);
  tween(root).moveLocalXTo(static_cast<float>(aside), msgFloat.lifeTime).ease(Ease::OutQuart);
}

void MsgFloatUnit::DoAnimPopPop() {
  // Five letters take 0.5 seconds to write, and the last hop ends at 1.0. The lifetime then
  // becomes at least 1.5, which leaves half a second after the hops for shrinking and fading over
  // lerpT.
  const float writing = static_cast<float>(msg->block().characterCount()) * letterTime, shown = writing + hopTime;
  msgFloat.lifeTime = std::max(msgFloat.lifeTime, writing + 1);
  // Init has just shown the whole text; without this it could flash up before the first step of
  // the tween.
  msg->block().showOnly(0);
  tween(this).between(0, shown, shown, [this](float time) { HopLetters(time); }).ease(Ease::Linear);
  tween(this).scaleTo(Vec3{}, msgFloat.lerpT).ease(Ease::InExpo).delay(shown);
  tween(group).fadeTo(0, msgFloat.lerpT).ease(Ease::InCubic).delay(shown);
  tween(root).moveLocalYTo(Rise(), msgFloat.lifeTime).ease(Ease::OutCubic);
}

// The letters come one by one, and each hops once.
void MsgFloatUnit::HopLetters(float time) {
  TextBlock& letters = msg->block();
  size_t shown = 0;
  for (; shown < letters.characterCount(); ++shown) {
    // Letter n starts n tenths of a second late. At 0.25 seconds letter 0 is halfway through and
    // at its full height of 10, letter 2 has done a tenth of its hop, and letter 3 comes out
    // negative. Later letters start later still, so the loop can stop there, and `shown` is then
    // 3.
    const float hop = (time - static_cast<float>(shown) * letterTime) / hopTime;
    if (hop < 0) break;
    letters.lift(shown, hop < 1 ? std::sin(eased(Ease::InOutQuad, hop) * pi) * 10 : 0);
  }
  letters.showOnly(shown);
}

// ---- the canvas -----------------------------------------------------------------------------------------------------

Ref<MsgFloatCanvas> MsgFloatCanvas::singleton() {
  // The clone is not kept here: its onWake enters it as `instance`.
  if (!instance) Ref<Object>(Resources::loadTemplate("UI/MsgFloatCanvas"))->clone();
  return instance;
}

void MsgFloatCanvas::onWake() {
  if (!instance) instance = this;
  units_ = SelfGrowthPrefab<MsgFloatUnit>(unitPrefab);
}

float MsgFloatCanvas::GetScale(float damage) {
  // Each power of ten from 100 on adds 0.2, and the way to the next one adds up to 0.2 more: 50
  // gives 1.1, 500 gives 1.3. The loop ends at a million, so no damage goes beyond 2.
  if (damage < 0) return 1;
  float scale = 1, decade = 100;
  for (; damage >= decade && decade < 1e6f; decade *= 10) scale += 0.2f;
  return scale + 0.2f * std::min(1.0f, damage / decade);
}

const ColorGradient& MsgFloatCanvas::GetColorGradient(bool isCrit, 真实伤害类型 t) const {
  // A critical hit shows its own colours whatever the type of damage.
  if (isCrit) return critColor;
  return t == 真实伤害类型::火 ? 火Gradient : t == 真实伤害类型::毒 ? 毒Gradient : defaultColor;
}

std::string MsgFloatCanvas::GetDamageText(float damage, std::string_view color) {
  std::string text;
  // 120 becomes three sprite tags: number_1, number_2, number_0.
  for (const char& digit : Whole(damage))
    text += format("<sprite name=\"number_{0}\" color=#{1}>", std::string_view(&digit, 1), color);
  return text;
}

Color MsgFloatCanvas::Outline(真实伤害类型 type) const {
  // The list needs an entry for each type in use, since at() throws beyond its end.
  return 伤害类型对应的字体OutLine颜色.at(static_cast<size_t>(type));
}

// What ordinary hits and true damage have in common. The message stays empty for the caller to
// fill, and the movement stays Auto unless the caller sets one.
MsgFloat MsgFloatCanvas::Damage(Vec3 position, float damage, bool onBoss, bool isCrit, 真实伤害类型 type) const {
  return {.sprite = isCrit ? 暴击图标 : nullptr,
          .startPos = OnScreen(position + aboveHead),
          .scale = Evenly(GetScale(damage) * (onBoss ? 1.5f : 1)),
          .colorGradient = GetColorGradient(isCrit, type),
          .outlineColor = Outline(type),
          .feadSprite = 真实伤害图标.at(static_cast<size_t>(type))};
}

void MsgFloatCanvas::AddHealthMsgFloat(IMsgFloatParent* parent, bool selfIsBoss, const DamageMessage& message) {
  MsgFloat record = Damage(message.position, message.finalDamage, selfIsBoss, message.isCrit, message.真实伤害类型);
  record.message = Whole(message.finalDamage);
  SoundBlow(record.startPos, message.isCrit);
  AddMsgFloat(parent, std::move(record));
}

// Unlike AddHealthMsgFloat this makes no sound, and it fixes the movement to Jump. AddMsgFloat
// therefore leaves endOffsetY at 0, and the text does not rise by its place in the stack.
void MsgFloatCanvas::AddDamageMsgFloat(IMsgFloatParent* parent, bool selfIsBoss, const TrueDamageMessage& message) {
  MsgFloat record = Damage(message.position(), message.damage, selfIsBoss, false, message.真实伤害类型);
  record.message = Fine(message.damage);
  record.msgAnimType = MsgAnimType::Jump;
  AddMsgFloat(parent, std::move(record));
}

void MsgFloatCanvas::AddRecoverMsgFloat(IMsgFloatParent* parent, float recoverValue, Vec3 bodyHeadPosition) {
  AddMsgFloat(parent, {.message = Fine(recoverValue),
                       .startPos = OnScreen(bodyHeadPosition + aboveHead),
                       .msgAnimType = MsgAnimType::PopPop,
                       .scale = Evenly(1.5f),
                       .colorGradient = 恢复Gradient,
                       .outlineColor = 恢复});
}

void MsgFloatCanvas::AddBuffMsgString(IMsgFloatParent* parent, std::string str, Vec3 startWorldPos, float scale,
                                      真实伤害类型 ty, float duration, MsgAnimType animType) {
  AddMsgFloat(parent, {.message = std::move(str),
                       .startPos = OnScreen(startWorldPos),
                       .lifeTime = duration,
                       .msgAnimType = animType,
                       .scale = Evenly(0.8f * scale),
                       .colorGradient = GetColorGradient(false, ty),
                       .outlineColor = Outline(ty)});
}

// The colour passed in becomes the face colour over `whiteGradient`; the outline itself is that of
// 普通伤害.
void MsgFloatCanvas::AddTextMsgString(IMsgFloatParent* parent, std::string str, Vec3 position, Color outlineColor,
                                      float duration, float scale, MsgAnimType msgAnimType) {
  AddMsgFloat(parent, {.message = std::move(str),
                       .startPos = OnScreen(position),
                       .lifeTime = duration,
                       .msgAnimType = msgAnimType,
                       .scale = Evenly(scale),
                       .colorGradient = whiteGradient,
                       .outlineColor = Outline(真实伤害类型::普通伤害),
                       .faceColor = outlineColor});
}

void MsgFloatCanvas::AddMsgFloat(IMsgFloatParent* parent, MsgFloat record) {
  record.parent = parent;
  if (!parent) return AddMsgFloat(std::move(record));

  Stack& stack = msgFloatDict[parent];
  if (record.msgAnimType == MsgAnimType::Auto) {
    // The first text of a parent floats up; while others are showing, about one in five jumps
    // instead. The count is read before this text joins it, so the third gets an offset of 2.
    const bool jumps = stack.showing > 0 && dice.nextDouble() >= 0.8;
    record.msgAnimType = jumps ? MsgAnimType::Jump : MsgAnimType::UpFloat;
    record.endOffsetY = static_cast<float>(stack.showing);
  }
  ++stack.showing;
  // Anew each time: a parent may have gone without a word, and another have taken its address.
  parent->OnDestroySelfBefore.remove(stack.farewell);
  stack.farewell = parent->OnDestroySelfBefore.add(this, [this, parent] { RemoveAllOf(parent); });
  Show(std::move(record));
}

void MsgFloatCanvas::AddMsgFloat(MsgFloat record) {
  if (record.msgAnimType == MsgAnimType::Auto) record.msgAnimType = MsgAnimType::UpFloat;
  // Without a parent the text is not counted in any stack, and RemoveAllOf passes it by.
  record.parent = nullptr;
  Show(std::move(record));
}

// The order matters: Init gives the unit its size and place, FindRoom measures them, and only then
// does the unit join `showing_`, or it would count itself as part of the crowd. Adding at the end
// keeps the oldest first, as onLate needs.
void MsgFloatCanvas::Show(MsgFloat record) {
  MsgFloatUnit* unit = units_.GetNext(true);
  unit->Init(std::move(record), *this);
  FindRoom(*unit);
  showing_.emplace_back(unit);
}

// Where it was meant to stand, else to the left or right of that: wherever it crowds the fewest.
void MsgFloatCanvas::FindRoom(MsgFloatUnit& unit) const {
  const Area meant = unit.Covers();
  float best = 0;
  ptrdiff_t fewest = PTRDIFF_MAX;
  // A text 100 wide and 30 high could step aside by 115, but twice its height limits that to 60.
  const float step = std::min(fan * meant.size().x, reach * meant.size().y);
  for (const float aside : {0.f, -step, step}) {
    Area column = KeptInSight(Aside(meant, aside), unit.msgFloat.startPos);
    column.max.y += meant.size().y;  // it will rise
    const ptrdiff_t crowd =
        std::ranges::count_if(showing_, [&](auto& other) { return other->Covers().overlaps(column); });
    // Only a smaller crowd wins, so on a tie the meant place comes before the left one, and the
    // left before the right. `best` includes any correction that KeptInSight made.
    if (crowd < fewest) fewest = crowd, best = column.min.x - meant.min.x;
  }
  unit.Shift({best, 0});
}

// A newer text lifts the older ones that are in its way. Those that are fading away are left alone.
void MsgFloatCanvas::onLate() {
  taken_.clear();
  // From the newest to the oldest: the newest takes its place first, and older ones must give way
  // to all that were placed before them.
  for (const Ref<MsgFloatUnit>& unit : showing_ | std::views::reverse) {
    if (unit->group->alpha < legible) continue;
    const Area now = unit->Covers();
    if (now.empty()) continue;
    Area free = KeptInSight(now, unit->msgFloat.startPos);
    const auto inTheWay = [&](const Area& other) { return other.overlaps(free); };
    // Each round sets the text on top of one that is in its way: a text from 100 to 130 that meets
    // one from 90 to 120 goes to 120 to 150. The search then starts over, as the new place may
    // meet another. Areas that merely touch must not count as overlapping, or this would never
    // end.
    for (auto other = taken_.begin(); (other = std::ranges::find_if(taken_, inTheWay)) != taken_.end();)
      free.min.y = other->max.y, free.max.y = free.min.y + now.size().y;
    if (free != now) unit->Shift(free.min - now.min);
    taken_.push_back(free);
  }
}

void MsgFloatCanvas::RemoveMsgFloat(MsgFloatUnit* unit) {
  if (!unit) return;
  std::erase(showing_, unit);
  units_.DestroyOnGC(unit);
  // Clearing the parent makes sure that a unit lowers the count just once. The pointer serves only
  // as a key and is never followed, so the parent may be gone already; null is never entered as a
  // key.
  const auto stack = msgFloatDict.find(std::exchange(unit->msgFloat.parent, nullptr));
  if (stack != msgFloatDict.end()) --stack->second.showing;
}

void MsgFloatCanvas::RemoveAllOf(IMsgFloatParent* parent) {
  units_.Foreach([&](MsgFloatUnit* unit) {
    if (unit->msgFloat.parent == parent) RemoveMsgFloat(unit);
  });
  // Erasing the entry lets a later parent at the same address begin with a count of zero.
  msgFloatDict.erase(parent);
}
