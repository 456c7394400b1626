#include "game/menus/soldier_place.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"

#include <cmath>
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
    // He runs there: the screens are one place.
    constexpr float speed = 16, atOnce = 30;    // units a second; units
    const Vec2 place = m_Soldier->Position();
    const float way = Camera::Main()->ScreenToWorld({middle, 0}).x - place.x, step = speed * Time::Delta();
    const bool arrives = std::abs(way) <= step || std::abs(way) > atOnce;
    m_Soldier->SetPosition({place.x + (arrives ? way : std::copysign(step, way)), place.y});
    if (const auto figure = m_Soldier->GetInChildren<Animator>()) {
        figure->SetBool("Walking", !arrives);
        figure->SetBool("Sprinting", !arrives);
        figure->SetGroundSpeed(arrives ? 0 : std::copysign(speed / m_Soldier->Scale().y, way));
    }
}
}
