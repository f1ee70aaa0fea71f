/*
 * Carries out the player's changes to a single disciple: awakening, new base values, another
 * trait, the next realm, a new fate, and pills for experience. The paid changes put their refusals
 * before the payment, so a refused request costs nothing, and then heal and save through the
 * shared helpers. PillTray keeps a provisional choice beside the real stock; its preview and its
 * final swallowing count the same held pills by the same formula, so that what is shown is what he
 * gets.
 */
#include "disciples/raising/raising.h"

#include "battle/character.h"
#include "buildings/halls/front_door.h"
#include "core/other_tool.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/raising/books.h"
#include "disciples/skill_system.h"
#include "disciples/traits.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "sect/sect_guardian_so.h"
#include "sect/tech_nodes.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

using enum 角色品质;

struct Pills {
  角色品质 grade;
  int count;
};
// By the disciple's quality, then by the level that he leaves.
constexpr Pills 通脉神丹消耗[][CharacterData::MaxAwakeningLevel] = {
    {{普通, 1}, {普通, 4}, {普通, 5}, {优秀, 2}, {优秀, 4}},  {{普通, 4}, {普通, 6}, {优秀, 2}, {优秀, 3}, {卓越, 2}},
    {{普通, 6}, {优秀, 5}, {卓越, 2}, {卓越, 3}, {天骄, 2}},  {{普通, 8}, {优秀, 6}, {卓越, 4}, {天骄, 2}, {传奇, 1}},
    {{普通, 10}, {优秀, 8}, {卓越, 6}, {天骄, 4}, {传奇, 2}},
};
constexpr const char* 孟婆汤消耗类型[] = {"普通孟婆汤", "卓越孟婆汤", "天骄孟婆汤", "传奇孟婆汤"};

bool Affordable(const Cost& cost) {
  const auto lacking = cost.Lacking();
  return !lacking || Refuse(*lacking + "不足");
}
// The refusal with the name of the missing item comes from Affordable; TryPay is reached only when
// nothing is lacking.
bool Pay(const Cost& cost) { return Affordable(cost) && cost.TryPay(); }

// Whoever grows is in full health, also at rest, where no unit sees to it.
void HealAndSave(CharacterData& disciple) {
  disciple.Health = disciple.MaxHealth();
  Raising::Save(disciple);
}

// His unit makes the instances of its traits anew.
void RebindAndSave(const Raising::Record& disciple) {
  // With a unit, the record is set on its character again; without one, the record refreshes its
  // own bonuses. Healing comes last because it fills him up to the maximum that results.
  if (Body* body = BodyManager::FindPlayerBody(disciple->OnlyID))
    body->character()->SetData(disciple);
  else
    disciple->RefreshBonuses();
  HealAndSave(*disciple);
}

// Traits he already has are left out, the one being replaced among them, so a reroll brings
// neither the same trait nor a duplicate.
template <class Trait>
std::vector<std::string> Candidates(const TemplateTable<Trait>& all, int quality, const std::vector<std::string>& own) {
  std::vector<std::string> names;
  for (const Trait* trait : all) {
    const std::string& name = trait->object().name;
    if (trait->data.能否被抽取 && trait->Quality() == quality && !std::ranges::count(own, name)) names.push_back(name);
  }
  return names;
}

int StoneLevelBeyond(int realm) {
  const auto& levels = KingdomManager::singleton()->宗门守护石单例数据->levelConfig;
  // The first stone level that lets disciples go beyond this realm, counted from 1. With limits 2,
  // 4, 6 and realm 4, the third entry is found and 3 is returned.
  const auto first = std::ranges::find_if(levels, [&](const SectLevel& level) { return level.humanMaxLevel > realm; });
  return first == levels.end() ? 1000 : static_cast<int>(first - levels.begin()) + 1;
}

// A default book that was raised or enchanted no longer counts, so ChangeFate returns it to the
// store with the learnt ones.
bool IsBornWith(const SkillData& book) {
  return book.upgrade == 1 && book.enchantEffectList.empty() &&
         std::ranges::count(BodyManager::defaultSkills, book.skillName);
}

}  // namespace

void Raising::Save(const CharacterData& disciple) {
  if (Body* body = BodyManager::FindPlayerBody(disciple.OnlyID)) body->Save();
  BodyManagerES::singleton()->Save();
}

