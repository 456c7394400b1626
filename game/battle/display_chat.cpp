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
constexpr Color CommandColor = Color::Hex(0xFF1F00), ResponseColor = Color::Hex(0x297FE1), NoticeColor = Color::Hex(0xFF7B00);
constexpr float QuickMessageSeconds = 2.4f;
constexpr int LongestSender = 11;    // characters on the banner
constexpr size_t MostLines = 100;    // the oldest ones go

using QuickMessageType = DisplayChat::QuickMessageType;

/// They tell what happened to somebody, and have a place for his name.
bool IsNotice(QuickMessageType type) { return type >= QuickMessageType::PlayerDead; }

Color GetQuickMessageColor(QuickMessageType type)
{
    return IsNotice(type) ? NoticeColor : type >= QuickMessageType::Affirmative ? ResponseColor : CommandColor;
}

std::string Shortened(const std::string& name)
{
    const std::string start(FirstCharacters(name, LongestSender));
    return start.size() < name.size() ? start + "..." : name;
}
}

void DisplayChat::Prepare(bool isInRoom) const { m_OpenQuickMessageButton->Object().SetActive(isInRoom); }

void DisplayChat::Close() const
{
    HideChatContainer();
    HideQuickMessageContainer();
}

// Written lines.

void DisplayChat::ShowChatContainer() const
{
    HideQuickMessageContainer();
    HideNewMessageNotifier();
    m_ChatContainer->SetActive(true);
    m_ChatScrollRect->SetPosition({});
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
    for (size_t i = MostLines; i <= lines.size(); ++i)
        lines[i - MostLines]->Destroy();
    Create<Label>("ChatMessage", {{}, {}, m_ChatMessageContainer.Get()})->SetText(std::move(text));
    m_ChatScrollRect->SetPosition({});
}

// Quick messages.

void DisplayChat::DisplayQuickMessage(const std::string& sender, QuickMessageType message)
{
    const auto name = SanitizeText(sender);
    const auto text = GetQuickMessageText(message);
    AudioManager::PlaySound(Sound(message == QuickMessageType::PlayerDead ? "WarningSound" : "RadioTransmissionSound"));
    DisplayDirectQuickMessage(
        IsNotice(message) ? FormatText(text, name) : FormatText("<color=#FFF100>{0}</color>: {1}", Shortened(name), text), message);
}

void DisplayChat::DisplayDirectQuickMessage(const std::string& text, QuickMessageType kind)
{
    m_QuickMessageAnimator->Get<Image>()->SetTint(GetQuickMessageColor(kind));
    m_QuickMessageText->SetText(text);
    Stop(m_CoHideQuickMessage);
    m_CoHideQuickMessage = Start(DisplayEffects::CoShowFor(m_QuickMessageAnimator, "DisplayQuickMessage", QuickMessageSeconds));
}
}
