/*
 * Carries out the effects of research. OnAdd reads the node's level from the hall's record and
 * puts the result into a sum of the hall or onto the members; OnRemove takes back just that. Sums
 * get their value once, in OnAdd, so a new level shows only after the node was removed and added
 * again.
 */
#include "sect/tech_nodes.h"

#include "battle/character.h"
#include "battle/skill.h"
#include "data/items/player_item_data.h"
#include "disciples/character_data.h"
#include "engine/draw/picture.h"
#include "sect/sect_basilica_system.h"
#include "sect/sect_members.h"

static SectBasilicaSystem& Hall() { return *SectBasilicaSystem::singleton(); }

REFLECT(BaseTechNode) {
  AUTHORED(要求宗门大殿达到等级, maxLevel, 等级变化带来数值提升, description, icon, 等级带来的变化是百分比);
}
REFLECT(修为丹药提升效率提升) {}
REFLECT(宗门管理科技节点) {}

const TechNodeData& BaseTechNode::GetMySaveData() const {
  // The object's name is the key to the record, so a live copy must bear the name of its node.
  return *Hall().GetTechNodeNodeData(TechDataEx::TreeType(object().name), object().name);
}

// With 0.05 for each level, level 3 gives 0.15.
float BaseTechNode::Value() const { return 等级变化带来数值提升 * static_cast<float>(GetMySaveData().currentLevel); }

// Puts its value into one of the hall's sums.
class SumTechNode : public BaseTechNode {
  CLASS(SumTechNode, BaseTechNode)
 public:
  void OnAdd() override {
    handler_ = Sum().GetNewHandler();
    handler_->SetValue(Value());
  }
  // The handler is the node's share in the sum; handing it back leaves the shares of other nodes
  // alone.
  void OnRemove() override { Sum().RemoveHandler(std::exchange(handler_, nullptr)); }

 private:
  virtual MultiFloat& Sum() const = 0;
  MultiFloat::Handler handler_;
};
REFLECT(SumTechNode) {}

class 交易阁订单灵石奖励科技节点 : public SumTechNode {
  CLASS(交易阁订单灵石奖励科技节点, SumTechNode)
  MultiFloat& Sum() const override { return Hall().交易阁订单灵石奖励; }
};
REFLECT(交易阁订单灵石奖励科技节点) {}

class 委托时间缩短科技节点 : public SumTechNode {
  CLASS(委托时间缩短科技节点, SumTechNode)
  MultiFloat& Sum() const override { return Hall().委托时间缩短; }
};
REFLECT(委托时间缩短科技节点) {}

class 宗门大殿研究加速科技节点 : public SumTechNode {
  CLASS(宗门大殿研究加速科技节点, SumTechNode)
  MultiFloat& Sum() const override { return Hall().研究加速; }
};
REFLECT(宗门大殿研究加速科技节点) {}

class 藏宝阁生产材料叠加量增加 : public SumTechNode {
  CLASS(藏宝阁生产材料叠加量增加, SumTechNode)
  ResourcesItemType 材料类型{};
  MultiFloat& Sum() const override {
    // Each type other than 加工品 counts towards the sum for 生产品.
    return 材料类型 == ResourcesItemType::加工品 ? Hall().藏宝阁加工品堆叠数量增加 : Hall().藏宝阁生产品堆叠数量增加;
  }
};
REFLECT(藏宝阁生产材料叠加量增加) { AUTHORED(材料类型); }

class 建筑产出数量科技节点 : public BaseTechNode {
  CLASS(建筑产出数量科技节点, BaseTechNode)
 public:
  std::string itemName;
  int addCount = 1;

  void OnAdd() override {
    // A wrong name is only logged; the amount is still entered under it.
    if (!PlayerItemData::HasItemSO(itemName)) logError("配置名字错误 {0}", itemName);
    handler_ = Hall().GetNewHandlerOutputExtraCount(itemName);
    // Whole pieces, not a share: an addCount of 2 at level 3 gives 6.
    handler_->SetValue(static_cast<float>(addCount * GetMySaveData().currentLevel));
  }
  void OnRemove() override { Hall().RemoveOutputExtraCount(itemName, std::exchange(handler_, nullptr)); }

 private:
  MultiFloat::Handler handler_;
};
REFLECT(建筑产出数量科技节点) { AUTHORED(itemName, addCount); }

// A share more of one attribute, for the disciples of one kind of main skill or one element.
class 弟子属性提升科技节点 : public BaseTechNode {
  CLASS(弟子属性提升科技节点, BaseTechNode)
 public:
  SkillType 功法类型筛选 = SkillType::无类别功法;  // any
  灵根Type 灵根类型筛选 = 灵根Type::无;            // any
  PropertyType 提升的属性类型{};

  void OnAdd() override {
    // The loop below reaches those who are members now; the listener serves records whose bonuses
    // are refreshed later.
    CharacterData::OnRefreshBonuses.add(this, &Self::GiveOrTake);
    for (const auto& member : SectMembers::All()) GiveOrTake(*member);
  }
  void OnRemove() override {
    // Stops listening first, so that no refresh gives the offset back once it was taken.
    CharacterData::OnRefreshBonuses.remove(this, &Self::GiveOrTake);
    for (const auto& member : SectMembers::All()) SectMembers::Take(*member, 提升的属性类型, OffsetName());
  }

 private:
  // Holds the node's name, so that two nodes raising the same attribute do not replace each
  // other's offset.
  std::string OffsetName() const { return "宗门大殿：" + object().name; }

  bool Matches(const CharacterData& record) const {
    const Skill* skill = record.MainSkill();
    // Without a main skill nobody matches, even when both filters are open.
    return skill && (功法类型筛选 == SkillType::无类别功法 || 功法类型筛选 == skill->skillType) &&
           (灵根类型筛选 == 灵根Type::无 || 灵根类型筛选 == record.灵根);
  }

  // He may have it from another main skill.
  void GiveOrTake(CharacterData& member) {
    if (Matches(member))
      SectMembers::Give(member, 提升的属性类型, OffsetName(), {.y = Value()});
    else
      SectMembers::Take(member, 提升的属性类型, OffsetName());
  }
};
REFLECT(弟子属性提升科技节点) { AUTHORED(功法类型筛选, 灵根类型筛选, 提升的属性类型); }

// Names that templates may carry; they do nothing.
class 弟子属性提升 : public KroBehaviour {
  CLASS(弟子属性提升, KroBehaviour)
};
class 挑战令最大上限提升 : public KroBehaviour {
  CLASS(挑战令最大上限提升, KroBehaviour)
};
class 挑战令补给速度提升 : public KroBehaviour {
  CLASS(挑战令补给速度提升, KroBehaviour)
};
REFLECT(弟子属性提升) {}
REFLECT(挑战令最大上限提升) {}
REFLECT(挑战令补给速度提升) {}
