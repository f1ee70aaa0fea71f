// Flip books: of sprites and meshes in the world, of pictures in widgets.
//
//   <SpriteFrameAnim targetSpriteRender="鹤" spriteArray="windows/飞鹤_1|windows/飞鹤_2" speed="5" autoRun="true"/>
#pragma once

#include "core/kro_behaviour.h"

ENUM(FrameRunningType, Loop, OnceContinue, OnceReset)  // the last one brings back what showed before
ENUM(ImageRunningType, Loop, OnceContinue, OnceDisable)
ENUM(FrameClock, GameTime, UnscaledTime)

// The timing that sprites and meshes share: frameOffset + playTime * speed is the position among the frames.
class FrameAnim : public KroBehaviour {
 public:
  CLASS(FrameAnim, KroBehaviour)
  using RunningType = FrameRunningType;
  static constexpr float never = std::numeric_limits<float>::max();

  float frameOffset = 0;
  float playTime = -1, endTime = never, lastPauseTime = 0;
  RunningType runningType = RunningType::Loop;
  bool autoRun = false;
  bool isPlaying = false, isPause = false;
  int currentFrame = 0;
  float frameToEnd = 0;
  Callback<void()> endCallBack, onStop;

  virtual int frameLength() const = 0;
  float overTime() const { return playTime - endTime; }
  float Speed() const { return speed; }
  void SetSpeed(float value);  // frames a second; the position stays

  void Play();
  void PlayAtFrame(int frame);
  void Pause();
  void Resume();
  void JumpToNextFrame() { frameOffset += 1; }
  void Stop();
  void End();

 protected:
  void Reset(RunningType type);
  void CheckFrame(int frame) const;  // throws for one that it lacks
  void Step(float seconds);
  bool FollowPosition();  // false once a single run is past its end

  virtual void ShowFirst(int frame) = 0;  // and keeps what showed before
  virtual void ShowOrigin() = 0;
  virtual void SwitchFrame() = 0;  // from lastFrame to currentFrame
  virtual void TellSwitch(int last, int current) = 0;

  int lastFrame = -1;

 private:
  void Begin(int frame);
  float Position() const { return frameOffset + playTime / (1 / speed); }

  float speed = 12;
};

class SpriteFrameAnim : public FrameAnim {
 public:
  CLASS(SpriteFrameAnim, FrameAnim)
  using FrameFunc = Callback<void(SpriteFrameAnim&)>;

  Ref<Sprite> targetSpriteRender;
  std::vector<const Picture*> spriteArray;
  const Picture* originSprite = nullptr;
  bool isShadow = false, isQuan = false;
  bool OnEnableAutoRePlay = false;
  FrameClock timeMode = FrameClock::GameTime;

  Event<void(int last, int current, SpriteFrameAnim&)> onSwitchFrame;  // -1: none

  void Init(RunningType type, std::vector<const Picture*> frames);
  void InitByInspector() { Init(runningType, spriteArray); }
  void AddFrameFunc(int index, FrameFunc func);  // runs once, also when its frame is jumped over
  void SetTargetSpriteRender(Ref<Sprite> renderer) { targetSpriteRender = renderer; }
  int frameLength() const override { return static_cast<int>(spriteArray.size()); }

  void JumpFrame(float count);

  void onWake() override;
  void onEnable() override;
  void onFrame() override;

 private:
  void ShowFirst(int frame) override;
  void ShowOrigin() override;
  void SwitchFrame() override;
  void TellSwitch(int last, int current) override { onSwitchFrame(last, current, *this); }
  void CallFrameFunc(int frame);

  std::vector<FrameFunc> frameFunc;
};

class MeshFrameAnim : public FrameAnim {
 public:
  CLASS(MeshFrameAnim, FrameAnim)

  Ref<MeshRenderer> targetMeshFilter;
  std::vector<const Mesh*> meshArray;
  const Mesh* originMesh = nullptr;
  Event<void(int last, int current, MeshRenderer&)> onSwitchFrame;

