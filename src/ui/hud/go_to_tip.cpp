/*
 * Turns a tip, a mission or another task into a journey: to a building, a disciple, a page, the
 * shop or the world map. Tips are looked up in a table of conditions and actions; missions and
 * tasks are switched by kind and often end in that table. Journeys to buildings begin with
 * CheckMainAndBuildLoad, which loads the main scene if need be and repeats the call once the
 * buildings are loaded. MoveView then carries the camera, and the target is entered on arrival.
 * The last functions scroll lists to a child.
 */
#include "ui/hud/go_to_tip.h"

#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_basilica.h"
#include "buildings/land/abandoned_block.h"
#include "core/other_tool.h"
#include "core/tell_player.h"
#include "core/time/update_ex.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/island/peng_lai_system.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_system.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/training/windows/training_canvases.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "scenes/loading.h"
#include "sect/kingdom_manager.h"
#include "sect/tech_tree.h"
#include "story/missions/mission_data.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/player_is_free.h"
#include "ui/sect/sect_basilica_canvas.h"
#include "world/map/camera_manager.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

using GoTo = GoToTipComponent;

// ---- the map --------------------------------------------------------------------------------------------------------

// In the order of the registry; none outside the sect.
template <class T, class Test>
std::vector<T*> Standing(Test&& test) {
  // The results are bare pointers, good only while the buildings stand. What has to wait takes a
  // Ref instead, or searches again.
  std::vector<T*> found;
  if (!BuildManager::singleton()) return found;
  for (Building* building : BuildManager::singleton()->All())
    if (T* kind = dynamic_cast<T*>(building); kind && test(*kind)) found.push_back(kind);
  return found;
}

std::vector<Building*> Named(std::string_view name) {
  return Standing<Building>([name](const Building& building) { return building.buildName() == name; });
}

// Goes through the recipes of all levels, also those not reached yet, so it can be asked of a
// pattern as well as of a standing factory.
bool Makes(const Factory& factory, std::string_view itemName) {
  for (const LevelConfig& level : factory.levelConfig)
    for (const FactoryOutputSO* recipe : level.factoryOutputList.outputSos)
      for (const ItemWithCount& output : recipe->Output)
        if (output.item && output.item->Name == itemName) return true;
  return false;
}

bool IsInShop(const std::string& name) { return std::ranges::count(PrefabManager::canBuildBuildingNames(), name) > 0; }

// The parent is asked too, since hiding it need not change the button's own flag. Without a HUD
// the answer is no.
bool BuildButtonShows() {
  const auto hud = MainCanvas::singleton();
  return hud && hud->建造按钮->active() && hud->建造按钮->parent()->active();
}

void BackToMap() {
  CanvasManager::singleton()->BackToHud();
  MapInteraction::End(InterationType::Buildinginteraction);  // its window may not have come yet
}

// The buildings stand before the disciples and the trade have come, and their windows need those.
void OnceLoaded(const Callback<void()>& action) {
  const auto player = Player::singleton();
  // With no player, or with loading over, the action runs at once, inside this call. Otherwise it
  // waits for the event and one frame more, so that the other listeners of the event are done
  // before it.
  if (!player || player->isPlayerStartEnd()) return action();
  player->playerLoadingEnd.add(player, [player, action] { UpdateEx::NextFrameRun(player, [action] { action(); }); });
}

// A later move ends this one before it arrives. Seen from afar, what stands at the land's edge would stay below the HUD.
void MoveView(Vec3 place, float seconds, Callback<void()> arrived = {}) {
  BackToMap();
  CameraManager& camera = *CameraManager::singleton();
  camera.CallAway();  // a tapped disciple has the view near
  // Arriving is not enough: the action is dropped if the player has turned to something else on
  // the way, and put off while the game is still loading.
  const Callback<void()> onceLoaded{&camera, [arrived] {
                                      if (!PlayerHasTurnedAway()) OnceLoaded(arrived);
                                    }};
  // A nearer view is kept and a farther one brought in: with a default of 10, a goal of 14 becomes
  // 10, and a goal of 6 stays 6.
  const float size = std::min(camera.GoalSize(), camera.defaultOrthographicSize());
  camera.CameraLookAt(place, onceLoaded, seconds, size).late();
}

