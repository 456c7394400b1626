#include "engine/drawing/window.h"

#include "engine/core/error.h"
#include "engine/core/log.h"
#include "engine/core/screen.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/painter.h"
#include "engine/storage/preferences.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>

namespace {
constexpr const char* FillsScreenKey = "WindowFillsScreen";    // in the preferences
constexpr Window::Size InMemory{1920, 1080}, Smallest{640, 360};
constexpr float Share = 0.9f;    // of the room on a screen, so that the frame fits too

SDL_Window* g_Window = nullptr;
SDL_GLContext g_Context = nullptr;

bool Start()
{
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");    // the system draws the words that are being composed
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (hasDisplay && SDL_Init(SDL_INIT_VIDEO) == 0)
        return true;
    Log::Line("There is no display; drawing into memory");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_Init(SDL_INIT_VIDEO) == 0;
}

/// The largest that has the screen's usual shape. Panels of the desktop keep their place.
Window::Size FittingSize()
{
    SDL_Rect room;
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen" || SDL_GetDisplayUsableBounds(0, &room) != 0)
        return InMemory;
    const float scale = Share * std::min(static_cast<float>(room.w) / 16, static_cast<float>(room.h) / 9);
    return {std::max(static_cast<int>(scale * 16), Smallest.Width), std::max(static_cast<int>(scale * 9), Smallest.Height)};
}

bool IsFilling() { return SDL_GetWindowFlags(g_Window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

bool AsksToFill(const SDL_Event& event)
{
    if (event.type != SDL_KEYDOWN)
        return false;
    const auto& key = event.key.keysym;
    return key.scancode == SDL_SCANCODE_F11 || (key.scancode == SDL_SCANCODE_RETURN && (key.mod & KMOD_ALT));
}

[[noreturn]] void Fail(const char* what)
{
    const std::string reason = SDL_GetError();
    Window::Close();
    throw Error(std::string(what) + ": " + reason);
}
}

void Window::Open(const std::string& title, Size size)
{
    if (!Start())
        Fail("Can't open a display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const bool isFree = size.Width <= 0 || size.Height <= 0;
    if (isFree)
        size = FittingSize();
    const bool fills = isFree && FillsScreen();
    g_Window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.Width, size.Height,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fills ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0));
    if (!g_Window)
        Fail("Can't open a window");
    if (isFree)
        SDL_SetWindowMinimumSize(g_Window, Smallest.Width, Smallest.Height);
    SDL_GetWindowSize(g_Window, &size.Width, &size.Height);
    Screen::SetWindowSize(size.Width, size.Height);
    g_Context = SDL_GL_CreateContext(g_Window);
    if (!g_Context)
        Fail("Can't draw with OpenGL ES 3");
}

bool Window::FillsScreen() { return Preferences::GetInt(FillsScreenKey) != 0; }

void Window::FillScreen(bool fills)
{
    if (!g_Window || SDL_SetWindowFullscreen(g_Window, fills ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) == 0)
        Preferences::SetInt(FillsScreenKey, fills);
    else
        Log::Warning(std::string("The window can't change its size: ") + SDL_GetError());
}

void Window::SetIcon(const Drawing& drawing)
{
    constexpr int Size = 128;    // pixels
    const float screen = Screen::Height;
    Canvas canvas;
    canvas.Begin(Size / screen);
    drawing.DrawInto(canvas, {{0, 0}, {screen, screen}}, {});
    Painter painter;
    painter.Draw({&canvas}, Size, Size, true);
    std::vector<uint32_t> pixels;    // from the upper row
    for (int row = Size - 1; row >= 0; --row)
        pixels.insert(pixels.end(), painter.Pixels().begin() + row * Size, painter.Pixels().begin() + (row + 1) * Size);
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), Size, Size, 32, Size * 4, SDL_PIXELFORMAT_RGBA32);
    if (!icon)
        return;
    SDL_SetWindowIcon(g_Window, icon);
    SDL_FreeSurface(icon);
}

void Window::Close()
{
    if (g_Context)
        SDL_GL_DeleteContext(g_Context);
    if (g_Window)
        SDL_DestroyWindow(g_Window);
    g_Context = nullptr;
    g_Window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::PollEvents(const std::function<void(const SDL_Event&)>& handle)
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (!AsksToFill(event))
            handle(event);
        else if (!event.key.repeat)
            FillScreen(!IsFilling());
    }
}

Window::Size Window::PixelSize()
{
    Size size{};
    SDL_GL_GetDrawableSize(g_Window, &size.Width, &size.Height);
    return size;
}

void Window::Present() { SDL_GL_SwapWindow(g_Window); }
void Window::SetWaitsForScreen(bool waits) { SDL_GL_SetSwapInterval(waits ? 1 : 0); }
