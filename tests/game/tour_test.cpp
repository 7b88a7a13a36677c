/*
 * Plays the built program in a process of its own, driven by Lua scripts, and judges it from
 * outside: by its exit code, its log and the files it leaves. The constructor packs the content
 * once, and each run then uses it with the same data folder. A script ends its run through
 * Tour.End with a code, but exceptions on the way make it 1. Troubles() reads the log in that
 * folder, so it belongs after the run it is asked about.
 */
#include "game/sample.h"

#include "engine/core/file.h"
#include "engine/services/regex.h"

#include <gmock/gmock.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <sstream>

namespace
{

/// The program itself, on the sample game with its servers.
class Tour : public SampleTest
{
protected:
    Tour()
    {
        // The packer takes what lies in the folder, so the extra model has to be there before
        // Pack().
        std::filesystem::copy("tests/game/Performer.mod.json", folder.Path("content/Assets/Resources/Model"));
        Pack();
        folder.Write("data/preferences.json", R"({"edges": 0})"); // smooth ones take a processor twice as long
    }

    /// The exit code.
    int Play(const std::string& script, const std::string& redirection = "")
    {
        // A run that hangs is ended after ten minutes, and timeout then returns 124, which no test
        // here expects. The redirection is put straight behind the command and has to bring its
        // own leading space.
        return WEXITSTATUS(std::system(("timeout 600 " + Command(script) + redirection).c_str()));
    }
    int PlayText(const std::string& text)
    {
        folder.Write("script.lua", text);
        return Play(folder.Path("script.lua"));
    }
    /// The lines of the last run's log that tell of an exception or of something that is missing. Their level says
    /// little, since the client logs much of its ordinary work as errors.
    std::vector<std::string> Troubles() const
    {
        // The pattern allows for odd spelling in the log: "not exi[st]" takes "not exist" as well
        // as "not exits", and "f[io]u?nd" takes both "find" and "found". A harmless message with
        // one of these words counts as trouble too.
        const engine::Regex trouble("exception|missing|fail|not exi[st]|no (file|resource|such|load)|"
                                    "(can|cant|not) f[io]u?nd|(asset|bundle) is null|load.* error",
                                    true);
        std::vector<std::string> found;
        std::istringstream log(engine::File::ReadAll(folder.Path("data/ZoLog/Console.txt")));
        for (std::string line; std::getline(log, line);)
            if (trouble.Matches(line))
                found.push_back(line);
        return found;
    }
};

TEST_F(Tour, PlaysEveryStop)
{
    // This has to come before the rest: it starts the content server that the next line talks to,
    // and it makes the settings name that server instead of skipping the update.
    Serve();
    contentServer->Tell("slow=50 */Lua.bundle");
    server.Tell("tame"); // on a busy machine they have more time than the hero
    EXPECT_EQ(Play("tests/game/tour.lua"), 0);
    EXPECT_THAT(Troubles(), testing::IsEmpty());
    EXPECT_TRUE(std::filesystem::exists(folder.Path("data/Tour/update.png")));
    EXPECT_TRUE(std::filesystem::exists(folder.Path("data/Tour/town.png")));
}

TEST_F(Tour, TheLogTellsOfMissingAssetsAndTheExitCodeOfExceptions)
{
    // Missing things are no exceptions, so the exit code stays 0 and only the log tells of them.
    // The ten frames at the end give the loads time to fail and be logged.
    const std::string missing = R"(
        repeat Routine.Wait() until require("Game").hero
        require("Dialog").Open("LostDialog")
        ZoEngine.ZoEngineRoot.ActorEntityPool:LoadActorEntity(ZoEntityParam("Assets&Resources&LostModel.mod.bytes"))
        ZoEngine.ZoEngineUtil.LoadFileFromStreamingAssets("LostFile.txt")
        for _ = 1, 10 do Routine.Wait() end
        Tour.End(0))";
    EXPECT_EQ(PlayText(missing), 0);
    for (const char* name : {"LostDialog", "LostModel", "LostFile"})
        EXPECT_THAT(Troubles(), testing::Contains(testing::HasSubstr(name)));

    // Five frames raise an error and the sixth asks for 0, yet the run must return 1. The text
    // begins with a line break, so the line with the error is the fifth, as the expected message
    // says.
    folder.Write("script.lua", R"(
        local count = 0
        Looper.everyFrame = Looper.everyFrame + function()
            count = count + 1
            if count <= 5 then error("LostTemper" .. count) end
            Tour.End(0)
        end)");
    EXPECT_EQ(Play(folder.Path("script.lua"), " 2>" + folder.Path("terminal.txt")), 1);
    EXPECT_THAT(engine::File::ReadAll(folder.Path("terminal.txt")),
                testing::ContainsRegex("\n5 exceptions.*script.lua:5: LostTemper1\n"));
    EXPECT_THAT(Troubles(), testing::Contains(testing::HasSubstr("xception")));
}

