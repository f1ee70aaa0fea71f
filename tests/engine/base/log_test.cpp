#include "engine/base/log.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace engine;

namespace {

TEST(Log, ReachesListenersThatLogAndLeaveThemselves) {
  std::vector<std::string> lines;
  int id = 0;
  id = addLogListener([&](const LogLine& line) {
    lines.push_back(line.text);
    removeLogListener(id);
    logDebug("again");
  });
  logWarning("<color=#FF0000>{0}</color>", 1);
  EXPECT_EQ(lines, std::vector<std::string>{"<color=#FF0000>1</color>"});
}

TEST(Log, NamesTheExceptionInFlight) {
  LogLine last;
  int id = addLogListener([&](const LogLine& line) { last = line; });
  try {
    throw std::runtime_error("no such {0}");
  } catch (...) {
    logException("Mailbox.start");
  }
  removeLogListener(id);
  EXPECT_EQ(last.kind, LogKind::Exception);
  EXPECT_EQ(last.text, "Mailbox.start: no such {0}");
}

}  // namespace
