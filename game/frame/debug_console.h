#pragma once

#include "engine/core/log.h"
#include "game/frame/singletons.h"

class Button;
class Toggle;

namespace Korvane {
/// Shows the log in the game. The left Shift key and F8, or a long press on the menu's logo, make it available, the options
/// switch it on, F8 opens it.
class DebugConsole : public PersistentManager<DebugConsole> {
public:
    static bool DebugMode() { return Instance().m_DebugMode; }
    static void UnlockDebugMode();
    static void DisableDebugMode() { Instance().m_DebugMode = false; }
    /// It collects what is logged, also in later runs.
    static bool Enabled() { return Instance().m_Listener != 0; }
    static void Enable();
    static void Disable();

    static bool Visible() { return HasInstance() && Instance().m_Window->IsSelfActive(); }
    static void Show();
    static void Hide();

    // Set by the screen.
    Ref<SceneObject> m_Window, m_Entries, m_Filters;
    Ref<Button> m_CopyButton, m_ClearButton, m_CloseButton, m_FilterButton;
    Ref<Toggle> m_ToggleError, m_ToggleWarning, m_ToggleInfo;
    /// Adds a text to the entries.
    std::function<void(SceneObject& entries, std::string text)> m_AddEntry;

private:
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { Log::StopListening(m_Listener); }
    void Listen();
    void WriteLog(const std::string& message, const std::string& trace, LogKind kind);
    void CopyLogs();
    Routine CoClearLogs();

    bool m_DebugMode = false;
    int m_Listener = 0;    // the log's number for it; 0 while it is off
};
}
