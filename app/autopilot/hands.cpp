#include "app/autopilot/hands.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/interface/button.h"

namespace Korvane {
namespace {
constexpr double TapInterval = 0.5, ClickInterval = 0.5;    // minimum seconds between two taps of the same key, and between two clicks

void SendKey(Key key, InputEvent::Kind kind) { Input::AddEvent({.What = kind, .KeyCode = key}); }
}

void Hands::Tap(Key key)
{
    double& nextTapAt = m_NextTapAt[key];
    if (Time::RealNow() < nextTapAt)
        return;
    nextTapAt = Time::RealNow() + TapInterval;
    m_ChosenKeys.insert(key);
}

bool Hands::TryClick(Button& button)
{
    if (Time::RealNow() < m_NextClickAt)
        return false;
    m_NextClickAt = Time::RealNow() + ClickInterval;
    button.Click();
    return true;
}

/// Presses the keys that were chosen since the last call. Releases the held keys that weren't chosen again.
void Hands::PressKeys()
{
    for (const auto key : m_HeldKeys) {
        if (!m_ChosenKeys.contains(key))
            SendKey(key, InputEvent::Kind::KeyUp);
    }
    for (const auto key : m_ChosenKeys) {
        if (!m_HeldKeys.contains(key))
            SendKey(key, InputEvent::Kind::KeyDown);
    }
    m_HeldKeys = m_ChosenKeys;
    m_ChosenKeys.clear();
}

void Hands::ReleaseAll()
{
    m_ChosenKeys.clear();
    PressKeys();
}
}
