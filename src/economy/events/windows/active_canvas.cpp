/*
 * Fills the list of activities and runs a carousel of banners with dots. A row keeps a pointer to
 * its activity and checks the state again on a click. In the carousel the timer, the dots and the
 * end of a drag lead to GlideTo, which moves the view by a tween and sets currentIndex; a scroll
 * outside a glide sets it from the position instead. onEnable starts the timer and listens to the
 * scroll view, and onDisable undoes both.
 */
#include "economy/events/windows/active_canvas.h"

#include <ranges>

#include "core/rounding.h"
#include "core/tell_player.h"
#include "core/time/network_time.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/events/activities.h"
#include "economy/events/windows/gift_disciple_canvas.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "modes/nian/windows/nian_shou_canvas.h"

// ---- the list -------------------------------------------------------------------------------------------------------

REFLECT(ActiveCanvasUnitUI) {
  AUTHORED(活动名字, 玩法介绍, 日期描述, 图标, 遮罩);
  METHODS(OnClick);
}

void ActiveCanvasUnitUI::SetData(const Active& shown) {
  active = &shown;
  const Date now = NetworkTime::GetDateTime();
  const ActiveType state = shown.GetActiveType(now);
  活动名字->text = shown.Name;
  玩法介绍->text = format("<color=#FFEB04><{0}></color>", shown.玩法介绍);
  日期描述->text = shown.日期描述(now);
  SetPicture(图标, shown.图片);
  // An activity that is over but still exchanges stays uncovered.
  SetShown(遮罩, state == ActiveType::还没开始 || state == ActiveType::已结束不可兑换);
}

void ActiveCanvasUnitUI::OnClick() {
  // Asked anew, as the activity may have begun since the row was drawn.
  if (active->GetActiveType(NetworkTime::GetDateTime()) == ActiveType::还没开始) return TellPlayer("活动尚未开始");
  if (active->Name == Active::年兽大作战) NianShouCanvas::Enter();
}

REFLECT(ActiveCanvas) { AUTHORED(unitPrefab); }

void ActiveCanvas::Show() {
  Fill(uis, unitPrefab, ActiveSystem::singleton()->Listed(NetworkTime::GetDateTime()),
       [](ActiveCanvasUnitUI& row, const Active* active) { row.SetData(*active); });
}

// ---- the banners ----------------------------------------------------------------------------------------------------

REFLECT(CarouselComponent) {
  AUTHORED(scrollRect, content, indicatorContainer, indicatorPrefab, autoScrollInterval, scrollDuration);
  METHODS(JumpToIndex, 活动_当期Up池跳转, 活动_打开首次观看广告得金蝉子, 活动_跳转到年兽挑战);
}

void CarouselComponent::onEnable() {
  // The dots must exist before Advance lights one.
  SetupIndicators();
  Advance();
  StartAutoScroll();
  scrollRect->scrolled.add(this, &CarouselComponent::OnScrollValueChanged);
}

void CarouselComponent::onDisable() {
  StopAutoScroll();
  glide_.kill();
  // A drag cut off here may get no onEndDrag, and a flag left set would keep the timer from
  // turning pages.
  isDragging = false;
  if (scrollRect) scrollRect->scrolled.remove(this, &CarouselComponent::OnScrollValueChanged);
}

void CarouselComponent::StartAutoScroll() {
  autoScrolls_ = true;
  advance_.interval = autoScrollInterval;
  advance_.Flush();
}

void CarouselComponent::onFrame() {
  // The countdown is restarted even during a drag, so a turn that falls due then is skipped, not
  // made up on release.
  if (autoScrolls_ && advance_.IfCountdownOverThenFlush() && !isDragging) Advance();
}

void CarouselComponent::Advance() {
  PictureStore::prepare(object());  // the pages to come
  if (Pages() > 1) ScrollToIndex((currentIndex + 1) % Pages());
}

