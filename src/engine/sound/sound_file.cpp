/*
 * Turns sound files into 16-bit samples, interleaved by channel, from WAVE files directly or
 * through vorbisfile. open() picks a reader by the ending of the path and hands it out only after
 * readHead() has set channels, rate and frames, on which read() relies. Both readers count in
 * frames, one sample for each channel, and read() gives 0 at the end until rewind().
 */
#include "engine/sound/sound_file.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "engine/files/shipped.h"

namespace engine {
namespace {

class Wave : public SoundFile {
 public:
  explicit Wave(const std::string& path) : file_(path) {}

  bool readHead() {
    if (!file_) return false;
    char word[4];
    uint32_t size = 0;
    if (!next(word, 4) || std::memcmp(word, "RIFF", 4) || !next(&size, 4) || !next(word, 4) ||
        std::memcmp(word, "WAVE", 4))
      return false;
    while (next(word, 4) && next(&size, 4)) {
      if (!std::memcmp(word, "data", 4)) {
        begin_ = file_.place();
        // 176400 bytes in stereo are 44100 frames. Without channels nothing is divided and the
        // next line refuses the file, so the format has to come before the data.
        if (channels) frames = size / 2 / static_cast<size_t>(channels);
        return channels && rate;
      }
      struct {
        uint16_t coding, channels;
        uint32_t rate, bytesEachSecond;
        uint16_t frameBytes, bits;
      } format;
      // Chunks are padded to an even length: one of 5 bytes takes 6. Of a format chunk of 18
      // bytes, 16 are read below and 2 are left to skip.
      long rest = size + (size & 1);
      if (!std::memcmp(word, "fmt ", 4)) {
        if (size < sizeof format || !next(&format, sizeof format)) return false;
        if (format.coding != 1 || format.bits != 16 || format.channels < 1 || format.channels > 2) return false;
        channels = format.channels;
        rate = static_cast<int>(format.rate);
        rest -= sizeof format;
      }
      if (!file_.seek(file_.place() + rest)) return false;
    }
    return false;
  }

  size_t read(int16_t* to, size_t count) override {
    const size_t frameBytes = 2 * static_cast<size_t>(channels);
    // Stops at the last frame of the data, or chunks that follow it would be heard as sound.
    const size_t got = file_.read(to, frameBytes * std::min(count, frames - at_)) / frameBytes;
    at_ += got;
    return got;
  }
  void rewind() override {
    file_.seek(begin_);
    at_ = 0;
  }

 private:
  bool next(void* to, size_t bytes) { return file_.read(to, bytes) == bytes; }

  ShippedFile file_;
  int64_t begin_ = 0;
  size_t at_ = 0;
};

class Vorbis : public SoundFile {
 public:
  explicit Vorbis(const std::string& path) : file_(path) {}
  ~Vorbis() override {
    // The rate is set only once the stream is open, so it tells whether there is one to clear.
    if (rate) ov_clear(&stream_);
  }

  bool readHead() {
    if (!file_ || ov_open_callbacks(&file_, &stream_, nullptr, 0, {readSome, seek, nullptr, tell})) return false;
    const vorbis_info* info = ov_info(&stream_, -1);
    rate = static_cast<int>(info->rate);
    channels = info->channels;
    frames = static_cast<size_t>(std::max<ogg_int64_t>(0, ov_pcm_total(&stream_, -1)));
    return channels <= 2;
  }

  size_t read(int16_t* to, size_t count) override {
    size_t frameBytes = 2 * static_cast<size_t>(channels), bytes = count * frameBytes, got = 0;
    // One ov_read often gives less than asked, so it is repeated until count is reached or the
    // stream ends.
    while (got < bytes) {
      int part = 0;
      long more = ov_read(&stream_, reinterpret_cast<char*>(to) + got,
                          static_cast<int>(std::min<size_t>(bytes - got, 1 << 20)), 0, 2, 1, &part);
      if (more == OV_HOLE) continue;  // damaged: what follows may be whole
      if (more <= 0) break;
      got += static_cast<size_t>(more);
    }
    return got / frameBytes;
  }
  void rewind() override { ov_pcm_seek(&stream_, 0); }

 private:
  static size_t readSome(void* to, size_t size, size_t count, void* file) {
    return static_cast<ShippedFile*>(file)->read(to, size * count) / size;
  }
  static int seek(void* from, ogg_int64_t offset, int origin) {
    ShippedFile& file = *static_cast<ShippedFile*>(from);
    // ShippedFile seeks from the start, so the origin is added: at place 100, an offset of -20
    // from SEEK_CUR gives 80.
    return file.seek(offset + (origin == SEEK_CUR ? file.place() : origin == SEEK_END ? file.size() : 0)) ? 0 : -1;
  }
  static long tell(void* file) { return static_cast<long>(static_cast<ShippedFile*>(file)->place()); }

  ShippedFile file_;
  OggVorbis_File stream_{};
};

template <class Format>
std::unique_ptr<SoundFile> openAs(const std::string& path) {
  auto file = std::make_unique<Format>(path);
  return file->readHead() ? std::move(file) : nullptr;
}

}  // namespace

std::unique_ptr<SoundFile> SoundFile::open(const std::string& path) {
  return path.ends_with(".ogg") ? openAs<Vorbis>(path) : openAs<Wave>(path);
}

}  // namespace engine
