// The beast sucks all its targets in, digests them for five seconds, and spits them out stunned where it took them.
#include "battle/battle.h"
#include "battle/buff.h"
#include "battle/releases/skill_release_pool.h"
#include "battle/skills/cast_skill.h"
#include "core/time/update_ex.h"
#include "engine/run/task.h"
#include "engine/tween/curve.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

namespace {

// Runs a swallowing cast through the states of Process. A hold starts the animation, whose event
// pulls each target in as a shared Morsel; when the animation is over, digestion bites at
// intervals until its countdown ends, and a last animation leads to Finish. A lost cast also leads
// there, from onFrame. Finish fires 中断, which spits out whoever is still inside, while the end of
// a target's rooting buff can free that target sooner.
void Whirl(Body& body) {
  Object& root = *body.GatVisual();
  // Sets the turn about y to zero and keeps the other two, so the tween to 360 makes one full
  // round.
  root.setLocalRotation(root.localRotation() * Vec3{1, 0, 1});
  tween(root).rotateTo(Vec3{0, 360, 0}, 1);
}

// Moves by a part of the distance that is left, so a part of 1 ends on the goal wherever the body
// was before.
void Drag(Body& body, Vec3 goal, float part) { body.AddPosition((goal - body.footPosition()) * part); }

// Somebody in the maw.
struct Morsel {
  Ref<Body> body, swallower;
  MultiFloat::Handler size;
  Vec3 origin;
  UpdateEx::UpdateNode pull;

  void SpitOut() {
    // Both 中断 and the end of the buff may call this. Emptying the member first makes the second
    // call do nothing and stops Pull as well.
    const Ref<Body> freed = std::exchange(body, nullptr);  // once only
    if (!freed) return;
    // Otherwise the pull would go on dragging against the way home.
    UpdateEx::RemoveNode(pull);
    freed->SetVisual(true);
    if (Stands(freed)) freed->AddBuff(swallower.get(), BuffID::眩晕, 1, 1, nullptr, false, true);
    freed->bodyScale.RemoveHandler(size);
    Whirl(*freed);
    // The freed body owns this movement, so it goes on even if the beast is gone. Afterwards the
    // collider becomes solid again for the living and stays a trigger for the dead.
    UpdateEx::Add({.owner = freed,
                   .timeLength = 1,
                   .updateInterval = 0.02f,
                   .updateAction = [freed, home = origin](float part) { Drag(*freed, home, part); },
                   .afterAction = [freed] { freed->SetColliderIsTrigger(freed->isDeath); },
                   .updateType = UpdateEx::UpdateType::Fixed});
  }
};

}  // namespace

class 饕餮大嘴技能Skill : public CastSkill {
  CLASS(饕餮大嘴技能Skill, CastSkill)
  饕餮大嘴技能Skill() { animName = "act_2"; }

  Curve yCurve;        // the height above the mouth on the way in
  Event<void()> 中断;  // spits out whoever is inside

  void OnSkillHold(const Bodies& targets) override {
    Targets = targets;
    if (!TryBeginCast()) return;
    // Set before the animation is played, because XiEvent ignores events in any other state.
    process = Process::Swallowing;
    Announce(PlayCast());
  }
  // Only gives up the cast; onFrame then notices the loss and does the rest through Finish.
  void OnSkillUp() override { EndCast(); }
  void OnAttackEvent(FigureEntry&, const std::string&) override { XiEvent(); }

  void onFrame() override {
    // Comes before the digestion: Finish sets Idle, so no further bite follows in the same frame.
    if (process != Process::Idle && !OwnsCast()) Finish();  // stunned, dead, or let go
    if (process == Process::Digesting) Digest();
  }
  void onDisable() override {
    if (process != Process::Idle && !quitting()) Finish();
  }

 private:
  enum class Process { Idle, Swallowing, Digesting, Spitting };
  static constexpr const char *消化 = "act_2_idle", *吐 = "act_2_tu";

  void XiEvent() {
    if (process != Process::Swallowing) return;
    self->SetRigidbodySimulated(false);
    ShakeMainScene(1.1f, 1, {1, 0, 0});
    for (const Ref<Body>& target : Targets)
      if (target) Swallow(*target, self->gravityCenterPosition());
  }

  void Swallow(Body& target, Vec3 mouth) {
    const auto morsel =
        std::make_shared<Morsel>(&target, self, target.bodyScale.GetNewHandler(), target.footPosition());
    // The listener, the buff and the pull share one morsel, which lives until the last of them
    // lets go.
    auto spitOut = [morsel] { morsel->SpitOut(); };
    中断.add(&target, spitOut);
    if (Buff* rooted = target.AddBuff(self.get(), BuffID::定身, 1, 6, nullptr, true, true)) {
      // Keeps the callback that was there and runs it first, since the assignment below replaces
      // it.
      const auto letGo = [spitOut, earlier = rooted->mOnRemoveTempOnce](Buff* buff) {
        earlier(buff);
        spitOut();
      };
      rooted->mOnRemoveTempOnce = {unowned, letGo};
    }

    // The closing call with exactly 1 makes the last step certain, whatever progress the final
    // update reached.
    morsel->pull = UpdateEx::Add({.owner = this,
                                  .timeLength = 1,
                                  .updateInterval = 0.04f,
                                  .updateAction = [=, this](float part) { Pull(*morsel, mouth, part); },
                                  .afterAction = [=, this] { Pull(*morsel, mouth, 1); }});
    Whirl(target);
  }
  void Pull(Morsel& morsel, Vec3 mouth, float part) const {
    if (!morsel.body) return;
    Drag(*morsel.body, mouth + Vec3{0, yCurve.at(part)}, part);
    morsel.size->SetValue(-part);
    if (part == 1) morsel.body->SetVisual(true);
  }

  void OnCastPlayed() override {
    // Unlike in the base class the cast is not ended here, since it must last through the
    // digestion. A cast already lost is left to onFrame.
    if (!OwnsCast()) return;
    process = Process::Digesting;
    吞噬CD.Flush();
    self->animator()->PlayAnim(消化, true);
  }

  void Digest() {
    if (damage.IfCountdownOverThenFlush()) {
      ShakeMainScene(1, 0.1f);
      // Each target takes the whole amount at each bite.
      for (const Ref<Body>& target : Targets)
        if (target) DamageTarget(*target, Amount());
    }
    if (!OwnsCast() || !吞噬CD.isCountdownOver()) return;  // what it bit may have bitten back
    // Leaving Digesting at once keeps the next frames from starting the animation over.
    process = Process::Spitting;
    const auto events = std::make_shared<AnimEventData>();
    events->complete = {this, [this](int) { Finish(); }};
    self->animator()->PlayAnim(吐, false, {.tempEventData = events});
  }
  void DamageTarget(Body& body, float amount) {
    SkillReleasePool::singleton()->ReleaseTargetSkillRelease(
        SingleStrike(*self, this, amount, damageType, object().position()), &body.object(), true);
  }

  void Finish() {
    // Idle comes first, so that neither onFrame nor onDisable finishes the same meal again.
    process = Process::Idle;
    EndCast();
    // The cooldown starts anew here, so it counts from the end of the meal and not from its
    // beginning.
    cd.Flush();
    // The listeners are taken out of the event before they are called, so the next meal starts
    // with an empty one.
    中断.take()();
    if (self) self->SetRigidbodySimulated(true);
  }

  Process process = Process::Idle;
  Countdown damage{1}, 吞噬CD{5};
};
REFLECT(饕餮大嘴技能Skill) { AUTHORED(yCurve); }
