#include "game/battle/in_game_layout_manager.h"

#include "game/frame/dependency_controller.h"
#include "game/frame/game_setting_manager.h"
#include "game/menus/custom_layout_control.h"

/// Announced only when everything lies where the player wants it, so that the display never shows it elsewhere.
Routine InGameLayoutManager::CoCollect()
{
    m_Receivers = Object().AllInChildren<Korvane::View::CustomLayoutReceiver>();
    const auto isReady = [](const auto& receiver) { return receiver->Initialized() || !receiver->Object().IsActive(); };
    while (!std::all_of(m_Receivers.begin(), m_Receivers.end(), isReady))
        co_await NextFrame();
    co_await DependencyController::WaitUntilLoaded<GameSettingManager>();
    GameSettingManager::Instance().OnLayoutUpdated().Add(this, &InGameLayoutManager::UpdateLayout);
    Announce();
}

void InGameLayoutManager::UpdateLayout(const std::string& key)
{
    for (const auto& receiver : m_Receivers) {
        if (receiver && receiver->SaveKey() == key)
            receiver->Reinitialize();
    }
}
