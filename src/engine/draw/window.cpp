/*
 * Owns the one SDL window with its GL context and turns SDL's events into InputEvents. In the
 * input phase each waiting event goes through handle, which raises it on Window::input, passes it
 * to App or tells of a renewed context. All functions share one State, whose size and clipboard
 * stand in while there is no visible window. SDL measures in points from the top left, the engine
 * in pixels from the lower left, and the change is made here in both directions. Presenting,
 * setting the icon and renewing the context need a window that open has made.
 */
#include "engine/draw/window.h"

#include <SDL2/SDL.h>

#include "engine/base/log.h"
#include "engine/draw/target.h"
#include "engine/run/app.h"

namespace engine {
namespace {

using Kind = InputEvent::Kind;

struct State {
  SDL_Window* window = nullptr;
  IntVec2 size;                       // when nobody sees it
  std::string clipboard;              // then, too
  // The index is the number handed out; an entry holds SDL's id plus one.
  std::vector<SDL_FingerID> fingers;  // by their number; 0: free
};
State& state() {
  static State* all = new State;
  return *all;
}

bool visible() { return App::options().visible; }

IntVec2 fittedToDisplay(IntVec2 wanted) {
  constexpr int frame = 64;  // for the title bar, which cannot be measured before the window stands
  SDL_Rect room;
  // If SDL cannot tell the room, the wanted size stands.
  return SDL_GetDisplayUsableBounds(0, &room) == 0 ? Window::fitted(wanted, {room.w, room.h - frame}) : wanted;
}

Vec2 inPixels(float x, float y) {  // of the window's own measure
  float density = Window::density();
  // At a density of 2 on a screen 800 pixels high, the point (10, 100) becomes the pixel (20,
  // 600).
  return {x * density, static_cast<float>(Window::size().y) - y * density};
}

// Numbers start at 0 and are used again, so that the first finger down is 0.
int numberOf(SDL_FingerID finger, bool release) {
  auto& fingers = state().fingers;
  SDL_FingerID wanted = finger + 1;  // 0 is a finger's number too
  auto at = std::find(fingers.begin(), fingers.end(), wanted);
  // First its own place, then the lowest free one, then a new one at the end: if 0 lifts while 1
  // stays down, the next finger becomes 0 and the other keeps 1.
  if (at == fingers.end()) at = std::find(fingers.begin(), fingers.end(), SDL_FingerID{0});
  if (at == fingers.end()) at = fingers.insert(at, 0);
  *at = release ? 0 : wanted;
  // For a release too, whose place is free again by now: the event still needs the number the
  // finger had.
  return static_cast<int>(at - fingers.begin());
}

void raise(const InputEvent& event) { Window::input(event); }

void raiseKey(const SDL_KeyboardEvent& key) {
  std::string name = SDL_GetKeyName(key.keysym.sym);
  // The same name that the right mouse button raises, so listeners need to know only one.
  if (key.keysym.sym == SDLK_AC_BACK) name = "Back";
  raise({.kind = key.state == SDL_PRESSED ? Kind::KeyDown : Kind::KeyUp, .text = name, .repeated = key.repeat != 0});
}

void handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return App::quit();
    case SDL_APP_WILLENTERBACKGROUND:
      return App::pause();
    case SDL_APP_DIDENTERFOREGROUND:
      return App::resume();
    case SDL_RENDER_DEVICE_RESET:
      return Window::contextRenewed();
    case SDL_WINDOWEVENT:  // whoever takes the focus also hears of the button's release
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) raise({.kind = Kind::Cancel});
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      bool down = event.type == SDL_MOUSEBUTTONDOWN;
      const SDL_MouseButtonEvent& button = event.button;
      if (button.which == SDL_TOUCH_MOUSEID) return;  // the finger has told already
      if (button.button == SDL_BUTTON_RIGHT) return raise({.kind = down ? Kind::KeyDown : Kind::KeyUp, .text = "Back"});
      if (button.button != SDL_BUTTON_LEFT) return;
      // While captured, the mouse reports even outside the window, so a drag that leaves it still
      // gets its release.
      SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);
      return raise({.kind = down ? Kind::Press : Kind::Release,
                    .at = inPixels(static_cast<float>(button.x), static_cast<float>(button.y))});
    }
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      return raise(
          {.kind = Kind::Move, .at = inPixels(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      // A flipped wheel reports the opposite sign; turned back, up stays positive.
      float notches = event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f);
      return raise(
          {.kind = Kind::Wheel, .at = inPixels(static_cast<float>(x), static_cast<float>(y)), .wheel = notches});
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      // SDL gives a finger's place as shares of the window from its top: a y of 0.25 on 800 pixels
      // becomes 600.
      const SDL_TouchFingerEvent& finger = event.tfinger;
      const Vec2 size = toVec2(Window::size());
      return raise({.kind = event.type == SDL_FINGERDOWN ? Kind::Press
                            : event.type == SDL_FINGERUP ? Kind::Release
                                                         : Kind::Move,
                    .finger = numberOf(finger.fingerId, event.type == SDL_FINGERUP),
                    .at = {finger.x * size.x, (1 - finger.y) * size.y}});
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return raiseKey(event.key);
    case SDL_TEXTINPUT:
      return raise({.kind = Kind::Text, .text = event.text.text});
    case SDL_TEXTEDITING:
      return raise({.kind = Kind::Composition, .text = event.edit.text});
    case SDL_TEXTEDITING_EXT:  // the same, when it is long
      raise({.kind = Kind::Composition, .text = event.editExt.text});
      // This text belongs to whoever takes the event from the queue, so it is freed once the
      // listeners are done.
      return SDL_free(event.editExt.text);
    default:
      return;
  }
}

