/*
 * Checks that Read names the mistake in a command line, and returns an empty text when there is
 * none.
 */
#include "boot/command_line.h"

#include "core/developer.h"

namespace {

TEST(CommandLine, NamesWhatIsWrong) {
  const std::pair<std::vector<const char*>, const char*> cases[] = {
      {{"--fast"}, "unknown option --fast"},
      {{"--seconds", "abc"}, "--seconds takes a number above 0"},
      {{"--seconds", "-1"}, "--seconds takes a number above 0"},
      {{"--window", "12"}, "--window takes a size like 540x1170"},
      {{"--window", "0x5"}, "--window takes a size like 540x1170"},
      {{"--scene"}, developerBuild ? "--scene takes a name" : "unknown option --scene"},
      {{"--data", "--scene", "Main"}, "--data takes a folder"},
  };
  // Each case gets a fresh CommandLine, so nothing carries over from the one before.
  for (const auto& [arguments, wrong] : cases) EXPECT_EQ(CommandLine().Read(arguments), wrong);
}

TEST(CommandLine, APictureEndsTheGameByItself) {
  CommandLine asked;
  EXPECT_EQ(asked.Read(std::vector{"--picture", "a.png", "--window", "300x600"}), "");
  // No --seconds was given, so the 3 comes from asking for a picture.
  EXPECT_EQ(asked.seconds, 3);
  EXPECT_EQ(asked.window, (engine::IntVec2{300, 600}));
}

}  // namespace
