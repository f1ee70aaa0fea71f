/*
 * Plays named animations on the Figure of its own object and fires the records that hang on them.
 * PlayAnim starts the clip, settles its speed and parks the one-shot record; onFrame updates the
 * permanent and the armed records against the current entry and arms the parked one last, so it
 * first runs a frame later. The clothes helpers gather skins, switch the figure's data, then wear
 * the mix. The after-image is a child figure on which PlayAnim repeats new animations until its
 * time is up.
 */
#include "world/units/skeleton_animator.h"

#include "engine/tween/tween.h"

REFLECT(SkeletonAnimator) {}

Figure* SkeletonAnimator::skeletonAnim() const {
  if (!skeletonAnim_) skeletonAnim_ = get<Figure>();
  return skeletonAnim_.get();
}

FigureEntry* SkeletonAnimator::PlayAnim(std::string_view animName, bool loop, const AnimPlay& how,
                                        float* animLifeTime) {
  if (animLifeTime) *animLifeTime = 0;
  currentTrack_ = nullptr;
  // The comparison is with what onFrame last saw, not with the last request. A refused play leaves
  // lifetime 0 and no current track, while the running animation and its events go on.
  if (animName.empty() || (!how.isTheSameRePlay && animName == lastAnimName)) return nullptr;
  try {
    Figure& figure = *Ref<Figure>(skeletonAnim());
    figure.unscaled = how.unscaledTime;
    Ref<FigureEntry> entry = &figure.play(animName, loop, how.trackIndex);
    // Comes first because the next line starts from this speed and may replace it; the lifetime
    // then follows the result.
    SetAnimSpeed(how.timeScale);
    const float speed = DisposeFastAnimRePlay(how.playInterval, entry->end());
    if (animLifeTime) *animLifeTime = entry->end() / speed;

    // A record whose loopCount is still 0 learns that it was cut off. The new record is stored
    // afterwards, or a callback that calls ClearEvents would wipe it.
    if (const Events left = tempEvents; left && left->loopCount == 0) left->Interrupt();  // it may clear the events
    waitingEvents_ = how.tempEventData;
    waitingAnimName_ = animName;
    if (!waitingEvents_) tempEvents = nullptr;

    currentTrack_ = entry;
    if (cloneEffect_ && Time::game() < mirroredUntil_) cloneEffect_->play(animName, false);
    OnPlayAnim(std::string(animName), entry.get());
    return entry.get();
  } catch (const std::exception& error) {
    logError("{0} {1} : {2}", object().name, animName, error.what());
    return nullptr;
  }
}

void SkeletonAnimator::SetAnimSpeed(float timeScale) { skeletonAnim()->speed = timeScale; }
float SkeletonAnimator::GetAnimSpeed() const { return skeletonAnim()->speed; }

// Adds a margin of relaxRate: a clip of 1 s with an interval of 0.5 s needs 1.1 s, so the speed
// becomes 1.1 / 0.5 = 2.2 and the clip ends after about 0.45 s. An interval of 2 s changes
// nothing.
float SkeletonAnimator::DisposeFastAnimRePlay(float playInterval, float animTimeLife, float relaxRate) {
  const float needed = animTimeLife * (1 + relaxRate);
  if (GetAnimSpeed() >= 0 && playInterval > 0 && playInterval < needed) SetAnimSpeed(needed / playInterval);
  return GetAnimSpeed();
}

void SkeletonAnimator::ClearTracks() { skeletonAnim()->clear(); }

// ---- events of an animation -----------------------------------------------------------------------------------------

void SkeletonAnimator::AddAnimEvent(const std::string& animName, Events record) {
  animFrames[animName].push_back(std::move(record));
}

void SkeletonAnimator::ClearAnimEvent(const std::string& animName) {
  const auto found = animFrames.find(animName);
  if (found != animFrames.end()) found->second.clear();
}

void SkeletonAnimator::ClearEvents() { tempEvents = waitingEvents_ = nullptr; }

void SkeletonAnimator::onFrame() {
  Figure* figure = skeletonAnim();
  if (const Ref<FigureEntry> entry = figure ? figure->current() : nullptr) {
    const std::string name = entry->name();
    const auto permanent = animFrames.find(name);
    if (permanent != animFrames.end()) {
      const auto records = permanent->second;  // callbacks may play something and clear the list
      if (name != lastAnimName)
        for (const Events& record : records) record->Interrupt();
      for (const Events& record : records)
        if (entry && record->DoUpdate(*entry)) record->ReSet();
    }
    // The local pointer keeps the record alive while its callbacks run, since one that plays
    // something or calls ClearEvents may let go of tempEvents.
    const Events armed = tempEvents;
    if (entry && armed && name == tempEventAnimName && armed->DoUpdate(*entry) && tempEvents == armed)
      tempEvents = nullptr;
    // This is the name from before the callbacks: if one of them started another animation, the
    // next frame still notices the change.
    lastAnimName = name;
  }
  if (!waitingEvents_) return;
  tempEvents = std::exchange(waitingEvents_, nullptr);
  tempEventAnimName = waitingAnimName_;
  const Events armed = tempEvents;
  armed->ReSet();
}

// ---- clothes --------------------------------------------------------------------------------------------------------