void Raising::Rename(CharacterData& disciple, std::string name) {
  disciple.BodyName = std::move(name);
  Save(disciple);
}

void Raising::SetWorking(const Record& disciple, bool working) {
  if (working) {
    Player::singleton()->SetRelaxBodyToWorkActive(disciple);
    return;
  }
  Body* body = BodyManager::FindPlayerBody(disciple->OnlyID);
  if (!body) return logError("不存在这个角色");
  Player::singleton()->SetWorkActiveBodyToRelax(body);
}

bool Raising::Recruit(const Record& disciple) {
  if (!Player::singleton()) return Refuse("请先返回主场景");
  if (BodyManagerES::singleton()->IsFullBodyCount()) return Refuse("活动弟子人数已达上限");
  FrontDoor::Await(Player::singleton()->SetOutsideBodyToActiveBody(disciple));
  return true;
}

Raising::Record Raising::ChangeFate(const CharacterData& disciple) {
  Random& random = sharedRandom();
  int score = 0;
  const 角色品质 quality = BodyManager::RandomQuality(random, score);
  constexpr int bestScore = 24;  // of six traits; the lot may fall on 天道, whose score only templates reach
  const auto traits =
      BodyManager::RandomPersonalityAndTalent(random, std::min(score, bestScore), personalitySlots, talentSlots);
  const Record reborn =
      BodyManager::CreateBodyCharacterData(random, disciple.IsWoman() ? BodyType::Woman : BodyType::Man, {}, quality,
                                           traits.personalities, traits.talents, 0);

  // What the player has fed him, taught him, and dressed him in, stays in the sect.
  reborn->Init();
  reborn->stage = disciple.stage;
  reborn->stage.Calculation();
  // Skins and books are taken back while the old record still stands in the roster; the swap below
  // puts the new one in its place.
  SkinSystem::singleton()->TakeBackFrom(disciple.OnlyID);
  for (const Books::Book& book : Books::HeldBy(disciple))
    if (!IsBornWith(*book)) SkillSystem::singleton()->AddSkillData(book);
  BodyManagerES::singleton()->ChangeCharacterData(disciple.OnlyID, reborn, false);
  if (Body* body = BodyManager::FindPlayerBody(reborn->OnlyID)) body->SetData(reborn);
  HealAndSave(*reborn);
  return reborn;
}

ItemAmount Raising::需要消耗的材料(角色品质 quality, int fromLevel) {
  // Out of range input takes the nearest entry: a full disciple is shown the price of the last
  // level, and 天道 is priced as 传奇. A 传奇 disciple leaving level 2 pays six 卓越 pills.
  const int level = std::clamp(fromLevel, 0, CharacterData::MaxAwakeningLevel - 1);
  const Pills& pills = 通脉神丹消耗[static_cast<int>(std::clamp(quality, 普通, 传奇))][level];
  return {format("{0}通脉神丹", pills.grade), pills.count};
}

ItemAmount Raising::需要消耗的材料(const CharacterData& disciple) {
  const std::string own = disciple.BodyName + "通脉神丹";
  // A 天道 disciple with a pill of his own name pays one more at each level, three when leaving
  // level 2. If no such item exists, the table applies.
  if (disciple.角色的品质 == 天道 && PlayerItemData::HasItemSO(own)) return {own, disciple.AwakeningLevel + 1};
  return 需要消耗的材料(disciple.角色的品质, disciple.AwakeningLevel);
}

bool Raising::Awaken(CharacterData& disciple) {
  if (disciple.AwakeningLevel >= CharacterData::MaxAwakeningLevel) return Refuse("觉醒等级已满");
  if (!Pay({需要消耗的材料(disciple)})) return false;
  disciple.AwakeningUpgrade();
  HealAndSave(disciple);
  return true;
}

