// How far the player has come through the opening: one saved number, by which features unlock.
//
//   if (!GameProcessData::IsProcessComplete(GameProcessFlag::收集木头)) return TellPlayer("暂未开放");
#pragma once

#include "core/game.h"

struct SaveJsonData;

// Stored by number, and run in this order.
ENUM(GameProcessFlag, None = -1, 未开始, 初次登录, 捏脸, 开篇动画, 教程对话1, 教程等待玩家抽取鸽笼弟子, 教程对话2,
     教弟子收拾枯树, 监听领取收拾枯树任务, 教弟子清理碎石, 监听领取清理碎石任务, 通知修复宗门守护石,
     给与补天石来加速修复宗门守护石, 宗门改名, 开放招募功能并且引导招募, 建造灵树, 收集木头, 建造锻石场, 收集锻石,
     修复宗门大殿, 解锁宗门管理, 修复藏宝阁, 建造居所, 查看弟子心情值, 建造农田, 收集水稻, 建造伙房, 清理地块,
     监听清理地块是否全部完成, 建造哨阁, 监听建造修炼台任务, 监听修炼2个炼气满级弟子, 监听宗门守护石升级,
     接建造藏经阁任务, 监听藏经阁建设完毕教抽取功法, 新手引导全部结束)

class GameProcessData {
 public:
  static GameProcessFlag GetProcessFlag();
  // Stored as it is: a lower flag replaces a higher one.
  static void SetProcessComplete(GameProcessFlag processFlag);

  static bool IsProcessComplete(GameProcessFlag flag) { return GetProcessFlag() >= flag; }
  static bool IsProcessComplete(GameProcessFlag processFlag, GameProcessFlag flag) { return processFlag >= flag; }
  static bool IsWillStartProcess(GameProcessFlag processFlag, GameProcessFlag flag) {
    return static_cast<int>(processFlag) + 1 == static_cast<int>(flag);
  }

  static SaveJsonData& JsonData();
  static void Save();
};
