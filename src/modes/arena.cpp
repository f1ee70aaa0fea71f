/*
 * Runs one fight from placing the fighters to showing the result. Begin starts the clock, the
 * camera move and the HUD; from then on onFrame asks Decision until there is an end and hands it
 * to Finish. Finish freezes the clock, slows the game, lets the mode settle its rewards and starts
 * Conclude, which closes the HUD and shows the result later. isBattle ties this together: it gates
 * the decision, the late HUD and the choice of clock.
 */
#include "modes/arena.h"

#include "battle/fight/battle_map.h"
#include "battle/fight/fighters.h"
#include "disciples/relation_system.h"
#include "scenes/loading.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"
#include "world/units/body.h"

REFLECT(Arena) { AUTHORED(map, leftBodySpawnPoints, rightBodySpawnPoints, cameraStartPoint, cameraEndPoint); }

// ---- setting up ---------------------------------------------------------------------------------------------------

void Arena::Enter(const std::string& scene, Callback<void()> arrived) {
  CanvasManager::singleton()->ClearAllUI();
  Loading::LoadScene(scene, std::move(arrived));
}

void Arena::AllowMapInput(bool allowed) {
  if (const auto input = PlayerInteractionManager::singleton()) input->Active = allowed;
}

// Stopping concluding_ keeps the result of an abandoned fight from opening over the emptied stage.
void Arena::ClearBattle() {
  isBattle = false;
  concluding_.stop();
  TeamBattleCanvas::ClearUnit();
  map->Clear();
}

void Arena::Place(CharacterRecords records, Side side, const std::vector<Ref<Object>>& points) {
  Fighters::SortByReach(records);
  for (size_t i = 0; i < records.size(); ++i) {
    // With 3 points the fourth fighter shares the first one's place. A side that has fighters
    // needs at least one point.
    Body* body = map->AddFighter(records[i], side, points.at(i % points.size())->position());
    body->AllSkillOnFirstCD();
    body->EnterBattle(map);
  }
}

void Arena::AddEnemies(CharacterRecords records) {
  Place(std::move(records), Side::Enemy, rightBodySpawnPoints);
  boss = map->enemyBody.empty() ? nullptr : map->enemyBody.front();
}

void Arena::AddPlayers(CharacterRecords records) { Place(std::move(records), Side::Player, leftBodySpawnPoints); }

void Arena::AddTeam(const Team& team) {
  team.Refresh();
  AddPlayers(team.Copies());
  // Works on the bodies on the map, so the players must have been added before.
  RelationSystem::singleton()->RelationEffectBuff(map->playerBody);
}

void Arena::Begin() {
  isBattle = true;
  // Lies in the future during the intro; UsedTime answers 0 until then.
  clockStart_ = Time::game() + rules.intro;
  chunkCd = Countdown(rules.testInterval);
  MoveCameraIn();
  // Must come before ShowHud, or it would clear the new HUD too.
  CanvasManager::singleton()->ClearAllUI();
  ShowHud();
}

void Arena::MoveCameraIn() {
  CameraManager& camera = *CameraManager::singleton();
  // A move left over from before would pull against the new one.
  killTweens(camera.cameraFollowPoint);
  camera.cameraFollowPoint->setPosition(cameraStartPoint->position());
  tween(camera.cameraFollowPoint).moveTo(cameraEndPoint->position(), rules.cameraMove);
  camera.ChangeOrthographicSizeSmoothly(CameraManager::战斗时聚焦大小 + rules.extraViewSize, rules.zoomEase,
                                        rules.zoomTime);
  camera.CanDragCamera = false;
}

void Arena::ShowHud() {
  // With a limit of 90 and 30 used it shows 60; without a limit it counts up.
  const auto clock = [this] { return rules.timeLimit > 0 ? std::max(rules.timeLimit - UsedTime(), 0.0f) : UsedTime(); };
  const auto show = [this, clock](TeamBattleCanvas& hud) {
    if (!isBattle) return;  // decided before it had loaded
    hud.Open(CanvasType::FullPanel);
    hud.Show(rules.hud, map->playerBody, rules.bossBar ? boss.get() : nullptr, {this, clock}, {});
    OnHudShown(hud);
  };
  TeamBattleCanvas::GetSingleton({this, show});
}