namespace {

// A disciple who changes clothes at work goes on working.
void Become(Figure& figure, FigureData* data) {
  // setData starts the figure anew, so name, loop and time are read before it. A loop at 0.8 s
  // goes on at 0.8 s, provided the new data has an animation of that name.
  if (!data || figure.data() == data) return;
  const FigureEntry* now = figure.current();
  const std::string name = now ? now->name() : "";
  const bool loop = now && now->loop();
  const double time = now ? now->time() : 0;
  figure.setData(data);
  if (data->animation(name)) figure.play(name, loop).setTime(time);
}

SkeletonAnimator::Skins From(FigureData* asset, const std::vector<std::string>& names, bool warn) {
  SkeletonAnimator::Skins skins;
  for (const std::string& name : names) {
    if (name.empty()) continue;
    if (asset && asset->skin(name))
      skins.push_back({asset, name});
    else if (warn)
      logWarning("{0} 没找到", name);
  }
  return skins;
}

// The figure takes the data of the last entry that has a name, even if the skin is missing there:
// entries from A, then B, end in B. An empty list changes no data but still puts on the empty mix.
void Dress(Figure& figure, const SkeletonAnimator::Skins& skins, bool complain) {
  FigureSkin mixed;
  FigureData* last = nullptr;
  for (const auto& [asset, name] : skins) {
    if (name.empty()) {
      if (complain) logError("皮肤名字为空");
      continue;
    }
    last = asset;
    if (const FigureSkin* skin = asset ? asset->skin(name) : nullptr)
      mixed.add(*skin);
    else if (complain)
      logError("{0} 没找到 {1}", asset ? asset->assetName() : "", name);
  }
  Become(figure, last);
  figure.wear(mixed);
}

}  // namespace

void SkeletonAnimator::ChangeSkin(std::string_view skinName) { skeletonAnim()->wear(skinName); }

void SkeletonAnimator::ChangeClothes(const std::vector<std::string>& skinsName) {
  Figure& figure = *Ref<Figure>(skeletonAnim());
  Dress(figure, From(figure.data(), skinsName, false), false);
}

void SkeletonAnimator::ChangeClothes(Figure& figure, FigureData* asset, const std::vector<std::string>& skinsName) {
  // Not left to Dress: if none of the names is found, the list is empty and Dress has no data to
  // switch to.
  Become(figure, asset);
  Dress(figure, From(asset, skinsName, false), false);
}

void SkeletonAnimator::ChangeClothes(Figure& figure, const Skins& skins) { Dress(figure, skins, false); }

void SkeletonAnimator::ChangeClothesUI(Figure& figure, FigureData* asset, const std::vector<std::string>& skinsName) {
  Become(figure, asset);
  Dress(figure, From(asset, skinsName, true), true);
}

void SkeletonAnimator::ChangeClothesUI(Figure& figure, const Skins& skins) { Dress(figure, skins, true); }

void SkeletonAnimator::SetAlpha(float alpha) { skeletonAnim()->color = Color{1, 1, 1, alpha}; }

// ---- the after-image ------------------------------------------------------------------------------------------------

Figure& SkeletonAnimator::cloneEffect() {
  if (cloneEffect_) return *cloneEffect_;
  const Figure& figure = *skeletonAnim();
  Object* copy = Object::create(figure.object().name + " 残影", &figure.object());
  copy->setActive(false);
  cloneEffect_ = copy->add<Figure>();
  cloneEffect_->order = figure.order - 1;
  return *cloneEffect_;
}

Routine SkeletonAnimator::StartEffect(Effect effect) {
  Figure &figure = *skeletonAnim(), &copy = cloneEffect();
  copy.layer = effect.sortingLayerName;
  copy.dark = {};
  killTweens(copy.object());
  copy.become(figure);
  if (effect.beforeEvent) effect.beforeEvent(copy);
  copy.play(effect.animName, false).setTime(effect.trackTime);
  copy.object().setActive(true);
  copy.object().setPosition(effect.worldPosition);

  const bool grows = std::abs(effect.endScale - 1) > 0.01f;
  auto finish = [this, shrinks = effect.bodyScaleChange] { EndEffect(shrinks); };
  if (grows) {
    copy.object().setLocalScale({1, 1, 1});
    // The copy is a child of the figure, so the factors multiply: with endScale 1.2 for both it
    // ends at 1.2 * 1.2 = 1.44.
    if (effect.bodyScaleChange) tween(figure.object()).scaleTo(effect.endScale, effect.duration);
    tween(copy.object()).scaleTo(effect.endScale, effect.duration).onComplete({this, finish});
  } else {
    delayedCall(copy.object(), effect.duration, finish).unscaled();
  }
  copy.dark = effect.color;
  mirroredUntil_ = Time::game() + effect.duration;
  // Only holds the routine while the effect lasts; `finish` does the tidying.
  co_await seconds(effect.duration);
}

void SkeletonAnimator::EndEffect(bool shrinks) {
  if (shrinks) tween(skeletonAnim()->object()).scaleTo(1, 0.1f);
  if (!cloneEffect_) return;
  cloneEffect_->object().setActive(false);
  cloneEffect_->dark = {};
}

// ---- a fixed tint ---------------------------------------------------------------------------------------------------

REFLECT(SkeletonTintColor) { AUTHORED(TintColor, applyOnWake); }

void SkeletonTintColor::onWake() {
  if (applyOnWake) SetTintColor();
}
