#pragma once

#include "tools/sound/signal.h"

/// Lets through what lies below, above or around a frequency, which may change while it runs.
class Filter {
public:
    enum class Kind : unsigned char { Low, High, Band };

    explicit Filter(Kind kind, float sharpness = 0.707f) : m_Kind(kind), m_Damping(1 / sharpness) {}
    void SetFrequency(float hertz);
    float Next(float sample);

private:
    Kind m_Kind;
    float m_Damping;
    float m_Step = 0, m_Scale = 1;
    float m_First = 0, m_Second = 0;    // what its two stages hold
};
