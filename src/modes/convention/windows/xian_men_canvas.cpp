/*
 * Keeps the player's standing on screen, counts the season down and pays rewards for tiers
 * reached. Show starts LoadNetData, which asks for the board, then the player's own score, then
 * sends unsent results and lastly refreshes the opponents. Each score update goes to two
 * callbacks: one stores and draws the standing, the other writes reward marks, which onFrame later
 * pays one at a time. currentVersionId ties those marks to a season, while seasonEnd_ decides
 * whether that season still counts as running. The award panel reads score and rank from the
 * lobby, so its highlighted card is as recent as its last Refresh.
 */
#include "modes/convention/windows/xian_men_canvas.h"

#include "data/saves/count_time_system.h"
#include "economy/shops/windows/selling.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "modes/convention/windows/ranking_panel.h"
#include "modes/convention/windows/select_panel.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/convention/xian_men_so.h"
#include "sect/kingdom_manager.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"

REFLECT(XianMenCanvas) {
  AUTHORED(xianMenSo, 段位数字, 段位名称, 段位图标, 重置时间, nextTierParent, 下个段位数字, 下个段位图标, amount,
           scoreText, downBtnPanel, selectPanel, 比武令购买Btn, 比武令数量, 仙门积分数量);
  METHODS(SelectTeam, OpenXianMenDuiHuan);
}

void XianMenCanvas::Enter() {
  Arena::Enter("仙门大会", [] { Present(CanvasType::FullPanel); });
}

void XianMenCanvas::onWake() {
  BaseCanvas::onWake();
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::UpdateScoreCallback);
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::OnUpdateScoreCheckTier);
  currentVersionId = UOSGameSDKManager::GetSlugNameVersion(仙门大会榜.slug);
  OnClick(比武令购买Btn, {this, &Self::BuyTokens});
  ItemCounter::Bind(仙门积分数量, "仙门积分");
}

void XianMenCanvas::Show() {
  // The page turns now: answers may take long, and must not pull the player from the one that he reads.
  downBtnPanel->OnClick(0);
  selectPanel->ShowSearching();
  ItemCounter::Bind(比武令数量, "比武令", "{0}/" + toText(KingdomManager::MostContestTokens()));
  ShowStanding();
  LoadNetData();
}

// The team may have changed.
void XianMenCanvas::Refresh() { getBelow<XianMenPaiMinPanel>(true)->ShowOwnRow(); }

void XianMenCanvas::onFrame() {
  CountDown();
  if (CanvasManager::singleton()->popupPanels.empty()) GrantNextTier();
}

// ---- the leaderboard ------------------------------------------------------------------------------------------------

Task<> XianMenCanvas::LoadNetData() {
  // Everything below hangs on this round: the callbacks are bound to it, and it is checked again
  // after each wait, because the lobby may have moved on while an answer was under way.
  const Owner round = loading_.Restart();
  const Callback<void(const Leaderboard&)> answered{round, [this](const Leaderboard& board) { OnLeaderboard(board); }};
  co_await UOSGameSDKManager::Instance().GetLeaderboard(仙门大会榜.slug, answered);
  bool reached = true;  // else the next question would only keep the opponents waiting
  const Callback<void()> failed{round, [&reached] { reached = false; }};
  if (round.lives()) co_await UOSGameSDKManager::Instance().GetScore(仙门大会榜.slug, nullptr, failed);
  // Results go out before the opponents are refreshed, since an upload can change the tier and
  // empty the saved list of opponents.
  if (round.lives() && reached) co_await XianMenDaHuiManager::singleton()->SendUnsent();
  if (round.lives()) co_await selectPanel->Refresh();
}

