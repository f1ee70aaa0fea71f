/*
 * Runs a campaign fight from placing the team to the result page. The enemies are added over
 * several frames, and the frame loop holds back until they are complete. The front of
 * _allEnemyList is the current wave: when none of it stands, it is removed and the wave number
 * rises, until the list is empty and the fight is won. Units report their arrival through
 * isMovingEnd, which wakes the wave; plots break in at certain waves and halt the loop through
 * isDialog. Victory and NextLevel work from the campaign's chosen level alone, so a sweep can use
 * Victory without any fight.
 */
#include "modes/campaign/world_fight_map_manager.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "core/tell_player.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/slider.h"
#include "modes/arena.h"
#include "modes/campaign/level_rules.h"
#include "modes/campaign/world_fight_map.h"
#include "modes/campaign/world_map.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "world/map/camera_manager.h"

REFLECT(WorldFightMapManager) {
  AUTHORED(map, playerBodyPoints, enemyBodyPoints, fightLevelText, levelSlider, sliderSpeed);
}

namespace {

// Plots are found by wave number: 0 stands before the first wave and one more than the number of
// waves after the last.
constexpr int opening = 0, afterLastWave = LevelRules::waveCount + 1;
constexpr size_t frontRowSize = 3;
constexpr LevelPlace rescueLevel{1, 31};

TeamBattleCanvas& Hud() { return *TeamBattleCanvas::Instance(); }

// Whoever has swept a level stands on the map already, and goes on looking at that level.
void ReturnToMap() {
  if (!WorldMapManager::singleton()) Campaign().GoToMap(Campaign().NowWorldId);
}

ResultActions WaysOut(Callback<bool()> again, bool showAgain) {
  return {[] { Arena::LeaveForMain(); }, std::move(again), ReturnToMap, showAgain};
}

}  // namespace

// ---- setting up ---------------------------------------------------------------------------------------------------

void WorldFightMapManager::onStart() {
  row_ = Campaign().NowWorldLevelConfig();
  // Without a level there is nothing to build from, and switching off keeps the frame loop from
  // running on an empty row.
  if (!row_) return setEnabled(false), logWarning("没有选中关卡：{0}", Campaign().nowId);
  fightLevelText->text = format("关卡：{0}-{1}", row_->worldId, row_->level);
  levelSlider->set(0);
  Arena::AllowMapInput(false);
  CameraManager::singleton()->ChangeOrthographicSizeSmoothly(CameraManager::战斗时聚焦大小, -1);

  // The order counts: the bodies must exist before they are placed, strengthened and followed by
  // the camera.
  SetTeam();
  ResetQueue();
  RelationSystem::singleton()->RelationEffectBuff(map->playerBody);
  CameraFollow();
  run(InitEnemy());
  ShowHud();
  SetPlot();
  // Comes last, because a plot hides the HUD, protects the team and needs the list that SetPlot
  // has just filled.
  EnterPlot();
}

void WorldFightMapManager::onDestroy() {
  Arena::AllowMapInput(true);
  // The campaign may already be gone when the game ends.
  if (const auto campaign = WorldSystem::singleton()) campaign->nowWorldLevelConfigSo = {};
}

void WorldFightMapManager::SetTeam() {
  _team = Campaign().esData.teamData.GetCurrentTeam();
  // All start on the manager's own spot; ResetQueue then moves those for whom it finds a point.
  for (const auto& copy : _team.Copies()) map->AddFighter(copy, Side::Player, object().position());
}

// Bows and spells behind, all others in front, as long as there is room.
void WorldFightMapManager::ResetQueue() {
  const std::span<const Ref<Object>> all = playerBodyPoints;
  // Needs at least as many points as the front row holds, since the span is cut there unchecked.
  auto front = all.first(frontRowSize), back = all.subspan(frontRowSize);
  for (const Ref<Body>& body : map->playerBody) {
    const Skill* skill = body->characterData()->MainSkill();
    // Without a main skill there is no telling the row, so the body stays where it was added.
    if (!skill) continue;
    const bool fromAfar = skill->skillType == SkillType::弓类功法 || skill->skillType == SkillType::术类功法;
    // With three points in front and two behind, the third archer has to stand in front, and a
    // fourth swordsman goes behind.
    auto& row = front.empty() || (fromAfar && !back.empty()) ? back : front;
    // Both rows are full here, and whoever is left stays where he was added.
    if (row.empty()) return;
    body->object().setPosition(row.front()->position());
    // The reference shortens the chosen row itself, so the next body gets the next point.
    row = row.subspan(1);
  }
}

