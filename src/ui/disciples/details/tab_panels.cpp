/*
 * Fills three tabs of a disciple's page: his values, post and traits; the books in his slots; his
 * ties to others. Show takes his record and fills the rows, and taps are answered from the record
 * that the panel or its row has kept, so Show has to come first. Changes lead elsewhere: a trait
 * to mengPoPanel, a book to SkillDetailCanvas, a new bond to Bonds and, for a couple, on to the
 * marriage hall. Slots and relations are read again on a tap, since the page may have been drawn
 * earlier.
 */
#include "ui/disciples/details/tab_panels.h"

#include "buildings/halls/xi_ge.h"
#include "core/developer.h"
#include "core/rounding.h"
#include "core/tell_player.h"
#include "core/text_utils.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/bonds.h"
#include "disciples/relation_system.h"
#include "disciples/traits.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "sect/sect_basilica_system.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/overlays.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/red_dot_ui.h"
#include "ui/kit/tooltips.h"
#include "world/map/camera_manager.h"

using Raising::TraitKind;

namespace {

// By RelationType.
constexpr const char* effects[] = {
    "角色组队在哨阁、仙门大会、功法研习、修行之塔活动时，互相会增加好感度",
    "兄弟情：组队活动时，彼此获得攻击提升(由对方最大生命值决定,每1000最大生命值提升0.1%攻击)",
    "姐妹情：组队活动时，彼此获得神识提升(由对方最大生命值决定,每1000最大生命值提升0.1%神识)",
    "至死不渝：组队活动中，如果另一半战败，则获得另一半30%属性(攻击、防御、神识)加成",
    ("双亲：组队活动中，亲子关系角色死亡时，获得冷却-30%"
     "的额外加成。一家三口：组队时双亲和孩子都在场，亲子关系角色死亡时，额外再攻击+30%、最大生命+30%"),
    "前任(藕断丝连)：组队活动时，所有冷却时间-20%",
    "前任(恩断义绝)：组队活动时，所有冷却时间+20%",
};

}  // namespace

// ---- 属性 -----------------------------------------------------------------------------------------------------------

REFLECT(ProipertyPanel) {
  AUTHORED(TalentPrefab, PersonalityPrefab, 职位Btn, 洗炼Btn, Health, Strength, Defense, Spirit, Crit, CritMulti,
           GrowthSpeed, Charisma, ApprenticeshipDay, 职位, healthAmount, 资质品质图标, mengPoPanel);
  METHODS(洗练OnClick);
}

// isCanPurge decides both whether the 洗炼 button is there and whether the explanation of a trait is
// told to offer a change.
void ProipertyPanel::Show(Raising::Record disciple, bool isCanPurge) {
  characterData = std::move(disciple);
  const CharacterData& his = *characterData;
  SetShown(洗炼Btn, isCanPurge);
  SetDim(洗炼Btn, his.IsSpecialHuman());
  SetText(this, "性格标题/注", isCanPurge ? "点开看说明，也能换一个" : "点开看说明");
  ShowValues();
  ApprenticeshipDay->text = his.ApprenticeshipDay;
  ShowPost();

  Fill(Personalities, PersonalityPrefab, his.personalities,
       [&](Button& row, const std::string& name) { ShowTrait(row, TraitKind::Personality, name, isCanPurge); });
  Fill(Talents, TalentPrefab, his.talents,
       [&](Button& row, const std::string& name) { ShowTrait(row, TraitKind::Talent, name, isCanPurge); });
}

// Can be called alone to bring the numbers up to date once Show has set characterData; post and
// traits stay as drawn.
void ProipertyPanel::ShowValues() {
  const CharacterData& his = *characterData;
  auto show = [this](const Ref<Text>& text, PropertyType type, std::string words) {
    text->text = std::move(words);
    // The description is looked up on the tap, through characterData, so it belongs to the
    // disciple shown at that moment.
    const auto explain = [this, text, type] {
      const Rect& rect = *text->object().rect();
      ShowMsgCanvas::Present(CanvasType::PopUpPanel, rect.middleOnScreen(),
                             characterData->propertiesDict[type].GetDescription_2());
    };
    OnClick(text, {this, explain});
  };
  using enum PropertyType;
  show(Health, 最大生命, format("{0}/{1}", RoundEven(his.Health), RoundEven(his.MaxHealth())));
  show(Strength, 攻击, toText(his.Attack(), "F0"));
  show(Defense, 防御, toText(his.Defense(), "F0"));
  show(Spirit, 神识, toText(his.Spirit(), "F0"));
  show(Crit, 会心, toText(his.Crit(), "F0"));
  show(CritMulti, 会心倍率, toText(his.CritMulti(), "P1"));
  show(GrowthSpeed, 修炼速度, TextUtils::ToStringFormatAsPercentageF1(his.GrowthSpeed()));
  show(Charisma, 魅力值, toText(his.Charisma(), "F0"));
  // A part from 0 to 1: 150 of 600 gives 0.25, and health above the maximum still gives 1. A
  // maximum of 0 is caught before the division and leaves the bar empty.
  healthAmount->amount = his.MaxHealth() > 0 ? std::clamp(his.Health / his.MaxHealth(), 0.0f, 1.0f) : 0;
}

