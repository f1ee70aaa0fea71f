// The base of pages that are there at once and gone at once, without a sound.
#pragma once

#include "ui/framework/base_canvas.h"

class InstantCanvas : public BaseCanvas {
 public:
  void OpenAnim(Callback<void()> callback) override {
    object().setActive(true);
    callback();
  }
  void CloseAnim(Callback<void()> callback) override {
    object().setActive(false);
    callback();
  }
};
