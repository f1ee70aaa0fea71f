/*
 * Turns reflected records into JSON and back, and checks the exact text as well as the values. The
 * same reader is tried in three ways: strict about damage by default, lenient for records that
 * have changed their shape, and foreign for data from other players, with limits on length and
 * memory. Everything has a field of each supported kind and serves most of the tests, while small
 * records cover assets, object references and cycles.
 */
#include "engine/files/json.h"

#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/testing/keys_and_values.h"

using namespace engine;

namespace {

// Stored as numbers, so 木 is 2 and 无 is -1. 7 belongs to no name and is refused in foreign data.
ENUM(Root, 金 = 1, 木, 无 = -1)

struct Point {
  int x = 0, y = 0;
  RECORD(Point, x, y)
};

class Job : public Reflectable {
 public:
  CLASS(Job, Reflectable)
  int hours = 1;
};
// Held through a pointer to Job, so its own class has to be written along as $class for the tool
// to come back. A plain Job is written without it.
class Digging : public Job {
 public:
  CLASS(Digging, Job)
  std::string tool = "锄头";
};

struct Everything {
  bool flag = false;
  int8_t small = 0;
  uint64_t large = 0;
  float ratio = 0;
  double exact = 0;
  std::string name;
  Root root = Root::金;
  Vec2 place;
  IntVec3 cell;
  Color tint;
  Date born;
  Point post;
  std::vector<std::vector<int>> lists;
  // The length is fixed, so lists of other lengths need a rule: surplus elements are dropped from
  // our own data and refused in foreign data.
  std::array<float, 2> pair{7, 8};
  KeysAndValues<std::string, Point> table;
  std::shared_ptr<Job> job, none;
  std::vector<std::shared_ptr<Job>> jobs;
  RECORD(Everything, flag, small, large, ratio, exact, name, root, place, cell, tint, born, post, lists, pair, table,
         job, none, jobs)
};

struct Letter {
  const TextFile* text = nullptr;
  Ref<Object> sender;
  std::vector<const TextFile*> more;
  RECORD(Letter, text, sender, more)
};

// Can be made to point to itself, which the last test uses.
struct Chain {
  std::shared_ptr<Chain> next;
  RECORD(Chain, next)
};

// The compiler refuses to store it.
struct Forgetful {
  int level = 1;
  std::vector<Point> forgotten;
  Event<void()> changed;
  RECORD(Forgetful, level)
};
// listsAll is false as soon as a field is left out of RECORD, so a forgotten field is noticed when
// compiling and not when a save has lost it.
static_assert(!detail::listsAll<Forgetful>() && detail::listsAll<Everything>());

}  // namespace

REFLECT(Job) { FIELDS(hours); }
REFLECT(Digging) {
  AUTHORED(tool);
  SAVED(tool);
}

namespace {

TEST(Json, KeepsEveryKindOfField) {
  Everything e;
  // Values at the edge: the lowest int8_t, a whole number too large for a double to hold exactly,
  // and a float that must come out as 0.1 without the further digits it has as a double.
  e.flag = true, e.small = -128, e.large = UINT64_MAX, e.ratio = 0.1f, e.exact = 1.0 / 3;
  e.name = "宗\"门\\\n\x01😀";
  e.root = Root::无;
  e.place = {1.5f, -2}, e.cell = {1, 2, -3}, e.tint = {1, 0.5f, 0, 1};
  // Written as steps of 100 ns since the beginning of year 1: 739,310 days and 8 hours make
  // 638764128000000000. The kind is stored beside it, or the local time would come back as
  // another.
  e.born = Date::of(2025, 3, 1, 8, 0, 0, Date::Kind::Local);
  e.post = {3, 4};
  e.lists = {{}, {1, 2}};
  // Becomes two lists side by side, keys and values, matched by position. An empty key is allowed.
  e.table = {{"甲", ""}, {{1, 1}, {2, 2}}};
  auto digging = std::make_shared<Digging>();
  digging->hours = 5, digging->tool = "铲";
  e.job = digging;
  e.jobs = {nullptr, std::make_shared<Job>()};

  std::string json = toJson(e);
  EXPECT_EQ(json,
            R"({"flag":true,"small":-128,"large":18446744073709551615,"ratio":0.1,"exact":0.3333333333333333,)"
            R"("name":"宗\"门\\\n\u0001😀","root":-1,"place":{"x":1.5,"y":-2},"cell":{"x":1,"y":2,"z":-3},)"
            R"("tint":{"r":1,"g":0.5,"b":0,"a":1},"born":{"ticks":638764128000000000,"kind":2},"post":{"x":3,"y":4},)"
            R"("lists":[[],[1,2]],"pair":[7,8],"table":{"keys":["甲",""],"values":[{"x":1,"y":1},{"x":2,"y":2}]},)"
            R"("job":{"$class":"Digging","hours":5,"tool":"铲"},"none":null,"jobs":[null,{"hours":1}]})");

