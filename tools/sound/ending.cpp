#include "tools/sound/ending.h"

namespace {
constexpr float InaudibleShare = 0.0012f;    // samples below this share of the peak are inaudible
constexpr float FadeSeconds = 0.01f;
}

/// Returns a sound of `length` samples that can be repeated without an audible seam.
Stereo MakeLoop(const Stereo& sound, size_t length)
{
    Stereo loop(length);
    // `i % length` mixes everything after `length` into the start. So the end still rings while the sound begins again.
    for (size_t i = 0; i < sound.Length(); ++i) {
        loop.Left[i % length] += sound.Left[i];
        loop.Right[i % length] += sound.Right[i];
    }
    return loop;
}

/// Removes the inaudible end of a sound and fades out its last moments, so that it doesn't end with a click.
void TrimEnd(Stereo& sound)
{
    const float inaudible = PeakOf(sound) * InaudibleShare;
    size_t length = sound.Length();
    while (length > 1 && std::abs(sound.Left[length - 1]) < inaudible && std::abs(sound.Right[length - 1]) < inaudible)
        --length;
    sound.Resize(length);
    const size_t fadeLength = std::min(ToSamples(FadeSeconds), length);
    for (size_t i = 0; i < fadeLength; ++i) {    // from the last sample backwards
        const float level = static_cast<float>(i) / static_cast<float>(fadeLength);
        sound.Left[length - 1 - i] *= level;
        sound.Right[length - 1 - i] *= level;
    }
}
