#include "buildings/halls/sect_guardian_stone.h"

#include "buildings/build_es_manager.h"
#include "buildings/land/game_block.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/particles/particles.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"

REFLECT(SectGuardianStone) { AUTHORED(singletonSO, risingLights); }

bool SectGuardianStone::IsReadyToRise() const {
  const KingdomManager& sect = *KingdomManager::singleton();
  const auto isDone = [&](const auto& mission) {
    return mission->missionAction.level != sect.kingdomMgrData.kingdomLevel || mission->isComplete();
  };
  // Sooner it would eat the tutorial's 灵石, and the next level's missions would push the tutorial's off the strip.
  return GameProcessData::IsProcessComplete(GameProcessFlag::监听修炼2个炼气满级弟子) && sect.isLoaded() &&
         std::ranges::all_of(sect.archiveMissionActions.ValueList(), isDone);
}

void SectGuardianStone::BuildComplete(int level) {
  Building::BuildComplete(level);
  if (level > 1) KingdomManager::singleton()->添加宗门繁荣度(300000, false);
  KingdomManager::singleton()->BuildComplete(level);
  // The tutorial hands out those of the first level one by one.
  if (level > 1 || GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束))
    BuildESManager::singleton()->AddBuildingsOfLevel(level);
  BuildESManager::singleton()->Save();
  GameBlockManager::singleton()->NextProgress(level);
  mOnSectLevel(level);
  for (Particles* light : risingLights) light->play();
}

// A rough stone, a tablet, a crystal in a lotus...: a new form every four levels.
void SectGuardianStone::ShowForm(Object& look, int level) const {
  const int form = std::clamp((level + 3) / 4, 1, 5);
  for (Sprite* sprite : look.allBelow<Sprite>(true))
    if (sprite->picture == Resources::load<Picture>("buildings/宗门守护石"))
      sprite->picture = Resources::load<Picture>(format("buildings/宗门守护石_{0}", form));
}

void SectGuardianStone::FirstFrame() {
  ShowForm(object(), level());
  KingdomManager::singleton()->OnLoadEndCallback.add(this, &SectGuardianStone::KingdomManagerLoadEndCall);
  Building::FirstFrame();
}

void SectGuardianStone::onFrame() {
  if (isPlaced() && checkLevelUp.IfCountdownOverThenFlush()) CheckCanLevelUp();
  LevelledBuilding::onFrame();
}
