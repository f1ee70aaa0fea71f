/*
 * Fills the window of the sect hall and its page of posts. SectPostPanel makes a row for each
 * level of the table, and each row a seat for each post; the two positions become the seat's
 * `level` and `index`, by which SectBasilicaSystem finds the holder. Taps on a seat open a choice
 * of disciples, the holder's details or a hint about the post. Seat writes to the system alone,
 * and what a seat shows is read again in Init.
 */
#include "ui/sect/sect_basilica_canvas.h"

#include "buildings/halls/sect_basilica.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/text/text_block.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/disciple_views.h"
#include "ui/sect/hint_boxes.h"

REFLECT(SectBasilicaCanvas) { AUTHORED(menuBtnGroup, icon); }
REFLECT(SectPostPanel) { AUTHORED(line, 详情, 详情反); }
REFLECT(SectPostLineUnit) { AUTHORED(postNameText, unit); }
REFLECT(SectPostBodyUnit) {
  AUTHORED(skeleton, 职位, bodyName, chooseBtn, vacantMark);
  METHODS(ChoosePost, ShowCharacterDataOnClick, 职位被点击);
}

void SectBasilicaCanvas::Show(SectBasilica* sectBasilica, int defaultTab) {
  sectBasilica->StartNow();
  Bind(sectBasilica, "等级{0}级");
  SetPicture(icon, sectBasilica->skinDatas.at(static_cast<size_t>(sectBasilica->saveComponent()->Skin)).完整图);
  menuBtnGroup->OnClick(defaultTab);
}

// ---- the page of posts ----------------------------------------------------------------------------------------------

// Filled each time: holders are renamed, dressed and dismissed elsewhere.
void SectPostPanel::Show() {
  TabPanel::Show();
  Init();
}

// HintBoxes holds nothing but the two handles, so it is made anew wherever it is needed. Hidden
// here, or an open hint would be back when the page is shown again.
void SectPostPanel::onDisable() { HintBoxes{详情, 详情反}.Hide(); }

void SectPostPanel::Init() {
  if (!lines) lines = SelfGrowthPrefab<SectPostLineUnit>(line, false);  // or its seats would be copied with it
  const SectBasilicaSingletonSO& table = *SectBasilicaSystem::singleton()->SectBasilicaSo;
  Fill(lines, table.宗门职位表, [&](SectPostLineUnit& row, const std::vector<宗门职位>& posts, int index) {
    // The table of level names must be at least as long as that of the posts, or `at` throws.
    row.Init(*this, table.宗门职位级别名.at(static_cast<size_t>(index)), index, posts);
  });
}

void SectPostPanel::Hint(const std::string& text, Vec2 screenPoint) {
  SetText(HintBoxes{详情, 详情反}.ShowAt(screenPoint), "", text);
}

void SectPostPanel::onFrame() { HintBoxes{详情, 详情反}.HideWhenPressedOutside(); }

void SectPostLineUnit::Init(SectPostPanel& panel, const std::string& name, int row,
                            const std::vector<宗门职位>& posts) {
  postNameText->text = name;
  Fill(units, unit, posts,
       [&](SectPostBodyUnit& seat, const 宗门职位& post, int place) { seat.Init(panel, post, row, place); });
}

// ---- a seat ---------------------------------------------------------------------------------------------------------

void SectPostBodyUnit::Init(SectPostPanel& page, const 宗门职位& shown, int row, int place) {
  panel = &page;
  // Points into the table instead of copying, so the entry must outlive the seat. Set before
  // IsMaster is asked, which reads it.
  post = &shown;
  level = row;
  index = place;
  职位->text = shown.职位名称;
  chooseBtn->interactable = !IsMaster();
  // The master comes from the kingdom's own data, not from the posts, which is why that seat
  // offers no choice.
  characterData = IsMaster() ? KingdomManager::singleton()->kingdomMgrData.monsterData
                             : BodyManagerES::singleton()->GetCharacterData(
                                   SectBasilicaSystem::singleton()->GetPost(level, index).onlyID, false);
  ShowPortrait(*skeleton, characterData.get());
  SetShown(vacantMark, !characterData && !IsMaster());
  // A seat without a record reads 未指派, except the master's, which stays blank and shows no vacant
  // mark either.
  bodyName->text = characterData ? escapeText(characterData->BodyName) : IsMaster() ? "" : "未指派";
}

bool SectPostBodyUnit::IsMaster() const { return post->职位效果类型 == 宗门职位效果类型::宗主; }

void SectPostBodyUnit::ChoosePost() {
  // A vacant seat skips the menu, as there is nobody to replace or dismiss. With a holder, the
  // menu's second action calls Seat with null.
  if (!characterData) return OfferCandidates();
  SlotMenu{{this, &SectPostBodyUnit::OfferCandidates}, {this, [this] { Seat(nullptr); }}}.Open(this, characterData);
}

void SectPostBodyUnit::OfferCandidates() {
  const auto withoutPost = [] {
    DiscipleList free = BodyManagerES::singleton()->AllCharacterData(false);
    // Whoever holds a post is left out, so a disciple cannot be moved straight from one seat to
    // another through this list.
    std::erase_if(free, [](const auto& each) { return SectBasilicaSystem::singleton()->HasPost(each->OnlyID); });
    return free;
  };
  DiscipleChoice{
      .candidates = withoutPost, .mode = DisciplePickerMode::选择战斗, .chosen = {this, &SectPostBodyUnit::Seat}}
      .Open();
}

void SectPostBodyUnit::Seat(DiscipleRecord holder) {
  SectBasilicaSystem::singleton()->SetPost(level, index, holder.get());
}

void SectPostBodyUnit::ShowCharacterDataOnClick() {
  if (IsMaster()) return;
  if (!characterData) return OfferCandidates();  // the empty seat shows a plus
  ShowDisciple(characterData);
}

void SectPostBodyUnit::职位被点击() {
  // The master's seat passes null as a vacant one does, even when `characterData` is set. The hint
  // points at the middle of the seat, since no height is given.
  panel->Hint(PostText(*post, IsMaster() ? nullptr : characterData.get()), HintBoxes::PointOver(this));
}
