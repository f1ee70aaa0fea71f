// A practice ground: real units with round numbers, who stand still until they are told to cast.
#pragma once

#include "battle/battle.h"
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/skills/anim_skill.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "engine/camera/camera.h"
#include "engine/draw/renderer.h"
#include "engine/testing/driver.h"
#include "world/units/body_kinds.h"

// Sets up a battle for one test and hands out units whose losses can be read as plain numbers. The
// constructor loads the tables and builds the stage, Unit puts a body on it, Cast or Hit makes one
// body act on another, and Lost or Hits reads what came of it. Whatever needs time to land does so
// only while the test runs `game`. Units belong to the Range that made them and must not be used
// after it is gone.
struct Range {
  static constexpr float health = 10000;
  Driver game;

  explicit Range(const DriverOptions& options = {}) : game(options) {
    // Tables, camera and pools are made by hand only when no scene is named; with one, that is
    // left to the scene.
    if (options.scene.empty()) {
      DataManager::Init();
      runRoutine(nullptr, PrefabManager::Init());
      runRoutine(nullptr, BuffEx::Init());
      Object* stage = Object::create("stage");
      stage->setTag("MainCamera");
      stage->add<Camera>();
      stage->add<GraphicEffectManager>();
      stage->add<SkillReleasePool>();
    }
    game.run(0.5);
    // Reseeding comes after the start, so each test draws the same random numbers however many the
    // start used up.
    sharedRandom().reseed(1);
  }

  // Attack, spirit and defence are 100; no element, no critical hits.
  Ref<Body> Unit(int camp, Vec3 place, std::string_view skill = {}, std::string_view kind = "manBody") {
    const Ref<Body> prefab = Resources::loadTemplate<Body>(format("Prefabs/Body/{0}", kind));
    auto record = BodyManager::CreateBodyCharacterData();
    record->ClearTalentAndPersonalityOffset();
    record->talents.clear(), record->personalities.clear(), record->skillNames.Clear();
    if (prefab->get<SpecialHuman>()) record->skinData = prefab->get<Character>()->data->skinData;
    if (prefab->get<Animal>()) record->skinData = {.bodyType = BodyType::Animal};
    record->camp = camp;
    record->灵根 = 灵根Type::无;
    using enum PropertyType;
    for (auto [type, value] : {std::pair{最大生命, health}, {攻击, 100.f}, {神识, 100.f}, {防御, 100.f}, {会心, 0.f}})
      record->propertiesDict[type] = Property(type, value);
    if (!skill.empty()) record->ReplaceSkillData(0, Book(skill));

    Body* body = clone(*prefab);
    body->NeverSave();
    body->SetData(record);
    body->onStartSetFace = camp == 0 ? Vec3{1, 1} : Vec3{-1, -1};
    body->object().setPosition(place);
    // A unit lower on the field gets a higher order: y = -2 gives 20, y = 2 gives -20.
    body->sortingGroup()->order = toInt(place.y * -10);
    body->battle()->SetActive(true);
    game.frame();
    return body;
  }

  static void Cast(Body* caster, const Bodies& targets) {
    caster->SkillUp(0);
    // With its cooldown put below zero, the skill can be cast again at once.
    caster->MainSkill()->cd.SetTimeLeft(-1);
    caster->SkillHold(0, targets);
  }
  static void Hit(Body* from, Body* target, float damage) {
    SkillReleasePool::SimpleTargetAttack(from, from->MainSkill(), target, damage, DamageType::物理, 0, {});
  }
  // What the target is dealt from now on, hit by hit.
  std::shared_ptr<std::vector<float>> Hits(Body* target) {
    auto hits = std::make_shared<std::vector<float>>();
    target->character()->mOnGetDamage.add(target,
                                          [hits](AttackDamageMessage& hit, Body*) { hits->push_back(hit.damage); });
    return hits;
  }
  // Counts from 10000, not from the unit's own maximum, so a unit at 16000 has lost -6000.
  static float Lost(const Body* body) { return health - body->CurrentHealth(); }
};
