// The page of the island's ship: the tribute of the day, its arrival and its departure.
//
//   PengLaiCanvas::Present(CanvasType::FullPanel, true);    // looks at the clock first
#pragma once

#include <array>

#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/award_unit.h"
#include "ui/kit/controls.h"

class ItemSO;

class PengLaiCanvas : public SingleCanvas<PengLaiCanvas> {
  CLASS(PengLaiCanvas, BaseCanvas)
 public:
  static constexpr int onePageCount = 16;

  Ref<Figure> skeleton;
  Ref<AlphaGroup> frame, 时间公告栏;
  Ref<SimpleKroBehaviour> unitPrefab;
  std::vector<Ref<SimpleKroBehaviour>> 推荐使用列表;
  Ref<Text> pageText, currentPriceText, 灵石, 仙缘, 补天石, 出航倒计时;
  Ref<Image> currentPriceAmount, simulateAmount, 中间选择材料的Mask;
  Ref<Object> 出航贡品数量和滑块父类, 出航倒计时ParentTrans;
  Ref<Button> _pengLaiLoftBtn;
  // How many to offer
  Ref<Object> 选择弹出, 选择弹出Frame;
  Ref<Button> 上贡按钮;
  Ref<Slider> 上贡滑块;
  Ref<Image> barAmount, 贡品图标;
  Ref<Text> 上贡数量, 贡品名字, 贡品单价;
  // The clock of the return
  Ref<Text> 小时十位Text, 小时个位Text, 分钟十位Text, 分钟个位Text, 秒钟十位Text, 秒钟个位Text;
  Ref<Image> 小时十位Image, 小时个位Image, 分钟十位Image, 分钟个位Image, 秒钟十位Image, 秒钟个位Image;

  void Show(bool chunkState);
  static AwardUnits ShipBackAward(int price);

  void Back();
  void LastPage() { TurnPage(-1); }
  void NextPage() { TurnPage(+1); }
  void OnPlusButtonClicked();
  void OnMinusButtonClicked();
  void CloseItemSelect();
  void UseBtnOnClick();
  void MidMenuMaskOnClick();
  void OnPenglaiLoftClick();
  void OnPengLaiJiangLiClick();

  void onFrame() override;

 private:
  bool FollowClock();  // true when the ship has come or gone
  void ShowState();
  void ShowCurrencies();
  void ShowTribute();
  void ShowHarbour(bool shown);
  void ShowDepartureTime();
  void ShowReturnTime();
  void FlushTime(int& lastT, int currentT, Ref<Text> text, Ref<Image> image);

  void ReflushPlayerItemData();
  void ShowUnit();
  void ShowMaterial(Widget unit, const ItemSO& item);
  void TurnPage(int by);
  InnerPanel Choice() const { return {选择弹出, 选择弹出Frame}; }
  void ItemOnClick(const ItemSO& itemSo);
  void SimulateUse(int count);

  void ShipEntry();
  void ShipEntryCallBack();
  void CountUp();
  void ShipLeave();

  SelfGrowthPrefab<SimpleKroBehaviour> itemUnits_;
  std::vector<const ItemSO*> unitDatas;
  Pager pager_{onePageCount, 0};
  const ItemSO* simulateUseItem = nullptr;
  int simulateUseCount = 0;

  AwardUnits award;  // granted, and waiting for the ship to land
  int xy = 0, ls = 0;
  Tween mooring_, counting_;
  Countdown timer{secondsLook};
  std::array<int, 6> digits_{};
};
