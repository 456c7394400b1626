#pragma once

#include "engine/room/room_info.h"
#include "game/menus/rooms/room_view.h"

class Button;
class DropDown;
class InputField;
class Toggle;

namespace Korvane {
class MatchChoice;
}

namespace Korvane::View {
/// The player makes a room and becomes its host.
class CreateServerView : public RoomView {
public:
    // Set by the screen.
    Ref<Button> m_GeneralServerSettingsButton, m_AdvancedServerSettingsButton, m_CreateServerButton;
    Ref<Label> m_TitleText, m_ErrorText;
    Ref<SceneObject> m_GeneralServerSettingsForm, m_AdvancedServerSettingsForm;
    Ref<InputField> m_ServerNameInputField, m_PrivateServerPasswordInputField, m_MOTDInputField, m_LevelLimitInputField;
    Ref<Toggle> m_PrivateServerToggle, m_PingLimitToggle, m_LevelLimitToggle;
    Ref<DropDown> m_PingLimitDropdown;
    Ref<MatchChoice> m_MatchChoice;
    WaitSheet m_CreatingServerLoadingScreen;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override { m_Listens = false; }

    void ResetForm();
    void ShowForm(bool isAdvanced) const;
    void ValidateAndSubmit();
    std::string RoomName() const;
    /// Why the form can't be used; nothing if it can.
    std::string FindFault(bool& isAdvanced) const;
    std::string FindLevelFault() const;

    void HandleDisconnected(const std::string& cause);
    void HandleCreateFailed(const RoomError& error);
    void HandleJoinedRoom();
};
}
