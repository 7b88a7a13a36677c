/*
 * Runs the sample game against a local content server and checks three things: what the player is
 * shown, what ends up in the update folder and which files the server was asked for. A test
 * publishes a patch with Serve(), may spoil answers with Tell(), and then calls Start(). After
 * that, waits such as RunUntil() and Arrives() carry the game to the next state or message box.
 * The dialog is looked up anew for every check, because it goes away and comes back with each
 * update. Tests that count requests depend on the log holding only what came after the last
 * reading.
 */
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/text/uilabel.h"
#include "frame/zoengineroot.h"
#include "frame/zorestartgame.h"
#include "game/runningsample.h"
#include "platform/platforminternal.h"
#include "resources/assethold.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/tools/zouitools.h"
#include "update/dialogs/dlglogo.h"
#include "update/dialogs/dlgupdatesetting.h"
#include "update/zoupdateutil.h"

#include <gmock/gmock.h>

#include <csignal>
#include <set>

#include <sys/resource.h>
#include <sys/wait.h>

namespace
{

using testing::ElementsAre;
using testing::UnorderedElementsAre;

/// The sample game as it was shipped, and a content server that has its patch.
class PatchedSample : public RunningSampleTest
{
protected:
    // The language is set before the game starts, as the first test compares English labels.
    // Clearing the preferences afterwards keeps them from leaking into the next test.
    PatchedSample() { engine::Preferences::SetText("CUR_LANGUAGE", "EN"); }
    ~PatchedSample() override { engine::Preferences::Clear(); }

    /// Without the log console, which would cover the box that tells of a fault.
    void Start()
    {
        RunningSampleTest::Start();
        Platform::LogType = LOG_TYPE::LOG_FILE;
    }

    // Null means that there is no update dialog in the world. RunsThePatch() relies on this to
    // tell that the update has left the screen.
    static engine::Node* UpdateDialog()
    {
        const auto* const setting = engine::Node::FindInWorld<DlgUpdateSetting>();
        return setting ? setting->GetNode() : nullptr;
    }
    /// A part of the update's dialog, while it is shown.
    template <class T>
    static T* Shown(const std::string& path)
    {
        // No dialog, no such node and a hidden node all give null, so this can serve as a waiting
        // condition from the first frame on. A caller that uses the result directly must have
        // waited for it before.
        engine::Node* const dialog = UpdateDialog();
        engine::Node* const node = dialog ? dialog->Find(path) : nullptr;
        return node && node->IsActive() ? node->Get<T>() : nullptr;
    }
    // Waits for a box to be visible but compares its text only once. A box left over from an
    // earlier fault would be judged by its old text, so a new try has to come between two of these
    // checks.
    static bool ShowsBox(const std::string& textKey)
    {
        const auto text = [] { return Shown<engine::UILabel>("DlgUpdateMsgBox/Text"); };
        return RunUntil(text) && text()->text() == ZoUpdateUtil::GetText(textKey);
    }
    static void Tap(const std::string& button)
    {
        engine::Frame::Run(); // the box is drawn, and can be touched
        // The button must be showing already, since the result isn't checked for null.
        const engine::vec3 place = Shown<DlgButton>("DlgUpdateMsgBox/" + button)->GetTransform().Position();
        engine::InputFeed::FingerDown(0, ZoUITools::WorldToScreenPoint(place));
        // A frame between down and up makes the press and the release two separate events.
        engine::Frame::Run();
        engine::InputFeed::FingerUp(0);
    }
    /// Taps a button of the box, and waits until the update has begun anew.
    static bool TriesAgain(const std::string& button = "OKCenter")
    {
        Tap(button);
        // The box is shown while the state is still UPDATE, so waiting for UPDATE alone would
        // succeed at once. Passing BEFORE_UPDATE first proves that a new round has begun.
        return Arrives(State::BEFORE_UPDATE) && Arrives(State::UPDATE);
    }
    static bool RunsThePatch()
    {
        if (!Arrives(State::GAMEGAME))
            return false;
        // The script stores the number in a global, from which it is read back. The patched News
        // says 2, so loading the packaged scripts would fail here.
        script::State::Main()->Run("version = require('News').version");
        return script::State::Main()->Globals().Get<int>("version") == 2 && !UpdateDialog();
    }
    static void Restart()
    {
        ZoRestartGame::RestartGame();
        // The old main frame has to be gone first, or the next wait for GAMEGAME could be
        // satisfied by the game that is just ending.
        RunUntil([] { return !ZoMainFrame::Get(); });
    }

