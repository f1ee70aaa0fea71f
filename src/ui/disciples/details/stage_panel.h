// The tab 修行: pills for a disciple, and at the end of his realm the breakthrough.
#pragma once

#include "disciples/raising/raising.h"
#include "engine/ui/event_system.h"
#include "ui/kit/widget.h"

// A cell that acts when it is pressed, and again and again while it is held.
class StageItemUnit : public Component, public PressHandler {
  CLASS(StageItemUnit, Component)
 public:
  Ref<Image> icon;
  Ref<Text> text;
  std::string itemName;

  void Init(const std::string& item, int count, Callback<void()> action);
  void SetCount(int count);

  void onPress(const Pointer&) override;
  void onRelease(const Pointer&) override { down = false; }
  void onDisable() override { down = false; }
  void onFrame() override;

 private:
  void Act();

  Callback<void()> onClick;
  float downTimer = 0;
  bool down = false;
};

class StagePanel : public Component {
  CLASS(StagePanel, Component)
 public:
  Ref<Text> expText;
  Ref<Image> expImageAmount, simulateAddExpImageAmount;
  std::vector<Ref<Text>> currentStageHint, nextStageHint;
  std::vector<Ref<Particles>> breakthroughLights;
  Ref<Object> stageNotMax, stageMax, storeEmpty, trayEmpty;
  Ref<StageItemUnit> playerItemsBtn, useItemsBtn, stageNumUpNeedItem;
  Ref<Text> currentHealth, currentAtk, currentDef, currentSpirit, nextHealth, nextAtk, nextDef, nextSpirit;

  void Show(Raising::Record disciple);
  void KeepUp();  // with his training and the store; what lies on the tray stays
  void AddUseItem(const std::string& pill, int count);
  void RemoveUseItem(const std::string& pill, int count);
  void AutoAddItemOnClick();
  void UseAllItemOnClick();
  void AddStageNumOnClick();
  void RefreshHumanChoose();

 private:
  using Cells = SelfGrowthPrefab<StageItemUnit>;

  void ShowCurrentStateExpMax();
  void FlushUseItem();
  void ShowCurrentStageExpNotMaxUpdate(const Stage& stage);

  Raising::Record characterData;
  PillTray tray_;
  Cells playerItemsBtns, useItemsBtns, stageNumUpNeedItems;
};
