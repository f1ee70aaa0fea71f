// Dresses any figure in somebody's looks: portraits in windows, copies of a unit in fights. Units dress themselves
// (BodyAnimator::ChangeSkin).
#pragma once

#include "disciples/skin_data.h"

namespace engine {
class Figure;
}

namespace SkinDataEx {

// Without an asset a human gets the figure that his clothes belong to, an animal keeps the one it has. In windows a missing
// skin is an error line.
void ChangeClothes(const SkinData& skin, Figure& figure, FigureData* asset = nullptr);
void ChangeClothesUI(const SkinData& skin, Figure& figure, FigureData* asset = nullptr);

}  // namespace SkinDataEx
