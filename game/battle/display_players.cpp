// The others in the room, and the way back from the dead.

#include "engine/core/guard.h"
#include "engine/scene/template.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/player_indicator.h"
#include "game/modes/framework/passenger.h"
#include "game/player/player_controller.h"

namespace Korvane {
void InGameUIManager::CreatePlayerIndicators()
{
    for (const auto& [number, character] : InGameManager::Instance().Players()) {
        const auto player = RoomClient::Main().FindPlayer(number);
        if (!player || PlayerController::Instance() == character || m_PlayerIndicators.contains(number))
            continue;
        const auto indicator = Create<PlayerIndicator>("PlayerIndicator", {{}, {}, m_PlayerIndicatorContainer.Get()});
        m_PlayerIndicators[number] = indicator;
        Guarded("CreatePlayerIndicators", [&] { indicator->SetPlayer(*player); });    // he may say nonsense of himself
    }
}

void InGameUIManager::RemovePlayerIndicator(const RoomPlayer& player)
{
    const auto found = m_PlayerIndicators.extract(player.Number);
    if (found && found.mapped())
        found.mapped()->Object().Destroy();
}

/// After the camera, which moves last.
void InGameUIManager::OnLateFrame()
{
    if (m_PlayerIndicators.empty())
        return;
    std::multimap<float, Ref<PlayerIndicator>> shown;
    for (const auto& [number, character] : InGameManager::Instance().Players()) {
        const auto found = m_PlayerIndicators.find(number);
        if (found == m_PlayerIndicators.end() || !character)
            continue;
        const Vec2 place = character->Object().Position();
        const bool isThere = character->Health().Alive() && !Passenger::IsCabin(place);
        found->second->Object().SetActive(isThere);
        if (!isThere)
            continue;
        found->second->Follow(place);
        shown.emplace(place.x, found->second);
    }
    PlayerIndicator::KeepApart(shown);
}

void InGameUIManager::ShowRespawnIndicator(float respawnTime)
{
    m_RespawnIndicator->SetActive(true);
    Start(CoRespawn(respawnTime));
}

Routine InGameUIManager::CoRespawn(float respawnTime)
{
    const double start = Time::Now();
    for (float passed = 0; passed < respawnTime; passed = static_cast<float>(Time::Now() - start)) {
        m_RespawnSlider->SetSilently(passed / respawnTime);
        co_await NextFrame();
        if (!m_RespawnIndicator->IsSelfActive())
            co_return;    // the match has ended meanwhile
    }
    HideRespawnIndicator();
    ShowCharacterControls();
    HideSpectatorControls();
}

void InGameUIManager::DisplayQuickMessageFeedback(const RoomPlayer& player, QuickMessageType message) const
{
    const auto indicator = m_PlayerIndicators.find(player.Number);
    if (indicator != m_PlayerIndicators.end())
        indicator->second->Say(GetQuickMessageText(message));
}
}
