// What players say to each other in a room: written lines, and the quick messages of their buttons.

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
std::optional<QuickMessageType> ReadQuickMessage(std::string_view text)
{
    uint8_t number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(static_cast<QuickMessageType>(number)) : std::nullopt;
}

/// These tell what happened, not what a player wants.
bool IsNotice(QuickMessageType message)
{
    return message == QuickMessageType::PlayerDead || message == QuickMessageType::PlayerRespawn || message == QuickMessageType::PlayerLeft;
}
}

void InGameManager::InitMultiplayerControls()
{
    auto& chat = InGameUIManager::Instance().Chat();
    const auto onClick = [this](Button& button, auto act) {
        button.OnClick().Add(this, [act] {
            AudioManager::PlayClickSound();
            act();
        });
    };
    chat.m_SendChatMessageButton->OnClick().Add(this, &InGameManager::SendChatMessage);
    onClick(*chat.m_CloseChatButton, [&chat] { chat.HideChatContainer(); });
    onClick(*chat.m_CloseQuickMessageButton, [&chat] { chat.HideQuickMessageContainer(); });
    onClick(*chat.m_OpenQuickMessageButton,
            [&chat] { chat.IsQuickMessageContainerVisible() ? chat.HideQuickMessageContainer() : chat.ShowQuickMessageContainer(); });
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
        onClick(*button, [this, message] { SendQuickMessage(message); });
}

/// The chat opens with its key and sends with Enter, which closes it when there is nothing to send.
void InGameManager::UpdateChat()
{
    auto& chat = InGameUIManager::Instance().Chat();
    if (InGameInputManager::Instance().Is(BattleInput::Chat) && MultiplayerManager::IsMultiplayer()) {
        AudioManager::PlayClickSound();
        chat.ShowChatContainer();
        m_UnreadMessages = 0;
    } else if (chat.IsChatContainerVisible() && (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter))) {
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
    field.Focus();    // else what he writes next steers his soldier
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
        return;    // he has left meanwhile
    auto& chat = InGameUIManager::Instance().Chat();
    if (kind != MessageType::Quick && !chat.IsChatContainerVisible())
        chat.ShowNewMessageNotifier(++m_UnreadMessages);
    if (kind == MessageType::System) {
        chat.CreateSystemChatMessage(text);    // said on this machine: from others it isn't heard
    } else if (kind == MessageType::User) {
        chat.CreateChatMessage(Multiplayer::NameOf(*player), text);
    } else if (const auto message = ReadQuickMessage(text)) {
        if (!IsNotice(*message) && sender != RoomClient::Main().LocalPlayer().Number)
            InGameUIManager::Instance().DisplayQuickMessageFeedback(*player, *message);
        chat.DisplayQuickMessage(Multiplayer::NameOf(*player), *message);
    }
}
}
