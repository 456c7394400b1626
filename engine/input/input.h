#pragma once

#include "engine/core/math.h"
#include "engine/input/key.h"

#include <optional>
#include <span>
#include <string>

union SDL_Event;

/// A finger on the screen, or the left mouse button held down.
struct Touch {
    int Finger;
    Vec2 Position;    // interface units, from the lower left corner
};

/// One thing that the player did, in the order in which it happened.
struct InputEvent {
    enum class Kind : uint8_t { TouchBegan, TouchMoved, TouchEnded, Scrolled, KeyDown, KeyUp, Typed };

    Kind What;
    int Finger = 0;
    Vec2 Position{};    // of the touch or of the mouse
    float Steps = 0;    // of the wheel, away from the player
    Key Button = Key::None;
    std::string Text{};    // UTF-8

    // What was held with the key. By now it may have gone up again.
    bool WithShift = false, WithControl = false;
};

/// What the player does in this frame.
namespace Input {
inline constexpr int Mouse = 0;    // the finger that the left mouse button stands for

/// The mouse comes first, then the fingers in the order in which they came down.
std::span<const Touch> Touches();
/// Where the mouse points, pressed or not; none before it has moved, and on a touch screen.
std::optional<Vec2> MousePosition();
bool IsHeld(Key key);
/// Went down in this frame.
bool WasPressed(Key key);
std::span<const InputEvent> Events();

/// While somebody writes into this part of the screen, letters come as typed text too, and the system shows beside it how
/// words in Chinese, Japanese or Korean are composed. Otherwise it would take the keys of the game for such words.
void StartWriting(Rect place);
void StopWriting();
std::string Clipboard();
void SetClipboard(const std::string& text);

/// Everything comes in here, from the window or from a script, and counts from the next frame on.
void Feed(const SDL_Event& event);
void Feed(InputEvent event);
/// Lets go of all fingers and keys, as when the window loses the keyboard.
void ReleaseAll();

/// For the frame loop: turns to the next frame's events.
void Advance();
}
