#include "game/menus/rooms/room_view.h"

#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::View {
void ShowError(std::string message)
{
    AudioManager::PlayErrorSound();
    Dialog::Alert(std::move(message));
}

void PublishPlayerProperties() { Multiplayer::MultiplayerManager::UpdatePlayerCustomProperties(); }

/// If the last battle was interrupted, shows the reason.
void ShowDisconnectReason()
{
    auto& reason = Multiplayer::MultiplayerManager::ForceDisconnected;
    if (!reason)
        return;
    const auto& messages = LanguageManager::Data().Multiplayer.Message;
    Dialog::Alert(reason == Multiplayer::ForceDisconnectedReason::HostLeft ? messages.HostLeft : messages.Disconnected);
    reason.reset();    // so that it is shown only once
}

void LoadingOverlay::Show(const std::string& text) const
{
    Text->SetText(text);
    Sheet->SetActive(true);
}
}
