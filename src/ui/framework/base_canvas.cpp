#include "ui/framework/base_canvas.h"

#include "engine/assets/resources.h"
#include "engine/draw/card.h"
#include "engine/draw/picture.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/modifiers.h"
#include "engine/world/scenes.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/page_sound.h"

REFLECT(BaseCanvas) {
  AUTHORED(开启或关闭时播放页面音效);
  METHODS(Close);
}

Event<void()> BaseCanvas::CallOrderRefresh;

Ref<Canvas> BaseCanvas::canvas() const { return get<Canvas>(); }
Ref<Object> BaseCanvas::root() const { return object().find("root"); }
Ref<AlphaGroup> BaseCanvas::group() const {
  Object* root = this->root().get();
  return root ? root->get<AlphaGroup>() : nullptr;
}

void BaseCanvas::onWake() { CallOrderRefresh.add(this, &BaseCanvas::RefreshOrder); }

// One that ends while it is open must not count any more: others wait for a clear screen.
void BaseCanvas::onDestroy() {
  CallOrderRefresh.remove(this, &BaseCanvas::RefreshOrder);
  const auto manager = CanvasManager::singleton();
  if (!manager) return;
  const auto ended = [this](const Ref<BaseCanvas>& window) { return !window || window == this; };
  std::erase_if(manager->popupPanels, ended);
  std::erase_if(manager->fullPanels, ended);
}

// While a window is closed, its pictures may have to leave the card. They come back as they came the first time.
static bool HasItsPictures(const BaseCanvas& window, BaseCanvas::Single::Kind kind) {
  return window.object().active() || !Card::watched() || Resources::readyToShow(*Resources::loadTemplate(kind.path()));
}

bool BaseCanvas::Single::Asker::ready() const { return !background || background->prepare(); }

void BaseCanvas::Single::Request(Kind kind, Callback<void(BaseCanvas&)> callback, const Picture* background) {
  const Asker asker{std::move(callback), background};
  const bool ready = asker.ready();  // asked first: it comes while the window loads
  if (ready && made_ && waiting_.empty() && HasItsPictures(*made_, kind)) return asker.callback(*made_);
  waiting_.push_back(asker);
  if (!loading_) LoadAndAnswer(kind);
}

Ref<BaseCanvas> BaseCanvas::Single::LoadNow(Kind kind) {
  if (!made_) Make(kind, Resources::loadTemplate(kind.path()));
  return made_;
}

Owner BaseCanvas::Single::UntilCleared() { return CanvasManager::UntilCleared(); }

Task<> BaseCanvas::Single::LoadAndAnswer(Kind kind) {
  // However this ends, the next request starts afresh.
  struct Loading {
    Single& single;
    ~Loading() {
      single.waiting_.clear();
      single.loading_ = single.answering_ = false;
    }
  } loading{*this};
  loading_ = true;

  logDebug("异步加载资源：{0}", kind.path());
  const Object* pattern = nullptr;
  {
    const EventSystem::Coming coming;
    pattern = co_await Resources::loadTemplateAsync(kind.path());
    while (!std::ranges::all_of(waiting_, &Asker::ready)) co_await nextFrame();
  }
  // A new window shows as its template has it, so none is made for nobody.
  if (std::ranges::none_of(waiting_, [](const auto& asker) { return asker.callback.owner().lives(); })) co_return;
  if (!made_) {
    answering_ = true;
    Make(kind, pattern);
  }
  // Requests made by a callback wait their turn; only then is the window known as the one.
  for (size_t i = 0; made_ && i < waiting_.size(); ++i)
    guarded(kind.window.name(), [&] { waiting_[i].callback(*made_); });
  // Nobody wants it any more. It would show as its template has it.
  if (made_ && !made_->wasOpened_) made_->object().setActive(false);
}

void BaseCanvas::Single::Make(Kind kind, const Object* pattern) {
  if (!pattern) return logError("there is no window at {0}", kind.path());
  Object* made = pattern->clone(&CanvasManager::singleton()->object());
  for (Component* component : made->components())
    if (component->classInfo().is(kind.window)) made_ = static_cast<BaseCanvas*>(component);
  if (!made_) {
    made->destroy();
    return logError("there is no window at {0}", kind.path());
  }
  if (kind.endsWithScene) Scenes::unloaded.add(made, [made](const std::string&) { made->destroy(); });
}

void BaseCanvas::Open(CanvasType type, bool isManagerCommand) {
  EventSystem::ignoreSecondTap();
  wasOpened_ = true;
  canvasType = type;
  closeInterval.CountDownOverRightNow();
  CanvasManager::singleton()->Open(*this, type, isManagerCommand);
  if (!isManagerCommand) OrderInTop();  // a page that shows again stays below the popups that were opened over it
  CallOrderRefresh();
  OpenAnim({this, [this] { isOpen = true; }});
}

