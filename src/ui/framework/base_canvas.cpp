#include "ui/framework/base_canvas.h"

#include "audio/sound_manager.h"
#include "engine/assets/resources.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/modifiers.h"
#include "ui/framework/canvas_manager.h"

REFLECT(BaseCanvas) {
  AUTHORED(开启或关闭时播放页面音效);
  METHODS(Close);
}

Event<void()> BaseCanvas::CallOrderRefresh;

Canvas* BaseCanvas::canvas() const { return get<Canvas>(); }
Object* BaseCanvas::root() const { return object().find("root"); }
AlphaGroup* BaseCanvas::group() const {
  Object* root = this->root();
  return root ? root->get<AlphaGroup>() : nullptr;
}

void BaseCanvas::onWake() { CallOrderRefresh.add(this, &BaseCanvas::RefreshOrder); }
void BaseCanvas::onDestroy() { CallOrderRefresh.remove(this, &BaseCanvas::RefreshOrder); }

void BaseCanvas::Request(Single& single, const Class& window, const std::string& folder,
                         std::function<void(BaseCanvas&)> callback) {
  if (single.instance) return callback(*single.instance);
  single.waiting.push_back(std::move(callback));
  if (std::exchange(single.loading, true)) return;

  std::string path = folder + window.name();
  logDebug("异步加载资源：{0}", path);
  [](Single& single, const Class& window, std::string path) -> Task<> {
    Object* pattern = co_await Resources::loadTemplateAsync(path);
    Object* made = pattern ? pattern->clone(&CanvasManager::singleton->object()) : nullptr;
    BaseCanvas* loaded = nullptr;
    for (Component* component : made ? made->components() : LiveList<Component>({}))
      if (component->classInfo().is(window)) loaded = static_cast<BaseCanvas*>(component);
    if (!loaded) {
      logError("there is no window at {0}", path);
      if (made) made->destroy();
    }
    // Requests made by a callback wait their turn; only then is the window known as the one.
    for (size_t i = 0; loaded && i < single.waiting.size(); ++i) {
      try {
        std::function<void(BaseCanvas&)>(single.waiting[i])(*loaded);
      } catch (...) {
        logException(path);
      }
    }
    single.waiting.clear();
    single.loading = false;
    single.instance = loaded;
  }(single, window, path);
}

void BaseCanvas::Open(CanvasType type, bool isManagerCommand) {
  canvasType = type;
  CanvasManager::singleton->Open(*this, type, isManagerCommand);
  OrderInTop();
  CallOrderRefresh();
  OpenAnim([self = Ref(this)] {
    if (self) self->isOpen = true;
  });
}

bool BaseCanvas::MayClose() {
  if (closingFrame_ == Time::frame()) return true;
  if (closeInterval.IfCountdownOverThenFlush()) {
    closingFrame_ = Time::frame();
    return true;
  }
  logWarning("{0} 关闭页面太快，或者已经点击关闭页面", object().name);
  return false;
}

void BaseCanvas::Close(bool isManagerCommand) {
  if (!MayClose()) return;
  closingFrame_ = -1;
  closeOnceCallback.take()();
  isOpen = false;
  CanvasManager::singleton->Close(*this, isManagerCommand);
  CallOrderRefresh();
  CloseAnim(nullptr);
}

void BaseCanvas::OrderInTop() { object().setSiblingIndex(SIZE_MAX); }

void BaseCanvas::RefreshOrder() {
  if (Canvas* own = canvas()) own->order = static_cast<int>(object().siblingIndex());
}

void BaseCanvas::OpenAnim(std::function<void()> callback) {
  bool full = canvasType == CanvasType::FullPanel;
  if (full && CanvasManager::singleton->fullPanels.empty()) return object().setActive(true);
  UICanvasTool::OpenAnimJuicy_Scale(*this, std::move(callback), full ? 1.5f : 0, 1, 0.26f, Ease::OutQuart);
  if (开启或关闭时播放页面音效 && CanvasManager::uiHasSound) {
    SoundManager::PlaySound(canvasType == CanvasType::PopUpPanel ? SoundName::default_ui_小屏打开
                                                                 : SoundName::default_ui_全屏打开);
  }
}

void BaseCanvas::CloseAnim(std::function<void()> callback) {
  bool full = canvasType == CanvasType::FullPanel;
  if (full && !CanvasManager::singleton->fullPanels.empty()) return object().setActive(false);
  UICanvasTool::CloseAnimJuicy_Scale(*this, std::move(callback), 1, full ? 1.5f : 0, 0.2f, Ease::InQuart);
  if (开启或关闭时播放页面音效 && CanvasManager::uiHasSound) {
    SoundManager::PlaySound(canvasType == CanvasType::PopUpPanel ? SoundName::default_ui_小屏关闭
                                                                 : SoundName::default_ui_全屏关闭);
  }
}

void UICanvasTool::OpenAnimJuicy_Scale(BaseCanvas& window, std::function<void()> callback, float from, float to,
                                       float seconds, Ease ease) {
  window.object().setActive(true);
  if (AlphaGroup* group = window.group()) group->input = false;
  Object* root = window.root();
  if (!root) return callback ? callback() : void();
  killTweens(root);
  root->setLocalScale({from, from, from});
  tween(root).scaleTo(to, seconds).ease(ease).unscaled().onComplete([&window, callback = std::move(callback)] {
    if (AlphaGroup* group = window.group()) group->input = true;
    else logWarning("{0} No Group", window.object().name);
    if (callback) callback();
  });
}

void UICanvasTool::CloseAnimJuicy_Scale(BaseCanvas& window, std::function<void()> callback, float from, float to,
                                        float seconds, Ease ease) {
  window.object().setLocalScale({from, from, from});
  if (AlphaGroup* group = window.group()) group->input = false;
  auto hide = [&window, callback = std::move(callback)] {
    window.object().setActive(false);
    if (callback) callback();
  };
  Object* root = window.root();
  if (!root) return hide();
  killTweens(root);
  tween(root).scaleTo(to, seconds).ease(ease).unscaled().onComplete(hide);
}
