/*
 * Turns what happens to a `Body` into animation, colour and clothes on its front and back figures.
 * `onWake` subscribes to the unit's events; their handlers choose a name and hand it to
 * `PlayAnim`, which plays it on the figure that is active. `currentAnimStr` remembers that name,
 * so that `SetFaceDown` can go on with it on the other figure after a turn. A flash sets a tint
 * that a routine takes back, and `changingColor` marks the time between. Clothes go from
 * `SkinData` through `GetSkinData` to lists of skins, and what their names say is kept in a cache.
 */
#include "world/units/body_animator.h"

#include "battle/character.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "core/per_game.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "disciples/looks/skeleton_data_asset_so.h"
#include "world/units/body.h"

REFLECT(BodyAnimator) { AUTHORED(faceAnim, backAnim); }
REFLECT(HumanAnimator) {}
REFLECT(SpecialHumanAnimator) {}
REFLECT(AnimalAnimator) {}

Ref<Body> BodyAnimator::body() const { return get<Body>(); }

void BodyAnimator::onWake() {
  const Ref<Body> unit = body();
  if (!unit) return;
  unit->mOnMoveDown.add(this, &BodyAnimator::OnMoveDown);
  unit->mOnMoveUp.add(this, &BodyAnimator::OnMoveUp);
  unit->mOnMoveHold.add(this, &BodyAnimator::OnMoveHold);
  unit->OnStateChange.add(this, &BodyAnimator::OnStateChange);
  unit->MOnSetFaceRight.add(this, &BodyAnimator::SetFlipX);
  unit->MOnSetFaceDown.add(this, &BodyAnimator::SetFaceDown);
  unit->OnSkillRelease.add(this, &BodyAnimator::OnSkillRelease);
  unit->character()->uOnGetDamage.add(this, &BodyAnimator::OnGetAttack);
  // A unit turns as it starts: the figure that shows then has something to play.
  currentAnimStr = IdleAnimStr();
}

void HumanAnimator::SetData(const CharacterData& data) {
  // The copy is kept so that `UpdateFlushClothes` can dress the unit again without its record.
  skinData = data.skinData;
  UpdateFlushClothes();
}

void AnimalAnimator::SetData(const CharacterData& data) { ChangeSkin(data.skinData); }

void BodyAnimator::OnStateChange(HeroState last, HeroState current) {
  // Stiffness that cuts a walk short would leave the legs treading on the spot, so the figure goes
  // idle. Stiffness from another state leaves the running animation alone.
  const bool stopped = last == HeroState::Run && current == HeroState::Stiff;
  if (stopped || current == HeroState::Idle) PlayAnim(IdleAnimStr(), true);
}

void BodyAnimator::OnGetAttack(AttackDamageMessage&, Body* hit) {
  // The tint is taken back by a routine, which needs an active object. `stopNow` is false, so a
  // quick row of hits does not hold the colour on.
  if (object().activeInTree()) ChangeColor(OtherTool::HexToColor(hit->IsAnyTypeBoss() ? "FFA0A0" : "FF4A4A"), false);
}

// The ultimate of a disciple leaves an after-image in the colour of its element.
void BodyAnimator::OnSkillRelease(Body* unit, Skill* skill, const std::string& animName, float, float trackTime) {
  if (!skill || skill != unit->SecondSkill() || unit->Camp() != Character::PlayerCamp) return;
  // Without an element there is no colour for the after-image, so it is logged and left out.
  if (skill->灵根Type == 灵根Type::无) return logWarning("不能播放： {0} {1}", skill->SkillName(), skill->灵根Type);
  SkeletonAnimator& figure = *GetCurrentSkeletonAnimator();
  // The copy takes over the clothes and the facing of the figure by itself.
  run(figure.StartEffect({.color = PrefabManager::spriteDict().GetColor(skill->灵根Type),
                          .duration = 0.5f,
                          .animName = animName,
                          .trackTime = trackTime,
                          .worldPosition = figure.object().position()}));
}

