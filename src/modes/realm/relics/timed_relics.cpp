// Relics that act by themselves during a battle: again and again, or once in a room.
#include <cfloat>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/effects/graphic_effect.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/enemy_manager.h"
#include "core/time/update_ex.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/tween/tween.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "world/units/body_animator.h"
#include "world/units/body_kinds.h"

using namespace Realm;

namespace {

// From when on a relic acts: as the team walks in, or once all enemies are there.
using Phase = bool (MiJinGameProcess::*)() const;
// Pointers to methods, so that a relic asks the process anew in each frame instead of keeping an
// answer.
constexpr Phase inBattle = &MiJinGameProcess::IsInBattle, started = &MiJinGameProcess::IsStartBattle;

constexpr auto& allFour = CharacterData::growing;
// Arrays even for one attribute, because Multiply and Restore take spans.
constexpr PropertyType defence[] = {PropertyType::防御}, maxHealth[] = {PropertyType::最大生命};

// The first of those with the most; none of nobody.
template <class Measure>
Ref<Body> WithMost(const Bodies& bodies, Measure measure) {
  // With nobody in the list this gives null, which Fighting refuses. For the least of something,
  // callers negate the measure: of 300 and 500 health, -300 is the greater.
  const auto found = std::ranges::max_element(bodies, {}, [&](const Ref<Body>& body) { return measure(*body); });
  return found == bodies.end() ? nullptr : *found;
}

template <class Measure>
float SumOf(const Bodies& bodies, Measure measure) {
  float sum = 0;
  // std::invoke takes lambdas as well as members such as &Body::CurrentHealth.
  for (const Ref<Body>& body : bodies) sum += std::invoke(measure, *body);
  return sum;
}

}  // namespace

// ---- periodic -----------------------------------------------------------------------------------------------------

class PeriodicRelic : public MiJinEffect {
  CLASS(PeriodicRelic, MiJinEffect)
  PeriodicRelic(float interval, Phase phase) : cd(interval), phase_(phase) {}

  // The phase is asked first, so outside it the countdown is neither asked nor flushed. A derived
  // class with its own onFrame must call this one, or its ticks stop.
  void onFrame() override {
    if ((*process.*phase_)() && cd.IfCountdownOverThenFlush()) Tick();
  }

 private:
  virtual void Tick() = 0;

  Countdown cd;
  Phase phase_;
};
REFLECT(PeriodicRelic) {}

// The block after it is one tick.
#define PERIODIC_RELIC(Name, interval, phase)  \
  class Name : public PeriodicRelic {          \
    CLASS(Name, PeriodicRelic)                 \
    Name() : PeriodicRelic(interval, phase) {} \
    void Tick() override;                      \
  };                                           \
  REFLECT(Name) {}                             \
  void Name::Tick()

// One second of rooting in each five. Enemies still resting are passed over and have to wait for a
// later tick.
PERIODIC_RELIC(伏羲琴MijinEffect, 5, inBattle) {
  for (const Ref<Body>& enemy : Enemies()) {
    if (!Fighting(enemy)) continue;
    Root(*enemy, nullptr, 1);
    Murmur("伏羲琴!", {0.0822f, 0.4362f, 0.8302f, 1}).Over(enemy.get());
  }
}
PERIODIC_RELIC(女娲石MijinEffect, 3, started) {
  for (const Ref<Body>& ally : Allies())
    if (Hurt(ally)) Heal(*ally, 0.1f * ally->MaxHealth());
}
// A fixed 100 points, whatever the maximum. Allies who still rest get nothing.
PERIODIC_RELIC(润泽符MiJinEffect, 1, inBattle) {
  for (const Ref<Body>& ally : Allies())
    if (Fighting(ally) && Hurt(ally)) Heal(*ally, 100);
}
// A tick goes through the whole team, so the root is tested here. It is plain equality, unlike in
// Suits: 无 would not mean everybody.
PERIODIC_RELIC(翠竹衣MijinEffect, 1, started) {
  for (const Ref<Body>& ally : Allies())
    if (Hurt(ally) && ally->characterData()->灵根 == type) Heal(*ally, 0.02f * ally->MaxHealth());
}

class 夸父之铠MijinEffect : public PeriodicRelic {
  CLASS(夸父之铠MijinEffect, PeriodicRelic)
  夸父之铠MijinEffect() : PeriodicRelic(2, inBattle) {}
  float count = 0;  // ticks in this room

