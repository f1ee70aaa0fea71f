/*
 * Lays out a run from its seed and keeps its score. The constructor stores the settings and calls
 * InitRoom, which fills rooms layer by layer; later 加分 gathers counts by type and Points values
 * them through 分数奖励. The tables are indexed by enum value, so their order must match the enums.
 */
#include "modes/realm/run_data.h"

#include "core/other_tool.h"
#include "disciples/character_data.h"

境界 StageOf(秘境难度 difficulty) {
  // Counts up from 结丹期, so 化神期, with value 2, gives the stage two above it.
  return static_cast<境界>(static_cast<int>(境界::结丹期) + static_cast<int>(difficulty));
}

角色品质 MiJinProcessData::战斗房敌人品质(::秘境难度 difficulty) {
  using enum 角色品质;
  return ByDifficulty<角色品质>{普通, 普通, 优秀, 卓越, 天骄, 传奇, 传奇, 传奇}.at(static_cast<size_t>(difficulty));
}

int MiJinProcessData::分数奖励(秘境获取分数类型 type) {
  return std::array{10, 5, 20, 50, 5, 100}.at(static_cast<size_t>(type));
}

MiJinProcessData::MiJinProcessData(int seed, ::秘境难度 秘境难度, int 进入类型, bool 是否为大秘境, int roomLayer)
    : seed(seed), 秘境难度(秘境难度), 是否为大秘境(是否为大秘境), roomLayer(roomLayer), 进入类型(进入类型) {
  InitRoom(roomLayer);
}

void MiJinProcessData::InitRoom(int maxRoomLayer) {
  using enum MiJinRoomType;
  Random random(static_cast<uint64_t>(seed));
  const auto offered = [&](int layer) -> std::vector<MiJinRoomType> {
    if (layer == 0) return {战斗房间};
    if (layer == maxRoomLayer - 3) return {休息点};
    if (layer == maxRoomLayer - 2) return {最终Boss战斗};
    if (layer == maxRoomLayer - 1) return {奖励房};
    // With 21 layers these are 1 to 17, before rest, final boss and chest at 18, 19 and 20. The
    // five weights cannot yield 最终Boss战斗.
    std::vector<MiJinRoomType> types(每层房间个数);
    for (MiJinRoomType& type : types) type = static_cast<MiJinRoomType>(OtherTool::RandomSequence(房间概率, random));
    return types;
  };
  for (int layer = 0; layer < roomLayer; ++layer) rooms.push_back({offered(layer)});
}

void MiJinProcessData::加分(秘境获取分数类型 type, int count) {
  const auto line = std::ranges::find(分数, type, &秘境获取分数::type);
  if (line == 分数.end()) return 分数.push_back({type, count});
  line->count += count;
}

int MiJinProcessData::Points() const {
  int points = 0;
  // Three ordinary battles and one boss make 3 * 10 + 50 = 80.
  for (const auto& [type, count] : 分数) points += count * 分数奖励(type);
  return points;
}
