/*
 * Works out what a disciple's departure gives back, then carries it out. The refund joins half his
 * gathered experience turned into pills, one awakening pill of his quality, half the table price
 * of each awakening level, and his books. It is only a reckoning: nothing moves until Dismiss has
 * checked that he may go.
 */
#include "disciples/raising/dismissal.h"

#include "core/tell_player.h"
#include "data/items/rewards.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "disciples/raising/raising.h"
#include "disciples/skill_system.h"
#include "world/player.h"

namespace {

// Half of what he has gathered in this realm.
ItemList PillsFor(const Stage& stage) {
  int64_t total = stage.exp;
  for (int level = 1; level < stage.level; ++level) total += stage.GetLevelMaxExp(level);
  logDebug("总经验值：{0}", total);

  ItemList pills;
  int64_t rest = total / 2;
  for (const StageItemConfig& pill : DataManager::StageItemConfigData) {
    // Whole pills only, in table order. Half of 1000 is 500: a pill of 300 goes in once, then one
    // of 100 twice. A row that adds nothing gives 0 instead of a division by zero.
    const int64_t count = pill.AddExp > 0 ? std::min<int64_t>(rest / pill.AddExp, INT32_MAX) : 0;
    if (count < 1) continue;
    pills.Add(pill.ID, static_cast<int>(count));
    rest -= count * pill.AddExp;
  }
  return pills;
}

}  // namespace

DismissalRefund 计算弟子遣返的返还材料(const CharacterData& disciple) {
  ItemList items = PillsFor(disciple.stage);
  items.Add(format("{0}通脉神丹", std::min(disciple.角色的品质, 角色品质::传奇)), 1);
  for (int level = 0; level < std::min(disciple.AwakeningLevel, CharacterData::MaxAwakeningLevel); ++level) {
    const ItemAmount paid = Raising::需要消耗的材料(disciple.角色的品质, level);
    // Rounded down: 5 paid give 2 back.
    items.Add(paid.name, paid.count / 2);
  }
  return {items, Books::HeldBy(disciple)};
}

void DismissalRefund::Add(const DismissalRefund& more) {
  items = items.Add(more.items).Summed();
  books.insert(books.end(), more.books.begin(), more.books.end());
}

bool Dismiss(const std::shared_ptr<CharacterData>& disciple, const DismissalRefund& refund) {
  if (!Player::singleton()) return Refuse("请先返回主场景");
  if (!BodyManagerES::singleton()->ListOf(disciple->OnlyID) || !CharacterEx::弟子是否可以遣返(*disciple)) return false;
  Rewards::Grant(refund.items, [&] { Player::singleton()->RemoveBody(disciple); });
  // Read from his own record, since refund.books may hold the books of several disciples after
  // Add.
  for (const Books::Book& book : Books::HeldBy(*disciple)) SkillSystem::singleton()->AddSkillData(book);
  return true;
}
