/*
 * Shows the towers with their opening days, and the floors of one tower with its fights and
 * chests. A card opens the detail window, which selects a floor by itself; a click on a reached
 * storey passes another snapshot to 选择层, and the challenge button acts on what is selected. A
 * chest is claimed on the spot, while a fight goes through the team choice to StartFight, which
 * pays, leaves the battle description and enters the scene.
 */
#include "modes/tower/windows/tower_canvases.h"

#include "audio/sound_manager.h"
#include "data/saves/player_daily_system.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/item_views.h"

namespace {

Color Lit(bool lit) { return lit ? Color{} : Color{0.3f, 0.3f, 0.3f, 1}; }

// Towers count from 0 and weekdays from 1: tower 0 opens on day 1, tower 4 on day 5, and at the
// weekend they are all open.
bool IsOpenToday(int tower) { return PlayerDailySystem::IsWeekend() || PlayerDailySystem::GetDayOfWeek() == tower + 1; }

std::string OpenOn(int tower) { return format("开放时间：{0}", PlayerDailySystem::WeekString(tower + 1)); }

std::string FloorName(int level) { return format("第{0}层", level); }

struct Step {
  StupasConfigData floor;
  bool left = true;
};

// The next floor to climb; but first a chest that is free by now, and would stay behind unseen.
Step NextStep(const std::string& tower) {
  // Once the whole tower is cleared there is no floor above, so the selection stays on the top
  // one: with 20 floors, 21 becomes 20.
  const int next = std::min(StupasTowerMapManager::CurrentLevel(tower) + 1, StupasTowerMapManager::MaxLevel());
  // Fights below the next floor are all done, so only a chest left behind can stop this search,
  // the lowest floor first and left before right.
  for (int level = 1; level < next; ++level) {
    const auto floor = StupasConfigData::GetConfig(tower, level);
    for (const bool left : {true, false})
      if (!floor.IsDone(left)) return {floor, left};
  }
  return {StupasConfigData::GetConfig(tower, next)};
}

// A price of 2 reads as -2. The second chest of a cleared floor costs 0 and reads as free; what is
// done shows its state instead of a price.
std::string PriceText(const StupasConfigData& floor, bool left) {
  if (!floor.IsDone(left)) return floor.Tokens(left) > 0 ? format("-{0}", floor.Tokens(left)) : "免费";
  return floor.是否为奖励层 ? "已领取" : "已通关";
}

}  // namespace

// ---- the five towers ----------------------------------------------------------------------------------------------

REFLECT(StupasTowerUnit) {
  AUTHORED(开放中, 未开放, 塔名字, 开放时间, 开放结束倒计时, 图片, btn);
  METHODS(OnClick);
}

void StupasTowerUnit::Init(const StupasTowerCanvas& canvas, const StupasTowerConfig& config, int index) {
  this->config = config;
  this->index = index;
  图片->picture = config.frame;
  塔名字->text = config.title;
  // The outline goes by the tower's place, and at() throws when there are fewer colours than
  // towers.
  塔名字->outline = canvas.towerNameMaterial.at(static_cast<size_t>(index));
  开放时间->text = OpenOn(index);
}

void StupasTowerUnit::Show(const StupasTowerCanvas& canvas, const StupasTowerConfig& config, int index) {
  Init(canvas, config, index);
  ShowDay();
}

// Runs every frame, so a card opens or closes at midnight while the window is on the screen.
void StupasTowerUnit::ShowDay() {
  const bool open = IsOpenToday(index);
  SetShown(开放中, open);
  SetShown(未开放, !open);
  btn->interactable = get<Button>()->interactable = open;
  ShowTimeToMidnight(*开放结束倒计时);
}

void StupasTowerUnit::onFrame() { ShowDay(); }  // when its countdown has run out, it is another tower's day

void StupasTowerUnit::OnClick() { StupasTowerDetailCanvas::Present(CanvasType::FullPanel, config, index); }

REFLECT(StupasTowerCanvas) {
  AUTHORED(prefab, towerConfigs, towerNameMaterial, 挑战令数量);
  METHODS(CloseBtnOnClick);
}

