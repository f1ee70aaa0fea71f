// The window of the sect hall, and its first page: who holds which post. The other two pages: sect_tech_tree_panel.h.
#pragma once

#include "ui/buildings/building_window.h"
#include "ui/kit/controls.h"

class CharacterData;
class SectBasilica;
class SectPostPanel;
struct 宗门职位;

class SectBasilicaCanvas : public SingleBuildingWindow<SectBasilicaCanvas> {
  CLASS(SectBasilicaCanvas, BuildingWindow)
 public:
  Ref<MenuButtonGroup> menuBtnGroup;  // posts, then the trees
  Ref<Image> icon;

  void Show(SectBasilica* sectBasilica, int defaultTab = 0);
  void Refresh() override { getBelow<TabPanel>()->Show(); }
};

// One seat.
class SectPostBodyUnit : public Component {
  CLASS(SectPostBodyUnit, Component)
 public:
  Ref<Figure> skeleton;
  Ref<Text> 职位, bodyName;
  Ref<Button> chooseBtn;
  Ref<Object> vacantMark;
  std::shared_ptr<CharacterData> characterData;  // none while it is vacant

  void Init(SectPostPanel& page, const 宗门职位& shown, int row, int place);
  void ChoosePost();
  void ShowCharacterDataOnClick();
  void 职位被点击();

 private:
  bool IsMaster() const;
  void OfferCandidates();
  void Seat(std::shared_ptr<CharacterData> holder);

  Ref<SectPostPanel> panel;
  const 宗门职位* post = nullptr;
  int level = 0, index = 0;
};

class SectPostLineUnit : public Component {
  CLASS(SectPostLineUnit, Component)
 public:
  Ref<Text> postNameText;
  Ref<SectPostBodyUnit> unit;
  SelfGrowthPrefab<SectPostBodyUnit> units;  // in the order of the table

  void Init(SectPostPanel& panel, const std::string& name, int row, const std::vector<宗门职位>& posts);
};

class SectPostPanel : public TabPanel {
  CLASS(SectPostPanel, TabPanel)
 public:
  Ref<SectPostLineUnit> line;
  Ref<Object> 详情, 详情反;
  SelfGrowthPrefab<SectPostLineUnit> lines;  // in the order of the table

  void Show() override;
  void Init();
  void Hint(const std::string& text, Vec2 screenPoint);
  void onFrame() override;
  void onDisable() override;
};
