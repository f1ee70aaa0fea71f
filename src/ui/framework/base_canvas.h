// The base of every window. A window is one object, cloned from the template that bears its class's name.
//
//   MailCanvas::Present(CanvasType::PopUpPanel, mails);      // loads it the first time, opens it, calls its Show
//
// How a class, its template, its fields and its buttons go together: docs/windows.md.
#pragma once

#include <string>
#include <vector>

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"
#include "engine/run/task.h"
#include "engine/tween/ease.h"

ENUM(CanvasType,
     PopUpPanel,  // grows over what is there
     FullPanel,   // a page; only the topmost one shows
     ShowAlways)  // a layer that the manager does not count

class BaseCanvas : public KroBehaviour {
 public:
  CLASS(BaseCanvas, KroBehaviour)

  bool isOpen = false;  // from when it takes taps to the next accepted close
  CanvasType canvasType = CanvasType::PopUpPanel;
  Event<void()> closeOnceCallback;  // runs at the next accepted close, once
  bool 开启或关闭时播放页面音效 = true;

  // All live windows take their drawing order from their places among their siblings.
  static Event<void()> CallOrderRefresh;

  Ref<Canvas> canvas() const;
  Ref<Object> root() const;       // the child that grows and shrinks
  Ref<AlphaGroup> group() const;  // on root

  // isManagerCommand: the canvas manager hides or shows again what it has counted already.
  virtual void Open(CanvasType type, bool isManagerCommand = false);
  void Close(bool isManagerCommand = false);
  // Shows anew what others may have changed; place, tab and choices stay. Whatever still shows hears it at the end of
  // each frame in which a window has closed, and when CanvasManager::RefreshSoon asks for it.
  virtual void Refresh() {}
  virtual void RefreshOrder();
  virtual void OpenAnim(Callback<void()> callback);
  virtual void CloseAnim(Callback<void()> callback);
  void OrderInTop();
  virtual std::string TemplatePath() const { return {}; }  // where a SingleCanvas is looked for

  void onWake() override;
  void onDestroy() override;

  // What a class with a single instance keeps of it; see SingleCanvas.
  class Single {
   public:
    struct Kind {
      const Class& window;
      const char* folder;
      bool endsWithScene;
      std::string path() const { return std::string(folder) + window.name(); }
    };
    Ref<BaseCanvas> instance() const { return answering_ ? nullptr : made_; }
    void Request(Kind kind, Callback<void(BaseCanvas&)> callback, const Picture* background = nullptr);
    Ref<BaseCanvas> LoadNow(Kind kind);
    static Owner UntilCleared();  // ends when all windows are closed at once

   private:
    struct Asker {
      Callback<void(BaseCanvas&)> callback;
      const Picture* background;
      bool ready() const;
    };
    Task<> LoadAndAnswer(Kind kind);
    void Make(Kind kind, const Object* pattern);

    Ref<BaseCanvas> made_;
    std::vector<Asker> waiting_;
    bool loading_ = false, answering_ = false;
  };

 protected:
  // Two quick taps on the way out must not close twice. False, with a warning, within a second of the last one,
  // unless it was opened since. Real time: windows can be closed while a fight stands still.
  virtual bool MayClose();
  // What Close does once it may. A window with more to do at its end overrides this.
  virtual void CloseNow(bool isManagerCommand);
  Countdown closeInterval{1, true};

  // For windows that ask: each Show calls Ask, and only the first Answer after it counts. That runs the callback and
  // closes, unless the callback has asked something new.
  void Ask() { asking_ = true; }
  void Answer(const Callback<void()>& callback);

 private:
  bool asking_ = false, wasOpened_ = false;
};

// How Present keeps an argument until the window has loaded: texts as strings, entities by handle, the rest as copies.
template <class T>
struct KeptArgument {
  T value;
  bool lost() const { return false; }
  const T& get() const { return value; }
};
template <class T>
  requires std::is_same_v<T, std::string_view> || std::is_same_v<T, const char*>
