/*
 * Pairs the name of each window with a scene and a function that opens it, either with sample data
 * or bare from its template. EveryWindow begins with the handwritten list of Filled, asks
 * WindowsBesides for the names that are not in it, and gives those not already on screen an
 * opening from OpenBare. The sample data is made while the list is built, but a window opens only
 * when the caller runs its function. The sect passed in must therefore outlive the list, and the
 * halls must stand before their windows are opened. Building the list already reads the map, the
 * disciples and several systems, so these must be loaded first.
 */
#include "openings.h"

#include "buildings/building.h"
#include "buildings/building_events.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "economy/draws/windows/coupon_canvases.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "economy/draws/windows/time_box_reward_canvas.h"
#include "economy/events/activities.h"
#include "economy/events/windows/active_canvas.h"
#include "economy/events/windows/gift_code_canvas.h"
#include "economy/events/windows/gift_disciple_canvas.h"
#include "economy/events/windows/login_canvases.h"
#include "economy/events/windows/random_event_canvas.h"
#include "economy/island/windows/island_popups.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "economy/items/windows/use_item_canvases.h"
#include "economy/mail/windows/mail_canvas.h"
#include "economy/pass/windows/pass_buy_canvas.h"
#include "economy/pass/windows/pass_canvas.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/old/windows/shop_canvas.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/assets/resources.h"
#include "engine/world/scenes.h"
#include "modes/campaign/windows/main_map_select_canvas.h"
#include "modes/campaign/windows/world_select_fight_canvas.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "modes/realm/process.h"
#include "modes/realm/relics/relic.h"
#include "modes/realm/windows/end_canvases.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/realm/windows/relic_canvases.h"
#include "modes/tower/windows/tower_canvases.h"
#include "modes/training/windows/training_canvases.h"
#include "regular.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/buildings/building_level_up_canvas.h"
#include "ui/buildings/halls/dwelling_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/disciples/books/skill_simple_detail_canvas.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/disciples/looks/new_baby_canvas.h"
#include "ui/disciples/looks/wardrobe.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/disciples/picker/small_windows.h"
#include "ui/framework/base_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/general_dialogs.h"
#include "ui/hud/drum_canvas.h"
#include "ui/hud/general_mission_canvas.h"
#include "ui/hud/jumping_word_canvas.h"
#include "ui/hud/open_anim_canvas.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/tooltips.h"
#include "ui/sect/fast_pop_canvas.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "ui/sect/tech_node_canvases.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "ui/sect/zong_men_ming_zi_canvas.h"
#include "world/map/main_map.h"
#include "world/units/body.h"

using enum CanvasType;

