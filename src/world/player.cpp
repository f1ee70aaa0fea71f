/*
 * Loads the sect when the game starts and afterwards carries out what changes its floors,
 * buildings and disciples. Each such change has two sides that must stay in step: the live scene,
 * held by the map, BuildManager and BodyManager, and the records, held by the ES managers and
 * written by their Save. An upgrade runs through two methods: LevelUpBuild swaps the building for
 * a construction site, and AbandonedBuildCompleted swaps the site for the finished building.
 * Disciples move between the lists of the roster, and their bodies are made or removed to match.
 */
#include "world/player.h"

#include "battle/fight/enemy_manager.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_ex.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "buildings/halls/trading.h"
#include "core/tell_player.h"
#include "data/items/cost.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/assets/resources.h"
#include "engine/files/files.h"
#include "notices/action_handler.h"
#include "notices/game_process.h"
#include "scenes/launcher.h"
#include "sect/kingdom_manager.h"
#include "world/map/b_grid_es_manager.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/work/worker.h"

// After all who wait for the loading's end.
REFLECT(Player) { EXECUTION_ORDER(100); }

// ---- loading --------------------------------------------------------------------------------------------------------

Routine Player::Load() {
  mOnLoadBegin();
  try {
    co_await LoadSect();
  } catch (...) {
    // The error goes no further: the end of loading is still announced, so that those who wait for
    // it go on.
    logException("loading the sect");
    Files::stopWriting();  // or half a sect would replace the whole one
  }
  mOnLoadEnd();

  co_await seconds(5);
  MainMap::singleton()->FirstFlashNativePath();
}

Routine Player::LoadSect() {
  // Each step is awaited before the next begins, so later ones can rely on floors, records and
  // buildings being there.
  co_await BGridESManager::singleton()->Load();
  // Records need the templates of their traits.
  while (!Launcher::loadAllPrefabEnd) co_await nextFrame();
  BodyManagerES::singleton()->LoadAnew();
  co_await BuildESManager::singleton()->Load();
  co_await AutoBuild::singleton()->Load();
  EnemyManager::singleton()->LoadOnStart();
  co_await BodyManagerES::singleton()->InstanceWorkerBodies();

  if (const Building* stone = BuildManager::First("宗门守护石"))
    KingdomManager::singleton()->KeepUpWithStone(stone->buildingESData.level);
  object().add<TradingSystem>()->LoadOnStart();  // its first orders go by the buildings
  playerLoadingEnd();
  // Whoever quit while he was making the master makes another one now.
  if (GameProcessData::GetProcessFlag() != GameProcessFlag::初次登录) KingdomManager::singleton()->创建主角(false);
  // Set last, so it stays unset when any step above throws. Whoever is called by
  // playerLoadingEnd() runs before this.
  isPlayerStartEnd_ = true;
}

void Player::onDisable() { ESMonoSaveManager::Save(); }

// ---- floors ---------------------------------------------------------------------------------------------------------

void Player::SetTile(Map* map, TilemapLayer layer, Vec3 screenPosition, const std::string& tileName) {
  const Vec3 world = CameraManager::singleton()->camera->screenToWorld({screenPosition.x, screenPosition.y});
  // The same point can fall into different cells on different layers, so the layer goes into the
  // lookup.
  SetTile(map, layer, tileName, map->GetCellIndex(world, layer));
}

// Names and cells belong together by index, so there must be at least as many cells as names. Only
// tiles of Ground2X2 are entered here; for other layers this just saves. The save comes once,
// after the loop.
static void RememberTiles(TilemapLayer layer, std::span<const std::string> tileNames, std::span<const IntVec2> cells) {
  if (layer == TilemapLayer::Ground2X2)
    for (size_t i = 0; i < tileNames.size(); ++i) BGridESManager::singleton()->SetTile(layer, cells[i], tileNames[i]);
  BGridESManager::singleton()->Save();
}

void Player::SetTile(Map* map, TilemapLayer layer, const std::string& tileName, IntVec2 cell) {
  if (layer == TilemapLayer::Ground2X2)
    map->SetTile2x2(cell, tileName);
  else
    map->SetTileBase(cell, tileName);
  // Passes the single tile as spans of length one, without copying it.
  RememberTiles(layer, {&tileName, 1}, {&cell, 1});
}

void Player::SetTiles(Map* map, TilemapLayer layer, std::span<const std::string> tileNames,
                      std::span<const IntVec2> cells) {
  if (layer == TilemapLayer::Ground2X2)
    map->SetTile2x2s(cells, tileNames);
  else
    map->SetTileBases(cells, tileNames);
  // Once for the whole batch, after the last tile is laid.
  map->ReFlashNativePath();
  RememberTiles(layer, tileNames, cells);
}

// ---- buildings ------------------------------------------------------------------------------------------------------

