// The record of one run through the secret realm: its plan of layers, how far it has come, what it has earned. It is never
// saved.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "battle/fight/team.h"
#include "data/items/item_list.h"

enum class 境界 : int;
enum class 角色品质 : int;

ENUM(MiJinRoomType, 战斗房间, 休息点, 精英战斗, Boss战, 奖励房, 最终Boss战斗)
ENUM(秘境难度, 结丹期, 元婴期, 化神期, 洞虚期, 渡劫期, 天仙, 金仙, 大罗金仙)
// In the order of the rooms that earn them.
ENUM(秘境获取分数类型, 战胜普通战斗房间, 经过休息房间, 战胜精英战斗房间, 战胜首领战斗房间, 经过宝箱房间,
     战胜最终首领战斗房间)
ENUM(选择房间位置, 前方, 左转, 右转)

template <class T>
using ByDifficulty = std::array<T, 8>;

境界 StageOf(秘境难度 difficulty);  // of its enemies, and the highest that may enter

struct RoomLayer {
  std::vector<MiJinRoomType> types;  // by way: one or three
  bool operator==(const RoomLayer&) const = default;
};

struct 秘境获取分数 {
  秘境获取分数类型 type{};
  int count = 0;
};

struct MiJinProcessData {
  static constexpr int 每层房间个数 = 3;
  static 角色品质 战斗房敌人品质(::秘境难度 difficulty);
  static int 分数奖励(秘境获取分数类型 type);  // for one room

  MiJinProcessData(int seed, ::秘境难度 秘境难度, int 进入类型, bool 是否为大秘境, int roomLayer);

  int seed;  // of the plan, and of the first room
  ::秘境难度 秘境难度;
  bool 是否为大秘境;
  int roomLayer;
  Team team;
  ItemList 获得的奖励;  // the player has them already
  std::vector<std::string> effectNames;
  std::vector<RoomLayer> rooms;
  int currentRoom = 0;  // goes up as soon as a room is left
  选择房间位置 select = 选择房间位置::前方;
  int 进入类型;  // 0: paid with 灵石, and its chests hold less
  std::vector<秘境获取分数> 分数;
  std::vector<float> 房间概率{0.4f, 0.2f, 0.2f, 0.1f, 0.1f};  // by MiJinRoomType

  void InitRoom(int maxRoomLayer);
  void 加分(秘境获取分数类型 type, int count);
  void 加分(MiJinRoomType type, int count) { 加分(static_cast<秘境获取分数类型>(type), count); }
  int Points() const;
};
