/*
 * Writes into news what a control reported, each new message replacing the last.
 */
#include "devtools/gallery/control_gallery.h"

#include "engine/ui/modifiers.h"

REFLECT(ControlGallery) {
  AUTHORED(news, page);
  METHODS(Tapped, Called, Switched, Slid, Scrolled, Written, Finished, Allow);
}

void ControlGallery::Tapped() { news->text = format("点了 {0} 下", ++taps_); }
void ControlGallery::Called(const std::string& name) { news->text = format("点了“{0}”", name); }
void ControlGallery::Switched(bool on) { news->text = on ? "开了" : "关了"; }
void ControlGallery::Slid(float value) { news->text = format("滑到 {0:F2}", value); }
// The share is counted from the top: a y of 1 reads as 0 percent, 0.25 as 75.
void ControlGallery::Scrolled(Vec2 position) { news->text = format("滚到 {0:P1}", 1 - position.y); }
// Escaped, so that markup typed by the user is shown as text.
void ControlGallery::Written(const std::string& text) { news->text = format("正在写：{0}", escapeText(text)); }
void ControlGallery::Finished(const std::string& text) { news->text = format("写好了：{0}", escapeText(text)); }

// Ends in Switched, so news also tells the new state.
void ControlGallery::Allow(bool on) {
  page->get<AlphaGroup>()->interactable = on;
  Switched(on);
}
