/*
 * Moves packed content from the streaming assets folder into the persistent data folder.
 * CopyBundle checks the source before it deletes anything, then clears the destination's top level
 * and runs one DeepCopyFolderFiles pass per file pattern. Each pass flattens the source and its
 * direct subfolders into the one destination folder.
 */
#include "foundation/zobundlecopy.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

using engine::Folders;

bool ZoBundleCopy::CopyBundle()
{
    HOOK();
    const std::string source = engine::Application::StreamingAssetsFolder();
    const std::string& destination = ZoEngineRoot::PersistentDataPath();
    if (!Folders::Exists(source))
    {
        ZoLogMan::LogError({"there is no content to copy : ", source});
        return false;
    }
    if (Folders::Exists(destination))
        for (const std::string& file : Folders::Files(destination))
            ZoEngineFileUtil::DeleteFile(file);
    for (const char* pattern : {"*.varne3d", "*.bundle", "*.bytes"})
        DeepCopyFolderFiles(source, destination, pattern);
    return true;
}

void ZoBundleCopy::DeepCopyFolderFiles(const std::string& source, const std::string& destination,
                                       const std::string& pattern)
{
    HOOK_VOID(source, destination, pattern);
    std::vector<std::string> folders = Folders::Subfolders(source);
    // The source itself comes first, so its own files are copied before those of its subfolders.
    folders.insert(folders.begin(), source);
    for (const std::string& folder : folders)
        for (const std::string& file : Folders::Files(folder, pattern))
        {
            ZoEngineFileUtil::SetFileAttributes(file);
            // The cut keeps the '/', so "src/sub/c.bundle" goes to destination + "/c.bundle".
            engine::File::Copy(file, destination + file.substr(file.rfind('/')));
        }
}
