/*
 * Rewards the clearing of debris and gives the large blocks their looks and their saved terms. A
 * new large block copies tempConfig into its record in FirstCreate, so tempConfig must be filled
 * before that. Load then picks the picture from the record, and the work animation swaps that
 * still picture for a moving figure. Clearing a large block may leave a small piece of debris
 * behind.
 */
#include "buildings/land/abandoned_block.h"

#include "buildings/site_look.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "engine/draw/sprite.h"
#include "engine/figures/figure.h"
#include "sect/kingdom_manager.h"
#include "world/map/map.h"
#include "world/player.h"

REFLECT(AbandonedBlock) { AUTHORED(sprites); }
REFLECT(AbandonedBigBlockESSaveComponent) { SAVED(spriteIndex, config, 清理需要宗门守护石等级); }
REFLECT(AbandonedBigBlock) { AUTHORED(sprite, 随机图片图集, sGroup); }

void AbandonedBlock::OnComplete() {
  for (const Ref<Sprite>& part : sprites) {
    part->order = SortingOrder();
    SiteLook::Pulse(*part, SiteLook::darkGrey);
  }
}

void AbandonedBlock::GiveReward() {
  // Stone and dead wood give three of their material; any other kind gives nothing here.
  if (清理类型 == ::清理类型::碎石) PlayerItemData::AddCount("锻石", 3, true);
  if (清理类型 == ::清理类型::枯木) PlayerItemData::AddCount("灵木", 3, true);
}

std::shared_ptr<BuildingESSaveComponent> AbandonedBigBlock::FirstCreate() {
  auto record = std::make_shared<AbandonedBigBlockESSaveComponent>();
  record->buildingName = data.buildingName;
  record->needTime = tempConfig.needTime;
  record->needItems = tempConfig.needItems;
  record->清理需要宗门守护石等级 = tempConfig.unlockLevel;
  // Drawn once and saved, so the block looks the same after each load. The upper bound is
  // exclusive: four pictures give 0 to 3.
  record->spriteIndex = randomInt(0, static_cast<int>(随机图片图集.size()));
  return record;
}

bool AbandonedBigBlock::Load(BuildingESSaveComponent& record) {
  AbandonedBigBlockESSaveComponent* own = nullptr;
  if (!Keep(own, record)) return false;
  esdata = own;
  // An index outside the picture list, as after the list has become shorter, falls back to the
  // first picture. The list itself must not be empty, or at() throws.
  if (own->spriteIndex < 0 || own->spriteIndex >= std::ssize(随机图片图集)) own->spriteIndex = 0;
  sprite->picture = 随机图片图集.at(static_cast<size_t>(own->spriteIndex));
  if (Figure* figure = skeletonAnimation()) figure->wear(toText(own->spriteIndex));  // the same wood while it is felled
  return true;
}

Figure* AbandonedBigBlock::skeletonAnimation() const { return child<Figure>("root/sortingGroup/Sprite"); }

// Shows either the figure or the still picture, never both. A block without a figure returns early
// and keeps its picture.
void AbandonedBigBlock::ShowFigure(bool shown) {
  Figure* figure = skeletonAnimation();
  if (!figure) return;
  figure->object().setActive(shown);
  sprite->object().setActive(!shown);
}

void AbandonedBigBlock::onWake() {
  AbandonedBlock::onWake();
  ShowFigure(false);
}

void AbandonedBigBlock::StartWorkAnim(Worker* worker) {
  // Set before the base class starts the work, so the swap is in place by the time it may be
  // wanted.
  tempPlayAnimWhenStartWorkAnim = {this, [this] { ShowFigure(true); }};
  AbandonedBlock::StartWorkAnim(worker);
}

void AbandonedBigBlock::ExitWorkAnim(Worker* worker, Action callback) {
  ShowFigure(false);
  AbandonedBlock::ExitWorkAnim(worker, std::move(callback));
}

void AbandonedBigBlock::OnCleared() {
  KingdomManager::singleton()->添加宗门繁荣度(10000, true);
  // The prosperity is certain, but only about half of the blocks leave something behind.
  if (!OtherTool::RandomSuccess(0.5f)) return;
  static constexpr std::array leftovers{"清除小石头", "清除枯木", "清除枯木桩", "清除枯木柱", "清除枯草"};
  const char* name = OtherTool::RandomPick(leftovers);
  // The leftover lands on a random one of the cells this block covers, and is mirrored in one case
  // out of two.
  const Vec3 place = map->GetCellCenterWorld(OtherTool::RandomPick(cellIndex()));
  Player::singleton()->TrySetBuild(BuildingESData::Finished(name, place, randomInt(0, 2) == 0), true, true);
}
