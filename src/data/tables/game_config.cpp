/*
 * Finds the tuned numbers through one held pointer, so a getter does not look the asset up again
 * on each call.
 */
#include "data/tables/game_config.h"

#include "core/per_game.h"
#include "engine/assets/resources.h"

REFLECT(GameConfigSO) {
  FIELDS(角色工作时消耗心情的速度, 角色工作时经验获取速度, 角色散步时候恢复心情速度, 角色发呆时恢复心情速度,
         食物增加心情配表, 角色心情低于该值时不再找工作, 角色心情低于该值时立刻停止当前手上的工作,
         角色心情高于该值时不再吃饭, 角色心情低于该值时找饭吃, 宗门守护石对应等级的不同级别委托的权重概率分布,
         randomConfigDict, travelNames, 委托每半小时奖励声望, 委托每半小时奖励修为, 委托每半小时奖励灵石);
}

namespace {

// Every disciple asks in every frame.
struct Held {
  const GameConfigSO* asset = Resources::load<GameConfigSO>("ScriptableObjects/游戏配置");
};
PerGame<Held> held;

}  // namespace

const GameConfigSO& GameConfig::gameConfigSo() {
  // Without the asset the getters return the defaults written in GameConfigSO, such as 0.2f for
  // 角色心情低于该值时找饭吃. The food dictionary is then empty, so each food gives 0.
  static const GameConfigSO none;
  return held->asset ? *held->asset : none;
}

int GameConfig::FoodAddMoodDict(std::string_view foodName) {
  if (const int* mood = gameConfigSo().食物增加心情配表.Find(foodName)) return *mood;
  logError("没有配置食物回复心情值 {0}, 请在策划/游戏配置中添加", foodName);
  return 0;
}
