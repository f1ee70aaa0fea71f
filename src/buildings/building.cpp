// Life, footprint and look of a building. Its work: building_work.cpp.
#include "buildings/building.h"

#include "buildings/build_es_manager.h"
#include "buildings/building_events.h"
#include "core/tell_player.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "data/tables/game_config.h"
#include "engine/assets/resources.h"
#include "engine/draw/sprite.h"
#include "engine/figures/figure.h"
#include "engine/physics/collider.h"
#include "engine/ui/button.h"
#include "world/map/map.h"

REFLECT(Building) {
  AUTHORED(buildScale, myIndex, Describe, LevelUpDescribe, notMove, notDismantle, onWater, headOffset,
           GiveCountWhenKindomRankReached, sellingPrice, canMovePointIndexs, 最外层可以行走, 摆放时音效,
           点击进入建筑的音效, 关注时工作音效, workWayPoints, workerHumanAnim, OpenDoorAnimName, CloseDoorAnimName,
           workerFace, workerFlipX, workingHideBody, 开始建筑时工人移动到最终点使用走路动作);
}

namespace {

// Mirroring swaps the axes: a scale of 3 by 2 covers 3 columns and 2 rows, and when flipped 2
// columns and 3 rows.
IntVec2 ColumnsAndRows(IntVec2 buildScale, bool flipX) {
  return flipX ? IntVec2{buildScale.y, buildScale.x} : buildScale;
}

std::vector<Vec3> Centers(const Map& map, std::span<const IntVec2> cells) {
  std::vector<Vec3> centers;
  for (IntVec2 cell : cells) centers.push_back(map.GetCellCenterWorld(cell));
  return centers;
}

// The sign is set from the absolute value, not toggled, so repeating a call with the same flag
// changes nothing and the size is kept.
void Mirror(Object& object, bool mirrored) {
  Vec3 scale = object.localScale();
  scale.x = mirrored ? -std::abs(scale.x) : std::abs(scale.x);
  object.setLocalScale(scale);
}

}  // namespace

// ---- life -----------------------------------------------------------------------------------------------------------

const std::string& Building::buildName() const {
  return buildingESData.buildingName.empty() ? object().name : buildingESData.buildingName;
}

// Level 1 reads entry 0. With {1, 0, 2}, level 3 grants 2 and level 4, past the end, grants 0. A
// level of 0 would turn into a huge index and make at() throw.
int Building::GrantedAt(int sectLevel) const {
  const std::vector<int>& counts = GiveCountWhenKindomRankReached;
  return sectLevel <= std::ssize(counts) ? counts.at(static_cast<size_t>(sectLevel - 1)) : 0;
}

// The sum over all sect levels: {1, 0, 2} allows 3, an empty list 0.
int Building::MaxCount() const {
  return std::reduce(GiveCountWhenKindomRankReached.begin(), GiveCountWhenKindomRankReached.end());
}

std::shared_ptr<BuildingESSaveComponent> Building::FirstCreate() { return std::make_shared<BuildingESSaveComponent>(); }

// The data is copied before SetFlipX and SetBlockArea, which read or write it. A level of 0 is
// raised to 1. On the first placement the record is usually not loaded yet, so AfterLoad makes the
// slots; after a move it is there, and they are made anew here.
void Building::OnBuild(const BuildingESData& data, Map* on) {
  map = on;
  buildingESData = data;
  buildingESData.level = std::max(data.level, 1);
  onlyID = data.onlyID;
  SetFlipX(data.flipX);
  FlushSoring();
  canWork = true;
  SetBlockArea();
  if (isLoadSaveComponentEnd()) InitWorkSpace();
  if (noticeBubble_) Mirror(*noticeBubble_, flipX());
}

// The placement is tested first, so a call on an unplaced building does not use up the one start.
// The flag is set before FirstFrame runs, so a nested call cannot start it twice.
void Building::StartNow() {
  if (isPlaced() && !std::exchange(hasStarted_, true)) FirstFrame();
}

