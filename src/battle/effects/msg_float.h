// The numbers and words that pop out of a unit: hits, heals, buffs, whatever a relic has to say.
//
//   MsgFloatCanvas::singleton()->AddTextMsgString(character, "闪避", head, gold, 1, 1, MsgAnimType::Jump);
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "battle/effects/msg_float_parent.h"
#include "core/self_growth_prefab.h"
#include "engine/tween/curve.h"
#include "engine/tween/ease.h"

class MsgFloatCanvas;
struct DamageMessage;
struct TrueDamageMessage;
enum class 真实伤害类型 : int;

ENUM(MsgAnimType, Auto, Bigger, Jump, UpFloat, PopPop)

using ColorGradient = std::vector<Color>;  // upper, lower

struct MsgFloat {
  const Picture* sprite = nullptr;  // the mark of a critical hit
  std::string message;
  Vec3 startPos;         // on the screen
  float endOffsetY = 0;  // how many of the same parent were showing before it
  float lifeTime = 0.7f;
  float lerpT = 0.1f;  // to pop in, and out
  MsgAnimType msgAnimType = MsgAnimType::Auto;
  Vec3 scale{1, 1, 1};
  IMsgFloatParent* parent = nullptr;  // only ever compared
  ColorGradient colorGradient;
  Color outlineColor, faceColor;
  float italicSlant = 0.2f;             // above 0: thicker strokes
  const Picture* feadSprite = nullptr;  // the kind of damage
};

class MsgFloatUnit : public Component {
  CLASS(MsgFloatUnit, Component)
 public:
  Ref<Image> icon, trueDamageImage;
  Ref<Text> msg;
  Ref<AlphaGroup> group;
  Ref<Object> root;  // what the animations move
  Ref<Object> lane;  // around the root: moved aside, so that texts of one moment can all be read
  Curve jumpYCurve;
  MsgFloat msgFloat;

  void Init(MsgFloat record, MsgFloatCanvas& canvas);
  void onDisable() override;

  Area Covers() const;  // on the screen
  void Shift(Vec2 pixels);

 private:
  void DoAnimBigger();
  void DoAnimUpFloat();
  void DoAnimJump();
  void DoAnimPopPop();
  void Pop(float peak, Vec3 end, Ease endEase);
  void HopLetters(float time);
  float Rise() const;
};

class MsgFloatCanvas : public Component {
  CLASS(MsgFloatCanvas, Component)
 public:
  static Ref<MsgFloatCanvas> singleton();  // made when it is first asked for; ends with the scene

  Ref<MsgFloatUnit> unitPrefab;
  std::vector<const Picture*> 真实伤害图标;  // by 真实伤害类型, as the outlines
  const Picture* 暴击图标 = nullptr;
  std::vector<Color> 伤害类型对应的字体OutLine颜色;
  Color 恢复;
  ColorGradient critColor, defaultColor, 毒Gradient, 火Gradient, 恢复Gradient, whiteGradient;

  // Places are in the world.
  void AddHealthMsgFloat(IMsgFloatParent* parent, bool selfIsBoss, const DamageMessage& message);
  void AddDamageMsgFloat(IMsgFloatParent* parent, bool selfIsBoss, const TrueDamageMessage& message);
  void AddRecoverMsgFloat(IMsgFloatParent* parent, float recoverValue, Vec3 bodyHeadPosition);
  void AddBuffMsgString(IMsgFloatParent* parent, std::string str, Vec3 startWorldPos, float scale, 真实伤害类型 ty,
                        float duration, MsgAnimType animType);
  void AddTextMsgString(IMsgFloatParent* parent, std::string str, Vec3 position, Color outlineColor, float duration,
                        float scale, MsgAnimType msgAnimType);

  void AddMsgFloat(IMsgFloatParent* parent, MsgFloat record);
  void AddMsgFloat(MsgFloat record);
  void RemoveMsgFloat(MsgFloatUnit* unit);

  static float GetScale(float damage);
  const ColorGradient& GetColorGradient(bool isCrit, 真实伤害类型 t) const;
  static std::string GetDamageText(float damage, std::string_view color);  // in picture digits

  void onWake() override;
  void onLate() override;

 private:
  struct Stack {
    int showing = 0;
    EventToken farewell;
  };
  MsgFloat Damage(Vec3 position, float damage, bool onBoss, bool isCrit, 真实伤害类型 type) const;
  Color Outline(真实伤害类型 type) const;
  void RemoveAllOf(IMsgFloatParent* parent);
  void Show(MsgFloat record);
  void FindRoom(MsgFloatUnit& unit) const;

  SelfGrowthPrefab<MsgFloatUnit> units_;
  std::unordered_map<IMsgFloatParent*, Stack> msgFloatDict;
  std::vector<Ref<MsgFloatUnit>> showing_;  // the oldest first
  std::vector<Area> taken_;                 // kept for its room
};
