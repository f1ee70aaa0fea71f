/*
 * Turns the authored grounds into numbered layers with their edge pictures loaded, and finds the
 * layer of a tile. The layers point into `grounds`, so after that list changes onFieldsRead() must
 * run again before they are used.
 */
#include "engine/tilemap/ground_set.h"

#include "engine/assets/resources.h"
#include "engine/base/log.h"

namespace engine {

REFLECT(GroundSet) { AUTHORED(grounds, bank, patches); }

void GroundSet::onFieldsRead() {
  layers_.assign(1, {});
  auto add = [&](const std::string& name, const Ground* ground) {
    Layer layer{{}, ground};
    // The bank never lies whole: it only shows beside water.
    for (int number = 1; number < (ground ? 16 : 15); ++number) {
      std::string path = format("{0}_边{1:00}", name, number);
      layer.pieces[static_cast<size_t>(number)] = Resources::load<Picture>(path);
      if (!layer.pieces[static_cast<size_t>(number)]) logError("{0}: no picture {1}", assetPath(), path);
    }
    layers_.push_back(layer);
  };
  bankLayer_ = 0;
  for (const Ground& ground : grounds) {
    if (!ground.tile) {
      logError("{0}: a ground without a tile", assetPath());
      continue;
    }
    // A layer's number is also its height: two waters get 1 and 2, the bank 3, the first land 4.
    // Without a bank, bankLayer_ stays 0.
    if (!ground.water && !bankLayer_ && !bank.empty()) {
      bankLayer_ = static_cast<int>(layers_.size());
      add(bank, nullptr);
    }
    add(ground.tile->assetPath(), &ground);
  }
}

int GroundSet::layerOf(const Picture* tile) const {
  for (size_t i = 1; tile && i < layers_.size(); ++i)
    if (layers_[i].ground && layers_[i].ground->tile == tile) return static_cast<int>(i);
  return 0;
}

}  // namespace engine
