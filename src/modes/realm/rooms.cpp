/*
 * Plays out one layer of a run: a fight against five rivals or a boss, a rest that heals, or a
 * chest. Init stores the difficulty and, for fights, draws the enemies' records; EnterRoom
 * schedules the events that follow; CheckLeave changes nothing and only reads what those events
 * have brought about. In a fight the records in enemies become bodies in enemyBodies one after
 * another, each strengthened before it joins the battle, and LeaveRoom then restores the team. The
 * process is the shared link to the map, the team's bodies and the HUD.
 */
#include "modes/realm/rooms.h"

#include "battle/character.h"
#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "economy/draws/windows/time_box_reward_canvas.h"
#include "modes/cultivators.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/widget.h"
#include "world/map/camera_manager.h"
#include "world/units/body_animator.h"
#include "world/units/body_kinds.h"

REFLECT(MiJinRoom) { AUTHORED(type); }
REFLECT(BattleMijinRoom) {}
REFLECT(DefaultBattleMijinRoom) { AUTHORED(是否是精英房间); }
REFLECT(JingYinBattleMijinRoom) {}
REFLECT(BossBattleMijinRoom) {}
REFLECT(LastBossBattleMijinRoom) {}
REFLECT(RestMijinRoom) {}
REFLECT(AwardMijinRoom) { AUTHORED(宝箱关, 宝箱开); }

namespace {

constexpr float quietWait = 7;  // the team has walked in and looked around

bool AnyAlive(const Bodies& side) { return std::ranges::any_of(side, Realm::Alive); }

int AnyLevelBelowTop(秘境难度 difficulty) { return randomInt(1, Stage::GetMaxLevel(StageOf(difficulty))); }

// A white streak from the sky that snaps into the enemy's shape.
void StrikeDown(Body& enemy) {
  SkeletonAnimator& side = *enemy.animator()->GetCurrentSkeletonAnimator();
  // The copy starts half as wide and 20 times as tall, then shrinks to scale 1 in 0.05 s of the
  // effect's 0.2 s.
  const auto stretch = [](Figure& copy) {
    copy.object().setLocalScale({0.5f, 20, 0.5f});
    tween(copy.object()).scaleTo(1, 0.05f);
  };
  enemy.run(side.StartEffect({.color = {1, 1, 1, 1},
                              .duration = 0.2f,
                              .animName = enemy.animator()->IdleAnimStr(),
                              .beforeEvent = stretch,
                              .worldPosition = enemy.footPosition(),
                              .endScale = 1,
                              .bodyScaleChange = false}));
  CameraManager::singleton()->Shake(2, {0, -1}, 1, 0.1f, 0.1f);
}

// Takes a handler of its own and later removes just that one, so ending this shelter does not
// withdraw a handler taken elsewhere.
void Shelter(Body& body, float seconds) {
  const auto shelter = body.IsInvincible.GetNewHandler();
  shelter->SetValue(true);
  LaterInRun(&body, seconds, [&body, shelter] {
    shelter->SetValue(false);
    body.IsInvincible.RemoveHandler(shelter);
  });
}

// Picks among skills that may be drawn, have an icon and are of exactly this quality; without a
// kind, any kind will do. If none fits, it only warns and nothing is taught for that slot.
void TeachBook(CharacterData& rival, int slot, int quality, std::optional<技能类型> kind, Random& random) {
  const Skill* skill = Fighters::PickSkill(random, [=](const Skill& skill) {
    return skill.能否被抽取 && skill.icon && skill.quality == quality && (!kind || skill.技能类型 == kind);
  });
  if (!skill) return logWarning("秘境的敌人没有品质 {0} 的功法可放在第 {1} 格", quality, slot);
  Cultivators::Teach(rival, slot, *skill);
}

}  // namespace

// The overrides call this before they draw enemies, because DrawRival and DrawBoss read
// difficulty_.
void MiJinRoom::Init(Random&, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) {
  this->type = type;
  this->是否为大秘境 = 是否为大秘境;
  difficulty_ = difficulty;
}

// ---- any battle ---------------------------------------------------------------------------------------------------

