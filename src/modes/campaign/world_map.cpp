/*
 * Puts the master on a world's map, walks him to the player's taps and decides what a marker, a
 * story point or the gate does when it is used. The map manager's start fixes the order: body,
 * position, HUD, waiting callbacks, then the plot. Markers and story points keep no progress of
 * their own; they ask Campaign() and redraw themselves when its difficulty event fires. An
 * interaction that may not go ahead ends in Refuse with the reason, otherwise it opens the fight
 * window, plays the plot or changes the map.
 */
#include "modes/campaign/world_map.h"

#include "battle/fight/fighters.h"
#include "core/tell_player.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "modes/campaign/level_rules.h"
#include "modes/campaign/windows/main_map_select_canvas.h"
#include "modes/campaign/windows/world_select_fight_canvas.h"
#include "modes/campaign/world_fight_map.h"
#include "modes/campaign/world_fight_map_manager.h"
#include "sect/kingdom_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/disciple_views.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"

REFLECT(WorldS1Map) {}
REFLECT(WorldMapManager) { AUTHORED(map, canWalkMap, bodyInitPoint, specialHintParent); }
REFLECT(WorldLevelHint) {
  AUTHORED(worldID, level, root, canvas, foot, 未完成Sprite, 普通Sprite, 困难Sprite, 星星框, 普通星星, 困难星星,
           星星列表, _sortingGroup, _spriteRenderer, levelText);
}
REFLECT(SpecialPlotHint) { AUTHORED(worldId, level); }
REFLECT(SpecialPlotMgr) {}
REFLECT(NextMapHint) {}
REFLECT(卷轴背景Mgr) { AUTHORED(卷动速度); }
REFLECT(NewMoveAgent) {}

namespace {

// The level after the last one won in the chosen difficulty, or that last one itself once nothing
// follows it.
LevelPlace Newest() { return Campaign().GetLastLevel(Campaign().NowDifficulty()); }

}  // namespace

// ---- the map and the master ---------------------------------------------------------------------------------------

void WorldS1Map::onWake() {
  figureSize = 1;  // any larger, the master would hide the sign at which he stands
  BattleMap::onWake();
  FirstFlashNativePath();
}

BattleAI* WorldS1Map::AddAI(Body& body, Side) {
  auto* ai = body.object().add<WorldBattleAI>();
  ai->isActive = false;
  return ai;
}

// The plot begins after the HUD, which would come to lie over it, and before a reward finds the map bare.
void WorldMapManager::onStart() {
  // The body must exist before it is placed, for SetKindomBodyPosition does nothing without one.
  CreateBody();
  SetKindomBodyPosition();
  CanvasManager::singleton()->OpenMenuUI();
  // The event is static and outlives the scene, so its callbacks are taken out before they run;
  // otherwise they would run again on the next map.
  OnStartOnceCallback.take()();
  EnterPlot();
}

void WorldMapManager::CreateBody() {
  const auto& master = KingdomManager::singleton()->kingdomMgrData.monsterData;
  // Without a master kingdomBody stays empty, and both the placing and the taps are skipped.
  if (!master) return;
  kingdomBody = map->AddFighter(Fighters::Copy(*master), Side::Player, bodyInitPoint->position());
  kingdomBody->SetColliderEnable(false);  // taps go past him
  kingdomBody->onStartSetFace = {1, -1};
  kingdomBody->sortingGroup()->layer = SortingLayer::Cloud;
  kingdomBody->sortingGroup()->order = 98;
}

WorldLevelHint* WorldMapManager::FindHint(int worldID, int level) const {
  for (WorldLevelHint* hint : object().allBelow<WorldLevelHint>(true))
    if (hint->place() == LevelPlace{worldID, level}) return hint;
  return nullptr;
}

