#include "tools/sound/ending.h"

namespace {
constexpr float Inaudible = 0.0012f;    // share of the peak
constexpr float FadeOut = 0.01f;        // seconds
}

Stereo CloseLoop(const Stereo& sound, size_t length)
{
    Stereo round(length);
    for (size_t i = 0; i < sound.Length(); ++i) {
        round.Left[i % length] += sound.Left[i];
        round.Right[i % length] += sound.Right[i];
    }
    return round;
}

void CutEnding(Stereo& sound)
{
    const float quiet = PeakOf(sound) * Inaudible;
    size_t length = sound.Length();
    while (length > 1 && std::abs(sound.Left[length - 1]) < quiet && std::abs(sound.Right[length - 1]) < quiet)
        --length;
    sound.Resize(length);
    const size_t fade = std::min(ToSamples(FadeOut), length);
    for (size_t i = 0; i < fade; ++i) {
        const float level = static_cast<float>(i) / static_cast<float>(fade);
        sound.Left[length - 1 - i] *= level;
        sound.Right[length - 1 - i] *= level;
    }
}
