/*
 * Builds and animates the look of a construction site from its footprint. FenceLayout turns the
 * footprint into wall segments, dust spots and a bench; RefreshVisual keeps that layout in fence_,
 * makes a sprite for each segment and tells the site where to work. CreateClouds reads the same
 * fence_, so RefreshVisual has to come first, and the hammer picks its place among those clouds.
 * ShowPreview copies parts of the finished building's template and fades the fence that still
 * stands.
 */
#include "buildings/site_look.h"

#include "buildings/abandoned_building.h"
#include "buildings/has_level_building.h"
#include "core/other_tool.h"
#include "core/time/update_ex.h"
#include "data/tables/game_config.h"
#include "data/tables/prefab_manager.h"
#include "engine/assets/resources.h"
#include "engine/clips/animator.h"
#include "engine/draw/sprite.h"
#include "engine/figures/figure.h"
#include "engine/particles/particles.h"
#include "engine/tween/tween.h"

REFLECT(SiteLook) {}

namespace {

using enum Direction;

// The directions in which a cell has neighbours.
struct Neighbours {
  std::vector<std::pair<int, Direction>> all;

  template <class... Directions>
  bool Has(Directions... directions) const {
    return (std::ranges::count(all | std::views::values, directions) && ...);
  }
};

struct Side {
  Direction facing;
  bool mirrored = false;
  std::vector<Vec3> cells = {};
};

// A corner is named for the side away from its two neighbours: with neighbours at LeftUp and
// RightUp it is the lower one. Two opposite neighbours match no pair and fall through to the last
// name.
const char* CornerName(const Neighbours& around) {
  if (around.Has(LeftUp, RightUp)) return "下角";
  if (around.Has(LeftDown, RightDown)) return "上角";
  if (around.Has(LeftUp, LeftDown)) return "右角";
  if (around.Has(RightUp, RightDown)) return "左角";
  return "一格";  // in a single row
}

// The answer indexes `sides` in FenceLayout, so the two orders must agree. A cell without a
// RightDown neighbour lies on that edge and gets side 0, which faces LeftUp, inwards. The first
// gap decides for cells with several.
size_t SideOf(const Neighbours& around) {
  return !around.Has(RightDown) ? 0 : !around.Has(LeftUp) ? 1 : !around.Has(LeftDown) ? 2 : 3;
}

void CutIntoPieces(const Side& side, std::vector<WallSegment>& segments) {
  const auto cells = static_cast<int>(side.cells.size());
  if (cells == 0) return;
  // Pieces are one to three cells long, so at least a third of the cells, rounded up, is needed: 7
  // cells give 3 to 7 pieces.
  const int pieces = OtherTool::GenerateNormalRandomInRange(sharedRandom(), (cells + 2) / 3, cells);
  int at = 0;
  for (int length : OtherTool::GenerateRandomCards(sharedRandom(), cells, pieces, 1, 3)) {
    const char* name = length == 1 ? "一格" : length == 2 ? "两格" : "三格";
    // A piece sits at the first cell of its run: lengths 3, 1, 3 start at cells 0, 3 and 4. Its
    // index counts along the side, so it may repeat on another side.
    segments.push_back({side.cells.at(static_cast<size_t>(at)), at, name, side.mirrored, side.facing});
    at += length;
  }
}

const Material* Outline() { return PrefabManager::sprite_white_outline(); }

}  // namespace

// A footprint of 12 by 12 gets coarse cells of 4 and a fence of 3 by 3; one of 10 by 12 stays at 2
// and gets 5 by 6.
FenceLayout::FenceLayout(IntVec2 buildScale, Vec3 position, bool flipX)
    : cellScale(buildScale.x >= 12 && buildScale.y >= 12 ? 4 : 2) {
  const IntVec2 size = buildScale / cellScale;
  const Footprint cells =
      Building::GetBuildPointLocalPosition(size, Building::cellSize * static_cast<float>(cellScale), position, flipX);
  std::array<Side, 4> sides{{{LeftUp}, {RightDown}, {RightUp}, {LeftDown}}};
  for (int index : cells.indices) {
    const Vec3 cell = cells.positions[static_cast<size_t>(index)];
    const Neighbours around{Building::GetAdjacentIndices(size, flipX, index)};
    // Four neighbours mean an inner cell and two a corner; the rest, with three, one or none,
    // belong to a side.
    if (around.all.size() == 4) {
      centers.push_back(cell);
    } else if (around.all.size() == 2) {
      wallSegments.push_back({cell, index, CornerName(around)});
    } else {
      Side& side = sides[SideOf(around)];
      side.mirrored = around.Has(RightDown, LeftUp);
      side.cells.push_back(cell);
    }
  }
  // A fence only two cells wide has no inner cell, so its middle serves as the one spot for dust.
  if (centers.empty() && size.x >= 2 && size.y >= 2) centers.push_back(position);
  for (const Side& side : sides) CutIntoPieces(side, wallSegments);

  const auto count = static_cast<int>(wallSegments.size());
  // With two or more cells each way the corners fill places 0 to 3, so starting at 4 picks a
  // straight piece. With fewer than five segments any may be chosen.
  bench = randomInt(count >= 5 ? 4 : 0, count - 1);
}

