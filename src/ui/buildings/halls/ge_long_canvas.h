// The loft's window: the wait for the next visitor, or his card. A tap on the card rings the bell, and he joins.
// Shops borrow it for a disciple who was bought:
//
//   GeLongCanvas::Present(CanvasType::PopUpPanel, weights, Callback<void()>{this, &Shop::Refresh});
#pragma once

#include "ui/buildings/building_window.h"

namespace engine {
class Figure;
class Image;
class Picture;
}  // namespace engine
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

  void Show();
  // He joins at once; his card is the only way out. The callback runs when the player has seen who came.
  void Show(const std::vector<品质概率>& list, Callback<void()> onCloseCallBack = {});

  void DrawHumanOnClick();
  void TestTimeJump();

  void Close(bool isManagerCommand = false) override;
  void onFrame() override;
  void onDisable() override;

 private:
  void ShowCard(int quality, Callback<void()> tapped);
  void PullRope(Callback<void()> rung);
  void RecruitVisitor();
  void WelcomeBought(const std::shared_ptr<CharacterData>& disciple, bool climbs, Callback<void()> seen);

  bool isXunDao = false;  // it shows a bought one, and ends when it closes
  Countdown cd{1}, clickInterval{2};
};
