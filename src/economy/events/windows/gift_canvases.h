// Three popups with a small surprise: the gift code, the disciple who comes for checking in, and what befell a disciple.
#pragma once

#include "data/items/item_so.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/widget.h"

class CharacterData;
struct GiftResponse;

class DuiHuanMaCanvas : public SingleCanvas<DuiHuanMaCanvas> {
  CLASS(DuiHuanMaCanvas, BaseCanvas)
 public:
  Ref<InputField> inputField;
  bool wailback = false;  // a request is under way; it goes on when the window closes

  void Show();
  void OnClick();
  void GetGift(const GiftResponse& reply);

 private:
  void OnRefused(const GiftResponse& reply);
};

class GiveDiZiCanvas : public SingleCanvas<GiveDiZiCanvas> {
  CLASS(GiveDiZiCanvas, BaseCanvas)
 public:
  Ref<Button> watchADBtn;
  Ref<SimpleKroBehaviour> firstBtn, secondBtn, thirdBtn;
  std::string characterName;
  std::vector<ItemWithCount> secWithCounts, thirdWithCounts;  // the first two of each are pictured
  int allDay = 3;

  void Show();
  void Init();
  void ShowWatchAD();
  void Claim(int day);

  void onWake() override;

 private:
  void ShowDay(Widget button, int day);
  void CreateHuman();
};

class RandomEventCanvas : public SingleCanvas<RandomEventCanvas> {
  CLASS(RandomEventCanvas, BaseCanvas)
 public:
  Ref<Figure> skeletonUI;
  Ref<Text> 任务名称, 描述Text;

  void Show(const std::shared_ptr<CharacterData>& characterData, const std::string& Title, const std::string& desc);
  void CloseNow(bool isManagerCommand) override;
};
