#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "game/menus/custom_layout_control.h"

namespace Korvane::View {
class CustomLayoutButton;
using CustomLayoutButtonEvent = Event<CustomLayoutButton&>;

/// The copy of a control in the layout editor: the player drags it, and resizes it with the two small buttons that it has
/// while it is selected. Each change is kept at once.
class CustomLayoutButton : public CustomLayoutControl, public PointerTarget {
public:
    using CustomLayoutControl::CustomLayoutControl;

    CustomLayoutButtonEvent& OnButtonPress() { return m_OnButtonPress; }

    void Reinitialize() override;
    /// Forgets what is kept. It moves back with the next `Reinitialize`.
    void Reset();
    void ShowScaleButtons() { SetScaleButtons(true); }
    void HideScaleButtons() { SetScaleButtons(false); }

private:
    void OnStart() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    SceneObject& Picture() const override;
    void ChangeScale(float step);
    void SetScaleButtons(bool shown) const;
    void TellChange() const;

    CustomLayoutButtonEvent m_OnButtonPress;
};
}