  static void Parch(Body& body) {
    Murmur("夸父之铠!", flame).Over(&body);
    Wound(body, nullptr, 0.02f * body.MaxHealth());
  }
  void Tick() override {
    // Raised before use, so the first tick already gives 1.02 and the fifth 1.1.
    ++count;
    // Parch may fell a unit and so change the team's list; Allies gives a copy to walk through.
    for (const Ref<Body>& ally : Allies()) {
      if (!Fighting(ally)) continue;
      // The factor follows the ticks of the room, not those of the unit: an ally who rested
      // through four of them gets 1.1 at the fifth.
      Multiply(*ally, "夸父之铠", 1 + 0.02f * count, defence);
      Parch(*ally);
    }
    // Enemies suffer the same loss but gain no defence for it.
    for (const Ref<Body>& enemy : Enemies())
      if (Fighting(enemy)) Parch(*enemy);
  }
  void OnLeaveRoom(MiJinRoom*) override {
    count = 0;
    for (const Ref<Body>& ally : Allies()) Restore(*ally, "夸父之铠", defence);
  }
};
REFLECT(夸父之铠MijinEffect) {}

// Changes the cooldowns of everybody who begins to fight.
class 永恒冰晶MijinEffect : public PeriodicRelic {
  CLASS(永恒冰晶MijinEffect, PeriodicRelic)
  永恒冰晶MijinEffect() : PeriodicRelic(0.5f, inBattle) {}
  // Keeps a unit from being changed and called out again at each tick.
  Bodies effected;  // in this room

  // True just the first time a fighting unit is met in a room. One that still rests is not noted
  // down, so a later tick can take it.
  bool Touch(const Ref<Body>& body, Color color) {
    if (!Fighting(body) || std::ranges::count(effected, body)) return false;
    effected.push_back(body);
    Murmur("永恒冰晶!", color).Over(body.get());
    return true;
  }
  // Each attribute has a name of its own. OnLeaveRoom must use the same two, so it goes through
  // here as well, with a ratio of 0.
  static void Quicken(Character& ally, float ratio) {
    ally.UpdatePropertyTempPrepOffset(PropertyType::终极功法冷却, "永恒冰晶", {.y = ratio});
    ally.UpdatePropertyTempPrepOffset(PropertyType::基础功法冷却, "永恒冰晶基础", {.y = ratio});
  }
  // Looks again each half second, which catches units that join late or rest longer than others.
  void Tick() override {
    for (const Ref<Body>& ally : process->map->playerBody)
      if (Touch(ally, ice)) Quicken(*ally->character(), -0.3f);
    for (const Ref<Body>& enemy : process->map->enemyBody)
      if (Touch(enemy, flame))
        enemy->character()->UpdatePropertyTempPrepOffset(PropertyType::终极功法冷却, "永恒冰晶", {.y = 1});
  }
  void OnLeaveRoom(MiJinRoom*) override {
    for (const Ref<Body>& ally : Allies()) Quicken(*ally->character(), 0);
    effected.clear();
  }
};
REFLECT(永恒冰晶MijinEffect) {}

// Orbs come by chance and circle over the room. Doubles shatter; all five elements close in and end every enemy.
class 毁灭手套MijinEffect : public PeriodicRelic {
  CLASS(毁灭手套MijinEffect, PeriodicRelic)
  毁灭手套MijinEffect() : PeriodicRelic(2.3f, started) {}

  // The order must match that of `looks`, since the value serves as index there.
  enum class 属性球 { 金, 木, 水, 火, 土 };
  static constexpr std::array looks{GraphicEffectName::金球Effect, GraphicEffectName::木球Effect,
                                    GraphicEffectName::水球Effect, GraphicEffectName::火球Effect,
                                    GraphicEffectName::土球Effect};
  static constexpr Vec3 centre{0, 3};

  // Holds a double too until it shatters, while qs has each element once. The index in here
  // decides the place on the ring.
  std::vector<Ref<GraphicEffect>> balls;
  std::vector<属性球> qs;
  Ref<GraphicEffect> needCheck;  // the double
  float timer = 0;               // how far the ring has turned, in degrees
  float checkTimer = 0;          // the age of the double
  float dis = 3;                 // the radius
  // The first stops new orbs once five elements are there, the second keeps the ring from going
  // off twice. Both hold until the next room is entered.
  bool 完成 = false, 爆炸 = false;

  void OnEnterRoom(MiJinRoom*) override {
    完成 = 爆炸 = false;
    timer = checkTimer = 0;
    dis = 3;
  }
  void OnLeaveRoom(MiJinRoom*) override { DropRing(); }