namespace {

// Works on its own copy and returns it, so it can wrap an opening right inside the list. The scene
// is kept as a view, not as a string: pass a literal or something else that outlives the list.
Opening In(std::string_view scene, Opening opening) { return opening.scene = scene, opening; }

// Takes the name from the class itself, so it can't drift from the one that Find compares with.
// The arguments are copied into the function, which may run long after Filled has returned and
// more than once. For a pointer only the address is copied, so what it points to has to live on by
// itself.
template <class Window, class... Arguments>
Opening Of(CanvasType type, Arguments... arguments) {
  return {Window::staticClass().name(), [=] { Window::Present(type, arguments...); }};
}

// The building is looked up when the window is opened, not when the list is made, and the result
// is followed at once: it must exist by then. Both the sect and the building's name are held by
// address, which is why names are given as literals.
Opening Tap(const GrownSect& game, const char* window, const char* building) {
  return {window, [&game, building] { BuildingEvents::entered(*game.Find(building)); }};
}

// The words are copied into the callback, so it doesn't matter when the box is handed over. The
// panel is opened first and then given its line.
void Say(const std::string& words) {
  DialogCanvas::GetSingleton(
      {unowned, [=](DialogCanvas& box) {
         box.Open(PopUpPanel);
         box.TalkLine(std::make_shared<DialogData>(DialogData{.characterName = "鸽老", .talkStr = words}));
       }});
}

// A run that never wakes, for its relics alone.
MiJinGameProcess& RunWithRelics() {
  Object* holder = Object::create("run");
  // Must come before the component is added: on an active object it would wake at once and begin a
  // real run.
  holder->setActive(false);
  MiJinGameProcess& run = *holder->add<MiJinGameProcess>();
  // Takes the first 15 prefabs, so there must be at least that many. They are cloned under the
  // inactive holder and so stay asleep like the run itself.
  for (int i = 0; i < 15; ++i) run.miJinEffects.push_back(clone(*MijinEffectEx::prefabs().At(i), holder));
  return run;
}

// Prepares one set of sample data and shares it among the openings, most of which carry their own
// copy. What is computed in the list itself, such as the coupons drawn or the shop looked up, is
// fixed at this call; what stands inside a lambda is done anew at each opening.
std::vector<Opening> Filled(const GrownSect& game) {
  // Has to hold at least Team::maxMembers disciples, and no fewer than three, since NewBabyCanvas
  // is shown with the first three.
  const DiscipleList all = BodyManagerES::singleton()->AllCharacterData(false);
  const Callback<void()> none;
  const ItemSO *stone = Resources::named<ItemSO>("灵石"), *box = Resources::named<ItemSO>("自选精髓箱");
  const ItemList gains{"灵石", 100};
  Team team;
  // The team is filled before it is used: the rival's snapshots and the run below take it as it
  // stands at that moment, and members added later would be missing in both.
  for (size_t i = 0; i < Team::maxMembers; ++i) team.bodysOnlyID.push_back(all[i]->OnlyID);
  const XianMenNetPlayerData rival{.玩家名字 = "青云",
                                   .宗门形象 = all[0]->skinData,
                                   .score = "1000",
                                   .characterNetDatas = XianMenNetDataEx::Snapshots(team)};
  const XianMenResult result{.lastScore = 1000, .addScore = 20, .uploaded = true};
  MiJinProcessData run(1, 秘境难度::结丹期, 1, false, 3);
  run.team = team;
  run.获得的奖励 = gains;
  // Replaces whatever run was set before, already when the list is made and not when a window
  // opens. It is a separate copy, as are those that the victory and defeat windows receive, so a
  // change to one does not show in the others.
  MiJinGameProcess::data() = std::make_shared<MiJinProcessData>(run);
  const auto book = std::make_shared<SkillData>(SkillData{.skillName = "毒击"});
  const auto node = std::make_shared<TechNodeData>(TechNodeData{.nodeName = "宗门管理"});
  服装 costume;
  // Static because ShopBuyPopCanvas is given its address, and the opening runs after this function
  // has returned; a local one would be gone by then. The costume is passed by value and needs no
  // such care. Further calls set the price of this same card again.
  static 特权卡 card;
  costume.价格 = card.价格 = {stone, 10};
  costume.skinName = "yifu/gg_1_3_yifu_3";
  const std::string words = "在仙界通往凡尘的路上，有一个曾经辉煌的宗门。";
  // Needs at least six units on the map: TeamBattleCanvas gets the first five as a group and the
  // sixth by itself. They are picked out while the list is built, so units that join later are not
  // among them.
  const Bodies& bodies = MainMap::singleton()->playerBody;
  // A name written by hand must be exactly the class name. With a slip in it the real name would
  // be missing from the known ones, and EveryWindow would add the same window a second time, bare.
  // Where a window is opened by a plain call instead of Present, or needs something that exists
  // only at that moment, the entry has its own lambda; otherwise Of is enough.
  return {
      Tap(game, "SectBasilicaCanvas", "宗门大殿"),
      Tap(game, "SectGuardianStoneCanvas", "宗门守护石"),
      Tap(game, "FactoryDetailsCanvas", "灵树"),
      Tap(game, "DrawHumanCanvas", "宗门大门"),
      Tap(game, "TradingPostCanvas", "交易阁"),
      Tap(game, "TrainingPlatformCanvas", "修炼台"),
      Tap(game, "TravelDoorCanvas", "委托板"),
      Tap(game, "WarehouseCanvas", "藏宝阁"),
      Tap(game, "WatchtowerCanvas", "哨阁"),
      Tap(game, "DwellingCanvas", "居所"),
      Tap(game, "AutoFactoryCanvas", "灵泉"),
      Tap(game, "GeLongCanvas", "鸽笼"),
      Tap(game, "XiGeCanvas", "喜阁"),
      Tap(game, "AbandonedBuildCanvas", "清除枯木"),
      {"DrumCanvas", [] { DrumCanvas::Instance()->Show(); }},
      {"JumpingWordCanvas", [] { JumpingWordCanvas::Instance()->ShowJumpingText("加速", {}); }},
      {"GeneralTextCanvas",
       [=] { GeneralTextCanvas::Present(PopUpPanel, words, Rect::of(*CanvasManager::mainCanvas->root())); }},
      Of<FrontDoorCanvas>(PopUpPanel),
      Of<BuildingCanvas>(PopUpPanel, 建筑显示分页::生产建筑),
      {"BuildingLevelUpCanvas",
       [&game] { BuildingLevelUpCanvas::Present(PopUpPanel, "灵树", game.Find("灵树"), Callback<void(bool)>{}); }},
      {"BuildEditCanvas", [] { BuildEditCanvas::Edit(); }},
      {"SpeedUpCanvas", [] { SpeedUpCanvas::Offer(nullptr, "灵树", [] { return TimeLeft{300, 600}; }, {}); }},
      Of<ShengWangCanvas>(PopUpPanel),
      Of<ZongMenMgrCanvas>(PopUpPanel),
      {"FastPopCanvas", [] { FastPopCanvas::Present(PopUpPanel, *ZongMenMgrCanvas::Instance()); }},
      Of<ZongMenMingZiCanvas>(PopUpPanel, "青云"),
      Of<SectTechNodeCanvas>(PopUpPanel, node, true, none, none),
      Of<CompleteTechNodeCanvas>(PopUpPanel, TechNodeData{.nodeName = "宗门管理", .currentLevel = 1}),
      {"HumanChooseCanvas", [] { BrowseDisciples(); }},
      {"BodyDetailsCanvas", [=] { ShowDisciple(all[0]); }},
      {"HumanSimpleDetailCanvas", [=] { SlotMenu{}.Open(CanvasManager::mainCanvas->root(), all[0]); }},
      Of<HumanManagementCanvas>(PopUpPanel),
      {"SkillChooseCanvas", SkillChooseCanvas::OpenLibrary},
      Of<SkillDetailCanvas>(PopUpPanel, 打开选择技能界面的入口::功法库查看技能, SkillDataWithBody{book}, none),
      Of<SkillSimpleDetailCanvas>(PopUpPanel, *book),
      Of<NieLianCanvas>(FullPanel, none),
      Of<NewBabyCanvas>(FullPanel, all[0], all[1], all[2], none),
      Of<GeneralSelectCanvas>(PopUpPanel, GeneralSelectData{"提示", words}),
      Of<GeneralAffirmCanvas>(PopUpPanel,
                              GeneralAffirmData{.title = "提示", .hint = words, .units = {{stone->icon, "灵石", "5"}}}),
      Of<GeneralMessageCanvas>(PopUpPanel, "提示", words),
      Of<GeneralMissionCanvas>(PopUpPanel, "任务", words, std::vector<ItemWithCount>{{stone, 5}}, true, none),
      Of<OpenAnimCanvas>(FullPanel, words, none),
      {"AwardItemsCanvas", [=] { AwardItemsCanvas::ShowGranted("奖励", gains); }},
      {"TimeBoxRewardCanvas", [=] { TimeBoxRewardCanvas::ShowGranted(gains, "1"); }},
      Of<ShowMsgCanvas>(PopUpPanel, Vec2{200, 500}, std::vector{words}),
      Of<ShowWhereToGetItCanvas>(PopUpPanel, "灵石"),
      Of<SimplieUnitDetailCanvas>(PopUpPanel, words, none, Vec2{200, 500}, true, true),
      Of<DrawSkillCanvas>(FullPanel, true, 0),
      Of<DrawSkinCanvas>(FullPanel, true, 0),
      Of<ShowHumanCardCanvas>(PopUpPanel, std::vector(10, 抽卡奖励{.characterData = all[0]}), none),
      Of<ShowSkillCardCanvas>(PopUpPanel, std::vector<std::string>(10, "毒击"), none),
      Of<DianQuanDefaultCanvas>(FullPanel),
      Of<DrawDianQuanCanvas>(PopUpPanel, Coupons::Drawn(10, {.ItemWithCount = {stone, 5}}), Vec3{}, none),
      Of<ActiveCanvas>(PopUpPanel),
      Of<DuiHuanMaCanvas>(PopUpPanel),
      Of<GiveDiZiCanvas>(PopUpPanel),
      Of<RandomEventCanvas>(PopUpPanel, all[0], "奇遇", words),
      Of<WeekLoginCanvas>(PopUpPanel),
      Of<NewPlayer7DayCanvas>(PopUpPanel),
      Of<WeekSignCanvas>(PopUpPanel),
      Of<PengLaiCanvas>(FullPanel, true),
      Of<PengLaiDuiHuanCanvas>(PopUpPanel),
      Of<PengLaiJiangLiCanvas>(PopUpPanel),
      Of<BuyItemCanvas>(PopUpPanel, ItemOffer{.item = box, .price = 10, .priceItem = stone}),
      Of<BuyItem_2Canvas>(PopUpPanel, LotOffer{.lot = {{box, 1}, {stone, 10}}}),
      Of<OptionalItemCanvas>(PopUpPanel, box),
      Of<HeChengCanvas>(PopUpPanel, Resources::named<ItemSO>("玄级功法残页")),
      Of<BuyItem_3Canvas>(PopUpPanel, costume),
      Of<ShopBuyPopCanvas>(PopUpPanel, &card, none),
      Of<ShowSkinDrawCanvas>(PopUpPanel, std::vector(10, DrawnSkin{costume.skinName}), none),
      Of<MiJinEffectChooseCanvas>(PopUpPanel, std::vector<std::string>{"东皇钟", "永恒冰晶", "伏羲琴"},
                                  Callback<void(const std::string&)>{}),
      {"DialogCanvas", [=] { Say(words); }},
      Of<MailCanvas>(PopUpPanel),
      Of<TongXingZhengCanvas>(PopUpPanel),
      Of<TongXingZhengBuyCanvas>(PopUpPanel),
      Of<TXZTaskCanvas>(PopUpPanel, TXZTimeType::每日任务),
      Of<ShopCanvas>(FullPanel),
      Of<ShopDefaultCanvas>(FullPanel, 2, "补天石"),
      Of<JiJinDefaultCanvas>(FullPanel),
      Of<ShopDuiHuanCanvas>(PopUpPanel, DuiHuanSystem::singleton()->GetDuiHuanSo(DuiHuanType::师门商店)),
      Of<MainMapSelectCanvas>(FullPanel),
      Of<WorldSelectFightCanvas>(PopUpPanel, 1, 1),
      Of<QuestCanvas>(FullPanel),
      Of<TeamSelectCanvas>(FullPanel, TeamRequest{.battleName = "特训", .消耗 = ItemAmount{"行动力", 5}}),
      Of<TeamBattleCanvas>(FullPanel, BattleHudType::MainLine, Bodies(bodies.begin(), bodies.begin() + 5), bodies[5],
                           Callback<float()>{}, Callback<std::string_view()>{}),
      Of<SkillTrainingCanvas>(FullPanel),
      Of<SkillTrainingOpenCanvas>(FullPanel, "饕餮", true, SkillTrainingOpenCanvas::Start{}, 1),
      Of<SkillTrainingVictoryCanvas>(FullPanel, 30.0f, std::string("饕餮"), gains, ResultActions{}),
      Of<SkillTrainingDefeatCanvas>(FullPanel, ResultActions{}),
      Of<StupasTowerCanvas>(FullPanel),
      Of<StupasTowerDetailCanvas>(
          FullPanel, StupasTowerConfig{.title = "燃烧之塔", .bossName = "九尾妖狐", .type = 灵根Type::火}, 3),
      In("仙门大会", Of<XianMenCanvas>(FullPanel)),
      In("仙门大会", Of<XianMenStartBattleCanvas>(PopUpPanel, rival.characterNetDatas, rival, 0)),
      In("仙门大会", Of<XianMenVictoryCanvas>(PopUpPanel, 30.0f, result, gains, ResultActions{})),
      In("仙门大会", Of<XianMenDefeatCanvas>(PopUpPanel, false, result, ResultActions{})),
      In("年兽大作战", Of<NianShouCanvas>(FullPanel, ActiveSystem::singleton()->Find(Active::年兽大作战))),
      In("年兽大作战", Of<NianShouOthersCanvas>(FullPanel, 年兽活动分页::任务)),
      In("年兽大作战", Of<NianShouVictoryCanvas>(FullPanel, 1000, 2000, gains, none, none)),
      Of<MiJinCanvas>(FullPanel),
      Of<MiJinAwardCanvas>(PopUpPanel),
      {"MiJinYiWuBagCanvas", [] { MiJinYiWuBagCanvas::Present(PopUpPanel, RunWithRelics()); }},
      Of<MiJinVictoryCanvas>(FullPanel, run),
      Of<MiJinDefeatCanvas>(FullPanel, run),
  };
}

// Looks only at the direct children of the canvas manager and gives the first whose class has this
// name, or null. With alsoClosed a window that was made earlier and is now inactive counts as
// well; without it, only one that is active.
BaseCanvas* Find(std::string_view window, bool alsoClosed) {
  for (Object* child : CanvasManager::singleton()->object().children()) {
    const auto made = child->get<BaseCanvas>();
    if (made && made->classInfo().name() == window && (alsoClosed || child->active())) return made.get();
  }
  return nullptr;
}

// Searches the template now and leaves the rest to the moment of opening. The slash before the
// name demands a whole file name: "ShopCanvas" must not match a path that ends in "OldShopCanvas".
std::function<void()> OpenBare(const std::string& window) {
  for (const std::string& path : Resources::templatePaths("UI"))
    if (path.ends_with("/" + window))
      return [=] {
        // A window made before is used again even if it is closed, so opening twice doesn't leave
        // two of a kind under the canvas manager. Only if there is none is the template cloned.
        BaseCanvas* made = Find(window, true);
        if (!made)
          made = Resources::loadTemplate(path)->clone(&CanvasManager::singleton()->object())->get<BaseCanvas>();
        made->Open(PopUpPanel);
      };
  // Without a template there is nothing to show, but the caller still gets something it can call:
  // an empty std::function would throw.
  return [] {};
}

}  // namespace

