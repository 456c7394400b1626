#pragma once

#include "game/menus/view_base.h"

namespace Korvane::View {
/// Switches between the screens of its scene. One screen is the current one, and at most one popup is open over it. The manager remembers
/// through which screens the player has come, so a screen only has to call `Back` to return.
class ViewManager : public Component {
public:
    /// Initializes all screens of the scene. Then shows the default screen and those that stay visible beside the current one.
    static void Initialize();

    /// Returns the screen of class `T`; a scene contains only one.
    template <class T>
    static T& Find()
    {
        for (const auto& view : s_Instance->m_Views) {
            if (auto* found = view->As<T>())
                return *found;
        }
        throw Error("There is no screen " + std::string(::ClassName<T>()));
    }
    template <class T>
    static void SwitchTo()
    {
        SwitchView(Find<T>());
    }

    /// Null until the first screen is shown.
    static Ref<ViewBase> CurrentView() { return s_Instance ? s_Instance->m_CurrentView : nullptr; }
    /// The screen from which the player came to the current one; null if there is none.
    static Ref<ViewBase> PreviousView() { return s_Instance->m_History.empty() ? nullptr : s_Instance->m_History.back().View; }
    /// Makes `newView` the current screen. A popup that is open over the old screen closes, and opens again when the player returns there.
    /// If the player has come through `newView` before, the history is cut back to that point, so that `Back` never leads in circles.
    static void SwitchView(ViewBase& newView);
    /// Closes the popup. If none is open, returns to the previous screen.
    static void Back();
    /// Sets the history as if the player had come through these screens in this order. Call it before the first screen is shown.
    template <class... Views>
    static void SetHistory()
    {
        s_Instance->m_History = {HistoryEntry{Find<Views>(), nullptr}...};
    }
    /// Opens a popup. A popup that is already open stays visible behind it, and `HidePopup` no longer closes the old one.
    static void DisplayAsPopup(ViewBase& popupView);
    /// Opens a popup, or queues it if another one is open. A queued popup opens when the player has closed all earlier ones.
    static void QueuePopup(ViewBase& popupView);
    /// Closes the popup and opens the next one of `QueuePopup`.
    static void HidePopup();
    /// Closes the popup without opening the next one, and returns it, so that the caller can display it again later.
    static Ref<ViewBase> TakeDownPopup();
    /// Passes the back key to the popup, otherwise to the current screen.
    static void HandleEscape();

    // Used in battles: while the manager is inactive, no screen is shown and the back key pauses the match.
    static void Activate(Ref<ViewBase> displayView = nullptr);
    static void Deactivate();

    // Set by the scene.
    Ref<ViewBase> m_DefaultView;
    std::vector<Ref<ViewBase>> m_ActiveViewsAfterInit;    // stay visible beside the current screen

private:
    void OnCreate() override;
    void BroadcastLanguageChange(const LanguageScheme& texts);
    Ref<ViewBase> RewindHistoryTo(ViewBase& view);

    inline static Ref<ViewManager> s_Instance;
    std::vector<Ref<ViewBase>> m_Views;
    Ref<ViewBase> m_CurrentView, m_PopupView;
    struct HistoryEntry {
        Ref<ViewBase> View, Popup;
    };
    std::vector<HistoryEntry> m_History;    // from the first screen to the one before the current
    std::vector<Ref<ViewBase>> m_NextPopups;
    bool m_IsActive = true;
};
}
