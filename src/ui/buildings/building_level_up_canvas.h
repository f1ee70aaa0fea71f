// Asks whether a building shall be upgraded, and takes the payment. Player::CallCanvasToLevelUpBuild opens it.
#pragma once

#include "core/self_growth_prefab.h"
#include "core/time/update_ex.h"
#include "data/items/cost.h"
#include "ui/framework/base_canvas.h"

class Building;
struct BuildNeedItem;
struct InnerPanel;

// What a level takes, as dialogs show it: the 灵石 are its price, all else its materials.
struct BuildNeeds {
  explicit BuildNeeds(const BuildNeedItem* need = nullptr);  // none: nothing at all
  Cost all;
  ItemList materials;
  int price = 0, seconds = 0;
};

class BuildingLevelUpCanvas : public SingleCanvas<BuildingLevelUpCanvas> {
  CLASS(BuildingLevelUpCanvas, BaseCanvas)
 public:
  Ref<Image> buildIcon, bg;
  Ref<Text> buildNameText, levelUpDes, currentLevel, nextLevel, needTimeText, priceText;
  Ref<Object> levelUpImage, frame, 工厂新增配方;
  Ref<Button> levelUpBtn;
  Ref<SimpleKroBehaviour> needItemPrefab, newJobPrefab;

  // The callback hears true when the upgrade is to begin, and begins it.
  void Show(const std::string& buildName, Building* shown, Callback<void(bool)> answer);
  void BuyOnClick();
  void CloseOnClick();
  void Hide();
  void onFrame() override;

 private:
  InnerPanel Panel() const;
  void ShowGains(bool hasNext);
  void Upgrade();

  SelfGrowthPrefab<SimpleKroBehaviour> needItems, newJobs;
  Ref<Building> building;
  BuildNeeds buildNeed;
  Callback<void(bool)> callback;
  UpdateEx::UpdateNode clicked;
};