// Looking at a world before the newest one puts him at its highest marker: with 3-4 the newest and
// world 2 on show, the search starts at 2-0 and climbs to, say, 2-10. If the place found has no
// marker on this map, he stands at bodyInitPoint.
void WorldMapManager::SetKindomBodyPosition() {
  if (!kingdomBody) return;
  LevelPlace place = Newest();
  if (const int visited = Campaign().NowWorldId; visited < place.worldId) {
    place = {visited, 0};
    for (const WorldLevelHint* hint : object().allBelow<WorldLevelHint>(true))
      if (hint->worldID == visited) place = std::max(place, hint->place());
  }
  const WorldLevelHint* hint = FindHint(place.worldId, place.level);
  const Vec3 position = hint ? hint->object().position() - Vec3{0, 0.5f} : bodyInitPoint->position();
  // A walk still under way could carry him off again from his new place, so it ends before the
  // jump.
  kingdomBody->moveAgent()->StopSmoothMove();
  kingdomBody->object().setPosition(position);
  CameraManager::singleton()->cameraFollowPoint->setPosition(position);
}

// Compares by world position, so the two tilemaps need not number their cells alike.
bool WorldMapManager::IsOverlayTileOnTilemap(const TileMap& tilemap, const OverlayTile& overlayTile) {
  return tilemap.tile(tilemap.layout().cellAt(overlayTile.worldPosition));
}

void WorldMapManager::onFrame() {
  if (!PlayerInteractionManager::singleton()->tap || !kingdomBody) return;
  const Vec3 goal = CameraManager::singleton()->lastMouseDownWorldPosition;  // the map may have slid along since
  // The tap is first brought to its cell on the ground layer; where canWalkMap has no tile at that
  // cell, he stays where he is.
  if (IsOverlayTileOnTilemap(*canWalkMap, *map->GetPathOverlayTile(map->GetCellIndex(goal, TilemapLayer::GroundBase))))
    kingdomBody->moveAgent()->SmoothMoveTo(goal, {}, 1, MoveType::走动);
}

// Reads the plots that SetPlot has filled in, so that must run first. A wave of -1 marks a plot
// that belongs to no wave of a fight.
const Plot* WorldMapManager::GetNowPlot() {
  for (const Plot& plot : Campaign().nowWorldLevelConfigSo.剧情)
    if (plot.出现波次 == -1 && plot.plotType == 剧情类型::地图剧情) return &plot;
  return nullptr;
}

void WorldMapManager::EnterPlot() {
  WorldFightMapManager::SetPlot();
  const Plot* plot = GetNowPlot();
  if (!plot || Campaign().IsHard()) return;
  // Raised before the plot starts: should the plot end within the call, the callback's false must
  // come last.
  isDialog = true;
  plot->EnterPlot({this, [this] { isDialog = false; }});
}

void 卷轴背景Mgr::onWake() {
  Sprite& sprite = *get<Sprite>();
  // The look is copied while the sprite still points at the shared material. After the next line
  // it would be copied from itself, and the drift in onFrame must not touch the shared one.
  static_cast<Look&>(material) = *sprite.material;
  sprite.material = &material;
}

// ---- a level's marker ---------------------------------------------------------------------------------------------

void WorldLevelHint::onStart() {
  // The event tells only of changes, so the first drawing is done by hand.
  Campaign().OnDifficultyUpdate.add(this, &Self::Refresh);
  Refresh();
}

// Also keeps the row for Refresh, which may use it only when this returns true. The collider goes
// off with the picture, so a hidden marker takes no taps.
bool WorldLevelHint::ShowOrHide() {
  worldLevelConfig = Campaign().GetWorldLevelConfig(worldID, level);
  root->setActive(worldLevelConfig);
  canvas->setActive(worldLevelConfig);
  get<Collider>()->setEnabled(worldLevelConfig);
  return worldLevelConfig;
}

void WorldLevelHint::Refresh() {
  if (!ShowOrHide()) return;
  // With 2-3 the newest, 2-3 itself is open and 2-4 is locked; a locked marker shows no stars at
  // all.
  const bool locked = place() > Newest(), hard = Campaign().IsHard();
  levelText->text = format("{0}-{1}", worldID, level);
  _spriteRenderer->picture = locked ? 未完成Sprite : hard ? 困难Sprite : 普通Sprite;
  ShowStars(星星列表, Campaign().GetLevelStar(*worldLevelConfig), hard ? 困难星星 : 普通星星, 星星框);
  for (const Ref<Image>& star : 星星列表) SetShown(star, !locked);
}

