/*
 * Tests the whole way from a real window to the widgets: a virtual X server is started, packed
 * content is loaded, and xdotool moves the mouse and types. Commands act on the window in real
 * time while the game's time is stepped by hand, so Does keeps running frames until the expected
 * effect is seen. Cases that depend on exact event order, such as held keys and input methods,
 * push SDL events directly. The steps of the test build on each other, since list, field and
 * window size carry over from one to the next.
 */
#include "assets/content.h"
#include "input/touchstage.h"

#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "engine/input/gui.h"
#include "engine/input/input.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/widgets/controls/uiinput.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/controls/uislider.h"
#include "tools/pack/packer.h"
#include "ui/toolkit/uishaderfinder.h"
#include "ui/toolkit/zowidgethost.h"

#include <SDL2/SDL_events.h>

#include <csignal>
#include <cstring>
#include <thread>

#include <sanitizer/lsan_interface.h>

namespace engine
{
namespace
{

/// A window system of the test's own, without a screen.
class VirtualDesktop
{
public:
    VirtualDesktop()
    {
        int display = 0;
        // Reads the two numbers the command prints, process first. It also waits for the server,
        // which reports its display only when it is ready for clients.
        if (std::fscanf(mServer, "%d %d", &mProcess, &display) != 2)
            throw std::runtime_error("Xvfb does not start");
        setenv("DISPLAY", (":" + std::to_string(display)).c_str(), 1);
        setenv("SDL_VIDEODRIVER", "x11", 1);
    }
    VirtualDesktop(const VirtualDesktop&) = delete;
    VirtualDesktop& operator=(const VirtualDesktop&) = delete;
    ~VirtualDesktop()
    {
        // The window goes first, while its server still answers. The kill has to come before
        // pclose, which waits for the process and would otherwise sit until the timeout of 600
        // seconds.
        Display::Close();
        kill(mProcess, SIGTERM);
        pclose(mServer);
    }

private:
    // The shell prints its process id, and exec keeps that id for timeout, which passes a SIGTERM
    // on to Xvfb. Xvfb picks a free display itself and writes its number to the same pipe.
    FILE* mServer =
        popen("echo $$; exec timeout 600 Xvfb -displayfd 1 -noreset -screen 0 1400x900x24 2>/dev/null", "r");
    int mProcess = 0;
#ifdef __SANITIZE_ADDRESS__
    __lsan::ScopedDisabler mNoLeakCheck; // the desktop's libraries and the graphics driver keep some of what they take
#endif
};

struct WindowOverlay : Component
{
    void Gui()
    {
        Gui::Label({10, 10, 10000, 10000}, "An overlay\n第二行");
        Gui::Button({10, 60, 120, 30}, "Button");
    }
};

struct RealWindow : TouchStage
{
    RealWindow()
    {
        std::filesystem::copy("content", folder.Path("content"), std::filesystem::copy_options::recursive);
        // Added to a copy, and before packing, so that the prefab can be loaded from the packed
        // game like any other content.
        std::filesystem::copy("tests/input/controls.prefab", folder.Path("content/Assets/Resources/Update"));
        EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack());
        Application::SetFolders(folder.Path("game"), folder.Path("data"));
        Display::OpenWindow("Controls", 1280, 720);
        ZoWidgetHost::Install();
        Gui::fontPath = "Interface/Dependency/Font/Main";
        camera->clear = ClearKind::Color;
        camera->background = BLACK;
    }
    ~RealWindow() override
    {
        // Host and shader cache are global and would outlive this window.
        WidgetHost::Current(nullptr);
        UIShaderFinder::ClearCache();
    }

    /// Has the desktop do something to the window, and runs frames until that has had its effect.
    static testing::AssertionResult Does(const std::string& commands, const std::function<bool()>& hasEffect)
    {
        if (std::system(("LC_ALL=C.UTF-8 xdotool search --name Controls " + commands + " >/dev/null").c_str()))
            return testing::AssertionFailure() << "xdotool failed";
        // Waits about 2.5 seconds at most. The sleep gives the desktop real time to deliver the
        // event, which stepping the game's time does not.
        for (int frame = 0; frame < 500; ++frame, std::this_thread::sleep_for(std::chrono::milliseconds(5)))
            if (Frames(), hasEffect())
                return testing::AssertionSuccess();
        return testing::AssertionFailure() << commands << " had no effect";
    }
    /// The command that puts the mouse at a place of the layout.
    std::string To(const vec2& place) const
    {
        const glm::ivec2 pixel = camera->WorldToScreen(root->GetTransform().ToWorld({place, 0}));
        // xdotool counts rows from the top and the camera from the bottom. At 1280 by 720 the
        // place (205, -100) is pixel (845, 260), which becomes row 460.
        return "mousemove --window %1 " + std::to_string(pixel.x) + " " +
               std::to_string(bar + Screen::Height() - pixel.y) + " ";
    }

