#include "engine/input/input.h"

#include "engine/core/screen.h"
#include "engine/core/utf8.h"

#include <SDL.h>
#include <bitset>

namespace {
std::vector<InputEvent> g_NextEvents;    // of the next frame
std::vector<InputEvent> g_Events;        // of this frame
std::vector<Touch> g_Touches;
std::optional<Vec2> g_MousePosition;
std::bitset<256> g_Held;       // by key: whether it is down
std::bitset<256> g_Pressed;    // by key: whether it went down in this frame
std::string g_OwnClipboard;    // used if there is no window

Vec2 MousePositionOf(int x, int y) { return Screen::FromWindow({static_cast<float>(x), static_cast<float>(y)}); }

/// Returns the `Touch::Finger` of a finger: above 0, because 0 is the mouse. The id itself may not fit into an `int`.
int FingerNumber(SDL_FingerID id) { return 1 + static_cast<int>(id & 0xffffff); }

/// SDL gives the position as shares of the window's size, from the upper left corner.
Vec2 FingerPositionOf(const SDL_TouchFingerEvent& touch) { return {touch.x * Screen::Width(), (1 - touch.y) * Screen::Height}; }

/// Updates the touches, the keys and the mouse position. Also adds to the event whether Shift or Control is held.
void Apply(InputEvent& event)
{
    const auto touch = std::find_if(g_Touches.begin(), g_Touches.end(), [&](const Touch& other) { return other.Finger == event.Finger; });
    const auto key = static_cast<size_t>(event.KeyCode);
    switch (event.What) {
    case InputEvent::Kind::TouchBegan:
        if (touch == g_Touches.end()) {
            const auto place = event.Finger == Input::Mouse ? g_Touches.begin() : g_Touches.end();    // the mouse comes first
            g_Touches.insert(place, {event.Finger, event.Position});
        }
        break;
    case InputEvent::Kind::TouchMoved:
        if (touch != g_Touches.end())
            touch->Position = event.Position;
        break;
    case InputEvent::Kind::TouchEnded:
        if (touch != g_Touches.end())
            g_Touches.erase(touch);
        break;
    case InputEvent::Kind::KeyDown:
        if (!g_Held[key])    // the system repeats the event while the key is held
            g_Pressed.set(key);
        g_Held.set(key);
        event.WithShift = Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift);
        event.WithControl = Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl);
        break;
    case InputEvent::Kind::KeyUp: g_Held.reset(key); break;
    case InputEvent::Kind::Scrolled:
    case InputEvent::Kind::Typed: break;
    }
    const bool hasNewPosition = event.What == InputEvent::Kind::TouchBegan || event.What == InputEvent::Kind::TouchMoved;
    if (hasNewPosition && event.Finger == Input::Mouse)
        g_MousePosition = event.Position;
}
}

std::span<const Touch> Input::Touches() { return g_Touches; }
std::optional<Vec2> Input::MousePosition() { return g_MousePosition; }
bool Input::IsHeld(Key key) { return g_Held[static_cast<size_t>(key)]; }
bool Input::WasPressed(Key key) { return g_Pressed[static_cast<size_t>(key)]; }
std::span<const InputEvent> Input::Events() { return g_Events; }

void Input::AddEvent(InputEvent event) { g_NextEvents.push_back(std::move(event)); }

/// Converts an event of the window and adds it to the input of the next frame. Ignores events that the game doesn't use.
void Input::AddEvent(const SDL_Event& event)
{
    using Kind = InputEvent::Kind;
    const auto addMouseButton = [&](Kind kind) {
        // SDL also sends the events of a finger as mouse events. These are ignored, or every touch would count twice.
        if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
            AddEvent({.What = kind, .Finger = Mouse, .Position = MousePositionOf(event.button.x, event.button.y)});
    };
    const auto addFinger = [&](Kind kind) {
        AddEvent({.What = kind, .Finger = FingerNumber(event.tfinger.fingerId), .Position = FingerPositionOf(event.tfinger)});
    };
    const auto addKey = [&](Kind kind) {
        if (event.key.keysym.scancode <= 255)    // `Key` has no higher numbers; they belong to rare keys
            AddEvent({.What = kind, .KeyCode = static_cast<Key>(event.key.keysym.scancode)});
    };
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN: addMouseButton(Kind::TouchBegan); break;
    case SDL_MOUSEBUTTONUP: addMouseButton(Kind::TouchEnded); break;
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            AddEvent({.What = Kind::TouchMoved, .Finger = Mouse, .Position = MousePositionOf(event.motion.x, event.motion.y)});
        break;
    case SDL_MOUSEWHEEL:
        AddEvent({.What = Kind::Scrolled,
                  .Position = MousePositionOf(event.wheel.mouseX, event.wheel.mouseY),
                  .WheelSteps = event.wheel.preciseY});
        break;
    case SDL_FINGERDOWN: addFinger(Kind::TouchBegan); break;
    case SDL_FINGERMOTION: addFinger(Kind::TouchMoved); break;
    case SDL_FINGERUP: addFinger(Kind::TouchEnded); break;
    case SDL_KEYDOWN: addKey(Kind::KeyDown); break;
    case SDL_KEYUP: addKey(Kind::KeyUp); break;
    case SDL_TEXTINPUT: AddEvent({.What = Kind::Typed, .Text = event.text.text}); break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            Screen::SetWindowSize(event.window.data1, event.window.data2);
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            ReleaseAll();
        break;
    default: break;
    }
}

