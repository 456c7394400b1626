#pragma once

#include "tools/sound/signal.h"

#include <string>

/// Returns the loudness of the loudest tenth of a second in decibels. Like the ear, it gives less weight to low frequencies than
/// to high ones.
float LoudestMoment(const Stereo& sound);
/// Returns the average loudness in decibels. Low frequencies also have less weight here. Moments that are much quieter than the loudest one
/// don't count.
float Loudness(const Stereo& sound);

struct Measure {
    float Length = 0;           // seconds
    float Peak = 0;             // decibels; 0 is the highest level that a file can hold
    float Loudest = 0;          // result of `LoudestMoment`
    float Loudness = 0;         // result of `Loudness`
    float SilenceBefore = 0;    // seconds
    float SilenceAfter = 0;     // seconds
    float Ending = 0;           // level of the last sample, as a share of the peak; a high one is heard as a click
    // The jump from the last sample to the first when the sound loops, divided by the largest jump between two neighboring samples near
    // the ends. Up to 1, it is inaudible.
    float Seam = 0;
};
Measure MeasureSound(const Stereo& sound);

/// Throws an `Error` if the file isn't a sound file.
Stereo ReadSound(const std::string& path);
