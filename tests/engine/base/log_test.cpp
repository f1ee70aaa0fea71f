/*
 * Checks what listeners and the terminal receive for each logged line, and what is recorded about
 * an exception. Listeners write into locals of their test by reference, so each is removed by its
 * id before those locals are gone.
 */
#include "engine/base/log.h"

#include "engine/base/date.h"

using namespace engine;

namespace {

TEST(Log, ReachesListenersThatLogAndLeaveThemselves) {
  std::vector<std::string> lines;
  int id = 0;
  id = addLogListener([&](const LogLine& line) {
    lines.push_back(line.text);
    // The listener leaves before it logs again; the inner line then finds nobody to call, which
    // also keeps it from calling itself without end.
    removeLogListener(id);
    logDebug("again");
  });
  logWarning("<color=#FF0000>{0}</color>", 1);
  EXPECT_EQ(lines, std::vector<std::string>{"<color=#FF0000>1</color>"});
}

TEST(Log, NamesTheExceptionInFlightAndWhereItWasThrown) {
  LogLine last;
  int id = addLogListener([&](const LogLine& line) { last = line; });
  try {
    Date::of(2025, 2, 29);
  } catch (...) {
    // Others may come and go before it is logged.
    try {
      // This exception is handled and over before logException runs, so the outer one is current
      // again. Its text and stack must not have been replaced by the inner throw.
      throw 1;
    } catch (int) {
    }
    logException("Mailbox.start");
  }
  removeLogListener(id);
  EXPECT_EQ(last.kind, LogKind::Exception);
  EXPECT_EQ(last.text, "Mailbox.start: no such date: 2025-2-29 0:0:0");
#ifdef __GLIBC__
  EXPECT_NE(last.stack.find("engine::Date::of("), std::string::npos) << last.stack;
#endif
}

TEST(Log, ColoursReachListenersButNotTheTerminal) {
  hushLog(false);
  std::string heard;
  const int listener = addLogListener([&](const LogLine& line) { heard = line.text; });
  testing::internal::CaptureStdout();
  // The lone < is no tag and has to stay in the printed text.
  logDebug("<color=cyan>net</color>: 1 < 2");
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "net: 1 < 2\n");
  EXPECT_EQ(heard, "<color=cyan>net</color>: 1 < 2");

  testing::internal::CaptureStdout();
  hushLog(true);
  logWarning("the disk is full");
  logDebug("signed in");
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "warning: the disk is full\n");
  EXPECT_EQ(heard, "signed in") << "a console on the screen has all";
  removeLogListener(listener);
}

}  // namespace
