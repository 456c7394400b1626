#pragma once

#include <functional>
#include <string>

union SDL_Event;

/// The game's window. Without a display it exists only in memory, and everything is drawn all the same.
namespace Window {
struct Size {
    int Width;
    int Height;
};

/// Raises an error if nothing can be drawn here.
void Open(const std::string& title, Size size);
void Close();

/// Hands out what has happened since the last call.
void PollEvents(const std::function<void(const SDL_Event&)>& handle);
/// In pixels, which on some screens are finer than the units that events count in.
Size PixelSize();
/// Shows what was drawn. Waits for the screen if it should.
void Present();
void SetWaitsForScreen(bool waits);
}
