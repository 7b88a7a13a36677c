/*
 * Starts the game from the command line and turns the outcome into an exit code. Parse fills an
 * Options, and Run uses it to set up the engine, load the first scene and stay in the frame loop
 * until that ends. Bad input and failed setup are reported by throwing, and main prints the
 * message and gives 1. The order of the steps in Run matters: settings are loaded before the host
 * and the device are described, and the display and sound are closed after the last picture is
 * saved.
 */
#include "devtools/editor/zoeditorroot.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/consolefile.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/framework.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/standinhost.h"
#include "engine/sound/sounddevice.h"
#include "engine/web/webaddress.h"
#include "frame/brascutil.h"
#include "platform/buildsettings.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/platformlogic.h"
#include "tour.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace
{

constexpr const char* USAGE = R"(Runs the game.

  --headless           draw without a window, and without sound
  --own-device         without a window, too, the game knows this machine, not a phone that is the same everywhere
  --frames N           end after N frames
  --picture FILE.png   write the last frame
  --data DIR           the folder for what the game stores
  --script FILE.lua    run a script in the started game, such as tests/game/tour.lua
  --content DIR        the packed content
  --settings FILE      keys and addresses of the servers, as lines NAME:VALUE; of several files the last word counts
  --half left|right    the window takes that half of the screen
  --small              (./play only) as a small package, which fetches music and films while it runs
  --join NAME          (./play only) as another player, beside a game that runs already, on its servers
  --ghosts N           (./play only) with that many made-up players in each map

In place of the game, without scripts or servers, from content that `pack --tools` has made:

  --test-scene         the hero on flat ground: W, A, S, D walk, the mouse turns and zooms
  --effect-profiler    plays every effect and writes its frame rates to EffectProfiler/result.txt in the data folder
)";

// An option that is not given keeps its default here. An empty picture or script means that none
// is wanted, and frames goes to the loop as -1 when --frames is missing. The settings files keep
// the order of the command line.
struct Options
{
    bool headless = false, ownDevice = false, testScene = false, effectProfiler = false;
    int frames = -1;
    engine::Display::Place place = engine::Display::Place::MIDDLE;
    std::string picture, script;
    std::vector<std::string> settings;
    std::string data = "data", content = "build/content";
};

// The text must be a number from its first to its last character. For "12x" the reading stops at
// the x, short of the end, so it throws, as do an empty text and a number too large for an int. A
// minus sign is accepted.
int Number(std::string_view option, const std::string& text)
{
    int number = 0;
    const char* const end = text.data() + text.size();
    if (const auto read = std::from_chars(text.data(), end, number); read.ec != std::errc() || read.ptr != end)
        throw std::invalid_argument(std::string(option) + " needs a number, not " + text);
    return number;
}

engine::Display::Place HalfOf(std::string_view option, const std::string& text)
{
    // Other words are turned away here, so the choice below needs to test for left only.
    if (text != "left" && text != "right")
        throw std::invalid_argument(std::string(option) + " needs left or right, not " + text);
    return text == "left" ? engine::Display::Place::LEFT : engine::Display::Place::RIGHT;
}

/// The options of the command line. Nothing when only the usage was asked for.
std::optional<Options> Parse(int count, char** arguments)
{
    Options options;
    for (int i = 1; i < count; ++i)
    {
        // This views the characters of the argument and does not depend on i, so messages still
        // name the option after value() has moved i on.
        const std::string_view option = arguments[i];
        // Takes the next argument and moves the loop's own index past it. With "--frames 10
        // --headless", i goes from 1 to 2 here and the loop goes on at 3. The value is not
        // examined, so in "--data --headless" the folder is named "--headless".
        const auto value = [&]() -> std::string
        {
            if (++i == count)
                throw std::invalid_argument(std::string(option) + " needs a value");
            return arguments[i];
        };
        // This ends the parsing at once: later arguments are not looked at, though a wrong one
        // before it has already thrown.
        if (option == "--help")
            return {};
        if (option == "--headless")
            options.headless = true;
        else if (option == "--own-device")
            options.ownDevice = true;
        else if (option == "--test-scene")
            options.testScene = true;
        else if (option == "--effect-profiler")
            options.effectProfiler = true;
        else if (option == "--frames")
            options.frames = Number(option, value());
        else if (option == "--half")
            options.place = HalfOf(option, value());
        else if (option == "--picture")
            options.picture = value();
        else if (option == "--data")
            options.data = value();
        else if (option == "--script")
            options.script = value();
        else if (option == "--settings")
            options.settings.push_back(value());
        else if (option == "--content")
            options.content = value();
        else
            throw std::invalid_argument("unknown option " + std::string(option));
    }
    return options;
}

/// Lets the terminal show only what went wrong, while a file gets every line.
void QuietenTerminal(const std::string& logFolder)
{
    std::error_code ignored; // the game runs without a log too
    std::filesystem::create_directories(logFolder, ignored);
    // The name is appended without a separator, so the folder has to end in a slash: "data/ZoLog/"
    // gives "data/ZoLog/Console.txt".
    engine::KeepConsoleIn(logFolder + "Console.txt");
    engine::Console::Quiet(true);
    engine::Console::Information("The log is in " + logFolder);
}

