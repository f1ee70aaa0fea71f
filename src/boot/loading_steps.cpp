// What the launcher loads at the start. It stands up here because it knows the templates of every floor.
#include "data/prefab_manager.h"
#include "scenes/launcher.h"
#include "world/units/body_animator.h"

Routine Launcher::LoadAllPrefab() {
  logDebug("<color=yellow>Launcher</color> 加载预制体");
  loadingWhat = "加载预制体...";
  co_yield 0;
  runRoutine(nullptr, PrefabManager::Init());
  struct Step {
    double progress;
    const char* next;
  };
  for (Step step : {Step{0.3, "加载特效..."}, Step{0.5, "加载技能..."}, Step{0.7, "加载状态..."}, Step{1, ""}}) {
    loadingWhat = step.next;
    co_yield step.progress;
  }
  BodyAnimator::LoadSkinPrefab();
  loadAllPrefabEnd = true;
}
