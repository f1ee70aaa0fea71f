// What windows are operated with: tabs, pages, panels inside a window, a slider for "how many", and widgets that stay over a
// place of the map.
#pragma once

#include <span>

#include "ui/kit/widget.h"

// Gives the chosen tab one picture and all others the other.
void MarkTab(const std::vector<Ref<Button>>& tabs, int chosen, const Picture* off, const Picture* on);

// What a tab shows. It is filled at each tap.
class TabPanel : public Component {
  CLASS(TabPanel, Component)
 public:
  virtual void Show() { object().setActive(true); }
};

// Tabs that mark themselves and turn to their panels.
class MenuButtonGroup : public Component {
  CLASS(MenuButtonGroup, Component)
 public:
  std::vector<Ref<Button>> buttons;
  std::vector<Ref<TabPanel>> panels;      // by button
  std::vector<const Picture*> btnSprite;  // not chosen, chosen

  void OnClick(int index);  // as a tap on that tab
  void onWake() override;
};

// Which part of a long list shows.
//
//   if (pager.Turn(+1)) Fill(cells, pager.PageOf(books), ...), pager.ShowOn(*pageText);
class Pager {
 public:
  // `leastPages` 0: an empty list is page 1 of 0.
  explicit Pager(int onePageCount, int leastPages = 1) : onePageCount_(onePageCount), leastPages_(leastPages) {}

  void Reset(size_t entries);   // a new list: page 1
  void Resize(size_t entries);  // the same list, changed: the same page, or the last one
  bool Turn(int by);            // false when there is no such page
  void SetPage(int page);       // the nearest one that there is

  int currentPage() const { return currentPage_; }  // from 1
  int maxPage() const { return maxPage_; }
  std::string Label() const { return format("{0}/{1}", currentPage_, maxPage_); }
  void ShowOn(Text& label) const;  // the 页 of a 翻页, whose arrows show while there are several

  template <class T>
  std::span<const T> PageOf(const std::vector<T>& list) const {
    const auto size = static_cast<size_t>(onePageCount_);
    const size_t first = std::min(size * static_cast<size_t>(currentPage_ - 1), list.size());
    return std::span(list).subspan(first, std::min(size, list.size() - first));
  }

 private:
  int onePageCount_, leastPages_;
  int currentPage_ = 1, maxPage_ = leastPages_;
};

// A panel that pops up inside a window. It keeps no state of its own, so a window names its parts where it needs them:
//
//   InnerPanel Sale() const { return {道具出售, 道具出售Frame, 道具出售Bg}; }
//   Sale().Open();
struct InnerPanel {
  Widget panel;     // shown and hidden
  Widget frame;     // grows and shrinks
  Ref<Image> bg{};  // dims what lies behind
  bool sound = false;
  float fadeSeconds = 0.2f, closeSeconds = 0.27f;

  void Open() const;
  // Takes no taps from now on, so that nothing is confirmed twice. `closed` runs when it is hidden.
  void Close(Callback<void()> closed = {}) const;
  void Hide() const;    // at once
  bool IsOpen() const;  // and not closing
};

// How many to buy, sell or use.
//
//   CountSlider::On(slider).Show({.max = held}, {this, &WarehouseCanvas::SimulatePrice});
//   CountSlider::On(slider).Step(+1);
class CountSlider : public Component {
  CLASS(CountSlider, Component)
 public:
  struct Range {
    int min = 0, max = 1, start = 1;
    int step = 1;  // every count is a multiple of it
  };

  static CountSlider& On(Widget slider) { return slider.GetOrAdd<CountSlider>(); }

  // `changed` hears the first count at once, then each new one.
  void Show(Range range, Callback<void(int)> changed);
  void Step(int steps);
  int count() const;
  std::string Label() const;  // "3/20", the 3 in orange

 private:
  void OnSlide(float);

  Range range_;
  Callback<void(int)> changed_;
};

// Puts a widget where the main camera shows a place of the world.
void PlaceOver(Widget widget, Vec3 worldPlace);

// Keeps it there, after the camera has moved in each frame.
class WorldFollower : public Component {
  CLASS(WorldFollower, Component)
 public:
  static void Follow(Widget widget, Ref<Object> target, Vec3 offset = {});  // none: it stays where it is
  void onLate() override;

 private:
  Ref<Object> target_;
  Vec3 offset_;
};
