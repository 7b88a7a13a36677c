#pragma once

#include "diagnostics/zologman.h"
#include "engine/core/console.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

/// Turns the client's log on for a test and keeps its lines. Its files stand in a folder that goes with it.
class RecordedLog
{
public:
    RecordedLog()
    {
        static std::string sFolder;
        std::string pattern = testing::TempDir() + "logXXXXXX";
        sFolder = mFolder = mkdtemp(pattern.data());
        ZoLogMan::CloseFiles();
        ZoLogMan::persistentDataPath = [] { return sFolder; };
        ZoLogMan::LogType(LOG_TYPE::LOG_FILE_AND_CONSOLE);
    }
    ~RecordedLog()
    {
        ZoLogMan::LogType(LOG_TYPE::LOG_NO);
        ZoLogMan::CloseFiles();
        ZoLogMan::persistentDataPath = nullptr;
        std::filesystem::remove_all(mFolder);
    }
    RecordedLog(const RecordedLog&) = delete;

    std::vector<engine::Console::Line> Lines() const { return mConsole.Lines(); }
    /// How many lines hold the text.
    int Count(std::string_view text) const { return mConsole.Count(text); }
    const std::string& Folder() const { return mFolder; }

private:
    std::string mFolder;
    engine::Console::Recording mConsole;
};
