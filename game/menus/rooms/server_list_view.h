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
/// A row of the room list: a room, or the header with the names of the columns.
class ServerRow : public Component {
public:
    Ref<Button> m_Button;
    Ref<Image> m_PrivateImage, m_PingImage;
    Ref<Label> m_PrivateText, m_ServerName, m_GameMode, m_Difficulty, m_Players, m_PingText;
    Ref<Label> m_ClosedText;    // shown while a match is running in the room
};

/// The screen with the rooms of a server, from which the player joins a room or creates one. It also connects to the server.
class ServerListView : public RoomView {
public:
    // Set in `content/screens`.
    Ref<Button> m_RefreshButton, m_CreateServerButton, m_SwitchRegionButton, m_ReportUserButton;
    Ref<Label> m_NoRoomsText, m_PlayerPingText, m_ConnectedPlayersText;
    Ref<Image> m_PlayerPingImage;
    Ref<SceneObject> m_ServerListBody;
    std::function<Ref<ServerRow>()> m_AddRow;
    LoadingOverlay m_LoadingScreen;
    Ref<UserReport> m_UserReport;
    Ref<SceneObject> m_RegionControlPanel;
    Ref<Label> m_RegionControlInfoText;
    Ref<CustomUI::HorizontalSelector> m_RegionControlRegionSelector;
    Ref<InputField> m_ServerAddressField;    // for the address of a server that another player runs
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
    void RemoveRoom(const std::string& name);
    void ShowRoom(const RoomInfo& room);
    void UpdateServerItem(ServerRow& row, const RoomInfo& room) const;
    Routine CoJoin(std::string name);
    Routine CoJoinWithPassword(std::string name);
    void JoinIfConnected(const std::string& name, const std::string& password = {});
    void ConnectToServer(const std::string& name, const std::string& password);
    void ShowPingAndPlayerCount() const;
    void UpdateConnectedPlayers() const;
    Routine CoWatchPing();
    void SwitchToMainView();

    void HandleConnected();
    void HandleDisconnected(const std::string& cause);
    void HandleJoinedLobby();
    void HandleRoomList(const std::vector<RoomInfo>& changedRooms);
    void HandleJoinedRoom();
    void HandleJoinFailed(const RoomError& error);

    void ShowRegionControlPanel() const;
    void ApplyRegion();
    Routine CoSwitchServer();
    void CancelRegion();

    struct ListedRoom {
        RoomInfo Room;
        Ref<ServerRow> Row;
    };
    std::map<std::string, ListedRoom> m_ServerList;    // key: the room's name
    bool m_KeepConnect = false;     // whether to stay connected when this screen is hidden, because the next one needs the connection
    bool m_WasConnected = false;    // whether the last attempt to connect succeeded
    RoutineHandle m_CoWatchPing, m_CoJoin, m_CoConnect, m_CoSwitchServer;
};
}
