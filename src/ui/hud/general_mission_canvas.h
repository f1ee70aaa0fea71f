// A mission with its rewards: to claim when it is done, to go to when it is not. One instance is shared, and the mission
// strip has another of its own.
#pragma once

#include <memory>

#include "core/self_growth_prefab.h"
#include "core/time/update_ex.h"
#include "data/items/item_so.h"
#include "ui/framework/base_canvas.h"

class ArchiveMissionAction;

class GeneralMissionCanvas : public SingleCanvas<GeneralMissionCanvas> {
  CLASS(GeneralMissionCanvas, BaseCanvas)
 public:
  Ref<Button> closeMask, closeBtn, goToTipBtn;
  Ref<Text> 任务名字, 任务描述;
  Ref<Object> 任务描述框, 领取奖励按钮, 完成;
  Ref<SimpleKroBehaviour> 奖励Prefab;

  static Event<void(const std::string& title)>& tempCloseCallback();  // once, at the next claim or 前往
  Callback<void()> closedByHost;  // in place of Close, for one that the canvas manager does not know

  // A mission of the sect's level. `closeCanvas` runs after its 前往.
  void Show(std::string_view name, std::string_view description, std::shared_ptr<ArchiveMissionAction> mission,
            bool finished, Callback<void()> claim, Callback<void()> closeCanvas = nullptr);
  // Any other task.
  void Show(std::string_view name, std::string_view description, const std::vector<ItemWithCount>& awards,
            bool finished, Callback<void()> claim, Callback<void()> goTo = nullptr);
  void 领取奖励按钮响应();
  void 前往提示(bool isClose);
  void TempCloseCallback();

  void onFrame() override;

 private:
  bool MayClose() override { return closedByHost || BaseCanvas::MayClose(); }
  void CloseNow(bool isManagerCommand) override;
  void Stamp();

  SelfGrowthPrefab<SimpleKroBehaviour> awards_;
  Callback<void()> action_, goToTipAction, closeCanvas_;
  UpdateEx::UpdateNode stamp_;
};
