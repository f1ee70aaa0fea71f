// A service that is made when it is first used and ends with the game, so that the next game starts afresh.
//
//   static PerGame<Stores> stores;
//   stores->Save();
#pragma once

#include <memory>

#include "engine/run/app.h"

template <class T>
class PerGame {
 public:
  PerGame() {
    engine::App::service({}, [this] { made_.reset(); }, 100);  // before the engine's own services close
  }
  T& operator*() {
    if (!made_) made_ = std::make_unique<T>();
    return *made_;
  }
  T* operator->() { return &**this; }
  T* get() const { return made_.get(); }  // none before its first use

 private:
  std::unique_ptr<T> made_;
};
