// With LOOK=folder in the environment this also leaves a row of pictures of each cast there; SKILLS="毒击 金剑"
// chooses some.
#include <cstdlib>
#include <cstring>
#include <set>

#include "core/other_tool.h"
#include "devtools/testing/shortcuts.h"
#include "range.h"

namespace {

struct Case {
  const char* skill;
  int hits;              // on a target at the skill's range
  float share = 1;       // of the amount, in each of them; 0: it varies
  float seconds = 2.4f;  // until all is over
  const char* caster = "manBody";
};

// Whatever strikes and is not listed here hits once, for its whole amount.
const Case special[] = {
    {"连珠箭", 4},
    {"白泽逐月", 6},
    {"流星箭雨", 5},
    {"万箭齐发", 5},
    {"极金剑气", 5},
    {"金剑", 4, 1, 4},
    {"火球术", 1, 1, 3},
    {"蓬莱丸", 1, 1, 3},
    {"陨石术", 1, 1, 4},
    {"狐火幽", 5, 1, 3},
    {"青莲剑歌", 8, 1, 4},
    {"天降剑气", 3, 1 / 3.f, 3.6f},
    {"仙人宝藏", 5, 0},
    {"焚炎大爆炸", 1, 0},
    {"黑洞引力", 18, 1 / 18.f, 7},
    {"基础治疗", 0},
    {"治愈术", 0},
    {"神光护体", 0},
    {"驱岩为甲", 0},
    {"原始之力", 0},
    {"琴瑟和鸣", 0, 1, 2.4f, "素女"},
    {"默认攻击", 1, 1, 1.2f, "野猪"},
    {"虎力大仙", 5, 0.2f, 2.4f, "虎力大仙"},
    {"年兽", 4, 1, 2.4f, "赤焰蛟"},
    {"熊抱", 1, 1, 2.4f, "黑熊王"},
    {"盘根", 1, 1, 2.4f, "万年树妖"},
    {"地动", 1, 1, 2.4f, "泰坦石像"},
    {"九尾狐火", 9, 1, 4, "九尾妖狐"},
    {"擂山鼓", 3, 1 / 3.f, 3.6f, "山魈王"},
    {"老火汤", 1, 1, 2.4f, "赤焰蛟"},
    {"长夜", 18, 1 / 18.f, 6.4f, "幽冥骨龙"},
    {"饕餮大嘴技能", 6, 1, 9, "饕餮"},
};

Case CaseOf(const Skill& skill) {
  for (const Case& known : special)
    if (skill.object().name == known.skill) return known;
  return {skill.object().name.c_str(), 1, 1, skill.技能类型 == 技能类型::攻击 ? 1.6f : 2.4f};
}

void Play(Range& range, const Case& cast, bool film) {
  constexpr int pictures = 12;
  for (int i = 0; i < pictures; ++i) {
    range.game.run(cast.seconds / pictures);
    if (film) Snapshot(range.game, format("{0}_{1:00}", cast.skill, i));
  }
}

}  // namespace

TEST(EverySkill, HitsAsOftenAndAsHardAsItShouldAndLetsItsCasterGo) {
  const bool film = Looking();
  const char* chosen = std::getenv("SKILLS");
  // "Main" has the shakes, but the first windows of a new game would cover the film.
  Range range({.scene = film ? "Training" : "Main", .screen = {540, 960}});
  const Vec3 middle = film ? Vec3{} : Camera::main()->object().position() + Vec3{-2, -2};
  if (film) {
    range.game.run(4);
    const auto lens = findInScene<VirtualCamera>();
    lens->follow = nullptr, lens->size = 5;
    lens->object().setPosition(middle);
    Camera::main()->object().setPosition(middle);
  }

  int cast = 0;
  for (const Skill* model : PrefabManager::skills) {
    if (model->技能类型 == 技能类型::被动) continue;
    const Case expected = CaseOf(*model);
    SCOPED_TRACE(expected.skill);
    const float reach = std::min(0.4f * static_cast<float>(model->aiArgs.attackDist + 1), 2.4f);
    const Vec3 half = Vec3{1, -0.5f}.normalized() * (reach / 2);
    const bool forFriends = model->aiArgs.targetType == 敌人检索::所有友方;
    const Ref<Body> caster = range.Unit(0, middle - half, expected.skill, expected.caster);
    const Ref<Body> target = forFriends ? range.Unit(0, middle + half) : range.Unit(1, middle + half, {}, "灰狼");
    target->character()->SetHealth(9000);
    const auto hits = range.Hits(target);
    const float amount = model->defaultValue * (model->灵根Type == 灵根Type::无 ? 1.2f : 1);

    caster->SkillHold(0, {target});
    EXPECT_EQ(caster->battle()->currentState(), HeroState::Special);
    Play(range, expected, film && (!chosen || std::strstr(chosen, expected.skill)));

    EXPECT_EQ(std::ssize(*hits), expected.hits);
    for (float damage : *hits)
      if (expected.share > 0) EXPECT_NEAR(damage, amount * expected.share, 0.01);
    EXPECT_EQ(caster->battle()->currentState(), HeroState::Idle);
    caster->DestroySelf(false), target->DestroySelf(false);
    range.game.run(1, 0.05);
    ++cast;
  }
  EXPECT_GT(cast, 60);
}

