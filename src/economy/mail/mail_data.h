// Letters: those written in "MailSO", those that the game makes from its templates, and what is noted of each.
#pragma once

#include <memory>

#include "data/items/item_so.h"
#include "data/saves/count_time_system.h"
#include "data/tables/setting_date.h"
#include "ui/kit/award_unit.h"

ENUM(MailType, 系统, 官方, 任务, 指定人)
ENUM(MailFrom, 本地邮件, 网络邮件)

struct InboxMessage;

class MailData : public Reflectable {
  CLASS(MailData, Reflectable)
 public:
  std::string title, mailId;
  MailType mailType = MailType::系统;
  std::string sender;
  std::string time;    // its date, as text
  int saveTime = 0;    // days from then in which it can be claimed
  std::string cameOn;  // the date that shows, if another
  std::string content;
  MailFrom mailFrom = MailFrom::本地邮件;
  std::vector<ItemWithCount> itemWithCounts;
  std::vector<Ref<Object>> itemPrefabs;  // buildings and skills
  int Status = 0;                        // of an online letter, as the inbox tells it

  static MailData FromInbox(const InboxMessage& message);  // its texts are cut, and their tags show as typed

  const std::string& ShownDate() const { return cameOn.empty() ? time : cameOn; }
  int DaysLeft() const;
  bool IsExpired() const;

  AwardUnits Attachment() const;
  bool CanGrant() const;     // buildings need the sect's storage
  AwardUnits Grant() const;  // asks nothing and marks nothing
};

class FeatureMailData : public MailData {
  CLASS(FeatureMailData, MailData)
 public:
  Ref<Object> featureMailPrefab;  // carries its kind
  bool isRefresh = false;         // comes by itself, once in each period
  TimeType refreshTimeType = TimeType::立即;
  SettingDate StartTime, EndTime;
};

class MailSO : public Asset {
  CLASS(MailSO, Asset)
 public:
  std::vector<MailData> _mailDatas;
  std::vector<FeatureMailData> _featureMailDatas;

  const FeatureMailData* TemplateOf(const Class& kind) const;  // the first; none when there is none
};

// A letter made from a template.
class FeatureMailESData : public Reflectable {
  CLASS(FeatureMailESData, Reflectable)
 public:
  FeatureMailData featureMailData;
  std::vector<ItemWithCountES3Data> awardES3Datas;
};

struct MailESData {
  std::string mailId;
  bool isLook = false, isReceive = false, isDelete = false;
  std::shared_ptr<FeatureMailESData> featureMailESData{};  // none for a letter of "MailSO"
  std::string time;                                        // when that one came; older saves do not know
  RECORD(MailESData, mailId, isLook, isReceive, isDelete, featureMailESData, time)
};