[[maybe_unused]] const int polled = App::atPhase(
    Phase::Input,
    [] {
      // Without a display SDL's queue is left alone, and input carries only what other code
      // raises.
      if (!visible()) return;
      SDL_Event event;
      while (SDL_PollEvent(&event)) handle(event);
    },
    -100);

[[maybe_unused]] const int started = App::service(
    [] {
      // Set before the window opens, since Window::size answers with it as long as there is none.
      state().size = App::options().window;
      if (visible() && Window::open()) Window::setHidden(false);
    },
    [] { Window::setHidden(true); }, -50);

}  // namespace

Event<void(const InputEvent&)> Window::input;
Event<void()> Window::contextRenewed;

// Gives false at the first step that fails. The window is kept only together with its context, so
// a later call may try again.
bool Window::open() {
  State& s = state();
  if (s.window) return true;
  // Tools and tests draw without a display; a desktop's own setting counts for the game alone.
  if (!visible()) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  // Hints go before SDL_InitSubSystem, because the video part reads some of them only while it
  // starts.
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else of eight syllables only the last ones would show
  SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // a sect may stand open all day
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    logError("no display: {0}", SDL_GetError());
    return false;
  }
  // Without a display the library would draw where nobody sees it; that must be asked for.
  if (visible() && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    logError("no display");
    return false;
  }
  // Read when the window and its context are made, so they must be set before: OpenGL ES 3.0, with
  // a stencil.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
  const AppOptions& options = App::options();
  // Unseen, the window only carries the context, and Window::size does not ask it.
  IntVec2 size = visible() ? fittedToDisplay(options.window) : IntVec2{16, 16};
  s.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!s.window || !SDL_GL_CreateContext(s.window)) {
    logError("no window to draw in: {0}", SDL_GetError());
    // Emptied along with it, or the next call would take the destroyed window for an open one.
    if (s.window) SDL_DestroyWindow(std::exchange(s.window, nullptr));
    return false;
  }
  if (visible()) {
    SDL_GL_SetSwapInterval(1);
    SDL_SetWindowMinimumSize(s.window, 270, 480);
    // SDL may begin with text input switched on; keys should bring text only between startText and
    // stopText.
    SDL_StopTextInput();
  }
  return true;
}

