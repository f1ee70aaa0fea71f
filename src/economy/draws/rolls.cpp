/*
 * Decides what a batch of draws gives, by fixed rates and by each draw's number in its pool.
 * Disciples go slot by slot through guarantees first and chance last, with one great result
 * affecting those after it. Skills and costumes are first sorted onto shelves by quality; then a
 * quality is rolled and one piece picked from its shelf. The pity counter comes in as drawsMade,
 * and storing the new value is left to the caller.
 */
#include "economy/draws/rolls.h"

#include "battle/skill.h"
#include "core/other_tool.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "world/units/body_animator.h"

namespace {

using Kind = DiscipleRoll::Kind;

// These three tables are read with one index and must keep the same length and order: index 3 is
// 优秀通脉神丹, with rate 0.1 and quality 1.
const std::vector<float> 抽卡抽到道具时概率分布{0.2f, 0.2f, 0.3f, 0.1f, 0.05f, 0.05f, 0.03f, 0.03f, 0.02f, 0.02f};
constexpr int 抽到道具的品质[]{2, 0, 0, 1, 2, 2, 3, 3, 4, 4};
constexpr const char* 抽卡抽到的道具[]{"根骨丹",       "普通孟婆汤", "普通通脉神丹", "优秀通脉神丹", "卓越孟婆汤",
                                       "卓越通脉神丹", "天骄孟婆汤", "天骄通脉神丹", "传奇孟婆汤",   "传奇通脉神丹"};
constexpr float discipleRate = 0.3f, favouredRate = 0.75f;

// From quality 1 upwards.
const std::vector<float> qualityRate{0.7f, 0.2f, 0.06f, 0.04f};
// Has a fifth rate, so only special pools roll quality 5. Its length also serves as the top
// quality when a guaranteed skill cannot be found.
const std::vector<float> TianDaoQualityRate{0.68f, 0.2f, 0.06f, 0.04f, 0.02f};
const std::vector<float> skinRates{0.6f, 0.3f, 0.08f, 0.02f};

DiscipleRoll RollItem(Random& random) {
  const int k = OtherTool::RandomSequence(抽卡抽到道具时概率分布, random);
  return {.kind = Kind::Item, .quality = 抽到道具的品质[k], .item = 抽卡抽到的道具[k]};
}

角色品质 RollQuality(Random& random) {
  const auto& rates = BodyManager::角色品质随机概率;
  // The index becomes the quality as it stands, so the rates must follow the order of 角色品质.
  return static_cast<角色品质>(OtherTool::RandomSequence(std::vector<float>(rates.begin(), rates.end()), random));
}

// Only the first great one of a batch keeps his quality. The others keep their traits, as far as chance can give them.
DiscipleRoll RollDisciple(角色品质 quality, bool hadGreat, Random& random) {
  // Score and great are taken from the quality as rolled, before the line below may change it. The
  // kind is taken afterwards, so a 天道 that follows a great one comes as an ordinary disciple of
  // 传奇.
  const int score = BodyManager::RandomScore(random, std::min(quality, 角色品质::传奇));
  const bool great = quality >= 角色品质::天骄;
  if (great && hadGreat) quality = 角色品质::传奇;
  return {.kind = quality == 角色品质::天道 ? Kind::Special : Kind::Disciple,
          .quality = static_cast<int>(quality),
          .score = score,
          .great = great};
}

// Pieces sorted by quality. A shelf comes into being with its first piece, so none is empty, and
// Pick relies on the map keeping them in ascending order.
template <class T>
class ByQuality {
 public:
  void Add(const T* one, int quality) { shelves_[quality].push_back(one); }
  const T* PickExactly(int quality, Random& random) const {
    const auto shelf = shelves_.find(quality);
    // Null tells the caller that this quality has nothing, where Pick would move to another shelf.
    return shelf == shelves_.end() ? nullptr : OtherTool::RandomPick(shelf->second, random);
  }
  // Of that quality, else the next lower one, else the lowest that there is.
  const T* Pick(int quality, Random& random) const {
    if (shelves_.empty()) throw std::runtime_error("池子是空的");
    // With shelves 1, 2 and 4, asking for 3 gives 2, asking for 5 gives 4, and asking for 0 gives
    // 1.
    auto shelf = shelves_.upper_bound(quality);
    if (shelf != shelves_.begin()) --shelf;
    return OtherTool::RandomPick(shelf->second, random);
  }

