/*
 * Decides which fund rewards are open, sells the paid line and remembers what was taken. CanClaim
 * is the one gate: the red dots, both RewardWaits and Claim ask it, so a dot shows exactly when a
 * claim would pass. The sect's level is read live, while the highest realm is kept in the record
 * and fed by breakthroughs. Changes made through BuyVip, AddMaxDisciple, OnReceive and
 * SetReceiveDic raise OnDataUpdate, which onWake ties to Save.
 */
#include "economy/shops/funds.h"

#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "disciples/stage.h"
#include "notices/red_dots.h"
#include "sect/kingdom_manager.h"
#include "ui/kit/asking.h"

namespace {

constexpr const char* saveKey = "JiJinSaveData";

template <JiJinType fund>
bool FundWaits() {
  // The dots may be polled while no system exists; then nothing waits.
  const auto funds = JiJinSystem::singleton();
  return funds && funds->RewardWaits(fund);
}

// The array exists for its initializers, which register the polls before the game runs. FundWaits
// is a template so that each poll is a function without arguments.
[[maybe_unused]] const bool polled[] = {RedDots::Poll(RedDotType::宗门基金, FundWaits<JiJinType::宗门建设基金>),
                                        RedDots::Poll(RedDotType::弟子基金, FundWaits<JiJinType::弟子修炼基金>)};

}  // namespace

REFLECT(JiJinSO) { AUTHORED(宗门建设基金价格, 宗门建设基金, 弟子修炼基金价格, 弟子修炼基金); }

const ItemWithCount& JiJinSO::Price(JiJinType fund) const {
  return fund == JiJinType::宗门建设基金 ? 宗门建设基金价格 : 弟子修炼基金价格;
}

const std::vector<基金行>& JiJinSO::Rows(JiJinType fund) const {
  return fund == JiJinType::宗门建设基金 ? 宗门建设基金 : 弟子修炼基金;
}

JiJinSaveData::JiJinSaveData() {
  receiveDic.Add(JiJinType::宗门建设基金, {});
  receiveDic.Add(JiJinType::弟子修炼基金, {});
}

// A fund without an entry counts as not bought.
bool JiJinSaveData::GetTypeIsBuyVip(JiJinType fund) {
  return isBuyVipBD.Get(fund, [] { return false; });
}

void JiJinSaveData::BuyVip(JiJinType fund) {
  // UpdateIsBuyVip raises no event, so the next line does; without it the purchase would not be
  // saved.
  UpdateIsBuyVip(fund, true);
  OnDataUpdate();
}

void JiJinSaveData::AddMaxDisciple(int realm) {
  // The realm only rises: with 3 on record, a disciple who reaches 2 changes nothing and causes no
  // save.
  if (realm <= nowMaxDisciple) return;
  nowMaxDisciple = realm;
  OnDataUpdate();
}

// Claims are found by the row's level, not its position, so two rows of one fund must not share a
// level.
bool JiJinSaveData::IsReceive(int level, JiJinType fund, RewardLine line) const {
  const auto* claims = receiveDic.Find(fund);
  return claims && std::ranges::any_of(*claims, [&](const ReceiveData& claim) {
           return claim.Item1 == level && ClaimedLines::Has(claim.Item2, line);
         });
}

void JiJinSaveData::OnReceive(int level, JiJinType fund, RewardLine line) {
  auto& claims = receiveDic.Get(fund, [] { return std::vector<ReceiveData>(); });
  const auto claim = std::ranges::find(claims, level, &ReceiveData::Item1);
  // Each level has one entry for both lines. The first claim starts it with that line's value, and
  // the other line is added to the same number.
  if (claim == claims.end())
    claims.push_back({level, static_cast<int>(line)});
  else
    ClaimedLines::Add(claim->Item2, line);
  OnDataUpdate();
}

void JiJinSaveData::SetReceiveDic(Claims claims) {
  receiveDic = std::move(claims);
  OnDataUpdate();
}

REFLECT(JiJinSystem) { AUTHORED(jiJinSo); }

void JiJinSystem::onWake() {
  jiJinSaveData = PlayerData::ES3Load(saveKey, JiJinSaveData{});
  jiJinSaveData.OnDataUpdate.add(this, &JiJinSystem::Save);
  Stage::mOnBreakthrough.add(this, [this](境界 realm) { jiJinSaveData.AddMaxDisciple(static_cast<int>(realm)); });
}

void JiJinSystem::Save() const { PlayerData::ES3Save(saveKey, jiJinSaveData); }

bool JiJinSystem::IsReached(JiJinType fund, const 基金行& row) const {
  if (fund == JiJinType::弟子修炼基金) return jiJinSaveData.nowMaxDisciple >= row.level;
  // Without a sect manager no row of this fund is reached.
  const auto sect = KingdomManager::singleton();
  return sect && sect->kingdomMgrData.kingdomLevel >= row.level;
}

bool JiJinSystem::CanClaim(JiJinType fund, const 基金行& row, RewardLine line) {
  if (line == RewardLine::Paid && !jiJinSaveData.GetTypeIsBuyVip(fund)) return false;
  // A line without items can't be claimed, so it never lights a dot.
  return !row.Items(line).empty() && IsReached(fund, row) && !jiJinSaveData.IsReceive(row.level, fund, line);
}

bool JiJinSystem::RewardWaits(JiJinType fund, const 基金行& row) {
  return CanClaim(fund, row, RewardLine::Free) || CanClaim(fund, row, RewardLine::Paid);
}

bool JiJinSystem::RewardWaits(JiJinType fund) {
  return std::ranges::any_of(jiJinSo->Rows(fund), [&](const 基金行& row) { return RewardWaits(fund, row); });
}

bool JiJinSystem::Buy(JiJinType fund) {
  // Ownership is tested first, so an owner is not charged again. The purchase is recorded only
  // after the payment went through.
  if (jiJinSaveData.GetTypeIsBuyVip(fund) || !PayOrTell(jiJinSo->Price(fund))) return false;
  jiJinSaveData.BuyVip(fund);
  return true;
}

bool JiJinSystem::Claim(JiJinType fund, const 基金行& row, RewardLine line) {
  if (!CanClaim(fund, row, line)) return false;
  // The claim is recorded by the callback. It holds row, fund and line by reference, so it has to
  // run before Claim returns.
  Rewards::Grant(row.Items(line), [&] { jiJinSaveData.OnReceive(row.level, fund, line); });
  return true;
}
