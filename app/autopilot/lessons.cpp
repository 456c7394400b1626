#include "app/autopilot/autopilot.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::tutorial);

/// What he presses when he reads this, one after the other; none is a moment without a key.
struct Exercise {
    std::string Texts::* Text;
    std::vector<std::vector<Key>> Presses;
};
const Exercise Exercises[] = {
    {&Texts::swapWeapon, {{Key::Q}, {}}},
    {&Texts::sprint, {{Key::LeftShift, Key::A}}},
    {&Texts::TacticalSprintTry, {{Key::LeftShift, Key::D}, {}, {Key::LeftShift, Key::D}, {Key::LeftShift, Key::D}, {}}},
    {&Texts::toggleCrouch, {{Key::S}, {}, {}, {}}},
    {&Texts::joystickCrouch, {{Key::S}}},
    {&Texts::doEvasiveJumpButton, {{Key::A}, {}, {Key::A}, {}, {}, {}, {}, {}}},
    {&Texts::doEvasiveJumpJoystick, {{Key::Space}, {}}},
    {&Texts::reload, {{Key::R}, {}}},
    {&Texts::throwGrenade, {{Key::G}, {}}},
    {&Texts::useMedikit, {{Key::H}, {}}},
};
}

bool Autopilot::Learn()
{
    if (m_Now.IsToldSomething) {
        if (m_Now.HasReadIt)
            m_Hands.Tap(Key::Escape);
        return true;
    }
    const auto& texts = LanguageManager::Data().tutorial;
    if (m_Now.Lesson == texts.tryPickupWeapon) {
        m_Now.Weapons.empty() ? LookAround() : WalkTo(m_Now.Weapons.front().x);    // it may lie beyond the picture
        m_Hands.Tap(Key::F);
        return true;
    }
    for (const auto& exercise : Exercises) {
        if (m_Now.Lesson != texts.*exercise.Text)
            continue;
        for (const auto key : exercise.Presses[static_cast<size_t>(++m_Step) % exercise.Presses.size()])
            m_Hands.Hold(key);
        return true;
    }
    return false;
}
}
