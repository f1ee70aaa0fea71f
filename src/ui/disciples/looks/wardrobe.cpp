/*
 * Lets the player pick clothes, hair, eyes and brows from pages of thumbnails, in two windows
 * built on PartShelf. The shelf keeps the chosen tab and page: ShowPage asks the window for its
 * parts through ListParts, resets the pager and has ShowUnit fill the cells, while Turn only fills
 * them again. HuanZhuangPanel dresses an existing disciple through SkinSystem at each tap.
 * NieLianCanvas works on a new record, which Store hands to KingdomManager on opening and on
 * confirming.
 */
#include "ui/disciples/looks/wardrobe.h"

#include "audio/sound_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "disciples/looks/skin_data_ex.h"
#include "disciples/looks/skin_system.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "sect/kingdom_manager.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/name_field.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

#define PART_SHELF_FIELDS AUTHORED(poses, 部位选择按钮Prefabs, 部位选择Prefab, SelectBtnImage, pageText, 人物动画)

namespace {

// A tab's index means the same here, in poses and in the tab buttons, so their orders must agree.
// These are pointers because the strings may not be constructed yet while this array is
// initialised.
const std::string* const parts[] = {&HumanAnimatorEx::Clothes, &HumanAnimatorEx::Hair, &HumanAnimatorEx::Eye,
                                    &HumanAnimatorEx::Brow};
constexpr const char* 品质名字[] = {"普\n \n通", "稀\n \n有", "超级稀有", "炫\n \n彩"};

void FillIn(Image& mark, float seconds = 0.2f) {
  // A second tap within the time starts the filling over instead of running two tweens on one
  // image.
  killTweens(mark);
  mark.amount = 0;
  tween(mark).fillTo(1, seconds).ease(Ease::Linear).unscaled();
}

}  // namespace

void PartShelf::BindTabs(Component& owner) {
  for (int part = 0; part < std::ssize(parts); ++part) {
    const Ref<Button>& tab = 部位选择按钮Prefabs.at(static_cast<size_t>(part));
    SetText(tab, "text", HumanAnimatorEx::GetCNName(*parts[part]));
    OnClick(tab, {&owner, [this, part] { ShowPage(part); }});
  }
}

const std::string& PartShelf::partName() const { return *parts[part_]; }

void PartShelf::ShowPage(int part) {
  // Set before ListParts and ShowUnit, which both go by partName().
  part_ = static_cast<size_t>(part);
  killTweens(SelectBtnImage);
  // The step is the first tab's width: at 120, part 2 puts the marker at 240. This holds while the
  // tabs are equally wide and touch each other.
  tween(SelectBtnImage).anchorXTo(部位选择按钮Prefabs[0]->rect().size().x * static_cast<float>(part), 0.2f).unscaled();
  pager_.Reset(ListParts());
  SetShown(pageText, pager_.maxPage() > 0);
  pager_.ShowOn(*pageText);
  ShowUnit();
}

void PartShelf::Turn(int by) {
  if (!pager_.Turn(by)) return;
  pager_.ShowOn(*pageText);
  ShowUnit();
}

void PartShelf::ShowThumbnail(Figure& figure, FigureData* data, const std::string& skinName) const {
  // A reused cell without data is hidden, or it could go on showing its former figure.
  SetShown(figure, data != nullptr);
  if (!data) return logWarning("{0} not find", skinName);
  const auto [x, y, scale] = poses.at(part_);
  figure.object().setLocalPosition({x, y, 0});
  figure.object().setLocalScale({scale, scale, scale});
  figure.setData(data);

  FigureSkin mixed;
  auto add = [&](const std::string& name) {
    if (const FigureSkin* skin = data->skin(name))
      mixed.add(*skin);
    else
      logWarning("{0} not find", name);
  };
  add(skinName);
  // Hair, eyes and brows are put on a head so that they do not hang in the air; clothes show
  // without one.
  if (partName() != HumanAnimatorEx::Clothes) add(SkinData::hasHead);
  SkinDataEx::WearWithoutHands(figure, mixed);
}

// ---- costumes -------------------------------------------------------------------------------------------------------

REFLECT(HuanZhuangPanel) {
  PART_SHELF_FIELDS;
  AUTHORED(品质底框, 品质名字框, 未选中, 选中, tips);
  METHODS(LastPage, NextPage, Close);
}