bool WorldLevelHint::EnterInteraction() { return CallEnterInteraction(CanvasType::PopUpPanel); }

bool WorldLevelHint::CallEnterInteraction(CanvasType type) {
  const LevelPlace newest = Newest();
  logDebug("可以挑战的最新一关:{0}_{1}", newest.worldId, newest.level);
  if (place() > newest) return Refuse("请先完成前置关卡");
  if (std::string tips; Campaign().IsHard() && !Campaign().CheckHardCanFight(worldID, level, tips))
    return Refuse(tips, 2);
  // A story point is filed under the level it follows, so entering level 5 asks for the one after
  // level 4.
  if (const auto name = LevelRules::DueSpecialPlot({worldID, level - 1})) {
    const auto manager = WorldMapManager::singleton();
    // The point's object bears its name, so it can be found and pulsed to show the way. Without it
    // the message still appears.
    if (const Object* point = manager ? manager->specialHintParent->find(*name) : nullptr)
      point->get<SpecialPlotHint>()->Pulse();
    return Refuse(format("请先前往{0}完成特殊剧情", *name));
  }
  WorldSelectFightCanvas::Present(type, worldID, level);
  return true;
}

// ---- story points and the gate ------------------------------------------------------------------------------------

void SpecialPlotHint::Pulse() {
  // A pulse still running is dropped, or two would pull at the scale together. The new one ends at
  // 1 from wherever it starts.
  killTweens(object());
  sequence(object()).then(tween(object()).scaleTo(1.2f, 0.3f)).then(tween(object()).scaleTo(1, 0.2f));
}

bool SpecialPlotHint::EnterInteraction() {
  if (Campaign().esData.GetSpecialPlotSaveData(worldId, level)) return Refuse("剧情已经看过了");
  // Goes by normal progress whatever difficulty is chosen; having won a later level is enough too.
  if (Campaign().GetLastCompletedLevel(难度::普通) < LevelPlace{worldId, level})
    return Refuse(format("请先完成{0}-{1}关卡", worldId, level));
  EnterSpecialPlot();
  return true;
}

void SpecialPlotHint::EnterSpecialPlot() {
  const auto plot = LevelRules::BuildPlot({worldId, level}, 剧情类型::特殊点剧情);
  // The exchange stands last on purpose: were playing_ set before the other checks, a refusal
  // would leave it true and block the point from then on.
  if (!plot || Campaign().IsHard() || std::exchange(playing_, true)) return;
  plot->EnterPlot({this, [this] {
                     playing_ = false;
                     // Marked as seen only when the plot ends, so one that was broken off can be
                     // played again.
                     Campaign().esData.UpdateSpecialPlotSaveData(worldId, level, true);
                   }});
}

void SpecialPlotMgr::onStart() {
  Campaign().OnDifficultyUpdate.add(this, &Self::UpdateHint);
  UpdateHint();
}

void SpecialPlotMgr::UpdateHint() {
  for (SpecialPlotHint* hint : object().allBelow<SpecialPlotHint>(true)) SetShown(hint, !Campaign().IsHard());
}

bool NextMapHint::EnterInteraction() {
  WorldSystem& campaign = Campaign();
  const int next = campaign.NowWorldId + 1;
  // Worlds count from 1, so the number of names is also the last world: with 5 names, world 6 is
  // refused.
  if (next > std::ssize(campaign.WorldLevelSo->世界地图名字List)) return Refuse("暂未开放,敬请期待");
  if (std::string why; !MainMapSelectCanvas::判断地图是否能开启(campaign.NowDifficulty(), next, why))
    return Refuse(why);
  campaign.GoToMap(next);
  return true;
}