  void Init(RunningType type, std::vector<const Mesh*> frames);
  void SetTargetMeshFilter(Ref<MeshRenderer> filter) { targetMeshFilter = filter; }
  int frameLength() const override { return static_cast<int>(meshArray.size()); }

  void onStart() override;
  void onFrame() override { Step(Time::delta()); }

 private:
  void ShowFirst(int frame) override;
  void ShowOrigin() override;
  void SwitchFrame() override;
  void TellSwitch(int last, int current) override { onSwitchFrame(last, current, *targetMeshFilter); }
};

// Several animations of one renderer, of which one plays.
class SpriteFrameAnimPackage : public Tracked {
 public:
  std::vector<Ref<SpriteFrameAnim>> list;
  Ref<SpriteFrameAnim> currentAnim;
  Ref<Sprite> targetSpriteRenderer;
  Event<void(SpriteFrameAnim* previous, SpriteFrameAnim* next)> onPlay;
  Event<void(int last, int current, SpriteFrameAnim&)> onSwitchFrame;

  void Add(const std::vector<Ref<SpriteFrameAnim>>& nodes);
  void Remove(Ref<SpriteFrameAnim> node);
  void SetTargetSprite(Ref<Sprite> renderer);

  void Play(Ref<SpriteFrameAnim> node);
  void Pause();
  void Resume();
  void Stop();
  bool isPause() const { return currentAnim && currentAnim->isPlaying && currentAnim->isPause; }

  void OnSwitchFrame(int last, int current, SpriteFrameAnim& anim) { onSwitchFrame(last, current, anim); }
};

// A second renderer that goes along: parent.onSwitchFrame.add(&child, &SpriteFrameAnimChild::ParentSwitchSprite).
class SpriteFrameAnimChild : public Tracked {
 public:
  Ref<Sprite> spriteRenderer;
  std::map<int, const Picture*> spriteLib;

  void ParentSwitchSprite(int last, int current, SpriteFrameAnim& anim);
};

// The same as components. They show nothing for a frame that they lack.
class FrameAnimChildObject : public Component {
 public:
  CLASS(FrameAnimChildObject, Component)

  Ref<Sprite> targetSpriteRenderer;
  std::vector<const Picture*> sourceSprite;
  Ref<MeshRenderer> targetMeshFilterer;
  std::vector<const Mesh*> sourceMesh;

 protected:
  void Show(int frame);
};

class SpriteFrameAnimChildObject : public FrameAnimChildObject {
 public:
  CLASS(SpriteFrameAnimChildObject, FrameAnimChildObject)
  Ref<SpriteFrameAnim> parent;
  void onStart() override;
};

class MeshFrameAnimChildObject : public FrameAnimChildObject {
 public:
  CLASS(MeshFrameAnimChildObject, FrameAnimChildObject)
  Ref<MeshFrameAnim> parent;
  void onStart() override;
};

class ImageFrameAnim : public KroBehaviour {
 public:
  CLASS(ImageFrameAnim, KroBehaviour)
  using RunningType = ImageRunningType;

  Ref<Image> targetImage;
  float speed = 16;  // frames a second
  double timer = 0;
  RunningType runningType = RunningType::Loop;
  bool controlImageEnable = false;  // switches the image on to play and off at the end
  bool autoSetSize = true, usePixelsPerUnit = false;
  bool stopOnLoopEnd = false;

  const std::vector<const Picture*>& GetSpriteArray() const { return spriteArray; }
  void SetSpriteArray(std::vector<const Picture*> frames);  // others show at once
  void Clear() { spriteArray.clear(); }
  bool IsPlaying() const { return isPlaying; }
  void SetPlaying(bool playing);
  void StopOnLoopEnd() { stopOnLoopEnd = true; }

  void RefreshSpriteRightNow();
  void UpdateSpriteArray();
  void onFrame() override;

 private:
  void Finish(bool hide);
  void FitImage(const Picture& picture);

  std::vector<const Picture*> spriteArray;
  bool isPlaying = true;
};