void OpenWindow(engine::Display::Place place)
{
    try
    {
        engine::Display::OpenWindow("Game", 1280, 720, place);
    }
    catch (const std::exception& exception)
    {
        // The original message is kept and gets a hint, which main then prints.
        throw std::runtime_error(exception.what() + std::string(". With --headless the game runs without a window."));
    }
}

/// Whether the game's servers are on this machine, as in ./play.
bool IsServedHere()
try
{
    return engine::WebAddress(Platform::ServerPlatformURL).IsThisMachine();
}
catch (const std::invalid_argument&)
{
    // An address that cannot be understood counts as being elsewhere, so it does not stop the
    // start.
    return false;
}

void MeetThisMachine()
{
    // The assignment comes first and yields the stored record, so info refers to that record and
    // the network set below lands in it, not in a copy.
    engine::DeviceInfo& info = engine::DeviceInfo::Current() = engine::DeviceInfo::OfThisMachine();
    if (IsServedHere()) // which needs no network
        info.network = engine::DeviceInfo::Network::LOCAL_AREA;
    engine::DeviceInfo::LookUpAddresses();
}

/// Runs the game and gives the exit code: 0 only when no script and no step of the client has thrown.
int Run(const Options& options)
{
    // Tested before anything else, so that a wrong folder ends in one clear message before a log
    // or a window exists.
    if (!std::filesystem::exists(options.content))
        throw std::runtime_error("there is no packed content in " + options.content);
    engine::File::AllowMany(); // each open bundle is one
    engine::EnterFrameWork();
    engine::Application::SetFolders(options.content, options.data);
    QuietenTerminal(options.data + "/ZoLog/");
    engine::Preferences::Load();
    // The language is set only while none is stored, so a player's choice survives the next start.
    if (engine::Preferences::GetText("CUR_LANGUAGE").empty()) // the client's own default is Chinese
        engine::Preferences::SetText("CUR_LANGUAGE", "EN");
    if (options.headless || !options.script.empty()) // nobody is there to accept the user agreement
        engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1);
    BrascUtil::platform = VarnePlatform::VARNE_STANDALONE;
    Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
    PlatformInternal::ZoLogoShowTime = PlatformInternal::ZoHealthShowTime = options.headless ? 0 : 1;
    for (const std::string& file : options.settings)
        BuildSettings::Load(file);
    PlatformLogic::LoadInfo(); // a developer's file may name another edition, which has another host
    using Host = engine::StandInHost;
    const bool isOverseas = ZoGameIDUtil::IsUsedForOstrevanClient(Platform::GameID);
    engine::HostActivity::Current(std::make_unique<Host>(isOverseas ? Host::Edition::OVERSEAS : Host::Edition::HOME));
    if (options.headless)
        engine::Display::OpenOffScreen(1280, 720);
    else
        OpenWindow(options.place);
    // A headless run skips this unless asked, and so does not depend on the machine it runs on.
    // IsServedHere reads the server's address, which is why the settings are loaded earlier.
    if (!options.headless || options.ownDevice)
        MeetThisMachine();
    // A headless run does not even try to open the device, because the first condition already
    // decides.
    if (options.headless || !engine::SoundDevice::Open())
        engine::Console::Information("no sound device: the game is silent");

    // The tour has to outlive the loop, since its exit code is asked for afterwards.
    std::optional<Tour> tour;
    if (!options.script.empty())
        tour.emplace(options.script);

    // The handler is added before the first scene is requested, so that this scene counts too. If
    // no scene ever loads, the flag stays false and the exit code is 1.
    bool startedWell = false;
    engine::Scenes::loaded += [&startedWell](engine::Scene&, engine::Scenes::Mode) { startedWell = true; };
    // Both tools start in the same scene, so this flag is what tells them apart there.
    ZoEditorRoot::IsEffectProfiler = options.effectProfiler;
    engine::Scenes::Load(options.testScene || options.effectProfiler ? "EditorStart" : "Start");
    engine::Frame::Loop(options.frames);

    // Saved while the display is still open. When no picture was asked for, this counts as
    // success.
    const bool pictureIsWritten = options.picture.empty() || engine::Device::SavePicture(options.picture);
    engine::SoundDevice::Close();
    engine::Display::Close();
    // A failed start or picture outranks the script. If both went well and the tour gives 3, the
    // code is 3; without a tour it is 0.
    const int code = !startedWell || !pictureIsWritten ? 1 : tour ? tour->ExitCode() : 0;
    const auto [exceptions, first] = engine::Console::CountedExceptions();
    if (exceptions == 0)
        return code;
    std::fprintf(stderr, "%d exception%s, with stacks in %s/ZoLog/; the first: %s\n", exceptions,
                 exceptions == 1 ? "" : "s", options.data.c_str(), first.c_str());
    // Counted exceptions turn a code of 0 into 1, while another code is kept because it says more.
    return code ? code : 1;
}

} // namespace

int main(int count, char** arguments)
{
    std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ); // what scripts print stands among the log's lines
    try
    {
        const std::optional<Options> options = Parse(count, arguments);
        if (options)
            return Run(*options);
        std::fputs(USAGE, stdout);
        return 0;
    }
    catch (const std::exception& exception)
    {
        std::fprintf(stderr, "%s\n", exception.what());
        return 1;
    }
}
