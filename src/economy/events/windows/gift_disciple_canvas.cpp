/*
 * Draws the three days from the state that DiscipleCheckIn keeps, and hands out what is tapped.
 * Show counts today's login first and then draws, so a day that has just been reached glows at
 * once. A tap leads to Claim, which asks DiscipleCheckIn again, grants, and draws anew. Day 1
 * brings a disciple, the other two bring items. A watched video is a second way to check in day 1.
 */
#include "economy/events/windows/gift_disciple_canvas.h"

#include "buildings/halls/front_door.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "economy/events/login_awards.h"
#include "engine/ui/button.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"

REFLECT(GiveDiZiCanvas) {
  AUTHORED(watchADBtn, firstBtn, secondBtn, thirdBtn, characterName, secWithCounts, thirdWithCounts, allDay);
}

// Each list needs at least two entries, as at() throws on a shorter one. Further entries are not
// pictured, but Claim grants the whole list.
static void PictureGifts(Widget button, const std::vector<ItemWithCount>& gifts) {
  constexpr ItemCell cell{.count = "数字框/count", .button = "icon"};
  cell.Show(button.At("奖励列表/奖励Unit"), gifts.at(0).item->Name, gifts.at(0).count);
  cell.Show(button.At("奖励列表/奖励Unit2"), gifts.at(1).item->Name, gifts.at(1).count);
}

void GiveDiZiCanvas::Init() {
  PictureGifts(secondBtn, secWithCounts);
  PictureGifts(thirdBtn, thirdWithCounts);
  OnClick(watchADBtn, {this, &GiveDiZiCanvas::ShowWatchAD});
}

void GiveDiZiCanvas::onWake() {
  BaseCanvas::onWake();
  LoginAwardSystem::singleton()->OnDayCounted.add(this, [this] {
    if (isOpen) Show();  // which also checks him in
  });
}

void GiveDiZiCanvas::Show() {
  Init();
  // Must come before the ShowDay calls, which read the state that this changes.
  if (DiscipleCheckIn::CheckFirstLogin()) DiscipleCheckIn::ToDayLogin(allDay);
  ShowDay(firstBtn, 1);
  ShowDay(secondBtn, 2);
  ShowDay(thirdBtn, 3);
  SetShown(watchADBtn, !DiscipleCheckIn::CheckIsCanReceive(1));
}

void GiveDiZiCanvas::ShowDay(Widget button, int day) {
  const bool waits = DiscipleCheckIn::Waits(day);
  SetShown(button, "mask", DiscipleCheckIn::CheckIsReceive(day));
  SetShown(button, "发光框", waits);
  OnClick(button, {this, [this, day] { Claim(day); }});
  // What glows is taken by a tap anywhere on it; until then its gifts tell what they are.
  for (Button* gift : button.At("奖励列表").allBelow<Button>(true)) gift->setEnabled(!waits);
}

// The video only checks in day 1. The disciple himself still has to be claimed with a tap on the
// first button.
void GiveDiZiCanvas::ShowWatchAD() {
  const Callback<void()> watched{this, [this] {
                                   DiscipleCheckIn::CheckIn(1);
                                   Show();
                                 }};
  Confirm("观看广告", "观看广告,立即获得天道弟子",
          {this, [watched] { AskForVideo(watched, [] { TellPlayer("广告未播放完成", 4); }); }});
}

void GiveDiZiCanvas::Claim(int day) {
  // ShowDay attaches the tap to every day, waiting or not, so this is what turns away a day that
  // is claimed or not yet reached.
  if (!DiscipleCheckIn::Waits(day)) return;
  if (day == 1)
    CreateHuman();
  else
    AwardItemsCanvas::Grant(format("活动签到{0}天奖励", day), day == 2 ? secWithCounts : thirdWithCounts,
                            [day] { DiscipleCheckIn::MarkClaimed(day); });
  Show();
}

void GiveDiZiCanvas::CreateHuman() {
  const auto roster = BodyManagerES::singleton();
  // Both early returns come before MarkClaimed, so when no disciple can be made, day 1 goes on
  // waiting and can be tapped again.
  if (!roster || !roster->saveComponent()) return;
  const auto disciple = BodyManager::CreateSpecialHumanCharacterData(characterName, 0);
  if (!disciple) return;

  DiscipleCheckIn::MarkClaimed(1);
  // Only with a body on the map is there somebody to await at the door, and then this window makes
  // way for the view.
  if (Body* body = BodyManager::GetPlayerHumanBody(disciple, true)) {
    Close();
    FrontDoor::Await(body);
  }
  const auto seen = [=] {  // he may have been sent away from his page
    if (roster->IsOutsideBody(disciple->OnlyID)) TellWhereNewcomersWait();
  };
  ShowGiftDisciple(disciple, {this, seen});
}
