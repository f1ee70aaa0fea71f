/*
 * Shows a long list with a few items that are moved and refilled as it scrolls. Init sizes the
 * content for totalCount entries and makes the items; OnScroll turns the offset into the first
 * visible place, ShowFrom deals the places out and Place fills an item whose place has changed.
 * places_ runs parallel to dataList and holds the place of each item, with -1 for none.
 */
#include "ui/framework/infinite_scroll_view.h"

#include "engine/ui/groups.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"

REFLECT(InfiniteScrollView) { AUTHORED(scrollType, fixedCount, itemPrefab, reverseArrangement, anchoredOffset); }

void InfiniteScrollView::Init() {
  scrollRect_ = get<ScrollView>();
  scrollRect_->direction = scrollType == ScrollType::Vertical ? ScrollDirection::vertical : ScrollDirection::horizontal;
  Rect& content = *scrollRect_->content->rect();
  layout = content.get<Grid>();
  layout->setEnabled(false);                                               // items are placed here alone
  if (auto fitter = content.get<SizeFitter>()) fitter->setEnabled(false);  // it would find nothing to measure

  // The last entry has no spacing after it, hence the subtraction: 100 entries with cell 90,
  // spacing 10 and margins of 20 need 40 + 10000 - 10 = 10030.
  const Insets& margins = layout->margins;
  if (scrollType == ScrollType::Vertical)
    content.setSize(
        {content.size().x, margins.top + margins.bottom + static_cast<float>(totalCount) * Step() - layout->spacing.y});
  else
    content.setSize(
        {margins.left + margins.right + static_cast<float>(totalCount) * Step() - layout->spacing.x, content.size().y});

  // The prefab itself serves as the first item. A fixedCount of 5 gives 6 items, the extra one
  // covering the place that comes into view while the first is still partly visible. A repeated
  // Init keeps the items it has.
  if (dataList.empty()) dataList.push_back(itemPrefab->rect());
  while (std::ssize(dataList) <= fixedCount) dataList.push_back(itemPrefab->clone(&content.object())->rect());
  places_.assign(dataList.size(), -1);
  // Removed first, so that a repeated Init does not leave two subscriptions.
  scrollRect_->scrolled.remove(this, &InfiniteScrollView::OnScroll);
  scrollRect_->scrolled.add(this, &InfiniteScrollView::OnScroll);
  OnScroll({});
}

float InfiniteScrollView::Step() const {
  return scrollType == ScrollType::Vertical ? layout->cell.y + layout->spacing.y : layout->cell.x + layout->spacing.x;
}

void InfiniteScrollView::OnScroll(Vec2) {
  if (dataList.empty()) return logWarning("先调用SetTotalCount方法设置数据总数量再调用Init方法进行初始化");
  const Vec2 offset = scrollRect_->offset() + Vec2{-anchoredOffset, anchoredOffset};
  const Insets& margins = layout->margins;
  float passed = scrollType == ScrollType::Vertical ? offset.y - margins.top : offset.x - margins.left;
  // With a step of 100, a margin of 20 and no anchoredOffset, an offset of 350 gives floor(3.3),
  // so place 3 comes first.
  ShowFrom(static_cast<int>(std::floor(passed / Step())));
}

// The items cover the places from `first` on, as far as there are any.
void InfiniteScrollView::ShowFrom(int first) {
  const int count = static_cast<int>(dataList.size());
  // With 100 entries and 6 items the last start is 94. With fewer entries than items the start is
  // 0, and Place hides the surplus.
  first = std::max(0, std::min(first, totalCount - count));
  // The remainder ties a place to one item: when 6 items go from first 3 to first 4, only item 3
  // moves, from place 3 to 9, and the others return early from Place.
  for (int place = first; place < first + count; ++place) Place(static_cast<size_t>(place % count), place);
}

void InfiniteScrollView::Place(size_t item, int place) {
  if (places_[item] == place) return;
  places_[item] = place;
  Rect& rect = *dataList[item];
  rect.object().setActive(place < totalCount);
  if (place >= totalCount) return;
  const Insets& margins = layout->margins;
  const float along = static_cast<float>(place) * Step();
  rect.setAnchors({0, 1}, {0, 1});
  rect.setSize(layout->cell);
  Vec2 corner = scrollType == ScrollType::Vertical ? Vec2{margins.left, -margins.top - along}
                                                   : Vec2{margins.left + along, -margins.top};
  // The position is that of the pivot, measured from the top left corner with y upwards. A pivot
  // of 0.5 and a cell height of 90 puts it 45 below the corner.
  rect.setAnchoredPosition(corner + layout->cell * rect.pivot() - Vec2{0, layout->cell.y});
  LocalSetShow(rect, place);
}

void InfiniteScrollView::SetShow(Rect& item, int index) { item.object().name = toText(index); }

void InfiniteScrollView::OnShowMidIndex(int index) {
  if (dataList.empty()) return logWarning("没有可显示的元素");
  if (reverseArrangement) index = totalCount - 1 - index;
  if (index < 0 || index >= totalCount) return logWarning("索引超出范围");
  const Vec2 view = scrollRect_->rect().size(), range = scrollRect_->range();
  const bool vertical = scrollType == ScrollType::Vertical;
  const float cell = vertical ? layout->cell.y : layout->cell.x;
  const float before = vertical ? layout->margins.top : layout->margins.left;
  // Centres the entry: index 10 with margin 20, step 100, cell 90 and a view of 500 gives 1020 -
  // 205 = 815. Near either end the clamp below wins and the entry lies off centre.
  float wanted = before + static_cast<float>(index) * Step() + (cell - (vertical ? view.y : view.x)) * 0.5f;
  wanted = std::max(0.0f, std::min(wanted, vertical ? range.y : range.x));
  scrollRect_->setOffset(vertical ? Vec2{0, wanted} : Vec2{wanted, 0});
  places_.assign(dataList.size(), -1);  // entries may have changed while their items stood still
  OnScroll({});
}

void InfiniteScrollView::DestoryAll() {
  for (size_t i = dataList.size(); i-- > 0;)
    if (dataList[i]) dataList[i]->object().destroyNow();
  // With the list empty, OnScroll and OnShowMidIndex only warn.
  dataList.clear();
  places_.clear();
}
