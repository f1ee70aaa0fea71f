/*
 * Shows this device's letters and the online ones as one list, and the sheet on which a letter is
 * read and claimed. ShowRows draws from MailSystem and from online_, the copy of what the inbox
 * last told; List draws once at the start and again when the inbox has answered. Local claims are
 * granted at once by MailSystem, online ones only in the callback of the server's answer, which
 * also marks the copies kept here. Claims still open are held in waiting_, which locks the button
 * of that letter.
 */
#include "economy/mail/windows/mail_canvas.h"

#include "core/other_tool.h"
#include "core/tell_player.h"
#include "core/time/calendar.h"
#include "core/time/update_ex.h"
#include "economy/mail/mail_system.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/award_unit.h"
#include "ui/kit/widget.h"

namespace {

// The online services have logged what went wrong.
Task<bool> Succeeds(Task<> call) {
  try {
    co_await call;
    co_return true;
  } catch (const Cancelled&) {
    // Passed on, so that a cancelled caller stops here and does not go on as if the call had
    // failed.
    throw;
  } catch (const std::exception&) {
    co_return false;
  }
}

}  // namespace

REFLECT(MailUnit) {
  AUTHORED(button, unitBgImage, icon, nameText, senderText, timeText, typeText, redDot, 未领取背景, 已领取背景,
           未领取图标, 已领取图标);
}

void MailUnit::Show(const MailData& mailData, Callback<void()> onClick) {
  const bool claimed = MailSystem::singleton()->IsClaimed(mailData);
  nameText->text = mailData.title;
  senderText->text = mailData.sender;
  timeText->text = mailData.ShownDate();
  unitBgImage->picture = claimed ? 已领取背景 : 未领取背景;
  icon->picture = claimed ? 已领取图标 : 未领取图标;
  // The dot means unclaimed, not unread, and ScrollToUnclaimed finds its row by it.
  redDot->setActive(!claimed);
  const int days = mailData.DaysLeft();
  typeText->text = claimed ? "已领取" : IsForGood(days) ? "" : format("{0}天", days);
  OnClick(button, std::move(onClick));
}

REFLECT(MailCanvas) {
  AUTHORED(mailUnitPrefab, mailTipsText, mailMsgPanel, paperPanel, titleText, senderText, timeText, contentText,
           remainingReceiveTimeText, 领取印章, 领取Btn, 领取所有, 删除已读, awardItemPrefab, paperStartY);
  METHODS(CloseMailMsg);
}

void MailCanvas::onWake() {
  BaseCanvas::onWake();
  _units = SelfGrowthPrefab<MailUnit>(mailUnitPrefab.get());
  OnClick(领取Btn, {this, [this] { ReceiveAward(currentMailData); }});
  OnClick(领取所有, {this, [this] { ReceiveAll(); }});
  OnClick(删除已读, {this, [this] { DeleteAll(); }});
  MailSystem::singleton()->letterCame.add(this, [this] {
    if (isOpen) List();
  });
}

void MailCanvas::Show() {
  CloseMailMsg();
  List();
  // The scrolling reads positions and sizes of the rows, so it waits for the frame after they were
  // filled.
  UpdateEx::NextFrameRun(this, [this] { ScrollToUnclaimed(); });
}

// The oldest lies first, so a new one would be out of sight below those that are done with.
void MailCanvas::ScrollToUnclaimed() {
  ScrollView& list = *mailUnitPrefab->object().getAbove<ScrollView>();
  for (const MailUnit* row : list.object().allBelow<MailUnit>()) {
    if (!row->redDot->active()) continue;
    const Rect& rect = *row->object().rect();
    // Positions run downwards as negative numbers and point at the row's middle: at -150 with a
    // height of 100 the top is 150 - 50 = 100. If the list can scroll by only 60, it stops at 60.
    // The inner max keeps the upper bound of clamp from falling below the lower one.
    const float top = -rect.anchoredPosition().y - rect.size().y / 2;
    return list.setOffset({0, std::clamp(top, 0.0f, std::max(list.range().y, 0.0f))});
  }
}

