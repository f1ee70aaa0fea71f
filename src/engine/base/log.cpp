#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>

#include "engine/base/stack.h"

namespace engine {
namespace {

struct Listeners {
  std::mutex lock;
  std::vector<std::pair<int, std::shared_ptr<const LogListener>>> list;
  int lastId = 0;
};
Listeners& listeners() {
  static auto* all = new Listeners;  // threads may log until the very end
  return *all;
}

std::atomic<bool> hushed = false;

// Colours are for a console on the screen; a terminal would show the tags.
void appendWithoutColours(std::string& to, std::string_view text) {
  while (!text.empty()) {
    const bool tag = text.starts_with("<color=") || text.starts_with("</color>");
    if (const size_t end = tag ? text.find('>') : text.npos; end != text.npos) {
      text.remove_prefix(end + 1);
    } else {
      to += text.front();
      text.remove_prefix(1);
    }
  }
}

}  // namespace

void writeLog(LogKind kind, std::string_view text, std::string_view stack) {
  constexpr std::string_view titles[] = {"", "warning: ", "error: ", "exception: "};
  std::string line(titles[static_cast<size_t>(kind)]);
  appendWithoutColours(line, text);
  line += '\n';
  if (!stack.empty()) line.append(stack).append(stack.back() == '\n' ? "" : "\n");
  // In one piece, so that lines of several threads do not mix; at once, so that a crash loses none.
  if (kind != LogKind::Debug || !hushed) {
    std::fwrite(line.data(), 1, line.size(), stdout);
    std::fflush(stdout);
  }

  // A listener may log itself or leave.
  std::vector<std::shared_ptr<const LogListener>> calls;
  {
    std::lock_guard guard(listeners().lock);
    for (auto& [id, listener] : listeners().list) calls.push_back(listener);
  }
  if (calls.empty()) return;
  const LogLine entry{kind, std::string(text), std::string(stack)};
  for (auto& call : calls) (*call)(entry);
}

void hushLog(bool hush) { hushed = hush; }

void logException(std::string_view where) {
  std::string text(where);
  const std::exception_ptr exception = std::current_exception();
  try {
    if (exception) throw;
  } catch (const std::exception& known) {
    text.append(": ").append(known.what());
  } catch (...) {
    text += ": unknown exception";
  }
  writeLog(LogKind::Exception, text, stackOf(exception));
}

int addLogListener(LogListener listener) {
  auto& all = listeners();
  std::lock_guard guard(all.lock);
  all.list.emplace_back(++all.lastId, std::make_shared<const LogListener>(std::move(listener)));
  return all.lastId;
}

void removeLogListener(int id) {
  auto& all = listeners();
  std::lock_guard guard(all.lock);
  std::erase_if(all.list, [&](auto& entry) { return entry.first == id; });
}

}  // namespace engine
