#include "content/screens/battle_chat.h"

#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/list_layout.h"
#include "engine/scene/template.h"
#include "game/battle/display_chat.h"
#include "game/frame/language_manager.h"

namespace Korvane {
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data().Multiplayer;

constexpr float OpenButtonSize = 64;
constexpr float SideMargin = 28;                                     // from the left and right edge of the screen
constexpr float ChatButtonTop = 112, QuickMessageButtonTop = 200;    // from the upper edge of the screen
constexpr int MaxMessageLength = 200;                                // characters

const Template ChatMessage("ChatMessage", [](SceneObject& message) {
    message.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
    message.Add<Label>("", BodySize, LightColor);
});

Ref<Button> AddOpenButton(SceneObject& parent, KeyMap& keys, const char* name, const char* icon, float top, Key key)
{
    auto& pad = AddPad(parent, name, Drawing(icon), {Anchor::TopRight, {SideMargin, top}, {OpenButtonSize, OpenButtonSize}});
    constexpr Vec2 overEdge{-14, 0};
    AddKeyCap(pad, key, Anchor::Left, overEdge);
    keys.MapPress(key, pad);
    return pad.Add<Button>();
}

/// Adds the hidden panel with the chat: the list of messages, and a row in which the player writes one.
void AddChatPanel(SceneObject& parent, DisplayChat& chat)
{
    auto& panel = AddPanel(parent, "ChatContainer", {Anchor::TopLeft, {SideMargin, 208}, {520, 420}});
    auto& messages = AddList(panel, "Messages", Fill);
    chat.m_ChatMessageContainer = messages;
    chat.m_ChatScrollRect = ScrollViewOf(messages);
    auto& inputRow = AddRow(panel, "Writing", 56);
    chat.m_ChatMessageInputField = AddField(inputRow, "ChatMessageInputField", &Texts.Chat.ChatMessage);
    chat.m_ChatMessageInputField->m_MaxLength = MaxMessageLength;
    chat.m_SendChatMessageButton = AddButton(inputRow, "SendChatMessageButton", &Texts.Chat.Send, Look::Primary, Vec2{110, 56});
    chat.m_CloseChatButton = AddButton(inputRow, "CloseChatButton", "×", Look::Quiet, Vec2{48, 56});
    panel.SetActive(false);
    chat.m_ChatContainer = panel;
}

/// Adds the hidden panel with the messages that the player can send to the team with one key.
void AddQuickMessagePanel(SceneObject& parent, DisplayChat& chat, KeyMap& keys)
{
    auto& panel = AddPanel(parent, "QuickMessageContainer",
                           {Anchor::TopRight, {SideMargin + OpenButtonSize + 20, QuickMessageButtonTop}, {360, ContentHeight}});
    panel.Get<ListLayout>()->m_Gap = 8;
    const auto addMessage = [&](Key key, const char* name, ControlText message) {
        const auto button = AddButton(panel, name, std::move(message), Look::Quiet, FullWidth(44));
        AddKeyCap(button->Object(), key, Anchor::Left, {12, 0});
        keys.MapPress(key, button->Object());
        return button;
    };
    auto& head = AddRow(panel, "Head", 40);
    AddText(head, "Commands", &Texts.QuickMessage.Command, BodySize, MutedColor);
    chat.m_CloseQuickMessageButton = AddButton(head, "CloseQuickMessageButton", "×", Look::Quiet, Vec2{48, 40});
    chat.m_QuickMessageFollowMeButton = addMessage(Key::Digit1, "FollowMeButton", &Texts.QuickMessage.FollowMe);
    chat.m_QuickMessageHoldHereButton = addMessage(Key::Digit2, "HoldHereButton", &Texts.QuickMessage.HoldHere);
    chat.m_QuickMessageNeedHelpButton = addMessage(Key::Digit3, "NeedHelpButton", &Texts.QuickMessage.NeedHelp);
    chat.m_QuickMessageMedicButton = addMessage(Key::Digit4, "MedicButton", &Texts.QuickMessage.Medic);
    chat.m_QuickMessageNeedAmmoButton = addMessage(Key::Digit5, "NeedAmmoButton", &Texts.QuickMessage.NeedAmmo);
    AddText(panel, "Responses", &Texts.QuickMessage.Response, BodySize, MutedColor);
    chat.m_QuickMessageAffirmativeButton = addMessage(Key::Digit6, "AffirmativeButton", &Texts.QuickMessage.Affirmative);
    chat.m_QuickMessageNegativeButton = addMessage(Key::Digit7, "NegativeButton", &Texts.QuickMessage.Negative);
    chat.m_QuickMessageThanksButton = addMessage(Key::Digit8, "ThanksButton", &Texts.QuickMessage.Thanks);
    panel.SetActive(false);
    chat.m_QuickMessageContainer = panel;
}
}

/// Adds the buttons that open the chat and the quick messages, and the panels that they open. A badge at the chat's button shows the number
/// of unread messages.
void AddBattleChat(SceneObject& parent, InGameUIManager& display, KeyMap& keys)
{
    display.m_OpenChatButton = AddOpenButton(parent, keys, "OpenChatButton", "controls/chat", ChatButtonTop, Key::T);
    display.Chat().m_OpenQuickMessageButton =
        AddOpenButton(parent, keys, "OpenQuickMessageButton", "controls/radio", QuickMessageButtonTop, Key::Y);

    constexpr Vec2 overCorner{-10, -10};
    auto& unreadBadge = AddArea(display.m_OpenChatButton->Object(), "NewMessageNotifier", {Anchor::TopRight, overCorner, {34, 30}});
    constexpr float cornerRadius = 15;
    unreadBadge.Add<Image>(BadColor, cornerRadius)->m_StopsTouches = false;
    const auto count = AddText(unreadBadge, "Count", "", SmallSize, LightColor, Fill, TextAlign::Center);
    count->m_MinSize = 12;
    unreadBadge.SetActive(false);
    display.Chat().m_NewMessageNotifier = unreadBadge;

    AddChatPanel(parent, display.Chat());
    AddQuickMessagePanel(parent, display.Chat(), keys);
}
}
