/*
 * Leads the player from the shared disciple list to one disciple's page and back.
 * DiscipleChoice::Open fills the list; a tap that is not refused opens the page, whose yes calls
 * chosen and whose no brings the list back. Browsing uses the same list but leaves it open behind
 * the page. List and page are singletons handed over through callbacks, so settings travel as
 * copies in the closures. After loading, the player also hears of disciples waiting outside if he
 * has not been told yet.
 */
#include "ui/disciples/disciple_choice.h"

#include "core/tell_player.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/ui/rect.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/small_windows.h"
#include "world/player.h"

namespace {

using BodyOnClick = HumanChooseCanvas::BodyOnClick;

// Both callbacks are captured by value because the page may be delivered after this function has
// returned.
void OpenPage(Callback<void()> closed, Callback<void(BodyDetailsCanvas&)> use) {
  const auto open = [closed, use](BodyDetailsCanvas& page) {
    page.Open(CanvasType::PopUpPanel);
    if (closed) page.closeOnceCallback.add(closed);
    use(page);
  };
  BodyDetailsCanvas::GetSingleton({unowned, open});
}

// Testing also speaks: a reason found is shown to the player before true is returned. Without a
// refusal function nobody is refused.
bool Refuses(const DiscipleChoice& choice, const CharacterData& disciple) {
  const std::string why = choice.refusal ? choice.refusal(disciple) : "";
  if (!why.empty()) TellPlayer(why);
  return !why.empty();
}

// As it was left, unless the player has looked at those outside meanwhile.
void ReopenList(const DiscipleChoice& choice) {
  const auto list = HumanChooseCanvas::singleton();
  if (list->showType() != choice.mode) return choice.Open();
  // Open goes before Refresh, because HumanChooseCanvas::ResetShow drops a changed list while the
  // window is not active in the tree.
  list->Open(CanvasType::PopUpPanel);
  list->Refresh();
}

// The arrows may have led to somebody whom the list would have refused.
void AskToConfirm(const DiscipleChoice& choice, const DiscipleRecord& tapped) {
  const BodyDetailsCanvas::ChooseOrBack answer{unowned, [choice](bool yes, DiscipleRecord disciple) {
                                                 if (!yes) return ReopenList(choice);  // he wants another one
                                                 if (!Refuses(choice, *disciple)) choice.chosen(disciple);
                                               }};
  OpenPage({}, {unowned, [=](BodyDetailsCanvas& page) {
                  // The candidates are asked for anew when the page arrives. If there are ten and
                  // paging keeps three, the page gets those three.
                  const DiscipleList all = choice.candidates();
                  page.Open_ChooseBody(choice.paging ? choice.paging(all) : all, choice.order, tapped, answer);
                }});
}

void Browse(HumanChooseCanvas& list, bool outside) {
  const auto listed = [outside] {
    const auto roster = BodyManagerES::singleton();
    return outside ? roster->GetOutsideCharacterData() : roster->AllCharacterData(false);
  };
  // Who has gone leaves the list by itself, once the window that sent him away has closed.
  const Callback<void()> changed{&list, &HumanChooseCanvas::取消分解按钮OnClick};
  auto open = [&list, outside, changed](DiscipleRecord disciple, HumanChooseUnitUI&) {
    // shown copies the list as it stands at the tap, so the page receives the disciples in the
    // order the player sees.
    OpenPage({}, {unowned, [=, shown = list.characterDatas()](BodyDetailsCanvas& page) {
                    page.Open_遣返招收(shown, outside ? 排序类型::品质 : 排序类型::不排序, disciple, outside, changed);
                  }});
    // Anything but false would make the list close behind the page.
    return false;
  };
  list.Show({unowned, listed}, BodyOnClick{&list, open}, {}, DisciplePickerMode::仅查看,
            HumanChooseCanvas::Dismissing::Offered, changed, !outside);
}

void OpenList(bool outside) {
  const auto open = [=](HumanChooseCanvas& list) {
    list.Open(CanvasType::PopUpPanel);
    Browse(list, outside);
  };
  HumanChooseCanvas::GetSingleton({unowned, open});
}

}  // namespace

void DiscipleChoice::Open() const {
  // The copy outlives this object, which may be a temporary that is gone before anybody is tapped.
  // In the handler, false keeps the list open and true closes it.
  auto pick = [choice = *this](DiscipleRecord disciple, HumanChooseUnitUI&) {
    if (Refuses(choice, *disciple)) return false;
    AskToConfirm(choice, disciple);
    return true;
  };
  HumanChooseCanvas::Present(CanvasType::PopUpPanel, candidates, BodyOnClick{unowned, pick}, Callback<void()>{}, mode);
}

std::string DiscipleChoice::RefuseLocked(const CharacterData& disciple) {
  return BodyManager::LockedBuildingOf(disciple.OnlyID).empty() ? "" : "角色已经绑定了固定工作";
}

void SlotMenu::Open(Widget slot, DiscipleRecord disciple, bool down) const {
  const Rect& rect = Rect::of(*slot);
  const Area area = rect.area();
  // With y growing upwards, an area from -50 to 50 gives -50 for down and 50 otherwise, so the
  // card hangs on the edge it faces.
  const Vec2 edge = rect.toScreen({area.center().x, down ? area.min.y : area.max.y});
  const Callback<void()> details{unowned, [disciple] { ShowDisciple(disciple); }};
  HumanSimpleDetailCanvas::Present(CanvasType::PopUpPanel, disciple, bool(change), change, unload, details, edge, down);
}

void ShowDisciple(DiscipleRecord disciple, Callback<void()> closed, bool isCanPurge) {
  OpenPage(closed, {unowned, [=](BodyDetailsCanvas& page) { page.Open_DetailsBody(disciple, isCanPurge); }});
}

void ShowGiftDisciple(DiscipleRecord disciple, Callback<void()> closed) {
  OpenPage(closed,
           {unowned, [=](BodyDetailsCanvas& page) { page.Open_遣返招收({}, 排序类型::不排序, disciple, false, {}); }});
}

void ShowDrawnDisciple(DiscipleRecord disciple, bool canRedraw, bool isCanPurge, Callback<void()> closed) {
  OpenPage(closed,
           {unowned, [=](BodyDetailsCanvas& page) { page.Open_DrawCharacter(disciple, canRedraw, isCanPurge); }});
}

void TellWhereNewcomersWait() {
  // Cleared here so that the check after loading does not tell the same thing again.
  PlayerData::SavePrefabsBool(BodyManager::waitsUntold, false);
  TellPlayer("活动弟子数量已达上限，新的弟子已移步十方堂", 5);
}

// Whoever was called away before he heard it would look for them in vain.
[[maybe_unused]] static const EventToken atEntry = Player::mOnLoadEnd.add([] {
  // The flag alone is not enough: those outside may have been taken in or sent away since it was
  // set.
  const bool anybody = !BodyManagerES::singleton()->GetOutsideCharacterData().empty();
  if (anybody && PlayerData::GetPrefabsBool(BodyManager::waitsUntold)) TellWhereNewcomersWait();
});

void BrowseDisciples() { OpenList(false); }
void BrowseOutsideDisciples() { OpenList(true); }
