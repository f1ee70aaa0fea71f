/*
 * Runs the start screen from consent and sign-in to the loaded scene. onStart wires the sign-in
 * events, then signs in at once or first shows the agreement and the policy. OnConsent and OnLogin
 * may come in either order, and both work out from the two answers which buttons show. Once the
 * player is signed in, onFrame asks for the server's time until an answer makes the start button
 * usable and turns the status line into a clock. The tap on that button runs LoadingScene, which
 * loads the templates and then the scene behind one bar.
 */
#include "boot/first_start.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "core/time/network_time.h"
#include "data/tables/game_config.h"
#include "engine/assets/resources.h"
#include "engine/files/preferences.h"
#include "engine/net/url.h"
#include "engine/run/app.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "engine/world/scenes.h"
#include "scenes/launcher.h"
#include "scenes/loading.h"
#include "services/sdk_manager.h"

REFLECT(FirstStart) {
  AUTHORED(弹窗, 弹窗标题, 文本段落1, 图片1, 文本段落2, 图片2, 文本段落3, 同意按钮, 同意按钮Text, 不同意按钮,
           不同意按钮Text, 弹窗空白处返回, scrollRect, 隐私政策图表, version, 勾选框, 开始游戏按钮, 开始游戏按钮父级,
           tap登录父级, taptapLogin, 勾选指引, logoutBtn, 公告文本, 山门, 山谷, 加载, loadingText, 在加载什么东西,
           loadingAmount);
  METHODS(GameEnterOnClick, 登录OnClick, 登出OnClick, 打开用户协议, 打开隐私政策, 公告按钮OnClick,
          弹窗空白处返回OnClick);
}

// ---- getting ready ------------------------------------------------------------------------------------------------

// A head start only: what fails here is tried again with the sign-in.
static Task<> StartOnlineServices() {
  try {
    co_await UOSGameSDKManager::Instance().InitOnce();
  } catch (const std::exception& failure) {
    logDebug("联网服务还没有启动：{0}", failure.what());
  }
}

void FirstStart::onStart() {
  StartOnlineServices();
  version->text = format("游戏版本：{0}", GameConfig::Version);
  重新获取时间.Flush();
  开始游戏按钮->object().setActive(false);
  开始游戏按钮->interactable = false;
  taptapLogin->object().setActive(false);
  加载->setActive(false);

  SDKManager& sdk = *SDKManager::singleton();
  sdk.isTapTapLogin.onValueChange.add(this, &FirstStart::OnLogin);
  sdk.LoginInCallback.add(this, [this] {
    在登录完成后_获取用户数据();
    重新获取时间.Flush();
  });
  sdk.LoginUOSStart.add(this, [this] { 在加载什么东西->text = "正在连接远端服务器..."; });

  // Has to come before the stored consent is read below, since it may take that consent back.
  AskAgainWhenTextsChanged();
  // Shows the stored answer before OnConsent listens, so that filling in the box doesn't pass for
  // the player's tick and start InitAndAccount beside the call below.
  勾选框->setSilently(是否勾选已阅读_.value);
  勾选指引->setActive(!是否勾选已阅读_.value);
  勾选框->valueChanged.add(this, &FirstStart::OnConsent);
  logDebug("是否勾选已阅读:{0}", 是否勾选已阅读_.value);
  if (是否勾选已阅读_.value) {
    在加载什么东西->text = "正在登录服务器...";
    InitAndAccount();
  } else {
    开始游戏按钮父级->setActive(false);
    tap登录父级->setActive(false);
    AskForConsent();
  }
}

// A yes holds for the texts that were shown, as they promise.
void FirstStart::AskAgainWhenTextsChanged() {
  constexpr std::string_view key = "用户协议与隐私政策的版本";
  const 文字段落 policy = PrivacyPolicy();
  // One hash stands for all the paragraphs, so a change in one of them withdraws the consent. With
  // nothing stored yet, getText falls back to the present hash and nothing counts as changed.
  const std::string now = sha1(UserAgreement().文本段落1 + policy.文本段落1 + policy.文本段落2 + policy.文本段落3);
  if (Preferences::getText(key, now) != now) 是否勾选已阅读_.ChangeValue(false);
  Preferences::setText(key, now);
}

