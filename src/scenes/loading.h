// Changes of scene after the first one lead through the scene "Loading":
//
//   Loading::LoadScene("World_S1", [] { ShowWelcome(); });     // runs once, in the new scene
#pragma once

#include "core/game.h"

// A percentage and its bar. They only ever climb, and as fast on a slow machine as on a quick one.
class LoadingBar {
 public:
  LoadingBar(Ref<Text> text, Ref<Image> bar) : text_(text), bar_(bar) {}
  int shown() const { return currentProgress; }
  void JumpTo(int percent);
  // Follows a load from this percentage on.
  Routine Follow(std::shared_ptr<SceneLoad> load, int from);

 private:
  Ref<Text> text_;
  Ref<Image> bar_;
  int currentProgress = 0;
};

class Loading : public Component {
 public:
  CLASS(Loading, Component)

  static inline Event<void()> leaving;  // the old scene still stands

  Ref<Text> loadingText;
  Ref<Image> loadingImage;

  // Throws for an action whose owner ends with this scene: it could never run.
  static void LoadScene(const std::string& nextSceneName, Callback<void()> action = nullptr);

  void onStart() override;

 private:
  Routine LoadingScene();

  static std::string nextSceneName_;
  static Callback<void()> onLoadEnd;
};