 private:
  std::map<int, std::vector<const T*>> shelves_;
};

bool IsDrawable(const SkinStruct& skin, const SkinUpPool& pool) {
  const auto barred = [&](const std::string& name) { return name == skin.skinName || name == skin.CNName(); };
  return (skin.部位 == HumanAnimatorEx::Clothes || skin.部位 == HumanAnimatorEx::Hair) &&
         std::ranges::none_of(pool.NoDrawSkinList, barred);
}

}  // namespace

std::vector<DiscipleRoll> Rolls::Disciples(const UpPool& pool, int drawsMade, int count, Random& random) {
  std::vector<DiscipleRoll> rolls;
  // One slot is chosen for the whole batch, so a single draw profits only if this comes out as 1.
  const int sureSlot = random.next(0, 9);  // 0: this batch has none
  bool hadGreat = false;
  for (int slot = 1; slot <= count; ++slot) {
    // The place in the pool's whole history, while slot is the place in this batch. With 75 made,
    // the fifth slot is draw 80.
    const int ordinal = drawsMade + slot;
    // The first rule that fits wins. If draw 80 is also the guaranteed one, it gives a special
    // disciple and not the 传奇; the sure slot is passed over when a rule above it takes the same
    // draw.
    if (pool.CheckIsBaoDi(ordinal))
      rolls.push_back({.kind = Kind::Special, .quality = static_cast<int>(角色品质::天道)});
    else if (ordinal == 10 || ordinal % 80 == 0)
      rolls.push_back(RollDisciple(角色品质::传奇, hadGreat, random));
    else if (slot == sureSlot)
      rolls.push_back(RollDisciple(角色品质::卓越, hadGreat, random));
    else if (OtherTool::RandomSuccess(discipleRate, random))
      rolls.push_back(RollDisciple(RollQuality(random), hadGreat, random));
    else
      rolls.push_back(RollItem(random));
    // Set after the roll, so it touches only the slots that follow.
    hadGreat |= rolls.back().great;
  }
  return rolls;
}

std::vector<const Skill*> Rolls::Skills(const SkillUpPool& pool, int drawsMade, int count, Random& random) {
  const bool favours = pool.功法概率提升 != SkillType::无类别功法;
  ByQuality<Skill> drawable, favoured;
  for (const Skill* skill : PrefabManager::skills) {
    // A skill without an icon is left out of both collections, even if it is marked as drawable.
    if (!skill->能否被抽取 || !skill->icon) continue;
    drawable.Add(skill, skill->quality);
    if (skill->skillType == pool.功法概率提升) favoured.Add(skill, skill->quality);
  }

  const auto roll = [&](int ordinal) -> const Skill* {
    if (pool.CheckIsBaoDi(ordinal)) {
      // If the pool's own list yields nothing, the error is logged and the best shelf up to
      // quality 5 gives instead.
      if (const Skill* promised = OtherTool::RandomPick(pool.addSkill, random)) return promised;
      logError("配置错误,{0}池子配置出错", pool.抽池名字);
      return drawable.Pick(std::ssize(TianDaoQualityRate), random);
    }
    // The quality is rolled before the favoured type is considered, so favouring shifts which type
    // comes, not how often a quality does.
    const int quality = 1 + OtherTool::RandomSequence(pool.isSpecial ? TianDaoQualityRate : qualityRate, random);
    if (favours && OtherTool::RandomSuccess(favouredRate, random)) {
      // Favoured skills must match the quality exactly; if there are none, the draw goes on among
      // all drawable skills. The quarter that is not favoured can still hit that type by chance.
      if (const Skill* skill = favoured.PickExactly(quality, random)) return skill;
      logWarning("没有抽到 {0} {1}", quality, pool.功法概率提升);
    }
    return drawable.Pick(quality, random);
  };
  std::vector<const Skill*> skills;
  for (int slot = 1; slot <= count; ++slot) skills.push_back(roll(drawsMade + slot));
  return skills;
}

std::vector<const SkinStruct*> Rolls::Skins(const SkinUpPool& pool, int count, Random& random) {
  ByQuality<SkinStruct> drawable;
  for (const SkinStruct* skin : BodyAnimator::skinStructCache())
    if (IsDrawable(*skin, pool)) drawable.Add(skin, static_cast<int>(skin->quality));

  // Each piece is rolled on its own, so a batch may hold the same costume twice. The index counts
  // from 0 and qualities from 1, hence the added 1.
  std::vector<const SkinStruct*> skins;
  while (count-- > 0) skins.push_back(drawable.Pick(1 + OtherTool::RandomSequence(skinRates, random), random));
  return skins;
}
