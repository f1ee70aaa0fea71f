// Where the game counts what the tasks of the pass ask for, from any scene.
//
//   PassTasks::InvokeTask(TXZTaskType::弟子招募, 10);
#pragma once

#include <string_view>

#include "core/game.h"

ENUM(TXZTaskType, 领取哨阁奖励, 领取生产物品, 参加委托, 完成功法研习, 与弟子互动, 弟子突破, 击败野外妖兽, 参与仙门大会,
     完成交易阁订单, 签到, 弟子招募)

class PassTasks {
 public:
  // `value` narrows the kind down; no task has one so far.
  static void InvokeTask(TXZTaskType type, int count = 1, std::string_view value = {}) {
    logDebug("InvokeTask：{0}", type);
    mOnTask(type, value, count);
  }

  static inline Event<void(TXZTaskType type, std::string_view value, int count)> mOnTask;
};
