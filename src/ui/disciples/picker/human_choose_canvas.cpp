/*
 * Shows disciples as a scrolling list of cards for choosing, browsing, setting to work or
 * dismissing. Show stores the callbacks and the mode, then sorts, which leads to Arrange: one
 * place per disciple, still without a card. onLate fills the places in view with pooled cards and
 * empties the others as the list scrolls. Cards read mode and ticks from their canvas and report
 * taps and ticks back to it. Ticked disciples gather in 遣返IsOnList until 分解全部 dismisses them
 * together and shows the summed refund.
 */
#include "ui/disciples/picker/human_choose_canvas.h"

#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/raising/dismissal.h"
#include "disciples/raising/raising.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/refund_lines.h"
#include "ui/kit/asking.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/red_dot_ui.h"
#include "world/units/body.h"
#include "world/work/worker.h"
#include "world/work/working_space.h"

using enum DisciplePickerMode;

namespace {

// The window is still growing while its first cards are made, so nobody sees them come.
constexpr int newCardsInAFrame = 4;

std::string_view TitleOf(DisciplePickerMode mode) {
  if (mode == 仅查看) return "弟子一览";
  if (mode == 选择结契) return "选择新人";
  return mode == 弟子活动 ? "弟子活动" : "";
}

bool Works(const CharacterData& disciple) {
  return BodyManagerES::singleton()->ListOf(disciple.OnlyID) == BodyList::Worker;
}

// A locked building goes before the place he works at now. The result is empty if he has no body
// in the world, no Worker, or a working space without a building; ShowWorkplace then hides the
// label.
std::string_view WorkplaceOf(const CharacterData& disciple) {
  const Body* body = BodyManager::FindPlayerBody(disciple.OnlyID);
  const Worker* worker = body ? body->get<Worker>() : nullptr;
  if (!worker) return {};
  if (worker->IsLockBuilding()) return worker->workerAI->lockBuilding->buildName();
  const auto* slot = dynamic_cast<const WorkingBuildingSpace*>(worker->workingSpace());
  return slot && slot->fromBuild ? slot->fromBuild->buildName() : std::string_view();
}

}  // namespace

// ---- rows -----------------------------------------------------------------------------------------------------------

REFLECT(WorkOrRelaxRow) {
  AUTHORED(skeletonUI, nameText, workingHintText, isWorkingImage, isRelaxingImage);
  METHODS(SetWorkOrRelax);
}

void WorkOrRelaxRow::SetInWork(bool working) {
  inWork = working;
  SetShown(isWorkingImage, working);
  SetShown(isRelaxingImage, !working);
  workingHintText->text = working ? "活动中" : "休息中";
}

void WorkOrRelaxRow::SetWorkOrRelax() {
  // Turns inWork first, since the next line passes the new value on.
  SetInWork(!inWork);
  Raising::SetWorking(characterData, inWork);
}

REFLECT(HumanChooseUnitUI) {
  AUTHORED(btn, 灵根, 心情值图标, 品质背景框, 底部图, workSpaceName, stageText, workSpaceParent, workingParent, redDot,
           遣返, 心情, 品质背景框合集, 工作时图片, 休息时时图片);
}

void HumanChooseUnitUI::onWake() {
  OnClick(btn, {this, &HumanChooseUnitUI::OnTap});
  遣返->valueChanged.add(this, &HumanChooseUnitUI::OnTick);
}

void HumanChooseUnitUI::Show(HumanChooseCanvas& picker, DiscipleRecord disciple) {
  picker_ = &picker;
  characterData = std::move(disciple);
  ReFlash();
}

void HumanChooseUnitUI::ReFlash() {
  DiscipleView{skeletonUI, nameText, stageText, 灵根, 心情值图标, 心情, 品质背景框, 品质背景框合集}.Show(
      *characterData);
  const DisciplePickerMode mode = picker_->showType_;
  SetShown(stageText, mode == 选择战斗);
  SetShown(workingParent, mode == 弟子活动);
  if (mode == 弟子活动) {
    SetShown(灵根, false);
    SetInWork(Works(*characterData));
  }
  ShowTick();
  ShowWorkplace();
  CheckRedDots();
}

