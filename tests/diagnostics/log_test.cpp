#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

using engine::Console;
using engine::Time;

namespace
{

/// A run of its own that starts on 7 March 2024, 09:05:03, with a folder of its own.
class Log : public testing::Test
{
protected:
    void SetUp() override
    {
        setenv("TZ", "UTC", 1);
        Time::ByHand(true);
        Time::SetUtcSeconds(1709802303);
        std::string pattern = testing::TempDir() + "logXXXXXX";
        folder = mkdtemp(pattern.data());
        engine::Application::SetFolders(folder, folder);
        ZoLogMan::LogType(LOG_TYPE::LOG_FILE_AND_CONSOLE);
    }
    void TearDown() override
    {
        ZoLogMan::CloseFiles();
        ZoLogMan::LogType(LOG_TYPE::LOG_NO);
        ZoLogMan::ControlType(ZoControlLogType::ALL);
        ZoLogMan::LogStackTrace(false);
        ZoLogMan::luaTraceback = nullptr;
        ZoLogMan::runtimeConsole = nullptr;
        Time::ByHand(false);
        std::filesystem::remove_all(folder);
    }
    std::string Written(const std::string& name = "ZoLog_20240307_090503.txt") const
    {
        std::ostringstream text;
        text << std::ifstream(folder + "/ZoLog/" + name, std::ios::binary).rdbuf();
        return text.str();
    }

    std::string folder;
    Console::Recording console;
};

TEST_F(Log, WritesAnEntryToEverySink)
{
    static std::string shown;
    shown.clear();
    ZoLogMan::runtimeConsole = [](const std::string& entry, LoggerType, bool) { shown = entry; };
    const std::string frame = "<" + std::to_string(Time::FrameNumber()) + "> ";

    ZoLogMan::LogWarning({"hel", "lo"});
    const std::string message = "[3/7 9:5:3] " + frame + "Default--Warning: \nhello\r\n";
    EXPECT_EQ(Written(), message + "\r\n");
    EXPECT_EQ(shown, message + "\r\n");
    ASSERT_EQ(console.Lines().size(), 1u);
    EXPECT_EQ(console.Lines()[0].text, message);
    EXPECT_EQ(console.Lines()[0].level, Console::Level::Warning);

    std::thread([] { ZoLogMan::LogWarning("hello", true); }).join();
    EXPECT_EQ(shown, "[3/7 9:5:3] Default--Warning: \nhello\r\n\r\n");

    Time::Advance(86400);
    ZoLogMan::LogType(LOG_TYPE::LOG_FILE);
    ZoLogMan::LogMsg("next day");
    EXPECT_EQ(console.Lines().size(), 2u);
    EXPECT_TRUE(Written().ends_with("Default--Msg: \nnext day\r\n\r\n"));
}

TEST_F(Log, FiltersByModeAndControlType)
{
    ZoLogMan::ControlType(ZoControlLogType::EFFECT_PLAY);
    ZoLogMan::LogMsg("all");
    EXPECT_EQ(Written(), "");
    ZoLogMan::LogMsg("effect", false, ZoControlLogType::EFFECT_PLAY);
    EXPECT_EQ(console.Count("effect"), 1);

    ZoLogMan::ControlType(ZoControlLogType::ALL);
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    ZoLogMan::LogError("none");
    EXPECT_EQ(console.Lines().size(), 1u);
}

TEST_F(Log, WordsEachKindOfCall)
{
    ZoLogMan::luaTraceback = [](const std::string& text) { return text + " | lua"; };
    ZoLogMan::LogProgress("Loading ", 0, 10);
    ZoLogMan::LogErrorInEitorPack("x");
    ZoLogMan::LogException("text");
    ZoLogMan::LogException(std::runtime_error("thrown"));
    ZoLogMan::LogException("");
    const std::vector<Console::Line> lines = console.Lines();
    ASSERT_EQ(lines.size(), 5u);
    const char* const endings[] = {"Default--Msg: \nLoading 1/10 | lua\r\n", "Default--Error: \n$PackLog : x | lua\r\n",
                                   "Default--Exception: \ntext | lua\r\n",
                                   "Default--Exception: \nstd::runtime_error: thrown\r\n",
                                   "Default--Exception: \n | lua\r\n"};
    for (int i = 0; i < 5; ++i)
        EXPECT_TRUE(lines[i].text.ends_with(endings[i])) << lines[i].text;
    EXPECT_EQ(lines[3].level, Console::Level::Error);
}

TEST_F(Log, EndsWithTheStackOfTheCaller)
{
    ZoLogMan::LogStackTrace(true);
    ZoLogMan::LogError("x");
    EXPECT_EQ(console.Count("EndsWithTheStack"), 0);
    EXPECT_NE(Written().find("EndsWithTheStackOfTheCaller_Test:TestBody() (at "), std::string::npos) << Written();
}

TEST_F(Log, SurvivesAFolderThatCannotBeWritten)
{
    std::ofstream(folder + "/ZoLog") << "a file in the way";
    ZoLogMan::LogError("lost");
    EXPECT_EQ(console.Count("lost"), 1);
    EXPECT_EQ(console.Lines()[0].level, Console::Level::Exception);
    std::filesystem::remove(folder + "/ZoLog");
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
    std::string expected;
    for (int i = 0; i < 400; ++i)
        expected += "[3/7 9:5:3] Default--Msg: \nline\r\n\r\n";
    EXPECT_EQ(Written(), expected);
}

} // namespace