// One wave in each frame.
Routine WorldFightMapManager::InitEnemy() {
  for (const EnemyList& wave : LevelRules::Waves(*row_)) {
    // The number of waves added so far is the index of this one, so it has to be read before the
    // new list is appended.
    const Object& points = *enemyBodyPoints.at(_allEnemyList.size()).parent;
    // Used only until the wait for the next frame: appending another wave may move the lists in
    // memory.
    Bodies& bodies = _allEnemyList.emplace_back();
    for (size_t i = 0; i < wave.enemyList.size(); ++i) {
      const auto record = LevelRules::CreateEnemy(*row_, wave.enemyList[i], wave.enemyIncrease);
      if (!record) continue;
      // Points are used in turn: with five of them, the sixth enemy shares the first one's.
      Body* body = map->AddFighter(record, Side::Enemy, points.child(i % points.children().size())->position());
      body->AllSkillOnFirstCD();
      if (!map->playerBody.empty())
        body->onStartSetFace = map->playerBody.front()->footPosition() - body->footPosition();
      bodies.push_back(body);
    }
    co_await nextFrame();
  }
  // Until then the list is incomplete, and an empty one would pass for a victory.
  enemyIsInit = true;
}

void WorldFightMapManager::ShowHud() {
  CanvasManager::singleton()->ClearAllUI();
  TeamBattleCanvas::ClearUnit();
  Hud().Open(CanvasType::FullPanel);
  Hud().Show(BattleHudType::MainLine, map->playerBody, nullptr, {this, [this] { return useTime; }}, {});
}

// ---- story --------------------------------------------------------------------------------------------------------

void WorldFightMapManager::SetPlot() {
  std::vector<Plot>& plots = Campaign().nowWorldLevelConfigSo.剧情;
  // Emptied before the checks, so that a level already won does not keep the plots of another.
  plots.clear();
  const WorldLevelConfig* row = Campaign().NowWorldLevelConfig();
  // The story is told until the level has its first star.
  if (!row || Campaign().GetLevelStar(*row) > 0) return;
  const auto add = [&](剧情类型 type, int wave) {
    if (auto plot = LevelRules::BuildPlot({row->worldId, row->level}, type, wave)) plots.push_back(std::move(*plot));
  };
  // Without a manager there is no fight, so just the map's own plot is taken, which has no wave.
  if (!singleton()) return add(剧情类型::地图剧情, -1);
  for (int wave = opening; wave <= afterLastWave; ++wave) add(剧情类型::战斗剧情, wave);
}

const Plot* WorldFightMapManager::GetNowPlot() {
  const std::vector<Plot>& plots = Campaign().nowWorldLevelConfigSo.剧情;
  const auto isNew = [this](int wave) { return !std::ranges::count(走过的剧情, wave); };
  const auto plotOf = [&](int wave) {
    const auto found = std::ranges::find(plots, wave, &Plot::出现波次);
    return found == plots.end() ? nullptr : &*found;
  };
  // The opening goes first if there is one and it has not been played; otherwise the current wave
  // decides.
  const int wave = plotOf(opening) && isNew(opening) ? opening : 当前波次;
  if (plots.empty() || !isNew(wave)) return nullptr;
  // Noted even when the wave has no plot, so each wave is looked up once and a plot cannot start
  // twice.
  走过的剧情.push_back(wave);
  return plotOf(wave);
}

// True means that a plot has begun, and callers drop the rest of their work for that frame. Hard
// levels have none.
bool WorldFightMapManager::EnterPlot() {
  const Plot* plot = Campaign().IsHard() ? nullptr : GetNowPlot();
  if (!plot) return false;
  Hud().object().setActive(false);
  Time::setScale(1);  // nobody reads at double speed; the HUD takes it up again
  isDialog = true;
  SpareTeam(true);
  plot->EnterPlot({this, &Self::EndPlot});
  return true;
}

// Poison and a caster's own blast know nothing of a plot.
void WorldFightMapManager::SpareTeam(bool spared) {
  for (const Ref<Body>& body : map->playerBody)
    if (body) body->character()->lockHealth = spared;
}

