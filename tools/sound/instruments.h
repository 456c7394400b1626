#pragma once

#include "tools/sound/song.h"

#include <string_view>

/// Returns an instrument of the sound font by its name, in its usual octave. Throws an `Error` if there is none.
Instrument InstrumentNamed(std::string_view name);
/// Returns the MIDI note number of a drum, for example "snare". All drum kits use the same numbers. Throws an `Error` if there is none.
int DrumNamed(std::string_view name);
