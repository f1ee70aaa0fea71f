// The mailbox: this device's letters, then those of the online inbox, and the sheet on which one of them is read.
//
//   MailCanvas::Present(CanvasType::PopUpPanel);
#pragma once

#include <set>

#include "core/self_growth_prefab.h"
#include "economy/mail/mail_data.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/online_list.h"

class MailUnit : public Component {
  CLASS(MailUnit, Component)
 public:
  Ref<Button> button;
  Ref<Image> unitBgImage, icon;
  Ref<Text> nameText, senderText, timeText, typeText;
  Ref<Object> redDot;
  const Picture *未领取背景 = nullptr, *已领取背景 = nullptr, *未领取图标 = nullptr, *已领取图标 = nullptr;

  void Show(const MailData& mailData, Callback<void()> onClick);
};

class MailCanvas : public SingleCanvas<MailCanvas> {
  CLASS(MailCanvas, BaseCanvas)
 public:
  Ref<MailUnit> mailUnitPrefab;
  Ref<Object> mailMsgPanel, paperPanel, 领取印章;
  Ref<Text> mailTipsText, titleText, senderText, timeText, contentText, remainingReceiveTimeText;
  Ref<Button> 领取Btn, 领取所有, 删除已读;
  Ref<SimpleKroBehaviour> awardItemPrefab;
  float paperStartY = 0;  // the sheet slides in from there

  void Show();
  void ShowMailMsg(const MailData& mailData);
  void CloseMailMsg() { mailMsgPanel->setActive(false); }

  // None of them fails: without the network they do what this device can.
  Task<> ReceiveAward(MailData mailData);
  Task<> ReceiveAll();
  Task<> DeleteAll();

  void onWake() override;

 private:
  Task<> List();
  void ShowRows();
  void ScrollToUnclaimed();
  AwardUnits GrantOnline(const MailData& letter);
  void ShowClaimState();
  void ShowReward(std::string title, const AwardUnits& cells);

  SelfGrowthPrefab<MailUnit> _units;
  SelfGrowthPrefab<SimpleKroBehaviour> awardUnits;
  MailData currentMailData;
  std::set<std::string> waiting_;  // online letters whose claim has not been answered
  OnlineList inbox_;
  std::vector<MailData> online_;  // as the inbox last told
};
