// Knows which windows are open: a list of popups and a stack of full pages, of which only the top one shows. Windows come
// and go through BaseCanvas::Open and Close, which report here. Its object is the parent of all windows and outlives scenes.
#pragma once

#include <vector>

#include "ui/framework/base_canvas.h"

class CanvasManager : public Component {
 public:
  CLASS(CanvasManager, Component)
  SINGLETON(CanvasManager)

  static Ref<BaseCanvas> mainCanvas;  // the main HUD, which enters itself here when it wakes
  static bool uiHasSound;             // not in the first seconds, while the first windows open by themselves

  std::vector<Ref<BaseCanvas>> popupPanels;  // in the order in which they were opened
  std::vector<Ref<BaseCanvas>> fullPanels;   // the shown one last; the main HUD lies at the bottom
  Event<void()> BackShowMainCanvas;          // nothing but the HUD is left

  void Open(BaseCanvas& window, CanvasType type, bool isManagerCommand);
  void Close(BaseCanvas& window, bool isManagerCommand);

  bool OnlyMainCanvasShow() const;
  // As when a window has closed, once no finger is down: its tap on a row that is filled anew would be lost.
  void RefreshSoon() { changed_ = true; }
  void CloseAllUI();
  void ClearAllUI();
  static Owner UntilCleared();  // for windows that are still on their way: ends with either of the two above
  void OpenMenuUI();            // brings the main HUD back
  void BackToHud();             // ClearAllUI, and then that
  void ShowAllUI();             // shows again all that it has counted
  // BackToHud, and on to a page. What is open goes only when that has come: until then the bare map would flash.
  template <class Page>
  static void LeaveFor(Callback<void(Page&)> show) {
    Page::GetSingleton({UntilCleared(), [show](Page& page) {
                          singleton()->BackToHud();
                          page.Open(CanvasType::FullPanel);
                          show(page);
                        }});
  }
  CanvasManager& Init() { return *this; }

  // The top of a stack is its end. The others keep their order.
  static void MoveToTop(std::vector<Ref<BaseCanvas>>& stack, BaseCanvas& target);

  void onWake() override;
  void onLate() override;

 private:
  void TakeFromPages(BaseCanvas& window);  // the one below the top comes back

  bool closedOne_ = false;  // in this frame
  bool changed_ = false;
};
