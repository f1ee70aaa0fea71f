// Calls that come later, and short animations by code.
//
//   UpdateEx::DelayRun(this, 0.5f, [this] { Open(); });         // dropped when this component is destroyed before
//   UpdateEx::NextFrameRun(this, [this] { Layout(); });
//   UpdateEx::Add({.owner = this, .timeLength = 0.5f, .updateAction = [this](float p) { SetAlpha(p); }});
//
// A call ends with the scene in which it was asked for, unless it says DontDestroy.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"

class UpdateEx : public Component {
  CLASS(UpdateEx, Component)
 public:
  enum class UpdateType : uint8_t { Default, Late, Fixed };    // each frame, after the camera moved, each physics step
  enum class TimeType : uint8_t { Default, Unscaled };         // game time, real time
  enum class InstanceType : uint8_t { Default, DontDestroy };  // with the scene, with the game

  using Action = std::function<void()>;

  struct Node {
    Owner owner;               // whom the calls need, or unowned; nothing runs after its end
    float delay = 0;           // before anything happens
    float timeLength = 0;      // from the first call to the last
    float updateInterval = 0;  // at least this long between two progress calls
    Action beforeAction;
    std::function<void(float)> updateAction;  // with the progress, 0 to 1
    Action afterAction;
    UpdateType updateType = UpdateType::Default;
    TimeType timeType = TimeType::Default;
    InstanceType instanceType = InstanceType::Default;
    std::string teamName;  // for RemoveTeamNodes
  };

  // What callers keep to take a node back; harmless after its end.
  struct UpdateNode {
    uint32_t slot = 0, generation = 0;
    bool running() const;
  };

  static UpdateNode Add(Node node);
  static UpdateNode DelayRun(Owner owner, float delay, Action action, UpdateType = UpdateType::Default,
                             TimeType = TimeType::Default, InstanceType = InstanceType::Default);
  static UpdateNode DelayRun(float delay, Callback<void()> action, UpdateType = UpdateType::Default,
                             TimeType = TimeType::Default, InstanceType = InstanceType::Default);
  static UpdateNode DelayRun(Owner owner, float delay, Action action, std::string teamName,
                             UpdateType = UpdateType::Default, TimeType = TimeType::Default,
                             InstanceType = InstanceType::Default);
  static UpdateNode NextFrameRun(Owner owner, Action action, UpdateType = UpdateType::Default,
                                 TimeType = TimeType::Default, InstanceType = InstanceType::Default);
  static UpdateNode NextFrameRun(Callback<void()> action, UpdateType = UpdateType::Default,
                                 TimeType = TimeType::Default, InstanceType = InstanceType::Default);

  static void RemoveNode(UpdateNode node, bool callAfterAction = false, bool callLastUpdateAction = false);
  static void RemoveTeamNodes(std::string_view teamName, bool callAfterAction = false,
                              bool callLastUpdateAction = false);

  // The two schedulers. Each is made when it is first needed, but not while the game ends.
  static Ref<UpdateEx> defaultIns() { return Instance(InstanceType::Default); }
  static Ref<UpdateEx> dontDestroyIns() { return Instance(InstanceType::DontDestroy); }
  static void CreateIns() {
    defaultIns();
    dontDestroyIns();
  }

  void onFrame() override { Pass(UpdateType::Default); }
  void onLate() override { Pass(UpdateType::Late); }
  void onPhysics() override { Pass(UpdateType::Fixed); }
  void onDestroy() override;

 private:
  struct Scheduled;

  struct Pool;
  static Pool& Slots();
  static UpdateEx* Instance(InstanceType type);
  static double Stamp(TimeType type);
  static Scheduled* Find(UpdateNode node);
  static void Cancel(Scheduled& node, bool callAfterAction, bool callLastUpdateAction);
  static void NodeUpdate(Scheduled& node);
  static void Free(uint32_t slot);
  void Pass(UpdateType type);

  std::vector<uint32_t> updateNodeList[3];  // slots, in the order of adding
};
