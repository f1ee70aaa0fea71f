/*
 * Ties the bodies of a fight to cards, bars and the cut-in of an ultimate. Show stores the fight
 * and hooks up the team and the boss; from then on their events move the health bars, while
 * onFrame polls cooldowns, clock and revivals. A released second skill goes from its card to
 * PlaySkillAnim, which slows time and leaves two callbacks on animatorEvent for the clip to fire.
 * RunAt works out the time scale from pause, double speed and a share. Handlers come in pairs,
 * Init with ClearBody and AddmOnChangeHealth with ForgetBoss, and adding must follow removing, or
 * a body would be heard twice.
 */
#include "ui/battle/team_battle_canvas.h"

#include "audio/sound_manager.h"
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/clips/animator.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "world/map/camera_manager.h"
#include "world/units/body_animator.h"

namespace {

constexpr float cutInLength = 2, shortestCutIn = 1, cutInSpeed = 0.7f;

bool Knows(const Figure& figure, std::string_view animName) {
  return figure.data() && figure.data()->animation(animName);
}

// The running tween has to go first, or it would overwrite the new amount in the next frame.
void Jump(Image& bar, float amount) {
  killTweens(bar);
  bar.amount = amount;
}

void Zoom(float size, float seconds) {
  if (const auto camera = CameraManager::singleton()) camera->ChangeOrthographicSizeSmoothly(size, seconds);
}

// Splits UTF-8 into whole characters. A byte of the form 10xxxxxx continues the last one, every
// other byte opens a new one, so a Chinese character of three bytes stays one entry. The empty
// check keeps back() valid when a text begins with a continuing byte.
std::vector<std::string> LettersOf(std::string_view text) {
  std::vector<std::string> letters;
  for (char byte : text) {
    if ((byte & 0xC0) != 0x80 || letters.empty()) letters.emplace_back();
    letters.back() += byte;
  }
  return letters;
}

}  // namespace

REFLECT(SkillUIAnimatorEvent) { METHODS(CallEvent, EndCallEvent); }

// ---- a disciple's card --------------------------------------------------------------------------------------------

REFLECT(TeamBattleBodyUnitUI) {
  AUTHORED(skeletonUI, 灵根, healthAmount, white, healthTrans, 释放技能图标, 主动技能cd, 头像Trans);
}

void TeamBattleBodyUnitUI::Init(TeamBattleCanvas* parent, Body* body) {
  // A card is used again for other fights, so it lets go of its former body before it listens to
  // the new one.
  ClearBody();
  parent_ = parent;
  this->body = body;
  body->character()->mOnChangeHealth.add(this, &Self::UpdateHealth);
  body->animator()->OnPlayAnim.add(this, &Self::OnPlayAnim);
  body->OnSkillRelease.add(this, &Self::OnSkillRelease);

  灵根->picture = RootIcon(*body->characterData());
  killTweens(头像Trans);
  头像Trans->setLocalRotation({});
  // A flip that was cut short never reaches the call that hides this icon.
  SetShown(释放技能图标, false);
  ShowAlive();
}

void TeamBattleBodyUnitUI::ShowAlive() {
  ShowPortrait(*skeletonUI, body->characterData()->skinData);
  get<Animator>()->play("站");
  // UpdateHealth compares with this value, so it must start at the present health, or the first
  // change could pass for healing.
  last_ = body->CurrentHealth();
  Jump(*healthAmount, body->character()->HealthRatio());
  Jump(*white, healthAmount->amount);
  SetShown(healthTrans, true);
  主动技能cd->amount = 0;
  SetShown(主动技能cd->object().parent(), body->SecondSkill() != nullptr);  // a full gauge would promise one
}

// A story may have hidden the card before it had risen from its last fight.
void TeamBattleBodyUnitUI::onEnable() {
  if (body && !body->battle()->IsDown()) ShowAlive();
}

// Empties the field first, so a second call does nothing. Each handler added in Init needs its
// removal here.
void TeamBattleBodyUnitUI::ClearBody() {
  const Ref<Body> former = std::exchange(body, nullptr);
  if (!former) return;
  former->character()->mOnChangeHealth.remove(this, &Self::UpdateHealth);
  former->animator()->OnPlayAnim.remove(this, &Self::OnPlayAnim);
  former->OnSkillRelease.remove(this, &Self::OnSkillRelease);
}

