#pragma once

#include "engine/room/room_info.h"
#include "game/menus/rooms/room_view.h"

#include <map>

class Button;
class Image;
class InputField;

namespace Korvane {
class UserReport;
namespace CustomUI {
class HorizontalSelector;
}
}

namespace Korvane::View {
/// A room in the list, or the heads of its columns.
class ServerRow : public Component {
public:
    Ref<Button> m_Button;
    Ref<Image> m_PrivateImage, m_PingImage;
    Ref<Label> m_PrivateText, m_ServerName, m_GameMode, m_Difficulty, m_Players, m_PingText;
    Ref<Label> m_LockedText;    // over all of it while a match runs
};

/// The rooms of a server. The player enters one, or makes his own.
class ServerListView : public RoomView {
public:
    // Set by the screen.
    Ref<Button> m_RefreshButton, m_CreateServerButton, m_SwitchRegionButton, m_ReportUserButton;
    Ref<Label> m_NoRoomsText, m_PlayerPingText, m_ConnectedPlayersText;
    Ref<Image> m_PlayerPingImage;
    Ref<SceneObject> m_ServerListBody;
    std::function<Ref<ServerRow>()> m_AddRow;
    WaitSheet m_LoadingScreen;
    Ref<UserReport> m_UserReport;
    Ref<SceneObject> m_RegionControlPanel;
    Ref<Label> m_RegionControlInfoText;
    Ref<CustomUI::HorizontalSelector> m_RegionControlRegionSelector;
    Ref<InputField> m_FriendsServerField;
    Ref<Button> m_RegionControlApplyButton, m_RegionControlCancelButton;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override;
    void OnEscaped() override;
    void OnFrame() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    void ConnectToRelay();
    void RefreshServerList();
    void UpdateServerItem(ServerRow& row, const RoomInfo& room) const;
    Routine CoJoin(std::string name);
    void ConnectToServer(const std::string& name, const std::string& password = {});
    void UpdateConnectedPlayers() const;
    Routine CoWatchPing();
    void SwitchToMainView();

    void HandleConnected();
    void HandleDisconnected(const std::string& cause);
    void HandleJoinedLobby();
    void HandleRoomList(const std::vector<RoomInfo>& rooms);
    void HandleJoinedRoom();
    void HandleJoinFailed(const RoomError& error);

    void ShowRegionControlPanel() const;
    void ApplyRegion();
    Routine CoSwitchServer();
    void CancelRegion();

    struct Listed {
        RoomInfo Room;
        Ref<ServerRow> Row;
    };
    std::map<std::string, Listed> m_ServerList;    // by name
    bool m_KeepConnect = false;                    // he goes on to a screen that needs the line
    bool m_WasConnected = false;                   // since the last try
    RoutineHandle m_CoWatchPing, m_CoJoin, m_CoConnect;
};
}
