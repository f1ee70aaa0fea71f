/*
 * Plays arrays of sprites, meshes and pictures as animations. In FrameAnim, Step adds up the time,
 * FollowPosition turns it into a frame, and the subclass draws that in SwitchFrame and tells its
 * listeners, among them packages and followers. A single run leads on to End, while Stop breaks
 * off and tells listeners -1. ImageFrameAnim shares none of this and counts on its own timer.
 * Frames and target must be set before Play, which draws the first frame at once.
 */
#include "toolkit/animation/frame_anim.h"

#include "engine/draw/sprite.h"
#include "engine/space/mesh.h"
#include "engine/ui/image.h"

REFLECT(FrameAnim) { AUTHORED(frameOffset, speed, runningType, autoRun); }

// Shifts frameOffset so that the position stays: after 2 seconds from offset 0, going from speed
// 10 to 5 adds 20 - 10, and 10 + 2 * 5 is 20 as before. When nothing plays the offset is left
// alone, as Begin sets it anew.
void FrameAnim::SetSpeed(float value) {
  const float played = isPause ? lastPauseTime : playTime;  // Resume takes the pause off at the new speed
  if (isPlaying) frameOffset += played / (1 / speed) - played / (1 / value);
  speed = value;
}

void FrameAnim::Pause() {
  // A second Pause must not overwrite the time at which the first one stopped.
  if (std::exchange(isPause, true)) return;
  lastPauseTime = playTime;
}

void FrameAnim::Resume() {
  if (!std::exchange(isPause, false)) return;
  // playTime ran on during the pause, so that stretch is taken off: paused at 1 second and resumed
  // at 3 with speed 12, the offset drops by 24 and the position is back at 12.
  frameOffset -= (playTime - lastPauseTime) * speed;
}

void FrameAnim::Reset(RunningType type) {
  runningType = type;
  currentFrame = -1, frameToEnd = -1;
  isPlaying = isPause = false;
}

void FrameAnim::CheckFrame(int frame) const {
  if (frame < 0 || frame >= frameLength())
    throw std::out_of_range(format("{0} has no frame {1}", object().path(), frame));
}

void FrameAnim::Begin(int frame) {
  currentFrame = frame;
  frameOffset = static_cast<float>(frame);
  playTime = 0, endTime = never;
  isPlaying = true, isPause = false;
}

void FrameAnim::Play() {
  // Without frames the run counts as over at once, so nobody waits for an end that never comes.
  if (frameLength() == 0) return endCallBack();
  ShowFirst(0);
  // Set back to -1 after ShowFirst, so the first Step switches the frame and tells listeners once
  // more.
  lastFrame = -1, currentFrame = 0;
  TellSwitch(-1, 0);
  Begin(0);
}

void FrameAnim::PlayAtFrame(int frame) {
  if (frameLength() == 0) return endCallBack();
  CheckFrame(frame);
  ShowFirst(frame);
  Begin(frame);
}

// Unlike End, it calls onStop instead of endCallBack and leaves the last frame in place. An idle
// animation tells its listeners -1 as well.
void FrameAnim::Stop() {
  isPlaying = false;
  TellSwitch(currentFrame, -1);
  onStop();
}

void FrameAnim::End() {
  isPlaying = false;
  endTime = playTime;
  endCallBack();
  if (runningType == RunningType::OnceReset) ShowOrigin();
}

bool FrameAnim::FollowPosition() {
  const int frame = toInt(Position()), n = frameLength();
  if (n == 0 || (runningType != RunningType::Loop && frame >= n)) return false;
  // A loop wraps both ways: with 4 frames, 9 gives 1 and -1 gives 3, where % alone would stay
  // negative. A single run is held at 0 from below.
  currentFrame = runningType == RunningType::Loop ? (frame % n + n) % n : std::max(frame, 0);
  return true;
}

void FrameAnim::Step(float seconds) {
  // Counted even when paused or ended, because Resume and overTime need the seconds gone by since.
  playTime += seconds;
  if (!isPlaying || isPause) return;
  if (frameLength() == 0) return End();
  const bool through = !FollowPosition();
  if (through) currentFrame = frameLength() - 1;  // a slow frame may have jumped over it
  if (currentFrame != lastFrame) SwitchFrame();
  const auto n = static_cast<float>(frameLength());
  frameToEnd = n - std::fmod(Position(), n);
  // Set only after SwitchFrame, which needs the old value. End follows last, so the final frame is
  // drawn and told before endCallBack.
  lastFrame = currentFrame;
  if (through) End();
}

