// Plain text files on the disk, for tools. They block, and know nothing of the saves' batches.
#pragma once

#include "core/game.h"

// UTF-8; none, with a debug line, when it cannot be read.
std::optional<std::string> ReadTextFile(const std::string& path);

// A name holds no separator and no "..". Failures are logged.
namespace PersistentDataPathFileIO {

bool SaveFile(const std::string& path, const std::string& name, std::string_view info);  // appends a line
std::optional<std::string> LoadFile(const std::string& path, const std::string& name);
std::optional<std::vector<std::string>> GetAllFilesName(const std::string& path);

}  // namespace PersistentDataPathFileIO
