/*
 * Lets the player set a difficulty for each realm, pay with one of three tickets and start a run.
 * The buttons lead through Step, which saves and redraws, or through ChooseTeam, which checks the
 * ticket and opens the team screen; that screen calls Enter, which checks again, pays, builds the
 * run and changes the scene. The two saved difficulties are what labels, prices and limits are all
 * derived from.
 */
#include "modes/realm/windows/mi_jin_canvas.h"

#include <climits>

#include "data/saves/player_daily_system.h"
#include "disciples/character_data.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/text/text.h"
#include "modes/arena.h"
#include "modes/realm/process.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/item_views.h"

REFLECT(MiJinCanvas) {
  AUTHORED(小秘境难度Text, 大秘境难度Text, 小秘境补天石进入价格Text, 小秘境灵石进入价格Text, 大秘境进入价格Text,
           灵石数量, 补天石数量, 大秘境数量描述, 开放遮罩, 小秘境灵石每日挑战次数描述);
  METHODS(小秘境难度增加BtnOnClick, 小秘境难度减少BtnOnClick, 大秘境难度增加BtnOnClick, 大秘境难度减少BtnOnClick,
          小秘境灵石进入按钮OnClick, 小秘境补天石进入按钮OnClick, 大秘境进入按钮OnClick, OpenMiJinDuiHuan);
}

namespace {

// Four layers of each plan are fixed, which leaves 17 and 37 with a choice of rooms.
constexpr int smallLayers = 21, bigLayers = 41;

// Keeps a difficulty within 0 to 7, so that it can index the price tables: 8 becomes 7 and -1
// becomes 0.
int Bounded(int difficulty) { return std::clamp(difficulty, 0, static_cast<int>(秘境难度::大罗金仙)); }

DailyTime& Entries() { return PlayerDailySystem::GetEveryDayTime("小秘境灵石每日挑战次数描述", 3); }

// Names each who is too far on.
bool FitsOrTell(const Team& team, 秘境难度 difficulty) {
  bool fits = true;
  for (const auto& member : team.Members()) {
    if (member->stage.stageNum <= StageOf(difficulty)) continue;
    TellPlayer(format("{0} 境界高于 {1}", escapeText(member->BodyName), difficulty));
    fits = false;
  }
  return fits;
}

}  // namespace

void MiJinCanvas::onWake() {
  BaseCanvas::onWake();
  // Creates both stored values, which the rest of the window dereferences, and corrects any out of
  // range before a price is looked up with it.
  for (PrefabsInt* stored : {&小秘境难度Int.emplace("小秘境难度UI保存"), &大秘境难度Int.emplace("大秘境难度UI保存")})
    if (stored->value != Bounded(stored->value)) stored->ChangeValue(Bounded(stored->value));
  ItemCounter::Bind(灵石数量, "灵石");
  ItemCounter::Bind(补天石数量, "补天石");
  ItemCounter::Bind(大秘境数量描述, "秘境令牌", "{0}/1");
  // A new day changes the entries left and perhaps the weekend mask, so an open window is drawn
  // again.
  PlayerDailySystem::OnNewDay.add(this, &Self::Show);
}

int MiJinCanvas::canAttackCount() { return Entries().Left(); }

void MiJinCanvas::Show() {
  小秘境难度Text->text = toText(DifficultyOf(Ticket::灵石));
  大秘境难度Text->text = toText(DifficultyOf(Ticket::秘境令牌));
  SetShown(开放遮罩, !PlayerDailySystem::IsWeekend());
  const std::string left = format("({0}/{1})", canAttackCount(), Entries().dailyAwardMaxCount);
  小秘境灵石每日挑战次数描述->text =
      "进入秘境 " + (canAttackCount() > 0 ? left : OtherTool::ToStringColor(left, "FF9381"));
  小秘境入场价格刷新();
}

void MiJinCanvas::小秘境入场价格刷新() {
  ShowCount(*小秘境灵石进入价格Text, "灵石", 小秘境灵石入场价格(), CountStyle::Price);
  ShowCount(*小秘境补天石进入价格Text, "补天石", 小秘境补天石入场价格(), CountStyle::Price);
}

void MiJinCanvas::Step(PrefabsInt& difficulty, int by) {
  // At either end the bounded value equals the present one, so nothing is saved or redrawn: from
  // 7, a step up stays at 7.
  if (Bounded(difficulty.value + by) == difficulty.value) return;
  difficulty.AddChangeValue(by);
  Show();
}

void MiJinCanvas::OpenMiJinDuiHuan() { ShopDuiHuanCanvas::Visit(DuiHuanType::秘境兑换); }

// ---- going in -----------------------------------------------------------------------------------------------------

秘境难度 MiJinCanvas::DifficultyOf(Ticket ticket) const {
  // Both tickets of the small realm share one difficulty; only 秘境令牌 uses the other.
  return static_cast<秘境难度>((ticket == Ticket::秘境令牌 ? 大秘境难度Int : 小秘境难度Int)->value);
}

Cost MiJinCanvas::PriceOf(Ticket ticket) const {
  if (ticket == Ticket::灵石) return {"灵石", 小秘境灵石入场价格()};
  if (ticket == Ticket::补天石) return {"补天石", 小秘境补天石入场价格()};
  // The big realm costs one token at any difficulty.
  return {"秘境令牌", 1};
}

// Only 灵石 has a daily limit. Asked both before the team screen and in Enter, as money and entries
// may change in between.
bool MiJinCanvas::MayEnter(Ticket ticket) const {
  if (ticket == Ticket::灵石 && canAttackCount() < 1) return Refuse("今日挑战次数已用完");
  return CanPayOrTell(PriceOf(ticket));
}

void MiJinCanvas::ChooseTeam(Ticket ticket) {
  if (!MayEnter(ticket)) return;
  const auto enter = [this, ticket](const Team& team, int) { return Enter(ticket, team); };
  // Sunday may end while he chooses.
  const auto stillOpen = [weekendOnly = ticket == Ticket::秘境令牌 && PlayerDailySystem::IsWeekend()] {
    return !weekendOnly || PlayerDailySystem::IsWeekend() || Refuse("周六、周日开门");
  };
  TeamSelectCanvas::Present(CanvasType::FullPanel,
                            TeamRequest{.battleName = "秘境",
                                        .rightTips = format("限制境界：\n{0}", DifficultyOf(ticket)),
                                        .view = "秘境",
                                        .battleType = BattleType::小秘境,
                                        .highest = StageOf(DifficultyOf(ticket)),
                                        .startBattleOnClick = {this, enter},
                                        .mayStillGo = {this, stillOpen}});
}

bool MiJinCanvas::Enter(Ticket ticket, const Team& team) {
  // All checks stand before the payment, so a refusal costs nothing.
  if (!FitsOrTell(team, DifficultyOf(ticket)) || !MayEnter(ticket)) return false;
  PriceOf(ticket).TryPay();
  // Only an entry paid with 灵石 touches the daily count.
  if (ticket == Ticket::灵石) PlayerDailySystem::GetAward(Entries());

  const bool big = ticket == Ticket::秘境令牌;
  // 进入类型 0 marks 灵石 and later means fewer chest draws; both other tickets pass 1.
  const auto run = std::make_shared<MiJinProcessData>(
      randomInt(0, INT_MAX), DifficultyOf(ticket), ticket == Ticket::灵石 ? 0 : 1, big, big ? bigLayers : smallLayers);
  run->team = team;
  // Must be set before the scene changes, since the realm reads its run from here.
  MiJinGameProcess::data() = run;
  Arena::Enter("秘境");
  return true;
}
