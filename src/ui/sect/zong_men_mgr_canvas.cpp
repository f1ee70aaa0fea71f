/*
 * Lists the workshops as rows, each with the cells of its queue and its recipes, and has a second
 * page for the disciples. Show loads the saved ticks before any row is built, since the rows read
 * them. Taps go from a cell to ProductionQueue and then back through row or window, which count
 * queue and recipes anew. Between taps the jobs themselves drive the display: a changed work timer
 * calls the cell that follows the job, and the cell makes its row add up the remaining time.
 */
#include "ui/sect/zong_men_mgr_canvas.h"

#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "core/per_game.h"
#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager_es.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "ui/buildings/workshops/production_queue.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/kit/controls.h"
#include "ui/sect/fast_pop_canvas.h"

// Swells, fades and comes again elsewhere, for as long as it shows.
class SmokePuff : public Component {
  CLASS(SmokePuff, Component)
 public:
  // All three fields start at 0, so the first frame meets the condition and Renew sets half_
  // before anything divides by it. A life lasts two halves: with half_ at 1, age 0.5 gives a share
  // of 0.75 on the way up and age 1.5 gives 0.75 on the way down.
  void onFrame() override {
    if ((age_ += Time::delta()) >= 2 * half_) Renew();
    const float share = age_ < half_ ? eased(Ease::OutQuad, age_ / half_) : 1 - eased(Ease::InQuad, age_ / half_ - 1);
    object().setLocalScale(Vec3(size_, size_, size_) * share);
    get<Image>()->colour.a = share;
  }

 private:
  void Renew() {
    age_ = 0;
    half_ = randomFloat(0.6f, 1.2f);
    size_ = randomFloat(0.8f, 1.2f);
    object().setLocalPosition({randomFloat(-40, 40), randomFloat(-40, 40), 0});
  }

  float age_ = 0, half_ = 0, size_ = 0;
};

REFLECT(SmokePuff) {}
REFLECT(ZongMenMgrCanvas) {
  AUTHORED(humanChooseCanvas, 宗门生产管理, 弟子活动管理, 宗门生产管理Btn, 弟子活动管理Btn, 选中框, 默认框, fastPlanBtn,
           LinePrefab);
}
REFLECT(ZongMenMgrLineUnit) {
  AUTHORED(unitsContent, outputSoContent, factoryNameText, factoryLevelText, 选择框Btn, 勾obj, lastTimeText,
           contentRect, scrollViewRect, scrollRect);
}
REFLECT(ZongMenMgrUnit) {
  AUTHORED(生产中item, 未解锁item, button, fillImage, addImage, 生产中obj, getBtn, itemIcon, speedUpBtn, 烟Group,
           解锁Btn, priceImage, priceText);
}
REFLECT(OutPutSoUnit) { AUTHORED(button, itemIcon, hasCountText, canAddMaxCountText, doAllWorkBtn, 未解锁obj); }

// ---- the ticks ------------------------------------------------------------------------------------------------------

static constexpr const char* saveFile = "ZongMenMgrCanvas.es3";
static PerGame<ZongMenMgrESData> ticks;

// An upgraded workshop goes on under the id of its replacement, so an unticked state is carried
// over. A ticked one needs no entry, because an unknown id counts as ticked. DataLoad comes first,
// since this can happen before the window was ever shown, and SetFactoryIsSelect calls the
// OnUpdate that DataLoad sets.
[[maybe_unused]] static const EventToken heard =
    BuildingEvents::replaced.add([](const Building& before, const Building& now) {
      ZongMenMgrCanvas::DataLoad();
      if (!ticks->GetFactoryIsSelect(before.onlyID)) ticks->SetFactoryIsSelect(now.onlyID, false);
    });

bool ZongMenMgrESData::GetFactoryIsSelect(int64_t id) {
  return factoryIsSelectBD.Get(id, [] { return true; });
}

