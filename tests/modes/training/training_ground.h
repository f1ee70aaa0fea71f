// A grown sect whose first five disciples are a team, and the way into the scene of the training.
#pragma once

#include <gtest/gtest.h>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager_es.h"
#include "engine/world/scenes.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/training_map_manager.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"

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
  static void Teach(CharacterData& record, int slot, const std::string& skill) {
    record.ReplaceSkillData(slot, std::make_shared<SkillData>(SkillData{.skillName = skill}));
  }
};
