// The badge that shows a red dot (Base/部件/RedDotUI), and the manager that polls the dots which nobody pushes. Their states
// are in notices/red_dots.h.
#pragma once

#include "notices/red_dots.h"

class CharacterData;
struct Relation;

class RedDotUI : public Component {
  CLASS(RedDotUI, Component)
 public:
  RedDotType redDotID{};
  Ref<Image> redDotIcon;
  std::vector<RedDotType> childRedDotIDs;
  bool shouldShow = false;

  void UpdateRedDotDisplay(bool isActive);
  void onStart() override;
};

class RedDotManager : public Component {
  CLASS(RedDotManager, Component)
  SINGLETON(RedDotManager)
 public:
  int 检查间隔 = 1;  // seconds of game time

  // Has a friend at full favour whom the player has not looked at yet.
  static bool CheckRelationMax(const CharacterData& disciple);
  static bool CheckRelationMax(const Relation& relation);
  // Could break through to the next realm right now.
  static bool CheckCanAddStage(const CharacterData& disciple);

  void onFrame() override;

 private:
  float currentTime = 0;
  unsigned dueGroups_ = 0;  // bit n: group n has its turn in this frame
};
