// The sect's own page, behind the master's portrait: his card, the towers and the volumes, and the ladder of prosperity.
#pragma once

#include "ui/framework/base_canvas.h"
#include "ui/kit/controls.h"

// An incomplete type is enough for the declarations below, even for FieldOf(), which returns a
// NameField by value; its full definition is needed where that is defined or called.
struct NameField;
struct 繁荣度奖励;

class ShengWangCanvas : public SingleCanvas<ShengWangCanvas> {
  CLASS(ShengWangCanvas, BaseCanvas)
 public:
  Ref<MenuButtonGroup> menuBtnGroup;
  // Indexed by the number of a reward's 奖励类型, so order and length must follow that enum.
  std::vector<const Picture*> 繁荣度奖励类型图标;
  // Hint() can write to either box, so neither may have more child lines than the three strings
  // that the rungs pass.
  Ref<Object> 详情, 详情反;
  Ref<Text> 辉煌之塔层数, 自然之塔层数, 碧波之塔层数, 燃烧之塔层数, 大地之塔层数;
  Ref<Slider> 音效滑块, 音乐滑块;

  void Show();
  void Hint(const std::vector<std::string>& hint, Vec2 screenPoint);
  bool IsPointerOverDialog() const;

  void 兑换码OnClick();
  void Tap签到();
  void 社区OnClick();

  void onWake() override;
  void onFrame() override;
};

class GamePlayerDetailsPanel : public TabPanel {
  CLASS(GamePlayerDetailsPanel, TabPanel)
 public:
  Ref<Text> bodyName, bodyBirthday, bodyOnlyID, shengWangLevel, 宗门名;
  Ref<Image> shengWangAmount;
  Ref<Figure> skeleton;
  Ref<InputField> RenameInput, KingDomRenameInput;
  Ref<Object> ReNameBtn, KingDomReNameBtn;

  void Show() override;
  void ShowReNameInput() { EditName(Whose::宗主); }
  void ShowKingdomReNameInput() { EditName(Whose::宗门); }
  void onFrame() override;

 private:
  enum class Whose { 宗主, 宗门 };

  // A reference to the stored name, not a copy.
  static std::string& NameOf(Whose whose);
  NameField FieldOf(Whose whose) const;
  void EditName(Whose whose);
  void AskToRename(Whose whose, const std::string& typed);
  void Rename(Whose whose, const std::string& typed);
  void ShowNames();
  void HideInputs();
};

// One rung of the ladder.
class gameFanRongDuPanelUnit : public Component {
  CLASS(gameFanRongDuPanelUnit, Component)
 public:
  Ref<Text> 领取需要分数, 等级;
  Ref<Image> 左边的奖励Icon, 右边的奖励Icon, up, down, mid, redDotImage;
  Ref<Object> 领取, 领取遮罩;
  Ref<Button> 领取按钮, leftImage, rightImage;

  void Init(int rung, const 繁荣度奖励& reward);
  void 刷新状态();
  void 领取按钮相应();
  void LeftImageOnClick();
  void RightImageOnClick();

 private:
  ShengWangCanvas& Page() const;
  const Picture* BonusIcon() const;

  int index = 0;
  // Borrowed from the ladder's list and null until Init(); the click handlers and BonusIcon() rely
  // on it being set.
  const 繁荣度奖励* award = nullptr;
};

class GameFanRongDuPanel : public TabPanel {
  CLASS(GameFanRongDuPanel, TabPanel)
 public:
  Ref<gameFanRongDuPanelUnit> leftUnit, rightUnit;
  Ref<Text> 当前繁荣度;
  // While this is empty, Init() still has to run; afterwards its first two entries are leftUnit
  // and rightUnit themselves.
  std::vector<Ref<gameFanRongDuPanelUnit>> units;  // by reward

  void Show() override;
  void Init();
  void onWake() override;

 private:
  void ShowScore();
};
