// The templates and shared assets that the game looks up by name, loaded once at the start.
//
//   if (Skill* skill = PrefabManager::skills["毒击"]) clone(*skill, &object());
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/collections/b_dictionary.h"
#include "data/tables/template_table.h"
#include "engine/assets/asset.h"

class Animal;
class Body;
class Building;
class HeChengTable;
class Personality;
class SkeletonDataAssetSO;
class Skill;
class SpecialHuman;
class Talent;
enum class 灵根Type : int;

ENUM(BuildType, Functinal, Factory, Special, Decorative, Ground, AutoFactory, AbandonedBuilding)

// Pictures by name: portraits, frames, elements, ranks.
class SpriteDictSO : public Asset {
  CLASS(SpriteDictSO, Asset)
 public:
  BDictionary<std::string, Picture*> values;
  std::vector<Color> 灵根颜色;

  Color GetColor(灵根Type type) const;  // white for none
};

// What a folder of templates holds beside them: the pictures of its buildings.
class PrefabLib : public Asset {
  CLASS(PrefabLib, Asset)
 public:
  struct SpriteObject {
    std::vector<std::string> names;
    std::vector<Picture*> sprites;
    RECORD(SpriteObject, names, sprites)
  };
  struct PrefabObject {
    Ref<Object> prefab;
    std::string name;
    RECORD(PrefabObject, prefab, name)
  };
  struct ScriptableObjectAsset {
    const Asset* so = nullptr;
    std::string name;
    RECORD(ScriptableObjectAsset, so, name)
  };
  std::string prefabFolderPath;
  std::vector<PrefabObject> prefabs;
  std::vector<ScriptableObjectAsset> sos;
  std::vector<SpriteObject> sprites;
  std::vector<const PrefabLib*> childPrefabLibs;
  bool LoadPreafabs = true, LoadSos = true, LoadSprites = true;
};

class PrefabManager {
 public:
  // Spread over a few frames; yields how far it is. A second run ends at once.
  static Routine Init();
  static void LoadBuildPrefab();
  static bool isLoadPrefab();  // whether the buildings are there

  static inline TemplateTable<Building> buildings;
  static inline TemplateTable<Animal> enemies;
  static inline TemplateTable<SpecialHuman> specialHumans;
  static inline TemplateTable<Skill> skills;
  static inline TemplateTable<Personality> personalities;
  static inline TemplateTable<Talent> talents;

  static const std::vector<std::string>& buildWithTypeDicCache(BuildType type);  // the names of that type
  static const std::vector<std::string>& canBuildBuildingNames();                // what the shop may offer
  static Picture* buildSprite(std::string_view building);                        // none for an unknown one
  static const SpriteDictSO& spriteDict();
  static const Material* sprite_white();
  static const Material* sprite_white_outline();
  template <class T>
  static bool TryGetSkill(std::string_view skillName, T*& skill) {
    return (skill = static_cast<const TemplateTable<std::remove_const_t<T>>&>(skills)[skillName]);
  }

  // These know classes of the floors above, and are defined beside them.
  static const SkeletonDataAssetSO& skeletonDataAssetSo();
  static FigureData* human_face();
  static FigureData* woman_face();
  static const Picture* GetFloorTile(std::string_view tileName, bool& isWater);  // none for what is no floor
  static bool IsWater(std::string_view tileName);

  // Written as manPrefab(); templates, so that only the caller has to know the class.
  template <class T = Body>
  static T* manPrefab() {
    return BodyTemplate(false)->get<T>();
  }
  template <class T = Body>
  static T* womanPrefab() {
    return BodyTemplate(true)->get<T>();
  }
  template <class T = HeChengTable>
  static const T* heChengTable() {
    return static_cast<const T*>(LoadAsset(T::staticClass(), "ScriptableObjects/碎片合成表"));
  }

 private:
  static Ref<Object> BodyTemplate(bool woman);
  static const Asset* LoadAsset(const Class& type, std::string_view path);
};