void BattleMijinRoom::EnterRoom(MiJinGameProcess& process) {
  this->process = &process;
  startBattle = false;
  // The fight waits until the walk-in is over. Until enter is set, CheckLeave answers 进行中.
  LaterInRun(this, MiJinMap::enterAnimTime, [this] { BeginFight(); });
}

void BattleMijinRoom::BeginFight() {
  process->AllBodyShowHealthUI();
  // Enemies come 0.13 s apart: of five, the first has no delay and the last comes after 0.52 s.
  for (size_t i = 0; i < enemies.size(); ++i) LaterInRun(this, 0.13f * static_cast<float>(i), [this, i] { Spawn(i); });
  for (const Ref<Body>& body : process->playerBodies) body->EnterBattle(process->map);
  // Without records no Spawn would run to set enter, and the room would not end. Set here, it lets
  // CheckLeave find no living enemy and report 胜利.
  if (enemies.empty()) enter = startBattle = true;
}

// Turns one record into a body on the map. The offsets of the room's kind and of the depth are
// both in place before EnterBattle.
void BattleMijinRoom::Spawn(size_t index) {
  MiJinMap& map = *process->map;
  Body& enemy = *process->CreateBody(enemies[index], true);
  map.AddEnemyBody(&enemy);
  enemyBodies.push_back(&enemy);
  enemy.SetFaceDir(enemy.onStartSetFace = {-1, -1});
  enemy.object().setPosition(MiJinMap::PointOf(map.rightBodySpawnPoints, index));
  enemy.animator()->PlayAnim(enemy.animator()->IdleAnimStr(), true);

  BodyOnSpawn(enemy);
  // Deeper rooms are harder by half a percent each: at index 20 the factor is 1 + 0.005 * 20 =
  // 1.1, for health and power alike.
  const float depth = 1 + 0.005f * static_cast<float>(process->currentRoomIndex());
  Strengthen(enemy, "敌人层数强化", {depth, depth});
  StrikeDown(enemy);
  enemy.EnterBattle(&map);
  // Delays grow with the index, so the last record comes last, and enemyBodies is complete before
  // CheckLeave begins to count the living.
  if (index + 1 == enemies.size()) enter = startBattle = true;
}

// Adds an offset under the given name to each of three properties, with the factor in w. Depth,
// difficulty and room kind use different names, which keeps their offsets apart.
void BattleMijinRoom::Strengthen(Body& enemy, std::string_view name, Factors factors) {
  Character& character = *enemy.character();
  character.AddPropertyTempOffset(PropertyType::最大生命, name, {.w = factors.health});
  character.AddPropertyTempOffset(PropertyType::攻击, name, {.w = factors.power});
  character.AddPropertyTempOffset(PropertyType::神识, name, {.w = factors.power});
}

房间结束标识 BattleMijinRoom::CheckLeave() const {
  // While enemies are still coming, enemyBodies is empty or partial and could already look like a
  // win.
  if (!enter) return 房间结束标识::进行中;
  // Asked before the team's state, so if both sides fall together the room counts as won.
  if (!AnyAlive(enemyBodies)) return 房间结束标识::胜利;
  return AnyAlive(process->playerBodies) ? 房间结束标识::进行中 : 房间结束标识::失败;
}

void BattleMijinRoom::LeaveRoom() {
  // EnterRoom does not reset enter, so it has to be cleared here.
  enter = false;
  for (const auto& record : process->playerCharacterDatas) BringBack(record);
  // Comes after BringBack, so that the loop goes over playerBodies as the revival has left them.
  for (const Ref<Body>& body : process->playerBodies) Shelter(*body, 4);
  process->ShowHud();
}

// Gives a member a standing body again. One who still lives is left alone; a dead body is taken
// off the map and destroyed first; a record with no body goes straight to a new one. The new body
// starts with a tenth of its maximum health, such as 50 of 500.
void BattleMijinRoom::BringBack(const std::shared_ptr<CharacterData>& record) {
  const auto carrier = std::ranges::find_if(process->playerBodies,
                                            [&](const Ref<Body>& body) { return body->characterData() == record; });
  if (carrier != process->playerBodies.end()) {
    Body& former = **carrier;
    if (!former.isDeath) return;
    process->map->Forget(&former);  // he is still falling
    former.DestroySelf(true);
  }

  Body& body = *process->CreateBody(record, false);
  process->map->AddHumanBody(&body);
  body.object().setPosition(randomInDisc() * 1.2f);
  body.animator()->PlayAnim("daiji", true);
  body.character()->SetHealth(0.1f * body.MaxHealth());
  body.character()->RecoverHealth(0, false);  // what strengthens the dying begins
  body.character()->ShowHealthUI();
  Realm::ShowHealing(body);
}

