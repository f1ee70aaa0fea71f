/*
 * Lets the player pick a plan, then harvests the ticked workshops one by one and queues jobs in
 * each until its queue is full or nothing more can be added. Show must come first: it stores the
 * management window, builds the list and restores the saved choice. The button starts DoFastPlan
 * as a routine spread over frames, and the chosen plan decides the order in which recipes are
 * tried. While it runs, SetRunning blocks the button and MayClose refuses.
 */
#include "ui/sect/fast_pop_canvas.h"

#include "buildings/factory.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/buildings/workshops/production_queue.h"
#include "ui/kit/widget.h"
#include "ui/sect/zong_men_mgr_canvas.h"

REFLECT(FastPopCanvas) { AUTHORED(fastPlanList, prefab, descText, fastPlanBtn, doPlanAnimationParent, fillImage); }

namespace {

using Recipes = std::vector<const FactoryOutputSO*>;

// From the lowest level up.
Recipes FirstOfEachLevel(const Factory& factory) {
  Recipes recipes;
  for (const LevelConfig& level : ProductionQueue::ReachedLevels(factory))
    if (!level.factoryOutputList.outputSos.empty()) recipes.push_back(level.factoryOutputList.outputSos.front());
  return recipes;
}

// Counts the recipe's first output; a recipe without outputs makes `at` throw.
int HeldProduct(const FactoryOutputSO* recipe) { return PlayerItemData::GetCount(recipe->Output.at(0).item->Name); }

// Of what needs no goods the highest level yields most, though a field's other crop is then never sown.
const FactoryOutputSO* Preferred(const Recipes& recipes) {
  // Needs at least one recipe, and the lowest level's product decides for the whole workshop. If
  // it is no resource, that first recipe is taken.
  const auto* product = dynamic_cast<const ResourceItemSO*>(recipes.front()->Output.at(0).item);
  if (!product) return recipes.front();
  if (product->resourcesItemType == ResourcesItemType::生产品) return recipes.back();
  // On a tie the lower level wins: with 5, 2 and 2 held, the second recipe is chosen.
  return std::ranges::min(recipes, {}, HeldProduct);
}

// What a plan would make of a workshop: the first of these that can be paid, again and again.
Recipes FewestFirst(const Factory& factory) {
  Recipes recipes = FirstOfEachLevel(factory);
  if (!recipes.empty()) recipes.push_back(Preferred(recipes));
  // Puts the preferred recipe first, then the rest from the highest level down. If B is preferred
  // among A, B, C, the list A, B, C, B becomes B, C, B, A. The choice is made once per workshop
  // and does not follow counts that change while it queues.
  std::ranges::reverse(recipes);
  return recipes;
}

Recipes ShortestFirst(const Factory& factory) {
  Recipes recipes = FirstOfEachLevel(factory);
  // Keeps the first recipe of the lowest level that has one, with no other to fall back on; no
  // times are compared here. An empty list stays empty.
  recipes.resize(std::min<size_t>(recipes.size(), 1));
  return recipes;
}

Recipes LongestFirst(const Factory& factory) {
  Recipes recipes;
  for (const LevelConfig& level : ProductionQueue::ReachedLevels(factory))
    recipes = OtherTool::ArrayAdd(std::move(recipes), level.factoryOutputList.outputSos);
  // The last recipe of the last level is tried first, and earlier ones when it cannot be queued.
  std::ranges::reverse(recipes);
  return recipes;
}

// The value is used as the index, so the order must match the enumeration, and a new value needs
// its entry here.
constexpr Recipes (*plans[])(const Factory&) = {FewestFirst, ShortestFirst, LongestFirst};  // by FastPlanType

// True when there is room for another.
bool QueueNext(Factory& factory, const Recipes& recipes) {
  const auto queue = [&](const FactoryOutputSO* recipe) {
    return FastPopCanvas::CheckCanAddCount(factory, *recipe) > 0 && ProductionQueue::Queue(factory, *recipe) > 0;
  };
  // Stops at the first recipe that can be queued, so each call starts again from the top of the
  // list. False also when none could be queued, which ends the workshop's loop.
  return std::ranges::any_of(recipes, queue) && std::ssize(factory.esdata->jobs) < factory.esdata->jobMaxCount;
}

}  // namespace

