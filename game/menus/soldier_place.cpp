#include "game/menus/soldier_place.h"

#include "engine/core/screen.h"
#include "engine/drawing/camera.h"
#include "engine/scene/scenes.h"
#include "game/menus/preview_character.h"

namespace Korvane {
void SoldierPlace::OnFrame()
{
    if (!m_Soldier) {
        const auto soldier = Scenes::Find<PreviewCharacter>();
        if (!soldier)
            return;
        m_Soldier = soldier->Object();
    }
    const float middle = ((m_Taken.x - m_Taken.y) * Object().Scale().x + Screen::Width()) / 2;
    const Vec3 place = m_Soldier->Position();
    m_Soldier->SetPosition({Camera::Main()->ScreenToWorld({middle, 0}).x, place.y, place.z});
}
}
