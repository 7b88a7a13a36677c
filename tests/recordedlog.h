#pragma once

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "frame/zoengineroot.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

/// Turns the client's log on for a test and keeps its lines. The persistent data folder is a new one that goes with it.
class RecordedLog
{
public:
    RecordedLog()
    {
        std::string pattern = testing::TempDir() + "logXXXXXX";
        mFolder = mkdtemp(pattern.data());
        ZoLogMan::CloseFiles();
        ZoEngineRoot::PersistentDataPath(mFolder);
        ZoLogMan::LogType(LOG_TYPE::LOG_FILE_AND_CONSOLE);
    }
    ~RecordedLog()
    {
        ZoLogMan::LogType(LOG_TYPE::LOG_NO);
        ZoLogMan::CloseFiles();
        ZoEngineRoot::PersistentDataPath(mPathBefore);
        std::filesystem::remove_all(mFolder);
    }
    RecordedLog(const RecordedLog&) = delete;
    RecordedLog& operator=(const RecordedLog&) = delete;

    std::vector<engine::Console::Line> Lines() const { return mConsole.Lines(); }
    /// How many lines hold the text.
    int Count(std::string_view text) const { return mConsole.Count(text); }
    const std::string& Folder() const { return mFolder; }

private:
    std::string mPathBefore = ZoEngineRoot::PersistentDataPath();
    std::string mFolder;
    engine::Console::Recording mConsole;
};
