/*
 * Draws a workshop and passes the player's taps on to ProductionQueue. Flush draws the queue
 * first, because the number of free places it answers limits what the recipe cards offer. A cell
 * of the queue listens to its job's timer and redraws the recipes when the job finishes. A tap on
 * a recipe harvests, queues and draws everything again. All of it reads `factory`, which Show
 * sets.
 */
#include "ui/buildings/workshops/factory_details_canvas.h"

#include "buildings/factory.h"
#include "core/tell_player.h"
#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "engine/draw/window.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "notices/game_process.h"
#include "ui/buildings/worker_frame.h"
#include "ui/buildings/workshops/production_queue.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"

using JobUnit = FactoryDetailsCanvas::JobUnit;
using RecipeUnit = FactoryDetailsCanvas::RecipeUnit;

REFLECT(BuildingDetailsCanvasFactoryFactoryOutputSOUnit) {
  AUTHORED(icon, frameImage, count, soName, timeHint, canAddMaxCountText, 解锁条件描述, inputPrefab, outputPrefab,
           unlockTransParent, lickedTransParent, doWorkBtn, doAllWorkBtn, unlockSprite, lockedSprite);
}
REFLECT(BuidingDetailsCanvasFactoryOutputJobUnit) {
  AUTHORED(icon, fillAmount, 背景框, timeRight, price, getBtn, unlockBtn, speedFillTransParent, 生产时间条, speedUpBtn,
           解锁状态的背景框, 未解锁状态的背景框);
  METHODS(SpeedUpBuildingOnClick, GetBtnOnClick, UnlockBtnOnClick, UnitOnClick);
}
REFLECT(FactoryDetailsCanvas) {
  AUTHORED(workerUpFrame, outputJobUnit, factoryOutput, icon);
  METHODS(Harvest, ChangeWorkerHumanOnClick);
}

// ---- the window -----------------------------------------------------------------------------------------------------

// The building has made its own sound.
void FactoryDetailsCanvas::OpenAnim(Callback<void()> callback) {
  // Down only while the base class starts the opening, and up again at once, so that closing is
  // still heard.
  开启或关闭时播放页面音效 = false;
  BaseCanvas::OpenAnim(std::move(callback));
  开启或关闭时播放页面音效 = true;
}

void FactoryDetailsCanvas::Show(Factory* shown) {
  shown->StartNow();
  // The list may have been scrolled in another workshop.
  if (factory != shown) factoryOutput->object().getAbove<ScrollView>()->setOffset({});
  // Stored after the comparison above, which needs the workshop shown before.
  factory = shown;
  Bind(shown, "等级{0}级");
  SetPicture(icon, PrefabManager::buildSprite(shown->buildName()));
  outputJobUnit->object().getAbove<ScrollView>()->setOffset({});  // what is being made comes first
}

void FactoryDetailsCanvas::OnWorkersChanged() {
  workerUpFrame->UpdateUI(BuildingDetailsCanvasWorkerUpFrame::WorkerAt(*factory), factory, "生产速度");
  Flush();  // whatever waits takes another time with him
}

// The answer is not the number of empty cells. With 3 owned places, one finished job and one
// waiting, a single cell is empty, but Places gives 3 - 1 = 2.
int FactoryDetailsCanvas::FlushJobList() {
  Fill(jobList, outputJobUnit, ProductionQueue::Slots(*factory),
       [this](JobUnit& cell, const ProductionQueue::Slot& slot) { cell.Init(*this, slot.job, slot.owned); });
  return ProductionQueue::Places(*factory);
}

void FactoryDetailsCanvas::FlushSoList(int 还能生产的队列数量) {
  SetDim(this, "root/框/按钮/全部收取", !factory->HasOutput());
  struct Card {
    const FactoryOutputSO *recipe, *first;
    int level;
  };
  std::vector<Card> cards;
  // A level is its position in levelConfig, counted from 1. Each card also takes along the first
  // recipe of its level, which Offer needs for the layout.
  for (int level = 1; const LevelConfig& config : factory->levelConfig) {
    const auto& recipes = config.factoryOutputList.outputSos;
    // front() is reached only inside this loop, so a level without recipes adds no card and does
    // no harm.
    for (const FactoryOutputSO* recipe : recipes) cards.push_back({recipe, recipes.front(), level});
    ++level;
  }
  Fill(outputSoList, factoryOutput, cards, [&](RecipeUnit& unit, const Card& card) {
    // At building level 2 the recipes of the first two entries are offered, and those of the third
    // show 3 as the level they need.
    const bool unlocked = factory->level() >= card.level;
    unit.Init(*card.recipe, unlocked, card.level);
    if (unlocked) unit.Offer(*this, *card.recipe, *card.first, 还能生产的队列数量);
  });
}