// ---- five rivals --------------------------------------------------------------------------------------------------

void DefaultBattleMijinRoom::Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) {
  MiJinRoom::Init(random, difficulty, 是否为大秘境, type);
  for (int i = 0; i < 5; ++i) enemies.push_back(DrawRival(random));
}

std::shared_ptr<CharacterData> DefaultBattleMijinRoom::DrawRival(Random& random) const {
  const 角色品质 quality = MiJinProcessData::战斗房敌人品质(difficulty_);
  const int score = BodyManager::RandomScore(random, quality);
  auto rival = BodyManager::CreateOfQuality(random, quality, score, Character::EnemyCamp);
  rival->stage.stageNum = StageOf(difficulty_);
  rival->stage.exp = 0;
  rival->stage.level = 是否是精英房间 ? AnyLevelBelowTop(difficulty_) : 1;

  // At 化神期 books is 1 and the second table holds 0, so the rival gets one book of quality 1. At
  // 洞虚期 books is 2 and the second table holds 1, so slots 2 and 3 are filled as well, also with
  // quality 2.
  const int books = qualityDict_主动.at(static_cast<size_t>(difficulty_));
  if (books > 0) TeachBook(*rival, 1, books, std::nullopt, random);
  if (qualityDict_被动.at(static_cast<size_t>(difficulty_)) > 0) {
    TeachBook(*rival, 2, books, 技能类型::技能, random);
    TeachBook(*rival, 3, books, 技能类型::被动, random);
  }
  return rival;
}

void DefaultBattleMijinRoom::EnterRoom(MiJinGameProcess& process) {
  BattleMijinRoom::EnterRoom(process);
  process.ShowHud();
}

void DefaultBattleMijinRoom::BodyOnSpawn(Body& body) {
  if (IsEasiest()) Strengthen(body, "结丹难度降低", {0.5f, 0.5f});
}

// Replaces the inherited BodyOnSpawn instead of adding to it, so the halving at the easiest
// difficulty does not reach elites: there they get 0.8 health and 0.65 power.
void JingYinBattleMijinRoom::BodyOnSpawn(Body& body) {
  Strengthen(body, "精英秘境房间", IsEasiest() ? Factors{0.8f, 0.65f} : Factors{1.3f, 1.15f});
  body.character()->MaxHealthAndMaxMood();
}

// ---- bosses -------------------------------------------------------------------------------------------------------

void BattleMijinRoom::DrawBoss(Random& random, int level, std::string_view except) {
  // Gathers every 通用Boss kind except the one named; BossBattleMijinRoom uses this to keep 饕餮 out
  // of its draw.
  std::vector<const Animal*> kinds;
  for (const Animal* kind : PrefabManager::enemies)
    if (kind->isBoss == IsBoss::通用Boss && kind->object().name != except) kinds.push_back(kind);
  const Animal* kind = OtherTool::RandomPick(kinds, random);
  // enemies then stays empty, and BeginFight lets the room count as won.
  if (!kind) return logWarning("秘境没有首领可选");
  enemies.push_back(EnemyManager::CreateRandomCharacterData(*kind, StageOf(difficulty_), level,
                                                            EnemyManager::Random灵根Type(random)));
}

// The factors go in before the filling up, so that it works from the raised maximum.
void BattleMijinRoom::PresentBoss(Body& boss, Factors factors) {
  Strengthen(boss, "领主房间", factors);
  boss.character()->MaxHealthAndMaxMood();
  process->ShowHud(&boss);
}

void BossBattleMijinRoom::Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) {
  MiJinRoom::Init(random, difficulty, 是否为大秘境, type);
  DrawBoss(random, AnyLevelBelowTop(difficulty), "饕餮");
}

