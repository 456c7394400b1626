#pragma once

#include <functional>
#include <string>

class Drawing;
union SDL_Event;

/// The game's window. F11 or Alt and Enter make it fill the screen, and back; the next run begins as this one ends. Without
/// a display it exists only in memory, and everything is drawn all the same.
namespace Window {
struct Size {
    int Width = 0;
    int Height = 0;
};

/// By default as large as the screen has room for. Raises an error if nothing can be drawn here.
void Open(const std::string& title, Size size = {});
/// The drawing that the desktop shows for the game.
void SetIcon(const Drawing& drawing);
void Close();

/// Hands out what has happened since the last call.
void PollEvents(const std::function<void(const SDL_Event&)>& handle);
/// In pixels, which on some screens are finer than the units that events count in.
Size PixelSize();
/// Shows what was drawn. Waits for the screen if it should.
void Present();
void SetWaitsForScreen(bool waits);
/// As the player wants it, also in the next run.
bool FillsScreen();
void FillScreen(bool fills);
}
