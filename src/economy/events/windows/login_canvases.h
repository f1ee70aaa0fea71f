// The boards of the login rewards: the week with its stages, and the newcomer's seven days.
#pragma once

#include "engine/base/date.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/widget.h"

class GeneralSelectCanvas;
class LoginAwardSO;
struct ItemWithCount;

// A cell for each day, below `content`.
class LoginBoardCanvas : public BaseCanvas {
  CLASS(LoginBoardCanvas, BaseCanvas)
 public:
  Ref<Object> content;
  const LoginAwardSO* loginAwardSo = nullptr;

  void Init();
  static void AddAward(const ItemWithCount& itemWithCount, const std::function<void()>& mark);

 protected:
  SelfGrowthPrefab<SimpleKroBehaviour> _units;
};

class WeekLoginCanvas : public SingleCanvas<WeekLoginCanvas, LoginBoardCanvas> {
  CLASS(WeekLoginCanvas, LoginBoardCanvas)
 public:
  Ref<SimpleKroBehaviour> 累计奖励;
  Ref<Image> redDot;
  Ref<GeneralSelectCanvas> generalSelectCanvas;

  void Show();
  void 显示累计奖励();
  void 领取(Date dateTime);
  void 补签(Date dateTime);

  void onWake() override;

 private:
  const ItemWithCount& AwardOf(Date date) const;
  void ShowDay(Widget cell, Date date);
  void AskToMakeUp(Date date);
  void ClaimStage();
};

class NewPlayer7DayCanvas : public SingleCanvas<NewPlayer7DayCanvas, LoginBoardCanvas> {
  CLASS(NewPlayer7DayCanvas, LoginBoardCanvas)
 public:
  void Show();
  void 领取(int index);

  void onWake() override;
};

// Has no content yet, and nothing opens it.
class WeekSignCanvas : public SingleCanvas<WeekSignCanvas> {
  CLASS(WeekSignCanvas, BaseCanvas)
 public:
  bool isInit = false;

  void Show() { Init(); }
  void Init() { isInit = true; }
};