// AfterLoad must be listening before SavedBehaviour::onStart, which loads the record; added later,
// it would miss the event and leave the building without slots and invisible at alpha 0.
void Building::FirstFrame() {
  ReSetWorkWayPos();
  SetAlpha(0);
  OnLoadSaveComponentAfter.add(this, &Building::AfterLoad);
  SavedBehaviour::onStart();
}

// The resize gives the record an entry for every slot up to slotCount, because ClearLock reads
// them with at(). It comes before InitWorkSpace, so new slots find their locks in place. The
// closing action sets the alpha to exactly 1, wherever the last timed step stopped.
void Building::AfterLoad() {
  saveComponent()->lockWorkData.lockWorkSpaces.resize(slotCount);
  InitWorkSpace();
  SetSkin(saveComponent()->Skin);
  UpdateEx::Add({.owner = this,
                 .timeLength = 0.5f,
                 .updateInterval = 0.04f,
                 .updateAction = [this](float progress) { SetAlpha(progress); },
                 .afterAction = [this] { SetAlpha(1); }});
}

// While the sect loads, its workers have still to be paid for the time away: whoever quits by then has not had it yet.
void Building::Save() {
  if (const auto layout = BuildESManager::singleton(); !layout || !layout->isLoading()) SavedBehaviour::Save();
}

void Building::BuildComplete(int level) { BuildingEvents::levelReached(*this, level); }

// StartNow comes first because what waits inside is known only from the record. Nothing waiting
// passes even with a full bag; with a full bag, no harvest is tried. A kind that overrides
// HasOutput must override TryHarvestAll too, since the default returns false and would refuse each
// upgrade with goods inside.
bool Building::ReadyForUpgrade() {
  StartNow();
  if (!HasOutput() || (!PlayerItemData::BagSlotIsFull() && TryHarvestAll())) return true;
  return Refuse("仓库已满，产物收不进来，无法升级", 2);
}

// Both records must be loaded, so call StartNow on each before this. The skin is written to the
// new record and shown in one go.
void Building::TakeSkinOf(const Building& predecessor) {
  SetSkin(saveComponent()->Skin = predecessor.saveComponent()->Skin);
}

// The cells are freed while they are still known, and workers and reservations go before the save,
// so a record that is kept does not hold on to disciples. If the record was never loaded,
// lockWorkData() is null and the loop does not run.
void Building::DestroySelf(bool destroyMySaveComponent) {
  ClearSelfBlockArea();
  ClearWorkingSpace();
  for (int slot = 0; lockWorkData() && slot < slotCount; ++slot) ClearLock(slot);
  if (!destroyMySaveComponent) Save();
  BuildingEvents::outputGone(*this);
  SavedBehaviour::DestroySelf(destroyMySaveComponent);
  activeSave = false;  // it lingers for a second, and must not bring its file back
}

bool Building::EnterInteraction() {
  if (点击进入建筑的音效 != SoundName::Null) SoundManager::PlaySound(点击进入建筑的音效, &object());
  return false;
}

// The call is qualified on purpose: kinds with a window call this from their own EnterInteraction,
// and a virtual call would come straight back here without end.
bool Building::OpenWindow(bool withSound) {
  if (withSound) Building::EnterInteraction();
  BuildingEvents::entered(*this);
  return true;
}

bool Building::BagHasRoom() {
  if (PlayerItemData::BagSlotIsFull()) return Refuse("仓库已满");
  return true;
}

// The action is emptied before it runs, so it may store a new one in the same place without losing
// it, and a nested call does not run it again.
void Building::RunOnce(Action& action) {
  if (const Action taken = std::exchange(action, nullptr)) taken();
}

// ---- the footprint --------------------------------------------------------------------------------------------------

