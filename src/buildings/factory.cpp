/*
 * Turns worked seconds into goods through a queue of timed jobs. AddJob appends a job, SpendWork
 * pours time into the first unfinished one, and ChangeFactoryComplete announces it when its time
 * is full. A finished job keeps its place, and counts against the queue's length, until Harvest
 * takes it out and puts the yield into the bag. Recipe pointers and listeners are not saved, so
 * Load restores them.
 */
#include "buildings/factory.h"

#include "buildings/build_es_manager.h"
#include "buildings/build_ex.h"
#include "buildings/building_events.h"
#include "core/tell_player.h"
#include "core/time/update_ex.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/tables/prefab_manager.h"
#include "engine/base/random.h"
#include "engine/draw/picture.h"
#include "notices/action_handler.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "world/work/worker.h"

REFLECT(FactoryOutputSO) { FIELDS(Input, Output, needTime, icon); }
REFLECT(FactoryOutputJob) { SAVED(outputSOName, workMaxTime, _doWorkTimer); }
REFLECT(FactoryESSaveComponent) { SAVED(jobs, jobMaxCount); }
REFLECT(Factory) { AUTHORED(OutputMaxCount, OutputCount, levelConfig); }
REFLECT(Farm) {}
REFLECT(Kitchen) {}

std::string FactoryOutputSO::ToString() const {
  const auto list = [](const std::vector<ItemWithCount>& items) {
    std::string text;
    for (const ItemWithCount& each : items) text += format("{0}({1}) ", each.item->Name, each.count);
    return text;
  };
  return list(Input) + "-->" + list(Output);
}

// The extra is asked for at harvest, not when the job is queued. A recipe count of 3 with an extra
// of 2 yields 5.
ItemList FactoryOutputSO::Yield() const {
  ItemList yield;
  for (const auto& [name, count] : ItemList(Output))
    yield.Add(name, count + toInt(SectBasilicaSystem::singleton()->OutputExtraCount(name)));
  return yield;
}

// Here, because the inventory knows nothing of workshops.
std::vector<const ItemSO*> PlayerItemData::获得玩家能够通过建筑生产的所有加工材料() {
  std::vector<const ItemSO*> items;
  const auto addProducts = [&](const BuildingESData& record) {
    const auto* factory = dynamic_cast<const Factory*>(PrefabManager::buildings[record.buildingName]);
    if (!factory || !record.purchased) return;
    // Level n unlocks the first n entries: level 2 reads levelConfig[0] and [1]. A negative level
    // is raised to 0, because take needs a count that is not negative.
    for (const LevelConfig& level : factory->levelConfig | std::views::take(std::max(record.level, 0)))
      for (const FactoryOutputSO* recipe : level.factoryOutputList.outputSos)
        for (const ItemWithCount& output : recipe->Output)
          if (std::ranges::count(items, output.item) == 0) items.push_back(output.item);
  };
  const BuildESManagerSaveData& layout = BuildESManager::singleton()->saveData;
  std::ranges::for_each(layout.buildings.ValueList(), addProducts);
  for (const auto& stored : layout.unbuiltBuilding.ValueList()) std::ranges::for_each(stored.value, addProducts);
  return items;
}

// ---- one job --------------------------------------------------------------------------------------------------------

int FactoryOutputJob::Id() {
  if (id_ == -1) id_ = randomInt(1, std::numeric_limits<int>::max());
  return id_;
}

void FactoryOutputJob::SetDoWorkTimer(float value) {
  _doWorkTimer = value;
  workTimeOnChanged(workMaxTime, value);
  workTimeOnChanged_job(workMaxTime, _doWorkTimer, *this);
}

// The timer may pass workMaxTime: a job of 100 s at 90, sped up by 30, stands at 120 and counts as
// finished.
void FactoryOutputJob::SpeedUpBuilding(float rightTime) {
  SetDoWorkTimer(_doWorkTimer + rightTime);
  selfFactory->Save();
}

bool FactoryOutputJob::Harvest(const HarvestCallback& callback) {
  // Out of the queue first: whoever hears of the items may harvest again.
  const auto self = selfFactory->Dequeue(*this);
  // None on a second call for the same job, which then grants nothing. Otherwise self keeps the
  // job alive to the end, as the queue may have held its last owner.
  if (!self) return false;
  int sum = 0;
  for (const auto& [name, amount] : outputSO->Yield()) {
    const int total = PlayerItemData::AddCount(name, amount);
    callback(name, amount);
    logDebug("收获物品 {0} : +{1} , (总共 {2})", name, amount, total);
    ActionHandler::TriggerAction(ActionEnum::采集资源, {name, amount});
    sum += amount;
  }
  PassTasks::InvokeTask(TXZTaskType::领取生产物品, sum);
  return true;
}