void HumanChooseUnitUI::onFrame() {
  // Workplace and red dots can change without the list being told, so they are looked up again
  // whenever the countdown ends.
  if (!characterData || !cd.IfCountdownOverThenFlush()) return;
  ShowWorkplace();
  CheckRedDots();
}

void HumanChooseUnitUI::SetInWork(bool working) {
  WorkOrRelaxRow::SetInWork(working);
  workingHintText->colour = working ? Color{0, 0, 0, 0.9f} : Color{1, 1, 1, 1};
  底部图->picture = working ? 工作时图片 : 休息时时图片;
}

void HumanChooseUnitUI::ShowTick() {
  SetShown(遣返, picker_->分解模式_ == HumanChooseCanvas::Dismissing::Ticking);
  // The toggle mirrors the canvas's list and keeps no state of its own, so a card reused for
  // another disciple shows the right tick.
  遣返->setSilently(std::ranges::count(picker_->遣返IsOnList, characterData));
}

void HumanChooseUnitUI::ShowWorkplace() {
  const bool wanted = picker_->showType_ == 选择工人 || picker_->showType_ == 弟子活动;
  workSpaceName->text = wanted ? WorkplaceOf(*characterData) : "";
  SetShown(workSpaceParent, !workSpaceName->text.empty());
}

void HumanChooseUnitUI::CheckRedDots() {
  if (picker_->showType_ != 仅查看) return ShowRedDot(false);
  const bool stage = RedDotManager::CheckCanAddStage(*characterData);
  const bool relation = RedDotManager::CheckRelationMax(*characterData);
  // Dots shared with other windows are only switched on here: a card without news must not put out
  // one that another disciple has lit.
  if (stage) RedDots::SetRedDotStatus(RedDotType::主页面弟子, true);
  // On a page that dot speaks of its own disciple, not of those in the list behind it.
  const auto page = BodyDetailsCanvas::singleton();
  if (relation && !(page && page->effective())) RedDots::SetRedDotStatus(RedDotType::关系列表, true);
  ShowRedDot(stage || relation);
}

void HumanChooseUnitUI::OnTap() { picker_->OnRowClick(*this); }

void HumanChooseUnitUI::OnTick(bool ticked) {
  // Erasing first keeps a disciple from standing in the list twice. One who may not be dismissed
  // is not added, and ShowTick then takes the tick off the toggle again.
  std::erase(picker_->遣返IsOnList, characterData);
  if (ticked && CharacterEx::弟子是否可以遣返(*characterData)) picker_->遣返IsOnList.push_back(characterData);
  SetDim(picker_->取消和分解, "确定", picker_->遣返IsOnList.empty());
  ShowTick();
}

REFLECT(HumanChooseParentUnitUI) {}

// In the list's own units: the window may be of any size just now.
bool HumanChooseParentUnitUI::IsInView(float viewTop, float viewHeight) const {
  // Places further down have a lower y, hence the minus. One at -300 with height 100 covers 250 to
  // 350; with viewTop 340 and viewHeight 500 it is in view, as 350 reaches 340 and 250 lies before
  // 840. Touching an edge is enough.
  const Rect& rect = *object().rect();
  const float middle = -rect.anchoredPosition().y, half = rect.size().y / 2;
  return middle + half >= viewTop && middle - half <= viewTop + viewHeight;
}

void HumanChooseParentUnitUI::Hold(HumanChooseUnitUI& row) {
  ui = &row;
  row.object().setParent(&object(), Keep::Local);
  Rect& rect = *row.object().rect();
  // Anchored to the corners of its place with no size difference, the card takes on the place's
  // size.
  rect.setAnchors({0, 0}, {1, 1});
  rect.setSizeDifference({});
  rect.setAnchoredPosition({});
}

// ---- the list -------------------------------------------------------------------------------------------------------