// The order matters: the schedule must be parsed before the end is computed from resetInterval,
// and the tiers stored before ShowStanding looks the player's tier up in them. With 1464 hours the
// season ends 5,270,400 seconds after the last reset. The end is then kept in real time, so later
// frames need no calendar.
void XianMenCanvas::OnLeaderboard(const Leaderboard& board) {
  logDebug("最后一次更新: {0}", board.lastReset.text());
  logDebug("重置周期: {0}", board.resetSchedule);
  currentVersionId = board.versionId;
  XianMenDaHuiManager::singleton()->tiers = board.tiers;
  for (const auto& [name, from, to] : board.tiers) logDebug("{0} {1} {2}", name, from, to);
  ParseResetSchedule(board.resetSchedule);
  timeRemaining = board.lastReset.plusSeconds(resetInterval * 3600) - Date::universalNow();
  seasonEnd_ = Time::real() + timeRemaining;
  ShowStanding();
}

// seasonEnd_ starts at 0, so the season is unknown until OnLeaderboard has run, even though onWake
// has already filled currentVersionId. Unsent duels are stamped with this value and sorted out by
// it.
std::string XianMenCanvas::RunningSeason() const {
  return Time::real() < seasonEnd_ ? currentVersionId : unknownSeason;
}

// Reads the whole hours after "@every ": "@every 1464h" leaves "1464h", the first non-digit is the
// 'h' at position 4, and the result is 1464. Anything after the 'h' is ignored, so "24h30m" counts
// as 24. If the text has another form, resetInterval keeps its former value.
void XianMenCanvas::ParseResetSchedule(std::string_view resetSchedule) {
  constexpr std::string_view every = "@every ";
  const size_t at = resetSchedule.find(every);
  const std::string_view rest = at == resetSchedule.npos ? "" : resetSchedule.substr(at + every.size());
  const size_t unit = rest.find_first_not_of("0123456789");
  const auto hours = unit != rest.npos && rest[unit] == 'h' ? parseInt(rest.substr(0, unit)) : std::nullopt;
  if (!hours) return logError("无法解析重置周期");
  resetInterval = static_cast<double>(*hours);
  logDebug("重置周期: {0} 小时", *hours);
}

void XianMenCanvas::CountDown() {
  // Once the time has run out this stops the countdown until a board sets a new end, so the reload
  // below is asked for once and not in every frame.
  if (timeRemaining <= 0) return;
  timeRemaining = seasonEnd_ - Time::real();
  if (timeRemaining <= 0) LoadNetData();  // all begin anew
  const int left = std::max(toInt(timeRemaining), 0);
  // The label is only rebuilt when the whole second changes; shownSeconds_ starts at -1 so that
  // even 0 is drawn the first time.
  if (std::exchange(shownSeconds_, left) == left) return;
  // For example, 93784 seconds left give 1 day and 02:03:04.
  重置时间->text =
      format("剩余时间{0}天{1:D2}:{2:D2}:{3:D2}", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60);
}

void XianMenCanvas::UpdateScoreCallback(const UpdateScoreData& data) {
  if (data.slugName != 仙门大会榜.slug) return;
  logDebug("自己分数：{0} {1} {2}", data.rank, data.score, data.Tier);
  rank = data.rank;
  score = data.score;
  // A negative rank means that the player is not on the board, so the tier that came with the
  // answer is not used.
  tier = rank < 0 ? XianMenTier::lowest : data.Tier;
  ShowStanding();
}

// Draws from the members alone, so it can run before any answer and again after each. A tier
// without divisions shows the rank in place of the division number, and the preview of the next
// tier is hidden for it, as it is when no tier follows.
void XianMenCanvas::ShowStanding() {
  const XianMenTier own(tier, XianMenDaHuiManager::singleton()->tiers), next(own.next);
  段位名称->text = escapeText(own.base);
  段位数字->text = own.divided ? own.division : toText(rank);
  段位图标->picture = own.Icon();
  SetShown(nextTierParent, own.divided && !own.next.empty());
  下个段位数字->text = next.division;
  下个段位图标->picture = next.Icon();
  scoreText->text = toText(score) + own.OutOf();
  amount->amount = own.Fill(score);
}

