/*
 * Plays the map's side of a run: the team walks in, the ways on are shown, and the team walks out.
 * EnterRoom and GoNextWay both start each unit's walk with Send and keep the camera on the first
 * of the team with Follow. They share the process's playerBodies, which AddHumanBody fills, Forget
 * thins out, and EnterRoom sorts. Much of the rest is timed: camera, stairs, mask and colliders
 * change in steps that must fit the length of the walk.
 */
#include "modes/realm/realm_map.h"

#include <numbers>

#include "battle/character.h"
#include "battle/effects/ring_pool.h"
#include "battle/fight/battle_ai.h"
#include "battle/skill.h"
#include "core/time/update_ex.h"
#include "disciples/character_data.h"
#include "engine/ui/graphic.h"
#include "modes/realm/process.h"
#include "modes/realm/rooms.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"

REFLECT(WayBtn) { AUTHORED(index); }

// ---- the mask -----------------------------------------------------------------------------------------------------

REFLECT(CircleMaskController) { AUTHORED(circleMaskMaterial, maxRadius, minRadius, position, duration); }

void CircleMaskController::onWake() {
  static_cast<Look&>(own_) = *circleMaskMaterial;
  curtain_ = getBelow<Graphic>(true);
  curtain_->material = &own_;
}

// A change still under way is stopped first, or two routines would set the radius in the same
// frame. The new one starts from startRadius, wherever the old one had got to.
void CircleMaskController::Begin(float startRadius, float endRadius) {
  changing_.stop();
  changing_ = run(ChangeRadius(startRadius, endRadius));
}

Routine CircleMaskController::ChangeRadius(float startRadius, float endRadius) {
  // With a duration of 0 the loop is skipped, so nothing is divided by zero and the end radius is
  // set at once.
  for (float elapsed = 0; elapsed < duration; elapsed += Time::delta()) {
    SetRadius(lerp(startRadius, endRadius, elapsed / duration));
    co_await nextFrame();
  }
  // The loop ends before its share reaches 1, so the exact end is set here. On opening, only this
  // brings the radius up to maxRadius, at which the curtain is switched off.
  SetRadius(endRadius);
}

void CircleMaskController::SetRadius(float radius) {
  own_.radius = radius;
  SetInputPosition(position);
  curtain_->setEnabled(radius < maxRadius);  // wide open, it would fill the screen with nothing
}

// ---- rooms and units ----------------------------------------------------------------------------------------------

REFLECT(MiJinMap) {
  AUTHORED(leftBodySpawnPoints, rightBodySpawnPoints, 右上离开坐标, 左上离开坐标, 右下离开坐标, 楼梯, 路线指引动画,
           路线图标, 路线图标图片);
}

namespace {

constexpr std::string_view haste = "离开房间临时加成";

// A unit without a main skill counts as having a reach of 2.
int ReachOf(const Ref<Body>& body) { return body->MainSkill() ? body->MainSkill()->aiArgs.attackDist : 2; }

// Half a ring in front of the fire or the chest.
Vec3 PlaceInRing(size_t index, size_t count) {
  // Four units stand at 20, 65, 110 and 155 degrees. The first gets x = 2 * 0.94 + 0.5 = 2.38 and
  // y = -0.34; as only x is doubled, the ring is flattened.
  const float degrees = 180 / static_cast<float>(count) * static_cast<float>(index) + 20;
  const float angle = degrees * std::numbers::pi_v<float> / 180;
  return {2 * std::cos(angle) + 0.5f, -std::sin(angle)};
}

}  // namespace

MiJinMap::MiJinMap() {
  bossColliderSize = 1;
  keepsFallen = true;  // until they have fallen: see Forget
}

void MiJinMap::onWake() {
  roomPrefabs = LoadTemplateLibrary("PrefabLibrary/MiJinRoom", enumerationOf(MiJinRoomType{}));
  logDebug("加载预制体：{0}", roomPrefabs.size());
  BattleMap::onWake();
}

// The room draws from a generator of its own, so the same seed, type and difficulty start it on
// the same sequence, whatever else has been drawn in the run. A run must be set in data() before.
MiJinRoom* MiJinMap::CreateRoom(MiJinRoomType roomType, int roomSeed) {
  const MiJinProcessData& data = *MiJinGameProcess::data();
  MiJinRoom* room = roomPrefabs.at(static_cast<size_t>(roomType))->clone(&object())->get<MiJinRoom>();
  room->object().setPosition({});  // the map's own origin is a corner of its grid
  Random random(static_cast<uint64_t>(roomSeed));
  room->Init(random, data.秘境难度, data.是否为大秘境, roomType);
  return room;
}