struct KeptArgument<T> : KeptArgument<std::string> {
  KeptArgument(std::string_view text) : KeptArgument<std::string>{std::string(text)} {}
};
template <class T>
  requires std::is_convertible_v<T*, const Entity*>
struct KeptArgument<T*> {
  KeptArgument(T* entity) : value(entity) {}
  KeptArgument(Ref<T> entity) : value(entity) {}
  Ref<T> value;
  bool lost() const { return value.id().slot && !value; }
  T* get() const { return value; }
};
template <class T>
struct KeptArgument<Ref<T>> : KeptArgument<T*> {
  using KeptArgument<T*>::KeptArgument;
};
template <class T>
  requires std::is_convertible_v<T*, const Entity*>
struct KeptArgument<T&> : KeptArgument<T*> {
  KeptArgument(T& entity) : KeptArgument<T*>(&entity) {}
  T& get() const { return *this->value; }
};
template <class T>
using KeptArgumentOf =
    KeptArgument<std::conditional_t<std::is_lvalue_reference_v<T> &&
                                        std::is_convertible_v<std::remove_reference_t<T>*, const Entity*>,
                                    T, std::decay_t<T>>>;

// For windows with one instance: class MailCanvas : public SingleCanvas<MailCanvas> { CLASS(MailCanvas, BaseCanvas) ... };
// A window says in its own class where it differs from the two constants below.
template <class X, class Base = BaseCanvas>
class SingleCanvas : public Base {
 public:
  static constexpr const char* folder = "UI/";
  static constexpr bool endsWithScene = false;
  std::string TemplatePath() const override { return kind().path(); }

  // None before the first request was answered, and after its end.
  static Ref<X> singleton() { return static_cast<X*>(single_.instance().get()); }
  // Loads it on the spot if need be.
  static Ref<X> Instance() { return static_cast<X*>(single_.LoadNow(kind()).get()); }

  // Answers at once when the window is there. Otherwise after its load, all requests in order, all with the same window.
  static void GetSingleton(Callback<void(X&)> callback) {
    single_.Request(kind(), {callback.owner(), [callback](BaseCanvas& window) { callback(static_cast<X&>(window)); }});
  }

  // Gets it, opens it and calls Show(arguments...). Nothing opens if an entity among them has ended meanwhile, or the
  // screen was cleared. Where X::Background(arguments...) names the large picture that Show will put in, it comes first.
  template <class... Arguments>
  static void Present(CanvasType type, Arguments&&... arguments) {
    const Picture* background = nullptr;
    if constexpr (requires { X::Background(arguments...); }) background = X::Background(arguments...);
    auto present = [type,
                    ... kept = KeptArgumentOf<Arguments>{std::forward<Arguments>(arguments)}](BaseCanvas& window) {
      if ((kept.lost() || ...)) return;
      window.Open(type);
      if constexpr (sizeof...(Arguments) > 0 || requires(X& x) { x.Show(); })
        static_cast<X&>(window).Show(kept.get()...);
    };
    single_.Request(kind(), {BaseCanvas::Single::UntilCleared(), std::move(present)}, background);
  }

 private:
  static BaseCanvas::Single::Kind kind() { return {X::staticClass(), X::folder, X::endsWithScene}; }
  static inline BaseCanvas::Single single_;
};

// A window that grows by an out-quart stands for the eye at this share of the time. From there it takes taps: a quick hand
// does not wait for the rest.
constexpr float standsAfter = 0.6f;

// The two animations that windows share.
struct UICanvasTool {
  static void OpenAnimJuicy_Scale(BaseCanvas& window, Callback<void()> callback, float from, float to, float seconds,
                                  Ease ease);
  static void CloseAnimJuicy_Scale(BaseCanvas& window, Callback<void()> callback, float from, float to, float seconds,
                                   Ease ease);
};
