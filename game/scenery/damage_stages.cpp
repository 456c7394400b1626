#include "game/scenery/damage_stages.h"

#include "engine/drawing/sprite.h"
#include "game/characters/health.h"

namespace Korvane {
void DamageStages::OnCreate()
{
    m_Health = Get<Health>();
    m_Sprite = GetInChildren<Sprite>();
}

/// Shows the picture for the current health: the first one at full health, the last one shortly before the destruction.
void DamageStages::OnFrame()
{
    const float healthShare = std::clamp(m_Health->Value() / m_Health->MaxValue(), 0.0f, 1.0f);
    const float lostShare = 1 - healthShare;
    const size_t lastStage = m_Stages.size() - 1;
    const auto stageByDamage = static_cast<size_t>(lostShare * static_cast<float>(m_Stages.size()));
    const size_t stage = std::min(stageByDamage, lastStage);    // without any health, `stageByDamage` is one too high
    if (stage == m_ShownStage)
        return;
    m_ShownStage = stage;
    m_Sprite->SetPicture(m_Stages[stage]);
}
}
