/*
 * Drives one run as a state machine: a room is built and polled until it reports an outcome, a won
 * battle leads to a choice of relics, then the player picks a way and walks to the next room,
 * until the last room is done or the run is lost. The run's record is reached through data() and
 * lies outside this component, which keeps the live bodies, relics and the pool of relics still to
 * be offered. Delayed steps and windows that load late test the state again before they act,
 * because the player may have given up in between.
 */
#include "modes/realm/process.h"

#include <cfloat>
#include <climits>

#include "audio/sound_manager.h"
#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/fighters.h"
#include "core/per_game.h"
#include "core/time/update_ex.h"
#include "data/items/rewards.h"
#include "engine/ui/event_system.h"
#include "modes/arena.h"
#include "modes/fight_debt.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "modes/realm/rooms.h"
#include "modes/realm/windows/end_canvases.h"
#include "modes/realm/windows/relic_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "world/map/player_interaction_manager.h"
#include "world/units/body.h"

REFLECT(MiJinGameProcess) { AUTHORED(map, maskController, testSeed); }

namespace {

// Empty when there is no run; onStart then leaves the process in Ready.
PerGame<std::shared_ptr<MiJinProcessData>> latestRun;

void AllowPause(bool allowed) {
  if (const auto hud = TeamBattleCanvas::singleton()) hud->canPause = allowed;
}

遗物品阶 DrawGrade(const MiJinRoom& room) {
  using enum 遗物品阶;
  const auto draw = [](遗物品阶 lowest, const std::vector<float>& weights) {
    // The drawn index is added to the lowest grade, so the grades must have consecutive values. In
    // an elite room, index 0 gives C and index 2, weighted 0.1, the grade two above it.
    return static_cast<遗物品阶>(static_cast<int>(lowest) + OtherTool::RandomSequence(weights));
  };
  if (room.get<BossBattleMijinRoom>()) return draw(A, {0.7f, 0.3f});
  if (room.get<JingYinBattleMijinRoom>()) return draw(C, {0.5f, 0.4f, 0.1f});
  return draw(C, {0.8f, 0.2f});
}

}  // namespace

void LaterInRun(Owner owner, float seconds, std::function<void()> step) {
  // The step is filed under mijinTeam, so GiveUp can remove the run's waiting steps together.
  UpdateEx::DelayRun(owner, seconds, std::move(step), mijinTeam);
}

std::shared_ptr<MiJinProcessData>& MiJinGameProcess::data() { return *latestRun; }

// ---- beginning ----------------------------------------------------------------------------------------------------

void MiJinGameProcess::onWake() {
  maskController->object().setActive(true);
  random.reseed(static_cast<uint64_t>(testSeed));
  AddStates();
  TeamBattleCanvas::EndOnClickOnce.add(this, &Self::GiveUp);
  TeamBattleCanvas::mOnOpenRelics.add(this, [this] { MiJinYiWuBagCanvas::Present(CanvasType::PopUpPanel, *this); });
  TeamBattleCanvas::mOnOpenRunAwards.add(this, [] { MiJinAwardCanvas::Present(CanvasType::PopUpPanel); });
}

void MiJinGameProcess::AddStates() {
  // The callbacks passed to AddState are, in order, for entering, leaving and each update.
  const auto call = [this](void (Self::*step)()) { return Callback<void()>{this, step}; };
  state.AddState(State::Ready);
  state.AddState(State::EnterRoom, call(&Self::EnterRoom), call(&Self::LeaveRoom), call(&Self::UpdateRoom));
  state.AddState(State::BattleEndAward, call(&Self::BattleEndAward));
  state.AddState(State::SelectWay, call(&Self::EnterSelectWay), call(&Self::LeaveSelectWay),
                 call(&Self::UpdateSelectWay));
  state.AddState(State::GoNextWay, call(&Self::GoNextWay));
  state.AddState(State::Victory, call(&Self::Victory));
  state.AddState(State::Defeat, call(&Self::Defeat));
}

void MiJinGameProcess::onStart() {
  Arena::AllowMapInput(false);
  // ReStart also serves a run that is already under way: it reads the team, the relics held and
  // the room from the record.
  if (data()) ReStart();
}

void MiJinGameProcess::onDestroy() { Arena::AllowMapInput(true); }

void MiJinGameProcess::onFrame() {
  useTime += Time::delta();
  state.Update();
}

void MiJinGameProcess::ReStart() {
  InitGame();
  hint_ = 剩余层数提示();
  state.ChangeState(State::EnterRoom);
}

