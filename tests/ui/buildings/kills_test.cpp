/*
 * Checks that a deed whose traces lie in several save files comes back whole after a kill, its
 * cost together with its gain. A table pairs a deed with a function that reads the numbers it must
 * change. The one test walks the table in order: it reads the numbers, does the deed, reads again,
 * calls KillOnceSaved and compares a third reading with the second. A single Builder serves the
 * whole table, so what one deed leaves behind is where the next begins.
 */
#include "builder.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/watchtower.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/raising/books.h"
#include "disciples/raising/raising.h"
#include "disciples/skill_system.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/stock.h"
#include "engine/ui/image.h"
#include "sect/sect_basilica_system.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/placing/building_canvas.h"

namespace {

using Counts = std::vector<int64_t>;

// A building of another class fails the cast and isn't counted, so a finished building of that
// name adds nothing; a site without esdata is passed over before its name is read.
int SitesOf(std::string_view building) {
  return static_cast<int>(std::ranges::count_if(BuildManager::singleton()->All(), [&](const Building* each) {
    const auto* site = dynamic_cast<const AbandonedBuilding*>(each);
    return site && site->esdata && site->esdata->buildingName == building;
  }));
}
// The first disciple is looked up at each call, so that no place is held across a kill.
Books::Place Lesson() { return Books::InSlot(Roster()[0], Books::activeSlot); }

// Buy and Left each get their own copy, so the stock has to know the good by its contents and not
// by its address. One purchase costs 10 补天石, the amount the test hands out.
商品 Ration() {
  商品 goods;
  goods.商品名 = "限量根骨丹";
  goods.价格 = {PlayerItemData::GetItemSO("补天石"), 10};
  goods.物品列表 = {{PlayerItemData::GetItemSO("根骨丹"), 5}};
  goods.刷新时间真 = 时效::永久;
  goods.每次可兑换次数 = 1;
  return goods;
}

// All of it outlives a kill, or none.
const struct Deed {
  const char* name;
  // These are plain function pointers, so the lambdas in the table can capture nothing and reach
  // the game through the Builder or a singleton.
  void (*act)(Builder&);
  Counts (*counts)(Builder&);  // what it takes or gives, and what is noted of it: each lies in another file
} deeds[] = {
    {"a limited good is bought", [](Builder&) { Stock::Shop().Buy(Ration(), 1); },
     [](Builder&) -> Counts { return {Held("补天石"), Held("根骨丹"), Stock::Shop().Left(Ration())}; }},
    {"an order is filled",
     [](Builder& game) {
       game.Enter(*game.Find("交易阁"));
       game.Tap(*TradingPostCanvas::singleton()->units[0]->交付按钮);
     },
     [](Builder&) -> Counts {
       // All three numbers must differ after the delivery, so jobs[0] has to show another 声望奖励
       // than the order just filled.
       return {Held("灵石"), TradingSystem::已经完成奖励(), TradingSystem::singleton()->esData->jobs[0]->声望奖励};
     }},
    {"a book is taught", [](Builder&) { Books::Replace(Lesson(), Books::All().front()); },
     [](Builder&) -> Counts {
       return {std::ssize(SkillSystem::singleton()->Skills()), Lesson().skillData != nullptr};
     }},
    {"a taught book changes places with another", [](Builder&) { Books::Replace(Lesson(), Books::All().front()); },
     [](Builder&) -> Counts {
       // A swap leaves the number of books as it was, so upgrade is read instead. skillData is
       // used without a null check, which holds only because the deed above has filled the slot.
       return {SkillSystem::singleton()->Skills().front()->upgrade, Lesson().skillData->upgrade};
     }},
    {"a fate is changed", [](Builder&) { Raising::ChangeFate(*Roster()[0]); },
     [](Builder&) -> Counts {
       // The slot is full when this deed begins, so the flag can change only from 1 to 0: the new
       // fate has to empty it.
       return {std::ssize(SkillSystem::singleton()->Skills()), Lesson().skillData != nullptr};
     }},
    {"an elder is appointed", [](Builder&) { SectBasilicaSystem::singleton()->SetPost(1, 0, Roster()[0].get()); },
     [](Builder&) -> Counts { return {SectBasilicaSystem::singleton()->GetPost(1, 0).onlyID}; }},
    {"a sentry's loot is taken in", [](Builder& game) { game.Find<Watchtower>("哨阁")->HarvestDropItem(); },
     [](Builder& game) -> Counts { return {Held("玄铁"), game.Find<Watchtower>("哨阁")->HasOutput()}; }},
    {"a building is put up",
     [](Builder& game) {
       BuildingCanvas::Present(CanvasType::PopUpPanel, 建筑显示分页::生产建筑, "灵树");
       game.run(0.8);
       game.Tap(game.place(game.RowOf<BuildingCanvasBigUnitBuild>("灵树").buildImage->object()));
       game.Tap("选择地点");
       game.PutDown();
     },
     [](Builder&) -> Counts { return {Held("灵石"), SitesOf("灵树")}; }},
    {"a building is upgraded",
     [](Builder& game) {
       // Find must give a building before the upgrade and null after it, while the number of sites
       // changes: the kitchen gives way to a site.
       game.Enter(*game.Find("伙房"));
       game.Tap("房子/升级");
       game.Tap("BuildingLevelUpCanvas/root/框/升级");
     },
     [](Builder& game) -> Counts { return {Held("灵石"), game.Find("伙房") != nullptr, SitesOf("伙房")}; }},
    {"a squad leaves",
     [](Builder& game) {
       game.Enter(*game.Find("委托板"));
       TravelDoorUnitUI& card = *TravelDoorCanvas::singleton()->units[0];
       game.Tap(&card, "未领取/接下");
       game.Tap(&card, "挑人/按钮/自动");
       game.Tap(&card, "挑人/按钮/出发");
     },
     [](Builder&) -> Counts {
       // The first card and jobs[0] are taken to be the same commission, as with the order above.
       const bool underWay = TravelSystem::singleton()->esData->jobs[0]->process == TravelJobProcess::start;
       return {BodyManagerES::singleton()->esData().travelList.Count(), underWay};
     }},
};

}  // namespace

// The check that every number changed comes before the kill; without it a tap that missed would
// leave equal numbers and the last comparison would prove nothing.
TEST(Kill, LeavesWholeDeeds) {
  Builder game({.level = 3,
                .buildings = {"交易阁", "哨阁", "伙房", "委托板"},
                .disciples = 4,
                .items = {{"灵石", 10'000}, {"补天石", 10}, {"灵木", 100}, {"锻石", 100}},
                .traits = false,
                .halls = false});
  for (const auto& [item, count] : TradingSystem::singleton()->esData->jobs[0]->needItem) Give(item, count);
  // Two books of one skill but different levels: one to teach, the other to change places with it.
  for (int level : {1, 2}) SkillSystem::singleton()->AddSkillData("毒击", level, true);
  game.Find<Watchtower>("哨阁")->AddDropItem(PlayerItemData::GetItemSO("玄铁"), 3);
  BuildESManager::singleton()->AddUnbuiltBuilding("灵树", false, 1, true, true);

  for (const Deed& deed : deeds) {
    SCOPED_TRACE(deed.name);
    const Counts before = deed.counts(game);
    game.Wait(1.1);  // so that nothing is saved along with the first look
    deed.act(game);
    const Counts after = deed.counts(game);
    for (size_t i = 0; i < after.size(); ++i) EXPECT_NE(after[i], before[i]) << i;
    game.KillOnceSaved();
    EXPECT_EQ(deed.counts(game), after);
  }
}
