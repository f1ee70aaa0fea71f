// The log: every line goes to standard output and to whoever listens. Never write tokens, keys or signatures.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/text.h"

namespace engine {

enum class LogKind { Debug, Warning, Error, Exception };

struct LogLine {
  LogKind kind;
  std::string text;
  std::string stack;
};

// May be called from any thread; listeners are called on the calling one.
void writeLog(LogKind kind, std::string_view text, std::string_view stack = {});

template <class... Args>
void logDebug(std::string_view pattern, const Args&... args) {
  writeLog(LogKind::Debug, format(pattern, args...));
}
template <class... Args>
void logWarning(std::string_view pattern, const Args&... args) {
  writeLog(LogKind::Warning, format(pattern, args...));
}
template <class... Args>
void logError(std::string_view pattern, const Args&... args) {
  writeLog(LogKind::Error, format(pattern, args...));
}
// Call it inside a catch block: logs the exception in flight.
void logException(std::string_view where);
// For the borders at which a failure ends: it is logged, and the caller goes on.
template <class Call>
void guarded(std::string_view where, Call&& call) {
  try {
    call();
  } catch (...) {
    logException(where);
  }
}

void hushLog(bool hush);  // standard output then tells only what went wrong

using LogListener = std::function<void(const LogLine&)>;
int addLogListener(LogListener listener);
void removeLogListener(int id);

}  // namespace engine
