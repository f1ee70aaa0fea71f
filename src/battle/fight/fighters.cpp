/*
 * Prepares records for a fight and makes bodies from them. A record is copied or newly made, then
 * strengthened by Grow or Increase, and only then given to CreateBody, which ties the unit to a
 * parent and a map. The rest serves the modes around that path: a flash for a living unit, an
 * order by reach, and a random choice among the skill templates.
 */
#include "battle/fight/fighters.h"

#include "battle/skill.h"
#include "core/other_tool.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"
#include "world/units/move_agent.h"

std::shared_ptr<CharacterData> Fighters::Copy(const CharacterData& record) {
  auto copy = record.DeepClone();
  copy->skinData = record.skinData;
  // The enchantment lists are carried over slot by slot, so the copy must have the same slots as
  // the record.
  for (auto [slot, book] : copy->skillNames) book->enchantEffectList = record.skillNames[slot]->enchantEffectList;
  return copy;
}

void Fighters::Grow(CharacterData& record, std::span<const PropertyType> attributes) {
  // The factors are read from the record's stage, so the stage must be set before the call. One
  // pair serves all the attributes: the level's part and the realm's part are entered under
  // separate keys.
  const auto growth =
      CharacterData::GrowthAt(record.stage.level, record.stage.stageNum, record.GrowthRatio_level, record.GrowthRatio);
  for (PropertyType type : attributes) {
    record.propertiesDict[type].AddPropertyPrepOffset("小阶", {.w = growth.level});
    record.propertiesDict[type].AddPropertyPrepOffset("境界", {.w = growth.stage});
  }
  record.Calculation();
}

void Fighters::Increase(CharacterData& record, std::span<const float> ratios) {
  // Ratios go to the growing attributes by position. Two ratios touch only the first two, and
  // surplus ratios are ignored.
  for (size_t i = 0; i < std::min(ratios.size(), std::size(CharacterData::growing)); ++i)
    record.propertiesDict[CharacterData::growing[i]].AddPropertyPrepOffset("额外增幅", {.y = ratios[i]});
}

Body* Fighters::CreateBody(const std::shared_ptr<CharacterData>& record, Map* map, Object* parent) {
  Body* body = BodyManager::CreateBodyFromData(record, false);
  body->NeverSave();
  body->object().setParent(parent);
  body->moveAgent()->map = map;
  return body;
}

void Fighters::Flare(Body& body, Color color, float seconds, bool swells) {
  SkeletonAnimator& side = *body.animator()->GetCurrentSkeletonAnimator();
  const FigureEntry* playing = side.skeletonAnim()->current();
  // With nothing playing, or an animation without a name, the copy shows the idle animation from
  // its start.
  const bool moves = playing && !playing->name().empty();
  body.run(side.StartEffect({.color = color,
                             .duration = seconds,
                             .animName = moves ? playing->name() : body.animator()->IdleAnimStr(),
                             .trackTime = moves ? playing->time() : 0,
                             .worldPosition = side.object().position(),
                             .bodyScaleChange = swells}));
}

void Fighters::SortByReach(CharacterRecords& records) {
  std::ranges::stable_sort(records, {}, [](const std::shared_ptr<CharacterData>& record) {
    const Skill* skill = record->MainSkill();
    // A unit without a main skill counts as having a reach of 2, so it stands between reaches of 1
    // and 3.
    return skill ? skill->aiArgs.attackDist : 2;
  });
}

const Skill* Fighters::PickSkill(Random& random, const std::function<bool(const Skill&)>& filter) {
  // Candidates keep the order of the template list, so the outcome of a draw depends on that order
  // too.
  std::vector<const Skill*> passing;
  for (const Skill* skill : PrefabManager::skills)
    if (filter(*skill)) passing.push_back(skill);
  return OtherTool::RandomPick(passing, random);
}

const Skill* Fighters::PickSkill(Random& random, int quality) {
  return PickSkill(random,
                   [=](const Skill& skill) { return skill.能否被抽取 && skill.icon && skill.quality == quality; });
}
