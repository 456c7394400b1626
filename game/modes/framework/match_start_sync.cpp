#include "game/modes/framework/match_start_sync.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/label.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/passenger.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr double MaxWaitSeconds = 10;       // for players who are still loading the battle
constexpr double SecondsUntilNotice = 1;    // until the names of the players who are still loading are shown
}

void MatchStartSync::OnCreate()
{
    Receive("BeginWithMaster", &MatchStartSync::AllowBegin, From::Master);
    Receive("JoinRunningMatch", &MatchStartSync::JoinRunningMatch, From::Master);
    MultiplayerManager::OnEveryPlayerInGameReady().Add(this, &MatchStartSync::AllowBegin);
}

/// Waits until all players have loaded the battle, but not longer than `MaxWaitSeconds`. Meanwhile it shows whose machines are still
/// loading.
Routine MatchStartSync::CoAwaitPlayers()
{
    MultiplayerManager::SyncInGameReady();    // reports to the room that this machine has loaded the battle
    const auto notice = InGameUIManager::Instance().m_BlackscreenAnimator->GetInChildren<Label>();
    const double startedAt = Time::RealNow();
    // `m_MayBegin` becomes true when all players are ready, or when the master has begun without the late ones.
    while (!m_MayBegin && Time::RealNow() < startedAt + MaxWaitSeconds) {
        if (Time::RealNow() >= startedAt + SecondsUntilNotice)
            notice->SetText(FormatText(LanguageManager::Data().game.WaitingForFriends, MultiplayerManager::GetLoadingPlayerNames()));
        co_await NextFrame();
    }
    notice->SetText("");
    if (!IsMaster())
        co_return;
    Send("BeginWithMaster", To::Others);
    MultiplayerManager::OnPlayerInGameReady().Add(this, &MatchStartSync::HandleLatePlayer);
}

/// Places a player who has loaded the battle late. The new player's machine puts the character beside the host, but doesn't know yet
/// how far the host has come, so the host's position is sent first.
void MatchStartSync::HandleLatePlayer(int player)
{
    const auto& host = *PlayerController::Instance();
    host.SyncTransform()->Teleport(host.Object().Position());
    SendTo(player, "JoinRunningMatch");
}

/// Called on the machine of a player who has loaded the battle after the match had begun.
void MatchStartSync::JoinRunningMatch()
{
    m_HasLoadedLate = true;
    if (!Passenger::IsRiding())    // a passenger is placed when getting out
        PlayerController::Instance()->Teleport(GameModeBase::Instance()->GetPlayerRespawnPoint(MultiplayerManager::PlayerID));
}
}
