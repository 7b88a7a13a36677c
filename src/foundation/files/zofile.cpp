/*
 * Opens a path or a piece of memory for reading or writing and keeps what belongs to it until
 * Close. Reading goes through a view of bytes, which for a path or a copy lies in the content the
 * file holds itself; writing goes through a sink. The many ways to open all end in Open or
 * OpenMem, which first close what was open and set the opened mark only on success.
 */
#include "foundation/files/zofile.h"

#include "diagnostics/zologman.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

ZoFile::ZoFile(FILE_TYPE type, engine::Encoding encoding) : mFileType(type), mCurEncoding(encoding) {}

engine::File::Mode ZoFile::GetFileMode(OPEN_MODE mode)
{
    HOOK(mode);
    switch (mode)
    {
    case OPEN_MODE::OPEN_WRITE:
        return engine::File::Mode::Write;
    case OPEN_MODE::OPEN_WRITE_CREATE:
        return engine::File::Mode::Create;
    case OPEN_MODE::OPEN_APPEND:
        return engine::File::Mode::Append;
    // OPEN_READ comes here, and so does any number outside the enumeration.
    default:
        return engine::File::Mode::Read;
    }
}

FileAccess ZoFile::GetFileAccess(OPEN_MODE mode, engine::File::Mode fileMode)
{
    HOOK(mode, fileMode);
    // Appending allows writing only; the other writing modes may read as well.
    if (fileMode == engine::File::Mode::Append)
        return FileAccess::Write;
    return mode == OPEN_MODE::OPEN_READ ? FileAccess::Read : FileAccess::ReadWrite;
}

bool ZoFile::Open(const std::string& path, OPEN_MODE mode)
{
    HOOK(this, path, mode);
    if (mOpened)
        Close();
    // A missing file is an ordinary answer and is not logged, unlike the errors caught below.
    if (mode == OPEN_MODE::OPEN_READ && !ZoEngineFileUtil::FileExists(path))
        return false;
    try
    {
        if (mode == OPEN_MODE::OPEN_READ)
        {
            mContent = engine::File::ReadAll(path);
            // The view points into mContent, which must not change while the file is open.
            mBytes = engine::AsBytes(mContent);
        }
        else
        {
            ZoEngineFileUtil::SetFileAttributes(path);
            engine::File::Mode fileMode = GetFileMode(mode);
            if (fileMode == engine::File::Mode::Read && ZoEngineFileUtil::FileExists(path))
                fileMode = engine::File::Mode::Write; // an unknown mode writes, but makes no file
            mSink = engine::Make<ByteSink>(engine::File(path, fileMode));
        }
    }
    catch (const std::exception& error)
    {
        // Path, name and the opened mark are set further down, so after a failure the file still
        // counts as closed.
        ZoLogMan::LogException(error, true);
        return false;
    }
    mFilePath = path;
    mFileName = ZoEngineFileUtil::GetFileNameByPathName(path);
    mOpened = true;
    return true;
}

bool ZoFile::OpenMem(std::span<std::byte> bytes, OPEN_MODE mode)
{
    HOOK(this, bytes, mode);
    if (mOpened)
        Close();
    // Writing needs memory. Reading from a null span is allowed.
    if (!bytes.data() && mode != OPEN_MODE::OPEN_READ)
        return false;
    if (mode == OPEN_MODE::OPEN_READ)
        mBytes = bytes;
    else
        mSink = engine::Make<ByteSink>(bytes);
    mOpened = true;
    return true;
}

bool ZoFile::OpenRead(const std::string& path)
{
    HOOK(this, path);
    return Open(path, OPEN_MODE::OPEN_READ);
}

bool ZoFile::OpenRead(std::span<const std::byte> bytes)
{
    HOOK(this, bytes);
    return OpenMem({const_cast<std::byte*>(bytes.data()), bytes.size()}, OPEN_MODE::OPEN_READ); // reading only reads
}

bool ZoFile::OpenWrite(const std::string& path, OPEN_MODE mode)
{
    HOOK(this, path, mode);
    return Open(path, mode);
}

bool ZoFile::OpenWriter(std::span<std::byte> bytes)
{
    HOOK(this, bytes);
    return OpenMem(bytes, OPEN_MODE::OPEN_WRITE);
}

bool ZoFile::OpenCopy(std::string bytes)
{
    HOOK(this, bytes);
    // Must come before the content is set: closing a file that was read empties mContent. OpenMem
    // then finds nothing open and leaves the new bytes alone.
    if (mOpened)
        Close();
    mContent = std::move(bytes);
    // The view is taken after the move, as a short text changes its address when moved.
    return OpenRead(engine::AsBytes(mContent));
}

bool ZoFile::OpenWriterOnCopy(std::string bytes)
{
    HOOK(this, bytes);
    if (mOpened)
        Close();
    mContent = std::move(bytes);
    // The sink gets the memory of mContent itself, so what is written ends up there.
    return OpenWriter(std::as_writable_bytes(std::span(mContent)));
}

void ZoFile::Close()
{
    HOOK_VOID(this);
    if (!mOpened)
        return;
    // Mark and sink are reset before the sink closes. If that throws, the file is closed all the
    // same and a second Close does nothing.
    mOpened = false;
    mFilePath.clear();
    mFileName.clear();
    mBytes = {};
    // After writing, the content stays, so that a script can still fetch the bytes from a closed
    // file. After reading it is released.
    if (const engine::Ref<ByteSink> sink = std::exchange(mSink, nullptr))
        sink->Close();
    else
        mContent = {};
}
