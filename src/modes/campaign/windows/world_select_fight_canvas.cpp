/*
 * Shows one campaign level at the current difficulty and leads on into its fight or a sweep. Show
 * looks up the level's row, and the drawing steps as well as the start, the fight and the sweep
 * read that same row, so they depend on Show having found one. The start opens the team page and
 * hands it two callbacks; what the level demands is checked at the start and again in either
 * callback. A fight changes the scene, while a sweep settles a victory at once and then draws this
 * page anew.
 */
#include "modes/campaign/windows/world_select_fight_canvas.h"

#include "data/saves/player_daily_system.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/physics/collider.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "modes/campaign/level_rules.h"
#include "modes/campaign/world_fight_map_manager.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/asking.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/item_views.h"
#include "world/units/body_kinds.h"

REFLECT(WorldSelectFightCanvas) {
  AUTHORED(星星框, 普通星星, 困难星星, 星星列表, worldIdAndLevelText, jingJieText, fightCount, 杠, awardItemPrefab,
           startBtn, bossParent, horizontalGroup, gridGroup, bossSkin, humanScale, bossScale, simpleEnemyPrefab,
           simpleEnemyPrefab_Grid, bossMsgParent, showEnemyMsgBtn, bossMsgCloseBtn, bossNameText, hpText, defText,
           atkText, shenShiText);
}

namespace {

// A name the table does not know counts as an ordinary enemy, so it stays in the list of the
// others.
bool IsBossName(const std::string& name) {
  const Animal* kind = PrefabManager::enemies[name];
  return kind && kind->IsAnyTypeBoss();
}

// Each once, in the order of their coming.
std::vector<std::string> EnemyNames(const WorldLevelConfig& row) {
  // Waves of wolf, wolf and then bear, wolf give wolf, bear. An empty name is logged and left out.
  std::vector<std::string> names;
  for (const EnemyList& wave : LevelRules::Waves(row)) {
    for (const std::string& name : wave.enemyList) {
      if (name.empty())
        logError("关卡{0}-{1}的怪物配置有问题，请检查", row.worldId, row.level);
      else if (!std::ranges::count(names, name))
        names.push_back(name);
    }
  }
  return names;
}

}  // namespace

void WorldSelectFightCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(startBtn, {this, &Self::OnStartFight});
  OnClick(showEnemyMsgBtn, {this, [this] { bossMsgParent->active() ? CloseEnemyMsg() : ShowBossMsg(); }});
  OnClick(bossMsgCloseBtn, {this, &Self::CloseEnemyMsg});
  // A closed page needs no redrawing, and before the first Show it has no row to read.
  PlayerDailySystem::OnNewDay.add(this, [this] {
    if (isOpen) ShowLevelMsg();
  });
}

// ---- showing ------------------------------------------------------------------------------------------------------

void WorldSelectFightCanvas::Show(int worldId, int level) {
  _worldLevelConfig = Campaign().GetWorldLevelConfig(worldId, level);
  // Leaves before any drawing step can reach through the empty row.
  if (!_worldLevelConfig) return logError("没有关卡{0}-{1}", worldId, level), Close();
  // Otherwise the panel could go on showing the boss of the level seen before.
  CloseEnemyMsg();
  ShowLevelMsg();
  // Has to come before the awards, which are listed from the star count stored here.
  ShowStar();
  ShowEnemyList();
  ShowAwardList();
}

void WorldSelectFightCanvas::ShowLevelMsg() {
  const WorldLevelConfig& row = *_worldLevelConfig;
  worldIdAndLevelText->text = format("{0}-{1}", row.worldId, row.level);
  jingJieText->text = LevelRules::Recommended(row);
  SetShown(杠, Campaign().IsHard());
  SetShown(fightCount, Campaign().IsHard());
  if (!Campaign().IsHard()) return;
  fightCount->text =
      format("{0}/{1}", Campaign().esData.GetHardCount(row.worldId, row.level), Campaign().WorldLevelSo->hardCount);
}

const Picture* WorldSelectFightCanvas::EarnedStar() const { return Campaign().IsHard() ? 困难星星 : 普通星星; }

void WorldSelectFightCanvas::ShowStar() {
  // Held to 3, the last star the award list below knows.
  _starCount = std::min(Campaign().GetLevelStar(*_worldLevelConfig), 3);
  ShowStars(星星列表, _starCount, EarnedStar(), 星星框);
}