// Until the inbox answers, its letters stay as last heard: without them the list is shorter, and would shoot upwards.
Task<> MailCanvas::List() {
  const Owner round = inbox_.Restart();
  ShowRows();
  const auto heard = std::make_shared<std::vector<MailData>>();
  const auto hear = [heard](const InboxMessage& message) { heard->push_back(MailData::FromInbox(message)); };
  // Puts the old letters into `heard`, so that the exchange below leaves online_ as it was.
  const auto keep = [this, heard] { *heard = online_; };
  co_await UOSGameSDKManager::Instance().ViewBox({round, hear}, {round, keep});
  // An answer to a round that has ended is dropped; otherwise it could replace what a later one
  // has heard.
  if (!round.lives()) co_return;
  online_ = std::move(*heard);
  ShowRows();
}

// Each row stays in its place, also under a finger.
void MailCanvas::ShowRows() {
  std::vector<MailData> letters = MailSystem::singleton()->List();
  letters.insert(letters.end(), online_.begin(), online_.end());
  SetShown(mailTipsText, letters.empty());
  const auto isClaimed = [](const MailData& letter) { return MailSystem::singleton()->IsClaimed(letter); };
  // all_of is true for an empty list, so the button is dim without letters as well.
  SetDim(领取所有, std::ranges::all_of(letters, isClaimed));
  const int count = static_cast<int>(letters.size());
  // Rows are reused, so the loop also covers the surplus ones: with 3 letters and 5 rows, the last
  // two are hidden.
  for (int i = 0; i < std::max(count, _units.Count()); ++i) {
    SetShown(_units[i], i < count);
    // The letter is captured as a copy, because `letters` ends with this method while the row can
    // be tapped much later.
    if (i < count) _units[i]->Show(letters[i], {this, [this, letter = letters[i]] { ShowMailMsg(letter); }});
  }
}

void MailCanvas::ShowMailMsg(const MailData& mailData) {
  currentMailData = mailData;
  MailSystem::singleton()->MarkRead(mailData);
  mailMsgPanel->setActive(true);
  // A letter opened while the sheet still slides would otherwise have two tweens moving the same
  // panel.
  killTweens(paperPanel);
  paperPanel->setLocalPosition({0, paperStartY, 0});
  tween(paperPanel).moveLocalYTo(0, 1).ease(Ease::OutQuart);

  titleText->text = mailData.title;
  senderText->text = mailData.sender;
  timeText->text = mailData.ShownDate();
  contentText->text = mailData.content;
  Fill(awardUnits, awardItemPrefab, mailData.Attachment(), [](SimpleKroBehaviour& cell, const auto& award) {
    SetPicture(cell, award.icon);
    SetText(cell, "数量/text", award.count);
    AddAwardMsg(cell, award);
  });
  // The same sheet serves every letter, so it would keep the scroll position of the one read
  // before.
  for (ScrollView* view : paperPanel->allBelow<ScrollView>()) view->setOffset({});
  ShowClaimState();
}

void MailCanvas::ShowClaimState() {
  const bool claimed = MailSystem::singleton()->IsClaimed(currentMailData);
  SetShown(领取印章, claimed);
  SetShown(领取Btn, !claimed);
  // Locked for this letter alone, until its claim is answered; another letter opened meanwhile can
  // be claimed.
  领取Btn->interactable = !waiting_.contains(currentMailData.mailId);
  const int days = currentMailData.DaysLeft();
  SetShown(remainingReceiveTimeText, !claimed && !IsForGood(days));
  remainingReceiveTimeText->text = format("可领取时间剩余：{0} 天", days);
}

