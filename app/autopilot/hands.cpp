#include "app/autopilot/hands.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/interface/button.h"

namespace Korvane {
namespace {
constexpr double TapPause = 0.5, ClickPause = 0.5;    // seconds

void Push(Key key, bool down) { Input::Feed({.What = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .Button = key}); }
}

void Hands::Tap(Key key)
{
    double& next = m_NextTap[key];
    if (Time::RealNow() < next)
        return;
    next = Time::RealNow() + TapPause;
    m_Wanted.insert(key);
}

bool Hands::Click(Button& button)
{
    if (Time::RealNow() < m_NextClick)
        return false;
    m_NextClick = Time::RealNow() + ClickPause;
    button.Click();
    return true;
}

void Hands::Move()
{
    for (const auto key : m_Held) {
        if (!m_Wanted.contains(key))
            Push(key, false);
    }
    for (const auto key : m_Wanted) {
        if (!m_Held.contains(key))
            Push(key, true);
    }
    m_Held = std::exchange(m_Wanted, {});
}

void Hands::LetGo()
{
    m_Wanted.clear();
    Move();
}
}