// The policy is shown only from the yes to the agreement, and a no to either quits. The second yes
// merely closes the window and stores nothing: the player still has to tick the box.
void FirstStart::AskForConsent() {
  ShowPopWindow(UserAgreement(), "不同意", "同意", [this](bool agreed) {
    if (!agreed) return QuitWithoutConsent();
    EventSystem::ignoreSecondTap();  // it would agree to the policy unread
    ShowPopWindow(PrivacyPolicy(), "不同意", "同意", [this](bool agreed) {
      if (!agreed) return QuitWithoutConsent();
      弹窗空白处返回OnClick();
    });
  });
}

void FirstStart::QuitWithoutConsent() {
  logDebug("退出游戏");
  App::quit();
}

// The tick is what counts as consent.
void FirstStart::OnConsent(bool accepted) {
  是否勾选已阅读_.ChangeValue(accepted);
  勾选指引->setActive(!accepted);
  // With consent and a sign-in the start button shows, with consent alone the sign-in, and without
  // consent neither. OnLogin keeps the same rule from its side, so a change here belongs there
  // too.
  const bool signedIn = SDKManager::singleton()->isTapTapLogin.value();
  开始游戏按钮父级->setActive(accepted && signedIn);
  tap登录父级->setActive(accepted && !signedIn);
  if (accepted) InitAndAccount();
}

void FirstStart::OnLogin(bool loggedIn) {
  logoutBtn->object().setActive(loggedIn);
  开始游戏按钮->object().setActive(loggedIn);
  开始游戏按钮父级->setActive(loggedIn && 是否勾选已阅读_.value);
  tap登录父级->setActive(!loggedIn && 是否勾选已阅读_.value);
  taptapLogin->object().setActive(!loggedIn && !SDKManager::singleton()->isIOS);
  if (!loggedIn && !获取了服务器时间) 在加载什么东西->text = "";  // nothing is under way: it is the player's turn
}

Task<> FirstStart::InitAndAccount() {
  SDKManager& sdk = *SDKManager::singleton();
  co_await sdk.Init();
  // OnLogin otherwise hears only of changes, so a player who is signed in already is reported by
  // hand. It sets everything from the present state, and calling it twice does no harm.
  if (sdk.isTapTapLogin.value()) co_return OnLogin(true);
  try {
    co_await sdk.CheckAccount(nullptr, {this, [](const std::string& failure) {
                                          if (!failure.empty()) TellPlayer("获取用户信息失败 " + failure, 1, false);
                                        }});
  } catch (const Cancelled&) {
  } catch (const std::exception& failure) {
    logWarning("获取用户信息失败 {0}", failure.what());  // the button for signing in shows by now
  }
}

void FirstStart::登录OnClick() {
  SDKManager::singleton()->Login(nullptr, [](const std::string& failure) { TellPlayer(failure, 1, false); });
}

void FirstStart::登出OnClick() { SDKManager::singleton()->Logout(); }

// ---- the server's time --------------------------------------------------------------------------------------------

void FirstStart::onFrame() {
  if (重新获取时间.IfCountdownOverThenFlush() && !获取了服务器时间 && SDKManager::singleton()->isTapTapLogin.value())
    获取服务器时间();
  // The status line also names what is being loaded, so the clock keeps off it once the loading
  // picture is up.
  if (获取了服务器时间 && !加载->active()) ShowClock();
}

void FirstStart::ShowClock() {
  const Date now = NetworkTime::GetDateTime();
  const int second = now.secondOfMinute();
  // Writes the text only when the second changes, not in each frame. secondShown_ begins at -1,
  // which no second equals, so the first call writes at once.
  if (std::exchange(secondShown_, second) != second) 在加载什么东西->text = now.text();
}

