#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Writes a sound file. The extension of the path, ".wav" or ".ogg", chooses the format. Throws an `Error` if the file can't be written.
void WriteSound(const std::string& path, const Stereo& sound);
