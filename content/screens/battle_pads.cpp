#include "content/screens/battle_pads.h"

namespace Korvane {
namespace {
constexpr float FirePad = 140, WalkPad = 124, SmallPad = 88, Stick = 176;    // diameters
using Display = InGameUIManager;
using Hideable = HideableControls;
using enum BattlePad::KeyUse;

// clang-format off
// All controls lie at the lower edge of the screen. There, they cover the ground, but not the characters.
const BattlePad AllPads[] = {
    {"MoveLeftButton", "controls/left", Anchor::BottomLeft, {48, 56}, WalkPad, Key::A, Hold, &Display::m_MoveLeftButton, &Hideable::MoveLeftButton},
    {"MoveRightButton", "controls/right", Anchor::BottomLeft, {200, 56}, WalkPad, Key::D, Hold, &Display::m_MoveRightButton, &Hideable::MoveRightButton},
    {"LeapingButton", "controls/leap", Anchor::BottomLeft, {452, 122}, SmallPad, Key::Space, Tap, &Display::m_LeapingButton, &Hideable::LeapingButton},
    {"CrouchButton", "controls/crouch", Anchor::BottomLeft, {348, 26}, SmallPad, Key::S, Tap, &Display::m_CrouchButton, &Hideable::CrouchButton},
    {"SprintButton", "controls/sprint", Anchor::BottomLeft, {348, 122}, SmallPad, Key::LeftShift, Hold, &Display::m_SprintButton},
    {"EmotesButton", "controls/emote", Anchor::BottomLeft, {452, 26}, SmallPad, Key::B, Tap, &Display::m_EmotesButton},
    {"FireLeftButton", "controls/fire-left", Anchor::BottomRight, {210, 52}, FirePad, Key::J, Hold, &Display::m_FireLeftButton, &Hideable::FireLeftButton},
    {"FireRightButton", "controls/fire-right", Anchor::BottomRight, {38, 52}, FirePad, Key::L, Hold, &Display::m_FireRightButton, &Hideable::FireRightButton},
    {"FireButton", "controls/fire", Anchor::BottomRight, {38, 52}, FirePad, Key::L, Hold, &Display::m_FireButton, &Hideable::SingleFireButton},
    {"FireGadgetWeaponButton", "controls/gadget", Anchor::BottomRight, {574, 122}, SmallPad, Key::K, Hold, &Display::m_FireGadgetWeaponButton},
    {"ReloadButton", "controls/reload", Anchor::BottomRight, {372, 26}, SmallPad, Key::R, Tap, &Display::m_ReloadButton},
    {"SwapWeaponButton", "controls/swap", Anchor::BottomRight, {473, 26}, SmallPad, Key::Q, Tap, &Display::m_SwapWeaponButton},
    {"GrenadeButton", "controls/grenade", Anchor::BottomRight, {372, 122}, SmallPad, Key::G, Tap, &Display::m_GrenadeButton},
    {"HealButton", "controls/heal", Anchor::BottomRight, {473, 122}, SmallPad, Key::H, Tap, &Display::m_HealButton},
    {"UsePerkAbilityButton", "controls/ability", Anchor::BottomRight, {574, 26}, SmallPad, Key::C, Tap, &Display::m_UsePerkAbilityButton},
};

const BattleStick AllSticks[] = {
    {"MovementJoystick", Anchor::BottomLeft, {60, 20}, Stick, &Display::m_MovementJoystick, &Hideable::MovementJoystick, Key::A, Key::D, Key::S},
    {"FireJoystick", Anchor::BottomRight, {50, 32}, Stick, &Display::m_FireJoystick, &Hideable::FireJoystick, Key::J, Key::L, Key::None},
};
// clang-format on
}

std::span<const BattlePad> BattlePads::Pads() { return AllPads; }
std::span<const BattleStick> BattlePads::Sticks() { return AllSticks; }
}
