/*
 * Decides how far a mission has come and words it for display. Building and disciple missions are
 * judged by what the saved records hold, so an event only prompts Points to count them afresh
 * through FirstCheck; the others earn points from the event itself. Register hands both to
 * ActionHandler: FirstCheck's result as the start, Points for the events to come. CountOf turns
 * the archived state into done and asked.
 */
#include "story/missions/mission_data.h"

#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "notices/archive_mission_action.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_nodes.h"

namespace {

constexpr std::string_view colon = "：";

int Buildings(const MissionData& mission) {
  const auto layout = BuildESManager::singleton();
  if (!layout) return 0;
  // With 整数参数2 = 3 a building counts from level 3, but a site from level 4. With 0 or 1 a site
  // counts from level 2, so one at level 1 is left out.
  const auto qualifies = [&](const BuildingESData& record) {
    // While it is being raised it stays what it was.
    if (record.siteOf == mission.字符串参数) return record.level > std::max(mission.整数参数2, 1);
    return record.buildingName == mission.字符串参数 && record.level >= mission.整数参数2;
  };
  return static_cast<int>(std::ranges::count_if(layout->saveData.buildings.ValueList(), qualifies));
}

int Disciples(const MissionData& mission) {
  const auto roster = BodyManagerES::singleton();
  if (!roster || !roster->saveComponent()) return 0;
  const auto qualifies = [&](const auto& disciple) {
    // Pairs compare by stage first: for a mission asking (2, 3), a disciple at (3, 1) counts and
    // one at (2, 2) does not.
    return std::pair(disciple->stage.stageNum, disciple->stage.level) >= std::pair(mission.境界, mission.整数参数2);
  };
  return static_cast<int>(std::ranges::count_if(roster->AllCharacterData(false), qualifies));
}

// Of the buildings or disciples that it asks for; 0 for a mission that counts events.
int Owned(const MissionData& mission) {
  switch (mission.任务类型) {
    case ActionEnum::建筑完成:
    case ActionEnum::建筑升级:
      return Buildings(mission);
    case ActionEnum::弟子升级:
      return Disciples(mission);
    default:
      return 0;
  }
}

// Then no event could do its mission any more.
bool IsAtLastLevel(const std::string& research) {
  const auto hall = SectBasilicaSystem::singleton();
  return hall->esData().GetTechNodeLevel(research) >= hall->GetBaseTechNode(research)->maxLevel;
}

int Points(const MissionData& mission, const ActionArgs& args) {
  const std::string& wanted = mission.字符串参数;
  const bool named = !wanted.empty() && args.Is(0, wanted);
  switch (mission.任务类型) {
    case ActionEnum::建筑完成:
    case ActionEnum::建筑升级:
      return named && args.size() > 1 && MissionDataEx::FirstCheck(mission);
    case ActionEnum::弟子升级:
      return MissionDataEx::FirstCheck(mission);
    case ActionEnum::清理建筑: {
      const auto site = args.GetComponent<AbandonedBuilding>(0);
      return site && nameOf(site->清理类型) == wanted;
    }
    case ActionEnum::采集资源: {
      // The amount gathered is the number of points; an event without one gives 0.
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

// Whoever draws ten at once would take them for ten.
static const char* HowTenCount(const MissionData& mission) {
  return mission.任务类型 == ActionEnum::弟子招募 && mission.需要完成次数 > 1 ? "，十连只算一次" : "";
}

std::string MissionData::Description() const {
  // Without a colon the whole name serves as title and as description. Skipping colon.size()
  // matters, as the mark takes several bytes in UTF-8.
  const size_t at = 任务名字.find(colon);
  return (at == std::string::npos ? 任务名字 : 任务名字.substr(at + colon.size())) + HowTenCount(*this);
}

std::string MissionData::GuardianText(MissionCount count) const {
  return format(任务名字, count.asked) + format("({0}/{1})", count.done, count.asked) + HowTenCount(*this);
}

MissionProgress MissionDataEx::GetFunction(const MissionData& mission) {
  // Holds a copy of the mission, so it does not depend on the reference staying valid.
  return {unowned, [mission](const ActionArgs& args) { return Points(mission, args); }};
}

int MissionDataEx::FirstCheck(const MissionData& mission) {
  if (mission.任务类型 == ActionEnum::科技解锁) return IsAtLastLevel(mission.字符串参数);
  return Owned(mission) >= mission.整型参数;
}

MissionCount MissionDataEx::CountOf(const ArchiveMissionAction& mission) {
  const MissionData& data = *mission.missionAction.missionData;
  const int asked = data.整型参数;
  if (asked < 2) return {std::min(mission.completeNum(), mission.needNum), mission.needNum};
  // For asked = 3, owning three still shows 2/3 until the mission itself is complete; then it
  // shows 3/3 even if fewer are owned later.
  return {mission.isComplete() ? asked : std::min(Owned(data), asked - 1), asked};
}

std::shared_ptr<ArchiveMissionAction> MissionDataEx::Register(const MissionData& mission, const std::string& key,
                                                              int level, Callback<void(bool)> onProgress) {
  return ActionHandler::AddArchiveMissionAction(&mission, key, mission.任务类型, level, mission.需要完成次数,
                                                GetFunction(mission), FirstCheck(mission), std::move(onProgress));
}
