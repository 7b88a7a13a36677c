#include "engine/input/windowinput.h"

#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/input/keyboard.h"
#include "engine/input/screen.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <bitset>
#include <memory>
#include <utility>

namespace engine
{

namespace
{

SDL_Window* inputWindow = nullptr;
vec2 pixelsPerPoint{1}; // the window system counts in points, from the top left
vec2 windowPoints{1};
float barHeight = 0; // pixels of the window above the panel
std::string ownClipboard;
// A key that was down before the text entry opened writes nothing, however often it repeats.
std::bitset<SDL_NUM_SCANCODES> typingKeys;
bool isTyping = true;

constexpr std::pair<SDL_Keycode, Key> NAMED_KEYS[] = {
    {SDLK_AC_BACK, Key::Escape},   {SDLK_KP_ENTER, Key::Return},    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},        {SDLK_RIGHT, Key::Right},        {SDLK_LEFT, Key::Left},
    {SDLK_INSERT, Key::Insert},    {SDLK_HOME, Key::Home},          {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},    {SDLK_PAGEDOWN, Key::PageDown},  {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LSHIFT, Key::LeftShift}, {SDLK_RCTRL, Key::RightControl}, {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RALT, Key::RightAlt},    {SDLK_LALT, Key::LeftAlt},
};

Key KeyOf(SDL_Keycode code)
{
    if (code < 128)
        return static_cast<Key>(code);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
    const auto* named = std::ranges::find(NAMED_KEYS, code, &std::pair<SDL_Keycode, Key>::first);
    return named != std::end(NAMED_KEYS) ? named->second : Key::None;
}

/// Layouts are made for phones, which are 16:9 or wider. In a narrower window the panel is a band across the middle.
void MeasureWindow()
{
    int width = 0, height = 0;
    SDL_GetWindowSize(inputWindow, &width, &height);
    SDL_GL_GetDrawableSize(inputWindow, &Screen::panel.width, &Screen::panel.height);
    windowPoints = glm::max(vec2(width, height), 1.0f);
    pixelsPerPoint = vec2(Screen::panel.width, Screen::panel.height) / windowPoints;
    const int spare = std::max(Screen::panel.height - std::max(Screen::panel.width * 9 / 16, 1), 0);
    Screen::panel.height -= spare;
    barHeight = static_cast<float>(spare / 2);
    if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(inputWindow), &Screen::panel.dotsPerInch, nullptr, nullptr))
        Screen::panel.dotsPerInch = 0;
}

vec2 OnPanel(const vec2& point)
{
    const vec2 fromTop = point * pixelsPerPoint;
    return {fromTop.x, static_cast<float>(Screen::panel.height) + barHeight - fromTop.y};
}

void MovePointer(int x, int y)
{
    InputFeed::PointerMove(OnPanel(vec2(x, y)));
}

void TakeButton(const SDL_MouseButtonEvent& event)
{
    const int button = event.button == SDL_BUTTON_LEFT     ? Input::PRIMARY
                       : event.button == SDL_BUTTON_RIGHT  ? Input::SECONDARY
                       : event.button == SDL_BUTTON_MIDDLE ? Input::MIDDLE
                                                           : Input::BUTTONS;
    MovePointer(event.x, event.y);
    InputFeed::Button(button, event.state == SDL_PRESSED);
}

void TakeFinger(const SDL_TouchFingerEvent& event)
{
    if (SDL_GetTouchDeviceType(event.touchId) != SDL_TOUCH_DEVICE_DIRECT) // a touch pad moves the mouse
        return;
    const vec2 position = OnPanel(vec2(event.x, event.y) * windowPoints);
    if (event.type == SDL_FINGERDOWN)
        return InputFeed::FingerDown(event.fingerId, position);
    InputFeed::FingerMove(event.fingerId, position);
    if (event.type == SDL_FINGERUP)
        InputFeed::FingerUp(event.fingerId);
}

void TakeKey(const SDL_KeyboardEvent& event)
{
    if (event.state == SDL_PRESSED && !event.repeat)
        typingKeys[event.keysym.scancode] = Keyboard::IsOpen();
    isTyping = event.state != SDL_PRESSED || typingKeys[event.keysym.scancode];
    if (const Key key = KeyOf(event.keysym.sym); key != Key::None)
    {
        if (event.state == SDL_PRESSED)
            event.repeat ? InputFeed::KeyRepeat(key) : InputFeed::KeyDown(key);
        else
            InputFeed::KeyUp(key);
    }
}

} // namespace

void WindowInput::SetHints()
{
    // The left button makes a touch here already: with these every press would come twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
}

void WindowInput::Attach(SDL_Window* window)
{
    Keyboard::Close();
    inputWindow = window;
    if (!window)
        return;
    SDL_StopTextInput(); // it starts on, and an input method would swallow the game's keys
    MeasureWindow();
    Screen::Resize(Screen::panel.width, Screen::panel.height);
}

void WindowInput::Take(const SDL_Event& event)
{
    switch (event.type)
    {
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            MeasureWindow();
        return;
    case SDL_MOUSEMOTION:
        return MovePointer(event.motion.x, event.motion.y);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return TakeButton(event.button);
    case SDL_MOUSEWHEEL:
        return InputFeed::Wheel(event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return TakeFinger(event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return TakeKey(event.key);
    case SDL_TEXTINPUT:
        if (isTyping)
            InputFeed::Text(event.text.text);
        return;
    }
}

void Keyboard::Open(const Rect& field)
{
    sField = field;
    if (!std::exchange(sIsOpen, true))
        typingKeys.reset();
    if (!inputWindow)
        return;
    const auto toPoints = [](const vec2& pixel)
    { return glm::ivec2(Screen::ToPanel(glm::min(Screen::Size(), glm::max(vec2(0), pixel))) / pixelsPerPoint); };
    const glm::ivec2 corner = toPoints({field.x, Screen::Size().y - field.Top()});
    const glm::ivec2 size = toPoints({field.width, field.height});
    const SDL_Rect area{corner.x, corner.y + static_cast<int>(barHeight / pixelsPerPoint.y), size.x, size.y};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Keyboard::Close()
{
    if (std::exchange(sIsOpen, false) && inputWindow)
        SDL_StopTextInput();
}

bool Keyboard::IsOpen()
{
    return sIsOpen && (!inputWindow || SDL_IsTextInputActive());
}

std::string Keyboard::Clipboard()
{
    if (!inputWindow)
        return ownClipboard;
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Keyboard::Clipboard(const std::string& text)
{
    if (inputWindow)
        SDL_SetClipboardText(text.c_str());
    else
        ownClipboard = text;
}

} // namespace engine