    /// The names of the files that the server was asked for since the last time.
    std::vector<std::string> Requests()
    {
        // The name lies between the last slash and the last space. A line "GET /2/Lua.bundle ok"
        // would have them at 6 and 17, so the 10 characters from 7 on are taken: "Lua.bundle". The
        // word after the name must therefore hold neither a slash nor a space.
        std::vector<std::string> names;
        for (const std::string& line : contentServer->Lines())
            names.push_back(line.substr(line.rfind('/') + 1, line.rfind(' ') - line.rfind('/') - 1));
        return names;
    }
    /// The update folder has the patch's files as the server has them, and nothing half done.
    void ExpectThePatchIn(const std::string& data) const
    {
        // Folders are searched to the bottom, and only the bare names are kept, so a stray file is
        // noticed wherever it lies.
        std::set<std::string> names;
        for (const std::string& file : engine::Folders::Files(data + "/Update", "*", true))
            names.insert(file.substr(file.rfind('/') + 1));
        for (const std::string name : {"BundleInfo.bytes", "Config_DB.bundle", "Config_language_en.bundle",
                                       "Config_language_zh_cn.bundle", "Lua.bundle"})
        {
            // Erasing gives 0 for a missing file, which fails the check, and also leaves in the
            // set only what isn't a bundle of the patch.
            ASSERT_TRUE(names.erase(name)) << name;
            // Compared inside EXPECT_TRUE, so a failure prints the file's name and not two whole
            // bundles.
            EXPECT_TRUE(engine::File::ReadAll(data + "/Update/" + name) ==
                        engine::File::ReadAll(folder.Path("served/2/" + name)))
                << name;
        }
        // Anything beyond these three, such as a partly loaded bundle under another name, fails
        // here.
        EXPECT_THAT(names, UnorderedElementsAre("version.txt", "EN_version.txt", "tmpfile"));
        EXPECT_EQ(engine::File::ReadAll(data + "/Update/version.txt"),
                  engine::File::ReadAll(folder.Path("served/_default/version.txt")));
    }
};

TEST_F(PatchedSample, ThePatchComesOnceBehindAMovingBarAndRuns)
{
    Serve();
    // With one bundle held back the total can't be reached, so the bar can be caught between 0 and
    // 1 without a race.
    contentServer->Tell("held */Lua.bundle");
    Start();
    const auto bar = [] { return Shown<engine::UISlider>("Updating/TotalBar"); };
    ASSERT_TRUE(RunUntil([&] { return bar() && bar()->value() > 0; }));
    EXPECT_LT(bar()->value(), 1);
    EXPECT_EQ(Shown<engine::UILabel>("LocalVersion")->text(), "Your version 4102.2.1.1");
    EXPECT_EQ(Shown<engine::UILabel>("ServerVersion")->text(), "Newest version 4102.2.1.2");
    EXPECT_FALSE(engine::Node::FindInWorld<DlgLogoSetting>());

    contentServer->Tell("normal");
    ASSERT_TRUE(RunUntil([] { return script::State::Main(); }));
    EXPECT_EQ(Shown<engine::UILabel>("Channel")->text(), "Freshly patched");
    ASSERT_TRUE(RunsThePatch());
    ExpectThePatchIn(log.Folder());
    // One request for version.txt and one for each of the five files that ExpectThePatchIn()
    // compares make 6. A file fetched twice would make 7.
    EXPECT_EQ(Requests().size(), 6u);

    Restart();
    ASSERT_TRUE(RunsThePatch());
    // With everything in place, only the version is asked for.
    EXPECT_THAT(Requests(), ElementsAre("version.txt"));

    engine::File::Replace(log.Folder() + "/Update/Lua.bundle", ""); // as a device does whose battery ends
    Restart();
    ASSERT_TRUE(RunsThePatch());
    // The emptied bundle is noticed at the start and is the only one fetched again.
    EXPECT_THAT(Requests(), ElementsAre("version.txt", "Lua.bundle"));
}

TEST_F(PatchedSample, WhatAnEarlierPackageHasFetchedDoesNotHideTheNewOne)
{
    for (const std::string folder : {"/UpdateInGame", "/UpdateBeforeGame"})
    {
        std::filesystem::create_directories(log.Folder() + folder);
        // Nothing is served in this test, so the game must run from its package. Were one of these
        // leftovers taken for the scripts, it could not reach GAMEGAME.
        engine::File::Replace(log.Folder() + folder + "/Lua.bundle", "old");
    }
    Start();
    EXPECT_TRUE(Arrives(State::GAMEGAME));
}

TEST_F(PatchedSample, NoBadAnswerIsTakenForTheFileOrCostsAGoodOne)
{
    Serve();
    // The first fault is set up before the start, because TriesAgain() in the loop needs a box
    // that is already open.
    contentServer->Tell("404 */version.txt");
    Start();
    ASSERT_TRUE(ShowsBox("ERR_GET_ADDR"));
    // Each order is paired with the message it must lead to. For version.txt, an answer that
    // breaks off or never ends counts as no answer, while a short or garbled one counts as an
    // unusable one. For a bundle every fault gives the same message.
    const std::pair<const char*, const char*> CASES[] = {
        {"cut */version.txt", "ERR_GET_ADDR"},           {"short */version.txt", "ERR_CANNOT_ACCESS"},
        {"garbled */version.txt", "ERR_CANNOT_ACCESS"},  {"404 */Lua.bundle", "ERR_DOWNLOAD_FAILED"},
        {"cut */Lua.bundle", "ERR_DOWNLOAD_FAILED"},     {"short */Lua.bundle", "ERR_DOWNLOAD_FAILED"},
        {"garbled */Lua.bundle", "ERR_DOWNLOAD_FAILED"}, {"endless */Lua.bundle", "ERR_DOWNLOAD_FAILED"},
        {"endless */version.txt", "ERR_GET_ADDR"},       {"short */version.txt", "ERR_CANNOT_ACCESS"}};
    for (const auto& [order, error] : CASES)
    {
        // Lifts the order of the round before, so that each round has just one fault.
        contentServer->Tell("normal");
        contentServer->Tell(order);
        ASSERT_TRUE(TriesAgain());
        ASSERT_TRUE(ShowsBox(error)) << order;
        // A bad answer must never get the bundle's final name, or the next start could take it for
        // the real file.
        EXPECT_FALSE(engine::File::Exists(log.Folder() + "/Update/Lua.bundle")) << order;
        EXPECT_EQ(StateNow(), State::UPDATE);
    }

    // Empties the log of the failed rounds, so that the check below sees the last try alone.
    Requests();
    contentServer->Tell("normal");
    ASSERT_TRUE(TriesAgain());
    ASSERT_TRUE(RunsThePatch());
    // The other four bundles came through in the rounds where only Lua.bundle failed, and they
    // must have been kept.
    EXPECT_THAT(Requests(), ElementsAre("version.txt", "Lua.bundle"));
    ExpectThePatchIn(log.Folder());
}

TEST_F(PatchedSample, ThePlatformIsAskedAgainAfterAFailedUpdateAndOnlyThen)
{
    Serve();
    // Reading the lines uses them up, so each count covers only the time since the one before: 1
    // for the start, 2 for the two tries after failures, 0 for the logout.
    const auto countQuestions = [this] { return std::ranges::count(platform.Lines(), "POST /opc/init/env accepted"); };
    platform.Tell("SLB:http://127.0.0.1:1"); // nobody is there any more
    Start();
    ASSERT_TRUE(ShowsBox("ERR_GET_ADDR"));
    EXPECT_EQ(countQuestions(), 1);
    platform.Tell("SLB:" + ContentAddress());
    // Now the version can be read but the bundles can't, which moves the failure one step on and
    // changes the message.
    platform.Tell("CDN:http://127.0.0.1:1");
    ASSERT_TRUE(TriesAgain());
    ASSERT_TRUE(ShowsBox("ERR_DOWNLOAD_FAILED"));
    platform.Tell("CDN:" + ContentAddress());
    ASSERT_TRUE(TriesAgain());
    ASSERT_TRUE(RunsThePatch());
    EXPECT_EQ(countQuestions(), 2);

    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
    ASSERT_TRUE(Arrives(State::UPDATE) && RunsThePatch());
    EXPECT_EQ(countQuestions(), 0);
}

TEST_F(PatchedSample, AFullDiskShowsABoxAndTheNextTryGoesOn)
{
    Serve();
    // Holding the first answer makes sure that no file is written before the limit is in force.
    contentServer->Tell("held */version.txt");
    Start();
    ASSERT_TRUE(Arrives(State::UPDATE));

    // A write past the limit raises this signal, which by default ends the process. Ignored, it
    // lets the write fail with an error instead, much as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    const auto allowFilesOf = [](rlim_t bytes)
    {
        // Only the soft limit is lowered. The hard one stays infinite, so the process may raise
        // its own limit again.
        const rlimit limit{bytes, RLIM_INFINITY};
        ::setrlimit(RLIMIT_FSIZE, &limit);
    };
    allowFilesOf(0);
    contentServer->Tell("normal");
    // EXPECT and not ASSERT while the limit is low: leaving the test here would keep the limit for
    // the tests that follow.
    EXPECT_TRUE(ShowsBox("ERR_GET_ADDR"));
    allowFilesOf(20000); // the tables fit; the scripts and the bundle map don't
    EXPECT_TRUE(TriesAgain() && ShowsBox("ERR_DOWNLOAD_FAILED"));
    allowFilesOf(RLIM_INFINITY);

    ASSERT_TRUE(TriesAgain());
    ASSERT_TRUE(RunsThePatch());
    ExpectThePatchIn(log.Folder());
}

TEST_F(PatchedSample, AKilledClientGoesOnWhereItStopped)
{
    Serve();
    Pack();
    // With exec the shell is replaced by the game, so the process number from fork() is the game's
    // own and SIGKILL hits it rather than a shell around it.
    const std::string command = "exec " + Command(folder.Write("script.lua", "Tour.End(require('News').version)"));
    const auto killWhen = [&](const std::function<bool()>& isSo)
    {
        const pid_t client = ::fork();
        // Reached only if the shell can't be started. _exit() keeps the child from running the
        // parent's cleanup.
        if (client == 0)
            ::_exit(::execlp("sh", "sh", "-c", command.c_str(), nullptr));
        EXPECT_TRUE(RunUntil(isSo));
        ::kill(client, SIGKILL);
        ::waitpid(client, nullptr, 0);
    };
    const std::string progress = folder.Path("data/Update/progress.txt");

    contentServer->Tell("slow=1");
    bool hasAsked = false;
    // Requests() empties the log, so a request once seen has to be remembered in hasAsked.
    killWhen([&] { return hasAsked = hasAsked || !Requests().empty(); });
    contentServer->Tell("normal");
    contentServer->Tell("slow=1 */Lua.bundle");
    // Four colons stand for four finished files out of five. Lua.bundle is slowed down, so the
    // client dies while that one is on its way.
    killWhen(
        [&]
        { return engine::File::Exists(progress) && std::ranges::count(engine::File::ReadAll(progress), ':') == 4; });

    contentServer->Tell("normal");
    Requests();
    // The script ends the game with the version of News as its exit code, so 2 means that the
    // patched scripts ran.
    EXPECT_EQ(WEXITSTATUS(std::system(command.c_str())), 2);
    EXPECT_THAT(Requests(), ElementsAre("version.txt", "Lua.bundle"));
    ExpectThePatchIn(folder.Path("data"));
}

TEST_F(PatchedSample, ASmallPackageFetchesWhatTheGameAsksForWhileItRuns)
{
    Serve();
    package.isSmall = true;
    // The music stays out of reach until the test allows it, so the game is sure to be running
    // without it.
    contentServer->Tell("held */Music_Town.bundle");
    Start();
    ASSERT_TRUE(ArrivesInTheGame());
    script::State::Main()->Run("Zo.Update.ZoUpdateInGame.Get():SetAsynDownloadPause(true)");
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT); // so nobody is left to end the pause
    ASSERT_TRUE(Arrives(State::UPDATE) && ArrivesInTheGame());

