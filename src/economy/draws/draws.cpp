/*
 * Carries out draws from roll to save. For disciples, Rolls decides kind and quality, AwardOf
 * turns that into a person or an item, and GetPlayerAwards hands it over before the next roll is
 * turned into an award. Skills and costumes come from Rolls already chosen and go straight to
 * their systems, which are saved once after the batch. Disciple and skill pools move their pity
 * counter on by the size of the batch; costume pools have none.
 */
#include "economy/draws/draws.h"

#include "battle/skill.h"
#include "buildings/halls/front_door.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/skill_system.h"
#include "economy/draws/rolls.h"
#include "economy/shops/dui_huan_system.h"
#include "notices/action_handler.h"
#include "notices/pass_tasks.h"

namespace {

// Pills used up in total to reach each awakening level, the level being the index: level 3 has
// taken 6. The last entry has to equal pillsForFullAwakening.
constexpr int pillsSpentAtLevel[CharacterData::MaxAwakeningLevel + 1]{0, 1, 3, 6, 10, 15};
constexpr int pillsForFullAwakening = 15;
constexpr const char* tutorialDrawn = "教程抽取功法";

抽卡奖励 ItemAward(std::string name, int quality) { return {抽卡奖励类型::道具, nullptr, std::move(name), quality}; }

抽卡奖励 DiscipleAward(const BodyManager::Record& record) {
  if (!record) return ItemAward("传奇通脉神丹", 4);  // a pool that names somebody unknown still gives
  return {抽卡奖励类型::角色, record, {}, static_cast<int>(record->角色的品质)};
}

BodyManager::Record MakeDisciple(const DiscipleRoll& roll, Random& random) {
  return BodyManager::CreateOfQuality(random, static_cast<角色品质>(roll.quality), roll.score);
}

std::string PickSpecialName(const UpPool& pool, bool isFirstPool, Random& random) {
  // The first pool, and a pool that lists nobody, choose among all special disciples.
  if (!isFirstPool && !pool.特殊角色UpPool.empty()) return OtherTool::RandomPick(pool.特殊角色UpPool, random);
  return PrefabManager::specialHumans.NameAt(random.next(0, PrefabManager::specialHumans.Count()));
}

// Who is here already comes as his pill, until there are enough of those to awaken him fully.
抽卡奖励 DrawSpecialHuman(const std::string& name) {
  for (const auto& owned : BodyManagerES::singleton()->AllCharacterData(true)) {
    if (!owned->IsSpecialHuman(name)) continue;
    const std::string pill = name + "通脉神丹";
    // Keeps the index inside pillsSpentAtLevel, whatever level the record holds.
    const int level = std::clamp(owned->AwakeningLevel, 0, CharacterData::MaxAwakeningLevel);
    // Pills in stock count like those already used. At level 2, with 3 used, 11 in stock make 14
    // and another one comes; 12 make 15, and the general pill comes instead.
    const bool needsMore = PlayerItemData::GetCount(pill) + pillsSpentAtLevel[level] < pillsForFullAwakening;
    return needsMore ? ItemAward(pill, 5) : ItemAward("传奇通脉神丹", 4);
  }
  return DiscipleAward(BodyManager::CreateSpecialHumanCharacterData(name, 0));
}

抽卡奖励 AwardOf(const DiscipleRoll& roll, const UpPool& pool, bool isFirstPool, Random& random) {
  if (roll.kind == DiscipleRoll::Kind::Item) return ItemAward(roll.item, roll.quality);
  if (roll.kind == DiscipleRoll::Kind::Special) return DrawSpecialHuman(PickSpecialName(pool, isFirstPool, random));
  return DiscipleAward(MakeDisciple(roll, random));
}

void GetPlayerAwards(const 抽卡奖励& award, DrawnDisciples& drawn) {
  drawn.awards.push_back(award);
  // An item ends here: only disciples bring exchange coins and have a body to place.
  if (award.type == 抽卡奖励类型::道具) return Rewards::Grant({award.itemName, 1});

  Rewards::Grant(Draws::ExchangePoints(抽取类型::招募, award.quality));
  FrontDoor::Await(BodyManager::GetPlayerHumanBody(award.characterData, false));
  // Gathered over the batch, so one disciple left outside is enough to set it.
  drawn.进入十方堂 |= BodyManagerES::singleton()->IsOutsideBody(award.characterData->OnlyID);
}

std::vector<const Skill*> RollAndCountSkills(const SkillUpPool& pool, int count, Random& random) {
  // Only a single draw uses up the tutorial. A player who starts with a batch still gets this
  // skill at his first single one, and the pity counter stays as it was.
  if (count == 1 && !PlayerData::GetPrefabsBool(tutorialDrawn)) {
    PlayerData::SavePrefabsBool(tutorialDrawn, true);
    return {PrefabManager::skills["毒击"]};
  }
  // Read before the counter moves on, since the roll numbers its draws from the old value: with 20
  // made, a batch of ten is 21 to 30, and 30 is stored.
  const int made = pool.DrawsMade();
  pool.Save(made + count);
  return Rolls::Skills(pool, made, count, random);
}

}  // namespace