IntVec2 Window::fitted(IntVec2 wanted, IntVec2 room) {
  // Height first, then the width that is left: 1080 x 1920 in a room of 1000 x 960 becomes 540 x
  // 960. Multiplying before dividing keeps the shape in whole numbers.
  if (wanted.y > room.y) wanted = {wanted.x * room.y / wanted.y, room.y};
  if (wanted.x > room.x) wanted = {room.x, wanted.y * room.x / wanted.x};
  return wanted;
}

void Window::setIcon(const Bitmap& icon) {
  // The surface only borrows the pixels, and SDL_SetWindowIcon makes its own copy, so the bitmap
  // need not outlive this call.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(icon.pixels.data()), icon.size.x,
                                                            icon.size.y, 32, icon.size.x * 4, SDL_PIXELFORMAT_RGBA32);
  if (!surface) return logWarning("no icon: {0}", SDL_GetError());
  SDL_SetWindowIcon(state().window, surface);
  SDL_FreeSurface(surface);
}

void Window::renewContext() {
  // All that the old context held goes with it. Listeners hear of the new one only when it stands,
  // so they can make their things again in it.
  SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
  if (!SDL_GL_CreateContext(state().window)) return logError("no new context: {0}", SDL_GetError());
  contextRenewed();
}

void Window::present() { SDL_GL_SwapWindow(state().window); }

IntVec2 Window::size() {
  State& s = state();
  if (!visible() || !s.window) return s.size;
  IntVec2 pixels;
  // The drawable, not the window's size, which counts points and is smaller on a fine display.
  SDL_GL_GetDrawableSize(s.window, &pixels.x, &pixels.y);
  return pixels;
}

bool Window::seen() {
  SDL_Window* window = state().window;
  return visible() && window && !(SDL_GetWindowFlags(window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED));
}

void Window::setHidden(bool hidden) {
  if (SDL_Window* window = state().window; visible() && window)
    hidden ? SDL_HideWindow(window) : SDL_ShowWindow(window);
}

float Window::density() {
  State& s = state();
  if (!visible() || !s.window) return 1;
  int width = 0;
  SDL_GetWindowSize(s.window, &width, nullptr);
  // 800 pixels over 400 points give 2; a width of 0 gives 1 instead of a division by zero.
  return width > 0 ? static_cast<float>(size().x) / static_cast<float>(width) : 1;
}

void Window::resize(IntVec2 size) {
  State& s = state();
  s.size = size;
  if (!visible() || !s.window) return;
  float points = 1 / density();
  // SDL wants points: at a density of 2, 800 pixels are asked for as 400.
  SDL_SetWindowSize(s.window, toInt(static_cast<float>(size.x) * points), toInt(static_cast<float>(size.y) * points));
}

void Window::startText(const Area& field) {
  if (!visible() || !state().window) return;
  float points = 1 / density(), height = static_cast<float>(size().y);
  Vec2 area = field.size() * points;
  // Turned over, as SDL counts from the top: at a density of 2 on 800 pixels, a field whose upper
  // edge is at 600 begins at 100.
  SDL_Rect beside{toInt(field.min.x * points), toInt((height - field.max.y) * points), toInt(area.x), toInt(area.y)};
  SDL_SetTextInputRect(&beside);
  SDL_StartTextInput();
}

void Window::stopText() {
  if (visible() && state().window) SDL_StopTextInput();
}

std::string Window::clipboard() {
  if (!visible() || !state().window) return state().clipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  // SDL hands over memory that the caller must free, hence the copy before.
  SDL_free(text);
  return copy;
}

void Window::alert(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

bool Window::openAddress(const std::string& url) {
  // SDL_OpenURL would take other schemes too; they are turned down here, with or without a
  // display.
  if (!url.starts_with("https://") && !url.starts_with("http://")) return false;
  return visible() && SDL_OpenURL(url.c_str()) == 0;
}

void Window::setClipboard(std::string_view text) {
  state().clipboard = text;
  // From the stored string, because a string_view need not end with the zero that SDL looks for.
  if (visible() && state().window) SDL_SetClipboardText(state().clipboard.c_str());
}

}  // namespace engine
