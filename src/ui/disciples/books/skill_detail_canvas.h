// The page of one book: raise it, enchant it; and in a disciple's slot, exchange it or take it off.
#pragma once

#include "ui/disciples/books/skill_choose_canvas.h"

enum class SkillDetailCanvasUIShowType { 功法升级 = 1, 功法升阶 };

class SkillDetailCanvas : public SingleCanvas<SkillDetailCanvas>, public BookHead {
  CLASS(SkillDetailCanvas, BaseCanvas)
 public:
  Ref<Object> 强化功法根节点, 升阶功法根节点, 升阶Parent;
  Ref<Text> 功法描述2, 模拟的等级效果, 模拟的等级, 升级;
  Ref<Image> 技能类型Image, 功法品质框Image, 功法名字框Image;
  Ref<Button> 替换按钮, 取消装备按钮;
  std::vector<Ref<Text>> effects;
  Ref<SimpleKroBehaviour> needItemUnit, sjNeedItemUnit;

  Event<void(int slot, Books::Book book)> changeSkillCallback;
  Event<void()> unloadSkillCallback;

  // For an empty slot it goes on to the shelf at once.
  void Show(打开选择技能界面的入口 entry, SkillDataWithBody place, Callback<void()> closed = {},
            SkillDetailCanvasUIShowType view = SkillDetailCanvasUIShowType::功法升级);

  void SetShowType(int type);
  void SimulateLevelChangeOnClick(int add);
  void SimulateMaxLevelOnClick();
  void UpgradeOnClick();
  void AddEffectOnClick();
  void UnloadOnClick();
  void ChangeSkillBtnOnClick();

 private:
  using Rows = SelfGrowthPrefab<SimpleKroBehaviour>;

  void CloseNow(bool isManagerCommand) override;
  void ShowBook(SkillDetailCanvasUIShowType view);
  void SimulateLevel(int level);
  void Replace(const SkillDataWithBody& chosen);

  SkillDataWithBody place_;
  Callback<void()> closeCallBack;
  int simulateLevel = 1;
  Rows needRows_, enchantRows_;
};
