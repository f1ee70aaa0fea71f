/*
 * Writes small XML asset folders, starts a Driver on each and checks what Resources and Scenes
 * make of them: field values, inheritance from a base, references, error texts with file and line,
 * scene changes and loading in the background. Ware and Stall supply fields of many kinds for the
 * XML to fill. The files are written before the Driver starts, and the Folder is declared first so
 * that it outlives the Driver reading from it. Expected errors are announced before the call that
 * logs them.
 */
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/testing/keys_and_values.h"
#include "engine/testing/temp_folder.h"
#include "engine/world/scenes.h"

using namespace engine;

namespace {

ENUM(Fruit, 桃, 梨 = 4, 杏)

struct Price {
  std::string item;
  int count = 1;
  RECORD(Price, item, count)
};

class Ware : public Asset {
 public:
  CLASS(Ware, Asset)
  int worth = 3;
  Fruit fruit = Fruit::桃;
};
REFLECT(Ware) { AUTHORED(worth, fruit); }

class Stall : public Component {
 public:
  CLASS(Stall, Component)
  int size = 1;
  bool open = true;
  Fruit fruit = Fruit::桃;
  Vec2 corner;
  Color colour;
  std::vector<int> steps;
  std::vector<Price> prices;
  std::vector<std::vector<Price>> offers;
  KeysAndValues<std::string, int> counts;
  Ware* ware = nullptr;
  Ref<Object> sign;
  Ref<Stall> neighbour;
  std::vector<Ref<Object>> signs;
};
// The names listed here are what XML may set; one outside the list, such as colours, is reported
// as no such field.
REFLECT(Stall) {
  AUTHORED(size, open, fruit, corner, colour, steps, prices, offers, counts, ware, sign, neighbour, signs);
}

// An assets folder of its own, written file by file.
struct Folder : TempFolder {
  const std::string path = folder + "/";
  void write(const std::string& name, const std::string& text) const { TempFolder::write(name + ".xml", text); }
};

TEST(Templates, ClassesAndMethodsThatDoNotExistAreErrors) {
  const std::pair<const char*, const char*> cases[] = {
      {R"(<Fog name="X"/>)", "X.xml:1: Fog: no such class"},
      {R"(<object name="X"><Fog/></object>)", "X.xml:1: Fog: no such class"},
      {R"(<object name="X"><Rect/><Button click="Fog.Lift"/></object>)", "X.xml:1: Fog.Lift: no such class"},
      {R"(<object name="X"><Rect/><Toggle changed="Stall.Lift"/></object>)", "X.xml:1: Stall.Lift: no such method"}};
  // Each round reuses the name X, so a fresh folder and driver keep an earlier template or log
  // line from answering for this case.
  for (auto [text, error] : cases) {
    Folder folder;
    folder.write("X", text);
    Driver game({.assets = folder.path});
    game.expectError(error);
    Resources::loadTemplate("X");
    EXPECT_TRUE(game.logged(error)) << text;
  }
}

TEST(Templates, ReadEveryKindOfFieldAndMergeWithTheirBase) {
  Folder folder;
  folder.write("Wares", R"(<folder><Ware name="布" worth="7" fruit="杏"/><Ware name="盐"/></folder>)");
  // Lists of references are split at |, and paths start at the object that holds the Stall, so 里/灯
  // is its grandchild. For neighbour the path names an object, and the reference takes the Stall
  // on it.
  folder.write("Base", R"(<folder>
    <object name="摊" scale="2 2">
      <Stall size="4" steps="1|2|3" sign="牌" neighbour="里" signs="牌|里/灯"><prices><r item="a"/><r item="b" count="9"/></prices></Stall>
      <object name="牌"/><object name="里"><Stall/><object name="灯"/></object>
    </object></folder>)");
  // 甲 starts from the object 摊 inside the file Base and overrides part of it. The element with the
  // path 里/灯 adds no child: it reaches the inherited one and renames it, and the reference in
  // signs still has to follow.
  folder.write("Market", R"(<object name="集市">
    <object name="甲" base="Base/摊" position="1 2">
      <Stall open="false" fruit="梨" corner="3 4" colour="#FF000080" ware="布">
        <prices><r item="c" count="2"/></prices><offers><r><r item="x"/></r><r/></offers>
        <counts><r key="米" value="5"/><r key="面" value="6"/></counts>
      </Stall>
      <object path="里/灯" name="大灯"/>
    </object></object>)");
  Driver game({.assets = folder.path});

  Object* market = Resources::loadTemplate("Market");
  ASSERT_TRUE(market);
  EXPECT_EQ(market, Resources::loadTemplate("Market"));
  EXPECT_TRUE(market->dormant());
  EXPECT_EQ(findNamed("甲"), nullptr);

  Object* live = market->clone();
  Object* first = live->find("甲");
  ASSERT_TRUE(first);
  // Two numbers fill x and y; the z left out is 0 for a position but 1 for a scale.
  EXPECT_EQ(first->localPosition(), Vec3(1, 2, 0));
  EXPECT_EQ(first->localScale(), Vec3(2, 2, 1));
  auto stall = first->get<Stall>();
  EXPECT_EQ(stall->size, 4);
  EXPECT_FALSE(stall->open);
  EXPECT_EQ(stall->fruit, Fruit::梨);
  EXPECT_EQ(stall->corner, (Vec2{3, 4}));
  // The last two hex digits are alpha: 0x80 is 128, and 128 / 255 is about 0.502.
  EXPECT_NEAR(stall->colour.a, 0.5, 0.01);
  EXPECT_EQ(stall->steps, (std::vector<int>{1, 2, 3}));
  ASSERT_EQ(stall->prices.size(), 1u) << "a list replaces the base's as a whole";
  EXPECT_EQ(stall->prices[0].count, 2);
  ASSERT_EQ(stall->offers.size(), 2u);
  EXPECT_EQ(stall->offers[0][0].item, "x");
  EXPECT_EQ(stall->counts.values, (std::vector<int>{5, 6}));
  ASSERT_TRUE(stall->ware);
  EXPECT_EQ(stall->ware->worth, 7);
  // The clone holds the very Ware that load returns: assets are shared, while references to parts
  // are turned to the clone's own parts.
  EXPECT_EQ(stall->ware, Resources::load<Ware>("Wares/布"));
  EXPECT_EQ(stall->sign, first->find("牌")) << "references point into the copy";
  EXPECT_EQ(&stall->neighbour->object(), first->find("里"));
  EXPECT_EQ(stall->signs[1], first->find("里/大灯"));

  auto wares = Resources::loadAll<Ware>("Wares");
  ASSERT_EQ(wares.size(), 2u);
  EXPECT_EQ(wares[1]->assetName(), "盐");
  EXPECT_EQ(wares[1]->worth, 3);
  EXPECT_EQ(Resources::loadTemplate("Market/x"), nullptr);
  EXPECT_EQ(Resources::load<Ware>("Wares/雾"), nullptr);
}

TEST(Templates, NameThePlaceOfEveryMistakeAndGoOn) {
  Folder folder;
  folder.write("Bad", R"(<object name="坏">
  <Stall size="many" colours="#fff"
         sign="没有" fruit="瓜"/>
  <object name="好" base="Base/no"/>
</object>)");
  folder.write("Broken", "<object name='x'>\n<Stall>\n</object>");
  Driver game({.assets = folder.path});
  for (const char* part : {"Bad.xml:2: Stall.size: no whole number", "Bad.xml:2: Stall.colours: no such field",
                           "Bad.xml:2: Stall.fruit: no Fruit: 瓜", "Bad.xml:2: no part and no template called 没有",
                           "Bad.xml:4: no template to start from: Base/no", "Broken.xml:3: "})
    game.expectError(part);
  Object* bad = Resources::loadTemplate("Bad");
  ASSERT_TRUE(bad);
  EXPECT_TRUE(bad->find("好"));
  // Three bad fields, one reference that leads nowhere and one missing base make five. Broken is
  // loaded after this count so that its error stays out of it.
  EXPECT_EQ(game.log().size(), 5u);
  Resources::loadTemplate("Broken");
  EXPECT_TRUE(game.logged("Broken.xml:3: "));
}

TEST(Scenes, SwitchBetweenFramesAndKeepWhatAskedForIt) {
  Folder folder;
  folder.write(
      "Scenes/One",
      R"(<folder><object name="甲"><Stall neighbour="乙"/></object><object name="乙"><Stall/></object></folder>)");
  folder.write("Scenes/Two", R"(<object name="丙"/>)");
  Driver game({.scene = "One", .assets = folder.path});
  EXPECT_EQ(Scenes::active(), "One");
  // The Ref turns false once its object is destroyed, which is how the test sees the old scene go.
  Ref<Object> first = game.find("甲");
  ASSERT_TRUE(first);
  EXPECT_EQ(&first->get<Stall>()->neighbour->object(), game.find("乙"));
  Object* kept = Object::create("kept");
  Object::create("below", kept);
  Scenes::keep(*kept);

  std::vector<std::string> order;
  // Both listeners write into the local order by reference, so they are removed before it goes out
  // of scope.
  EventToken unloading = Scenes::unloaded.add(unowned, [&](const std::string& name) { order.push_back("-" + name); });
  EventToken loading = Scenes::loaded.add(unowned, [&](const std::string& name) { order.push_back("+" + name); });
  Scenes::load("Two");
  EXPECT_TRUE(first) << "the caller's next lines still run in the old scene";
  game.frame();
  EXPECT_FALSE(first);
  EXPECT_TRUE(game.find("丙"));
  EXPECT_TRUE(game.find("kept/below"));
  EXPECT_EQ(order, (std::vector<std::string>{"-One", "+Two"}));

  auto load = Scenes::loadInBackground("One");
  EXPECT_LT(load->progress(), 0.9f);
  EXPECT_TRUE(game.until([&] { return load->done(); }));
  EXPECT_TRUE(game.find("甲"));
  Scenes::unloaded.remove(unloading), Scenes::loaded.remove(loading);

  game.expectError("no scene called Nowhere");
  Scenes::load("Nowhere");
  game.frame();
  EXPECT_EQ(Scenes::active(), "One");
}

TEST(Resources, LoadTemplatesInTheBackgroundOrAtOnceWhenAskedFor) {
  Folder folder;
  folder.write("UI/Window", R"(<object name="窗"/>)");
  Driver game({.assets = folder.path});
  auto load = Resources::loadTemplateAsync("UI/Window");
  EXPECT_FALSE(load.done());
  EXPECT_TRUE(game.until([&] { return load.done(); }));
  EXPECT_EQ(load.result()->name, "窗");
  auto missing = Resources::loadTemplateAsync("UI/None");
  // Asking for the result finishes the load on the spot, so done is true without a frame in
  // between; a template that does not exist ends as null.
  EXPECT_EQ(missing.result(), nullptr);
  EXPECT_TRUE(missing.done());
  game.run(0.1);
}

TEST(Resources, KnowWhichFileIsDamaged) {
  // This text is 34 bytes long. It is tried whole, cut to 20 bytes, cut but filled up with 14 zero
  // bytes to its old length, and empty, so the length alone cannot tell a good file from a damaged
  // one.
  const std::string whole = R"(<object name="X"><Stall/></object>)";
  for (const std::string path : {"Core/X", "UI/X"})
    for (const std::string& text :
         {whole, whole.substr(0, 20), whole.substr(0, 20) + std::string(14, '\0'), std::string()}) {
      Folder folder;
      folder.write(path, text);
      Driver game({.assets = folder.path});
      if (text != whole) game.expectError(path + ".xml:1: ");
      EXPECT_EQ(Resources::damaged(), text == whole ? "" : path + ".xml");
    }
}

TEST(Templates, LargeOnesAreBuiltOverSeveralFrames) {
  Folder folder;
  folder.write("Base/Leaf", R"(<object name="叶"/>)");
  // The child has no name of its own and takes 叶 from its base, so 枝/叶 is found only when a base
  // within a base is followed.
  folder.write("Base/Twig", R"(<object name="枝"><object base="Base/Leaf"/></object>)");
  for (const char* name : {"UI/One", "UI/Other"})
    folder.write(name, R"(<object><object base="Base/Leaf"/><object base="Base/Twig"/></object>)");
  Driver game({.assets = folder.path});
  // With no time granted for building, two frames are not enough to finish either template.
  Resources::buildingTime = 0;
  auto hurried = Resources::loadTemplateAsync("UI/One"), patient = Resources::loadTemplateAsync("UI/Other");
  game.frame();
  game.frame();
  EXPECT_FALSE(hurried.done() || patient.done());
  EXPECT_TRUE(hurried.result()->find("枝/叶")) << "whoever asks gets the whole tree at once";
  EXPECT_TRUE(game.until([&] { return patient.done(); }));
  EXPECT_TRUE(patient.result()->find("枝/叶"));
}

}  // namespace
