#pragma once

#include "tools/sound/signal.h"

/// Adds the reverb of a room, which makes the sound longer. `seconds` is the time in which the reverb fades by 60 decibels, `level`
/// multiplies its volume, and frequencies above `cutoff` hertz are damped.
void AddReverb(Stereo& sound, float seconds, float level, float cutoff);
