#include "engine/sound/speaker.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <numbers>
#include <thread>

#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/run/app.h"
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/sound/sound_file.h"

namespace engine {

REFLECT(AudioClip) {}

namespace {

constexpr double longestDecoded = 15;  // seconds; what is longer is music and gets streamed

// A wave that is cut off clicks. So what is stopped is turned down, which the mixer does gradually, and ends a little later.
using Clock = std::chrono::steady_clock;
constexpr auto fadeTime = std::chrono::milliseconds(100);
constexpr auto musicFadeTime = std::chrono::milliseconds(600);

ALenum formatOf(const SoundFile& file) { return file.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

// Music on its way from the file to the card. The thread below fills the queue; everyone may stop it.
struct Stream {
  static constexpr int pieces = 4;  // of half a second each

  std::string path;
  ALuint source = 0;
  std::atomic<bool> loop{false}, stopped{false}, ended{false};
  Clock::time_point faded;  // written before `stopped`
  float loudness = 0;       // likewise

  // The thread's own.
  std::unique_ptr<SoundFile> file;
  std::array<ALuint, pieces> buffers{};
  bool read = false;  // to its end

  void fill(std::vector<int16_t>& samples) {
    if (!file) {
      file = SoundFile::open(path);
      if (!file) {
        ended = true;
        return;
      }
      alGenBuffers(pieces, buffers.data());
      for (ALuint buffer : buffers) queue(buffer, samples);
    }
    ALint done = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
    while (done-- > 0) {
      ALuint buffer = 0;
      alSourceUnqueueBuffers(source, 1, &buffer);
      queue(buffer, samples);
    }
    ALint state = 0, queued = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    if (state == AL_PLAYING || stopped) return;
    if (queued == 0)
      ended = true;
    else
      alSourcePlay(source);  // at the beginning, or after the machine was too busy to keep up
  }

  void fade() {
    const std::chrono::duration<float> left = faded - Clock::now(), whole = musicFadeTime;
    alSourcef(source, AL_GAIN, loudness * std::clamp(left / whole, 0.0f, 1.0f));
  }

  void close() {
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    if (file) alDeleteBuffers(pieces, buffers.data());
    alDeleteSources(1, &source);
  }

 private:
  void queue(ALuint buffer, std::vector<int16_t>& samples) {
    size_t channels = static_cast<size_t>(file->channels), wanted = static_cast<size_t>(file->rate) / 2, got = 0;
    samples.resize(wanted * channels);
    for (bool rewound = false; got < wanted && !read; rewound = true) {
      const size_t more = file->read(samples.data() + got * channels, wanted - got);
      got += more;
      if (got == wanted) break;
      const bool hollow = rewound && more == 0;  // whatever its head claims
      // The beginning follows within the same piece, so that a loop has no seam.
      if (loop && !hollow)
        file->rewind();
      else
        read = true;
    }
    if (got == 0) return;
    alBufferData(buffer, formatOf(*file), samples.data(), static_cast<ALsizei>(got * channels * 2), file->rate);
    alSourceQueueBuffers(source, 1, &buffer);
  }
};

class Streams {
 public:
  void start() {
    ending_ = false;
    thread_ = std::thread([this] { work(); });
  }
  void stop() {
    if (!thread_.joinable()) return;
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_one();
    thread_.join();
  }
  void add(std::shared_ptr<Stream> stream) {
    {
      std::lock_guard lock(mutex_);
      added_.push_back(std::move(stream));
    }
    wake_.notify_one();
  }

 private:
  void work() {
    std::vector<std::shared_ptr<Stream>> streams;
    std::vector<int16_t> samples;
    bool fading = false;
    while (true) {
      {
        std::unique_lock lock(mutex_);
        auto news = [&] { return ending_ || !added_.empty(); };
        if (streams.empty())
          wake_.wait(lock, news);
        else
          wake_.wait_for(lock, std::chrono::milliseconds(fading ? 20 : 100), news);
        streams.insert(streams.end(), added_.begin(), added_.end());
        added_.clear();
        if (ending_) break;
      }
      fading = false;
      for (const auto& stream : streams) {
        if (stream->stopped) {
          fading = true;
          stream->fade();
        } else {
          stream->fill(samples);
        }
      }
      // Only what the main thread has let go of: it may still turn a source up or down.
      std::erase_if(streams, [](const auto& stream) {
        const bool gone = stream->stopped && Clock::now() >= stream->faded;
        if (gone) stream->close();
        return gone;
      });
    }
    for (const auto& stream : streams) stream->close();
  }

  std::thread thread_;
  std::mutex mutex_;
  std::condition_variable wake_;
  std::vector<std::shared_ptr<Stream>> added_;
  bool ending_ = false;
};

struct Slot {
  AudioClip* clip = nullptr;  // none: free
  uint32_t turn = 1;          // 0 is nobody's
  Tone tone;
  double played = 0;      // seconds of the clip; without a card this is all there is
  ALuint source = 0;      // its own, for decoded clips
  bool sounding = false;  // false while the clip is still being decoded
  std::shared_ptr<Stream> stream;
};

struct Fading {
  ALuint source;
  Clock::time_point faded;
};

struct Output {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::array<Slot, 32> slots;
  std::vector<Fading> fading;
  Streams streams;
  std::vector<AudioClip*> fresh, decoded;
};
Output& output() {
  static Output* all = new Output;
  return *all;
}

void open() {
  Output& out = output();
  if (!App::options().visible) return;
  out.device = alcOpenDevice(nullptr);
  // Tricks for headphones would colour what was mixed for two speakers. Loud sounds that meet must not clip.
  const ALCint plain[] = {ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
  if (out.device) out.context = alcCreateContext(out.device, plain);
  if (!out.context || !alcMakeContextCurrent(out.context)) {
    logDebug("no sound card, playing silently");
    if (out.context) alcDestroyContext(out.context);
    if (out.device) alcCloseDevice(out.device);
    out.device = nullptr;
    out.context = nullptr;
    return;
  }
  for (Slot& slot : out.slots) alGenSources(1, &slot.source);
  out.streams.start();
}

void apply(const Tone& tone, ALuint source) {
  alSourcef(source, AL_GAIN, tone.volume);
  alSourcef(source, AL_PITCH, std::max(tone.pitch, 0.01f));
  // Of two channels, the far one moves over. Placing both at one point would cost them half of their strength.
  constexpr float speaker = std::numbers::pi_v<float> / 6;  // to the left
  const float angles[] = {speaker * (1 - 2 * std::max(tone.side, 0.0f)),
                          -speaker * (1 + 2 * std::min(tone.side, 0.0f))};
  alSourcefv(source, AL_STEREO_ANGLES, angles);
  // A single one stands in front of the listener, on a circle.
  alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source, AL_ROLLOFF_FACTOR, 0);
  alSource3f(source, AL_POSITION, tone.side, 0, -std::sqrt(1 - tone.side * tone.side));
}

bool hasStopped(ALuint source) {
  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state == AL_STOPPED;
}

// Ends those that have faded by then.
void endFades(Clock::time_point time) {
  std::erase_if(output().fading, [time](const Fading& each) {
    if (time >= each.faded) alDeleteSources(1, &each.source);
    return time >= each.faded;
  });
}

void fadeAndReplace(ALuint& source) {
  Output& out = output();
  if (out.fading.size() >= out.slots.size()) endFades(out.fading.front().faded);  // the card has only so many
  alSourcef(source, AL_GAIN, 0);
  out.fading.push_back({source, Clock::now() + fadeTime});
  alGenSources(1, &source);
}

void silence(Slot& slot) {
  if (slot.stream) {
    slot.stream->loudness = slot.tone.volume;
    slot.stream->faded = Clock::now() + musicFadeTime;
    slot.stream->stopped = true;
    slot.stream.reset();
  } else if (slot.sounding && hasStopped(slot.source)) {
    alSourcei(slot.source, AL_BUFFER, 0);
  } else if (slot.sounding) {
    fadeAndReplace(slot.source);
  }
  slot.clip = nullptr;
  slot.sounding = false;
  ++slot.turn;
}

void close() {
  Output& out = output();
  for (Slot& slot : out.slots) silence(slot);
  out.fresh.clear();
  if (!out.device) return;
  out.streams.stop();
  endFades(Clock::time_point::max());
  for (Slot& slot : out.slots) alDeleteSources(1, &slot.source);
  for (AudioClip* clip : out.decoded) {
    alDeleteBuffers(1, &clip->buffer);
    clip->buffer = 0;
  }
  out.decoded.clear();
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(out.context);
  alcCloseDevice(out.device);
  out.context = nullptr;
  out.device = nullptr;
}

// Decodes a short clip in the background, once.
void decode(AudioClip& clip) {
  if (!output().device || clip.streamed || clip.buffer || clip.decoding) return;
  clip.decoding = true;
  runInBackground([&clip, path = clip.file] {
    auto file = SoundFile::open(path);
    std::vector<int16_t> samples;
    if (file) {
      samples.resize(file->frames * static_cast<size_t>(file->channels));
      samples.resize(file->read(samples.data(), file->frames) * static_cast<size_t>(file->channels));
    }
    post([&clip, samples = std::move(samples), format = file ? formatOf(*file) : 0, rate = file ? file->rate : 0] {
      clip.decoding = false;
      if (!output().device || samples.empty()) return;
      alGenBuffers(1, &clip.buffer);
      alBufferData(clip.buffer, format, samples.data(), static_cast<ALsizei>(samples.size() * 2), rate);
      output().decoded.push_back(&clip);
    });
  });
}

void begin(Slot& slot) {
  if (slot.clip->streamed) {
    slot.stream = std::make_shared<Stream>();
    slot.stream->path = slot.clip->file;
    slot.stream->loop = slot.tone.loop;
    alGenSources(1, &slot.stream->source);
    apply(slot.tone, slot.stream->source);
    output().streams.add(slot.stream);
  } else if (slot.clip->buffer) {
    alSourcei(slot.source, AL_BUFFER, static_cast<ALint>(slot.clip->buffer));
    alSourcei(slot.source, AL_LOOPING, slot.tone.loop);
    apply(slot.tone, slot.source);
    alSourcePlay(slot.source);
  } else {
    return decode(*slot.clip);
  }
  slot.sounding = true;
}

bool over(const Slot& slot) {
  if (!output().device) return !slot.tone.loop && slot.played >= slot.clip->seconds;
  if (!slot.sounding) return !slot.clip->decoding && !slot.clip->buffer;  // cannot be decoded
  if (slot.stream) return slot.stream->ended;
  return !slot.tone.loop && hasStopped(slot.source);  // a loop stops only with its device
}

// A sound server that was restarted knows us no more. Loops and music begin anew.
void followDevice() {
  Output& out = output();
  static Clock::time_point next;
  if (!out.device || Clock::now() < next) return;
  next = Clock::now() + std::chrono::seconds(2);
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(out.device, ALC_CONNECTED, 1, &connected);
  if (connected) return;
  ALCdevice* again = alcOpenDevice(nullptr);
  if (!again) return;  // not back yet
  alcCloseDevice(again);

  const auto before = out.slots;
  close();
  open();
  for (size_t i = 0; i < before.size(); ++i) {
    const Slot& old = before[i];
    if (!old.clip) continue;
    out.slots[i] = {old.clip, old.turn, old.tone, old.played, out.slots[i].source};
    if (out.device) begin(out.slots[i]);
  }
}

// One a frame: the game begins with a hundred, and its pictures wait for the same threads. What is played does not wait.
void decodeNext() {
  auto& fresh = output().fresh;
  if (fresh.empty()) return;
  decode(*fresh.back());
  fresh.pop_back();
}

void advance() {
  followDevice();
  decodeNext();
  endFades(Clock::now());
  for (Slot& slot : output().slots) {
    if (!slot.clip) continue;
    slot.played += Time::unscaledDelta() * slot.tone.pitch;
    if (over(slot))  // first, or what cannot be decoded would be tried again for ever
      silence(slot);
    else if (output().device && !slot.sounding)
      begin(slot);
  }
}

void pause(bool paused) {
  ALCdevice* device = output().device;
  if (!device || !alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
  auto function = reinterpret_cast<LPALCDEVICEPAUSESOFT>(
      alcGetProcAddress(device, paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT"));
  if (function) function(device);
}

Slot* find(Voice voice) {
  Slot& slot = output().slots[voice.number];
  return slot.clip && slot.turn == voice.turn ? &slot : nullptr;
}

// The voice that has played longest gives way, music and other loops last.
Slot& freeSlot() {
  auto& slots = output().slots;
  return *std::ranges::min_element(
      slots, {}, [](const Slot& slot) { return slot.clip ? (slot.tone.loop ? 2e9 : 1e9) - slot.played : 0; });
}

[[maybe_unused]] const int service = App::service(open, close);
[[maybe_unused]] const int step = App::atPhase(Phase::Sound, advance, -1);
[[maybe_unused]] const EventToken pausing = App::paused.add([] { pause(true); });
[[maybe_unused]] const EventToken resuming = App::resumed.add([] { pause(false); });
[[maybe_unused]] const int provider = Resources::provide(AudioClip::staticClass(), Speaker::load);

}  // namespace

Voice Speaker::play(AudioClip& clip, const Tone& tone) {
  Slot& slot = freeSlot();
  if (slot.clip) silence(slot);
  slot.clip = &clip;
  slot.tone = tone;
  slot.played = 0;
  if (output().device) begin(slot);
  return {static_cast<uint32_t>(&slot - output().slots.data()), slot.turn};
}

void Speaker::change(Voice voice, const Tone& tone) {
  Slot* slot = find(voice);
  if (!slot || slot->tone == tone) return;
  slot->tone = tone;
  if (!slot->sounding) return;
  apply(tone, slot->stream ? slot->stream->source : slot->source);
  if (slot->stream)
    slot->stream->loop = tone.loop;
  else
    alSourcei(slot->source, AL_LOOPING, tone.loop);
}

void Speaker::stop(Voice voice) {
  if (Slot* slot = find(voice)) silence(*slot);
}

bool Speaker::playing(Voice voice) { return find(voice) != nullptr; }

double Speaker::played(Voice voice) {
  const Slot* slot = find(voice);
  return slot && slot->clip->seconds > 0 ? std::fmod(slot->played, slot->clip->seconds) : 0;
}

std::unique_ptr<Asset> Speaker::load(std::string_view path) {
  constexpr std::string_view folder = "SFX/";
  if (!path.starts_with(folder)) return nullptr;
  for (const char* ending : {".ogg", ".wav"}) {
    std::string name = App::builtFolder() + "sound/" + std::string(path.substr(folder.size())) + ending;
    auto file = SoundFile::open(name);
    if (!file) continue;
    auto clip = std::make_unique<AudioClip>();
    clip->file = name;
    clip->seconds = file->seconds();
    clip->streamed = clip->seconds > longestDecoded;
    output().fresh.push_back(clip.get());
    return clip;
  }
  return nullptr;
}

}  // namespace engine
