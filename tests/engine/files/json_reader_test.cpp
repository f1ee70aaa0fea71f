/*
 * Drives the JSON reader by hand: the caller walks members and elements through callbacks, takes
 * each value as the kind it expects or skips it, and calls end to make sure that nothing follows.
 * One test reads a mixed text this way, the other compares the exact messages for broken ones.
 */
#include "engine/files/json_reader.h"

using namespace engine;

namespace {

TEST(JsonReader, ReadsWhatIsAskedForAndSkipsTheRest) {
  JsonReader json(
      R"({"old":[{"a":[1,null]},"]"], "name":"灵\u6728\ud83d\ude00\n", "sizes":[-1.5e1,2], "on":true, "none":{}})");
  std::string name;
  std::vector<double> sizes;
  bool on = false;
  // The callback has to use up the value of each key, hence the skip for the unknown ones. The "]"
  // inside old is a text and must not close the list.
  json.members([&](std::string_view key) {
    if (key == "name")
      name = json.text();
    else if (key == "sizes")
      json.elements([&] { sizes.push_back(json.number()); });
    else if (key == "on")
      on = json.boolean();
    else
      json.skip();
  });
  json.end();
  EXPECT_EQ(name, "灵木😀\n");
  EXPECT_EQ(sizes, (std::vector<double>{-15, 2}));
  EXPECT_TRUE(on);
}

TEST(JsonReader, SaysWhereATextIsBroken) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "line 1: it ends too early"},
      {"{\"a\":1\n\"b\":2}", "line 2: , is missing"},
      {"[1,]", "line 1: this is no number"},
      {"[1] 2", "line 1: something follows after the end"},
      {"\"a", "line 1: a text does not end"},
      {"\"\\u12g4\"", "line 1: four hexadecimal digits are missing"},
      {"[1.]", "line 1: this is no number"},
      {"truth", "line 1: no such value"},
      {"[[[[[1]]]]]", "line 1: too many brackets in each other"},
  };
  for (auto [text, message] : cases) {
    try {
      // The depth is limited to 4, so the case with five brackets fails. skip must find the same
      // faults as real reading.
      JsonReader json(text, 4);
      json.skip();
      json.end();
      ADD_FAILURE() << "read without complaint: " << text;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), message) << text;
    }
  }
}

}  // namespace