// One bar jumps and the other follows; between them shows what was lost or gained.
void TeamBattleBodyUnitUI::UpdateHealth(Character* character, float health) {
  if (!body || body->character() != character) return;
  const float share = health / body->MaxHealth();
  // Compares with the old health and stores the new one in the same step; equal health counts as
  // not healed. Falling from 80 to 50 of 100, healthAmount jumps to 0.5 and white slides down
  // after it. Rising from 50 to 70, white turns green and jumps to 0.7, and healthAmount climbs to
  // it.
  const bool healed = health > std::exchange(last_, health);
  Image& follower = healed ? *healthAmount : *white;
  Jump(healed ? *white : *healthAmount, share);
  white->colour = healed ? Color{0, 1, 0, 1} : Color{};
  // Jump has only stopped the other bar. This one keeps its present amount and slides on from
  // there.
  killTweens(follower);
  tween(follower).fillTo(share, 0.2f).ease(Ease::OutCirc).unscaled();
}

void TeamBattleBodyUnitUI::OnPlayAnim(BodyAnimator& animator, const std::string& animName, FigureEntry* trackEntry) {
  if (animName != animator.DeathAnimStr()) return;
  skeletonUI->play(animName, trackEntry && trackEntry->loop());
  get<Animator>()->play("倒");
  // The hidden bar is also the mark by which onFrame knows that the card still shows a fallen
  // body.
  SetShown(healthTrans, false);
}

void TeamBattleBodyUnitUI::OnSkillRelease(Body* useSkillBody, Skill* skill, const std::string& animName, float lifeTime,
                                          float trackTime) {
  if (skill != body->SecondSkill()) return;
  // The icon is copied into the callback, which runs only when the clip reaches its blow. If the
  // cut-in is refused, the card does not flip.
  parent_->PlaySkillAnim(useSkillBody, *skill, animName, lifeTime, {this, [this, icon = skill->icon] { Flip(icon); }},
                         trackTime);
}

void TeamBattleBodyUnitUI::Flip(const Picture* icon) {
  释放技能图标->picture = icon;
  killTweens(头像Trans);
  头像Trans->setLocalRotation({});
  // The icon appears at half a turn and goes after the full one: 0.2 + 0.4 + 0.2 seconds in all.
  sequence(头像Trans)
      .then(tween(头像Trans).rotateTo({0, 180, 0}, 0.2f))
      .call({this, [this] { SetShown(释放技能图标, true); }})
      .wait(0.4f)
      .then(tween(头像Trans).rotateTo({0, 360, 0}, 0.2f))
      .call({this, [this] { SetShown(释放技能图标, false); }});
}

void TeamBattleBodyUnitUI::onFrame() {
  if (!body) return;
  const bool stands = !body->battle()->IsDown();
  // The body stands but its bar is hidden, so it has been revived since its death animation.
  if (stands && !healthTrans->active()) ShowAlive();
  const Skill* ultimate = body->SecondSkill();
  if (!ultimate) return;
  主动技能cd->amount = std::clamp(ultimate->cd.timeLeftRatio(), 0.0f, 1.0f);
  SetShown(主动技能cd, stands && 主动技能cd->amount > 0);
}

// ---- the window ---------------------------------------------------------------------------------------------------

REFLECT(TeamBattleCanvas) {
  AUTHORED(unitPrefab, doubleScaleSprite, oneScaleSprite, pauseSprite, doubleScaleButton, pauseImage, bossHealthAmount,
           bossHealthBG, bossHealthWhiteAmount, boss灵根, scaleText, bossNameText, battleTime, 右侧提示Text, bossTrans,
           左侧时间提示Trans, 右侧提示Trans, 秘境Trans, pauseTrans, AnimRoot, animator, animatorEvent, humanSkeleton,
           cloneEffect, painting, skillName, 需要根据灵根变化颜色, 特效底部, 特效底颜色, 技能播放动画替换);
  METHODS(ScaleOnClick, PauseOnClick, ResumeOnClick, EndOnclick, 秘境遗物OnClick, 秘境背包OnClick);
}

