// The year beast's two pages that read its leaderboard: the best fifty, and the tiers with the score that each takes.
// The tiers' rewards are only shown.
#pragma once

#include <span>

#include "core/kro_behaviour.h"
#include "core/self_growth_prefab.h"
#include "core/time/countdown.h"
#include "data/items/item_so.h"
#include "services/online_service.h"
#include "ui/kit/online_list.h"

struct UpdateScoreData;

struct NianShouAwardData {
  bool 是否是百分比奖励 = false;  // for the best so many of a hundred; else from a score on
  int 百分比 = 0, 分数 = 0;
  std::vector<ItemWithCount> awards;
  RECORD(NianShouAwardData, 是否是百分比奖励, 百分比, 分数, awards)
};

class NianShouSO : public Asset {
  CLASS(NianShouSO, Asset)
 public:
  std::vector<NianShouAwardData> 年兽活动百分比奖励数据;  // the best tier first
};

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

  void onWake() override;

 protected:
  using Entries = std::span<const ScoreEntry>;

  void ShowSelf();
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
    int64_t threshold;
  };

  const NianShouSO* nianShouSo = nullptr;
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<ScrollView> _scrollRect;
  const Picture *defaultSprite = nullptr, *selectSprite = nullptr;
  std::vector<Tier> tiers;
  bool 已经达到挡位 = false;

  void Refresh();
  bool CheckScoreCanUp(double score) const { return score >= MinScore(); }
  void CheckPlayerAtGears();
  void 设置前三名();

  void onEnable() override;

 private:
  using Answer = Callback<void(const ScoreList&)>;

  int MinScore() const;  // no percentage tier goes below the highest score tier
  void ShowTier(SimpleKroBehaviour& row, const NianShouAwardData& data);
  void AskThreshold(size_t tier);
  void SetThreshold(size_t tier, int64_t score);
  void GetPlayerCurrent档位(const std::string& 查询档位, uint32_t start, uint32_t count, Answer callback);
  void GetPlayerScoreList(uint32_t start, uint32_t count, Answer callback);
  void On该档位没有数据时(size_t tier);

  SelfGrowthPrefab<SimpleKroBehaviour> _units;
  std::optional<ScoreList> _top100ScoresResponse;
};
