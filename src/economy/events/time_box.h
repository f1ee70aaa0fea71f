// The treasure box that appears in the dangerous land some hours after the last one was opened, and keeps its place until then.
#pragma once

#include "core/game.h"
#include "ui/hud/map_interaction.h"

class TimeBoxSingletonSO;

struct TimeBoxData {
  Vec3 position;
  int state = 0;
};

class TimeBox : public Component, public OtherInteraction {
  CLASS(TimeBox, Component)
 public:
  const TimeBoxSingletonSO* _timeBoxSingletonSo = nullptr;
  Ref<SortingGroup> _sortingGroup;
  Ref<Sprite> _spriteRenderer;

  TimeBox* Init(TimeBoxData& timeBoxData);  // a box that has not stood yet draws its place
  bool EnterInteraction() override;
};

class TimeBoxManager : public Component {
  CLASS(TimeBoxManager, Component)
  SINGLETON(TimeBoxManager)
 public:
  static constexpr std::string_view saveKey = "时间宝箱", prefabPath = "Prefabs/Other/时间宝箱";

  std::vector<Ref<TimeBox>> TimeBoxes;  // one at most
  Ref<Object> timeBoxPrefab;
  const TimeBoxSingletonSO* _timeBoxSingletonSo = nullptr;

  void OnTimeBoxClick(TimeBox* timeBox);

  void onStart() override;
  void onFrame() override;

 private:
  static void InitTimeBox();
  Routine 每过一段时间检测();
  static TimeBoxData CreateTimeBoxData();
  Routine InstanceTimeBox(TimeBoxData timeBoxData);

  RoutineHandle 检测协程;
};
