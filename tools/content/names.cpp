// Much content names other content by a plain text, which no loader can follow.
#include <algorithm>
#include <set>

#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/figures/figure_data.h"
#include "engine/sound/audio_clip.h"
#include "engine/world/calls.h"
#include "value.h"

namespace {

using Names = std::set<std::string, std::less<>>;

// One kind of content that is named by text: the names that exist, the fields that hold such a
// name, and the names the code itself asks for. The last two are lists parted by single spaces.
struct Sort {
  const char* what;
  Names names;
  const char* fields;         // those that name one
  const char* lookedUp = "";  // what the code asks for by name
};

// Takes the name of the top object, not that of the file, so a template counts under the name it
// bears in the game.
Names templatesIn(std::string_view folder) {
  Names names;
  for (const Object* top : Resources::loadTemplates(folder)) names.insert(top->name);
  return names;
}

Names items() {
  Names names;
  for (const Value& item : Value::assets("ItemSO")) names.insert(item["Name"].text());
  return names;
}

// A skin is known if any front figure has it. The figure is found as the owner's name with
// "_front", such as woman_front; a body without a figure of that name adds nothing.
Names skins() {
  Names names, owners = templatesIn("Prefabs/Body");
  owners.insert({"man", "woman"});
  for (const std::string& owner : owners)
    if (const auto* figure = Resources::load<FigureData>(owner + "_front"))
      for (const FigureSkin& skin : figure->skins()) names.insert(skin.name());
  return names;
}

// Sources go by a part of an item's name, and the story has faces without a body.
bool namesLoosely(const Value& value) {
  // Fields that share a name with a checked one but do not hold an exact name. They go on to the
  // checks for plain text.
  return value.liesIn("ShowWhereToGetItCanvas.unitData") || value.liesIn("skeletonDataAssetClasses");
}

// To have a new field checked, enter its name in the third place of its sort. A field may belong
// to one sort only, as the last one entered wins. Adjoining literals are joined as they stand, so
// each needs its space at the end, or two names melt into one that matches nothing.
std::vector<Sort> sorts() {
  return {
      {"item", items(),
       "item itemName argItemName exchangeName freeName1 freeName2 name1 name2 priceItem 消耗道具 物品 输出物品 "
       "合成材料 "
       "不需要显示持有数的物品 顶部资源显示列表 ItemNeed awardName awardMustList awardRandomList Item",
       "灵石 补天石 行动力 声望 修为 灵木 锻石 水稻 米饭 招募令 高级招募令 天骄弟子招募令 挑战令 比武令 仙门令 "
       "低级修为丹 普通修为丹 "
       "中级修为丹 功法抽取券 金丝绸 1分钟加速符 10分钟加速符 30分钟加速符 1小时加速符 12小时加速符 24小时加速符 "
       "根骨丹 普通孟婆汤 "
       "卓越孟婆汤 天骄孟婆汤 传奇孟婆汤 普通通脉神丹 优秀通脉神丹 卓越通脉神丹 天骄通脉神丹 传奇通脉神丹 功法升阶碎片 "
       "替身战斗符 "
       "随机材料包裹 玄铁 洗髓液 青草膏 稳定的方块 九龙飞升丹 五色灵木 五色锻石 五色玄铁 点券 仙缘 仙门积分 秘境点数 "
       "红包 宗门周卡 "
       "宗门月卡 宗门永久卡"},
      {"building", templatesIn("Prefabs/Buildings"), "buildName buildNames buildingName factoryName 特定工作建筑",
       "宗门大门 宗门大殿 宗门守护石 藏宝阁 废弃的宗门守护石 废弃的宗门大殿 废弃的藏宝阁 灵树 锻石场 农田 伙房 居所 "
       "哨阁 修炼台 藏经阁 "
       "玄铁矿 药田 鱼池 制药坊 洗髓池 雕刻堂 炼丹炉 勘地司 观天司 炼丹殿 委托板 交易阁 建造中的建筑 清除小石头 "
       "清除枯木 清除枯木桩 "
       "清除枯木柱 清除枯草 清除地块 默认地块"},
      {"skill", templatesIn("Prefabs/Skill"), "skillName skillNames",
       "基础剑法 基础弓法 基础拳法 基础术式 基础枪法 基础飞剑 基础治疗 默认攻击 毒击"},
      {"personality", templatesIn("Prefabs/Personality"), "personalities", "加倍努力 喜欢委托 讨厌委托"},
      {"talent", templatesIn("Prefabs/Talent"), "talents", "灵力丧失 不育不孕 普攻大师"},
      {"body", templatesIn("Prefabs/Body"), "characterName 特殊角色UpPool bossName bossList enemy_1 enemy_2 enemy_3",
       "manBody womanBody 素女 金蝉子 野猪 帝江 黑熊王 虎力大仙 万年树妖 泰坦石像 九尾妖狐 饕餮 年兽 远古巨偶"},
      {"effect", templatesIn("Prefabs/GraphicEffect"),
       "hitEffect effectName selfEffect footEffect handEffect methodEffect"},
      {"release", templatesIn("Prefabs/skillReleases"), "skillReleasePrefabName"},
      {"research", templatesIn("Linked/科技"), "nodeName"},
      {"skin", skins(), "brow hair eye clothes skinName NoDrawSkinList"},
  };
}

// From U+4E00 to U+9FFF, which leaves out Chinese punctuation; checkTyping relies on that.
bool chinese(char32_t c) { return c >= U'一' && c <= U'鿿'; }

// Decodes the bytes to whole characters first, since neighbours have to be compared and a Chinese
// character takes several bytes.
void checkTyping(const Value& value) {
  std::u32string text;
  const std::string bytes = value.text();
  for (size_t at = 0; at < bytes.size();) text += nextCharacter(bytes, at);
  const auto among = [](std::u32string_view marks, char32_t c) { return marks.find(c) != marks.npos; };
  for (size_t i = 1; i < text.size(); ++i) {
    // A half-width mark is wrong only right beside a Chinese character: the comma in "灵木 1,280"
    // stands between digits and passes.
    const char32_t a = text[i - 1], b = text[i];
    if ((chinese(a) && among(U",;!?\"", b)) || (among(U",;!?\"", a) && chinese(b)))
      value.need(false, "half-width punctuation");
    // The second list lacks ！ and ？, so "？！" and "！！" pass while "。。" and "！。" are reported.
    if (among(U"，。！？；：", a) && among(U"，。；：", b)) value.need(false, "doubled punctuation");
  }
  // Compares counts only: each opening mark needs a closing one somewhere in the same text.
  for (std::u32string_view pair : {U"“”", U"【】", U"（）", U"《》"})
    value.need(std::ranges::count(text, pair[0]) == std::ranges::count(text, pair[1]), "an open quote or bracket");
}

// Walks through values, trees and tables and tests each text by the field it stands in. Building
// it gathers the names of all sorts, so one Reader serves the whole check.
class Reader {
 public:
  // sortOf_ keeps pointers into sorts_, so sorts_ must not change or move afterwards. The loop
  // also tests the other direction, that what the code asks for exists; an empty name comes from a
  // sort without such a list.
  Reader() {
    for (const Sort& sort : sorts_) {
      for (std::string_view field : split(sort.fields, ' ')) sortOf_[field] = &sort;
      for (std::string_view name : split(sort.lookedUp, ' '))
        need(name.empty() || sort.names.contains(name), name, format("the code looks for this {0}", sort.what));
    }
  }

