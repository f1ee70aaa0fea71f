// What the launcher loads at the start. It stands up here because it knows the templates of every floor.
#include "battle/buff.h"
#include "battle/effects/graphic_effect.h"
#include "battle/releases/skill_release_pool.h"
#include "data/tables/prefab_manager.h"
#include "scenes/launcher.h"
#include "world/units/body_animator.h"

// Yields the share of the way as a number from 0 to 1, which FirstStart turns into its bar. The
// four loaders run as routines of their own, so a yield doesn't mean that the one before it has
// ended. loadingWhat is set ahead of each yield and names what the next step starts.
Routine Launcher::LoadAllPrefab() {
  logDebug("<color=yellow>Launcher</color> 加载预制体");
  loadingWhat = "加载预制体...";
  co_yield 0;
  const RoutineHandle prefabs = runRoutine(nullptr, PrefabManager::Init());
  loadingWhat = "加载特效...";
  co_yield 0.3;
  const RoutineHandle effects = runRoutine(nullptr, GraphicEffectManager::LoadPrefabs());
  loadingWhat = "加载技能...";
  co_yield 0.5;
  const RoutineHandle releases = runRoutine(nullptr, SkillReleasePool::LoadPrefabs());
  loadingWhat = "加载状态...";
  co_yield 0.7;
  const RoutineHandle buffs = runRoutine(nullptr, BuffEx::Init());
  guarded("looks", BodyAnimator::LoadSkinPrefab);
  loadingWhat = "";
  co_yield 1;
  while (prefabs.running() || effects.running() || releases.running() || buffs.running()) co_yield 1;
  // Comes after the loop above, so none of the four is running any more.
  loadAllPrefabEnd = true;
}
