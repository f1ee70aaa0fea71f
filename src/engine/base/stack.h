// Where an exception was thrown. By the time it is caught and logged, the stack that would tell is gone.
#pragma once

#include <exception>
#include <string>

namespace engine {

// One line for each call, the innermost first; empty where the platform does not tell.
std::string stackOf(const std::exception_ptr& exception);

}  // namespace engine
