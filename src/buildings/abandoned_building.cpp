/*
 * Carries a site from ruin to finished building. StartBuild marks the record as paid for, takes
 * cost, time and size from the target and adds the one work slot; after a load,
 * LoadSaveComponentAfter does the same from the record. Work comes in as seconds on the build
 * timer, and onFrame notices once that they suffice, saves and shows the finished look. The
 * player's tap ends in GetBuildOnClickCallback, which hands the place over to Player. Progress
 * lies in esdata, which is null until the record is loaded.
 */
#include "buildings/abandoned_building.h"

#include "buildings/build_ex.h"
#include "buildings/has_level_building.h"
#include "buildings/site_look.h"
#include "core/text_utils.h"
#include "data/tables/prefab_manager.h"
#include "engine/physics/collider.h"
#include "notices/action_handler.h"
#include "world/map/camera_manager.h"
#include "world/player.h"
#include "world/work/worker.h"

REFLECT(AbandonedBuildingESSaveComponent) {
  SAVED(_buildTimer, unlock, needTime, buildingName, nextBuildingData, needItems, buildLevel, formerPosts);
}
REFLECT(AbandonedBuilding) { AUTHORED(清理类型, data, 默认未建造时显示围栏, 超小碎块, 围墙, 建造时隐藏的物体); }
REFLECT(GeneralBuildingAbandonedBuild) {}

// Turns seconds of work into real ones and rounds up: 100 left at a speed of 1.5 make 66.7, shown
// as 67.
std::string BuildingTimerHint::GetRightTimeToString() const {
  return TextUtils::ToStringFormatSeconds(std::ceil(GetRightTime() / BuildSpeed()));
}

// jumpTime is work, not real time. The timer may pass what is needed, since IsBuildOK asks for at
// least that much.
void BuildingTimerHint::SpeedUpBuilding(float jumpTime) {
  SetBuildTimer(buildTimer() + jumpTime);
  build()->Save();
}

// ---- the record -----------------------------------------------------------------------------------------------------

std::shared_ptr<BuildingESSaveComponent> AbandonedBuilding::FirstCreate() {
  auto record = std::make_shared<AbandonedBuildingESSaveComponent>();
  record->needTime = data.needTime;
  record->buildingName = data.buildingName;
  record->needItems = ItemWithCountEx::ToES3Datas(data.needItems);
  if (!buildingESData.siteOf.empty()) {  // its own file was lost, and it begins anew
    // The map's data still tells the target and its level, so the site counts as paid for, but the
    // work starts again from 0.
    record->unlock = true;
    record->buildingName = buildingESData.siteOf;
    record->buildLevel = buildingESData.level;
  }
  return record;
}

bool AbandonedBuilding::Load(BuildingESSaveComponent& record) {
  if (!Keep(esdata, record)) return false;
  // Written as a negation so that NaN, which fails every comparison, becomes 0 just as a negative
  // number does.
  if (!(esdata->buildTimer() >= 0)) esdata->SetBuildTimer(0);
  return true;
}

void AbandonedBuilding::onWake() { OnLoadSaveComponentAfter.add(this, &AbandonedBuilding::LoadSaveComponentAfter); }

void AbandonedBuilding::FirstFrame() {
  Building::FirstFrame();
  ReSetWorkWayPos();
}

void AbandonedBuilding::LoadSaveComponentAfter() {
  if (esdata->unlock) AddSlot(10);
  // A locked site takes on its target early only if it is to show the fence. Nothing begins at
  // this moment, hence no animation.
  if (esdata->unlock || 默认未建造时显示围栏) ApplyTarget(false);
}

bool AbandonedBuilding::ApplyOfflineEarnings(double offlineSeconds) {
  return BuildEx::ApplyOfflineEarnings(*this, offlineSeconds);
}

void AbandonedBuilding::SetBuildTimer(float value) {
  esdata->SetBuildTimer(value);
  BuildTimerChange(esdata->buildTimer());
}

// Falls back to 1 without a worker or with a rate of 0, because GetRightTimeToString divides by
// it.
float AbandonedBuilding::BuildSpeed() const {
  const Worker* worker = WorkerOf(0);
  const float speed = worker ? worker->WorkRate(*workingSpaces[0]) : 0;
  return speed > 0 ? speed : 1;
}

// ---- the start ------------------------------------------------------------------------------------------------------

bool AbandonedBuilding::EnterInteraction() {
  if (!esdata) return false;
  if (!esdata->unlock) return OpenWindow();
  Building::EnterInteraction();
  // Emptied before it runs, so that the callback can't run again even if it leads back here.
  if (IsBuildOK()) std::exchange(修建完成时点击建筑, nullptr)();
  return false;
}

void AbandonedBuilding::BeginRepair() {
  StartBuild(true);
  SoundManager::PlaySound(摆放时音效, &object());
  if (auto camera = CameraManager::singleton()) camera->Shake(0.6f, {0, -1}, 1, 0.1f, 0.2f);
}

void AbandonedBuilding::StartBuild(bool addBuildingSpace) {
  logDebug("开始建造");
  esdata->unlock = true;
  ApplyTarget(true);
  if (addBuildingSpace) AddSlot(60);
  Save();
}

