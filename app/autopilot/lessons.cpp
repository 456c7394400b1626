#include "app/autopilot/autopilot.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::tutorial);

/// The keys for one lesson of the tutorial.
struct Exercise {
    std::string Texts::* Text;              // the lesson goes on while the tutorial shows this text
    std::vector<std::vector<Key>> Steps;    // the keys to hold in each step, or none; repeated until the text changes
};
const Exercise Exercises[] = {
    {&Texts::swapWeapon, {{ActionKey::SwapWeapon}, {}}},
    {&Texts::sprint, {{ActionKey::Sprint, ActionKey::MoveLeft}}},
    {&Texts::TacticalSprintTry,
     {{ActionKey::Sprint, ActionKey::MoveRight},
      {},
      {ActionKey::Sprint, ActionKey::MoveRight},
      {ActionKey::Sprint, ActionKey::MoveRight},
      {}}},
    {&Texts::toggleCrouch, {{ActionKey::Crouch}, {}, {}, {}}},
    {&Texts::joystickCrouch, {{ActionKey::Crouch}}},
    {&Texts::doEvasiveJumpButton, {{ActionKey::MoveLeft}, {}, {ActionKey::MoveLeft}, {}, {}, {}, {}, {}}},
    {&Texts::doEvasiveJumpJoystick, {{ActionKey::Leap}, {}}},
    {&Texts::reload, {{ActionKey::Reload}, {}}},
    {&Texts::throwGrenade, {{ActionKey::ThrowGrenade}, {}}},
    {&Texts::useMedikit, {{ActionKey::Heal}, {}}},
};
}

/// Does what the panel of a tutorial asks for. Returns false if there is no such panel, or if its task needs only what the autopilot does
/// in every match, such as fighting.
bool Autopilot::TryFollowLesson()
{
    if (m_Sight.IsLessonNotice) {    // the panel asks for nothing: the player reads it and closes it
        if (m_Sight.CanCloseNotice)
            m_Hands.Tap(ActionKey::ClosePanel);
        return true;
    }
    const auto& texts = LanguageManager::Data().tutorial;
    if (m_Sight.LessonText == texts.tryPickupWeapon) {
        if (m_Sight.Weapons.empty())
            Explore();    // the weapon may be outside the view
        else
            WalkTo(m_Sight.Weapons.front().x);
        m_Hands.Tap(ActionKey::TakeWeapon);
        return true;
    }
    for (const auto& exercise : Exercises) {
        const std::string& text = texts.*(exercise.Text);    // the text of this exercise in the player's language
        if (m_Sight.LessonText != text)
            continue;
        // Each call does the next step, until the panel shows another text.
        ++m_ExerciseStep;    // never set back to 0, so an exercise may begin with any of its steps
        const auto& keys = exercise.Steps[m_ExerciseStep % exercise.Steps.size()];
        for (const auto key : keys)
            m_Hands.Hold(key);
        return true;
    }
    return false;
}
}
