#include "game/characters/copy_transform_vfx.h"

#include "engine/scene/scene_object.h"
#include "game/characters/copy_transform.h"

namespace Korvane::Utility {
void CopyTransformVFX::OnEnable() { m_TargetVFX->SetActive(true); }

void CopyTransformVFX::OnStart()
{
    m_TargetVFX->SetParent(nullptr);
    m_TargetVFX->Add<CopyTransform>()->Target = Object();
}

void CopyTransformVFX::OnDisable()
{
    if (m_TargetVFX)
        m_TargetVFX->SetActive(false);
}
}
