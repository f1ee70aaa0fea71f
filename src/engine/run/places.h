// Where the source tree and its build lie on the machine that made this program; for whoever runs it from there.
#pragma once

namespace engine::places {

extern const char* const assets;
extern const char* const built;

}  // namespace engine::places
