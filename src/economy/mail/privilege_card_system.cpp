/*
 * Turns each card the shop has sold into one letter per day and ends the card when its term is
 * over. IUpdate hands the cards to Check one after another; Check repairs dates, asks RunningCard
 * whether the term still runs, marks what is due and has the mailbox make the letter. A key in
 * PrivilegeCardEveryDayBD means that the card is held, and its value that a letter is due, while
 * the shop's LastFlushTime gives the start of the term. One lastTime serves all cards, so the
 * marks must be set for all of them before it moves.
 */
#include "economy/mail/privilege_card_system.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "economy/mail/feature_mails.h"
#include "economy/mail/mail_system.h"
#include "economy/shops/shop_system.h"
#include "modes/training/skill_training_quest_system.h"

namespace {

constexpr const char* cardsKey = "PrivilegeCardSaveData";

const FeatureMailData* LetterFor(时效 term) {
  const MailSO& so = *MailSystem::singleton()->mailSo;
  if (term == 时效::周) return so.TemplateOf(PrivilegeWeekCard::staticClass());
  if (term == 时效::月) return so.TemplateOf(PrivilegeMonthCard::staticClass());
  return term == 时效::永久 ? so.TemplateOf(PrivilegeLastingCard::staticClass()) : nullptr;
}

// Before there is a master the first day is empty, and every day passes, since no string sorts
// before an empty one.
bool SectStoodOn(Date day) { return DayStamp(day) >= FirstDayOfTheSect(); }

void TakeBackTrainings() {
  constexpr int withoutCards = SkillTrainingQuestSystem::初始账号每日挑战次数;
  DailyTime& trainings = SkillTrainingQuestSystem::Attempts();
  // Takes 2 at most and never goes below the count without cards: a maximum one above it loses 1,
  // one at or below it loses nothing.
  trainings.SubCount(std::clamp(trainings.dailyAwardMaxCount - withoutCards, 0, 2));
}

}  // namespace

void PrivilegeCardSaveData::AddBD(const std::string& key) {
  // A key that exists keeps its value, so a letter already sent today does not fall due again.
  if (PrivilegeCardEveryDayBD.ContainsKey(key)) return;
  PrivilegeCardEveryDayBD.Add(key, true);
  PrivilegeCardSystem::singleton()->Save();
}

void PrivilegeCardSaveData::UpdateBD(const std::string& key, bool value) {
  // An absent key becomes true even when value is false; only a key that exists can be set to
  // false.
  PrivilegeCardEveryDayBD.Set(key, value || !PrivilegeCardEveryDayBD.ContainsKey(key));
  PrivilegeCardSystem::singleton()->Save();
}

void PrivilegeCardSaveData::RemoveBD(const std::string& key) {
  if (PrivilegeCardEveryDayBD.Remove(key)) PrivilegeCardSystem::singleton()->Save();
}

REFLECT(PrivilegeCardSystem) { AUTHORED(特权卡List, shoppingSo, 刷新间隔); }

void PrivilegeCardSystem::DataLoad() { saveData = PlayerData::ES3Load(cardsKey, PrivilegeCardSaveData{}); }

void PrivilegeCardSystem::Save() { PlayerData::ES3SaveAsync(this, cardsKey, saveData); }

void PrivilegeCardSystem::Begin(const std::string& cardName) {
  // End also removes the old key. If it stayed, AddBD would return early, and a false left from
  // the last letter would hold back the first one of the new term.
  End(cardName);  // the last term may have run out since its last check
  saveData.AddBD(cardName);
}

Routine PrivilegeCardSystem::IUpdate() {
  for (;;) {
    co_await seconds(刷新间隔);
    for (const ItemSO* card : 特权卡List) {
      // With three cards and 0.2 seconds a round takes 0.8 seconds, as the outer wait counts too.
      // That outer wait also keeps an empty list from looping without a pause.
      co_await seconds(刷新间隔);
      if (DateIsKnown()) Check(card->Name);
    }
  }
}

const 特权卡* PrivilegeCardSystem::Card(const std::string& cardName) const {
  const std::vector<特权卡>& cards = shoppingSo->特权卡商店.at(1).list;
  const auto card = std::ranges::find(cards, cardName, &特权卡::商品名);
  return card == cards.end() ? nullptr : &*card;
}