void ProipertyPanel::ShowPost() {
  // Filled in by GetPost, and read below only where holds is true.
  const 宗门职位* post = nullptr;
  const bool holds = SectBasilicaSystem::singleton()->GetPost(*characterData, post);
  职位->text = holds ? post->职位名称 : "无";
  // The button serves one disciple after another, so an explanation left from the last one has to
  // come off when there is no post. That of 宗主 gets none either.
  if (!holds || post->职位效果类型 == 宗门职位效果类型::宗主) return ShowMsgCanvas::RemoveItemMsg(职位Btn);
  ShowMsgCanvas::AddItemMsg(职位Btn, post->职位名称, PostText(*post, characterData.get()));
}

void ProipertyPanel::ShowTrait(Button& row, TraitKind kind, const std::string& name, bool isCanPurge) {
  const ICharacterEffect* trait = Raising::FindTrait(kind, name);
  // A name for which no trait is found hides its row, and the rest of the row is left alone.
  SetShown(row, trait != nullptr);
  if (!trait) return;

  // Quality counts from 1 and the icons from 0: quality 3 takes icon 2, a quality of 0 counts as
  // 1, and one above the number of icons takes the last. RequestChange gets the quality before
  // that upper limit.
  const int quality = std::max(trait->Quality(), 1);
  SetText(row, "", name);
  SetPicture(row, 资质品质图标[std::min(static_cast<size_t>(quality), 资质品质图标.size()) - 1]);
  // Keeps a copy of name, because the reference need not last until the tap.
  const Callback<void()> change{this, [this, kind, name, quality] { RequestChange(kind, name, quality); }};
  // The description is copied as text, so the tap does not need the trait again. The row is held
  // by reference, and the tap is therefore bound to the row itself.
  const auto explain = [&row, change, isCanPurge, description = trait->Description()] {
    const Area area = row.rect().area();
    // Taken off the centre on both axes: for a row 60 high the point lies 30 less in x and in y,
    // before it is turned into a place on the screen.
    const float half = row.rect().size().y / 2;
    SimplieUnitDetailCanvas::Present(CanvasType::PopUpPanel, description, change,
                                     row.rect().toScreen(area.center() - Vec2{half, half}), true, isCanPurge);
  };
  OnClick(row, {&row, explain});
}

// Reached through the change that ShowTrait hands to the explanation. A quality above the limit is
// refused in words that fit the kind of trait; anything else goes on to mengPoPanel.
void ProipertyPanel::RequestChange(TraitKind kind, const std::string& name, int quality) {
  if (quality > Raising::maxRerolledQuality)
    return TellPlayer(kind == TraitKind::Talent ? "天道资质无法更换" : "天道性格无法更换");
  mengPoPanel->Show(characterData, kind, name, quality);
}

// ---- 功法 -----------------------------------------------------------------------------------------------------------

REFLECT(SkillUnit) {
  AUTHORED(nameText, levelText, icon);
  METHODS(BtnOnClick);
}

// A null book is an empty slot: it reads 无, with no level and no icon. The icon is also hidden for
// a book that has no picture.
void SkillUnit::Init(const SkillData* book, Callback<void()> action) {
  onClickCallBack = std::move(action);
  nameText->text = book ? book->skillName : "无";
  levelText->text = book ? format("{0}级", book->upgrade) : "";
  icon->picture = book ? book->GetMyIcon() : nullptr;
  SetShown(icon, icon->picture != nullptr);
}

REFLECT(SkillPanel) {
  AUTHORED(skillUnitBtn);
  METHODS(BackShowBtnOnClick);
}

void SkillPanel::Show(Raising::Record disciple) {
  characterData = std::move(disciple);
  // The place in skillUnitBtn is the slot number, so its order must match the slots of Books. Each
  // callback copies slot, which goes on counting.
  for (int slot = 0; const auto& unit : skillUnitBtn) {
    unit->Init(Books::InSlot(characterData, slot).skillData.get(), {this, [this, slot] { ShowDetails(slot); }});
    ++slot;
  }
}

void SkillPanel::ShowDetails(int slot) {
  // The talent closes the active slot alone; the others still open.
  if (slot == Books::activeSlot && characterData->HasTalent(Books::noActiveBookTalent))
    return TellPlayer("普攻大师 无法装备主动功法");
  SkillDetailCanvas::Present(CanvasType::PopUpPanel, 打开选择技能界面的入口::角色装备技能,
                             Books::InSlot(characterData, slot));
}

// ---- 关系 -----------------------------------------------------------------------------------------------------------