// ---- targets --------------------------------------------------------------------------------------------------------

bool Always(TipType) { return true; }
// The default argument lets it stand in the table as a condition and be called without a tip
// elsewhere.
bool PastTutorial(TipType = {}) { return GameProcessData::IsProcessComplete(GameProcessFlag::监听宗门守护石升级); }
bool Stands(TipType building) { return !Named(nameOf(building)).empty(); }
template <int level>
bool FromLevel(TipType) {
  return KingdomManager::singleton()->kingdomMgrData.kingdomLevel >= level;
}

void OpenPass(TipType) { MainCanvas::singleton()->OpenTXZPanel(); }

void OpenDraw(TipType) { MainCanvas::singleton()->DrawHumanBtnOnClick(); }

void OpenBuildingShop(TipType type) {
  // The repeated call finds Main active and goes on to the next line. The same pattern opens most
  // journeys below, so what stands before such a test runs twice.
  if (GoTo::CheckMainAndBuildLoad({unowned, [=] { OpenBuildingShop(type); }})) return;
  if (BuildButtonShows()) MainCanvas::singleton()->OpenBuildingOnClick();
}

// Closed over any battlefield, a page would leave the player there alone.
template <class Page>
void OpenPage(TipType type) {
  // The order counts, because the second test starts a load: on a world map it is not reached, and
  // the page opens there. In Main it is false, and the page opens at once.
  if (!WorldSystem::IsWorldMap(Scenes::active()) &&
      GoTo::CheckMainAndBuildLoad({unowned, [=] { OpenPage<Page>(type); }}))
    return;
  CanvasManager::LeaveFor<Page>([](Page& page) {
    MapInteraction::End(InterationType::Buildinginteraction);  // as in BackToMap
    page.Show();
  });
}

void OpenWorldMap(TipType) {
  BackToMap();  // a building's window would come along without its building
  WorldSystem::singleton()->GoToNewestMap();
}

void VisitIsland() {
  if (GoTo::CheckMainAndBuildLoad(VisitIsland)) return;
  if (const auto island = PengLaiSystem::singleton())
    MoveView(island->object().position(), 1.5f, {island, [island] { island->EnterInteraction(); }});
}

// The condition answers CheckCanGoToTip, but stops GoToTip only where a refusal is given. Without
// one, `go` runs even if the condition fails: a missing 交易阁 still gets to GotoBuilding, which
// looks for a site or a stored copy and then turns to the shop.
struct Destination {
  TipType type;
  bool (*reachable)(TipType);
  void (*go)(TipType);
  const char* refusal = nullptr;  // none: `go` explains itself
};

// For the shop, the number is the page and the text a line on it: three tips share page 2 and
// differ in the line they name.
constexpr Destination destinations[] = {
    {TipType::交易阁, Stands, GoTo::GotoBuilding},
    {TipType::委托板, Stands, GoTo::GotoBuilding},
    {TipType::哨阁, Always, GoTo::GotoBuilding},
    {TipType::宗门通行证, PastTutorial, OpenPass, "还未解锁通行证"},
    {TipType::商城默认, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 0); }},
    {TipType::商城灵石, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 2, "灵石"); }},
    {TipType::商城补天石, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 2, "补天石"); }},
    {TipType::商城礼包, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 4); }},
    {TipType::商城高级, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 3); }},
    {TipType::商城特权卡, PastTutorial, [](TipType type) { GoTo::GoToShopPanel(type, 1); }},
    {TipType::商城金丝绸, Always, [](TipType type) { GoTo::GoToShopPanel(type, 2, "金丝绸"); }},
    {TipType::秘境, FromLevel<KingdomManager::秘境解锁等级>, OpenPage<MiJinCanvas>, "秘境暂未解锁"},
    {TipType::功法特训, FromLevel<KingdomManager::功法试炼解锁等级>, OpenPage<SkillTrainingCanvas>, "功法特训暂未解锁"},
    {TipType::弟子招募, Always, OpenDraw},
    {TipType::生产建筑, Always, OpenBuildingShop},
    {TipType::下山历练, PastTutorial, OpenWorldMap, "下山历练暂未开放"},
};

