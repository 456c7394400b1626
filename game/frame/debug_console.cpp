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

#include <ctime>

namespace Korvane {
namespace {
constexpr const char* EnabledKey = "debug_console_enabled";
constexpr const char* EnabledText = "Debug Console Enabled, now collecting logs. This may affect the game's performance.";

std::string UniversalTime()
{
    const std::time_t now = Time::UnixSeconds();
    std::tm parts{};
    gmtime_r(&now, &parts);
    char text[32];
    std::strftime(text, sizeof text, "%Y/%m/%d %H:%M:%S UTC", &parts);
    return text;
}
}

void DebugConsole::OnSetUp()
{
    m_ToggleError->SetSilently(true);
    m_CopyButton->OnClick().Add(this, &DebugConsole::CopyLogs);
    m_ClearButton->OnClick().Add(this, [this] { Start(CoClearLogs()); });
    m_CloseButton->OnClick().Add(this, [] { Hide(); });
    m_FilterButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        m_Filters->SetActive(!m_Filters->IsSelfActive());
    });
    EscapeManager::Register(*this, EscapeOrder::Console, &DebugConsole::Visible, &DebugConsole::Hide);
    if (Preferences::GetInt(EnabledKey) == 1) {
        m_DebugMode = true;
        Listen();
    }
}

void DebugConsole::OnStart()
{
    if (Enabled())
        Toast::Show(EnabledText);
}

void DebugConsole::OnFrame()
{
    if (!Input::WasPressed(Key::F8))
        return;
    if (Enabled()) {
        Visible() ? Hide() : Show();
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

void DebugConsole::Listen()
{
    m_Listener = Log::Listen([this](const auto& message, const auto& trace, LogKind kind) { WriteLog(message, trace, kind); });
}

void DebugConsole::Enable()
{
    Preferences::SetInt(EnabledKey, 1);
    if (!Enabled())
        Instance().Listen();
    Toast::Show(EnabledText);
}

void DebugConsole::Disable()
{
    Preferences::SetInt(EnabledKey, 0);
    Log::StopListening(std::exchange(Instance().m_Listener, 0));
    Toast::Show("Debug Console Disabled, stop collecting logs.");
}

void DebugConsole::WriteLog(const std::string& message, const std::string& trace, LogKind kind)
{
    const auto& wanted = kind == LogKind::Line ? m_ToggleInfo : kind == LogKind::Warning ? m_ToggleWarning : m_ToggleError;
    if (!wanted->IsOn())
        return;
    std::string entry = message + "\n";
    if (!trace.empty())
        entry += trace + "\n";
    const std::string name = kind == LogKind::Line ? "Log" : EnumName(kind);
    m_AddEntry(*m_Entries, entry + "Log Type: " + name + "\n" + LocalTime::Text(Time::UnixSeconds()) + "\n" + UniversalTime());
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
    std::string all;
    for (const auto& entry : m_Entries->AllInChildren<Label>())
        all += entry->Text() + "\n\n";
    Input::SetClipboard(all);
    Toast::Show("Copied.");
    AudioManager::PlayClickSound();
}

Routine DebugConsole::CoClearLogs()
{
    AudioManager::PlayErrorSound();
    if (!co_await Dialog::Confirm({"Clear Logs?"})) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    Toast::Show("Log Cleared.");
    Utils::RemoveAllChildren(*m_Entries);
}
}
