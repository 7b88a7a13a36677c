#pragma once

#include "diagnostics/logged.h"
#include "engine/core/file.h"
#include "foundation/zoenginefileutil.h"

/// Replaces a file in one step. `save` gets a path beside the file and writes the new one there, which takes the place
/// of the old one once it is on the disk. When `save` gives false or throws, which is logged, the old file stays and
/// nothing is left behind.
template <class Save>
bool SaveInOneStep(const std::string& path, Save save)
{
    const std::string beside = path + ".part";
    const bool isSaved = Logged(
        [&]
        {
            if (!save(beside))
                return false;
            engine::File(beside, engine::File::Mode::Read).Sync();
            engine::File::Rename(beside, path);
            return true;
        });
    if (!isSaved && engine::File::Exists(beside))
        ZoEngineFileUtil::DeleteFile(beside);
    return isSaved;
}
