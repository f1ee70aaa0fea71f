#include "story/tutorial/game_process_manager.h"

#include "buildings/build_es_manager.h"
#include "buildings/halls/ge_long.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/simple_buildings.h"
#include "core/developer.h"
#include "core/per_game.h"
#include "data/items/cost.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "sect/kingdom_manager.h"
#include "story/missions/mission_system.h"
#include "story/tutorial/stagecraft.h"
#include "ui/disciples/looks/wardrobe.h"
#include "ui/hud/open_anim_canvas.h"
#include "world/player.h"

using namespace stagecraft;
using enum GameProcessFlag;

namespace {

struct Continuations {
  Tracked owner;
  Event<void()> inSect;
};
PerGame<std::unique_ptr<Continuations>> continuations;

Continuations& Waiting() {
  if (!*continuations) *continuations = std::make_unique<Continuations>();
  return **continuations;
}

void CreateMaster(Done done) { NieLianCanvas::Present(CanvasType::FullPanel, done); }

void TellOpening(Done done) {
  OpenAnimCanvas::Present(CanvasType::FullPanel,
                          "在仙界通往凡尘的路上，有一个曾经辉煌的宗门。\n"
                          "师傅和师兄弟们早已得道飞升，只留下我一人掌管破败的宗门。"
                          "虽然我无法修炼道术，但却拥有不老不死的身躯，从而继续守护这片圣地，等待新的契机。",
                          done, 2.f, "开启");
}

// The missions take for granted what stood, and do not wait until he can afford it again.
void PayForStoredBuildings() {
  Cost bill;
  for (const auto& stored : BuildESManager::singleton()->saveData.unbuiltBuilding.ValueList())
    for (const BuildingESData& record : stored)
      if (const auto* model = dynamic_cast<const LevelledBuilding*>(PrefabManager::buildings[record.buildingName]))
        for (const ItemWithCount& item : model->LevelAt(0).buildNeedItem.itemso) bill.Add(item.item->Name, item.count);
  Rewards::Grant(bill.items());
}

const ItemList& FirstGoods() {
  static const ItemList goods{{"挑战令", 100}, {"比武令", 10}};
  return goods;
}

// Before the tower opens nothing can be done with its tokens. Without the rest he could not pay for the next building, and
// nothing else brings 灵石.
void ReplaceLostGoods() {
  if (KingdomManager::singleton()->kingdomMgrData.kingdomLevel >= KingdomManager::修行之塔解锁等级) return;
  if (PlayerItemData::GetCount("挑战令") >= FirstGoods().CountOf("挑战令")) return;
  ItemList goods = FirstGoods();
  for (size_t level : {0, 1})
    for (const MissionData& mission : MissionSystem::singleton()->任务系统单例数据->任务列表.at(level).任务列表)
      if (IsClaimed(mission)) goods.Add(mission.奖励);
  Rewards::Grant(goods);
}

bool HasDisciples() { return !BodyManagerES::singleton()->AllCharacterData(true).empty(); }

// Before the guardian stone stands the lessons can be given again, but for the first disciple's arrival.
GameProcessFlag ReachedWithoutFlags() {
  if (KingdomManager::singleton()->kingdomMgrData.kingdomLevel > 0) return 新手引导全部结束;
  return HasDisciples() ? 教程等待玩家抽取鸽笼弟子 : 捏脸;
}

constexpr std::pair<int, void (*)()> guides[] = {
    {KingdomManager::服装抽取解锁等级, Course::Course服装抽取}, {KingdomManager::功法试炼解锁等级, Course::Course26},
    {KingdomManager::仙门大会解锁等级, Course::Course仙门大会}, {KingdomManager::修行之塔解锁等级, Course::Course修行之塔},
    {KingdomManager::秘境解锁等级, Course::Course秘境},
};

}  // namespace

struct GameProcessManager::Step {
  GameProcessFlag flag;
  void (*run)(Done);
  std::optional<Mission> mission = {};  // that it hands out
  bool holds = false;                   // it frees the driver itself
  bool storesAtStart = false;           // and is never repeated
  void (*atStart)() = nullptr;
  void (*gift)() = nullptr;     // with the flag
  std::string_view gives = {};  // a building, at the same time
  int copies = 1;
};

