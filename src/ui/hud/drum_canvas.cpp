/*
 * A beat, from the button or the space key, dims the button, starts a routine that speeds up one
 * working slot per frame, and adds to the beat count; picture, sound and a shake of the camera
 * follow. The dimmed button is the lock between beats: a delayed call lifts it after
 * clickInterval, and closing lifts it at once.
 */
#include "ui/hud/drum_canvas.h"

#include "buildings/build_ex.h"
#include "buildings/build_manager.h"
#include "buildings/building_events.h"
#include "core/time/coroutine_task_worker.h"
#include "core/time/update_ex.h"
#include "disciples/body_manager_es.h"
#include "engine/clips/animator.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/particles/particles.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "ui/hud/jumping_word_canvas.h"
#include "ui/hud/main_canvas.h"
#include "world/map/camera_manager.h"

REFLECT(DrumCanvas) {
  AUTHORED(particle, drumBtn, 黑色背景, animation, animationClip, clickInterval, isParticle);
  METHODS(CanvasClose);
}

void DrumCanvas::onWake() {
  BaseCanvas::onWake();
  黑色背景的透明度 = 黑色背景->colour.a;
  drumBtn->clicked.add(this, &DrumCanvas::OnClick);
  // It hangs on the event and not on OnClick, so the word also appears for what is sped up while
  // the drum is closed.
  BuildingEvents::spedUp.add(this, [](Building& building) {
    JumpingWordCanvas::Instance()->ShowJumpingText(加速的字, building.GetTopPosition() + Vec3{0, 1});
  });
}

void DrumCanvas::Show() {
  Open(CanvasType::PopUpPanel);
  animation->stop();  // its first clip would play by itself
  // The full value was read in onWake, because CloseNow leaves the alpha at 0.
  黑色背景->colour.a = 0;
  tween(黑色背景).fadeTo(黑色背景的透明度, 0.8f).delay(0.2f);
}

void DrumCanvas::onFrame() {
  const Vec2 screen = toVec2(Window::size());  // the window may be resized
  canvas()->scaling = screen.x / screen.y >= 1.3f ? CanvasScaling::height : CanvasScaling::width;
  if (isOpen && Input::pressed("Space")) OnClick();
}

void DrumCanvas::OnClick() {
  // The space key comes here without passing the button, so the lock is tested here as well.
  if (drumBtn->dim) return;
  SetReady(false);
  rest_ = delayedCall(this, clickInterval, [this] { SetReady(true); });

  StartCoroutineSimple::Run(JobSpeedUp(speedUpTime));  // it goes on when the drum is put away
  auto& beats = BodyManagerES::singleton()->drumClickData;
  beats.SetCount(beats.count() + 1);

  if (isParticle) Play();
  animation->play(animationClip);
  SoundManager::PlaySound(SoundName::default_ui_打鼓);
  UpdateEx::DelayRun(0.023f, [] { CameraManager::singleton()->Shake(0.8f, {0, -1, 0}, 1, 0.1f, 0.1f); });
}

void DrumCanvas::Play() { particle->play(); }

void DrumCanvas::SetReady(bool ready) {
  // After an early close, the pending call would otherwise end the rest of a later beat too soon.
  rest_.kill();
  drumBtn->dim = !ready;  // a finger may come down a little early, and lift in time
}

// By position: buildings may come and go between two frames.
Routine DrumCanvas::JobSpeedUp(int count) {
  const auto& lists = BuildManager::singleton()->workingSpaces.ValueList();
  for (size_t name = 0; name < lists.size(); ++name) {
    // Both bounds are read anew after each wait, as the whole list may have gone. Lists of 3 and 2
    // slots take 7 waits: one after each slot and one after each list.
    for (size_t slot = 0; name < lists.size() && slot < lists[name].size(); ++slot) {
      BuildEx::WorkSpacesSpeedUp(count, lists[name][slot].get());
      co_await nextFrame();
    }
    co_await nextFrame();
  }
}

#ifndef PLAYER_BUILD
void DrumCanvas::DeveloperSpeedUp(int count) { StartCoroutineSimple::Run(JobSpeedUp(count)); }
#endif

// Whoever closes it, the HUD gets its buttons back.
void DrumCanvas::CloseNow(bool isManagerCommand) {
  SetReady(true);
  MainCanvas::singleton()->HideObjects(true);
  particle->clear();
  animation->stop();
  killTweens(黑色背景);
  黑色背景->colour.a = 0;
  BaseCanvas::CloseNow(isManagerCommand);
}
