#include "game/menus/view_manager.h"

#include "engine/scene/scenes.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
void ViewManager::OnCreate()
{
    s_Instance = this;
    EscapeManager::Register(*this, EscapeOrder::View, [this] { return m_IsOn; }, &ViewManager::HandleEscape);
}

void ViewManager::Initialize()
{
    auto& manager = *s_Instance;
    LanguageManager::Instance().OnLanguageChanged().Add(&manager, &ViewManager::BroadcastLanguageChange);
    manager.m_Views = Scenes::FindAll<ViewBase>();
    for (const auto& view : manager.m_Views) {
        view->Initialize();
        view->OnLanguageChanged(LanguageManager::Data());
        view->HideWithoutTrigger();
    }
    for (const auto& view : manager.m_ActiveViewsAfterInit)
        view->Show();
    if (manager.m_DefaultView)
        SwitchView(*manager.m_DefaultView);
    for (const auto& view : manager.m_Views)
        view->OnPostInitialize();
}

void ViewManager::SwitchView(ViewBase& newView)
{
    auto& manager = *s_Instance;
    auto& way = manager.m_Way;
    if (const auto old = manager.m_CurrentView) {
        way.push_back({old, PutPopupAside()});
        old->Hide();
    }
    manager.m_CurrentView = newView;
    const auto passed = std::ranges::find(way, Ref(newView), &Stop::View);
    const auto popup = passed == way.end() ? nullptr : passed->Popup;
    way.erase(passed, way.end());
    newView.Show();
    if (popup)
        DisplayAsPopup(*popup);
}

void ViewManager::Back()
{
    const auto& manager = *s_Instance;
    if (manager.m_PopupView)
        HidePopup();
    else if (!manager.m_Way.empty())
        SwitchView(*manager.m_Way.back().View);
}

void ViewManager::DisplayAsPopup(ViewBase& popupView)
{
    s_Instance->m_PopupView = popupView;
    popupView.Show();
}

void ViewManager::DisplayInTurn(ViewBase& popupView)
{
    if (s_Instance->m_PopupView)
        s_Instance->m_NextPopups.emplace_back(popupView);
    else
        DisplayAsPopup(popupView);
}

Ref<ViewBase> ViewManager::PutPopupAside()
{
    const auto popup = std::exchange(s_Instance->m_PopupView, nullptr);
    if (popup)
        popup->Hide();
    return popup;
}

void ViewManager::HidePopup()
{
    PutPopupAside();
    auto& manager = *s_Instance;
    if (manager.m_PopupView || manager.m_NextPopups.empty())
        return;
    const auto next = manager.m_NextPopups.front();
    manager.m_NextPopups.erase(manager.m_NextPopups.begin());
    DisplayAsPopup(*next);
}

void ViewManager::HandleEscape()
{
    const auto& manager = *s_Instance;
    if (const auto view = manager.m_PopupView ? manager.m_PopupView : manager.m_CurrentView)
        view->Escape();
}

void ViewManager::Activate(Ref<ViewBase> displayView)
{
    if (displayView)
        SwitchView(*displayView);
    s_Instance->m_IsOn = true;
    EscapeManager::Rest();
}

void ViewManager::Deactivate()
{
    PutPopupAside();
    if (const auto view = s_Instance->m_CurrentView)
        view->Hide();
    s_Instance->m_IsOn = false;
    EscapeManager::Rest();
}

void ViewManager::BroadcastLanguageChange(const LanguageScheme& texts)
{
    for (const auto& view : m_Views)
        view->OnLanguageChanged(texts);
}
}
