// Pictures of what a camera sees.
#pragma once

#include "core/game.h"
#include "engine/world/layers.h"

namespace engine {
class Target;
}

namespace CameraTools {

// What a camera sees of the world. Captures of one size share their target: the later overwrites the earlier.
std::shared_ptr<Target> Capture(const Camera& camera, std::optional<LayerMask> tempCullingMask = {});
std::shared_ptr<Target> Capture(const Camera& camera, IntVec2 renderTextureSize,
                                std::optional<LayerMask> tempCullingMask = {});

// As PNG in "_截图/" of the data folder. Answers the file, none when it could not be written.
std::optional<std::string> SaveRenderTextureFile(const Target& source);

}  // namespace CameraTools
