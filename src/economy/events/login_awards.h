// What coming back earns: the board of the week, the stages for so many days, the newcomer's seven days; and the three days
// of the gift disciple. These only keep the marks, in CountTimeSystem: grant through Rewards::Grant with one of them.
#pragma once

#include <optional>

#include "data/items/item_so.h"
#include "data/saves/count_time_system.h"

struct DayAndAward {
  int 累计天数 = 0;
  ItemWithCount awardItem;
  RECORD(DayAndAward, 累计天数, awardItem)
};

struct LoginAwardData {
  TimeType timeType{};
  std::vector<ItemWithCount> 常规奖励;  // by day; the week begins on Monday
  std::vector<DayAndAward> 阶段奖励;    // ascending
  RECORD(LoginAwardData, timeType, 常规奖励, 阶段奖励)
};

class LoginAwardSO : public Asset {
  CLASS(LoginAwardSO, Asset)
 public:
  LoginAwardData 七日登录, 七日迎新;
};

class LoginAwardSystem : public Component {
  CLASS(LoginAwardSystem, Component)
  SINGLETON(LoginAwardSystem)
 public:
  static constexpr std::string_view weekLoginKey = "七日登录", newPlayerKey = "七日迎新";

  const LoginAwardSO* loginAwardSo = nullptr;

  void OnToDayLogin();  // once a day
  bool CheckToDayFirstLogin() const;

  // The week
  static int DayIndex(Date date) { return (date.weekday() + 6) % 7; }
  static Date MondayOf(Date date) { return date.date().plusDays(-DayIndex(date)); }
  static std::string GetSaveKey(Date dateTime);
  bool CheckCanReceive(Date dateTime) const { return CanReceive(Mark(dateTime)); }
  bool CheckIsReceiveEnd(Date dateTime) const { return IsReceived(Mark(dateTime)); }
  bool CanMakeUp(Date dateTime) const;
  void OnReceive(Date receiveDateTime);
  void 补签(Date dateTime);

  // The stages begin anew when the last one is claimed; days beyond it carry over.
  static std::string Get累计Savekey() { return format("{0}_累计", weekLoginKey); }
  int GetLeiJiCount() { return GetLeiJiSaveData().IntValue; }
  SaveTimeDataValue GetLeiJiSaveData();  // the int counts days, the float is the last stage claimed
  const DayAndAward* CurrentStage();
  void OnLeiJiReceive(int day);

  // The newcomer's days, from 0
  static std::string GetNewPlayer7DaySaveKey(int index) { return format("{0}_{1}", newPlayerKey, index); }
  bool CheckCanReceive(int index) const { return CanReceive(Mark(index)); }
  bool CheckIsReceiveEnd(int index) const { return IsReceived(Mark(index)); }
  void OnReceive(int index);
  bool CheckNewPlayerIsEnd() { return Summary().newcomerOver; }

  // For the badges
  bool WeekWaits() { return Summary().weekWaits; }
  bool NewcomerWaits() { return Summary().newcomerWaits; }

  Event<void()> OnDayCounted;  // he has come on a new day: open boards draw themselves anew

  void onResume() override { arrived_ = true; }  // a phone keeps the game for days without starting it
  void onFrame() override;

 private:
  // The HUD asks all the time, so the answers are kept until a mark or the date changes.
  struct Glance {
    Date day;
    bool weekWaits = false, newcomerWaits = false, newcomerOver = true;
  };
  const Glance& Summary();

  static bool IsReceived(const SaveTimeDataValue& mark) { return mark.IntValue == 1; }
  static bool CanReceive(const SaveTimeDataValue& mark) { return mark.BoolValue && !IsReceived(mark); }
  SaveTimeDataValue Mark(Date date) const;
  SaveTimeDataValue Mark(int index) const;
  template <class T>
  void SetMark(Date date, T value);
  template <class T>
  void SetMark(int index, T value);
  TimeType Period() const { return loginAwardSo->七日登录.timeType; }
  int NewcomerDays() const { return static_cast<int>(loginAwardSo->七日迎新.常规奖励.size()); }
  void CountDay();
  void CountNewcomerDay();

  std::optional<Glance> glance_;
  bool arrived_ = true;  // the player has come, and his day is not counted yet
};

class WeekSignSystem : public Component {
  CLASS(WeekSignSystem, Component)
};

// Days from 1. The first is checked in by a video, each further one by a visit on a later date.
struct DiscipleCheckIn {
  static std::string GetSaveKey(int day) { return format("首充活动签到_{0}", day); }
  static bool CheckIsCanReceive(int day);  // checked in, claimed or not
  static bool CheckIsReceive(int day);
  static bool Waits(int day) { return CheckIsCanReceive(day) && !CheckIsReceive(day); }

  static bool CheckFirstLogin();
  static void ToDayLogin(int allDay);
  static void CheckIn(int day);
  static void MarkClaimed(int day);
};
