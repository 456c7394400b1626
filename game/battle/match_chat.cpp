// What players say to each other in a room: written lines, and the quick messages of their buttons.

#include "engine/input/input.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/escape_manager.h"
#include "game/online/multiplayer_manager.h"

#include <charconv>

using namespace Korvane::Multiplayer;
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
    auto& display = InGameUIManager::Instance();
    const auto onClick = [this](Button& button, auto act) {
        button.OnClick().Add(this, [act] {
            AudioManager::PlayClickSound();
            act();
        });
    };
    display.m_SendChatMessageButton->OnClick().Add(this, &InGameManager::SendChatMessage);
    onClick(*display.m_CloseChatButton, [&display] { display.HideChatContainer(); });
    onClick(*display.m_CloseQuickMessageButton, [&display] { display.HideQuickMessageContainer(); });
    onClick(*display.m_OpenQuickMessageButton, [&display] {
        display.IsQuickMessageContainerVisible() ? display.HideQuickMessageContainer() : display.ShowQuickMessageContainer();
    });
    EscapeManager::Register(display, EscapeOrder::Chat, [&display] {
        if (!display.IsChatContainerVisible())
            return false;
        AudioManager::PlayClickSound();
        display.HideChatContainer();
        return true;
    });
    const std::pair<Ref<Button>, QuickMessageType> messages[] = {
        {display.m_QuickMessageFollowMeButton, QuickMessageType::FollowMe},
        {display.m_QuickMessageHoldHereButton, QuickMessageType::HoldHere},
        {display.m_QuickMessageNeedHelpButton, QuickMessageType::NeedHelp},
        {display.m_QuickMessageMedicButton, QuickMessageType::Medic},
        {display.m_QuickMessageNeedAmmoButton, QuickMessageType::NeedAmmo},
        {display.m_QuickMessageAffirmativeButton, QuickMessageType::Affirmative},
        {display.m_QuickMessageNegativeButton, QuickMessageType::Negative},
        {display.m_QuickMessageThanksButton, QuickMessageType::Thanks},
    };
    for (const auto& [button, message] : messages)
        onClick(*button, [this, message] { SendQuickMessage(message); });
}

/// The chat opens with its key and sends with Enter.
void InGameManager::UpdateChat()
{
    auto& display = InGameUIManager::Instance();
    if (InGameInputManager::Instance().Is(BattleInput::Chat) && MultiplayerManager::IsMultiplayer()) {
        AudioManager::PlayClickSound();
        display.ShowChatContainer();
        m_UnreadMessages = 0;
    } else if (display.IsChatContainerVisible() && (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter))) {
        SendChatMessage();
    }
}

void InGameManager::SendChatMessage()
{
    AudioManager::PlayClickSound();
    auto& field = *InGameUIManager::Instance().m_ChatMessageInputField;
    if (field.Value().empty())
        return;
    MultiplayerManager::SendChatMessage(MessageType::User, field.Value());
    field.SetValue("");
}

void InGameManager::SendQuickMessage(QuickMessageType message)
{
    MultiplayerManager::SendChatMessage(MessageType::Quick, std::to_string(static_cast<int>(message)));
    InGameUIManager::Instance().HideQuickMessageContainer();
}

void InGameManager::HandleMessageReceive(MessageType kind, int sender, const std::string& text)
{
    const auto player = RoomClient::Main().FindPlayer(sender);
    if (!player)
        return;    // he has left meanwhile
    auto& display = InGameUIManager::Instance();
    if (kind != MessageType::Quick && !display.IsChatContainerVisible())
        display.ShowNewMessageNotifier(++m_UnreadMessages);
    if (kind == MessageType::System) {
        display.CreateSystemChatMessage(text);    // said on this machine: from others it isn't heard
    } else if (kind == MessageType::User) {
        display.CreateChatMessage(player->Nickname, text);
    } else if (const auto message = ReadQuickMessage(text)) {
        if (!IsNotice(*message) && sender != RoomClient::Main().LocalPlayer().Number)
            display.DisplayQuickMessageFeedback(*player, *message);
        display.DisplayQuickMessage(player->Nickname, *message);
    }
}
