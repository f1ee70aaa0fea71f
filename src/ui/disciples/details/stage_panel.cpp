/*
 * Feeds pills to a disciple and takes him through the breakthrough once his stage is full. Show
 * picks one of two faces: the breakthrough with its cost and the values before and after, or two
 * lists of pills, the store's and the tray's. A press on a pill moves one between the lists
 * through tray_, and FlushUseItem redraws both and the preview from it. The tray is a plan; after
 * Swallow or BreakThrough has succeeded, Show starts over with a new one.
 */
#include "ui/disciples/details/stage_panel.h"

#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "disciples/character_data.h"
#include "engine/particles/particles.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/icons.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"

namespace {

// In seconds: a held cell acts on the press, again after 0.6, and then about every 0.1.
constexpr float firstRepeat = 0.6f, nextRepeat = 0.1f;
constexpr ItemCell need{.count = "数量/text", .style = CountStyle::RedOrWhite, .button = "icon"};

// The cell stays the same one as long as it has a count, for a finger may be holding it.
void ShowPills(SelfGrowthPrefab<StageItemUnit>& cells, const std::string& pill, int count, Callback<void()> action) {
  StageItemUnit* shown = nullptr;
  // Cells are told apart by itemName, so a list may hold one cell for a pill and no more.
  cells.Foreach([&](StageItemUnit* cell) { shown = cell->itemName == pill ? cell : shown; });
  if (count <= 0) return cells.DestroyOnGC(shown);
  if (!shown) (shown = cells.GetNext())->Init(pill, count, std::move(action));
  shown->SetCount(count);
  // As FlushUseItem goes through all pills, each shown cell moves to the end in turn, which leaves
  // them in the order of stageItems().
  shown->object().setSiblingIndex(SIZE_MAX);  // also one that comes back keeps its place
}

void ShowValues(const CharacterData& disciple, Text& health, Text& attack, Text& defense, Text& spirit) {
  health.text = toText(disciple.MaxHealth(), "F0");
  attack.text = toText(disciple.Attack(), "F0");
  defense.text = toText(disciple.Defense(), "F0");
  spirit.text = toText(disciple.Spirit(), "F0");
}

}  // namespace

REFLECT(StageItemUnit) { AUTHORED(icon, text); }

void StageItemUnit::Init(const std::string& item, int count, Callback<void()> action) {
  itemName = item;
  icon->picture = ItemIcon(item);
  onClick = std::move(action);
  // A press that began before this call must not go on with the new action.
  down = false;
  SetCount(count);
}

void StageItemUnit::SetCount(int count) { text->text = toText(count); }

void StageItemUnit::onPress(const Pointer&) {
  down = true;
  downTimer = 0;
  Act();
}

void StageItemUnit::onFrame() {
  if (!down || (downTimer += Time::unscaledDelta()) <= firstRepeat) return;
  // Back to 0.6 - 0.1 = 0.5, so another 0.1 s passes the limit again. What a long frame has over
  // is dropped: one act a frame at most.
  downTimer = firstRepeat - nextRepeat;
  Act();
}

void StageItemUnit::Act() {
  const Callback<void()> action = onClick;  // it may give this cell another one
  action();
}

REFLECT(StagePanel) {
  AUTHORED(breakthroughLights);
  AUTHORED(expText, expImageAmount, simulateAddExpImageAmount, currentStageHint, nextStageHint, stageNotMax, stageMax,
           storeEmpty, trayEmpty, playerItemsBtn, useItemsBtn, stageNumUpNeedItem, currentHealth, currentAtk,
           currentDef, currentSpirit, nextHealth, nextAtk, nextDef, nextSpirit);
  METHODS(AutoAddItemOnClick, UseAllItemOnClick, AddStageNumOnClick, RefreshHumanChoose);
}

void StagePanel::Show(Raising::Record disciple) {
  if (!playerItemsBtns) {
    playerItemsBtns = Cells(playerItemsBtn);
    useItemsBtns = Cells(useItemsBtn);
  }
  characterData = std::move(disciple);
  // Made for this disciple, so characterData is set first. What lay on the old tray is forgotten.
  tray_ = PillTray(characterData);
  playerItemsBtns.DestroyAllGC();
  useItemsBtns.DestroyAllGC();

  const bool isBodyStageMax = characterData->stage.CurrentStageIsMaxLevelAndExpMax();
  SetShown(stageMax, isBodyStageMax);
  SetShown(stageNotMax, !isBodyStageMax);
  isBodyStageMax ? ShowCurrentStateExpMax() : FlushUseItem();
}