void HuanZhuangPanel::Show(DiscipleRecord disciple, Callback<void()> dressed) {
  object().setActive(true);
  characterData = std::move(disciple);
  dressed_ = std::move(dressed);
  ShowPortrait(*人物动画, characterData.get());
  ShowPage(0);
  SoundManager::PlaySound(SoundName::default_ui_小屏打开);
}

void HuanZhuangPanel::Close() {
  object().setActive(false);
  SoundManager::PlaySound(SoundName::default_ui_小屏关闭);
}

size_t HuanZhuangPanel::ListParts() {
  unitDatas = SkinSystem::singleton()->AllSkin();
  std::erase_if(unitDatas, [this](const Costume& costume) {
    return costume->Struct().部位 != partName() || costume->Struct().bodyType() != characterData->skinData.bodyType;
  });
  // Highest quality first. The sort is stable, so equals keep the order SkinSystem gave: 普通 A, 炫彩,
  // 普通 B becomes 炫彩, A, B.
  std::ranges::stable_sort(unitDatas, std::greater{}, [](const Costume& costume) { return costume->Struct().quality; });
  SetShown(tips, unitDatas.empty());
  tips->text = "没有找到可以替换的" + HumanAnimatorEx::GetCNName(partName());
  return unitDatas.size();
}

void HuanZhuangPanel::ShowUnit() {
  cards_.clear();
  Fill(部位选择, 部位选择Prefab, pager_.PageOf(unitDatas), [&](SimpleKroBehaviour& card, const Costume& costume) {
    const SkinStruct& skin = costume->Struct();
    // Qualities count from one, pictures and names from zero: 普通 gives 0 and 炫彩 gives 3. Clamping
    // keeps a value beyond either end within the four names.
    const auto quality = static_cast<size_t>(std::clamp(skin.quality, SkinQuality::普通, SkinQuality::炫彩)) - 1;
    ShowThumbnail(Widget(card).At<Figure>("Frame/窗/人"), PrefabManager::skeletonDataAssetSo().GetAsset(skin, true),
                  costume->skinName);
    SetPicture(card, "Frame", 品质底框.at(quality));
    SetPicture(card, "品质框", 品质名字框.at(quality));
    SetText(card, "品质框/品质", 品质名字[quality]);
    SetText(card, "名字", skin.CNName());
    ShowWearer(card, *costume);
    OnClick(card, {&card, [this, costume, &card] { SkinOnClick(costume, card); }});
    cards_.emplace_back(&card, costume);
  });
}

// Without a readable useBodyOnlyID nobody wears the costume and both marks are hidden. The
// disciple's own costume gets the frame, somebody else's a badge with the wearer's name.
void HuanZhuangPanel::ShowWearer(Widget card, const SkinSaveData& costume) const {
  const auto id = parseInt(costume.useBodyOnlyID);
  const DiscipleRecord wearer = id ? BodyManagerES::singleton()->GetCharacterData(*id, true) : nullptr;
  if (id && !wearer) logWarning(" {0}", *id);
  const bool own = id == characterData->OnlyID;
  SetShown(card, "Frame/选中框", own);
  SetShown(card, "装备背景", wearer && !own);
  if (wearer) SetText(card, "装备背景/已装备", escapeText(wearer->BodyName));
}

void HuanZhuangPanel::SkinOnClick(const Costume& costume, Widget card) {
  SkinSystem::singleton()->ChangeDress(*costume, characterData->OnlyID);
  ShowPortrait(*人物动画, characterData.get());
  // One change can concern several cards, such as the costume taken off and the one put on. So the
  // whole page is looked at again, and only after ChangeDress.
  for (const auto& [each, part] : cards_) ShowWearer(each, *part);
  FillIn(card.At<Image>("Frame/选中框"));
  dressed_();
}

// ---- the sect master ------------------------------------------------------------------------------------------------

REFLECT(NieLianCanvas) {
  PART_SHELF_FIELDS;
  AUTHORED(确认, womanBtn, manBtn, 宗主名字);
  METHODS(SetSexBtnOnClick, RandomSkinBtnOnClick, RandomName, LastPage, NextPage, YesOnClick);
}

void NieLianCanvas::onWake() {
  BaseCanvas::onWake();
  BindTabs(*this);
  宗主名字->fits = NameField::IsValidInput;
  // Typed text goes straight into the record; before the first Show there is none yet.
  宗主名字->textChanged.add(this, [this](const std::string& typed) {
    if (characterData) characterData->BodyName = typed;
  });
}