// Needs a purchase in the shop's records and either the key or the item in the bag. The term
// counts calendar days: with a value of 7, a card begun on 1 March at 15:00 ends on 8 March, so 7
// March is its last day.
const 特权卡* PrivilegeCardSystem::RunningCard(const std::string& cardName) const {
  const ShopSaveData* bought = ShopSystem::singleton()->_shopSaveData.Find(cardName);
  if (!bought || bought->BuyCount == 0) return nullptr;
  if (!saveData.PrivilegeCardEveryDayBD.ContainsKey(cardName) && PlayerItemData::GetCount(cardName) == 0)
    return nullptr;
  const 特权卡* card = Card(cardName);
  if (!card) return nullptr;
  const Date end = Happened(bought->LastFlushTime).plusDays(static_cast<int>(card->刷新时间真));
  return NetworkTime::ToDay() < end.date() ? card : nullptr;
}

// Works from `starts`, which End leaves in place when it removes the key and the item. A term
// whose days include today is therefore put back with its old start and not a new one.
void PrivilegeCardSystem::ResumeIfEndedTooEarly(const std::string& cardName) {
  const int64_t* start = saveData.starts.Find(cardName);
  const 特权卡* card = Card(cardName);
  if (!start || !card || saveData.PrivilegeCardEveryDayBD.ContainsKey(cardName)) return;
  const Date first = Happened(*start), today = NetworkTime::ToDay();
  if (today < first.date() || today >= first.date().plusDays(static_cast<int>(card->刷新时间真))) return;
  ShopSystem::singleton()->RunCard(*card, first.toUnix());
  PlayerItemData::AddCount(cardName, 1, true);
  // False is added directly, because UpdateBD would turn an absent key into true. Check still
  // marks the card if no letter has gone out today.
  saveData.PrivilegeCardEveryDayBD.Add(cardName, false);
  Save();
}

// Bought while the phone had forgotten the date, as after an empty battery, it begins once that can be true.
void PrivilegeCardSystem::BeginOnceTheDateIsBack(const std::string& cardName) {
  ShopSaveData* bought = ShopSystem::singleton()->_shopSaveData.Find(cardName);
  if (!bought || !saveData.PrivilegeCardEveryDayBD.ContainsKey(cardName)) return;
  // The start moves only if it lies before the sect's first day while today does not, so a term
  // with a believable start is never lengthened.
  if (SectStoodOn(Happened(bought->LastFlushTime)) || !SectStoodOn(NetworkTime::ToDay())) return;
  bought->LastFlushTime = UnixNow();
  ShopSystem::singleton()->Save();
}

void PrivilegeCardSystem::Check(const std::string& cardName) {
  ResumeIfEndedTooEarly(cardName);
  if (!RunningCard(cardName)) BeginOnceTheDateIsBack(cardName);
  // Asked again, since either repair above may have changed the answer.
  const 特权卡* card = RunningCard(cardName);
  if (!card) return End(cardName);
  const Date start = Happened(ShopSystem::singleton()->CheckSaveData(*card).LastFlushTime);
  int64_t& noted = saveData.starts.Get(cardName, [] { return 0; });
  // A start before the sect's first day is not noted, or ResumeIfEndedTooEarly would later work
  // from it.
  if (noted != start.toUnix() && SectStoodOn(start)) noted = start.toUnix();
  // All cards share one date, so all fall due before the first letter moves it.
  if (Happened(saveData.lastTime).date() < NetworkTime::ToDay())
    for (const ItemSO* each : 特权卡List)
      if (RunningCard(each->Name)) saveData.UpdateBD(each->Name, true);
  if (const bool* due = saveData.PrivilegeCardEveryDayBD.Find(cardName); due && *due) 获得每日奖励(*card);
}

void PrivilegeCardSystem::End(const std::string& cardName) {
  // Check calls End on each round for a card that is not running. The key is there only the first
  // time, so the trainings are taken back once; this test must stay before RemoveBD.
  if (cardName == "宗门月卡" && saveData.PrivilegeCardEveryDayBD.ContainsKey(cardName)) TakeBackTrainings();
  saveData.RemoveBD(cardName);
  if (const int held = PlayerItemData::GetCount(cardName); held > 0) PlayerItemData::SubCount(cardName, held, true);
}

void PrivilegeCardSystem::获得每日奖励(const 特权卡& i特权卡) {
  // The first letter of the day moves the shared date. A second card that was marked along with it
  // keeps its true and gets its letter at its own check.
  if (Happened(saveData.lastTime).date() < NetworkTime::ToDay()) saveData.lastTime = UnixNow();
  saveData.UpdateBD(i特权卡.商品名, false);
  const auto enclose = [&i特权卡](FeatureMailESData& letter) {
    letter.awardES3Datas = ItemWithCountEx::ToES3Datas(i特权卡.每天额外奖励);
  };
  if (const FeatureMailData* pattern = LetterFor(i特权卡.刷新时间真))
    MailSystem::singleton()->CreateFeatureMailESData(*pattern, {this, enclose});
}
