// The numbers of the game that are tuned in "ScriptableObjects/游戏配置".
#pragma once

#include <string>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "core/collections/b_list.h"
#include "data/items/item_so.h"

ENUM(旅行委托级别, 黄级 = 1, 玄级, 地级, 天级)
ENUM(境界, 炼气期 = 1, 筑基期, 结丹期, 元婴期, 化神期, 洞虚期, 渡劫期, 天仙, 金仙, 大罗金仙)

class GameConfigSO : public Asset {
  CLASS(GameConfigSO, Asset)
 public:
  struct AwardItemSO {
    const ItemSO* ItemSo = nullptr;
    IntVec2 randomMinMax;  // both ends included
    RECORD(AwardItemSO, ItemSo, randomMinMax)
  };
  struct TravelLevelRandomData {
    境界 推荐境界最小值{}, 推荐境界最大值{};
    int 大成功所需点数 = 0;
    IntVec2 needMinBody;  // both ends included
    std::vector<AwardItemSO> awardList;
    RECORD(TravelLevelRandomData, 推荐境界最小值, 推荐境界最大值, 大成功所需点数, needMinBody, awardList)
  };

  float 角色工作时消耗心情的速度 = 0.05f;
  float 角色工作时经验获取速度 = 0.1f;
  float 角色散步时候恢复心情速度 = 0.05f;
  float 角色发呆时恢复心情速度 = 0.005f;
  BDictionary<std::string, int> 食物增加心情配表;  // foods are tried in this order
  float 角色心情低于该值时不再找工作 = 0.2f;
  float 角色心情低于该值时立刻停止当前手上的工作 = 0;
  float 角色心情高于该值时不再吃饭 = 0.8f;
  float 角色心情低于该值时找饭吃 = 0.2f;
  BDictionary<int, BList<float>> 宗门守护石对应等级的不同级别委托的权重概率分布;
  BDictionary<旅行委托级别, TravelLevelRandomData> randomConfigDict;
  std::vector<std::string> travelNames;
  int 委托每半小时奖励声望 = 250;
  int 委托每半小时奖励修为 = 100;
  int 委托每半小时奖励灵石 = 1000;
};

class GameConfig {
 public:
  static const GameConfigSO& gameConfigSo();

  static float 角色工作时消耗心情的速度() { return gameConfigSo().角色工作时消耗心情的速度; }
  static float 角色工作时经验获取速度() { return gameConfigSo().角色工作时经验获取速度; }
  static float 角色散步时候恢复心情速度() { return gameConfigSo().角色散步时候恢复心情速度; }
  static float 角色发呆时恢复心情速度() { return gameConfigSo().角色发呆时恢复心情速度; }
  static float 角色心情低于该值时不再找工作() { return gameConfigSo().角色心情低于该值时不再找工作; }
  static float 角色心情低于该值时立刻停止当前手上的工作() {
    return gameConfigSo().角色心情低于该值时立刻停止当前手上的工作;
  }
  static float 角色心情高于该值时不再吃饭() { return gameConfigSo().角色心情高于该值时不再吃饭; }
  static float 角色心情低于该值时找饭吃() { return gameConfigSo().角色心情低于该值时找饭吃; }
  static int FoodAddMoodDict(std::string_view foodName);  // 0 and an error line for what is no food

  static constexpr const char* Version = "1.0.0";
  // World height times this is the drawing order: what stands lower on the screen is in front.
  static constexpr int PrecisionValue = -10;
  static int OrderAt(float worldY) { return toInt(worldY * PrecisionValue); }
};
