#include "game/menus/view_manager.h"

#include "engine/scene/scenes.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
void ViewManager::OnCreate()
{
    s_Instance = this;
    EscapeManager::Register(*this, EscapeOrder::View, [this] { return m_IsActive; }, &ViewManager::HandleEscape);
}

/// Initializes all screens of the scene. Then shows the default screen and those that stay visible beside the current one.
void ViewManager::Initialize()
{
    auto& manager = *s_Instance;
    LanguageManager::Instance().OnLanguageChanged().Add(&manager, &ViewManager::BroadcastLanguageChange);
    manager.m_Views = Scenes::FindAll<ViewBase>();
    for (const auto& view : manager.m_Views) {
        view->Initialize();
        view->OnLanguageChanged(LanguageManager::Data());
        view->HideWithoutTrigger();    // without a call of `OnHide`, because the screen wasn't shown
    }
    for (const auto& view : manager.m_ActiveViewsAfterInit)
        view->Show();
    if (manager.m_DefaultView)
        SwitchView(*manager.m_DefaultView);
    for (const auto& view : manager.m_Views)
        view->OnPostInitialize();
}

/// Replaces the current screen, and adds the old one to the history together with its popup. If the player returns to a screen of the
/// history, its popup opens again.
void ViewManager::SwitchView(ViewBase& newView)
{
    auto& manager = *s_Instance;
    if (const auto old = manager.m_CurrentView) {
        manager.m_History.push_back({old, TakeDownPopup()});
        old->Hide();
    }
    manager.m_CurrentView = newView;
    const auto earlierPopup = manager.RewindHistoryTo(newView);    // null if the screen isn't in the history
    newView.Show();
    const bool hasLedOn = manager.m_CurrentView != &newView;    // for example, the lobby of a lost room leads on to the list of rooms
    if (earlierPopup && !hasLedOn)
        DisplayAsPopup(*earlierPopup);
}

/// Removes a screen and all later ones from the history. Returns the popup of the screen, or null. Changes nothing if the history doesn't
/// contain the screen.
Ref<ViewBase> ViewManager::RewindHistoryTo(ViewBase& view)
{
    const auto entry = std::ranges::find(m_History, Ref(view), &HistoryEntry::View);
    if (entry == m_History.end())
        return nullptr;
    const auto popup = entry->Popup;
    m_History.erase(entry, m_History.end());
    return popup;
}

void ViewManager::Back()
{
    const auto& manager = *s_Instance;
    if (manager.m_PopupView)
        HidePopup();
    else if (!manager.m_History.empty())
        SwitchView(*manager.m_History.back().View);    // also removes the reopened screen from the history
}

void ViewManager::DisplayAsPopup(ViewBase& popupView)
{
    s_Instance->m_PopupView = popupView;
    popupView.Show();
}

void ViewManager::QueuePopup(ViewBase& popupView)
{
    if (s_Instance->m_PopupView)
        s_Instance->m_NextPopups.emplace_back(popupView);
    else
        DisplayAsPopup(popupView);
}

/// Closes the popup without opening the next one. Returns it, so that the caller can open it again later.
Ref<ViewBase> ViewManager::TakeDownPopup()
{
    const auto popup = s_Instance->m_PopupView;
    s_Instance->m_PopupView = nullptr;
    if (popup)
        popup->Hide();
    return popup;
}

/// Closes the popup and opens the next one of `QueuePopup`.
void ViewManager::HidePopup()
{
    auto& manager = *s_Instance;
    TakeDownPopup();
    const bool hasNewPopup = manager.m_PopupView != nullptr;    // the closed popup may have opened another one
    if (hasNewPopup || manager.m_NextPopups.empty())
        return;
    const auto next = manager.m_NextPopups.front();
    manager.m_NextPopups.erase(manager.m_NextPopups.begin());
    DisplayAsPopup(*next);
}

void ViewManager::HandleEscape()
{
    const auto& manager = *s_Instance;
    const auto topView = manager.m_PopupView ? manager.m_PopupView : manager.m_CurrentView;
    if (topView)
        topView->Escape();
}

/// Shows `displayView`, if it isn't null. Called when a battle is paused.
void ViewManager::Activate(Ref<ViewBase> displayView)
{
    if (displayView)
        SwitchView(*displayView);
    s_Instance->m_IsActive = true;
    EscapeManager::IgnoreBriefly();
}

/// Hides the popup and the current screen. Called when a battle starts, and when it continues after a pause.
void ViewManager::Deactivate()
{
    TakeDownPopup();
    if (const auto view = s_Instance->m_CurrentView)
        view->Hide();
    s_Instance->m_IsActive = false;
    EscapeManager::IgnoreBriefly();    // so that the key press that has ended a pause does nothing else
}

void ViewManager::BroadcastLanguageChange(const LanguageScheme& texts)
{
    for (const auto& view : m_Views)
        view->OnLanguageChanged(texts);
}
}