  // `caller`: where calls start from, once the tree is whole.
  void read(const Value& whole, Object* caller = nullptr) const {
    whole.walk([&](std::string_view field, const Value& value) {
      if (value.isWord() && !value.text().empty()) readText(field, value, caller);
    });
  }

  // Each component is read with its own object as the caller of its calls, but only if the tree is
  // whole. In other trees the caller is null.
  void read(Object& tree, const std::string& place, bool whole) const {
    for (Component* component : tree.components())
      read({*component, format("{0} {1}", place, component->classInfo().name())}, whole ? &tree : nullptr);
    for (Object* child : tree.children()) read(*child, place + "/" + child->name, whole);
  }

  template <class Row>
  void read(const ConfigTable<Row>& table, std::string_view name) const {
    need(table.Count() > 0, name, "the table is empty");
    for (const Row& row : table) read(Value::row(row, name));
  }

 private:
  // The first test that fits the field decides: calls, then sorts, then music and sounds. Only
  // what is left is taken for prose and tested for its typing, so a name is not blamed for
  // punctuation.
  void readText(std::string_view field, const Value& value, Object* caller) const {
    const std::string text = value.text();
    if (namesCalls(field)) {
      const std::string fault = faultOfCalls(text, caller);
      return value.need(fault.empty(), fault);
    }
    // An itemName of "灵木" leads to the sort "item" and must be among its names. "NULL" stands for
    // no name.
    if (const auto sort = sortOf_.find(field); sort != sortOf_.end() && text != "NULL" && !namesLoosely(value))
      return value.need(sort->second->names.contains(text), format("no such {0}: {1}", sort->second->what, text));
    if (field == "bgmName") return value.need(Resources::load<AudioClip>("SFX/BGM/" + text), "no such music: " + text);
    // A field ending in 音效 that holds "x" must lead to SFX/x_0. Here the word for none is "Null",
    // in another spelling than above.
    if (field.ends_with("音效") && text != "Null")
      return value.need(Resources::load<AudioClip>(format("SFX/{0}_0", text)), "no such sound: " + text);
    checkTyping(value);
  }

  // Declared before sortOf_, which points into it.
  const std::vector<Sort> sorts_ = sorts();
  std::map<std::string_view, const Sort*> sortOf_;
};

}  // namespace

// Templates below UI/ and scenes count as whole, so the targets of their calls can be looked up;
// the others are read without a caller. Tables are read only if they are entered here, so a new
// one whose texts name content needs its own line.
void checkNames(const std::vector<Object*>& scenes) {
  const Reader reader;
  for (const Value& asset : Value::assets("Asset")) reader.read(asset);
  for (const std::string& path : allTemplates())
    reader.read(*Resources::loadTemplate(path), path, path.starts_with("UI/"));
  for (Object* tree : scenes) reader.read(*tree, "Scenes: " + tree->name, true);
  reader.read(DataManager::RoleBubbleConfigData, "RoleBubbleConfig");
  reader.read(DataManager::StageConfigData, "StageConfig");
  reader.read(DataManager::StupasConfigData, "StupasConfig");
  reader.read(DataManager::WorldLevelConfigData, "WorldLevelConfig");
  reader.read(DataManager::WorldLevelPlotConfigData, "WorldLevelPlotConfig");
  reader.read(DataManager::秘境难度宝箱ConfigData, "秘境难度宝箱Config");
}
