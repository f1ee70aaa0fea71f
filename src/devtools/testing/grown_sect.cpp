/*
 * Sets up a grown sect for tests without playing up to it: it loads the main scene past the
 * tutorial, then adds land, halls, a master, buildings, disciples and items as a plan asks. After
 * that a test can build, recruit, or restart the game as after a quit or a crash. Each way into
 * the scene ends in AwaitLoad, which waits for the managers and quiets enemies and random events.
 * Random draws start from fixed seeds to keep runs alike.
 */
#include "devtools/testing/grown_sect.h"

#include "battle/fight/enemy_manager.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/land/game_block.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "economy/events/random_events.h"
#include "engine/world/scenes.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "story/missions/mission_system.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/mission_strip.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

void OpenLand(int level) {
  for (GameBlock* block : GameBlockManager::singleton()->blocks) {
    // Blocks that need a higher stone level stay shut, and those already past noActive keep their
    // state.
    if (block->创建需要宗门守护石等级 > level || block->myData->process != GameBlockProcess::noActive) continue;
    block->myData->process = GameBlockProcess::active;
    block->MarkGround(true);
    for (Object* cloud : block->object().children()) cloud->setActive(false);
  }
  GameBlockManager::singleton()->Save();
}

void CrownMaster() {
  // A fixed seed, so that the master is drawn from the same sequence in each run.
  Random random(0);
  KingdomManager& sect = *KingdomManager::singleton();
  sect.kingdomMgrData.monsterData = BodyManager::CreateBodyCharacterData(random, BodyType::Man);
  sect.创建主角(false);
  MainCanvas::singleton()->ShowMaster();
}

// Without their rewards.
void ClaimMissions() {
  MissionSystem::singleton()->刷新任务监听();
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.Values()) {
    mission->SetCompleteNum(mission->needNum);
    mission->SetGetAward();
  }
  // Raised once, after the whole sweep, so that listeners do not see half of the missions marked.
  MissionSystem::mOnMissionsChange();
  if (const auto strip = MainCanvasMissionUIPanel::singleton()) strip->ForgetFirstCard();
}

// Where one may build, from the middle of the view outwards.
std::vector<Vec3> Places() {
  const auto& grid = MainMap::singleton()->pathMap();
  std::vector<Vec3> places;
  // Steps of two in both directions try one cell in four: 2500 of a grid of 100 by 100.
  for (int x = 0; x < grid.GetWidth(); x += 2)
    for (int y = 0; y < grid.GetHeight(); y += 2)
      if (const OverlayTilePtr& cell = grid.GetGridObject(IntVec2{x, y}); cell && cell->blockFlag().canBuild)
        places.push_back(cell->worldPosition);
  const Vec3 middle = CameraManager::singleton()->cameraFollowPoint->position();
  // Stable, so that cells equally far from the middle keep their grid order and a plan gets the
  // same sites each time.
  std::ranges::stable_sort(places, {}, [&](Vec3 place) { return (place - middle).length(); });
  return places;
}

Building* Place(const std::string& name, int level, Vec3 where, bool flipX) {
  BuildingESData data = BuildingESData::Finished(name, where, flipX);
  data.level = level;
  // A null means that the building was not set; throwing here spares the callers a check.
  Building* building = Player::singleton()->TrySetBuild(data, true, false);
  if (!building) throw std::runtime_error(name + " does not fit");
  return building;
}

}  // namespace

GrownSect::GrownSect(const SectPlan& plan)
    : Driver({.assets = plan.assets, .screen = plan.screen}), traits_(plan.traits) {
  // Both records are written before the scene loads, so that it starts with them in place.
  GameProcessData::SetProcessComplete(GameProcessFlag::新手引导全部结束);
  PlayerData::ES3Save("AutoBuild", AutoBuildESData{});
  EnterMain();

  // The order counts: land must be open before sites are sought, and the halls take their fixed
  // sites before the plan's buildings look for free ones.
  OpenLand(plan.level);
  RestoreHalls(plan);
  CrownMaster();
  KingdomManager::singleton()->BuildComplete(plan.level);
  for (const auto& [name, level] : plan.buildings) Build(name, level);
  for (int i = 0; i < plan.disciples; ++i) Recruit();
  for (const auto& [name, count] : plan.items) PlayerItemData::AddCount(name, count, true);
  if (!plan.missions) ClaimMissions();
  frame();
  frame();
}

