/*
 * Names every field that Material takes from Look as authored, for its reflection.
 */
#include "engine/draw/material.h"

namespace engine {

REFLECT(Material) { AUTHORED(effect, additive, tint, radius, time, center, offset); }

}  // namespace engine
