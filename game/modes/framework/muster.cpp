#include "game/modes/framework/muster.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/label.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
using Multiplayer::MultiplayerManager;

namespace {
constexpr double LongestWait = 10, SilentWait = 1;    // seconds for friends whose battle doesn't stand yet
}

void Muster::OnCreate()
{
    Receive("BeginWithMaster", &Muster::Begin, From::Master);
    Receive("JoinRunningMatch", &Muster::JoinRunningMatch, From::Master);
    MultiplayerManager::OnEveryPlayerInGameReady().Add(this, &Muster::Begin);
}

Routine Muster::CoAwaitFriends()
{
    MultiplayerManager::SyncInGameReady();
    const auto notice = InGameUIManager::Instance().m_BlackscreenAnimator->GetInChildren<Label>();
    for (const double start = Time::RealNow(); !m_MayBegin && Time::RealNow() < start + LongestWait; co_await NextFrame()) {
        if (Time::RealNow() >= start + SilentWait)
            notice->SetText(FormatText(LanguageManager::Data().game.WaitingForFriends, MultiplayerManager::GetLoadingPlayerNames()));
    }
    notice->SetText("");
    if (!IsMaster())
        co_return;
    Send("BeginWithMaster", To::Others);
    MultiplayerManager::OnPlayerInGameReady().Add(this, &Muster::LeadToOthers);
}

/// On the newcomer's machine the host's copy still stands where it was when he began to load.
void Muster::LeadToOthers(int player)
{
    const auto& host = *PlayerController::Instance();
    host.SyncTransform()->Teleport(host.Object().Position());
    SendTo(player, "JoinRunningMatch");
}

/// They may be far by now.
void Muster::JoinRunningMatch()
{
    m_IsLate = true;
    auto& player = *PlayerController::Instance();
    const auto target = player.Object().Find("CameraFollowTarget");
    if (PlayerCameraController::Instance().m_Target == target)    // else he is still flown or driven there
        player.Teleport(GameModeBase::Instance()->GetPlayerRespawnPoint(MultiplayerManager::PlayerID));
}
}
