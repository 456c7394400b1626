#pragma once

#include "tools/sound/score.h"

/// Returns the contents of a MIDI file that plays the score. After the song, the file goes on for `ringOut` beats, in which
/// the notes can fade.
std::string ToMidi(const Song& song, const Score& score, double ringOut);