// The offsets fit a cellScale of 2 and double at 4: a two-cell piece then gives 0.956 and 0.84,
// with x negated when mirrored. An empty layout makes at() throw.
Vec3 FenceLayout::WorkSpot() const {
  const WallSegment& at = wallSegments.at(static_cast<size_t>(bench));
  Vec2 offset = at.SpriteName == "一格"   ? Vec2{0.15f, 0.264f}
                : at.SpriteName == "两格" ? Vec2{0.478f, 0.42f}
                : at.SpriteName == "三格" ? Vec2{0.85f, 0.58f}
                                          : Vec2{0, 0.3f};
  if (at.flipX) offset.x = -offset.x;
  return at.Position + offset * (static_cast<float>(cellScale) * 0.5f);
}

// ---- the fence ------------------------------------------------------------------------------------------------------

void SiteLook::onWake() { site_ = get<AbandonedBuilding>(); }

void SiteLook::ClearVisual() {
  // Stopped first, because the routine still works on the pieces destroyed next. The clouds go
  // with them, being children of 围墙 too; the hammer hangs elsewhere and stays.
  raising_.stop();
  for (Object* piece : site_->围墙->children()) piece->destroy();
  围墙图片.clear();
  clouds_.clear();
}

void SiteLook::RefreshVisual(bool anim) {
  ClearVisual();
  const Vec3 middle = object().position();
  fence_ = FenceLayout(site_->buildScale, middle, site_->flipX());
  // Must come before WorkSpot, which needs a segment.
  if (fence_.wallSegments.empty()) return;

  const WallSegment& bench = fence_.wallSegments[static_cast<size_t>(fence_.bench)];
  const Vec3 spot = fence_.WorkSpot();
  施工面向 = bench.Direction;
  // The way begins 0.2 farther from the middle than the spot itself, so it leads in from outside.
  site_->SetWorkWay(spot + (spot - middle).normalized() * 0.2f, spot);
  for (const WallSegment& segment : fence_.wallSegments)
    围墙图片.emplace_back(&AddPiece(segment, &segment == &bench && fence_.bench > 3));
  if (anim) raising_ = run(ReFreshVisualSync());
}

Sprite& SiteLook::AddPiece(const WallSegment& segment, bool withBench) {
  Object* piece = Object::create(format("围墙_{0}", segment.index), site_->围墙);
  piece->setPosition(segment.Position);
  Sprite& sprite = *piece->add<Sprite>();
  const std::string name = segment.SpriteName + (withBench ? "_带凳子" : "");
  sprite.picture = Resources::load<Picture>("buildings/Sprites/建筑中/" + name);
  constexpr float drawnCellWidth = 256;  // pixels
  const float cellWidth = Building::cellSize.x * static_cast<float>(fence_.cellScale);
  // Makes 256 pixels of the picture as wide as one fence cell: at 100 pixels per unit and a cell 2
  // units wide, 2 * 100 / 256 gives 0.78.
  const float scale = cellWidth * sprite.picture->pixelsPerUnit / drawnCellWidth;
  piece->setLocalScale({scale, scale, scale});
  // Two mirrorings cancel out, hence the comparison.
  sprite.flipX = site_->flipX() != segment.flipX;
  sprite.order = GameConfig::OrderAt(segment.Position.y);
  return sprite;
}

// Piece after piece lights up, then the whole drops into place.
Routine SiteLook::ReFreshVisualSync() {
  site_->围墙->setLocalPosition({0, 0.1f});
  for (const Ref<Sprite>& piece : 围墙图片) piece->object().setActive(false);
  std::vector<Ref<Object>> highlights;
  for (const Ref<Sprite>& piece : 围墙图片) {
    Sprite* light = clone(*piece, site_->围墙);
    light->material = Outline();
    // The copy comes from a piece that was just switched off, so it has to be switched on itself.
    light->object().setActive(true);
    highlights.emplace_back(&light->object());
    co_await seconds(0.05);
    piece->object().setActive(true);
  }
  tween(site_->围墙).moveLocalYTo(0, 0.05f);
  // Outlasts the drop of 0.05 seconds, so the highlights vanish only after the fence has landed.
  co_await seconds(0.1);
  for (const Ref<Object>& light : highlights) light->destroy();
}