// A row of the table wins. Failing that, a named value from 灵树 to 炼丹殿 is a factory, so the order
// of TipType matters: a new named kind put between those two is treated as one unless it has a
// row. Whatever remains counts as reachable and leads nowhere.
Destination DestinationOf(TipType type) {
  if (const auto row = std::ranges::find(destinations, type, &Destination::type); row != std::end(destinations))
    return *row;
  const bool factory = type >= TipType::灵树 && type <= TipType::炼丹殿 && !nameOf(type).empty();
  return factory ? Destination{type, Stands, GoTo::GotoFactory} : Destination{type, Always, [](TipType) {}};
}

// And there to the tree that holds the research.
void VisitSectHall(const std::string& research) {
  if (!BuildManager::singleton()) return TellPlayer("请先返回主场景");
  const auto hall = SectBasilica::singleton();
  if (!hall) return GoTo::GotoBuilding("宗门大殿");
  const auto turn = [research](SectBasilicaCanvas& window) {
    // The first button belongs to none of the trees, so tree 0 is button 1, tree 1 is button 2,
    // and so on.
    window.menuBtnGroup->OnClick(1 + static_cast<int>(TechDataEx::TreeType(research)));
  };
  // The menu can be turned only once the window exists, so the turn is handed to GetSingleton
  // instead of being done right after entering.
  const auto enter = [hall, turn] {
    hall->EnterInteraction();
    SectBasilicaCanvas::GetSingleton({hall, turn});
  };
  MoveView(hall->GetTopPosition(), 0.5f, {hall, enter});
}

// The one that lacks least. Where all have risen, a further one is wanted.
void VisitToRaise(const std::string& building, int level, int wanted) {
  std::vector<Building*> copies = Named(building);
  // Counted before the erase below, which removes those that are high enough. For level 5, copies
  // at 2, 4 and 5 lead to the one at 4. If two copies have both reached 5 and 3 are wanted, the
  // way leads to another one. Outside the sect the list is empty, and GotoBuilding sees to the
  // loading.
  const bool oneIsMissing = !copies.empty() && std::ssize(copies) < wanted;
  std::erase_if(copies, [level](const Building* copy) { return copy->level() >= level; });
  if (!copies.empty()) return GoTo::MoveToBuilding(*std::ranges::max_element(copies, {}, &Building::level));
  oneIsMissing ? GoTo::TryOpenBuildingCanvas(building, wanted) : GoTo::GotoBuilding(building);
}

void VisitAnyFactory() {
  if (GoTo::CheckMainAndBuildLoad(VisitAnyFactory)) return;
  auto factories = Standing<Factory>([](const Factory&) { return true; });
  // Those with goods move to the end, so back() has some if any factory does. Only its name is
  // passed on; GotoBuilding again prefers a copy with goods.
  std::ranges::stable_partition(factories, std::not_fn(&Factory::HasOutput));  // he is to fetch goods
  if (!factories.empty()) return GoTo::GotoBuilding(factories.back()->buildName());
  // With no factory standing, a site of one, or a stored one, is still better than a message.
  for (const Building* pattern : PrefabManager::buildings)
    if (dynamic_cast<const Factory*>(pattern) && GoTo::MoveToWhatIsOwned(pattern->buildName())) return;
  TellPlayer("需要先建造生产建筑");
}

void VisitAnyDisciple() {
  if (GoTo::CheckMainAndBuildLoad(VisitAnyDisciple)) return;
  // Their units come after the buildings.
  if (!Player::singleton()->isPlayerStartEnd()) return OnceLoaded(VisitAnyDisciple);
  // With nobody at work here, the journey ends without a word.
  const auto here = BodyManagerES::singleton()->GetAllWorkerCharacterDatas().Keys();  // others rest or travel
  if (!here.empty()) GoTo::MoveToBody(BodyManager::FindPlayerBody(OtherTool::RandomPick(here)));
}

}  // namespace

bool GoToTipComponent::CheckCanGoToTip(TipType tipType) { return DestinationOf(tipType).reachable(tipType); }

void GoToTipComponent::GoToTip(TipType tipType) {
  const Destination target = DestinationOf(tipType);
  if (target.refusal && !target.reachable(tipType)) return TellPlayer(target.refusal);
  target.go(tipType);
}

