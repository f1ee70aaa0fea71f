// The first screen: agreement, sign-in, server time, and the way into the sect. Its window is "UI/Start".
#pragma once

#include <vector>

#include "core/time/countdown.h"
#include "data/saves/pref_value.h"
#include "engine/base/date.h"
#include "engine/run/task.h"

class FirstStart : public Component {
 public:
  CLASS(FirstStart, Component)

  Ref<Object> 弹窗, 开始游戏按钮父级, tap登录父级, 山门, 山谷, 加载;
  Ref<Object> 勾选指引;  // points at the box for as long as it is empty
  Ref<Text> 弹窗标题, 文本段落1, 文本段落2, 文本段落3, 同意按钮Text, 不同意按钮Text, version, loadingText,
      在加载什么东西;
  Ref<Image> 图片1, 图片2, loadingAmount;
  Ref<Button> 同意按钮, 不同意按钮, 弹窗空白处返回, 开始游戏按钮, taptapLogin, logoutBtn;
  Ref<ScrollView> scrollRect;
  Ref<Toggle> 勾选框;
  std::vector<const Picture*> 隐私政策图表;
  std::string 公告文本;

  void GameEnterOnClick();
  void 登录OnClick();
  void 登出OnClick();
  void 打开用户协议();
  void 打开隐私政策();
  void 公告按钮OnClick();
  void 弹窗空白处返回OnClick();

  void onStart() override;
  void onFrame() override;

 private:
  struct 文字段落 {
    std::string 标题, 文本段落1;
    const Picture* 图片1 = nullptr;
    std::string 文本段落2;
    const Picture* 图片2 = nullptr;
    std::string 文本段落3;
  };
  // Without a left answer the window is for reading, and a tap beside it closes it.
  void ShowPopWindow(const 文字段落& content, std::string_view left, std::string_view right,
                     std::function<void(bool)> answer);
  void ShowParagraphs(const 文字段落& content);
  void ShowToRead(const 文字段落& content);
  void AskAgainWhenTextsChanged();
  static 文字段落 UserAgreement();
  文字段落 PrivacyPolicy() const;
  static std::string ReadData(std::string_view file);
  void AskForConsent();
  static void QuitWithoutConsent();

  void OnConsent(bool accepted);
  void OnLogin(bool loggedIn);
  Task<> InitAndAccount();
  void 在登录完成后_获取用户数据() {}  // all of it lies on the device
  Task<> 获取服务器时间();
  void OnTimeFetched(Date serverTime);
  void OnErrorFetchingTime(const std::string& errorMessage);
  void ShowClock();
  Routine LoadingScene(std::string sceneNum);

  PrefBool 是否勾选已阅读_{"是否勾选已阅读用户协议与隐私政策"};
  Countdown 重新获取时间{2};
  int attempts_ = 0, secondShown_ = -1;
  bool 获取了服务器时间 = false, enter_ = false;
};
