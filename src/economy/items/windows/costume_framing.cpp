/*
 * Dresses a figure in a costume, then scales and shifts the figure by the place that suits the
 * costume's part.
 */
#include "economy/items/windows/costume_framing.h"

#include "disciples/looks/skin_struct.h"
#include "economy/shops/goods.h"
#include "engine/figures/figure.h"
#include "engine/ui/rect.h"
#include "ui/kit/widget.h"

void CostumeFraming::Show(Figure& figure, const 服装& costume) const {
  SetShown(figure, true);
  // The costume is put on before a place is chosen: the answer decides whether clothes take
  // plainClothes or whole.
  const bool hasTX = costume.ShowSkeleton(figure);
  const std::string part = SkinStruct::Get(costume.skinName).部位;
  const CostumePlace place = part == "toufa"                    ? hair
                             : part == "yanj" || part == "meim" ? face
                             : part == "yifu" && !hasTX         ? plainClothes
                                                                : whole;
  figure.object().setLocalScale({place.scale, place.scale, place.scale});
  Rect::of(figure.object()).setAnchoredPosition({0, place.y});
}