// Marks both copies, the one in the list and the one on the sheet, since the rows and the claim
// state are drawn from them before the inbox is asked again.
AwardUnits MailCanvas::GrantOnline(const MailData& letter) {
  const auto mark = [&letter](MailData& shown) {
    if (shown.mailId == letter.mailId) shown.Status = static_cast<int>(InboxStatus::consumed);
  };
  std::ranges::for_each(online_, mark);
  mark(currentMailData);
  return letter.Grant();
}

void MailCanvas::ShowReward(std::string title, const AwardUnits& cells) {
  if (!cells.empty()) AwardItemsCanvas::Present(CanvasType::PopUpPanel, std::move(title), cells);
  if (mailMsgPanel->active()) ShowClaimState();
  List();
}

// The letter is taken by value: currentMailData may already be another one when the server
// answers.
Task<> MailCanvas::ReceiveAward(MailData mailData) {
  if (mailData.mailFrom == MailFrom::本地邮件) {
    if (const auto cells = MailSystem::singleton()->Claim(mailData)) ShowReward(mailData.title + "-奖励", *cells);
    co_return;
  }
  waiting_.insert(mailData.mailId);
  ShowClaimState();
  const auto grant = [this, mailData] {
    waiting_.erase(mailData.mailId);
    const AwardUnits cells = GrantOnline(mailData);
    if (isOpen) ShowReward(mailData.title + "-奖励", cells);  // whoever has left meanwhile finds the goods in his bag
  };
  co_await Succeeds(UOSGameSDKManager::Instance().InboxConsume(mailData.mailId, {this, grant}));
  // If grant has run, it has removed the id and erase answers 0. An id that is still there means
  // that the claim did not go through, so the player is told and the button is freed.
  if (waiting_.erase(mailData.mailId)) TellPlayer("领取失败，请稍后再试");
  ShowClaimState();
}

Task<> MailCanvas::ReceiveAll() {
  领取所有->interactable = false;
  const auto cells = std::make_shared<AwardUnits>(MailSystem::singleton()->ClaimAll());
  // Called by the timer and by grant, and exchange empties the cells, so nothing is shown twice.
  // An answer after 0.2 seconds gives one popup with everything; one after 2 seconds gives the
  // local goods first and the online ones in a second popup.
  const auto show = [this, cells] {
    if (isOpen && !cells->empty()) ShowReward("邮件奖励", std::exchange(*cells, {}));
  };
  const auto grant = [this, cells, show](const std::vector<InboxMessage>& claimed) {
    for (const InboxMessage& message : claimed)
      *cells = OtherTool::ArrayAdd(std::move(*cells), GrantOnline(MailData::FromInbox(message)));
    show();
  };
  // Has to be read before the wait, as `show` empties the cells. A failure is told only if the
  // local letters brought nothing.
  const bool nothingYet = cells->empty();
  UpdateEx::DelayRun(this, 0.5f, show);  // one popup for all, unless the server is slow
  const bool answered = co_await Succeeds(UOSGameSDKManager::Instance().InboxConsumeAll({this, grant}));
  领取所有->interactable = true;
  if (!answered && nothingYet) TellPlayer("领取失败，请稍后再试");
}

// One by one: the inbox's own "delete all" would take the unclaimed ones too.
Task<> MailCanvas::DeleteAll() {
  MailSystem::singleton()->DeleteClaimed();
  List();
  UOSGameSDKManager& online = UOSGameSDKManager::Instance();
  // The ids are gathered first and deleted afterwards, so nothing is removed while the inbox is
  // still being read.
  const auto claimed = std::make_shared<std::vector<std::string>>();
  co_await online.ViewBox({this, [claimed](const InboxMessage& message) {
                             if (message.status == InboxStatus::consumed) claimed->push_back(message.id);
                           }});
  int deleted = 0;
  for (const std::string& id : *claimed) {
    // The first failure ends the loop. Letters deleted until then still count and refresh the
    // list; the others stay for the next press.
    if (!co_await Succeeds(online.InboxDelete(id, nullptr))) break;
    ++deleted;
  }
  logDebug("删除了{0}封网络邮件", deleted);
  if (deleted > 0) List();
}
