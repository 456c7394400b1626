#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

#include <optional>

class Image;
class Label;

/// A button. Its image is on the same object, its text on a child. The image is brighter while the mouse is over it, and darker while the
/// button is pressed.
class Button : public Component, public PointerTarget, public ControlVisual {
public:
    Event<>& OnClick() { return m_OnClick; }
    // Whether the button can be pressed: see `Area::SetInteractable`.
    bool IsInteractable() const;
    void SetInteractable(bool interactable) const;
    bool IsPressed() const { return m_IsPressed; }
    /// Whether the button was pressed in this frame. It may already be released again.
    bool WasPressed() const;
    /// Raises `OnClick` if the button is interactable.
    void Click();

    /// Whether this is the current one of several buttons, for example of tabs. The first arrow key on a screen selects it, unless
    /// there is a `DefaultControl`.
    bool m_IsChosen = false;

    Ref<Image> Background() const;
    /// The first label on the button's object or below it.
    Ref<Label> Caption() const;

private:
    void OnDisable() override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void Refresh() override;

    Event<> m_OnClick;
    float m_Brightness = 0;    // see `Image::SetBrightness`
    double m_RefreshedAt = 0;
    std::optional<uint64_t> m_PressedInFrame;    // `Time::FrameNumber` of the last press
    bool m_IsPressed = false;
};