// The first call decides the interval: a site started with 60 keeps it, although onFrame asks for
// 10 in every frame after.
void AbandonedBuilding::AddSlot(float saveInterval) {
  if (!workingSpaces.empty()) return;
  autoSaveInterval = saveInterval;
  SetWorkingSpaces({std::make_shared<AbandonedBuildingWorkingBuildingSpace>(*this, *this)});
}

void AbandonedBuilding::ApplyTarget(bool anim) {
  // Without a name the site is only cleared away, and keeps the time and cost of its own data.
  if (esdata->buildingName.empty()) return;
  // Cost and time come from the target's table of levels, so a building that has none gives null
  // here and is only logged.
  const auto* target = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[esdata->buildingName]);
  if (!target) return logError("{0} 数据不存在", esdata->buildingName);
  StartBuilding(target->GetBuildLevelConfig(), *target, esdata->buildLevel, {}, anim);
}

void AbandonedBuilding::StartBuilding(const std::vector<BuildLevelConfig>& buildLevelConfigs,
                                      const Building& targetBuilding, int nextLevel,
                                      const std::string& nextBuildingData, bool anim) {
  if (std::exchange(isBuilding_, true)) return;
  // Levels count from 1: a table of three rows takes 1 to 3, and level 2 reads the row at index 1.
  if (nextLevel < 1 || nextLevel > std::ssize(buildLevelConfigs))
    return logError("等级超过配置 {0} {1}", nextLevel, buildLevelConfigs.size());

  const BuildNeedItem& need = buildLevelConfigs[static_cast<size_t>(nextLevel - 1)].buildNeedItem;
  esdata->needTime = need.buildNeedTime;
  esdata->needItems = ItemWithCountEx::ToES3Datas(need.itemso);
  esdata->buildingName = targetBuilding.object().name;
  esdata->buildLevel = nextLevel;
  // ApplyTarget passes nothing here, and must not wipe what the record already holds.
  if (!nextBuildingData.empty()) esdata->nextBuildingData = nextBuildingData;

  buildScale = targetBuilding.buildScale;
  workerFace = targetBuilding.workerFace;
  workerFlipX = targetBuilding.workerFlipX;
  // Works with buildScale, so it has to follow the copying of the target's size.
  CoverFootprint();
  look().RefreshVisual(anim);
  for (const Ref<Object>& hidden : 建造时隐藏的物体) hidden->setActive(false);
}

// Paths and taps go by the size of the building to come.
void AbandonedBuilding::CoverFootprint() {
  SetBlockArea();
  Box* box = getBelow<Box>(true);
  if (!box) return;
  constexpr float fenceHeight = 0.4f;
  box->fit = nullptr;
  // A 2x3 building gives 2.5 cells each way. The fence adds 0.4 to the height, and the offset of
  // half that keeps the lower edge in place.
  box->size = cellSize * (static_cast<float>(buildScale.x + buildScale.y) / 2) + Vec2{0, fenceHeight};
  box->offset = {0, fenceHeight / 2};
}

// ---- work -----------------------------------------------------------------------------------------------------------

SiteLook& AbandonedBuilding::look() const { return *GetOrAdd<SiteLook>(); }

void AbandonedBuilding::SetWorkWay(Vec3 start, Vec3 end) {
  workWayStartPos = Mirrored(start - object().position());
  workWayEndPos = Mirrored(end - object().position());
  OpenWorkWay();
}

void AbandonedBuilding::StartWorkAnim(Worker* worker) {
  Building::StartWorkAnim(worker);
  if (!超小碎块) look().CreateClouds(true);
}

void AbandonedBuilding::FaceWork(Worker& worker) {
  if (超小碎块) return Building::FaceWork(worker);
  using enum Direction;
  const Direction facing = look().施工面向;
  Face(worker, facing == LeftDown || facing == RightDown || facing == Down,
       facing == RightDown || facing == RightUp || facing == Right);
}

void AbandonedBuilding::OnWorkerArrived() {
  RunOnce(tempPlayAnimWhenStartWorkAnim);
  PlayAnim(WorkAnimName(), true);
  isWorking = true;
}

void AbandonedBuilding::ExitWorkAnim(Worker* worker, Action callback) {
  Building::ExitWorkAnim(worker, std::move(callback));
  isWorking = false;
  if (!超小碎块) look().CloseClouds();
}

void AbandonedBuilding::onFrame() {
  if (!esdata || !esdata->unlock) return;
  AddSlot(10);
  if (WorkerOf(0)) SavedBehaviour::onFrame();  // only work changes it unasked
  // isComplete_ isn't saved, so a site loaded with its work done passes here once more and gets
  // its finished look back.
  if (isComplete_ || !IsBuildOK()) return;
  isComplete_ = true;
  Save();
  OnComplete();
}

// ---- the end --------------------------------------------------------------------------------------------------------

void AbandonedBuilding::OnComplete() { look().ShowPreview(); }

void AbandonedBuilding::GetBuildOnClickCallback() {
  // A second call would give the reward and replace the site twice.
  if (std::exchange(cleared_, true)) return;
  // A name that has no template any more is dropped, and the site then counts as one that is only
  // cleared away.
  if (!PrefabManager::buildings.ContainsKey(esdata->buildingName)) esdata->buildingName.clear();
  GiveReward();
  Player::singleton()->AbandonedBuildCompleted(this, object().position(), esdata->nextBuildingData);
  ActionHandler::TriggerAction(ActionEnum::清理建筑, {Ref<Component>(this)});
  OnCleared();
}
