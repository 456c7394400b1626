#include "tools/sound/signal.h"

float PeakOf(const Stereo& sound)
{
    float peak = 0;
    for (const auto* side : {&sound.Left, &sound.Right})
        for (const float sample : *side)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

/// Limits a sample to values between -`limit` and `limit`, without the distortion of a hard limit.
float SoftLimit(float sample, float limit)
{
    const float knee = limit * 0.6f;    // quieter samples don't change
    const float above = std::abs(sample) - knee;
    if (above <= 0)
        return sample;
    const float range = limit - knee;
    return std::copysign(knee + range * std::tanh(above / range), sample);
}
