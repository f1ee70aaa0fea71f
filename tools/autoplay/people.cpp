// Raising and drawing disciples.
#include "battle/skill.h"
#include "buildings/halls/xi_ge.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "disciples/raising/raising.h"
#include "disciples/relation_system.h"
#include "disciples/skill_data.h"
#include "disciples/skill_system.h"
#include "economy/draws/windows/draw_canvases.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "ui/buildings/halls/xi_ge_canvas.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

bool HasPills() {
  return std::ranges::any_of(PlayerItemData::stageItems(),
                             [](const auto& pill) { return Held(pill.second->Name) > 0; });
}

// He has none of its name, and gives up an ultimate only for one that strikes with his stronger side.
bool Suits(const SkillData& book, CharacterData& disciple) {
  const auto same = [&](const Books::Book& held) { return held->skillName == book.skillName; };
  // When both sides are equal, the physical one counts as the stronger.
  const DamageType gift = disciple.Spirit() > disciple.Attack() ? DamageType::神识 : DamageType::物理;
  const Skill* skill = book.Template();
  // He becomes choosy once he holds a book of the kind 技能; the first such book may be of either
  // damage type.
  const bool choosy = book.GetMyType() == 技能类型::技能 &&
                      std::ranges::count(Books::HeldBy(disciple), 技能类型::技能, &SkillData::GetMyType) > 0;
  // The template is tested first because the damage type is read from it. Books that belong to one
  // certain disciple are left out altogether.
  return skill && (!choosy || skill->damageType == gift) && Books::ExclusiveOwner(book).empty() &&
         std::ranges::none_of(Books::HeldBy(disciple), same);
}

bool StoreHasBetter(const Disciple& disciple, int slot) {
  // This talent forbids a book in the active slot, so nothing in the store can be better.
  if (slot == Books::activeSlot && disciple->HasTalent(Books::noActiveBookTalent)) return false;
  const Books::Book held = Books::InSlot(disciple, slot).skillData;
  return std::ranges::any_of(SkillSystem::singleton()->Skills(), [&](const Books::Book& book) {
    // In the basic slot a book may be replaced just by one of the same skill type; an empty slot
    // takes any.
    if (slot == Books::basicSlot && held && book->GetMySkillType() != held->GetMySkillType()) return false;
    // Quality must be strictly higher: a held book of quality 3 is not exchanged for another of 3,
    // else the two could be swapped day after day.
    return book->GetMyType() == Books::KindOfSlot(slot) && Suits(*book, *disciple) &&
           (!held || book->GetQuality() > held->GetQuality());
  });
}

// A man and a woman who could have a child, and who pass the test.
std::optional<std::pair<Disciple, Disciple>> FindCouple(const std::vector<Disciple>& among, const auto& suits) {
  // The pair found first in the order of the list is taken, so the caller's order decides who is
  // preferred.
  const auto eligible = [](const Disciple& it) { return !it->IsSpecialHuman() && !it->HasTalent("不育不孕"); };
  for (const Disciple& groom : among)
    for (const Disciple& bride : among)
      if (groom->IsMan() && bride->IsWoman() && eligible(groom) && eligible(bride) && suits(groom, bride))
        return std::pair{groom, bride};
  return std::nullopt;
}

// Asks the wedding window's own lists, the one for its left side and the partners of this groom,
// so that the couple can also be picked there.
bool AreInLove(const Disciple& groom, const Disciple& bride) {
  return std::ranges::count(XiGeCanvas::CanAddLeftHuman(), groom) &&
         std::ranges::count(XiGeCanvas::PartnersOf(*groom), bride);
}

}  // namespace

// ---- disciples ------------------------------------------------------------------------------------------------------

bool Veteran::Pick(const Disciple& disciple) {
  auto* list = Shown<HumanChooseCanvas>();
  if (!list) return false;
  const auto& shown = list->characterDatas();
  // The place among the data serves as the place among the rows too; both must keep the same
  // order.
  const auto index = std::ranges::find(shown, disciple) - shown.begin();
  if (index == std::ssize(shown)) return Miss("a disciple in the list");
  // A function and not a value, because a row out of view may not exist until the list has been
  // scrolled there.
  const auto row = [&] { return list->RowAt(static_cast<int>(index)); };
  if (!row()) ScrollTo(list->object().allBelow<HumanChooseParentUnitUI>().at(static_cast<size_t>(index))->object());
  return WaitFor(row) && Press(row()->btn);
}

bool Veteran::Appoint(const Disciple& disciple) {
  auto* page = Pick(disciple) ? Shown<BodyDetailsCanvas>() : nullptr;
  return page && Press(page->chooseOkBtn);
}

// Starts from the bare map whatever was open before, so that errands can call it without tidying
// up. The tab's number becomes part of the call that is looked for.
bool Veteran::OpenPage(const Disciple& disciple, int tab) {
  GoHome();
  return Press("MainCanvas.弟子按钮OnClick") && Pick(disciple) && Shown<BodyDetailsCanvas>() &&
         Press(format("BodyDetailsCanvas.ShowOnClick({0})", tab));
}

