// The frame of the sect hall and its research; the posts are in sect_posts.cpp.
#include "sect/sect_basilica_system.h"

#include "battle/character.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/world/scenes.h"
#include "notices/action_handler.h"
#include "sect/kingdom_manager.h"
#include "sect/tech_nodes.h"
#include "world/player.h"

REFLECT(SectBasilicaSingletonSO) { AUTHORED(宗门职位级别名, 宗门职位表, 宗门建设科技树, 弟子培养科技树, needs); }
REFLECT(SectBasilicaESData) { SAVED(posts, buildTech, bodyTech, currentTechNodeName, currentTechType); }
REFLECT(SectBasilicaSystem) { AUTHORED(SectBasilicaSo); }

static constexpr int researchProsperity = 10000;

const TechNodeNeedResourcesData& SectBasilicaSingletonSO::GetNeedResourcesData(int level) const {
  // Levels beyond the table use its last row: with 5 rows, level 7 reads index 4. Levels start at
  // 1; a level of 0 or an empty table makes at() throw.
  return needs.at(static_cast<size_t>(std::min(level, static_cast<int>(needs.size())) - 1));
}

float SectBasilicaSingletonSO::GetNeedTime(std::string_view nodeName, int level) const {
  return nodeName == TechDataEx::宗门管理 ? 10 : GetNeedResourcesData(level).GetNeedTime();
}

std::shared_ptr<TechNodeData> SectBasilicaESData::GetCurrentTechNode() {
  // Null when nothing is being researched, and also when the stored name is no longer in its tree.
  // Callers have to expect both.
  const auto* found = currentTechNodeName.empty() ? nullptr : NodesOf(currentTechType).Find(currentTechNodeName);
  return found ? *found : nullptr;
}

int SectBasilicaESData::GetTechNodeLevel(std::string_view techNodeName) const {
  // The trees are searched in turn, as the caller gives no type. An entry may hold a null pointer
  // and then counts as not found.
  for (const Nodes* nodes : {&buildTech, &bodyTech})
    if (const auto* found = nodes->Find(techNodeName); found && *found) return (*found)->currentLevel;
  return 0;
}

// Until the record is loaded this is a stand-by object. Ask again at each use: a reference kept
// from before the load would still lead to that one.
SectBasilicaESData& SectBasilicaSystem::esData() const { return saveComponent() ? *saveComponent() : unloaded_; }

void SectBasilicaSystem::onWake() {
  // OnSceneLoaded starts the load itself, on entry into "Main".
  loadOnStart = false;
  // Handed over as pointers, so later changes of the two bonuses are seen without a further call.
  ResourceItemSO::storageBonus = {&藏宝阁生产品堆叠数量增加, &藏宝阁加工品堆叠数量增加};
  CharacterEx::SectPostOf.add(this, &SectBasilicaSystem::PostNameOf);
  CharacterData::OnRefreshBonuses.add(this, &SectBasilicaSystem::GiveBonuses);
  Character::OnCharacterSetData.add(this, &SectBasilicaSystem::CharacterSetData);
  Character::mOnRise.add(this, &SectBasilicaSystem::RefreshPost);
  // Units that were bound before a holder's got their share of a value that still lacked his research bonuses.
  Player::mOnLoadEnd.add(this, &SectBasilicaSystem::RefreshAllPosts);
  Scenes::loaded.add(this, &SectBasilicaSystem::OnSceneLoaded);
  // Must come before any load, which looks the effects up by name and switches them on.
  MakeEffects();
}

void SectBasilicaSystem::OnSceneLoaded(const std::string& scene) {
  if (scene != "Main") return;
  宗门属性缓存.Clear();
  // The posts are then checked in the first frame after the load, not a whole countdown later.
  cd.CountDownOverRightNow();
  if (!saveComponent()) return LoadOnStart();
  // From the record in memory: windows that outlive the scene hold its nodes.
  Save();
  Load(*saveComponent());
}

void SectBasilicaSystem::onFrame() {
  // Before that, research would be counted on the stand-by object.
  if (!isLoadSaveComponentEnd()) return;
  SavedBehaviour::onFrame();
  if (cd.IfCountdownOverThenFlush()) CheckPosts();
  // The double speed and the pause of a battle do not reach the scholars at home.
  CurrentBuildingTechTimeRight(Player::singleton() ? Time::delta() : Time::unscaledDelta());
}

// Templates never run, and would keep their handles from one game to the next.
void SectBasilicaSystem::MakeEffects() {
  // The clone is given the template's name, because GetBaseTechNode finds effects by it.
  for (const Object* node : Resources::loadTemplates("Linked/科技")) node->clone(&object())->name = node->name;
}

Ref<BaseTechNode> SectBasilicaSystem::GetBaseTechNode(std::string_view nodeName) {
  return child<BaseTechNode>(nodeName);
}

bool SectBasilicaSystem::Load(SectBasilicaESData& record) {
  // Every entry into "Main" comes through here with the same clones. Without the removal, the
  // effects added below would count once more with each visit.
  for (BaseTechNode* effect : object().allBelow<BaseTechNode>()) effect->OnRemove();
  LoadTechNodes(科技树类型::弟子培养);
  LoadTechNodes(科技树类型::宗门建设);

  // Anything else would keep all research waiting for ever.
  const auto current = record.GetCurrentTechNode();
  // Kept are a node in progress and one that is finished but not yet completed, each below its
  // highest level. For the rest the name is cleared, and the hall is free for new research.
  const bool underWay = current && !TechDataEx::IsMaxLevel(*current) &&
                        (current->process == TechJobProcess::研究中 || current->process == TechJobProcess::已研究);
  if (underWay)
    logDebug("{0} {1}", current->nodeName, current->process);
  else
    record.currentTechNodeName.clear();
  return true;
}