/// Releases all fingers and keys in the next frame. Without the focus, the window isn't informed when the player lifts them.
void Input::ReleaseAll()
{
    const auto releaseFinger = [](int finger, Vec2 position) {
        AddEvent({.What = InputEvent::Kind::TouchEnded, .Finger = finger, .Position = position});
    };
    const auto releaseKey = [](Key key) { AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key}); };
    // Fingers and keys that went down since the last frame aren't in `g_Touches` and `g_Held` yet.
    const auto newEvents = g_NextEvents;    // a copy, because `AddEvent` changes the original
    for (const auto& event : newEvents) {
        if (event.What == InputEvent::Kind::TouchBegan)
            releaseFinger(event.Finger, event.Position);
        if (event.What == InputEvent::Kind::KeyDown)
            releaseKey(event.KeyCode);
    }
    for (const auto& touch : g_Touches)
        releaseFinger(touch.Finger, touch.Position);
    for (size_t key = 0; key < g_Held.size(); ++key) {
        if (g_Held[key])
            releaseKey(static_cast<Key>(key));
    }
}

void Input::Advance()
{
    g_Pressed.reset();
    g_Events = std::move(g_NextEvents);
    g_NextEvents.clear();
    for (auto& event : g_Events)
        Apply(event);
}

/// Lets the player type a text in `area`, also in languages whose characters are composed from several keys.
void Input::StartTextInput(Rect area)
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))    // there is no window, as in tests
        return;
    const Vec2 upperLeft = Screen::ToWindow({area.Min.x, area.Max.y});
    const Vec2 size = Screen::ToWindow({area.Max.x, area.Min.y}) - upperLeft;
    const SDL_Rect areaInWindow{static_cast<int>(upperLeft.x), static_cast<int>(upperLeft.y), static_cast<int>(size.x),
                                static_cast<int>(size.y)};
    SDL_SetTextInputRect(&areaInWindow);    // the system shows its suggestions beside it
    SDL_StartTextInput();
}

void Input::StopTextInput()
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_StopTextInput();
}

std::string Input::Clipboard()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))    // there is no window, as in tests
        return g_OwnClipboard;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Input::SetClipboard(const std::string& text)
{
    g_OwnClipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetClipboardText(text.c_str());
}

namespace {
/// Returns the capital of a small Cyrillic letter, and all other characters unchanged.
char32_t CapitalOf(char32_t letter)
{
    if (letter >= U'а' && letter <= U'я')
        return letter - U'а' + U'А';
    if (letter >= U'ѐ' && letter <= U'џ')    // letters of other languages than Russian, such as the Ukrainian "і"
        return letter - U'ѐ' + U'Ѐ';
    return letter;
}

/// Returns the name of a key with its Cyrillic letters in upper case, as on the keyboard. SDL does this only for Latin letters.
std::string CyrillicToUpperCase(std::string_view name)
{
    std::string result;
    for (size_t at = 0; at < name.size();)
        AppendCharacter(result, CapitalOf(NextCharacter(name, at)));
    return result;
}
}

/// Returns the label of a key on the player's keyboard, whose layout may not be the English one.
std::string KeyLabel(Key key)
{
    switch (key) {
    case Key::LeftShift:
    case Key::RightShift: return "Shift";
    case Key::LeftControl:
    case Key::RightControl: return "Ctrl";
    case Key::Escape: return "Esc";
    // SDL returns the letters A to Z in upper case, but Cyrillic letters in lower case.
    default: return CyrillicToUpperCase(SDL_GetKeyName(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(key))));
    }
}
