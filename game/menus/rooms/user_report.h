#pragma once

#include "game/frame/device_log_manager.h"
#include "game/menus/rooms/room_view.h"

class Button;
class DropDown;

namespace Korvane {
class PickList;

/// Tells the game's makers of somebody whom the player has met in a room: once each.
class UserReport : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_ReportUserPanel;
    Ref<PickList> m_Targets;
    Ref<DropDown> m_ReportUserReasonDropdown;
    Ref<Button> m_ReportUserSubmitButton, m_ReportUserCancelButton;

    void Initialize(const View::WaitSheet& loadingScreen);
    void Open();
    void Close() const { m_ReportUserPanel->SetActive(false); }
    /// The back key; returns whether it was open.
    bool Escape() const;

private:
    Routine CoSubmit();
    Routine CoSendReport(MetUser target);
    bool IsSending() const { return m_CoSendReport.IsRunning(); }

    View::WaitSheet m_LoadingScreen;
    std::vector<MetUser> m_Listed;
    RoutineHandle m_CoSubmit, m_CoSendReport;
};
}