    AssetHold music;
    bool hasArrived = false;
    // The callback may also bring an empty asset, and only a real one counts as arrived.
    music.Request("Assets&Resources&Sound&Music&Town.ogg",
                  [&](const std::string&, const engine::Ref<engine::Object>& asset)
                  { hasArrived = static_cast<bool>(asset); });
    // The game must go on while the request is still open, and only then is the bundle let
    // through.
    ASSERT_TRUE(WalksOn());
    EXPECT_FALSE(hasArrived);
    contentServer->Tell("normal");
    EXPECT_TRUE(RunUntil([&] { return hasArrived; }));
    music.Release();
    // The rest is loaded in the background, so the folder is compared only once finish.txt tells
    // that this is done.
    ASSERT_TRUE(RunUntil([&] { return engine::File::Exists(log.Folder() + "/UpdateInGame/finish.txt"); }));
    ExpectThePatchIn(log.Folder());

    Requests();
    Restart();
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_THAT(Requests(), ElementsAre("version.txt"));

    engine::File::Delete(log.Folder() + "/UpdateInGame/Music_Town.bundle"); // the device has lost it
    Restart();
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_THAT(Requests(), ElementsAre("version.txt", "Music_Town.bundle"));
}

TEST_F(PatchedSample, AMobileNetworkIsUsedOnlyWithThePlayersLeave)
{
    Serve();
    // Set before the start, since the question comes before the first bundle. The flag is global
    // and has to be put back for other tests.
    PlatformInternal::ForceNoWifi = true;
    Start();
    const auto isAsked = [] { return Shown<DlgButton>("DlgUpdateMsgBox/OK"); };
    ASSERT_TRUE(RunUntil(isAsked));
    // Refusing begins the update anew, which asks again instead of going on.
    ASSERT_TRUE(TriesAgain("Cancel") && RunUntil(isAsked));
    // Two rounds, each with its version.txt and no bundle: nothing large is loaded without leave.
    EXPECT_THAT(Requests(), ElementsAre("version.txt", "version.txt"));
    Tap("OK");
    EXPECT_TRUE(RunsThePatch());
    PlatformInternal::ForceNoWifi = false;
}

