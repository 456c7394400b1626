#pragma once

#include "tools/sound/song.h"

#include <string_view>

/// An instrument of the sound font by its name, at its usual octave. Raises an Error for one that isn't known.
Instrument InstrumentNamed(std::string_view name);
/// The key of a drum, alike in all kits.
int DrumNamed(std::string_view name);
