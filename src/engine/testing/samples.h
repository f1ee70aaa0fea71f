// Fills in what the game's code would: <Sample> in templates stands for it. Only programs that link this know the
// class; the game passes it over.
#pragma once

#include <string>

#include "engine/world/component.h"

namespace engine {

// Values with "|" go to the copies in turn.
class Sample : public Component {
 public:
  CLASS(Sample, Component)

  std::string text, picture, colour, amount, active, data, animation, skins;
  int copies = 0;
};

// A copy of a template with its samples filled in, itself a template: read it, or clone it into the scene. The
// caller's, to be given to World::discard.
Object* withSamples(const Object& tree);

}  // namespace engine
