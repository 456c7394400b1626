#include "tools/sound/filter.h"

void Filter::SetFrequency(float hertz)
{
    constexpr float Highest = SampleRate * 0.45f;
    m_Step = std::tan(std::numbers::pi_v<float> * std::clamp(hertz, 10.0f, Highest) / SampleRate);
    m_Scale = 1 / (1 + m_Step * (m_Step + m_Damping));
}

float Filter::Next(float sample)
{
    const float high = (sample - (m_Damping + m_Step) * m_First - m_Second) * m_Scale;
    const float band = m_Step * high + m_First;
    const float low = m_Step * band + m_Second;
    m_First = m_Step * high + band;
    m_Second = m_Step * band + low;
    if (m_Kind == Kind::Low)
        return low;
    return m_Kind == Kind::High ? high : band * m_Damping;
}