bool Veteran::CouldFeed(const Stage& stage) {
  // At the top level with full experience more pills are of no use; just a breakthrough helps.
  if (stage.CurrentStageIsMaxLevelAndExpMax()) return false;
  const auto& [best, item] = PlayerItemData::stageItems().front();  // of weaker ones he would need a bagful
  // A rough measure for the realm: four times what its top level takes. If that level needs 1000
  // and a pill gives 300, then 4000 / 300 and one more make 14 pills. If he cannot afford those,
  // any pill in store will do.
  const double wholeRealm = 4.0 * stage.GetLevelMaxExp(stage.currentStageMaxLevel());
  return Affords({item->Name, toInt(wholeRealm / best->AddExp) + 1}) || HasPills();
}

bool Veteran::CouldBreakThrough(const Stage& stage) {
  // Looked at before the cost, so that nothing is asked for a step that the sect's level forbids.
  const bool allowed = static_cast<int>(stage.stageNum) < KingdomManager::singleton()->王国限制等级();
  return allowed && stage.CurrentStageIsMaxLevelAndExpMax() && Affords(Raising::BreakthroughCost(stage));
}

void Veteran::Raise() {
  for (const Disciple& disciple : Favourites()) {
    // A reference, so the tests in the loop below see what each tap has changed.
    const Stage& stage = disciple->stage;
    if (!(CouldFeed(stage) || CouldBreakThrough(stage)) || !OpenPage(disciple, static_cast<int>(ShowFlag::修行)))
      continue;
    // A step is one breakthrough or one feeding, so four of them can take him through two realms.
    // The first step with neither ends his turn.
    for (int steps = 0; steps < 4; ++steps)
      if (CouldBreakThrough(stage) && Did("breakthroughs", Press("StagePanel.AddStageNumOnClick")))
        Acknowledge();
      else if (!CouldFeed(stage) || !Press("StagePanel.AutoAddItemOnClick") || !Press("StagePanel.UseAllItemOnClick"))
        break;
  }
}

void Veteran::Awaken() {
  for (const Disciple& disciple : Favourites()) {
    // Remembered to tell success by the number of stars afterwards, since the press alone does not
    // prove it.
    const int stars = disciple->AwakeningLevel;
    if (stars >= CharacterData::MaxAwakeningLevel) continue;
    if (const auto [pill, count] = Raising::需要消耗的材料(*disciple); Held(pill) < count) continue;
    if (OpenPage(disciple, static_cast<int>(ShowFlag::属性)) && Press("BodyDetailsCanvas.OnAwakening"))
      Press("AwakenOnClick");
    Did("awakenings", disciple->AwakeningLevel > stars);
  }
}

void Veteran::Teach() {
  for (const Disciple& disciple : Favourites())
    for (int slot = Books::basicSlot; slot < 4; ++slot) {
      // Each of the three actions opens the slot again from the main map by itself, so one that
      // breaks off midway does not spoil the next.
      if (StoreHasBetter(disciple, slot) && OpenSlot(disciple, slot)) Did("books taught", TakeBook(disciple, slot));
      Did("books raised", RaiseBook(disciple, slot));
      Did("books enchanted", EnchantBook(disciple, slot));
    }
}

bool Veteran::OpenSlot(const Disciple& disciple, int slot) {
  if (!OpenPage(disciple, static_cast<int>(ShowFlag::功法))) return false;
  const auto& cell = BodyDetailsCanvas::singleton()->skillPanel->skillUnitBtn.at(static_cast<size_t>(slot));
  // The slots' buttons share one call, so the search is confined to the cell of this slot.
  return Press("SkillUnit.BtnOnClick", &cell->object());
}

// The first on the shelf that nobody reads is the best.
bool Veteran::TakeBook(const Disciple& disciple, int slot) {
  // A slot with a book opens that book's page, from where he asks for a change; an empty one is
  // expected to lead straight to the shelf.
  if (Books::InSlot(disciple, slot).skillData && !Press("SkillDetailCanvas.ChangeSkillBtnOnClick")) return false;
  auto* shelf = Shown<SkillChooseCanvas>();
  if (!shelf) return false;
  const auto isFree = [&](const Books::Place& book) {
    return !book.characterData && Suits(*book.skillData, *disciple);
  };
  // Ten pages at most, and fewer if the button for the next one fails. The first book that suits
  // ends the search, even if choosing it does not work.
  for (int pages = 0; pages < 10; ++pages) {
    for (auto* book : shelf->object().allBelow<SkillChooseCanvasSkillUnit>())
      if (isFree(book->skillDataWithBody))
        return Press("SkillChooseCanvasSkillUnit.OnClick", &book->object()) && Press(shelf->choosePanel->yesBtn);
    if (!Press("SkillChooseCanvas.NextPage")) break;
  }
  return false;
}

