// The saved progress of a counted mission: listening, then complete, then claimed. Made by
// ActionHandler::AddArchiveMissionAction; its owner keeps it, so that windows can still show it once it is complete.
#pragma once

#include "notices/action_handler.h"

class ArchiveMissionAction {
 public:
  MissionAction missionAction;
  int needNum = 0;

  int completeNum() const;  // may pass needNum
  void SetCompleteNum(int num);
  void AtLeast(int num);  // what the sect has achieved without an event
  bool isComplete() const { return completeNum() >= needNum; }
  bool isGetAward() const;
  void SetGetAward();  // for good

  // The dot of a row that was never tapped.
  static bool GetMissionActionIsFirst(std::string_view key);
  static void UpdateFirstOpenBd(const std::string& key, bool value);

  static int GetCompleteNum(std::string_view missionName);
  static void SetCompleteNum(const std::string& missionName, int num);

 private:
  friend class ActionHandler;
  void Reach(int num);

  Callback<void(bool)> onProgress_;
  mutable int completeNum_ = -1, getAward_ = -1;  // -1: not read yet
};