// Snaps the record to the place and gives it its cells, if it fits there.
static bool Fit(BuildingESData& data, Vec3 worldPosition) {
  // CheckBuilding wants to list the cells in the way; here only its answer counts.
  std::vector<IntVec2> blocking;
  return BuildManager::singleton()->CheckBuilding(data.buildingName, worldPosition, data.flipX, data.worldPosition,
                                                  data.mycellIndes, blocking);
}

Building* Player::TrySetBuild(BuildingESData data, bool saveNow, bool callActionEnum_建筑完成,
                              const StartBefore& startBefore) {
  // Kept for the warning, since Fit may overwrite the position in the record.
  const Vec3 wanted = data.worldPosition;
  if (Fit(data, wanted)) return SetBuild(std::move(data), {}, saveNow, callActionEnum_建筑完成, startBefore);
  logWarning("无法建造 {0}  {1}", data.buildingName, wanted);
  return nullptr;
}

// Places a building without asking whether it fits; TrySetBuild and MoveBuild ask first. A record
// under construction whose building has levels becomes a construction site instead, and only then
// is `upgradeData` used.
Building* Player::SetBuild(BuildingESData data, const std::optional<std::string>& upgradeData, bool saveNow,
                           bool callActionEnum_建筑完成, const StartBefore& startBefore) {
  // Must be looked up before the name is replaced by that of the site.
  const Building* target = PrefabManager::buildings[data.buildingName];
  const auto* levels = data.isUnderConstruction ? dynamic_cast<const IHasLevelBuilding*>(target) : nullptr;
  if (levels) {
    data.buildingName = "建造中的建筑";
    // The site is a building of its own and needs its own ID.
    data.onlyID = PlayerData::GetOnlyPrefID();
  }
  Building* building = BuildManager::singleton()->SetBuilding(data);
  // The caller's chance to prepare the building before a site is started below.
  if (startBefore) startBefore(building);
  if (levels) {
    building->StartNow();
    dynamic_cast<AbandonedBuilding&>(*building).StartBuilding(levels->GetBuildLevelConfig(), *target, data.level,
                                                              upgradeData.value_or(""), true);
    building->Save();
    // The record's name is now that of the site, so the building to come is noted separately
    // before the record is stored.
    data.siteOf = target->buildName();
  }
  building->SetBlockArea();

  BuildESManager::singleton()->SetBuild(data);
  if (saveNow) BuildESManager::singleton()->Save();
  // For a site, listeners get the name of the site together with the level it is being built to.
  if (callActionEnum_建筑完成) ActionHandler::TriggerAction(ActionEnum::建筑完成, {data.buildingName, data.level});
  return building;
}

// Takes the building off the map and out of the records but does not destroy it. LevelUpBuild
// therefore calls DestroySelf itself, and MoveBuild can set the same object down again. False
// means that BuildManager refused, and then the record stays.
bool Player::RemoveBuild(Building* building) {
  if (!BuildManager::singleton()->RemoveBuilding(*building)) return false;
  BuildESManager::singleton()->RemoveBuild(building->cellIndex());
  BuildESManager::singleton()->Save();
  return true;
}

bool Player::MoveBuild(Building* building, Vec3 worldPosition) {
  // A copy, so that a place that does not fit leaves the building as it was.
  BuildingESData data = building->buildingESData;
  if (!Fit(data, worldPosition)) return false;
  // The record is found by the building's cells, so it must go while the building still has the
  // old ones. SetBuilding below gives it the new cells, and only then are these blocked.
  RemoveBuild(building);
  building->ClearSelfBlockArea();
  BuildManager::singleton()->SetBuilding(*building, data);
  BuildESManager::singleton()->SetBuild(data);
  building->SetBlockArea();
  BuildESManager::singleton()->Save();
  building->Save();
  return true;
}

// Null for a building without levels, and when the building itself names no next level.
static const BuildLevelConfig* NextLevel(const Building* building) {
  const auto* levelled = dynamic_cast<const LevelledBuilding*>(building);
  return levelled ? levelled->NextLevel() : nullptr;
}

static bool SectHasReached(const BuildLevelConfig& level) {
  return KingdomManager::singleton()->kingdomMgrData.kingdomLevel >= level.kingdomRankLevel;
}

bool Player::CanLevelUp(Building* building) const {
  const BuildLevelConfig* next = NextLevel(building);
  // The static_cast is sound because a next level is found only for a LevelledBuilding. The price
  // comes last, after the cheaper questions.
  return next && SectHasReached(*next) && static_cast<const LevelledBuilding*>(building)->IsReadyToRise() &&
         Cost(next->buildNeedItem.itemso).CanPay();
}

