// The fight of the convention, in the scene "仙门大会": the player's line-up against another sect's. Both sides are built from
// snapshots, so no wound reaches the roster, and nobody gains experience. But who win together grow closer.
#pragma once

#include "battle/fight/battle_map.h"
#include "modes/arena.h"
#include "modes/convention/xian_men_net_data.h"

class XianMenMap : public BattleMap {
  CLASS(XianMenMap, BattleMap)
  SINGLETON(XianMenMap)
};

// What a fight does to the player's standing.
struct XianMenResult {
  std::string lastTier;
  int lastScore = 0, newRank = -1, addScore = 0;
  bool uploaded = false;  // else it does nothing yet, and addScore is 0
};

class XianMenDaHuiManager : public Arena {
  CLASS(XianMenDaHuiManager, Arena)
  SINGLETON(XianMenDaHuiManager)
 public:
  using LineUp = XianMenNetDataEx::LineUp;
  static constexpr float 平局时间 = 120;

  struct Gain {
    int 仙门积分 = 0;  // the item
    int 仙门令 = 0;    // points on the leaderboard
    bool operator==(const Gain&) const = default;
  };

  XianMenDaHuiManager();

  std::vector<LeaderboardTier> tiers;  // the highest first; empty until the leaderboard has answered

  static LineUp GetChooseTeam();  // fresh snapshots of the team as it is now
  static XianMenNetPlayerData GetNetPlayerData();
  static ScoreProperties GetMyDict();

  // `above`: by how many tiers the opponent stands higher. No loss goes below a score of 0.
  static Gain ChangeScore(End end, int above, int score);

  void CreateBattle(const LineUp& myTeam, const XianMenNetPlayerData& netPlayerData, int selectIndex);
  void ReStart();       // back to the lobby
  Task<> SendUnsent();  // the results that the board has not confirmed

  void onWake() override;

 private:
  void Settle(End end) override;
  void ShowResult(End end) override;
  Task<> Upload();
  Task<> Send();
  void OnUploaded(const ScoreEntry& answer, int points);

  Team team_;
  XianMenNetPlayerData _netPlayerData;
  int selectIndex = 0;
  Gain gain_;
  bool sending_ = false;
  XianMenResult result_;
};
