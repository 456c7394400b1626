#pragma once

#include "engine/core/log.h"
#include "game/frame/singletons.h"

class Button;
class Toggle;

namespace Korvane {
/// A window that shows the log inside the game. Left Shift + F8, or a long press on the logo of the menu, adds a button to the
/// options. Once the player has enabled the console with this button, F8 opens and closes the window.
class DebugConsole : public PersistentManager<DebugConsole> {
public:
    /// Whether the options have the button that enables the console.
    static bool DebugMode() { return Instance().m_DebugMode; }
    static void UnlockDebugMode();
    static void DisableDebugMode() { Instance().m_DebugMode = false; }
    /// Whether the console collects log messages. The preferences keep this for later runs.
    static bool Enabled() { return Instance().m_Listener != 0; }
    static void Enable();
    static void Disable();

    static bool Visible() { return HasInstance() && Instance().m_Window->IsSelfActive(); }
    static void Show();
    static void Hide();

    // Set in `content/screens`.
    Ref<SceneObject> m_Window, m_Entries, m_Filters;
    Ref<Button> m_CopyButton, m_ClearButton, m_CloseButton, m_FilterButton;
    Ref<Toggle> m_ToggleError, m_ToggleWarning, m_ToggleInfo;
    std::function<void(SceneObject& entries, std::string text)> m_AddEntry;

private:
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override { Log::StopListening(m_Listener); }
    void StartListening();
    void WriteLog(const std::string& message, const std::string& trace, LogKind kind);
    void CopyLogs();
    Routine CoClearLogs();

    bool m_DebugMode = false;
    int m_Listener = 0;    // from `Log::Listen`; 0 while the console is disabled
};
}
