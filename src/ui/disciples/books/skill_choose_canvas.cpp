/*
 * Shows the books page by page, either for browsing and decomposing or, when ForSlot holds, to
 * pick one for a slot. request_ carries the filter, the sort key and the callbacks. A change of
 * these goes through ShowFromStart, which rebuilds shown_ and returns to the first page, while
 * ShowUnits just redraws the current page. The cells read and change the shelf's selectWillDel, so
 * they ask it to redraw after a tap.
 */
#include "ui/disciples/books/skill_choose_canvas.h"

#include "battle/skill.h"
#include "core/tell_player.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/framework/general_dialogs.h"
#include "ui/kit/icons.h"

// ---- cells ----------------------------------------------------------------------------------------------------------

REFLECT(SkillChooseCanvasSkillUnit) {
  AUTHORED(icon, 灵根, 类型, 边框, 图标边框, nameBgImage, skillName, skillLevel, 装备中, stars, 边框稀有度,
           图标边框稀有度, starSlot, starLight, selectBtn, selectYes, 装备中蒙版);
  METHODS(OnClick, SelectOnClick);
}

void SkillChooseCanvasSkillUnit::Show(SkillChooseCanvas& shelf, SkillDataWithBody book) {
  skillChooseCanvas = &shelf;
  skillDataWithBody = std::move(book);
  const auto& [data, holder, slot] = skillDataWithBody;
  BookView{.name = skillName,
           .level = skillLevel,
           .icon = icon,
           .nameFrame = nameBgImage,
           .element = 灵根,
           .weapon = 类型,
           .iconFrame = 图标边框,
           .iconFrameColours = 图标边框稀有度,
           .stars = stars,
           .starLight = starLight,
           .starHide = starSlot,
           .levelPattern = "等级{0}"}
      .Show(*data);
  // Quality counts from 1, so quality 1 takes picture 0. at() throws for a quality of 0 or one
  // beyond the pictures.
  边框->picture = 边框稀有度.at(static_cast<size_t>(data->GetQuality() - 1));
  // The name is escaped so that markup in it appears as plain text.
  if (holder) 装备中->text = escapeText(holder->BodyName) + "\n已装备";
  // A book in use is covered when one is picked for a slot or for decomposing; in plain browsing
  // it stays uncovered.
  SetShown(装备中蒙版, holder && (shelf.ForSlot() || shelf.isSelectDelMode));
  SetShown(selectBtn, shelf.isSelectDelMode);
  SetShown(selectYes, std::ranges::count(shelf.selectWillDel, data));
}

void SkillChooseCanvasSkillUnit::OnClick() { skillChooseCanvas->OnBookClick(skillDataWithBody); }

void SkillChooseCanvasSkillUnit::SelectOnClick() {
  const auto& [book, holder, slot] = skillDataWithBody;
  // Books in use are turned away here, before they can get into the selection.
  if (holder) return TellPlayer(" [" + escapeText(holder->BodyName) + "]装备中，无法分解", 2);
  std::vector<Books::Book>& selected = skillChooseCanvas->selectWillDel;
  // A toggle: a selected book is erased and stays out, and one that was not there erases nothing
  // and is added.
  if (std::erase(selected, book) == 0) selected.push_back(book);
  skillChooseCanvas->ShowUnits();
}

REFLECT(SkillChooseCanvasLine) {}

void SkillChooseCanvasLine::Show(SkillChooseCanvas& shelf, std::span<const SkillDataWithBody> books) {
  // The cells already lie below the line; they are gathered at the first call and filled again for
  // every page.
  if (!units) units = decltype(units)(object().allBelow<SkillChooseCanvasSkillUnit>(true));
  Fill(units, books, [&](SkillChooseCanvasSkillUnit& cell, const SkillDataWithBody& book) { cell.Show(shelf, book); });
}

REFLECT(SkillChooseCanvasSelectPanel) {
  BOOK_HEAD_FIELDS;
  AUTHORED(yesBtn, 类型Image, effect);
  METHODS(Close);
}

