// Dresses any figure in somebody's looks: portraits in windows, copies of a unit in fights. Units dress themselves
// (BodyAnimator::ChangeSkin).
#pragma once

#include "disciples/looks/skin_data.h"

namespace SkinDataEx {

// Without an asset a human gets the figure that his clothes belong to, an animal keeps the one it has. In windows a missing
// skin is an error line.
void ChangeClothes(const SkinData& skin, Figure& figure, FigureData* asset = nullptr);
void ChangeClothesUI(const SkinData& skin, Figure& figure, FigureData* asset = nullptr, bool hasHead = true);

// For a part that is shown by itself: the hands come with the head, and would hang in the air.
void WearWithoutHands(Figure& figure, FigureSkin skin);

}  // namespace SkinDataEx

// One set of parts with its shine, all from one asset. Nothing without an asset.
namespace HumanSinDataEx {

void ChangeClothes(const HumanSkinData& parts, Figure& figure, FigureData* asset);
void ChangeClothesUI(const HumanSkinData& parts, Figure& figure, FigureData* asset, bool addHead);

}  // namespace HumanSinDataEx
