// How likely a quality is, where a disciple is drawn from a list of these.
#pragma once

#include "disciples/character_data.h"

struct 品质概率 {
  ::角色品质 角色品质{};
  float 概率 = 0;
  RECORD(品质概率, 角色品质, 概率)
};
