/*
 * Small controls that windows share: tabs, paging, a panel that grows and shrinks inside a window,
 * a count slider, and widgets that follow a place in the world. Each keeps its state in itself or
 * in the widgets it drives, and tells its owner about changes through callbacks or return values.
 * Follow, Show and Reset set a control up for use.
 */
#include "ui/kit/controls.h"

#include "core/rounding.h"
#include "engine/camera/camera.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/slider.h"
#include "ui/framework/base_canvas.h"
#include "ui/framework/page_sound.h"

void MarkTab(const std::vector<Ref<Button>>& tabs, int chosen, const Picture* off, const Picture* on) {
  int index = 0;
  for (const Ref<Button>& tab : tabs) SetPicture(tab, index++ == chosen ? on : off);
}

REFLECT(TabPanel) {}
REFLECT(MenuButtonGroup) {
  AUTHORED(buttons, panels, btnSprite);
  METHODS(OnClick);
}

void MenuButtonGroup::onWake() {
  int index = 0;
  // own copies the index for each button; capturing index itself would leave a reference to a
  // local that is gone when the tap comes.
  for (const Ref<Button>& button : buttons) button->clicked.add(this, [this, own = index++] { OnClick(own); });
}

void MenuButtonGroup::OnClick(int index) {
  MarkTab(buttons, index, btnSprite.at(0), btnSprite.at(1));
  // Buttons and panels are matched by position, so both lists must have the same order. at()
  // throws if a button has no panel.
  const auto& chosen = panels.at(static_cast<size_t>(index));
  for (const auto& panel : panels)
    if (panel != chosen) SetShown(panel, false);
  chosen->Show();
}

void Pager::Reset(size_t entries) {
  currentPage_ = 1;
  Resize(entries);
}

void Pager::Resize(size_t entries) {
  // Rounds up: 21 entries at 10 a page give 3 pages. leastPages_ is the lower limit, however few
  // entries there are.
  maxPage_ = std::max((static_cast<int>(entries) + onePageCount_ - 1) / onePageCount_, leastPages_);
  // Brings the current page back into range when the list has shrunk: on page 3 of what are now 2
  // pages, it becomes 2.
  SetPage(currentPage_);
}

bool Pager::Turn(int by) {
  // A step that would leave the range is refused whole, not shortened, and the page stays.
  if (currentPage_ + by < 1 || currentPage_ + by > maxPage_) return false;
  currentPage_ += by;
  return true;
}

// The lower limit is applied last, so that even with no pages at all the current page is 1.
void Pager::SetPage(int page) { currentPage_ = std::max(std::min(page, maxPage_), 1); }

void Pager::ShowOn(Text& label) const {
  label.text = Label();
  for (const char* arrow : {"上一页", "下一页"}) SetShown(label.object().parent(), arrow, maxPage_ > 1);
}

void InnerPanel::Open() const {
  panel->setActive(true);
  AlphaGroup& group = panel.GetOrAdd<AlphaGroup>();
  // This flag also marks the panel as open: IsOpen reads it and Close clears it.
  group.input = true;
  killTweens(*frame);
  frame->setLocalScale({0, 0, 0});
  EventSystem::ignoreSecondTap();
  AlphaGroup& buttons = frame.GetOrAdd<AlphaGroup>();
  buttons.input = false;
  constexpr float growSeconds = 0.27f;
  tween(*frame).scaleTo(1, growSeconds).ease(Ease::OutQuart).unscaled();
  // The buttons inside take no taps until the frame has grown for this share of its time, so a tap
  // cannot hit one that is still moving.
  delayedCall(*frame, growSeconds * standsAfter, [&buttons] { buttons.input = true; }).unscaled();
  if (bg) {
    killTweens(bg);
    bg->colour.a = 0;
    tween(bg).colorTo({0, 0, 0, 0.3f}, fadeSeconds).unscaled();
  } else {  // what dims is part of the panel
    killTweens(group);
    group.alpha = 0;
    tween(group).fadeTo(1, fadeSeconds).unscaled();
  }
  if (sound) SoundOpening(SoundName::default_ui_小屏打开);
}

void InnerPanel::Close(Callback<void()> closed) const {
  // A second Close during the shrinking ends here, and its callback is not run.
  if (!IsOpen()) return;
  AlphaGroup& group = panel.GetOrAdd<AlphaGroup>();
  group.input = false;
  killTweens(*frame);
  // Holds the panel's object and not this InnerPanel, which the animation therefore does not need
  // to outlive it.
  auto hide = [host = &*panel, closed = std::move(closed)] {
    host->setActive(false);
    closed();
  };
  tween(*frame).scaleTo(0, closeSeconds).ease(Ease::InQuart).unscaled().onComplete({&*panel, std::move(hide)});
  if (bg) {
    killTweens(bg);
    tween(bg).fadeTo(0, fadeSeconds).unscaled();
  } else {
    killTweens(group);
    tween(group).fadeTo(0, closeSeconds).unscaled();
  }
  if (sound) SoundClosing(SoundName::default_ui_小屏关闭);
}

// Hides at once, without the animation, sound or callback of Close.
void InnerPanel::Hide() const {
  killTweens(*frame);
  panel->setActive(false);
}

// A panel that is shrinking away is still active but already counts as closed.
bool InnerPanel::IsOpen() const { return panel->active() && panel.GetOrAdd<AlphaGroup>().input; }

REFLECT(CountSlider) {}

void CountSlider::Show(Range range, Callback<void(int)> changed) {
  range_ = range;
  changed_ = std::move(changed);
  // The slider moves in steps, not in items: with a step of 10, a count of 50 is position 5, and
  // count() multiplies it back.
  const auto steps = [&](int count) { return static_cast<float>(count / range.step); };
  Slider& slider = Widget(this).At<Slider>("");
  // The old listeners go before the bounds and value change, so they hear nothing of the new
  // range.
  slider.valueChanged.clear();
  slider.whole = true;
  // Should min exceed max, the range shrinks to the single value max.
  slider.setBounds(steps(std::min(range.min, range.max)), steps(range.max));
  slider.setSilently(steps(range.start));
  slider.valueChanged.add(this, &CountSlider::OnSlide);
  // The start value was set silently, so the owner is told of it once here.
  OnSlide(slider.value);
}

void CountSlider::Step(int steps) { get<Slider>()->set(get<Slider>()->value + static_cast<float>(steps)); }

// Above 16 million a float may round beyond the range.
int CountSlider::count() const { return std::min(RoundEven(double{get<Slider>()->value} * range_.step), range_.max); }

std::string CountSlider::Label() const { return format("<color=#F39F51>{0}</color>/{1}", count(), range_.max); }

void CountSlider::OnSlide(float) { changed_(count()); }

void PlaceOver(Widget widget, Vec3 worldPlace) {
  const Camera* camera = Camera::main();
  const Canvas* canvas = Rect::of(*widget).canvas();
  // Without a main camera or a canvas the widget stays where it is.
  if (camera && canvas) widget->setPosition(canvas->fromScreen(camera->worldToScreen(worldPlace)));
}

REFLECT(WorldFollower) {}

void WorldFollower::Follow(Widget widget, Ref<Object> target, Vec3 offset) {
  // A widget has one follower at most, so a further call gives it a new target.
  WorldFollower& follower = widget.GetOrAdd<WorldFollower>();
  follower.target_ = target;
  follower.offset_ = offset;
  // Places the widget now, so it is not seen at its old position until the next late update.
  follower.onLate();
}

void WorldFollower::onLate() {
  // When the target is gone, the widget keeps its last place.
  if (target_) PlaceOver(this, target_->position() + offset_);
}
