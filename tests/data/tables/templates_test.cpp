/*
 * Loads hand-written templates and table text from a temporary folder, to pin down which entries a
 * table takes and which it passes over.
 */
#include "../shelf.h"
#include "core/kro_behaviour.h"
#include "data/tables/data_manager.h"
#include "data/tables/template_table.h"
#include "engine/testing/driver.h"

namespace {

TEST(TemplateTable, FindsTemplatesOfOneClassByName) {
  Shelf shelf;
  std::filesystem::create_directories(shelf.folder + "/Prefabs");
  std::ofstream(shelf.folder + "/Prefabs/Skill.xml") << R"(<folder>
    <object name="毒击"><SimpleKroBehaviour/></object><object name="木桩"/><object name="熊抱"><SimpleKroBehaviour/></object>
  </folder>)";
  Driver game({.assets = shelf.folder});
  TemplateTable<SimpleKroBehaviour> skills;
  skills.Load("Prefabs/Skill", "SimpleKroBehaviour");
  EXPECT_EQ(skills.Count(), 2);
  EXPECT_EQ(skills["熊抱"], skills.At(1));
  EXPECT_TRUE(skills["毒击"]->object().dormant());
  // 木桩 is in the file but lacks the component, so the table does not know it.
  EXPECT_EQ(skills["木桩"], nullptr);
  // Loading for a class that none of the templates has keeps the two found before.
  skills.Load("Prefabs/Skill", "NotThereYet");
  EXPECT_EQ(skills.Count(), 2);
}

TEST(ConfigTable, EveryKindOfLineBreakEndsARow) {
  Shelf shelf;
  std::filesystem::create_directories(shelf.folder + "/configData");
  // \r\n is one break and \r\r is two. The row without an ID is skipped, and the empty line after
  // 丙 ends the table, so 丁 is not read.
  std::ofstream(shelf.folder + "/configData/Sects.txt") << "1&甲\r2&乙\r\n&skipped\n3&丙\r\r4&丁";
  Driver game({.assets = shelf.folder});
  ConfigTable<SectConfig> table;
  table.Load("Sects");
  std::string names;
  for (const SectConfig& row : table) names += row.Name;
  EXPECT_EQ(names, "甲乙丙");
}

}  // namespace
