// The window of the sect hall, and its first page: who holds which post. The other two pages: sect_tech_tree_panel.h.
#pragma once

#include "ui/buildings/building_window.h"
#include "ui/kit/widget.h"

class CharacterData;
class MenuButtonGroup;
class SectBasilica;
class SectBasilicaCanvas;
class SectPostPanel;
struct 宗门职位;

class SectChildBasePanel : public KroBehaviour {
  CLASS(SectChildBasePanel, KroBehaviour)
 public:
  Ref<SectBasilicaCanvas> parentCanvas;

  virtual void Show(SectBasilicaCanvas& canvas);
  virtual void Hide() { object().setActive(false); }
};

class SectBasilicaCanvas : public SingleBuildingWindow<SectBasilicaCanvas> {
  CLASS(SectBasilicaCanvas, BuildingWindow)
 public:
  Ref<MenuButtonGroup> menuBtnGroup;
  std::vector<Ref<SectChildBasePanel>> panels;  // posts, then the trees
  Ref<Image> icon;

  void Show(SectBasilica* sectBasilica, int defaultTab = 0);
  void ShowPanel(int index);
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
  void ShowHolder();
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

class SectPostPanel : public SectChildBasePanel {
  CLASS(SectPostPanel, SectChildBasePanel)
 public:
  Ref<SectPostLineUnit> line;
  Ref<Object> 详情, 详情反;
  SelfGrowthPrefab<SectPostLineUnit> lines;  // in the order of the table

  void Show(SectBasilicaCanvas& canvas) override;
  void Init();
  void Hint(const std::string& text, Vec2 screenPoint);
  void onFrame() override;
};