void GoToTipComponent::GoToTip(const ArchiveMissionAction& archiveMissionAction) {
  const MissionAction& mission = archiveMissionAction.missionAction;
  // A mission without data is read as an empty one, so the cases below need no test for null.
  const MissionData asked = mission.missionData ? *mission.missionData : MissionData();
  const std::string& what = asked.字符串参数;
  // clang-format off
  switch (mission.actionEnum) {
    case ActionEnum::建筑完成: return TryOpenBuildingCanvas(what, asked.整型参数);
    case ActionEnum::弟子升级: return MainCanvas::singleton()->弟子按钮OnClick();
    case ActionEnum::完成订单: return GoToTip(TipType::交易阁);
    case ActionEnum::委托: return GoToTip(TipType::委托板);
    case ActionEnum::蓬莱仙舟返航: return VisitIsland();
    // A text that names no 清理类型 leads nowhere.
    case ActionEnum::清理建筑: if (const auto kind = enumNamed<清理类型>(what)) GotoBuilding(*kind); return;
    case ActionEnum::采集资源: if (!what.empty()) GotoFactory(what); return;
    case ActionEnum::科技解锁: return VisitSectHall(what);
    case ActionEnum::击败妖兽: return GoToTip(TipType::哨阁);
    case ActionEnum::功法历练: return GoToTip(TipType::功法特训);
    case ActionEnum::鸽笼招募: return GotoBuilding("鸽笼");
    case ActionEnum::弟子招募: return GoToTip(TipType::弟子招募);
    // 整数参数2 is the level to reach and 整型参数 the number of copies, as it is for 建筑完成.
    case ActionEnum::建筑升级: if (!what.empty()) VisitToRaise(what, asked.整数参数2, asked.整型参数); return;
  }
  // clang-format on
  logError("{0}类型的任务没有找到", mission.actionEnum);
}

void GoToTipComponent::GoToTip(TXZTaskType txzTaskType) {
  // clang-format off
  switch (txzTaskType) {
    case TXZTaskType::领取哨阁奖励:
    case TXZTaskType::击败野外妖兽: return GoToTip(TipType::哨阁);
    case TXZTaskType::领取生产物品: return VisitAnyFactory();
    case TXZTaskType::参加委托: return GoToTip(TipType::委托板);
    case TXZTaskType::完成功法研习:
      // The table would refuse as well, but under the name of the other tip; this task has its own
      // wording.
      return CheckCanGoToTip(TipType::功法特训) ? GoToTip(TipType::功法特训) : TellPlayer("功法研习暂未解锁");
    case TXZTaskType::与弟子互动: return VisitAnyDisciple();
    case TXZTaskType::弟子突破: return MainCanvas::singleton()->弟子按钮OnClick();
    case TXZTaskType::参与仙门大会: return TellPlayer("仙门大会暂未开放");
    case TXZTaskType::完成交易阁订单: return GoToTip(TipType::交易阁);
    case TXZTaskType::签到: return TellPlayer("每日登录即可");
    case TXZTaskType::弟子招募: return DrawHumanCanvas::Present(CanvasType::PopUpPanel, false, 0);
  }
  // clang-format on
}

void GoToTipComponent::GoToShopPanel(TipType tipType, int pages, const std::string& lineName) {
  if (!CheckCanGoToTip(tipType)) return TellPlayer("还未解锁商城");
  // 商城金丝绸 passes the test above at any time, so before the end of the tutorial it stops here,
  // without a message.
  if (!PastTutorial()) return;
  ShopDefaultCanvas::Present(CanvasType::FullPanel, pages, lineName);
}

// ---- buildings ------------------------------------------------------------------------------------------------------

bool GoToTipComponent::CheckMainAndBuildLoad(Callback<void()> action) {
  // False means that Main is active and the caller goes on. True means that the caller must
  // return: the action waits for the scene and then for onBuildLoadEnd, and is mostly the caller
  // itself with the same arguments.
  if (Scenes::active() == "Main") return false;
  Loading::LoadScene("Main", {unowned, [action] { BuildESManager::singleton()->onBuildLoadEnd.add(action); }});
  BackToMap();
  return true;
}