void SectBasilicaSystem::LoadTechNodes(科技树类型 type) {
  auto& nodes = esData().NodesOf(type);
  // Goes through a copy of the keys, since Remove changes the list on the way.
  for (const std::string& name : std::vector(nodes.KeyList())) {
    const auto* found = nodes.Find(name);
    // Drops entries without data and names that the tree no longer has; GetBaseTechNode would be
    // asked for them otherwise.
    if (!found || !*found || !SectBasilicaSo->Tree(type).Cache().contains(name)) {
      logError("{0}", name);
      nodes.Remove(name);
      continue;
    }
    TechNodeData& node = **found;
    // The key decides, so that a name stored inside the node cannot differ from it.
    node.nodeName = name;
    // A lowered maximum applies to old records too: a stored level 8 becomes 5 when the effect
    // ends at 5.
    node.currentLevel = std::clamp(node.currentLevel, 0, GetBaseTechNode(name)->maxLevel);
    if (node.currentLevel > 0) AddTechNode(node);
  }
}

bool SectBasilicaSystem::ApplyOfflineEarnings(double offlineSeconds) {
  // Time away counts like a very long frame. What exceeds the need of the current node goes to no
  // other research.
  CurrentBuildingTechTimeRight(static_cast<float>(offlineSeconds));
  return true;
}

std::shared_ptr<TechNodeData> SectBasilicaSystem::GetTechNodeNodeData(科技树类型 type, std::string_view nodeName) {
  return esData().NodesOf(type).Get(nodeName, [&] { return std::make_shared<TechNodeData>(std::string(nodeName)); });
}

void SectBasilicaSystem::BuildingTechNode(TechNodeData& node, float time) {
  // Takes the place of any current research without asking, so the caller has to see that none is
  // under way. The node must belong to the record, because it is found again by this name.
  esData().currentTechNodeName = node.nodeName;
  esData().currentTechType = TechDataEx::TreeType(node.nodeName);
  node.process = TechJobProcess::研究中;
  // Counts up, from 0 to the needed time.
  node.timeRight = 0;
  node.needTime = time;
  // The remainder belongs to the research before.
  timeCarry_ = 0;
  Save();
}

bool SectBasilicaSystem::CurrentBuildingTechTimeRight(float seconds) {
  const auto node = esData().GetCurrentTechNode();
  if (!node || node->process != TechJobProcess::研究中) return false;
  // A float alone would stand still in long research. At 600000 seconds its neighbours lie 0.0625
  // apart, and a frame of 0.016 is rounded away. The carry keeps it: after the second frame 0.032
  // is enough to round up one step, and -0.0305 is carried on.
  const double exact = double{node->timeRight} + timeCarry_ + seconds;
  node->timeRight = static_cast<float>(exact);
  timeCarry_ = exact - node->timeRight;
  if (node->timeRight < node->NeedTime()) return false;

  node->process = TechJobProcess::已研究;
  Save();  // or a kill would let it finish, and pay, a second time
  KingdomManager::singleton()->添加宗门繁荣度(researchProsperity, true);
  // True just for the call that finishes the research. The level has not risen yet: the node waits
  // as 已研究 for CompleteCurrentBuildingTech.
  return true;
}

void SectBasilicaSystem::CompleteCurrentBuildingTech() {
  const auto node = esData().GetCurrentTechNode();
  if (!node || node->process != TechJobProcess::已研究) return;
  logDebug("科技 {0}({1}) 研究完成", node->nodeName, node->currentLevel);
  // Frees the hall, so a second call finds no node and raises nothing. `node` shares ownership and
  // stays valid.
  esData().currentTechNodeName.clear();
  // The first level has no earlier effect to take back; higher ones replace theirs.
  if (++node->currentLevel == 1)
    AddTechNode(*node);
  else
    LevelUpTechNode(*node);
  Save();
  // Told after the save, when the new level and the free hall are in place. The type is still that
  // of this node, since only the name was cleared.
  mOnTechComplete(*node, esData().currentTechType);
  ActionHandler::TriggerAction(ActionEnum::科技解锁, {node->nodeName});
}

void SectBasilicaSystem::AddTechNode(const TechNodeData& node) { GetBaseTechNode(node.nodeName)->OnAdd(); }

void SectBasilicaSystem::LevelUpTechNode(const TechNodeData& node) {
  // The node already bears its new level here, so OnRemove has to take back what was added before
  // and not work it out from the level.
  GetBaseTechNode(node.nodeName)->OnRemove();
  AddTechNode(node);
}

float SectBasilicaSystem::OutputExtraCount(std::string_view itemName) const {
  // A search instead of [], which would enter every item that is merely asked about.
  const auto found = buildOutputExtraCountList.find(itemName);
  return found == buildOutputExtraCountList.end() ? 0 : found->second.value();
}

MultiFloat::Handler SectBasilicaSystem::GetNewHandlerOutputExtraCount(const std::string& itemName) {
  // The first request for an item creates its entry. Whoever takes a handler gives it back through
  // RemoveOutputExtraCount, under the same item name.
  return buildOutputExtraCountList[itemName].GetNewHandler();
}

void SectBasilicaSystem::RemoveOutputExtraCount(std::string_view itemName, const MultiFloat::Handler& handler) {
  const auto found = buildOutputExtraCountList.find(itemName);
  // An empty handler or an unknown item is passed over, so an effect that was not added can be
  // removed as well.
  if (!handler || found == buildOutputExtraCountList.end()) return;
  handler->SetValue(0);
  found->second.RemoveHandler(handler);
}
