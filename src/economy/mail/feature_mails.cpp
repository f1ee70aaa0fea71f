/*
 * Tells when a letter made from a template is due, and fills it. The template is copied into a new
 * letter, whose prefab component adds the date and, for the convention and the seasons, awards
 * looked up by the player's score. Those scores come from an online service, so the letter is
 * shared with callbacks that may run later, and `Done` is called only once it is filled.
 */
#include "economy/mail/feature_mails.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "engine/base/random.h"
#include "modes/convention/xian_men_so.h"
#include "modes/nian/nian_shou_so.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"

namespace {

// Templates are told apart by title alone: two with one title would share a period, and a new
// title starts without a mark.
std::string PeriodKey(const FeatureMailData& pattern) { return "Mail_DayTime_" + pattern.title; }

void DateAndHandOn(const BaseFeatureMail::Letter& letter, const BaseFeatureMail::Done& done) {
  letter->featureMailData.time = DayStamp(NetworkTime::GetDateTime());
  done(letter);
}

void NoTier() { logWarning("没有段位信息, 不发邮件"); }

}  // namespace

REFLECT(BaseFeatureMail) {}
REFLECT(PrivilegeCardMail) {}
REFLECT(PrivilegeWeekCard) {}
REFLECT(PrivilegeMonthCard) {}
REFLECT(PrivilegeLastingCard) {}
REFLECT(XianMenEveryDayAwardMail) { AUTHORED(_xianMenSo); }
REFLECT(SeasonAwardMail) {}
REFLECT(XianMenSaiJiAwardMail) { AUTHORED(_xianMenSo); }
REFLECT(NianShouSaiJiAwardMail) { AUTHORED(nianShouSo); }

std::string FeatureMailEx::CreateMailId() { return randomId(); }

bool FeatureMailEx::CheckFeatureMailIsCanCreate(const FeatureMailData& featureMailData) {
  if (!featureMailData.isRefresh) return false;
  const Date now = NetworkTime::GetDateTime();
  const Date last = Happened(Date::parse(PlayerData::GetPrefsString(PeriodKey(featureMailData))).value_or(Date{}));
  // Only dates count, not hours, and the enum's value serves as a number of days: marked on the
  // 3rd with a value of 7, a template is due again from the 10th.
  if (now.date() < last.plusDays(static_cast<int>(featureMailData.refreshTimeType)).date()) return false;
  const bool started = now.date() >= featureMailData.StartTime.DateTimeValue().date();
  // So asking can write: with a span of 7, a check three days before StartTime puts the next
  // period four days after it.
  if (!started) MarkPeriod(featureMailData, now);
  return started;
}

void FeatureMailEx::MarkPeriod(const FeatureMailData& featureMailData, Date moment) {
  PlayerData::SavePrefsString(PeriodKey(featureMailData), moment.text());
}

void FeatureMailEx::CreateFeatureMail(const FeatureMailData& featureMailData, BaseFeatureMail::Done callBack) {
  const auto letter = std::make_shared<FeatureMailESData>();
  FeatureMailData& copy = letter->featureMailData = featureMailData;
  // Stays "0" until MailSystem::Store gives the letter an id of its own.
  copy.mailId = "0";
  copy.mailFrom = MailFrom::本地邮件;
  // Rewards of a made letter travel in awardES3Datas; MailSystem::Letters builds itemWithCounts
  // from that.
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
  // Three states: false until an entry says otherwise, true above the lowest tier, empty after a
  // failure, when callBack is not run.
  const auto answer = std::make_shared<std::optional<bool>>(false);
  co_await UOSGameSDKManager::Instance().GetScore(
      仙门大会榜.slug, {this, [answer](int, int, const std::string& tier) { *answer = tier != XianMenTier::lowest; }},
      {this, [answer] { answer->reset(); }});
  if (!answer->has_value()) co_return NoTier();
  callBack(answer->value());
}

void XianMenEveryDayAwardMail::SetFeatureMail(Letter letter, Done callBack) {
  const auto fill = [this, letter, callBack](int rank, int score, const std::string&) {
    // Without a matching row the letter still goes out, only with no awards.
    const XianMenAwardData* row = _xianMenSo ? _xianMenSo->FindData(score, rank) : nullptr;
    if (row) letter->awardES3Datas = ItemWithCountEx::ToES3Datas(row->每日奖励);
    DateAndHandOn(letter, callBack);
  };
  UOSGameSDKManager::Instance().GetScore(仙门大会榜.slug, {this, fill}, NoTier);
}

// ---- seasons --------------------------------------------------------------------------------------------------------

Task<> SeasonAwardMail::Settle(Letter letter, Done callBack) {
  const SeasonBoard& board = Board();
  // Only its answer makes sure which season still runs.
  if ((co_await board.Ask()).empty()) co_return logDebug("<color=red>获取{0}段位失败</color>", board.name);
  // Seasons without a reward are settled and passed over. If the first of three gives nothing and
  // the second does, the second fills this letter and the third waits for another.
  while (letter->awardES3Datas.empty()) {
    const std::string season = board.Unsettled();
    if (season.empty()) co_return logDebug("没有找到旧的没有生成过的赛季结算邮件");
    Reward reward;
    const auto look = [&](const ScoreEntry& entry) {
      logDebug("{0}上赛季分数:{1}", board.name, entry.score);
      reward = RewardOf(entry);
    };
    try {
      // A missing entry is an answer and leaves the reward empty. Other failures leave before
      // Settle, so the season stays open for a later try.
      co_await UOSGameSDKManager::Instance().GetMemberHistoryScore(board.slug, season, {this, look}, nullptr);
    } catch (const Cancelled&) {
      throw;
    } catch (const NoScoreEntry&) {  // and so no reward
    } catch (const std::exception&) {
      co_return logWarning("获取{0}段位失败", board.name);
    }
    // Nothing is awaited from this check to Settle, so two runs that wait for the same season
    // cannot both pay it.
    if (board.IsSettled(season)) continue;  // by an answer that overtook this one
    board.Settle(season);
    letter->awardES3Datas = ItemWithCountEx::ToES3Datas(reward);
  }
  DateAndHandOn(letter, callBack);
}

const SeasonBoard& XianMenSaiJiAwardMail::Board() const { return 仙门大会榜; }
const SeasonBoard& NianShouSaiJiAwardMail::Board() const { return 年兽榜; }

SeasonAwardMail::Reward XianMenSaiJiAwardMail::RewardOf(const ScoreEntry& entry) const {
  const XianMenAwardData* row = _xianMenSo->FindData(ScoreReader::Score(entry), ScoreReader::Rank(entry));
  logDebug("上赛季结算段位:{0}", row ? row->tier : "");
  return row ? row->赛季奖励 : Reward();
}

SeasonAwardMail::Reward NianShouSaiJiAwardMail::RewardOf(const ScoreEntry& entry) const {
  const NianShouAwardData* row = nianShouSo->FindData(ScoreReader::Score(entry), entry.tierName);
  return row ? row->awards : Reward();
}
