// The program itself, as a shell starts it.
#include <cstdlib>

#include "engine/testing/temp_folder.h"

namespace {

// In it, `game N` plays for N seconds, without a display.
int inShell(const std::string& command) {
  const engine::TempFolder folder;
  setenv("FOLDER", folder.folder.c_str(), 1);
  constexpr const char* game = "game() { exec bin/shanmen --data $FOLDER --picture $FOLDER/end.png --seconds $1; }\n";
  return std::system(("bash -o pipefail -c '" + (game + command) + "'").c_str());
}

TEST(Program, EndsWellAlsoWhenNobodyReadsWhatItSays) { EXPECT_EQ(inShell("game 0.5 | true"), 0); }

TEST(Program, OutlivesItsTerminalWhenAskedTo) {
  EXPECT_EQ(inShell(R"(trap "" HUP
                       game 100 >/dev/null &
                       while [ ! -e $FOLDER/contents ] && kill -0 $!; do sleep 0.1; done
                       kill -HUP $!; sleep 1; kill $! && wait $!)"),
            0);
}

}  // namespace
