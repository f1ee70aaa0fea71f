/*
 * Opens the sect's land block by block and remembers how far it has come. The manager loads the
 * progress on waking and points each block's myData into its own records; blocks read them from
 * onStart on. Once the player is loaded, NextProgress marks due blocks active, and each marks its
 * ground, places debris over several frames and lets its clouds go. The progress is saved only
 * when the last of these placements ends. Beside this, the manager sends drifting clouds from
 * block to block.
 */
#include "buildings/land/game_block.h"

#include "buildings/build_es_manager.h"
#include "buildings/land/abandoned_block.h"
#include "core/time/update_ex.h"
#include "data/saves/player_data.h"
#include "engine/assets/resources.h"
#include "engine/particles/particles.h"
#include "sect/kingdom_manager.h"
#include "world/map/main_map.h"
#include "world/player.h"

REFLECT(GameBlock) {
  AUTHORED(buildCount, buildingScale, flipX, 未创建时显示云, map, 创建需要宗门守护石等级, 荒地配置);
}
REFLECT(GameBlockManager) { AUTHORED(moveCloudPrefab); }

// ---- one block ------------------------------------------------------------------------------------------------------

void GameBlock::onWake() {
  // Three grids over the same ground. With a buildCount of 3 by 2 and a scale of 10, blockPoints
  // asks for 30 by 20 path cells, bigBlockPoints for 3 by 2 cells ten times as large, and
  // centorPoints for 1 by 1 at twenty times. The max keeps at least one centre in a block only one
  // cell wide.
  const auto points = [this](IntVec2 count, int scale) {
    const Vec2 size = GameBlockManager::cellSize * static_cast<float>(scale);
    return Building::GetBuildPointLocalPosition(count, size, object().position(), flipX).positions;
  };
  blockPoints = points(buildCount * buildingScale, 1);
  bigBlockPoints = points(buildCount, buildingScale);
  centorPoints = points({std::max(buildCount.x / 2, 1), std::max(buildCount.y / 2, 1)}, buildingScale * 2);
}

void GameBlock::onStart() {
  if (!map) map = MainMap::singleton();
  MarkGround(myData->process == GameBlockProcess::active);
  if (myData->process == GameBlockProcess::noActive && 未创建时显示云) CreateClouds();
}

void GameBlock::MarkGround(bool canBuild) {
  for (Vec3 point : blockPoints) {
    const OverlayTilePtr cell = map->GetPathOverlayTile(point);
    // The cell's present hasBuild is passed back in, so marking the ground again does not forget a
    // building on it. A point without a tile counts as not built on.
    map->SetBlock(point, BlockType::ground, cell && cell->blockFlag().hasBuild, canBuild);
  }
}

void GameBlock::CreateClouds() {
  const auto pattern = Resources::loadTemplate<Particles>("Prefabs/Other/cloud");
  for (size_t i = 0; i < bigBlockPoints.size(); ++i) {
    Particles* cloud = clone(*pattern, &object());
    cloud->object().setPosition(bigBlockPoints[i] + Vec3{-0.25f, -0.5f});
    // With six clouds, numbers 0 to 3 get order 1 and the last two get -1.
    cloud->order = i * 2 <= bigBlockPoints.size() ? 1 : -1;
    // Each at another point of its life: renewed all at once, they would pulse and paint the land twice over.
    cloud->ahead += cloud->life * std::fmod(static_cast<float>(i) * 0.618f, 1.0f);
    cloud->clear();
    cloud->play();
    clouds.push_back(cloud);
  }
}

void GameBlock::SetDangerousArea() {
  for (Particles* cloud : clouds) {
    cloud->simulationSpeed = 5;
    cloud->stop();
  }
}

void GameBlock::SetActive(const 荒地Config& config) {
  MarkGround(true);
  run(PlaceDebris(config));
  SetDangerousArea();
}