void LastBossBattleMijinRoom::Init(Random& random, 秘境难度 difficulty, bool 是否为大秘境, MiJinRoomType type) {
  MiJinRoom::Init(random, difficulty, 是否为大秘境, type);
  DrawBoss(random, Stage::GetMaxLevel(StageOf(difficulty)), "");
}

// ---- rest ---------------------------------------------------------------------------------------------------------

void RestMijinRoom::EnterRoom(MiJinGameProcess& process) {
  end = false;
  process.ShowHud();
  const auto sitDown = [&process] {
    process.AllBodyShowHealthUI();
    process.map->SetTeamSolid(false);
  };
  // Each beat gives the living a fifth of their maximum health; the dead are passed over, so
  // resting revives nobody.
  const auto heal = [&process](float) {
    for (const Ref<Body>& body : process.playerBodies)
      if (Realm::Alive(body)) Realm::Heal(*body, 0.2f * body->MaxHealth());
  };
  // The team is solid again a second before end lets CheckLeave report 胜利.
  const auto getUp = [this, &process] {
    process.map->SetTeamSolid(true);
    UpdateEx::DelayRun(this, 1, [this] { end = true; });
  };
  UpdateEx::Add({.owner = this,
                 .delay = quietWait,
                 .timeLength = 4.5f,
                 .updateInterval = 1,
                 .beforeAction = sitDown,
                 .updateAction = heal,
                 .afterAction = getUp});
}

// ---- treasure -----------------------------------------------------------------------------------------------------

void AwardMijinRoom::EnterRoom(MiJinGameProcess& process) {
  _process = &process;
  SetOpened(false);
  // Needs _process, which tells whether this is the last room, so it cannot move above that
  // assignment.
  award = 计算奖励();
  process.map->SetTeamSolid(false);
  LaterInRun(this, quietWait, [this] { OpenChest(); });
}

ItemList AwardMijinRoom::计算奖励() const {
  // The table keeps the big realm's rows under 100, clear of the difficulties 0 to 7. The chosen
  // difficulty therefore has no say in what its chests hold.
  constexpr int bigRealm = 100;
  const int wanted = 是否为大秘境 ? bigRealm : static_cast<int>(difficulty_);
  std::vector<const 秘境难度宝箱Config*> rows;
  std::vector<float> weights;
  for (const 秘境难度宝箱Config& row : DataManager::秘境难度宝箱ConfigData) {
    if (row.Difficulty != wanted || !PlayerItemData::HasItemSO(row.Item)) continue;
    // rows and weights grow together, so an index drawn from weights is also valid in rows.
    rows.push_back(&row);
    weights.push_back(row.Rate);
  }
  if (rows.empty()) return logWarning("秘境的宝箱没有难度 {0} 的奖励", wanted), ItemList();

  const bool isLast = _process->currentRoomIndex() == _process->EndRoomIndex();
  ItemList drawn;
  // An entry of type 0 gives 3 draws, others 5, and the last room doubles them to 6 or 10. A row
  // stays in the pool, so it may come up more than once.
  for (int draws = (MiJinGameProcess::data()->进入类型 == 0 ? 3 : 5) * (isLast ? 2 : 1); draws > 0; --draws) {
    const 秘境难度宝箱Config& row = *rows.at(static_cast<size_t>(OtherTool::RandomSequence(weights)));
    drawn.Add(row.Item, row.Count);
  }
  return drawn;
}

void AwardMijinRoom::OpenChest() {
  _process->map->SetTeamSolid(true);
  // With nothing to show, no window would close to end the room, so it ends at once.
  if (award.empty()) return SetOpened(true);
  _process->获得的奖励(award);
  // Registered before the reward is shown; the room ends only when that window closes.
  AwardItemsCanvas::closeCallbackOnce().add(this, [this] { SetOpened(true); });
  TimeBoxRewardCanvas::ShowGranted(award, "2");
}

// Sets end together with the two sprites, so the chest looks open exactly when CheckLeave reports
// 胜利.
void AwardMijinRoom::SetOpened(bool opened) {
  end = opened;
  SetShown(宝箱开, opened);
  SetShown(宝箱关, !opened);
}
