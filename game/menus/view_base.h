#pragma once

#include "engine/scene/component.h"

namespace Korvane::I18N {
struct LanguageScheme;
}

namespace Korvane::View {
using I18N::LanguageScheme;

/// A screen. It owns an object with its controls, which is shown and hidden but never destroyed; the screen itself stays on
/// an object that is always active. `ViewManager` knows where it goes back to.
class ViewBase : public Component {
public:
    Ref<SceneObject> m_ViewObject;    // set by whoever builds the screen

    bool IsShown() const { return m_ViewObject->IsSelfActive(); }
    /// Sets it up. A second time does nothing.
    void Initialize();
    void Show();
    void Hide();
    /// `OnHide` isn't called.
    void HideWithoutTrigger() { m_ViewObject->SetActive(false); }
    void Escape() { OnEscaped(); }

protected:
    // In this order, for every screen of the scene before the next.
    virtual void OnInitialized() {}
    /// Writes what it puts together of several texts. The others know by themselves which they are.
    virtual void OnLanguageChanged(const LanguageScheme& texts) {}
    virtual void OnPostInitialize() {}

    virtual void OnShow() {}
    virtual void OnHide() {}
    /// The back key was pressed, or the screen's own way out.
    virtual void OnEscaped();

private:
    friend class ViewManager;
    bool m_Initialized = false;
};
}
