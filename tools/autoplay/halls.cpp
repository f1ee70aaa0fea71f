// Orders, commissions, research, the watch, and the ship.
#include "buildings/halls/sect_basilica.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/watchtower.h"
#include "disciples/character_data.h"
#include "economy/island/peng_lai_system.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/slider.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/watchtower_canvas.h"
#include "ui/kit/controls.h"
#include "ui/sect/sect_tech_tree_panel.h"
#include "ui/sect/tech_node_canvases.h"
#include "veteran.h"

using namespace Plans;

namespace {

// With three held back, a commission that needs two goes out once five are unbound.
constexpr size_t handsAtHome = 3;
constexpr size_t freeSlots = 2;  // of the board; he does not buy the third

// The slots of the board whose commission passes the test.
std::vector<size_t> Commissions(bool (*test)(const TravelJob&)) {
  // Without the building there is no board. The empty list also keeps ShowCommission, which
  // dereferences the door, from being called by the two loops over slots.
  if (!TravelDoor::singleton()) return {};
  TravelSystem& travels = *TravelSystem::singleton();
  travels.RunSaveBeforeButNotSave();  // as the board's own bubble does: only then its clocks are right
  std::vector<size_t> slots;
  for (size_t slot = 0; slot < freeSlots; ++slot)
    if (test(*travels.esData->jobs[slot])) slots.push_back(slot);
  return slots;
}

// What a mission asks for, else what has been studied least.
std::shared_ptr<TechNodeData> NextSubject(const SectBasilica& hall) {
  // A subject that a mission asks for ranks -1, below even an unstudied one at level 0. The
  // comparison is strict, so among equals the first one met stays, and the tree 宗门建设 is walked
  // first.
  SectBasilicaSystem& studies = *SectBasilicaSystem::singleton();
  const auto rank = [](const TechNodeData& node) {
    return IsAsked(ActionEnum::科技解锁, node.nodeName) ? -1 : node.currentLevel;
  };
  std::shared_ptr<TechNodeData> best;
  for (科技树类型 tree : {科技树类型::宗门建设, 科技树类型::弟子培养})
    for (const auto& [depth, row] : studies.SectBasilicaSo->Tree(tree).depthCache())
      for (const TechTreeNode* entry : row) {
        const auto node = studies.GetTechNodeNodeData(tree, entry->nodeName);
        // Not yet at its top level, with its parents in order, and within what the hall's level
        // allows.
        const bool open =
            !TechDataEx::IsMaxLevel(*node) && TechDataEx::ParentOK(*node) && TechDataEx::LevelOK(*node, hall.level());
        if (open && (!best || rank(*node) < rank(*best))) best = node;
      }
  return best;
}

bool IsGuard(const Disciple& disciple) { return IsFavourite(disciple) && Strikes(disciple->MainSkill()); }

// A post counts as held when its lock is of the fixed kind and its id, kept as text, is that of a
// favourite who strikes. A post locked for another, or for a favourite who does not strike, is
// therefore given anew.
bool HoldsGuard(const LockWorkSpace& post) {
  const auto holds = [&](const Disciple& it) {
    return post.bodyOnlyID == toText(it->OnlyID) && Strikes(it->MainSkill());
  };
  return post.lockWorkSpaceType == LockWorkSpaceType::锁定工作 && std::ranges::any_of(Favourites(), holds);
}

}  // namespace

// ---- orders and commissions -----------------------------------------------------------------------------------------

void Veteran::Trade() {
  const auto post = TradingPost::singleton();
  // With gifts he trades just when a mission asks for a finished order.
  if (!post || (wishes_.gifts && !IsAsked(ActionEnum::完成订单))) return;
  auto* window = Open<TradingPostCanvas>(*post);
  if (!window) return;
  // A served slot is tried again, up to five times, as another order may stand there by then. The
  // first order that is not served ends the slot.
  for (size_t slot = 0; slot < window->units.size(); ++slot)
    for (int orders = 0; orders < 5 && ServeOrder(slot, window->units[slot]->object());) ++orders;
  if (TapButton("TradingPostCanvas.GetAllAward")) Acknowledge();
}