// ---- rewards of tiers -----------------------------------------------------------------------------------------------
// A mark is a counter "tier|season": its flag says reached, its number 1 paid, and its text is its name.

void XianMenCanvas::OnUpdateScoreCheckTier(const UpdateScoreData& data) {
  if (data.slugName != 仙门大会榜.slug) return;
  logDebug("自己的段位:{0};{1}分", data.Tier, data.score);
  currentVersionId = UOSGameSDKManager::GetSlugNameVersion(仙门大会榜.slug);
  // Without a season the key could not tell one season's reward from another's, and a player off
  // the board has reached nothing.
  if (currentVersionId == unknownSeason || data.rank < 0) return;

  const auto reached = xianMenSo->GetAllReachTier(data.score, data.rank, XianMenDaHuiManager::singleton()->tiers);
  for (const XianMenAwardData& row : xianMenSo->仙门赛季奖励数据) {
    // A row must pass both tests: its own score or rank condition, and its tier being among those
    // that count as reached.
    if (!row.IsEarned(data.score, data.rank) || !std::ranges::count(reached, row.tier)) continue;
    const std::string key = row.tier + "|" + currentVersionId;
    // An existing mark is left alone: it may already carry the paid number, which the value
    // written here does not set, and the reward must not be paid twice.
    if (!CountTimeSystem::GetBool(key, TimeType::永久))
      CountTimeSystem::SetValue(key, TimeType::永久, {}, SaveTimeDataValue{.BoolValue = true, .StringValue = key});
  }
}

// Asked in every frame without a popup: a walk over the marks costs less than knowing when there is a new one. The season
// in which he came so far may be over.
void XianMenCanvas::GrantNextTier() {
  const auto& rows = xianMenSo->仙门赛季奖励数据;
  for (const SaveTimeData& counter : CountTimeSystem::esData().ValueList()) {
    const SaveTimeDataValue& mark = counter.SaveTimeDataValue;
    const size_t end = mark.StringValue.find('|');
    // Permanent counters of other features are in the same list; the flag and the '|' in the text
    // pick out the marks that are still unpaid.
    if (!mark.BoolValue || mark.IntValue == 1 || end == std::string::npos) continue;
    const auto row =
        std::ranges::find(rows, std::string_view(mark.StringValue).substr(0, end), &XianMenAwardData::tier);
    // A mark whose tier has no row any more is passed over, so that it does not hold up those
    // behind it.
    if (row == rows.end()) continue;

    std::string title = row->tier + "提升奖励";
    std::ranges::replace(title, '_', ' ');
    AwardItemsCanvas::Instance();  // so that it opens in this frame, and the next reward waits for it
    AwardItemsCanvas::Grant(title, row->段位奖励,
                            [&] { CountTimeSystem::SetValue(mark.StringValue, TimeType::永久, {}, 1); });
    return;
  }
}

// ---- buttons --------------------------------------------------------------------------------------------------------

void XianMenCanvas::BuyTokens() {
  // The tokens are the first entry of the goods on sale; at() throws if that list is empty.
  const 商品& goods = xianMenSo->售卖道具.at(0);
  if (Stock::Shop().Left(goods) > 0) return Selling::Offer(Stock::Shop(), goods);
  TellPlayer(goods.刷新时间真 == 时效::永久
                 ? "已经卖完啦！该商品不会重置库存"
                 : format("已经卖完啦！每{0}刷新 {1} 个库存", goods.刷新时间真, goods.每次可兑换次数));
}

void XianMenCanvas::SelectTeam() {
  // The comma closes the team window first and then returns true, whichever team was formed.
  const auto formed = [](const Team&, int) { return TeamSelectCanvas::singleton()->Close(), true; };
  TeamSelectCanvas::Present(CanvasType::PopUpPanel, TeamRequest{.battleName = "仙门大会",
                                                                .battleType = BattleType::仙门大会,
                                                                .startBattleOnClick = {this, formed},
                                                                .okBtn = "编队完成"});
}

