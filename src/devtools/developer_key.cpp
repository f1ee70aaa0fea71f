/*
 * Keeps a wish that F1 flips, and brings the tools in line with it.
 */
#include "devtools/developer_key.h"

#include "core/developer.h"
#include "engine/assets/resources.h"
#include "engine/input/input.h"

REFLECT(DeveloperKey) {}

void DeveloperKey::onFrame() {
  if (!developerBuild) return;
  if (Input::pressed("F1")) wanted_ = !wanted_;
  // Tested in each frame, so an emptied tools_ is filled again while wanted.
  if (wanted_ && !tools_) tools_ = Resources::loadTemplate("UI/DeveloperTools")->clone();
  if (!wanted_ && tools_) tools_->destroy();
}
