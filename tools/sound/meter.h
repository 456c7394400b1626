#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Decibels of the loudest tenth of a second, weighed roughly as an ear does: little of the deep, more of the bright.
float LoudestMoment(const Stereo& sound);
/// The same, on average over what isn't near silence.
float Loudness(const Stereo& sound);

/// What can be said of a sound without hearing it.
struct Measure {
    float Length = 0;           // seconds
    float Peak = 0;             // decibels
    float Loudest = 0;          // decibels of the loudest tenth of a second
    float Loudness = 0;         // decibels on average
    float SilenceBefore = 0;    // seconds until something is heard
    float SilenceAfter = 0;
    float Ending = 0;    // level of the last sample, to the peak
    float Seam = 0;      // step from the end back to the start, to the largest steps around it; 1 and less is none
};
Measure MeasureSound(const Stereo& sound);

/// Raises an Error for what isn't a sound file.
Stereo ReadSound(const std::string& path);
