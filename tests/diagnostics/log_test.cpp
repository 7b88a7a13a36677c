/*
 * Checks the log from the call to its sinks: the file of the run, the recorded console lines and
 * the runtime console. The clock stands still at a known time, so whole entries and the file's
 * name can be compared as text. Further tests let scripts, a blocked folder and several threads
 * interfere with the writing. The log's settings are static, so they are put back after each test.
 */
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "recordedlog.h"
#include "script/state.h"

#include <fstream>
#include <thread>

using engine::Console;
using engine::Time;

namespace
{

/// A run that starts on 7 March 2024, 09:05:03.
class Log : public testing::Test
{
protected:
    void SetUp() override
    {
        // The stamps are in local time, so the zone is fixed along with the clock, and both before
        // the first entry, whose file is named after the start of the run.
        setenv("TZ", "UTC", 1);
        Time::ByHand(true);
        Time::SetUtcSeconds(1709802303);
    }
    void TearDown() override
    {
        ZoLogMan::ControlType(ZoControlLogType::ALL);
        ZoLogMan::LogStackTrace(false);
        ZoLogMan::runtimeConsole = nullptr;
        Time::ByHand(false);
    }
    std::string Written() const
    {
        // The name pads its numbers with zeros while the stamps in the entries do not. A missing
        // file reads as empty, so a test can tell that nothing was written.
        const std::string path = log.Folder() + "/ZoLog/ZoLog_20240307_090503.txt";
        return engine::File::Exists(path) ? engine::File::ReadAll(path) : "";
    }

    RecordedLog log;
};

TEST_F(Log, WritesAnEntryToEverySink)
{
    // Static because the callback below captures nothing. Being static, it outlives the test and
    // is cleared at the start.
    static std::string shown;
    shown.clear();
    ZoLogMan::runtimeConsole = [](const std::string& entry, LoggerType, bool) { shown = entry; };
    const std::string frame = "<" + std::to_string(Time::FrameNumber()) + "> ";

    ZoLogMan::LogWarning({"hel", "lo"});
    const std::string message = "[3/7 9:5:3] " + frame + "Default--Warning: \nhello\r\n";
    EXPECT_EQ(Written(), message + "\r\n");
    EXPECT_EQ(shown, message + "\r\n");
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0].text, message);
    EXPECT_EQ(log.Lines()[0].level, Console::Level::Warning);

    // The second argument marks a call from another thread, and such an entry carries no frame
    // number.
    std::thread([] { ZoLogMan::LogWarning("hello", true); }).join();
    EXPECT_EQ(shown, "[3/7 9:5:3] Default--Warning: \nhello\r\n\r\n");

    // A day later the entry still goes to the same file, and with LOG_FILE the console gets no
    // third line.
    Time::Advance(86400);
    ZoLogMan::LogType(LOG_TYPE::LOG_FILE);
    ZoLogMan::LogMsg("next day");
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_TRUE(Written().ends_with("Default--Msg: \nnext day\r\n\r\n"));
}

