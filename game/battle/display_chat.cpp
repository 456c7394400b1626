#include "game/battle/display_chat.h"

#include "engine/core/text_format.h"
#include "engine/core/utf8.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/battle/display_effects.h"
#include "game/battle/display_texts.h"
#include "game/frame/audio_manager.h"
#include "game/frame/format.h"

namespace Korvane {
using Format::SanitizeText;

namespace {
constexpr Color CommandColor = Color::Hex(0xFF1F00);
constexpr Color ResponseColor = Color::Hex(0x297FE1);
constexpr Color NoticeColor = Color::Hex(0xFF7B00);
constexpr float QuickMessageSeconds = 2.4f;
constexpr int MaxSenderLength = 11;     // characters; the banner shortens longer names
constexpr size_t MaxChatLines = 100;    // the oldest lines are removed
constexpr Vec2 ScrolledToEnd{0, 0};     // shares of the scroll range; y is 0 at the lower end

using QuickMessageType = DisplayChat::QuickMessageType;

/// Whether the message reports an event instead of something that a player says. Texts of notices may contain a placeholder for a name.
bool IsNotice(QuickMessageType type) { return type >= QuickMessageType::PlayerDead; }

Color GetQuickMessageColor(QuickMessageType type)
{
    if (IsNotice(type))
        return NoticeColor;
    const bool isResponse = type >= QuickMessageType::Affirmative;    // the enumeration lists the commands first
    return isResponse ? ResponseColor : CommandColor;
}

std::string ShortenName(const std::string& name)
{
    const std::string start(FirstCharacters(name, MaxSenderLength));
    return start.size() < name.size() ? start + "..." : name;
}
}

void DisplayChat::SetQuickMessageButtonVisible(bool visible) const { m_OpenQuickMessageButton->Object().SetActive(visible); }

void DisplayChat::Close() const
{
    HideChatContainer();
    HideQuickMessageContainer();
}

// The chat window, for typed messages.

void DisplayChat::ShowChatContainer() const
{
    HideQuickMessageContainer();
    HideNewMessageNotifier();
    m_ChatContainer->SetActive(true);
    m_ChatScrollRect->SetPosition(ScrolledToEnd);
    m_ChatMessageInputField->SetValue("");
    m_ChatMessageInputField->Focus();
}

void DisplayChat::ShowQuickMessageContainer() const
{
    HideChatContainer();
    m_QuickMessageContainer->SetActive(true);
}

void DisplayChat::ShowNewMessageNotifier(int unreadMessages) const
{
    m_NewMessageNotifier->GetInChildren<Label>()->SetText(std::to_string(unreadMessages));
    m_NewMessageNotifier->SetActive(true);
}

void DisplayChat::CreateChatMessage(const std::string& sender, const std::string& message) const
{
    AddChatLine(FormatText("<color=#FFF100>{0}</color>: {1}", SanitizeText(sender), SanitizeText(message)));
}

void DisplayChat::CreateSystemChatMessage(const std::string& message) const
{
    AddChatLine(FormatText("<i><color=#FF0056>{0}</color></i>", SanitizeText(message)));
}

void DisplayChat::AddChatLine(std::string text) const
{
    const auto lines = m_ChatMessageContainer->Children();
    constexpr size_t maxOldLines = MaxChatLines - 1;    // leaves room for the new line
    const size_t excess = lines.size() > maxOldLines ? lines.size() - maxOldLines : 0;
    for (size_t i = 0; i < excess; ++i)    // the oldest lines come first
        lines[i]->Destroy();
    Create<Label>("ChatMessage", {.Parent = m_ChatMessageContainer.Get()})->SetText(std::move(text));
    m_ChatScrollRect->SetPosition(ScrolledToEnd);
}

/// Shows a quick message on the banner, with a sound.
void DisplayChat::DisplayQuickMessage(const std::string& sender, QuickMessageType message)
{
    const auto name = SanitizeText(sender);
    const auto text = GetQuickMessageText(message);
    AudioManager::PlaySound(Sound(message == QuickMessageType::PlayerDead ? "WarningSound" : "RadioTransmissionSound"));
    std::string line;
    if (IsNotice(message))
        line = FormatText(text, name);    // such as "{0} is back"
    else
        line = FormatText("<color=#FFF100>{0}</color>: {1}", ShortenName(name), text);
    DisplayDirectQuickMessage(line, message);
}

/// Shows the text on the banner for a few seconds, exactly as it is and without a sound. `kind` only selects the color.
void DisplayChat::DisplayDirectQuickMessage(const std::string& text, QuickMessageType kind)
{
    m_QuickMessageAnimator->Get<Image>()->SetTint(GetQuickMessageColor(kind));
    m_QuickMessageText->SetText(text);
    Stop(m_CoHideQuickMessage);
    m_CoHideQuickMessage = Start(DisplayEffects::CoShowFor(m_QuickMessageAnimator, "DisplayQuickMessage", QuickMessageSeconds));
}
}
