// The kinds of letters that the game makes by itself. A kind says whether a letter is due, and fills it. One that could not
// find out, because the service failed, simply does not answer: MailSystem asks again later.
#pragma once

#include "economy/mail/mail_data.h"
#include "engine/run/task.h"

class XianMenSO;

class BaseFeatureMail : public Component {
  CLASS(BaseFeatureMail, Component)
 public:
  using Letter = std::shared_ptr<FeatureMailESData>;
  using Done = Callback<void(const Letter&)>;

  virtual void SetFeatureMail(Letter, Done) {}
  virtual void CheckCanCreate(const FeatureMailData&, Callback<void(bool)>) {}
};

struct FeatureMailEx {
  static std::string CreateMailId();
  // Whether its period has come. One that comes before the template's first day is passed over.
  static bool CheckFeatureMailIsCanCreate(const FeatureMailData& featureMailData);
  static void MarkPeriod(const FeatureMailData& featureMailData, Date moment);  // it needs no further letter
  static void CreateFeatureMail(const FeatureMailData& featureMailData, BaseFeatureMail::Done callBack);
};

// It only dates the letter; the card puts the reward in.
class PrivilegeCardMail : public BaseFeatureMail {
  CLASS(PrivilegeCardMail, BaseFeatureMail)
 public:
  void SetFeatureMail(Letter letter, Done callBack) override;
};
class PrivilegeWeekCard : public PrivilegeCardMail {
  CLASS(PrivilegeWeekCard, PrivilegeCardMail)
};
class PrivilegeMonthCard : public PrivilegeCardMail {
  CLASS(PrivilegeMonthCard, PrivilegeCardMail)
};
class PrivilegeLastingCard : public PrivilegeCardMail {
  CLASS(PrivilegeLastingCard, PrivilegeCardMail)
};

// The convention's daily pay, for all above its lowest tier.
class XianMenEveryDayAwardMail : public BaseFeatureMail {
  CLASS(XianMenEveryDayAwardMail, BaseFeatureMail)
 public:
  const XianMenSO* _xianMenSo = nullptr;

  void SetFeatureMail(Letter letter, Done callBack) override;
  void CheckCanCreate(const FeatureMailData&, Callback<void(bool)> callBack) override { AskTier(callBack); }

 private:
  Task<> AskTier(Callback<void(bool)> callBack);
};

// The reward for a finished season of the convention, which notes those that the player takes part in.
class XianMenSaiJiAwardMail : public BaseFeatureMail {
  CLASS(XianMenSaiJiAwardMail, BaseFeatureMail)
 public:
  const XianMenSO* _xianMenSo = nullptr;
  const MailSO* mailSo = nullptr;

  static std::string UnsettledSeason();  // the oldest; empty for none, and while the current one is unknown
  void SetFeatureMail(Letter letter, Done callBack) override { Settle(letter, callBack); }

 private:
  Task<> Settle(Letter letter, Done callBack);
};
