/*
 * Turns what a leaderboard entry brings into values of limited size and range, without keeping any
 * state.
 */
#include "services/score_reader.h"

const std::string* ScoreReader::Property(const ScoreProperties& properties, std::string_view key) {
  constexpr size_t longest = 8192;
  // The first property of that name decides, even when it is too long and a later one would fit.
  for (const auto& [name, value] : properties)
    if (name == key) return value.size() <= longest ? &value : nullptr;
  return nullptr;
}

std::string ScoreReader::Name(std::string_view text) {
  const std::string sound = cleanUtf8(text.substr(0, 16 * longestName));
  std::string name;
  for (size_t at = 0, count = 0; at < sound.size() && count < longestName;) {
    const char32_t character = nextCharacter(sound, at);
    // Control characters, line separators and direction marks are skipped without counting towards
    // the twelve.
    const bool steers =
        character < ' ' || (character >= 0x7F && character < 0xA0) || (character >= 0x2028 && character <= 0x202E);
    if (steers) continue;
    appendCharacter(name, character);
    ++count;
  }
  return name;
}

int ScoreReader::Rank(const ScoreEntry& entry) { return toInt(static_cast<double>(entry.rank)); }

int64_t ScoreReader::Score(const ScoreEntry& entry) {
  // NaN fails the comparison and gives 0; the cap keeps the cast within range.
  return entry.score > 0 ? static_cast<int64_t>(std::min(entry.score, 1e15)) : 0;
}
