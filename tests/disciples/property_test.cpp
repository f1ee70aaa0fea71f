/*
 * Checks how a Property works out its value from permanent and temporary offsets, how it explains
 * that value in text, and how PropertiesDict stores, clones and saves properties. Offsets are kept
 * under the name of their source, and a change may be told to wait for a later calculation.
 * Permanent offsets survive saving, temporary ones do not.
 */
#include "disciples/property.h"

#include "engine/files/json.h"
#include "engine/testing/driver.h"

namespace {

// The sums of x, y and z and the product of the w factors give x * y * w + z. In the second case
// that is 15 * 1.2 * 1.5 + 3 = 30. A lock replaces the formula, and permanent offsets are searched
// for one first.
TEST(Property, CombinesItsOffsets) {
  struct {
    const char* name;
    std::vector<MyVector5> permanent, temporary;
    float value;
  } cases[] = {
      {"nothing", {}, {}, 0},
      {"base, trait, buff and bonus", {{10, 1, 0, 1}, {0, 0.2f}}, {{0, 0, 0, 1.5f}, {5, 0, 3}}, 30},
      {"factors multiply, 0 is none", {{10, 1, 0, 0.9f}, {0, 0, 0, 1.1f}, {0, 0, 0, 0}}, {}, 9.9f},
      {"without a ratio only the extra counts", {{10, 0, 4}}, {}, 4},
      {"the first lock decides", {{10, 1}, {.k = 7, .lockValueIsK = true}}, {{.k = 8, .lockValueIsK = true}}, 7},
  };
  for (const auto& c : cases) {
    Property property;
    for (size_t i = 0; i < c.permanent.size(); ++i) property.AddPropertyPrepOffset(toText(i), c.permanent[i]);
    // Both loops use the names "0", "1" and so on, so this also needs the two lists to keep their
    // names apart.
    for (size_t i = 0; i < c.temporary.size(); ++i) property.AddPropertyTempOffset(toText(i), c.temporary[i]);
    EXPECT_FLOAT_EQ(property.Value(), c.value) << c.name;
  }
}

TEST(Property, ASourceCountsOnceAndTakesItsOwnBack) {
  Property property(PropertyType::攻击, 10);
  property.AddPropertyTempOffset("鼓", {.z = 5});
  property.AddPropertyTempOffset("鼓", {.z = 5});
  property.AddPropertyTempOffset("锁", {.k = 3, .lockValueIsK = true});
  EXPECT_EQ(property.Value(), 3);
  // 鼓 stands before 锁, so its new lock is found first. Updating it instead of adding moves it
  // behind 锁, whose 3 then decides.
  property.AddPropertyTempOffset("鼓", {.k = 1, .lockValueIsK = true});
  EXPECT_EQ(property.Value(), 1) << "it keeps its place";
  property.UpdatePropertyTempOffset("鼓", {.k = 1, .lockValueIsK = true});
  EXPECT_EQ(property.Value(), 3) << "it is the last one now";
  property.RemovePropertyTempOffset("锁");
  property.RemovePropertyTempOffset("鼓");
  property.RemovePropertyTempOffset("没有");
  EXPECT_EQ(property.Value(), 10);
}

TEST(Property, WaitsForItsCalculationWhenToldTo) {
  PropertiesDict table;
  table.AddProperty(PropertyType::防御, Property(PropertyType::防御, 1));
  Property& attack = table[PropertyType::攻击];
  // The reference to attack was taken before this removal and must still be valid after it.
  table.RemoveProperty(PropertyType::防御);
  attack.AddBaseValue(10);
  attack.AddPropertyTempOffset("鼓", {.z = 5}, false);
  EXPECT_EQ(table.Value(PropertyType::攻击), 10);
  // The clone calculates afresh and counts the waiting 5, while the source still shows 10.
  EXPECT_EQ(table.DeepClone().Value(PropertyType::攻击), 15);
  attack.UpdatePropertyPrepOffset("丹", {.x = 1}, false);
  EXPECT_EQ(attack.Value(), 16) << "permanent ones count at once";
  attack.ClearPropertyPrepOffset();
  // The base is itself a permanent offset, so clearing removes it too and leaves the drum's 5.
  EXPECT_EQ(attack.Value(), 5);
}

TEST(Property, ExplainsItself) {
  struct {
    PropertyType type;
    float base;
    std::vector<std::pair<const char*, MyVector5>> offsets;
    // A lock takes over the short line but is one entry among others in the long form; an empty
    // offset appears in neither.
    const char *line, *lines;
  } cases[] = {
      {PropertyType::会心倍率, 1.5f, {}, "基础+150.000%", "基础：150.0%"},
      {PropertyType::攻击,
       12,
       {{"力大如牛", {0, 0.1f}}, {"觉醒", {2.4f}}, {"空", {}}},
       "基础12(力大如牛+10.000%)(觉醒+2.40)",
       "基础：12|力大如牛：+10.000%|觉醒：+2.40"},
      {PropertyType::会心,
       10,
       {{"特训", {-1, 5, 0, 2}}},
       "基础10(特训-1.00+5.000%×2.00)",
       "基础：10|特训：-1.00+5.000%×2.00"},
      {PropertyType::防御, 3, {{"石化", {.k = 99, .lockValueIsK = true}}}, "锁定为 99", "基础：3|石化：锁定值:99"},
  };
  for (const auto& c : cases) {
    Property property(c.type, c.base);
    for (const auto& [name, offset] : c.offsets) property.AddPropertyPrepOffset(name, offset);
    EXPECT_EQ(property.GetDescription(), c.line);
    std::string lines;
    for (const std::string& line : property.GetDescription_2()) lines += (lines.empty() ? "" : "|") + line;
    EXPECT_EQ(lines, c.lines);
  }
}

TEST(PropertiesDict, KeepsPermanentOffsetsAndKnowsItsKindsAgain) {
  PropertiesDict dict;
  EXPECT_EQ(dict.Value(PropertyType::攻击), 0);
  Property& attack = dict[PropertyType::攻击];
  // Indexing creates a missing entry, so this fills the table with every kind while attack is
  // still held by reference.
  for (const EnumValue& type : enumerationOf(PropertyType{}).values()) dict[static_cast<PropertyType>(type.value)];
  attack.SetBaseValue(8);
  dict[PropertyType::会心倍率].SetBaseValue(2);
  attack.AddPropertyTempOffset("鼓", {.z = 5});
  EXPECT_EQ(dict.Value(PropertyType::攻击), 13) << "references outlive new entries";

  auto back = fromJson<PropertiesDict>(toJson(dict));
  ASSERT_TRUE(back);
  back->Calculation();
  // 13 before saving, 8 after: the drum's temporary 5 is not written.
  EXPECT_EQ(back->Value(PropertyType::攻击), 8);
  EXPECT_EQ((*back)[PropertyType::会心倍率].GetDescription(), "基础+200.000%");
}

}  // namespace