void MiJinGameProcess::InitGame() {
  // Works on copies, so growth and damage in the rooms do not change the team kept in the record.
  playerCharacterDatas = data()->team.Copies();
  for (const Record& record : playerCharacterDatas) map->AddHumanBody(CreateBody(record, false));
  Fighters::SortByReach(playerCharacterDatas);

  // Rebuilt from nothing, with one list of names per grade. Relics already held are left out, so a
  // run never offers them twice.
  pjCache = {};
  for (const MiJinEffect* relic : MijinEffectEx::prefabs())
    if (!std::ranges::count(data()->effectNames, relic->Name()))
      pjCache.at(static_cast<size_t>(relic->遗物品阶)).push_back(relic->Name());
}

// ---- for rooms and relics -----------------------------------------------------------------------------------------

bool MiJinGameProcess::IsBattleRoom(const MiJinRoom* room) { return room && room->get<BattleMijinRoom>(); }

bool MiJinGameProcess::IsInBattle() const { return Is(State::EnterRoom) && currentRoom && currentRoom->IsBattleRoom(); }

// Narrower than IsInBattle, which is true as soon as a battle room is entered; this one waits for
// the room's own start flag.
bool MiJinGameProcess::IsStartBattle() const {
  const Ref<BattleMijinRoom> battle = IsInBattle() ? currentRoom->get<BattleMijinRoom>() : nullptr;
  return battle && battle->startBattle;
}

bool MiJinGameProcess::IsBossBattleRoom() const {
  if (!currentRoom) return false;
  // An ordinary boss counts only while its room is being played, the last boss also in the states
  // that follow, as long as its room is the current one.
  return (IsInBattle() && currentRoom->get<BossBattleMijinRoom>()) || currentRoom->get<LastBossBattleMijinRoom>();
}

std::string MiJinGameProcess::剩余层数提示() const {
  // With an end index of 10, room 7 has 2 layers left, room 9 gives 0 and is the final boss, and
  // room 10 gives -1, the reward layer.
  const int toFinalBoss = EndRoomIndex() - 1 - currentRoomIndex();
  if (toFinalBoss >= 1) return format("剩余层数\n<color=yellow>{0}</color>", toFinalBoss);
  return toFinalBoss == -1 ? "通关奖励层" : "最终首领层";
}

Body* MiJinGameProcess::CreateBody(const Record& record, bool isEnemy) {
  if (isEnemy)
    Fighters::Grow(*record);
  else
    CharacterData::LevelOrStageNumChangeProperties(record->propertiesDict, record->stage.level, record->stage.stageNum,
                                                   record->GrowthRatio_level, record->GrowthRatio);
  // Has to follow the growth above, which changes the properties it calculates from.
  record->Calculation();
  return Fighters::CreateBody(record, map, &object());
}

Body* MiJinGameProcess::CreateOtherPlayerBody(const Record& characterData) {
  characterData->camp = Character::PlayerCamp;
  Body* body = CreateBody(characterData, false);
  map->AddHumanBody(body);
  body->object().setPosition({});
  body->EnterBattle(map);
  return body;
}

void MiJinGameProcess::AllBodyShowHealthUI() {
  for (const Ref<Body>& body : playerBodies)
    if (body) body->character()->ShowHealthUI();
}

void MiJinGameProcess::ShowHud(Body* boss) {
  // The boss is held as a Ref because the canvas may arrive later, when that body could be gone.
  // The hint is passed as a function, so the HUD reads its current text instead of a copy.
  TeamBattleCanvas::GetSingleton({this, [this, boss = Ref<Body>(boss)](TeamBattleCanvas& hud) {
                                    if (IsOver()) return;
                                    // Opened anew from room to room, it would jump, and cover a bag that the player is looking into.
                                    if (!hud.isOpen || !hud.object().active()) hud.Open(CanvasType::FullPanel);
                                    hud.Show(BattleHudType::MijinMap, playerBodies, boss.get(), {},
                                             {this, [this] { return std::string_view(hint_); }});
                                  }});
}

void MiJinGameProcess::获得的奖励(const ItemList& items) {
  // The record is added to from within the grant, so the run's list of awards follows what was
  // granted.
  Rewards::Grant(items, [&] { data()->获得的奖励.Add(items); });
}

// ---- a room -------------------------------------------------------------------------------------------------------

// `random` begins alike each time: without the run's own seed, all runs would meet the same rivals.
int MiJinGameProcess::RoomSeed() {
  int seed = data()->seed;
  // Room 0 draws nothing and uses the run's seed as it is; room 2 mixes in two draws, which move
  // `random` on for the rooms after it.
  for (int i = 0; i < currentRoomIndex(); ++i) seed ^= random.next(INT_MAX);
  return seed;
}

void MiJinGameProcess::EnterRoom() {
  if (currentRoom) {
    currentRoom->LeaveRoom();  // once more, for whoever has died since of poison or of his own blast
    // The old room is removed here and not on leaving, since the relic offer still reads it after
    // the fight.
    map->RemoveRoom(*currentRoom);
  }
  const MiJinRoomType type = Layer().types.at(static_cast<size_t>(select()));
  // The room is created and entered on the map before OnEnterRoom is told, and pausing is allowed
  // again last, after the walk had barred it.
  currentRoom = map->CreateRoom(type, RoomSeed());
  map->EnterRoom(type, *currentRoom, *this);
  OnEnterRoom(currentRoom.get());
  AllowPause(true);
}

