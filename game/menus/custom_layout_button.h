#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "game/menus/custom_layout_control.h"

namespace Korvane::View {
class CustomLayoutButton;
using CustomLayoutButtonEvent = Event<CustomLayoutButton&>;

/// A copy of a battle control in the layout editor. The player moves it by dragging, and resizes it with two small buttons that it shows
/// while it is selected. Changes are stored without a confirmation.
class CustomLayoutButton : public CustomLayoutControl, public PointerTarget {
public:
    using CustomLayoutControl::CustomLayoutControl;

    CustomLayoutButtonEvent& OnButtonPress() { return m_OnButtonPress; }

    void Reinitialize() override;
    /// Deletes the stored position and scale. The next `Reinitialize` then restores the default ones.
    void Reset();
    void ShowScaleButtons() { SetScaleButtonsVisible(true); }
    void HideScaleButtons() { SetScaleButtonsVisible(false); }

private:
    void OnStart() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    SceneObject& ScaledObject() const override;
    void ChangeScale(float step);
    void SetScaleButtonsVisible(bool isVisible) const;
    void RaiseLayoutUpdated() const;

    CustomLayoutButtonEvent m_OnButtonPress;
};
}
