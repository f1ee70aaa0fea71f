// A picture of each window and each scene, taken when it is first seen at rest.
#pragma once

#include "regular.h"

class Album {
 public:
  Album(Driver& game, std::string folder) : game_(game), folder_(std::move(folder)) {}  // no folder: no pictures

  void Look();                           // at something new the game runs on for a moment
  void TakePage(std::string_view page);  // a tab or an inner panel of the window on top
  bool Lacks(const std::string& window) const { return !folder_.empty() && !windows_.contains(window); }
  std::string Summary() const;  // names the windows that are not in it

 private:
  struct Motif {
    std::string name;  // empty: nothing worth a picture
    double rest = 0;   // seconds until it has settled
  };

  Motif InView() const;
  void Take(const std::string& name);

  Driver& game_;
  std::string folder_;
  Names pictures_, windows_;
};