void StagePanel::KeepUp() {
  const bool isBodyStageMax = characterData->stage.CurrentStageIsMaxLevelAndExpMax();
  // stageMax tells which face was drawn last. If that no longer fits him, the whole panel is built
  // anew, tray included.
  if (isBodyStageMax != stageMax->active()) return Show(characterData);
  if (isBodyStageMax) return;
  // Before the redraw, which takes its counts and the preview from the tray.
  tray_.TakeBackSpare();
  FlushUseItem();
}

void StagePanel::ShowCurrentStateExpMax() {
  // Serves to read the second set of values from; the real step is taken in AddStageNumOnClick.
  const Raising::Record next = Raising::AfterBreakthrough(*characterData);
  ShowValues(*characterData, *currentHealth, *currentAtk, *currentDef, *currentSpirit);
  ShowValues(*next, *nextHealth, *nextAtk, *nextDef, *nextSpirit);
  need.Fill(stageNumUpNeedItems, stageNumUpNeedItem, Raising::BreakthroughCost(characterData->stage).items());
  const bool last = characterData->stage.stageNum >= 境界::大罗金仙;
  SetDim(this, "突破/突破", last);
  SetShown(this, "突破/标题", !last);  // it names materials
  // Given the stage after the breakthrough, so nextStageHint names that one while currentStageHint
  // keeps to his own.
  ShowCurrentStageExpNotMaxUpdate(next->stage);
}

void StagePanel::FlushUseItem() {
  for (const auto& [row, item] : PlayerItemData::stageItems()) {
    // The callbacks run long after this loop, so each keeps its own copy of the ID.
    const std::string pill = row->ID;
    ShowPills(playerItemsBtns, pill, tray_.Left(pill), {this, [this, pill] { AddUseItem(pill, 1); }});
    ShowPills(useItemsBtns, pill, tray_.Chosen(pill), {this, [this, pill] { RemoveUseItem(pill, 1); }});
  }
  SetShown(storeEmpty, playerItemsBtns.ShowCount() == 0);
  SetShown(trayEmpty, useItemsBtns.ShowCount() == 0);
  const Stage preview = tray_.Preview();
  // Dim when the store has nothing to give, or when the chosen pills already fill the stage to its
  // end.
  SetDim(this, "修炼/按钮/自动", playerItemsBtns.ShowCount() == 0 || preview.CurrentStageIsMaxLevelAndExpMax());
  SetDim(this, "修炼/按钮/服用", useItemsBtns.ShowCount() == 0);
  ShowCurrentStageExpNotMaxUpdate(preview);
}

void StagePanel::ShowCurrentStageExpNotMaxUpdate(const Stage& stage) {
  expText->text = format("{0}/{1}", stage.exp, stage.maxExp());
  expImageAmount->amount = 0;
  simulateAddExpImageAmount->amount = ProgressTo(stage.maxExp(), stage.exp);
  for (const auto& hint : currentStageHint) hint->text = StageText(characterData->stage);
  for (const auto& hint : nextStageHint) hint->text = StageText(stage);
}

void StagePanel::AddUseItem(const std::string& pill, int count) {
  // If the tray refuses, nothing is redrawn; a cell still held asks again at its next repeat.
  if (tray_.Add(pill, count)) FlushUseItem();
}

void StagePanel::RemoveUseItem(const std::string& pill, int count) {
  if (tray_.Remove(pill, count)) FlushUseItem();
}

void StagePanel::AutoAddItemOnClick() {
  tray_.FillUp();
  FlushUseItem();
}

void StagePanel::UseAllItemOnClick() {
  if (!tray_.Swallow()) return;
  // Makes a new tray, and changes to the breakthrough if the pills have filled the stage.
  Show(characterData);
}

void StagePanel::AddStageNumOnClick() {
  if (!Raising::BreakThrough(*characterData)) return;
  Show(characterData);
  for (Particles* light : breakthroughLights) light->play();
}

void StagePanel::RefreshHumanChoose() {
  // If the picker is there, it is set up again with the list it already has.
  if (const auto picker = HumanChooseCanvas::singleton()) picker->ResetShow(picker->characterDatas());
}
