#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Renders the contents of a MIDI file with the General MIDI sound font of the system. Throws an `Error` if the synthesizer can't be run.
Stereo Synthesize(const std::string& midi);
