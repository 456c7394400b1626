#include "engine/drawing/window.h"

#include "engine/core/error.h"
#include "engine/core/log.h"

#include <SDL.h>

#include <cstdlib>

namespace {
SDL_Window* g_Window = nullptr;
SDL_GLContext g_Context = nullptr;

bool Start()
{
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (hasDisplay && SDL_Init(SDL_INIT_VIDEO) == 0)
        return true;
    Log::Line("There is no display; drawing into memory");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_Init(SDL_INIT_VIDEO) == 0;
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
    g_Window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.Width, size.Height,
                                SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!g_Window)
        Fail("Can't open a window");
    g_Context = SDL_GL_CreateContext(g_Window);
    if (!g_Context)
        Fail("Can't draw with OpenGL ES 3");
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
    while (SDL_PollEvent(&event))
        handle(event);
}

Window::Size Window::PixelSize()
{
    Size size{};
    SDL_GL_GetDrawableSize(g_Window, &size.Width, &size.Height);
    return size;
}

void Window::Present() { SDL_GL_SwapWindow(g_Window); }
void Window::SetWaitsForScreen(bool waits) { SDL_GL_SetSwapInterval(waits ? 1 : 0); }
