// The bubbles over buildings that have something to collect. A tap on one harvests them all, and the goods fly to the
// treasure house. It hears BuildingEvents; nobody has to call it.
#pragma once

#include <deque>

#include "core/collections/b_dictionary.h"
#include "core/self_growth_prefab.h"
#include "ui/buildings/building_window.h"

class Building;
class Factory;
class FactoryOutputJob;
class SectBasilica;
struct TechNodeData;

// One piece on its way.
class CompletedUnitMove : public Component {
  CLASS(CompletedUnitMove, Component)
 public:
  float dropDistance = 0.5f, dropDuration = 0.3f, leftOffset = 1, rightOffset = 1;
  float baseSpeed = 5, maxSpeed = 10, maxDistance = 10;

  // It is inactive again when it has arrived.
  void Init(Vec3 target, const Picture* icon, Callback<void()> callback);

 private:
  Routine Move(Vec3 target, Callback<void()> arrived);
};

class CollectHintUnitUI : public Component {
  CLASS(CollectHintUnitUI, Component)
 public:
  Ref<Button> btn;
  Ref<Object> completeItem, skeletonRectTransform, 勾;
  Ref<Building> building;

  void Show(Building& over, int jobId, const Picture* icon, bool isShowGou);
  // Of finished research: one large icon, and a tap of its own.
  void Show(Building& sectBasilica, const Picture* icon, bool isShowGou, float scale, Callback<void()> tapped);
  void Close();
  Routine HarvestAll();
  int IconCount() const { return static_cast<int>(Job_UnitItemDic.size()); }
  void onLate() override;

 private:
  static constexpr int maxCount = 5, maxAttempts = 10;  // it takes an icon while it holds no more than maxCount
  static constexpr float defaultWidth = 70, defaultScale = 0.6f;

  void Init();
  void CreateCompleteItem(int jobId, const Picture* icon);
  Object& AddIcon(int jobId, const Picture* icon);
  Vec2 FreePlace() const;
  void SetUnitRect(int icons);
  void StartFloating();
  void GiveWay();
  void OnTap();

  SelfGrowthPrefab<> completeItems;
  std::vector<std::pair<int, Ref<Object>>> Job_UnitItemDic;
  Ref<Object> itemParent;
  Ref<AlphaGroup> group_;
  float width_ = defaultWidth;
  bool 是宗门大殿的气泡 = false;
};

class CollectHintCanvas : public MapLayer<CollectHintCanvas> {
  CLASS(CollectHintCanvas, BaseCanvas)
 public:
  using Bubbles = BDictionary<int64_t, Ref<CollectHintUnitUI>>;  // by building id

  Ref<CollectHintUnitUI> unitPrefab;
  Ref<CollectHintUnitUI> sectBasilicaUnitUI;

  void Show(Building& building, int jobId, const Picture* icon);
  void SectBasilicaShow(SectBasilica& sectBasilica, const TechNodeData& techNodeData);
  void CloseCollectUnit(const Building& building, bool isRemoveDickey = false);
  void Offline(Factory& selfFactory, FactoryOutputJob& job);
  void OnHintClick(CollectHintUnitUI& unit);

  Vec3 TargetPosition() const { return targetPosition; }
  CompletedUnitMove& GetUnit(Vec3 position);
  const Bubbles& FactoryAndUnitDic() const { return FactoryAndUnit_Dic; }
  void onWake() override;
  void onFrame() override;

 private:
  static constexpr int InitPoolCount = 10;

  CollectHintUnitUI& TakeBubble();
  CompletedUnitMove& MakeFlyer();
  Routine FillPool();
  Routine AllFactory_Click(Ref<CollectHintUnitUI> tapped);

  Bubbles FactoryAndUnit_Dic;
  std::deque<Ref<CompletedUnitMove>> pool;
  Ref<Object> flyers_;
  Vec3 targetPosition;
  int64_t researchToldIn_ = 0;  // the frame
};
