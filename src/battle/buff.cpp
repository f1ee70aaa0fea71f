/*
 * Makes buffs from prefabs and runs them as children of the body they act on. CreateBuff clones
 * and initialises one; OnAdd then zeroes its level, and each ReFlush adds levels and restarts its
 * life. Every frame the base class checks the carrier and the remaining life before it deals
 * damage, and asks the body to remove a buff that is over. Derived buffs add to these steps and
 * call the base version first, and whatever they change on the carrier they take back in OnRemove.
 */
#include "battle/buff.h"

#include "battle/battle.h"
#include "battle/character.h"
#include "core/per_game.h"
#include "core/time/update_ex.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"

namespace {

struct Library {
  std::map<BuffID, Ref<Buff>> buffTemplates;

  Library() {
    const auto* library = Resources::load<PrefabLib>("PrefabLibrary/Buff");
    if (!library) return;
    for (const auto& [prefab, name] : library->prefabs)
      if (const auto id = enumNamed<BuffID>(name); id && prefab) buffTemplates[*id] = prefab->get<Buff>();
  }
};
PerGame<Library> library;

}  // namespace

Routine BuffEx::Init() {
  *library;  // the first use fills it
  co_yield 1;
}

Buff* BuffEx::CreateBuff(Body* body, BuffID buffID) {
  // An ID without a prefab leaves an empty entry in the map and gives null here, so callers must
  // check the result.
  const Buff* prefab = library->buffTemplates[buffID];
  if (!prefab) return nullptr;
  Buff* buff = clone(*prefab, &body->object());
  buff->object().setLocalPosition({});
  buff->object().setLocalScale({1, 1, 1});
  buff->OnInit(body, buffID);
  return buff;
}

// ---- what all have in common --------------------------------------------------------------------------------------

REFLECT(Buff) { AUTHORED(buffIcon, healthDamageRate, damageInterval, 真实伤害类型, showUI); }

void Buff::OnInit(Body* body, BuffID buffID) {
  selfBody = body;
  selfBuffID = buffID;
  // ReFlush returns to this rate, so a change made to healthDamageRate lasts only until the next
  // refresh.
  defaultHealthDamageRate = healthDamageRate;
  damageCd = Countdown(damageInterval);
}

void Buff::OnAdd() {
  level = 0;
  // Emptied before the call, so it runs once, and a callback may set a new one for the next time.
  if (const auto once = std::exchange(mOnAddTempOnce, nullptr)) once(this);
}

void Buff::ReFlush(Body* fromBody, int level, float lifeTime) {
  // Levels add up while life does not: level 2 refreshed with 1 becomes 3, but 3 s left refreshed
  // with 5 s becomes 5, not 8. The latest giver replaces the earlier one.
  this->level += level;
  this->fromBody = fromBody;
  healthDamageRate = defaultHealthDamageRate;
  ReSetLifeTime(lifeTime);
}

void Buff::ReSetLifeTime(float lifeTime) {
  curTime = lifeCd.interval = lifeTime;
  lifeCd.Flush();
}

void Buff::OnRemove() {
  if (const auto once = std::exchange(mOnRemoveTempOnce, nullptr)) once(this);
}

void Buff::DestroySelf() {
  // Later calls do nothing, so the destruction is scheduled once. The object goes inactive at once
  // but exists a little longer.
  if (std::exchange(isDestroyed, true)) return;
  object().setActive(false);
  UpdateEx::DelayRun(this, 2, [this] { object().destroy(); });
}

void Buff::onFrame() {
  // With the body gone there is nobody to ask for the removal, so the buff ends itself.
  if (!selfBody) return DestroySelf();
  if (lifeCd.isCountdownOver() || !Stands(selfBody)) return selfBody->RemoveBuff(selfBuffID);
  // The countdown is asked first and so restarts even while the rate is 0. A rate of 0.02 on 1000
  // maximum health costs 20 each time.
  if (damageCd.IfCountdownOverThenFlush() && healthDamageRate > 0)
    selfBody->character()->GetTrueDamage(fromBody.get(), selfBuffID, selfBody->MaxHealth() * healthDamageRate,
                                         真实伤害类型);
}

class 中毒Buff : public Buff {
  CLASS(中毒Buff, Buff)
};
REFLECT(中毒Buff) {}

// ---- those that hold their carrier --------------------------------------------------------------------------------

