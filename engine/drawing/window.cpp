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
constexpr Window::Size SizeWithoutScreen{1920, 1080}, MinSize{640, 360};
constexpr float MaxScreenShare = 0.9f;    // of the screen's width and height: the rest leaves room for the frame of the window

SDL_Window* g_Window = nullptr;
SDL_GLContext g_Context = nullptr;

/// Connects SDL to the display. Without a display, SDL draws into memory. Returns false if neither is possible.
bool TryStartVideo()
{
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");    // "1": the system, not the game, shows the text that an input method is composing
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (hasDisplay && SDL_Init(SDL_INIT_VIDEO) == 0)
        return true;
    Log::Line("There is no display; drawing into memory");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_Init(SDL_INIT_VIDEO) == 0;
}

/// Returns the size for the window: 16:9, and nearly as large as the screen without the panels of the desktop. If there is no screen, or if
/// its size is unknown, returns a usual size.
Window::Size FittingSize()
{
    constexpr int FirstDisplay = 0;
    SDL_Rect freeArea;
    const bool hasNoScreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    if (hasNoScreen || SDL_GetDisplayUsableBounds(FirstDisplay, &freeArea) != 0)
        return SizeWithoutScreen;
    const float scale = MaxScreenShare * std::min(static_cast<float>(freeArea.w) / 16, static_cast<float>(freeArea.h) / 9);
    return {std::max(static_cast<int>(scale * 16), MinSize.Width), std::max(static_cast<int>(scale * 9), MinSize.Height)};
}

bool FillsScreenNow() { return SDL_GetWindowFlags(g_Window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

bool IsFullScreenKey(const SDL_Event& event)
{
    if (event.type != SDL_KEYDOWN)
        return false;
    const auto& key = event.key.keysym;
    return key.scancode == SDL_SCANCODE_F11 || (key.scancode == SDL_SCANCODE_RETURN && (key.mod & KMOD_ALT));
}

/// Closes what is open already, and raises an error.
[[noreturn]] void Fail(const char* problem)
{
    const std::string reason = SDL_GetError();
    Window::Close();
    throw Error(std::string(problem) + ": " + reason);
}
}

/// Opens the window. With a `size`, the window gets that size. Without one, it is as large as the screen allows, or fills the
/// screen if the player has chosen that.
void Window::Open(const std::string& title, Size size)
{
    if (!TryStartVideo())
        Fail("Can't open a display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    const bool hasFixedSize = size.Width > 0 && size.Height > 0;
    if (!hasFixedSize)
        size = FittingSize();
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const bool fillsScreen = !hasFixedSize && IsFullScreenChosen();    // the player's choice in the preferences
    if (fillsScreen)
        flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    g_Window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.Width, size.Height, flags);
    if (!g_Window)
        Fail("Can't open a window");
    if (!hasFixedSize)
        SDL_SetWindowMinimumSize(g_Window, MinSize.Width, MinSize.Height);
    SDL_GetWindowSize(g_Window, &size.Width, &size.Height);    // the desktop may have chosen another size
    Screen::SetWindowSize(size.Width, size.Height);
    g_Context = SDL_GL_CreateContext(g_Window);
    if (!g_Context)
        Fail("Can't draw with OpenGL ES 3");
}

bool Window::IsFullScreenChosen() { return Preferences::GetInt(FillsScreenKey) != 0; }

/// Lets the window fill the screen, or makes it a normal window again. Stores the choice, unless the window can't be changed.
void Window::SetFullScreen(bool fills)
{
    const Uint32 mode = fills ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;
    if (g_Window && SDL_SetWindowFullscreen(g_Window, mode) != 0) {
        Log::Warning(std::string("The window can't change its size: ") + SDL_GetError());
        return;
    }
    Preferences::SetInt(FillsScreenKey, fills);
}

void Window::SetIcon(const Drawing& drawing)
{
    constexpr int Size = 128;    // pixels
    constexpr bool SmoothEdges = true;
    Canvas canvas;
    constexpr float PixelsPerUnit = Size / Screen::Height;    // the icon shows a square of `Screen::Height` units
    canvas.Begin(PixelsPerUnit);
    constexpr Color NoTint;    // white changes no color
    drawing.DrawInto(canvas, {{0, 0}, {Screen::Height, Screen::Height}}, NoTint);
    Painter painter;
    painter.Draw({&canvas}, Size, Size, SmoothEdges);
    std::vector<uint32_t> pixels;    // SDL wants the upper row first, the painter returns the lower one first
    for (int row = Size - 1; row >= 0; --row)
        pixels.insert(pixels.end(), painter.Pixels().begin() + row * Size, painter.Pixels().begin() + (row + 1) * Size);
    constexpr int BitsPerPixel = 32, BytesPerRow = Size * 4;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), Size, Size, BitsPerPixel, BytesPerRow, SDL_PIXELFORMAT_RGBA32);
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

/// Handles the keys for the full screen itself, and passes all other events to `handle`.
void Window::PollEvents(const std::function<void(const SDL_Event&)>& handle)
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (!IsFullScreenKey(event))
            handle(event);
        else if (!event.key.repeat)
            SetFullScreen(!FillsScreenNow());
    }
}

Window::Size Window::PixelSize()
{
    Size size{};
    SDL_GL_GetDrawableSize(g_Window, &size.Width, &size.Height);
    return size;
}

void Window::Present() { SDL_GL_SwapWindow(g_Window); }
void Window::SetVerticalSync(bool waits) { SDL_GL_SetSwapInterval(waits ? 1 : 0); }