Task<> FirstStart::获取服务器时间() {
  // Shows how many attempts went before: the first reads (0) and passes 1 on to the fetch, and if
  // it fails, OnErrorFetchingTime writes (1).
  在加载什么东西->text = format("连接服务器中({0})...", attempts_++);
  开始游戏按钮->interactable = false;
  return NetworkTime::FetchTimeFromSdk({this, &FirstStart::OnTimeFetched}, {this, &FirstStart::OnErrorFetchingTime},
                                       attempts_);
}

void FirstStart::OnErrorFetchingTime(const std::string& errorMessage) {
  logWarning("获取时间失败: {0}", errorMessage);
  // A late failure of an earlier attempt must not write over the clock once another attempt has
  // brought the time.
  if (!获取了服务器时间) 在加载什么东西->text = format("连接服务器中({0})...", attempts_);
}

void FirstStart::OnTimeFetched(Date serverTime) {
  constexpr double mostAhead = 60 * 60;
  获取了服务器时间 = true;
  开始游戏按钮->interactable = true;
  logDebug("已获取服务器时间：{0}", serverTime.text());
  // Positive when the device's clock runs ahead of the server's; only more than an hour of that is
  // worth a message.
  if (Date::now() - serverTime > mostAhead) TellPlayer("网络时间与本地时间相差过大，以网络时间为准", 5, false);
}

// ---- into the sect ------------------------------------------------------------------------------------------------

void FirstStart::GameEnterOnClick() {
  const SDKManager& sdk = *SDKManager::singleton();
  // Set once every check below has passed and not taken back, so a refused tap can be repeated but
  // a second good one can't start another loading.
  if (enter_) return;
  if (!是否勾选已阅读_.value) return TellPlayer("请阅读并同意用户协议与隐私政策", 2, false);
  if (!sdk.hasCheckedCompliance || !sdk.isTapTapLogin.value()) return;
  enter_ = true;
  山门->setActive(false);
  加载->setActive(true);
  run(LoadingScene("Main"));
}

Routine FirstStart::LoadingScene(std::string sceneNum) {
  constexpr int templates = 90;  // of a hundred; the scene takes the rest
  co_await nextFrame();          // behind the clouds the picture of the gate makes room for that of the way
  山谷->setActive(true);
  LoadingBar bar(loadingText, loadingAmount);
  const Stopwatch templateTime;
  // Stepped by hand instead of being run, so that the yielded shares can move the bar: 0.3 gives
  // 27 of a hundred, 0.7 gives 63. The first step brings it to its first yield, before value() is
  // read.
  Routine steps = Launcher::LoadAllPrefab();
  steps.step();
  while (steps.value() < 1 && steps.step()) {
    在加载什么东西->text = Launcher::loadingWhat;
    bar.JumpTo(toInt(std::round(steps.value() * templates)));
    co_await nextFrame();
  }
  logDebug("加载预制体用时：{0}", toInt(templateTime.milliseconds()));

  // This routine ends with its scene, so the launcher's object hears of the arrival.
  Scenes::loaded.add(Launcher::singleton(), [sceneTime = Stopwatch(), told = false](const std::string&) mutable {
    // The listener stays on the event after this arrival. Without told, each later scene would be
    // logged too, with a time counted from this loading.
    if (!std::exchange(told, true)) logDebug("加载场景用时：{0}", toInt(sceneTime.milliseconds()));
  });
  在加载什么东西->text = "加载宗门场景";
  co_await bar.Follow(Scenes::loadInBackground(sceneNum), templates);
}

// ---- the window over it -------------------------------------------------------------------------------------------

std::string FirstStart::ReadData(std::string_view file) {
  // A file that can't be read still gives a sentence to show, so callers need no case for it.
  auto text = Resources::readFile(std::string("texts/") + std::string(file));
  if (text) return *text;
  constexpr const char* excuse = "暂时无法显示这段文字。";
  logError("Failed to read file: {0} - {1}", file, excuse);
  return excuse;
}

