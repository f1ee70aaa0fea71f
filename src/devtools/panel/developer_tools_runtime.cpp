/*
 * Turns typed fields and buttons into grants of items, buildings and skills, and into short cuts
 * through fights and the tutorial. At the start each input field is bound to a member, and the
 * button handlers read those members, not the fields. The grants that take a name check their
 * input before they touch a store, and log what they refuse. Visibility is not pushed by events
 * but set again in each frame.
 */
#include "devtools/panel/developer_tools_runtime.h"

#include <utility>

#include "battle/skill.h"
#include "buildings/build_es_manager.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "core/parse_int.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "data/tables/prefab_manager.h"
#include "disciples/skill_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "modes/training/training_map_manager.h"
#include "scenes/launcher.h"
#include "story/tutorial/game_process_manager.h"
#include "world/player.h"

REFLECT(DeveloperToolsRuntime) {
  AUTHORED(selectedItemName, itemCount, selectedBuildingName, buildingLevel, buildingIsComplete, getSkillName,
           getSkillLevel, showTools, uiScale);
  AUTHORED(area, tools, itemNameField, itemCountField, buildingNameField, buildingLevelField, skillNameField,
           skillLevelField, completeToggle);
  METHODS(ToggleTools, GiveBaseMaterialsPackage, GiveSkillEssencePackage, GetItemOnClick, GetBuildingOnClick,
          GetSkillOnClick, WinTower, WinTraining, SkipTutorial, UpgradeGuardianStone, RestoreAttempts);
}

// ---- the controls -------------------------------------------------------------------------------------------------

void DeveloperToolsRuntime::onStart() {
  area->setLocalScale({uiScale, uiScale, 1});
  Bind(*itemNameField, selectedItemName);
  Bind(*itemCountField, itemCount);
  Bind(*buildingNameField, selectedBuildingName);
  Bind(*buildingLevelField, buildingLevel);
  Bind(*skillNameField, getSkillName);
  Bind(*skillLevelField, getSkillLevel);
  completeToggle->setSilently(buildingIsComplete);
  completeToggle->valueChanged.add(this, [this](bool on) { buildingIsComplete = on; });
}

void DeveloperToolsRuntime::onFrame() {
  // Set afresh in each frame, so whoever changes the debug flag or `showTools` need not tell the
  // panel.
  area->setActive(Launcher::isDebug);
  tools->setActive(showTools);
}

void DeveloperToolsRuntime::ToggleTools() { showTools = !showTools; }

// The listener keeps a reference to `text`, so pass a member that lives as long as the
// subscription, never a local. The field is filled before the listener is added, so the first
// value does not come back through it. Spaces around a typed name are cut off, as the grants look
// names up exactly as they stand.
void DeveloperToolsRuntime::Bind(InputField& field, std::string& text) {
  field.set(text);
  field.textChanged.add(this, [&text](const std::string& typed) { text = trim(typed); });
}

void DeveloperToolsRuntime::Bind(InputField& field, int& number) {
  field.set(toText(number));
  // Text that does not parse, such as an empty field halfway through typing, leaves the last good
  // number in place.
  field.textChanged.add(this, [&number](const std::string& typed) { number = ParseInt32(typed).value_or(number); });
  // The field is rewritten only when editing ends. With 12 stored and the field cleared, 12 comes
  // back then; doing it at each change would fight the typist.
  field.editEnded.add(this, [&field, &number](const std::string&) { field.set(toText(number)); });
}

// ---- grants -------------------------------------------------------------------------------------------------------

void DeveloperToolsRuntime::GiveBaseMaterialsPackage() {
  static constexpr std::pair<std::string_view, int> package[] = {
      {"灵石", 100000}, {"灵木", 100},      {"锻石", 100},      {"普通修为丹", 100},  {"中级修为丹", 50},
      {"五色锻石", 50}, {"五色灵木", 50},   {"五色玄铁", 50},   {"洗髓液", 50},       {"玄铁", 100},
      {"青草膏", 100},  {"稳定的方块", 20}, {"九龙飞升丹", 20}, {"1分钟加速符", 200}, {"挑战令", 50},
      {"比武令", 10},   {"招募令", 100},    {"金丝绸", 30000},  {"功法抽取券", 100}};
  for (const auto& [item, count] : package) PlayerItemData::AddCount(item, count, true);
  logDebug("基础材料大礼包已发放");
}

