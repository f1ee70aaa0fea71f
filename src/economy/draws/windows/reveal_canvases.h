// The pages that deal what was drawn as cards, face down. They only show: all of it is the player's already.
// A tap beside the cards turns them all over, the next one closes.
#pragma once

#include "core/self_growth_prefab.h"
#include "economy/draws/draws.h"
#include "economy/items/windows/costume_framing.h"
#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"

class DrawRevealCanvas;

// A card that the player turns over, and that tells what coins came with it.
class RevealCard : public Component {
  CLASS(RevealCard, Component)
 public:
  Ref<Object> 积分Parent;
  Ref<Text> 积分Text;
  Ref<Image> 积分Icon;

  bool isShow() const { return isShow_; }
  void ShowOnClick();
  void TurnUp(float delay);

 protected:
  void LayFaceDown(Object& back, Object& face, ItemWithCount points);
  virtual void PlayTurn() const;

 private:
  Ref<Object> back_, face_;
  ItemWithCount points_;
  bool isShow_ = false;
};

class DrawRevealCanvas : public BaseCanvas {
  CLASS(DrawRevealCanvas, BaseCanvas)
 public:
  Ref<Text> showCloseHint, jumpHint;
  bool allOpen = false;

  void CloseOnClick();
  virtual void JumpOnclick();
  void ChildUnitOnClick();
  void onStart() override;

 protected:
  void CloseNow(bool isManagerCommand) override;
  void Begin(Routine deal, Callback<void()> closeCallback);
  void DealingIsOver();
  void LetClose();
  virtual void HideCards() = 0;

  RoutineHandle dealing;
  Callback<void()> closeCallback_;

 private:
  bool dealt_ = false;
  Countdown unseen_{0.5f, true};  // nobody has looked yet at what a tap would put away
};

// ---- disciples ------------------------------------------------------------------------------------------------------

class ShowHumanCardCanvasUnit : public RevealCard {
  CLASS(ShowHumanCardCanvasUnit, RevealCard)
 public:
  std::vector<Ref<Object>> 紫光特效, 金光特效, 炫彩特效, 紫光特效_书, 金光特效_书, 炫彩特效_书;
  Ref<Image> 书图, 拜贴图, 品质签, item, painting;
  std::vector<const Picture*> 拜贴品质图集, 书品质图集, 品质签图集;  // by quality
  Ref<Object> 拜贴, 书;
  Ref<Figure> skeleton;
  Ref<Text> 品质, unitName;

  void Show(const 抽卡奖励& drawn);
  void ShowName();
  void ShowDetailOnClick();

 private:
  void PlayTurn() const override;
  void ShowQuality(int quality);

  抽卡奖励 award;
};

class ShowHumanCardCanvas : public SingleCanvas<ShowHumanCardCanvas, DrawRevealCanvas> {
  CLASS(ShowHumanCardCanvas, DrawRevealCanvas)
 public:
  std::vector<Ref<ShowHumanCardCanvasUnit>> units;

  void Show(std::vector<抽卡奖励> awards, Callback<void()> closeCallback);
  void Refresh() override;  // the page of a drawn disciple can rename him

 private:
  Routine Deal(std::vector<抽卡奖励> awards);
  void HideCards() override;
};

// ---- skills: these turn by themselves -------------------------------------------------------------------------------

class ShowSkillCardUnit : public Component {
  CLASS(ShowSkillCardUnit, Component)
 public:
  std::vector<const Picture*> 正面, 背面;       // from quality 1
  std::vector<Ref<Object>> 前面特效, 背面特效;  // from quality 3
  Ref<Image> frame, nameBgImage, skillIcon, 功法类型, 功法灵根类型;
  Ref<Text> skillNameText;
  std::string skillName;

  void Show(const std::string& name, float delay);
  void SetParticleImage(int quality);
  void CompleteAnimation();
  void OnClick();

 private:
  void ShowFace();

  Tween frameRotateTween, frameRotateBackTween;
};

class ShowSkillCardCanvas : public SingleCanvas<ShowSkillCardCanvas, DrawRevealCanvas> {
  CLASS(ShowSkillCardCanvas, DrawRevealCanvas)
 public:
  std::vector<Ref<ShowSkillCardUnit>> units;

  void Show(std::vector<std::string> skills, Callback<void()> closeCallback);
  void JumpOnclick() override;

 private:
  void CloseNow(bool isManagerCommand) override;
  Routine Deal();
  void DealNext();
  void HideCards() override;

  std::vector<std::string> skills_;
  size_t next_ = 0;
};

// ---- costumes -------------------------------------------------------------------------------------------------------

class ShowSkinDrawUnit : public RevealCard {
  CLASS(ShowSkinDrawUnit, RevealCard)
 public:
  Ref<Figure> skeleton;
  CostumeFraming framing;
  Ref<Object> openVisual, closeVisual, 后面特效Point, 前面特效Point, 新;
  Ref<Text> 皮肤名字;
  std::vector<const Picture*> 衣服品质图;  // from quality 1
  std::vector<const Picture*> 性别;        // a man's, a woman's
  Ref<Image> 衣服图片;

  void Show(const std::string& skinName, bool 新的);

 private:
  void Dress(const std::string& skinName);
};

class ShowSkinDrawCanvas : public SingleCanvas<ShowSkinDrawCanvas, DrawRevealCanvas> {
  CLASS(ShowSkinDrawCanvas, DrawRevealCanvas)
 public:
  std::vector<Ref<Object>> points;
  Ref<ShowSkinDrawUnit> unitPrefab;
  std::vector<Ref<Object>> 前面特效, 后面特效;  // from quality 1

  void Show(std::vector<DrawnSkin> skins, Callback<void()> closeCallback);

 private:
  Routine Deal(std::vector<DrawnSkin> skins);
  void HideCards() override;

  SelfGrowthPrefab<ShowSkinDrawUnit> units;
};