void WorldFightMapManager::EndPlot() {
  isDialog = false;
  SpareTeam(false);
  Hud().object().setActive(true);
  Hud().AddmOnChangeHealth();
  EventSystem::ignoreSecondTap(1);  // whoever taps his way through the last words may stand on a way out of the victory
}

// ---- the fight ----------------------------------------------------------------------------------------------------

void WorldFightMapManager::onFrame() {
  // With four waves, the first lets the slider glide up to 0.25 and the second to 0.5.
  const float reached = static_cast<float>(当前波次) / LevelRules::waveCount;
  levelSlider->set(std::min(levelSlider->value + Time::delta() * sliderSpeed, reached));
  if (isOpen || isDialog || !enemyIsInit) return;

  useTime += Time::delta();
  // Words spoken on arrival come before the wave is woken by RunWave.
  if (isMovingEnd && EnterPlot()) return;
  RunWave();
  // RunWave may have begun a plot. The rescue is tried before the end is tested, or the fallen
  // team would count as a defeat.
  if (!isDialog && !EnterSpecialLevel()) TestEnd();
}

Body* WorldFightMapManager::GetEnemy() const {
  // The pick may have fallen already; the unit that asked checks it and tries again later.
  return _allEnemyList.empty() ? nullptr : OtherTool::RandomPick(_allEnemyList.front()).get();
}

void WorldFightMapManager::RunWave() {
  // A loop, as later waves may be down as well and are then passed in the same frame.
  while (!_allEnemyList.empty() && std::ranges::none_of(_allEnemyList.front(), Stands)) {
    // Who is still falling then is not lost, however long the player reads the last words.
    if (_allEnemyList.size() == 1 && !lost_)
      lost_ = static_cast<int>(std::ranges::count_if(map->playerBody, [](const Ref<Body>& body) { return !body; }));
    // The fallen wave stays in the list during the plot. Afterwards this point is reached again,
    // the plot counts as played, and the wave is removed.
    if (EnterPlot()) return;  // struck down from afar, before the team was there
    _allEnemyList.erase(_allEnemyList.begin());
    ++当前波次;
    // The next wave sleeps until somebody has reached it.
    isMovingEnd = false;
  }
  if (_allEnemyList.empty()) return;
  for (const Ref<Body>& enemy : _allEnemyList.front()) {
    if (!Stands(enemy)) continue;
    // The battle part is switched on as soon as the wave is the current one, but its AI waits for
    // the team.
    if (isMovingEnd) enemy->get<BattleAI>()->setEnabled(true);
    enemy->battle()->setEnabled(true);
    if (enemy->IsAnyTypeBoss() && !nowShowBoss) ShowBoss(*enemy);
  }
}

void WorldFightMapManager::ShowBoss(Body& boss) {
  // The flag stays false while the HUD is hidden, so a later frame tries again.
  if (!Hud().object().active()) return;
  nowShowBoss = true;
  Hud().SetBoss(&boss);
  // A second boss gets his turn after the death of the first, since the flag allows one at a time.
  Hud().OnBossDead.add(this, [this] { nowShowBoss = false; });
}

// The story goes on whether or not the team can beat the first world's last wave: help arrives when all have fallen.
bool WorldFightMapManager::EnterSpecialLevel() {
  if (LevelPlace{row_->worldId, row_->level} != rescueLevel || _allEnemyList.size() != 1) return false;
  if (map->AnyStanding(Side::Player) || Campaign().GetLevelStar(*row_) > 0) return false;
  // The enemies are marked as dead, so that the next frame can pass the wave and go on to the
  // victory.
  for (const Ref<Body>& enemy : _allEnemyList.front())
    if (enemy) enemy->isDeath = true;
  // The whole team counts as fallen. RunWave keeps this number, because it counts only when none
  // is set.
  lost_ = static_cast<int>(map->playerBody.size());
  return true;
}

void WorldFightMapManager::TestEnd() {
  const bool won = _allEnemyList.empty();
  // The enemies are looked at first: if both sides are down, the team has won.
  if (!won && map->AnyStanding(Side::Player)) return;
  if (won && EnterPlot()) return;  // the last words come before the victory

  // Stops the frame loop, so that the result is settled once.
  isOpen = true;
  TeamBattleCanvas::ClearUnit();
  Hud().Close();
  Time::setScale(1);
  if (!won)
    return SkillTrainingDefeatCanvas::Present(CanvasType::FullPanel,
                                              WaysOut([] { return logDebug("再次战斗"), false; }, false));
  // RunWave set lost_ when the last wave fell. Whether a next level is offered is decided before
  // this one is settled, so NextLevel checks again when pressed.
  Victory(*lost_, _team, useTime, TryNextLevel() ? Callback<void()>([] { NextLevel(); }) : nullptr);
}

