#include "ui/disciples/disciple_choice.h"

#include "core/tell_player.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/ui/rect.h"
#include "ui/disciples/picker/small_windows.h"

// TODO: BodyDetailsCanvas - the page between the list and the answer
void DiscipleChoice::Open() const {
  auto pick = [choice = *this](DiscipleRecord disciple, HumanChooseUnitUI&) { return choice.chosen(disciple), true; };
  HumanChooseCanvas::Present(CanvasType::PopUpPanel, candidates, HumanChooseCanvas::BodyOnClick{unowned, pick},
                             Callback<void()>{}, mode);
}

std::string DiscipleChoice::RefuseLocked(const CharacterData& disciple) {
  return BodyManager::LockedBuildingOf(disciple.OnlyID).empty() ? "" : "角色已经绑定了固定工作";
}

void SlotMenu::Open(Widget slot, DiscipleRecord disciple, bool down) const {
  const Rect& rect = Rect::of(*slot);
  const Area area = rect.area();
  const Vec2 edge = rect.toScreen({area.center().x, down ? area.min.y : area.max.y});
  const Callback<void()> details{unowned, [disciple, closed = detailsClosed] { ShowDisciple(disciple, closed); }};
  HumanSimpleDetailCanvas::Present(CanvasType::PopUpPanel, disciple, bool(change), change, unload, details, edge, down);
}

void ShowDisciple(DiscipleRecord, Callback<void()>, bool) {}
void ShowDrawnDisciple(DiscipleRecord, bool, bool, Callback<void()>) {}
void BrowseDisciples() {}
void BrowseOutsideDisciples(Callback<void()>) {}
