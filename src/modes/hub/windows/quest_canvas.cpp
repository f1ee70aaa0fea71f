/*
 * Fills the page of challenges from one table, which holds for each QuestType how it opens, the
 * level that unlocks it and the token it counts. Show sets up the entries through Set, and each
 * then renews its counter and countdown every frame. A click reads the same table again, so the
 * cover and the action follow one rule. A new day runs Refresh, which sets each entry again from
 * what it already holds.
 */
#include "modes/hub/windows/quest_canvas.h"

#include "core/tell_player.h"
#include "data/items/item_so.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "modes/campaign/world_system.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/tower/windows/tower_canvases.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/windows/training_canvases.h"
#include "sect/kingdom_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/icons.h"
#include "ui/kit/widget.h"

namespace {

// Presents no canvas, unlike the three below: it goes to the map and clears the windows.
void OpenCampaign() {
  Campaign().GoToNewestMap();
  CanvasManager::singleton()->ClearAllUI();
}
void OpenTraining() { SkillTrainingCanvas::Present(CanvasType::FullPanel); }
void OpenTower() { StupasTowerCanvas::Present(CanvasType::FullPanel); }
void OpenRealm() { MiJinCanvas::Present(CanvasType::FullPanel); }

struct Door {
  void (*open)();
  int unlockLevel = 0;
  std::string_view promise{};  // on its cover
  std::string_view token{};
  // CounterText calls this whenever token is set, so a door with a token must have it.
  int (*mostTokens)() = nullptr;
  bool countsDown = false;
};

const Door& DoorOf(QuestType type) {
  using Sect = KingdomManager;
  // Indexed by the value of QuestType, so the rows must keep the order of the enum: 仙门大会 is 2 and
  // finds the third row.
  static constexpr Door doors[] = {
      {OpenCampaign, 0, "", "行动力", [] { return Campaign().GetXingDongLiMax(); }},
      {OpenTraining, Sect::功法试炼解锁等级, "战胜领主、夺取奖励", "", nullptr, true},
      {XianMenCanvas::Enter, Sect::仙门大会解锁等级, "搭配阵容、排位挑战", "比武令", Sect::MostContestTokens},
      {OpenTower, Sect::修行之塔解锁等级, "不断挑战、突破自我", "挑战令", [] { return Sect::mostTowerTokens; }, true},
      {OpenRealm, Sect::秘境解锁等级, "肉鸽模式、随机寻宝"}};
  return doors[static_cast<size_t>(type)];
}

// Reaching unlockLevel exactly is enough.
bool IsLocked(const Door& door) { return KingdomManager::singleton()->kingdomMgrData.kingdomLevel < door.unlockLevel; }

// Only the first number is coloured: Share(3, 10) reads 3/10 with a green 3.
std::string Share(int left, int of) { return format("<color=#32E04F>{0}</color>/{1}", left, of); }

std::string CounterText(QuestType type) {
  using Training = SkillTrainingQuestSystem;
  // Training has no token in the table and counts attempts instead, so it must be answered before
  // the test for an empty token.
  if (type == QuestType::功法特训) return "剩余次数：" + Share(Training::AttemptsLeft(), Training::AttemptsPerDay());
  const Door& door = DoorOf(type);
  return door.token.empty() ? "" : Share(PlayerItemData::GetCount(door.token), door.mostTokens());
}

}  // namespace

REFLECT(QuestChooseUnitUI) {
  AUTHORED(questType, frame, text2Icon, title, text2, timeText, 遮罩小字, 遮罩, 时间的父级);
  METHODS(BtnOnClick);
}

void QuestChooseUnitUI::Set(QuestType questType, const Picture* frameSprite) {
  this->questType = questType;
  const Door& door = DoorOf(questType);
  frame->picture = frameSprite;
  title->text = toText(questType);
  SetShown(遮罩, IsLocked(door));
  // Written for open doors too, where the text stays hidden with its cover.
  遮罩小字->text =
      format("<color=yellow><全新玩法:{0}></color>\n宗门守护石等级{1}时解锁", door.promise, door.unlockLevel);
  SetShown(时间的父级, door.countsDown);
  // onFrame writes this text only for doors that count down, so an old one would stay on the
  // others. The call after it shows the counter at once instead of a frame later.
  timeText->text.clear();
  onFrame();
}

void QuestChooseUnitUI::ShowCounter() {
  const std::string_view token = DoorOf(questType).token;
  SetShown(text2Icon, !token.empty());
  if (!token.empty()) text2Icon->picture = ItemIcon(token);
  text2->text = CounterText(questType);
  // Hides the parent as well, so that a door without a counter leaves no empty box.
  SetShown(text2->object().parent(), !text2->text.empty());
}

void QuestChooseUnitUI::onFrame() {
  ShowCounter();
  if (DoorOf(questType).countsDown) ShowTimeToMidnight(*timeText);
}

void QuestChooseUnitUI::BtnOnClick() {
  const Door& door = DoorOf(questType);
  // The level is read anew at the click, whereas the cover changes only in Set.
  if (IsLocked(door)) return TellPlayer("快去升级宗门守护石吧");
  door.open();
}

REFLECT(QuestCanvas) { AUTHORED(功法特训按钮, unit, 图片, scrollRect); }

void QuestCanvas::Show() {
  using enum QuestType;
  // Follows the order of QuestType, so position and kind agree. With at, a list of pictures that
  // is too short throws instead of reading past its end.
  Fill(units, unit, std::array{下山历练, 功法特训, 仙门大会, 修行之塔, 秘境探险},
       [this](QuestChooseUnitUI& entry, QuestType type) { entry.Set(type, 图片.at(static_cast<size_t>(type))); });
}

void QuestCanvas::onWake() {
  BaseCanvas::onWake();
  PlayerDailySystem::OnNewDay.add(this, &Self::Refresh);
}

void QuestCanvas::Refresh() {
  // Each entry gets its own type and picture back; what changes is the lock and the counters,
  // which Set works out again.
  units.Foreach([](QuestChooseUnitUI* entry) { entry->Set(entry->questType, entry->frame->picture); });
}

void QuestCanvas::OpenAnim(Callback<void()> callback) {
  killTweens(root());  // it may have left with the usual animation
  // Puts the page straight into its final state and calls back at once, without an opening
  // animation. Scale and input are set here because a closing animation may have left them
  // changed.
  root()->setLocalScale({1, 1, 1});
  group()->input = true;
  object().setActive(true);
  callback();
}