void WorldSelectFightCanvas::ShowAwardList() {
  const WorldLevelConfig& row = *_worldLevelConfig;
  std::vector<ItemAward_Star> awards;
  for (const ItemList& items : {LevelRules::SureAwards(row), LevelRules::RandomAwards(row)})
    for (const ItemAmount& item : items) awards.push_back({item});
  // Star rewards already earned are left out: with one star, those for the second and third are
  // listed; with three, none.
  for (int star = _starCount + 1; star <= 3; ++star)
    awards.push_back({{std::string(LevelRules::starItem), LevelRules::StarAward(row, star)}, star});

  Fill(_awardItemUnits, awardItemPrefab, awards, [this](SimpleKroBehaviour& cell, const ItemAward_Star& award) {
    ItemCell{.count = "Image/数量"}.Show(cell, award.name, award.count);
    // A cell may have held a star reward before, so its stars are hidden first and come back just
    // for an award that carries a star number.
    SetShown(cell, "星星列表", false);
    if (award.StarCount > 0) SetAwardStar(cell, award.StarCount, EarnedStar(), "星星列表");
  });
}

// ---- its enemies --------------------------------------------------------------------------------------------------

void WorldSelectFightCanvas::ShowEnemyList() {
  std::vector<std::string> names = EnemyNames(*_worldLevelConfig);
  const auto boss = std::ranges::find_if(names, IsBossName);
  const bool hasBoss = boss != names.end();
  // The name is copied before the erasing below, which would leave the iterator pointing into a
  // changed list.
  _bossName = hasBoss ? *boss : "";
  std::erase_if(names, IsBossName);

  SetShown(bossParent, hasBoss);
  SetShown(horizontalGroup, hasBoss);
  SetShown(gridGroup, !hasBoss);
  // Each layout has its own cells, and the group not in use is hidden, so its old cells can stay
  // as they are.
  Fill(hasBoss ? _simpleEnemyUnits : _simpleEnemyUnits_Grid, hasBoss ? simpleEnemyPrefab : simpleEnemyPrefab_Grid,
       names, [this](SimpleKroBehaviour& cell, const std::string& name) { ShowEnemy(cell, name); });
  if (!hasBoss) return;
  // The name has passed IsBossName, so the table is sure to hold it.
  const float scale = PrefabManager::enemies[_bossName]->characterData()->skinData.IsHuman() ? humanScale : bossScale;
  bossSkin->object().setLocalScale({scale, scale, scale});
  SetSkinAndAnimation(*bossSkin, _bossName);
}

// Large beasts are drawn smaller, so that each fits its cell.
void WorldSelectFightCanvas::ShowEnemy(SimpleKroBehaviour& cell, const std::string& name) {
  Figure& view = Widget(cell).At<Figure>("Parent/SkeletonGraphic");
  if (!SetSkinAndAnimation(view, name)) return;
  const Animal* kind = PrefabManager::enemies[name];
  const Ref<Capsule> shape = kind ? kind->get<Capsule>() : nullptr;
  // Moves the figure against the offset of its collider, so that (0, 1) becomes (0, -50). Without
  // a collider the position goes back to zero, because the cell may have been moved for another
  // enemy.
  view.object().rect()->setAnchoredPosition(shape ? shape->offset * -50 : Vec2{});
  if (!shape) return;
  // A longer side of 0.5 gives a scale of 0.6, one of 0.7 gives 0.4, and from 0.9 on it stays at
  // 0.2, so that a huge beast does not shrink to nothing or turn over.
  const float scale = std::max(0.6f - (std::max(shape->size.x, shape->size.y) - 0.5f), 0.2f);
  view.object().setLocalScale({scale, scale, 1});
}

bool WorldSelectFightCanvas::SetSkinAndAnimation(Figure& view, const std::string& skinName) {
  FigureData* data = Campaign().GetSkeletonDataAsset(skinName);
  SetShown(view, data != nullptr);  // the cell may have shown another one
  if (!data) return logError("{0}的皮肤获取失败", skinName), false;
  view.setData(data);
  // Skin "an" goes before "1"; with neither, no skin is put on here.
  if (const FigureSkin* skin = data->skin("an") ? data->skin("an") : data->skin("1")) view.wear(*skin);
  // Figures without "idle" fall back to "daiji", and those with neither are shown without starting
  // an animation.
  if (const char* idle = data->animation("idle") ? "idle" : "daiji"; data->animation(idle)) view.play(idle, true);
  return true;
}