  void Tick() override {
    if (完成) return;
    const auto element = static_cast<属性球>(randomInt(0, looks.size()));
    // With this lifetime an orb stays until Down is called on it, by Shatter or DropRing.
    GraphicEffect* ball = GraphicEffectManager::singleton()->Leap({.name = looks[static_cast<size_t>(element)],
                                                                   .position = PlaceOf(balls.size()),
                                                                   .lifeTime = FLT_MAX,
                                                                   .parent = &object()});
    ball->SetLayer(SortingLayer::Fly);
    balls.push_back(ball);
    // Asked before the element is added, or each orb would be its own double. One pointer is
    // enough for doubles: they last about a second, and the next orb comes after 2.3.
    if (std::ranges::count(qs, element)) {
      needCheck = ball;
      checkTimer = 0;
      return;
    }
    qs.push_back(element);
    完成 = qs.size() == looks.size();
  }

  // The tests are ordered for their side effects: checkTimer runs just while there is a double,
  // and dis shrinks just while a full ring closes. From 3, at 1 a second, that takes three
  // seconds.
  void onFrame() override {
    PeriodicRelic::onFrame();
    Turn();
    if (needCheck && (checkTimer += Time::delta()) > 1) Shatter();
    // A ring that was dropped with its room closes no more.
    if (完成 && !爆炸 && !balls.empty() && (dis -= Time::delta()) <= 0) Snap();
  }

  // Five places 72 degrees apart, on an ellipse half as high as it is wide. With timer 0 and dis
  // 3, index 1 lies at about (0.93, 1.57). At dis 0 the places all fall on the centre.
  Vec3 PlaceOf(size_t index) const {
    const float angle = radians(static_cast<float>(index) * 72 + timer);
    return centre + Vec3(dis * std::cos(angle), -dis / 2 * std::sin(angle));
  }
  void Turn() {
    // A quarter turn a second, so four seconds for a full round.
    timer += Time::delta() * 90;
    for (size_t i = 0; i < balls.size(); ++i) {
      Object& ball = balls[i]->object();
      // Goes a part of the remaining way, which is a quarter in a frame of 1/60 second. The cap at
      // 1 keeps a long frame from overshooting.
      ball.setPosition(ball.position() + (PlaceOf(i) - ball.position()) * std::min(Time::delta() * 15, 1.0f));
    }
  }
  void Shatter() {
    // Emptied at once, or the next frame would shatter the same orb again.
    const Ref<GraphicEffect> ball = std::exchange(needCheck, nullptr);
    // Out of the list, Turn no longer pulls at the orb while it shakes, and DropRing does not take
    // it down a second time. As the last one added, it leaves the other indices as they were.
    std::erase(balls, ball);
    tween(ball).shake(1, 0.2f).onComplete({ball, [ball] { ball->Down(); }});
    Shout{"破", doom, 1, 1.3f}.At(ball->object().position());
  }
  void Snap() {
    爆炸 = true;
    // Leaves 完成 set, so no new orbs come in this room.
    DropRing();
    Shout{"毁灭手套!", doom, 1, 3, MsgAnimType::Bigger}.At(centre);
    // A copy, because those who fall here may drop out of the map's list.
    for (const Ref<Body>& enemy : Enemies()) {
      if (!enemy) continue;
      Shout{"灭!", doom, 1.5f, 1.5f, MsgAnimType::Bigger}.Over(enemy.get());
      Execute(*enemy, nullptr);
    }
  }
  void DropRing() {
    // The list is emptied before the first Down, so nothing called from there meets a half-cleared
    // ring.
    for (const Ref<GraphicEffect>& ball : std::exchange(balls, {})) ball->Down();
    qs.clear();
    needCheck = nullptr;
  }
};
REFLECT(毁灭手套MijinEffect) {}

// ---- once in a room -----------------------------------------------------------------------------------------------

class OnceRelic : public MiJinEffect {
  CLASS(OnceRelic, MiJinEffect)
  explicit OnceRelic(Phase phase) : phase_(phase) {}

  void OnEnterRoom(MiJinRoom*) override { canUse = true; }
  void onFrame() override {
    // A refusal keeps canUse, so TryUse runs in each frame until it succeeds. Success disarms the
    // relic until the next room.
    if (canUse && (*process.*phase_)()) canUse = !TryUse();
  }

 protected:
  virtual bool TryUse() = 0;  // false: again in the next frame

  // 昆仑镜 and 昊天塔 set it in their constructors and so need no OnEnterRoom for their first use.
  bool canUse = false;  // relics are taken between rooms

 private:
  Phase phase_;
};
REFLECT(OnceRelic) {}

