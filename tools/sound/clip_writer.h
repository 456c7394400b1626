#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Writes a sound file; the ending, ".wav" or ".ogg", says which kind. Raises an Error when it can't.
void WriteSound(const std::string& path, const Stereo& sound);
