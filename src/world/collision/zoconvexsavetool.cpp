/*
 * Writes a collision shape as a version number, its data flag and then the shape's own record, and
 * reads them back in that order. Exceptions while reading or writing are reported and become
 * false, so callers need only check the result.
 */
#include "world/collision/zoconvexsavetool.h"

#include "engine/core/callback.h"
#include "foundation/files/zobinaryfile.h"
#include "script/hook.h"
#include "world/collision/zocollide.h"

using engine::Ref;

bool ZoConvexSaveTool::SaveCollide(const Ref<ZoCollide>& collide, const std::string& pathname)
{
    HOOK(collide, pathname);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE); // a hook may keep it
    // Without a shape the file is not even opened, so nothing is created.
    if (!collide || !file->OpenWrite(pathname, OPEN_MODE::OPEN_WRITE_CREATE))
        return false;
    try
    {
        file->Writer()->Write(ZoConvexVersion::CONVEX_DATA_VERSION);
        file->Writer()->Write(static_cast<std::int32_t>(collide->DataFlag));
        const bool saved = collide->Save(file);
        // Closed within the try, so that an exception from closing also counts as a failed save.
        file->Close();
        return saved;
    }
    catch (...) // a full disk
    {
        engine::ReportException();
        return false;
    }
}

bool ZoConvexSaveTool::LoadCollide(const std::string& path, const Ref<ZoCollide>& collide)
{
    HOOK(path, collide);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE); // a hook may keep it
    return collide && !path.empty() && file->OpenRead(path) && LoadCollide(*file, *collide);
}

bool ZoConvexSaveTool::LoadCollide(std::span<const std::byte> data, const Ref<ZoCollide>& collide)
{
    HOOK(data, collide);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE); // a hook may keep it
    const bool isRead = collide && file->OpenRead(data) && LoadCollide(*file, *collide);
    // Reached after failed reads too, because the inner LoadCollide lets no exception from reading
    // out.
    file->Close();
    return isRead;
}

bool ZoConvexSaveTool::LoadCollide(ZoBinaryFile& file, ZoCollide& collide)
{
    try
    {
        const std::uint32_t version = file.Reader()->ReadUInt32();
        // Set before the shape loads, so a failed load can leave the shape changed.
        collide.DataFlag = static_cast<COLLIDE_DATA_FLAG>(file.Reader()->ReadInt32());
        return collide.Load(&file, version);
    }
    catch (...)
    {
        engine::ReportException();
        return false;
    }
}