void StupasTowerCanvas::Show(Callback<void()> closeOnClickCallback) {
  this->closeOnClickCallback = std::move(closeOnClickCallback);
  ItemCounter::Bind(挑战令数量, "挑战令");
  // The place in towerConfigs decides the day a tower opens, so reordering the list moves the
  // days.
  Fill(_units, prefab, towerConfigs,
       [this](StupasTowerUnit& card, const StupasTowerConfig& tower, int index) { card.Show(*this, tower, index); });
}

// ---- one floor ----------------------------------------------------------------------------------------------------

REFLECT(StupasTowerDetailUnit) {
  AUTHORED(塔图片, 门图片, level, 左边箱子, 右边箱子, foot, middle, roof);
  METHODS(OnClick);
}

void StupasTowerDetailUnit::Show(StupasTowerDetailCanvas& canvas, const StupasTowerConfig& config,
                                 const 建筑的图片& pictures, int index) {
  this->canvas = &canvas;
  // Taken anew on every call, since a row is filled again for other floors and progress may have
  // changed meanwhile.
  configdata = StupasConfigData::GetConfig(config.title, index);
  level->text = index == 0 ? config.title : FloorName(index);
  ShowWalls(pictures);
  ShowChest(*左边箱子, true, pictures);
  ShowChest(*右边箱子, false, pictures);
  门图片->picture = pictures.门图片;
  // The foot has level 0, which counts as complete even with nothing cleared, so it has to be left
  // out by its index.
  SetShown(门图片, configdata.isComplete && index != 0);
}

void StupasTowerDetailUnit::ShowWalls(const 建筑的图片& pictures) {
  // Picture, size and both positions are set together, because a row may last have shown another
  // kind of storey.
  const auto show = [this](const Picture* picture, const StoreyShape& shape) {
    塔图片->picture = picture;
    塔图片->rect().setSize(shape.size);
    塔图片->rect().setAnchoredPosition({0, shape.y});
    level->rect().setAnchoredPosition({0, shape.labelY});
  };
  // The ends are tested before the kind of floor: a top floor with chests still gets the roof.
  if (configdata.level == 0)
    show(pictures.塔底图片, foot);
  else if (configdata.level == StupasTowerMapManager::MaxLevel())
    show(pictures.塔顶图片, roof);
  else
    show(configdata.是否为奖励层 ? pictures.奖励塔图片 : pictures.塔中图片, middle);
  塔图片->colour = Lit(IsReached());
  塔图片->get<Button>()->setEnabled(!configdata.是否为奖励层);  // not merely unusable, which would look grey
}

void StupasTowerDetailUnit::ShowChest(Button& chest, bool left, const 建筑的图片& pictures) {
  SetShown(chest, configdata.是否为奖励层);
  Image& image = *chest.get<Image>();
  image.picture = configdata.IsDone(left) ? pictures.箱子打开图片 : pictures.箱子图片;
  // A chest is lit only while it can still be had; one already taken is dimmed like one out of
  // reach.
  image.colour = Lit(IsReached() && !configdata.IsDone(left));
}

void StupasTowerDetailUnit::OnClick(bool left) {
  // The foot passes for reached, as level 0 is always complete, so it needs its own test.
  if (configdata.level == 0 || !IsReached()) return;
  SoundManager::PlayUISound(SoundName::default_ui_切换小分页);
  canvas->选择层(configdata, left);
}

REFLECT(StupasTowerDetailCanvasScrollView) {}

void StupasTowerDetailCanvasScrollView::SetShow(Rect& item, int index) {
  InfiniteScrollView::SetShow(item, index);
  item.get<StupasTowerDetailUnit>()->Show(*canvas, canvas->config, canvas->建筑图片, index);
}

// ---- one tower ----------------------------------------------------------------------------------------------------

REFLECT(StupasTowerDetailCanvas) {
  AUTHORED(bg, 塔中图片, 塔底图片, 塔顶图片, 门图片, 箱子图片, 箱子打开图片, 奖励塔图片, 挑战令数量, 选择层层级,
           挑战消耗, 挑战按钮文字, scrollView, 已经挑战完成时隐藏按钮的信息, 挑战按钮, unitPrefab);
}

const Picture* StupasTowerDetailCanvas::Background(const StupasTowerConfig& config, int) {
  return Resources::load<Picture>(format("towers/背景_{0}", config.type));
}