void MiJinMap::RemoveRoom(MiJinRoom& room) { room.object().destroy(); }

// The unit joins the run's list before the relics take effect on it. It leaves both lists only
// when its death is reported with destroyed set, so until then loops over the team still meet the
// fallen.
void MiJinMap::AddHumanBody(Body* body) {
  BattleMap::AddHumanBody(body);
  body->get<BattleAI>()->relaxTime = enterAnimTime;
  MiJinGameProcess& process = *MiJinGameProcess::singleton();
  process.playerBodies.push_back(body);
  process.OnAddPlayerBodyCallAllEffectOn(body);
  body->mOnDeath.add(this, [this](Body* fallen, bool destroyed) {
    if (destroyed) Forget(fallen);
  });
}

void MiJinMap::Forget(Body* fallen) {
  std::erase(MiJinGameProcess::singleton()->playerBodies, Ref<Body>(fallen));
  Map::RemoveHumanBody(fallen);
}

// OnEnemyDeath is raised before the removal, so its listeners still find the fallen enemy on the
// map.
void MiJinMap::AddEnemyBody(Body* body) {
  BattleMap::AddEnemyBody(body);
  body->mOnDeath.add(this, [this](Body* fallen, bool destroyed) {
    OnEnemyDeath(fallen);
    if (destroyed) RemoveEnemyBody(fallen);
  });
}

void MiJinMap::SetTeamSolid(bool solid) {
  for (const Ref<Body>& body : playerBody)
    if (body && !body->isDeath) body->SetColliderIsTrigger(!solid);
}

// ---- walking in and out -------------------------------------------------------------------------------------------

void MiJinMap::Send(Body& body, Vec3 target) {
  body.onStartSetFace = {1, 1};
  body.AllSkillOnFirstCD();
  body.get<BattleAI>()->relaxTime = enterAnimTime;
  body.OnMoveUp(true);
  // As triggers the walkers pass through each other. Whoever calls Send has to make them solid
  // again afterwards.
  body.SetColliderIsTrigger(true);
  body.moveAgent()->MoveTo(GetPathOverlayTile(target), {}, 0);
}

void MiJinMap::Follow(Body* leader, float delay, std::function<void()> afterwards) {
  UpdateEx::Add({.owner = this,
                 .delay = delay,
                 .timeLength = enterAnimTime,
                 .updateAction =
                     [leader = Ref<Body>(leader)](float) {
                       // The leader may be destroyed on the way; the camera point then stays where
                       // it was.
                       if (leader) CameraManager::singleton()->cameraFollowPoint->setPosition(leader->footPosition());
                     },
                 .afterAction = std::move(afterwards),
                 .updateType = UpdateEx::UpdateType::Fixed,
                 .teamName = mijinTeam});
}

void MiJinMap::EnterRoom(MiJinRoomType type, MiJinRoom& room, MiJinGameProcess& process) {
  const Ref<CameraManager> camera = CameraManager::singleton();
  camera->ChangeOrthographicSizeSmoothly(5, -1);
  LaterInRun(camera, 0.2f, [camera] { camera->ChangeOrthographicSizeSmoothly(orthographicSize, 1); });
  for (const Ref<Object>& stairway : 楼梯) stairway->setActive(false);
  ShowWays({});

  Bodies& team = process.playerBodies;
  // ReachOf dereferences each entry, so the empty ones must go before the sort.
  std::erase_if(team, [](const Ref<Body>& body) { return !body; });
  // The shortest reach comes first and equals keep their order: 5, 2, 2 becomes 2, 2, 5. The first
  // takes the first post and leads the camera.
  std::ranges::stable_sort(team, {}, ReachOf);
  const bool gathers = type == MiJinRoomType::奖励房 || type == MiJinRoomType::休息点;
  for (size_t i = 0; i < team.size(); ++i) {
    const Vec3 post = PointOf(leftBodySpawnPoints, i);
    // The start is measured from the post even if the unit then walks to the ring. PointOf wraps
    // around, so with five points the sixth unit shares the first.
    team[i]->object().setPosition(GetAdjacentOverlayTile(post, Direction::LeftDown, 40)->worldPosition);
    Send(*team[i], gathers ? PlaceInRing(i, team.size()) : post);
  }
  if (!team.empty()) {
    camera->cameraFollowPoint->setPosition(team[0]->footPosition());
    Follow(team[0].get(), 0, [this, camera, gathers, first = team[0]] {
      camera->CameraLookAt({}, {}, 1, orthographicSize);
      if (!gathers) return SetTeamSolid(true);
      if (first) first->SetColliderIsTrigger(false);  // the others are still walking, and he would be shoved along
    });
  }
  process.maskController->IncreaseRadius();
  梯子出现动画(左下楼梯());
  room.EnterRoom(process);
}

