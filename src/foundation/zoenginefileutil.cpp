#include "foundation/zoenginefileutil.h"

#include "engine/assets/file.h"
#include "script/hook.h"

using engine::File;

std::string ZoEngineFileUtil::GetFileNameByPathName(const std::string& pathName)
{
    HOOK(pathName);
    return pathName.substr(pathName.find_last_of("/&") + 1);
}

bool ZoEngineFileUtil::FileExists(const std::string& path)
{
    HOOK(path);
    return File::Exists(path);
}

bool ZoEngineFileUtil::SetFileAttributes(const std::string& path)
{
    HOOK(path);
    if (!File::Exists(path) || !File::IsReadOnly(path))
        return false;
    File::ReadOnly(path, false);
    return true;
}
