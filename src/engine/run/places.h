// Where things lie on this machine.
#pragma once

#include <string>

namespace engine::places {

// What belongs to a program that is run where it was built.
extern const std::string built, assets;

// Both end with a "/", or are empty when the system does not tell.
std::string program();               // on a phone that is empty: its package is read by plain names
std::string data(const char* game);  // the player's own, made if it is not there

}  // namespace engine::places