  auto back = fromJson<Everything>(json);
  ASSERT_TRUE(back);
  // Comparing the two texts covers all listed fields at once.
  EXPECT_EQ(toJson(*back), json);
  EXPECT_EQ(back->name, e.name);
  EXPECT_EQ(back->born.kind, Date::Kind::Local);
  EXPECT_TRUE(std::dynamic_pointer_cast<Digging>(back->job));
}

TEST(Json, ToleratesOtherOrdersAndUnknownMembers) {
  // Missing members keep their defaults, the third number for pair is dropped, null leaves lists
  // readable, and 1e2 is accepted for a whole number because its value is whole.
  auto e = fromJson<Everything>(
      R"( { "pair" : [1,2,3] , "new" : [{"a":"\"]"}, null, -1.5e-3] , "post":{"y":2}, "name":"\u5b97\ud83d\ude00\/",
            "ratio":1, "small":1e2, "exact":1e999, "lists":null } )");
  ASSERT_TRUE(e);
  EXPECT_EQ(e->pair, (std::array<float, 2>{1, 2}));
  EXPECT_EQ(e->post.y, 2);
  EXPECT_EQ(e->name, "宗😀/");
  EXPECT_EQ(e->small, 100);
  EXPECT_EQ(e->exact, INFINITY);
  // JSON has no word for infinity, so what is written must again be something that reads as
  // infinite.
  EXPECT_EQ(fromJson<Everything>(toJson(*e))->exact, INFINITY);
}

