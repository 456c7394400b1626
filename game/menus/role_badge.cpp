#include "game/menus/role_badge.h"

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/platform/device.h"
#include "game/frame/http_requests.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"

namespace Korvane {
/// Shows the role that the profile contains, then asks the web service for the current one if it hasn't answered yet.
void RoleBadge::VerifyUser()
{
    UpdatePlayerTypeUI();
    const bool needsAnswer = PlatformSettings::VerifyUser && !s_UserVerified;
    if (needsAnswer && Device::HasNetwork() && !m_CoVerifyUser.IsRunning())
        m_CoVerifyUser = Start(CoVerifyUser());
}

/// Asks the web service for the player's type, such as `Developer`, stores it in the profile and shows it.
Routine RoleBadge::CoVerifyUser()
{
    const auto reply = co_await HttpRequests::VerifySingleplayerUser(Device::GameVersion());
    if (!reply.Response) {
        Log::Line("Failed to verify user: " + std::to_string(reply.StatusCode));    // asked again when the menu is shown the next time
        co_return;
    }
    s_UserVerified = true;
    auto& playerType = PlayerDataManager::SavedData().PlayerType;
    if (playerType != reply.Response->playerType) {
        playerType = reply.Response->playerType;
        PlayerDataManager::Instance().Save();
    }
    UpdatePlayerTypeUI();
}

/// Shows the badge with the player's role, or hides it for ordinary players.
void RoleBadge::UpdatePlayerTypeUI() const
{
    const auto show = [&](const char* text, const char* backgroundColor, const char* borderColor) {
        m_PlayerTypeText->SetText(text);
        m_PlayerTypeContainer->SetTint(ColorUtil::HexToColor(backgroundColor));
        m_PlayerTypeContainer->m_BorderTint = ColorUtil::HexToColor(borderColor);
    };
    const auto role = PlayerDataManager::SavedData().PlayerType;
    m_PlayerTypeContainer->Object().SetActive(role == PlayerType::TaskForce || role == PlayerType::Developer);
    if (role == PlayerType::TaskForce)
        show("Task Force Member", "#00FF76", "#00CF9A");
    else if (role == PlayerType::Developer)
        show("Developer", "#FF0015", "#FF3900");
}
}