TEST_F(Tour, AGoodRunKeepsTheTerminalQuietAndLosesNoLine)
{
    folder.Write("script.lua", "for _ = 1, 30 do Routine.Wait() end Tour.End(0)");
    EXPECT_EQ(Play(folder.Path("script.lua"), " >" + folder.Path("terminal.txt") + " 2>&1"), 0);
    const std::string shown = engine::File::ReadAll(folder.Path("terminal.txt"));
    const std::string kept = engine::File::ReadAll(folder.Path("data/ZoLog/Console.txt"));
    EXPECT_LE(std::ranges::count(shown, '\n'), 5) << shown;
    // Each of these texts has to be absent from the terminal but present in the log file: quiet
    // must not mean lost.
    for (const char* routine : {"error: ", "Release zocamera", "POST 127.0.0.1: 200"})
    {
        EXPECT_EQ(shown.find(routine), shown.npos) << shown;
        EXPECT_NE(kept.find(routine), kept.npos) << routine;
    }
}

TEST_F(Tour, TheHeroRunsStandsDressesAndFalls)
{
    EXPECT_EQ(Play("tests/game/hero.lua"), 0);
}

TEST_F(Tour, TheDevelopersDialogsShowTrueFigures)
{
    EXPECT_EQ(Play("tests/game/devtools.lua"), 0);
}

TEST_F(Tour, TheMainScreenFitsEveryDevice)
{
    // A run that stops early with 0 or 1 is thus not taken for one that reached the end.
    EXPECT_EQ(Play("tests/game/screens.lua"), 2); // its last line
}

TEST_F(Tour, TheFiguresWearAllTheyHave)
{
    EXPECT_EQ(Play("tests/game/wardrobe.lua"), 0);
}

TEST_F(Tour, EveryEffectAndMaterialEffectShowsOnTheHero)
{
    EXPECT_EQ(Play("tests/game/effects.lua"), 0);
}

TEST_F(Tour, ElementsShowAtTheirTimeUntilTheStop)
{
    EXPECT_EQ(Play("tests/game/actions.lua"), 0);
}

TEST_F(Tour, DialogsFollowTheLanguageAndOutliveABrokenScript)
{
    EXPECT_EQ(Play("tests/game/dialogs.lua"), 2); // its last line
}

TEST_F(Tour, ADeviceWithLittleMemoryPlaysWithoutPostProcessing)
{
    // Bloom is switched on although there is no image effect to carry it out, so the settings
    // dialog has to bear its absence. An exception would turn the 0 into 1, and anything missing
    // would show in the log.
    EXPECT_EQ(PlayText(R"(
        local Root = ZoEngine.ZoEngineRoot
        Root.MemoryLevel = ZoEngine.MEMORY_LEVEL.MEMORY_LOW
        Root.ZoCamera.ImageEffect = nil -- the camera was made before any script ran; it gets no second one now
        local Dialog = require "Dialog"
        local function Frames(count) for _ = 1, count do Routine.Wait() end end
        repeat Routine.Wait() until Dialog.IsShown("DlgMain")
        assert(BrascUtil.GetImageEffect() == nil)
        for _, name in ipairs {"DlgMessage", "DlgBag", "DlgSettings"} do
            local dialog = Dialog.Open(name)
            if name == "DlgSettings" then dialog.bloom:SetChecked(true) end
            Frames(20)
            Tour.Picture("small-" .. name)
            dialog:Close()
            Frames(5)
        end
        Tour.End(0))"),
              0);
    EXPECT_THAT(Troubles(), testing::IsEmpty());
}

TEST_F(Tour, AScriptSetsTheClocksFeedsKeysAndEndsTheRun)
{
    // The first wait lets the new frame time take hold before the start is noted. Then 100 is
    // passed by hand and one frame adds 0.25, which makes the 100.25 of the assertion. The 7 shows
    // that the script's own number comes through.
    EXPECT_EQ(PlayText(R"(
        Tour.SetFrameTime(0.25)
        Routine.Wait()
        local start = Time.Real()
        Tour.PassTime(100)
        Tour.KeyDown(string.byte("p"))
        Routine.Wait()
        assert(math.abs(Time.Real() - start - 100.25) < 1e-6)
        assert(Input.KeyWentDown(string.byte("p")))
        Tour.KeyUp(string.byte("p"))
        Routine.Wait()
        Tour.End(7))"),
              7);
    EXPECT_TRUE(std::filesystem::exists(folder.Path("data/AssetInfo.txt"))); // the key's dump
}

TEST_F(Tour, AnExitInTheMiddleOfTheGameIsNoCrash)
{
    const std::string script = folder.Write("script.lua", R"(
        local Game = require "Game"
        repeat Routine.Wait() until Game.hero and Game.hero.life
        os.exit(7))");
    // Freed memory is overwritten, so that its use shows. What such an exit leaves unfreed is no fault.
    const std::string settings =
        "MALLOC_PERTURB_=165 GLIBC_TUNABLES=glibc.malloc.tcache_count=0 LSAN_OPTIONS=detect_leaks=0 ";
    // The variables have to stand before the command, where Play() has no place for them; timeout
    // hands them on to the program.
    EXPECT_EQ(WEXITSTATUS(std::system((settings + "timeout 600 " + Command(script)).c_str())), 7);
}

TEST_F(Tour, AnErrorInAScriptsRoutineEndsTheRun)
{
    // The error comes after a wait, when the routine is resumed by a later frame and not by the
    // script. No Tour.End follows, so the error itself has to end the run.
    EXPECT_EQ(PlayText("Routine.Start(function() Routine.Wait() error('on purpose') end)"), 1);
    // Here a Tour.End(0) does follow, and it must not hide the error.
    EXPECT_EQ(PlayText("Routine.Wait(function() error('on purpose') end) Tour.End(0)"), 1);
}

} // namespace