TEST_F(PatchedSample, AGameThatCannotStartSaysSoAndAPatchMendsIt)
{
    // Kept so that the working script can be put back for the last patch.
    const std::string scripts = engine::File::ReadAll(folder.Path("content/Lua/Game.lua"));
    std::filesystem::remove(folder.Path("content/Assets/Resources/Update/DlgLogo.prefab")); // nobody waits for it
    // This script ends the update by itself and then reports failure, so the box must still appear
    // after the updater was told to finish.
    folder.Write("content/Lua/Game.lua",
                 R"(return {InitGame = function() Zo.Update.ZoUpdate.Get():EndUpdate() return false end,
                                                    Release = function() end})");
    Serve();
    Start();
    ASSERT_TRUE(ShowsBox("ERR_INIT_GAME"));
    EXPECT_EQ(StateNow(), State::UPDATE);

    // Damaged on the device, after it was verified; a file of another size would be fetched again.
    const std::string tables = log.Folder() + "/Update/Config_DB.bundle";
    // Filling the file with as many 'x' as it had bytes keeps its size, so it isn't fetched again
    // and the fault shows only when it is opened.
    engine::File::Replace(tables, std::string(engine::File::ReadAll(tables).size(), 'x'));
    ASSERT_TRUE(TriesAgain());
    ASSERT_TRUE(ShowsBox("ERR_INIT_RES"));

    folder.Write("content/Lua/Game.lua", scripts);
    // One more table changes what is packed, so the damaged file no longer passes for the right
    // one by its size.
    folder.Write("content/Assets/Resources/Config/more.txt", "a=b");
    Serve(3);
    ASSERT_TRUE(TriesAgain());
    // News itself was not changed for the third patch, so the expected number is still 2.
    EXPECT_TRUE(RunsThePatch());
}

TEST_F(PatchedSample, ALogoutBeginsAnewThoughNoScriptHasEndedTheUpdater)
{
    // An End that does nothing leaves the dialog in the running game, so the logout meets an
    // updater that was never ended.
    folder.Write("content/Lua/Update.lua", "return {End = function() end}");
    for (const bool isServed : {false, true})
    {
        if (isServed)
        {
            Serve();
            // The second round comes by Restart() and not by Start(), so the flag is set by hand
            // here.
            Platform::SkipUpdate = false;
            Restart();
        }
        else
            Start();
        ASSERT_TRUE(Arrives(State::GAMEGAME));
        // This reference becomes empty when the node is destroyed, which is how the last check
        // tells the old dialog from a new one.
        const engine::Ref<engine::Node> first = UpdateDialog();
        ASSERT_TRUE(first);
        ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
        ASSERT_TRUE(Arrives(State::UPDATE) && Arrives(State::GAMEGAME));
        EXPECT_FALSE(first);
    }
}

} // namespace