class StiffBuff : public Buff, public IStiffFrom {
  CLASS(StiffBuff, Buff)
 public:
  void ReFlush(Body* fromBody, int level, float lifeTime) override {
    Buff::ReFlush(fromBody, level, lifeTime);
    // Repeated at each refresh; Battle ignores a source number that it still holds, so one
    // RemoveStiff is enough at the end.
    selfBody->AddStiff(this);
  }
  void OnRemove() override {
    Buff::OnRemove();
    selfBody->RemoveStiff(this);
  }
};
REFLECT(StiffBuff) {}

class 定身Buff : public StiffBuff {
  CLASS(定身Buff, StiffBuff)
};
REFLECT(定身Buff) {}

class 眩晕Buff : public StiffBuff {
  CLASS(眩晕Buff, StiffBuff)
};
REFLECT(眩晕Buff) {}

class 击飞Buff : public StiffBuff {
  CLASS(击飞Buff, StiffBuff)
 public:
  // The duration covers both rise and fall. The angle is in degrees and is turned once in each
  // half, so it should be a multiple of 180 for the figure to land upright.
  float flyDuration = 1, flyHeight = 2, rotateAngle = 360;

  void ReFlush(Body* fromBody, int level, float lifeTime) override {
    StiffBuff::ReFlush(fromBody, level, lifeTime);
    if (Object* figure = selfBody->GatVisual()) Throw(*figure);
  }

 private:
  // From wherever an earlier throw has left the figure, and back to where it rests. Bosses are too heavy to tumble.
  void Throw(Object& figure) const {
    const bool heavy = selfBody->IsAnyTypeBoss();
    const float half = flyDuration / 2, rest = selfBody->visualRestHeight();
    // With the values above and a rest height of 0, a figure rises to 2 in half a second while
    // turning to 360, then falls back while turning on to 720. A boss rises to 1 and does not
    // turn.
    const float top = rest + (heavy ? flyHeight / 2 : flyHeight), turn = heavy ? 0 : rotateAngle;
    // An earlier throw would otherwise go on pulling at the same height and rotation.
    killTweens(figure);
    // Folds whole turns away: a figure left at 720 starts from 0 again, where it would otherwise
    // turn backwards to 360. One caught at 500 goes on from 140.
    figure.setLocalRotation({0, 0, std::fmod(figure.localRotation().z, 360.0f)});
    sequence(figure)
        .then(tween(figure).moveLocalYTo(top, half).ease(Ease::OutQuad))
        .with(tween(figure).rotateTo(turn, half).ease(Ease::OutQuad))
        .then(tween(figure).moveLocalYTo(rest, half).ease(Ease::InQuad))
        .with(tween(figure).rotateTo(2 * turn, half).ease(Ease::InQuad));
  }
};
REFLECT(击飞Buff) { AUTHORED(flyDuration, flyHeight, rotateAngle); }

// ---- blessings ----------------------------------------------------------------------------------------------------

REFLECT(琴瑟和鸣Buff) {}

void 琴瑟和鸣Buff::Init(float 神识) {
  神识_ = 神识;
  // Starts the wait afresh, so the first healing comes after a full interval.
  cd_.Flush();
}

void 琴瑟和鸣Buff::onFrame() {
  Buff::onFrame();
  // The base call may just have ended this buff, even because the body is gone, so isDestroyed is
  // checked before selfBody is used. A 神识 of 100 heals 30.
  if (!isDestroyed && cd_.IfCountdownOverThenFlush()) selfBody->character()->RecoverHealth(神识_ * 0.3f, true);
}

class 神光护体Buff : public Buff {
  CLASS(神光护体Buff, Buff)
 public:
  void OnAdd() override {
    Buff::OnAdd();
    // Kept so that the offset can be taken back without going through the body.
    shielded_ = selfBody->characterData();
    selfBody->character()->AddPropertyTempOffset(PropertyType::防御, source, {.y = 0.2f});
    selfBody->免疫抵抗层数.AddLayer(source, 1);
  }
  void OnRemove() override {
    Buff::OnRemove();
    TakeBack();
    selfBody->免疫抵抗层数.RemoveLayer(source);
  }
  void onDestroy() override { TakeBack(); }  // a disciple's record outlives his unit

 private:
  void TakeBack() {
    // Emptying the pointer first makes a second call do nothing, as when onDestroy follows
    // OnRemove.
    if (const auto record = std::exchange(shielded_, nullptr))
      record->propertiesDict[PropertyType::防御].RemovePropertyTempOffset(source);
  }

  // The key under which both the offset and the layer are added and removed, so all four calls
  // must use the same one.
  static constexpr std::string_view source = "神光护体";
  std::shared_ptr<CharacterData> shielded_;
};
REFLECT(神光护体Buff) {}
