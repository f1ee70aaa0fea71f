// Relics on the screen: the choice after a won battle, and the bag of those that are held.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class MiJinEffect;
class MiJinGameProcess;
class MiJinYiWuBagCanvas;

// The look of one grade.
struct EffectUnitSprites {
  const Picture *背景框 = nullptr, *图标框 = nullptr, *默认图标 = nullptr, *名字框 = nullptr;
  RECORD(EffectUnitSprites, 背景框, 图标框, 默认图标, 名字框)
};

// What card and tile have in common.
class RelicFace : public Component {
  CLASS(RelicFace, Component)
 public:
  Ref<Image> 图标框, 图标, 名字框;
  Ref<Text> 名字;

 protected:
  void ShowFace(const MiJinEffect& effect, const EffectUnitSprites& sprites);
};

class MiJinEffectUnit : public RelicFace {
  CLASS(MiJinEffectUnit, RelicFace)
 public:
  Ref<Button> clickBtn;
  std::vector<EffectUnitSprites> 品阶图片;  // by grade
  Ref<Image> 背景框, 选中框;
  Ref<Text> 效果描述;
  float defaltScale = 0.5f;  // it pops in from this size

  void Show(const MiJinEffect& effect, Callback<void()> callback);
  void SetIsChooseed(bool chosen);
  void Swell(float scale, float seconds);
};

class MiJinEffectChooseCanvas : public SingleCanvas<MiJinEffectChooseCanvas> {
  CLASS(MiJinEffectChooseCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";

  std::vector<Ref<MiJinEffectUnit>> units;
  Ref<Button> chooseBtn;

  // It has no other way out than a choice, so it needs one name at least.
  void Show(const std::vector<std::string>& names, Callback<void(const std::string&)> callback);
  void OnClickChoose();

 private:
  void Choose(const MiJinEffectUnit& card);

  std::string chooseMijinEffectName;
  Callback<void(const std::string&)> chooseCallback;
  bool choose = false;  // confirmed
};

class MiJinYiWuBagUnit : public RelicFace {
  CLASS(MiJinYiWuBagUnit, RelicFace)
 public:
  void Init(MiJinYiWuBagCanvas& canvas, const MiJinEffect& effect, const EffectUnitSprites& unitSprites);
  void BtnOnClick();

 private:
  Ref<const MiJinEffect> effect;
  Ref<MiJinYiWuBagCanvas> canvas;
};

class MiJinYiWuBagCanvas : public SingleCanvas<MiJinYiWuBagCanvas> {
  CLASS(MiJinYiWuBagCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/MiJin/";

  Ref<MiJinYiWuBagUnit> unitPrefab;
  std::vector<EffectUnitSprites> 品阶图片;  // by grade
  Ref<Object> 详情;
  Ref<MiJinEffectUnit> 详情Unit;

  void Show(const MiJinGameProcess& process);
  void 显示详情OnClick(const MiJinEffect& effect);
  void 关闭详情OnClick() { 详情->setActive(false); }

 private:
  SelfGrowthPrefab<MiJinYiWuBagUnit> units;
};