// The block after it answers whether the relic has acted.
#define ONCE_RELIC(Name, phase)   \
  class Name : public OnceRelic { \
    CLASS(Name, OnceRelic)        \
    Name() : OnceRelic(phase) {}  \
    bool TryUse() override;       \
  };                              \
  REFLECT(Name) {}                \
  bool Name::TryUse()

ONCE_RELIC(夺机之刃MijinEffect, inBattle) {
  const auto strongest = WithMost(process->playerBodies, [](Body& body) { return body.characterData()->Attack(); });
  // If the strongest still rests, the relic waits for him and does not turn to the second.
  if (!Fighting(strongest)) return false;
  // The relic counts as used from now on, though the blow comes two seconds later. Attack and
  // place are read at that time: an attack of 200 then strikes for 600.
  UpdateEx::DelayRun(strongest, 2, [strongest] {
    Shout{"夺机之刃!", blood}.Over(strongest.get());
    AreaStrike(strongest, strongest->Camp(), strongest->characterData()->Attack() * 3, DamageType::物理,
               strongest->footPosition(), {"刃!", blood, 1, 1, MsgAnimType::Bigger});
  });
  return true;
}

ONCE_RELIC(救治神符MijinEffect, inBattle) {
  // Least health in points, not in share: 300 of 300 comes before 400 of 2000. If he is not hurt,
  // nobody else is tried in this frame.
  const auto weakest = WithMost(process->playerBodies, [](Body& body) { return -body.CurrentHealth(); });
  if (!Fighting(weakest) || !Hurt(weakest)) return false;
  // Half of the whole team's spirit: 100, 60 and 40 heal 100.
  Heal(*weakest, 0.5f * SumOf(process->playerBodies, [](Body& body) { return body.characterData()->Spirit(); }));
  Shout{"救治神符!", jade}.Over(weakest.get());
  return true;
}

class 小泰坦心MijinEffect : public OnceRelic {
  CLASS(小泰坦心MijinEffect, OnceRelic)
  小泰坦心MijinEffect() : OnceRelic(inBattle) {}
  Ref<Body> theBody;

  bool TryUse() override {
    const auto stoutest = WithMost(process->playerBodies, [](Body& body) { return body.MaxHealth(); });
    if (!Fighting(stoutest) || !Hurt(stoutest)) return false;
    theBody = stoutest;
    // Where this lifts the maximum from 1000 to 1500, HealGain also recovers 500.
    Multiply(*theBody, "小泰坦心", 1.5f, maxHealth);
    Shout{"小泰坦心!", jade}.Over(theBody.get());
    theBody->uOnDeath.add(this, &Self::Shrink);
    return true;
  }
  // Serves both ends of the boost, his death and the end of the room. The listener goes with the
  // offset, so it does not pile up over the rooms.
  void Shrink(Body* body) {
    Restore(*body, "小泰坦心", maxHealth);
    body->uOnDeath.remove(this, &Self::Shrink);
  }
  void OnLeaveRoom(MiJinRoom*) override {
    if (const Ref<Body> body = std::exchange(theBody, nullptr)) Shrink(body);
  }
};
REFLECT(小泰坦心MijinEffect) {}

// Halves one enemy or blesses one of ours.
class 昆仑镜MijinEffect : public OnceRelic {
  CLASS(昆仑镜MijinEffect, OnceRelic)
  昆仑镜MijinEffect() : OnceRelic(started) { canUse = true; }
  Ref<Body> _body;

  bool TryUse() override {
    // In a boss room the test stops before the draw, so there the mirror can but bless. Elsewhere
    // the chances are even.
    const bool curses = !process->IsBossBattleRoom() && OtherTool::RandomSuccess(0.5f);
    const Ref<Body> seen = OtherTool::RandomPick(curses ? Enemies() : Allies());
    // With nobody to pick, the use is spent all the same.
    if (!seen) return true;
    Shout{"昆仑镜!", {0.4756f, 0.1101f, 0.934f, 1}}.Over(seen.get());
    Multiply(*seen, "昆仑镜", curses ? 0.5f : 1.5f, allFour);
    // A curse is not remembered, so Unbless leaves it alone.
    if (curses) return true;
    _body = seen;
    _body->OnDestroySelf.add(this, &Self::Unbless);
    return true;
  }
  // Also when he falls: the blessing lies on the record, which he takes into his next unit.
  void Unbless() {
    // Taken out first: whichever comes second, the end of the unit or that of the room, finds null
    // and does nothing.
    const Ref<Body> blessed = std::exchange(_body, nullptr);
    if (!blessed) return;
    Restore(*blessed, "昆仑镜", allFour);
    blessed->OnDestroySelf.remove(this, &Self::Unbless);
  }
  void OnLeaveRoom(MiJinRoom*) override { Unbless(); }
};
REFLECT(昆仑镜MijinEffect) {}

