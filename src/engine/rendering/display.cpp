/*
 * Makes an OpenGL ES 3 context, on an SDL window or on an EGL display without a surface, and puts
 * a GlDevice on it. Both ways begin with Close, so one display is open at a time. TakeEvents
 * empties the window's queue and gives each event to the application first and then to the input.
 * Close takes things down in the reverse order of opening: the device before its context, and the
 * context before the window.
 */
#include "engine/rendering/display.h"

#include "engine/core/application.h"
#include "engine/input/screen.h"
#include "engine/input/windowinput.h"
#include "engine/rendering/gl/gldevice.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL2/SDL.h>

#include <cstdlib>
#include <stdexcept>

namespace engine
{

namespace
{

SDL_Window* window = nullptr;
SDL_GLContext windowContext = nullptr;
EGLDisplay offScreen = EGL_NO_DISPLAY;
EGLContext offScreenContext = EGL_NO_CONTEXT;

void Check(bool worked, const std::string& what)
{
    if (worked)
        return;
    // The reason is read before Close, which clears `window` and makes further SDL calls that
    // could replace the message.
    const std::string reason = window ? SDL_GetError() : "";
    Display::Close();
    throw std::runtime_error(what + (reason.empty() ? "" : ": " + reason));
}

void Take(const SDL_Event& event)
{
    if (event.type == SDL_QUIT)
        Application::Quit();
    else if (event.type == SDL_APP_LOWMEMORY)
        Application::RaiseLowMemory();
    else if (event.type == SDL_WINDOWEVENT)
        switch (event.window.event)
        {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Application::Focus(false);
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            Application::Pause(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
            // SDL also reports this when a maximised window gets its old size back, and then
            // nothing was paused.
            if (Application::IsPaused())
                Application::Pause(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            Application::Focus(true);
            break;
        }
}

SDL_Rect AreaOf(Display::Place place, int width, int height)
{
    SDL_Rect desktop;
    if (place == Display::Place::MIDDLE || SDL_GetDisplayUsableBounds(0, &desktop) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    // With a desktop of 1920 x 1080 and a wanted size of 1280 x 720, half is 960 and high is 960 *
    // 720 / 1280 = 540, so the window stands 270 below the top. The width must not be 0.
    const int half = desktop.w / 2, high = half * height / width;
    return {desktop.x + (place == Display::Place::RIGHT ? half : 0), desktop.y + (desktop.h - high) / 2, half, high};
}

/// Closes the display before the graphics library ends, but leaves its window to the window system: when that is gone,
/// it ends the program, and whoever asks it something waits for good.
void CloseAtExit()
{
    // Without a window, Close frees the device and returns before it would destroy the window or
    // end SDL's video.
    window = nullptr;
    Display::Close();
}

void Start(GlDevice::Window shown)
{
    // A static is initialised once, so reopening does not register the handler again. Exit
    // handlers run in reverse order, so this one precedes those that were registered before the
    // first start.
    static const int atEnd = std::atexit(&CloseAtExit);
    (void)atEnd;
    Device::Current(std::make_unique<GlDevice>(std::move(shown)));
}

} // namespace

void Display::OpenWindow(const std::string& title, int width, int height, Place place)
{
    Close();
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    WindowInput::SetHints();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_EVENTS))
        throw std::runtime_error(std::string("No window system: ") + SDL_GetError());
    // Where it finds no display, the library draws for nobody.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // Naming the driver in the environment means that it is wanted, so it passes.
    if ((driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER"))
        throw std::runtime_error("There is no display");
    // SDL reads these when it creates the window and the context, so they have to be set before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    const SDL_Rect area = AreaOf(place, width, height);
    window = SDL_CreateWindow(title.c_str(), area.x, area.y, area.w, area.h,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    Check(window, "The window does not open");
    windowContext = SDL_GL_CreateContext(window);
    Check(windowContext, "OpenGL ES 3 is missing");
    SDL_GL_SetSwapInterval(0); // the frame loop keeps the rate
    WindowInput::Attach(window);
    const auto size = [](int& w, int& h)
    {
        // When the window system is gone, this ends the program. The graphics library would draw for good.
        SDL_PumpEvents();
        SDL_GL_GetDrawableSize(window, &w, &h);
    };
    Start({size, [] { SDL_GL_SwapWindow(window); }});
}

void Display::OpenOffScreen(int width, int height)
{
    Close();
    const auto getDisplay =
        reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    if (getDisplay)
        offScreen = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    // Initialising a display again is allowed and changes nothing, which matters because Close
    // leaves it initialised.
    Check(offScreen != EGL_NO_DISPLAY && eglInitialize(offScreen, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API),
          "Drawing without a window is not possible here");

    // Left out, the surface type would default to windows, and a display without them might offer
    // no configuration.
    static constexpr EGLint WANTED[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
    static constexpr EGLint VERSION[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    eglChooseConfig(offScreen, WANTED, &config, 1, &count);
    offScreenContext = eglCreateContext(offScreen, count ? config : EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, VERSION);
    Check(offScreenContext != EGL_NO_CONTEXT &&
              eglMakeCurrent(offScreen, EGL_NO_SURFACE, EGL_NO_SURFACE, offScreenContext),
          "OpenGL ES 3 is missing");
    Screen::Resize(width, height);
    Start({});
}

void Display::TakeEvents()
{
    // Off screen the loop does not start, and it ends if a handler closes the window.
    for (SDL_Event event; window && SDL_PollEvent(&event);)
    {
        Take(event);
        WindowInput::Take(event);
    }
}

void Display::Close()
{
    // The device's destructor frees graphics objects, so it has to run while the context is still
    // there.
    Device::Current(nullptr);
    Device::answers = {};
    WindowInput::Attach(nullptr);
    Screen::panel = {};
    Screen::Resize(Screen::panel.width, Screen::panel.height);
    if (offScreenContext != EGL_NO_CONTEXT)
    {
        // The display stays for the next one: drivers lose memory when they are unloaded.
        eglMakeCurrent(offScreen, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(offScreen, std::exchange(offScreenContext, EGL_NO_CONTEXT));
    }
    if (!window)
        return;
    if (windowContext)
        SDL_GL_DeleteContext(std::exchange(windowContext, nullptr));
    SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_EVENTS);
}

} // namespace engine
