/*
 * Runs the board of commissions, where each card shows one of four faces: an offer, the choice of
 * a squad, a job under way, or a slot still to be bought. The board gives a card its slot and
 * first face, and the buttons then move it on through the private Show, which clears the squad of
 * those no longer free before it draws. The jobs themselves live in the travel system and are
 * looked up by slot, while the card keeps the chosen squad. Cards ask the board about one
 * another's squads, so that two open ones do not hold the same disciple.
 */
#include "ui/buildings/halls/travel_door_canvas.h"

#include "buildings/halls/travel.h"
#include "core/text_utils.h"
#include "data/saves/player_daily_system.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/camera/camera.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "notices/pass_tasks.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"
#include "world/player.h"

namespace {

using ShowAs = TravelDoorUnitUI::TravelShowType;

constexpr int boughtSlot = 2, slotPrice = 1000;
constexpr ItemCell knownAward{.icon = "Icon", .count = "Count"};
// The pattern has no place for the number, so the player sees that there is an item but not how
// many.
constexpr ItemCell secretAward{.icon = "Icon", .count = "Count", .pattern = "?"};

TravelSystem& Travel() { return *TravelSystem::singleton(); }
// Slots count from 0, so this is the third card; the other slots are open from the start.
bool IsLocked(int slot) { return slot == boughtSlot && !Travel().esData->unlock3Travel; }
// timeRight grows as the job goes on: with 600 needed and 150 in timeRight, 450 are left.
TimeLeft TimeOf(const TravelJob& job) { return {job.NeedTime() - job.timeRight, job.NeedTime()}; }

}  // namespace

// ---- a card ---------------------------------------------------------------------------------------------------------

REFLECT(TravelDoorUnitUI) {
  AUTHORED(任务面板未领取, 小队选择面板, 任务面板已领取, 未解锁, travelName, needTime, 推荐灵根, 推荐境界,
           minBodyCount);
  AUTHORED(level, flushTimeText, 任务级别框, 任务级别框集, awards, bodyBtns, greatSuccessAmount, greatSuccessText,
           squadTime, squadDemands);
  AUTHORED(timeRightAmount, jobName, jobRunningText, timeRightText, teamSpine, notCompleteTrams, completeTrams);
  METHODS(FlushOnClick, GetOnClick, 返回未领取状态, AutoTeamOnClick, GoToTravelOnClick, SpeedUpBuildingOnClick,
          TravelCompleteAndGetReward, UnlockOnClick);
}

TravelJob& TravelDoorUnitUI::job() const { return *Travel().esData->jobs.at(static_cast<size_t>(index)); }

void TravelDoorUnitUI::Show(TravelDoorCanvas& window, int slot, TravelShowType type) {
  canvas = &window;
  index = slot;
  // One place for each button, so that both lists share their indices. Members chosen earlier stay
  // in place, and the squad outlasts a closing of the board.
  bodys.resize(bodyBtns.size());
  Show(type);
}

void TravelDoorUnitUI::Show(TravelShowType type) {
  travelShowType = type;
  // With no animation on record, FlushIsStartTravel dresses the figure anew.
  showSkin = {};
  // Comes after the type is set, because IsInSquad asks which face a card shows, and before the
  // drawing, so that faces and points count who is still free.
  DropUnavailable();
  SetShown(任务面板未领取, type == ShowAs::未领取);
  SetShown(小队选择面板, type == ShowAs::小队选择);
  SetShown(任务面板已领取, type == ShowAs::已领取);
  SetShown(未解锁, type == ShowAs::未解锁);
  if (type == ShowAs::未领取) ShowOffer();
  if (type == ShowAs::已领取) FlushIsStartTravel();
  // The places are drawn without a refresh of their own; the one below adds up the points once for
  // the whole squad.
  if (type == ShowAs::小队选择)
    for (size_t i = 0; i < bodys.size(); ++i) BodySet(i, bodys[i], false);
  RefreshUI();
  ShowRerolls();
}

void TravelDoorUnitUI::Refresh() {
  // An offer or a locked card names no disciple, so a change among them leaves it as it stands.
  if (ShowsSquad() || travelShowType == ShowAs::已领取) Show(travelShowType);
}

void TravelDoorUnitUI::ShowRerolls() {
  const DailyTime& rerolls = TravelSystem::GetFlushDailyTime(index);
  flushTimeText->text = format("刷新({0}/{1})", rerolls.Left(), rerolls.dailyAwardMaxCount);
  SetDim(flushTimeText, rerolls.Left() == 0);
}