    int bar = 0; // pixels of the window above the screen
    Content folder;
    // Starts before the constructor's body opens the window, and ends before the folder with the
    // game is removed.
    VirtualDesktop desktop;
};

TEST_F(RealWindow, TheMousePressesDragsAndScrollsAndTypedTextArrives)
{
    const Ref<Node> layout = WivelTools::AddChild(root, Resources::Load<Node>("Update/controls"));
    layout->Add<WindowOverlay>();
    auto* list = layout->GetBelow<UIScrollView>();
    for (int i = 0; i < 30; ++i)
    {
        Node* first = list->GetNode()->Child(0);
        // The first cell is the prefab's own, and the other 29 are clones of it.
        const Ref<Node> cell = i ? WivelTools::AddChild(list->GetNode(), first) : Ref<Node>(first);
        cell->GetTransform().LocalPosition({0, 246 - 100 * i, 0});
        cell->GetBelow<UILabel>()->text("Item 物品 " + std::to_string(i));
    }
    auto* slider = layout->Find("slider")->Get<UISlider>();
    auto* field = layout->GetBelow<UIInput>();
    Frames(2);

    ASSERT_TRUE(Does("windowfocus %1 " + To({205, -100}) + "click 1",
                     [&] { return std::abs(slider->value() - 0.25f) < 0.01f && Input::Touches().empty(); }));
    // The move of 30 gets the drag going. The list's place is read only after that, so the
    // distance needed to start a drag does not spoil the 300 measured next.
    ASSERT_TRUE(Does(To({-350, -200}) + "mousedown 1 " + To({-350, -170}), [&] { return list->isDragging(); }));
    const float held = PlaceOf(list).y;
    ASSERT_TRUE(Does(To({-350, 130}), [&] { return std::abs(PlaceOf(list).y - held - 300) < 3; }));
    // Waits until the fling has died down, or its movement would be mixed with that of the wheel.
    ASSERT_TRUE(Does("mouseup 1", [&] { return !list->isDragging() && list->currentMomentum == vec3(0); }));
    const float flung = PlaceOf(list).y;
    // Button 4 is one notch of the wheel upward.
    ASSERT_TRUE(Does("click 4", [&] { return PlaceOf(list).y < flung - 95; }));

    ASSERT_TRUE(Does("windowsize %1 960 700", [] { return Screen::Size() == vec2(960, 540); }));
    // The 960 by 540 screen leaves 160 of the window's 700 rows over, half of them above it.
    bar = 80;
    SDL_Event running{}; // a key with which the player runs
    running.type = SDL_KEYDOWN;
    running.key.state = SDL_PRESSED;
    running.key.keysym = {SDL_SCANCODE_W, SDLK_w, 0, 0};
    SDL_PushEvent(&running);
    Frames();
    ASSERT_TRUE(Does(To({330, 100}) + "click 1", [&] { return field->isSelected(); }));
    SDL_StopTextInput(); // as a phone's back key does
    ASSERT_TRUE(Does("click 1", [] { return SDL_IsTextInputActive(); }));
    SDL_Event typed{};
    typed.type = SDL_TEXTINPUT;
    typed.text.text[0] = 'w';
    // Sends the key and then its text, the order in which a keyboard delivers them.
    const auto press = [&](bool isRepeated)
    {
        running.key.repeat = isRepeated;
        SDL_PushEvent(&running);
        SDL_PushEvent(&typed);
        Frames();
        return field->value();
    };
    // W was already down when the field was selected, so its repeats are not typing. Only after a
    // fresh press do repeats count, which gives "w" and then "ww".
    EXPECT_EQ(press(true), "");
    EXPECT_EQ(press(false), "w");
    EXPECT_EQ(press(true), "ww");
    field->value("");
    field->isSelected(false);
    field->isSelected(true);
    Frames();
    EXPECT_EQ(press(true), ""); // nor in the next field
    // Backspace takes the x away, and two steps left with shift select "lo", moving the cursor
    // from 5 to 3.
    ASSERT_TRUE(Does("key --window 0 H e l l o x BackSpace shift+Left shift+Left",
                     [&] { return field->value() == "Hello" && field->cursorPosition() == 3; }));

    SDL_Event committed{}; // as from an input method
    committed.type = SDL_TEXTINPUT;
    std::strcpy(committed.text.text, "中");
    SDL_PushEvent(&committed);
    Frames();
    // The committed text replaces the selected "lo".
    EXPECT_EQ(field->value(), "Hel中");
    // The cursor counts characters, not bytes: the new one takes three bytes in UTF-8 but a single
    // step.
    ASSERT_TRUE(Does("key --window 0 shift+Left", [&] { return field->cursorPosition() == 3; }));

    const Picture picture = Device::Current()->Read(nullptr, {0, 0, 960, 540});
    picture.SavePng("build/controls.png");           // for people to look at
    // The overlay counts rows from the top, the picture from the bottom. Row 65 lies just inside
    // the button, which begins at 60.
    EXPECT_NEAR(picture.At(15, 540 - 65)[0], 41, 3); // the overlay's button
}

} // namespace
} // namespace engine
