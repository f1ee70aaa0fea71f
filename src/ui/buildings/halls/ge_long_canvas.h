// The loft's window: the wait for the next visitor, or his card. A tap on the card rings the bell, and he joins.
// Shops borrow it for a disciple who was bought:
//
//   GeLongCanvas::Call(weights, {this, &Shop::Refresh});
#pragma once

#include "ui/buildings/building_window.h"

struct 品质概率;
class CharacterData;

class GeLongCanvas : public SingleBuildingWindow<GeLongCanvas> {
  CLASS(GeLongCanvas, BuildingWindow)
 public:
  Ref<Text> needTime, 倒计时;
  Ref<Object> 栏目, 显示抽取, 等待, closeBtn, levelUpBtn, test;
  Ref<Image> amount, 拜帖图片;
  std::vector<const Picture*> 品质;  // the cards, by 角色品质
  Ref<Figure> 绳子;

  // He joins in the step that pays for him, so the window is not loaded in the background. His card is the only way out.
  static void Call(const std::vector<品质概率>& weights, Callback<void()> seen = {});

  void Show();
  void Show(const std::vector<品质概率>& list, Callback<void()> onCloseCallBack = {});

  void DrawHumanOnClick();
  void TestTimeJump();

  void onFrame() override;
  void onDisable() override;

 private:
  void CloseNow(bool isManagerCommand) override;
  void ShowCard(int quality, Callback<void()> tapped);
  void PullRope(Callback<void()> rung);
  void RecruitVisitor();
  void WelcomeBought(const std::shared_ptr<CharacterData>& disciple, bool climbs, Callback<void()> seen);

  bool isXunDao = false;  // it shows a bought one, and ends when it closes
  Countdown cd{secondsLook}, clickInterval{2};
};
