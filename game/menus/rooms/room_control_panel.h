#pragma once

#include "engine/scene/component.h"

#include <array>

class Button;

namespace Korvane {
class MatchChoice;
class PickList;
class UsersPage;
namespace View {
class ViewBase;
}

/// The panel in the lobby for the host. One page changes the settings of the next match, one kicks or bans players, and one lifts bans.
class RoomControlPanel : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Panel;
    std::array<Ref<SceneObject>, 3> m_Pages;    // match settings, players, banned players
    Ref<Button> m_PreviousButton, m_NextButton, m_CloseButton, m_ApplyButton, m_UnbanButton;
    Ref<MatchChoice> m_MatchChoice;
    Ref<UsersPage> m_UsersPage;
    Ref<PickList> m_BannedUsers;

    void Initialize(View::ViewBase& lobby);
    bool IsOpen() const { return m_Panel->IsSelfActive(); }
    void Open();
    void Close() const { m_Panel->SetActive(false); }
    /// Called when a player has joined or left the room.
    void HandlePlayersChanged() const;

private:
    void ShowPage(int page);
    void ApplyServerSettings();
    void ListBannedUsers() const;
    Routine CoUnban();

    int m_Page = 0;
    RoutineHandle m_CoUnban;
};
}