REFLECT(SpriteFrameAnim) { AUTHORED(isShadow, isQuan, targetSpriteRender, spriteArray, OnEnableAutoRePlay, timeMode); }

void SpriteFrameAnim::onWake() {
  if (!autoRun) return;
  InitByInspector();
  // With OnEnableAutoRePlay the start is left to onEnable, so that it does not begin twice.
  if (!OnEnableAutoRePlay) Play();
}

void SpriteFrameAnim::onEnable() {
  if (OnEnableAutoRePlay) Play();
}

void SpriteFrameAnim::onFrame() { Step(timeMode == FrameClock::UnscaledTime ? Time::unscaledDelta() : Time::delta()); }

void SpriteFrameAnim::Init(RunningType type, std::vector<const Picture*> frames) {
  spriteArray = std::move(frames);
  // Drops the functions added so far, so AddFrameFunc has to come after Init, and with autoRun
  // after onWake.
  frameFunc.assign(spriteArray.size(), {});
  Reset(type);
}

void SpriteFrameAnim::AddFrameFunc(int index, FrameFunc func) {
  CheckFrame(index);
  frameFunc.resize(spriteArray.size());
  frameFunc[index] = std::move(func);
}

void SpriteFrameAnim::CallFrameFunc(int frame) {
  // Emptied before the call, so the function runs once and may put a new one in its own place.
  if (frame >= 0 && frame < std::ssize(frameFunc)) std::exchange(frameFunc[frame], {})(*this);
}

void SpriteFrameAnim::ShowFirst(int frame) {
  originSprite = std::exchange(targetSpriteRender->picture, spriteArray[frame]);
  CallFrameFunc(frame);
  lastFrame = frame;  // told no more; a mesh tells its first frame at the next step
}

void SpriteFrameAnim::ShowOrigin() {
  if (targetSpriteRender) targetSpriteRender->picture = originSprite;
}

// Moves the position without drawing; the next Step finds that currentFrame differs from lastFrame
// and switches.
void SpriteFrameAnim::JumpFrame(float count) {
  frameOffset += count;
  FollowPosition();
}

void SpriteFrameAnim::SwitchFrame() {
  targetSpriteRender->picture = spriteArray[currentFrame];
  TellSwitch(lastFrame, currentFrame);
  // From 2 to 5 this calls 2, 3, 4 and 5; spent functions do nothing. After a loop wraps, or from
  // -1, it does not run at all, and the line below calls the current frame's function.
  for (int frame = lastFrame; frame >= 0 && frame <= currentFrame; ++frame) CallFrameFunc(frame);
  CallFrameFunc(currentFrame);
}

REFLECT(MeshFrameAnim) { AUTHORED(targetMeshFilter, meshArray); }

void MeshFrameAnim::onStart() {
  if (!autoRun) return;
  Reset(runningType);
  Play();
}

void MeshFrameAnim::Init(RunningType type, std::vector<const Mesh*> frames) {
  meshArray = std::move(frames);
  Reset(type);
}

void MeshFrameAnim::ShowFirst(int frame) { originMesh = std::exchange(targetMeshFilter->mesh, meshArray[frame]); }

void MeshFrameAnim::ShowOrigin() { targetMeshFilter->mesh = originMesh; }

void MeshFrameAnim::SwitchFrame() {
  targetMeshFilter->mesh = meshArray[currentFrame];
  TellSwitch(lastFrame, currentFrame);
}

void SpriteFrameAnimPackage::Add(const std::vector<Ref<SpriteFrameAnim>>& nodes) {
  for (const auto& node : nodes) {
    node->onSwitchFrame.add(this, &SpriteFrameAnimPackage::OnSwitchFrame);
    list.push_back(node);
  }
}

void SpriteFrameAnimPackage::Remove(Ref<SpriteFrameAnim> node) {
  if (auto found = std::find(list.begin(), list.end(), node); found != list.end()) list.erase(found);
  if (node) node->onSwitchFrame.remove(this, &SpriteFrameAnimPackage::OnSwitchFrame);
}

void SpriteFrameAnimPackage::SetTargetSprite(Ref<Sprite> renderer) {
  targetSpriteRenderer = renderer;
  for (const auto& anim : list)
    if (anim) anim->SetTargetSpriteRender(renderer);
}

// While onPlay and the loop run, currentAnim is still the old one. Null stops all and leaves none
// current. The node has to be in the list, or it becomes current without being started.
void SpriteFrameAnimPackage::Play(Ref<SpriteFrameAnim> node) {
  onPlay(currentAnim.get(), node.get());
  for (const auto& anim : std::vector(list)) {  // listeners may change it
    if (!anim) continue;
    if (anim == node)
      anim->Play();
    else
      anim->Stop();
  }
  currentAnim = node;
}