// Weighs on all enemies for the first twenty seconds.
class 昊天塔MijinEffect : public OnceRelic {
  CLASS(昊天塔MijinEffect, OnceRelic)
  昊天塔MijinEffect() : OnceRelic(started) { canUse = true; }
  float timer = 0;
  bool down = false;  // it has been lifted

  bool TryUse() override {
    timer = 0;
    down = false;
    for (const Ref<Body>& enemy : Enemies()) {
      // A lower maximum is no gain, so nobody is healed by this.
      Multiply(*enemy, "昊天塔", 0.8f, allFour);
      Shout{"昊天塔!", {0.8396f, 0.5095f, 0.0911f, 1}}.Over(enemy.get());
    }
    return true;
  }
  void onFrame() override {
    // Comes first, so that TryUse has set timer and down back before they are read below in the
    // same frame.
    OnceRelic::onFrame();
    // The time is added last in the chain, so it runs just while the battle is on and the weight
    // still lies.
    if (down || !process->IsStartBattle() || (timer += Time::delta()) <= 20) return;
    down = true;
    for (const Ref<Body>& enemy : Enemies()) {
      Restore(*enemy, "昊天塔", allFour);
      Murmur("昊天塔消散", {0.9057f, 0.7811f, 0.5425f, 1}).Over(enemy.get());
    }
  }
};
REFLECT(昊天塔MijinEffect) {}

// When the team is in trouble, a puppet twice as strong as its average member joins it.
class 远古巨偶MijinEffect : public OnceRelic {
  CLASS(远古巨偶MijinEffect, OnceRelic)
  远古巨偶MijinEffect() : OnceRelic(started) {}
  // Spares the sums over the team in most frames: they are made once a second.
  Countdown cd{1};
  Ref<Body> body;

  bool TryUse() override {
    if (!cd.IfCountdownOverThenFlush()) return false;
    const Bodies& team = process->playerBodies;
    // Compares the team as a whole: with maxima of 3000 together, the puppet comes below 2100, so
    // one badly hurt member may not be enough. An empty team gives 0 >= 0 and calls nobody.
    if (SumOf(team, &Body::CurrentHealth) >= 0.7f * SumOf(team, &Body::MaxHealth)) return false;
    body = process->CreateOtherPlayerBody(Puppet());
    Appear();
    return true;
  }
  std::shared_ptr<CharacterData> Puppet() const {
    const Ref<Animal> kind = PrefabManager::enemies["远古巨偶"];
    const auto puppet = EnemyManager::CreateRandomCharacterData(*kind, 境界::炼气期, 1, 灵根Type::土);
    const CharacterRecords& disciples = process->playerCharacterDatas;
    for (PropertyType type : allFour) {
      float sum = 0;
      for (const auto& disciple : disciples) sum += disciple->GetPropertyValue(type);
      // Twice the average: 100, 200 and 300 give 2 * 600 / 3 = 400. This replaces the base value
      // the random record came with.
      puppet->SetPropertyBaseValue(type, 2 * sum / static_cast<float>(disciples.size()));
    }
    return puppet;
  }
  void Appear() {
    const Ref<BodyAnimator> animator = body->animator();
    const auto events = std::make_shared<AnimEventData>();
    // Set before PlayAnim gets the events, so that the end of the appearance leads into the idle
    // loop.
    events->complete = {animator, [animator](int) { animator->PlayAnim("idle", true); }};
    // Hands over the address of relaxTime, the field Fighting reads: while it is above zero, the
    // puppet does not count as fighting.
    animator->PlayAnim("appear", false, {.tempEventData = events}, &body->get<BattleAI>()->relaxTime);
    Shout{"远古巨偶!", {0.7642f, 0.4077f, 0.1478f, 1}}.Over(body.get());
  }
  void OnLeaveRoom(MiJinRoom*) override {
    // The reference is dropped in any case, so the next room starts without a puppet. One that has
    // already fallen is not sent into death again.
    if (const Ref<Body> puppet = std::exchange(body, nullptr); Alive(puppet))
      puppet->battle()->TrySwitchState(HeroState::Death);  // unless 菩提心 raises him: then he stays
  }
};
REFLECT(远古巨偶MijinEffect) {}