void FactoryDetailsCanvas::Harvest() {
  // They come one by one: the player may have left for the map, or for another workshop.
  const Callback<bool()> shows{this, [this, from = factory] { return isOpen && factory == from; }};
  const auto announce = [this, shows](const std::string& item, int amount) {
    // Moved from the icon by 8% of the window's height: 80 at a height of 1000.
    const Vec3 place = icon->object().position() - Vec3(0, 0.08f * static_cast<float>(Window::size().y));
    PopMsgPanel::singleton()->PopMsg(format("{0} + {1}", item, amount), place, 1, 1, shows);
  };
  // With nothing harvested there is neither sound nor redraw, so a caller that changes more must
  // call Flush itself.
  if (!factory->TryHarvestAll(true, {this, announce})) return;
  SoundManager::PlaySound(SoundName::default_scene_藏宝阁收取);
  Flush();
}

void FactoryDetailsCanvas::DoJobOnClick(const FactoryOutputSO& recipe, int count) {
  // Harvesting must come first. The places on the card count finished jobs as free, but queueing
  // refuses by the number of all jobs: with 3 places full of finished jobs the card may offer 3,
  // and without this line the first would be refused.
  Harvest();
  ProductionQueue::Queue(*factory, recipe, count);
  Flush();
}

void FactoryDetailsCanvas::ChangeWorkerHumanOnClick() { BuildingDetailsCanvasWorkerUpFrame::ChooseWorker(*factory); }

// ---- a place of the queue -------------------------------------------------------------------------------------------

void JobUnit::Init(FactoryDetailsCanvas& window, std::shared_ptr<FactoryOutputJob> job, bool isUnlocked) {
  // Set before anything else, since FlushTimeRight finds the factory through it.
  buildCanvas = &window;
  Follow(job);
  price->text = toText(ProductionQueue::SlotPrice(*window.factory));
  SetShown(speedFillTransParent, isUnlocked);
  SetShown(unlockBtn, !isUnlocked);
  SetPicture(背景框, isUnlocked ? 解锁状态的背景框 : 未解锁状态的背景框);
  SetShown(icon, job != nullptr);
  SetShown(生产时间条, job != nullptr);
  // From here on the look of a place without a job, with a full bar. A job overwrites the text,
  // the bar and the button below.
  SetShown(getBtn, false);
  timeRight->text = "无生产任务";
  fillAmount->amount = 1;
  if (!job) return;
  SetPicture(icon, job->outputSO->icon);
  // Set before the first FlushTimeRight, so that a job that was finished already does not pass for
  // one finishing now and redraw the recipes in the middle of filling the queue.
  lastIsEnd = job->CanHarvest();
  FlushTimeRight(job->workMaxTime, job->doWorkTimer());
}

// Cells are reused, so the old job must be let go first, or it would go on drawing its time here.
// Following the same job again leaves one listener, and null only lets go, as when the cell is
// disabled.
void JobUnit::Follow(std::shared_ptr<FactoryOutputJob> job) {
  if (outputJob) outputJob->workTimeOnChanged.remove(this, &JobUnit::FlushTimeRight);
  outputJob = std::move(job);
  if (outputJob) outputJob->workTimeOnChanged.add(this, &JobUnit::FlushTimeRight);
}

// Called by Init and then by the job whenever its time changes.
void JobUnit::FlushTimeRight(float workMaxTime, float doWorkTimer) {
  const Factory& factory = *buildCanvas->factory;
  // With 60 to do and 15 done, 45 of 60 are left. The worker's speed is read anew each time, so a
  // change of worker shows at the next call.
  const TimeLeft time{workMaxTime - doWorkTimer, workMaxTime, ProductionQueue::WorkSpeed(factory)};
  const bool done = time.IsOver();
  fillAmount->amount = time.Progress();
  timeRight->text = done ? "已完成" : WaitText(time);
  SetShown(getBtn, done);
  SetShown(speedUpBtn, !done);
  // The exchange stands first and so stores the new state at every call. Only the step from
  // unfinished to finished redraws the recipes, because that is when a place becomes free; later
  // calls for the same finished job pass by.
  if (!std::exchange(lastIsEnd, done) && done) buildCanvas->FlushSoList(ProductionQueue::Places(factory));
}

void JobUnit::SpeedUpBuildingOnClick() {
  if (!GameProcessData::IsProcessComplete(GameProcessFlag::收集木头)) return TellPlayer("暂未开放");
  ProductionQueue::OfferSpeedUp(outputJob);
}