FigureEntry* BodyAnimator::PlayAnim(const std::string& animStr, bool loop, const AnimPlay& how, float* animLifeTime) {
  // Zeroed first, so that a caller reads 0 and not an old length when the name is empty or no
  // figure shows.
  if (animLifeTime) *animLifeTime = 0;
  if (animStr.empty()) return nullptr;
  // Remembered even while neither figure shows: the next `SetFaceDown` plays it. An empty name has
  // returned above and leaves the old one in place.
  currentAnimStr = animStr;
  SkeletonAnimator* shown = nullptr;
  Each([&](SkeletonAnimator& animator) {
    animator.ClearAnimEvent(animStr);
    if (!shown && animator.object().activeInTree()) shown = &animator;
  });
  if (!shown) return nullptr;
  FigureEntry* entry = shown->PlayAnim(animStr, loop, how, animLifeTime);
  OnPlayAnim(*this, animStr, entry);
  return entry;
}

void BodyAnimator::ClearTracks() {
  Each([](SkeletonAnimator& animator) { animator.ClearTracks(); });
}

void BodyAnimator::SetFaceDown(bool value) {
  isfaceDown = value;
  // Without a back figure the front one stays on for both facings. The switch comes before the
  // replay, because `PlayAnim` looks for the active figure.
  if (backAnim) {
    faceAnim->object().setActive(value);
    backAnim->object().setActive(!value);
  }
  PlayAnim(currentAnimStr, true);
}

void BodyAnimator::SetFlipX(bool isRight) {
  // The hidden figure is mirrored too, so that it already looks to the proper side when a turn
  // brings it up.
  Each([&](SkeletonAnimator& animator) { animator.skeletonAnim()->mirrored = isRight; });
}

SkeletonAnimator* BodyAnimator::GetCurrentSkeletonAnimator() const {
  // An animal that walks up the screen still gets its front figure here. The result is null only
  // if both are missing.
  const auto &wanted = isfaceDown ? faceAnim : backAnim, &other = isfaceDown ? backAnim : faceAnim;
  return (wanted ? wanted : other).get();
}

Figure* BodyAnimator::GetCurrentSkeletonAnimation() const {
  const SkeletonAnimator* animator = GetCurrentSkeletonAnimator();
  return animator ? animator->skeletonAnim() : nullptr;
}

void BodyAnimator::OnMoveDown(bool fly) {
  // The first `KeepStep` measures from here. Measured from the end of the last walk, a unit that
  // was moved in between would seem to leap.
  lastStep_ = object().position().xy();
  PlayAnim(fly ? FlyAnimStr() : RunAnimStr(), true);
}

void BodyAnimator::OnMoveHold(Vec3, bool fly) {
  const Figure* figure = GetCurrentSkeletonAnimation();
  const FigureEntry* now = figure ? figure->current() : nullptr;
  const std::string wanted = fly ? FlyAnimStr() : RunAnimStr();
  // Catches a change between walking and flying in the middle of a move. The names are compared
  // because this runs in each step, and the animation should not be asked for anew each time.
  if (now && now->name() != wanted) PlayAnim(wanted, true);
  KeepStep(wanted);
}

// Legs go as fast as the ground below them, so that feet do not slide. Called in each physics step of a move.
void BodyAnimator::KeepStep(const std::string& moving) {
  Vec2 way = object().position().xy() - std::exchange(lastStep_, object().position().xy());
  way.y *= 2;  // the ground is seen from a slant
  const Figure* figure = GetCurrentSkeletonAnimation();
  const FigureAnimation* steps = figure && figure->data() ? figure->data()->animation(moving) : nullptr;
  if (!steps || steps->stride <= 0) return;
  // Ground speed becomes figure units a second, then strides, then playback speed. At 1 world unit
  // a second, 100 figure units to the world unit, a stride of 50 and a length of 0.5, this is 1 *
  // 100 / 50 * 0.5 = 1. Twice that speed gives 2, the upper limit; a unit held in place still
  // treads at 0.5.
  const float pace = way.length() / Time::physicsStep * figure->data()->unitsPerWorld / steps->stride * steps->length;
  GetCurrentSkeletonAnimator()->SetAnimSpeed(std::clamp(pace, 0.5f, 2.0f));
}

void BodyAnimator::OnMoveUp() { PlayAnim(IdleAnimStr(), true); }

// ---- colours --------------------------------------------------------------------------------------------------------

