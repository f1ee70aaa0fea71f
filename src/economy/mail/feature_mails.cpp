#include "economy/mail/feature_mails.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "engine/base/random.h"
#include "modes/convention/xian_men_so.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"

namespace {

std::string PeriodKey(const FeatureMailData& pattern) { return "Mail_DayTime_" + pattern.title; }

void DateAndHandOn(const BaseFeatureMail::Letter& letter, const BaseFeatureMail::Done& done) {
  letter->featureMailData.time = NetworkTime::GetDateTime().text("yyyy-MM-dd");
  done(letter);
}

void NoTier() { logWarning("没有段位信息, 不发邮件"); }

std::string MarkerOf(const std::string& season) { return seasonMarkPrefix + season; }
bool IsSettled(const std::string& season) { return CountTimeSystem::GetBool(MarkerOf(season), TimeType::永久); }
void MarkSettled(const std::string& season) { CountTimeSystem::SetValue(MarkerOf(season), TimeType::永久, {}, true); }

}  // namespace

REFLECT(BaseFeatureMail) {}
REFLECT(PrivilegeCardMail) {}
REFLECT(PrivilegeWeekCard) {}
REFLECT(PrivilegeMonthCard) {}
REFLECT(PrivilegeLastingCard) {}
REFLECT(XianMenEveryDayAwardMail) { AUTHORED(_xianMenSo); }
REFLECT(XianMenSaiJiAwardMail) { AUTHORED(_xianMenSo, mailSo); }

std::string FeatureMailEx::CreateMailId() { return randomId(); }

bool FeatureMailEx::CheckFeatureMailIsCanCreate(const FeatureMailData& featureMailData) {
  if (!featureMailData.isRefresh) return false;
  const Date now = NetworkTime::GetDateTime();
  const Date last = Happened(Date::parse(PlayerData::GetPrefsString(PeriodKey(featureMailData))).value_or(Date{}));
  if (now.date() < last.plusDays(static_cast<int>(featureMailData.refreshTimeType)).date()) return false;
  const bool started = now.date() >= featureMailData.StartTime.DateTimeValue().date();
  if (!started) MarkPeriod(featureMailData, now);
  return started;
}

void FeatureMailEx::MarkPeriod(const FeatureMailData& featureMailData, Date moment) {
  PlayerData::SavePrefsString(PeriodKey(featureMailData), moment.text());
}

void FeatureMailEx::CreateFeatureMail(const FeatureMailData& featureMailData, BaseFeatureMail::Done callBack) {
  const auto letter = std::make_shared<FeatureMailESData>();
  FeatureMailData& copy = letter->featureMailData = featureMailData;
  copy.mailId = "0";
  copy.mailFrom = MailFrom::本地邮件;
  copy.itemWithCounts.clear();
  copy.itemPrefabs.clear();
  copy.Status = 0;
  logDebug("CreateFeatureMail");
  featureMailData.featureMailPrefab->get<BaseFeatureMail>()->SetFeatureMail(letter, std::move(callBack));
}

void PrivilegeCardMail::SetFeatureMail(Letter letter, Done callBack) { DateAndHandOn(letter, callBack); }

// ---- the convention's daily pay -------------------------------------------------------------------------------------

// Without an entry the service calls neither back; that is a no.
Task<> XianMenEveryDayAwardMail::AskTier(Callback<void(bool)> callBack) {
  const auto answer = std::make_shared<std::optional<bool>>(false);
  co_await UOSGameSDKManager::Instance().GetScore(
      仙门大会SlugName, {this, [answer](int, int, const std::string& tier) { *answer = tier != XianMenTier::lowest; }},
      {this, [answer] { answer->reset(); }});
  if (!answer->has_value()) co_return NoTier();
  callBack(answer->value());
}

void XianMenEveryDayAwardMail::SetFeatureMail(Letter letter, Done callBack) {
  const auto fill = [this, letter, callBack](int rank, int score, const std::string&) {
    const XianMenAwardData* row = _xianMenSo ? _xianMenSo->FindData(score, rank) : nullptr;
    if (row) letter->awardES3Datas = ItemWithCountEx::ToES3Datas(row->每日奖励);
    DateAndHandOn(letter, callBack);
  };
  UOSGameSDKManager::Instance().GetScore(仙门大会SlugName, {this, fill}, NoTier);
}

// ---- the convention's seasons ---------------------------------------------------------------------------------------

std::string XianMenSaiJiAwardMail::UnsettledSeason() {
  const std::string current = UOSGameSDKManager::GetSlugNameVersion(仙门大会SlugName);
  if (current == unknownSeason) return {};
  for (const SaveTimeData& entry : CountTimeSystem::esData().ValueList()) {
    const std::string& season = entry.SaveTimeDataValue.StringValue;
    if (entry.Key.find(seasonMarkPrefix) == std::string::npos || entry.SaveTimeDataValue.BoolValue) continue;
    if (!season.empty() && season != current && !IsSettled(season)) return season;
  }
  return {};
}

Task<> XianMenSaiJiAwardMail::Settle(Letter letter, Done callBack) {
  UOSGameSDKManager& online = UOSGameSDKManager::Instance();
  const auto reached = std::make_shared<bool>(false);
  co_await online.GetLeaderboard(仙门大会SlugName, {this, [reached](const Leaderboard&) { *reached = true; }});
  if (!*reached) co_return logDebug("<color=red>获取仙门大会段位失败,可能是该赛季未参与</color>");

  const std::string season = UnsettledSeason();  // only now is it sure which one still runs
  if (season.empty()) co_return logWarning("没有找到旧的没有生成过的赛季结算邮件");

  const auto reward = [this, season, letter, callBack](const ScoreEntry& entry) {
    if (IsSettled(season)) return;  // by an answer that overtook this one
    MarkSettled(season);
    logDebug("仙门大会上赛季分数:{0}", entry.score);
    if (_xianMenSo) {
      const XianMenAwardData* row = _xianMenSo->FindData(ScoreReader::Score(entry), ScoreReader::Rank(entry));
      if (!row) return;
      letter->awardES3Datas = ItemWithCountEx::ToES3Datas(row->赛季奖励);
      logDebug("上赛季结算段位:{0}", row->tier);
    }
    DateAndHandOn(letter, callBack);
  };
  try {
    co_await online.GetMemberHistoryScore(仙门大会SlugName, season, {this, reward}, nullptr);
  } catch (const Cancelled&) {
    throw;
  } catch (const NoScoreEntry&) {
    MarkSettled(season);
  } catch (const std::exception&) {
    logWarning("获取仙门大会段位失败");
  }
}
