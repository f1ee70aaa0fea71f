#include "services/season_board.h"

#include "data/saves/count_time_system.h"
#include "services/uos_game_sdk_manager.h"

// Notes it also for who has sent nothing: his score may have arrived although no answer said so.
Task<std::string> SeasonBoard::Ask() const {
  std::string season;
  const auto hear = [&season](const Leaderboard& board) { season = board.versionId; };
  co_await UOSGameSDKManager::Instance().GetLeaderboard(slug, {unowned, hear});
  if (!season.empty()) CountTimeSystem::Check(Mark(season), TimeType::永久, {.StringValue = season});
  co_return season;
}

// Its reward is due again if a wrong date has brought one before the end.
Task<std::string> SeasonBoard::TakePart() const {
  const std::string season = co_await Ask();
  if (!season.empty())
    CountTimeSystem::SetValue(Mark(season), TimeType::永久, {}, SaveTimeDataValue{.StringValue = season});
  co_return season;
}

std::string SeasonBoard::Unsettled() const {
  const std::string running = UOSGameSDKManager::GetSlugNameVersion(slug);
  if (running == unknownSeason) return {};
  for (const SaveTimeData& entry : CountTimeSystem::esData().ValueList()) {
    const std::string& season = entry.SaveTimeDataValue.StringValue;
    if (season.empty() || season == running || !entry.Key.starts_with(Mark(season))) continue;
    if (!IsSettled(season)) return season;
  }
  return {};
}

bool SeasonBoard::IsSettled(const std::string& season) const {
  return CountTimeSystem::GetBool(Mark(season), TimeType::永久);
}

void SeasonBoard::Settle(const std::string& season) const {
  CountTimeSystem::SetValue(Mark(season), TimeType::永久, {}, true);
}