void TeamBattleCanvas::Show(BattleType battleName, const Bodies& playerBodies, Body* enemyBoss,
                            Callback<float()> timeUpdate, Callback<std::string_view()> 右侧提示) {
  this->battleName = battleName;
  this->playerBodies = playerBodies;
  timeUpdate_ = std::move(timeUpdate);
  右侧提示_ = std::move(右侧提示);
  playAnim = canPause = true;
  SetShown(左侧时间提示Trans, bool(timeUpdate_));
  SetShown(右侧提示Trans, bool(右侧提示_));
  SetShown(秘境Trans, battleName == BattleType::MijinMap);
  SetShown(pauseTrans, "框/话", battleName != BattleType::MijinMap);
  SetShown(pauseTrans, "框/秘境话", battleName == BattleType::MijinMap);

  // Filters a copy: only humans get a card, but playerBodies keeps the others too, and EndOnclick
  // has to bring them down as well.
  Bodies humans = playerBodies;
  std::erase_if(humans, [](const Ref<Body>& body) { return !body || !body->characterData()->skinData.IsHuman(); });
  // Clears all cards, not just those that are filled again, or the spare ones of a larger team
  // would go on listening to their old bodies.
  units_.Foreach([](TeamBattleBodyUnitUI* card) { card->ClearBody(); });
  Fill(units_, unitPrefab, humans,
       [this](TeamBattleBodyUnitUI& card, const Ref<Body>& body) { card.Init(this, body.get()); });

  SetHealthColor(OtherTool::HexToColor("#AFFF3C"), {0, 0, 0, 1});
  SetBoss(enemyBoss);
  ShowPaused(false);
  // Needs battleName, which is part of the key, and the pause panel already hidden, because RunAt
  // reads it.
  LoadSpeed();
}

void TeamBattleCanvas::ClearUnit() {
  const Ref<TeamBattleCanvas> hud = singleton();
  if (!hud) return;
  hud->units_.Foreach([](TeamBattleBodyUnitUI* card) { card->ClearBody(); });
  // A clip that is still running must not strike its blow after the fight; stopping the routines
  // also ends a title that is being spelled.
  hud->animatorEvent->onEvent = hud->animatorEvent->endCallBack = nullptr;
  hud->stopRoutines();
}

void TeamBattleCanvas::CloseNow(bool isManagerCommand) {
  BaseCanvas::CloseNow(isManagerCommand);
  // Resets only the field. The saved choice stays, and LoadSpeed fetches it again.
  doubleScale = false;
}

void TeamBattleCanvas::onFrame() {
  if (右侧提示_) 右侧提示Text->text = 右侧提示_();
  if (timeUpdate_) {
    const int seconds = std::max(toInt(timeUpdate_()), 0);
    // Writes the text only when the whole second changes. The field starts at -1, which the
    // clamped value can't be, so the first frame always writes.
    if (std::exchange(shownSeconds_, seconds) != seconds) battleTime->text = MinutesText(seconds);
  }
  if (!animator->playing()) SetShown(AnimRoot, false);
}

void TeamBattleCanvas::onDisable() {
  // The boss stays in enemyBoss, so that AddmOnChangeHealth can take up the watch again.
  ForgetBoss();
  animator->stop();
  SetShown(AnimRoot, false);
}

// ---- the boss -----------------------------------------------------------------------------------------------------

void TeamBattleCanvas::SetBoss(Body* bossBody) {
  // Has to run before the field changes, as it removes the handlers from the boss that is stored
  // there.
  ForgetBoss();
  enemyBoss = bossBody;
  SetShown(bossTrans, bossBody != nullptr);
  if (!bossBody) return;
  bossNameText->text = bossBody->bodyName();
  boss灵根->picture = RootIcon(*bossBody->characterData());
  // BossHealthChange only slides this bar, so without the jump it would start from where the
  // former boss left it.
  Jump(*bossHealthWhiteAmount, bossBody->character()->HealthRatio());
  AddmOnChangeHealth();
}

void TeamBattleCanvas::SetHealthColor(Color color, Color bgColor) {
  bossHealthAmount->colour = color;
  bossHealthBG->colour = bgColor;
}

void TeamBattleCanvas::AddmOnChangeHealth() {
  if (!enemyBoss || !enemyBoss->object().active()) return;
  // Removes before it adds, so that repeated calls leave one handler each.
  ForgetBoss();
  enemyBoss->character()->mOnChangeHealth.add(this, &Self::BossHealthChange);
  enemyBoss->mOnDeath.add(this, &Self::MOnDeath);
  // Catches up with health lost while nobody watched. The handler doesn't use its first argument,
  // so null will do.
  BossHealthChange(nullptr, enemyBoss->CurrentHealth());
}

