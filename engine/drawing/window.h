#pragma once

#include <functional>
#include <string>

class Drawing;
union SDL_Event;

/// The game's window. F11 and Alt+Enter switch between a window and the full screen; the choice is kept for the next start of
/// the game. Without a display, the window exists only in memory, and everything is still drawn.
namespace Window {
struct Size {
    int Width = 0;
    int Height = 0;
};

/// Opens the window. Without a `size`, it is as large as the screen allows, or fills the screen if the player has chosen that. Raises an
/// error if this machine can't open a window or draw into it.
void Open(const std::string& title, Size size = {});
/// Sets the icon that the desktop shows for the game.
void SetIcon(const Drawing& drawing);
void Close();

/// Calls `handle` for each event since the last call, except for the keys that switch the full screen: the window handles these itself.
void PollEvents(const std::function<void(const SDL_Event&)>& handle);
/// Returns the window's size in pixels. On high-resolution screens, one unit of the positions in events covers several pixels.
Size PixelSize();
void Present();
/// Sets whether `Present` waits until the screen is ready for the next frame (vertical synchronization).
void SetVerticalSync(bool waits);
/// Whether the player has chosen the full screen. `Open` ignores the choice if it gets a `size`.
bool IsFullScreenChosen();
/// Switches to the full screen or back to a window, and keeps the choice for the next start of the game.
void SetFullScreen(bool fills);
}