// ---- the record -----------------------------------------------------------------------------------------------------

std::shared_ptr<BuildingESSaveComponent> Factory::FirstCreate() {
  auto record = std::make_shared<FactoryESSaveComponent>();
  record->jobMaxCount = OutputCount;
  return record;
}

bool Factory::Load(BuildingESSaveComponent& record) {
  if (!Keep(esdata, record)) return false;
  SetCapacity(esdata->jobMaxCount);
  // Drops empty entries and jobs whose recipe is in no level any more, so each job left gets an
  // outputSO; Harvest and WaitingGoods read it unchecked.
  std::erase_if(esdata->jobs, [&](const auto& job) { return !job || !GetOutputSO(job->outputSOName); });
  for (const auto& job : esdata->jobs) {
    job->outputSO = GetOutputSO(job->outputSOName);
    job->selfFactory = this;
    CompleteAddListener(job.get());
    // A job saved as finished gets no more work, so no timer change would announce it; this call
    // does. It must follow the setting of outputSO, whose icon it reads, and the adding of the
    // listener, which it removes.
    ChangeFactoryComplete(job->workMaxTime, job->doWorkTimer(), *job);
  }
  return true;
}

const FactoryOutputSO* Factory::GetOutputSO(std::string_view name) const {
  for (const auto& level : levelConfig)
    for (const FactoryOutputSO* recipe : level.factoryOutputList.outputSos)
      if (recipe->assetName() == name) return recipe;
  logError("没有配方 {0}", name);
  return nullptr;
}

void Factory::SetCapacity(int capacity) {
  // With the defaults 4 and 8, a request for 10 gives 8 and one for 1 gives 4. The floor is
  // applied last, so OutputCount wins if it is authored above OutputMaxCount.
  esdata->jobMaxCount = std::max(std::min(capacity, OutputMaxCount), OutputCount);
}

void Factory::AddJobMaxCount() {
  SetCapacity(esdata->jobMaxCount + 1);
  Save();
}

std::string Factory::GetUpgradeData() const { return esdata ? toText(esdata->jobMaxCount) : ""; }

void Factory::LoadUpgradeData(const std::string& levelUpData) {
  if (const auto capacity = parseInt(levelUpData)) SetCapacity(toInt(static_cast<double>(*capacity)));
}

void Factory::BuildComplete(int level) {
  Building::BuildComplete(level);
  if (level >= 2) KingdomManager::singleton()->添加宗门繁荣度(20000, true);
}

// ---- the queue ------------------------------------------------------------------------------------------------------

void Factory::AddJob(const FactoryOutputSO& outputSo, const std::function<void(FactoryOutputJob*, int)>& callback) {
  const auto position = static_cast<int>(esdata->jobs.size());
  if (position >= esdata->jobMaxCount) {
    TellPlayer("生产队列已满");
    if (callback) callback(nullptr, -1);
    return Save();
  }
  const auto job = esdata->jobs.emplace_back(std::make_shared<FactoryOutputJob>());
  job->selfFactory = this;
  job->outputSO = &outputSo;
  job->outputSOName = outputSo.assetName();
  job->workMaxTime = outputSo.needTime;
  if (callback) callback(job.get(), position);
  CompleteAddListener(job.get());
  Save();
}

FactoryOutputJob* Factory::HasJob() const {
  if (!esdata) return nullptr;
  const auto at = std::ranges::find_if(esdata->jobs, &FactoryOutputJob::CanWork);
  return at == esdata->jobs.end() ? nullptr : at->get();
}

// Compares addresses, as two jobs may share a recipe. The queue's ownership passes to the caller,
// who keeps the job alive by holding the result.
std::shared_ptr<FactoryOutputJob> Factory::Dequeue(const FactoryOutputJob& job) {
  const auto at = std::ranges::find_if(esdata->jobs, [&](const auto& queued) { return queued.get() == &job; });
  if (at == esdata->jobs.end()) return nullptr;
  auto taken = std::move(*at);
  esdata->jobs.erase(at);
  return taken;
}

void Factory::RemoveOutput(FactoryOutputJob& job) {
  // The whole input comes back, however far the work had got; a job no longer queued refunds
  // nothing.
  if (const auto cancelled = Dequeue(job)) Rewards::Grant(cancelled->outputSO->Input);
}

// Ends because each round removes the job HasJob found; finished jobs stay for the harvest.
void Factory::RemoveCanNotHarvestJob() {
  while (FactoryOutputJob* job = HasJob()) RemoveOutput(*job);
  Save();
}

