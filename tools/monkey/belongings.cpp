/*
 * Flattens the state of the running game into texts with counts, and compares two such stocks.
 * TakeStock begins with the items, adds what is owed, removes what changes by itself, and then
 * adds people, books, arrangements and buildings. Since a key spells out what it stands for, Holds
 * can compare stocks without knowing the game. The order counts: items are assigned, so debts must
 * be added afterwards, and the removal must follow the debts, which may bring the same items back
 * in.
 */
#include "belongings.h"

#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/ge_long.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/looks/skin_system.h"
#include "disciples/relation_system.h"
#include "disciples/skill_system.h"
#include "economy/pass/pass_system.h"
#include "engine/assets/resources.h"
#include "engine/files/json.h"
#include "modes/campaign/world_system.h"
#include "modes/training/skill_training_quest_system.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "story/missions/mission_system.h"
#include "ui/disciples/looks/new_baby_canvas.h"
#include "ui/framework/is_open.h"
#include "world/units/body.h"

namespace {

// Serves as a key, so a change of stage, looks, talent or book makes a different person of him,
// and the old key is then missing. Two disciples alike in everything share a key with the count 2.
std::string Describe(const CharacterData& person) {
  std::string text = format("{0}, {1}, awakened {2} times, {3}", person.BodyName, person.stage.StageStr(),
                            person.AwakeningLevel, toJson(person.skinData));
  for (const std::string& talent : person.talents) text += " " + talent;
  for (const auto& book : person.skillNames.ValueList())
    if (book) text += " " + toJson(*book);
  return text;
}

// The next start may pay some of it by itself, so items count together with all that the player is owed.
void AddDebts(Belongings& all) {
  const Ref<MissionSystem> missions = MissionSystem::singleton();  // only in the sect
  for (const MissionDataList& level : Resources::load<MissionSystemsingletonSo>("Linked/宗门任务")->任务列表)
    for (const MissionData& mission : level.任务列表) {
      const std::string key = MissionSystem::KeyOf(mission);
      ArchiveMissionAction progress;
      // The record finds its progress by the mission's name alone, so this also works in scenes
      // without a MissionSystem.
      progress.missionAction.missionName = key;
      const bool paid = progress.isGetAward();
      // A paid mission stands at its full number, so being paid does not look like a step back: 3
      // of 5 before, 5 after.
      const int done = paid ? mission.需要完成次数 : progress.completeNum();
      if (done > 0) all["progress of " + key] = done;
      // Listed while it is under way and also once it is paid, so the key does not vanish when the
      // mission leaves the archive.
      if (paid || (missions && missions->archiveMissionActions.ContainsKey(key))) all[key] = 1;
      if (paid) continue;
      // An unpaid reward counts as if it were in the bag. With 50 there and 100 owed the sum is
      // 150, and it stays 150 once the reward has moved over.
      for (const ItemWithCount& reward : mission.奖励) all[reward.item->Name] += reward.count;
    }

  ShengWang& reputation = KingdomManager::singleton()->kingdomMgrData.声望;
  // Counts one pack for each level reached whose award has not been taken, under the item's own
  // name, so it adds to those in the bag.
  for (int level = 1; level <= reputation.level; ++level)
    if (!reputation.GetShengWangAward(level)) ++all["随机材料包裹"];
  const auto fight = PlayerData::ES3Load("FightDebt", ItemWithCountES3Data{});
  all[fight.itemName] += fight.count;
}

void AddBuildings(Belongings& all) {
  const BuildESManagerSaveData& layout = BuildESManager::singleton()->saveData;
  // The key is the cell, not the kind of building; what matters here is that something still
  // stands there.
  for (IntVec2 cell : layout.buildings.KeyList()) ++all[format("a building at {0}, {1}", cell.x, cell.y)];
  for (const auto& [name, stored] : layout.unbuiltBuilding) all["stored " + name] = stored.Count();
  // The cast gives null for buildings that are no Factory, and those are passed over. Equal jobs
  // in buildings of the same name add up under one key.
  for (Building* building : BuildManager::singleton()->All())
    if (const auto* workshop = dynamic_cast<Factory*>(building); workshop && workshop->esdata)
      for (const auto& job : workshop->esdata->jobs) ++all[building->buildName() + " at work on " + job->outputSOName];
}

// What he has arranged, and how far he has come.
void AddStanding(Belongings& all) {
  // One sum over difficulties, worlds and levels: Holds notices a lower total, not which level
  // lost its stars.
  for (const auto& difficulty : Campaign().esData.starCollectBD.ValueList())
    for (const auto& world : difficulty.worldStarCountBD.ValueList())
      for (int stars : world.levelStartCountBD.ValueList()) all["stars"] += stars;
  // The whole record is the key, so the pass must come back exactly as it was, not merely as far
  // along.
  ++all["the pass: " + toJson(TongXingZhengSystem::GetTongXingZhengSaveData())];
  for (const auto& costume : SkinSystem::singleton()->AllSkin()) ++all[toJson(*costume)];
  for (const BattleTeamData* teams :
       {&Campaign().esData.teamData, &SkillTrainingQuestSystem::singleton()->esData.teamData})
    for (const Team& team : teams->teams)
      for (const auto& member : team.Members()) ++all[format("{0} in {1}", member->BodyName, team.Name)];
  // An onlyID of -1 marks a vacant post, which is nothing to lose.
  for (const SectPost& post : SectBasilicaSystem::singleton()->esData().posts.ValueList())
    if (post.onlyID != -1) ++all[format("the post of {0}", post.onlyID)];
  // The key names one side of the bond; the other side is counted when the loop comes to that
  // disciple.
  for (const auto& disciple : BodyManagerES::singleton()->AllCharacterData(true))
    for (RelationType bond : {RelationType::兄弟, RelationType::姐妹, RelationType::伴侣})
      if (RelationSystem::singleton()->HasRelationType(disciple->OnlyID, bond))
        ++all[format("{0} of {1}", bond, disciple->BodyName)];
}

}  // namespace

