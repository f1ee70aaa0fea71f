/*
 * Remembers the last window sound with the frame it began in, so that an opening replaces what
 * sounded in the same frame, while a closing yields to it.
 */
#include "ui/framework/page_sound.h"

#include "core/per_game.h"
#include "engine/run/time.h"
#include "engine/sound/audio_source.h"

namespace {

struct Heard {
  Ref<AudioSource> source;
  int64_t frame = -1;

  bool Now() const { return source && frame == Time::frame(); }
  void Play(SoundName sound) { *this = {SoundManager::PlaySound(sound), Time::frame()}; }
};
PerGame<Heard> heard;

}  // namespace

void SoundOpening(SoundName sound) {
  if (heard->Now()) heard->source->stop();
  heard->Play(sound);
}

void SoundClosing(SoundName sound) {
  if (!heard->Now()) heard->Play(sound);
}
