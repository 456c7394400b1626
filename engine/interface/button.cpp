#include "engine/interface/button.h"

#include "engine/core/time.h"
#include "engine/interface/area.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"

namespace {
constexpr float HoverGlow = 0.1f;
constexpr float PressGlow = -0.3f;
constexpr float AnswerSeconds = 0.08f;    // from one look to the other
}

void Button::OnDisable()
{
    m_IsPressed = false;
    m_PressedIn.reset();
}

bool Button::WasPressed() const { return m_PressedIn == Time::Frame(); }

void Button::OnPointerDown(const Pointer& pointer)
{
    m_IsPressed = true;
    m_PressedIn = Time::Frame();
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

void Button::Refresh()
{
    const float wanted = m_IsPressed ? PressGlow : Pointers::Hovered() == &Object() ? HoverGlow : 0;
    const auto passed = static_cast<float>(Time::RealNow() - m_RefreshedAt);
    m_RefreshedAt = Time::RealNow();
    if (wanted != m_Glow) {
        const float step = passed / AnswerSeconds * (HoverGlow - PressGlow);
        m_Glow = std::clamp(wanted, m_Glow - step, m_Glow + step);
    }
    if (const auto image = Background())
        image->SetGlow(m_Glow);
}

bool Button::IsInteractable() const { return Get<Area>()->IsInteractable(); }
void Button::SetInteractable(bool interactable) const { Get<Area>()->SetInteractable(interactable); }
Ref<Image> Button::Background() const { return Get<Image>(); }
Ref<Label> Button::Caption() const { return GetInChildren<Label>(); }