void ZongMenMgrESData::SetFactoryIsSelect(int64_t id, bool isSelect) {
  factoryIsSelectBD.Set(id, isSelect);
  OnUpdate();
}

ZongMenMgrESData& ZongMenMgrCanvas::zongMenMgrESData() { return *ticks; }

void ZongMenMgrCanvas::DataLoad() {
  *ticks = PlayerData::ES3Load(SaveKey, *ticks, saveFile);
  // OnUpdate is not among the recorded fields and the assignment above replaces the whole record,
  // so the callback has to be set again after each load.
  ticks->OnUpdate = [] { Save(); };
}

void ZongMenMgrCanvas::Save() { PlayerData::ES3Save(SaveKey, *ticks, saveFile); }

// Reads the rows, not the building list, so the answer is complete only once AddRows has finished.
std::vector<Ref<Factory>> ZongMenMgrCanvas::checkedFactoryList() const {
  std::vector<Ref<Factory>> checked;
  for (const auto& row : LineUnits)
    if (row->Stands() && ticks->GetFactoryIsSelect(row->factory->onlyID)) checked.push_back(row->factory);
  return checked;
}

// The first tap on a workshop without an entry unticks it, as it counted as ticked until then.
void ZongMenMgrCanvas::OnUpdateFactoryList(Factory& factory, Object& 勾obj) {
  const bool ticked = !ticks->GetFactoryIsSelect(factory.onlyID);
  ticks->SetFactoryIsSelect(factory.onlyID, ticked);
  SetShown(勾obj, ticked);
}

// ---- the window -----------------------------------------------------------------------------------------------------

void ZongMenMgrCanvas::Init() {
  // The wrapper doubles as the mark that setup is done; Show comes through here on each visit.
  if (units) return;
  units = SelfGrowthPrefab<ZongMenMgrLineUnit>(LinePrefab, false);  // or its cells would be copied with it
  OnClick(宗门生产管理Btn, {this, &ZongMenMgrCanvas::ShowFactory});
  OnClick(弟子活动管理Btn, {this, &ZongMenMgrCanvas::ShowDizi});
  OnClick(fastPlanBtn, {this, &ZongMenMgrCanvas::OpenFastPlan});
}

// The rows of the last visit need not wake: Show makes them anew.
void ZongMenMgrCanvas::Open(CanvasType type, bool isManagerCommand) {
  if (units && !isManagerCommand && !object().active()) LineUnits.clear(), units.DestroyAllGC();
  BaseCanvas::Open(type, isManagerCommand);
}

void ZongMenMgrCanvas::Show() {
  Init();
  DataLoad();
  // The page object that was left active remembers the tab, so the window comes back on the page
  // it last showed.
  宗门生产管理->active() ? ShowFactory() : ShowDizi();
}

void ZongMenMgrCanvas::FlushBtn(bool production) {
  MarkTab({宗门生产管理Btn, 弟子活动管理Btn}, production ? 0 : 1, 默认框, 选中框);
  SetShown(宗门生产管理, production);
  SetShown(fastPlanBtn, production);
  SetShown(弟子活动管理, !production);
}

void ZongMenMgrCanvas::ShowFactory() {
  FlushBtn(true);
  LineUnits.clear();
  units.DestroyAllGC();
  std::vector<Ref<Factory>> factories;
  for (Building* building : BuildManager::singleton()->All())
    if (auto* factory = dynamic_cast<Factory*>(building)) factories.push_back(factory);
  // Two routines at once would both append to LineUnits and show workshops twice, so the earlier
  // one is stopped before another starts.
  adding_.stop();
  adding_ = run(AddRows(std::move(factories)));
}

