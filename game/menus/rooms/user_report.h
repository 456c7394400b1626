#pragma once

#include "game/frame/device_log_manager.h"
#include "game/menus/rooms/room_view.h"

class Button;
class DropDown;

namespace Korvane {
class PickList;

/// The panel that lists the players whom the local player has met in rooms, to report one of them to the makers of the game. Each player
/// can be reported once.
class UserReport : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_ReportUserPanel;
    Ref<PickList> m_Targets;
    Ref<DropDown> m_ReportUserReasonDropdown;
    Ref<Button> m_ReportUserSubmitButton, m_ReportUserCancelButton;

    void Initialize(const View::LoadingOverlay& loadingScreen);
    void Open();
    void Close() const { m_ReportUserPanel->SetActive(false); }
    /// Handles the back key: closes the panel, unless a report is being sent. Returns false if the panel wasn't open.
    bool Escape() const;

private:
    Routine CoConfirmReport();
    Routine CoSendReport(MetUser target);
    bool IsSending() const { return m_CoSendReport.IsRunning(); }

    View::LoadingOverlay m_LoadingScreen;
    std::vector<MetUser> m_ListedUsers;    // same indices as the rows of `m_Targets`
    RoutineHandle m_CoConfirmReport, m_CoSendReport;
};
}
