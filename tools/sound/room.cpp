#include "tools/sound/room.h"

#include "tools/sound/filter.h"

#include <array>

namespace {
// Lengths without a common divisor, so that the echoes never fall together.
constexpr std::array<size_t, 8> Lines = {1187, 1531, 1877, 2131, 2593, 2917, 3307, 3701};    // samples
constexpr float ToDistance = 0.011f;                                                         // seconds until the first wall answers

struct DelayLine {
    Samples Held;
    size_t At = 0;
    float Kept = 0;
    Filter Wall{Filter::Kind::Low, 0.5f};
};
}

void AddRoom(Stereo& sound, float seconds, float level, float dark)
{
    if (seconds <= 0 || level <= 0)
        return;
    const size_t dry = sound.Length();
    sound.Resize(dry + ToSamples(seconds + ToDistance));

    std::array<DelayLine, Lines.size()> lines;
    for (size_t i = 0; i < lines.size(); ++i) {
        lines[i].Held.resize(Lines[i]);
        lines[i].Kept = std::pow(0.001f, static_cast<float>(Lines[i]) / (seconds * SampleRate));
        lines[i].Wall.SetFrequency(dark);
    }
    const size_t distance = ToSamples(ToDistance);
    const Stereo from = sound;
    for (size_t t = distance; t < sound.Length(); ++t) {
        const float in[] = {from.Left[t - distance], from.Right[t - distance]};
        std::array<float, Lines.size()> heard;
        float sum = 0;
        for (size_t i = 0; i < lines.size(); ++i) {
            heard[i] = lines[i].Wall.Next(lines[i].Held[lines[i].At]) * lines[i].Kept;
            sum += heard[i];
        }
        const float mixed = sum * 2 / static_cast<float>(lines.size());
        for (size_t i = 0; i < lines.size(); ++i) {
            lines[i].Held[lines[i].At] = in[i % 2] + heard[i] - mixed;
            lines[i].At = (lines[i].At + 1) % lines[i].Held.size();
            (i % 2 ? sound.Right : sound.Left)[t] += level * heard[i] * (i % 4 < 2 ? 1.0f : -1.0f);
        }
    }
}
