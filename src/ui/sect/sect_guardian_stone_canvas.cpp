/*
 * Fills the page on which a guardian stone is raised: the cost of its next level, the missions of
 * the present sect level, and what the next sect level would bring. Show() binds the building and
 * draws the whole page; after that onFrame() redraws just the missions and the choice between the
 * two buttons. ShowMoreBuildings() and ShowHigherCaps() append to one shared list, so Show()
 * empties it before calling them. LevelUpOnClick() checks the materials, hands the stone to the
 * common level-up window and leaves once building has begun.
 */
#include "ui/sect/sect_guardian_stone_canvas.h"

#include "buildings/build_es_manager.h"
#include "buildings/has_level_building.h"
#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "story/missions/mission_data.h"
#include "ui/buildings/building_level_up_canvas.h"
#include "ui/framework/general_dialogs.h"
#include "ui/kit/asking.h"
#include "ui/kit/icons.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"
#include "world/player.h"

using AwardUnit = SectGuardianStoneAwardBuildUnitUI;

REFLECT(SectGuardianStoneNeedResourcesUnitUI) { AUTHORED(icon, countText, btn); }
REFLECT(SectGuardianStoneArchiveUnitUI) { AUTHORED(是否完成, 任务描述); }
REFLECT(SectGuardianStoneAwardBuildUnitUI) {
  AUTHORED(icon, nameText, count, 新标);
  METHODS(ButtonOnClick);
}
REFLECT(SectGuardianStoneCanvas) {
  AUTHORED(升级所需灵石头, awardUnitPrefab, needResourcesUnitPrefab, buildUnitPrefab, archiveUnitPrefab, needTimeText,
           升级按钮, 完成宗门任务按钮, 完成宗门任务按钮文字, nextLevelParts, topLevelNote);
  METHODS(LevelUpOnClick, Back);
}

void SectGuardianStoneCanvas::Init() {
  // awards stands for the three lists made here: once it is set, a reopened window keeps them.
  // archiveUnits is not among them, as ShowMissions() passes its prefab to Fill() itself.
  if (awards) return;
  awards = SelfGrowthPrefab<AwardUnit>(awardUnitPrefab);
  buildUnits = SelfGrowthPrefab<AwardUnit>(buildUnitPrefab);
  needs = SelfGrowthPrefab<SectGuardianStoneNeedResourcesUnitUI>(needResourcesUnitPrefab);
}

void SectGuardianStoneCanvas::Show(LevelledBuilding* stone) {
  Init();
  self = stone;
  Bind(stone);
  buildLevel->text = format("{0}/{1}", stone->level(), stone->MaxLevel());
  SetPicture(this, "root/底/景/石头", stone->getBelow<Sprite>()->picture);
  ShowCost();

  // Read once, so that the missions and both award lists speak of the same sect level.
  const int sectLevel = KingdomManager::singleton()->kingdomMgrData.kingdomLevel;
  ShowMissions(sectLevel);
  if (stone->isMaxLevel()) 完成宗门任务按钮文字->text = "已满级";

  buildUnits.DestroyAllGC();
  ShowMoreBuildings(sectLevel);
  ShowHigherCaps(sectLevel);
  buildUnitPrefab->object().getAbove<ScrollView>()->setOffset({});  // new buildings come first
}

void SectGuardianStoneCanvas::ShowCost() {
  const BuildLevelConfig* next = self->NextLevel();
  // At the top level there is no next config: the needs are built from null, the parts about the
  // next level are hidden and the note takes their place.
  const BuildNeeds cost(next ? &next->buildNeedItem : nullptr);
  for (const auto& part : nextLevelParts) SetShown(part, next != nullptr);
  SetShown(topLevelNote, !next);
  Fill(needs, cost.materials, [](auto& cell, const ItemAmount& item) { cell.Show(item); });
  ShowPrice(*升级所需灵石头, "灵石", cost.price, {1, 1, 1, 1}, {1, 0.5765f, 0.5059f, 1});
  if (next) needTimeText->text = TextUtils::ToStringFormatSeconds(cost.seconds);
}

void SectGuardianStoneCanvas::ShowMissions(int sectLevel) {
  auto missions = KingdomManager::singleton()->archiveMissionActions.Values();
  // The filter works on a local list, so the manager keeps the missions of other levels. At sect
  // level 3, those of levels 2 and 4 are dropped.
  std::erase_if(missions, [&](const auto& mission) { return mission->missionAction.level != sectLevel; });
  Fill(archiveUnits, archiveUnitPrefab, missions, [](auto& unit, const auto& mission) { unit.Init(*mission); });
  const Widget note = Widget(object()).At("root/框/卡/没任务");
  SetShown(note, missions.empty() && !self->isMaxLevel());
  // In the tutorial the open missions are those on the HUD's strip.
  SetText(note, "", self->IsReadyToRise() ? "这一级没有任务，备齐材料就能升级。" : "先做完鸽老交代的任务，再来升级。");

  // Exactly one of the two buttons is shown. A stone at its top level must not offer the rise even
  // when it is ready, so it gets the mission button, to which Show() gives the label for the full
  // level.
  const bool mayRise = self->IsReadyToRise() && !self->isMaxLevel();
  SetShown(升级按钮, mayRise);
  SetShown(完成宗门任务按钮, !mayRise);
}

