/*
 * Checks the rules beneath the shop windows by calling the stock, exchange, synthesis and fund
 * systems directly. A purchase is checked against its limit, the purse and the random draw, and a
 * refusal has to leave goods, money and limits as they were. Several tests kill the game once it
 * has saved and read the state anew, so that limits and claims are proved to be stored with the
 * goods. The period tests set the clock before they ask for what is left, because a refill is
 * worked out from the current time.
 */
#include "economy/shops/stock.h"
#include "buildings/build_es_manager.h"
#include "disciples/looks/skin_struct.h"
#include "disciples/skill_system.h"
#include "disciples/stage.h"
#include "economy/items/synthesis.h"
#include "economy/shops/funds.h"
#include "economy/shops/shop_system.h"
#include "engine/text/text.h"
#include "market.h"

namespace {

// The name carries the period, which keeps goods of different periods apart. One piece costs 10
// 补天石 and gives 5 根骨丹; the sums in the tests rest on these numbers.
template <class Kind = 商品>
Kind Goods(时效 period, int limit) {
  Kind goods;
  goods.商品名 = format("货{0}", period);
  goods.价格 = Of("补天石", 10);
  goods.物品列表 = {Of("根骨丹", 5)};
  goods.是否刷新 = period != 时效::永久;
  goods.刷新时间真 = period;
  goods.每次可兑换次数 = limit;
  return goods;
}

}  // namespace

TEST(Stock, ARefusedPurchaseChangesNothing) {
  Market game;
  const Stock shop = Stock::Shop();
  // One short of the 30 that three pieces cost. Four pieces would be too dear as well, yet the
  // message must name the limit, so the limit is checked first.
  Hold("补天石", 29);
  const auto goods = Goods(时效::天, 3);
  auto books = Goods<礼包>(时效::周, 1);
  // No book can be drawn at quality 99. The 29 held would pay for this pack, so the failed draw
  // has to be noticed before anything is charged.
  books.随机物品 = {
      {.随机次数 = 1, .randomItemType = RandomItemType::功法, .itemQuality = 99, .randomValue = "剑类功法"}};

  EXPECT_FALSE(shop.Buy(goods, 4));
  EXPECT_EQ(game.LastTold(), "购买货天的数量超过上限");
  EXPECT_FALSE(shop.Buy(goods, 3));
  EXPECT_EQ(game.LastTold(), "补天石不足");
  game.expectError("不能被抽取");
  EXPECT_FALSE(shop.Buy(books, 1));
  EXPECT_EQ(std::tuple(Held("补天石"), Held("根骨丹"), shop.Left(goods), shop.Left(books)), std::tuple(29, 0, 3, 1));
}

TEST(Stock, APurchaseOutlivesAKillWithItsLimit) {
  Market game;
  Hold("补天石", 100);
  const auto goods = Goods(时效::天, 3);
  ASSERT_EQ(Stock::Shop().Left(goods), 3);
  game.run(1);
  ASSERT_TRUE(Stock::Shop().Buy(goods, 2));
  game.KillOnceSaved();
  // Two pieces at 10 leave 80 of 100, and one of three is left; payment and limit have to be saved
  // together.
  EXPECT_EQ(std::pair(Held("补天石"), Stock::Shop().Left(goods)), std::pair(80, 1));
}