// For one that is out of reach he sometimes asks another.
bool Veteran::ServeOrder(size_t slot, const Object& scroll) {
  // The slot of the window is also the index of the job; at() throws if the window has more
  // scrolls than there are jobs.
  const auto order = TradingSystem::singleton()->esData->jobs.at(slot);
  if (order->process != TradingJobProcess::ready) return false;
  // Whether the goods can be spared is settled before the tap, so an order beyond his means is not
  // even tried.
  const bool served = Spares(ItemList(order->needItem)) && Did("orders", Press("CompleteOnClick", &scroll));
  // Chance is drawn just for an order that was not served. Asking for another still returns false,
  // so the caller leaves this slot until the next visit.
  if (served || (chance_.nextDouble() < 0.3 && Press("FlushOnClick", &scroll))) Acknowledge();
  return served;
}

// The card of a commission, with the board open.
TravelDoorUnitUI* Veteran::ShowCommission(size_t slot) {
  // Any window on top is taken for the board, which saves the walk for a second commission. If it
  // is another window, Shown runs out of time and the caller gets null.
  auto* board = TopWindow() || Visit(*TravelDoor::singleton()) ? Shown<TravelDoorCanvas>() : nullptr;
  return board ? board->units.at(slot).get() : nullptr;
}

// The slots are gathered before the first tap, so the board is not opened at all when no squad is
// back.
void Veteran::WelcomeSquads() {
  for (size_t slot :
       Commissions([](const TravelJob& it) { return it.process != TravelJobProcess::wait && it.IsComplete(); }))
    if (auto* card = ShowCommission(slot);
        card && Did("commissions", Press("TravelCompleteAndGetReward", &card->object())))
      Acknowledge();
}

void Veteran::SendSquads() {
  for (size_t slot : Commissions([](const TravelJob& it) { return it.process == TravelJobProcess::wait; })) {
    // Counted afresh for each slot, because a squad that has just left lowers the number of the
    // unbound.
    const auto fewest = static_cast<size_t>(TravelSystem::singleton()->esData->jobs[slot]->needMinBody);
    auto* card = Unbound().size() >= fewest + handsAtHome ? ShowCommission(slot) : nullptr;
    if (!card) continue;
    // A failed tap here does not stop him, as the card may need no taking. The pause is spent
    // after a tap that worked, before the places are filled.
    if (TapButton("GetOnClick", &card->object())) Wait(0.4);
    if (FormSquad(*card, fewest) && Press("GoToTravelOnClick", &card->object())) Acknowledge();
  }
}

// 自动 takes five: a young sect sends no more than it must.
bool Veteran::FormSquad(TravelDoorUnitUI& card, size_t fewest) {
  // The automatic team needs twice the card's places and three more: with five places, 13 unbound.
  // Below that he fills places by hand, and no more than the fewest allowed.
  const std::vector<Disciple> free = Unbound();
  if (free.size() >= 2 * card.bodys.size() + handsAtHome) return Press("AutoTeamOnClick", &card.object());
  const auto chosen = [&](const Disciple& it) { return std::ranges::count(card.bodys, it) > 0; };
  for (size_t place = 0; place < fewest; ++place) {
    if (card.bodys.at(place)) continue;
    // Someone free who is not yet on the card must exist, or this dereferences the end. SendSquads
    // calls with at least three more unbound than there are places to fill.
    const Disciple next = *std::ranges::find_if_not(free, chosen);
    // The board has to be back on top before the next place is pressed; until then the picker's
    // windows may still cover it.
    if (!Press(card.bodyBtns.at(place)->getBelow<Button>()) || !Appoint(next) || !Shown<TravelDoorCanvas>())
      return false;
  }
  return true;
}

// ---- research -------------------------------------------------------------------------------------------------------

SectTechTreeUnit* Veteran::ShowSubject(const TechNodeData& node) {
  auto* window = Open<SectBasilicaCanvas>(*SectBasilica::singleton());
  // The tabs are shifted by one against the numbers of the trees: a tree of value 0 lies under
  // button 1.
  const auto tab = 1 + static_cast<size_t>(TechDataEx::TreeType(node.nodeName));
  if (!window || !Press(window->menuBtnGroup->buttons.at(tab))) return nullptr;
  // Cells are matched by the address of their node, so the caller must pass the very object that
  // the studies hold; a copy would never be found.
  for (auto* cell : window->object().allBelow<SectTechTreeUnit>())
    if (cell->esNodeData.get() == &node) return cell;
  return nullptr;
}