void FastPopCanvas::Show(ZongMenMgrCanvas& management) {
  zongMenMgrCanvas = &management;
  // A routine stopped halfway never reaches its own SetRunning(false), so the next line has to
  // unlock the window.
  plan_.stop();
  SetRunning(false);
  initUnitList.clear();
  Fill(units, prefab, fastPlanList, [this](Object& entry, const FastData& plan, int index) {
    initUnitList.push_back(&entry);
    SetText(entry, "描述Text", plan.title);
    OnClick(entry, {this, [this, index] { Select(index); }});
  });
  OnClick(fastPlanBtn, {this, [this] { plan_ = run(DoFastPlan(fastPlanList.at(static_cast<size_t>(_nowIndex)))); }});
  // A saved index that no longer fits falls back to 0, such as 3 in a list of three. The list
  // itself must not be empty, as RefreshUI reads the chosen entry.
  const int stored = PlayerData::GetPrefsInt(SaveKey);
  Select(stored >= 0 && stored < std::ssize(fastPlanList) ? stored : 0);
}

void FastPopCanvas::Select(int index) {
  _nowIndex = index;
  PlayerData::SavePrefsInt(SaveKey, index);
  RefreshUI();
}

void FastPopCanvas::RefreshUI() {
  for (int index = 0; const auto& entry : initUnitList) SetShown(entry, "选择框/选中", index++ == _nowIndex);
  descText->text = fastPlanList.at(static_cast<size_t>(_nowIndex)).desc;
}

void FastPopCanvas::SetRunning(bool running) {
  isDoPlanEnd = fastPlanBtn->interactable = !running;
  SetShown(doPlanAnimationParent, running);
}

bool FastPopCanvas::MayClose() { return isDoPlanEnd && BaseCanvas::MayClose(); }

int FastPopCanvas::CheckCanAddCount(const Factory& factory, const FactoryOutputSO& recipe) {
  // Clamped below, since a queue may hold more jobs than its limit: 5 allowed and 3 queued ask for
  // up to 2, 5 allowed and 6 queued for 0.
  const int free = factory.esdata->jobMaxCount - static_cast<int>(factory.esdata->jobs.size());
  return ProductionQueue::Affordable(recipe, std::max(free, 0));
}

Routine FastPopCanvas::DoFastPlan(FastData fastData) {
  const auto factories = zongMenMgrCanvas->checkedFactoryList();
  SetRunning(true);
  killTweens(fillImage);
  fillImage->amount = currentFill = 0;
  bool told = false;  // that the bag is full; what a queue takes out of it may free a slot again
  double due = 1;     // as many jobs as sixtieths of a second have passed, or slow phones would wait longer
  for (const Ref<Factory>& factory : factories) {
    Recipes recipes;
    if (factory) {
      // Once a harvest has failed, the next is tried only if the bag has a free slot again.
      if (factory->HasOutput() && !(told && PlayerItemData::BagSlotIsFull())) told |= !factory->TryHarvestAll();
      recipes = plans[static_cast<size_t>(fastData.fastPlanType)](*factory);
    }
    for (bool more = true; more;) {
      // The workshop is tested again after each wait, as frames have passed. One that is gone
      // takes a single pass and still moves the bar.
      more = factory && QueueNext(*factory, recipes);
      // At 60 frames a second each frame adds 1, which allows one pass; at 30 it adds 2, so two
      // passes run before the next wait. The rest carries over to the next workshop.
      if (--due >= 1) continue;
      co_await nextFrame();
      due += 60 * Time::unscaledDelta();
    }
    DoFillAdd(1 / static_cast<float>(factories.size()));
    if (factory) factory->Save();
    zongMenMgrCanvas->Refresh();
  }
  // Has to come before Close, because MayClose refuses while a plan counts as running.
  SetRunning(false);
  EventSystem::ignoreTaps();
  Close();
}

void FastPopCanvas::DoFillAdd(float step) {
  killTweens(fillImage);
  // Jumps to the end of the step before, in case its tween was cut short, so that the bar neither
  // lags nor drifts.
  fillImage->amount = currentFill;
  tween(fillImage).fillTo(currentFill += step, 0.15f);
}
