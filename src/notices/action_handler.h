// The mission bus: systems say that something countable happened, missions and the tutorial listen. It lasts as long as
// the game and keeps no history.
//
//   ActionHandler::TriggerAction(ActionEnum::采集资源, {item->Name, count});
//   ActionHandler::RegisterAction(ActionEnum::采集资源, this, [this](const ActionArgs& args) {
//     if (args.Is(0, "灵木")) GoOn();
//   });
#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "core/game.h"

class ArchiveMissionAction;
struct MissionData;

// What comes with them:
//   建筑完成 建筑升级  building name, level      弟子升级  境界, level        清理建筑  the AbandonedBuilding
//   采集资源           item name, count          科技解锁  node name          击败妖兽  body name
//   功法历练           boss name, level          弟子招募  the list of draws  all others: nothing
ENUM(ActionEnum, 建筑完成 = 1, 弟子升级, 完成订单, 委托, 蓬莱仙舟返航, 清理建筑, 采集资源, 科技解锁, 击败妖兽, 功法历练,
     鸽笼招募, 弟子招募, 建筑升级)

// The arguments of one event. Texts of any kind become std::string, components Ref<Component>.
class ActionArgs {
 public:
  ActionArgs() = default;
  template <class... Values>
  ActionArgs(const Values&... values) {
    (Add(values), ...);
  }

  size_t size() const { return values_.size(); }
  // None where the argument is missing or of another type.
  template <class T>
  const T* Get(size_t index) const {
    return index < values_.size() ? std::any_cast<T>(&values_[index]) : nullptr;
  }
  template <class T>
  Ref<T> GetComponent(size_t index) const {
    const auto* found = Get<Ref<Component>>(index);
    return found ? dynamic_cast<T*>(found->get()) : nullptr;
  }
  bool Is(size_t index, std::string_view text) const {
    const auto* found = Get<std::string>(index);
    return found && *found == text;
  }

 private:
  template <class T>
  void Add(const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>)
      values_.emplace_back(std::string(value));
    else if constexpr (std::is_convertible_v<const T&, Ref<Component>>)
      values_.emplace_back(Ref<Component>(value));
    else
      values_.emplace_back(value);
  }

  std::vector<std::any> values_;
};

// How many points an event is worth to a mission.
using MissionProgress = Callback<int(const ActionArgs&)>;

// A mission that the bus looks after until it is complete.
struct MissionAction {
  std::string missionName;
  int level = 0;                             // the sect level whose list it came from
  const MissionData* missionData = nullptr;  // none for a one-shot mission
  ActionEnum actionEnum{};
  EventToken action;
  ArchiveMissionAction* archive = nullptr;  // none for a one-shot mission
};

class ActionHandler {
 public:
  // An event reaches those who listened when it began.
  static void TriggerAction(ActionEnum actionName, const ActionArgs& args = {});

  // Listeners as in Event::add and Event::remove.
  template <class... Handler>
  static auto RegisterAction(ActionEnum actionName, Handler&&... handler) {
    logDebug("*** 任务 ***  添加任务监听： {0}", actionName);
    return Listeners(actionName).add(std::forward<Handler>(handler)...);
  }
  template <class... Handler>
  static void UnRegisterAction(ActionEnum actionName, Handler&&... handler) {
    Listeners(actionName).remove(std::forward<Handler>(handler)...);
  }

  // Not saved: it ends with the first event that passes the test.
  static void AddMission(const std::string& missionName, int level, ActionEnum actionEnum,
                         Callback<bool(const ActionArgs&)> func, Callback<void()> onComplete);

  // Counted and saved. A second later the count is raised to `firstCheck`, what the sect had achieved before. The callback
  // hears of all progress, with true for the last. A name that is under way gives that mission back; only a callback whose
  // owner is gone is replaced.
  static std::shared_ptr<ArchiveMissionAction> AddArchiveMissionAction(const MissionData* missionData,
                                                                       const std::string& missionName,
                                                                       ActionEnum actionEnum, int level, int needNum,
                                                                       MissionProgress func, int firstCheck,
                                                                       Callback<void(bool)> OnCallback);

  static bool HasMission(std::string_view missionName);

 private:
  static Event<void(const ActionArgs&)>& Listeners(ActionEnum actionName);
};