void WorldFightMapManager::CameraFollow() {
  feet_.clear();
  for (const Ref<Body>& body : map->playerBody)
    if (body) feet_.push_back(body->footPosition());
  if (feet_.empty()) return;
  const Vec3 centre = CalculateCenterPoint(feet_);
  Object& view = *CameraManager::singleton()->cameraFollowPoint;
  // When somebody falls the middle jumps to those who are left; the view glides there.
  if (const size_t before = std::exchange(followed_, feet_.size()); before && before != followed_)
    behind_ = view.position() - centre;
  // The gap left by a jump shrinks by 7% with each call: 1 becomes 0.93, and about 0.48 after ten.
  behind_ = behind_ * 0.93f;
  view.setPosition(centre + behind_);
}

Vec3 WorldFightMapManager::CalculateCenterPoint(const std::vector<Vec3>& points) {
  if (points.empty()) return logWarning("Transform 列表为空，无法计算中心点"), Vec3{};
  Vec3 sum;
  for (Vec3 point : points) sum = sum + point;
  return sum / static_cast<float>(points.size());
}

// ---- after it -----------------------------------------------------------------------------------------------------

void WorldFightMapManager::Victory(std::optional<int> deadCount, const Team& team, float useTime,
                                   Callback<void()> nextLevelAction) {
  const WorldLevelConfig& row = *Campaign().NowWorldLevelConfig();
  // Settled before the stars are read below, so that the page can show what this win has brought.
  const std::vector<ItemAward_Star> awards = LevelRules::Settle(team, deadCount);
  const WonWorldLevel won{row.worldId, row.level, Campaign().GetLevelStar(row), Campaign().IsHard()};
  // Holds its own copy of the action, as the page outlives this call. The button is shown only if
  // there is an action, so an empty one is not run.
  const auto next = [nextLevelAction] { return nextLevelAction(), true; };
  SkillTrainingVictoryCanvas::Present(CanvasType::FullPanel, useTime, won, awards,
                                      WaysOut({unowned, next}, bool(nextLevelAction)), "下一关");
}

// Whether or not there is enough to fight it.
static const WorldLevelConfig* FindNextLevel() {
  WorldSystem& campaign = Campaign();
  const WorldLevelConfig& now = *campaign.NowWorldLevelConfig();
  const LevelPlace place = WorldSystem::GetNextLevel(campaign.NowDifficulty(), {now.worldId, now.level});
  const WorldLevelConfig* next = campaign.GetWorldLevelConfig(place.worldId, place.level);
  // No next level: the row is missing, it is the same level again, or a special plot is due after
  // the level before it.
  if (!next || next == &now || LevelRules::DueSpecialPlot({place.worldId, place.level - 1})) return nullptr;
  if (std::string tips; campaign.IsHard() && !campaign.CheckHardCanFight(place.worldId, place.level, tips))
    return nullptr;
  return next;
}

const WorldLevelConfig* WorldFightMapManager::TryNextLevel() {
  const WorldLevelConfig* next = FindNextLevel();
  return next && !LevelRules::Shortage(*next) ? next : nullptr;
}

// Like any level, the next one is paid for when it is won.
void WorldFightMapManager::NextLevel() {
  WorldSystem& campaign = Campaign();
  const WorldLevelConfig* next = FindNextLevel();
  // Holds the reason why the next level cannot be fought, or nothing if it can.
  const std::optional<std::string> refusal = next ? LevelRules::Shortage(*next) : "没有下一关了";
  CanvasManager::singleton()->ClearAllUI();
  if (refusal) {
    // Toasts end with their scene.
    WorldMapManager::OnStartOnceCallback.add(&campaign, [refusal] { TellPlayer(*refusal, 3); });
    return campaign.GoToMap(campaign.NowWorldId);
  }
  campaign.SetWorldLevelConfig(*next);
  // The next level may lie in another world, and ReturnToMap goes by this number: without it,
  // leaving would open the old world's map.
  campaign.NowWorldId = next->worldId;
  campaign.GoToFight(campaign.esData.teamData.GetCurrentTeam());
}