void TeamBattleCanvas::ForgetBoss() {
  if (!enemyBoss) return;
  enemyBoss->character()->mOnChangeHealth.remove(this, &Self::BossHealthChange);
  enemyBoss->mOnDeath.remove(this, &Self::MOnDeath);
}

void TeamBattleCanvas::BossHealthChange(Character*, float health) {
  if (!enemyBoss) return;
  bossHealthAmount->amount = health / enemyBoss->MaxHealth();
  // Each hit restarts the slide from where the bar is now, towards the newest amount.
  killTweens(bossHealthWhiteAmount);
  tween(bossHealthWhiteAmount).fillTo(bossHealthAmount->amount, 0.5f);
}

void TeamBattleCanvas::MOnDeath(Body* boss, bool destroyed) {
  if (!destroyed) return BossHealthChange(nullptr, boss->CurrentHealth());  // it may be back on its feet
  SetShown(bossTrans, false);
  OnBossDead.take()();
}

// ---- speed and pause ----------------------------------------------------------------------------------------------

void TeamBattleCanvas::RunAt(float shareOfSpeed) {
  // Pause wins over all: while its panel is active the scale is 0, even if a cut-in starts or ends
  // meanwhile. Otherwise double speed with a share of 0.7 gives 1.4.
  Time::setScale(pauseTrans->active() ? 0 : (doubleScale ? 2 : 1) * shareOfSpeed);
}

void TeamBattleCanvas::LoadSpeed() {
  doubleScale = PlayerData::GetPrefabsBool(SpeedKey());
  ShowSpeed();
}

void TeamBattleCanvas::ShowSpeed() {
  doubleScaleButton->picture = doubleScale ? doubleScaleSprite : oneScaleSprite;
  scaleText->text = doubleScale ? "2.0" : "1.0";
  RunAt(1);
}

void TeamBattleCanvas::ScaleOnClick() {
  doubleScale = !doubleScale;
  PlayerData::SavePrefabsBool(SpeedKey(), doubleScale);
  ShowSpeed();
}

void TeamBattleCanvas::ShowPaused(bool paused) {
  // The panel itself is the pause state that RunAt reads, so it must be switched before that call.
  SetShown(pauseTrans, paused);
  // The flag is the index, false for 0 and true for 1; at() throws if the list has fewer than two
  // pictures.
  pauseImage->picture = pauseSprite.at(paused);
  RunAt(1);
}

void TeamBattleCanvas::PauseOnClick() {
  // canPause bars only the way in; resuming works regardless.
  if (canPause) ShowPaused(true);
}

void TeamBattleCanvas::ResumeOnClick() { ShowPaused(false); }

void TeamBattleCanvas::EndOnclick() {
  ShowPaused(false);
  // ShowPaused has just restored the chosen speed, which may be 2; the end of the fight runs at 1.
  Time::setScale(1);
  // Walks over a copy, so the loop holds even if a death changes playerBodies.
  for (const Ref<Body>& body : Bodies(playerBodies)) {
    if (!body) continue;
    body->OnDeathAnimPlayComponent.clear();  // a talent that cheats death would fight on alone
    body->battle()->TrySwitchState(HeroState::Death);
  }
  EndOnClickOnce.take()();
}

// ---- the cut-in ---------------------------------------------------------------------------------------------------

void TeamBattleCanvas::PlaySkillAnim(Body* useSkillBody, const Skill& skill, const std::string& animName,
                                     float lifeTime, Callback<void()> envetCall, float trackTime) {
  // Refused here, the cut-in is dropped whole and envetCall never runs.
  if (!playAnim || !object().activeInTree()) return;
  const CharacterData& caster = *useSkillBody->characterData();
  const bool ownPose = caster.IsSpecialHuman() && std::ranges::count(技能播放动画替换, caster.BodyName);
  // Holds copies of all that the blow needs, because the clip fires it after this call has
  // returned and `skill` is only a reference.
  const Blow blow{.title = skill.SkillName() + "!",
                  .animName = animName,
                  .portraitAnimName = ownPose ? animName + "_ui" : animName,
                  .color = PrefabManager::spriteDict().GetColor(skill.灵根Type),
                  .afterimage = !skill.有自己的释放UI特效};

  SetShown(AnimRoot, true);
  // Fits the clip to the skill: a lifetime of 4 seconds plays it at 2 / 4 = 0.5. Anything below 1
  // second counts as 1, so the speed never exceeds 2.
  animator->speed = cutInLength / std::max(lifeTime, shortestCutIn);
  animator->play("Call");
  SoundManager::PlayUISound(SoundName::default_ui_抽卡火焰, 0.7f);
  ShowCaster(caster, trackTime);
  StopEffect();
  // Must follow ShowCaster, which dresses humanSkeleton as the new caster.
  cloneEffect->become(*humanSkeleton);
  // Stop before clearing, or the old title would go on adding its letters to the new one.
  spelling_.stop();
  skillName->text.clear();
  TintCutIn(skill, blow.color);
  // Lasts until ShowBlow sets the full share again.
  RunAt(cutInSpeed);

  const auto strike = [this, blow, envetCall] {
    // Asked again, since playAnim may have been switched off between the start of the clip and its
    // blow.
    if (!playAnim) return;
    ShowBlow(blow);
    envetCall();
  };
  animatorEvent->onEvent = {this, strike};
  const auto zoomBack = [this] {
    if (playAnim) Zoom(CameraManager::战斗时聚焦大小, 0.1f);
  };
  animatorEvent->endCallBack = {this, zoomBack};
}

