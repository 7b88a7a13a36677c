/*
 * Holds a folder by an exclusive flock on its descriptor, which closing releases. LOCK_NB makes a
 * taken folder fail at once instead of waiting.
 */
#include "engine/core/folderhold.h"

#include <utility>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine
{

FolderHold::FolderHold(const std::string& folder) : mFolder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC))
{
    if (mFolder >= 0 && flock(mFolder, LOCK_EX | LOCK_NB) != 0)
        close(std::exchange(mFolder, -1));
}

FolderHold::~FolderHold()
{
    if (mFolder >= 0)
        close(mFolder);
}

} // namespace engine
