// The year beast cannot be killed: whenever its health is spent it is back at once, one rank higher.
#pragma once

#include "world/units/body_kinds.h"

class 年兽Body : public Animal {
  CLASS(年兽Body, Animal)
 public:
  std::vector<Color> colors;  // of its bar, rank after rank

  Color currentHealthColor() const { return ColorOf(0); }
  Color currentBGHealthColor() const { return ColorOf(1); }  // the next rank shows beneath

  void onStart() override;

 private:
  Color ColorOf(int ranksAhead) const;
  bool RiseInRank();  // false at the top
  void ComeBack();
};