void GoToTipComponent::MoveToBuilding(Ref<Building> building) {
  // The building is tested after the scene, so the repeated call tests it again once Main is
  // there. An empty reference still brings the player back to Main.
  if (CheckMainAndBuildLoad({unowned, [=] { MoveToBuilding(building); }}) || !building) return;
  // A site's button hangs below its foot, and must stay clear of the HUD's.
  const bool site = dynamic_cast<AbandonedBuilding*>(building.get());
  MoveView(site ? building->object().position() : building->GetTopPosition(), 0.5f,
           {building, [building] { building->EnterInteraction(); }});
}

// It does not load Main, so the caller sees to that first, as VisitAnyDisciple does. Nothing is
// entered on arrival.
void GoToTipComponent::MoveToBody(Ref<Body> body) {
  if (!body) return TellPlayer("未找到该角色");
  MoveView(body->headPosition(), 0.5f);
}

void GoToTipComponent::GotoBuilding(const std::string& buildName) {
  if (CheckMainAndBuildLoad({unowned, [=] { GotoBuilding(buildName); }})) return;
  std::vector<Building*> copies = Named(buildName);
  // Equals keep the order of the registry, so front() is the first copy with goods, or simply the
  // first if none has any.
  std::ranges::stable_partition(copies, &Building::HasOutput);  // whoever comes for goods wants those that wait
  if (!copies.empty()) return MoveToBuilding(copies.front());
  // The choices in order: a standing copy, then a site or a stored copy, then the shop. A name
  // that the shop does not offer ends with a message.
  if (MoveToWhatIsOwned(buildName)) return;
  if (!IsInShop(buildName)) return TellPlayer(buildName + " 还未达到建筑条件", 2);
  TellPlayer("没有找到" + buildName + "建筑,需要先建造" + buildName, 2);
  TryOpenBuildingCanvas(buildName);
}

void GoToTipComponent::GotoBuilding(清理类型 i清理类型) {
  if (CheckMainAndBuildLoad({unowned, [=] { GotoBuilding(i清理类型); }})) return;
  auto debris = Standing<AbandonedBlock>([&](const AbandonedBlock& it) { return it.清理类型 == i清理类型; });
  if (debris.empty()) return TellPlayer(format("没有找到{0}", i清理类型));
  // Where somebody clears already there is nothing to tap.
  std::ranges::stable_partition(debris, [](AbandonedBlock* it) {
    // A block that was just loaded may not know its state yet, and the sorting rests on it. Blocks
    // being cleared go to the front, so back() is a free one if there is any.
    it->StartNow();
    return it->IsBeingRepaired();
  });
  if (PastTutorial()) return MoveToBuilding(debris.back());
  // A beginner has just been shown which one is meant.
  const Vec3 view = CameraManager::singleton()->cameraFollowPoint->position();
  MoveToBuilding(*std::ranges::min_element(debris, {},
                                           [view](Building* it) { return (it->object().position() - view).length(); }));
}

void GoToTipComponent::GotoBuilding(TipType tipType) { GotoBuilding(std::string(nameOf(tipType))); }

void GoToTipComponent::GotoFactory(TipType tipType) {
  if (CheckMainAndBuildLoad({unowned, [=] { GotoFactory(tipType); }})) return;
  const std::string name(nameOf(tipType));
  std::vector<Building*> copies = Named(name);
  // Rising order puts the highest at back(); among equals it is the last of the registry. Waiting
  // goods play no part here, unlike in GotoBuilding.
  std::ranges::stable_sort(copies, {}, &Building::level);  // a lower one may not know the recipe yet
  if (!copies.empty()) return MoveToBuilding(copies.back());
  if (MoveToWhatIsOwned(name)) return;
  TellPlayer("需要先建造" + name);
  // If the shop lacks it, the building window is opened in general, without asking for this name.
  IsInShop(name) ? TryOpenBuildingCanvas(name) : GoToTip(TipType::生产建筑);
}

void GoToTipComponent::GotoFactory(const std::string& outPutName) {
  GotoBuilding(GetFactoryNameFormOutName(outPutName));
}

// Where several factories make the same thing, the order of PrefabManager::buildings decides. If
// none makes it, the name is empty.
std::string GoToTipComponent::GetFactoryNameFormOutName(const std::string& outPutName) {
  for (const Building* pattern : PrefabManager::buildings)
    if (const auto* factory = dynamic_cast<const Factory*>(pattern); factory && Makes(*factory, outPutName))
      return factory->buildName();
  return {};
}

