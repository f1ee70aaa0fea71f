// The two popups of the ship's page: the shop that takes 仙缘, and the table of what a voyage pays.
#pragma once

#include "economy/island/peng_lai_system.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/widget.h"

class PengLaiDuiHuanCanvas : public SingleCanvas<PengLaiDuiHuanCanvas> {
  CLASS(PengLaiDuiHuanCanvas, BaseCanvas)
 public:
  PengLaiDuiHuanSaveData pengLaiDuiHuanSaveData;
  const ItemSO *灵石 = nullptr, *补天石 = nullptr, *仙缘 = nullptr;
  Ref<Text> 灵石数量, 补天石数量, 仙缘数量;
  const PengLaiSO* pengLaiSo = nullptr;
  std::vector<Ref<Object>> duiHuanItem;  // the first is the disciple draw

  void Show();
  void Init();
  void Refresh() override;

 private:
  void ShowSlot(size_t index);
  void OfferDraw(const 蓬莱兑换& offer, int stock);
  void OfferItem(const 蓬莱兑换& offer, int stock);
};

struct PanelAndBtn {
  Ref<Object> panel;
  Ref<Button> btn;
  RECORD(PanelAndBtn, panel, btn)
};

class PengLaiJiangLiCanvas : public SingleCanvas<PengLaiJiangLiCanvas> {
  CLASS(PengLaiJiangLiCanvas, BaseCanvas)
 public:
  const PengLaiSO* pengLaiSo = nullptr;
  const Picture *selectSprite = nullptr, *normalSprite = nullptr;
  std::vector<PanelAndBtn> toggleList;
  Ref<Object> unitPrefab, gongPinLinePrefab, gongPinUnitPrefab;
  int lineCount = 6;  // materials in a row

  void Show();
  void Init();
  void OnToggleClick(const PanelAndBtn& tab);

 private:
  void FillTiers();
  void FillValues();

  SelfGrowthPrefab<> jiangLi_units, jiaZhiLine_units;
  bool isInit = false;
};
