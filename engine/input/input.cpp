#include "engine/input/input.h"

#include "engine/core/screen.h"
#include "engine/core/utf8.h"

#include <SDL.h>
#include <bitset>

namespace {
std::vector<InputEvent> g_Coming;
std::vector<InputEvent> g_Events;
std::vector<Touch> g_Touches;
std::optional<Vec2> g_MousePosition;
std::bitset<256> g_Held;
std::bitset<256> g_Pressed;
std::string g_OwnClipboard;    // where there is no window

Vec2 Place(int x, int y) { return Screen::FromWindow({static_cast<float>(x), static_cast<float>(y)}); }

/// Fingers are numbered by the system, often in the billions; the mouse keeps 0 for itself.
int FingerNumber(SDL_FingerID id) { return 1 + static_cast<int>(id & 0xffffff); }

Vec2 FingerPlace(const SDL_TouchFingerEvent& touch) { return {touch.x * Screen::Width(), (1 - touch.y) * Screen::Height}; }

void Apply(InputEvent& event)
{
    const auto touch = std::find_if(g_Touches.begin(), g_Touches.end(), [&](const Touch& other) { return other.Finger == event.Finger; });
    const auto key = static_cast<size_t>(event.Button);
    switch (event.What) {
    case InputEvent::Kind::TouchBegan:
        if (touch == g_Touches.end())
            g_Touches.insert(event.Finger == Input::Mouse ? g_Touches.begin() : g_Touches.end(), {event.Finger, event.Position});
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
        if (!g_Held[key])    // a held key repeats itself
            g_Pressed.set(key);
        g_Held.set(key);
        event.WithShift = Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift);
        event.WithControl = Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl);
        break;
    case InputEvent::Kind::KeyUp: g_Held.reset(key); break;
    case InputEvent::Kind::Scrolled:
    case InputEvent::Kind::Typed: break;
    }
    const bool isOfMouse = event.What <= InputEvent::Kind::TouchMoved && event.Finger == Input::Mouse;
    if (isOfMouse)
        g_MousePosition = event.Position;
}
}

std::span<const Touch> Input::Touches() { return g_Touches; }
std::optional<Vec2> Input::MousePosition() { return g_MousePosition; }
bool Input::IsHeld(Key key) { return g_Held[static_cast<size_t>(key)]; }
bool Input::WasPressed(Key key) { return g_Pressed[static_cast<size_t>(key)]; }
std::span<const InputEvent> Input::Events() { return g_Events; }

void Input::Feed(InputEvent event) { g_Coming.push_back(std::move(event)); }

void Input::Feed(const SDL_Event& event)
{
    using Kind = InputEvent::Kind;
    const auto button = [&](Kind kind) {
        // A finger also comes as a made-up mouse, which would press everything twice.
        if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
            Feed({.What = kind, .Position = Place(event.button.x, event.button.y)});
    };
    const auto finger = [&](Kind kind) {
        Feed({.What = kind, .Finger = FingerNumber(event.tfinger.fingerId), .Position = FingerPlace(event.tfinger)});
    };
    const auto key = [&](Kind kind) {
        if (event.key.keysym.scancode <= 255)
            Feed({.What = kind, .Button = static_cast<Key>(event.key.keysym.scancode)});
    };
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN: button(Kind::TouchBegan); break;
    case SDL_MOUSEBUTTONUP: button(Kind::TouchEnded); break;
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            Feed({.What = Kind::TouchMoved, .Position = Place(event.motion.x, event.motion.y)});
        break;
    case SDL_MOUSEWHEEL:
        Feed({.What = Kind::Scrolled, .Position = Place(event.wheel.mouseX, event.wheel.mouseY), .Steps = event.wheel.preciseY});
        break;
    case SDL_FINGERDOWN: finger(Kind::TouchBegan); break;
    case SDL_FINGERMOTION: finger(Kind::TouchMoved); break;
    case SDL_FINGERUP: finger(Kind::TouchEnded); break;
    case SDL_KEYDOWN: key(Kind::KeyDown); break;
    case SDL_KEYUP: key(Kind::KeyUp); break;
    case SDL_TEXTINPUT: Feed({.What = Kind::Typed, .Text = event.text.text}); break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            Screen::SetWindowSize(event.window.data1, event.window.data2);
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            ReleaseAll();
        break;
    default: break;
    }
}

void Input::ReleaseAll()
{
    for (const auto& event : std::vector(g_Coming)) {    // what went down since the last frame
        if (event.What == InputEvent::Kind::TouchBegan)
            Feed({.What = InputEvent::Kind::TouchEnded, .Finger = event.Finger, .Position = event.Position});
        if (event.What == InputEvent::Kind::KeyDown)
            Feed({.What = InputEvent::Kind::KeyUp, .Button = event.Button});
    }
    for (const auto& touch : g_Touches)
        Feed({.What = InputEvent::Kind::TouchEnded, .Finger = touch.Finger, .Position = touch.Position});
    for (size_t key = 0; key < g_Held.size(); ++key) {
        if (g_Held[key])
            Feed({.What = InputEvent::Kind::KeyUp, .Button = static_cast<Key>(key)});
    }
}

void Input::Advance()
{
    g_Pressed.reset();
    g_Events = std::exchange(g_Coming, {});
    for (auto& event : g_Events)
        Apply(event);
}

void Input::StartWriting(Rect place)
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return;
    const Vec2 corner = Screen::ToWindow({place.Min.x, place.Max.y}), size = Screen::ToWindow({place.Max.x, place.Min.y}) - corner;
    const SDL_Rect inWindow{static_cast<int>(corner.x), static_cast<int>(corner.y), static_cast<int>(size.x), static_cast<int>(size.y)};
    SDL_SetTextInputRect(&inWindow);
    SDL_StartTextInput();
}

void Input::StopWriting()
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_StopTextInput();
}

std::string Input::Clipboard()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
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
/// SDL writes only English letters large.
std::string InCapitals(std::string_view name)
{
    std::string result;
    for (size_t at = 0; at < name.size();) {
        const char32_t letter = NextCharacter(name, at);
        AppendCharacter(result, letter >= U'а' && letter <= U'я' ? letter - 32 : letter);
    }
    return result;
}
}

std::string KeyLabel(Key key)
{
    switch (key) {
    case Key::LeftShift:
    case Key::RightShift: return "Shift";
    case Key::LeftControl:
    case Key::RightControl: return "Ctrl";
    case Key::Escape: return "Esc";
    default: return InCapitals(SDL_GetKeyName(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(key))));
    }
}