void CarouselComponent::JumpToIndex(int index) {
  if (index < 0 || index >= Pages()) return logWarning("索引超出范围");
  ScrollToIndex(index);
}

void CarouselComponent::ScrollToIndex(int targetIndex) {
  if (targetIndex != currentIndex) GlideTo(targetIndex);
}

void CarouselComponent::GlideTo(int page) {
  // Fewer than two pages leave nowhere to go, and a single one would divide by zero below.
  if (Pages() < 2) return;
  glide_.kill();
  // Of 4 pages, page 1 lies at 1/3 and page 3 at 1.
  const float to = static_cast<float>(page) / static_cast<float>(Pages() - 1);
  glide_ = tween(this)
               .between(scrollRect->normalized().x, to, scrollDuration,
                        [this](float x) { scrollRect->setNormalized({x, 1}); })
               .ease(Ease::Linear);
  // Set at once, not on arrival, so the dots show the target during the glide.
  currentIndex = page;
  UpdateIndicators();
}

float CarouselComponent::Position() const {
  return scrollRect->normalized().x * static_cast<float>(std::max(Pages() - 1, 0));
}

int CarouselComponent::NearestPage() const { return RoundEven(Position()); }

void CarouselComponent::OnScrollValueChanged(Vec2) {
  constexpr float settling = 0.3f;
  advance_.SetTimeLeft(settling + autoScrollInterval);
  // During a glide currentIndex already names the target, and the nearest page on the way would
  // overwrite it.
  if (!glide_.done()) return;
  currentIndex = NearestPage();
  UpdateIndicators();
}

void CarouselComponent::onBeginDrag(const Pointer&) {
  logDebug("用户开始拖动");
  isDragging = true;
  glide_.kill();
  dragFrom_ = Position();
  dragBegan_ = Time::unscaled();
}

void CarouselComponent::onEndDrag(const Pointer&) {
  logDebug("用户结束拖动");
  isDragging = false;
  constexpr double flick = 1;  // pages a second: it turns the page, however short it is
  const float way = Position() - dragFrom_;
  // 0.2 pages in 0.5 seconds is slow and goes to the nearest page; 0.2 in 0.1 seconds is a flick,
  // and from 1.2 it goes on to page 2.
  if (std::abs(way) < flick * (Time::unscaled() - dragBegan_)) return GlideTo(NearestPage());
  GlideTo(toInt(way > 0 ? std::ceil(Position()) : std::floor(Position())));
}

void CarouselComponent::SetupIndicators() {
  if (!indicatorPrefab || !indicatorContainer) return logWarning("未设置指示器预制体或容器");
  Fill(_indicators, indicatorPrefab, std::views::iota(0, Pages()), [this](Object& dot, int page) {
    const auto toggle = dot.get<Toggle>();
    if (!toggle) return;
    // A dot that is set up again must not keep its earlier listener.
    toggle->valueChanged.clear();
    toggle->valueChanged.add(this, [this, page](bool) {
      JumpToIndex(page);
      UpdateIndicators();  // a tap on the lit dot must not put it out
    });
  });
  UpdateIndicators();
}

void CarouselComponent::UpdateIndicators() {
  // Set silently, since valueChanged would lead back here.
  for (int page = 0; page < _indicators.Count(); ++page)
    if (const auto toggle = _indicators[page]->get<Toggle>()) toggle->setSilently(page == currentIndex);
}

void CarouselComponent::活动_当期Up池跳转(int index) { DrawHumanCanvas::Present(CanvasType::FullPanel, false, index); }

void CarouselComponent::活动_打开首次观看广告得金蝉子() { GiveDiZiCanvas::Present(CanvasType::PopUpPanel); }

void CarouselComponent::活动_跳转到年兽挑战() {
  // Does nothing when the asset has no such activity.
  if (ActiveSystem::singleton()->Find(Active::年兽大作战)) NianShouCanvas::Enter();
}
