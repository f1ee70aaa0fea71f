// Raising and drawing disciples, and all that is there to be claimed.
#include "buildings/halls/ge_long.h"
#include "buildings/halls/watchtower.h"
#include "data/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "disciples/raising/raising.h"
#include "disciples/skill_data.h"
#include "disciples/skill_system.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/events/time_box.h"
#include "economy/events/windows/login_canvases.h"
#include "economy/island/peng_lai_system.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "economy/mail/windows/mail_canvas.h"
#include "economy/pass/windows/pass_canvas.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "engine/ui/slider.h"
#include "modes/campaign/world_system.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/mission_strip.h"
#include "ui/kit/controls.h"
#include "ui/sect/sheng_wang_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

bool HasPills() {
  return std::ranges::any_of(PlayerItemData::stageItems(),
                             [](const auto& pill) { return Held(pill.second->Name) > 0; });
}

bool MayBreakThrough(const Stage& stage) {
  return stage.stageNum < 境界::大罗金仙 &&
         static_cast<int>(stage.stageNum) < KingdomManager::singleton()->王国限制等级();
}

}  // namespace

// ---- disciples ------------------------------------------------------------------------------------------------------

// The five who get pills and books, the least advanced first.
std::vector<Veteran::Disciple> Veteran::Favourites() {
  std::vector<Disciple> all = BodyManagerES::singleton()->AllCharacterData(false);
  std::erase_if(all, [](const Disciple& it) { return it->HasTalent("灵力丧失"); });
  std::ranges::stable_sort(all, std::greater(), [](const Disciple& it) {
    return static_cast<int>(it->角色的品质) * 6 + it->stage.AllLevel();
  });
  all.resize(std::min<size_t>(all.size(), 5));
  std::ranges::stable_sort(all, {}, [](const Disciple& it) { return it->stage.AllLevel(); });
  return all;
}

bool Veteran::Pick(const Disciple& disciple) {
  auto* list = Shown<HumanChooseCanvas>();
  if (!list) return false;
  const auto& shown = list->characterDatas();
  const auto index = std::ranges::find(shown, disciple) - shown.begin();
  if (index == std::ssize(shown)) return Miss("a disciple in the list");
  ScrollTo(list->object().allBelow<HumanChooseParentUnitUI>().at(static_cast<size_t>(index))->object());
  const auto row = [&] { return list->RowAt(static_cast<int>(index)); };
  return WaitFor(row) && Press(row()->btn);
}

bool Veteran::OpenPage(const Disciple& disciple, int tab) {
  GoHome();
  return Press("MainCanvas.弟子按钮OnClick") && Pick(disciple) && Shown<BodyDetailsCanvas>() &&
         Press(format("BodyDetailsCanvas.ShowOnClick({0})", tab));
}

void Veteran::Raise() {
  for (const Disciple& disciple : Favourites()) {
    const Stage& stage = disciple->stage;
    const auto feeds = [&] {
      if (stage.CurrentStageIsMaxLevelAndExpMax()) return false;
      const auto& [pill, item] = PlayerItemData::stageItems().back();
      if (wishes_.gifts)
        Affords({item->Name, toInt(4.0 * stage.GetLevelMaxExp(stage.currentStageMaxLevel()) / pill->AddExp) + 1});
      return HasPills();
    };
    const auto breaks = [&] {
      return stage.CurrentStageIsMaxLevelAndExpMax() && MayBreakThrough(stage) &&
             Affords(Raising::BreakthroughCost(stage));
    };
    if (!(feeds() || breaks()) || !OpenPage(disciple, static_cast<int>(ShowFlag::修行))) continue;
    for (int steps = 0; steps < 4; ++steps)
      if (breaks() && Press("StagePanel.AddStageNumOnClick"))
        ++done_["breakthroughs"], Acknowledge();
      else if (!feeds() || !Press("StagePanel.AutoAddItemOnClick") || !Press("StagePanel.UseAllItemOnClick"))
        break;
  }
}

// The best book of the store goes into an empty slot.
void Veteran::Teach() {
  for (const Disciple& disciple : Favourites())
    for (int slot = Books::activeSlot; slot < 4; ++slot) {
      const auto fits = [&](const Books::Book& book) { return book->GetMyType() == Books::KindOfSlot(slot); };
      if (Books::InSlot(disciple, slot).skillData || std::ranges::none_of(SkillSystem::singleton()->Skills(), fits))
        continue;
      if (slot == Books::activeSlot && disciple->HasTalent(Books::noActiveBookTalent)) continue;
      if (!OpenPage(disciple, static_cast<int>(ShowFlag::功法))) return;
      const Object& cell =
          BodyDetailsCanvas::singleton()->skillPanel->skillUnitBtn.at(static_cast<size_t>(slot))->object();
      if (!Press("SkillUnit.BtnOnClick", &cell)) continue;
      auto* shelf = Shown<SkillChooseCanvas>();
      if (!shelf) continue;
      for (auto* book : shelf->object().allBelow<SkillChooseCanvasSkillUnit>()) {
        if (book->skillDataWithBody.characterData) continue;
        if (Press("SkillChooseCanvasSkillUnit.OnClick", &book->object()))
          done_["books taught"] += Press(shelf->choosePanel->yesBtn);
        break;
      }
    }
}

// ---- draws ----------------------------------------------------------------------------------------------------------

