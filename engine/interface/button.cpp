#include "engine/interface/button.h"

#include "engine/core/time.h"
#include "engine/interface/area.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"

namespace {
constexpr float HoverGlow = 0.1f;     // see `Image::SetGlow`
constexpr float PressGlow = -0.3f;    // see `Image::SetGlow`
constexpr float MaxGlowChange = HoverGlow - PressGlow;
constexpr float SecondsForMaxGlowChange = 0.08f;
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

/// Called in each frame: changes the glow step by step to the one for the button's state.
void Button::Refresh()
{
    float targetGlow = 0;
    if (m_IsPressed)
        targetGlow = PressGlow;
    else if (Pointers::Hovered() == &Object())
        targetGlow = HoverGlow;
    const auto secondsPassed = static_cast<float>(Time::RealNow() - m_RefreshedAt);
    m_RefreshedAt = Time::RealNow();
    if (targetGlow != m_Glow) {
        const float maxStep = secondsPassed / SecondsForMaxGlowChange * MaxGlowChange;
        m_Glow = std::clamp(targetGlow, m_Glow - maxStep, m_Glow + maxStep);
    }
    if (const auto image = Background())
        image->SetGlow(m_Glow);
}

bool Button::IsInteractable() const { return Get<Area>()->IsInteractable(); }
void Button::SetInteractable(bool interactable) const { Get<Area>()->SetInteractable(interactable); }
Ref<Image> Button::Background() const { return Get<Image>(); }
Ref<Label> Button::Caption() const { return GetInChildren<Label>(); }