// The config is a copy because the routine outlives the call that started it. Several blocks may
// be placing at once, so opening_ counts them: with two at work, the first to end brings it to 1
// and leaves, and the second saves the progress and turns the refresh back on.
Routine GameBlock::PlaceDebris(荒地Config config) {
  const Ref<GameBlockManager> manager = GameBlockManager::singleton();
  ++manager->opening_;
  map->允许调用刷新地块 = false;  // one refresh at the end will do
  for (Vec3 point : bigBlockPoints) {
    BuildingESData debris = BuildingESData::Finished("清除地块", point, OtherTool::RandomSuccess(0.5f));
    debris.purchased = false;
    // The callback hands the config to the new block before its record is made, as FirstCreate
    // reads tempConfig.
    Player::singleton()->TrySetBuild(debris, false, false, [&](Building* placed) {
      if (auto* block = dynamic_cast<AbandonedBigBlock*>(placed)) block->tempConfig = config;
    });
    // One piece a frame spreads the cost: six big cells take six frames.
    co_await endOfFrame();
  }
  BuildESManager::singleton()->Save();
  if (--manager->opening_ > 0) co_return;
  manager->Save();  // not before: whoever quits meanwhile finds the land closed, and the next load opens it whole
  map->允许调用刷新地块 = true;
  map->ReFlashNativePath();
}

Vec3 GameBlock::GetRandomCentorWorldPos() const { return OtherTool::RandomPick(centorPoints); }
Vec3 GameBlock::GetRandomBigBlockWorldPos() const { return OtherTool::RandomPick(bigBlockPoints); }
Vec3 GameBlock::GetRandomBlockWorldPos() const { return OtherTool::RandomPick(blockPoints); }

// Tries the four cells beside the point and keeps those that belong to this block, so a corner has
// only two to choose from. Positions are compared with a small tolerance, since sums of floats
// seldom match exactly. With no neighbour the point itself comes back.
Vec3 GameBlock::GetNeighborBlockWorldPos(Vec3 point) const {
  constexpr Vec2 cell = GameBlockManager::cellSize;
  std::vector<Vec3> neighbours;
  for (Vec3 step : {Vec3{cell.x, 0}, Vec3{-cell.x, 0}, Vec3{0, cell.y}, Vec3{0, -cell.y}})
    if (std::ranges::any_of(blockPoints, [&](Vec3 own) { return (own - (point + step)).length() < 1e-5f; }))
      neighbours.push_back(point + step);
  if (!neighbours.empty()) return OtherTool::RandomPick(neighbours);
  logWarning("No valid neighbors found.");
  return point;
}

// ---- all of them ----------------------------------------------------------------------------------------------------

void GameBlockManager::onWake() {
  // The order found here matters: records are matched to blocks by position in the list, and the
  // last block is the dangerous one.
  for (GameBlock* block : object().allBelow<GameBlock>()) blocks.push_back(block);
  LoadProgress();
}

// A new game is a save that knows of no block yet.
void GameBlockManager::LoadProgress() {
  esData = PlayerData::ES3Load(key, GameBlockManagerData{}, fireName);
  std::vector<GameBlockData>& saved = esData.blockDatas;
  const bool hasLayout = PlayerData::ES3KeyExists(BuildESManager::buildingsKey, BuildESManager::ESFileName);
  const bool recordWasLost = saved.empty() && hasLayout;
  // When blocks have been added, the dangerous land moves to the new end. With 5 records and 7
  // blocks, record 4 turns from dangerous to active, 5 starts closed and 6 becomes the dangerous
  // one.
  if (!saved.empty() && saved.size() < blocks.size() && saved.back().process == GameBlockProcess::dangerousArea)
    saved.back().process = GameBlockProcess::active;
  for (size_t i = saved.size(); i < blocks.size(); ++i)
    saved.push_back({static_cast<int>(i), blocks[i]->object().position(),
                     i + 1 == blocks.size() ? GameBlockProcess::dangerousArea : GameBlockProcess::noActive});
  // These pointers go into the vector itself, so they are taken only after the last push_back.
  // Adding a record later could move the storage and leave them dangling.
  for (size_t i = 0; i < blocks.size(); ++i) blocks[i]->myData = &saved[i];
  if (!hasLayout) CloseNewestLand();
  // At the first level, a first start may have been cut short.
  if (const int level = KingdomManager::singleton()->kingdomMgrData.kingdomLevel; recordWasLost && level > 1)
    OpenAsItLies(level);
}

// The layout knows which debris is left.
void GameBlockManager::OpenAsItLies(int level) {
  for (const GameBlock* block : blocks)
    if (block != CurrentDangerousArea() && block->创建需要宗门守护石等级 <= level)
      block->myData->process = GameBlockProcess::active;
  Save();
}