void JobUnit::GetBtnOnClick() { buildCanvas->Harvest(); }

void JobUnit::UnlockBtnOnClick() {
  if (ProductionQueue::BuySlot(*buildCanvas->factory)) buildCanvas->Flush();
}

// An empty place hands over a null job, which ProductionQueue ignores, so no check is needed here.
void JobUnit::UnitOnClick() { ProductionQueue::AskToCancel(outputJob, {buildCanvas, &FactoryDetailsCanvas::Flush}); }

// ---- a recipe -------------------------------------------------------------------------------------------------------

void RecipeUnit::Init(const FactoryOutputSO& outputSO, bool isUnlock, int 解锁需要的等级) {
  SetShown(unlockTransParent, isUnlock);
  SetShown(lickedTransParent, !isUnlock);
  解锁条件描述->text = format("建筑等级达到{0}级后解锁", 解锁需要的等级);
  SetPicture(frameImage, isUnlock ? unlockSprite : lockedSprite);
  soName->text = outputSO.assetName();
  timeHint->text = TextUtils::ToStringFormatSeconds(outputSO.needTime);
  // The icon, the count and the tooltip below all need a first product; without one the card keeps
  // just its texts and frame.
  if (outputSO.Output.empty()) return;
  const std::string& product = outputSO.Output[0].item->Name;
  SetPicture(icon, outputSO.icon);
  ItemCounter::Bind(count, product);
  ShowMsgCanvas::AddItemMsg(icon, product);
}

void RecipeUnit::Offer(FactoryDetailsCanvas& window, const FactoryOutputSO& outputSO,
                       const FactoryOutputSO& firstOutputSo, int places) {
  // The lists are made at the first Offer and kept for the later ones.
  if (!inputs) {
    inputs = SelfGrowthPrefab<>(inputPrefab.get());
    ouputs = SelfGrowthPrefab<>(outputPrefab.get());
  }
  // Both are emptied, and the button is put back to its plain look below, because the card may
  // have shown another recipe in the other layout before.
  inputs.DestroyAllGC();
  ouputs.DestroyAllGC();
  SetText(doWorkBtn, "Text", "制作");
  SetShown(doWorkBtn, "消耗icon", false);
  // A first product that is no resource leaves both lists empty. at(0) throws if the level's first
  // recipe has no output, even when this one has.
  if (const auto* kind = dynamic_cast<const ResourceItemSO*>(firstOutputSo.Output.at(0).item))
    kind->resourcesItemType == ResourcesItemType::加工品 ? ShowInputs(outputSO) : ShowYield(outputSO);

  // Fixed at the time of drawing; the button for all of them asks for exactly this number. At 0 it
  // still tries one, and the player hears the reason.
  const int canAddMaxCount = ProductionQueue::Affordable(outputSO, places);
  canAddMaxCountText->text = format("x{0}", canAddMaxCount);
  // The handlers keep the recipe by reference. That works because it belongs to the level's
  // configuration and not to the short-lived Card in FlushSoList.
  OnClick(doWorkBtn, {&window, [&window, &outputSO] { window.DoJobOnClick(outputSO, 1); }});
  OnClick(doAllWorkBtn,
          {&window, [&window, &outputSO, canAddMaxCount] { window.DoJobOnClick(outputSO, canAddMaxCount); }});
}

void RecipeUnit::ShowInputs(const FactoryOutputSO& outputSO) {
  constexpr ItemCell input{.icon = "图", .count = "字", .style = CountStyle::HeldRed};
  input.Fill(inputs, inputPrefab, outputSO.Input);
}

// What comes from the land shows its yield, and its one cost on the button.
void RecipeUnit::ShowYield(const FactoryOutputSO& outputSO) {
  constexpr ItemCell yield{.count = "产出数量", .pattern = "x{0}"};
  yield.Fill(ouputs, outputPrefab, outputSO.Yield());
  // Without a cost the button stays as Offer set it: its label and no icon.
  if (outputSO.Input.empty()) return;
  const ItemWithCount& cost = outputSO.Input[0];
  SetShown(doWorkBtn, "消耗icon", true);
  SetPicture(doWorkBtn, "消耗icon", cost.item->icon);
  // A single cost of 20 turns the label into "20". With several inputs the label stays, and only
  // the icon of the first is shown.
  if (outputSO.Input.size() == 1) SetText(doWorkBtn, "Text", cost.count);
  ShowMsgCanvas::AddItemMsg(outputPrefab, cost.item->Name);
}