// A few levels at a time, so that all five get their share.
bool Veteran::RaiseBook(const Disciple& disciple, int slot) {
  const Books::Book book = Books::InSlot(disciple, slot).skillData;
  // Both helpers read the book without a test, so the check for an empty slot has to stay ahead of
  // them.
  const auto next = [&] { return Books::LevelCost(*book, book->upgrade + 1); };
  const auto mayRise = [&] { return book->upgrade < Books::MaxLevel() && next().CanPay() && Spares(next()); };
  if (!book || !mayRise() || !OpenSlot(disciple, slot) || !Shown<SkillDetailCanvas>()) return false;
  for (int levels = 0; levels < 3 && mayRise(); ++levels) {
    // Booked before the press, because the cost is worked out from the current level: a book at 4
    // pays for 5, but once raised it would show the price of 6.
    Spent(next());
    if (!Press("SkillDetailCanvas.UpgradeOnClick")) return false;
  }
  return true;
}

// Once a day, and only a book that he is likely to keep.
bool Veteran::EnchantBook(const Disciple& disciple, int slot) {
  const Books::Book book = Books::InSlot(disciple, slot).skillData;
  // Books below quality 2 are not worth it to him, and a full list of enchantments has no room for
  // another.
  if (!book || book->GetQuality() < 2 || std::ssize(book->enchantEffectList) >= SkillData::maxEnchatEffect)
    return false;
  const Cost cost = Books::EnchantCost(*book);
  if (!Spares(cost) || !OpenSlot(disciple, slot) || !Shown<SkillDetailCanvas>()) return false;
  Spent(cost);
  return Press("SkillDetailCanvas.SetShowType(2)") && Press("SkillDetailCanvas.AddEffectOnClick");
}

// The child comes by itself once the two have grown fond of each other again, as only his five do: by fights and the watch.
// With gifts one couple is spared both waits.
void Veteran::Matchmake() {
  if (!XiGe::singleton() || (wishes_.gifts && done_.contains("weddings"))) return;
  // With gifts any fitting pair of the unbound will do, as their affection is granted below.
  // Otherwise both must be favourites who already love each other.
  const auto couple =
      wishes_.gifts ? FindCouple(Unbound(), [](auto&, auto&) { return true; }) : FindCouple(Favourites(), AreInLove);
  if (!couple) return;
  const auto& [groom, bride] = *couple;
  const auto spareTheWait = [&] {
    if (wishes_.gifts)
      RelationSystem::singleton()->AddAffinity(groom->OnlyID, bride->OnlyID, RelationSystem::full, true);
  };
  // Must come before the wedding, which needs the affection; the second call follows a wedding
  // that succeeded, for the sake of the child.
  spareTheWait();
  if (Did("weddings", Marry(groom, bride))) spareTheWait();
}

bool Veteran::Marry(const Disciple& groom, const Disciple& bride) {
  // Choosing a partner leaves the wedding window for the picker, so each side waits for that
  // window to return before the other is pressed.
  const auto invite = [this](std::string_view side, const Disciple& disciple) {
    return Step(side) && Appoint(disciple) && Shown<XiGeCanvas>();
  };
  if (!Visit(*XiGe::singleton()) || !invite("LeftOnClick", groom) || !invite("RightOnClick", bride)) return false;
  album_.TakePage("两位");
  if (!Step("OpenReconfirmOnClick") || !Step("XiGeCanvas.Marriage")) return false;
  // Gives the ceremony time to appear before its picture is taken.
  Wait(4);
  album_.TakePage("婚礼");
  return true;
}

// ---- draws ----------------------------------------------------------------------------------------------------------

void Veteran::DrawWith(std::string_view token) {
  for (int draws = 0; draws < 3 && Held(token) > 0; ++draws) {
    const int before = Held(token);
    Wait(1);
    // Ten at once while there are enough tokens: 23 go as 10, 10 and 1, and then the limit of
    // three draws leaves 2.
    if (!Press(before >= 10 ? "Draw10OnClick" : "DrawOnClick")) return;
    // Ends with the first skip or confirmation that works; if ten seconds pass without one, he
    // still clears the popups.
    WaitFor([this] { return TapButton("JumpToEndOnClick") || Confirm(); }, 10);
    for (int i = 0; i < 4; ++i) Acknowledge();
    // Counts the tokens that are really gone, so a press that drew nothing adds nothing.
    done_["draws"] += before - Held(token);
  }
}

void Veteran::Draw() {
  if (IsAsked(ActionEnum::弟子招募)) Affords({"招募令", 1});
  // A full sect keeps him from recruiting, unless a mission asks for it.
  const bool recruits =
      Held("招募令") > 0 && (!BodyManagerES::singleton()->IsFullBodyCount() || IsAsked(ActionEnum::弟子招募));
  if (!recruits && Held("功法抽取券") == 0) return;
  if (!Press("MainCanvas.DrawHumanBtnOnClick") || !Shown<DrawHumanCanvas>()) return;
  if (recruits) DrawWith("招募令");
  // Counted again here, after the first draws, and the window for books is reached from the one
  // for disciples.
  if (Held("功法抽取券") > 0 && Press("抽技能OnClick") && Shown<DrawSkillCanvas>()) DrawWith("功法抽取券");
}
