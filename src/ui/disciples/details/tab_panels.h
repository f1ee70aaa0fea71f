// The tabs 属性, 功法 and 关系 of a disciple's page.
#pragma once

#include "disciples/raising/raising.h"
#include "ui/kit/widget.h"

// Declares the panels behind three tabs of a disciple's page, with the rows two of them use.
// Traits and relations grow their rows from a template, while the cells for books are set up
// beforehand, one to a slot. A book's cell reports its tap through a callback; a relation's row
// acts on the two records it holds. The wish to marry goes out as a static event, so a listener
// needs no row.
class MengPoPanel;
struct Relation;
struct SkillData;

class ProipertyPanel : public Component {
  CLASS(ProipertyPanel, Component)
 public:
  Ref<Button> TalentPrefab, PersonalityPrefab, 职位Btn, 洗炼Btn;
  Ref<Text> Health, Strength, Defense, Spirit, Crit, CritMulti, GrowthSpeed, Charisma, ApprenticeshipDay, 职位;
  Ref<Image> healthAmount;
  // By quality, from 1: the last one also serves every higher quality.
  std::vector<const Picture*> 资质品质图标;
  Ref<MengPoPanel> mengPoPanel;
  SelfGrowthPrefab<Button> Talents, Personalities;

  void Show(Raising::Record disciple, bool isCanPurge);
  // For the disciple given to the last Show.
  void ShowValues();
  void 洗练OnClick() {}  // the page opens that panel

 private:
  void ShowPost();
  void ShowTrait(Button& row, Raising::TraitKind kind, const std::string& name, bool isCanPurge);
  void RequestChange(Raising::TraitKind kind, const std::string& name, int quality);

  Raising::Record characterData;
};

class SkillUnit : public Component {
  CLASS(SkillUnit, Component)
 public:
  Ref<Text> nameText, levelText;
  Ref<Image> icon;

  // book is null for an empty slot. Must come before BtnOnClick, which calls the action.
  void Init(const SkillData* book, Callback<void()> action);
  void BtnOnClick() { onClickCallBack(); }

 private:
  Callback<void()> onClickCallBack;
};

class SkillPanel : public Component {
  CLASS(SkillPanel, Component)
 public:
  std::vector<Ref<SkillUnit>> skillUnitBtn;  // by slot

  void Show(Raising::Record disciple);
  void ShowDetails(int slot);
  void BackShowBtnOnClick() { Show(characterData); }

 private:
  Raising::Record characterData;
};

class RelationshipUnit : public Component {
  CLASS(RelationshipUnit, Component)
 public:
  Ref<Text> bodyName, relationText, relationEffectText, relationValue;
  Ref<Object> relationTextParent, makeBtn, testBtn, redDot;
  Ref<Figure> skeletonUI;
  Ref<Image> sex, relationAmount;

  // The camera has arrived at the marriage hall with a couple.
  static inline Event<void(Raising::Record first, Raising::Record second)> mOnWantToMarry;

  void Show(Raising::Record disciple, Raising::Record partner);
  void ShowClothes();
  void MakeBtnOnClick();
  void AddRelationshipTest();

 private:
  Relation Current() const;
  void GoToMarriageHall();

  // Kept after Show, for the button and the wedding event.
  Raising::Record self, other;
};

class RelationPanel : public Component {
  CLASS(RelationPanel, Component)
 public:
  Ref<RelationshipUnit> unit;
  // Shown when there is nobody to list.
  Ref<Object> hint;

  void Show(const Raising::Record& disciple);
  void ShowClothes();

 private:
  SelfGrowthPrefab<RelationshipUnit> units;
};