void XianMenCanvas::OpenXianMenDuiHuan() { ShopDuiHuanCanvas::Visit(DuiHuanType::仙门商店); }

REFLECT(XianMenDownBtnPanel) {
  AUTHORED(显示Mid);
  METHODS(OnClick, BackMainMap);
}

void XianMenDownBtnPanel::OnClick(int index) {
  Mark(index);
  ShowOnly(显示Mid, index);
}

void XianMenDownBtnPanel::BackMainMap() {
  // The flag is set by the first press, so further presses do not leave a second time; onEnable
  // clears it when the panel is shown again.
  if (!std::exchange(onclick, true)) Arena::LeaveForMain();
}

// ---- the list of rewards --------------------------------------------------------------------------------------------

namespace {

void ShowHead(Widget card, const XianMenAwardData& row) {
  const XianMenTier tier(row.tier);
  SetPicture(card, "头BG/段位icon", tier.Icon());
  SetText(card, "头BG/段位icon/小段Text", tier.division);
  // The type decides what the numbers mean: in a ranking row, value is the place to reach and
  // minValue the score needed as well; in the others, value is the score itself. The tier 大宗师
  // shows its name instead of a number of places.
  if (row.type == 排行类型::前x名) {
    SetText(card, "头BG/排名/Text",
            tier.base == "大宗师" ? tier.base : format("排名前<color=#ECB81A>{0}名</color>", row.value));
    SetText(card, "头BG/排名/分数", format("所需积分<color=#ECB81A>{0}+</color>", row.minValue));
  } else {
    SetText(card, "头BG/排名/Text", tier.divided ? tier.base + " " + tier.division : tier.base);
    SetText(card, "头BG/排名/分数", format("所需积分<color=#ECB81A>{0}</color>", row.value));
  }
}

void ShowItems(Object& strip, const ItemList& items) {
  // The pool is built afresh from the cells already under this strip, so each strip of each card
  // fills its own.
  SelfGrowthPrefab<SimpleKroBehaviour> slots(strip.allBelow<SimpleKroBehaviour>(true));
  ItemCell{.count = "count"}.Fill(slots, slots.sourcePrefab, items);
}

}  // namespace

REFLECT(XianMenAwardPanel) { AUTHORED(unitPrefab, xianMenSo, scrollRect, normalBg, selectBg); }

// Runs whenever the panel is enabled. selectUnit is cleared first, so that if no row fits the
// player, no card is highlighted and the list does not scroll to an old one.
void XianMenAwardPanel::Refresh() {
  selectUnit = nullptr;
  const auto lobby = XianMenCanvas::singleton();
  const int score = std::max(lobby->score, 1);  // newcomers stand in the lowest
  const XianMenAwardData* ownRow = xianMenSo->FindData(score, lobby->rank);
  Fill(_units, unitPrefab, xianMenSo->仙门赛季奖励数据, [&](SimpleKroBehaviour& card, const XianMenAwardData& row) {
    ShowHead(card, row);
    ShowItems(Widget(card).At("赛季奖励"), row.赛季奖励);
    ShowItems(Widget(card).At("每日奖励"), row.每日奖励);
    SetShown(card, "每日字", !row.每日奖励.empty());
    ShowItems(Widget(card).At("段位奖励"), row.段位奖励);
    // This compares addresses, not contents, so FindData has to return a pointer into the very
    // list that is being drawn, not to a copy.
    const bool own = &row == ownRow;
    if (own) selectUnit = &card;
    SetPicture(card, own ? selectBg : normalBg);
  });
  if (scrollRect && selectUnit) GoToTipComponent::ScrollToChild(scrollRect, &selectUnit->object(), 0.1f);
}
