#pragma once

#include "engine/scene/component.h"

namespace Korvane::I18N {
struct LanguageScheme;
}

namespace Korvane::View {
using I18N::LanguageScheme;

/// Base of all screens. The controls are on `m_ViewObject`, which is shown and hidden but never destroyed. The screen component itself is
/// on an object that is always active. `ViewManager` switches between the screens.
class ViewBase : public Component {
public:
    Ref<SceneObject> m_ViewObject;    // set by the function that creates the screen

    bool IsShown() const { return m_ViewObject->IsSelfActive(); }
    /// Calls `OnInitialized`, but only the first time.
    void Initialize();
    void Show();
    void Hide();
    /// Hides the screen without calling `OnHide`.
    void HideWithoutTrigger() { m_ViewObject->SetActive(false); }
    void Escape() { OnEscaped(); }

protected:
    /// Called once for each screen, before any screen is shown.
    virtual void OnInitialized() {}
    /// Updates the texts that this screen composes itself; the other labels follow the language by themselves. Called after `OnInitialized`
    /// and each time the language changes, also while the screen is hidden.
    virtual void OnLanguageChanged(const LanguageScheme& texts) {}
    /// Called once, after all screens of the scene have been initialized.
    virtual void OnPostInitialize() {}

    virtual void OnShow() {}
    virtual void OnHide() {}
    /// Called for the back key and for the screen's own back button. By default returns to the previous screen.
    virtual void OnEscaped();

private:
    friend class ViewManager;
    bool m_Initialized = false;
};
}