// Looks only at the level of the sect and tells the player what is missing. Readiness and price
// are the matter of CanLevelUp, which answers silently.
bool Player::CheckCanLevelUp(Building* building) const {
  const BuildLevelConfig* next = NextLevel(building);
  if (!next) return false;
  if (SectHasReached(*next)) return true;
  return Refuse(format("需要升级宗门守护石等级到 {0}级", next->kingdomRankLevel));
}

void Player::CallCanvasToLevelUpBuild(Building* building, Callback<void(bool)> callback) {
  // Holds the bare pointer, so the building must still exist when the answer comes. The callback
  // hears it first, while the building still stands, because LevelUpBuild takes it away.
  const auto answer = [this, building, callback](bool yes) {
    callback(yes);
    if (yes) LevelUpBuild(building);
  };
  mOnAskLevelUp(building, {building, answer});
}

void Player::LevelUpBuild(Building* building) {
  if (!building->ReadyForUpgrade()) return;
  if (auto* factory = dynamic_cast<Factory*>(building)) factory->RemoveCanNotHarvestJob();
  if (!RemoveBuild(building)) return;  // an upgrade has begun already; it lingers for a second
  // Copied before the building goes. The posts travel with the site and are given back in
  // AbandonedBuildCompleted.
  const LockWorkData posts = *building->lockWorkData();
  building->DestroySelf(true);

  // Still readable, since a destroyed building lingers for a moment. Place, cells and direction
  // carry over. From level 2 the site is made with level 3, which is the level the finished
  // building gets.
  BuildingESData next = building->buildingESData;
  next.isUnderConstruction = next.purchased = true;
  ++next.level;
  // The cast throws if anything but a construction site comes back, which is why
  // isUnderConstruction must be set above.
  auto& site = dynamic_cast<AbandonedBuilding&>(*SetBuild(next, building->GetUpgradeData(), true, true));
  site.TakeSkinOf(*building);
  site.esdata->formerPosts = posts;
  site.StartBuild(true);
  // Told only when the site has its skin and the former posts, so that listeners find it complete.
  BuildingEvents::replaced(*building, site);
  SoundManager::PlaySound(SoundName::default_scene_摆放建筑);
}

// A finished building lands: it stretches up while it fades in, and dust flies.
static void Settle(Building& building) {
  const SortingGroup* group = building.sortingGroup();
  if (!group) return;
  // Only the look is stretched, not the building's own object, so its place and size in the world
  // stay as they are.
  Object& look = group->object();
  look.setLocalScale({1.15f, 0.6f, 1});
  // OutBack shoots a little past the full size before it settles.
  tween(look).scaleTo(Vec3{1, 1, 1}, 0.8f).ease(Ease::OutBack);
  Object* dust = Resources::loadTemplate("Prefabs/Other/落成")->clone(&building.object());
  delayedCall(dust, 2, [dust] { dust->destroy(); });
}

void Player::AbandonedBuildCompleted(AbandonedBuilding* site, Vec3 newCreteBuildPosition, std::string nextBuildData) {
  // The site must leave its cells first, because the new building takes over the same ones.
  RemoveBuild(site);
  site->DestroySelf(true);
  const std::string name = site->esdata->buildingName;
  // Without a name nothing follows: the site is gone and no building takes its place.
  if (name.empty()) return;
  logDebug("建造 ： {0}", name);

  BuildingESData data = BuildingESData::Finished(name, newCreteBuildPosition, site->flipX());
  // Cells and level come straight from the site, so no new check for room is made.
  data.mycellIndes = site->cellIndex();
  data.level = site->level();
  // Not saved yet, as skin, upgrade data and posts are still to come; the save at the end covers
  // them all.
  Building* building = SetBuild(data, site->GetUpgradeData(), false, true);
  building->BuildComplete(data.level);
  building->StartNow();
  Settle(*building);
  building->TakeSkinOf(*site);
  building->LoadUpgradeData(nextBuildData);
  // Comes after the upgrade data is loaded, so that the disciples return to a building in its
  // final state.
  BuildEx::Reinstate(*building, site->esdata->formerPosts);
  BuildingEvents::replaced(*site, *building);
  building->Save();
  BuildESManager::singleton()->Save();
  // Sent in addition to 建筑完成, which SetBuild has triggered already.
  ActionHandler::TriggerAction(ActionEnum::建筑升级, {name, data.level});
}

// ---- disciples ------------------------------------------------------------------------------------------------------

namespace {

BodyManagerES& Roster() { return *BodyManagerES::singleton(); }

// False, and nothing happens, when he is not in the first list.
bool Move(const Player::Record& record, BodyList from, BodyList to) {
  // Someone who is in no list at all fails here, too. Move does not call Save: the callers do so
  // once the body has followed.
  if (Roster().ListOf(record->OnlyID) != from) return false;
  Roster().RemoveCharacterData(*record, from, false);
  Roster().AddCharacterData(record, to, false);
  return true;
}

}  // namespace

