// The sect hall as a building: its skins, and the bubbles that tell how the research stands. Posts and research
// themselves: sect/sect_basilica_system.h.
#pragma once

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"

struct TechNodeData;

struct SectSkinData : BuildingSkin {
  Picture *底 = nullptr, *中 = nullptr, *前 = nullptr;
  Picture* 完整图 = nullptr;  // for the window
  RECORD(SectSkinData, name, 底, 中, 前, 完整图)
};

class SectBasilica : public OneOfAKind<SectBasilica, PlainBuilding> {
  CLASS(SectBasilica, PlainBuilding)
 public:
  std::vector<SectSkinData> skinDatas;
  Ref<Sprite> 底, 中, 前;

  int _科技树类型 = -1;  // of the node under research; -1: not looked up yet
  std::shared_ptr<TechNodeData> currentNodeData;

  // Asks for a bare countdown bubble, which the hall then fills, places and destroys.
  static inline Event<Object*(SectBasilica&)> mOnAskTimerHint;
  static inline Event<void(SectBasilica&)> mOnTimerHintClick;
  // In each frame, until the level is granted.
  static inline Event<void(SectBasilica&, const TechNodeData&)> mOnResearchDone;

  bool EnterInteraction() override { return OpenWindow(); }
  void SetSkin(int skin) override;
  void onFrame() override;
  void onLate() override;
  void onDisable() override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  bool ApplyOfflineEarnings(double) override { return true; }

 private:
  void StartTimerHint();
  void StopTimerHint();
  Routine TimerHint(Ref<Object> bubble, std::shared_ptr<TechNodeData> node);

  bool isYanjiuzhong = false;  // the countdown has been started for this node
  Ref<Object> TimerHintUnitUI;
  RoutineHandle TimerHintCoroutine;
};
