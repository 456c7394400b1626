// Indicators for the other players in the room, and the countdown until the local player respawns.

#include "engine/core/guard.h"
#include "engine/scene/template.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/player_indicator.h"
#include "game/modes/framework/passenger.h"
#include "game/player/player_controller.h"

namespace Korvane {
/// Creates an indicator for each remote player who has a character but no indicator yet.
void InGameUIManager::CreatePlayerIndicators()
{
    for (const auto& [number, character] : InGameManager::Instance().Players()) {
        const auto player = RoomClient::Main().FindPlayer(number);
        const bool isLocalPlayer = PlayerController::Instance() == character;
        if (!player || isLocalPlayer || m_PlayerIndicators.contains(number))
            continue;
        const auto indicator = Create<PlayerIndicator>("PlayerIndicator", {.Parent = m_PlayerIndicatorContainer.Get()});
        m_PlayerIndicators[number] = indicator;
        RunOrLogError("CreatePlayerIndicators", [&] { indicator->SetPlayer(*player); });    // the data that the player sends may be invalid
    }
}

void InGameUIManager::RemovePlayerIndicator(const RoomPlayer& player)
{
    const auto removed = m_PlayerIndicators.extract(player.Number);
    if (removed && removed.mapped())
        removed.mapped()->Object().Destroy();
}

/// Moves the indicators to the characters of the other players. Runs after the camera has moved, because the places on the screen depend
/// on the camera.
void InGameUIManager::OnLateFrame()
{
    if (m_PlayerIndicators.empty())
        return;
    std::multimap<float, Ref<PlayerIndicator>> visibleByX;    // sorted from left to right
    for (const auto& [number, character] : InGameManager::Instance().Players()) {
        const auto found = m_PlayerIndicators.find(number);
        if (found == m_PlayerIndicators.end() || !character)
            continue;
        const auto& indicator = found->second;
        const Vec2 position = character->Object().Position();
        const bool isHidden = Passenger::IsInCabin(position);    // passengers and players who hide are far below the ground
        const bool isVisible = character->Health().Alive() && !isHidden;
        indicator->Object().SetActive(isVisible);
        if (!isVisible)
            continue;
        indicator->Follow(position);
        visibleByX.emplace(position.x, indicator);
    }
    PlayerIndicator::PreventOverlap(visibleByX);
}

void InGameUIManager::ShowRespawnIndicator(float respawnTime)
{
    m_RespawnIndicator->SetActive(true);
    Start(CoShowRespawnCountdown(respawnTime));
}

/// Shows the countdown until the respawn, then the controls for a living player.
Routine InGameUIManager::CoShowRespawnCountdown(float respawnTime)
{
    const double start = Time::Now();
    for (float elapsed = 0; elapsed < respawnTime; elapsed = static_cast<float>(Time::Now() - start)) {
        m_RespawnSlider->SetSilently(elapsed / respawnTime);
        co_await NextFrame();
        const bool isCancelled = !m_RespawnIndicator->IsSelfActive();    // the match has ended, or the player has got into a vehicle
        if (isCancelled)
            co_return;
    }
    HideRespawnIndicator();
    ShowCharacterControls();
    HideSpectatorControls();
}

void InGameUIManager::DisplayQuickMessageFeedback(const RoomPlayer& player, QuickMessageType message) const
{
    const auto indicator = m_PlayerIndicators.find(player.Number);
    if (indicator != m_PlayerIndicators.end())
        indicator->second->ShowMessage(GetQuickMessageText(message));
}
}
