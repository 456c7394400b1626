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
/// Friends before a match: they see each other in their gear, talk, and say when they are ready. The host leads them into
/// it. The room stays while a player looks after his equipment.
class ServerLobbyView : public RoomView {
public:
    // Set by the screen.
    Ref<Button> m_PlayButton, m_EquipmentButton, m_ExitButton, m_ServerOptionsButton;
    Ref<Label> m_ServerNameText, m_GameModeText, m_DifficultyText, m_MaxPlayersText, m_PrivateText;
    Ref<Image> m_GameModeImage;
    std::array<Ref<PlayerSlot>, 4> m_PlayerSlots;
    Ref<DisplayChat> m_Chat;    // its written lines
    Ref<ColorPicker> m_ColorPicker;
    Spot m_BesideLeftSoldiers, m_BesideRightSoldiers;    // where the colours leave him in sight
    Ref<RoomControlPanel> m_ControlPanel;
    Ref<UserProfilePanel> m_UserProfilePanel;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    void SetUp();
    void UpdateServerInfo() const;
    void UpdatePlayButton() const;
    void PublishPlayerCount();
    void UpdatePlayer(const RoomPlayer& player);
    void OfferPlaces() const;
    Ref<PlayerSlot> SlotOf(int player) const;

    void PlayGame();
    void StartMatch(const Multiplayer::RoomRules& rules) const;
    void ToggleReady(const Multiplayer::RoomRules& rules) const;
    static bool IsAllPlayersReady();
    void BecomeHost() const;
    void SwitchToServerListView();
    Routine CoAskLeave();
    void SendChatMessage() const;
    void ToggleColorPicker(PlayerSlot& slot) const;
    void WarnOfPing(const RoomPlayer& player, bool isHost) const;

    void HandlePlayerEntered(const RoomPlayer& player);
    void HandlePlayerLeft(const RoomPlayer& player);
    void HandleRoomProperties(const PropertyTable& changed);
    void HandlePlayerProperties(const RoomPlayer& player, const PropertyTable& changed);
    void HandleMasterChanged(const RoomPlayer& player);
    void HandleLeftRoom();
    void HandleDisconnected(const std::string& cause);
    void HandleMessageReceive(Multiplayer::Chat::MessageType kind, int sender, const std::string& message);

    /// What friends have written before a match stands there after it.
    struct Talk {
        std::string Room;
        std::deque<std::pair<std::string, std::string>> Lines;    // who, what
    };
    inline static Talk s_Talk;

    bool m_KeepConnect = false;    // set up for this room
    bool m_WillPublishCount = false;
    RoutineHandle m_CoAskLeave;
};
}