TEST(Stock, KindsOfGoodsChargeAndGiveTheirOwnWay) {
  Market game;
  Hold("补天石", 100);
  auto cheaper = Goods<折扣商品>(时效::天, 9);
  cheaper.折扣 = 0.75f;
  ASSERT_TRUE(Stock::Shop().Buy(cheaper, 3));
  // Three pieces at 7.5 make 22.5, charged as 22. Rounding is done on the total, since 7 a piece
  // would leave 79 and 8 a piece 76.
  EXPECT_EQ(Held("补天石"), 78);
  cheaper.折扣 = 0.8f;
  // 0.8f lies slightly above 0.8, so cutting off the fraction would show 19 percent. The key below
  // keeps the full price of 10, whatever the discount.
  EXPECT_EQ(cheaper.GetDiscount(), "-20%");
  EXPECT_EQ(cheaper.GetKey(), "货天_补天石x10");

  auto doubling = Goods<可能多倍的商品>(时效::立即, 9);
  doubling.是否多倍 = true;
  Hold("补天石", 30), Hold("根骨丹", 0);
  ASSERT_TRUE(Stock::Shop().Buy(doubling, 3));
  // Three pieces give 15, and the doubling adds 5 for a single piece, not for the whole purchase.
  EXPECT_EQ(std::pair(Held("补天石"), Held("根骨丹")), std::pair(0, 20));

  const auto& packs = ShopSystem::singleton()->shoppingSo->礼包商店;
  // A copy, so the added building and the limit of 2 do not touch the authored packs.
  礼包 pack = packs[2].list[2];
  pack.builds = packs[1].list[1].builds;
  pack.每次可兑换次数 = 2;
  Hold("点券", 960);
  const size_t books = SkillSystem::singleton()->Skills().size();
  EXPECT_EQ(Stock::Shop().Buy(pack, 2).value().size(), 5u);

  game.KillOnceSaved();
  EXPECT_EQ(Held("功法升阶碎片"), 40);
  EXPECT_EQ(SkillSystem::singleton()->Skills().size(), books + 2);
  EXPECT_EQ(BuildESManager::singleton()->GetOneLevelUnbuiltBuildingCount("灵泉", true), 1);
  EXPECT_EQ(Stock::Shop().Left(pack), 0);
  // The doubling was used before the kill and must stay used after it.
  EXPECT_FALSE(Stock::Shop().Doubles(doubling));
}

TEST(Stock, ShopPeriodsRunFromTheRecord) {
  Market game;
  Hold("补天石", 1000);
  // From 10:00, half a day later is 22:00 and 0.6 days later is 00:24 of the next date. The rows
  // therefore straddle a midnight, and the week ends seven dates after the purchase instead of on
  // Monday.
  const Date wednesday = Date::of(2031, 1, 1, 10);
  const struct {
    时效 period;
    double stillOut, back;  // days after the purchase
  } cases[] = {{时效::天, 0.5, 0.6}, {时效::周, 6.5, 6.6}, {时效::月, 30.5, 30.6}};
  for (const auto& [period, stillOut, back] : cases) {
    const auto goods = Goods(period, 1);
    SetClock(wednesday);
    ASSERT_TRUE(Stock::Shop().Buy(goods, 1));
    SetClock(wednesday.plusDays(stillOut));
    EXPECT_EQ(Stock::Shop().Left(goods), 0) << nameOf(period);
    SetClock(wednesday.plusDays(back));
    EXPECT_EQ(Stock::Shop().Left(goods), 1) << nameOf(period);
  }
  // The weekly goods equal those bought in the loop and so continue that record. The last kind can
  // be bought twice in a row despite its limit of 1.
  const auto weekly = Goods(时效::周, 1), once = Goods(时效::永久, 1), always = Goods(时效::立即, 1);
  ASSERT_TRUE(Stock::Shop().Buy(once, 1) && Stock::Shop().Buy(always, 1) && Stock::Shop().Buy(always, 1));
  SetClock(wednesday.plusDays(45));
  EXPECT_EQ(std::pair(Stock::Shop().Left(weekly), Stock::Shop().Left(once)), std::pair(1, 0));
  // 45 days contain six whole weeks, so the record moves to day 42 and not to the day of the look;
  // later refills keep their weekday.
  EXPECT_EQ(ShopSystem::singleton()->CheckSaveData(weekly).LastFlushTime, wednesday.date().plusDays(42).toUnix());
}

TEST(Stock, ExchangePeriodsFollowTheCalendar) {
  const struct {
    时效 period;
    Date last, due;
  } cases[] = {{时效::天, Date::of(2031, 1, 1, 23), Date::of(2031, 1, 2)},
               {时效::周, Date::of(2031, 1, 5, 9), Date::of(2031, 1, 6)},  // a Sunday
               {时效::周, Date::of(2031, 1, 6), Date::of(2031, 1, 13)},
               {时效::月, Date::of(2031, 12, 31), Date::of(2032, 1, 1)},
               {时效::年, Date::of(2031, 3, 4), Date::of(2032, 1, 1)}};
  for (const auto& [period, last, due] : cases) EXPECT_EQ(DuiHuanSystem::NextRefresh(period, last)->text(), due.text());
  // Goods without a period have no next refresh, so the result is empty whatever the date.
  EXPECT_FALSE(DuiHuanSystem::NextRefresh(时效::永久, Date{}));
}

