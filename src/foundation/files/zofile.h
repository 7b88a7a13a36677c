#pragma once

#include "engine/services/encoding.h"
#include "foundation/files/bytesink.h"

#include <string>

enum class FILE_TYPE
{
    BINARY = 0,
    TEXT = 1
};

enum class OPEN_MODE
{
    OPEN_READ = 0,
    OPEN_WRITE = 1,        ///< writes over the old content, and leaves the rest of it
    OPEN_WRITE_CREATE = 2, ///< begins with an empty file
    OPEN_APPEND = 3
};

enum class FileAccess
{
    Read,
    Write,
    ReadWrite
};

/// A file on disk, or a block of memory that the caller keeps while it is open. What is read is read whole at once.
class ZoFile : public engine::Counted
{
public:
    explicit ZoFile(FILE_TYPE type, engine::Encoding encoding = engine::Encoding::UTF8);

    /// Opens a file. False when that fails. This is logged, except for a missing file that was to be read.
    virtual bool Open(const std::string& path, OPEN_MODE mode);
    /// Opens a block of memory. What is written goes into the block itself, and never past its end.
    virtual bool OpenMem(std::span<std::byte> bytes, OPEN_MODE mode);
    bool OpenRead(const std::string& path);
    bool OpenRead(std::span<const std::byte> bytes);
    bool OpenWrite(const std::string& path, OPEN_MODE mode);
    bool OpenWriter(std::span<std::byte> bytes);
    /// Opens bytes for reading, and keeps them.
    bool OpenCopy(std::string bytes);
    /// Opens a block for writing, which the file keeps itself until it is opened again.
    bool OpenWriterOnCopy(std::string bytes);
    const std::string& Copy() const { return mContent; }
    /// Throws when a file on disk did not take all that was written.
    virtual void Close();

    static engine::File::Mode GetFileMode(OPEN_MODE mode);
    static FileAccess GetFileAccess(OPEN_MODE mode, engine::File::Mode fileMode);

    FILE_TYPE FileType() const { return mFileType; }
    void FileType(FILE_TYPE value) { mFileType = value; }
    const std::string& FilePath() const { return mFilePath; }
    void FilePath(const std::string& value) { mFilePath = value; }
    const std::string& FileName() const { return mFileName; }
    void FileName(const std::string& value) { mFileName = value; }
    engine::Encoding CurEncoding() const { return mCurEncoding; }
    void CurEncoding(engine::Encoding value) { mCurEncoding = value; }

protected:
    std::span<const std::byte> mBytes; // while open for reading
    engine::Ref<ByteSink> mSink;       // while open for writing
    bool mOpened = false;

private:
    FILE_TYPE mFileType;
    engine::Encoding mCurEncoding;
    std::string mFilePath, mFileName;
    std::string mContent; // what is read, when nobody else keeps it
};
