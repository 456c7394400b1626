#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

#include <optional>

class Image;
class Label;

/// Something to press: its image is on the same object, its text on a child. It brightens under the mouse and darkens
/// under a finger.
class Button : public Component, public PointerTarget, public Visual {
public:
    Event<>& OnClick() { return m_OnClick; }
    // As its area says.
    bool IsInteractable() const;
    void SetInteractable(bool interactable) const;
    /// A finger or a key holds it down.
    bool IsPressed() const { return m_IsPressed; }
    /// It went down in this frame, and may be up again.
    bool WasPressed() const;
    /// As if the player had clicked.
    void Click();

    bool m_IsChosen = false;    // of several: it looks so, and the arrow keys begin there

    Ref<Image> Background() const;
    /// The first text below.
    Ref<Label> Caption() const;

private:
    void OnDisable() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void Refresh() override;

    Event<> m_OnClick;
    float m_Glow = 0;
    double m_RefreshedAt = 0;
    std::optional<uint64_t> m_PressedIn;    // the frame
    bool m_IsPressed = false;
};
