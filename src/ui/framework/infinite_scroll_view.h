// A long list shown by a handful of items: those that leave at one end come in again at the other. Derive from it and
// fill them in SetShow.
//
//   floors->SetTotalCount(500);
//   floors->Init();
//   floors->OnShowMidIndex(reached);
#pragma once

#include <vector>

#include "core/game.h"

namespace engine {
class Grid;
}

ENUM(ScrollType, Horizontal, Vertical)

// Beside the ScrollView. Size, gaps and margins come from the Grid on its content.
class InfiniteScrollView : public Component {
 public:
  CLASS(InfiniteScrollView, Component)

  ScrollType scrollType = ScrollType::Vertical;
  int fixedCount = 0;               // items beside the pattern: enough for the view and one more
  Ref<Object> itemPrefab;           // the pattern, which is the first item
  bool reverseArrangement = false;  // the first entry stands in the last place
  float anchoredOffset = 0;         // added to the content's position: items change ends so much sooner or later
  int totalCount = 0;
  Ref<Grid> layout;  // from Init on

  void SetTotalCount(int count) { totalCount = count; }
  void Init();
  void OnShowMidIndex(int index);  // fills all items anew
  void LocalSetShow(Rect& item, int place) { SetShow(item, reverseArrangement ? totalCount - 1 - place : place); }
  void DestoryAll();

  virtual void SetShow(Rect& item, int index);

 private:
  void OnScroll(Vec2);
  float Step() const;
  void Place(size_t item, int place);
  void ShowFrom(int first);

  Ref<ScrollView> scrollRect_;
  std::vector<Ref<Rect>> dataList;  // item n of them shows the places n, n + size, ...
  std::vector<int> places_;         // what each shows now
};