// Its layout was lost, and missions ask for land to be cleared: it opens once more.
void GameBlockManager::CloseNewestLand() {
  std::vector<GameBlock*> open(blocks.begin(), blocks.end());
  std::erase_if(open, [](const GameBlock* block) { return block->myData->process != GameBlockProcess::active; });
  int newest = 0;
  for (const GameBlock* block : open) newest = std::max(newest, block->创建需要宗门守护石等级);
  for (GameBlock* block : open)
    if (block->创建需要宗门守护石等级 == newest) block->myData->process = GameBlockProcess::noActive;
}

void GameBlockManager::Save() { PlayerData::ES3SaveAsync(this, key, esData, fireName); }

void GameBlockManager::onStart() {
  if (Player::singleton()) Player::singleton()->playerLoadingEnd.add(this, &GameBlockManager::OpenWhatIsDue);
  if (moveCloudPrefab) moveClouds = SelfGrowthPrefab<>(moveCloudPrefab->clone(&object()));
}

// The first land, and what a quit has cut short.
void GameBlockManager::OpenWhatIsDue() {
  // NextProgress refuses a level from the record count minus 1 upwards, so the level is capped
  // just below that: with 5 records, at 3. Without the cap, a high level would open nothing, not
  // even land cut short earlier.
  const int lastToOpen = static_cast<int>(esData.blockDatas.size()) - 2;
  NextProgress(std::min(KingdomManager::singleton()->kingdomMgrData.kingdomLevel, lastToOpen));
}

void GameBlockManager::NextProgress(int level) {
  if (level >= std::ssize(esData.blockDatas) - 1) return logWarning("没有新区域解锁");
  for (GameBlock* block : blocks) {
    // Only closed blocks go on, so a repeated call lays no second debris, and the dangerous block
    // is passed over whatever its level.
    if (level < block->创建需要宗门守护石等级 || block->myData->process != GameBlockProcess::noActive) continue;
    block->myData->process = GameBlockProcess::active;
    block->SetActive(block->荒地配置);
  }
}

void GameBlockManager::onFrame() {
  // The first wave comes after 20 seconds, each later one after a new random 30 to 40.
  if (!cd.IfCountdownOverThenFlush()) return;
  cd.interval = randomFloat(30, 40);
  if (moveClouds && !blocks.empty()) SendClouds();
}

void GameBlockManager::SendClouds() {
  // Only the first seven blocks take part. If both draws agree, the target becomes the next one,
  // wrapping round: with 7 blocks, 6 and 6 lead from 6 to 0. With a single block, start and end
  // lie in the same one.
  const int count = std::min(static_cast<int>(blocks.size()), 7);
  const int from = randomInt(0, count), drawn = randomInt(0, count);
  const int to = drawn == from ? (from + 1) % count : drawn;
  const Vec3 start = blocks[static_cast<size_t>(from)]->GetRandomCentorWorldPos();
  const Vec3 end = blocks[static_cast<size_t>(to)]->GetRandomCentorWorldPos();
  const float duration = randomFloat(20, 30);

  // A wave has one to three clouds. The first leaves from the exact start, the others up to 5
  // aside, and all drift to the same end.
  for (int i = 0, wave = randomInt(1, 4); i < wave; ++i) {
    const Vec3 own = i == 0 ? start : start + Vec3{randomFloat(-5, 5), 0, randomFloat(-5, 5)};
    const Ref<Object> cloud = moveClouds.GetNext();
    cloud->setPosition(own);
    cloud->setActive(true);
    for (Particles* particles : cloud->allBelow<Particles>()) {
      particles->clear();
      particles->life = duration;  // it has faded when it arrives
      particles->play();
    }
    // The actions run long after this method has returned, so they capture by value. At the end
    // the cloud goes back to moveClouds, from which GetNext supplies later waves.
    UpdateEx::Add({.owner = cloud,
                   .timeLength = duration,
                   .updateAction = [=](float p) { cloud->setPosition(own + (end - own) * p); },
                   .afterAction = [this, cloud] { moveClouds.DestroyOnGC(cloud.get()); }});
  }
}
