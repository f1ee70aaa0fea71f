// What lies over every fight: the disciples' cards, the boss's bar, clock, speed and pause, and the cut-in of an ultimate.
// While it shows, the time scale is its own.
//
//   TeamBattleCanvas::Present(CanvasType::FullPanel, BattleHudType::MainLine, map->playerBody, Ref<Body>(),
//                             Callback<float()>{this, [this] { return useTime; }}, Callback<std::string()>());
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"
#include "world/units/bodies.h"

class BodyAnimator;
class Character;
class CharacterData;
class Skill;
class TeamBattleCanvas;

ENUM(BattleHudType, BattleTestMap, StupasTower, TrainingMap, MijinMap, MainLine)  // each remembers its own speed

// Hands on the two moments of the cut-in's clip.
class SkillUIAnimatorEvent : public Component {
  CLASS(SkillUIAnimatorEvent, Component)
 public:
  Callback<void()> onEvent, endCallBack;
  void CallEvent() { onEvent(); }
  void EndCallEvent() { endCallBack(); }
};

class TeamBattleBodyUnitUI : public Component {
  CLASS(TeamBattleBodyUnitUI, Component)
 public:
  Ref<Figure> skeletonUI;
  Ref<Image> 灵根, healthAmount, white, 释放技能图标, 主动技能cd;
  Ref<Object> healthTrans, 头像Trans;
  Ref<Body> body;

  void Init(TeamBattleCanvas* parent, Body* body);
  void ClearBody();
  void UpdateHealth(Character* character, float health);
  void OnSkillRelease(Body* useSkillBody, Skill* skill, const std::string& animName, float lifeTime, float trackTime);
  void OnPlayAnim(BodyAnimator& animator, const std::string& animName, FigureEntry* trackEntry);

  void onEnable() override;
  void onFrame() override;

 private:
  void ShowAlive();
  void Flip(const Picture* icon);

  Ref<TeamBattleCanvas> parent_;
  float last_ = 0;  // health
};

class TeamBattleCanvas : public SingleCanvas<TeamBattleCanvas> {
  CLASS(TeamBattleCanvas, BaseCanvas)
 public:
  using BattleType = BattleHudType;

  Ref<TeamBattleBodyUnitUI> unitPrefab;
  const Picture *doubleScaleSprite = nullptr, *oneScaleSprite = nullptr;
  std::vector<const Picture*> pauseSprite;  // running, paused
  Ref<Image> doubleScaleButton, pauseImage, bossHealthAmount, bossHealthBG, bossHealthWhiteAmount, boss灵根;
  Ref<Text> scaleText, bossNameText, battleTime, 右侧提示Text;
  Ref<Object> bossTrans, 左侧时间提示Trans, 右侧提示Trans, 秘境Trans, pauseTrans;

  // The cut-in
  Ref<Object> AnimRoot;
  Ref<Animator> animator;
  Ref<SkillUIAnimatorEvent> animatorEvent;
  Ref<Figure> humanSkeleton, cloneEffect;
  Ref<Image> painting;  // a special disciple's bust, before which the figure steps back towards its pivot
  Ref<Text> skillName;
  std::vector<Ref<Image>> 需要根据灵根变化颜色, 特效底部;
  std::vector<Color> 特效底颜色;                      // by element
  std::vector<std::string> 技能播放动画替换{"素女"};  // who has animations of his own for it

  BattleType battleName = BattleType::BattleTestMap;
  Bodies playerBodies;
  Ref<Body> enemyBoss;
  bool playAnim = true, canPause = true;  // each Show switches both on
  bool doubleScale = false;

  Event<void()> OnBossDead;                    // once
  static inline Event<void()> EndOnClickOnce;  // the player gives up; once
  static inline Event<void()> mOnOpenRelics;
  static inline Event<void()> mOnOpenRunAwards;

  void Show(BattleType battleName, const Bodies& playerBodies, Body* enemyBoss, Callback<float()> timeUpdate,
            Callback<std::string_view()> 右侧提示);
  void SetBoss(Body* bossBody);
  void SetHealthColor(Color color, Color bgColor);
  void AddmOnChangeHealth();  // watches the boss again after the window was hidden
  static void ClearUnit();    // the fight is decided: cards and cut-in hear no more of it

  // `envetCall` runs when the blow shows.
  void PlaySkillAnim(Body* useSkillBody, const Skill& skill, const std::string& animName, float lifeTime,
                     Callback<void()> envetCall, float trackTime);

  void ScaleOnClick();
  void PauseOnClick();
  void ResumeOnClick();
  void EndOnclick();
  void 秘境遗物OnClick() { mOnOpenRelics(); }
  void 秘境背包OnClick() { mOnOpenRunAwards(); }

  void onEnable() override { LoadSpeed(); }
  void onFrame() override;
  void onDisable() override;

 private:
  struct Blow {
    std::string title, animName, portraitAnimName;
    Color color;
    bool afterimage;
  };

  void CloseNow(bool isManagerCommand) override;
  std::string SpeedKey() const { return format("{0}_DoubleScale", battleName); }
  void LoadSpeed();
  void ShowSpeed();
  void RunAt(float shareOfSpeed);
  void ShowPaused(bool paused);
  void ForgetBoss();
  void BossHealthChange(Character*, float health);
  void MOnDeath(Body*, bool destroyed);
  void ShowCaster(const CharacterData& caster, float trackTime);
  void TintCutIn(const Skill& skill, Color color);
  void ShowBlow(const Blow& blow);
  Routine SpellOut(std::string title, float start, float end);
  void StartEffect(Color color, float duration, const std::string& animName, float endScale);
  void StopEffect();

  SelfGrowthPrefab<TeamBattleBodyUnitUI> units_;
  Callback<float()> timeUpdate_;
  Callback<std::string_view()> 右侧提示_;
  int shownSeconds_ = -1;
  RoutineHandle spelling_;
};