void MiJinGameProcess::UpdateRoom() {
  const 房间结束标识 outcome = currentRoom ? currentRoom->CheckLeave() : 房间结束标识::进行中;
  if (outcome == 房间结束标识::进行中) return;
  if (outcome == 房间结束标识::失败) return state.ChangeState(State::Defeat);

  data()->加分(currentRoom->type, 1);
  // Owes the total so far, not just this room's share, and so has to come after the points are
  // added. Settle clears the debt once the points are granted.
  FightDebt::Owe({"秘境点数", data()->Points()});
  // The index still means the room just finished, because LeaveRoom raises it only during the
  // change of state.
  if (currentRoomIndex() >= EndRoomIndex()) return state.ChangeState(State::Victory);
  state.ChangeState(IsBattleRoom(currentRoom.get()) ? State::BattleEndAward : State::SelectWay);
}

void MiJinGameProcess::LeaveRoom() {
  currentRoom->LeaveRoom();
  OnLeaveRoom(currentRoom.get());
  // Runs on every way out of the room, defeat included. The index rises before the hint is built,
  // which is computed from it, and before EnterSelectWay reads the layer whose ways it shows.
  ++data()->currentRoom;
  hint_ = 剩余层数提示();
  if (const auto hud = TeamBattleCanvas::singleton()) hud->playAnim = false;
}

// ---- relics -------------------------------------------------------------------------------------------------------

void MiJinGameProcess::BattleEndAward() {
  // Unscaled time keeps the wait at one second whatever the speed of the fight. The step is not
  // filed under mijinTeam, so GiveUp does not remove it, and OfferRelics has to test the state.
  UpdateEx::DelayRun(this, 1, [this] { OfferRelics(); }, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Unscaled);
}

void MiJinGameProcess::OfferRelics() {
  if (!Is(State::BattleEndAward)) return;
  const Names offer = currentRoom->get<LastBossBattleMijinRoom>() ? Names() : 战斗选择奖励(*currentRoom);
  // The last boss offers nothing, and a pool that has run dry does the same: the run goes straight
  // on to the ways.
  if (offer.empty()) return state.ChangeState(State::SelectWay);
  const auto show = [this, offer](MiJinEffectChooseCanvas& cards) {
    if (!Is(State::BattleEndAward)) return;  // given up while it loaded
    cards.Open(CanvasType::PopUpPanel);
    cards.Show(offer, {this, &Self::TakeRelic});
  };
  MiJinEffectChooseCanvas::GetSingleton({this, show});
}

void MiJinGameProcess::TakeRelic(const std::string& name) {
  if (!Is(State::BattleEndAward)) return;
  // The state changes before the relic is added, so a second pick from the same cards fails the
  // test above.
  state.ChangeState(State::SelectWay);
  OnAddEffect(name);
}

MiJinGameProcess::Names MiJinGameProcess::战斗选择奖励(const MiJinRoom& room) const {
  Names offer;
  // Each place draws its own grade, and names already in the offer are excluded, so the offer has
  // no duplicates but may hold fewer than three.
  for (遗物品阶 grade : {DrawGrade(room), DrawGrade(room), DrawGrade(room)})
    if (std::string name; TryGetRandomEffect(grade, offer, name)) offer.push_back(name);
  return offer;
}

bool MiJinGameProcess::TryGetRandomEffect(遗物品阶 pj, const Names& 不会出现的效果, std::string& effect) const {
  Names candidates = pjCache.at(static_cast<size_t>(pj));
  std::erase_if(candidates, [&](const std::string& name) { return std::ranges::count(不会出现的效果, name); });
  // A grade with nothing left falls back to C, and false is answered only when C is exhausted too.
  // The pool is not changed here, so relics that are shown but not taken can be offered again.
  if (candidates.empty() && pj != 遗物品阶::C) return TryGetRandomEffect(遗物品阶::C, 不会出现的效果, effect);
  effect = OtherTool::RandomPick(candidates);
  return !candidates.empty();
}

