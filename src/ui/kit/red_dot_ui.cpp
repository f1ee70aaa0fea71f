/*
 * Shows red dots and runs the checks behind those that must be polled. Three checks are registered
 * with RedDots while the program's statics are set up. RedDotManager then runs the polls group by
 * group, one step per frame after each interval, and RedDotUI switches its icon when RedDots calls
 * it back. The check over the roster asks the same static functions that are open to other callers
 * for a single disciple.
 */
#include "ui/kit/red_dot_ui.h"

#include "data/items/cost.h"
#include "data/saves/count_time_system.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "engine/ui/image.h"
#include "sect/kingdom_manager.h"
#include "services/service_settings.h"

namespace {

// One group in each frame, so that no frame walks disciples, shops and rewards at once.
struct Turn {
  int group;
  RedDotType dot;
};
// Must be greater than the highest group in turns, or onFrame cuts that group's bit off before it
// runs.
constexpr int groupCount = 7;
constexpr Turn turns[] = {
    {0, RedDotType::点券累充},   {1, RedDotType::宗门基金}, {1, RedDotType::弟子基金}, {2, RedDotType::宗门繁荣度},
    {3, RedDotType::主页面弟子}, {4, RedDotType::礼包商店}, {4, RedDotType::资源商店}, {5, RedDotType::主页签到},
    {6, RedDotType::主页迎新},   {6, RedDotType::点券十连}, {6, RedDotType::Tap签到},
};

bool ProsperityRewardWaits() {
  const auto sect = KingdomManager::singleton();
  if (!sect) return false;
  for (int i = 0; i < std::ssize(sect->繁荣度单例数据->繁荣度奖励列表); ++i)
    if (sect->可领取繁荣度奖励(i)) return true;
  return false;
}

bool DiscipleWaits() {
  const auto roster = BodyManagerES::singleton();
  // Until the roster has its save component, nobody counts as waiting.
  if (!roster || !roster->saveComponent()) return false;
  const BodyManagerESData& lists = roster->esData();
  for (const auto* list : {&lists.workerList, &lists.relaxList, &lists.travelList})
    for (const auto& disciple : list->ValueList())
      if (RedDotManager::CheckRelationMax(*disciple) || RedDotManager::CheckCanAddStage(*disciple)) return true;
  return false;
}

bool IsUnseenFullFriend(int64_t friendID, const RelationData& pair) {
  // The pair counts only while the friend's own data is found, which is looked up last, after the
  // cheap tests.
  return pair.relationType == RelationType::朋友 && pair.favorability >= RelationSystem::full && !pair.isLook &&
         BodyManagerES::singleton()->GetCharacterData(friendID, false);
}

bool CheckInWaits() {  // without an address there is no button that could put the dot out
  return !ServiceSettings::Get().checkInUrl.empty() && !CountTimeSystem::GetBool("Tap签到", TimeType::永久);
}

[[maybe_unused]] const bool polled[] = {RedDots::Poll(RedDotType::宗门繁荣度, ProsperityRewardWaits),
                                        RedDots::Poll(RedDotType::主页面弟子, DiscipleWaits),
                                        RedDots::Poll(RedDotType::Tap签到, CheckInWaits)};

}  // namespace

REFLECT(RedDotUI) { AUTHORED(redDotID, redDotIcon, childRedDotIDs); }

void RedDotUI::onStart() { RedDots::RegisterRedDot(redDotID, {this, &RedDotUI::UpdateRedDotDisplay}, childRedDotIDs); }

void RedDotUI::UpdateRedDotDisplay(bool isActive) {
  shouldShow = isActive;
  if (redDotIcon) redDotIcon->setEnabled(isActive);
}

REFLECT(RedDotManager) { AUTHORED(检查间隔); }

void RedDotManager::onFrame() {
  // The bit set at the interval moves up one place per frame: 1, 2, 4 and so on to 64, then 128 %
  // 128 = 0. Group 0 thus runs at once and group 6 six frames later. The shift stands before the
  // timer, so that a fresh bit 0 is not moved on before group 0 has had its turn.
  dueGroups_ = (dueGroups_ << 1) % (1u << groupCount);
  currentTime += Time::delta();
  if (currentTime >= static_cast<float>(检查间隔)) {
    currentTime = 0;
    dueGroups_ |= 1;
  }
  for (const auto& [group, dot] : turns)
    if (dueGroups_ >> group & 1) RedDots::RunPoll(dot);
}

bool RedDotManager::CheckRelationMax(const CharacterData& disciple) {
  if (const auto* row = RelationSystem::singleton()->esData.relationships.Find(disciple.OnlyID))
    for (const auto& [partner, pair] : *row)
      if (IsUnseenFullFriend(partner, pair)) return true;
  return false;
}

bool RedDotManager::CheckRelationMax(const Relation& relation) {
  const auto* pair = RelationSystem::singleton()->TryGetRelationship(relation.firstManOnlyID, relation.secondManOnlyID);
  return pair && IsUnseenFullFriend(relation.secondManOnlyID, *pair);
}

bool RedDotManager::CheckCanAddStage(const CharacterData& disciple) {
  if (!disciple.stage.CurrentStageIsMaxLevelAndExpMax()) return false;
  const int realm = static_cast<int>(disciple.stage.stageNum);
  const auto sect = KingdomManager::singleton();
  // Realm 3 under a limit of 3 cannot rise; under a limit of 4 its cost comes from At(2).
  if (!sect || realm >= sect->王国限制等级()) return false;
  const StageConfig& row = DataManager::StageConfigData.At(realm - 1);
  return Cost(row.ItemNeed, row.ItemNeedCount).CanPay();
}
