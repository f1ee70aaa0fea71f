/*
 * Shows either the countdown to the next visitor or his card, and goes on when the rope's
 * animation has played out. The ordinary visit is refreshed by onFrame, and its disciple is drawn
 * only after the pull. A bought one comes in through Call and is chosen and enrolled before his
 * card appears, so the pull merely reveals him. isXunDao parts the two: it stops the refresh and
 * makes the window destroy itself on closing.
 */
#include "ui/buildings/halls/ge_long_canvas.h"

#include "buildings/halls/front_door.h"
#include "buildings/halls/ge_long.h"
#include "core/other_tool.h"
#include "core/text_utils.h"
#include "core/time/time_left.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/quality_weight.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "notices/action_handler.h"
#include "notices/game_process.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/clock_text.h"

static constexpr GameProcessFlag firstRecruit = GameProcessFlag::教程等待玩家抽取鸽笼弟子;

REFLECT(GeLongCanvas) {
  AUTHORED(needTime, 倒计时, 栏目, 显示抽取, 等待, closeBtn, levelUpBtn, test, amount, 拜帖图片, 品质, 绳子);
  METHODS(DrawHumanOnClick, TestTimeJump);
}

void GeLongCanvas::ShowCard(int quality, Callback<void()> tapped) {
  SetShown(显示抽取, true);
  SetShown(等待, false);
  拜帖图片->picture = 品质.at(static_cast<size_t>(quality));
  OnClick(拜帖图片, tapped);
  OnClick(绳子, std::move(tapped));
}

// Card and rope both end up here and share clickInterval, so a second tap soon after the first
// does not start the animation again.
void GeLongCanvas::PullRope(Callback<void()> rung) {
  if (!clickInterval.IfCountdownOverThenFlush()) return;
  绳子->play("animation", false).completed.add(this, [rung](FigureEntry&) { rung(); });
}

// A pull that was cut short must not ring at the next opening.
void GeLongCanvas::onDisable() { 绳子->clear(); }

void GeLongCanvas::CloseNow(bool isManagerCommand) {
  BuildingWindow::CloseNow(isManagerCommand);
  if (isXunDao) object().destroy();
}

// ---- the visitor ----------------------------------------------------------------------------------------------------

void GeLongCanvas::Show() {
  GeLong& loft = *GeLong::singleton();
  const GeLongEsData& visit = *loft.esData;
  Bind(&loft, "等级{0}级");
  needTime->text = TextUtils::ToStringFormatSecondsF0(visit.needTime);
  // Until the first recruit is done there is no close button, so the player has to wait for the
  // card and pull.
  const bool mayLeave = GameProcessData::IsProcessComplete(firstRecruit);
  SetShown(closeBtn, mayLeave);
  SetShown(levelUpBtn, mayLeave && !loft.isMaxLevel());
  SetShown(test, false);
  // The saved quality counts from 1, with 0 for none, while ShowCard counts from 0: quality 3
  // shows card 2.
  if (loft.isComplete() && visit.quality > 0)
    return ShowCard(visit.quality - 1, {this, &GeLongCanvas::DrawHumanOnClick});

  SetShown(显示抽取, false);
  SetShown(等待, true);
  // Turns the saved timeRight round: needTime 100 and timeRight 30 give TimeLeft{70, 100}.
  const TimeLeft time{visit.needTime - visit.timeRight, visit.needTime};
  倒计时->text = WaitText(time);
  amount->amount = time.Progress();
}

void GeLongCanvas::onFrame() {
  if (!isXunDao && isOpen && building && cd.IfCountdownOverThenFlush()) Show();
}

void GeLongCanvas::DrawHumanOnClick() { PullRope({this, &GeLongCanvas::RecruitVisitor}); }

void GeLongCanvas::RecruitVisitor() {
  const auto loft = GeLong::singleton();
  // Asked again, because the animation ran between the tap and this call.
  if (!loft || !loft->isComplete()) return;
  const auto [disciple, body] = loft->DrawHuman();
  Close();
  FrontDoor::Await(body);  // only now: he climbs when his own page has closed
  if (!GameProcessData::IsProcessComplete(firstRecruit)) GameProcessData::SetProcessComplete(firstRecruit);
  ActionHandler::TriggerAction(ActionEnum::鸽笼招募);
  const auto seen = [进入十方堂 = !body] {
    if (进入十方堂) TellWhereNewcomersWait();
  };
  ShowDrawnDisciple(disciple, true, false, {unowned, seen});
}

void GeLongCanvas::TestTimeJump() {
  GeLong::singleton()->TestTimeJump(10000);
  Show();
}

// ---- a bought one ---------------------------------------------------------------------------------------------------

void GeLongCanvas::Call(const std::vector<品质概率>& weights, Callback<void()> seen) {
  GeLongCanvas& loft = *Instance();
  loft.Open(CanvasType::PopUpPanel);
  loft.Show(weights, std::move(seen));
}

void GeLongCanvas::Show(const std::vector<品质概率>& list, Callback<void()> onCloseCallBack) {
  isXunDao = true;
  Bind(GeLong::singleton().get());
  for (Widget part : std::initializer_list<Widget>{closeBtn, levelUpBtn, buildLevel, needTime, 栏目})
    SetShown(part, false);

  std::vector<float> weights;
  for (const 品质概率& entry : list) weights.push_back(entry.概率);
  // The draw returns a position in weights that is then used on list, so both must keep the same
  // order.
  const 角色品质 quality = list.at(static_cast<size_t>(OtherTool::RandomSequence(weights))).角色品质;
  // He is paid for, so he joins now: quitting before the bell must not lose him.
  const DiscipleRecord disciple = GeLong::RandomCharacter(quality);
  Body* body = BodyManager::GetPlayerHumanBody(disciple, true);
  FrontDoor::Await(body);
  const Callback<void()> recruit{
      this, [=, this, climbs = body != nullptr] { WelcomeBought(disciple, climbs, onCloseCallBack); }};
  // Lets the very first tap through, whatever the interval's state.
  clickInterval.CountDownOverRightNow();
  // The enum value is the card's index as it stands, with no 1 to take off as for a visitor.
  ShowCard(static_cast<int>(quality), {this, [this, recruit] { PullRope(recruit); }});
}

void GeLongCanvas::WelcomeBought(const DiscipleRecord& disciple, bool climbs, Callback<void()> seen) {
  Close();
  // Away from the sect he has no unit yet, and there is no climb to watch.
  if (climbs) CanvasManager::singleton()->BackToHud();
  const auto closed = [=] {
    // Asked when his page closes, not when he was drawn, so the hint fits where he is by then.
    if (BodyManagerES::singleton()->IsOutsideBody(disciple->OnlyID)) TellWhereNewcomersWait();
    seen();
  };
  ShowDisciple(disciple, {unowned, closed}, false);
}
