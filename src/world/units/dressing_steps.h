// The changes of clothes of `SkeletonAnimator` as steps of a longer routine. Each dresses in its first step and then
// yields once; `how` is what the form without "Async" takes after the figure.
#pragma once

#include "world/units/skeleton_animator.h"

inline Routine ChangeClothesAsync(Ref<SkeletonAnimator> animator, std::vector<std::string> skinsName) {
  if (animator) animator->ChangeClothes(skinsName);
  co_yield 1;
}

template <class... How>
Routine ChangeClothesAsync(Ref<Figure> figure, How... how) {
  if (figure) SkeletonAnimator::ChangeClothes(*figure, how...);
  co_yield 1;
}

template <class... How>
Routine ChangeClothesUIAsync(Ref<Figure> figure, How... how) {
  if (figure) SkeletonAnimator::ChangeClothesUI(*figure, how...);
  co_yield 1;
}
