#include "app/autopilot/autopilot.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::tutorial);

/// The keys for one lesson of the tutorial.
struct Exercise {
    std::string Texts::* Text;              // the text that the tutorial shows
    std::vector<std::vector<Key>> Steps;    // the keys to hold in each step; the steps are repeated until the text changes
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

bool Autopilot::TryFollowLesson()
{
    if (m_Sight.IsLessonNotice) {
        if (m_Sight.CanCloseNotice)
            m_Hands.Tap(Key::Escape);
        return true;
    }
    const auto& texts = LanguageManager::Data().tutorial;
    if (m_Sight.LessonText == texts.tryPickupWeapon) {
        if (m_Sight.Weapons.empty())
            Explore();    // the weapon may be outside the view
        else
            WalkTo(m_Sight.Weapons.front().x);
        m_Hands.Tap(Key::F);
        return true;
    }
    for (const auto& exercise : Exercises) {
        if (m_Sight.LessonText != texts.*exercise.Text)
            continue;
        ++m_ExerciseStep;
        const auto& keys = exercise.Steps[static_cast<size_t>(m_ExerciseStep) % exercise.Steps.size()];
        for (const auto key : keys)
            m_Hands.Hold(key);
        return true;
    }
    return false;
}
}