// New rows are dear, so a large sect gets them over a few frames, while the window still grows and takes no taps.
Routine ZongMenMgrCanvas::AddRows(std::vector<Ref<Factory>> factories) {
  constexpr size_t newInAFrame = 4;
  for (const Ref<Factory>& factory : factories) {
    // rowsMade_ is the largest number of rows so far, and only going beyond it costs a wait. Ten
    // workshops on a first visit come as 4, 4 and 2 rows over three frames; on the next visit the
    // same ten come at once. With thirteen after that, the only wait is before the last, when
    // twelve rows stand.
    if (rowsMade_ > 0 && LineUnits.size() == rowsMade_ && rowsMade_ % newInAFrame == 0) co_await nextFrame();
    // A workshop may have gone during the frames waited for, hence the test here and not when the
    // list was made.
    if (!factory) continue;
    factory->StartNow();
    LineUnits.push_back(units.GetNext(true));
    LineUnits.back()->Refresh(*this, *factory);
    rowsMade_ = std::max(rowsMade_, LineUnits.size());
  }
}

void ZongMenMgrCanvas::ShowDizi() {
  FlushBtn(false);
  // The picker gets a function instead of a finished list, so the roster is read at the time of
  // each call.
  const auto atHome = [] {
    const BodyManagerESData& roster = BodyManagerES::singleton()->esData();
    return OtherTool::ArrayAdd(roster.workerList.Values(), roster.relaxList.Values());
  };
  const auto look = [](DiscipleRecord disciple, HumanChooseUnitUI&) {
    ShowDisciple(std::move(disciple));
    return false;
  };
  humanChooseCanvas->Show(atHome, look, {}, DisciplePickerMode::弟子活动);
}

void ZongMenMgrCanvas::OpenFastPlan() {
  const auto open = [this](FastPopCanvas& popup) {
    popup.Open(CanvasType::PopUpPanel);
    popup.Show(*this);
    popup.closeOnceCallback.add([] { SoundManager::PlaySound(SoundName::default_scene_藏宝阁收取); });
  };
  FastPopCanvas::GetSingleton({this, open});
}

// Rows whose workshop has been replaced are passed over; onFrame hides them.
void ZongMenMgrCanvas::Refresh() {
  for (const auto& row : LineUnits)
    if (row->Stands()) row->ChildrenRefresh();
  humanChooseCanvas->Refresh();
}

void ZongMenMgrCanvas::RefreshRecipes() {
  for (const auto& row : LineUnits)
    if (row->Stands()) row->刷新产出品列表(ProductionQueue::Places(*row->factory));
}

void ZongMenMgrCanvas::AllFactoryHarvestAll() {
  // A workshop without output is skipped and does not end the walk; only a failed harvest does.
  for (const auto& row : LineUnits)
    if (row->Stands() && row->factory->HasOutput() && !row->factory->TryHarvestAll()) break;  // the bag is full
  // Also needed after an early end, because the rows before it may have given up their goods.
  Refresh();
}

// ---- a workshop -----------------------------------------------------------------------------------------------------

void ZongMenMgrLineUnit::onWake() { scrollRect->setEnabled(false); }

// An upgrade behind this window takes its place. It lingers for a second, and would lose what is ordered there.
bool ZongMenMgrLineUnit::Stands() const { return factory && factory->activeSave; }

void ZongMenMgrLineUnit::onFrame() {
  if (!Stands()) return object().setActive(false);
  // Scrolling starts switched off and is switched on once the content has outgrown the view. After
  // that the widths are no longer compared.
  if (!scrollRect->enabled() && contentRect->size().x > scrollViewRect->size().x) scrollRect->setEnabled(true);
}

void ZongMenMgrLineUnit::Refresh(ZongMenMgrCanvas& zongMenMgrCanvas, Factory& shown) {
  window = &zongMenMgrCanvas;
  factory = &shown;
  // The handler reads window and factory at the time of the tap, so a row that is given another
  // workshop ticks the right one.
  OnClick(选择框Btn, {this, [this] { window->OnUpdateFactoryList(*factory, *勾obj); }});
  scrollRect->setOffset({});  // what is being made comes first
  ChildrenRefresh();
}

