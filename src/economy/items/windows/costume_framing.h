// Shows a figure in a costume, placed so that the costume's part is what one sees. Each template has places of its own:
//
//   <framing><plainClothes scale="2.5" y="-57"/><head scale="1.7" y="-127"/><whole scale="1.7" y="-57"/></framing>
#pragma once

#include "core/game.h"

class 服装;

struct CostumePlace {
  float scale = 1, y = 0;
  RECORD(CostumePlace, scale, y)
};

struct CostumeFraming {
  CostumePlace plainClothes, head, whole;  // clothes with an effect show whole
  RECORD(CostumeFraming, plainClothes, head, whole)

  void Show(Figure& figure, const 服装& costume) const;
};
