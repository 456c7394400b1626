#include "game/ai/stealth_detector.h"

#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "game/ai/target.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_controller.h"
#include "game/player/room_kits.h"

namespace Korvane {
using AI::AIState;

namespace {
// Factors for the seconds until the detection, one for each difficulty.
constexpr float DetectTimeFactors[] = {1, 1, 0.9f, 0.8f, 0.7f, 0.6f, 0.5f};

/// Returns the factor by which a player's perk and gear extend the time until the detection.
float DetectTimeFactorOf(const PlayerKit& kit)
{
    // This bonus of the perk counts in all modes, so it isn't read through `kit.Bonus`.
    const float perkFactor = 1 + PerkChange(kit.Perk, PerkStat::DetectTime);
    return kit.WithGearBonus(GearStat::DetectTime, perkFactor);
}
}

void StealthDetector::OnStart()
{
    if (!IsMaster())
        return;
    InGameEnvironmentManager::Instance().OnGunShotResonated().Add(this, [this](SceneObject&) { HandleNoise(); });
    InGameEnvironmentManager::Instance().OnExplosionSoundResonated().Add(this, [this](SceneObject&) { HandleNoise(); });
}

/// Detects the players when a loud shot or an explosion is heard.
void StealthDetector::HandleNoise()
{
    if (IsActive() && m_AIState != AIState::Detected)
        Detect();
}

void StealthDetector::Detect()
{
    m_OnTargetDetected.Raise();
    SetAIState(AIState::Detected);
}

void StealthDetector::SetAIState(AIState state)
{
    if (m_AIState == state)
        return;
    m_AIState = state;
    m_OnAIStateChanged.Raise(state);
}

void StealthDetector::Reset()
{
    m_AIState = AIState::None;
    m_TargetVisibleTime = 0;
    m_LooksAway = false;
}

void StealthDetector::OnFrame()
{
    if (IsMaster() && InGameManager::HasBegun())
        LookForPlayers();
    ShowIcon();
}

/// Hides the icon. The component is disabled when a guard dies or is stunned, and when a camera is switched off.
void StealthDetector::OnDisable()
{
    m_Icon = IconType::None;
    if (m_StealthStatusIcon)    // null if the icon was destroyed first, at the end of the scene
        ShowIcon();
}

/// Measures for how long a player has been in sight, and detects the players after `m_SecondsToDetect`. While no player is in sight, the
/// measured time decreases again. Raises its events again in each frame, because the display forgets them after a frame.
void StealthDetector::LookForPlayers()
{
    if (m_AIState == AIState::Detected) {
        m_Icon = IconType::Found;
        m_OnTargetDetected.Raise();
        return;
    }
    const bool isVisible = !m_LooksAway && SeesPlayer();
    const bool comesIntoSight = isVisible && m_TargetVisibleTime <= 0;
    if (comesIntoSight)
        m_SecondsToDetect = GetDetectTime();
    const float timeChange = isVisible ? Time::Delta() : -Time::Delta();
    m_TargetVisibleTime = std::max(m_TargetVisibleTime + timeChange, 0.0f);
    const bool wasVisibleRecently = m_TargetVisibleTime > 0;
    m_Icon = wasVisibleRecently ? IconType::Look : IconType::None;
    if (isVisible) {
        m_OnTargetVisible.Raise();
        if (m_TargetVisibleTime >= m_SecondsToDetect)
            Detect();
    } else if (wasVisibleRecently) {
        m_OnTargetLost.Raise();
    }
}

bool StealthDetector::SeesPlayer() const
{
    const Vec2 position = Object().Position();
    const auto players = InGameManager::Instance().GetAlivePlayers();
    return std::ranges::any_of(players, [&](const auto& player) {
        const Vec2 playerPosition = player->Object().Position();
        const bool isNear = Distance(playerPosition, position) <= m_DetectDistance;
        return isNear && Faces(playerPosition) && AI::HasClearView(position, playerPosition);
    });
}

/// Returns for how many seconds a player must be in sight until the detection. The best bonus in the room helps all players.
float StealthDetector::GetDetectTime() const
{
    return m_DetectTime * ByDifficultyOr(1.0f, DetectTimeFactors) * MaxOfAllPlayers(&DetectTimeFactorOf);
}

void StealthDetector::ShowIcon() const
{
    m_StealthStatusIcon->SetVisible(m_Icon != IconType::None);
    if (m_Icon == IconType::None)
        return;
    const char* picture = m_Icon == IconType::Found ? "icons/stealth_found" : "icons/stealth_look";
    m_StealthStatusIcon->SetPicture(Drawing(picture));
}
}
