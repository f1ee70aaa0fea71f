// Where the player first writes the sect's name on its gate. Later changes: sheng_wang_canvas.h.
//
//   ZongMenMingZiCanvas::Present(CanvasType::PopUpPanel, sect.kingdomName, Callback<void()>{this, &Step::Named});
#pragma once

#include "ui/framework/base_canvas.h"

class ZongMenMingZiCanvas : public SingleCanvas<ZongMenMingZiCanvas> {
  CLASS(ZongMenMingZiCanvas, BaseCanvas)
 public:
  Ref<InputField> zongmenName;

  void Show(std::string_view kingdomName, Callback<void()> named = {});
  void OnClick();

 private:
  void Name(const std::string& name);

  Callback<void()> callback;
};
