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
    size_t Position = 0;    // of the oldest sample, which is read and replaced next
    float Feedback = 0;     // multiplies each repetition; below 1, so that it is quieter
    Filter Damping{Filter::Kind::LowPass, 0.5f};
};
}

/// Adds the reverb of a room. Eight delay lines repeat the sound and pass their echoes to each other, as walls do. `seconds` is the time in
/// which the reverb fades by 60 decibels, `level` multiplies its volume, and frequencies above `cutoff` hertz are damped.
void AddReverb(Stereo& sound, float seconds, float level, float cutoff)
{
    if (seconds <= 0 || level <= 0)
        return;
    std::array<DelayLine, DelayLengths.size()> lines;
    for (size_t i = 0; i < lines.size(); ++i) {
        constexpr float silence = 0.001f;    // -60 decibels, reached after `seconds`
        lines[i].Buffer.resize(DelayLengths[i]);
        lines[i].Feedback = std::pow(silence, static_cast<float>(DelayLengths[i]) / (seconds * SampleRate));
        lines[i].Damping.SetFrequency(cutoff);
    }
    sound.Resize(sound.Length() + ToSamples(seconds + FirstEchoSeconds));
    const size_t firstEcho = ToSamples(FirstEchoSeconds);
    const Stereo dry = sound;    // without reverb
    for (size_t t = firstEcho; t < sound.Length(); ++t) {
        const float input[] = {dry.Left[t - firstEcho], dry.Right[t - firstEcho]};
        std::array<float, DelayLengths.size()> echoes;
        float sum = 0;
        for (size_t i = 0; i < lines.size(); ++i) {
            echoes[i] = lines[i].Damping.Next(lines[i].Buffer[lines[i].Position]) * lines[i].Feedback;
            sum += echoes[i];
        }
        // Each line gets its own echo minus twice the average of all echoes. This mixes them without changing their power together.
        const float twiceAverage = sum * 2 / static_cast<float>(lines.size());
        for (size_t i = 0; i < lines.size(); ++i) {
            lines[i].Buffer[lines[i].Position] = input[i % 2] + echoes[i] - twiceAverage;
            lines[i].Position = (lines[i].Position + 1) % lines[i].Buffer.size();
            const bool isLeft = i % 2 == 0;
            auto& channel = isLeft ? sound.Left : sound.Right;
            const float sign = i % 4 < 2 ? 1.0f : -1.0f;    // half of the lines are inverted, so that their common part cancels out
            channel[t] += level * echoes[i] * sign;
        }
    }
}
