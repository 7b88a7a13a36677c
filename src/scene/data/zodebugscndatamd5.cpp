/*
 * Keeps one text for each file reported to it, the path followed by the MD5 digest in hex, and
 * joins these texts in the order of the calls.
 */
#include "scene/data/zodebugscndatamd5.h"

#include "engine/services/digest.h"
#include "script/hook.h"

void ZoDebugScnDataMd5::SetScnDataMd5(std::span<const std::byte> data, const std::string& pathname)
{
    HOOK_VOID(this, data, pathname);
    mInfoLst.push_back(pathname + GetMd5(data));
}

std::string ZoDebugScnDataMd5::GetMd5(std::span<const std::byte> data) const
{
    HOOK(this, data);
    // Tests the pointer and not the length, so zero bytes at a valid address still get a digest.
    if (!data.data())
        return {};
    return " md5: \n" + engine::Hex(engine::Md5(data)) + "\n";
}

std::string ZoDebugScnDataMd5::GetScnDataMd5() const
{
    HOOK(this);
    std::string all;
    for (const std::string& info : mInfoLst)
        all += info;
    return all;
}

bool ZoDebugScnDataMd5::HasInfo() const
{
    HOOK(this);
    return !mInfoLst.empty();
}