void Veteran::Research() {
  const auto hall = SectBasilica::singleton();
  if (!hall) return;
  // A subject still under study ends the errand. Otherwise he looks at it first, and goes home so
  // that the next walk to the hall starts from the bare map.
  if (const auto current = SectBasilicaSystem::singleton()->esData().GetCurrentTechNode()) {
    if (current->process == TechJobProcess::研究中) return;
    ShowSubject(*current);  // it is granted when he sees it
    Wait(1);
    GoHome();
  }
  // Chosen after that look, since a level granted there changes the ranks and can open further
  // subjects.
  const auto subject = NextSubject(*hall);
  if (!subject) return;
  const Cost cost = subject->NeedItems();
  // A first level is held to the looser test, whether he can afford it; higher levels are paid
  // just from what he can spare.
  if (subject->currentLevel == 0 ? !Affords(cost) : !Spares(cost)) return;
  const SectTechTreeUnit* cell = ShowSubject(*subject);
  auto* popup = cell ? Open<SectTechNodeCanvas>(cell->detailsBtn) : nullptr;
  // The cost is booked after the press went through; a popup that did not open costs nothing.
  if (Did("research", popup && Press(popup->buildingBtn))) Spent(cost);
}

// ---- the watch ------------------------------------------------------------------------------------------------------

// His favourites stand it, but for the healers: only the beasts that sentries fell count for missions.
void Veteran::PostSentries() {
  for (const auto& tower : Standing<Watchtower>())
    for (size_t slot = 0; tower && std::cmp_less(slot, tower->SelfWorkSpaceCount()); ++slot) {
      // Read again for every slot, because the last appointment may have bound a guard.
      const std::vector<Disciple> free = Unbound();
      const auto next = std::ranges::find_if(free, IsGuard);
      // With no guard left the remaining towers need no look either, hence return and not break.
      if (next == free.end()) return;
      if (HoldsGuard(tower->lockWorkData()->lockWorkSpaces.at(slot))) continue;
      auto* window = Open<WatchtowerCanvas>(*tower);
      if (!window) break;
      const Object* card = &window->object().allBelow<WatchtowerWorkerUnit>().at(slot)->object();
      // Two ways to the picker: the card's own button, or, failing that, the page of whoever
      // stands there and its button for a change.
      const bool choosing = TapButton("ChooseBodyOnClick", card) ||
                            (Press("BodyOnClick", card) && Press("HumanSimpleDetailCanvas.ChangeOnClick"));
      Did("sentries", choosing && Appoint(*next));
    }
}

// ---- the island -----------------------------------------------------------------------------------------------------

void Veteran::SendShip() {
  if (Level() < KingdomManager::蓬莱岛解锁等级) return;
  for (const std::string& wish : PengLaiSystem::singleton()->data.doubleUpItem) Affords({wish, 20});  // with gifts
  // Kept to compare with the count after the landing: the gifts are told by what he holds, not by
  // a popup.
  const int favour = Held("仙缘");
  const bool opens = Press("MainCanvas.ShowActivityBtnOnClick") && Press("MainCanvas.蓬莱岛按钮OnClick");
  auto* harbour = opens ? Shown<PengLaiCanvas>() : nullptr;
  if (!harbour) return;
  // Each poll also confirms whatever popup is up. The wait ends when none is left and the frame
  // takes taps, or after 15 seconds, and he goes on in either case.
  WaitFor([&] { return !Confirm() && harbour->frame->interactable; }, 15);  // it lands, and brings its gifts
  Acknowledge();
  Did("gifts of the island", Held("仙缘") > favour);
  for (const auto& wish : harbour->推荐使用列表) {
    // The port is asked again for each wish, as a tribute may have changed it. A wish that cannot
    // be pressed is passed over, and the rest still get their turn.
    if (!PengLaiSystem::singleton()->InPort() || !wish->effective() || !Press(wish->getBelow<Button>())) continue;
    Wait(0.5);
    if (!harbour->上贡按钮->effective()) continue;
    // The slider is drawn 500 to the right of its place before the button is pressed, so the
    // amount is set first.
    game.drag(game.place(harbour->上贡滑块->object()), game.place(harbour->上贡滑块->object()) + Vec2{500, 0});
    Did("tributes", Press(harbour->上贡按钮));
    Wait(0.5);
  }
}