void TravelDoorUnitUI::ShowFreshOffer() {
  // The old squad was picked for another offer, so the new one starts with empty places.
  std::ranges::fill(bodys, nullptr);
  Show(ShowAs::未领取);
}

void TravelDoorUnitUI::ShowOffer() {
  const TravelJob& offer = job();
  level->text = toText(offer.级别);
  // Grades count from 1 and pictures from 0: grade 3 takes picture 2. A grade outside the set
  // throws here.
  任务级别框->picture = 任务级别框集.at(static_cast<size_t>(offer.级别) - 1);
  travelName->text = offer.name;
  推荐灵根->text = format("灵根推荐：{0}", offer.推荐灵根);
  推荐境界->text = format("境界推荐：{0}", offer.推荐境界);
  needTime->text = TextUtils::ToStringFormatSeconds(offer.NeedTime());
  minBodyCount->text = format("人数：至少{0}人", offer.needMinBody);
  squadDemands->text = format("{0}　{1}　{2}", 推荐灵根->text, 推荐境界->text, minBodyCount->text);

  const ItemList known{{"灵石", offer.灵石奖励}, {"声望", offer.声望点数奖励}, {"修为", offer.修为点数奖励}};
  // The known rewards come first, so a position alone tells known from secret. If known holds 3
  // entries and all holds 5, cells 0 to 2 show their counts, cells 3 and 4 show the question mark,
  // and the cells after them are hidden. Rewards beyond the number of cells are not drawn.
  const ItemList all = ItemList(known).Add(offer.物品奖励);
  for (size_t i = 0; i < awards.size(); ++i) {
    SetShown(awards[i], i < all.size());
    if (i < all.size()) (i < known.size() ? knownAward : secretAward).Show(awards[i], all[i].name, all[i].count);
  }
}

void TravelDoorUnitUI::FlushOnClick() {
  // When the reroll is refused, the offer and the squad stay as they are.
  if (!Travel().TryReroll(index)) return;
  EventSystem::ignoreSecondTap();  // a double tap would reroll what nobody has seen
  ShowFreshOffer();
}

void TravelDoorUnitUI::UnlockOnClick() {
  // The lock is asked first, so a slot that is already open costs nothing on another press.
  if (!IsLocked(index) || !PayOrTell(Cost("补天石", slotPrice), "{0}数量不足")) return;
  Travel().esData->unlock3Travel = true;
  Travel().Save();
  ShowFreshOffer();
}

// ---- its squad ------------------------------------------------------------------------------------------------------

// By id: the roster has new records after each visit to another scene.
void TravelDoorUnitUI::DropUnavailable() {
  const BodyManagerES& roster = *BodyManagerES::singleton();
  for (DiscipleRecord& member : bodys) {
    if (!member) continue;
    // The place is emptied before the questions below. IsInSquad looks through this card as well,
    // and would otherwise find him in his own place and drop him.
    const int64_t id = std::exchange(member, nullptr)->OnlyID;
    // He returns only if no building has him locked, he is not travelling and no open squad holds
    // him. If two cards remember the same disciple and one has its squad open, the other loses him
    // when it opens its own.
    if (BodyManager::LockedBuildingOf(id).empty() && !roster.IsTravelBody(id) && !canvas->IsInSquad(id))
      member = roster.GetCharacterData(id, false);
  }
}

void TravelDoorUnitUI::BodySet(size_t i, DiscipleRecord characterData, bool refreshUINow) {
  const Widget place = bodyBtns.at(i);
  bodys[i] = std::move(characterData);
  const bool taken = bodys[i] != nullptr;
  SetShown(place, "Image", !taken);
  for (const char* part : {"body", "名字", "属性"}) SetShown(place, part, taken);
  if (taken)
    DiscipleView{
        .portrait = &place.At<Figure>("body"), .name = &place.At<Text>("名字"), .root = &place.At<Image>("属性")}
        .Show(*bodys[i]);
  // The handler keeps the state of the place at this moment, so it is set again with each change:
  // an empty place opens the choice, a taken one the menu.
  OnClick(place, {this, [this, i, taken] { taken ? OpenMenuOf(i) : ChooseFor(i); }});
  if (refreshUINow) RefreshUI();
}

DiscipleList TravelDoorUnitUI::Squad() const {
  DiscipleList squad = bodys;
  std::erase(squad, nullptr);
  return squad;
}

