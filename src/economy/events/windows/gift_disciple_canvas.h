// The disciple who comes for checking in, and the gifts of the two days after.
#pragma once

#include "data/items/item_so.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/widget.h"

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
