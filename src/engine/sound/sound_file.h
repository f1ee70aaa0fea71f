// Reads sound files piece by piece: WAV with 16 bits, and Ogg Vorbis.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

namespace engine {

class SoundFile {
 public:
  // None when there is no such file or it is neither of the two.
  static std::unique_ptr<SoundFile> open(const std::string& path);
  virtual ~SoundFile() = default;

  int rate = 0, channels = 0;
  size_t frames = 0;  // one frame: a sample for each channel
  double seconds() const { return rate ? static_cast<double>(frames) / rate : 0; }

  // Fewer than asked for only at the end.
  virtual size_t read(int16_t* to, size_t frames) = 0;
  virtual void rewind() = 0;
};

}  // namespace engine
