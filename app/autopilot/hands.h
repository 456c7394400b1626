#pragma once

#include "engine/input/key.h"

#include <map>
#include <set>

class Button;

namespace Korvane {
/// The hands of a player made of code, on a keyboard and a mouse.
class Hands {
public:
    /// Keeps the key down until the next `Move`.
    void Hold(Key key) { m_Wanted.insert(key); }
    /// Presses it once. He doesn't press again before he can see what it did.
    void Tap(Key key);
    /// Presses a button of the screen with the mouse. False while he is still on the way there from the last one.
    bool Click(Button& button);
    /// Presses what was asked for since the last time, and lets go of all else.
    void Move();
    /// Lets go of every key.
    void LetGo();

private:
    std::set<Key> m_Wanted, m_Held;
    std::map<Key, double> m_NextTap;    // real seconds
    double m_NextClick = 0;
};
}
