#pragma once

#include <cstdint>
#include <string>

// clang-format off
/// A key by its position on the keyboard, named after the label that it has on an English keyboard. The numbers are the scancodes that
/// USB keyboards send; SDL uses the same.
enum class Key : uint8_t {
    None = 0,
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Return = 40, Escape, Backspace, Tab, Space,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Home = 74, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    KeypadEnter = 88,
    LeftControl = 224, LeftShift, LeftAlt,
    RightControl = 228, RightShift, RightAlt,
};
// clang-format on

/// Returns the label of a key on the player's keyboard. With a French layout, `Key::A` is labelled "Q".
std::string KeyLabel(Key key);
