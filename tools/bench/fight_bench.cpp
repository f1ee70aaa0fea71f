// Five against five on the stage of the training, each with an ultimate and a passive skill (takes.h).
#include "battle/character.h"
#include "battle/fight/battle_map.h"
#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager.h"
#include "engine/base/random.h"
#include "engine/world/scenes.h"
#include "modes/training/training_map_manager.h"
#include "takes.h"
#include "world/units/body.h"

// Puts two random teams of five into the training arena and records the cost of 3600 frames of
// their fight. EndlessBout borrows the map, spawn points and camera points of the arena that the
// loaded scene holds, brings in both sides and begins the bout. tenFighters builds the game, the
// scene and the teams anew inside the measured lambda, so the teams depend on the seed alone. The
// scene has to be loaded before the bout, since the arena it is modelled on comes from there.
class EndlessBout : public Arena {
  CLASS(EndlessBout, Arena)
 public:
  void Fight(const Arena& model, const CharacterRecords& left, const CharacterRecords& right) {
    map = model.map;
    leftBodySpawnPoints = model.leftBodySpawnPoints, rightBodySpawnPoints = model.rightBodySpawnPoints;
    cameraStartPoint = model.cameraStartPoint, cameraEndPoint = model.cameraEndPoint;
    map->enemyRelaxTime = map->enemyMass = 0;
    rules = {.intro = 0, .timeLimit = 120};
    AddEnemies(right);
    AddPlayers(left);
    Begin();
    // Runs last, because it reaches only the bodies that the map lists by then.
    for (const Bodies& side : {map->playerBody, map->enemyBody})
      for (const auto& body : side) body->character()->lockHealth = true;
  }

 private:
  // Both overrides are empty, so an end of the bout settles nothing and shows no result over the
  // fight.
  void Settle(End) override {}
  void ShowResult(End) override {}
};
REFLECT(EndlessBout) {}

namespace {

// Everything is drawn from the one generator in a fixed order: the body, then the skill for slot
// 1, then that for slot 2. One more draw anywhere changes all that follows for the same seed.
CharacterRecords FiveStrangers(Random& random) {
  CharacterRecords five(5);
  for (auto& record : five) {
    record = BodyManager::CreateBodyCharacterData(random, random.next(2) ? BodyType::Man : BodyType::Woman);
    for (int slot = 1; slot <= 2; ++slot) {
      // The tables must hold at least one skill of either type that may be drawn, as the result is
      // used at once.
      const Skill* skill = Fighters::PickSkill(random, [=](const Skill& skill) {
        return skill.能否被抽取 && skill.技能类型 == (slot == 1 ? 技能类型::技能 : 技能类型::被动);
      });
      record->ReplaceSkillData(slot, std::make_shared<SkillData>(SkillData{.skillName = skill->SkillName()}));
    }
  }
  return five;
}

// One minute in which nobody falls.
void tenFighters(benchmark::State& state, uint64_t seed, bool drawn) {
  reportFrames(state, leastOfTakes(state, [=] {
                 GrownSect game({.screen = {540, 1170}});
                 TrainingMapManager::SetBossBattleData({}, "", 1);
                 Scenes::load("Training");
                 game.run(0.6);
                 Random random(seed);
                 // The left side is drawn first and the right side goes on from the same
                 // generator, so the two teams differ.
                 const CharacterRecords left = FiveStrangers(random), right = FiveStrangers(random);
                 Object::create("bout")->add<EndlessBout>()->Fight(*TrainingMapManager::singleton(), left, right);
                 // These thirty frames are thrown away, so that the start of the bout does not
                 // count.
                 for (int i = 0; i < 30; ++i) frameCost(drawn);
                 Take take(3600);
                 for (FrameCost& frame : take) frame = frameCost(drawn);
                 return take;
               }));
}
const Takes first("tenFighters/first", tenFighters, 1, false);
const Takes second("tenFighters/second", tenFighters, 2, false);
const Takes third("tenFighters/third", tenFighters, 3, false);
// The same seed as the first, hence the same teams; only the drawing is added.
const Takes whole("tenFighters/drawn", tenFighters, 1, true);

}  // namespace
