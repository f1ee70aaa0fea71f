/*
 * Keeps the plate on a world map in step with the campaign. A change of difficulty reported by the
 * campaign redraws the stars, the world's name and the difficulty picture together. What a chest
 * looks like is worked out from the star count and the saved claims at each drawing, and again at
 * the moment of claiming, so no chest state is kept here. The list of difficulties folds and
 * unfolds by a tween, and a choice reaches the campaign before the list moves.
 */
#include "modes/campaign/windows/world_map_ui_component.h"

#include "core/rounding.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_map.h"
#include "modes/campaign/world_system.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/widget.h"

REFLECT(WorldMapUIComponent) {
  AUTHORED(defaultSprite, hardSprite, 难度Btn, 难度选择展开, 难度选择Group, levelName, hasStarCountText,
           maxStarCountText, starFillImage, defaultStarCountText, hardStarCountText, oneThirdsText, twoThirdsText,
           allText);
  METHODS(Show难度选择, Click难度选择);
}

namespace {

constexpr int chestStones = 300;

Ref<WorldMapUIComponent> shown;

struct Chest {
  int threshold;
  bool claimed, due;
};

// Thresholds are thirds of the possible stars, rounded: with 10 possible the tiers ask for 3, 7
// and 10. A chest is due when its tier is not yet in the saved list and enough stars are earned.
Chest ChestOf(int worldId, int tier) {
  const 难度 difficulty = Campaign().NowDifficulty();
  const WorldSystem::Stars stars = Campaign().CountStars(difficulty, worldId);
  const int threshold = RoundEven(stars.possible * tier / 3.0);
  const bool claimed = std::ranges::count(Campaign().esData.GetStarAwardLogSaveData(difficulty, worldId), tier);
  return {threshold, claimed, !claimed && stars.earned >= threshold};
}

}  // namespace

Ref<WorldMapUIComponent> WorldMapUIComponent::singleton() { return shown; }

void WorldMapUIComponent::onEnable() {
  // Elsewhere the plate neither becomes the shown one nor listens to the campaign.
  if (!WorldSystem::IsWorldMap(Scenes::active())) return;
  shown = this;
  Campaign().OnDifficultyUpdate.add(this, &Self::Refresh);
  Campaign().OnGoToFight.add(this, &Self::ConfirmDifficulty);
  难度选择展开->setActive(false);
  Refresh();
}

void WorldMapUIComponent::onDisable() {
  // Another plate may have been enabled before this one goes, and must then keep its place.
  if (shown == this) shown = nullptr;
  if (!WorldSystem::singleton()) return;  // the game ends
  Campaign().OnDifficultyUpdate.remove(this, &Self::Refresh);
  Campaign().OnGoToFight.remove(this, &Self::ConfirmDifficulty);
}

void WorldMapUIComponent::Refresh() {
  CountStar();
  ShowWorldUI();
  难度Btn->get<Image>()->picture = Campaign().IsHard() ? hardSprite : defaultSprite;
}

void WorldMapUIComponent::ShowWorldUI() { levelName->text = Campaign().GetWorldName(Campaign().NowWorldId); }

// ---- stars --------------------------------------------------------------------------------------------------------

void WorldMapUIComponent::CountStar() {
  const int world = Campaign().NowWorldId;
  if (defaultStarCountText) defaultStarCountText->text = Campaign().CountStars(难度::普通, world).Label();
  if (hardStarCountText) hardStarCountText->text = Campaign().CountStars(难度::困难, world).Label();
  // The texts below are used unchecked, so a plate without the image has to leave here.
  if (!starFillImage) return;

  const auto [earned, possible] = Campaign().CountStars(Campaign().NowDifficulty(), world);
  hasStarCountText->text = toText(earned);
  maxStarCountText->text = toText(possible);
  // A world without stars would divide by zero; it gives 0 instead, while 12 of 30 gives 0.4.
  starFillImage->amount = static_cast<float>(earned) / static_cast<float>(std::max(possible, 1));
  ShowChest(*oneThirdsText, 1);
  ShowChest(*twoThirdsText, 2);
  ShowChest(*allText, 3);
}

void WorldMapUIComponent::ShowChest(Text& label, int tier) {
  const int world = Campaign().NowWorldId;
  const Chest chest = ChestOf(world, tier);
  label.text = toText(chest.threshold);
  SetShown(label, "领取/未领取", chest.due);
  SetShown(label, "领取/已领取", !chest.due);
  SetShown(label, "领取/已领取/领取遮罩", chest.claimed);
  // The click keeps the world and tier as drawn, whereas the difficulty is read anew when the
  // chest is claimed.
  OnClick(label, "领取/未领取", {this, [=, this] { 星星收集领取奖励(world, tier); }});
}

void WorldMapUIComponent::星星收集领取奖励(int nowWorldId, int 领取记录) {
  if (!ChestOf(nowWorldId, 领取记录).due) return;
  AwardItemsCanvas::Grant("收集奖励", {"补天石", chestStones}, [&] {
    Campaign().esData.UpdateStarAwardLogSaveData(Campaign().NowDifficulty(), nowWorldId, 领取记录);
  });
  CountStar();
}

// ---- difficulty ---------------------------------------------------------------------------------------------------

void WorldMapUIComponent::Show难度选择() {
  const bool unfold = !难度选择展开->active();
  // The list stays active while it moves, so a click in that time starts a fold from full width.
  // The old tween has to go first, or two would drive the same scale.
  killTweens(难度选择Group);
  难度选择Group->setLocalScale({unfold ? 0.0f : 1.0f, 1, 1});
  难度选择展开->setActive(true);
  const Tween move = tween(难度选择Group).scaleXTo(unfold ? 1 : 0, 0.3f);
  if (!unfold) move.onComplete({this, [this] { 难度选择展开->setActive(false); }});
}

// The markers and the choice of worlds know whether the hard levels are open; anybody may look at them.
void WorldMapUIComponent::Click难度选择(int selectNanDu) {
  Campaign().SetNowDifficulty(static_cast<难度>(selectNanDu));
  // There is no manager outside a world map, and then no markers to move.
  if (const auto manager = WorldMapManager::singleton()) manager->SetKindomBodyPosition();
  Show难度选择();
}

void WorldMapUIComponent::ConfirmDifficulty() { Click难度选择(static_cast<int>(Campaign().NowDifficulty())); }