Footprint Building::GetBuildPointLocalPosition(IntVec2 buildScale, Vec2 cellSize, Vec3 center, bool flipX) {
  // Columns run up to the right, rows up to the left, half a cell per step. The first cell is
  // shifted back so that the footprint's middle falls on center: with cells of 0.4 by 0.2, a 2 by
  // 1 footprint has its cells at (-0.1, -0.05) and (0.1, 0.05) from it. Entry i always has index
  // i, which GetOuterRingLocalPosition relies on.
  const auto [columns, rows] = ColumnsAndRows(buildScale, flipX);
  const auto step = [&](int across, int up) { return Vec3(cellSize.x / 2 * across, cellSize.y / 2 * up); };
  const Vec3 first = center - step(columns - rows, columns + rows - 2) / 2;
  Footprint footprint;
  for (int row = 0; row < rows; ++row) {
    for (int column = 0; column < columns; ++column) {
      footprint.positions.push_back(first + step(column - row, column + row));
      footprint.indices.push_back(row * columns + column);
    }
  }
  return footprint;
}

Footprint Building::GetBuildPointLocalPosition(Vec3 center, bool flipX) const {
  return GetBuildPointLocalPosition(buildScale, cellSize, center, flipX);
}

// Takes the edge cells if the flag allows them, plus any listed index, inner ones included. In a 3
// by 3 footprint with the flag set, only the middle cell, index 4, needs listing. The indices must
// already suit flipX.
Footprint Building::GetOuterRingLocalPosition(IntVec2 buildScale, Vec2 cellSize, Vec3 center, bool flipX,
                                              std::span<const int> canMoveIndexs, bool 最外层可以行走) {
  const auto [columns, rows] = ColumnsAndRows(buildScale, flipX);
  const Footprint all = GetBuildPointLocalPosition(buildScale, cellSize, center, flipX);
  Footprint walkable;
  for (int index : all.indices) {
    const int column = index % columns, row = index / columns;
    const bool onRing = row == 0 || row == rows - 1 || column == 0 || column == columns - 1;
    if (!(最外层可以行走 && onRing) && std::ranges::count(canMoveIndexs, index) == 0) continue;
    walkable.positions.push_back(all.positions[static_cast<size_t>(index)]);
    walkable.indices.push_back(index);
  }
  return walkable;
}

Footprint Building::GetOuterRingLocalPosition(Vec3 center, bool flipX) const {
  return GetOuterRingLocalPosition(buildScale, cellSize, center, flipX,
                                   flipX ? canMovePointIndexsT() : canMovePointIndexs, 最外层可以行走);
}

// Swaps column and row; buildScale is the unmirrored one. With 3 by 2, index 2 (column 2, row 0)
// becomes 0 + 2 * 2 = 4, which is column 0, row 2 of the mirrored 2 by 3.
int Building::IndexFlipX(int index, IntVec2 buildScale) {
  return index / buildScale.x + buildScale.y * (index % buildScale.x);
}

std::vector<int> Building::canMovePointIndexsT() const {
  std::vector<int> mirrored;
  for (int index : canMovePointIndexs) mirrored.push_back(IndexFlipX(index, buildScale));
  return mirrored;
}

// The index counts in the footprint as flipped. The edge tests keep index - 1 and index + 1 from
// wrapping into another row: in 3 by 2, index 4 has the neighbours 3, 5 and 1.
std::vector<std::pair<int, Direction>> Building::GetAdjacentIndices(IntVec2 buildScale, bool flipX, int index) {
  const auto [columns, rows] = ColumnsAndRows(buildScale, flipX);
  const int column = index % columns, row = index / columns;
  std::vector<std::pair<int, Direction>> found;
  if (column > 0) found.emplace_back(index - 1, Direction::LeftDown);
  if (column < columns - 1) found.emplace_back(index + 1, Direction::RightUp);
  if (row > 0) found.emplace_back(index - columns, Direction::RightDown);
  if (row < rows - 1) found.emplace_back(index + columns, Direction::LeftUp);
  return found;
}

void Building::SetBlockArea() {
  OpenWorkWay();
  if (cellIndex().empty()) return;
  // The first list is blocked, the second opened. ClearSelfBlockArea passes an empty first list to
  // free the whole footprint.
  map->SetBlockHasBuild(Centers(*map, cellIndex()), GetOuterRingLocalPosition(object().position(), flipX()).positions);
}