REFLECT(RelationshipUnit) {
  AUTHORED(bodyName, relationText, relationEffectText, relationValue, relationTextParent, makeBtn, testBtn, redDot,
           skeletonUI, sex, relationAmount);
  METHODS(MakeBtnOnClick, AddRelationshipTest);
}

// A copy of the relation as it stands at the call. Both records must be set by then.
Relation RelationshipUnit::Current() const {
  return RelationSystem::singleton()->GetRelationship(self->OnlyID, other->OnlyID, 0, RelationType::朋友, true);
}

void RelationshipUnit::Show(Raising::Record disciple, Raising::Record partner) {
  self = std::move(disciple);
  other = std::move(partner);
  // After self and other are set, because Current reads them.
  const Relation relation = Current();
  const auto kind = static_cast<size_t>(relation.relation);
  // The row has to lie below a BodyDetailsCanvas, which holds the pictures for both sexes.
  const auto page = object().getAbove<BodyDetailsCanvas>();

  DiscipleView{skeletonUI, bodyName}.Show(*other);
  sex->picture = other->IsMan() ? page->man : page->human;
  relationText->text = toText(relation.relation);
  // A kind beyond the end of effects gets no text, so a new RelationType needs its line there.
  relationEffectText->text = kind < std::size(effects) ? effects[kind] : "";
  relationValue->text = toText(toInt(relation.favorability));  // 100 only once it is full
  relationAmount->amount = relation.favorability / RelationSystem::full;
  // The button and the name of the relation take turns: friends see the button even before
  // favorability is full, and a tap then tells them so.
  SetShown(makeBtn, relation.relation == RelationType::朋友);
  SetShown(relationTextParent, relation.relation != RelationType::朋友);
  SetShown(redDot, RedDotManager::CheckRelationMax(relation));
}

void RelationshipUnit::ShowClothes() { ShowPortrait(*skeletonUI, other.get()); }

void RelationshipUnit::MakeBtnOnClick() {
  // Read again, for the relation may have changed since the row was drawn.
  const Relation relation = Current();
  if (relation.relation != RelationType::朋友) return;
  if (relation.favorability < RelationSystem::full) return TellPlayer("好感度未满");
  const bool couple = Bonds::Associate(*self, *other);
  Bonds::HideRedDot(*self, *other);
  Show(self, other);
  // Comes last, because it leaves the page on which this row lies.
  if (couple) GoToMarriageHall();
}

void RelationshipUnit::GoToMarriageHall() {
  object().getAbove<BodyDetailsCanvas>()->Back();
  CanvasManager::singleton()->BackToHud();  // whatever led to the page would hide the way, and the wedding
  const auto hall = XiGe::singleton();
  // Bound to the hall and with its own copies of both records, so it does not need this row, whose
  // page has been left when the camera arrives.
  CameraManager::singleton()->CameraLookAt(
      hall->object().position(), {hall, [first = self, second = other] { mOnWantToMarry(first, second); }}, 0.4f, 5);
}

void RelationshipUnit::AddRelationshipTest() {
  // In other builds the method remains, for METHODS names it, but does nothing. Here a speed of
  // 1.5 gives 15 points at once.
  if constexpr (developerBuild) {
    const float gain = 10 * RelationSystem::GetRelationshipSpeed(*self, *other);
    RelationSystem::singleton()->AddAffinity(self->OnlyID, other->OnlyID, gain, true);
    Show(self, other);
  }
}

REFLECT(RelationPanel) { AUTHORED(unit, hint); }

void RelationPanel::Show(const Raising::Record& disciple) {
  DiscipleList partners;
  for (const Relation& relation : disciple->GetRelations()) {
    // Friends without favorability are left out; any other relation stays in the list, even at 0.
    if (relation.favorability <= 0 && relation.relation == RelationType::朋友) continue;
    // A partner who is not found gets no row, just a line in the log.
    if (auto partner = BodyManagerES::singleton()->GetCharacterData(relation.secondManOnlyID, true))
      partners.push_back(std::move(partner));
    else
      logDebug("{0}已经不在", relation.secondManOnlyID);
  }
  Object* lit = nullptr;
  Fill(units, unit, partners, [&](RelationshipUnit& row, const DiscipleRecord& partner) {
    row.Show(disciple, partner);
    // The dot is set by row.Show, so it is asked for afterwards. The first row with a dot is kept.
    if (!lit && row.redDot->active()) lit = &row.object();
  });
  SetShown(hint, partners.empty());
  const auto list = unit->object().getAbove<ScrollView>();
  list->setOffset({});  // it may have been scrolled for another disciple
  // After the offset was reset, so a list without a dot stays at its start.
  if (lit) GoToTipComponent::ScrollToChild(list, lit, 0);
}

// Draws the portraits again and leaves texts and relations as they are.
void RelationPanel::ShowClothes() {
  units.Foreach([](RelationshipUnit* row) { row->ShowClothes(); });
}
