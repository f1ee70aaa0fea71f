/*
 * Reads, appends and lists plain files, captures a camera's view as a picture, and compares
 * version numbers. The functions that take a file name check it before they touch the disk, and
 * LoadFile then reads through ReadTextFile. Trouble with the disk is answered with none or false,
 * while a capture without a size throws. The only state kept between calls is the last capture's
 * target.
 */
#include "toolkit/files/file_tools.h"

#include <filesystem>
#include <fstream>

#include "core/per_game.h"
#include "engine/base/date.h"
#include "engine/camera/camera.h"
#include "engine/draw/culling.h"
#include "engine/draw/target.h"
#include "engine/files/files.h"

std::optional<std::string> ReadTextFile(const std::string& path) {
  const auto bytes = readWhole(path);
  if (!bytes) {
    logDebug("{0} cannot be read", path);
    return std::nullopt;
  }
  // The byte order mark is no part of the text; it is cut off before the rest is cleaned.
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  return cleanUtf8(std::string_view(*bytes).substr(bytes->starts_with(mark) ? mark.size() : 0));
}

namespace PersistentDataPathFileIO {

static bool Allowed(const std::string& name) {
  if (Files::validName(name)) return true;
  logError("{0} is no name for a file", name);
  return false;
}

bool SaveFile(const std::string& path, const std::string& name, std::string_view info) {
  if (!Allowed(name)) return false;
  // Creates the file when it is absent, but not its folder. Binary mode keeps the line end a
  // single byte on each platform.
  std::ofstream file(path + "//" + name, std::ios::app | std::ios::binary);
  file << info << '\n';
  // Written bytes may wait in the stream's buffer until now, so the test has to follow the close.
  // A failed opening or writing leaves its mark on the stream as well, and one test covers all
  // three.
  file.close();
  if (!file) logError("{0}//{1} cannot be written", path, name);
  return !file.fail();
}

std::optional<std::string> LoadFile(const std::string& path, const std::string& name) {
  return Allowed(name) ? ReadTextFile(path + "//" + name) : std::nullopt;
}

// The try spans the whole body because both opening the folder and stepping through it can throw.
// An empty folder gives an empty list, a missing one gives none.
std::optional<std::vector<std::string>> GetAllFilesName(const std::string& path) try {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(path))
    if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
  // A directory is listed in no particular order; sorting makes the answer repeatable.
  std::sort(names.begin(), names.end());
  return names;
} catch (const std::filesystem::filesystem_error& error) {
  logDebug("{0}", error.what());
  return std::nullopt;
}

}  // namespace PersistentDataPathFileIO

namespace CameraTools {

static PerGame<std::shared_ptr<Target>> renderTexture;

std::shared_ptr<Target> Capture(const Camera& camera, std::optional<LayerMask> tempCullingMask) {
  return Capture(camera, {toInt(camera.pixels().x), toInt(camera.pixels().y)}, tempCullingMask);
}

std::shared_ptr<Target> Capture(const Camera& camera, IntVec2 renderTextureSize,
                                std::optional<LayerMask> tempCullingMask) {
  if (renderTextureSize.x < 1 || renderTextureSize.y < 1) throw std::invalid_argument("A capture needs a size");
  std::shared_ptr<Target>& target = *renderTexture;
  // The target is made at the first capture and replaced only when the size differs.
  if (!target || target->size() != renderTextureSize) target = std::make_shared<Target>(renderTextureSize);

  // As high as the camera's own view; the width follows the size.
  const Vec2 pixels = target->picture()->size, middle = camera.view().center();
  // The height alone sets the scale: at 100 pixels and a camera.size of 5 it is 10, so a width of
  // 300 pixels shows 30 units.
  const float scale = pixels.y / (2 * camera.size);
  const Area seen{middle - pixels / (2 * scale), middle + pixels / (2 * scale)};
  // Shifts the lower corner of the seen area to pixel 0, 0; the shift is in pixels, hence the
  // factor.
  const Affine view{{scale, 0}, {0, scale}, -seen.min * scale};
  auto paint = [&](Batch& batch) { drawLayers(batch, view, seen, tempCullingMask.value_or(allLayers)); };
  // Each true from finish() asks for one more pass over the same target.
  do target->draw(camera.background, paint);
  while (PictureStore::finish());
  return target;
}

std::optional<std::string> SaveRenderTextureFile(const Target& source) {
  const std::string folder = Files::folder() + "_截图/";
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) {
    logError("{0} cannot be made: {1}", folder, error.message());
    return std::nullopt;
  }
  // The clock is read once, so that the seconds and the milliseconds in the name belong to the
  // same moment.
  const Date now = Date::now();
  const std::string file = format("{0}{1}{2} _Capture.png", folder, now.text("yyyy_M_d H-mm-ss"),
                                  now.ticks % Date::second * 1000 / Date::second);
  if (!source.image().savePng(file)) return std::nullopt;
  logDebug("保存PNG图片：{0}", file);
  return file;
}

}  // namespace CameraTools

static std::optional<std::vector<int64_t>> VersionParts(std::string_view version) {
  std::vector<int64_t> parts;
  for (std::string_view part : split(version, '.')) {
    const auto number = parseInt(part);
    if (!number) return std::nullopt;
    parts.push_back(*number);
  }
  return parts;
}

std::optional<int> ApplicationTools::VersionCompare(std::string_view versionCode1, std::string_view versionCode2) {
  const auto first = VersionParts(versionCode1), second = VersionParts(versionCode2);
  if (!first || !second) return std::nullopt;
  // Vectors compare part by part, and a shorter one that agrees so far is the lesser. "1.2"
  // against "1.10" compares 2 with 10, which gives 0 - 1 = -1.
  return (*first > *second) - (*first < *second);
}