REFLECT(HumanChooseCanvas) {
  AUTHORED(unitPrefab, parentUnitPrefab, title, 数量, 排序方式Text, sortTypeList, 分解和排序, 分解按钮, 取消和分解,
           nobody, reverseImage, 箭头图标, scrollView);
  METHODS(Back, OpenSortTypeList, SortOnClick, Reverse, 分解按钮OnClick, 取消分解按钮OnClick, 确定分解);
}

void HumanChooseCanvas::Show(WhoIsListed whoIsListed, BodyOnClick bodyOnClick, Callback<void()> cancel,
                             ShowType showType, Dismissing 分解模式, Callback<void()> 分解后调用回调, bool 显示数量) {
  // The pools are made on the first Show; until then ResetShow ignores new lists.
  if (!units) {
    units = SelfGrowthPrefab<HumanChooseUnitUI>(unitPrefab);
    parentUnits = SelfGrowthPrefab<HumanChooseParentUnitUI>(parentUnitPrefab, false);
  }
  whoIsListed_ = std::move(whoIsListed);
  characterDatas_ = whoIsListed_();
  bodyOnClick_ = std::move(bodyOnClick);
  cancel_ = std::move(cancel);
  showType_ = showType;
  分解后调用回调_ = std::move(分解后调用回调);
  显示数量_ = 显示数量;

  title->text = TitleOf(showType);
  SetShown(数量, 显示数量 && showType == 仅查看);
  SetText(nobody, "",
          showType == 仅查看 || showType == 弟子活动 ? "一个人也没有。" : "没人可选：弟子都已选上、外出或在休息。");
  // These two come last because the cards made after Arrange read the mode and callbacks set
  // above. Each Show thus starts without ticks, in default order and at the top.
  设置分解模式(分解模式);
  Sort(排序类型::默认);
}

void HumanChooseCanvas::Relush() {
  Show(whoIsListed_, bodyOnClick_, cancel_, showType_, 分解模式_, 分解后调用回调_, 显示数量_);
}

void HumanChooseCanvas::Refresh() {
  LookWhoIsListed();
  units.Foreach([](HumanChooseUnitUI* row) { row->ReFlash(); });
}

// Newcomers stand at the end. All others stay where they are, also who was given another fate.
void HumanChooseCanvas::LookWhoIsListed() {
  // With A, B, C shown and C, D, A now listed, the result is A, C, D. Matching goes by OnlyID, but
  // the records just fetched are taken, so a disciple whose record was loaded anew also makes the
  // lists differ and the cards are laid out again.
  DiscipleList now = whoIsListed_(), list;
  for (const DiscipleRecord& shown : characterDatas_) {
    const auto same = std::ranges::find(now, shown->OnlyID, &CharacterData::OnlyID);
    if (same == now.end()) continue;
    list.push_back(*same);
    now.erase(same);
  }
  list.insert(list.end(), now.begin(), now.end());
  if (list != characterDatas_) ResetShow(std::move(list));
}

void HumanChooseCanvas::ResetShow(DiscipleList list) {
  if (!units || !object().activeInTree()) return;
  characterDatas_ = std::move(list);
  Arrange();
}

HumanChooseUnitUI* HumanChooseCanvas::RowAt(int index) {
  return index >= 0 && index < parentUnits.Count() ? parentUnits[index]->ui.get() : nullptr;
}

void HumanChooseCanvas::Arrange() {
  const int count = static_cast<int>(characterDatas_.size());
  数量->text = format("{0}/{1}", count, BodyManagerES::singleton()->esData().MaxBodyCount);
  // Runs over the longer of the two: with three disciples and five places, three are shown and two
  // hidden. Each place gives up its card, because its index may now mean somebody else.
  for (int i = 0; i < std::max(count, parentUnits.Count()); ++i) {
    Release(*parentUnits[i]);
    SetShown(parentUnits[i], i < count);
  }
  SetShown(nobody, count == 0);
  // Makes onLate fill the view again even if nothing has scrolled.
  filledFor_.reset();
}

void HumanChooseCanvas::Release(HumanChooseParentUnitUI& place) {
  if (place.ui) units.DestroyOnGC(std::exchange(place.ui, nullptr).get());
}

