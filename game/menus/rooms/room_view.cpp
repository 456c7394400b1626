#include "game/menus/rooms/room_view.h"

#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane::View {
void Refuse(std::string why)
{
    AudioManager::PlayErrorSound();
    Dialog::Alert(std::move(why));
}

void TellForcedEnd()
{
    const auto reason = std::exchange(Multiplayer::MultiplayerManager::ForceDisconnected, std::nullopt);
    if (!reason)
        return;
    const auto& reasons = LanguageManager::Data().Multiplayer.Message;
    Dialog::Alert(*reason == Multiplayer::ForceDisconnectedReason::HostLeft ? reasons.HostLeft : reasons.Disconnected);
}

void WaitSheet::Show(const std::string& reason) const
{
    Text->SetText(reason);
    Sheet->SetActive(true);
}
}
