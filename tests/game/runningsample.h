#pragma once

#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/input/inputfeed.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "game/sample.h"
#include "platform/buildsettings.h"
#include "platform/platform.h"
#include "recordedlog.h"
#include "script/object.h"
#include "script/state.h"

#include <thread>

/// What a run leaves behind when something is not given back.
struct Living
{
    int objects, scripts, held, threads;

    /// What stays from frame to frame: in some of them scripts hold a protocol for the server.
    static Living Count()
    {
        Living least = Now();
        for (int frame = 1; frame < 6; ++frame)
        {
            const Living now = Now();
            least = {std::min(least.objects, now.objects), std::min(least.scripts, now.scripts),
                     std::min(least.held, now.held), std::min(least.threads, now.threads)};
        }
        return least;
    }
    static Living Now()
    {
        script::State::Main()->CollectGarbage();
        engine::Frame::Run(0.02);
        const auto threads = std::filesystem::directory_iterator("/proc/self/task");
        return {engine::Object::CountInMemory(), static_cast<int>(script::References::All().size()),
                static_cast<int>(script::HeldObjects().size()),
                static_cast<int>(std::distance(begin(threads), end(threads)))};
    }
    bool operator==(const Living&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Living& living)
    {
        return out << living.objects << " objects, " << living.scripts << " references into scripts, " << living.held
                   << " objects in scripts' hands, " << living.threads << " threads";
    }
};

/// The sample game, running in the test's own process.
class RunningSampleTest : public SampleTest
{
protected:
    using State = ZoMainFrame::CLIENT_STATE;

    void Start()
    {
        Pack();
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
        BuildSettings::Load(WriteSettings());
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        engine::Scenes::Load("Start");
    }
    ~RunningSampleTest() override
    {
        engine::Frame::End();
        const std::vector<engine::Console::Line> lines = log.Lines();
        if (HasFailure())
            for (const auto& line : std::span(lines).last(std::min<std::size_t>(lines.size(), 200)))
                std::puts(line.text.c_str());
    }

    static int StateNow() { return ZoMainFrame::Get() ? ZoMainFrame::Get()->ClientState() : -2; }
    /// False when it takes too long.
    static bool RunUntil(const std::function<bool()>& isSo)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!isSo() && std::chrono::steady_clock::now() < end)
        {
            engine::Frame::Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // loads and servers need the processor too
        }
        return isSo();
    }
    static bool Arrives(int state)
    {
        return RunUntil([state] { return StateNow() == state; });
    }
    /// The hero walks there, and the server has answered it.
    static bool ArrivesInTheGame()
    {
        return Arrives(State::GAMEGAME) &&
               RunUntil(
                   []
                   {
                       script::State::Main()->Run("hero = require('Game').hero "
                                                  "isKnown = (hero and hero.told) ~= nil");
                       return script::State::Main()->Globals().Get<bool>("isKnown");
                   }) &&
               WalksOn();
    }
    static bool WalksOn()
    {
        const engine::vec3 start = Where();
        engine::InputFeed::KeyDown(engine::Key('w'));
        const bool hasWalked = RunUntil([&] { return glm::distance(Where(), start) > 0.2f; });
        engine::InputFeed::KeyUp(engine::Key('w'));
        return hasWalked;
    }
    /// Threads may need a while to end.
    static void ExpectLiving(const Living& wanted, int objectsOff = 0)
    {
        Living living{};
        const auto isAsWanted = [&]
        {
            living = Living::Count();
            if (std::abs(living.objects - wanted.objects) <= objectsOff)
                living.objects = wanted.objects;
            return living == wanted;
        };
        RunUntil(isAsWanted);
        EXPECT_EQ(living, wanted) << "scripts hold:" << HeldClasses();
    }
    static std::string HeldClasses()
    {
        std::string names;
        for (const script::HeldObject& held : script::HeldObjects())
            names += " " + held.className;
        return names;
    }
    static engine::vec3 Where()
    {
        const engine::Node* hero = engine::Node::FindInWorld("Hero");
        return hero ? hero->GetTransform().Position() : engine::vec3(0);
    }

    RecordedLog log;
};