void TravelDoorUnitUI::RefreshUI() {
  TravelJob& offer = job();
  // A job that has left keeps the points it had at departure, whatever the card still remembers.
  if (offer.process != TravelJobProcess::wait) return;
  const DiscipleList squad = Squad();
  int points = 0;
  for (const DiscipleRecord& member : squad) points += offer.角色如果入队则提供大成功概率点数(*member);
  squadTime->text = WaitText({.left = offer.NeedTime() * TimeFactor(squad)});
  // Written to the save only when the sum differs: a redraw that goes from 30 to 30 points writes
  // nothing, one from 30 to 45 does.
  if (std::exchange(offer.大成功概率点数, points) != points) Travel().Save();
  greatSuccessAmount->amount = ProgressTo(offer.大成功所需点数, points);
  greatSuccessText->text = format("{0}/{1}", points, offer.大成功所需点数);
}

DiscipleList TravelDoorUnitUI::OrderAllPlayerHuman() const {
  const BodyManagerES& roster = *BodyManagerES::singleton();
  DiscipleList free = roster.AllCharacterData(false);
  // The members of this card's own open squad are left out too, so nobody can fill two places.
  // Disciples locked to other work stay in the list; the choice refuses them, and AutoTeamOnClick
  // filters them out.
  std::erase_if(free,
                [&](const auto& each) { return roster.IsTravelBody(each->OnlyID) || canvas->IsInSquad(each->OnlyID); });
  // Most points for this offer first; those with equal points keep the order of the roster.
  std::ranges::stable_sort(free, std::greater{}, [&offer = job()](const auto& each) {
    return offer.角色如果入队则提供大成功概率点数(*each);
  });
  return free;
}

void TravelDoorUnitUI::ChooseFor(size_t place) {
  DiscipleChoice{.candidates = {this, &TravelDoorUnitUI::OrderAllPlayerHuman},
                 .paging = BodyManagerES::NoLockWorkCharacters,
                 .refusal = DiscipleChoice::RefuseLocked,
                 .chosen = {this, [this, place](DiscipleRecord chosen) { BodySet(place, chosen, true); }}}
      .Open();
}

void TravelDoorUnitUI::OpenMenuOf(size_t place) {
  const bool high = Rect::of(*bodyBtns[place]).toScreen({}).y > Camera::main()->pixels().y / 2;
  SlotMenu{.change = {this, [this, place] { ChooseFor(place); }},
           .unload = {this, [this, place] { BodySet(place, nullptr, true); }}}
      .Open(bodyBtns[place], bodys[place], high);
}

void TravelDoorUnitUI::AutoTeamOnClick() {
  const DiscipleList candidates = BodyManagerES::NoLockWorkCharacters(OrderAllPlayerHuman());
  // The player is told only when a place is empty and nobody can fill it. A full squad goes on
  // without a word.
  if (candidates.empty() && Squad().size() < bodys.size()) return TellPlayer("没有闲着的弟子了");
  auto next = candidates.begin();
  // Places already taken are kept, and the best candidates go to the empty ones in turn. With the
  // first of three places taken and one candidate free, he gets the second and the third stays
  // empty.
  for (size_t i = 0; i < bodys.size() && next != candidates.end(); ++i)
    if (!bodys[i]) BodySet(i, *next++, false);
  RefreshUI();
}

// ---- under way ------------------------------------------------------------------------------------------------------

float TravelDoorUnitUI::TimeFactor(const DiscipleList& squad) {
  // Counted in whole tenths and divided once at the end. Two members who like commissions and one
  // who dislikes them give 10 - 2 + 1 = 9, a factor of 0.9. Six who like them would give 4, which
  // is held at 5, a factor of 0.5. A member with both traits counts as one who likes them.
  int tenths = 10;
  for (const DiscipleRecord& member : squad) {
    const auto is = [&](std::string_view trait) { return std::ranges::count(member->personalities, trait) > 0; };
    tenths += is("喜欢委托") ? -1 : is("讨厌委托") ? 1 : 0;
  }
  return static_cast<float>(std::clamp(tenths, 5, 15)) / 10;
}