void Veteran::DrawWith(std::string_view token) {
  for (int draws = 0; draws < 3 && Held(token) > 0; ++draws) {
    const int before = Held(token);
    Wait(1);
    if (!Press(before >= 10 ? "Draw10OnClick" : "DrawOnClick")) return;
    WaitFor([this] { return TapButton("JumpToEndOnClick") || Confirm(); }, 10);
    for (int i = 0; i < 4; ++i) Acknowledge();
    done_["draws"] += before - Held(token);
  }
}

void Veteran::Draw() {
  if (IsAsked(ActionEnum::弟子招募)) Affords({"招募令", 1});
  const bool recruits =
      Held("招募令") > 0 && (!BodyManagerES::singleton()->IsFullBodyCount() || IsAsked(ActionEnum::弟子招募));
  if (!recruits && Held("功法抽取券") == 0) return;
  if (!Press("MainCanvas.DrawHumanBtnOnClick") || !Shown<DrawHumanCanvas>()) return;
  if (recruits) DrawWith("招募令");
  if (Held("功法抽取券") > 0 && Press("抽技能OnClick") && Shown<DrawSkillCanvas>()) DrawWith("功法抽取券");
}

// ---- claims ---------------------------------------------------------------------------------------------------------

void Veteran::ClaimLogins() {
  for (const char* board : {"MainCanvas.OpenWeekLoginCanvas", "MainCanvas.OpenNewPlayer7DayCanvas"}) {
    if (!TapButton(board) || !WaitFor(TopWindow)) continue;
    Wait(0.6);
    if (BaseCanvas* window = TopWindow())
      for (Button* button : window->object().allBelow<Button>())
        if ((button->object().name == "可领取背景" || button->object().name == "累计") && Tap(button))
          ++done_["claims"], Acknowledge();
    GoHome();
  }
}

void Veteran::ClaimLetters() {
  auto* box = Press("MainCanvas.打开邮件") ? Shown<MailCanvas>() : nullptr;
  if (box && Tap(box->领取所有.get())) Acknowledge();
}

void Veteran::ClaimPass() {
  auto* pass = Press("MainCanvas.OpenTXZPanel") ? Shown<TongXingZhengCanvas>() : nullptr;
  auto* tasks = pass && Press(pass->taskBtn) ? Shown<TXZTaskCanvas>() : nullptr;
  if (!tasks) return;
  for (const auto& tab : {tasks->每日任务Btn, tasks->每周任务Btn, tasks->每季任务Btn}) {
    Press(tab);
    for (int claims = 0; claims < 20; ++claims) {
      const auto rows = tasks->object().allBelow<TaskLineUnit>();
      const auto due = std::ranges::find_if(rows, [](auto* row) { return row->receiveBtn->effective(); });
      if (due == rows.end() || !Press((*due)->receiveBtn)) break;
      ++done_["claims"], Acknowledge();
    }
  }
  if (Press(tasks->closeBtn) && Shown<TongXingZhengCanvas>() && Tap(pass->一键领取Btn.get())) Acknowledge();
}

void Veteran::ClaimProsperity() {
  const KingdomManager& sect = *KingdomManager::singleton();
  std::vector<int> due;
  for (int rung = 0; rung < std::ssize(sect.繁荣度单例数据->繁荣度奖励列表); ++rung)
    if (sect.可领取繁荣度奖励(rung)) due.push_back(rung);
  auto* page = !due.empty() && Press("MainCanvas.声望按钮OnClick") ? Shown<ShengWangCanvas>() : nullptr;
  if (!page || !Press(page->menuBtnGroup->buttons.at(1))) return;
  const auto ladder = page->getBelow<GameFanRongDuPanel>();
  for (int rung : due)
    if (Press(ladder->units.at(static_cast<size_t>(rung))->领取按钮)) ++done_["claims"], Acknowledge();
}

// The loft's visitor, the sentries' loot, the box in the wild, and the story's task.
void Veteran::ClaimAround() {
  if (const auto loft = GeLong::singleton(); loft && loft->isComplete() && Visit(*loft)) {
    Acknowledge();
    Wait(3);
    ++done_["visitors"];
  }
  for (const auto& tower : Standing<Watchtower>())
    if (tower && tower->HasOutput() && Visit(*tower) && Press("WatchtowerCanvas.HarvestDropItem"))
      ++done_["claims"], Acknowledge();
  GoHome();
  if (const auto& boxes = TimeBoxManager::singleton()->TimeBoxes;
      !boxes.empty() && boxes[0] && Touch(boxes[0]->object()))
    ++done_["boxes"], Acknowledge();
  GoHome();
  WorldSystem& campaign = *WorldSystem::singleton();
  if (const auto* task = campaign.GetNowWorldLevelTask(); task && campaign.CheckWorldLevelTaskIsComplete(*task))
    for (Button* card : MainCanvasMissionUIPanel::singleton()->任务按钮->object().allBelow<Button>())
      if (card->object().parent()->name == WorldLevelTask::title && Press(card)) return Acknowledge();
}

void Veteran::SendShip() {
  if (Level() < KingdomManager::蓬莱岛解锁等级) return;
  if (!Press("MainCanvas.ShowActivityBtnOnClick") || !Press("MainCanvas.蓬莱岛按钮OnClick")) return;
  auto* harbour = Shown<PengLaiCanvas>();
  if (!harbour) return;
  for (int i = 0; i < 12; ++i) Acknowledge();  // it lands, and brings its gifts
  if (!PengLaiSystem::singleton()->InPort() || !Press(harbour->unitPrefab->object().parent()->getBelow<Button>()))
    return;
  Wait(0.5);
  game.tap(game.place(harbour->上贡滑块->object()));
  done_["tributes"] += Press(harbour->上贡按钮);
}