void SkillChooseCanvasSelectPanel::Open(const SkillData& book, Callback<void()> confirm) {
  object().setActive(true);
  ShowHead(book, {.weapon = 类型Image, .effects = effect});
  // The handler keeps its own copy of confirm, because the tap comes after Open has returned.
  OnClick(yesBtn, {this, [this, confirm] {
                     confirm();
                     Close();
                   }});
}

// ---- the shelf ------------------------------------------------------------------------------------------------------

REFLECT(SkillChooseCanvas) {
  AUTHORED(linePrefab, choosePanel, pageText, sortBtnText, chooseSkillTypeBtns, chooseSkillTypeSprite,
           notChooseSkillTypeSprite, sortBtnImages, reverseSortSprite, reverseSortBtn, sortMenu, 排序和分解, 取消和分解,
           nothing);
  METHODS(LastPage, NextPage, ChooseSkillTypeOnClick, OpenSortOnClick, CloseSortOnClick, ChangeSortTypeOnClick,
          ChangReverseSort, SelectUnitDelOnClick, AffirmSelectUnitDelOnClick, CancelSelectUnitDelOnClick);
}

void SkillChooseCanvas::OpenLibrary() {
  auto open = [](SkillDataWithBody book) {
    SkillDetailCanvas::Present(CanvasType::PopUpPanel, 打开选择技能界面的入口::功法库查看技能, book);
  };
  Present(CanvasType::PopUpPanel, BookRequest{.unitOnClick = open});
}

void SkillChooseCanvas::Show(BookRequest request) {
  request_ = std::move(request);
  choosePanel->Close();
  SetShown(sortMenu, false);
  ShowFromStart();
  // Comes last because it draws the page again, for which ShowFromStart must have filled shown_
  // and set the pager. It also drops a selection left from an earlier visit.
  SetSelecting(false);
}

void SkillChooseCanvas::ReFlush() {
  OrderUnits();
  // The pager can be resized only after the filter has decided how many books are left. Unlike
  // ShowFromStart, this does not ask for the first page.
  pager_.Resize(shown_.size());
  ShowUnits();
}

void SkillChooseCanvas::CloseNow(bool isManagerCommand) {
  BaseCanvas::CloseNow(isManagerCommand);
  // Taken out of the request before it runs, so that closing again, even from within the callback,
  // does not run it twice.
  std::exchange(request_.closeCallback, nullptr)();
}

void SkillChooseCanvas::OrderUnits() {
  // 无类别功法 stands for no filter by weapon, and a request without one gets it. The kind of book must
  // match in either case.
  const SkillType weapon = request_.筛选类别.value_or(SkillType::无类别功法);
  shown_ = Books::All();
  std::erase_if(shown_, [&](const SkillDataWithBody& book) {
    const Skill& skill = *book.skillData->Template();
    return skill.技能类型 != request_.chooseSkillType || (weapon != SkillType::无类别功法 && skill.skillType != weapon);
  });
  Books::Sort(shown_, request_.sort);
  // Turned round after sorting, so books that compare equal change their order too.
  if (reverseSort) std::ranges::reverse(shown_);
}

void SkillChooseCanvas::ShowFromStart() {
  MarkTab(chooseSkillTypeBtns, static_cast<int>(request_.chooseSkillType), notChooseSkillTypeSprite,
          chooseSkillTypeSprite);
  const auto& chosen = chooseSkillTypeBtns.at(static_cast<size_t>(request_.chooseSkillType));
  for (const auto& tab : chooseSkillTypeBtns) SetShown(tab, !ForSlot() || tab == chosen);  // a slot takes one kind
  sortBtnText->text = toText(request_.sort);
  // The pictures follow the order of the sort keys: the chosen one is opaque, the others have an
  // alpha of 0.1.
  for (size_t key = 0; key < sortBtnImages.size(); ++key)
    sortBtnImages[key]->colour = {1, 1, 1, key == static_cast<size_t>(request_.sort) ? 1 : 0.1f};
  reverseSortBtn->picture = reverseSortSprite.at(reverseSort ? 0 : 1);
  pager_.Reset(0);
  ReFlush();
}

