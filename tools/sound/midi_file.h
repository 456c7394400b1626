#pragma once

#include "tools/sound/score.h"

/// A score as a standard MIDI file, with `ringOut` beats of silence behind it.
std::string ToMidi(const Song& song, const Score& score, double ringOut);
