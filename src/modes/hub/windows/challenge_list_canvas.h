// The base of the first page of a challenge. It opens from the hub, and again over the stage after a fight.
#pragma once

#include "ui/framework/instant_canvas.h"

class ChallengeListCanvas : public InstantCanvas {
 public:
  void CloseBtnOnClick() {
    closeOnClickCallback();
    if (isOpen) Close();  // the way home has cleared all windows itself
  }

 protected:
  Callback<void()> closeOnClickCallback;
};
