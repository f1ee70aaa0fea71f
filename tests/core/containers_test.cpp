/*
 * Drives the keyed and the indexed container through key order, change notices, growth, removal
 * during a walk and their JSON form. A handler on OnValueChanged counts the notices, and comparing
 * that count after a group of calls shows silent changes too. Writing through a returned reference
 * is silent in both containers. Where a missing key is read, a Driver is there to expect the
 * logged error.
 */
#include "core/collections/b_dictionary.h"
#include "core/collections/b_list.h"
#include "core/vector_tool.h"
#include "engine/files/json.h"
#include "engine/testing/driver.h"

namespace {

TEST(BDictionary, KeepsTheOrderOfItsKeysAndTellsOfChanges) {
  BDictionary<std::string, int> counts;
  int notices = 0;
  counts.OnValueChanged.add(unowned, [&] { ++notices; });
  counts.Set("a", 1);
  counts.Set("b", 2);
  counts.Set("a", 3);
  EXPECT_EQ(notices, 3);
  counts.Remove("x");
  counts.Remove("a");
  counts.Set("a", 4);
  // Removing the absent "x" is silent, so only the removal of "a" and its new Set add to the
  // three.
  EXPECT_EQ(notices, 5);
  // Overwriting "a" kept one entry, but removing it and setting it again puts it behind "b".
  EXPECT_EQ(counts.KeyList(), (std::vector<std::string>{"b", "a"}));
  counts.Get("c", [] { return 7; }) += 1;
  EXPECT_EQ(counts["c"], 8);
  // Get stores the 7 and tells of it once. The += 1 goes through the returned reference and tells
  // nobody.
  EXPECT_EQ(notices, 6);
  counts.Clear();
  EXPECT_EQ(notices, 6);
}

TEST(BDictionary, NamesAMissingKeyInTheLog) {
  Driver game;
  BDictionary<IntVector2, float> posts;
  game.expectError("3,-2 不存在");
  // Reading a missing key logs its text form and gives zero, but adds no entry.
  EXPECT_EQ((posts[IntVector2{3, -2}]), 0);
  EXPECT_EQ(posts.Count(), 0);
  BDictionary<std::string, bool> flags;
  game.expectError("首次 不存在");
  EXPECT_FALSE(flags["首次"]);
}

TEST(BDictionary, CanChangeWhileItIsWalked) {
  BDictionary<int, bool> seen;
  for (int key : {1, 2, 3}) seen.Set(key, true);
  std::vector<int> visited;
  for (auto [key, value] : seen) {
    visited.push_back(key);
    // The cast makes a temporary, so the argument can't refer to the entry being erased. Removing
    // 1 moves 2 into its place, and the walk steps on to 3.
    seen.Remove(int(key));
  }
  EXPECT_EQ(visited, (std::vector{1, 3}));
}

TEST(BDictionary, TakesOnlySoundDataFromOtherPlayers) {
  const JsonLimits foreign{.foreign = true};
  using Counts = BDictionary<std::string, int>;
  EXPECT_EQ(fromJson<Counts>(R"({"keys":["a","b"],"values":[1,2]})", foreign)->Get("b"), 2);
  // In turn: a value too few, a doubled key, a number beyond int and a value of the wrong type.
  for (const char* wrong : {R"({"keys":["a","b"],"values":[1]})", R"({"keys":["a","a"],"values":[1,2]})",
                            R"({"keys":["a"],"values":[1e99]})", R"({"keys":["a"],"values":["x"]})"})
    EXPECT_FALSE(fromJson<Counts>(wrong, foreign)) << wrong;
  // Without the foreign limits the key that has no value is dropped instead.
  EXPECT_EQ(fromJson<Counts>(R"({"keys":["a","b"],"values":[1]})")->Count(), 1);
}

TEST(BList, GrowsOnDemandWithoutNotice) {
  BList<int> list;
  int notices = 0;
  list.OnValueChanged.add(unowned, [&] { ++notices; });
  // Reading place 3 of the empty list already makes four zeros.
  EXPECT_EQ(list[3], 0);
  list[1] = 5;
  EXPECT_EQ(list.value, (std::vector{0, 5, 0, 0}));
  EXPECT_EQ(notices, 0);
  list.Add(6);
  list.Remove(99);
  list.RemoveAt(0);
  list.Clear();
  // Four calls, four notices: Remove(99) counts although the list holds no 99.
  EXPECT_EQ(notices, 4);
  EXPECT_THROW(list[-1], std::out_of_range);
  EXPECT_THROW(list.RemoveAt(0), std::out_of_range);
}

TEST(BDictionary, ValuesStayInPlaceWhileOthersComeAndGo) {
  BDictionary<std::string, std::string> letters;
  letters.Set("a", "first");
  std::string& held = letters.Get("b", [] { return "second"; });
  int visited = 0;
  for (auto [key, value] : letters) {
    for (int i = 0; key == "a" && i < 100; ++i) letters.Add(key + toText(i), value);
    ++visited;
  }
  letters.Remove("a");
  // The walk also meets what is added on its way: "a", "b" and the hundred new keys.
  EXPECT_EQ(visited, 102);
  EXPECT_EQ(&held, letters.Find("b"));

  auto copy = letters;
  held = "changed";
  EXPECT_EQ(copy["b"], "second");
  std::string key, removed;
  EXPECT_TRUE(copy.TryGetKey("first", key) && copy.Remove(key, removed));
  // With "a" gone, the first key in order that holds "first" is "a0".
  EXPECT_EQ(key + removed, "a0first");
}

TEST(BDictionary, AWalkThatRemovesSkipsTheNext) {
  BDictionary<int, bool> flags;
  for (int key : {1, 2, 3}) flags.Set(key, true);
  flags.Foreach([&](int key, bool) { flags.Remove(key); });
  EXPECT_EQ(flags.Keys(), std::vector{2});
}

TEST(BList, IsABareArrayAsJson) {
  EXPECT_EQ(BList<float>::FromJson("[0.5, 2]").ToJson(), "[0.5,2]");
  EXPECT_THROW(BList<float>::FromJson("{}"), std::invalid_argument);
}

}  // namespace
