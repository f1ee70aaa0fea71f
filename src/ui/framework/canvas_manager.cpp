/*
 * Keeps the popup list and the page stack in step with what windows report, and opens or closes
 * the page that a change uncovers or covers. Its own calls to windows pass isManagerCommand as
 * true, which makes Open and Close here return early, so the lists are not changed a second time.
 * A counted close only sets closedOne_; onLate then refreshes what still shows. Requests under way
 * hang on Era, which is renewed when a scene unloads or everything closes.
 */
#include "ui/framework/canvas_manager.h"

#include "core/time/update_ex.h"
#include "engine/input/input.h"
#include "engine/world/scenes.h"

REFLECT(CanvasManager) {}

Ref<BaseCanvas> CanvasManager::mainCanvas;
bool CanvasManager::uiHasSound = false;

void CanvasManager::onWake() {
  uiHasSound = false;
  UpdateEx::DelayRun(
      3, [] { uiHasSound = true; }, UpdateEx::UpdateType::Default, UpdateEx::TimeType::Default,
      UpdateEx::InstanceType::DontDestroy);
}

void CanvasManager::Open(BaseCanvas& window, CanvasType type, bool isManagerCommand) {
  if (type == CanvasType::ShowAlways || isManagerCommand) return;
  // A window that opens again as the other kind counts, and closes, only as that.
  if (type == CanvasType::PopUpPanel) {
    if (std::find(popupPanels.begin(), popupPanels.end(), &window) != popupPanels.end())
      return logWarning("UI管理已经添加这个弹窗: {0}", window.object().name);
    TakeFromPages(window);
    return popupPanels.push_back(&window);
  }
  std::erase(popupPanels, Ref<BaseCanvas>(&window));
  if (std::find(fullPanels.begin(), fullPanels.end(), &window) == fullPanels.end()) {
    // The covered page closes by manager command and so stays in the stack, ready for
    // TakeFromPages to bring it back.
    if (!fullPanels.empty() && fullPanels.back()) fullPanels.back()->Close(true);
    return fullPanels.push_back(&window);
  }
  // For a page that is in the stack already: with HUD, A, B and A opened again, B and the HUD are
  // closed and hidden, and the order becomes HUD, B, A. The loop walks a copy, so a change to the
  // stack during a close cannot upset it.
  auto pages = fullPanels;
  for (size_t i = pages.size(); i-- > 0;) {
    if (!pages[i] || pages[i] == &window) continue;
    pages[i]->Close(true);
    pages[i]->object().setActive(false);
  }
  MoveToTop(fullPanels, window);
}

void CanvasManager::MoveToTop(std::vector<Ref<BaseCanvas>>& stack, BaseCanvas& target) {
  auto found = std::find(stack.begin(), stack.end(), &target);
  if (found == stack.end()) return logWarning("元素未找到，无法移动到栈顶。");
  // Rotating by one moves only the target: a, b, c with target a becomes b, c, a.
  std::rotate(found, found + 1, stack.end());
}

void CanvasManager::TakeFromPages(BaseCanvas& window) {
  // Must be read before the erase, which loses who was on top. A page taken from further down
  // uncovers nothing, so nothing is opened then.
  const bool shown = !fullPanels.empty() && fullPanels.back() == &window;
  std::erase_if(fullPanels, [&](auto& page) { return !page || page == &window; });  // some went with their scene
  if (shown && !fullPanels.empty()) fullPanels.back()->Open(CanvasType::FullPanel, true);
}

void CanvasManager::Close(BaseCanvas& window, bool isManagerCommand) {
  if (isManagerCommand) return;
  if (window.canvasType == CanvasType::FullPanel) {
    if (std::find(fullPanels.begin(), fullPanels.end(), &window) == fullPanels.end()) {
      logWarning("UI管理不存在这个全屏界面");
    } else if (fullPanels.back() != &window) {
      logWarning("UI管理的最上层全屏界面不是这个");
    } else {
      TakeFromPages(window);
    }
  } else if (window.canvasType == CanvasType::PopUpPanel && std::erase(popupPanels, Ref<BaseCanvas>(&window)) == 0) {
    logWarning("UI管理不存在这个弹窗");
  }
  closedOne_ = true;
  if (OnlyMainCanvasShow()) BackShowMainCanvas();
}

void CanvasManager::onLate() {
  // The touches are tested first, so while a finger is down changed_ keeps its value and the
  // request waits for a later frame.
  if (Input::touches().empty() && std::exchange(changed_, false)) closedOne_ = true;
  // The flag is cleared before the windows are called, so a close during a Refresh leads to
  // another round in the next frame.
  if (!std::exchange(closedOne_, false)) return;
  auto left = popupPanels;
  if (!fullPanels.empty()) left.push_back(fullPanels.back());
  for (const auto& window : left)
    if (window) window->Refresh();
}

bool CanvasManager::OnlyMainCanvasShow() const {
  bool popup = std::any_of(popupPanels.begin(), popupPanels.end(), [](auto& panel) { return bool(panel); });
  return !popup && mainCanvas && !fullPanels.empty() && fullPanels.back() == mainCanvas;
}

static std::optional<Tracked>& Era() {
  // Built at first use, so it does not depend on the order of static initialisation, and never
  // deleted, so it is still there for whatever runs at exit.
  static auto* era = new std::optional<Tracked>(std::in_place);
  return *era;
}

Owner CanvasManager::UntilCleared() { return &*Era(); }

// What was asked for in a scene does not open in the next: one finger may lead away while another taps a building.
[[maybe_unused]] static const EventToken forgetsRequests =
    Scenes::unloaded.add([](const std::string&) { Era().emplace(); });

void CanvasManager::CloseAllUI() {
  // Emplacing ends the old Tracked and starts a new one: what was requested before is dropped,
  // what the closing windows request from here on is not.
  Era().emplace();
  for (auto& popup : std::vector(popupPanels)) {
    if (!popup) continue;
    popup->object().setActive(false);
    popup->Close(true);
  }
  popupPanels.clear();
  while (!fullPanels.empty()) {
    Ref<BaseCanvas> page = fullPanels.back();
    // Off the stack before it closes, and closed by manager command, so the page below is not
    // opened on the way.
    fullPanels.pop_back();
    if (!page) continue;
    page->object().setActive(false);
    page->Close(true);
  }
}

void CanvasManager::ClearAllUI() {
  CloseAllUI();
  // Whatever the closing windows have opened in their turn.
  popupPanels.clear();
  fullPanels.clear();
}

void CanvasManager::ShowAllUI() {
  auto show = [](const Ref<BaseCanvas>& window, CanvasType type) {
    if (!window) return;
    window->object().setActive(true);
    window->Open(type, true);
  };
  for (auto& popup : std::vector(popupPanels)) show(popup, CanvasType::PopUpPanel);
  for (auto& page : std::vector(fullPanels.rbegin(), fullPanels.rend())) show(page, CanvasType::FullPanel);
}

void CanvasManager::OpenMenuUI() {
  if (mainCanvas) mainCanvas->Open(CanvasType::FullPanel);
  if (OnlyMainCanvasShow()) BackShowMainCanvas();
}

void CanvasManager::BackToHud() {
  ClearAllUI();
  // The stack is empty by now, so the HUD becomes its bottom page again.
  OpenMenuUI();
}
