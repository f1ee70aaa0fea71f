// A child is born: the lotus opens, the player gives a name, and sees the child's page. It hears of births by itself.
#pragma once

#include "ui/disciples/disciple_choice.h"
#include "ui/framework/base_canvas.h"

class NewBabyCanvas : public SingleCanvas<NewBabyCanvas> {
  CLASS(NewBabyCanvas, BaseCanvas)
 public:
  Ref<Figure> skeleton;
  Ref<Object> frame, 确认弹窗;
  Ref<Text> text;
  Ref<InputField> babyNameInput;

  void Show(DiscipleRecord father, DiscipleRecord mother, DiscipleRecord child, Callback<void()> seen);
  void OpenFrame();
  void RandomName();
  void OnClick();

 private:
  DiscipleRecord father_, mother_, child_;
  Callback<void()> seen_;
  std::string savedName_;
};
