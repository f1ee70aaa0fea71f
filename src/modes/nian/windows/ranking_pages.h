// The year beast's two pages that read its leaderboard: the best fifty, and the tiers with the score that each takes.
// The tier that is marked as the player's is paid by letter when the season ends.
#pragma once

#include <span>

#include "core/kro_behaviour.h"
#include "core/self_growth_prefab.h"
#include "core/time/countdown.h"
#include "modes/nian/nian_shou_so.h"
#include "services/online_service.h"
#include "ui/kit/online_list.h"

struct UpdateScoreData;

class NianShouPaiHangBangUnit : public Component {
  CLASS(NianShouPaiHangBangUnit, Component)
 public:
  Ref<Text> 排名, 名字, 最高分数;
  Ref<Figure> skeleton;

  void SetData(int64_t rank, int64_t score, const ScoreProperties& datas);
  void SetData(const ScoreEntry& entry);
  void ShowNobody();
};

// What both pages have: the podium and the player's own line.
class NianShouBoardPage : public Component {
  CLASS(NianShouBoardPage, Component)
 public:
  Ref<NianShouPaiHangBangUnit> selfUnit;
  std::vector<Ref<NianShouPaiHangBangUnit>> 前三名;

  void UpdateScore(const UpdateScoreData& data);

  void onWake() override;

 protected:
  using Entries = std::span<const ScoreEntry>;

  virtual void ShowSelf();
  Entries ShowPodium(Entries entries);                                          // answers the rest
  void AskTop(Callback<void(Entries)> answered, Callback<void()> failed = {});  // only entries that can be shown

  OnlineList list_;
};

class NianShouPaiHangBangPanel : public NianShouBoardPage {
  CLASS(NianShouPaiHangBangPanel, NianShouBoardPage)
 public:
  Ref<NianShouPaiHangBangUnit> unitPrefab;
  Ref<Text> hint;
  SelfGrowthPrefab<NianShouPaiHangBangUnit> units;

  void GetData();
  void FlushCD(const UpdateScoreData& data);

  void onWake() override;
  void onEnable() override;

 private:
  Countdown cd{60};
};

class NianShouAwardPanel : public NianShouBoardPage {
  CLASS(NianShouAwardPanel, NianShouBoardPage)
 public:
  struct Tier {
    Ref<SimpleKroBehaviour> row;
    const NianShouAwardData* data;
  };

  const NianShouSO* nianShouSo = nullptr;
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<ScrollView> _scrollRect;
  const Picture *defaultSprite = nullptr, *selectSprite = nullptr;
  std::vector<Tier> tiers;

  void Refresh();
  bool CheckScoreCanUp(double score) const { return score >= nianShouSo->MinScore(); }
  void CheckPlayerAtGears();
  void 设置前三名();

  void onEnable() override;

 private:
  using Answer = Callback<void(const ScoreList&)>;

  void ShowSelf() override;
  void ShowTier(SimpleKroBehaviour& row, const NianShouAwardData& data);
  void AskThreshold(size_t tier);
  void ShowThreshold(size_t tier, int64_t score);
  void GetPlayerCurrent档位(const std::string& 查询档位, uint32_t start, uint32_t count, Answer callback);
  void GetPlayerScoreList(uint32_t start, uint32_t count, Answer callback);
  void On该档位没有数据时(size_t tier);

  SelfGrowthPrefab<SimpleKroBehaviour> _units;
  std::optional<ScoreList> _top100ScoresResponse;
};