void HumanChooseCanvas::onLate() {
  const Vec2 view{scrollView->offset().y, scrollView->rect().size().y};
  // The view is remembered only once it is filled completely; until then the next frame goes on
  // with what is missing.
  if (filledFor_ != view && UpdateVisibility()) filledFor_ = view;
}

bool HumanChooseCanvas::UpdateVisibility() {
  const float top = scrollView->offset().y, height = scrollView->rect().size().y;
  std::vector<int> missing;
  // Cards out of view are given back in this first pass, so the second can reuse them.
  for (int i = 0; i < std::ssize(characterDatas_); ++i) {
    HumanChooseParentUnitUI& place = *parentUnits[i];
    if (!place.IsInView(top, height))
      Release(place);
    else if (!place.ui)
      missing.push_back(i);
  }
  int made = 0;
  for (int i : missing) {
    // Only newly made cards count towards the limit. With ten missing and none to reuse, four come
    // now, four in the next frame and two in the one after.
    if (units.gcCount() == 0 && ++made > newCardsInAFrame) return false;
    HumanChooseUnitUI& row = *units.GetNext();
    parentUnits[i]->Hold(row);
    row.Show(*this, characterDatas_[static_cast<size_t>(i)]);
  }
  return true;
}

void HumanChooseCanvas::OnRowClick(HumanChooseUnitUI& row) {
  // A true answer closes the list by way of Back, so cancel_ runs after a choice as well.
  if (bodyOnClick_(row.characterData, row)) Back();
}

void HumanChooseCanvas::Back() {
  cancel_();
  Close();
}

void HumanChooseCanvas::OpenSortTypeList() { SetShown(sortTypeList, !sortTypeList->active()); }

void HumanChooseCanvas::SortOnClick(int type) { Sort(currentSortType = static_cast<排序类型>(type)); }

void HumanChooseCanvas::Sort(排序类型 type) {
  排序方式Text->text = type == 排序类型::默认 ? "排序" : toText(type);
  SetShown(sortTypeList, false);
  // Sorts the disciples already held without asking whoIsListed_ again; a former reversal is
  // dropped.
  characterDatas_ = CharacterDataOrderBy::Sort(characterDatas_, type);
  SetReversed(false);
}

void HumanChooseCanvas::Reverse() {
  std::ranges::reverse(characterDatas_);
  SetReversed(!reverseSort);
}

void HumanChooseCanvas::SetReversed(bool reversed) {
  reverseSort = reversed;
  reverseImage->picture = 箭头图标.at(reversed ? 0 : 1);
  Arrange();
  scrollView->setOffset({});
}

void HumanChooseCanvas::设置分解模式(Dismissing value) {
  分解模式_ = value;
  // Ticks do not outlive a change of mode, so confirming starts out dimmed.
  遣返IsOnList.clear();
  SetShown(分解和排序, value != Dismissing::Ticking);
  SetShown(分解按钮, value == Dismissing::Offered);
  SetShown(取消和分解, value == Dismissing::Ticking);
  SetDim(取消和分解, "确定", true);
  SetShown(sortTypeList, false);
  units.Foreach([](HumanChooseUnitUI* row) { row->ShowTick(); });
}

void HumanChooseCanvas::确定分解() {
  if (遣返IsOnList.empty()) return 分解全部();  // nobody goes, so there is nothing to ask
  Confirm("批量遣返弟子", "遣返后弟子将永久离开宗门，确定要遣返所有勾选的弟子吗？",
          {this, &HumanChooseCanvas::分解全部});
}

void HumanChooseCanvas::分解全部() {
  DismissalRefund all;
  // The list is emptied before the first dismissal, so the loop runs over its own copy. Each
  // refund is worked out while the disciple is still there and counts only if Dismiss succeeds: of
  // three ticked with one kept, two refunds are added up.
  for (const DiscipleRecord& disciple : std::exchange(遣返IsOnList, {})) {
    const auto refund = 计算弟子遣返的返还材料(*disciple);
    if (Dismiss(disciple, refund)) all.Add(refund);
  }
  ShowRefund(RefundLines(all));
  分解后调用回调_();
}