// clang-format off
const GameProcessManager::Step GameProcessManager::steps[] = {
    {捏脸, CreateMaster},
    {开篇动画, TellOpening},
    {教程对话1, Course::Course1},
    {.flag = 教程对话2, .run = Course::Course2, .storesAtStart = true},
    {教弟子收拾枯树, Course::Course3},
    {监听领取收拾枯树任务, Course::Course3ListenEnd},
    {教弟子清理碎石, Course::Course4},
    {监听领取清理碎石任务, Course::Course4ListenEnd},
    {.flag = 通知修复宗门守护石, .run = Course::Course5, .storesAtStart = true, .atStart = [] { Hud().开放建造(); }},
    {.flag = 给与补天石来加速修复宗门守护石, .run = Course::Course5ListenEnd, .mission = {{2, 0}}, .gift = Course::GiveSpeedUpStones},
    {.flag = 宗门改名, .run = Course::Course6, .gives = "灵树"},
    {开放招募功能并且引导招募, Course::Course7},
    {建造灵树, Course::Course8},
    {.flag = 收集木头, .run = Course::Course9, .gives = "锻石场"},
    {.flag = 建造锻石场, .run = Course::Course10, .mission = {{2, 1}}},
    {.flag = 收集锻石, .run = Course::Course11, .mission = {{3, 1}}, .holds = true},
    {.flag = 修复宗门大殿, .run = Course::Course16, .mission = {{7, 1}}, .holds = true},
    {.flag = 解锁宗门管理, .run = Course::Course16Listener, .holds = true},
    {.flag = 修复藏宝阁, .run = Course::Course17, .mission = {{8, 1}}, .holds = true, .gives = "居所"},
    {.flag = 建造居所, .run = Course::Course18, .holds = true},
    {.flag = 查看弟子心情值, .run = Course::Course12, .gives = "农田"},
    {建造农田, Course::Course13},
    {.flag = 收集水稻, .run = Course::Course14, .holds = true, .gives = "伙房"},
    {.flag = 建造伙房, .run = Course::Course15, .mission = {{6, 1}}, .holds = true},
    {.flag = 清理地块, .run = Course::Course19, .holds = true},
    {.flag = 监听清理地块是否全部完成, .run = Course::Course20, .mission = {{10, 1}}, .gives = "哨阁"},
    {.flag = 建造哨阁, .run = Course::Course21, .mission = {{11, 1}}, .gives = "修炼台", .copies = 2},
    {.flag = 监听建造修炼台任务, .run = Course::Course22, .mission = {{12, 1}}},
    {.flag = 监听修炼2个炼气满级弟子, .run = Course::Course23, .holds = true},
    {.flag = 监听宗门守护石升级, .run = Course::Course24, .mission = {{15, 1}}, .holds = true, .atStart = [] { Hud().开放商店通行证邮件等(); }},
    {接建造藏经阁任务, Course::Course接建造藏经阁},
    {监听藏经阁建设完毕教抽取功法, Course::Course25},
};
// clang-format on

REFLECT(GameProcessManager) {}

void GameProcessManager::onWake() {
  visit_ = std::make_unique<Tracked>();
  SectGuardianStone::mOnSectLevel.add(this, [](int level) {
    for (const auto& [unlockedAt, guide] : guides)
      if (level == unlockedAt) guide();
  });
}

void GameProcessManager::onFrame() {
  if (!Player::singleton() || !Player::singleton()->isPlayerStartEnd()) return;
  if (!std::exchange(resumed_, true)) Resume();
  Waiting().inSect.take()();
  if (!processRunning) ChunkGameProcess();
}

// A sect of which a file was lost goes on with what is left, instead of waiting for a lesson that cannot be given twice.
void GameProcessManager::MakeUpForLosses() {
  const KingdomMangerData& sect = KingdomManager::singleton()->kingdomMgrData;
  const bool flagsWereLost = sect.monsterData && GameProcessData::GetProcessFlag() == 未开始;
  const bool layoutWasLost = AutoBuild::singleton()->layoutWasLost;
  const bool isTaught = GameProcessData::IsProcessComplete(新手引导全部结束);
  const bool hadMaster = sect.kingdomLevel > 0 || (GameProcessData::IsProcessComplete(捏脸) && !isTaught);
  if (!sect.monsterData && hadMaster) {
    processRunning = true;
    CreateMaster({visit_.get(), [this] { processRunning = false; }});
  }
  if (flagsWereLost) GameProcessData::SetProcessComplete(ReachedWithoutFlags());
  // The lessons after the first recruit need a hand.
  if (!HasDisciples() && GameProcessData::IsProcessComplete(教程等待玩家抽取鸽笼弟子) && !isTaught)
    BodyManager::GetPlayerHumanBody(GeLong::RandomCharacter(角色品质::普通), true);
  if (flagsWereLost || layoutWasLost)
    HandOut(GameProcessData::GetProcessFlag());
  else if (!isTaught)
    GiveBuildings();
  if (layoutWasLost && !isTaught) PayForStoredBuildings();
  if (!isTaught && GameProcessData::IsProcessComplete(初次登录)) ReplaceLostGoods();
  AutoBuild::singleton()->ReplaceLostSites();
  int& places = BodyManagerES::singleton()->esData().MaxBodyCount;
  places = std::max(places, Dwelling::PlacesInTheSect());
}