void SpriteFrameAnimPackage::Pause() {
  if (currentAnim && currentAnim->isPlaying && !currentAnim->isPause) currentAnim->Pause();
}

void SpriteFrameAnimPackage::Resume() {
  if (isPause()) currentAnim->Resume();
}

void SpriteFrameAnimPackage::Stop() {
  if (currentAnim) currentAnim->Stop();
}

void SpriteFrameAnimChild::ParentSwitchSprite(int, int current, SpriteFrameAnim& anim) {
  const auto found = spriteLib.find(current);
  spriteRenderer->flipX = anim.targetSpriteRender->flipX;
  // A frame that spriteLib lacks, such as the -1 from Stop, empties the renderer.
  spriteRenderer->picture = found == spriteLib.end() ? nullptr : found->second;
}

REFLECT(FrameAnimChildObject) { AUTHORED(targetSpriteRenderer, sourceSprite, targetMeshFilterer, sourceMesh); }
REFLECT(SpriteFrameAnimChildObject) { AUTHORED(parent); }
REFLECT(MeshFrameAnimChildObject) { AUTHORED(parent); }

void FrameAnimChildObject::Show(int frame) {
  auto of = [frame](const auto& source) { return frame >= 0 && frame < std::ssize(source) ? source[frame] : nullptr; };
  if (targetSpriteRenderer) targetSpriteRenderer->picture = of(sourceSprite);
  if (targetMeshFilterer) targetMeshFilterer->mesh = of(sourceMesh);
}

void SpriteFrameAnimChildObject::onStart() {
  // Takes effect from the next switch on; the frame that shows already is not copied.
  parent->onSwitchFrame.add(this, [this](int, int current, SpriteFrameAnim&) { Show(current); });
}

void MeshFrameAnimChildObject::onStart() {
  parent->onSwitchFrame.add(this, [this](int, int current, MeshRenderer&) { Show(current); });
}

REFLECT(ImageFrameAnim) {
  AUTHORED(targetImage, spriteArray, speed, runningType, isPlaying, controlImageEnable, usePixelsPerUnit, autoSetSize,
           stopOnLoopEnd);
}

void ImageFrameAnim::onFrame() {
  if (isPlaying && targetImage && targetImage->enabled()) UpdateSpriteArray();
}

void ImageFrameAnim::SetSpriteArray(std::vector<const Picture*> frames) {
  if (frames == spriteArray) return;
  // The timer is kept, so the new pictures go on from the time reached and not from their first.
  spriteArray = std::move(frames);
  RefreshSpriteRightNow();
}

void ImageFrameAnim::SetPlaying(bool playing) {
  // onFrame passes over a disabled image, so it has to be on before the pictures can run.
  if (playing && !isPlaying && !spriteArray.empty() && controlImageEnable) targetImage->setEnabled(true);
  isPlaying = playing;
}

void ImageFrameAnim::RefreshSpriteRightNow() {
  if (!isPlaying || !targetImage) return;
  targetImage->setEnabled(true);
  UpdateSpriteArray();
}

void ImageFrameAnim::UpdateSpriteArray() {
  if (spriteArray.empty()) return;
  timer += Time::delta();
  // The max keeps a negative value from turning into a huge index. With 4 pictures at speed 16, a
  // timer of 0.375 gives frame 6, and 6 % 4 shows picture 2.
  const auto frame = static_cast<size_t>(std::max(toInt(timer * speed), 0));
  const bool through = frame >= spriteArray.size();
  // Leaves before a picture is set, so the last one drawn stays.
  if (through && runningType != RunningType::Loop) return Finish(runningType == RunningType::OnceDisable);
  targetImage->picture = spriteArray[frame % spriteArray.size()];
  if (through && stopOnLoopEnd) return Finish(true);
  if (autoSetSize && targetImage->picture) FitImage(*targetImage->picture);
}

void ImageFrameAnim::Finish(bool hide) {
  isPlaying = false;
  // Lets the next run start at the first picture.
  timer = 0;
  if (hide && controlImageEnable) targetImage->setEnabled(false);
}

void ImageFrameAnim::FitImage(const Picture& picture) {
  // The pivot becomes a share of the size: 16 of 64 gives 0.25. With usePixelsPerUnit, a width of
  // 64 at 50 pixels per unit becomes 128.
  targetImage->rect().setPivot({picture.pivot.x / picture.size.x, picture.pivot.y / picture.size.y});
  targetImage->rect().setSize(picture.size * (usePixelsPerUnit ? 100 / picture.pixelsPerUnit : 1));
}
