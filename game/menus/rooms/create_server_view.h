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
/// The screen on which the player creates a room and becomes its host. The form has two pages: general and advanced settings.
class CreateServerView : public RoomView {
public:
    // Set in `content/screens`.
    Ref<Button> m_GeneralServerSettingsButton, m_AdvancedServerSettingsButton, m_CreateServerButton;
    Ref<Label> m_TitleText, m_ErrorText;
    Ref<SceneObject> m_GeneralServerSettingsForm, m_AdvancedServerSettingsForm;
    Ref<InputField> m_ServerNameInputField, m_PrivateServerPasswordInputField, m_MOTDInputField, m_LevelLimitInputField;
    Ref<Toggle> m_PrivateServerToggle, m_PingLimitToggle, m_LevelLimitToggle;
    Ref<DropDown> m_PingLimitDropdown;
    Ref<MatchChoice> m_MatchChoice;
    LoadingOverlay m_CreatingServerLoadingScreen;

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnHide() override { m_HandlesRoomEvents = false; }

    enum class Form : uint8_t { General, Advanced };

    void ResetForm();
    void ShowForm(Form form) const;
    void ValidateAndSubmit();
    void CreateRoom() const;
    std::string RoomName() const;
    // `FindGeneralError` and `FindLevelLimitError` return the message for the player, or an empty text if the settings are valid.
    std::string FindGeneralError() const;
    std::string FindLevelLimitError() const;
    void RejectForm(const std::string& error, Form form) const;

    void HandleDisconnected(const std::string& cause);
    void HandleCreateFailed(const RoomError& error);
    void HandleJoinedRoom();
};
}