Belongings TakeStock() {
  Belongings all;
  for (const auto& [item, count] : PlayerItemData::GetData()) all[item] = count;
  AddDebts(all);
  // These go up and down by themselves, so a lower number after a restart would say nothing about
  // a loss.
  for (const char* refilled : {"行动力", "挑战令", "比武令"}) all.erase(refilled);
  for (const std::string& eaten : GameConfig::gameConfigSo().食物增加心情配表.KeyList()) all.erase(eaten);

  for (const auto& disciple : BodyManagerES::singleton()->AllCharacterData(true)) ++all[Describe(*disciple)];
  for (const auto& book : SkillSystem::singleton()->Skills()) ++all[toJson(*book)];
  ++all["research of " + SectBasilicaSystem::singleton()->esData().currentTechNodeName];
  if (const Ref<Body> master = KingdomManager::singleton()->kingdomBody)
    ++all["the master as " + Describe(*master->characterData())];
  AddStanding(all);
  // Without a BuildManager in the scene the buildings are left out, so a stock taken there has
  // fewer keys than one taken in the sect.
  if (BuildManager::singleton()) AddBuildings(all);
  if (const auto loft = GeLong::singleton(); loft && loft->isComplete()) ++all["a visitor at the pigeon loft"];
  if (IsOpen<NewBabyCanvas>()) ++all["a newborn without a name"];
  return all;
}

// Asks that each key of part be in all with no smaller count: 7 where 5 are wanted will do, 4 will
// not. Further keys in all do not matter, an empty part is held by any stock, and a missing key
// fails even if its count is 0.
bool Holds(const Belongings& all, const Belongings& part) {
  return std::ranges::all_of(part, [&](const auto& it) {
    const auto found = all.find(it.first);
    return found != all.end() && found->second >= it.second;
  });
}
