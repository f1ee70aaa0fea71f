/*
 * Splits the name of a tier at the underscore and, given a ladder, finds its end and the tier
 * above it, from which Fill works out the bar.
 */
#include "modes/convention/xian_men_tier.h"

#include "data/tables/prefab_manager.h"

XianMenTier::XianMenTier(std::string_view name, Ladder ladder) {
  const auto parts = split(name, '_');
  divided = parts.size() > 1;
  if (!parts.empty()) base = parts[0];
  // A second part that is no number leaves division empty, while divided stays true.
  if (const auto number = divided ? parseInt(parts[1]) : std::nullopt) division = toText(*number);

  if (ladder.empty()) return;
  if (const auto found = std::ranges::find(ladder, name, &LeaderboardTier::name); found != ladder.end()) {
    index = static_cast<int>(found - ladder.begin());
    to = toInt(found->to);
  }
  // Index 3 gives entry 2; index 0 and a name not found both give entry 0.
  next = ladder[static_cast<size_t>(std::max(index - 1, 0))].name;
}

const Picture* XianMenTier::Icon() const {
  return PrefabManager::spriteDict().values[enumNamed<仙门大会段位>(base) ? std::string_view(base) : best];
}

float XianMenTier::Fill(int score) const {
  // Also keeps the division below from a zero: 150 of 200 fills 0.75.
  if (to <= 0) return index < 0 ? 0 : 1;
  return std::clamp(static_cast<float>(score) / static_cast<float>(to), 0.0f, 1.0f);
}
