/*
 * Draws what a camera sees into an off-screen target and writes such targets as PNG files. The
 * Capture without a size takes the camera's own pixels and passes them to the other, which keeps
 * its last target per game. Saving is a separate step on the target handed in, so it has to come
 * before the next capture of that size.
 */
#include "toolkit/files/captures.h"

#include <filesystem>

#include "core/per_game.h"
#include "engine/base/date.h"
#include "engine/camera/camera.h"
#include "engine/draw/culling.h"
#include "engine/draw/target.h"
#include "engine/files/files.h"

namespace CameraTools {

static PerGame<std::shared_ptr<Target>> renderTexture;

std::shared_ptr<Target> Capture(const Camera& camera, std::optional<LayerMask> tempCullingMask) {
  return Capture(camera, {toInt(camera.pixels().x), toInt(camera.pixels().y)}, tempCullingMask);
}

std::shared_ptr<Target> Capture(const Camera& camera, IntVec2 renderTextureSize,
                                std::optional<LayerMask> tempCullingMask) {
  if (renderTextureSize.x < 1 || renderTextureSize.y < 1) throw std::invalid_argument("A capture needs a size");
  std::shared_ptr<Target>& target = *renderTexture;
  // Whoever still holds a target of another size keeps it, as ownership is shared.
  if (!target || target->size() != renderTextureSize) target = std::make_shared<Target>(renderTextureSize);

  // As high as the camera's own view; the width follows the size.
  const Vec2 pixels = target->picture()->size, middle = camera.view().center();
  // Pixels per unit of the world, camera.size being half the height: 200 by 100 pixels and a size
  // of 5 give 10, and an area of 20 by 10 units.
  const float scale = pixels.y / (2 * camera.size);
  const Area seen{middle - pixels / (2 * scale), middle + pixels / (2 * scale)};
  const Affine view{{scale, 0}, {0, scale}, -seen.min * scale};
  auto paint = [&](Batch& batch) { drawLayers(batch, view, seen, tempCullingMask.value_or(allLayers)); };
  // Paints again as long as finish() answers true, so the picture returned comes from the last
  // pass.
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
  const Date now = Date::now();
  // The last number is the milliseconds, multiplied before the division because whole numbers
  // would otherwise give 0: half a second gives 500.
  const std::string file = format("{0}{1}{2} _Capture.png", folder, now.text("yyyy_M_d H-mm-ss"),
                                  now.ticks % Date::second * 1000 / Date::second);
  if (!source.image().savePng(file)) return std::nullopt;
  logDebug("保存PNG图片：{0}", file);
  return file;
}

}  // namespace CameraTools