void BodyAnimator::ChangeColor(Color color, bool stopNow, float time, bool isColorOrDark) {
  if (changingColor) {
    if (!stopNow) return;
    // The old routine has to stop first, or its `ResetColor` would cut the new flash short. The
    // reset also clears the other kind of tint, which the new flash may not overwrite.
    colorBack_.stop();
    ResetColor();
  }
  Each([&](SkeletonAnimator& animator) {
    Figure& figure = *animator.skeletonAnim();
    Color& tinted = isColorOrDark ? figure.color : figure.dark;
    tinted = color;
  });
  changingColor = true;
  colorBack_ = run(ColorBack(time));
}

Routine BodyAnimator::ColorBack(float time) {
  co_await seconds(time);
  ResetColor();
}

void BodyAnimator::ResetColor() {
  changingColor = false;
  Each([](SkeletonAnimator& animator) {
    animator.skeletonAnim()->color = {};
    animator.skeletonAnim()->dark = {0, 0, 0, 0};
  });
}

// Routines end with the object's activity: who is hidden in mid-flash must not come back red.
void BodyAnimator::onDisable() {
  if (changingColor) ResetColor();
}

void BodyAnimator::SetAlpha(float alpha) {
  Each([&](SkeletonAnimator& animator) { animator.SetAlpha(alpha); });
}

// ---- clothes --------------------------------------------------------------------------------------------------------

void BodyAnimator::ChangeSkin(const SkinData& skinData) {
  if (skinData.IsHuman()) {
    if (faceAnim) SkeletonAnimator::ChangeClothes(*faceAnim->skeletonAnim(), GetSkinData(skinData, true));
    if (backAnim) SkeletonAnimator::ChangeClothes(*backAnim->skeletonAnim(), GetSkinData(skinData, false));
  } else if (const std::string& name = skinData.animalSkinData.skinName; !name.empty()) {
    // An empty name never gets here, so such an animal keeps the skin it wears.
    Each([&](SkeletonAnimator& animator) { animator.ChangeClothes({name}); });
  }
}

SkeletonAnimator::Skins BodyAnimator::GetSkinData(const SkinData& skinData, bool 正面) {
  const HumanSkinData shown = skinData.Visible();
  const auto figure = [&](const std::string& name) {
    return PrefabManager::skeletonDataAssetSo().GetAsset(GetStruct(name), 正面);
  };
  SkeletonAnimator::Skins skins;
  for (const std::string& name : {shown.hair, shown.brow, shown.eye, shown.clothes})
    if (!name.empty()) skins.push_back({figure(name), name});

  FigureData* const clothes = figure(shown.clothes);
  const std::string shine = skinData.OtherSkinData.tx();
  // The shine is looked up in the figure of the clothes for this view, and is left out if that
  // figure has no such skin.
  if (!shine.empty() && clothes && clothes->skin(shine)) skins.push_back({clothes, shine});
  if (!skinData.head.empty()) skins.push_back({clothes, skinData.head});
  return skins;
}

// ---- what the names of skins say ------------------------------------------------------------------------------------

namespace {

struct SkinCache {
  std::unordered_map<std::string, SkinStruct> byName;
  std::vector<const SkinStruct*> all;  // in the order of the figures

  SkinCache() {
    for (const auto& [key, figure] : PrefabManager::skeletonDataAssetSo().skeletonAssets) {
      for (const FigureSkin& skin : figure->skins()) {
        // A name that several figures share is entered once, at the first of them. `all` can point
        // into the map because an `unordered_map` does not move its elements when it grows.
        const auto [entry, isNew] = byName.try_emplace(skin.name());
        if (!isNew) continue;
        entry->second = SkinStruct::Get(skin.name(), false);
        all.push_back(&entry->second);
      }
    }
  }
};
PerGame<SkinCache> skins;

}  // namespace

void BodyAnimator::LoadSkinPrefab() { *skins; }  // the first use fills it

const std::vector<const SkinStruct*>& BodyAnimator::skinStructCache() { return skins->all; }

const SkinStruct& BodyAnimator::GetStruct(const std::string& skinName) {
  auto& known = skins->byName;
  const auto found = known.find(skinName);
  // A name that no figure has is read at the first question and remembered, but does not join
  // `all`.
  return found != known.end() ? found->second : known.emplace(skinName, SkinStruct::Get(skinName)).first->second;
}
