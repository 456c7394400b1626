#pragma once

#include "engine/input/key.h"

#include <map>
#include <set>

class Button;

namespace Korvane {
/// The keys for the actions of the player in a match. They must be the same as in `content/screens/battle_pads.cpp`.
namespace ActionKey {
constexpr Key MoveLeft = Key::A, MoveRight = Key::D, Sprint = Key::LeftShift, Crouch = Key::S, Leap = Key::Space;
constexpr Key FireLeft = Key::J, FireRight = Key::L, ThrowGrenade = Key::G;
constexpr Key Reload = Key::R, SwapWeapon = Key::Q, TakeWeapon = Key::F, Heal = Key::H;
constexpr Key Interact = Key::E, LeaveHidingPlace = Key::X, TakeDownGuard = Key::V, ClosePanel = Key::Escape;
}

/// The keyboard and the mouse of the autopilot. `Hold` and `Tap` only choose keys. `PressKeys` presses the chosen keys and releases all
/// others, so a key stays down as long as it is chosen again before each `PressKeys`.
class Hands {
public:
    /// Chooses the key for the next `PressKeys`.
    void Hold(Key key) { m_ChosenKeys.insert(key); }
    /// Chooses the key for the next `PressKeys`, unless it was tapped only a moment ago: then the effect can't be seen yet.
    void Tap(Key key);
    /// Clicks a button on the screen. Returns false, without a click, if the last click was only a moment ago.
    bool TryClick(Button& button);
    /// Presses the keys that were chosen since the last call. Releases all others.
    void PressKeys();
    void ReleaseAll();

private:
    std::set<Key> m_ChosenKeys, m_HeldKeys;
    std::map<Key, double> m_NextTapAt;    // real seconds
    double m_NextClickAt = 0;             // real seconds
};
}
