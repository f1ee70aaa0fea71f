// Which red dots are lit. They form a tree that the badges declare (RedDotUI): a dot with children is lit when one of them is.
//
//   RedDots::SetRedDotStatus(RedDotType::主页面邮件, unread > 0);                       // told at each change
//   static const bool polled = RedDots::Poll(RedDotType::主页签到, CanSignInThisWeek);   // or asked once a second
#pragma once

#include <vector>

#include "core/game.h"

// A child has its parent's number and one more digit.
ENUM(RedDotType, 主页面通行证 = 101, 通行证任务 = 1011, 通行证任务的每日任务 = 10111, 通行证任务的每周任务 = 10112,
     通行证任务的赛季任务 = 10113, 通行证奖励 = 1012, 主页面宗主详情 = 102, 宗门繁荣度 = 1021, Tap签到 = 1022,
     主页面商店 = 103, 商店点券 = 1031, 点券累充 = 10311, 点券十连 = 10312, 商店基金 = 1032, 宗门基金 = 10321,
     弟子基金 = 10322, 商店 = 1033, 礼包商店 = 10331, 资源商店 = 10332, 主页面弟子 = 104, 弟子修行 = 1041,
     弟子突破 = 10411, 关系列表 = 1042, 主页面邮件 = 105, 主页活动 = 106, 主页签到 = 107, 主页迎新 = 108)

class RedDots {
 public:
  // The badge is told the status now and at each setting, as long as its owner lives.
  static void RegisterRedDot(RedDotType id, Callback<void(bool)> uiComponent = {},
                             const std::vector<RedDotType>& childIds = {});

  // A type that no badge has named yet drops its status and reads as not lit; one with children follows them.
  static void SetRedDotStatus(RedDotType id, bool isActive);
  static bool GetRedDotStatus(RedDotType id);
  static void UpdateRedDotDisplay(RedDotType id);

  // Enters the test of a polled dot, for all games to come. RedDotManager says which dots are polled, and when.
  using Test = bool (*)();
  static bool Poll(RedDotType id, Test isLit);
  static void RunPoll(RedDotType id);  // nothing without a test
};