bool BaseCanvas::MayClose() {
  if (closeInterval.IfCountdownOverThenFlush()) return true;
  logWarning("{0} 关闭页面太快，或者已经点击关闭页面", object().name);
  return false;
}

void BaseCanvas::Close(bool isManagerCommand) {
  if (MayClose()) CloseNow(isManagerCommand);
}

void BaseCanvas::CloseNow(bool isManagerCommand) {
  closeOnceCallback.take()();
  isOpen = false;
  CanvasManager::singleton()->Close(*this, isManagerCommand);
  CallOrderRefresh();
  CloseAnim(nullptr);
}

void BaseCanvas::Answer(const Callback<void()>& callback) {
  if (!std::exchange(asking_, false)) return;
  try {
    callback();
  } catch (...) {
    asking_ = true;  // it stays open, so it must still listen
    throw;
  }
  if (!asking_) Close();
}

void BaseCanvas::OrderInTop() { object().setSiblingIndex(SIZE_MAX); }

void BaseCanvas::RefreshOrder() {
  if (Canvas* own = canvas().get()) own->order = static_cast<int>(object().siblingIndex());
}

void BaseCanvas::OpenAnim(Callback<void()> callback) {
  bool full = canvasType == CanvasType::FullPanel;
  if (full && CanvasManager::singleton()->fullPanels.empty()) return object().setActive(true);
  UICanvasTool::OpenAnimJuicy_Scale(*this, std::move(callback), full ? 1.5f : 0, 1, 0.26f, Ease::OutQuart);
  if (开启或关闭时播放页面音效 && CanvasManager::uiHasSound)
    SoundOpening(canvasType == CanvasType::PopUpPanel ? SoundName::default_ui_小屏打开
                                                      : SoundName::default_ui_全屏打开);
}

void BaseCanvas::CloseAnim(Callback<void()> callback) {
  bool full = canvasType == CanvasType::FullPanel;
  if (full && !CanvasManager::singleton()->fullPanels.empty()) {
    if (Object* opening = root()) {  // the end of that animation would count the page as open
      killTweens(opening);
      opening->setLocalScale({1, 1, 1});
    }
    if (group()) group()->input = true;
    return object().setActive(false);
  }
  UICanvasTool::CloseAnimJuicy_Scale(*this, std::move(callback), 1, full ? 1.5f : 0, 0.2f, Ease::InQuart);
  if (开启或关闭时播放页面音效 && CanvasManager::uiHasSound)
    SoundClosing(canvasType == CanvasType::PopUpPanel ? SoundName::default_ui_小屏关闭
                                                      : SoundName::default_ui_全屏关闭);
}

// Behind a window the game darkens and brightens; in one frame it would be a flash.
static AlphaGroup* ShadeOf(BaseCanvas& window) {
  const Object* shade = window.object().find("遮罩");
  AlphaGroup* veil = shade ? shade->get<AlphaGroup>().get() : nullptr;
  if (veil) killTweens(veil);
  return veil;
}

static void FadeShade(BaseCanvas& window, float to, float seconds) {
  const Ease ease = to > 0 ? Ease::OutQuad : Ease::InQuad;  // dark early, bright late: no flash between two windows
  if (AlphaGroup* shade = ShadeOf(window)) tween(shade).fadeTo(to, seconds).ease(ease).unscaled();
}

void UICanvasTool::OpenAnimJuicy_Scale(BaseCanvas& window, Callback<void()> callback, float from, float to,
                                       float seconds, Ease ease) {
  AlphaGroup* group = window.group().get();
  const bool closing = window.object().active() && group && !group->input;
  window.object().setActive(true);
  if (group) group->input = false;
  Object* root = window.root().get();
  if (!root) return callback();
  killTweens(root);
  if (AlphaGroup* shade = ShadeOf(window); shade && !closing) shade->alpha = 0;
  FadeShade(window, 1, seconds);
  root->setLocalScale({from, from, from});
  const auto listen = [&window, callback = std::move(callback)] {
    if (AlphaGroup* group = window.group().get())
      group->input = true;
    else
      logWarning("{0} No Group", window.object().name);
    callback();
  };
  tween(root).scaleTo(to, seconds).ease(ease).unscaled();
  delayedCall(root, ease == Ease::OutQuart ? seconds * standsAfter : seconds, listen).unscaled();
}

void UICanvasTool::CloseAnimJuicy_Scale(BaseCanvas& window, Callback<void()> callback, float from, float to,
                                        float seconds, Ease ease) {
  window.object().setLocalScale({from, from, from});
  if (AlphaGroup* group = window.group().get()) group->input = false;
  auto hide = [&window, callback = std::move(callback)] {
    window.object().setActive(false);
    if (AlphaGroup* shade = ShadeOf(window)) shade->alpha = 1;  // it may come back without an animation
    callback();
  };
  Object* root = window.root().get();
  if (!root) return hide();
  killTweens(root);
  FadeShade(window, 0, seconds);
  tween(root).scaleTo(to, seconds).ease(ease).unscaled().onComplete({&window, hide});
}
