// The kinds of letters that the game makes by itself. A kind says whether a letter is due, and fills it. One that could not
// find out, because the service failed, simply does not answer: MailSystem asks again later.
#pragma once

#include "economy/mail/mail_data.h"
#include "engine/run/task.h"

class NianShouSO;
class XianMenSO;
struct ScoreEntry;
struct SeasonBoard;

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

// The reward for a finished season of a leaderboard, by the player's entry in it. One letter settles one season.
class SeasonAwardMail : public BaseFeatureMail {
  CLASS(SeasonAwardMail, BaseFeatureMail)
 public:
  using Reward = std::vector<ItemWithCount>;

  virtual const SeasonBoard& Board() const = 0;
  virtual Reward RewardOf(const ScoreEntry& entry) const = 0;  // empty: no letter
  void SetFeatureMail(Letter letter, Done callBack) override { Settle(letter, callBack); }

 private:
  Task<> Settle(Letter letter, Done callBack);
};
class XianMenSaiJiAwardMail : public SeasonAwardMail {
  CLASS(XianMenSaiJiAwardMail, SeasonAwardMail)
 public:
  const XianMenSO* _xianMenSo = nullptr;

  const SeasonBoard& Board() const override;
  Reward RewardOf(const ScoreEntry& entry) const override;
};
class NianShouSaiJiAwardMail : public SeasonAwardMail {
  CLASS(NianShouSaiJiAwardMail, SeasonAwardMail)
 public:
  const NianShouSO* nianShouSo = nullptr;

  const SeasonBoard& Board() const override;
  Reward RewardOf(const ScoreEntry& entry) const override;
};
