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

constexpr float OpenButton = 64, Side = 28, First = 112, Second = 200;    // from the upper right corner
constexpr int LongestMessage = 200;                                       // characters

const Template ChatMessage("ChatMessage", [](SceneObject& line) {
    line.Add<Area>(Hang::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
    line.Add<Label>("", BodySize, Light);
});

Ref<Button> AddOpenButton(SceneObject& on, KeyMap& keys, const char* name, const char* icon, float down, Key key)
{
    auto& pad = AddPad(on, name, Drawing(icon), {Hang::TopRight, {Side, down}, {OpenButton, OpenButton}}, Key::None);
    AddKeyCap(pad, key, Hang::Left, {-14, 0});
    keys.Press(key, pad);
    return pad.Add<Button>();
}

void AddLines(SceneObject& on, DisplayChat& chat)
{
    auto& panel = AddPanel(on, "ChatContainer", {Hang::TopLeft, {Side, 208}, {520, 420}});
    auto& rows = AddList(panel, "Messages", Spot());
    chat.m_ChatMessageContainer = rows;
    chat.m_ChatScrollRect = rows.Parent()->Get<ScrollView>();
    auto& writing = AddRow(panel, "Writing", 56);
    chat.m_ChatMessageInputField = AddField(writing, "ChatMessageInputField", &Texts.Chat.ChatMessage);
    chat.m_ChatMessageInputField->m_Longest = LongestMessage;
    chat.m_SendChatMessageButton = AddButton(writing, "SendChatMessageButton", &Texts.Chat.Send, Look::Primary, Vec2{110, 56});
    chat.m_CloseChatButton = AddButton(writing, "CloseChatButton", "×", Look::Quiet, Vec2{48, 56});
    panel.SetActive(false);
    chat.m_ChatContainer = panel;
}

void AddQuickMessages(SceneObject& on, DisplayChat& chat, KeyMap& keys)
{
    auto& panel = AddPanel(on, "QuickMessageContainer", {Hang::TopRight, {Side + OpenButton + 20, Second}, {360, 0}});
    panel.Get<ListLayout>()->m_Gap = 8;
    auto key = static_cast<int>(Key::Digit1);
    const auto add = [&](const char* name, const std::string& message) {
        const auto button = AddButton(panel, name, &message, Look::Quiet, {Hang::AlongTop, {}, {0, 44}});
        const auto digit = static_cast<Key>(key++);
        AddKeyCap(button->Object(), digit, Hang::Left, {12, 0});
        keys.Press(digit, button->Object());
        return button;
    };
    auto& head = AddRow(panel, "Head", 40);
    AddText(head, "Commands", &Texts.QuickMessage.Command, BodySize, Muted);
    chat.m_CloseQuickMessageButton = AddButton(head, "CloseQuickMessageButton", "×", Look::Quiet, Vec2{48, 40});
    chat.m_QuickMessageFollowMeButton = add("FollowMeButton", Texts.QuickMessage.FollowMe);
    chat.m_QuickMessageHoldHereButton = add("HoldHereButton", Texts.QuickMessage.HoldHere);
    chat.m_QuickMessageNeedHelpButton = add("NeedHelpButton", Texts.QuickMessage.NeedHelp);
    chat.m_QuickMessageMedicButton = add("MedicButton", Texts.QuickMessage.Medic);
    chat.m_QuickMessageNeedAmmoButton = add("NeedAmmoButton", Texts.QuickMessage.NeedAmmo);
    AddText(panel, "Responses", &Texts.QuickMessage.Response, BodySize, Muted);
    chat.m_QuickMessageAffirmativeButton = add("AffirmativeButton", Texts.QuickMessage.Affirmative);
    chat.m_QuickMessageNegativeButton = add("NegativeButton", Texts.QuickMessage.Negative);
    chat.m_QuickMessageThanksButton = add("ThanksButton", Texts.QuickMessage.Thanks);
    panel.SetActive(false);
    chat.m_QuickMessageContainer = panel;
}
}

void AddBattleChat(SceneObject& on, InGameUIManager& display, KeyMap& keys)
{
    display.m_OpenChatButton = AddOpenButton(on, keys, "OpenChatButton", "controls/chat", First, Key::T);
    display.Chat().m_OpenQuickMessageButton = AddOpenButton(on, keys, "OpenQuickMessageButton", "controls/radio", Second, Key::Y);

    auto& unread = AddArea(display.m_OpenChatButton->Object(), "NewMessageNotifier", {Hang::TopRight, {-10, -10}, {34, 30}});
    unread.Add<Image>(Bad, 15)->m_StopsTouches = false;
    const auto count = AddText(unread, "Count", "", SmallSize, Light, Spot(), TextAlign::Center);
    count->m_SmallestSize = 12;
    unread.SetActive(false);
    display.Chat().m_NewMessageNotifier = unread;

    AddLines(on, display.Chat());
    AddQuickMessages(on, display.Chat(), keys);
}
}
