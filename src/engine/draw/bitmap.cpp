/*
 * Writes and reads bitmaps as PNG files through libpng's simplified interface, four bytes a pixel.
 */
#include <png.h>

#include "engine/base/log.h"
#include "engine/draw/target.h"

namespace engine {
namespace {

png_image described(IntVec2 size) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.format = PNG_FORMAT_RGBA;
  png.width = static_cast<png_uint_32>(size.x);
  png.height = static_cast<png_uint_32>(size.y);
  return png;
}

}  // namespace

bool Bitmap::savePng(const std::string& file) const {
  png_image png = described(size);
  // A stride of 0 means rows without gaps, so `pixels` must hold size.x * size.y entries.
  if (png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr)) return true;
  logError("{0} cannot be written: {1}", file, png.message);
  return false;
}

Bitmap Bitmap::loadPng(const std::string& file) {
  png_image png = described({});
  if (!png_image_begin_read_from_file(&png, file.c_str())) return {};
  // The call above put the file's own format here. Set to RGBA again, libpng converts while
  // reading and the size below fits.
  png.format = PNG_FORMAT_RGBA;
  Bitmap read{{static_cast<int>(png.width), static_cast<int>(png.height)}, {}};
  read.pixels.resize(PNG_IMAGE_SIZE(png) / sizeof(uint32_t));
  if (!png_image_finish_read(&png, nullptr, read.pixels.data(), 0, nullptr)) return {};
  return read;
}

}  // namespace engine
