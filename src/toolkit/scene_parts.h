// Small components that any scene may carry.
#pragma once

#include "core/game.h"

// Its object, a root, outlives the scene.
class DoNotDestroyGameobject : public Component {
 public:
  CLASS(DoNotDestroyGameobject, Component)
  void onWake() override;
};

// Reads a shipped text, "texts/<fileName>.dotx".
class DotxLoad : public Component {
 public:
  CLASS(DotxLoad, Component)
  std::string fileName = "隐私政策";
  std::string fileContent;
  void onWake() override;
};