void DeveloperToolsRuntime::GiveSkillEssencePackage() {
  using enum SkillType;
  static constexpr std::pair<std::string_view, int> grades[] = {{"玄级", 20}, {"地级", 10}, {"天级", 5}};
  // The item's name is put together from the grade, the type as `format` writes it, and 精髓: 地级
  // with 剑类功法 is meant to give 地级剑类功法精髓. Renaming an enumerator can therefore break the match with
  // the item. Five types in three grades make 15 items, 35 pieces for each type.
  for (SkillType type : {剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法})
    for (const auto& [grade, count] : grades) PlayerItemData::AddCount(format("{0}{1}精髓", grade, type), count, true);
  logDebug("功法精髓大礼包已发放");
}

void DeveloperToolsRuntime::GetItem(const std::string& itemName, int count) {
  if (count < 1 || itemName.empty()) return logError("未输入有效的物品名字或数量无效。");
  PlayerItemData::AddCount(itemName, count, true);
  logDebug("成功获取{0}个{1}", count, itemName);
}

void DeveloperToolsRuntime::GetBuilding(const std::string& buildingName, int level, bool isComplete) {
  // The prefab serves only to check the request: a null means that the name is unknown, and its
  // type tells which levels exist.
  const Building* building = PrefabManager::buildings[buildingName];
  if (!building) return logError("未输入有效的建筑名字。");
  const auto* levelled = dynamic_cast<const LevelledBuilding*>(building);
  // A building without levels accepts level 1 alone. A levelled one whose MaxLevel() is 0 still
  // accepts 1, because the limit is never taken below that.
  const int highest = levelled ? std::max(levelled->MaxLevel(), 1) : 1;
  if (level < 1 || level > highest) return logError("{0}没有{1}级。", buildingName, level);
  // Looked up after the checks, so that a wrong name or level is logged even in a scene without a
  // storage.
  const auto storage = BuildESManager::singleton();
  if (!storage) return;
  storage->AddUnbuiltBuilding(buildingName, isComplete, level, !isComplete, true);
  logDebug("成功获取建筑：{0}", buildingName);
}

void DeveloperToolsRuntime::GetSkill(const std::string& skillName, int level) {
  const Skill* skill = PrefabManager::skills[skillName];
  if (!skill) return logError("未输入有效的功法名字。");
  if (level < 1 || level > skill->maxUpgrade) return logError("{0}没有{1}级。", skillName, level);
  if (const auto library = SkillSystem::singleton()) library->AddSkillData(skillName, level, true);
}

// ---- short cuts ---------------------------------------------------------------------------------------------------

void DeveloperToolsRuntime::WinTower() {
  if (const auto map = StupasTowerMap::singleton()) map->DeathAllEnemy();
}

void DeveloperToolsRuntime::WinTraining() {
  if (const auto map = TrainingMap::singleton()) map->DeathAllEnemy();
}

void DeveloperToolsRuntime::SkipTutorial() {
  if (const auto tutorial = GameProcessManager::singleton()) tutorial->JumpProcess(GameProcessFlag::新手引导全部结束);
}

void DeveloperToolsRuntime::UpgradeGuardianStone() {
  const auto stone = SectGuardianStone::singleton();
  // The stone is tested for null before its level is asked. A Player is taken for granted wherever
  // a stone stands.
  if (stone && !stone->isMaxLevel()) Player::singleton()->LevelUpBuild(stone);
}

void DeveloperToolsRuntime::RestoreAttempts() { PlayerDailySystem::FlushEveryDayTime("SkillTrainingCanvas", 3); }
