#include "game/ai/stealth_detector.h"

#include "engine/core/time.h"
#include "engine/drawing/sprite.h"
#include "game/ai/target.h"
#include "game/battle/in_game_environment_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/friends_kit.h"
#include "game/player/player_controller.h"

namespace Korvane {
using AI::AIState;

namespace {
constexpr float DetectTimeFactors[] = {1, 1, 0.9f, 0.8f, 0.7f, 0.6f, 0.5f};    // by difficulty

/// How many times as long a guard needs. It helps all who sneak with him.
float Inconspicuousness(const PlayerKit& kit)
{
    return kit.WithGear(GearStat::DetectTime, 1 + PerkChange(kit.Perk, PerkStat::DetectTime));    // also where his perk doesn't count
}
}

void StealthDetector::OnStart()
{
    if (!IsMaster())
        return;
    InGameEnvironmentManager::Instance().OnGunShotResonated().Add(this, [this](SceneObject&) { Hear(); });
    InGameEnvironmentManager::Instance().OnExplosionSoundResonated().Add(this, [this](SceneObject&) { Hear(); });
}

void StealthDetector::Hear()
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
    if (std::exchange(m_AIState, state) != state)
        m_OnAIStateChanged.Raise(state);
}

void StealthDetector::Forget()
{
    m_AIState = AIState::None;
    m_TargetVisibleTime = 0;
    m_LooksAway = false;
}

void StealthDetector::OnFrame()
{
    if (IsMaster() && InGameManager::HasBegun())
        Watch();
    ShowIcon();
}

void StealthDetector::OnDisable()
{
    m_Icon = IconType::None;
    if (m_StealthStatusIcon)
        ShowIcon();
}

void StealthDetector::Watch()
{
    if (m_AIState == AIState::Detected) {
        m_Icon = IconType::Found;
        m_OnTargetDetected.Raise();
        return;
    }
    const bool isVisible = !m_LooksAway && SeesAnybody();
    if (isVisible && m_TargetVisibleTime <= 0)
        m_SecondsToDetect = GetDetectTime();
    m_TargetVisibleTime = std::max(m_TargetVisibleTime + (isVisible ? Time::Delta() : -Time::Delta()), 0.0f);
    m_Icon = m_TargetVisibleTime > 0 ? IconType::Look : IconType::None;
    if (isVisible) {
        m_OnTargetVisible.Raise();
        if (m_TargetVisibleTime >= m_SecondsToDetect)
            Detect();
    } else if (m_TargetVisibleTime > 0) {
        m_OnTargetLost.Raise();
    }
}

bool StealthDetector::SeesAnybody() const
{
    const Vec2 place = Object().Position();
    const auto players = InGameManager::Instance().GetAlivePlayers();
    return std::ranges::any_of(players, [&](const auto& player) {
        const Vec2 there = player->Object().Position();
        return Faces(there) && Distance(there, place) <= m_DetectDistance && AI::HasClearView(place, there);
    });
}

float StealthDetector::GetDetectTime() const
{
    return m_DetectTime * ByDifficultyOr(1.0f, DetectTimeFactors) * MostOfAll(&Inconspicuousness);
}

void StealthDetector::ShowIcon() const
{
    m_StealthStatusIcon->SetVisible(m_Icon != IconType::None);
    if (m_Icon == IconType::None)
        return;
    m_StealthStatusIcon->SetPicture(Drawing(m_Icon == IconType::Found ? "icons/stealth_found" : "icons/stealth_look"));
}
}
