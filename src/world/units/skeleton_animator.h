// One figure of a unit, seen from the front or from the back: plays animations with all that fights and work hang on them.
//
//   auto blow = std::make_shared<AnimEventData>();
//   blow->complete = {this, [this](int) { End(); }};
//   animator->PlayAnim("act", false, {.playInterval = cooldown, .tempEventData = blow});
#pragma once

#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/kro_behaviour.h"
#include "engine/figures/figure.h"
#include "world/units/anim_event_data.h"

struct AnimPlay {
  static constexpr float once = std::numeric_limits<float>::max();

  float timeScale = 1;
  bool isTheSameRePlay = true;  // false: leave it when it is playing already
  float playInterval = once;    // played again after so many seconds: it hurries to be over by then
  std::shared_ptr<AnimEventData> tempEventData = nullptr;  // for this play alone
  int trackIndex = 0;
  bool unscaledTime = false;
};

class SkeletonAnimator : public KroBehaviour {
  CLASS(SkeletonAnimator, KroBehaviour)
 public:
  using Events = std::shared_ptr<AnimEventData>;

  struct SkeletonDataAssetWithSkinName {
    FigureData* asset = nullptr;
    std::string skinName;
  };
  using Skins = std::vector<SkeletonDataAssetWithSkinName>;

  Event<void(const std::string&, FigureEntry*)> OnPlayAnim;

  Figure* skeletonAnim() const;  // on the same object
  Figure* meshRenderer() const { return skeletonAnim(); }

  // None when it is refused or fails. `animLifeTime` becomes how long it takes at the speed it got.
  virtual FigureEntry* PlayAnim(std::string_view animName, bool loop, const AnimPlay& how = {},
                                float* animLifeTime = nullptr);
  virtual void SetAnimSpeed(float timeScale);
  virtual float GetAnimSpeed() const;
  float DisposeFastAnimRePlay(float playInterval, float animTimeLife, float relaxRate = 0.1f);

  // Of the last play; none after a refused one.
  FigureEntry* currentTrack() const { return currentTrack_.get(); }
  void ClearTracks();

  // Permanent records, by animation.
  void AddAnimEvent(const std::string& animName, Events record);
  virtual void ClearAnimEvent(const std::string& animName);
  void ClearEvents();  // forgets the one-shot ones

  void ChangeSkin(std::string_view skinName);
  void ChangeClothes(const std::vector<std::string>& skinsName);
  // For any figure, in the world or in a window. Skins that a figure does not have are left out; in windows that is an
  // error line.
  static void ChangeClothes(Figure& figure, FigureData* asset, const std::vector<std::string>& skinsName);
  static void ChangeClothes(Figure& figure, const Skins& skins);
  static void ChangeClothesUI(Figure& figure, FigureData* asset, const std::vector<std::string>& skinsName);
  static void ChangeClothesUI(Figure& figure, const Skins& skins);
  static void ChangeClothesUI(Figure& figure, FigureData* asset) { ChangeSkeletonDataAsset(figure, asset); }
  static void ChangeSkeletonDataAsset(Figure& figure, FigureData* asset) { figure.setData(asset); }  // it starts anew

  void SetAlpha(float alpha);

  // A copy of the figure in one colour that grows and goes, to be run as a routine. `beforeEvent` may dress the copy.
  struct Effect {
    Color color;
    float duration = 0;
    std::string animName;
    Callback<void(Figure&)> beforeEvent = nullptr;
    double trackTime = 0;
    Vec3 worldPosition;
    float endScale = 1.2f;
    SortingLayer sortingLayerName = SortingLayer::Default;
    bool bodyScaleChange = true;  // the figure grows along
  };
  Routine StartEffect(Effect effect);
  Figure& cloneEffect();  // that copy, made on first use

  void onFrame() override;

 private:
  void EndEffect(bool shrinks);

  mutable Ref<Figure> skeletonAnim_;
  Ref<FigureEntry> currentTrack_;
  Ref<Figure> cloneEffect_;
  double mirroredUntil_ = 0;  // game time; until then the copy plays what the figure plays
  std::string lastAnimName;   // what the last frame saw on track 0
  std::unordered_map<std::string, std::vector<Events>> animFrames;
  Events tempEvents, waitingEvents_;  // one-shot records wait a frame before they begin
  std::string tempEventAnimName, waitingAnimName_;
};

// The same for figures without an animator, in the world or in a window. Unknown animations throw.
namespace SkeletonAnimationEx {

inline FigureEntry& PlayAnim(Figure& figure, std::string_view animName, bool loop, int trackIndex = 0) {
  return figure.play(animName, loop, trackIndex);
}
inline FigureEntry& SetEmptyAnim(Figure& figure, int trackIndex = 0) { return figure.playNothing(trackIndex); }
inline void ClearTracks(Figure& figure) { figure.clear(); }
inline void ChangeSkeletonDataAsset(Figure& figure, FigureData* asset) { figure.setData(asset); }
inline std::optional<Affine> FindBone(const Figure& figure, std::string_view boneName) { return figure.bone(boneName); }

}  // namespace SkeletonAnimationEx

// Gives the figure on its object a fixed tint.
class SkeletonTintColor : public Component {
  CLASS(SkeletonTintColor, Component)
 public:
  Color TintColor;
  bool applyOnWake = true;

  void SetTintColor() { get<Figure>()->color = TintColor; }
  void onWake() override;
};
