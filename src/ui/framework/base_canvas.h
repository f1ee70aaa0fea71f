// The base of every window. A window is one object, cloned from the template that bears its class's name.
//
//   MailCanvas::GetSingleton([](MailCanvas& window) {      // loads it the first time
//     window.Open(CanvasType::PopUpPanel);
//     window.Show(mails);
//   });
//
// How a class, its template, its fields and its buttons go together: docs/windows.md.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/countdown.h"
#include "core/kro_behaviour.h"
#include "engine/tween/ease.h"

namespace engine {
class AlphaGroup;
class Canvas;
}  // namespace engine

ENUM(CanvasType,
     PopUpPanel,  // grows over what is there
     FullPanel,   // a page; only the topmost one shows
     ShowAlways)  // a layer that the manager does not count

class BaseCanvas : public KroBehaviour {
 public:
  CLASS(BaseCanvas, KroBehaviour)

  bool isOpen = false;  // from the end of the opening animation to the next accepted close
  CanvasType canvasType = CanvasType::PopUpPanel;
  Event<void()> closeOnceCallback;  // runs at the next accepted close, once
  bool 开启或关闭时播放页面音效 = true;

  // All live windows take their drawing order from their places among their siblings.
  static Event<void()> CallOrderRefresh;

  Canvas* canvas() const;
  Object* root() const;        // the child that grows and shrinks
  AlphaGroup* group() const;   // on root

  // isManagerCommand: the canvas manager hides or shows again what it has counted already.
  virtual void Open(CanvasType type, bool isManagerCommand = false);
  virtual void Close(bool isManagerCommand = false);
  virtual void RefreshOrder();
  virtual void OpenAnim(std::function<void()> callback);
  virtual void CloseAnim(std::function<void()> callback);
  void OrderInTop();

  void onWake() override;
  void onDestroy() override;

  // What a class with a single instance keeps of it; see SingleCanvas.
  struct Single {
    Ref<BaseCanvas> instance;
    std::vector<std::function<void(BaseCanvas&)>> waiting;
    bool loading = false;
  };
  static void Request(Single& single, const Class& window, const std::string& folder,
                      std::function<void(BaseCanvas&)> callback);

 protected:
  // Two quick taps on the way out must not close twice. False, with a warning, within a second of the last one. Real time:
  // windows can be closed while a fight stands still. Who overrides Close asks this before doing anything else.
  bool MayClose();
  Countdown closeInterval{1, true};

 private:
  int64_t closingFrame_ = -1;  // in which an override has asked MayClose already
};

// For windows with one instance: class MailCanvas : public SingleCanvas<MailCanvas> { CLASS(MailCanvas, BaseCanvas) ... };
// A window outside "UI/" says where: static constexpr const char* folder = "UI/MiJin/";
template <class X>
class SingleCanvas : public BaseCanvas {
 public:
  static constexpr const char* folder = "UI/";

  // None before the first request was answered, and after its end.
  static X* singleton() { return static_cast<X*>(single_.instance.get()); }

  // Answers at once when the window is there. Otherwise after its load, all requests in order, all with the same window.
  static void GetSingleton(std::function<void(X&)> callback) {
    Request(single_, X::staticClass(), X::folder,
            [callback = std::move(callback)](BaseCanvas& window) { callback(static_cast<X&>(window)); });
  }

 private:
  static inline Single single_;
};

// The two animations that windows share.
struct UICanvasTool {
  static void OpenAnimJuicy_Scale(BaseCanvas& window, std::function<void()> callback, float from, float to, float seconds,
                                  Ease ease);
  static void CloseAnimJuicy_Scale(BaseCanvas& window, std::function<void()> callback, float from, float to,
                                   float seconds, Ease ease);
};
