#include "game/frame/debug_console.h"

#include "engine/core/enum_name.h"
#include "engine/input/input.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/toggle.h"
#include "engine/storage/preferences.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/escape_manager.h"
#include "game/frame/local_time.h"
#include "game/frame/toast.h"
#include "game/frame/utils.h"

namespace Korvane {
namespace {
constexpr const char* EnabledKey = "debug_console_enabled";
constexpr const char* EnabledText = "Debug Console Enabled, now collecting logs. This may affect the game's performance.";
}

void DebugConsole::OnSetUp()
{
    m_ToggleError->SetSilently(true);    // at first, the console collects only errors
    m_CopyButton->OnClick().Add(this, &DebugConsole::CopyLogs);
    m_ClearButton->OnClick().Add(this, [this] { Start(CoClearLogs()); });
    m_CloseButton->OnClick().Add(this, [] { Hide(); });
    m_FilterButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        m_Filters->SetActive(!m_Filters->IsSelfActive());
    });
    EscapeManager::Register(*this, EscapeOrder::Console, &DebugConsole::Visible, &DebugConsole::Hide);
    const bool wasEnabled = Preferences::GetInt(EnabledKey) == 1;    // when the game was last closed
    if (wasEnabled) {
        m_DebugMode = true;    // in debug mode, the options have a button that disables the console
        StartListening();
    }
}

void DebugConsole::OnStart()
{
    if (Enabled())
        Toast::Show(EnabledText);
}

/// If the console is enabled, F8 opens and closes it. If not, Left Shift + F8 starts debug mode, in which the options have a button that
/// enables the console.
void DebugConsole::OnFrame()
{
    if (!Input::WasPressed(Key::F8))
        return;
    if (Enabled()) {
        if (Visible())
            Hide();
        else
            Show();
    } else if (Input::IsHeld(Key::LeftShift)) {
        UnlockDebugMode();
    }
}

void DebugConsole::UnlockDebugMode()
{
    Instance().m_DebugMode = true;
    Toast::Show("Debug Mode Enabled.");
    AudioManager::PlaySoundOneShot(Sound("UnlockSound"));
}

void DebugConsole::StartListening()
{
    m_Listener = Log::Listen([this](const auto& message, const auto& trace, LogKind kind) { WriteLog(message, trace, kind); });
}

void DebugConsole::Enable()
{
    Preferences::SetInt(EnabledKey, 1);
    if (!Enabled())
        Instance().StartListening();
    Toast::Show(EnabledText);
}

void DebugConsole::Disable()
{
    Preferences::SetInt(EnabledKey, 0);
    Log::StopListening(Instance().m_Listener);
    Instance().m_Listener = 0;
    Toast::Show("Debug Console Disabled, stop collecting logs.");
}

/// Adds a message of the log to the console, unless the player has turned off messages of this kind.
void DebugConsole::WriteLog(const std::string& message, const std::string& trace, LogKind kind)
{
    const bool isInfo = kind == LogKind::Line;    // neither an error nor a warning
    Ref<Toggle> filter = m_ToggleError;
    if (isInfo)
        filter = m_ToggleInfo;
    else if (kind == LogKind::Warning)
        filter = m_ToggleWarning;
    if (!filter->IsOn())
        return;
    std::string entry = message + "\n";
    if (!trace.empty())
        entry += trace + "\n";
    const std::string type = isInfo ? "Log" : EnumName(kind);
    entry += "Log Type: " + type + "\n";
    const auto now = Time::UnixSeconds();
    entry += LocalTime::Text(now) + "\n" + LocalTime::UtcText(now) + " UTC";
    m_AddEntry(*m_Entries, std::move(entry));
}

void DebugConsole::Show()
{
    AudioManager::PlayClickSound();
    Instance().m_Filters->SetActive(false);
    Instance().m_Window->SetActive(true);
}

void DebugConsole::Hide()
{
    AudioManager::PlayCancelSound();
    Instance().m_Window->SetActive(false);
}

void DebugConsole::CopyLogs()
{
    std::string logs;
    for (const auto& entry : m_Entries->AllInChildren<Label>())
        logs += entry->Text() + "\n\n";
    Input::SetClipboard(logs);
    Toast::Show("Copied.");
    AudioManager::PlayClickSound();
}

Routine DebugConsole::CoClearLogs()
{
    AudioManager::PlayWarningSound();
    if (!co_await Dialog::Confirm({"Clear Logs?"})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    Toast::Show("Log Cleared.");
    Utils::RemoveAllChildren(*m_Entries);
}
}
