// Asks after a window that may not even be loaded: IsOpen<MailCanvas>().
#pragma once

template <class Window>
bool IsOpen() {
  return Window::singleton() && Window::singleton()->isOpen;
}
