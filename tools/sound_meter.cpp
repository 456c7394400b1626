// Measures sound files and prints one line for each: sound_meter FILE...

#include "tools/sound/meter.h"

#include <cstdio>
#include <filesystem>

int main(int count, char** arguments)
{
    if (count < 2) {
        std::fprintf(stderr, "sound_meter FILE...: length, peak, loudness, silence at the ends and seam of sound files\n");
        return 2;
    }
    // "peak", "loudest" and "loudness" are in decibels: the highest sample, the loudest moment and the average. "before" and "after" are
    // the seconds of silence at both ends, "ending" is the level of the last sample. "seam" is the jump from there to the first sample when
    // the sound loops: up to 1, it is inaudible.
    std::printf("%-36s %7s %6s %8s %8s %7s %7s %7s %5s\n", "sound", "seconds", "peak", "loudest", "loudness", "before", "after", "ending",
                "seam");
    int failures = 0;
    for (int i = 1; i < count; ++i) {
        try {
            const auto measure = MeasureSound(ReadSound(arguments[i]));
            std::printf("%-36s %7.2f %6.1f %8.1f %8.1f %7.3f %7.3f %7.4f %5.2f\n", std::filesystem::path(arguments[i]).stem().c_str(),
                        measure.Length, measure.Peak, measure.Loudest, measure.Loudness, measure.SilenceBefore, measure.SilenceAfter,
                        measure.Ending, measure.Seam);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            ++failures;
        }
    }
    return failures > 0;
}
