/*
 * Turns inbox messages into letters, works out how long a letter can still be claimed, and hands
 * out what it carries. Age is the network time less the date kept as text, and both the days left
 * and the expiry follow from it. Gifts are items with counts, or prefabs told apart by their
 * Building or Skill component; callers ask CanGrant before they call Grant.
 */
#include "economy/mail/mail_data.h"

#include "battle/skill.h"
#include "buildings/building.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/tables/prefab_manager.h"
#include "disciples/skill_system.h"
#include "economy/items/building_gift.h"
#include "economy/mail/feature_mails.h"
#include "engine/text/text_block.h"
#include "services/online_service.h"

namespace {

constexpr double secondsInADay = 86400;

// In seconds. A date that cannot be read counts as age 0, so such a letter expires only if its
// saveTime is below one day.
double AgeOf(const MailData& letter) {
  const auto sent = Date::parse(letter.time);
  return sent ? NetworkTime::GetDateTime() - *sent : 0;
}

// Cuts by characters, not bytes, so none is split. Escaping comes after the cut: it neither uses
// up the limit nor gets cut in half.
std::string Harmless(std::string_view foreign, int characters) {
  size_t end = 0;
  while (end < foreign.size() && characters-- > 0) nextCharacter(foreign, end);
  return escapeText(cleanUtf8(foreign.substr(0, end)));
}

}  // namespace

// cameOn is not listed here; FromInbox and MailSystem::Letters work it out.
REFLECT(MailData) {
  FIELDS(title, mailId, mailType, sender, time, saveTime, content, mailFrom, itemWithCounts, Status);
  AUTHORED(itemPrefabs);
}
REFLECT(FeatureMailData) {
  AUTHORED(featureMailPrefab);
  FIELDS(isRefresh, refreshTimeType, StartTime, EndTime);
}
REFLECT(MailSO) { AUTHORED(_mailDatas, _featureMailDatas); }
REFLECT(FeatureMailESData) { SAVED(featureMailData, awardES3Datas); }

MailData MailData::FromInbox(const InboxMessage& message) {
  MailData letter;
  letter.title = Harmless(message.title, 30);
  letter.mailId = message.id;
  letter.mailType = MailType::官方;
  letter.sender = Harmless(message.source, 12);
  letter.time = message.sendTime.text("yyyy-M-d");
  letter.cameOn = DayStamp(message.sendTime.toLocal());
  // 604800 seconds between sending and expiry make 7 days.
  letter.saveTime = toInt((message.expiryTime - message.sendTime) / secondsInADay);
  letter.content = Harmless(message.subtitle, 2000);
  letter.mailFrom = MailFrom::网络邮件;
  letter.Status = static_cast<int>(message.status);
  // An attachment with an unknown slug is logged and left out; the rest of the letter still
  // arrives.
  for (const auto& [slug, quantity] : message.attachments) {
    if (const ItemSO* item = PlayerItemData::GetItemSoFromResourceSlug(slug))
      letter.itemWithCounts.push_back({item, quantity});
    else
      logError("{0}物品slug不存在", Harmless(slug, 60));
  }
  return letter;
}

int MailData::DaysLeft() const { return saveTime - toInt(AgeOf(*this) / secondsInADay); }

// The last second already counts as over: with a saveTime of 7, the letter expires once its age
// passes 604799 seconds.
bool MailData::IsExpired() const { return saveTime * secondsInADay - AgeOf(*this) < 1; }

AwardUnits MailData::Attachment() const {
  AwardUnits cells = AwardItemsShowUnit::Of(itemWithCounts);
  for (const Ref<Object>& gift : itemPrefabs) {
    if (gift->get<Building>()) cells.push_back(BuildingGift::Cell(gift->name));
    if (const auto skill = gift->get<Skill>()) cells.push_back(BookCell(*skill));
  }
  return cells;
}

// Without the storage, a letter can still be granted if none of its prefabs is a building.
bool MailData::CanGrant() const {
  return BuildingGift::CanGrant() ||
         std::ranges::none_of(itemPrefabs, [](const Ref<Object>& gift) { return bool(gift->get<Building>()); });
}

AwardUnits MailData::Grant() const {
  Rewards::Grant(itemWithCounts);
  for (const Ref<Object>& gift : itemPrefabs) {
    if (gift->get<Building>()) BuildingGift::Grant(gift->name);
    if (const auto skill = gift->get<Skill>()) SkillSystem::singleton()->AddSkillData(skill->SkillName(), 1, true);
  }
  return Attachment();
}

// The pointer leads into _featureMailDatas, so that list must not change while it is held.
const FeatureMailData* MailSO::TemplateOf(const Class& kind) const {
  for (const FeatureMailData& pattern : _featureMailDatas)
    if (pattern.featureMailPrefab->get<BaseFeatureMail>()->classInfo().is(kind)) return &pattern;
  return nullptr;
}
