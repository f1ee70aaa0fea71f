// Every window of the game, for tools that look at all of them. A new one is found by itself and opens as its template has
// it; a line in openings.cpp shows it with real data.
#pragma once

#include "devtools/testing/grown_sect.h"

struct Opening {
  std::string window;
  std::function<void()> open;
  std::string_view scene = "Main";
};

// Once, before the windows are asked for: some belong to a building.
void BuildHalls(GrownSect& game);
std::vector<Opening> EveryWindow(const GrownSect& game);  // those of "Main" first
