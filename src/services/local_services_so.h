// What the local stand-ins know: leaderboards, rivals, first letters, gift codes ("Services/本地服务").
#pragma once

#include <string>
#include <vector>

#include "core/game.h"
#include "engine/assets/asset.h"
#include "services/online_service.h"

ENUM(ScoreMode, sum, best)  // what a leaderboard makes of several scores

class LocalServicesSO : public Asset {
 public:
  CLASS(LocalServicesSO, Asset)

  struct Tier {
    std::string name;
    double from = 0, to = 0;  // scores; 0: no end
    double percent = 0;       // only for the best so many of a hundred
    RECORD(Tier, name, from, to, percent)
  };
  struct Board {
    std::string slug;
    ScoreMode mode = ScoreMode::best;
    int seasonHours = 0;
    double lowest = 0, highest = 0;  // between these lie the rivals' scores
    double steepness = 2;            // the higher, the more of them stay near the lowest
    std::vector<Tier> tiers;
    RECORD(Board, slug, mode, seasonHours, lowest, highest, steepness, tiers)
  };
  struct Item {
    std::string name;  // as the inventory calls it; the online services' own word for it in letters
    int count = 0;
    RECORD(Item, name, count)
  };
  struct Letter {
    std::string title, text, sender;
    std::vector<Item> items;
    RECORD(Letter, title, text, sender, items)
  };
  struct GiftCode {
    std::string code;
    std::vector<Item> items;
    RECORD(GiftCode, code, items)
  };

  std::vector<Board> boards;
  std::vector<std::string> rivals;  // names of their sects
  std::vector<Letter> letters;
  std::vector<GiftCode> giftCodes;

  static const LocalServicesSO& Get();

  // What a rival would have sent along with his score. Whoever knows disciples enters it.
  static inline ScoreProperties (*dressRival)(const std::string& slug, const std::string& name, uint64_t seed,
                                              int score) = nullptr;
};
