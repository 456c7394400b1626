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
    // The controls cover `coveredLeft` at the left edge and `coveredRight` at the right edge of the screen.
    const auto [coveredLeft, coveredRight] = m_CoveredWidths;
    const float scale = Object().Scale().x;    // the controls shrink in narrow windows
    const float middle = ((coveredLeft - coveredRight) * scale + Screen::Width()) / 2;
    MoveSoldierTo(Camera::Main()->ScreenToWorld({middle, 0}).x);
}

/// Called in each frame. The soldier runs to the position. If it is farther away than `MaxRunDistance`, it appears there without running.
void SoldierPlacement::MoveSoldierTo(float x) const
{
    const Vec2 position = m_Soldier->Position();
    const float distance = x - position.x, step = RunSpeed * Time::Delta();
    const bool isRunning = std::abs(distance) > step && std::abs(distance) <= MaxRunDistance;
    m_Soldier->SetPosition({isRunning ? position.x + std::copysign(step, distance) : x, position.y});
    if (const auto figure = m_Soldier->GetInChildren<Animator>()) {
        figure->SetBool("Walking", isRunning);
        figure->SetBool("Sprinting", isRunning);
        // Divided by the scale, because a larger figure makes longer steps.
        figure->SetGroundSpeed(isRunning ? std::copysign(RunSpeed / m_Soldier->Scale().y, distance) : 0);
    }
}
}
