// Types in a gift code.
#pragma once

#include "ui/framework/base_canvas.h"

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
