/*
 * Checks digests, a cipher, CSV tables, saved files, version numbers, dice, curves, colours, the
 * process tree and the pools. Digests and cipher text are compared with published values, the rest
 * with small results worked out by hand. Much of it pins the answer to awkward input: an
 * exception, an empty result, false, or an error that the Driver was told to expect beforehand.
 * The two classes near the end exist only to give the ring pool a unit and a concrete pool.
 */
#include "engine/assets/asset.h"
#include "engine/testing/driver.h"
#include "toolkit/containers/pools.h"
#include "toolkit/containers/process_tree.h"
#include "toolkit/files/security_tools.h"
#include "toolkit/files/tables.h"
#include "toolkit/files/text_files.h"
#include "toolkit/math/bezier.h"
#include "toolkit/math/color_switch.h"
#include "toolkit/math/numbers.h"
#include "toolkit/versions.h"

using Texts = std::vector<std::string>;

TEST(SecurityTools, DigestsMatchThePublishedOnes) {
  using namespace SecurityTools;
  EXPECT_EQ(GenerateMD5(""), "d41d8cd98f00b204e9800998ecf8427e");  // RFC 1321
  EXPECT_EQ(GenerateMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(GetDeviceCodeHash("abc"), ComputeMD5Hash("kAFQmDzST7DWlj99KOF/cg=="));
  EXPECT_EQ(Sha256("abc"), "ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0=");  // FIPS 180
}

TEST(SecurityTools, CipherMatchesThePublishedOne) {
  using namespace SecurityTools;
  // FIPS 81 begins with another vector than the key: the first block makes up for that.
  const std::string key = "\x01\x23\x45\x67\x89\xab\xcd\xef", vector = "\x12\x34\x56\x78\x90\xab\xcd\xef";
  std::string plain = "Now is the time for all ";
  // The chain xors the first block with its start vector, for which Encrypt takes the key. So (p ^
  // key ^ vector) ^ key leaves p ^ vector, the input of the published example. Later blocks chain
  // from the same cipher text and need no change.
  for (size_t i = 0; i < 8; ++i) plain[i] ^= key[i] ^ vector[i];
  const std::string cipher = Encrypt(plain, key);
  // 24 bytes are three blocks of eight, or 48 hex digits. What follows is padding, and Decrypt
  // refuses the text without it.
  EXPECT_EQ(cipher.substr(0, 48), "E5C7CDDE872BF27C43E934008C389C0F683788499A7C05F6");
  EXPECT_EQ(Decrypt(cipher + "7", key), plain);
  // In turn: nothing at all, the padding block cut off, a length that is no whole number of
  // blocks, and digits that are not hex.
  for (std::string broken : {std::string(), cipher.substr(0, 48), cipher.substr(2), "zz" + cipher.substr(2)})
    EXPECT_FALSE(Decrypt(broken, key)) << broken;
  EXPECT_THROW(Encrypt("灵石", "short"), std::invalid_argument);
}

TEST(CSVTools, SplitsRecords) {
  // An empty field counts at the start and in the middle but not at the end: ",a" makes two
  // fields, "a," only one. Quotes shield commas and line breaks, and a quote that is never closed
  // stays in the text.
  const std::pair<const char*, Texts> cases[] = {{"a,,b", {"a", "", "b"}},
                                                 {",a", {"", "a"}},
                                                 {"a,", {"a"}},
                                                 {"a\nb", {"a", "", "b"}},
                                                 {"\"a,\nb\", c", {"a,\nb", " c"}},
                                                 {"\"open", {"\"open"}},
                                                 {"\"\",x", {"\"\"", "x"}},
                                                 {"\"a\"\"b", {"a", "\"b"}}};
  for (const auto& [line, fields] : cases) EXPECT_EQ(CSVTools::SplitCsvLine(line), fields) << line;

  const CsvGrid grid = CSVTools::SplitCsvGrid("id,x,y,0\r\na,\"p\"\"q\",\\n\r\nb,\"\"\r\n , \r\n", "0");
  // The grid is a list of columns. A cell that is there but empty takes the filler "0" (b under
  // x), while one that its short row never reaches stays nullopt (b under y). The blank row and
  // the column headed "0" are dropped.
  EXPECT_EQ(grid, (CsvGrid{{"id", "a", "b"}, {"x", "p\"q", "0"}, {"y", "\n", std::nullopt}}));
  EXPECT_EQ(CSVTools::BuildDictionary(grid).at("id"), "x");
  EXPECT_EQ(CSVTools::Build3DDictionary(grid).at("y"), (CSVTools::Dictionary{{"a", "\n"}, {"b", ""}}));
  EXPECT_TRUE(CSVTools::SplitCsvGrid(",,\r", "0").empty());
}

TEST(DataCore, FindsCellsAndKeepsTheTablesBeforeAFault) {
  Driver game;
  TextFile table;
  table.text = "id,name\ra,x";
  DataCore& core = *DataCore::singleton();
  // The second copy clashes with the first, which was already taken in, so the lookups below still
  // find its cells.
  EXPECT_THROW(core.Init({&table, &table}), std::invalid_argument);
  EXPECT_EQ(core("", "a", "name"), "x");
  EXPECT_THROW(core("", "b", "name"), std::out_of_range);
}

TEST(PersistentDataPathFileIO, AppendsInsideItsFolderOnly) {
  using namespace PersistentDataPathFileIO;
  Driver game;
  const std::string folder = game.dataFolder();
  EXPECT_TRUE(SaveFile(folder, "a.csv", "一") && SaveFile(folder, "a.csv", "二"));
  // Each save appends its text and a line break instead of replacing the file.
  EXPECT_EQ(LoadFile(folder, "a.csv"), "一\n二\n");
  EXPECT_EQ(CSVTools::GetAllCSVFilePath(folder, true).size(), 1u);
  game.expectError("no name");
  EXPECT_FALSE(SaveFile(folder, "../a.csv", "x"));
  game.expectError("cannot be written");
  EXPECT_FALSE(SaveFile(folder + "/missing", "a", "x"));
  EXPECT_FALSE(LoadFile(folder, "b") || GetAllFilesName(folder + "/missing"));
}

TEST(ApplicationTools, ComparesVersionsByNumber) {
  // Compared as text, "1.10" would come before "1.9"; as numbers, 10 beats 9.
  EXPECT_EQ(ApplicationTools::VersionCompare("1.10", "1.9"), 1);
  EXPECT_EQ(ApplicationTools::VersionCompare("1.0", "1.0.0"), -1);
  EXPECT_FALSE(ApplicationTools::VersionCompare("1.x", "1.0"));
}

TEST(Numbers, RatioCreepsAndRectanglesReadBack) {
  Driver game;
  Ratio ratio(0, 10, 2);
  EXPECT_EQ(ratio.currentValue(), 0);
  game.run(1);
  EXPECT_NEAR(ratio.currentValue(), 2, 0.05);
  game.run(5);
  EXPECT_TRUE(ratio.isGetTarget());

  const auto rect = IntRect::Parse("2,3|4,5|more");
  // The second pair is a size and max is the last cell inside: 2 + 4 - 1 = 5 and 3 + 5 - 1 = 7.
  EXPECT_EQ(rect.value().max, (IntVec2{5, 7}));
  EXPECT_EQ(rect->ToString(), "2,3|4,5");
  EXPECT_FALSE(IntRect::Parse("2,3") || IntRect::Parse("2,3|x"));
}

TEST(Numbers, DiceSpreadTheirLuck) {
  Driver game;
  Random random(1);
  BlockRandom deck(3);
  for (int i = 0; i < 30; ++i) {
    EXPECT_EQ((std::set{deck.Next(random), deck.Next(random), deck.Next(random)}), (std::set{0, 1, 2}));
    // The barred remainder goes 2, 0, 1 and round again with successive draws, so one extra draw
    // from "test" would put the checks out of step.
    for (int never : {2, 0, 1}) EXPECT_NE(IgnoreRandom::Next("test") % 3, never);
  }
  EXPECT_GE(IgnoreRandom::Next(1, 0, 0), 0);
  EXPECT_GE(IgnoreRandom::Next(3, -1, 0), 0);
  EXPECT_THROW(IgnoreRandom::Next(1, -1, 0), std::invalid_argument);
  EXPECT_THROW(IgnoreRandom::Next("none"), std::out_of_range);
  IgnoreRandom::Test();
  game.run(0.2);
  EXPECT_TRUE(game.logged("sameCount : 0"));
}

TEST(Bezier, SolvesAlsoWhereNoFloatIsExact) {
  for (float x = 0; x <= 1; x += 0.03f) {
    EXPECT_NEAR(Bezier(0, 0, 1, 1).solve(x), x, 0.01);
    // Control points on the diagonal give x and y the same course, so the answer is x itself. This
    // curve is flat at its middle, where dividing by the slope would fail.
    EXPECT_NEAR(Bezier(1, 1, 0, 0).solve(x, 0), x, 1e-4);
  }
  EXPECT_LT(BezierTool::easeInOutBackEx(0.2f), 0);
}

TEST(ColorSwitch, Converts) {
  using namespace ColorSwitch;
  EXPECT_EQ(ColorHelper::RgbToHsv({0, 255, 0}), ColorHSV(120, 255, 255));
  EXPECT_EQ(ColorHelper::RgbToHsv({255, 0, 255}), ColorHSV(300, 255, 255));
  EXPECT_EQ(ColorHelper::RgbToHsl({255, 0, 0}), ColorHSL(0, 255, 127));
  EXPECT_EQ(ColorHelper::RgbToHsl({128, 128, 128}), ColorHSL(0, 0, 128));
  EXPECT_EQ(ColorHelper::HslToRgb({120, 255, 51}), ColorRGB(0, 102, 0));
  ColorHSV red(360, 255, 255);
  // The hue of 360 is brought down to 359, one degree short of pure red, which leaves 255 / 60 =
  // 4.25, cut to 4, in blue.
  EXPECT_EQ(ColorHelper::HsvToRgb(red), ColorRGB(255, 0, 4));
  EXPECT_EQ(red.H(), 359);
}

TEST(ProcessTree, WalksAndRefusesNonsense) {
  ProcessTree tree("[ A [ B ] [ C [ D ] ] ] rest");
  EXPECT_EQ(tree.nodeDic.at("D")->parent->name, "C");
  std::string heard;
  tree.root->onMoveForward = {unowned, [&] { heard += "leave "; }};
  tree.root->onBackIn = {unowned, [&] { heard += "back "; }};
  tree.nodeDic.at("D")->onForwardIn = {unowned, [&] { heard += "in "; }};
  tree.MoveForward("D");
  tree.MoveBack();
  tree.MoveBack();
  // D lies two levels below the root, so two steps back use up the way and a third has nowhere to
  // go.
  EXPECT_THROW(tree.MoveBack(), std::out_of_range);
  EXPECT_THROW(tree.MoveForward("E"), std::out_of_range);
  EXPECT_EQ(heard, "leave in back back ");
  // Refused are empty text, a missing bracket at either end, an unclosed outer node, a name used
  // twice and words after a child.
  for (const char* text : {"", "A", "[A", "[A[B]", "[A[A]]", "[A[B]x]"})
    EXPECT_THROW(ProcessTree{text}, std::invalid_argument) << text;
}

TEST(AutoMultiBool, ForgetsTheDead) {
  Driver game;
  auto* owner = Object::create("owner")->add<KroBehaviour>();
  AutoMultiBool flag;
  flag[*owner].SetValue(true);
  EXPECT_TRUE(flag.value());
  std::vector<bool> heard;
  flag.onValueChange = {unowned, [&](bool value) { heard.push_back(value); }};
  flag.value();
  owner->destroy();
  // Nobody set the flag back to false: its only true came from an owner that is now destroyed and
  // no longer counts.
  EXPECT_FALSE(flag.value());
  EXPECT_EQ(heard, (std::vector{true, false}));
}

TEST(Pools, SlotsAndUnitsAreTakenAgain) {
  DynamicArray<int> slots(2);
  // Slots are handed out from the last one down, and -1 means full. The braces fix the order of
  // the three calls.
  EXPECT_EQ((std::vector{slots.Add(7), slots.Add(8), slots.Add(9)}), (std::vector{1, 0, -1}));
  slots.Remove(1);
  EXPECT_THROW(slots.Remove(1), std::out_of_range);
  EXPECT_EQ(slots.PopRandomUnit(), 8);
  EXPECT_EQ(slots.Add(5), 0);

  CachePool<int> pool([] { return 0; });
  int &first = pool.Leap(), &second = pool.Leap();
  pool.Down(second);
  EXPECT_EQ(&pool.Leap(), &second);
  // The cast makes a copy with the same value but another address, and a unit is known by its
  // address.
  EXPECT_THROW(pool.Down(int(first)), std::invalid_argument);
  CachePool<int*> pointers([] { return new int; });
  const std::unique_ptr<int> only(pointers.Leap());
  pointers.Down(only.get());
  EXPECT_EQ(pointers.Leap(), only.get());
}

// Counts its creations, so the test can tell a unit that came round again from a fresh one.
class Spark : public Component, public IPoolUnit<Spark*> {
  CLASS(Spark, Component)
  int created = 0;
  void onCreate() override { ++created; }
  Spark* Leaping() override { return this; }
  void Down() override {}
};
class Sparks : public Pool<Spark*> {
  CLASS(Sparks, RingPool)
  void Init() override {}
};
REFLECT(Spark) {}
REFLECT(Sparks) {}

TEST(Pools, TheRingComesRound) {
  Driver game;
  auto* pool = BehaviourTools::InstantiateBehaviour<Sparks>(nullptr, "pool");
  pool->poolSize = 2;
  pool->unitPrefab = Object::create("spark");
  EXPECT_THROW(pool->Leaping(), std::invalid_argument);
  pool->unitPrefab->add<Spark>();
  Spark* first = pool->Leaping();
  EXPECT_NE(pool->Leaping(), first);
  // Nobody put the first unit down; with a size of 2 the third request takes the oldest one back.
  EXPECT_EQ(pool->Leaping(), first);
  EXPECT_EQ(first->created, 1);
  EXPECT_EQ(ComponentEx::GetInterfaces<IPoolUnit<Spark*>>(first->object()).size(), 1u);
  game.expectError("Spark: is not an actual interface!");
  EXPECT_FALSE(ComponentEx::GetInterface<Spark>(first->object()));
}
