/*
 * Prices goods and hands over what they contain. 生效 is the shared path: it takes what CostOf
 * lists, then calls Deliver, and subclasses change either half by overriding TotalPrice or
 * Deliver. It asks neither for Hindrance nor for the player's means, so the seller must do that
 * first. Packs add lucky dips and buildings to their items, and costumes can also dress a figure.
 */
#include "economy/shops/goods.h"

#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "disciples/looks/skin_data_ex.h"
#include "economy/items/building_gift.h"
#include "economy/items/synthesis.h"
#include "engine/draw/picture.h"
#include "world/units/skeleton_animator.h"

REFLECT(商品) { AUTHORED(商品名, 商品icon, 物品列表, 价格, 是否刷新, 刷新时间真, 每次可兑换次数); }
REFLECT(折扣商品) { AUTHORED(折扣); }
REFLECT(可能多倍的商品) { AUTHORED(是否多倍, 倍数, 可用次数); }
REFLECT(服装) { AUTHORED(skinName); }
REFLECT(特权卡) { AUTHORED(每天额外奖励, 持续时间, 特权, 是否广告获得); }
REFLECT(礼包) { AUTHORED(随机物品, builds); }
REFLECT(随机商品) { AUTHORED(priceItem, qualityAndCounts); }
REFLECT(随机服装) { AUTHORED(skinName, quality); }
REFLECT(ShoppingSO) { AUTHORED(资源商店, 高级商店, 特权卡商店, 礼包商店); }

// A thing called A for 5 of B gives "A_Bx5". Purchases are counted under this key, so a new name
// or price starts a new count, and goods that agree in both share one.
std::string 商品::GetKey() const { return format("{0}_{1}x{2}", 商品名, 价格.item ? 价格.item->Name : "", 价格.count); }

// Multiplied as double, since a large count times a large price could overflow an int.
int 商品::TotalPrice(int count) const { return toInt(double{1} * count * 价格.count); }

Cost 商品::CostOf(int count) const { return ItemWithCount{价格.item, TotalPrice(count)}; }

AwardUnits 商品::生效(int count) const {
  for (const auto& [name, price] : CostOf(count)) PlayerItemData::SubCount(name, price);
  return Deliver(count);
}

AwardUnits 商品::Deliver(int count) const { return ItemWithCountEx::ToAwardUnits(ItemList(物品列表).Times(count)); }

// A share of 0.8 gives "-20%". Rounding to four decimals hides the float error of 1 - 0.8.
std::string 折扣商品::GetDiscount() const { return format("-{0:0.####}%", (1 - 折扣) * 100); }

// The share is applied to the whole sum, so it is converted to an integer once: 3 units at 5 with
// a share of 0.5 make 7.5 before toInt, not three times 2.5.
int 折扣商品::TotalPrice(int count) const { return toInt(折扣 * static_cast<float>(商品::TotalPrice(count))); }

bool 服装::ShowSkeleton(Figure& skeleton) const {
  const SkinStruct skin = SkinStruct::Get(skinName);
  FigureData* body = PrefabManager::skeletonDataAssetSo().GetAsset(skin, true);
  std::vector<std::string> worn{skinName};
  bool hasTX = false;
  if (skin.部位 == "yifu") {
    std::string effect = skinName;
    // The effect's name follows from that of the clothes: "yifu/yifu_3" becomes "tx/tx_3". It is
    // worn only if the body has such a skin.
    for (size_t at; (at = effect.find("yifu")) != std::string::npos;) effect.replace(at, 4, "tx");
    hasTX = body && body->skin(effect);
    if (hasTX) worn.push_back(effect);
  } else {
    worn.push_back("tou/tou_y");
  }
  SkeletonAnimator::ChangeClothesUI(skeleton, body, worn);
  if (body && skin.部位 != "yifu") {
    SkinDataEx::WearWithoutHands(skeleton, skeleton.outfit(worn));
    skeleton.takeOff("shadow");  // a head alone does not stand on the ground
  }
  skeleton.play("daiji", true);
  return hasTX;
}

bool 随机物品::DrawsSkills() const {
  return 物品列表.empty() && (!随机Objects.empty() || randomItemType == RandomItemType::功法);
}

std::vector<const Skill*> 随机物品::Skills() const {
  if (随机Objects.empty()) {
    const auto kind = enumNamed<SkillType>(randomValue);
    return kind ? SkillBooks::Drawable(*kind, itemQuality) : SkillBooks::Skills{};
  }
  SkillBooks::Skills named;
  // Listed objects that are no known skill are dropped, so the result can be empty although the
  // list is not. 礼包::Hindrance catches that before payment.
  for (const Ref<Object>& listed : 随机Objects)
    if (const Skill* skill = PrefabManager::skills[listed->name]) named.push_back(skill);
  return named;
}

AwardUnits 随机物品::获得随机物品() const {
  if (DrawsSkills()) return SkillBooks::GrantRandom(Skills(), 随机次数, 随机物品icon);
  if (物品列表.empty()) return logDebug("没有随机物品"), AwardUnits{};
  ItemList drawn;
  // Each draw picks from the full list, so one item can come up several times.
  for (int i = 0; i < 随机次数; ++i) drawn.Add(OtherTool::RandomPick(物品列表)->Name, 1);
  return ItemWithCountEx::ToAwardUnits(drawn);
}

std::string 礼包::Hindrance() const {
  if (!builds.empty() && !BuildingGift::CanGrant()) return "请回到宗门再购买";
  // The leading :: is needed because the member 随机物品 hides the type of the same name.
  for (const ::随机物品& dip : 随机物品)
    if (dip.DrawsSkills() && dip.Skills().empty()) return "没有可以抽取的功法";
  return {};
}

AwardUnits 礼包::Deliver(int count) const {
  // Only the items grow with count: two packs with a dip of 3 draws give double items but still 3
  // draws.
  AwardUnits rows = 商品::Deliver(count);
  for (const ::随机物品& dip : 随机物品) rows = OtherTool::ArrayAdd(std::move(rows), dip.获得随机物品());
  for (const Ref<Object>& build : builds)
    if (const AwardItemsShowUnit cell = BuildingGift::Grant(build->name); cell.icon) rows.push_back(cell);
  return rows;
}
