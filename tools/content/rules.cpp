// What the code takes for granted about its content, and no single class can see. Whether the game can be paid for and
// won is autoplay's to say.
#include <algorithm>
#include <set>

#include "buildings/building.h"
#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure.h"
#include "engine/figures/figure_data.h"
#include "ui/framework/base_canvas.h"
#include "value.h"

namespace {

using Values = std::vector<Value>;
using Texts = std::vector<std::string>;

bool contains(const Texts& texts, std::string_view text) { return std::ranges::find(texts, text) != texts.end(); }
bool mentions(const Value& value, std::string_view part) { return value.text().find(part) != std::string::npos; }

Texts textsOf(const Values& values) {
  Texts all;
  for (const Value& value : values) all.push_back(value.text());
  return all;
}

// Every field of this name, however deep.
Values every(const Value& whole, std::string_view wanted) {
  Values all;
  whole.walk([&](std::string_view field, const Value& value) {
    if (field == wanted) all.push_back(value);
  });
  return all;
}

// Reports the later of two equal names and points to the first. nameOf decides what counts as
// equal; by default it is the text itself, while shops pass a name or a whole offer.
void unique(const Values& values, const std::function<std::string(const Value&)>& nameOf = &Value::text) {
  std::map<std::string, Value> seen;
  for (const Value& value : values) {
    const auto [first, fresh] = seen.try_emplace(nameOf(value), value);
    value.need(fresh, format("{0} stands twice, also in {1}", first->first, first->second.place()));
  }
}

// The small tolerance is for the rounding of decimal fractions: 0.1 added ten times is not exactly
// 1.
void addsUp(const Value& list, const Values& parts, double total) {
  double sum = 0;
  for (const Value& part : parts) sum += part.number();
  list.need(std::abs(sum - total) < 1e-4, format("the chances add up to {0}, not {1}", sum, total));
}

// The expected number moves on even after a miss, so 1, 2, 4, 5 reports both 4 and 5: the first
// line reported is where the gap is.
void countsFromOne(const Values& levels) {
  for (int next = 1; const Value& level : levels)
    level.need(level.number() == next++, "levels count from 1 without gaps");
}

// The highest sect level is the number of entries in levelConfig; other lists are measured against
// it, so a new level there asks for entries elsewhere.
size_t topLevel() { return Value::asset("SectGuardianSingletonSO")["levelConfig"].size(); }

// Realms count from 1 and the table's rows from 0. A realm has as many levels as it has entries in
// LevelNeedExp.
bool realmHasLevel(int realm, int level) {
  return level >= 1 && level <= std::ssize(DataManager::StageConfigData.At(realm - 1).LevelNeedExp);
}

// ---- the sect -------------------------------------------------------------------------------------------------------

void items() {
  // Goes from all items to the goods that can be sold, then to the recipes that make them. The map
  // of goods has to be full before the recipes are looked at.
  Values slugs;
  for (const Value& item : Value::assets("ItemSO")) {
    item.need(item["StackCount"].number() > 0 && !item["icon"].text().empty(), "an item has a StackCount and an icon");
    slugs.push_back(item["Slug"]);
  }
  unique(slugs);
  for (const Value& box : Value::assets("RandomItemSO")) box.need(box["randomItemList"].size(), "an empty box");
  for (const Value& box : Value::assets("OptionalItemSO")) box.need(box["optionalItemList"].size(), "an empty box");

  std::map<std::string, Value> goods;
  const Values tributes = Value::asset("PengLaiSO")["贡品价值List"].column("物品");
  const Texts shipped = textsOf(tributes);
  const Value whereToGet = Value::folder("UI/ShowWhereToGetItCanvas", "ShowWhereToGetItCanvas").begin()->second;
  const Texts sources = textsOf(whereToGet["unitData"].column("itemName"));
  // The sources need only be a part of the name: an entry "灵木" also answers for 五色灵木. The ship's
  // list must hold the full name.
  for (const Value& item : Value::assets("ResourceItemSO")) {
    goods.emplace(item["Name"].text(), item);
    for (const char* field : {"Price", "Reputation", "ShipPrice"})
      item[field].need(item[field].number() > 0, "orders and the ship need it");
    item.need(contains(shipped, item["Name"].text()), "the ship takes all goods; enter it in PengLaiSO.贡品价值List");
    item.need(std::ranges::any_of(sources, [&](const std::string& part) { return mentions(item["Name"], part); }),
              "players ask where it comes from; enter it in ShowWhereToGetItCanvas.unitData");
  }
  // Adds up count times price. What is not in goods adds nothing, so an input of another kind does
  // not raise the cost of a recipe.
  const auto worth = [&](const Value& parts, const char* price) {
    double sum = 0;
    for (const Value& part : parts.list())
      if (const auto item = goods.find(part["item"].text()); item != goods.end())
        sum += part["count"].number() * item->second[price].number();
    return sum;
  };
  for (const Value& recipe : Value::assets("FactoryOutputSO")) {
    recipe.need(recipe["needTime"].number() > 0 && recipe["Output"].size(), "a recipe has needTime and Output");
    for (const Value& made : every(recipe["Output"], "item"))
      made.need(goods.contains(made.text()), "recipes make ResourceItemSO");
    // Tested for both prices. Two outputs at 30 against five inputs at 10 make 60 to 50 and pass;
    // equal sums pass too.
    for (const char* price : {"Price", "ShipPrice"})
      recipe.need(worth(recipe["Output"], price) >= worth(recipe["Input"], price),
                  "sold, it brings less than its inputs");
  }
  // Together with the test above, that each good is in this list, this makes the ship's list and
  // the goods the same set, with each name once.
  unique(tributes);
  for (const Value& tribute : tributes)
    tribute.need(goods.contains(tribute.text()), "the ship takes only ResourceItemSO");
}

// Tests each building template against the lists, levels and animations that lie elsewhere, and
// each ruin against the building it turns into.
void buildings() {
  const Texts cards = textsOf(every({*Resources::load<Asset>("PrefabLibrary/建筑"), "PrefabLibrary/建筑"}, "names"));
  const auto all = Value::folder("Prefabs/Buildings", "Building");
  const size_t top = topLevel();
  const FigureData& disciple = *Resources::load<FigureData>("man_front");
  for (const auto& [name, building] : all) {
    building.need(contains(cards, name), "no picture in PrefabLibrary/建筑");
    // The first entry belongs to sect level 1, for which nothing is paid out, so it has to be 0.
    // An empty list passes here and is judged by the next test.
    const Values grants = building["GiveCountWhenKindomRankReached"].list();
    building.need(grants.size() <= top && (grants.empty() || grants[0].number() == 0),
                  "grants are paid from sect level 2 to the top");
    // Decoration, floors and ruins may go without grants; everything else needs a list.
    const bool isGranted =
        !building.is("DecorativeBuilding") && !building.is("Floor") && !building.is("AbandonedBuilding");
    building.need(!isGranted || grants.size(),
                  "nobody gets one; enter a count for each sect level in GiveCountWhenKindomRankReached");
    // Levels may open together but not in reverse: 1, 3, 3 passes, while in 3, 2 the 2 is
    // reported. Above the top sect level a building level could not open.
    for (double before = 0; const Value& level : every(building, "kingdomRankLevel")) {
      level.need(level.number() >= before && level.number() <= top, "opens before the level below, or never");
      before = level.number();
    }
    // The animation is looked up in the figure man_front alone. No text means that the building
    // asks for none.
    const std::string motion = building["workerHumanAnim"].text();
    building.need(motion.empty() || disciple.animation(motion), "disciples have no such animation: " + motion);
    if (building.is("Factory")) {
      building.need(building["workWayPoints"].size(), "its worker has no place: workWayPoints");
      for (const Value& level : building["levelConfig"].list())
        level.need(level["factoryOutputList"]["outputSos"].size(), "a workshop makes something new at each level");
    }
    if (!building.is("AbandonedBuilding")) continue;
    // A ruin is paid by its own record, and built by that of what it becomes.
    const auto whole = all.find(building["data"]["buildingName"].text());
    // No building of that name means there is no cost to compare.
    if (whole == all.end()) continue;
    // The cost of the guardian stone is not in its template but in SectGuardianSingletonSO, so its
    // steps are gathered from there.
    const bool stone = whole->second.is("SectGuardianStone");
    const Values steps = every(stone ? Value::asset("SectGuardianSingletonSO") : whole->second, "buildNeedItem");
    if (steps.empty()) continue;
    // The first step is level 1. The counts are compared as texts and in their order, so the ruin
    // must list its items in the same order as the building.
    building.need(textsOf(every(steps[0], "count")) == textsOf(every(building["data"]["needItems"], "count")) &&
                      steps[0]["buildNeedTime"].number() == building["data"]["needTime"].number(),
                  "another cost or time than level 1 of " + whole->first);
  }
}

// Tests the missions of the sect and the tasks of the guardian stone: their names, how many lists
// there are, and whether what they ask for exists and is counted by the right field.
void missions() {
  const Value missions = Value::asset("MissionSystemsingletonSo"), stone = Value::asset("SectGuardianSingletonSO");
  // Level 0 has a list too: with 12 sect levels there must be 13.
  missions.need(missions["任务列表"].size() == topLevel() + 1, "one list for each sect level from 0");
  unique(every(missions, "任务名字"));
  for (const Value& name : every(missions, "任务名字"))
    name.need(mentions(name, "：") && !mentions(name, "_"), "a mission's name has a ： and no _");
  // The stone's tasks lead from one level to the next, so 12 levels need at least 11 lists.
  stone.need(stone["任务列表"].size() + 1 >= topLevel(), "each level needs its tasks");
  for (const Value& name : every(stone, "任务名字")) name.need(mentions(name, "{0}"), "no {0} for the count");

  // Misspelt, or counted by the wrong field, it could never be done.
  std::map<std::string, Texts> known{{"击败妖兽", {"任意"}}};
  // Gathers, for each kind of mission, the names it may ask for. A kind without an entry in the
  // map is let through by the check below, so a new kind is tested only once it is entered here.
  for (const auto& [name, building] : Value::folder("Prefabs/Buildings", "Building")) {
    known["建筑完成"].push_back(name), known["建筑升级"].push_back(name);
    if (building.has("清理类型")) known["清理建筑"].push_back(building["清理类型"].text());
  }
  for (const Value& item : Value::assets("ItemSO")) known["采集资源"].push_back(item["Name"].text());
  for (const auto& [name, node] : Value::folder("Linked/科技")) known["科技解锁"].push_back(name);
  for (const auto& [name, beast] : Value::folder("Prefabs/Body", "Animal")) known["击败妖兽"].push_back(name);
  // The walk passes every value, and only those with a 任务类型 are missions. known[kind] is reached
  // only when the kind is there, so asking adds no empty entries.
  const auto check = [&](std::string_view, const Value& mission) {
    if (!mission.has("任务类型")) return;
    const std::string kind = mission["任务类型"].text(), what = mission["字符串参数"].text();
    mission.need(!known.contains(kind) || contains(known[kind], what), "asks for what there is not: " + what);
    // A mission has two numbers, of which only one counts; the other must be 1. For 建筑完成, say,
    // 整型参数 may be 3, and 需要完成次数 must be 1. For kinds that count events it is the other way round.
    const bool owned = kind == "建筑完成" || kind == "建筑升级" || kind == "弟子升级";
    mission.need(mission[owned ? "需要完成次数" : "整型参数"].number() == 1,
                 owned ? "what the sect has is counted by 整型参数" : "events are counted by 需要完成次数");
  };
  missions.walk(check);
  stone.walk(check);
}

// Ties the nodes of the research to the trees that show them and to the hall that sets their
// price.
void research() {
  const Value hall = Value::asset("SectBasilicaSingletonSO");
  Texts placed;
  for (const Value& tree : Value::assets("TechTree"))
    for (const Value& node : every(tree, "nodeName")) placed.push_back(node.text());
  for (const auto& [name, node] : Value::folder("Linked/科技")) {
    node.need(contains(placed, name), "stands in no tree");
    // A node's levels are paid by the hall's rows of needs, so with 10 rows a maxLevel of 11 would
    // have no row for its last level.
    node.need(node["maxLevel"].number() <= hall["needs"].size(), "more levels than the hall has rows of needs");
  }
  hall.need(hall["宗门职位级别名"].size() == hall["宗门职位表"].size(), "one 宗门职位级别名 for each row of posts");
}

void moodsAndEvents() {
  const Value config = Value::asset("GameConfigSO");
  const auto mood = [&](std::string_view limit) { return config[format("角色心情{0}", limit)].number(); };
  // The two limits in the middle may be equal, the outer steps may not: 10, 20, 20, 80 passes, but
  // 20, 20, 30, 80 does not. If eating stopped where it starts, there would be no span between
  // hungry and full.
  config.need(mood("低于该值时立刻停止当前手上的工作") < mood("低于该值时不再找工作") &&
                  mood("低于该值时不再找工作") <= mood("低于该值时找饭吃") &&
                  mood("低于该值时找饭吃") < mood("高于该值时不再吃饭"),
              "the limits of mood rise: stop, no new work, eat, full");
  const Value food = config["食物增加心情配表"]["values"];
  // Sorted by the mood each food gives, where equal values may stand side by side.
  food.need(std::ranges::is_sorted(food.list(), {}, &Value::number), "worst food first: the last one held is eaten");
  // Each row holds the chances for one level of the stone, so each has to add up to 1 by itself.
  for (const Value& weights : config["宗门守护石对应等级的不同级别委托的权重概率分布"]["values"].list())
    addsUp(weights, weights.list(), 1);
  Value::asset("RandomEventSO").walk([](std::string_view, const Value& event) {
    if (!event.has("事件类型")) return;
    // The two sides must differ: an event of the kind 获得指定物品 has an argItemName, and any other
    // kind has none.
    event.need((event["事件类型"].text() == "获得指定物品") != event["argItemName"].text().empty(),
               "argItemName belongs to 获得指定物品");
  });
}

// ---- disciples and their enemies ------------------------------------------------------------------------------------

void disciples() {
  // Counts the traits that can be drawn, by quality. A quality with none at all reads as 0 in the
  // map and is reported like one with too few.
  for (auto [folder, least] : {std::pair{"Prefabs/Personality", 4}, {"Prefabs/Talent", 8}}) {
    std::map<double, int> stock;
    for (const auto& [name, trait] : Value::folder(folder))
      if (trait["data"]["能否被抽取"].number()) ++stock[trait["data"]["quality"].number()];
    for (int quality : {1, 2, 3, 4})
      need(stock[quality] >= least, folder, format("too few of quality {0} to draw from", quality));
  }
  // The item is found by the body's own name with 通脉神丹 behind it, so renaming such a body means
  // renaming its item.
  for (const auto& [name, body] : Value::folder("Prefabs/Body", "SpecialHuman"))
    body.need(Resources::named<Asset>(name + "通脉神丹"), "the awakening asks for a 通脉神丹 of this name");
  // Equal neighbours in LevelNeedExp pass, falling ones do not. Items and counts are two lists
  // read side by side, so they must be of one length.
  for (const StageConfig& realm : DataManager::StageConfigData)
    Value::row(realm, "StageConfig")
        .need(std::ranges::is_sorted(realm.LevelNeedExp) && realm.ItemNeed.size() == realm.ItemNeedCount.size(),
              "experience rises, and each item has its count");
  // Only clothes (yifu) and hair (toufa) with the code of their figure need a name, such as
  // yifu/gg_ for man_front. Other skins are passed over.
  for (auto [figure, code] : {std::pair{"man_front", "gg_"}, {"woman_front", "mm_"}})
    for (const FigureSkin& skin : Resources::load<FigureData>(figure)->skins())
      if (skin.name().starts_with(format("yifu/{0}", code)) || skin.name().starts_with(format("toufa/{0}", code)))
        need(DataManager::皮肤名字ConfigData.ContainsKey(skin.name()), skin.name(), "no name in 皮肤名字Config");
}

// Tests each skill by itself first, and notes which pairs of quality and kind can be drawn; the
// second half then looks for gaps among those pairs and for the books that raise a skill.
void skills() {
  std::set<std::string> drawable;
  for (const auto& [name, skill] : Value::folder("Prefabs/Skill")) {
    skill.need(!skill["icon"].text().empty() && mentions(skill["describe"], "{0}"),
               "a skill has an icon, and {0} in its description");
    if (skill.has("animName") && skill["animName"].text().starts_with("Ultimate"))
      skill.need(skill["灵根Type"].text() != "无", "disciples cast it in the colour of its element, and it has none");
    // What follows concerns only skills that disciples can draw. Others may use animations that
    // the disciples' figure lacks.
    if (!skill["能否被抽取"].number()) continue;
    if (skill.has("animName"))
      skill.need(Resources::load<FigureData>("man_front")->animation(skill["animName"].text()),
                 "disciples have no such animation");
    // Quality and kind make one key, such as "3剑类功法". The loop below builds its keys in the same
    // way, so both have to change together.
    drawable.insert(skill["quality"].text() + skill["skillType"].text());
  }
  for (const char* kind : {"剑类功法", "枪类功法", "弓类功法", "拳类功法", "术类功法"}) {
    for (int quality = 1; quality <= 5; ++quality)
      need(drawable.contains(toText(quality) + kind), "Prefabs/Skill",
           format("no {0} of quality {1} to draw", kind, quality));
    // NeedBook is a pattern into which the kind is put, so one row of the table stands for one
    // item for each of the five kinds.
    for (const SkillLevelUpConfig& level : DataManager::SkillLevelUpConfigData)
      Value::row(level, "SkillLevelUpConfig")
          .need(Resources::named<Asset>(format(level.NeedBook, kind)), "no such item");
  }
}

// What the code makes by name: releases, effects, states, rooms.
void libraries() {
  // Compares the folder a library names with its list. A library with an empty list is passed
  // over, and a listed name without a template is not reported here.
  for (const Value& library : Value::assets("PrefabLib")) {
    if (!library["prefabs"].size()) continue;
    const Texts listed = textsOf(library["prefabs"].column("name"));
    for (const auto& [name, made] : Value::folder(library["prefabFolderPath"].text()))
      made.need(contains(listed, name), "nobody finds it; enter it in " + library.place());
  }
}

// Only a template makes a relic, a skill or a trait.
void kinds() {
  // Collects the class of each component in any template together with all its bases, so a class
  // that only serves as a base counts as used when one derived from it is.
  std::set<const Class*> used;
  for (const std::string& path : allTemplates())
    for (Component* component : Resources::loadTemplate(path)->allBelow<Component>(true))
      for (const Class* kind = &component->classInfo(); kind; kind = kind->base()) used.insert(kind);
  // The families are found by name at run time; a renamed class has to be renamed here too,
  // because the result of find is used without a test for null.
  for (const char* family : {"MiJinEffect", "Skill", "ICharacterEffect"})
    for (const Class* kind : Class::all())
      if (kind->is(*Class::find(family)))
        need(used.contains(kind), kind->name(), "no template uses this class; write one, or remove it");
}

// Tests that the figure of each animal can show what the animal does, and that what a body drops
// can fall.
void bodies() {
  const auto skills = Value::folder("Prefabs/Skill");
  for (const auto& [name, animal] : Value::folder("Prefabs/Body", "Animal")) {
    // The path root/正面 is where an animal's front figure is expected. The figure data is then
    // found by the text in that component's data field.
    const Object& top = *Resources::loadTemplate("Prefabs/Body/" + name);
    const FigureData& figure =
        *Resources::load<FigureData>(Value(*top.find("root/正面")->get<Figure>(), name)["data"].text());
    // Four motions are asked of every animal; its skills add theirs below. Skills without an
    // animName add none, and a name without a skill is left to the check of names.
    Texts motions{"idle", "run", "die", "act"};
    for (const std::string& skill : animal["skillNames"].texts())
      if (skills.contains(skill) && skills.at(skill).has("animName"))
        motions.push_back(skills.at(skill)["animName"].text());
    for (const std::string& motion : motions)
      animal.need(figure.animation(motion), "its figure has no animation " + motion);
  }
  for (const auto& [name, beast] : Value::folder("Prefabs/Body", "Character")) {
    double heaviest = 0;
    for (const Value& drop : beast["deathDrop"].list()) heaviest = std::max(heaviest, drop["rate"].number());
    // A rate of exactly half of the highest is not enough: beside a 10, a 6 passes and a 5 is
    // reported. The highest passes by itself as long as it is above 0.
    for (const Value& drop : beast["deathDrop"].list())
      drop.need(2 * drop["rate"].number() > heaviest, "it never falls: its rate is not above half of the highest");
  }
}

// ---- windows --------------------------------------------------------------------------------------------------------

void windows() {
  // What only some have, and the code asks for.
  const auto optional = split(
      "buildName buildLevel 升级提示 levelUpFace 灵根Btn 专属角色 专属角色名字 RedDotUI.redDotIcon ScrollView.bar "
      "Slider.knob Toggle.group ShopLineUnit.nextRefreshText ShopLineUnit.nextRefreshTimeText ShopUnit.countText "
      "ShopUnit.discountParent ShopUnit.discountText ShopUnit.skeletonGraphic ShopUnit.库存Text",
      ' ');
  // Looks at each component of each window template, also in parts that are not active, since
  // those may be shown later.
  for (const std::string& path : allTemplates()) {
    if (!path.starts_with("UI/")) continue;
    for (Component* component : Resources::loadTemplate(path)->allBelow<Component>(true)) {
      const std::string_view kind = component->classInfo().name();
      const Value whole(*component, format("{0}: {1}", path, kind));
      if (kind == "MenuButtonGroup")
        whole.need(whole["buttons"].size() == whole["panels"].size(), "one panel for each button");
      // An unset part passes if its field is in the list by itself, which holds for all classes,
      // or with its class in front: redDotIcon may be unset in a RedDotUI, but not in another
      // class.
      whole.walk([&](std::string_view field, const Value& part) {
        if (part.isMissing() && !std::ranges::count(optional, field))
          part.need(std::ranges::count(optional, format("{0}.{1}", kind, field)),
                    "not set; give it the path of its part");
      });
    }
  }
  // A window with an empty TemplatePath is not looked for by path, so it may lie anywhere.
  for (const std::string& path : allTemplates())
    if (const auto window = Resources::loadTemplate(path)->get<BaseCanvas>(); window && !window->TemplatePath().empty())
      need(path == window->TemplatePath(), path, "the game looks for this window at " + window->TemplatePath());
  // A tap on one without a row in building_windows.cpp is an error line. Nothing opens here, since no frame runs.
  for (const std::string& path : Resources::templatePaths("Prefabs/Buildings"))
    if (const auto building = Resources::loadTemplate(path)->get<Building>()) building->EnterInteraction();
}

// ---- the modes ------------------------------------------------------------------------------------------------------

void campaign() {
  // Collects the levels while testing each row; the number of levels and the lines of the plot are
  // then tested against that collection, so the rows have to come first.
  const Value worlds = Value::asset("WorldLevelSO");
  const Texts faces = textsOf(every(worlds["skeletonDataAssetClasses"], "characterName"));
  std::set<std::tuple<int, int, int>> levels;
  for (const WorldLevelConfig& level : DataManager::WorldLevelConfigData) {
    const Value row = Value::row(level, "WorldLevelConfig");
    row.need(levels.emplace(level.worldId, level.level, level.difficulty).second, "this level stands twice");
    row.need(realmHasLevel(level.rolejingjie, level.roleLevel), "the realm has no such level");
    // Rewards lie in lists read side by side: name and count for the certain ones, and name, count
    // and chance for the drawn ones.
    row.need(level.awardMustList.size() == level.awardMustCountList.size() &&
                 level.awardRandomList.size() == level.awardRandomCountList.size() &&
                 level.awardRandomList.size() == level.randomProbability.size(),
             "the lists of rewards differ in length");
    for (int wave : {1, 2, 3}) {
      // Four increases are asked for even when the wave has no enemies.
      const Texts enemies = row[format("enemy_{0}", wave)].texts();
      row.need(enemies.size() <= 5 && row[format("increase_{0}", wave)].size() == 4,
               "a wave has up to 5 enemies and 4 increases");
      for (const std::string& enemy : enemies) row.need(contains(faces, enemy), enemy + " has no face in WorldLevelSO");
    }
  }
  // The set holds each level once, so a level entered twice does not make up for one that is
  // absent. Ten worlds need 10 * 31 * 2 = 620.
  worlds.need(levels.size() == worlds["世界地图名字List"].size() * 31 * 2, "each world has 31 levels, plain and hard");
  // A line of the plot belongs to a level at difficulty 0, the plain one. It may go without a
  // face, but a face that is named must be among those of WorldLevelSO.
  for (const WorldLevelPlotConfig& line : DataManager::WorldLevelPlotConfigData)
    Value::row(line, "WorldLevelPlotConfig")
        .need(levels.contains({line.worldId, line.level, 0}) &&
                  (line.skeletonDataAssetName.empty() || contains(faces, line.skeletonDataAssetName)),
              "no such level, or no such face");
}

// Tests the tower, the chests of the 秘境, the bosses of the week and the tiers of the seasons.
void challenges() {
  const auto& floors = DataManager::StupasConfigData;
  // Floor 7 is either the row "7" or the rows "7_1" and "7_2". Neither is wrong, and so are all
  // three together.
  for (int floor = 1; floor <= 100; ++floor)
    need(floors.ContainsKey(toText(floor)) !=
             (floors.ContainsKey(format("{0}_1", floor)) && floors.ContainsKey(format("{0}_2", floor))),
         "configData/StupasConfig", format("floor {0} is one fight or two chests", floor));
  // Difficulty holds two numbers, the realm and the level within it; at() stops the rule when a
  // row has fewer.
  for (const StupasConfig& floor : floors)
    Value::row(floor, "StupasConfig")
        .need(realmHasLevel(floor.Difficulty.at(0), floor.Difficulty.at(1)) &&
                  floor.awardName.size() == floor.awardCount.size(),
              "no such level, or rewards without counts");
  // Adds up the rates for each difficulty. The difficulties asked for are listed by hand, and one
  // without any row reads as 0 and is reported.
  std::map<int, float> chests;
  for (const 秘境难度宝箱Config& prize : DataManager::秘境难度宝箱ConfigData) chests[prize.Difficulty] += prize.Rate;
  for (int difficulty : {0, 1, 2, 3, 4, 5, 6, 7, 100})
    need(std::abs(chests[difficulty] - 1) < 1e-4, "configData/秘境难度宝箱Config",
         format("the rates of difficulty {0} do not add up to 1", difficulty));
  const Value days = Value::asset("SkillTrainingSingletonSO")["每日可挑战Boss"];
  days.need(days.size() == 7, "one entry for each day of the week");

  Texts tiers;
  // Only rewards of the type 分数 make up the ladder. Their tiers have to be those of the board
  // BattleRank, name by name and in the same order.
  for (const Value& row : Value::asset("XianMenSO")["仙门赛季奖励数据"].list()) {
    row.need(mentions(row["tier"], "_"), "a tier without its step is never earned");
    if (row["type"].text() == "分数") tiers.push_back(row["tier"].text());
  }
  for (const Value& board : Value::asset("LocalServicesSO")["boards"].list())
    if (board["slug"].text() == "BattleRank")
      board.need(textsOf(board["tiers"].column("name")) == tiers, "other tiers than XianMenSO");
}

// ---- shops and gifts ------------------------------------------------------------------------------------------------

Values goodsIn(const Value& shop) {
  // Goods can lie at any depth of a shop; whatever has a 商品名 that is not empty counts as one.
  Values all;
  shop.walk([&](std::string_view, const Value& goods) {
    if (goods.has("商品名") && !goods["商品名"].text().empty()) all.push_back(goods);
  });
  return all;
}

void shopsAndDraws() {
  // What was bought is counted by name, in the exchanges by name and price.
  const auto nameOf = [](const Value& goods) { return goods["商品名"].text(); };
  // Makes texts such as "灵木 for 10 灵石", so an exchange may offer the same thing twice at different
  // prices.
  const auto offerOf = [&](const Value& goods) {
    return format("{0} for {1} {2}", nameOf(goods), goods["价格"]["count"].text(), goods["价格"]["item"].text());
  };
  // The goods of both shops are compared as one list, so a name may not stand in each of them. The
  // exchanges join only after that test, because they go by another rule.
  Values sold = goodsIn(Value::asset("ShoppingSO"));
  std::ranges::copy(goodsIn(Value::asset("XianMenSO")), std::back_inserter(sold));
  unique(sold, nameOf);
  for (const Value& exchange : Value::asset("DuiHuanSO")["_duiHuanSoDatas"].list()) {
    // Each exchange is compared within itself: two exchanges may make the same offer.
    const Values offers = goodsIn(exchange);
    unique(offers, offerOf);
    std::ranges::copy(offers, std::back_inserter(sold));
  }
  // Applies to shops and exchanges together. A price of 0 is allowed only if 每次可兑换次数 is 1, or it
  // could be taken again and again.
  for (const Value& goods : sold)
    goods.need(goods["价格"]["count"].number() > 0 || goods["每次可兑换次数"].number() == 1,
               "what is free can be taken once");
  const Value shelves = Value::asset("ShoppingSO")["资源商店"];
  // These shelves are found by their titles, so a new title in the content would leave the button
  // without its target.
  for (const char* title : {"灵石", "补天石", "金丝绸"})
    shelves.need(contains(textsOf(shelves.column("标题")), title), format("前往 looks for {0}", title));
  unique(Value::asset("DuiHuanSO")["_duiHuanSoDatas"].column("duiHuanType"));
  // The order of the pools matters: whatever else is open, the first one has to be. Their names
  // must differ within one kind of draw.
  for (const char* draw : {"DrawHumanUpPoolSO", "DrawSkillUpPoolSO", "DrawSkinUpPoolSO"}) {
    const Value pools = Value::asset(draw)["pools"];
    pools.need(pools.list().at(0)["是否正在可用"].number(), "the first pool is always open");
    unique(pools.column("抽池名字"));
  }
}

void gifts() {
  const Value coupons = Value::asset("DianQuanSO")["点券抽取概率"],
              qualities = Value::asset("PengLaiSO")["品质概率List"];
  addsUp(coupons, coupons.column("Probability"), 1);
  addsUp(qualities, qualities.column("概率"), 1);
  // These chances are whole parts of 10000, so 2500 is a quarter, and each kind of box adds up by
  // itself.
  for (const Value& kind : Value::asset("TimeBoxSingletonSO")["时间宝箱奖励总列表"].list())
    addsUp(kind, every(kind, "万分比概率"), 10000);
  // The rewards of the pass, and of both funds below, must stand in rising order, since the levels
  // are compared by their place in the list.
  countsFromOne(Value::asset("TongXingZhengSO")["通行证奖励"].column("level"));
  for (const char* fund : {"宗门建设基金", "弟子修炼基金"})
    countsFromOne(Value::asset("JiJinSO")[fund].column("level"));
  for (const char* tasks : {"TXZTaskSO", "SimpleTaskSO"}) {
    unique(every(Value::asset(tasks), "taskDesc"));
    // A count of 0 would be reached before the player has done anything.
    for (const Value& count : every(Value::asset(tasks), "needCount"))
      count.need(count.number() > 0, "done before it begins");
  }
  for (const Value& kind : every(Value::asset("TXZTaskSO"), "通行证任务类型"))
    kind.need(kind.text() != "参与仙门大会", "nothing counts it");

  const Value mail = Value::asset("MailSO"), services = Value::asset("LocalServicesSO");
  unique(mail["_mailDatas"].column("mailId"));
  // Mail and login awards can come early in the game, so they may not give what a step of the
  // tutorial has the player earn.
  for (const Value& early : {mail["_mailDatas"], Value::asset("LoginAwardSO")})
    for (const Value& item : every(early, "item"))
      item.need(item.text() != "灵木" && item.text() != "水稻", "the tutorial would skip the step that earns it");
  unique(services["giftCodes"].column("code"));
  // Two ways to name an item: letters use its Slug, gift codes its Name. Both lists are gathered
  // in one pass and each is used for its own kind below.
  Texts slugs, names;
  for (const Value& item : Value::assets("ItemSO"))
    slugs.push_back(item["Slug"].text()), names.push_back(item["Name"].text());
  for (const Value& item : every(services["letters"], "name"))
    item.need(contains(slugs, item.text()), "no item has this Slug");
  for (const Value& item : every(services["giftCodes"], "name"))
    item.need(contains(names, item.text()), "no such item");
}

}  // namespace

// Each rule runs under a guard of its own and gathers what it needs by itself, so their order does
// not matter. A new rule takes effect only when it is entered here, and it must be a function
// without arguments or result like the others.
void checkRules() {
  for (auto rule : {items, buildings, missions, research, moodsAndEvents, disciples, skills, libraries, kinds, bodies,
                    windows, campaign, challenges, shopsAndDraws, gifts})
    guarded("a rule", rule);
}
