#include "content/places/drift.h"

#include "engine/core/time.h"

namespace Korvane {
void Drift::OnFrame()
{
    const float offset = static_cast<float>(std::fmod(Time::Now() * m_Speed, m_Period));
    Object().SetLocalPosition({offset, Object().LocalPosition().y});
}
}
