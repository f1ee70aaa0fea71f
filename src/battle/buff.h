// A status that a unit has for a while: poison, a stun, a blessing. Each is a template in "PrefabLibrary/Buff", named
// like its BuffID. They come and go through the unit, which has one of each kind at most:
//
//   target->AddBuff(self, BuffID::眩晕, 1, seconds);
#pragma once

#include "battle/damage.h"
#include "core/kro_behaviour.h"
#include "core/time/countdown.h"

class Buff : public KroBehaviour {
  CLASS(Buff, KroBehaviour)
 public:
  Picture* buffIcon = nullptr;
  float healthDamageRate = 0;  // of the carrier's full health, each tick
  float damageInterval = 1;
  ::真实伤害类型 真实伤害类型 = ::真实伤害类型::普通伤害;

  Ref<Body> selfBody, fromBody;
  BuffID selfBuffID = BuffID::none;
  Countdown lifeCd;
  float curTime = 0;  // the lifetime that it was last given
  int level = 0;      // grows with each application
  bool showUI = true;
  bool isDestroyed = false;
  Callback<void(Buff*)> mOnAddTempOnce, mOnRemoveTempOnce;

  float lifeTime() const { return lifeCd.interval; }
  float timeRatio() const { return lifeCd.timeRatio(); }

  virtual void OnInit(Body* body, BuffID buffID);
  virtual void OnAdd();
  virtual void ReFlush(Body* fromBody, int level, float lifeTime);  // each application, the first one too
  virtual void ReSetLifeTime(float lifeTime);
  virtual void OnRemove();
  virtual void DestroySelf();

  void onFrame() override;

 private:
  Countdown damageCd;
  float defaultHealthDamageRate = 0;
};

class 琴瑟和鸣Buff : public Buff {
  CLASS(琴瑟和鸣Buff, Buff)
 public:
  void Init(float 神识);  // of the player of the tune; it heals a share of that each second
  void onFrame() override;

 private:
  float 神识_ = 0;
  Countdown cd_{1};
};

struct BuffEx {
  static Routine Init();
  static Buff* CreateBuff(Body* body, BuffID buffID);  // none when there is no such template
};
