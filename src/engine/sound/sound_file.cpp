#include "engine/sound/sound_file.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace engine {
namespace {

struct Close {
  void operator()(FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<FILE, Close>;

class Wave : public SoundFile {
 public:
  explicit Wave(File file) : file_(std::move(file)) {}

  bool readHead() {
    char word[4];
    uint32_t size = 0;
    if (!next(word, 4) || std::memcmp(word, "RIFF", 4) || !next(&size, 4) || !next(word, 4) ||
        std::memcmp(word, "WAVE", 4))
      return false;
    while (next(word, 4) && next(&size, 4)) {
      if (!std::memcmp(word, "data", 4)) {
        begin_ = std::ftell(file_.get());
        if (channels) frames = size / 2 / static_cast<size_t>(channels);
        return channels && rate;
      }
      struct {
        uint16_t coding, channels;
        uint32_t rate, bytesEachSecond;
        uint16_t frameBytes, bits;
      } format;
      long rest = size + (size & 1);
      if (!std::memcmp(word, "fmt ", 4)) {
        if (size < sizeof format || !next(&format, sizeof format)) return false;
        if (format.coding != 1 || format.bits != 16 || format.channels < 1 || format.channels > 2) return false;
        channels = format.channels;
        rate = static_cast<int>(format.rate);
        rest -= sizeof format;
      }
      if (std::fseek(file_.get(), rest, SEEK_CUR)) return false;
    }
    return false;
  }

  size_t read(int16_t* to, size_t count) override {
    size_t got = std::fread(to, 2 * static_cast<size_t>(channels), std::min(count, frames - at_), file_.get());
    at_ += got;
    return got;
  }
  void rewind() override {
    std::fseek(file_.get(), begin_, SEEK_SET);
    at_ = 0;
  }

 private:
  bool next(void* to, size_t bytes) { return std::fread(to, bytes, 1, file_.get()) == 1; }

  File file_;
  long begin_ = 0;
  size_t at_ = 0;
};

class Vorbis : public SoundFile {
 public:
  ~Vorbis() override {
    if (rate) ov_clear(&stream_);
  }

  bool open(const std::string& path) {
    if (ov_fopen(path.c_str(), &stream_)) return false;
    const vorbis_info* info = ov_info(&stream_, -1);
    rate = static_cast<int>(info->rate);
    channels = info->channels;
    frames = static_cast<size_t>(std::max<ogg_int64_t>(0, ov_pcm_total(&stream_, -1)));
    return channels <= 2;
  }

  size_t read(int16_t* to, size_t count) override {
    size_t frameBytes = 2 * static_cast<size_t>(channels), bytes = count * frameBytes, got = 0;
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
  OggVorbis_File stream_{};
};

}  // namespace

std::unique_ptr<SoundFile> SoundFile::open(const std::string& path) {
  if (path.ends_with(".ogg")) {
    auto file = std::make_unique<Vorbis>();
    return file->open(path) ? std::move(file) : nullptr;
  }
  File opened(std::fopen(path.c_str(), "rb"));
  if (!opened) return nullptr;
  auto file = std::make_unique<Wave>(std::move(opened));
  return file->readHead() ? std::move(file) : nullptr;
}

}  // namespace engine
