#include "game/menus/soldier_place.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"
#include "game/menus/preview_character.h"

namespace Korvane {
namespace {
constexpr float RunSpeed = 16;       // units a second
constexpr float FarthestRun = 30;    // units: from farther away he hasn't been seen before
}

void SoldierPlace::OnFrame()
{
    if (!m_Soldier) {
        const auto soldier = Scenes::Find<PreviewCharacter>();
        if (!soldier)
            return;
        m_Soldier = soldier->Object();
    }
    const float middle = ((m_Taken.x - m_Taken.y) * Object().Scale().x + Screen::Width()) / 2;
    RunTo(Camera::Main()->ScreenToWorld({middle, 0}).x);
}

/// The screens are one place: he doesn't jump from one to the next.
void SoldierPlace::RunTo(float x) const
{
    const Vec2 place = m_Soldier->Position();
    const float way = x - place.x, step = RunSpeed * Time::Delta();
    const bool isThere = std::abs(way) <= step || std::abs(way) > FarthestRun;
    m_Soldier->SetPosition({isThere ? x : place.x + std::copysign(step, way), place.y});
    if (const auto figure = m_Soldier->GetInChildren<Animator>()) {
        figure->SetBool("Walking", !isThere);
        figure->SetBool("Sprinting", !isThere);
        figure->SetGroundSpeed(isThere ? 0 : std::copysign(RunSpeed / m_Soldier->Scale().y, way));
    }
}
}
