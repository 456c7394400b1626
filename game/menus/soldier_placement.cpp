#include "game/menus/soldier_placement.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"
#include "game/menus/preview_character.h"

namespace Korvane {
namespace {
constexpr float RunSpeed = 16;          // units of the world per second
constexpr float MaxRunDistance = 30;    // units of the world
}

/// Moves the soldier to the middle of the space between the controls of the screen.
void SoldierPlacement::OnFrame()
{
    if (!m_Soldier) {
        const auto soldier = Scenes::Find<PreviewCharacter>();
        if (!soldier)
            return;
        m_Soldier = soldier->Object();
    }
    const auto [leftControlsWidth, rightControlsWidth] = m_CoveredWidths;
    const float scale = Object().Scale().x;    // the controls shrink in narrow windows
    // The mean of the left end, `leftControlsWidth * scale`, and the right end, `Screen::Width() - rightControlsWidth * scale`.
    const float middle = ((leftControlsWidth - rightControlsWidth) * scale + Screen::Width()) / 2;
    MoveSoldierTo(Camera::Main()->ScreenToWorld({middle, 0}).x);
}

/// Called in each frame. Lets the soldier run towards `x`, or places the soldier there at once if `x` is farther away than
/// `MaxRunDistance`.
void SoldierPlacement::MoveSoldierTo(float x) const
{
    const Vec2 position = m_Soldier->Position();
    const float distance = x - position.x;    // negative if the soldier has to run to the left
    const float step = RunSpeed * Time::Delta();
    const bool isRunning = std::abs(distance) > step && std::abs(distance) <= MaxRunDistance;
    const float nextX = isRunning ? position.x + std::copysign(step, distance) : x;
    m_Soldier->SetPosition({nextX, position.y});
    if (const auto figure = m_Soldier->GetInChildren<Animator>()) {
        figure->SetBool("Walking", isRunning);
        figure->SetBool("Sprinting", isRunning);
        const float unscaledSpeed = RunSpeed / m_Soldier->Scale().y;    // the animator expects the speed of a soldier with scale 1
        figure->SetGroundSpeed(isRunning ? std::copysign(unscaledSpeed, distance) : 0);
    }
}
}
