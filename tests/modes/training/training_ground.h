// A grown sect whose first five disciples are a team, and the way into the scene of the training.
#pragma once

#include "devtools/testing/played_sect.h"
#include "engine/world/scenes.h"
#include "modes/training/training_map_manager.h"

struct TrainingGround : PlayedSect {
  Team team;

  explicit TrainingGround(int disciples = 5, bool traits = false)
      : PlayedSect({.disciples = disciples, .traits = traits}) {
    Enlist(team);
  }

  // Without a boss the stage stays empty.
  void Enter(const std::string& bossName = "", int level = 1) {
    TrainingMapManager::SetBossBattleData(team, bossName, level);
    Scenes::load("Training");
    run(0.6);
  }

  static TrainingMapManager& Manager() { return *TrainingMapManager::singleton(); }
  static BattleMap& Stage() { return *Manager().map; }
};
