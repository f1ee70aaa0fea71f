// The small panels that lie over a disciple's page and ask before something is spent on him, or he is sent home.
#pragma once

#include <array>

#include "disciples/raising/dismissal.h"
#include "disciples/raising/raising.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"

class BodyDetailsCanvas;

class DetailsOverlay : public Component {
  CLASS(DetailsOverlay, Component)
 public:
  Ref<Object> frame;

  virtual void Close();

 protected:
  void Open(Raising::Record disciple);
  bool IsOpen() const { return Panel().IsOpen(); }  // while it closes it takes no second payment
  void RefreshPage() const;

  Raising::Record characterData;

 private:
  InnerPanel Panel() const { return {.panel = *this, .frame = frame, .sound = true}; }
};

class MengPoPanel : public DetailsOverlay {
  CLASS(MengPoPanel, DetailsOverlay)
 public:
  Ref<Text> countText, titleText, 标题;
  Ref<Image> 孟婆汤图标, 标题图标;
  std::vector<Color> quialityColor;

  void Show(Raising::Record disciple, Raising::TraitKind kind, std::string trait, int quality);
  void OnClick();

 private:
  Raising::TraitKind kind_{};
  std::string trait_;
};

class AwakeningPanel : public DetailsOverlay {
  CLASS(AwakeningPanel, DetailsOverlay)
 public:
  Ref<Text> attack, defense, spirit, health, nextAttack, nextDefense, nextSpirit, nextHealth, countText;
  Ref<Button> btn;
  Ref<Image> 消耗材料图标;

  void Show(Raising::Record disciple);
  void Close() override;  // to the tab of the values that have risen
  void AwakenOnClick();

 private:
  void ShowValues();
};

class XiLianQueRenPanel : public DetailsOverlay {
  CLASS(XiLianQueRenPanel, DetailsOverlay)
 public:
  Ref<Text> countText, oldAtkText, oldDefText, oldSpiText, newAtkText, newDefText, newSpiText;

  bool Roll(const Raising::Record& disciple);  // and shows him before and after
  void 继承OnClick() { Close(); }
  void 再来一次OnClick();
};

class XiLianPanel : public DetailsOverlay {
  CLASS(XiLianPanel, DetailsOverlay)
 public:
  Ref<Text> countText;
  Ref<XiLianQueRenPanel> querenPanel;

  void Show(Raising::Record disciple);
  void OnClick();
};

class QianFanPanel : public DetailsOverlay {
  CLASS(QianFanPanel, DetailsOverlay)
 public:
  Ref<Text> 角色名字, 遣返提醒;
  Ref<Figure> skeleton;
  Ref<SimpleKroBehaviour> unitPrefab;

  void Show(Raising::Record disciple, Callback<void()> dismissed);
  void OnClick();

 private:
  DismissalRefund 弟子遣返返还;
  Callback<void()> dismissed_;
  SelfGrowthPrefab<SimpleKroBehaviour> units_;
};
