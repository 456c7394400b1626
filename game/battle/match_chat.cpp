// The chat of a multiplayer match: typed messages, and quick messages that are sent with buttons.

#include "engine/input/input.h"
#include "engine/interface/input_field.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/names.h"

#include <charconv>

namespace Korvane {
using namespace Multiplayer;
using Chat::MessageType;
using Chat::QuickMessageType;

namespace {
/// Returns the quick message whose number the text contains, or null if the text isn't a number up to 255. Another machine may also send a
/// number that `QuickMessageType` doesn't contain.
std::optional<QuickMessageType> ReadQuickMessage(std::string_view text)
{
    uint8_t number = 0;
    const char* end = text.data() + text.size();
    const auto [parsedEnd, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || parsedEnd != end)
        return std::nullopt;
    return static_cast<QuickMessageType>(number);
}

/// Whether the game has sent the message by itself because something has happened to the sender. Otherwise, the sender has chosen it.
bool IsNoticeAboutSender(QuickMessageType message)
{
    return message == QuickMessageType::PlayerDead || message == QuickMessageType::PlayerRespawn || message == QuickMessageType::PlayerLeft;
}

void ShowQuickMessage(const RoomPlayer& sender, QuickMessageType message)
{
    auto& display = InGameUIManager::Instance();
    const bool isFromOtherPlayer = sender.Number != RoomClient::Main().LocalPlayer().Number;
    if (isFromOtherPlayer && !IsNoticeAboutSender(message))
        display.DisplayQuickMessageFeedback(sender, message);                    // above the sender's character
    display.Chat().DisplayQuickMessage(Multiplayer::NameOf(sender), message);    // on the banner
}
}

/// Connects the buttons of the chat with their actions.
void InGameManager::InitMultiplayerControls()
{
    auto& chat = InGameUIManager::Instance().Chat();
    const auto setClickAction = [this](Button& button, auto action) {
        button.OnClick().Add(this, [action] {
            AudioManager::PlayClickSound();
            action();
        });
    };
    chat.m_SendChatMessageButton->OnClick().Add(this, &InGameManager::SendChatMessage);    // plays the click sound itself
    setClickAction(*chat.m_CloseChatButton, [&chat] { chat.HideChatContainer(); });
    setClickAction(*chat.m_CloseQuickMessageButton, [&chat] { chat.HideQuickMessageContainer(); });
    setClickAction(*chat.m_OpenQuickMessageButton, [&chat] {
        if (chat.IsQuickMessageContainerVisible())
            chat.HideQuickMessageContainer();
        else
            chat.ShowQuickMessageContainer();
    });
    const auto isOpen = [&chat] { return chat.IsChatContainerVisible() || chat.IsQuickMessageContainerVisible(); };
    EscapeManager::Register(chat, EscapeOrder::Chat, isOpen, [&chat] {
        AudioManager::PlayClickSound();
        chat.Close();
    });
    const std::pair<Ref<Button>, QuickMessageType> messages[] = {
        {chat.m_QuickMessageFollowMeButton, QuickMessageType::FollowMe},
        {chat.m_QuickMessageHoldHereButton, QuickMessageType::HoldHere},
        {chat.m_QuickMessageNeedHelpButton, QuickMessageType::NeedHelp},
        {chat.m_QuickMessageMedicButton, QuickMessageType::Medic},
        {chat.m_QuickMessageNeedAmmoButton, QuickMessageType::NeedAmmo},
        {chat.m_QuickMessageAffirmativeButton, QuickMessageType::Affirmative},
        {chat.m_QuickMessageNegativeButton, QuickMessageType::Negative},
        {chat.m_QuickMessageThanksButton, QuickMessageType::Thanks},
    };
    for (const auto& [button, message] : messages)
        setClickAction(*button, [this, message] { SendQuickMessage(message); });
}

/// Opens the chat when its key or button is pressed. While the player writes, all keys write, but Enter sends the message, or closes the
/// chat if nothing is written.
void InGameManager::UpdateChat()
{
    auto& chat = InGameUIManager::Instance().Chat();
    const bool wasChatPressed = InGameInputManager::Instance().IsOn(BattleInput::Chat);
    if (wasChatPressed && MultiplayerManager::IsMultiplayer()) {
        AudioManager::PlayClickSound();
        chat.ShowChatContainer();
        m_UnreadMessages = 0;
        return;
    }
    const bool wasEnterPressed = Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter);
    if (chat.IsChatContainerVisible() && wasEnterPressed) {
        if (chat.m_ChatMessageInputField->Value().empty())
            chat.HideChatContainer();
        else
            SendChatMessage();
    }
}

void InGameManager::SendChatMessage()
{
    AudioManager::PlayClickSound();
    auto& field = *InGameUIManager::Instance().Chat().m_ChatMessageInputField;
    if (field.Value().empty())
        return;
    MultiplayerManager::SendChatMessage(MessageType::User, field.Value());
    field.SetValue("");
    field.Focus();    // otherwise, the next typed letters would control the soldier
}

void InGameManager::SendQuickMessage(QuickMessageType message)
{
    MultiplayerManager::SendChatMessage(MessageType::Quick, std::to_string(static_cast<int>(message)));
    InGameUIManager::Instance().Chat().HideQuickMessageContainer();
}

void InGameManager::HandleMessageReceive(MessageType kind, int sender, const std::string& text)
{
    const auto player = RoomClient::Main().FindPlayer(sender);
    if (!player)
        return;    // the sender has left the room
    auto& chat = InGameUIManager::Instance().Chat();
    if (kind != MessageType::Quick && !chat.IsChatContainerVisible()) {
        ++m_UnreadMessages;
        chat.ShowNewMessageNotifier(m_UnreadMessages);
    }
    if (kind == MessageType::System) {
        chat.CreateSystemChatMessage(text);
    } else if (kind == MessageType::User) {
        chat.CreateChatMessage(Multiplayer::NameOf(*player), text);
    } else if (const auto message = ReadQuickMessage(text)) {
        ShowQuickMessage(*player, *message);
    }
}
}