// ---- the end ------------------------------------------------------------------------------------------------------

float Arena::UsedTime() const {
  return static_cast<float>(std::max((isBattle ? Time::game() : clockEnd_) - clockStart_, 0.0));
}

void Arena::onFrame() {
  if (!isBattle) return;
  // Noted before the decision, because Finish may send the camera there in this same frame.
  if (boss) bossPlace_ = boss->gravityCenterPosition();
  if (const auto end = Decision()) Finish(rules.alwaysVictory ? End::Victory : *end);
}

std::optional<ArenaEnd> Arena::Decision() {
  const bool timeIsUp = rules.timeLimit > 0 && UsedTime() > rules.timeLimit;
  // The countdown spaces out the looks at the fighters, but a time limit that has run out is acted
  // on in any frame.
  if (!chunkCd.IfCountdownOverThenFlush() && !timeIsUp) return std::nullopt;
  // An enemy counts until he has fallen; with the last of both sides down, that is worth waiting for.
  if (map->enemyWorkSpace.empty()) return End::Victory;
  // Enemies that are down but still in the work space hold the decision back, even if no player
  // stands. Once the time is up it is a victory without waiting for them.
  if (rules.waitsForTheFalling && !map->AnyStanding(Side::Enemy))
    return timeIsUp ? std::optional(End::Victory) : std::nullopt;
  if (!map->AnyStanding(Side::Player)) return End::Defeat;
  return timeIsUp ? std::optional(End::Draw) : std::nullopt;
}

void Arena::Finish(End end) {
  // Both this and clockEnd_ are set before Settle, so that UsedTime already answers the final time
  // there.
  isBattle = false;
  clockEnd_ = Time::game();
  TeamBattleCanvas::ClearUnit();
  if (const auto hud = TeamBattleCanvas::singleton()) hud->canPause = false;
  SlowDown(end);
  guarded(object().name, [&] { Settle(end); });  // whatever fails there, the player gets his way out
  // The handle is kept for ClearBattle to stop.
  concluding_ = run(Conclude(end));
}

void Arena::SlowDown(End end) {
  const bool heavy = end == End::Defeat && rules.heavyDefeat;
  Time::setScale(heavy ? 0.3f : 0.5f);
  CameraManager& camera = *CameraManager::singleton();
  if (rules.endsOnBoss) {
    killTweens(camera.cameraFollowPoint);
    camera.cameraFollowPoint->setPosition(bossPlace_);
  }
  camera.ChangeOrthographicSizeSmoothly(CameraManager::战斗时锁定角色聚焦大小, -1);
  camera.Shake(1, {0, heavy ? -1.0f : 1.0f}, 1, heavy ? 0.5f : 0.2f, 0.2f);
}

Routine Arena::BackToSpeed() {
  // Real seconds: at half speed, 2 game seconds would last 4.
  co_await unscaledSeconds(2);
  // If another fight has begun meanwhile, its speed is left alone.
  if (!isBattle) Time::setScale(1);
}

Routine Arena::Conclude(End end) {
  // Here the speed recovers on its own while the result waits for the upload alone. In the other
  // case the two seconds begin only after the upload.
  if (!rules.resultAwaitsSlowMotion) run(BackToSpeed());
  while (uploading) co_await nextFrame();
  if (rules.resultAwaitsSlowMotion) co_await BackToSpeed();
  if (const auto hud = TeamBattleCanvas::singleton(); hud && hud->object().active()) hud->Close();
  ShowResult(end);
}

void Arena::BackMainMap() {
  ClearBattle();
  LeaveForMain();
}

void Arena::LeaveForMain() {
  // The menu opens on arrival, since Enter clears the UI before it loads.
  Enter("Main", [] { CanvasManager::singleton()->OpenMenuUI(); });
}

Callback<void()> Arena::LeaveStage() {
  ClearBattle();
  CanvasManager::singleton()->OpenMenuUI();
  return {this, &Arena::BackMainMap};
}