void MiJinGameProcess::OnAddEffect(const std::string& effectName) {
  const MiJinEffect* prefab;
  if (!MijinEffectEx::TryGetEffect(effectName, prefab)) return logError("没有找到遗物： {0}", effectName);
  // Taking the name out of the pool keeps the relic from being offered again. If it was not there,
  // that is logged and the relic is still added.
  if (!std::erase(pjCache.at(static_cast<size_t>(prefab->遗物品阶)), prefab->Name()))
    logError("品阶不在pjCache {0} {1}", prefab->遗物品阶, prefab->Name());
  data()->effectNames.push_back(prefab->Name());

  MiJinEffect* relic = clone(*prefab, &object());
  relic->object().name = prefab->Name();
  OtherTool::ResetToLocalDefaultTransform(relic->object());
  miJinEffects.push_back(relic);
  // OnAdd runs before the effect reaches any body. Bodies that join later get it through
  // OnAddPlayerBodyCallAllEffectOn.
  relic->OnAdd(*this);
  for (const Ref<Body>& body : playerBodies)
    if (relic->Suits(body.get())) relic->EffectOnBody(*body);
}

void MiJinGameProcess::OnRemoveEffect(const std::string& effectName) {
  const auto held = std::ranges::find_if(miJinEffects, [&](const auto& relic) { return relic->Name() == effectName; });
  // The name leaves the record even when no live relic is found. It does not return to the pool,
  // so it is not offered again until InitGame rebuilds that.
  std::erase(data()->effectNames, std::string(effectName));
  if (held == miJinEffects.end()) return;
  for (const Ref<Body>& body : playerBodies)
    if ((*held)->Suits(body.get())) (*held)->EffectOffBody(*body);
  miJinEffects.erase(held);
}

void MiJinGameProcess::OnAddPlayerBodyCallAllEffectOn(Body* body) {
  for (const Ref<MiJinEffect>& relic : miJinEffects)
    if (relic->Suits(body)) relic->EffectOnBody(*body);
}

// ---- the way on ---------------------------------------------------------------------------------------------------

void MiJinGameProcess::EnterSelectWay() {
  PlayerInteractionManager::singleton()->press.reset();  // it came before the ways
  map->EnterSelectWay(Layer().types);
}

void MiJinGameProcess::UpdateSelectWay() {
  if (const auto tap = PlayerInteractionManager::singleton()->tap) OnMouseUp(*tap);
}

void MiJinGameProcess::OnMouseUp(Vec3 mousePosition) {
  if (!Is(State::SelectWay) || PlayerInteractionManager::OverWidget(mousePosition)) return;
  if (EventSystem::isSecondTap(mousePosition.xy())) return;
  // The first hit that carries a WayBtn decides, and other colliders are passed over. A tap that
  // meets no way leaves the state as it is.
  for (const Collider* hit : PlayerInteractionManager::RaycastMousePosition(mousePosition)) {
    const Ref<WayBtn> way = hit->get<WayBtn>();
    if (!way) continue;
    data()->select = way->index;
    SoundManager::PlayUISound(SoundName::default_ui_确认);
    return state.ChangeState(State::GoNextWay);
  }
}

void MiJinGameProcess::LeaveSelectWay() {
  map->LeaveSelectWay(select());
  // Pausing stays barred during the walk, until EnterRoom allows it again.
  AllowPause(false);
}

void MiJinGameProcess::GoNextWay() {
  map->GoNextWay(*this, select());
  UpdateEx::DelayRun(this, MiJinMap::enterAnimTime, [this] {
    // Giving up during the walk has already led to Defeat; without this test the delayed step
    // would pull the run back into a room.
    if (Is(State::GoNextWay)) state.ChangeState(State::EnterRoom);
  });
}

// ---- the end ------------------------------------------------------------------------------------------------------

void MiJinGameProcess::GiveUp() {
  // Waiting steps go first, so none of them fires into the settled run.
  UpdateEx::RemoveTeamNodes(mijinTeam);
  state.ChangeState(State::Defeat);
}

void MiJinGameProcess::Victory() {
  Settle();
  MiJinVictoryCanvas::Present(CanvasType::FullPanel, *data());
}

void MiJinGameProcess::Defeat() {
  Settle();
  MiJinDefeatCanvas::Present(CanvasType::FullPanel, *data());
  // Giving up during the walk arrives here with pausing still barred by LeaveSelectWay.
  AllowPause(true);
}

void MiJinGameProcess::Settle() {
  // The run is over, so the button must not reach GiveUp and settle it a second time.
  TeamBattleCanvas::EndOnClickOnce.remove(this, &Self::GiveUp);
  TeamBattleCanvas::ClearUnit();
  // The result should not run at whatever speed the fight was left at.
  Time::setScale(1);
  // The debt is cleared within the grant, so the same points are not also paid as a debt later.
  Rewards::Grant({"秘境点数", data()->Points()}, [] { FightDebt::Owe({}); });

  // The fallen are up again by now, and would fight on behind the result.
  for (const Bodies* side : {&map->playerBody, &map->enemyBody})
    for (const Ref<Body>& body : *side) {
      if (!body) continue;
      // An endless rest keeps the AI from choosing another action.
      body->get<BattleAI>()->relaxTime = FLT_MAX;
      body->OnMoveUp(true);
    }
}
