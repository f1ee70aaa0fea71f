// The log on the screen, from the moment the developers' tools appear.
#pragma once

#include <atomic>
#include <mutex>
#include <string>
#include <vector>

#include "core/self_growth_prefab.h"

class DynamicConsole : public Component {
  CLASS(DynamicConsole, Component)
 public:
  std::vector<std::string> logMessages, errorMessages, warningMessages;
  std::string selectedCategory = "All";
  bool isConsoleVisible = false;
  Color logStyle, warningStyle, errorStyle;
  int maxVisibleLines = 30;

  Ref<Object> page;
  Ref<Text> linePrefab;

  void HandleLog(const std::string& logString, const std::string& stackTrace, LogKind type);  // from any thread
  void DisplayLogs(const std::string& category);  // "All", "Log", "Warning" or "Error": kind by kind, the last ones

  void ToggleConsole();
  void SelectCategory(std::string category);

  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  struct Line {
    std::string text;
    Color style;
  };
  std::vector<Line> Latest(const std::string& category);

  SelfGrowthPrefab<Text> lines_;
  std::mutex lists_;
  std::atomic<bool> stale_ = true;
  int listener_ = 0;
};