void ZongMenMgrLineUnit::ChildrenRefresh() {
  factoryNameText->text = factory->buildName();
  factoryLevelText->text = format("{0}级", factory->level());
  SetShown(勾obj, ticks->GetFactoryIsSelect(factory->onlyID));
  // The queue goes first, because the number of free places it answers limits how many of each
  // recipe can be ordered.
  刷新产出品列表(刷新生产任务());
}

int ZongMenMgrLineUnit::刷新生产任务() {
  lastTimeText->text = "生产已完成";  // until a cell with a job reports
  // Forces the next UpdateLastTime to write its text even if the seconds are the same as before.
  // Both resets must precede Fill, as the cells report back while they are being filled.
  shownSeconds_ = -1;
  if (!units) units = SelfGrowthPrefab<ZongMenMgrUnit>(unitsContent->getBelow<ZongMenMgrUnit>());
  Fill(units, ProductionQueue::Slots(*factory),
       [this](ZongMenMgrUnit& cell, const ProductionQueue::Slot& slot) { cell.Refresh(slot.owned, slot.job, *this); });
  return ProductionQueue::Places(*factory);
}

// Throws away the present recipe cells and makes new ones, level by level, for what the workshop
// has reached so far.
void ZongMenMgrLineUnit::刷新产出品列表(int 还能生产的队列数量) {
  if (!outputSoList) outputSoList = SelfGrowthPrefab<OutPutSoUnit>(outputSoContent->getBelow<OutPutSoUnit>());
  outputSoList.DestroyAllGC();
  for (const LevelConfig& level : ProductionQueue::ReachedLevels(*factory))
    for (const FactoryOutputSO* recipe : level.factoryOutputList.outputSos)
      outputSoList.GetNext(true)->Init(*this, *recipe, 还能生产的队列数量);
}

void ZongMenMgrLineUnit::UpdateLastTime() {
  TimeLeft time{.speed = ProductionQueue::WorkSpeed(*factory)};
  // Work beyond a job's end counts as nothing and does not shorten the others: 20 of 60 done and
  // 31 of 30 done leave 40 + 0 = 40.
  for (const auto& job : factory->esdata->jobs) time.left += std::max(job->workMaxTime - job->doWorkTimer(), 0.0f);
  const int seconds = time.WholeSeconds();
  // Each followed job reports here whenever its timer changes, but the text is only rewritten when
  // the whole second differs.
  if (std::exchange(shownSeconds_, seconds) != seconds)
    lastTimeText->text = seconds > 0 ? "剩余:" + TextUtils::ToStringFormatSeconds(seconds) : "生产已完成";
}

// ---- a place of its queue -------------------------------------------------------------------------------------------

void ZongMenMgrUnit::onStart() {
  for (Object* puff : 烟Group->children())
    if (puff->get<Image>()) Widget(puff).GetOrAdd<SmokePuff>();
  OnClick(button, {this, &ZongMenMgrUnit::UnitOnClick});
  OnClick(speedUpBtn, {this, &ZongMenMgrUnit::SpeedUpBuildingOnClick});
  OnClick(解锁Btn, {this, &ZongMenMgrUnit::BuySlot});
  // Collects from all workshops in the list, not just from the one this cell belongs to.
  OnClick(getBtn, {this, [this] { row_->window->AllFactoryHarvestAll(); }});
}

void ZongMenMgrUnit::Refresh(bool 是否解锁, std::shared_ptr<FactoryOutputJob> job, ZongMenMgrLineUnit& row) {
  row_ = &row;
  // Runs for an empty place too, so that a cell that had a job stops listening to it.
  Follow(job);
  priceText->text = toText(ProductionQueue::SlotPrice(*row.factory));
  SetShown(生产中item, 是否解锁);
  SetShown(未解锁item, !是否解锁);
  SetShown(生产中obj, job != nullptr);
  SetShown(addImage, !job);
  if (!job) return;
  SetPicture(itemIcon, job->outputSO->icon);
  // Set before the first FlushTimeRight, so that a job found finished is not taken for one
  // finishing now, which would rebuild the recipes in the middle of a refresh.
  lastIsEnd = job->CanHarvest();
  FlushTimeRight(job->workMaxTime, job->doWorkTimer());
}