// These names are looked up again by the Tap entries in Filled, so a hall renamed here must be
// renamed there too. A building that already stands is left alone, and a second call builds
// nothing twice. The game then runs on a little before anyone asks for the windows.
void BuildHalls(GrownSect& game) {
  for (const char* name : {"灵树", "交易阁", "修炼台", "委托板", "哨阁", "居所", "灵泉", "鸽笼", "喜阁", "清除枯木"})
    if (!game.Find(name)) game.Build(name);
  game.run(2);
}

std::vector<Opening> EveryWindow(const GrownSect& game) {
  std::vector<Opening> windows = Filled(game);
  Names known;
  for (const Opening& opening : windows) known.insert(opening.window);
  // A window that is active already is left out, as it needs no opening. One that exists but is
  // closed is kept, and OpenBare will find it again.
  for (const std::string& window : WindowsBesides(known))
    if (!Find(window, false)) windows.push_back({window, OpenBare(window)});
  // Stable, so the order within both groups is kept. The bare windows were added at the end but
  // have the default scene "Main", so they move ahead of those for other scenes, as do the entries
  // that follow these in Filled. A caller that goes down the list can thus finish with "Main"
  // before it leaves it.
  std::ranges::stable_partition(windows, [](const Opening& opening) { return opening.scene == "Main"; });
  return windows;
}
