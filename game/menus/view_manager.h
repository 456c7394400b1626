#pragma once

#include "game/menus/view_base.h"

namespace Korvane::View {
/// Switches the screens of its scene: one is current, and at most one popup lies beside it. It knows the way by which the
/// player came, so a screen that is done only says `Back`.
class ViewManager : public Component {
public:
    /// Sets up every screen of the scene, and shows the first.
    static void Initialize();

    /// Screens find each other by their classes; a scene has one of each.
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

    /// None until the first is shown.
    static Ref<ViewBase> CurrentView() { return s_Instance ? s_Instance->m_CurrentView : nullptr; }
    /// From where the player came to it; none on the first.
    static Ref<ViewBase> PreviousView() { return s_Instance->m_Way.empty() ? nullptr : s_Instance->m_Way.back().View; }
    /// One that the player has passed on his way is where he goes back to, so no way runs in circles. A popup of the screen
    /// that he leaves waits there for him.
    static void SwitchView(ViewBase& newView);
    /// Closes the popup; without one, leads to where the player came from.
    static void Back();
    /// As if he had come by these screens, the first one first. Before the first is shown.
    template <class... Views>
    static void ComeBy()
    {
        s_Instance->m_Way = {Stop{Find<Views>(), nullptr}...};
    }
    /// Takes the place of an older popup, which isn't hidden.
    static void DisplayAsPopup(ViewBase& popupView);
    /// One that comes by itself: at once, or when the popup before it has gone.
    static void DisplayInTurn(ViewBase& popupView);
    static void HidePopup();
    /// Hides it until the caller displays it again; what waits for its turn waits on.
    static Ref<ViewBase> PutPopupAside();
    static void HandleEscape();

    // In a battle. While the views are off, the back key belongs to the match.
    static void Activate(Ref<ViewBase> displayView = nullptr);
    static void Deactivate();

    // Set by the scene.
    Ref<ViewBase> m_DefaultView;
    std::vector<Ref<ViewBase>> m_ActiveViewsAfterInit;    // they stay beside the current one

private:
    void OnCreate() override;
    void BroadcastLanguageChange(const LanguageScheme& texts);

    inline static Ref<ViewManager> s_Instance;
    std::vector<Ref<ViewBase>> m_Views;
    Ref<ViewBase> m_CurrentView, m_PopupView;
    struct Stop {
        Ref<ViewBase> View, Popup;
    };
    std::vector<Stop> m_Way;    // from the first screen to the one before the current
    std::vector<Ref<ViewBase>> m_NextPopups;
    bool m_IsOn = true;
};
}
