// A picture of each window and each scene, taken when it is first seen at rest.
#pragma once

#include <set>
#include <string>

#include "core/game.h"

namespace engine {
class Driver;
}

class Album {
 public:
  Album(Driver& game, std::string folder) : game_(game), folder_(std::move(folder)) {}  // no folder: no pictures

  void Look();  // when it is something new, the game runs on for a moment

 private:
  Driver& game_;
  std::string folder_;
  std::set<std::string> taken_;
};
