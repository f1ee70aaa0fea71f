// On a window's top object: large things that only its Show puts in. They load with the template, in the background,
// and not in the frame that first draws them.
#include "core/game.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure.h"

class FetchAhead : public Component {
  CLASS(FetchAhead, Component)
 public:
  std::vector<const Picture*> pictures;
  std::vector<FigureData*> figures;

  bool Ready() const {
    bool ready = true;
    for (const Picture* picture : pictures) ready &= !picture || picture->prepare();
    for (FigureData* figure : figures) {
      if (!figure) continue;
      for (const FigureSkin::Piece& piece : figure->look().pieces())
        ready &= !piece.picture || piece.picture->prepare();
    }
    return ready;
  }
};

REFLECT(FetchAhead) { AUTHORED(pictures, figures); }

[[maybe_unused]] static const int asked = Resources::beforeShowing([](const Object& tree) {
  const auto ahead = tree.get<FetchAhead>();
  return !ahead || ahead->Ready();
});
