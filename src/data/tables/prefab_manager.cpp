/*
 * Fills the template tables from their folders and answers lookups of shared assets. Init loads
 * the buildings first, through LoadBuildPrefab, then the other tables and the pictures, and yields
 * its progress in between. LoadBuildPrefab can also be called by itself beforehand; the flags in
 * loaded keep either from doing its work twice.
 */
#include "data/tables/prefab_manager.h"

#include "core/collections/text_map.h"
#include "core/per_game.h"
#include "engine/assets/resources.h"
#include "engine/draw/material.h"
#include "engine/draw/picture.h"

REFLECT(SpriteDictSO) { FIELDS(values, 灵根颜色); }
REFLECT(PrefabLib) {
  FIELDS(prefabFolderPath, prefabs, sos, sprites, childPrefabLibs, LoadPreafabs, LoadSos, LoadSprites);
}

namespace {

// Never for sale: they come with the sect.
constexpr std::string_view canNotBuilds[] = {"宗门大门", "宗门大殿", "宗门守护石", "藏宝阁"};

// ofType is indexed by the value of a BuildType. Its size of 7 matches the seven enumerators, so
// one more type needs a larger array.
struct Loaded {
  bool templates = false, buildings = false;
  std::vector<std::string> ofType[7], forSale;
  TextMap<Picture*> buildSprites;
};
PerGame<Loaded> loaded;

}  // namespace

// A type beyond the list gets the default Color. A negative one turns into a huge index and ends
// there too.
Color SpriteDictSO::GetColor(灵根Type type) const {
  const auto index = static_cast<size_t>(type);
  return index < 灵根颜色.size() ? 灵根颜色[index] : Color{};
}

void PrefabManager::LoadBuildPrefab() {
  if (std::exchange(loaded->buildings, true)) return;
  buildings.Clear();
  for (const EnumValue& type : enumerationOf(BuildType{}).values()) {
    // Load only appends, so the names added since belong to this type: with 12 before and 15
    // after, they are positions 12 to 14.
    const int before = buildings.Count();
    buildings.Load("Prefabs/Buildings/" + type.name, "Building");
    for (int i = before; i < buildings.Count(); ++i) loaded->ofType[type.value].push_back(buildings.NameAt(i));
  }
  // Runs after the loop above because it reads the lists filled there. The order here is the order
  // of the shop names, and buildings of other types are left out.
  for (BuildType type : {BuildType::Factory, BuildType::Functinal, BuildType::Special})
    for (const std::string& name : buildWithTypeDicCache(type))
      if (std::ranges::find(canNotBuilds, name) == std::end(canNotBuilds)) loaded->forSale.push_back(name);
}

bool PrefabManager::isLoadPrefab() { return loaded->buildings; }

Routine PrefabManager::Init() {
  // Set before the first yield, so a run begun while another still waits cannot clear half-filled
  // tables.
  if (std::exchange(loaded->templates, true)) co_return;
  LoadBuildPrefab();
  for (TemplateTableBase* table :
       std::initializer_list<TemplateTableBase*>{&enemies, &specialHumans, &skills, &personalities, &talents})
    table->Clear();
  // This folder is read twice: the class name decides which of its templates go into which table.
  enemies.Load("Prefabs/Body", "Animal");
  specialHumans.Load("Prefabs/Body", "SpecialHuman");
  skills.Load("Prefabs/Skill", "Skill");
  personalities.Load("Prefabs/Personality", "Personality");
  co_yield 0.7;
  talents.Load("Prefabs/Talent", "Talent");
  co_yield 0.8;
  spriteDict();
  co_yield 0.9;
  // An entry counts only by its first name and first picture; one that lacks either is skipped,
  // since [0] needs an element.
  if (auto* library = Resources::load<PrefabLib>("PrefabLibrary/建筑"))
    for (const PrefabLib::SpriteObject& entry : library->sprites)
      if (!entry.names.empty() && !entry.sprites.empty())
        loaded->buildSprites.emplace(entry.names[0], entry.sprites[0]);
  co_yield 1;
}

const std::vector<std::string>& PrefabManager::buildWithTypeDicCache(BuildType type) {
  return loaded->ofType[static_cast<size_t>(type)];
}

const std::vector<std::string>& PrefabManager::canBuildBuildingNames() { return loaded->forSale; }

Picture* PrefabManager::buildSprite(std::string_view building) {
  const auto found = loaded->buildSprites.find(building);
  return found == loaded->buildSprites.end() ? nullptr : found->second;
}

// Callers need no null check: without the asset they get an empty dictionary.
const SpriteDictSO& PrefabManager::spriteDict() {
  if (auto* dictionary = Resources::load<SpriteDictSO>("ScriptableObjects/图片字典")) return *dictionary;
  static const SpriteDictSO none;
  return none;
}

const Material* PrefabManager::sprite_white() { return Resources::load<Material>("Materials/sprite_white"); }
const Material* PrefabManager::sprite_white_outline() {
  return Resources::load<Material>("Materials/sprite_white_outline");
}

Ref<Object> PrefabManager::BodyTemplate(bool woman) {
  return Resources::loadTemplate(woman ? "Prefabs/Body/womanBody" : "Prefabs/Body/manBody");
}

const Asset* PrefabManager::LoadAsset(const Class& type, std::string_view path) { return Resources::load(type, path); }
