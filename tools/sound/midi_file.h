#pragma once

#include "tools/sound/score.h"

/// Returns the contents of a MIDI file that plays the score. `ringOut` is the duration of the silence at its end, in beats.
std::string ToMidi(const Song& song, const Score& score, double ringOut);
