/*
 * Keeps a saved log of local letters, one entry for each id, and adds letters as time passes. A
 * frame timer, idle until the date is known, enters the written letters, asks the leaderboards
 * about finished seasons and checks the periodic templates. Kinds answer through callbacks, maybe
 * much later, and Store then logs the filled letter under a new id. Listing, claiming and deleting
 * work on the flags in that log, while each Question keeps a service from being asked too often.
 */
#include "economy/mail/mail_system.h"

#include "core/other_tool.h"
#include "core/tell_player.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "disciples/character_data.h"
#include "economy/mail/feature_mails.h"
#include "notices/red_dots.h"
#include "sect/kingdom_manager.h"
#include "services/season_board.h"
#include "services/uos_game_sdk_manager.h"

namespace {

constexpr const char* mailKey = "MailSystem";

}  // namespace

// Empty without a master or if year, month and day cannot all be read; the weekday after them is
// ignored.
std::string FirstDayOfTheSect() {
  const auto& master = KingdomManager::singleton()->kingdomMgrData.monsterData;
  int year = 0, month = 0, day = 0;  // "2025年3月10日 星期一"
  if (!master || std::sscanf(master->ApprenticeshipDay.c_str(), "%d年%d月%d日", &year, &month, &day) != 3) return {};
  return DayStamp(Date::of(year, month, day));
}

REFLECT(MailSystem) { AUTHORED(mailSo, 检查时间间隔); }

void MailSystem::onWake() {
  esData = PlayerData::ES3Load(mailKey, std::vector<MailESData>());
  // State i belongs to template i. The size must stay as set here, because AskKind's callbacks
  // hold references to the elements.
  periodic_.resize(mailSo->_featureMailDatas.size());
  for (const FeatureMailData& pattern : mailSo->_featureMailDatas)
    if (const auto kind = pattern.featureMailPrefab->get<SeasonAwardMail>())
      seasonal_.push_back({.pattern = &pattern, .board = &kind->Board()});
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &MailSystem::OnUpdateScore);
}

void MailSystem::onFrame() {
  if (!DateIsKnown()) return;
  if (refreshTime >= static_cast<float>(检查时间间隔)) {
    refreshTime = 0;
    for (const MailData& letter : mailSo->_mailDatas) GetMailLog(letter.mailId);  // a new one comes today
    for (Seasonal& letters : seasonal_) {
      // boardSeenOn changes only when the board has answered, so a failed request is repeated on
      // the same day and a new day asks afresh.
      if (letters.boardSeenOn != NetworkTime::ToDay()) AskForBoard(&letters);
      if (letters.waits) CheckSeasons(letters);
    }
    CheckAddFeatureMail();
    RedDots::SetRedDotStatus(RedDotType::主页面邮件, LetterWaits());
  }
  refreshTime += Time::delta();
}

// ---- the log --------------------------------------------------------------------------------------------------------

// An expired letter was removed without being claimed; under a right date it is there again.
static bool IsGone(const MailESData& log, const MailData& letter) {
  return log.isDelete && (log.isReceive || letter.IsExpired());
}

void MailSystem::Save() { PlayerData::ES3SaveAsync(this, mailKey, esData); }

// An unknown id gets an entry, saved at once. The reference points into esData, and adding another
// entry may move it, so it must not be kept across a call that can add one.
MailESData& MailSystem::GetMailLog(const std::string& mailId) {
  const auto log = std::ranges::find(esData, mailId, &MailESData::mailId);
  if (log != esData.end()) return *log;
  esData.push_back({.mailId = mailId, .time = DayStamp(NetworkTime::ToDay())});
  Save();
  return esData.back();
}

void MailSystem::UpdateMailLog(const std::string& mailId, bool isLook, bool isReceive, bool isDelete) {
  MailESData& log = GetMailLog(mailId);
  log.isLook = isLook;
  log.isReceive = isReceive;
  log.isDelete = isDelete;
  Save();
}