Vec3 Player::GatePosition() const {
  // Without a gate, the place of the player object serves instead.
  const Building* gate = BuildManager::First("宗门大门");
  return (gate ? gate->object() : object()).position();
}

Body* Player::PlaceAtGate(Body* body) const {
  if (!body) return nullptr;
  // His own save knows where he stood last, and his start will read it once more.
  if (!body->isLoadSaveComponentEnd()) body->LoadOnStart();
  // Has to follow the loading, which would put him back at his old place, and to precede the save,
  // so that the later reading finds him at the gate.
  body->object().setPosition(GatePosition());
  body->Save();
  return body;
}

Body* Player::BringBack(const Record& record) const {
  Body* body = PlaceAtGate(BodyManager::singleton()->CreatePlayerBodyFromData(record, MainMap::singleton().get()));
  if (!body) return nullptr;
  // The buildings know who holds their posts, while a new body does not. Should he hold several,
  // the last one counts.
  for (const BuildManager::Post& post : BuildManager::PostsOf(record->OnlyID))
    body->get<WorkerAI>()->lockBuilding = post.building;
  return body;
}

Body* Player::SetRelaxBodyToWorkActive(Record record) {
  // The list changes first, so that the body is made for someone who already counts as a worker.
  // Null can also come back when no body could be made; the move is saved all the same.
  if (!Move(record, BodyList::Relax, BodyList::Worker)) {
    logError("不存在休息状态下的这个角色 {0}", record->OnlyID);
    return nullptr;
  }
  Body* body = BringBack(record);
  Roster().Save();
  return body;
}

void Player::SetWorkActiveBodyToRelax(Body* body) {
  // If he is not among the workers, his body stays untouched.
  if (!Move(body->characterData(), BodyList::Worker, BodyList::Relax))
    return logError("不存在工作状态下的这个角色 {0}", body->OnlyID());
  BodyManager::singleton()->RemoveBody(body);
  Roster().Save();
}

Body* Player::SetOutsideBodyToActiveBody(Record record) {
  // Both refusals come before anything is changed, so whoever is turned away stays in the outside
  // list.
  if (!Roster().IsOutsideBody(record->OnlyID)) {
    logError("不存在外门状态下的这个角色 {0}", record->OnlyID);
    return nullptr;
  }
  if (Roster().IsFullBodyCount()) {
    logWarning("活动角色已达上限");
    return nullptr;
  }
  Roster().RemoveCharacterData(*record, BodyList::Outside, false);
  return PlaceAtGate(BodyManager::GetPlayerHumanBody(record, true));
}

void Player::SetBodyToTravel(Record bodyCharacterData, bool saveNow) {
  // A failed Move changes nothing, so the resting list can be tried next. Only a worker has a body
  // to remove here.
  if (Move(bodyCharacterData, BodyList::Worker, BodyList::Travel)) {
    if (Body* body = BodyManager::FindPlayerBody(bodyCharacterData->OnlyID))
      BodyManager::singleton()->RemoveBody(body);
    else
      logError("没有找到Body");
  } else if (!Move(bodyCharacterData, BodyList::Relax, BodyList::Travel)) {
    logError("休闲/工作列表中都不存在这个角色 {0}", bodyCharacterData->BodyName);
  }
  // With saveNow false, a caller can send several and save once.
  if (saveNow) Roster().Save();
}

void Player::SetTravelBodyToActiveOrRelax(int64_t onlyID, bool saveNow) {
  const Record record = Roster().GetCharacterData(onlyID, false);
  // Despite the name, he goes to the workers in every case, never to the resting.
  if (!record || !Move(record, BodyList::Travel, BodyList::Worker))
    return logError("不存在旅行状态下的这个角色 {0}", onlyID);
  // The result is not needed: the move stands even if no body could be made.
  BringBack(record);
  if (saveNow) Roster().Save();
}

void Player::RemoveBody(Record record, Body* body) {
  if (const auto list = Roster().ListOf(record->OnlyID)) {
    Roster().RemoveCharacterData(*record, *list, false);
    // The body may be left out by the caller; it is looked up only once he is known to the roster.
    if (!body) body = BodyManager::FindPlayerBody(record->OnlyID);
    if (body) body->activeSave = false;  // it lingers for a second, and must not bring its file back
    if (body && list == BodyList::Worker) BodyManager::singleton()->RemoveBody(body);
    // Frees his places, or the buildings would go on holding them for someone who is gone.
    for (const auto& [building, slot] : BuildManager::PostsOf(record->OnlyID)) building->Release(slot);
    ESMonoSaveManager::DestroyData("Body", toText(record->OnlyID));
    // Last, when list, body, posts and file are done with. Listeners get only his ID.
    mOnDismiss(record->OnlyID);
  } else {
    logError("遣返弟子不存在 {0} {1}", record->BodyName, record->OnlyID);
  }
  Roster().Save();
}
