/*
 * Gives each layer name a number by its place in a list, so that masks can be built from names.
 */
#include "engine/world/layers.h"

#include "engine/base/text.h"
#include "engine/run/app.h"
#include "engine/world/object.h"

namespace engine {
namespace {

std::vector<std::string> names;

[[maybe_unused]] const int service = App::service({}, [] { names.clear(); });

}  // namespace

int Layers::number(std::string_view layer) {
  if (layer.empty()) return 0;
  std::optional<int64_t> found = parseInt(layer);
  if (!found) {
    auto index = std::ranges::find(names, layer) - names.begin();
    if (index == std::ssize(names)) names.emplace_back(layer);
    // The first name gets 31 and the 31st gets 1; 0 stays for no layer, so one more name throws.
    found = index < count - 1 ? count - 1 - index : -1;
  }
  if (*found < 0 || *found >= count) throw std::out_of_range(format("There is no room for the layer {0}", layer));
  return static_cast<int>(*found);
}

bool Layers::holds(LayerMask layers, const Object& object) { return layers & mask(object.layer); }

}  // namespace engine
