// A grown sect whose first five disciples are a team, and the way into the scene of the training.
#pragma once

#include <gtest/gtest.h>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager_es.h"
#include "engine/world/scenes.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/training_map_manager.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"

struct TrainingGround : GrownSect {
  Team team;
  std::string toast;  // the last one

  explicit TrainingGround(int disciples = 5, bool traits = false)
      : GrownSect({.disciples = disciples, .traits = traits}) {
    for (const auto& record : BodyManagerES::singleton()->AllCharacterData(false))
      if (team.bodysOnlyID.size() < Team::maxMembers) team.bodysOnlyID.push_back(record->OnlyID);
    playerMessages().add(BodyManagerES::singleton(), [this](const std::string& text, float, bool) { toast = text; });
  }

  // Without a boss the stage stays empty.
  void Enter(const std::string& bossName = "", int level = 1) {
    TrainingMapManager::SetBossBattleData(team, bossName, level);
    Scenes::load("Training");
    run(0.6);
  }
  template <class Window>
  bool Await(double seconds = 10) {
    return until([] { return Window::singleton() && Window::singleton()->isOpen; }, seconds);
  }

  static TrainingMapManager& Manager() { return *TrainingMapManager::singleton(); }
  static BattleMap& Stage() { return *Manager().map; }
  static void Slay(Body* body) { body->character()->GetTrueDamage(nullptr, BuffID::none, 1e12f, 真实伤害类型::特殊); }
  static void Teach(CharacterData& record, int slot, const std::string& skill) {
    record.ReplaceSkillData(slot, std::make_shared<SkillData>(SkillData{.skillName = skill}));
  }
};
