/*
 * Keeps a pool's draw count in the player's preferences under its save key, and measures its end
 * against network time.
 */
#include "economy/draws/draw_pools.h"

#include "battle/skill.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"
#include "disciples/character_data.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure_data.h"

REFLECT(DrawHumanUpPoolSO) { AUTHORED(pools, 抽卡道具, 抽卡道具价格); }
REFLECT(DrawSkillUpPoolSO) { AUTHORED(pools); }
REFLECT(DrawSkinUpPoolSO) { AUTHORED(pools); }

int PityPool::DrawsMade() const { return PlayerData::GetPrefsInt(GetSaveKey()); }
void PityPool::Save(int drawsMade) const { PlayerData::SavePrefsInt(GetSaveKey(), drawsMade); }
// With a guarantee every 80 draws, 79 made leave 1 and 80 made leave 80 again. The test for 0 also
// keeps the modulo from dividing by zero.
int PityPool::GetBaoDiCount() const { return 保底次数 == 0 ? 0 : 保底次数 - DrawsMade() % 保底次数; }

bool PityPool::CheckIsOpen() const { return EndTime.DateTimeValue() > NetworkTime::GetDateTime(); }

std::string PityPool::GetTimeInterval(std::string_view caption) const {
  return TimeUntil(EndTime.DateTimeValue(), caption);
}