void TravelDoorUnitUI::GoToTravelOnClick() {
  TravelJob& offer = job();
  if (offer.process != TravelJobProcess::wait) return;
  Show(ShowAs::小队选择);  // only who is still free counts
  const DiscipleList squad = Squad();
  // Returns before anyone is marked as travelling, so a squad that is too small changes nothing.
  if (std::ssize(squad) < offer.needMinBody) return TellPlayer(format("出征人数不足 {0}个", offer.needMinBody));

  for (const DiscipleRecord& member : squad) {
    Player::singleton()->SetBodyToTravel(member, false);
    // The order of the places is kept, and the first id is the leader whose figure is shown under
    // way.
    offer.bodyIDs.push_back(member->OnlyID);
  }
  offer.timerRightSpeed = TimeFactor(squad);
  BodyManagerES::singleton()->Save();
  Travel().TravelStart(offer);
  Show(ShowAs::已领取);
  PassTasks::InvokeTask(TXZTaskType::参加委托);
}

void TravelDoorUnitUI::FlushIsStartTravel() {
  const TravelJob& running = job();
  const bool back = running.IsComplete();
  SetShown(completeTrams, back);
  SetShown(notCompleteTrams, !back);
  jobName->text = running.name;
  jobRunningText->text = "任务已完成";
  timeRightAmount->amount = TimeOf(running).Progress();
  timeRightText->text = WaitText(TimeOf(running));

  const std::string_view doing = back ? "hecha" : "yujian";
  // This runs again and again while the job is under way, so the figure is dressed only when its
  // animation changes, as when the squad comes back. Otherwise it would start over each time.
  if (std::exchange(showSkin, doing) == doing) return;
  // A job without members looks for id -1; where no record is found, the figure is hidden.
  const int64_t leaderId = running.bodyIDs.empty() ? -1 : running.bodyIDs.front();
  const DiscipleRecord leader = BodyManagerES::singleton()->GetCharacterData(leaderId, false);
  leader ? ShowPortrait(*teamSpine, leader->skinData, doing) : SetShown(teamSpine, false);
}

void TravelDoorUnitUI::onFrame() {
  // The texts follow the countdown and not each frame. The system is checked first because job()
  // reads through it.
  if (travelShowType == ShowAs::已领取 && TravelSystem::singleton() && timer.IfCountdownOverThenFlush())
    FlushIsStartTravel();
}

void TravelDoorUnitUI::SpeedUpBuildingOnClick() {
  const auto credit = [this](float seconds) {
    Travel().SpeedUpBuildingOnClick(job(), seconds);
    FlushIsStartTravel();
  };
  // The time is handed over as a function, so the offer can read the job's present state and not
  // the one at the press.
  SpeedUpCanvas::Offer(nullptr, "委托加速", {&Travel(), [this] { return TimeOf(job()); }}, {&Travel(), credit});
}

void TravelDoorUnitUI::TravelCompleteAndGetReward() {
  // Pays out for a job that has both left and come to its end; any other press is dropped.
  if (job().process == TravelJobProcess::wait || !job().IsComplete()) return;
  Travel().TravelCompleteAndGetReward(job());
  ShowFreshOffer();
}

// ---- the board ------------------------------------------------------------------------------------------------------

REFLECT(TravelDoorCanvas) { AUTHORED(units); }

void TravelDoorCanvas::onWake() {
  BuildingWindow::onWake();
  // The rerolls left can change with the day while nobody touches the card.
  for (const auto& card : units) PlayerDailySystem::OnNewDay.add(card, &TravelDoorUnitUI::ShowRerolls);
}

void TravelDoorCanvas::Show() {
  Travel().RunSaveBeforeButNotSave();
  for (size_t i = 0; i < units.size(); ++i) {
    const int slot = static_cast<int>(i);
    const bool waits = Travel().esData->jobs.at(i)->process == TravelJobProcess::wait;
    // The lock goes before the state of the job: a third slot not yet bought shows 未解锁 even though
    // a job may be waiting in it.
    units[i]->Show(*this, slot, IsLocked(slot) ? ShowAs::未解锁 : waits ? ShowAs::未领取 : ShowAs::已领取);
  }
}

void TravelDoorCanvas::Refresh() {
  for (const auto& card : units) card->Refresh();
}

bool TravelDoorCanvas::IsInSquad(int64_t onlyID) const {
  for (const auto& card : units)
    for (const DiscipleRecord& member : card->bodys)
      if (card->ShowsSquad() && member && member->OnlyID == onlyID) return true;
  return false;
}

void TravelDoorCanvas::onFrame() {
  if (TravelSystem::singleton() && cd.IfCountdownOverThenFlush()) Travel().RunSaveBeforeButNotSave();
}
