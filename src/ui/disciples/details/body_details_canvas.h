// The page of one disciple: who he is above, four tabs below, and a bar that depends on why it was opened. It only shows and
// asks; what changes him is in disciples/raising. Other windows open it through disciple_choice.h.
#pragma once

#include <tuple>

#include "core/collections/multi_value.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/framework/base_canvas.h"

class AwakeningPanel;
class HuanZhuangPanel;
class ProipertyPanel;
class QianFanPanel;
class RelationPanel;
class SkillPanel;
class StagePanel;
class XiLianPanel;

enum class ShowFlag { 属性, 修行, 功法, 关系 };

class BodyDetailsCanvas : public SingleCanvas<BodyDetailsCanvas> {
  CLASS(BodyDetailsCanvas, BaseCanvas)
 public:
  using ChooseOrBack = Callback<void(bool chosen, DiscipleRecord)>;

  Ref<ProipertyPanel> proipertyPanel;
  Ref<StagePanel> stagePanel;
  Ref<SkillPanel> skillPanel;
  Ref<RelationPanel> relationPanel;
  Ref<AwakeningPanel> awakeningPanel;
  Ref<XiLianPanel> xilianPanel;
  Ref<HuanZhuangPanel> huanZhuangPanel;
  Ref<QianFanPanel> qianfanPanel;

  Ref<Figure> skeletonUI;
  Ref<Image> painting;
  Ref<Text> bodyName, 品质, 境界Text, MoodText, 战斗力;
  Ref<Image> 灵根Image, 性别, 品质框, MoodImage, 基础功法Image;
  std::vector<Ref<Image>> stars;
  Ref<InputField> RenameInput;
  Ref<Object> ReNameBtn;
  std::vector<Ref<Button>> menuBtnImage;
  std::vector<const Picture*> 品质框集合, 心情图标, star;
  const Picture *man = nullptr, *human = nullptr, *分页选中图标 = nullptr, *分页未选中图标 = nullptr;

  Ref<Object> DownFrame, DrawCharacterDownFrame, 遣返招收Trans, 觉醒按钮;
  std::vector<Ref<Object>> chooseFrames;
  Ref<Button> backBtn, chooseCancelBtn, chooseOkBtn, 遣返按钮, 招收按钮, 换装按钮, leftPage, rightPage;

  DiscipleRecord characterData;
  RefBool 可以觉醒和换装;

  // Back tells these; a dismissal or a recruitment does not.
  Callback<void()> closeCallBack, OnCloseCallBack;
  static Event<void()>& closeOnceCallbackStatic();

  // Its four uses, once it is open. The arrows lead through `otherCharacters`.
  void Open_DrawCharacter(DiscipleRecord disciple, bool canRedraw, bool canPurge);
  void Open_DetailsBody(DiscipleRecord disciple, bool canPurge);
  void Open_ChooseBody(DiscipleList otherCharacters, 排序类型 orderType, DiscipleRecord disciple,
                       ChooseOrBack chooseOrBack);
  void Open_遣返招收(DiscipleList otherCharacters, 排序类型 orderType, DiscipleRecord disciple, bool 显示招募,
                     Callback<void()> changed);

  void Show(ShowFlag flag, DiscipleRecord disciple, bool canPurge);
  void ReFlush(ShowFlag flag = ShowFlag::属性, bool canPurge = true) { Show(flag, characterData, canPurge); }
  void Refresh() override;
  void ShowOnClick(int showFlag);
  void Back();
  void GetBody();  // Back, if it is open

  void ShowReNameInput();
  void 免费改命();
  void OnAwakening();
  void 洗练OnClick();
  void HuanZhuangOnClick();
  void 遣返弟子按钮响应();
  void 招收弟子按钮响应();
  void CanvasCheckCharacter();

  void onWake() override;
  void onFrame() override;

 private:
  enum class Use { Details, Draw, Choose, Roster };

  void Begin(Use use, DiscipleRecord disciple, bool canPurge, DiscipleList others = {},
             排序类型 order = 排序类型::不排序);
  void SetPage();
  void TurnPage(int by);
  void ShowBasicBook();
  void ShowWhatChanges();
  void ShowName(std::string_view doing);
  void HideRenameInput();
  void ChangeFate();
  void Choose(bool chosen);
  void CloseChanged();

  DiscipleList all_, others;  // as given, and sorted
  排序类型 order_{};
  ChooseOrBack chooseOrBack_;
  Callback<void()> changeCallback;
  int 刷新次数 = 0;
  bool isCanPurge = true;

  // What the header says now, so that a steady frame writes nothing.
  std::string_view shownDoing_;
  int shownLevel_ = 0, shownMood_ = 0;
  std::tuple<int, int64_t, int> shownGrowth_;
  Countdown fl{1};
};
