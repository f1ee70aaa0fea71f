// The animation of a unit, which is drawn twice: a front figure for walking down the screen, a back figure for walking up.
// Plays on the one that shows, dresses both.
#pragma once

#include <string>
#include <string_view>

#include "disciples/looks/skin_data.h"
#include "world/units/skeleton_animator.h"

class Body;
class CharacterData;
class Skill;
enum class HeroState : int;
struct AttackDamageMessage;

class BodyAnimator : public KroBehaviour {
  CLASS(BodyAnimator, KroBehaviour)
 public:
  using SkinStruct = ::SkinStruct;
  using SkinQuality = ::SkinQuality;

  Ref<SkeletonAnimator> faceAnim, backAnim;  // animals have no back
  // After each play that reached a figure; the entry is none when it was refused.
  Event<void(BodyAnimator&, const std::string&, FigureEntry*)> OnPlayAnim;

  virtual std::string RunAnimStr() const = 0;
  virtual std::string FlyAnimStr() const = 0;
  virtual std::string IdleAnimStr() const = 0;
  virtual std::string DeathAnimStr() const = 0;

  Ref<Body> body() const;
  SkeletonAnimator* GetFaceAnim() const { return faceAnim.get(); }
  SkeletonAnimator* GetBackAnim() const { return backAnim.get(); }
  virtual void SetData(const CharacterData&) {}

  FigureEntry* PlayAnim(const std::string& animStr, bool loop, const AnimPlay& how = {}, float* animLifeTime = nullptr);
  void ClearTracks();

  bool IsfaceDown() const { return isfaceDown; }
  void SetFaceDown(bool value);
  void SetFlipX(bool isRight);
  // The one that belongs to the facing, whether or not it shows.
  SkeletonAnimator* GetCurrentSkeletonAnimator() const;
  Figure* GetCurrentSkeletonAnimation() const;

  virtual void OnMoveDown(bool fly);
  virtual void OnMoveHold(Vec3 moveDir, bool fly);
  virtual void OnMoveUp();

  // For a moment: multiplied, or as the colour of the darkest parts. While one lasts, only `stopNow` brings the next.
  void ChangeColor(Color color, bool stopNow = true, float time = 0.1f, bool isColorOrDark = true);
  void SetAlpha(float alpha);

  void ChangeSkin(const SkinData& skinData);
  // The skins of a human in this view, each with the figure that has it.
  static SkeletonAnimator::Skins GetSkinData(const SkinData& skinData, bool 正面);

  // What the names of skins say, remembered; the shops and draws choose among all that the disciples' figures have.
  static const SkinStruct& GetStruct(const std::string& skinName);
  static const std::vector<const SkinStruct*>& skinStructCache();
  static void LoadSkinPrefab();  // reads the figures ahead of the first question

  void onWake() override;
  void onDisable() override;

 protected:
  template <class Act>
  void Each(Act&& act) const {
    for (SkeletonAnimator* animator : {faceAnim.get(), backAnim.get()})
      if (animator) act(*animator);
  }

 private:
  void OnStateChange(HeroState last, HeroState current);
  void OnGetAttack(AttackDamageMessage&, Body* hit);
  void OnSkillRelease(Body* unit, Skill* skill, const std::string& animName, float time, float trackTime);
  void KeepStep(const std::string& moving);
  Routine ColorBack(float time);
  void ResetColor();

  bool isfaceDown = true;
  std::string currentAnimStr;
  Vec2 lastStep_;
  bool changingColor = false;
  RoutineHandle colorBack_;
};

class HumanAnimator : public BodyAnimator {
  CLASS(HumanAnimator, BodyAnimator)
 public:
  static constexpr const char *HumanAnimStr_Walk = "walk", *HumanAnimStr_Fly = "yujian", *HumanAnimStr_Idle = "daiji";

  std::string RunAnimStr() const override { return HumanAnimStr_Walk; }
  std::string FlyAnimStr() const override { return HumanAnimStr_Fly; }
  std::string IdleAnimStr() const override { return HumanAnimStr_Idle; }
  std::string DeathAnimStr() const override { return "die"; }

  void SetData(const CharacterData& data) override;
  void UpdateFlushClothes() { ChangeSkin(skinData); }
  SkinData skinData;  // as it was last given
};

class SpecialHumanAnimator : public HumanAnimator {
  CLASS(SpecialHumanAnimator, HumanAnimator)
};

class AnimalAnimator : public BodyAnimator {
  CLASS(AnimalAnimator, BodyAnimator)
 public:
  static constexpr const char *HumanAnimStr_Run = "run", *HumanAnimStr_Idle = "idle";

  void SetData(const CharacterData& data) override;
  std::string RunAnimStr() const override { return HumanAnimStr_Run; }
  std::string FlyAnimStr() const override { return HumanAnimStr_Run; }
  std::string IdleAnimStr() const override { return HumanAnimStr_Idle; }
  std::string DeathAnimStr() const override { return "die"; }
};