TEST(Json, RefusesWhatIsDamaged) {
  struct {
    const char *json, *wrong;
  } cases[] = {
      {"", "line 1: it ends too early"},
      {"{\n\"flag\":tru}", "flag: line 2: no such value"},
      {R"({"flag":true)", "line 1: , is missing"},
      {R"({"flag":true}})", "line 1: something follows after the end"},
      {R"({"name":"\x"})", "name: line 1: unknown escape"},
      {"{\"name\":\"a\nb\"}", "name: line 1: a text holds a control character"},
      {R"({"lists":[[1],[2,"3"]]})", "lists[1][1]: line 1: a value of another kind"},
      {R"({"table":{"values":[{"x":-}]}})", "table.values[0].x: line 1: this is no number"},
      {R"({"ratio":1.})", "ratio: line 1: this is no number"},
      {R"({"job":{"$class":"Nobody"}})", "job: line 1: a record of an unknown class"},
      {R"({"born":{"ticks":-1}})", "born: line 1: no date"},
  };
  for (auto& c : cases) {
    Everything e;
    // The answer is empty on success. Otherwise it names the way to the faulty value first, as in
    // lists[1][1], and then the line. Each case gets a fresh record, so nothing is left over from
    // the one before.
    EXPECT_EQ(fromJson(c.json, valueType<Everything>(), &e), c.wrong) << c.json;
  }
  // A reader that calls itself for each bracket without a limit would run out of stack here.
  std::string deep(100'000, '[');
  EXPECT_FALSE(fromJson<Everything>(R"({"unknown":)" + deep));
  EXPECT_FALSE(jsonMembers(R"({"a":1)"));
}

TEST(Json, TrustsNothingFromOtherPlayers) {
  const char* refused[] = {
      R"({"root":7})",
      R"({"small":128})",
      R"({"small":0.5})",
      R"({"ratio":1e60})",
      R"({"exact":-1e999})",
      R"({"pair":[1,2,3]})",
      R"({"table":{"keys":["a"],"values":[]}})",
      R"({"table":{"keys":["a","a"],"values":[{},{}]}})",
      R"({"lists":[[1,2,3,4,5]]})",
      R"({"name":"12345678901234567890"})",
  };
  // The last two cases exceed these by one: five numbers against 4, twenty characters against 19.
  // The others break rules that hold for foreign data whatever the limits are.
  JsonLimits foreign{.listLength = 4, .textLength = 19, .foreign = true};
  for (const char* json : refused) EXPECT_FALSE(fromJson<Everything>(json, foreign)) << json;

  auto e = fromJson<Everything>("{\"name\":\"a\x80\",\"job\":{\"$class\":\"Digging\",\"hours\":3}}", foreign);
  ASSERT_TRUE(e);
  // The lone byte 80 is no valid UTF-8 and is replaced by U+FFFD, which takes three bytes.
  EXPECT_EQ(e->name, "a\xEF\xBF\xBD");
  EXPECT_EQ(e->job->hours, 3);
  // Foreign data may not choose the class: a plain Job is made, and the hours are still read.
  EXPECT_FALSE(std::dynamic_pointer_cast<Digging>(e->job));

  // Two bytes of text must not buy a kilobyte of memory.
  std::string many = "{\"jobs\":[{}";
  for (int i = 0; i < 1000; ++i) many += ",{}";
  // The text holds 1,001 jobs and the limit has room for 1,000, without counting the pointers.
  EXPECT_FALSE(fromJson<Everything>(many + "]}", {.memory = 1000 * sizeof(Job), .foreign = true}));
}

TEST(Json, KeepsWhatStillFitsAfterARecordHasChanged) {
  Everything e;
  std::string json = R"({"flag":[1],"small":1000,"name":5,"job":{"$class":"Nobody","hours":2},"post":{"x":1},)"
                     R"("table":{"keys":["a","b"],"values":[{}]}})";
  // Each misfit costs only itself: the number is cut to the range of int8_t, the unknown class
  // falls back to Job, and the key without a value is dropped.
  EXPECT_EQ(fromJson(json, valueType<Everything>(), &e, {.lenient = true}), "");
  EXPECT_EQ(e.small, 127);
  EXPECT_EQ(e.job->hours, 2);
  EXPECT_EQ(e.post.x, 1);
  EXPECT_EQ(e.table.keys.size(), 1u);
  int number = 0;
  // Lenient reading does not help when the whole value is of another kind, here a record for an
  // int.
  EXPECT_NE(fromJson(json, valueType<int>(), &number, {.lenient = true}), "");
}

TEST(Json, FindsAssetsAgainAndLeavesObjectsOut) {
  Driver game;
  const auto* notice = Resources::load<TextFile>("texts/用户协议");
  ASSERT_TRUE(notice);
  std::string json = toJson(Letter{notice, Object::create("sender"), {nullptr, notice}});
  EXPECT_EQ(json.find("sender"), std::string::npos) << json;
  auto letter = fromJson<Letter>(json);
  ASSERT_TRUE(letter);
  // The asset is written as its path and looked up again, so the very same pointer comes back.
  EXPECT_EQ(letter->text, notice);
  EXPECT_EQ(letter->more, (std::vector<const TextFile*>{nullptr, notice}));
  // A path in foreign data loads nothing; the field stays null without making the reading fail.
  EXPECT_EQ(fromJson<Letter>(R"({"text":"texts/用户协议"})", {.foreign = true})->text, nullptr);
}

TEST(Json, EndsRecordsThatHoldThemselves) {
  Chain chain;
  chain.next = std::make_shared<Chain>();
  EXPECT_EQ(toJson(chain), R"({"next":{"next":null}})");
  chain.next->next = chain.next;
  // Following the pointers would never end, so writing has to give up with an exception.
  EXPECT_THROW(toJson(chain), std::length_error);
  // Breaks the circle. Otherwise the shared pointer would keep its own record alive and leak it.
  chain.next->next = nullptr;
}

}  // namespace
