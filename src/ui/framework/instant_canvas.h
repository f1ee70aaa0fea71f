// Windows that are there at once and gone at once, without a sound: InstantCanvas, or Instant<> around another base.
#pragma once

#include "ui/framework/base_canvas.h"

template <class Base>
class Instant : public Base {
 public:
  void OpenAnim(Callback<void()> callback) override {
    this->object().setActive(true);
    callback();
  }
  void CloseAnim(Callback<void()> callback) override {
    this->object().setActive(false);
    callback();
  }
};

using InstantCanvas = Instant<BaseCanvas>;