// Some flags are stored before the step's reward is claimed, and the steps after them cannot be paid without it.
void GameProcessManager::Resume() {
  MakeUpForLosses();
  Course::ResumeCostumeGuide();
  if (GameProcessData::IsProcessComplete(监听藏经阁建设完毕教抽取功法)) Course::ResumeSkillLesson();
  if (GameProcessData::IsProcessComplete(新手引导全部结束)) return;
  for (const Step& step : steps)
    if (step.mission && GameProcessData::IsProcessComplete(step.flag)) step.mission->Add();
  if (GameProcessData::GetProcessFlag() == 教程对话1) Course::OpenLoft();
  if (GameProcessData::GetProcessFlag() == 建造伙房) Course::ResumeKitchenTalk({visit_.get(), [] {}});
}

void GameProcessManager::ChunkGameProcess() {
  const GameProcessFlag stored = GameProcessData::GetProcessFlag();
  const auto due = [stored](GameProcessFlag flag) { return GameProcessData::IsWillStartProcess(stored, flag); };
  if (due(初次登录)) {
    GameFirstEnter();
    return GameProcessData::SetProcessComplete(初次登录);
  }
  for (const Step& step : steps)
    if (due(step.flag)) return Start(step);
  if (due(新手引导全部结束)) {
    logDebug("***新手引导全面结束***");
    GameProcessData::SetProcessComplete(新手引导全部结束);
  } else if (stored >= 新手引导全部结束) {
    processRunning = true;
    logDebug("新手引导全部结束");
  }
}

void GameProcessManager::Start(const Step& step) {
  const Done done{visit_.get(), [this, &step, reported = false]() mutable {
                    if (std::exchange(reported, true)) return;
                    if (!step.holds) processRunning = false;
                    if (step.gift) step.gift();
                    GameProcessData::SetProcessComplete(step.flag);
                    GiveBuildings();
                  }};
  processRunning = true;
  if (step.storesAtStart) GameProcessData::SetProcessComplete(step.flag);
  try {
    if (step.atStart) step.atStart();
    step.run(done);
  } catch (...) {
    logException(nameOf(step.flag));
    Restore();
    GiveUp(done);
  }
}

void GameProcessManager::GameFirstEnter() {
  Rewards::Grant(FirstGoods());
  BuildESManager::singleton()->AddUnbuiltBuilding("默认地块", true, 1, true, true);
}

// Those of the steps so far, beside what the sect's levels grant. Nobody can part with a building: one that is missing at
// the start was in a newer layout than the one that could be read.
void GameProcessManager::GiveBuildings() {
  BuildESManager& layout = *BuildESManager::singleton();
  for (const Step& step : steps) {
    if (step.gives.empty() || !GameProcessData::IsProcessComplete(step.flag)) continue;
    const std::string building(step.gives);
    int due = step.copies;
    for (int level = KingdomManager::singleton()->kingdomMgrData.kingdomLevel; level > 0; --level)
      due += PrefabManager::buildings[building]->GrantedAt(level);
    for (int held = layout.HasCount(building).buildingCount; held < due; ++held) {
      layout.AddUnbuiltBuilding(building, false, 1, true, true);
      PlayerData::SavePrefabsBool("剧情给建筑_" + building, true);  // older versions of the game go by this mark
    }
  }
}

// What the steps up to this one give. Only they hand out the first level's buildings, and its missions ask for them.
void GameProcessManager::HandOut(GameProcessFlag flag) {
  for (const Step& step : steps) {
    if (step.flag > flag) continue;
    if (step.atStart) step.atStart();
    if (step.gift) step.gift();
  }
  GiveBuildings();
  Hud().ShowUnlockedButtons();
  MissionSystem::singleton()->刷新任务监听();
}

void GameProcessManager::JumpProcess(GameProcessFlag flag) {
  if (!developerBuild) return;
  visit_ = std::make_unique<Tracked>();
  continuations->reset();
  Script::StopAll();
  Restore();
  GiveUp(nullptr);
  ShowBuildHint(false);
  GameProcessData::SetProcessComplete(flag);
  HandOut(flag);
}

Owner GameProcessManager::Lasting() { return &Waiting().owner; }
void GameProcessManager::InSect(Callback<void()> deed) { Waiting().inSect.add(std::move(deed)); }
