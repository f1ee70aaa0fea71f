#include "ui/framework/infinite_scroll_view.h"

#include "engine/ui/groups.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"

REFLECT(InfiniteScrollView) { AUTHORED(scrollType, fixedCount, itemPrefab, reverseArrangement); }

void InfiniteScrollView::Init() {
  scrollRect_ = get<ScrollView>();
  scrollRect_->direction = scrollType == ScrollType::Vertical ? ScrollDirection::vertical : ScrollDirection::horizontal;
  Rect& content = *scrollRect_->content->rect();
  layout_ = content.get<Grid>();
  layout_->setEnabled(false);  // items are placed here alone

  const Insets& margins = layout_->margins;
  if (scrollType == ScrollType::Vertical)
    content.setSize({content.size().x, margins.top + margins.bottom + static_cast<float>(totalCount) * Step() - layout_->spacing.y});
  else
    content.setSize({margins.left + margins.right + static_cast<float>(totalCount) * Step() - layout_->spacing.x, content.size().y});

  if (items_.empty()) items_.push_back(itemPrefab->rect());
  while (std::ssize(items_) <= fixedCount) items_.push_back(itemPrefab->clone(&content.object())->rect());
  places_.assign(items_.size(), -1);
  scrollRect_->scrolled.remove(this, &InfiniteScrollView::OnScroll);
  scrollRect_->scrolled.add(this, &InfiniteScrollView::OnScroll);
  OnScroll({});
}

float InfiniteScrollView::Step() const {
  return scrollType == ScrollType::Vertical ? layout_->cell.y + layout_->spacing.y : layout_->cell.x + layout_->spacing.x;
}

void InfiniteScrollView::OnScroll(Vec2) {
  const Vec2 offset = scrollRect_->offset();
  const Insets& margins = layout_->margins;
  float passed = scrollType == ScrollType::Vertical ? offset.y - margins.top : offset.x - margins.left;
  ShowFrom(static_cast<int>(std::floor(passed / Step())));
}

// The items cover the places from `first` on, as far as there are any.
void InfiniteScrollView::ShowFrom(int first) {
  const int count = static_cast<int>(items_.size());
  first = std::max(0, std::min(first, totalCount - count));
  for (int place = first; place < first + count; ++place) Place(static_cast<size_t>(place % count), place);
}

void InfiniteScrollView::Place(size_t item, int place) {
  if (places_[item] == place) return;
  places_[item] = place;
  Rect& rect = *items_[item];
  rect.object().setActive(place < totalCount);
  if (place >= totalCount) return;
  const Insets& margins = layout_->margins;
  const float along = static_cast<float>(place) * Step();
  rect.setAnchors({0, 1}, {0, 1});
  rect.setSize(layout_->cell);
  Vec2 corner = scrollType == ScrollType::Vertical ? Vec2{margins.left, -margins.top - along}
                                                   : Vec2{margins.left + along, -margins.top};
  rect.setAnchoredPosition(corner + layout_->cell * rect.pivot() - Vec2{0, layout_->cell.y});
  SetShow(rect, reverseArrangement ? totalCount - 1 - place : place);
}

void InfiniteScrollView::SetShow(Rect& item, int index) { item.object().name = toText(index); }

void InfiniteScrollView::OnShowMidIndex(int index) {
  if (items_.empty()) return logWarning("没有可显示的元素");
  if (reverseArrangement) index = totalCount - 1 - index;
  if (index < 0 || index >= totalCount) return logWarning("索引超出范围");
  const Vec2 view = scrollRect_->rect().size(), range = scrollRect_->range();
  const bool vertical = scrollType == ScrollType::Vertical;
  const float cell = vertical ? layout_->cell.y : layout_->cell.x;
  const float before = vertical ? layout_->margins.top : layout_->margins.left;
  float wanted = before + static_cast<float>(index) * Step() + (cell - (vertical ? view.y : view.x)) * 0.5f;
  wanted = std::max(0.0f, std::min(wanted, vertical ? range.y : range.x));
  scrollRect_->setOffset(vertical ? Vec2{0, wanted} : Vec2{wanted, 0});
  OnScroll({});
}

void InfiniteScrollView::DestoryAll() {
  for (size_t i = items_.size(); i-- > 0;)
    if (items_[i]) items_[i]->object().destroyNow();
  items_.clear();
  places_.clear();
}