// The entries are copies, but the letters in them are shared with esData.
std::vector<MailESData> MailSystem::GetFeatureMail() const {
  std::vector<MailESData> made;
  for (const MailESData& log : esData)
    if (log.featureMailESData) made.push_back(log);
  return made;
}

// ---- what the player does with it -----------------------------------------------------------------------------------

std::vector<MailData> MailSystem::Letters() {
  std::vector<MailData> letters;
  for (const MailData& letter : mailSo->_mailDatas) {
    const MailESData& log = GetMailLog(letter.mailId);
    if (IsGone(log, letter)) continue;
    letters.push_back(letter);
    letters.back().cameOn = log.time.empty() ? FirstDayOfTheSect() : log.time;
  }
  for (const MailESData& log : GetFeatureMail()) {
    if (IsGone(log, log.featureMailESData->featureMailData)) continue;
    letters.push_back(log.featureMailESData->featureMailData);
    letters.back().itemWithCounts = ItemWithCountEx::ToDatas(log.featureMailESData->awardES3Datas);
  }
  return letters;
}

std::vector<MailData> MailSystem::List() {
  std::vector<MailData> letters = Letters();
  // Marked before they are erased, while their ids are still at hand. Letters() leaves them out
  // next time, so the log is not saved again for them.
  for (const MailData& letter : letters)
    if (letter.IsExpired()) GetMailLog(letter.mailId).isDelete = true;
  if (std::erase_if(letters, std::mem_fn(&MailData::IsExpired)) > 0) Save();
  return letters;
}

bool MailSystem::LetterWaits() {
  for (const MailData& letter : mailSo->_mailDatas)
    if (!GetMailLog(letter.mailId).isReceive && !letter.IsExpired()) return true;
  // Entries of written letters have no featureMailESData and were dealt with above; the pointer is
  // tested before it is followed.
  return std::ranges::any_of(esData, [&](const MailESData& log) {
    return !log.isReceive && log.featureMailESData && !log.featureMailESData->featureMailData.IsExpired();
  });
}

bool MailSystem::IsClaimed(const MailData& letter) {
  // An online letter must not reach GetMailLog, which would add an entry for it.
  if (letter.mailFrom == MailFrom::网络邮件) return letter.Status == static_cast<int>(InboxStatus::consumed);
  return GetMailLog(letter.mailId).isReceive;
}

void MailSystem::MarkRead(const MailData& letter) {
  // exchange returns the old flag, so only the first reading saves.
  if (letter.mailFrom == MailFrom::本地邮件 && !std::exchange(GetMailLog(letter.mailId).isLook, true)) Save();
}

std::optional<AwardUnits> MailSystem::Claim(const MailData& letter) {
  if (IsClaimed(letter)) return std::nullopt;
  if (!letter.CanGrant()) return TellPlayer("请回到宗门再领取"), std::nullopt;
  // Marked before granting, so a second call finds it claimed. isDelete is cleared because a
  // letter once removed as expired may be back under a right date; with both flags set, IsGone
  // would hide it as soon as it is claimed.
  UpdateMailLog(letter.mailId, true, true, false);
  return letter.Grant();
}

AwardUnits MailSystem::ClaimAll() {
  AwardUnits all;
  for (const MailData& letter : Letters())
    if (const auto cells = Claim(letter)) all = OtherTool::ArrayAdd(std::move(all), *cells);
  return all;
}

void MailSystem::DeleteClaimed() {
  for (MailESData& log : esData) log.isDelete |= log.isReceive;
  Save();
}

// ---- letters that the game makes ------------------------------------------------------------------------------------

bool MailSystem::Question::Ask() {
  const Date now = NetworkTime::GetDateTime();
  // Asked at 12:00:00, it refuses until 12:01:00. A clock set back by an hour gives a difference
  // of 3600 and lets the question through, where a signed one would block it for over an hour.
  if (std::abs(now - askedAt) < 60) return false;  // the clock may also be set back
  askedAt = now;
  return true;
}

