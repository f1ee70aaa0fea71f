#include "story/missions/mission_data.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"

namespace {

constexpr std::string_view colon = "：";

bool EnoughBuildings(const MissionData& mission) {
  const auto layout = BuildESManager::singleton();
  if (!layout) return false;
  const auto qualifies = [&](const BuildingESData& record) {
    return record.buildingName == mission.字符串参数 && record.level >= mission.整数参数2;
  };
  return std::ranges::count_if(layout->saveData.buildings.Values(), qualifies) >= mission.整型参数;
}

bool EnoughDisciples(const MissionData& mission) {
  const auto roster = BodyManagerES::singleton();
  if (!roster || !roster->saveComponent()) return false;
  const auto qualifies = [&](const auto& disciple) {
    return disciple->stage.stageNum >= mission.境界 && disciple->stage.level >= mission.整数参数2;
  };
  return std::ranges::count_if(roster->AllCharacterData(false), qualifies) >= mission.整型参数;
}

int Points(const MissionData& mission, const ActionArgs& args) {
  const std::string& wanted = mission.字符串参数;
  const bool named = !wanted.empty() && args.Is(0, wanted);
  switch (mission.任务类型) {
    case ActionEnum::建筑完成:
    case ActionEnum::建筑升级:
      return named && args.size() > 1 && EnoughBuildings(mission);
    case ActionEnum::弟子升级:
      return EnoughDisciples(mission);
    case ActionEnum::清理建筑: {
      const auto site = args.GetComponent<AbandonedBuilding>(0);
      return site && nameOf(site->清理类型) == wanted;
    }
    case ActionEnum::采集资源: {
      const int* count = args.Get<int>(1);
      return named && count ? *count : 0;
    }
    case ActionEnum::科技解锁:
      return named;
    case ActionEnum::击败妖兽:
      return named || (wanted == "任意" && args.Get<std::string>(0));
    default:
      return 1;
  }
}

}  // namespace

std::string MissionData::Title() const { return 任务名字.substr(0, 任务名字.find(colon)); }

std::string MissionData::Description() const {
  const size_t at = 任务名字.find(colon);
  return at == std::string::npos ? 任务名字 : 任务名字.substr(at + colon.size());
}

std::string MissionData::GuardianText(int completeNum) const {
  return format(任务名字, 需要完成次数) + format("({0}/{1})", completeNum, 需要完成次数);
}

MissionProgress MissionDataEx::GetFunction(const MissionData& mission) {
  return {unowned, [mission](const ActionArgs& args) { return Points(mission, args); }};
}

int MissionDataEx::FirstCheck(const MissionData& mission) {
  switch (mission.任务类型) {
    case ActionEnum::建筑完成:
    case ActionEnum::建筑升级:
      return EnoughBuildings(mission);
    case ActionEnum::弟子升级:
      return EnoughDisciples(mission);
    default:
      return 0;
  }
}

std::shared_ptr<ArchiveMissionAction> MissionDataEx::Register(const MissionData& mission, const std::string& key,
                                                              int level, Callback<void(bool)> onProgress) {
  return ActionHandler::AddArchiveMissionAction(&mission, key, mission.任务类型, level, mission.需要完成次数,
                                                GetFunction(mission), FirstCheck(mission), std::move(onProgress));
}
