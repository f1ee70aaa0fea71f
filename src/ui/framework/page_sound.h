// The sounds of windows that come and go. Those that change places in one frame are heard once: as the last that comes.
#pragma once

#include "audio/sound_manager.h"

void SoundOpening(SoundName sound);
void SoundClosing(SoundName sound);