// An ultimate is cast from where the plain attacks of its weapon reach, or with the enemy at arm's length.
// Whoever is that near may stand on any side, though the caster faces one of four ways only.
TEST(EverySkill, ReachesWhomItsWeaponFights) {
  Range range;
  const auto strikes = [](const Skill& skill, 技能类型 kind) {
    return skill.能否被抽取 && skill.技能类型 == kind && CaseOf(skill).hits > 0;
  };
  int cast = 0;
  for (const Skill* ultimate : PrefabManager::skills) {
    if (!strikes(*ultimate, 技能类型::技能)) continue;
    std::set<float> distances{0.5f};
    for (const Skill* plain : PrefabManager::skills)
      if (strikes(*plain, 技能类型::攻击) && plain->skillType == ultimate->skillType)
        distances.insert(0.4f * static_cast<float>(plain->aiArgs.attackDist + 1));
    std::vector<Vec3> places{{0.8f, 0}, {0, 0.8f}, {-0.8f, 0}, {0, -0.8f}, {0.2f, 0.1f}};
    for (float away : distances) places.push_back(Vec3{1, -0.5f}.normalized() * away);
    for (Vec3 place : places) {
      SCOPED_TRACE(format("{0} at {1:0.0} {2:0.0}", ultimate->object().name, place.x, place.y));
      const auto caster = range.Unit(0, {}, ultimate->object().name);
      const auto target = range.Unit(1, place, {}, "灰狼");
      range.Cast(caster, {target});
      range.game.run(4, 0.02);
      EXPECT_GT(range.Lost(target), 0);
      caster->DestroySelf(false), target->DestroySelf(false);
      range.game.run(1, 0.05);
      ++cast;
    }
  }
  EXPECT_GT(cast, 40);
}

// The fault looked for is an error line: casters and targets die and vanish in the middle of everything.
TEST(EverySkill, SurvivesABrawlOfMortals) {
  Range range;
  std::vector<std::string> books;
  for (const Skill* model : PrefabManager::skills)
    if (model->能否被抽取) books.push_back(model->object().name);

  Bodies sides[2] = {Bodies(5), Bodies(5)};
  int born = 0;
  for (int round = 0; round < 1200; ++round) {
    for (int camp : {0, 1}) {
      for (Ref<Body>& fighter : sides[camp]) {
        if (!fighter) {
          // In strides: ten passive books in a row would never end it.
          fighter = range.Unit(camp, randomInDisc() * 2, books[static_cast<size_t>(born++ * 97) % books.size()]);
          fighter->character()->SetHealth(800);
        }
        if (!Stands(fighter) || fighter->battle()->currentState() != HeroState::Idle) continue;
        const bool forFriends = fighter->MainSkill()->aiArgs.targetType == 敌人检索::所有友方;
        range.Cast(fighter, OtherTool::RandomPick(sides[forFriends ? camp : 1 - camp], 5));
      }
    }
    range.game.run(0.1);
  }
  EXPECT_GT(born, std::ssize(books));
}