FirstStart::文字段落 FirstStart::UserAgreement() { return {.标题 = "用户协议", .文本段落1 = ReadData("用户协议.txt")}; }

FirstStart::文字段落 FirstStart::PrivacyPolicy() const {
  // With fewer than two pictures authored the missing ones are null, and ShowParagraphs hides
  // their places.
  auto picture = [this](size_t i) { return i < 隐私政策图表.size() ? 隐私政策图表[i] : nullptr; };
  return {"隐私政策", ReadData("隐私政策段落1.txt"), picture(0), ReadData("隐私政策段落2.txt"),
          picture(1), ReadData("隐私政策段落3.txt")};
}

void FirstStart::ShowPopWindow(const 文字段落& content, std::string_view left, std::string_view right,
                               std::function<void(bool)> answer) {
  logDebug("字段弹窗");
  SoundManager::PlayUISound(SoundName::default_ui_小屏打开);
  // A closing still under way would otherwise go on shrinking the window and at its end hide the
  // one just opened.
  killTweens(弹窗);
  弹窗->setActive(true);
  弹窗->setLocalScale({0, 0, 1});
  tween(弹窗).scaleTo(1, 0.1f).ease(Ease::OutQuad).unscaled().onComplete({this, [this] {
                                                                            scrollRect->setNormalized({0, 1});
                                                                          }});

  struct Choice {
    Ref<Button> button;
    Ref<Text> label;
    std::string_view text;
    bool value;
  };
  for (const Choice& choice :
       {Choice{同意按钮, 同意按钮Text, right, true}, Choice{不同意按钮, 不同意按钮Text, left, false}}) {
    // A choice without a text disappears together with its parent, which leaves ShowToRead a
    // single button.
    choice.button->object().parent()->setActive(!choice.text.empty());
    choice.label->text = choice.text;
    // The same two buttons serve every text, so the listeners of the last use have to go, or one
    // tap would also give the answer to an earlier question.
    choice.button->clicked.clear();
    // Copies the value, because choice is gone when the tap comes.
    choice.button->clicked.add(this, [answer, value = choice.value] { answer(value); });
  }
  弹窗空白处返回->interactable = left.empty();
  ShowParagraphs(content);
}

void FirstStart::ShowParagraphs(const 文字段落& content) {
  弹窗标题->text = content.标题;
  文本段落1->text = content.文本段落1;
  文本段落2->text = content.文本段落2;
  文本段落3->text = content.文本段落3;
  for (auto [image, picture] : {std::pair{图片1, content.图片1}, std::pair{图片2, content.图片2}}) {
    image->object().setActive(picture);
    image->picture = picture;
  }
  // Goes by the texts just set: the agreement and the notice fill only the first paragraph, and
  // the other two would leave empty room.
  for (auto& text : {文本段落2, 文本段落3}) text->object().setActive(!text->text.empty());
}

void FirstStart::弹窗空白处返回OnClick() {
  SoundManager::PlayUISound(SoundName::default_ui_小屏关闭);
  killTweens(弹窗);
  // The object stays active until it has shrunk, since hiding it at once would leave nothing to
  // see of the closing.
  tween(弹窗).scaleTo(0, 0.1f).ease(Ease::InQuad).unscaled().onComplete({this, [this] { 弹窗->setActive(false); }});
}

void FirstStart::ShowToRead(const 文字段落& content) {
  ShowPopWindow(content, "", "关闭", [this](bool) { 弹窗空白处返回OnClick(); });
}

void FirstStart::打开用户协议() { ShowToRead(UserAgreement()); }
void FirstStart::打开隐私政策() { ShowToRead(PrivacyPolicy()); }
void FirstStart::公告按钮OnClick() { ShowToRead({.标题 = "公告", .文本段落1 = 公告文本}); }
