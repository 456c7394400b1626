#pragma once

#include "engine/scene/component.h"
#include "game/kinds/chat.h"

class Animator;
class Button;
class InputField;
class Label;
class ScrollView;

namespace Korvane {
/// The chat on the battle's display: a window for typed messages, and a banner for quick messages. It only shows them; `InGameManager`
/// sends and receives them. Unless noted otherwise, names and messages may contain anything that players have typed.
class DisplayChat : public Component {
public:
    using QuickMessageType = Multiplayer::Chat::QuickMessageType;

    // Set in `content/screens`.
    Ref<Button> m_CloseChatButton, m_SendChatMessageButton;
    Ref<SceneObject> m_ChatContainer, m_ChatMessageContainer, m_NewMessageNotifier;
    Ref<ScrollView> m_ChatScrollRect;
    Ref<InputField> m_ChatMessageInputField;
    Ref<Button> m_OpenQuickMessageButton, m_CloseQuickMessageButton;
    Ref<SceneObject> m_QuickMessageContainer;
    Ref<Button> m_QuickMessageFollowMeButton, m_QuickMessageHoldHereButton, m_QuickMessageNeedHelpButton, m_QuickMessageMedicButton,
        m_QuickMessageNeedAmmoButton, m_QuickMessageAffirmativeButton, m_QuickMessageNegativeButton, m_QuickMessageThanksButton;
    Ref<Animator> m_QuickMessageAnimator;
    Ref<Label> m_QuickMessageText;

    void SetQuickMessageButtonVisible(bool visible) const;
    void Close() const;
    bool IsChatContainerVisible() const { return m_ChatContainer->IsSelfActive(); }
    bool IsQuickMessageContainerVisible() const { return m_QuickMessageContainer->IsSelfActive(); }
    void ShowChatContainer() const;
    void HideChatContainer() const { m_ChatContainer->SetActive(false); }
    void ShowQuickMessageContainer() const;
    void HideQuickMessageContainer() const { m_QuickMessageContainer->SetActive(false); }
    void ShowNewMessageNotifier(int unreadMessages) const;
    void HideNewMessageNotifier() const { m_NewMessageNotifier->SetActive(false); }
    void CreateChatMessage(const std::string& sender, const std::string& message) const;
    void CreateSystemChatMessage(const std::string& message) const;
    static constexpr const char* NoSender = "";    // the message is no player's, but about a unit of the local player
    /// Shows a quick message on the banner and plays a sound. `sender` is the name of a player, or `NoSender`.
    void DisplayQuickMessage(const std::string& sender, QuickMessageType message);
    /// Shows any text on the banner, without a sound. The caller must sanitize the text. `kind` only selects the color.
    void DisplayDirectQuickMessage(const std::string& text, QuickMessageType kind);

private:
    void AddChatLine(std::string text) const;

    RoutineHandle m_CoHideQuickMessage;
};
}
