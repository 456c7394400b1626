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
    Vec2 Position;    // screen units (see `Canvas`), from the lower left corner
};

/// One event of a finger, the mouse or the keyboard.
struct InputEvent {
    // `TouchMoved` is also sent when the mouse moves without a pressed button. `KeyDown` is repeated while the key is held.
    enum class Kind : uint8_t { TouchBegan, TouchMoved, TouchEnded, Scrolled, KeyDown, KeyUp, Typed };

    Kind What;
    int Finger = 0;
    Vec2 Position{};            // of the touch or of the mouse, in screen units
    float WheelSteps = 0;       // for `Scrolled`: positive if the mouse wheel was turned away from the player
    Key KeyCode = Key::None;    // for `KeyDown` and `KeyUp`
    std::string Text{};         // for `Typed`, in UTF-8

    // Whether Shift or Control was held when the key went down. `Input::IsHeld` only knows the state at the end of the frame.
    bool WithShift = false, WithControl = false;
};

/// The input of the player in this frame.
namespace Input {
inline constexpr int Mouse = 0;    // `Finger` of touches with the left mouse button

/// All fingers that touch the screen now, and the mouse if its left button is held: first the mouse, then the fingers in the order in which
/// they touched the screen.
std::span<const Touch> Touches();
/// The position of the mouse, or nothing if it hasn't been used yet, as on a touch screen.
std::optional<Vec2> MousePosition();
bool IsHeld(Key key);
/// Whether the key went down in this frame.
bool WasPressed(Key key);
/// All events of this frame, in the order in which they happened.
std::span<const InputEvent> Events();

/// Starts text input: from now on, letters also arrive as `Typed` events, and the system helps to compose Chinese, Japanese and
/// Korean words beside `area`. Must be stopped when the player has finished writing: otherwise the system would take the keys
/// of the game for parts of such words.
void StartTextInput(Rect area);
void StopTextInput();
std::string Clipboard();
void SetClipboard(const std::string& text);

/// Adds an event of the window, or of a script or a test. It takes effect in the next frame.
void AddEvent(const SDL_Event& event);
void AddEvent(InputEvent event);
/// Releases all fingers and keys in the next frame. Needed when the window loses the focus, because it gets no events after that.
void ReleaseAll();

/// Begins the next frame with all events that were added since the last call. The frame loop calls it.
void Advance();
}