// A harvest or the sentries may finish one behind the page.
void SectGuardianStoneCanvas::onFrame() {
  // The countdown is asked last, so it is not consulted while the page is closed or before Show()
  // has set a stone. The award list is not redrawn here and stays as Show() left it.
  if (isOpen && self && newProgress_.IfCountdownOverThenFlush())
    ShowMissions(KingdomManager::singleton()->kingdomMgrData.kingdomLevel);
}

void SectGuardianStoneCanvas::ShowMoreBuildings(int sectLevel) {
  for (const Building* model : PrefabManager::buildings) {
    // Asks what the next sect level grants, so at level 3 it looks at level 4; kinds that gain
    // nothing are left out.
    const int addCount = model->GrantedAt(sectLevel + 1);
    if (addCount < 1) continue;
    const std::string& kind = model->buildName();
    buildUnits.GetNext(true)->Init(kind, BuildESManager::singleton()->HasCount(kind), addCount);
  }
}

// Finds the highest level that a sect of this level allows, stepping down from the top while
// LevelAt(cap - 1) asks for a higher rank. It stops at 1 without looking at that level's demand.
// If five entries ask for ranks 1, 1, 2, 3 and 4, a sect of level 2 gets 3 and one of level 3 gets
// 4, which the page shows as "3->4".
static int LevelCap(const LevelledBuilding& model, int sectLevel) {
  int cap = model.MaxLevel();
  while (cap > 1 && model.LevelAt(cap - 1).kingdomRankLevel > sectLevel) --cap;
  return cap;
}

void SectGuardianStoneCanvas::ShowHigherCaps(int sectLevel) {
  for (const Building* each : PrefabManager::buildings) {
    const auto* model = dynamic_cast<const LevelledBuilding*>(each);
    // The cast passes over buildings without levels, and the stone's own kind is left out of its
    // list of rewards.
    if (!model || model->buildName() == self->buildName()) continue;
    const int now = LevelCap(*model, sectLevel), then = LevelCap(*model, sectLevel + 1);
    if (now < then) buildUnits.GetNext(true)->Init(model->buildName(), now, then);
  }
}

void SectGuardianStoneCanvas::LevelUpOnClick() {
  const BuildLevelConfig* next = self->NextLevel();
  if (!next || !CanPayOrTell(next->buildNeedItem.itemso, "{0}数量不足")) return;
  const auto leave = [this](bool begun) {
    // If building has not begun, the page stays open for another try.
    if (begun) Back();
  };
  Player::singleton()->CallCanvasToLevelUpBuild(self, {this, leave});
}

// ---- its entries ----------------------------------------------------------------------------------------------------

void SectGuardianStoneNeedResourcesUnitUI::Show(const ItemAmount& needItem) {
  // The item is captured by value because needItem refers into a list local to ShowCost(), which
  // the bound writer may outlive. The held count is read inside, at each writing: 3 of 5 gives a
  // red "3/5", and exactly 5 of 5 is already green.
  const auto write = [needItem](Text& text) {
    constexpr std::string_view red = "CB4A33", green = "2F7263";  // the inks that can be read on paper
    const int held = PlayerItemData::GetCount(needItem.name);
    text.text = OtherTool::ToStringColor(format("{0}/{1}", held, needItem.count), held < needItem.count ? red : green);
  };
  SetPicture(icon, ItemIcon(needItem.name));
  ItemCounter::Bind(countText, needItem.name, {}, write);
  ShowWhereToGetItCanvas::AddItemMsg(btn, needItem.name);
}

void SectGuardianStoneArchiveUnitUI::Init(const ArchiveMissionAction& mission) {
  SetShown(是否完成, mission.isComplete());
  任务描述->text = mission.missionAction.missionData->GuardianText(MissionDataEx::CountOf(mission));
}

void AwardUnit::Init(const std::string& kind, const TeampBuildData& owned, int addCount) {
  // A kind of which none is owned is announced as new, with its name in place of a count. With 2
  // owned and 1 more granted, the text is "2->3".
  if (owned.purchasedCount == 0) return Show(kind, "新建筑", kind, true);
  Show(kind, "可增加建筑", format("{0}->{1}", owned.purchasedCount, owned.purchasedCount + addCount), false);
}

void AwardUnit::Init(const std::string& kind, int currentLevel, int canUpLevel) {
  Show(kind, "等级上限提升", format("{0}->{1}", currentLevel, canUpLevel), false);
}

void AwardUnit::Show(const std::string& kind, std::string_view title, std::string change, bool isNew) {
  // Kept for ButtonOnClick(), which looks the building up again by this name; a cell must have
  // been through Show() before it is clicked.
  buildName = kind;
  SetPicture(icon, PrefabManager::buildSprite(kind));
  nameText->text = title;
  count->text = std::move(change);
  SetShown(新标, isNew);
}

void AwardUnit::ButtonOnClick() {
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, PrefabManager::buildings[buildName]->Describe, Rect::of(object()));
}
