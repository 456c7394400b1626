#pragma once

#include "engine/interface/area.h"
#include "engine/room/room_info.h"
#include "game/kinds/chat.h"
#include "game/menus/rooms/room_view.h"

#include <array>
#include <deque>

class Button;
namespace Korvane {
class DisplayChat;
}
class Image;

namespace Korvane {
class ColorPicker;
class PlayerSlot;
class RoomControlPanel;
class UserProfilePanel;
namespace Multiplayer {
struct RoomRules;
}
}

namespace Korvane::View {
/// The lobby of a room: shows the players with their equipment, a chat, and who is ready. The host starts the match. The player stays in
/// the room while this screen is hidden by the equipment screen.
class ServerLobbyView : public RoomView {
public:
    // Set in `content/screens`.
    Ref<Button> m_PlayButton, m_EquipmentButton, m_ExitButton, m_ServerOptionsButton;
    Ref<Label> m_ServerNameText, m_GameModeText, m_DifficultyText, m_MaxPlayersText, m_PrivateText;
    Ref<Image> m_GameModeImage;
    std::array<Ref<PlayerSlot>, 4> m_PlayerSlots;
    Ref<DisplayChat> m_Chat;    // its controls for quick messages are null
    Ref<ColorPicker> m_ColorPicker;
    // Where the color picker opens: beside the two left or the two right soldiers, so that it doesn't cover the local player's soldier.
    AreaPlacement m_BesideLeftSoldiers, m_BesideRightSoldiers;
    Ref<RoomControlPanel> m_ControlPanel;
    Ref<UserProfilePanel> m_UserProfilePanel;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    void SetUpForRoom();
    void ResetChat(bool isBackFromMatch) const;
    void UpdateServerInfo() const;
    void UpdatePlayButton() const;
    void PublishPlayerCountAfterDelay();
    void UpdatePlayer(const RoomPlayer& player);
    void UpdateEmptySlots() const;
    Ref<PlayerSlot> FindSlot(int player) const;

    void PlayGame();
    void StartMatch(const Multiplayer::RoomRules& rules) const;
    void ToggleReady(const Multiplayer::RoomRules& rules) const;
    static bool IsAllPlayersReady();
    void BecomeHost() const;
    void SwitchToServerListView();
    Routine CoAskLeave();
    void SendChatMessage() const;
    void ToggleColorPicker(PlayerSlot& slot) const;

    void HandlePlayerEntered(const RoomPlayer& player);
    void HandlePlayerLeft(const RoomPlayer& player);
    void HandleRoomProperties(const PropertyTable& changed);
    void HandlePlayerProperties(const RoomPlayer& player, const PropertyTable& changed);
    void HandleMasterChanged(const RoomPlayer& player);
    void HandleLeftRoom();
    void HandleDisconnected(const std::string& cause);
    void HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& message);

    /// The last chat messages of a room. Kept during a match, so that the lobby shows them again afterwards.
    struct ChatHistory {
        std::string Room;
        std::deque<std::pair<std::string, std::string>> Lines;    // name of the sender, text
    };
    inline static ChatHistory s_ChatHistory;

    bool m_KeepConnect = false;             // whether to stay in the room when this screen is hidden
    bool m_IsPlayerCountPending = false;    // whether `PublishPlayerCountAfterDelay` will send the number of players soon
    RoutineHandle m_CoAskLeave;
};
}
