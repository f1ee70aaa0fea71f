// One flag or number that several systems influence, each through a handle of its own.
//
//   MultiBool canMove{MultiBool::AND};
//   std::shared_ptr<RefBool> stun = canMove.GetNewHandler();
//   stun->SetValue(false);                       // canMove announces its change
//   canMove.onValueChange.add(this, &Body::OnCanMove);
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "core/game.h"

// An observable value. It tells its listeners of every setting, also of the same value again.
template <class T>
class RefValue {
 public:
  RefValue() = default;
  explicit RefValue(T value) : value_(value) {}

  T value() const { return value_; }
  void SetValue(T value) {
    value_ = value;
    onValueChange(value);
  }
  Event<void(T)> onValueChange;

 private:
  T value_{};
};
using RefBool = RefValue<bool>;
using RefFloat = RefValue<float>;

// Computed anew whenever a handle is set, never before: until then it reads false or 0. Handles may outlive it.
template <class T>
class MultiValue : public Entity {
 public:
  using Handler = std::shared_ptr<RefValue<T>>;

  ~MultiValue() { retire(); }

  T value() const { return value_; }
  operator T() const { return value_; }
  void SetValue(T value) { value_ = value; }  // without a notice, until it is computed again
  Event<void(T)> onValueChange;               // with the new value, on a change only

  Handler GetNewHandler() {
    auto handler = std::make_shared<RefValue<T>>();
    handler->onValueChange.add(this, &MultiValue::OnHandler);
    handlerList.push_back(handler);
    return handler;
  }
  bool Contains(const Handler& handler) const {
    return std::find(handlerList.begin(), handlerList.end(), handler) != handlerList.end();
  }
  void SetAll(T value) {
    for (size_t i = 0; i < handlerList.size(); ++i) Handler(handlerList[i])->SetValue(value);
  }
  void ReCalculate() {
    T now = Combine();
    if (now == value_) return;
    value_ = now;
    onValueChange(now);
  }

 protected:
  virtual T Combine() const = 0;
  bool Erase(const Handler& handler) { return std::erase(handlerList, handler) > 0; }

  std::vector<Handler> handlerList;

 private:
  void OnHandler(T) { ReCalculate(); }

  T value_{};
};

class MultiBool : public MultiValue<bool> {
 public:
  enum LogicMode { AND, OR };  // all true, any true
  explicit MultiBool(LogicMode mode = OR) : logicMode(mode) {}
  LogicMode logicMode;

  // The value keeps what the handle said until the next change: set it to false first.
  void RemoveHandler(const Handler& handler) { Erase(handler); }

 private:
  bool Combine() const override {
    auto isTrue = [](const Handler& handler) { return handler->value(); };
    return logicMode == AND ? std::all_of(handlerList.begin(), handlerList.end(), isTrue)
                            : std::any_of(handlerList.begin(), handlerList.end(), isTrue);
  }
};

class MultiFloat : public MultiValue<float> {
 public:
  enum LogicMode { AND, MUL };  // the sum, the product
  explicit MultiFloat(LogicMode mode = AND) : logicMode(mode) {}
  LogicMode logicMode;

  void RemoveHandler(const Handler& handler) {
    if (Erase(handler)) ReCalculate();
  }

 private:
  float Combine() const override {
    float result = logicMode == AND ? 0 : 1;
    for (const Handler& handler : handlerList) {
      if (logicMode == AND)
        result += handler->value();
      else
        result *= handler->value();
    }
    return result;
  }
};
