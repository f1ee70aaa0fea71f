/*
 * Splits the name of a skin into its fields. Get runs Parse, which writes into the struct as it
 * goes and throws at the first mistake; Get catches that, so the fields read so far survive.
 */
#include "disciples/looks/skin_struct.h"

#include <stdexcept>

#include "data/tables/data_manager.h"

namespace {

[[noreturn]] void Fail(std::string_view message, std::string_view text) {
  throw std::runtime_error(std::string(message) + std::string(text));
}

int Whole(std::string_view text, std::string_view message, std::string_view shown) {
  const auto number = parseInt(text);
  if (!number) Fail(message, shown);
  return toInt(static_cast<double>(*number));
}

// Fills the record field by field, so that it keeps what stands before the mistake.
void Parse(std::string_view name, SkinStruct& skin) {
  // "toufa/gg_1_2_toufa_3" gives 部位 "toufa", 性别Str "gg", 文件编号 1, quality 2 and Number 3; the
  // second "toufa" is not stored.
  const auto halves = split(name, '/');
  if (halves.size() < 2) Fail("皮肤名字格式不正确 ", name);
  skin.部位 = halves[0];

  const auto fields = split(halves[1], '_');
  if (fields.size() < 4) Fail("皮肤信息格式不完整 ", halves[1]);
  skin.性别Str = fields[0];
  skin.文件编号 = Whole(fields[1], "文件编号无效 ", fields[1]);
  const int quality = Whole(fields[2], "品质值无效 ", fields[2]);
  // Tested before the cast: a 9 is no SkinQuality and throws, which leaves quality at 0.
  if (!enumerationOf(SkinQuality{}).has(quality)) Fail("品质值无效 ", fields[2]);
  skin.quality = static_cast<SkinQuality>(quality);
  skin.Number = Whole(fields.size() < 5 ? "" : fields[4], "编号无效 ", fields[3]);
}

}  // namespace

BodyType SkinStruct::bodyType() const {
  return 性别Str == "mm" ? BodyType::Woman : 性别Str == "gg" ? BodyType::Man : BodyType::SpecialMan;
}

// The reference leads into the table or to this struct's own skinName, so don't keep it longer
// than the struct.
const std::string& SkinStruct::CNName() const {
  const auto* row = DataManager::皮肤名字ConfigData.Find(skinName);
  return row ? row->CNName : skinName;
}

SkinStruct SkinStruct::Get(std::string_view skinName, bool debug) {
  SkinStruct skin;
  skin.skinName = skinName;
  // It has no slash and would fail in Parse.
  if (skinName == "default") {
    skin.文件编号 = 1;
    return skin;
  }
  try {
    Parse(skinName, skin);
  } catch (const std::exception& error) {
    if (debug) logError("解析皮肤名字时出错: {0}  {1}", skinName, error.what());
  }
  return skin;
}