TEST(Stock, RandomCostumesStayForTheirDays) {
  Market game;
  const DuiHuanSOData& shop = Exchange(DuiHuanType::服装兑换);
  const auto offered = [&](Date when) {
    SetClock(when);
    std::vector<std::string> names;
    for (const 服装& costume : DuiHuanSystem::singleton()->RandomCostumes(shop, shop.兑换行s[0])) {
      EXPECT_NE(SkinStruct::Get(costume.skinName).quality, SkinQuality::炫彩);
      names.push_back(costume.skinName);
    }
    return names;
  };
  const auto first = offered(Date::of(2031, 1, 1, 15));
  EXPECT_EQ(first.size(), 6u);
  EXPECT_EQ(offered(Date::of(2031, 1, 7, 23, 59)), first);
  // The offer holds for seven dates, the first included, whatever the hour of the first look; two
  // seconds into the eighth it has changed.
  EXPECT_NE(offered(Date::of(2031, 1, 8, 0, 0, 2)), first);
}

TEST(Stock, AnExchangeThatIsAlwaysDueRestocksOnlyAfterAPurchase) {
  Market game;
  DuiHuanSOData shop = Exchange(DuiHuanType::师门商店);
  // Set on a copy. With this interval the time is no bar, so the purchase alone decides: one
  // purchase allows one refresh, and the next call finds nothing to do.
  shop.刷新间隔 = 时效::立即;
  Hold("师门币", 10);
  EXPECT_FALSE(DuiHuanSystem::singleton()->RefreshIfDue(shop));
  ASSERT_TRUE(Stock::Exchange(shop.duiHuanType).Buy(shop.兑换行s[0].商品s[0], 1));
  EXPECT_TRUE(DuiHuanSystem::singleton()->RefreshIfDue(shop));
  EXPECT_FALSE(DuiHuanSystem::singleton()->RefreshIfDue(shop));
}

TEST(Synthesis, KeepsTheFragmentsWhenNoBookCouldComeOfThem) {
  Market game;
  Hold("玄级功法残页", 10);
  HeChengUnit row = *HeChengTable::Find("玄级功法残页");
  // The changed copy asks for a book that cannot be drawn; the fragments may be taken only after a
  // draw has succeeded.
  row.功法品质 = 99;
  game.expectError("不能被抽取");
  EXPECT_FALSE(row.Synthesize(1));
  EXPECT_EQ(Held("玄级功法残页"), 10);
}

TEST(Funds, RememberTheHighestRealmAndEachClaim) {
  Market game;
  constexpr auto fund = JiJinType::弟子修炼基金;
  const 基金行& row = JiJinSystem::singleton()->jiJinSo->Rows(fund)[2];
  EXPECT_FALSE(JiJinSystem::singleton()->Claim(fund, row, RewardLine::Free));
  Stage{.stageNum = 境界::筑基期}.AddStageNum(true);
  // A second disciple with a default stage must not lower the highest realm on record, or the next
  // claim would fail.
  Stage{}.AddStageNum(true);
  EXPECT_TRUE(JiJinSystem::singleton()->Claim(fund, row, RewardLine::Free));
  // Refused until the fund is bought, and the refusal must not mark the row as claimed: the same
  // claim succeeds after the kill.
  EXPECT_FALSE(JiJinSystem::singleton()->Claim(fund, row, RewardLine::Paid));
  Hold("点券", 980);
  EXPECT_TRUE(JiJinSystem::singleton()->Buy(fund));

  game.KillOnceSaved();
  EXPECT_EQ(JiJinSystem::singleton()->jiJinSaveData.nowMaxDisciple, 3);
  EXPECT_TRUE(JiJinSystem::singleton()->Claim(fund, row, RewardLine::Paid));
  for (RewardLine line : {RewardLine::Free, RewardLine::Paid})
    EXPECT_FALSE(JiJinSystem::singleton()->Claim(fund, row, line));
}
