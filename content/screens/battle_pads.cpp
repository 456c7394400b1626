#include "content/screens/battle_pads.h"

namespace Korvane {
namespace {
constexpr float FirePad = 140, WalkPad = 124, SmallPad = 88, Stick = 176;
using Display = InGameUIManager;
using Arranged = ArrangedControls;

// clang-format off
// All within the band of ground below the fight: the large pads side by side, the small ones in two rows.
// The arrays are const, not constexpr: they point to members of classes that aren't literal.
const BattlePad AllPads[] = {
    {"MoveLeftButton", "controls/left", Hang::BottomLeft, {48, 56}, WalkPad, Key::A, true, &Display::m_MoveLeftButton, &Arranged::MoveLeftButton},
    {"MoveRightButton", "controls/right", Hang::BottomLeft, {200, 56}, WalkPad, Key::D, true, &Display::m_MoveRightButton, &Arranged::MoveRightButton},
    {"LeapingButton", "controls/leap", Hang::BottomLeft, {452, 122}, SmallPad, Key::Space, false, &Display::m_LeapingButton, &Arranged::LeapingButton},
    {"CrouchButton", "controls/crouch", Hang::BottomLeft, {348, 26}, SmallPad, Key::S, false, &Display::m_CrouchButton, &Arranged::CrouchButton},
    {"SprintButton", "controls/sprint", Hang::BottomLeft, {348, 122}, SmallPad, Key::LeftShift, true, &Display::m_SprintButton},
    {"EmotesButton", "controls/emote", Hang::BottomLeft, {452, 26}, SmallPad, Key::B, false, &Display::m_EmotesButton},
    {"FireLeftButton", "controls/fire-left", Hang::BottomRight, {210, 52}, FirePad, Key::J, true, &Display::m_FireLeftButton, &Arranged::FireLeftButton},
    {"FireRightButton", "controls/fire-right", Hang::BottomRight, {38, 52}, FirePad, Key::L, true, &Display::m_FireRightButton, &Arranged::FireRightButton},
    {"FireButton", "controls/fire", Hang::BottomRight, {38, 52}, FirePad, Key::L, true, &Display::m_FireButton, &Arranged::SingleFireButton},
    {"FireGadgetWeaponButton", "controls/gadget", Hang::BottomRight, {574, 122}, SmallPad, Key::K, true, &Display::m_FireGadgetWeaponButton},
    {"ReloadButton", "controls/reload", Hang::BottomRight, {372, 26}, SmallPad, Key::R, false, &Display::m_ReloadButton},
    {"SwapWeaponButton", "controls/swap", Hang::BottomRight, {473, 26}, SmallPad, Key::Q, false, &Display::m_SwapWeaponButton},
    {"GrenadeButton", "controls/grenade", Hang::BottomRight, {372, 122}, SmallPad, Key::G, false, &Display::m_GrenadeButton},
    {"HealButton", "controls/heal", Hang::BottomRight, {473, 122}, SmallPad, Key::H, false, &Display::m_HealButton},
    {"UsePerkAbilityButton", "controls/ability", Hang::BottomRight, {574, 26}, SmallPad, Key::C, false, &Display::m_UsePerkAbilityButton},
};

const BattleStick AllSticks[] = {
    {"MovementJoystick", Hang::BottomLeft, {60, 20}, Stick, &Display::m_MovementJoystick, &Arranged::MovementJoystick, Key::A, Key::D, Key::S},
    {"FireJoystick", Hang::BottomRight, {50, 32}, Stick, &Display::m_FireJoystick, &Arranged::FireJoystick, Key::J, Key::L, Key::None},
};
// clang-format on
}

std::span<const BattlePad> BattlePads::Pads() { return AllPads; }
std::span<const BattleStick> BattlePads::Sticks() { return AllSticks; }
}
