#include "tools/sound/reverb.h"

#include "tools/sound/filter.h"

#include <array>

namespace {
// Lengths of the delay lines in samples. They have no common divisor, so that their echoes never fall together.
constexpr std::array<size_t, 8> DelayLengths = {1187, 1531, 1877, 2131, 2593, 2917, 3307, 3701};
constexpr float FirstEchoSeconds = 0.011f;    // from the sound to its first echo

/// Repeats its input again and again. Each repetition is quieter and has fewer high frequencies.
struct DelayLine {
    Samples Buffer;
    size_t Position = 0;    // of the oldest sample
    float Feedback = 0;     // multiplies each repetition; below 1, so that it is quieter
    Filter Damping{Filter::Kind::LowPass, 0.5f};

    /// Returns the repetition of the oldest sample.
    float NextEcho() { return Damping.Next(Buffer[Position]) * Feedback; }
    void ReplaceOldest(float sample)
    {
        Buffer[Position] = sample;
        Position = (Position + 1) % Buffer.size();
    }
};
using DelayLines = std::array<DelayLine, DelayLengths.size()>;

/// Returns delay lines whose echoes fade by 60 decibels in `seconds`. Frequencies above `cutoff` hertz fade sooner.
DelayLines MakeDelayLines(float seconds, float cutoff)
{
    constexpr float silence = 0.001f;    // -60 decibels
    DelayLines lines;
    for (size_t i = 0; i < lines.size(); ++i) {
        lines[i].Buffer.resize(DelayLengths[i]);
        lines[i].Feedback = std::pow(silence, static_cast<float>(DelayLengths[i]) / (seconds * SampleRate));
        lines[i].Damping.SetFrequency(cutoff);
    }
    return lines;
}
}

/// Adds the reverb of a room. Eight delay lines repeat the sound and pass their echoes to each other, as walls do. `seconds` is the time in
/// which the reverb fades by 60 decibels, `level` multiplies its volume, and frequencies above `cutoff` hertz are damped.
void AddReverb(Stereo& sound, float seconds, float level, float cutoff)
{
    if (seconds <= 0 || level <= 0)
        return;
    DelayLines lines = MakeDelayLines(seconds, cutoff);
    sound.Resize(sound.Length() + ToSamples(seconds + FirstEchoSeconds));
    const size_t firstEcho = ToSamples(FirstEchoSeconds);
    const Stereo dry = sound;    // without reverb
    for (size_t t = firstEcho; t < sound.Length(); ++t) {
        std::array<float, DelayLengths.size()> echoes;
        float sum = 0;
        for (size_t i = 0; i < lines.size(); ++i) {
            echoes[i] = lines[i].NextEcho();
            sum += echoes[i];
        }
        const float twiceAverage = sum * 2 / static_cast<float>(lines.size());
        for (size_t i = 0; i < lines.size(); ++i) {
            const bool isLeft = i % 2 == 0;    // lines with an odd index belong to the right channel
            const float input = isLeft ? dry.Left[t - firstEcho] : dry.Right[t - firstEcho];
            // Subtracting twice the average mixes the echoes of all lines without changing their total power.
            lines[i].ReplaceOldest(input + echoes[i] - twiceAverage);
            // Half of each channel's lines are inverted. So what all echoes have in common cancels out instead of adding up.
            const bool isInverted = i % 4 >= 2;
            auto& channel = isLeft ? sound.Left : sound.Right;
            channel[t] += level * echoes[i] * (isInverted ? -1.0f : 1.0f);
        }
    }
}