void Building::ClearSelfBlockArea() {
  if (cellIndex().empty()) return;
  if (auto layout = BuildESManager::singleton()) layout->FreeCells(cellIndex());
  map->SetBlockHasBuild({}, Centers(*map, cellIndex()));
}

// The opened tile depends on the position, the flip and the chosen entry point, so this must run
// again whenever one of them changes: SetBlockArea and ReSetWorkWayPos both call it.
void Building::OpenWorkWay() {
  ignoreIsBlocked.clear();
  if (!cellIndex().empty()) ignoreIsBlocked.push_back(map->GetPathOverlayTile(WorkWayStartWorldPos(nullptr)));
}

// ---- the look -------------------------------------------------------------------------------------------------------

SortingGroup* Building::sortingGroup() const { return child<SortingGroup>("root"); }
Figure* Building::skeletonAnimation() const { return child<Figure>("root/Sprite"); }

int Building::SortingOrder() {
  const SortingGroup* group = sortingGroup();
  return group ? group->order : 0;
}

void Building::FlushSoring() {
  if (SortingGroup* group = sortingGroup()) group->order = GameConfig::OrderAt(group->object().position().y);
}

// Mirrors the whole object, children included, and keeps the record in step, since the footprint
// and the way in read the flag from there.
void Building::SetFlipX(bool flipX) {
  Mirror(object(), flipX);
  buildingESData.flipX = flipX;
}

// The renderers are gathered once, so parts added after that do not fade along. Those destroyed
// since are skipped.
void Building::SetAlpha(float alpha) {
  if (childrenSprites.empty()) {
    for (Sprite* sprite : object().allBelow<Sprite>(true)) childrenSprites.emplace_back(sprite);
    if (Figure* figure = skeletonAnimation()) childrenSprites.emplace_back(figure);
  }
  for (const Ref<Renderer>& renderer : childrenSprites)
    if (renderer) renderer->color.a = alpha;
}

// Without a box it is one unit above the position, and headOffset is not used.
Vec3 Building::TopPosition() const {
  const Box* box = getBelow<Box>(true);
  if (!box) return object().position() + Vec3(0, 1);
  const Area bounds = box->bounds();
  return {bounds.center().x + headOffset.x, bounds.max.y + headOffset.y};
}

Object& Building::AddMark(std::string_view name) {
  const Ref<Object> model = Resources::loadTemplate(format("Prefabs/Other/{0}", name));
  return *model->clone(&object());
}

Object& Building::MakeBubble(std::string_view name) {
  Object& bubble = AddMark(name);
  // Handlers that came with the template are dropped, so a tap does just what a tap on the
  // building does, overrides included.
  const Ref<Button> button = bubble.getBelow<Button>(true);
  button->clicked.clear();
  button->clicked.add(this, [this] { EnterInteraction(); });
  return bubble;
}

Object& Building::泡泡提示() {
  if (noticeBubble_) return *noticeBubble_;
  noticeBubble_ = &MakeBubble("泡泡提示");
  Mirror(*noticeBubble_, flipX());  // mirrored twice, it reads the right way round
  noticeBubble_->setPosition(TopPosition());
  return *noticeBubble_;
}

Object& Building::任务完成气泡() {
  if (!taskBubble_) taskBubble_ = &MakeBubble("任务完成气泡");
  return *taskBubble_;
}

void Building::PlayAnim(const std::string& name, bool loop, bool clearTracks) {
  Figure* figure = skeletonAnimation();
  if (!figure) return;
  if (clearTracks) figure->clear();
  if (figure->data()->animation(name))
    figure->play(name, loop);
  else
    figure->playNothing();  // debris has no idle
}

// The callback hangs on the entry that was just started, so playing must come first. Without a
// figure it is never called; StartWorkAnim therefore checks for one before it waits for a door.
void Building::PlayAnim(const std::string& name, Action callback, bool loop) {
  PlayAnim(name, loop);
  if (Figure* figure = skeletonAnimation(); figure && callback)
    figure->current()->completed.add(this, [callback](FigureEntry&) { callback(); });
}

void Building::StopAnim() {
  if (Figure* figure = skeletonAnimation()) figure->playNothing();
}