void TeamBattleCanvas::ShowCaster(const CharacterData& caster, float trackTime) {
  ShowPortrait(*humanSkeleton, caster.skinData);
  // Moves the portrait's present animation to trackTime; without a current entry there is nothing
  // to move.
  if (FigureEntry* waiting = humanSkeleton->current()) waiting->setTime(trackTime);
  painting->picture = caster.IsSpecialHuman() ? PrefabManager::spriteDict().values[caster.BodyName] : nullptr;
  SetShown(painting, painting->picture != nullptr);
  const float size = painting->picture ? 0.55f : 1;
  humanSkeleton->object().setLocalScale({size, size, 1});
}

void TeamBattleCanvas::TintCutIn(const Skill& skill, Color color) {
  for (const Ref<Image>& part : 需要根据灵根变化颜色) part->colour = color;
  // Without an element the base keeps the colours it had. The others use the enum's value as
  // index, so 特效底颜色 must follow its order; at() throws when the table is too short.
  if (skill.灵根Type == 灵根Type::无) return;
  for (const Ref<Image>& part : 特效底部) part->colour = 特效底颜色.at(static_cast<size_t>(skill.灵根Type));
}

void TeamBattleCanvas::ShowBlow(const Blow& blow) {
  Zoom(CameraManager::战斗时聚焦大小 - 0.3f, 0.07f);
  spelling_ = run(SpellOut(blow.title, 1, 1.6f));
  if (blow.afterimage) StartEffect(blow.color, 0.5f, blow.animName, 4.6f);
  RunAt(1);
  // A portrait that lacks this animation simply keeps its present one.
  if (Knows(*humanSkeleton, blow.portraitAnimName)) humanSkeleton->play(blow.portraitAnimName, false);
}

// The title is taken by value, because the routine lives on across its waits after the caller's
// string is gone.
Routine TeamBattleCanvas::SpellOut(std::string title, float start, float end) {
  const std::vector<std::string> letters = LettersOf(title);
  // At least 1, so a single letter doesn't divide by zero. Four letters give 3 steps and the sizes
  // 100, 120, 140 and 160 percent.
  const auto steps = static_cast<float>(std::max<size_t>(letters.size() - 1, 1));
  for (size_t i = 0; i < letters.size(); ++i) {
    skillName->text +=
        format("<size={0:F0}%>{1}</size>", lerp(start, end, static_cast<float>(i) / steps) * 100, letters[i]);
    co_await seconds(0.06);
  }
}

void TeamBattleCanvas::StartEffect(Color color, float duration, const std::string& animName, float endScale) {
  // Checked before anything is shown, so a figure without this animation leaves no afterimage
  // standing.
  if (!Knows(*cloneEffect, animName)) return;
  cloneEffect->dark = color;
  cloneEffect->object().setLocalScale({4, 4, 4});
  SetShown(cloneEffect, true);
  cloneEffect->play(animName, false);
  tween(cloneEffect).scaleTo(endScale, duration).onComplete({this, &Self::StopEffect});
}

void TeamBattleCanvas::StopEffect() {
  // Kills the tween first, so that a former afterimage can't reach its onComplete and wipe out the
  // next one.
  killTweens(cloneEffect);
  cloneEffect->clear();
  SetShown(cloneEffect, false);
}
