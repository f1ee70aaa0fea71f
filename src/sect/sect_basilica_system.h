// The sect hall: who holds which post, what is being researched, and the bonuses that come of both. It lasts as long as
// the game, and is loaded anew at each entry into "Main".
//
//   int extra = toInt(SectBasilicaSystem::singleton()->OutputExtraCount("灵木"));
//   SectBasilicaSystem::singleton()->SetPost(1, 0, disciple.get());
#pragma once

#include "core/collections/b_dictionary.h"
#include "core/time/countdown.h"
#include "data/saves/es_mono_behaviour.h"
#include "disciples/property.h"
#include "sect/tech_tree.h"

class Character;
class CharacterData;
class SectTechTreeUnit;

ENUM(宗门职位效果类型, 提供宗门所有角色属性, 只给进入特定工作的角色提供临时属性, 宗主)

// A post: its holder lends a part of one of his attributes to everybody, or to those at work in one building.
struct 宗门职位 {
  std::string 职位名称;
  宗门职位效果类型 职位效果类型{};
  std::string 特定工作建筑;
  PropertyType 提供给宗门加成的属性{}, 自己对应的属性{};
  float 根据自己对应的属性提供宗门加成属性的百分比 = 0.1f;
  std::string 职位详情描述;  // with {0} for that fraction
  RECORD(宗门职位, 职位名称, 职位效果类型, 特定工作建筑, 提供给宗门加成的属性, 自己对应的属性,
         根据自己对应的属性提供宗门加成属性的百分比, 职位详情描述)

  std::string OffsetName() const { return "来自" + 职位名称; }
  float OwnValue(const CharacterData& holder) const;  // without what this post gives him
  float Bonus(const CharacterData& holder) const {
    return 根据自己对应的属性提供宗门加成属性的百分比 * OwnValue(holder);
  }
};

class SectBasilicaSingletonSO : public Asset {
  CLASS(SectBasilicaSingletonSO, Asset)
 public:
  std::vector<std::string> 宗门职位级别名;
  std::vector<std::vector<宗门职位>> 宗门职位表;
  TechTree* 宗门建设科技树 = nullptr;
  TechTree* 弟子培养科技树 = nullptr;
  std::vector<TechNodeNeedResourcesData> needs;

  const 宗门职位* FindPost(IntVector2 seat) const;  // none outside the table
  TechTree& Tree(科技树类型 type) const { return type == 科技树类型::宗门建设 ? *宗门建设科技树 : *弟子培养科技树; }
  const TechNodeNeedResourcesData& GetNeedResourcesData(int level) const;  // past the end: the last row
  float GetNeedTime(std::string_view nodeName, int level) const;
};

struct SectPost {
  int64_t onlyID = -1;  // -1: vacant
  RECORD(SectPost, onlyID)

  static constexpr int unlistedFields = 1;
  std::string postName;  // of seats written in this run only: ask the table
};

class SectBasilicaESData : public ESSaveComponent {
  CLASS(SectBasilicaESData, ESSaveComponent)
 public:
  using Nodes = BDictionary<std::string, std::shared_ptr<TechNodeData>>;

  BDictionary<IntVector2, SectPost> posts;  // by row and place in it
  Nodes buildTech, bodyTech;
  std::string currentTechNodeName;  // under research, or finished and not yet granted; empty when idle
  科技树类型 currentTechType{};

  Nodes& NodesOf(科技树类型 type) { return type == 科技树类型::弟子培养 ? bodyTech : buildTech; }
  std::shared_ptr<TechNodeData> GetCurrentTechNode();
  int GetTechNodeLevel(std::string_view techNodeName) const;
};

class SectBasilicaSystem : public ESMonoBehaviour<SectBasilicaESData> {
  CLASS(SectBasilicaSystem, ESMonoBehaviour<SectBasilicaESData>)
  SINGLETON(SectBasilicaSystem)
 public:
  const SectBasilicaSingletonSO* SectBasilicaSo = nullptr;
  SectBasilicaESData& esData() const;  // an empty one until "Main" was entered

  // Posts
  void SetPost(int row, int index, const CharacterData* holder);  // none empties the seat
  void RemovePost(int row, int index);                            // its bonus only
  void RefreshPost(const CharacterData& holder);
  SectPost GetPost(int row, int index);
  bool GetPost(const CharacterData& holder, std::string& postName) const;  // "无" without one
  bool GetPost(const CharacterData& holder, const 宗门职位*& post) const;
  bool HasPost(int64_t onlyID) const { return PostOf(onlyID); }

  // Research. The records of nodes stay the same objects for the whole game.
  std::shared_ptr<TechNodeData> GetTechNodeNodeData(科技树类型 type, std::string_view nodeName);
  Ref<BaseTechNode> GetBaseTechNode(std::string_view nodeName);
  void BuildingTechNode(TechNodeData& node, float time);  // testing and paying are up to the caller
  bool CurrentBuildingTechTimeRight(float seconds);       // true when that finished it
  void CompleteCurrentBuildingTech();                     // grants a finished level; nothing before that
  void AddTechNode(const TechNodeData& node);
  void LevelUpTechNode(const TechNodeData& node);

  // Raised just before the mission bus hears of it.
  static inline Event<void(const TechNodeData& node, 科技树类型 type)> mOnTechComplete;
  // The cells of the two tree pages, entered by the window.
  std::map<科技树类型, std::vector<Ref<SectTechTreeUnit>>> unitDic;

  // What research has brought: fractions, but for the two stack sizes.
  MultiFloat 研究加速, 交易阁订单灵石奖励, 委托时间缩短, 藏宝阁生产品堆叠数量增加, 藏宝阁加工品堆叠数量增加;
  float OutputExtraCount(std::string_view itemName) const;  // more of that item in each harvest
  MultiFloat::Handler GetNewHandlerOutputExtraCount(const std::string& itemName);
  void RemoveOutputExtraCount(std::string_view itemName, const MultiFloat::Handler& handler);

  std::string TypeStr() const override { return "SectBasilicaSystem"; }
  std::string OnlyIDStr() const override { return "SectBasilica"; }
  void onWake() override;
  void onFrame() override;

 protected:
  bool Load(SectBasilicaESData& record) override;
  void Store(SectBasilicaESData&) override {}  // it is always as the record says
  std::shared_ptr<SectBasilicaESData> FirstCreate() override { return std::make_shared<SectBasilicaESData>(); }
  bool ApplyOfflineEarnings(double offlineSeconds) override;

 private:
  void OnSceneLoaded(const std::string& scene);
  void MakeEffects();
  void LoadTechNodes(科技树类型 type);

  std::optional<IntVector2> SeatOf(int64_t onlyID) const;
  const 宗门职位* PostOf(int64_t onlyID) const;
  std::string PostNameOf(int64_t onlyID);
  struct HeldPost {
    IntVector2 seat;
    const 宗门职位& post;
    std::shared_ptr<CharacterData> holder;
  };
  std::vector<HeldPost> HeldPosts() const;  // without holders who have left
  void GiveBonuses(CharacterData& member);
  void CharacterSetData(int camp, Character* character);
  void RefreshAllPosts();
  void CheckPosts();

  TextMap<MultiFloat> buildOutputExtraCountList;
  BDictionary<IntVector2, float> 宗门属性缓存;  // each holder's attribute when his bonus was last given
  Countdown cd{300};
  double timeCarry_ = 0;  // what of a frame is too small for a float that counts hours
  mutable SectBasilicaESData unloaded_;
};
