// What the name of a skin says: "toufa/gg_1_2_toufa_3" is the third rare hair of a man.
#pragma once

#include <string>
#include <string_view>

#include "core/game.h"

ENUM(BodyType, Man, Woman, Animal, SpecialMan, SpecialWoman)
ENUM(SkinQuality, 普通 = 1, 稀有, 超级稀有, 炫彩)

struct SkinStruct {
  std::string skinName;
  int 文件编号 = 0;
  std::string 性别Str;  // "gg" a man, "mm" a woman, else the name of a special disciple
  SkinQuality quality{};
  int Number = 0;
  std::string 部位;  // before the slash

  BodyType bodyType() const;
  const std::string& CNName() const;  // as players read it

  // A malformed name keeps what could be read of it; `debug` logs what is wrong.
  static SkinStruct Get(std::string_view skinName, bool debug = true);
};
