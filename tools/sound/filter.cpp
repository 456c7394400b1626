#include "tools/sound/filter.h"

void Filter::SetFrequency(float hertz)
{
    constexpr float minFrequency = 10, maxFrequency = SampleRate * 0.45f;
    m_Step = std::tan(std::numbers::pi_v<float> * std::clamp(hertz, minFrequency, maxFrequency) / SampleRate);
    m_Scale = 1 / (1 + m_Step * (m_Step + m_Damping));
}

float Filter::Next(float sample)
{
    // A state variable filter: it always computes the results of all three kinds of filter together.
    const float high = (sample - (m_Damping + m_Step) * m_BandState - m_LowState) * m_Scale;
    const float band = m_Step * high + m_BandState;
    const float low = m_Step * band + m_LowState;
    m_BandState = m_Step * high + band;
    m_LowState = m_Step * band + low;
    switch (m_Kind) {
    case Kind::LowPass: return low;
    case Kind::HighPass: return high;
    case Kind::BandPass: return band * m_Damping;    // with this factor, a tone at the filter's frequency keeps its level
    }
    return 0;
}