void GrownSect::RestoreHalls(const SectPlan& plan) {
  for (const AutoBuildData& entry : AutoBuild::singleton()->datas) {
    if (!plan.halls && entry.buildName != "宗门大门") continue;
    const auto* ruin = dynamic_cast<const AbandonedBuilding*>(PrefabManager::buildings[entry.buildName]);
    // A ruin stands for the building named in its data; other entries stand for themselves.
    const std::string& name = ruin ? ruin->data.buildingName : entry.buildName;
    if (!PrefabManager::buildings.ContainsKey(name)) continue;  // debris leaves nothing
    const Vec3 where = MainMap::singleton()->GetWorldPositionFromPathMap(entry.gridIndex);
    // Only the guardian stone follows the plan's level, and never below 1: level 0 gives 1, level
    // 5 gives 5. Other halls start at 1.
    Place(name, name == "宗门守护石" ? std::max(plan.level, 1) : 1, where, entry.buildFlipX)->StartNow();
  }
}

Building* GrownSect::Build(const std::string& name, int level) {
  if (!PrefabManager::buildings.ContainsKey(name)) throw std::runtime_error("there is no building " + name);
  // Sites are gathered and sorted once, at the first call. Those built on since then stay in the
  // list and are passed over below.
  if (places_.empty()) places_ = Places();
  Vec3 snapped;
  std::vector<IntVec2> cells, blocking;
  for (Vec3 place : places_) {
    if (MainMap::singleton()->GetPathOverlayTile(place)->blockFlag().hasBuild) continue;
    // Only the verdict counts here; the last three arguments are outputs that nobody reads.
    if (!BuildManager::singleton()->CheckBuilding(name, place, false, snapped, cells, blocking)) continue;
    Building* building = Place(name, level, place, false);
    building->BuildComplete(level);
    building->StartNow();
    return building;
  }
  throw std::runtime_error("no room for " + name + ": a higher level opens more land");
}

Building* GrownSect::FindBuilding(std::string_view name) const { return BuildManager::First(name); }

Body* GrownSect::Recruit(std::shared_ptr<CharacterData> record) {
  if (!record) {
    Random random(seed_++);
    // Read after the increment: a draw from seed 4 is a woman, because `seed_` is 5 by now, and
    // the next, from seed 5, is a man.
    const BodyType type = seed_ % 2 ? BodyType::Woman : BodyType::Man;
    record = traits_ ? BodyManager::CreateBodyCharacterData(random, type)
                     : BodyManager::CreateBodyCharacterData(random, type, {}, 角色品质::普通, {}, {}, 0);
  }
  // A full roster has its limit raised by ten until there is room, so a test may recruit beyond
  // the usual number.
  BodyManagerES& roster = *BodyManagerES::singleton();
  while (roster.IsFullBodyCount()) roster.esData().MaxBodyCount += 10;
  // The record joins the roster among the relaxed first, and the Player then moves it from there
  // to work.
  roster.AddCharacterData(record, BodyList::Relax, false);
  return Player::singleton()->SetRelaxBodyToWorkActive(record);
}

Body* GrownSect::Disciple(int index) const {
  const auto& ids = BodyManagerES::singleton()->esData().workerList.KeyList();
  // Counts in the order of the worker list. A negative index becomes a huge size_t, so it fails in
  // at() like one past the end.
  return BodyManager::FindPlayerBody(ids.at(static_cast<size_t>(index)));
}

Worker* GrownSect::WorkerOf(int index) const { return Disciple(index)->get<Worker>(); }

void GrownSect::Restart() {
  restart("Main");
  // The restarted scene has new managers, so enemies and random events must be switched off again.
  AwaitLoad();
}

void GrownSect::Kill() {
  crashAndRestart("Main");
  AwaitLoad();
}

void GrownSect::KillOnceSaved() {
  // Gives the game time to write what is waiting to be saved; Kill alone leaves it none.
  run(1.1, 0.05);
  Kill();
}

void GrownSect::EnterMain() {
  Scenes::load("Main");
  frame();
  AwaitLoad();
}

void GrownSect::AwaitLoad() {
  // Beasts come only when a test asks for them.
  if (until([] { return bool(EnemyManager::singleton()); }, 30)) EnemyManager::singleton()->createEnemy = false;
  const auto loaded = [] {
    // The Player is tested first, which keeps the call after it from running on null while the
    // scene is still loading.
    return Player::singleton() && Player::singleton()->isPlayerStartEnd() && KingdomManager::singleton()->isLoaded();
  };
  // Only this wait is fatal. If the enemy manager does not turn up in time, loading goes on
  // without it.
  if (!until(loaded, 30)) throw std::runtime_error("\"Main\" does not load");
  RandomEventManager::singleton()->setEnabled(false);  // nor does chance meddle
  MainMap::singleton()->FirstFlashNativePath();
  // Stone, gate and what tests build around them are all within reach of a tap from here.
  CameraManager::singleton()->cameraFollowPoint->setPosition({3.8f, 17.1f});
}
