/*
 * Draws the page of one book and passes the player's wishes on to Books. Show keeps the place,
 * meaning the slot, its owner and its book, then either draws the book or moves on to the shelf.
 * ShowBook fills the head and one of two views, and may run again after a change to re-read the
 * book. simulateLevel links the previews to the purchase: SimulateLevel sets it, and
 * UpgradeOnClick buys up to it.
 */
#include "ui/disciples/books/skill_detail_canvas.h"

#include "audio/sound_manager.h"
#include "battle/skill.h"
#include "core/tell_player.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/kit/item_views.h"

using enum SkillDetailCanvasUIShowType;

namespace {

// The plus sign stands between items, so the last row hides it: with three items, rows 0 and 1
// show it and row 2 does not.
void ShowCost(SelfGrowthPrefab<SimpleKroBehaviour>& rows, const Ref<SimpleKroBehaviour>& prefab, const Cost& cost) {
  constexpr ItemCell need{.icon = "icon/Image", .count = "count", .style = CountStyle::HeldRed};
  Fill(rows, prefab, cost, [&](SimpleKroBehaviour& row, const ItemAmount& item, int index) {
    need.Show(row, item.name, item.count);
    SetShown(row, "addImage", index + 1 < std::ssize(cost.items()));
  });
}

}  // namespace

REFLECT(SkillDetailCanvas) {
  BOOK_HEAD_FIELDS;
  AUTHORED(强化功法根节点, 升阶功法根节点, 升阶Parent, 功法描述2, 模拟的等级效果, 模拟的等级, 升级, 技能类型Image,
           功法品质框Image, 功法名字框Image, 替换按钮, 取消装备按钮, effects, needItemUnit, sjNeedItemUnit);
  METHODS(SetShowType, SimulateLevelChangeOnClick, SimulateMaxLevelOnClick, UpgradeOnClick, AddEffectOnClick,
          UnloadOnClick, ChangeSkillBtnOnClick);
}

void SkillDetailCanvas::Show(打开选择技能界面的入口 entry, SkillDataWithBody place, Callback<void()> closed,
                             SkillDetailCanvasUIShowType view) {
  place_ = std::move(place);
  closeCallBack = std::move(closed);
  SetShown(替换按钮, entry == 打开选择技能界面的入口::角色装备技能);
  // The basic slot can be exchanged but not emptied, so it gets no take-off button.
  SetShown(取消装备按钮, place_.characterData && place_.index != Books::basicSlot);
  SetShown(*this, "root/框", place_.skillData != nullptr);  // or the last book would look out from behind the shelf
  place_.skillData ? ShowBook(view) : ChangeSkillBtnOnClick();
}

void SkillDetailCanvas::CloseNow(bool isManagerCommand) {
  BaseCanvas::CloseNow(isManagerCommand);
  // The callback is taken out of the member before it runs, so it is told once, and a new one set
  // from inside it by another Show survives.
  std::exchange(closeCallBack, nullptr)();
}

void SkillDetailCanvas::SetShowType(int type) { ShowBook(static_cast<SkillDetailCanvasUIShowType>(type)); }

// Needs a book in place_; Show sends an empty slot to the shelf instead. A book that ShowHead does
// not know leaves both views hidden.
void SkillDetailCanvas::ShowBook(SkillDetailCanvasUIShowType view) {
  const SkillData& book = *place_.skillData;
  const bool known = ShowHead(
      book, {.frame = 功法品质框Image, .nameFrame = 功法名字框Image, .weapon = 技能类型Image, .effects = effects});
  SetShown(强化功法根节点, known && view == 功法升级);
  SetShown(升阶功法根节点, known && view == 功法升阶);
  if (!known) return logError("{0} 不存在", book.skillName);

  OnClick(技能类型Image, {this, [words = format("{0}(属于{1})", book.skillName, book.GetMySkillType())] {
                            TellPlayer(words);
                            SoundManager::PlaySound(SoundName::default_ui_气泡);
                          }});
  SetDim(强化功法根节点, "升级", book.upgrade >= Books::MaxLevel());
  SetDim(升阶功法根节点, "升阶", std::ssize(book.enchantEffectList) >= SkillData::maxEnchatEffect);
  if (view == 功法升级) {
    // Copies what ShowHead has just written, so it must come after that call.
    功法描述2->text = 功法描述->text;
    return SimulateLevel(book.upgrade + 1);
  }
  SetShown(升阶Parent, std::ssize(book.enchantEffectList) < SkillData::maxEnchatEffect);
  if (升阶Parent->active()) ShowCost(enchantRows_, sjNeedItemUnit, Books::EnchantCost(book));
}

void SkillDetailCanvas::SimulateLevel(int level) {
  const SkillData& book = *place_.skillData;
  // The lower bound goes in first and the cap last. With a cap of 10 and a book at 3, asking for 2
  // gives 4 and asking for 14 gives 10. A book already at 10 gives 10, which is how the text below
  // knows that it is full.
  simulateLevel = std::min(std::max(level, book.upgrade + 1), Books::MaxLevel());
  模拟的等级效果->text = book.Template()->Description(simulateLevel);
  模拟的等级->text =
      book.upgrade < simulateLevel ? format("升级至等级<color=#FFA000>{0}</color>", simulateLevel) : "已满级";
  升级->text = format("{0}级", simulateLevel);
  ShowCost(needRows_, needItemUnit, Books::LevelCost(book, simulateLevel));
}

void SkillDetailCanvas::SimulateLevelChangeOnClick(int add) {
  // Stepping down is free; stepping up needs the level now shown to be payable. With means for
  // level 5, one step still leads to a look at 6, and there it stops.
  if (add <= 0 || Books::LevelCost(*place_.skillData, simulateLevel).CanPay()) SimulateLevel(simulateLevel + add);
}

void SkillDetailCanvas::SimulateMaxLevelOnClick() {
  if (const int level = Books::AffordableLevel(*place_.skillData); level > place_.skillData->upgrade)
    SimulateLevel(level);
}

void SkillDetailCanvas::UpgradeOnClick() {
  if (Books::Upgrade(place_, simulateLevel)) ShowBook(功法升级);
}

void SkillDetailCanvas::AddEffectOnClick() {
  Books::Enchant(place_);
  ShowBook(功法升阶);
}

void SkillDetailCanvas::UnloadOnClick() {
  if (Books::Unload(place_)) unloadSkillCallback();
  Close();
}

void SkillDetailCanvas::ChangeSkillBtnOnClick() {
  BookRequest request{.entry = 打开选择技能界面的入口::角色装备技能,
                      .chooseSkillType = Books::KindOfSlot(place_.index)};
  // A filled basic slot offers books of the same weapon type; an empty one sets no such limit.
  if (place_.index == Books::basicSlot && place_.skillData) request.筛选类别 = place_.skillData->GetMySkillType();
  request.unitOnClick = {this, [this](SkillDataWithBody chosen) { Replace(chosen); }};
  request.closeCallback = {this, [this] {
                             // Leaving the shelf with the slot still empty closes this page too,
                             // as it has no book to draw. After Replace has set one, this does
                             // nothing.
                             if (!place_.skillData) Close();
                           }};
  SkillChooseCanvas::Present(CanvasType::PopUpPanel, request);
}

void SkillDetailCanvas::Replace(const SkillDataWithBody& chosen) {
  // A refused exchange leaves the page and its listeners as they were.
  if (!Books::Replace(place_, chosen)) return;
  place_.skillData = chosen.skillData;
  changeSkillCallback(place_.index, chosen.skillData);
  Close();
}
