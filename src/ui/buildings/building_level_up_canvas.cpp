/*
 * Shows what the next level of a building costs and brings, and answers the asker with true or
 * false. Show works out buildNeed once, and the labels, onFrame and Upgrade all rely on it. A tap
 * on the buy button goes through a short delay to Upgrade, which checks everything again before it
 * answers true and pays; closing answers false.
 */
#include "ui/buildings/building_level_up_canvas.h"

#include "buildings/factory.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "core/text_utils.h"
#include "engine/draw/sprite.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/buildings/building_window.h"
#include "ui/kit/asking.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"
#include "world/player.h"

REFLECT(BuildingLevelUpCanvas) {
  AUTHORED(buildIcon, bg, buildNameText, levelUpDes, currentLevel, nextLevel, needTimeText, priceText, levelUpImage,
           frame, 工厂新增配方, levelUpBtn, needItemPrefab, newJobPrefab);
  METHODS(BuyOnClick, CloseOnClick, Hide);
}

namespace {

constexpr ItemCell needCell{.count = "text", .style = CountStyle::RedOrWhite};

[[maybe_unused]] const EventToken heard =
    Player::mOnAskLevelUp.add([](Building* building, Callback<void(bool)> answer) {
      BuildingLevelUpCanvas::Present(CanvasType::PopUpPanel, building->buildName(), building, answer);
    });

}  // namespace

// Splits the cost for display only: 500 灵石 and 20 of another item give a price of 500 and one
// material. Payment uses the unsplit cost in all.
BuildNeeds::BuildNeeds(const BuildNeedItem* need) {
  if (!need) return;
  all = need->itemso;
  seconds = need->buildNeedTime;
  price = all.items().CountOf("灵石");
  for (const auto& [name, count] : all)
    if (name != "灵石") materials.Add(name, count);
}

InnerPanel BuildingLevelUpCanvas::Panel() const { return {this, frame, bg}; }

void BuildingLevelUpCanvas::Show(const std::string& buildName, Building* shown, Callback<void(bool)> answer) {
  Ask();
  // A tap still waiting from an earlier showing would otherwise upgrade the building shown now.
  UpdateEx::RemoveNode(clicked);
  building = shown;
  callback = std::move(answer);
  const auto* levelled = dynamic_cast<const LevelledBuilding*>(shown);
  const BuildLevelConfig* next = levelled ? levelled->NextLevel() : nullptr;
  buildNeed = BuildNeeds(next ? &next->buildNeedItem : nullptr);

  buildNameText->text = buildName;
  ShowBuildingPicture(buildIcon->object(), buildName);
  if (dynamic_cast<SectGuardianStone*>(shown)) SetPicture(buildIcon, shown->getBelow<Sprite>()->picture);  // its form
  ShowGains(next);
  needCell.Fill(needItems, needItemPrefab, buildNeed.materials);
  SetShown(this, "root/框/材料标题", !buildNeed.materials.empty());
  needTimeText->text = TextUtils::ToStringFormatSeconds(buildNeed.seconds);
  ShowCount(*priceText, "灵石", buildNeed.price, CountStyle::Price);
  // The test of next matters: without a next level buildNeed is empty, and its zero cost says
  // nothing about whether an upgrade exists.
  levelUpBtn->interactable = next && buildNeed.all.CanPay();
  Panel().Open();
}

void BuildingLevelUpCanvas::ShowGains(bool hasNext) {
  const int level = building->level();
  currentLevel->text = hasNext ? format("{0}级", level) : " 满级";
  nextLevel->text = format("{0}级", level + 1);
  SetShown(nextLevel, hasNext);
  SetShown(levelUpImage, hasNext);
  levelUpDes->text = building->LevelUpDescribe;

  // Without a next level this stays null, so the description shows and levelConfig is not read
  // beyond its last entry.
  const auto* factory = hasNext ? dynamic_cast<const Factory*>(building.get()) : nullptr;
  SetShown(levelUpDes, !factory);
  SetShown(工厂新增配方, factory != nullptr);
  SetShown(this, "root/框/停工", factory && factory->HasJob());
  if (!factory) return;
  // The level serves unshifted as a zero-based index: at level 1 it reads the second entry, which
  // belongs to the level named in nextLevel.
  Fill(newJobs, newJobPrefab, factory->levelConfig.at(static_cast<size_t>(level)).factoryOutputList.outputSos,
       [](SimpleKroBehaviour& row, const FactoryOutputSO* recipe) {
         SetPicture(row, "icon", recipe->icon);
         SetText(row, "text", recipe->assetName());
       });
}

// A harvest may still be coming in.
void BuildingLevelUpCanvas::onFrame() {
  // An active nextLevel means that ShowGains found a next level. The button is only ever turned on
  // here; Upgrade catches goods spent since.
  if (nextLevel->object().active() && buildNeed.all.CanPay()) levelUpBtn->interactable = true;
}

void BuildingLevelUpCanvas::BuyOnClick() {
  // Further taps within the 0.1 seconds are ignored, so one upgrade is asked for.
  if (!clicked.running()) clicked = UpdateEx::DelayRun(this, 0.1f, [this] { Upgrade(); });
}

void BuildingLevelUpCanvas::Upgrade() {
  // The building may have gone during the delay; the asker then hears false.
  if (!building || !building->effective()) return CloseOnClick();
  if (!CanPayOrTell(buildNeed.all) || !building->ReadyForUpgrade()) return;
  Answer({this, [this] {
            callback(true);
            buildNeed.all.TryPay();
          }});
}

void BuildingLevelUpCanvas::CloseOnClick() {
  // Closing right after a tap on buy must not let the delayed upgrade run.
  UpdateEx::RemoveNode(clicked);
  Answer({this, [this] { callback(false); }});
}

void BuildingLevelUpCanvas::Hide() { Panel().Close(); }