void Factory::SpeedUpBuilding(int index, int rightTime) {
  const auto count = static_cast<int>(esdata->jobs.size());
  if (index < 0 || index >= count) return logError("{0} < {1}", count, index);
  esdata->jobs[static_cast<size_t>(index)]->SpeedUpBuilding(static_cast<float>(rightTime));
}

// ---- work -----------------------------------------------------------------------------------------------------------

void Factory::InitWorkSpace() { SetWorkingSpaces({std::make_shared<FactoryWorkingBuildingSpace>(*this, *this)}); }

void Factory::onFrame() {
  LevelledBuilding::onFrame();
  if (WorkerOf(0)) SavedBehaviour::onFrame();  // only work changes it unasked
}

bool Factory::ApplyOfflineEarnings(double offlineSeconds) {
  return BuildEx::ApplyOfflineEarnings(*this, offlineSeconds);
}

bool Factory::MakesProcessedGoods() {
  return std::ranges::any_of(esdata->jobs, [](const auto& job) {
    if (!job->CanWork() || job->outputSO->Output.empty()) return false;
    const auto* item = dynamic_cast<const ResourceItemSO*>(job->outputSO->Output[0].item);
    return item && item->resourcesItemType == ResourcesItemType::加工品;
  });
}

bool Factory::IsWorkedAt() const {
  const Worker* worker = WorkerOf(0);
  return worker && worker->WorkState() == WorkState::working;
}

// Returns the seconds used, which may be fewer than given. With jobs missing 3 s and 10 s, 5 s
// finish the first and put 2 into the second, and 5 are returned. With the first job alone it
// would be 3.
float Factory::SpendWork(float seconds) {
  float left = seconds;
  while (FactoryOutputJob* job = left > 0 ? HasJob() : nullptr) {
    const float missing = job->workMaxTime - job->doWorkTimer();
    // A finished job is set to workMaxTime exactly; a sum could be rounded to just below it and
    // leave the job unfinished.
    job->SetDoWorkTimer(left < missing ? job->doWorkTimer() + left : job->workMaxTime);
    left = std::max(left - missing, 0.0f);
  }
  return seconds - left;
}

void Factory::CompleteAddListener(FactoryOutputJob* job) {
  if (job) job->workTimeOnChanged_job.add(this, &Factory::ChangeFactoryComplete);
}

void Factory::ChangeFactoryComplete(float workMaxTime, float doWorkTimer, FactoryOutputJob& job) {
  if (workMaxTime > doWorkTimer) return;
  // The listener goes once the job is full, so speeding it up further does not announce it again.
  job.workTimeOnChanged_job.remove(this, &Factory::ChangeFactoryComplete);
  if (!IsWorkedAt()) PlayIdle();  // else as he leaves
  BuildingEvents::outputReady(*this, job.Id(), job.outputSO->icon);
}

// ---- the harvest ----------------------------------------------------------------------------------------------------

bool Factory::CanHarvest() const { return esdata && std::ranges::any_of(esdata->jobs, &FactoryOutputJob::CanHarvest); }

Building::Goods Factory::WaitingGoods() const {
  Goods goods;
  for (const auto& job : esdata->jobs) {
    if (!job->CanHarvest()) continue;
    goods.icons.push_back(job->outputSO->icon);
    goods.amounts.Add(job->outputSO->Yield());
  }
  return goods;
}

bool Factory::TryHarvestAll(bool isSave, const HarvestCallback& callback) {
  if (!CanHarvest() || !BagHasRoom()) return false;  // a full bag is no matter to an empty workshop
  float delay = 0;
  const auto tellLater = [&](const std::string& name, int amount) {
    // Copies are captured, since this runs after the harvest has returned and name is only a
    // reference.
    if (callback) UpdateEx::DelayRun(this, delay, [callback, name, amount] { callback(name, amount); });
  };
  // A copy of the queue, because Harvest erases from the original while this loop runs.
  for (const auto& job : std::vector(esdata->jobs)) {
    if (!job->CanHarvest()) continue;
    // The goods enter the bag at once; only the telling is spread out. The items of one job share
    // its delay: 0.2 s for the first job, 0.4 s for the second.
    delay += 0.2f;
    job->Harvest({this, tellLater});
  }
  OnHarvest();
  // Bag and queue are saved together: with only the bag stored, the harvested jobs would come back
  // after a restart and pay out twice.
  if (isSave) {
    PlayerItemData::Save();
    Save();
  }
  return true;
}

void Factory::OnHarvest() { BuildingEvents::outputGone(*this); }

void Farm::OnHarvest() {
  Factory::OnHarvest();
  // While someone is working his animation is left alone; otherwise the idle one follows the
  // harvest.
  if (!IsWorkedAt()) PlayAnim("shouh", {this, [this] { PlayIdle(); }}, false);
}