bool Raising::RerollBase(const Record& disciple) {
  const auto values = [&] { return Vec3{disciple->BaseAttack(), disciple->BaseDefense(), disciple->BaseSpirit()}; };
  const Vec3 old = values();
  // Only what does not come from the parents is dealt out again: values 5, 6 and 7 with a heredity
  // of 8 leave 10 points.
  const int points = toInt(old.x + old.y + old.z) - disciple->heredity.Sum();
  // Must stand before the payment and the loop. The loop ends only when a draw differs from the
  // old values, so a disciple whose values cannot change would never leave it.
  if (points <= 3) return Refuse("根骨全随了父母，洗练也不会变");
  if (!Pay({rerollCost})) return false;
  do BodyManager::ShareOut(points, *disciple, sharedRandom());
  while (values() == old);
  disciple->RefreshAwakening();
  RebindAndSave(disciple);
  return true;
}

const ICharacterEffect* Raising::FindTrait(TraitKind kind, std::string_view name) {
  if (kind == TraitKind::Talent) return PrefabManager::talents[name];
  return PrefabManager::personalities[name];
}

// Qualities count from 1 and the array from 0, so quality 3 takes 天骄孟婆汤. The clamp keeps the index
// within the four entries.
ItemAmount Raising::SoupFor(int quality) { return {孟婆汤消耗类型[std::clamp(quality, 1, maxRerolledQuality) - 1], 1}; }

bool Raising::RerollTrait(const Record& disciple, TraitKind kind, const std::string& name) {
  const bool talent = kind == TraitKind::Talent;
  std::vector<std::string>& own = talent ? disciple->talents : disciple->personalities;
  const auto place = std::ranges::find(own, name);
  const ICharacterEffect* old = FindTrait(kind, name);
  if (place == own.end() || !old || old->Quality() > maxRerolledQuality) return false;

  // Drawn up before the payment, so that no soup is spent when there is nothing to change to.
  const auto candidates = talent ? Candidates(PrefabManager::talents, old->Quality(), own)
                                 : Candidates(PrefabManager::personalities, old->Quality(), own);
  if (candidates.empty()) return Refuse(talent ? "没有可以更换的资质" : "没有可以更换的性格");
  if (!Pay({SoupFor(old->Quality())})) return false;

  // The offsets are cleared while the old name is still in the list and loaded again once the new
  // one stands there. Keep the two calls on either side of the swap.
  disciple->ClearTalentAndPersonalityOffset();
  *place = OtherTool::RandomPick(candidates);
  // This talent goes with an empty active slot, so the book there is unloaded before the figures
  // are calculated.
  if (talent && *place == Books::noActiveBookTalent) Books::Unload(Books::InSlot(disciple, Books::activeSlot));
  disciple->Calculation();
  disciple->ReloadTalentAndPersonalityOffset();
  disciple->Calculation();
  RebindAndSave(disciple);
  return true;
}

Cost Raising::BreakthroughCost(const Stage& stage) {
  if (stage.stageNum >= 境界::大罗金仙) return {};  // or he would gather the dear pills of a realm that does not exist
  const StageConfig& row = DataManager::StageConfigData[stage.StageStr()];
  return {row.ItemNeed, row.ItemNeedCount};
}

// Works on a deep copy, so the disciple himself is untouched. In the last realm the copy keeps its
// stage.
Raising::Record Raising::AfterBreakthrough(const CharacterData& disciple) {
  const Record copy = disciple.DeepClone();
  copy->Init();
  if (copy->stage.stageNum < 境界::大罗金仙) copy->stage.AddStageNum(false);
  copy->Calculation();
  return copy;
}

bool Raising::BreakThrough(CharacterData& disciple) {
  if (!disciple.stage.CurrentStageIsMaxLevelAndExpMax()) return false;
  const Cost cost = BreakthroughCost(disciple.stage);
  const int realm = static_cast<int>(disciple.stage.stageNum);
  if (!Affordable(cost)) return false;
  if (disciple.stage.stageNum >= 境界::大罗金仙) return Refuse("已最大等级");
  if (realm >= KingdomManager::singleton()->王国限制等级())
    return Refuse(format("无法突破：请升级宗门守护石至{0}级", StoneLevelBeyond(realm)));

  // Affordable was asked above and nothing has been spent since, so the result is not looked at.
  cost.TryPay();
  disciple.stage.AddStageNum(true);
  PassTasks::InvokeTask(TXZTaskType::弟子突破);
  HealAndSave(disciple);
  return true;
}

// ---- pills ----------------------------------------------------------------------------------------------------------

int PillTray::Chosen(std::string_view pill) const {
  const auto found = std::ranges::find(chosen_, pill, &ItemAmount::name);
  return found == chosen_.end() ? 0 : found->count;
}