void NieLianCanvas::Show(Callback<void()> done) {
  callback_ = std::move(done);
  const auto player = Player::singleton();
  // Confirming waits until the player has finished starting; if he has not, playerLoadingEnd frees
  // the button.
  确认->interactable = player && player->isPlayerStartEnd();
  if (player && !确认->interactable) player->playerLoadingEnd.add(this, [this] { 确认->interactable = true; });

  characterData = nullptr;
  // MakeAnew comes first, since RandomName writes into the record it creates.
  MakeAnew(false, 0.2f);
  RandomName();
  Store();
}

void NieLianCanvas::RandomName() {
  const BodyType sex = isWoman ? BodyType::Woman : BodyType::Man;
  characterData->BodyName = BodyManager::RandomName(sharedRandom(), sex, characterData->firstNameIndex);
  宗主名字->set(characterData->BodyName);
}

// Only the name stays.
void NieLianCanvas::MakeAnew(bool woman, float markSeconds) {
  isWoman = woman;
  characterData = BodyManager::CreateBodyCharacterData(sharedRandom(), woman ? BodyType::Woman : BodyType::Man);
  characterData->BodyName = 宗主名字->value();

  Object &womanMark = *womanBtn->object().child(0), &manMark = *manBtn->object().child(0);
  SetShown(womanMark, woman);
  SetShown(manMark, !woman);
  // Zero seconds skips the filling: a new roll of the same sex has not moved the mark.
  if (markSeconds > 0) FillIn(*(woman ? womanMark : manMark).get<Image>(), markSeconds);
  ShowPage(0);
  ShowPortrait(*人物动画, characterData.get());
}

FigureData* NieLianCanvas::Face() const { return isWoman ? PrefabManager::woman_face() : PrefabManager::human_face(); }

size_t NieLianCanvas::ListParts() {
  unitDatas.clear();
  // A skin belongs to the tab if its name contains partName(), and only those of 普通 quality are
  // offered.
  for (const FigureSkin& skin : Face()->skins())
    if (skin.name().find(partName()) != std::string::npos &&
        BodyAnimator::GetStruct(skin.name()).quality == SkinQuality::普通)
      unitDatas.push_back(skin.name());
  return unitDatas.size();
}

void NieLianCanvas::ShowUnit() {
  const std::string& worn = *characterData->skinData.humanSkinData.Part(partName());
  Fill(部位选择, 部位选择Prefab, pager_.PageOf(unitDatas), [&](SimpleKroBehaviour& cell, const std::string& skinName) {
    ShowThumbnail(Widget(cell).At<Figure>("窗/人"), Face(), skinName);
    SetShown(cell, "选中框", skinName == worn);
    // The name is copied into the handler, since unitDatas is refilled with each tab.
    OnClick(cell, {&cell, [this, skinName, &cell] { SkinOnClick(skinName, cell); }});
  });
}

void NieLianCanvas::SkinOnClick(const std::string& skinName, Widget cell) {
  // Moves the mark without filling the page again. The window itself saves nothing of this before
  // YesOnClick.
  部位选择.Foreach([&](SimpleKroBehaviour* each) { SetShown(each, "选中框", &each->object() == &*cell); });
  FillIn(cell.At<Image>("选中框"));
  *characterData->skinData.humanSkinData.Part(partName()) = skinName;
  ShowPortrait(*人物动画, characterData.get());
}

void NieLianCanvas::Store() const {
  // MakeAnew replaces characterData, so the record stored on opening may no longer be the one
  // shown; hence the second call on confirming.
  KingdomManager::singleton()->kingdomMgrData.monsterData = characterData;
  KingdomManager::singleton()->Save();
}

void NieLianCanvas::YesOnClick() {
  // Trimmed before the check, so the accepted name is the one stored. yesOnClick is set only after
  // it passes: a refused name can be corrected, while a second press is ignored.
  characterData->BodyName = std::string(trim(characterData->BodyName));
  if (yesOnClick || !NameField::Accept(characterData->BodyName)) return;
  yesOnClick = true;
  Store();
  if (const auto sect = KingdomManager::singleton(); sect->kingdomBody)
    logWarning("错误: 主角已经创建");
  else
    sect->创建主角(true);
  callback_();
  if (const auto hud = MainCanvas::singleton()) hud->ShowMaster();
  Close();
}

// It stays for a moment, while the story begins behind it.
void NieLianCanvas::CloseAnim(Callback<void()> callback) {
  callback_();
  callback();
  // By now callback has run; just the object stays active for one second, in unscaled time so that
  // a paused game does not hold it.
  delayedCall(this, 1, [this] { object().setActive(false); }).unscaled();
}
