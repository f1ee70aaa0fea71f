// Plain text files and pictures on the disk, for tools. They block, and know nothing of the saves' batches.
#pragma once

#include "core/game.h"
#include "engine/world/layers.h"

namespace engine {
class Target;
}

// UTF-8; none, with a debug line, when it cannot be read.
std::optional<std::string> ReadTextFile(const std::string& path);

// A name holds no separator and no "..". Failures are logged.
namespace PersistentDataPathFileIO {

bool SaveFile(const std::string& path, const std::string& name, std::string_view info);  // appends a line
std::optional<std::string> LoadFile(const std::string& path, const std::string& name);
std::optional<std::vector<std::string>> GetAllFilesName(const std::string& path);

}  // namespace PersistentDataPathFileIO

namespace CameraTools {

// What a camera sees of the world. Captures of one size share their target: the later overwrites the earlier.
std::shared_ptr<Target> Capture(const Camera& camera, std::optional<LayerMask> tempCullingMask = {});
std::shared_ptr<Target> Capture(const Camera& camera, IntVec2 renderTextureSize,
                                std::optional<LayerMask> tempCullingMask = {});

// As PNG in "_截图/" of the data folder. Answers the file, none when it could not be written.
std::optional<std::string> SaveRenderTextureFile(const Target& source);

}  // namespace CameraTools

namespace ApplicationTools {

// 1, 0 or -1: "1.10" is above "1.9", "1.0" below "1.0.0". None for a part that is no whole number.
std::optional<int> VersionCompare(std::string_view versionCode1, std::string_view versionCode2);

}  // namespace ApplicationTools