void WorldSelectFightCanvas::ShowBossMsg() {
  // The first wave that holds the boss decides, since the wave's own increase goes into his
  // values. He is built by the same call as in the fight, so that the panel and the fight agree.
  // If no wave holds the name, the panel stays shut.
  for (const EnemyList& wave : LevelRules::Waves(*_worldLevelConfig)) {
    if (!std::ranges::count(wave.enemyList, _bossName)) continue;
    const auto boss = LevelRules::CreateEnemy(*_worldLevelConfig, _bossName, wave.enemyIncrease);
    bossNameText->text = _bossName;
    hpText->text = toText(boss->MaxHealth());
    defText->text = toText(boss->Defense());
    atkText->text = toText(boss->Attack());
    shenShiText->text = toText(boss->Spirit());
    return bossMsgParent->setActive(true);
  }
}

// ---- setting out --------------------------------------------------------------------------------------------------

bool WorldSelectFightCanvas::MayGo() const {
  // Tells the player the reason itself, so callers have nothing to add when they get false.
  const auto shortage = LevelRules::Shortage(*_worldLevelConfig);
  if (shortage) TellPlayer(*shortage);
  return !shortage;
}

void WorldSelectFightCanvas::OnStartFight() {
  if (!MayGo()) return;
  WorldSystem& campaign = Campaign();
  const WorldLevelConfig& row = *_worldLevelConfig;
  // A level may be skipped when it lies no further than the last one completed on this difficulty.
  const bool cleared = LevelPlace{row.worldId, row.level} <= campaign.GetLastCompletedLevel(campaign.NowDifficulty());
  // The page gets a pointer to the campaign's own team data, and the fight's manager takes its
  // team from the same place when it starts.
  TeamSelectCanvas::Present(
      CanvasType::FullPanel,
      TeamRequest{.battleName = format("{0}:{1}-{2}", campaign.GetWorldName(row.worldId), row.worldId, row.level),
                  .rightTips = "推荐战力\n" + LevelRules::Recommended(row),
                  .view = "战场_" + campaign.GetWorldName(row.worldId),
                  .battleType = BattleType::主线,
                  .level = 1,
                  .startBattleOnClick = {this, &Self::Fight},
                  .消耗 = ItemAmount{campaign.StaminaItem(), row.xingDongLiCount},
                  .teamData = &campaign.esData.teamData,
                  .saveAction = {&campaign, &WorldSystem::Save},
                  .isCanSkip = cleared,
                  .onSkipAction = {this, &Self::Sweep}});
}

bool WorldSelectFightCanvas::Fight(const Team& team, int) {
  // Asked again, as things may have changed while the team page was open.
  if (!MayGo()) return TeamSelectCanvas::singleton()->Close(), false;
  // Must come before the change of scene: the fight's manager looks up the chosen level as it
  // starts.
  Campaign().SetWorldLevelConfig(*_worldLevelConfig);
  Campaign().GoToFight(team);
  CanvasManager::singleton()->CloseAllUI();
  return true;
}

bool WorldSelectFightCanvas::Sweep(const Team& team, int) {
  // Closed first: below the page of the victory, it could not leave the stack any more.
  TeamSelectCanvas::singleton()->Close();
  // The shortage is asked about first, so that a refused sweep costs nothing.
  if (!MayGo() || !PayOrTell(TeamSelectCanvas::singleton()->SweepPrice())) return false;
  // Victory takes its level from the campaign and not as an argument, so it has to be chosen
  // first.
  Campaign().SetWorldLevelConfig(*_worldLevelConfig);
  // There was no fight, hence no number of fallen and a time of 0.
  WorldFightMapManager::Victory(std::nullopt, team, 0);
  // The settling may have changed the stars, the awards still open and the hard count.
  Show(_worldLevelConfig->worldId, _worldLevelConfig->level);
  TeamSelectCanvas::singleton()->ReFlush(true);
  return true;
}