// ---- dust and hammer ------------------------------------------------------------------------------------------------

void SiteLook::CreateClouds(bool anim) {
  // Clouds that CloseClouds hid are shown again, not made anew; `anim` matters only when there are
  // none yet.
  for (const Ref<Object>& cloud : clouds_) cloud->setActive(true);
  if (!clouds_.empty()) return;
  for (Vec3 spot : fence_.centers) AddCloud(spot, anim);
}

void SiteLook::AddCloud(Vec3 spot, bool anim) {
  Particles* cloud = clone(*Resources::loadTemplate<Particles>("Prefabs/Other/cloud_1"), site_->围墙);
  const bool tiny = fence_.cellScale == 2 && fence_.centers.size() == 1;
  cloud->order = GameConfig::OrderAt(spot.y);
  // The factor is 2.6 for coarse cells, 1.3 for fine ones, and 0.65 when a fine fence has a single
  // spot.
  cloud->size *= static_cast<float>(fence_.cellScale) * 1.3f / (tiny ? 4 : 2);
  cloud->ahead = randomFloat();
  cloud->object().setPosition(anim ? object().position() : spot);
  if (anim) tween(cloud).moveTo(spot, 0.1f);
  cloud->clear();
  cloud->play();
  clouds_.emplace_back(&cloud->object());
}

void SiteLook::CloseClouds() {
  HideHammer();
  for (const Ref<Object>& cloud : clouds_) cloud->setActive(false);
}

void SiteLook::HideHammer() {
  if (锤子_) 锤子_->object().setActive(false);
}

void SiteLook::onFrame() {
  // The countdown is asked last, so it is left alone while nobody works.
  if (site_->isWorking && !site_->超小碎块 && buildingEffectCd.IfCountdownOverThenFlush()) Strike();
}

void SiteLook::Strike() {
  // A site with a single cloud never shows the hammer.
  if (site_->IsBuildOK() || clouds_.size() < 2) return HideHammer();
  if (!锤子_) 锤子_ = clone(*Resources::loadTemplate<Animator>("Prefabs/Other/锤子"), &object());
  锤子_->object().setActive(true);
  锤子_->object().setPosition(OtherTool::RandomPick(clouds_)->position() + Vec3(0, 0.3f) + randomInDisc() * 0.1f);
  锤子_->play("建造锤");
  // Shorter than the countdown of 0.65, so the hammer is gone for a moment before the next blow.
  UpdateEx::DelayRun(this, 0.55f, [this] { HideHammer(); });
}

// ---- the finished work ----------------------------------------------------------------------------------------------

void SiteLook::Pulse(Sprite& sprite, Color to) {
  sprite.color = lightGrey.withAlpha(0.5f);
  sprite.material = Outline();
  tween(sprite).colorTo(to, 1).ease(Ease::InOutSine).backAndForth();
}

Object& SiteLook::AddPreviewOf(const Renderer& model, const Building& target) {
  Object* copy = Object::create(model.object().name, site_->root());
  // Takes the part's offset from its template: a part at height 3 in a building at height 2 lands
  // 1 above the site's root.
  copy->setLocalPosition(model.object().position() - target.object().position());
  copy->setLocalScale(model.object().localScale());
  return *copy;
}

void SiteLook::ShowPreview() {
  const auto* target = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[site_->esdata->buildingName]);
  if (!target) return logError("没有完成建筑的预制体 {0}", site_->esdata->buildingName);

  // Each part becomes a bare object with only a Figure or a Sprite, so the template's other
  // components are not carried over.
  for (const Figure* model : target->object().allBelow<Figure>()) {
    Figure& figure = *AddPreviewOf(*model, *target).add<Figure>();
    figure.setData(model->data());
    figure.play("idle", true);
    figure.order = site_->SortingOrder();
    figure.color = lightGrey;
    figure.dark = {1, 1, 1, 1};
    tween(figure).colorTo(darkGrey, 1).ease(Ease::Linear).backAndForth();
  }
  for (const Sprite* model : target->object().allBelow<Sprite>()) {
    Sprite& sprite = *AddPreviewOf(*model, *target).add<Sprite>();
    sprite.picture = model->picture;
    sprite.order = site_->SortingOrder();
    Pulse(sprite, {});
  }
  target->ShowForm(*site_->root(), site_->esdata->buildLevel);
  for (const Ref<Sprite>& piece : 围墙图片) {
    piece->color = {1, 1, 1, 0.5f};
    piece->material = Outline();
    piece->dark = OtherTool::HexToColor("#494949");
  }
}
