// A chest that opens, and then the reward popup. The skin says which chest: "1" the map's, "2" the secret realm's, "3" that
// of a coupon level.
//
//   TimeBoxRewardCanvas::OpenBox(*boxSo);            // rolls, grants and saves now
//   TimeBoxRewardCanvas::ShowGranted(items, "2");    // the caller has granted them
#pragma once

#include "data/items/item_list.h"
#include "ui/framework/base_canvas.h"

class TimeBoxSingletonSO;

class TimeBoxRewardCanvas : public SingleCanvas<TimeBoxRewardCanvas> {
  CLASS(TimeBoxRewardCanvas, BaseCanvas)
 public:
  Ref<Figure> skeletonGraphic;
  Ref<Button> Mask;

  static void OpenBox(const TimeBoxSingletonSO& box, const std::string& skinName = "1");
  static void ShowGranted(const ItemList& awardList, const std::string& skinName);

  // The same two, for a window that is open already.
  void Init(const TimeBoxSingletonSO& box, const std::string& skinName);
  void Init(const ItemList& awardList, const std::string& skinName);
  static void PlaySound(std::string_view skinName);

  void onWake() override;
  void onEnable() override;

 private:
  void ShowAwards();

  Ref<FigureEntry> trackEntry;
  ItemList unseen_;  // a chest that cuts another one short shows the content of both
};