// True means that a journey has begun and the caller must stop; false means that nothing was moved
// and it may try something else.
bool GoToTipComponent::MoveToWhatIsOwned(const std::string& buildingName) {
  if (buildingName.empty()) return false;  // as debris is
  auto sites = Standing<AbandonedBuilding>([&](AbandonedBuilding& site) {
    site.StartNow();  // the last one to be loaded has not read its record yet
    return site.esdata && site.esdata->buildingName == buildingName;
  });
  // Where somebody builds already there is nothing to tap.
  std::ranges::stable_partition(sites, std::not_fn(&AbandonedBuilding::IsBeingRepaired));
  const bool isStored = BuildESManager::singleton()->HoldsPaid(buildingName);
  // After the sorting, a busy site in front means that all are busy. A free site comes first, then
  // a stored copy, and a busy site only if nothing is stored.
  if (!sites.empty() && !(isStored && sites.front()->IsBeingRepaired())) return MoveToBuilding(sites.front()), true;
  if (!isStored) return false;
  BuildingCanvas::LeaveForMap(buildingName, {});
  return true;
}

void GoToTipComponent::TryOpenBuildingCanvas(const std::string& buildingName, int wanted) {
  if (CheckMainAndBuildLoad({unowned, [=] { TryOpenBuildingCanvas(buildingName, wanted); }})) return;
  const TeampBuildData owned = BuildESManager::singleton()->HasCount(buildingName);
  // `wanted` is capped by buildingCount, so a mission that asks for more does not insist on the
  // window. With 1 purchased, 3 wanted and a buildingCount of 2, the test is 1 < 2 and the window
  // comes first; with 2 purchased it fails, and a site or stored copy is preferred.
  const bool needsAnother = owned.purchasedCount < std::min(wanted, owned.buildingCount);
  if (!needsAnother && MoveToWhatIsOwned(buildingName)) return;
  if (!BuildButtonShows() || !IsInShop(buildingName)) return;
  BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑, buildingName);
}

// ---- lists ----------------------------------------------------------------------------------------------------------

// The place of the content at which the child begins a little inside the view's upper left corner.
static Vec2 PlaceThatShows(const Object& child) {
  // Takes anchoredPosition as the child's middle, measured from the content's upper left corner
  // with y upwards. A child of 200 by 100 at (500, -400) gives (160 - 500, -110 + 400) = (-340,
  // 290), which leaves 60 units free at its left and above it.
  const Vec2 fromMiddle = child.rect()->size() * 0.5f + Vec2{60, 60};
  return Vec2{fromMiddle.x, -fromMiddle.y} - child.rect()->anchoredPosition();
}

void GoToTipComponent::ScrollToChild(Ref<ScrollView> scrollRect, Ref<Object> child, float delayTime) {
  UpdateEx::DelayRun(scrollRect, delayTime, [scrollRect, child] {
    // Tested after the delay, in which the list may have been filled anew.
    if (!child) return;
    // The offset runs from 0 at the top to the range at the bottom. A child 100 high at y = -50
    // would give -60 and is held at 0.
    const float place = std::clamp(PlaceThatShows(*child).y, 0.0f, scrollRect->range().y);
    scrollRect->setOffset({scrollRect->offset().x, place});
  });
}

void GoToTipComponent::ScrollToChild_X(Ref<ScrollView> scrollRect, Ref<Object> child, float doTime) {
  UpdateEx::DelayRun(scrollRect, 0.1f, [scrollRect, child, doTime] {
    if (!child) return;
    // An earlier scroll that is still under way would pull the content elsewhere.
    killTweens(scrollRect->content);
    // The content moves left, so its places are negative: a view of 600 and a content of 1500 end
    // at -900. If the content is narrower than the view, `end` is positive, and the outer min
    // brings it back to 0, so it must stay outermost.
    const float end = scrollRect->object().rect()->size().x - scrollRect->content->rect()->size().x;
    tween(scrollRect->content).anchorXTo(std::min(std::max(PlaceThatShows(*child).x, end), 0.0f), doTime);
  });
}
