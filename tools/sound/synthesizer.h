#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Plays a MIDI file with the system's General MIDI sound font. Raises an Error when the synthesizer can't be run.
Stereo Synthesize(const std::string& midi);