DrawnDisciples Draws::DrawHuman(const UpPool& pool, bool isFirstPool, int count, Random& random) {
  DrawnDisciples drawn;
  const int made = pool.DrawsMade();
  // Each is granted before the next is made, so a special disciple finds himself owned the second time.
  for (const DiscipleRoll& roll : Rolls::Disciples(pool, made, count, random)) {
    drawn.great |= roll.great;
    GetPlayerAwards(AwardOf(roll, pool, isFirstPool, random), drawn);
  }
  pool.Save(made + count);
  BodyManagerES::singleton()->Save();
  PassTasks::InvokeTask(TXZTaskType::弟子招募, count);
  // Shuffled only now that everything is granted: until here the order matters, because each award
  // depends on what the earlier ones gave.
  drawn.awards = OtherTool::RandomSequence(std::move(drawn.awards), random);
  ActionHandler::TriggerAction(ActionEnum::弟子招募, {drawn.awards});
  return drawn;
}

DrawnSkills Draws::DrawSkills(const SkillUpPool& pool, int count, Random& random) {
  DrawnSkills drawn;
  for (const Skill* skill : RollAndCountSkills(pool, count, random)) {
    drawn.names.push_back(skill->SkillName());
    // Great from quality 3 upwards; one such skill marks the whole batch.
    drawn.great |= skill->quality > 2;
    SkillSystem::singleton()->AddSkillData(skill->SkillName(), 1, false);
  }
  SkillSystem::singleton()->Save();
  return drawn;
}

std::vector<DrawnSkin> Draws::DrawSkins(const SkinUpPool& pool, int count, Random& random) {
  const auto wardrobe = SkinSystem::singleton();
  std::vector<DrawnSkin> drawn;
  for (const SkinStruct* skin : Rolls::Skins(pool, count, random)) {
    const auto isSame = [skin](const auto& owned) { return owned->skinName == skin->skinName; };
    // Asked before AddSkin below, otherwise the costume would find itself in the wardrobe and not
    // count as new.
    drawn.push_back({skin->skinName, std::ranges::none_of(wardrobe->AllSkin(), isSame)});
    wardrobe->AddSkin(skin->skinName, false);
    Rewards::Grant(ExchangePoints(抽取类型::服装, static_cast<int>(skin->quality)));
  }
  wardrobe->Save();
  return drawn;
}

ItemWithCount Draws::ExchangePoints(抽取类型 kind, int quality) {
  // Every kind but costumes falls to 师门商店.
  const DuiHuanType shop = kind == 抽取类型::服装 ? DuiHuanType::服装兑换 : DuiHuanType::师门商店;
  const ItemAndType* row = DuiHuanSystem::singleton()->GetDuiHuanItemSo(shop, quality);
  return row ? row->itemWithCount : ItemWithCount{};
}
