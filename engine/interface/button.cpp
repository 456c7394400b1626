#include "engine/interface/button.h"

#include "engine/core/time.h"
#include "engine/interface/area.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"

namespace {
// Values for `Image::SetBrightness`.
constexpr float HoverBrightness = 0.1f;
constexpr float PressBrightness = -0.3f;
constexpr float MaxBrightnessChange = HoverBrightness - PressBrightness;
constexpr float SecondsForMaxChange = 0.08f;
}

void Button::OnDisable()
{
    m_IsPressed = false;
    m_PressedInFrame.reset();
}

bool Button::WasPressed() const { return m_PressedInFrame == Time::FrameNumber(); }

void Button::OnPointerDown(const Pointer& pointer)
{
    m_IsPressed = true;
    m_PressedInFrame = Time::FrameNumber();
}

void Button::OnPointerUp(const Pointer& pointer)
{
    m_IsPressed = false;
    if (pointer.IsClick)
        Click();
}

void Button::Click()
{
    if (IsInteractable())
        m_OnClick.Raise();
}

/// Called in each frame: makes the image brighter or darker, step by step, until it fits the button's state.
void Button::Refresh()
{
    float targetBrightness = 0;
    if (m_IsPressed)
        targetBrightness = PressBrightness;
    else if (Pointers::Hovered() == &Object())
        targetBrightness = HoverBrightness;
    const auto secondsPassed = static_cast<float>(Time::RealNow() - m_RefreshedAt);
    m_RefreshedAt = Time::RealNow();
    if (targetBrightness != m_Brightness) {
        const float maxStep = secondsPassed / SecondsForMaxChange * MaxBrightnessChange;
        m_Brightness = std::clamp(targetBrightness, m_Brightness - maxStep, m_Brightness + maxStep);
    }
    if (const auto image = Background())
        image->SetBrightness(m_Brightness);
}

bool Button::IsInteractable() const { return Get<Area>()->IsInteractable(); }
void Button::SetInteractable(bool interactable) const { Get<Area>()->SetInteractable(interactable); }
Ref<Image> Button::Background() const { return Get<Image>(); }
Ref<Label> Button::Caption() const { return GetInChildren<Label>(); }