void SkillChooseCanvas::ShowUnits() {
  linePrefab->Show(*this, pager_.PageOf(shown_));
  SetShown(nothing, shown_.empty());
  SetDim(取消和分解, "分解", selectWillDel.empty());
  pager_.ShowOn(*pageText);
}

void SkillChooseCanvas::SetPage(int page) {
  pager_.SetPage(page);
  ShowUnits();
}

void SkillChooseCanvas::OnBookClick(const SkillDataWithBody& book) {
  // In browsing, the callback runs at once and the shelf stays open. For a slot, it waits for the
  // confirmation and the shelf closes after it.
  if (!ForSlot()) return request_.unitOnClick(book);
  // The book is copied, since the cell it came from may be filled anew before the player confirms.
  choosePanel->Open(*book.skillData, {this, [this, book] {
                                        request_.unitOnClick(book);
                                        Close();
                                      }});
}

void SkillChooseCanvas::ChooseSkillTypeOnClick(int type) {
  // A slot takes one kind, so the request's kind must not change.
  if (ForSlot()) return;
  request_.chooseSkillType = static_cast<技能类型>(type);
  ShowFromStart();
}

void SkillChooseCanvas::OpenSortOnClick() {
  if (sortMenu->active()) return CloseSortOnClick();
  sortMenu->setActive(true);
  // Show may have hidden the menu while it was folding; what is left of that tween would work
  // against the opening and hide the menu at its end.
  killTweens(sortMenu);
  sortMenu->setLocalScale({1, 0, 1});
  tween(sortMenu).scaleYTo(1, 0.1f).unscaled();
}

void SkillChooseCanvas::CloseSortOnClick() {
  killTweens(sortMenu);
  // The menu stays active until it is folded, so a tap during these 0.2 s counts as closing and
  // starts the folding anew.
  tween(sortMenu).scaleYTo(0, 0.2f).unscaled().onComplete({this, [this] { sortMenu->setActive(false); }});
}

void SkillChooseCanvas::ChangeSortTypeOnClick(int sortType) {
  request_.sort = static_cast<技能排序类型>(sortType);
  ShowFromStart();
  // The list is already in its new order while the menu waits 0.1 s and then folds for 0.2 s, so
  // it is gone after about 0.3 s.
  delayedCall(sortMenu, 0.1f, [this] { CloseSortOnClick(); }).unscaled();
}

void SkillChooseCanvas::ChangReverseSort() {
  reverseSort = !reverseSort;
  ShowFromStart();
}

void SkillChooseCanvas::SelectUnitDelOnClick() { SetSelecting(true); }

// Entering and leaving both empty the selection, so whoever still needs it must copy it first.
void SkillChooseCanvas::SetSelecting(bool selecting) {
  isSelectDelMode = selecting;
  selectWillDel.clear();
  SetShown(排序和分解, !selecting);
  SetShown(取消和分解, selecting);
  ShowUnits();
}

void SkillChooseCanvas::AffirmSelectUnitDelOnClick() {
  if (selectWillDel.empty()) return;
  GeneralAffirmData question{.title = "是否确认将选中的功法分解", .hint = "分解后将无法找回功法"};
  for (const auto& [name, count] : Books::YieldOf(selectWillDel)) {
    question.units.push_back({ItemIcon(name), name, format("<color=#53AE00>+</color>{0}", count)});
  }
  // Relies on YieldOf naming at least one item for a selection that is not empty.
  question.icon = question.units.front().icon;
  // The books are copied into the callback because SetSelecting below clears selectWillDel while
  // the question is still open. If the player declines, the books stay but the selection is gone.
  question.okCallback = {this, [this, books = selectWillDel] {
                           Books::Decompose(books);
                           ShowFromStart();
                         }};
  GeneralAffirmCanvas::Present(CanvasType::PopUpPanel, question);
  SetSelecting(false);
}
