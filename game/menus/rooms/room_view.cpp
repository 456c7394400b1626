#include "game/menus/rooms/room_view.h"

#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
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
    using Multiplayer::MultiplayerManager;
    if (!std::exchange(MultiplayerManager::ForceDisconnected, false))
        return;
    const auto& reasons = LanguageManager::Data().Multiplayer.Message;
    const bool hostLeft = MultiplayerManager::ForceDisconnectedReason == Multiplayer::ForceDisconnectedReason::HostLeft;
    Dialog::Alert(hostLeft ? reasons.HostLeft : reasons.Disconnected);
}

void WaitSheet::Show(const std::string& reason) const
{
    Text->SetText(reason);
    Sheet->SetActive(true);
}
}
