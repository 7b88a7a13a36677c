/*
 * Gives a test a new, uniquely named directory and deletes it with the object; copying is barred,
 * since two owners would delete the same directory.
 */
#pragma once

#include "engine/core/file.h"
#include "engine/core/folders.h"

#include <gtest/gtest.h>

#include <stdlib.h>

struct TemporaryFolder
{
    TemporaryFolder()
    {
        std::string name = testing::TempDir() + "foundation.XXXXXX";
        path = ::mkdtemp(name.data());
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { engine::Folders::Delete(path); }

    std::string operator/(const std::string& name) const { return path + "/" + name; }
    std::string path;
};
