// Choosing looks part by part: the costume panel of a disciple's page, and the making of the sect master in a new game.
#pragma once

#include "ui/disciples/disciple_choice.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/controls.h"

struct SkinSaveData;

// Four tabs for clothes, hair, eyes and brows, and pages of cells with one part each.
class PartShelf {
 public:
  // Where a cell's figure stands, and how large, so that the part fills the cell.
  struct Pose {
    float x = 0, y = 0, scale = 1;
    RECORD(Pose, x, y, scale)
  };

  std::vector<Pose> poses;  // by tab
  std::vector<Ref<Button>> 部位选择按钮Prefabs;
  Ref<SimpleKroBehaviour> 部位选择Prefab;
  Ref<Image> SelectBtnImage;  // slides to the chosen tab
  Ref<Text> pageText;
  Ref<Figure> 人物动画;

  void ShowPage(int part);
  void Turn(int by);

 protected:
  ~PartShelf() = default;

  void BindTabs(Component& owner);
  const std::string& partName() const;
  void ShowThumbnail(Figure& figure, FigureData* data, const std::string& skinName) const;

  virtual size_t ListParts() = 0;  // those of the chosen tab; answers how many
  virtual void ShowUnit() = 0;

  SelfGrowthPrefab<SimpleKroBehaviour> 部位选择;
  Pager pager_{12, 0};

 private:
  size_t part_ = 0;
};

class HuanZhuangPanel : public Component, public PartShelf {
  CLASS(HuanZhuangPanel, Component)
 public:
  std::vector<const Picture*> 品质底框, 品质名字框;
  const Picture *未选中 = nullptr, *选中 = nullptr;
  Ref<Text> tips;

  void Show(DiscipleRecord disciple, Callback<void()> dressed);
  void LastPage() { Turn(-1); }
  void NextPage() { Turn(+1); }
  void Close();

  void onWake() override { BindTabs(*this); }

 private:
  using Costume = std::shared_ptr<SkinSaveData>;

  size_t ListParts() override;
  void ShowUnit() override;
  void ShowWearer(Widget card, const SkinSaveData& costume) const;
  void SkinOnClick(const Costume& costume, Widget card);

  DiscipleRecord characterData;
  Callback<void()> dressed_;
  std::vector<Costume> unitDatas;
  std::vector<std::pair<Ref<SimpleKroBehaviour>, Costume>> cards_;  // of this page
};

class NieLianCanvas : public SingleCanvas<NieLianCanvas>, public PartShelf {
  CLASS(NieLianCanvas, BaseCanvas)
 public:
  Ref<Button> 确认, womanBtn, manBtn;
  Ref<InputField> 宗主名字;
  DiscipleRecord characterData;

  void Show(Callback<void()> done);  // `done` runs on confirming, and again with every close
  void SetSexBtnOnClick(bool woman) { MakeAnew(woman, 0.2f); }
  void RandomSkinBtnOnClick() { MakeAnew(isWoman, 0); }
  void RandomName();
  void LastPage() { Turn(-1); }
  void NextPage() { Turn(+1); }
  void YesOnClick();

  void CloseAnim(Callback<void()> callback) override;
  void onWake() override;

 private:
  size_t ListParts() override;
  void ShowUnit() override;
  void MakeAnew(bool woman, float markSeconds);
  void SkinOnClick(const std::string& skinName, Widget cell);
  void Store() const;
  FigureData* Face() const;

  Callback<void()> callback_;
  std::vector<std::string> unitDatas;
  bool isWoman = false, yesOnClick = false;
};
