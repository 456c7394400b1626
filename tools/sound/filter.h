#pragma once

#include "tools/sound/signal.h"

/// A low-pass, high-pass or band-pass filter. Its frequency may change between two samples.
class Filter {
public:
    enum class Kind : unsigned char { LowPass, HighPass, BandPass };

    /// `sharpness` is the Q factor of the filter: a band-pass filter with a higher value lets through fewer frequencies.
    explicit Filter(Kind kind, float sharpness = 0.707f) : m_Kind(kind), m_Damping(1 / sharpness) {}
    void SetFrequency(float hertz);
    /// Filters the next sample of a sound. The result depends on the samples before, so each channel needs its own filter.
    float Next(float sample);

private:
    Kind m_Kind;
    float m_Damping;
    float m_Step = 0, m_Scale = 1;            // computed from the frequency
    float m_BandState = 0, m_LowState = 0;    // memory of the two integrators
};