void MailSystem::CreateFeatureMailESData(const FeatureMailData& featureMailData,
                                         Callback<void(FeatureMailESData&)> callBack) {
  const auto made = [this, callBack](const BaseFeatureMail::Letter& letter) {
    // Runs before Store, so whatever it puts into the letter is saved with it and is there when
    // letterCame fires.
    callBack(*letter);
    Store(letter);
  };
  FeatureMailEx::CreateFeatureMail(featureMailData, {this, made});
}

void MailSystem::Store(const std::shared_ptr<FeatureMailESData>& letter) {
  const std::string id = letter->featureMailData.mailId = FeatureMailEx::CreateMailId();
  esData.push_back({.mailId = id, .featureMailESData = letter});
  logDebug("创建了一个新的功能邮件存档信息,mailId:{0}", id);
  Save();
  letterCame();
}

void MailSystem::CheckAddFeatureMail() {
  const Date today = NetworkTime::ToDay();
  for (size_t i = 0; i < periodic_.size(); ++i) {
    const FeatureMailData& pattern = mailSo->_featureMailDatas[i];
    Periodic& state = periodic_[i];
    // Ask() notes the time when it agrees, so the day's rest is tested first.
    if (state.restsOn == today || !state.Ask()) continue;
    if (FeatureMailEx::CheckFeatureMailIsCanCreate(pattern)) {
      AskKind(pattern, state);
    } else {
      state.Answered();
      // The check compares dates only, so a template that is not due can rest until tomorrow.
      state.restsOn = today;
    }
  }
}

// The period is marked in the step that stores its letter, or hears that there is none.
void MailSystem::AskKind(const FeatureMailData& pattern, Question& question) {
  // A repeated question can bring two answers; the second finds the period marked and stores
  // nothing. The mark bears the time of asking: asked late on the 3rd and answered on the 4th, a
  // template with a span of one day is due again on the 4th.
  const auto closePeriod = [&pattern, &question, asked = NetworkTime::GetDateTime()] {
    if (!FeatureMailEx::CheckFeatureMailIsCanCreate(pattern)) return false;  // another answer came first
    FeatureMailEx::MarkPeriod(pattern, asked);
    question.Answered();
    return true;
  };
  const auto made = [this, closePeriod](const BaseFeatureMail::Letter& letter) {
    if (closePeriod()) Store(letter);
  };
  const auto answered = [this, &pattern, closePeriod, made](bool due) {
    if (due) return FeatureMailEx::CreateFeatureMail(pattern, {this, made});
    logDebug("不满足功能邮件创建条件");
    closePeriod();
  };
  // A kind that does not override CheckCanCreate never answers, so no letter comes from here and
  // its period stays open.
  pattern.featureMailPrefab->get<BaseFeatureMail>()->CheckCanCreate(pattern, {this, answered});
}

// Until the board has answered, nobody knows which seasons are over.
Task<> MailSystem::AskForBoard(Seasonal* letters) {
  // Ask() stands first, so within the minute no request goes out. `letters` is used again after
  // the wait, so seasonal_ must not grow meanwhile.
  if (!letters->runningSeason.Ask() || (co_await letters->board->Ask()).empty()) co_return;
  letters->boardSeenOn = NetworkTime::ToDay();
  CheckSeasons(*letters);
}

void MailSystem::OnUpdateScore(const UpdateScoreData&) {
  for (Seasonal& letters : seasonal_) CheckSeasons(letters);
}

void MailSystem::CheckSeasons(Seasonal& letters) {
  // While a season is open, onFrame keeps coming back here. One letter settles one rewarded
  // season, so two of them take two rounds.
  letters.waits = !letters.board->Unsettled().empty();
  if (letters.waits && letters.reward.Ask())
    CreateFeatureMailESData(*letters.pattern, {this, [&letters](FeatureMailESData&) { letters.reward.Answered(); }});
}
