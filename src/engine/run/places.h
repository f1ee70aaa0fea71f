// Where things lie on this machine.
#pragma once

#include <string>

namespace engine::places {

// The source tree and its build where this program was made; for whoever runs it from there.
extern const char* const assets;
extern const char* const built;

// Both end with a "/", or are empty when the system does not tell.
std::string program();               // on a phone that is empty: its package is read by plain names
std::string data(const char* game);  // the player's own, made if it is not there

}  // namespace engine::places