TEST_F(Log, FiltersByModeAndControlType)
{
    ZoLogMan::ControlType(ZoControlLogType::EFFECT_PLAY);
    ZoLogMan::LogMsg("all");
    EXPECT_EQ(Written(), "");
    ZoLogMan::LogMsg("effect", false, ZoControlLogType::EFFECT_PLAY);
    EXPECT_EQ(log.Count("effect"), 1);

    ZoLogMan::ControlType(ZoControlLogType::ALL);
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    ZoLogMan::LogError("none");
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(Log, WordsEachKindOfCall)
{
    // The index counts from zero but is shown from one, so 0 of 10 reads 1/10.
    ZoLogMan::LogProgress("Loading ", 0, 10);
    ZoLogMan::LogErrorInEitorPack("x");
    ZoLogMan::LogException("text");
    ZoLogMan::LogException(std::runtime_error("thrown"));
    ZoLogMan::LogException("");
    const std::vector<Console::Line> lines = log.Lines();
    ASSERT_EQ(lines.size(), 5u);
    const char* const endings[] = {
        "Default--Msg: \nLoading 1/10\r\n", "Default--Error: \n$PackLog : x\r\n", "Default--Exception: \ntext\r\n",
        "Default--Exception: \nstd::runtime_error: thrown\r\n", "Default--Exception: \n\r\n"};
    for (int i = 0; i < 5; ++i)
        EXPECT_TRUE(lines[i].text.ends_with(endings[i])) << lines[i].text;
    EXPECT_EQ(lines[3].level, Console::Level::Error);
}

TEST_F(Log, EndsWithTheStackOfTheCaller)
{
    ZoLogMan::LogStackTrace(true);
    // Part of the name that the test macro builds for this test, so renaming the test means
    // changing this text too. The stack goes to the file only, not to the console lines.
    const std::string caller = "EndsWithTheStackOfTheCaller_Test:TestBody()";
    ZoLogMan::LogError("x");
    EXPECT_EQ(log.Count("EndsWithTheStack"), 0);
    EXPECT_NE(Written().find(caller + "\r\n"), std::string::npos) << Written();
    ZoLogMan::LogException("x");
    EXPECT_NE(Written().find(caller + " (at "), std::string::npos) << Written();
}

TEST_F(Log, AFixMayLogAndFailInTheMiddleOfALine)
{
    script::State& state = script::State::Create();
    // Errors of a script are sent back into the log, whose own functions are being fixed here, so
    // one error could cause the next without end. The limit of 30 lines catches that.
    const auto onError =
        std::exchange(script::State::onError, [](const std::exception& error) { ZoLogMan::LogException(error); });
    state.Start();
    const char* const operations[] = {"ZoLogMan.LogError", "ZoLogMan.Log",        "ZoMacroConf.WriteBundleLog",
                                      "ZoLog.IsType",      "ZoMacroConf.IsNoLog", "ZoEngineRoot.PersistentDataPath()"};
    for (const std::string operation : operations)
        for (const char* flag : {"1", "2", "3"})
        {
            const std::size_t before = log.Lines().size();
            state.Run("hotfix('" + operation + "', " + flag +
                      ", function() ZoLogMan.LogError('its own line') error('its own error') end)");
            ZoLogMan::LogError("x");
            state.Run("hotfix('" + operation + "', 0)");
            EXPECT_LT(log.Lines().size(), before + 30) << operation << " " << flag;
            EXPECT_GT(log.Lines().size(), before) << operation << " " << flag;
        }
    EXPECT_GT(log.Count("its own line"), 0);
    EXPECT_GT(log.Count("its own error"), 0);
    script::State::Close();
    script::State::onError = onError;
}

TEST_F(Log, SurvivesAFolderThatCannotBeWritten)
{
    // A plain file takes the place of the folder. The entry still reaches the console, behind a
    // line about the failure, and once the file is gone the next entry is written.
    std::ofstream(log.Folder() + "/ZoLog") << "a file in the way";
    ZoLogMan::LogError("lost");
    EXPECT_EQ(log.Count("lost"), 1);
    EXPECT_EQ(log.Lines()[0].level, Console::Level::Exception);
    std::filesystem::remove(log.Folder() + "/ZoLog");
    ZoLogMan::LogError("kept");
    EXPECT_NE(Written().find("kept"), std::string::npos);
}

TEST_F(Log, KeepsEntriesOfManyThreadsWhole)
{
    ZoLogMan::LogType(LOG_TYPE::LOG_FILE);
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t)
        threads.emplace_back(
            []
            {
                for (int i = 0; i < 100; ++i)
                    ZoLogMan::LogMsg("line", true);
            });
    for (std::thread& thread : threads)
        thread.join();
    // The 400 entries are all alike, without a frame number and with a fixed time, so their order
    // does not matter but a torn or lost one shows.
    std::string expected;
    for (int i = 0; i < 400; ++i)
        expected += "[3/7 9:5:3] Default--Msg: \nline\r\n\r\n";
    EXPECT_EQ(Written(), expected);
}

TEST_F(Log, WritesTheKeptTextsIntoASummary)
{
    ZoLogMan::GetLoggerFile(LoggerFile::LF_GUI)->Msg("kept");
    ZoLogMan::CreateOutLog();
    ZoLogMan::ClearMsgs();
    // The file starts with the UTF-8 byte order mark. It is a literal of its own because the b and
    // e of begin are hex digits and would be read into the last escape.
    EXPECT_EQ(engine::File::ReadAll(log.Folder() + "/ZoLog/ZoLog.txt"),
              "\xEF\xBB\xBF"
              "begin log ---------------------------\r\n\r\nkept\r\n\r\n\r\n\r\n\r\n"
              "end log ---------------------------\r\n");
}

TEST_F(Log, WritesBundleLinesOnDemand)
{
    const std::filesystem::path start = std::filesystem::current_path();
    // Bundle lines go to a path relative to the current directory, so the test moves into the log
    // folder and goes back at the end. Line breaks inside a text are dropped, which turns three
    // lines into abc.
    std::filesystem::current_path(log.Folder());
    ZoLogMan::WriteBundleLog("not asked for");
    ZoLogMan::mbBundle = ZoLogMan::ShouldBundleLogOneFile = true;
    ZoLogMan::WriteBundleLog("a\r\nb\nc");
    ZoLogMan::mbBundle = ZoLogMan::ShouldBundleLogOneFile = false;
    EXPECT_EQ(engine::File::ReadAll("BundleLog/ZoBundleLog.txt"), "abc\n");
    std::filesystem::current_path(start);
}

} // namespace