// Leaves the old job before taking the new one, so a cell listens to one job at most, and once
// only even if it is handed the same job again. onDisable passes null, which keeps hidden cells
// from being called.
void ZongMenMgrUnit::Follow(std::shared_ptr<FactoryOutputJob> job) {
  if (_outputJob) _outputJob->workTimeOnChanged.remove(this, &ZongMenMgrUnit::FlushTimeRight);
  _outputJob = std::move(job);
  if (_outputJob) _outputJob->workTimeOnChanged.add(this, &ZongMenMgrUnit::FlushTimeRight);
}

void ZongMenMgrUnit::FlushTimeRight(float workMaxTime, float doWorkTimer) {
  row_->UpdateLastTime();
  const TimeLeft time{workMaxTime - doWorkTimer, workMaxTime};
  const bool done = time.IsOver();
  fillImage->amount = time.Progress();
  SetShown(getBtn, done);
  SetShown(speedUpBtn, !done);
  // A job that is still waiting, with its timer at 0, gives no smoke.
  SetShown(烟Group, !done && doWorkTimer != 0);
  // True only at the step from unfinished to finished; later calls find lastIsEnd already set and
  // leave the recipes alone.
  if (!std::exchange(lastIsEnd, done) && done) row_->刷新产出品列表(ProductionQueue::Places(*row_->factory));
}

void ZongMenMgrUnit::UnitOnClick() { ProductionQueue::Cancel(_outputJob, {row_->window, &ZongMenMgrCanvas::Refresh}); }

void ZongMenMgrUnit::SpeedUpBuildingOnClick() { ProductionQueue::OfferSpeedUp(_outputJob); }

void ZongMenMgrUnit::BuySlot() {
  // A bought place changes both the queue and the room for orders, but only of this workshop, so
  // the other rows stay as they are.
  if (ProductionQueue::BuySlot(*row_->factory)) row_->ChildrenRefresh();
}

// ---- a recipe -------------------------------------------------------------------------------------------------------

void OutPutSoUnit::Init(const FactoryOutputSO& outputSO, bool isUnlock) {
  SetShown(未解锁obj, !isUnlock);
  SetPicture(itemIcon, outputSO.icon);
  hasCountText->text = outputSO.Output.empty() ? "" : toText(PlayerItemData::GetCount(outputSO.Output[0].item->Name));
  // The recipes of most workshops differ in nothing else that shows.
  SetText(this, "产量", outputSO.Output.empty() ? "" : format("+{0}", outputSO.Yield()[0].count));
}

void OutPutSoUnit::Init(ZongMenMgrLineUnit& row, const FactoryOutputSO& outputSO, int places) {
  Init(outputSO, true);
  row_ = &row;
  _factoryOutputSo = &outputSO;
  // This count is what the order-all button uses later, so it holds only until stock or queue
  // changes; RefreshRecipes then replaces the cell.
  canAddMaxCount = ProductionQueue::Affordable(outputSO, places);
  canAddMaxCountText->text = format("x{0}", canAddMaxCount);
  OnClick(button, {this, &OutPutSoUnit::OnAddJobClick});
  OnClick(doAllWorkBtn, {this, &OutPutSoUnit::AddAllJobsOnClick});
}

// Workshops share their materials, so the recipes of all rows are counted anew.
void OutPutSoUnit::DoJobOnClick(int count) {
  // The answer is not looked at: even if the harvest fails, the order is still handed on.
  row_->factory->TryHarvestAll();
  ProductionQueue::Queue(*row_->factory, *_factoryOutputSo, count);
  row_->刷新生产任务();
  // Must stay last, because it discards the recipe cells of the standing rows, this one among
  // them.
  row_->window->RefreshRecipes();
}
