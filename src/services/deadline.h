// Nobody waits for ever on a service outside the game. The facades put every call through here:
//
//   ScoreList list = co_await Within(service_->ListScores(...));
#pragma once

#include "core/game.h"
#include "engine/run/task.h"

inline constexpr double usualDeadline = 10;  // seconds

// Whoever asked has had his failure already.
template <class T>
Task<> Abandon(Task<T> call) {
  try {
    co_await call;
  } catch (const std::exception& failure) {
    logDebug("超时之后的回复：{0}", failure.what());
  }
}

// The call's outcome, or a failure with this text. The call itself is not stopped.
template <class T>
Task<T> Within(Task<T> call, double seconds = usualDeadline, const char* failure = "网络连接超时") {
  const double end = Time::unscaled() + seconds;
  if (!call.done()) co_await until([&] { return call.done() || Time::unscaled() >= end; }).orQuit();
  if (call.done()) co_return call.result();
  Abandon(call);
  throw std::runtime_error(failure);
}