// With 10 in the store and 4 laid out, 6 are left. If the store has since fallen to 3, this is -1
// and Add refuses.
int PillTray::Left(std::string_view pill) const { return PlayerItemData::GetCount(pill) - Chosen(pill); }

bool PillTray::Add(const std::string& pill, int count) {
  if (Left(pill) < count) return false;
  // Asked before the new pills are counted, so the last ones added may overshoot the end of the
  // realm.
  if (IsEnough()) return Refuse("已经达到当前修为满阶");
  const auto found = std::ranges::find(chosen_, pill, &ItemAmount::name);
  if (found == chosen_.end())
    chosen_.push_back({pill, count});
  else
    found->count += count;
  return true;
}

bool PillTray::Remove(const std::string& pill, int count) {
  const auto found = std::ranges::find(chosen_, pill, &ItemAmount::name);
  if (found == chosen_.end() || found->count < count) return false;
  // A line that falls to 0 is erased, so Chosen finds nothing there.
  if ((found->count -= count) == 0) chosen_.erase(found);
  return true;
}

bool PillTray::IsEnough() const { return Preview().CurrentStageIsMaxLevelAndExpMax(); }

// What goes beyond the end of the realm is lost: smaller ones take the place of the last, if there are enough.
void PillTray::FillUp() {
  // The copy tries things out while this tray keeps the best choice so far. Say 100 is missing and
  // pills give 60 or 25. Two of 60 make 120 and are kept; the copy gives one back and goes on with
  // 25s. With two of them it reaches 110, which replaces the 120. With a single one it stops at
  // 85, and the 120 stays.
  PillTray next = *this;
  for (const StageItemConfig& pill : DataManager::StageItemConfigData) {
    while (!next.IsEnough() && next.Add(pill.ID, 1)) continue;
    if (next.IsEnough() || !IsEnough()) *this = next;
    if (const Stage end = next.Preview(); end.exp > end.maxExp()) next.Remove(pill.ID, 1);
  }
}

void PillTray::TakeBackSpare() {
  // Each removal is tried on a copy, which is kept only while it still reaches the end. With 40
  // missing and six pills of 10, two go back.
  for (const StageItemConfig& pill : DataManager::StageItemConfigData)
    for (PillTray next = *this; next.Remove(pill.ID, 1) && next.IsEnough();) *this = next;
}

// A line counts whole or not at all: 5 laid out with 3 in the store add nothing, rather than 3.
ItemList PillTray::Held() const {
  ItemList held;
  for (const auto& [name, count] : chosen_)
    if (PlayerItemData::GetCount(name) >= count) held.Add(name, count);
  return held;
}

float PillTray::ItemExpAddRatio() {
  constexpr std::string_view research = "修为丹药提升效率提升";
  const auto hall = SectBasilicaSystem::singleton();
  const int level = hall->esData().GetTechNodeLevel(research);
  return level > 0 ? 1 + hall->GetBaseTechNode(research)->等级变化带来数值提升 * static_cast<float>(level) : 1;
}

int64_t PillTray::ExpOf(const ItemAmount& pills) {
  const auto each = static_cast<float>(DataManager::StageItemConfigData[pills.name].AddExp);
  // Rounded down once for the whole line, not for each pill: three pills of 5 at a ratio of 1.1
  // give 16, not 15.
  return static_cast<int64_t>(std::floor(ItemExpAddRatio() * each * static_cast<float>(pills.count)));
}

Stage PillTray::Preview() const {
  Stage preview = disciple_->stage;
  for (const ItemAmount& pills : Held()) preview.AddExp(ExpOf(pills), false);
  return preview;
}

bool PillTray::Swallow() {
  if (!disciple_->CanCultivate()) return Refuse("资质【灵力丧失】导致该弟子无法提升修为");
  // Taken once, before the payment, because Held compares with the stock. Asked again afterwards,
  // it could leave out pills that were just paid for.
  const ItemList held = Held();
  int64_t total = 0;
  for (const ItemAmount& pills : held) total += ExpOf(pills);
  Cost(held).TryPay();
  chosen_.clear();
  disciple_->stage.AddExp(total, true, disciple_.get());
  Raising::Save(*disciple_);
  return true;
}