void StupasTowerDetailCanvas::Show(StupasTowerConfig config, int index) {
  this->config = std::move(config);
  this->index = index;
  // Each list holds one picture for each tower, and at() throws when a list is too short.
  const auto own = [at = static_cast<size_t>(index)](const auto& pictures) { return pictures.at(at); };
  bg->picture = Background(this->config, index);
  建筑图片 = {own(塔中图片), own(塔底图片),     own(塔顶图片),  own(门图片),
              own(箱子图片), own(箱子打开图片), own(奖励塔图片)};
  // Filling the rows reads config and 建筑图片, so both must be set before the scroll view starts.
  Init();

  const auto [floor, left] = NextStep(this->config.title);
  scrollView->OnShowMidIndex(floor.level);
  选择层(floor, left);
}

void StupasTowerDetailCanvas::Init() {
  // The window can be shown again, after a claimed chest for one; the bindings and the list are
  // set up the first time only.
  if (std::exchange(isInit, true)) return;
  ItemCounter::Bind(挑战令数量, "挑战令");
  OnClick(挑战按钮, {this, &Self::Challenge});
  // SetShow reaches the window through this pointer, so it is set before the list starts.
  scrollView->canvas = this;
  // One row more than there are floors, since row 0 is the foot: 20 floors make 21 rows.
  scrollView->SetTotalCount(StupasTowerMapManager::MaxLevel() + 1);
  scrollView->Init();
}

void StupasTowerDetailCanvas::选择层(const StupasConfigData& data, bool left) {
  // A copy is kept, because the row that sent it may go on to show another floor.
  floor_ = data;
  left_ = left;
  选择层层级->text = FloorName(data.level);
  for (const Ref<Object>& part : 已经挑战完成时隐藏按钮的信息) SetShown(part, !data.IsDone(left));
  ItemCell{.count = "text"}.Fill(_units, unitPrefab, data.Awards(left));
  挑战按钮文字->text = data.是否为奖励层 ? "领取" : "挑战";
  挑战按钮->interactable = !data.IsDone(left);
  挑战消耗->text = PriceText(data, left);
}

// Closed towers cannot be entered, but midnight may close this one.
bool StupasTowerDetailCanvas::IsStillOpen() { return IsOpenToday(index) || Refuse(OpenOn(index)); }

void StupasTowerDetailCanvas::Challenge() {
  // This only checks that the tokens are there. ClaimChest or StartFight takes them, so backing
  // out of the team choice costs nothing.
  if (!IsStillOpen() || !CanPayOrTell(floor_.CostOf(left_))) return;
  if (!floor_.是否为奖励层) return ChooseTeam();
  if (!floor_.ClaimChest(left_)) return;
  AwardItemsCanvas::ShowGranted("获得奖励", floor_.Awards(left_));
  // Building the window again refreshes the storeys and moves the selection on, to the other chest
  // if that is still there, otherwise to the next floor.
  Show(config, index);
}

void StupasTowerDetailCanvas::ChooseTeam() {
  // The day is asked again through mayStillGo, since midnight can pass while a team is being
  // picked.
  TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.battleName = "修行之塔挑战: " + FloorName(floor_.level),
                                                               .rightTips = format("推荐战力\n{0}", floor_.敌人境界),
                                                               .battleType = BattleType::修炼之塔,
                                                               .level = floor_.level,
                                                               .startBattleOnClick = {this, &Self::StartFight},
                                                               .mayStillGo = {this, &Self::IsStillOpen}});
}

bool StupasTowerDetailCanvas::StartFight(const Team& team, int level) {
  // Read again by level, so price and enemies don't depend on a selection made earlier.
  const auto floor = StupasConfigData::GetConfig(config.title, level);
  // Without payment nothing is set up and no scene is entered.
  if (!PayOrTell(floor.CostOf(true))) return false;
  // The tokens just paid go along, so that a defeat can return them. An enemy count of 1 passes
  // the boss's name; any other leaves it empty, which means cultivators.
  StupasTowerMapManager::SetTowerBattleData({.使用了多少挑战令 = floor.costLeft,
                                             .towerName = config.title,
                                             .team = team,
                                             .bossName = floor.enemyCount == 1 ? config.bossName : "",
                                             .towerLevel = level,
                                             .境界 = floor.敌人境界,
                                             .enemylevel = floor.敌人小阶,
                                             .灵根 = config.type});
  // Entered last, because the scene builds its fight from the description set above.
  Arena::Enter("StupasTower");
  return true;
}
