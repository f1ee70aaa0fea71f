// Shows a figure in a costume, placed so that the costume's part is what one sees. Each template has places of its own:
//
//   <framing>
//     <plainClothes scale="2.5" y="-57"/><hair scale="1.7" y="-127"/><face scale="3" y="-283"/><whole scale="1.7" y="-57"/>
//   </framing>
#pragma once

#include "core/game.h"

class 服装;

struct CostumePlace {
  float scale = 1, y = 0;
  RECORD(CostumePlace, scale, y)
};

struct CostumeFraming {
  CostumePlace plainClothes, hair, face, whole;  // eyes and brows come close; clothes with an effect show whole
  RECORD(CostumeFraming, plainClothes, hair, face, whole)

  void Show(Figure& figure, const 服装& costume) const;
};