// The place in the list is the way: two types show the first two signs and hide the third, and an
// empty list hides them all.
void MiJinMap::ShowWays(const std::vector<MiJinRoomType>& types) {
  for (size_t way = 0; way < 路线指引动画.size(); ++way) {
    const bool offered = way < types.size();
    路线指引动画[way]->setActive(offered);
    路线图标.at(way)->object().setActive(offered);
    if (offered) 路线图标[way]->picture = 路线图标图片.at(static_cast<size_t>(types[way]));
  }
}

void MiJinMap::EnterSelectWay(const std::vector<MiJinRoomType>& nextTypes) {
  CameraManager::singleton()->ChangeOrthographicSizeSmoothly(farOrthographicSize, 1);
  ShowWays(nextTypes);
}

// The chosen way keeps its sign, without the icon, until the next EnterRoom clears it.
void MiJinMap::LeaveSelectWay(选择房间位置 nextIndex) {
  ShowWays({});
  路线指引动画.at(static_cast<size_t>(nextIndex))->setActive(true);
}

void MiJinMap::GoNextWay(MiJinGameProcess& process, 选择房间位置 nextIndex) {
  const auto way = static_cast<size_t>(nextIndex);
  // Both arrays must follow the order of 选择房间位置. They are temporary, but hold pointers to what the
  // map keeps, so the results stay valid.
  const Points& exits = *std::array{&右上离开坐标, &左上离开坐标, &右下离开坐标}.at(way);
  Object* stairway = std::array{&右上楼梯(), &左上楼梯(), &右下楼梯()}.at(way);

  const Bodies& team = process.playerBodies;
  for (size_t i = 0; i < team.size(); ++i) {
    const Ref<Body> body = team[i];
    if (!body) continue;
    body->character()->HideHealthUI();
    body->character()->AddPropertyTempOffset(PropertyType::移动速度, haste, {.y = 0.75f});
    Send(*body, PointOf(exits, i));
    // Whoever falls on the way takes his record into his next unit.
    LaterInRun(this, 3.3f, [body, record = body->characterData()] {
      record->propertiesDict[PropertyType::移动速度].RemovePropertyTempOffset(haste);
      if (body) body->SetColliderIsTrigger(false);
    });
  }
  if (!team.empty() && team[0]) {
    CameraManager::singleton()->CameraLookAt(team[0]->footPosition(), {}, 0.2f, orthographicSize);
    Follow(team[0].get(), 0.2f, {});
  }
  LaterInRun(stairway, 1, [this, stairway] { 梯子出现动画(*stairway); });
  // With a duration of 1 the mask is shut after 4.3 seconds, before the walk of 4.5 is over.
  LaterInRun(process.maskController, 3.3f, [mask = process.maskController] { mask->DecreaseRadius(); });
}

void MiJinMap::梯子出现动画(Object& stairway) {
  stairway.setActive(true);
  // The last child rises first: of three steps, the first waits 0.3 seconds, the second 0.2 and
  // the third 0.1. A step's present position is taken as its goal, so this must not start again
  // while steps are still rising.
  auto stepsToCome = static_cast<float>(stairway.children().size());
  for (Object* step : stairway.children()) {
    const Vec3 place = step->position();
    step->setPosition(place - Vec3(0, 5));
    LaterInRun(step, 0.1f * stepsToCome--, [step, place] {
      tween(step).moveTo(place, 0.3f).onComplete({step, [step] {
                                                    tween(step).shake(0.1f, 0.3f);
                                                    CameraManager::singleton()->Shake(0.1f, {0, -1}, 0.2f, 0.1f, 0.2f);
                                                  }});
    });
  }
}
