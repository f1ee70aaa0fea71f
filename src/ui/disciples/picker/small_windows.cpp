/*
 * Fills two windows from disciple records: a card whose buttons run the caller's callbacks, and a
 * roster of workers followed by those at rest. The roster is copied first and its rows are then
 * built by a routine over several frames, so showing it again has to clear the rows and stop that
 * routine before a new one starts.
 */
#include "ui/disciples/picker/small_windows.h"

#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "ui/kit/disciple_views.h"

REFLECT(HumanSimpleDetailCanvas) {
  AUTHORED(名字, 等级, 灵根, skeletonUI, rect, changeBtn);
  METHODS(ChangeOnClick, UnloadOnClick, DetailsOnClick);
}

Rect& HumanSimpleDetailCanvas::Box() const { return *rect; }

void HumanSimpleDetailCanvas::Show(const DiscipleRecord& characterData, bool canChange, Callback<void()> changeOnClick,
                                   Callback<void()> unloadOnClick, Callback<void()> detailsOnClick, Vec2 mousePosition,
                                   bool down) {
  Ask();
  SetShown(changeBtn, canChange);
  onChangeOnClick = std::move(changeOnClick);
  onUnloadOnClick = std::move(unloadOnClick);
  onDetailsOnClick = std::move(detailsOnClick);
  DiscipleView{skeletonUI, 名字, 等级, 灵根}.Show(*characterData);
  AdjustDialogPosition(mousePosition, down);
}

REFLECT(HumanManagementUnitUI) {}

void HumanManagementUnitUI::Show(DiscipleRecord disciple, bool working) {
  // The argument is empty after the move, so the view has to read the member.
  characterData = std::move(disciple);
  DiscipleView{skeletonUI, nameText}.Show(*characterData);
  SetInWork(working);
}

REFLECT(HumanManagementCanvas) {
  AUTHORED(unitPrefab, maxCountText);
  METHODS(Show);
}

void HumanManagementCanvas::Show() {
  const BodyManagerESData& roster = BodyManagerES::singleton()->esData();
  DiscipleList listed;
  // Workers go in first: AddRows tells the two groups apart by position alone.
  for (const auto* list : {&roster.workerList, &roster.relaxList})
    for (const auto& [id, disciple] : *list) listed.push_back(disciple);
  maxCountText->text = format("上限数量:{0}", roster.MaxBodyCount);
  if (!units) units = SelfGrowthPrefab<HumanManagementUnitUI>(&*unitPrefab);
  units.DestroyAllGC();
  // An earlier AddRows may still be waiting for its next frame; left running, it would mix old
  // rows into the new list.
  stopRoutines();
  run(AddRows(std::move(listed), roster.workerList.Count()));
}

// Portraits are dear. One screenful comes at once, the rest while the window grows.
Routine HumanManagementCanvas::AddRows(DiscipleList listed, int working) {
  constexpr int inAFrame = 12;
  for (int i = 0; i < std::ssize(listed); ++i) {
    // With 30 disciples, rows 0 to 11 come at once, 12 to 23 a frame later and 24 to 29 after
    // that.
    if (i > 0 && i % inAFrame == 0) co_await nextFrame();
    HumanManagementUnitUI& row = *units.GetNext(true);
    SetShown(row, true);
    // With 3 workers and 2 at rest, indexes 0 to 2 are shown as working, 3 and 4 as resting.
    row.Show(listed[static_cast<size_t>(i)], i < working);
  }
}
