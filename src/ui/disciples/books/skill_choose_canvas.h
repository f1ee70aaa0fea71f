// The shelf of all books that the sect owns: to choose one for a slot, to look through, and to break up those that nobody needs.
#pragma once

#include "disciples/raising/books.h"
#include "ui/disciples/books/book_head.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/controls.h"

enum class 打开选择技能界面的入口 { 角色装备技能, 功法库查看技能 };

class SkillChooseCanvas;

class SkillChooseCanvasSkillUnit : public Component {
  CLASS(SkillChooseCanvasSkillUnit, Component)
 public:
  Ref<Image> icon, 灵根, 类型, 边框, 图标边框, nameBgImage;
  Ref<Text> skillName, skillLevel, 装备中;
  std::vector<Ref<Image>> stars;
  std::vector<const Picture*> 边框稀有度;
  std::vector<Color> 图标边框稀有度;
  const Picture *starSlot = nullptr, *starLight = nullptr;
  Ref<Object> selectBtn, selectYes, 装备中蒙版;
  SkillDataWithBody skillDataWithBody;

  void Show(SkillChooseCanvas& shelf, SkillDataWithBody book);
  void OnClick();
  void SelectOnClick();

 private:
  Ref<SkillChooseCanvas> skillChooseCanvas;
};

// One page.
class SkillChooseCanvasLine : public Component {
  CLASS(SkillChooseCanvasLine, Component)
 public:
  SelfGrowthPrefab<SkillChooseCanvasSkillUnit> units;

  void Show(SkillChooseCanvas& shelf, std::span<const SkillDataWithBody> books);
};

// A look into the book before it is taught.
class SkillChooseCanvasSelectPanel : public Component, public BookHead {
  CLASS(SkillChooseCanvasSelectPanel, Component)
 public:
  Ref<Button> yesBtn;
  Ref<Image> 类型Image;
  std::vector<Ref<Text>> effect;

  void Open(const SkillData& book, Callback<void()> confirm);
  void Close() { object().setActive(false); }
};

struct BookRequest {
  打开选择技能界面的入口 entry = 打开选择技能界面的入口::功法库查看技能;
  技能类型 chooseSkillType{};           // for a slot it is the only kind on offer
  std::optional<SkillType> 筛选类别{};  // none, or 无类别功法: any weapon
  技能排序类型 sort = 技能排序类型::稀有度;
  Callback<void(SkillDataWithBody)> unitOnClick{};
  Callback<void()> closeCallback{};
};

class SkillChooseCanvas : public SingleCanvas<SkillChooseCanvas> {
  CLASS(SkillChooseCanvas, BaseCanvas)
 public:
  Ref<SkillChooseCanvasLine> linePrefab;
  Ref<SkillChooseCanvasSelectPanel> choosePanel;
  Ref<Text> pageText, sortBtnText;
  std::vector<Ref<Button>> chooseSkillTypeBtns;
  const Picture *chooseSkillTypeSprite = nullptr, *notChooseSkillTypeSprite = nullptr;
  std::vector<Ref<Image>> sortBtnImages;
  std::vector<const Picture*> reverseSortSprite;  // reversed, not reversed
  Ref<Image> reverseSortBtn;
  Ref<Object> sortMenu, 排序和分解, 取消和分解, nothing;

  static void OpenLibrary();  // a tap on a book opens its page

  void Show(BookRequest request);
  void ReFlush();  // on the same page
  void Refresh() override { ReFlush(); }
  const std::vector<SkillDataWithBody>& currentShowDatas() const { return shown_; }

  void LastPage() { SetPage(pager_.currentPage() - 1); }
  void NextPage() { SetPage(pager_.currentPage() + 1); }
  void SetPage(int page);
  void ChooseSkillTypeOnClick(int type);
  void OpenSortOnClick();
  void CloseSortOnClick();
  void ChangeSortTypeOnClick(int sortType);
  void ChangReverseSort();

  void SelectUnitDelOnClick();
  void AffirmSelectUnitDelOnClick();
  void CancelSelectUnitDelOnClick() { SetSelecting(false); }

 private:
  friend class SkillChooseCanvasSkillUnit;

  void CloseNow(bool isManagerCommand) override;
  bool ForSlot() const { return request_.entry == 打开选择技能界面的入口::角色装备技能; }
  void OrderUnits();
  void ShowFromStart();
  void ShowUnits();
  void SetSelecting(bool selecting);
  void OnBookClick(const SkillDataWithBody& book);

  BookRequest request_;
  std::vector<SkillDataWithBody> shown_;
  std::vector<Books::Book> selectWillDel;
  Pager pager_{12, 0};
  bool reverseSort = false, isSelectDelMode = false;
};
