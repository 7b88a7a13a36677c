/*
 * Puts a binary reader or writer on top of the bytes or sink that the base class opens, and offers
 * single reads to scripts. Simple numbers come straight from the reader, while bools, texts and
 * vectors go through EditSLBinary, which gets this file. Open has to succeed in the base class
 * before either is made, and Close shuts them together with the file.
 */
#include "foundation/files/zobinaryfile.h"

#include "engine/core/console.h"
#include "foundation/files/editslbinary.h"
#include "script/hook.h"

/// Closes reader and writer: a script may keep them, but the bytes go with the file.
ZoBinaryFile::~ZoBinaryFile()
{
    if (Copy().empty())
        return;
    // Only the file's own reader is closed here; one that was put in its place may belong to
    // others.
    if (mOwnReader)
        mOwnReader->Close();
    // An exception that left a destructor would end the program, so it is reported instead.
    try
    {
        if (mSink)
            mSink->Close();
    }
    catch (...)
    {
        engine::ReportException();
    }
}

bool ZoBinaryFile::Open(const std::string& path, OPEN_MODE mode)
{
    HOOK_OVER(ZoFile::Open(path, mode), this, path, mode);
    if (!ZoFile::Open(path, mode))
        return false;
    MakeReaderOrWriter(mode);
    return true;
}

bool ZoBinaryFile::OpenMem(std::span<std::byte> bytes, OPEN_MODE mode)
{
    HOOK_OVER(ZoFile::OpenMem(bytes, mode), this, bytes, mode);
    if (!ZoFile::OpenMem(bytes, mode))
        return false;
    MakeReaderOrWriter(mode);
    return true;
}

void ZoBinaryFile::MakeReaderOrWriter(OPEN_MODE mode)
{
    HOOK_VOID(this, mode);
    // Both names start with the same reader. The Reader setter replaces only the first, so the
    // second still leads to the one over the file's bytes.
    if (mode == OPEN_MODE::OPEN_READ)
        mReader = mOwnReader = engine::Make<BinaryReader>(mBytes, CurEncoding());
    else
        mWriter = engine::Make<BinaryWriter>(mSink, CurEncoding());
}

void ZoBinaryFile::Close()
{
    HOOK_OVER_VOID(ZoFile::Close(), this);
    // Without a replacement both are the same reader, which then gets Close twice.
    for (BinaryReader* reader : {mReader, mOwnReader})
        if (reader)
            reader->Close();
    ZoFile::Close(); // the sink, and with it the writer
}

std::int64_t ZoBinaryFile::GetLength()
{
    HOOK(this);
    return mReader ? static_cast<std::int64_t>(mReader->Length()) : 0;
}

std::int64_t ZoBinaryFile::GetPosition()
{
    HOOK(this);
    return mReader ? static_cast<std::int64_t>(mReader->Position()) : 0;
}

std::int64_t ZoBinaryFile::GetRemainSize()
{
    HOOK(this);
    // With 10 bytes and position 4 this gives 6; without a reader, 0 - 0.
    return GetLength() - GetPosition();
}

bool ZoBinaryFile::ReadBool()
{
    HOOK(this);
    return EditSLBinary::LoadBool(this);
}

std::int32_t ZoBinaryFile::ReadInt32()
{
    HOOK(this);
    return mReader ? mReader->ReadInt32() : 0;
}

std::uint32_t ZoBinaryFile::ReadUInt32()
{
    HOOK(this);
    return mReader ? mReader->ReadUInt32() : 0;
}

float ZoBinaryFile::ReadSingle()
{
    HOOK(this);
    return mReader ? mReader->ReadSingle() : 0;
}

std::string ZoBinaryFile::ReadString()
{
    HOOK(this);
    return EditSLBinary::LoadString(this);
}

engine::Color ZoBinaryFile::ReadColor()
{
    HOOK(this);
    // The colour without a reader is settled here: black.
    return mReader ? EditSLBinary::LoadColor(this) : engine::BLACK;
}

engine::vec3 ZoBinaryFile::ReadVector3()
{
    HOOK(this);
    return EditSLBinary::LoadVector3(this);
}

engine::quat ZoBinaryFile::ReadQuaternion()
{
    HOOK(this);
    return EditSLBinary::LoadQuaternion(this);
}
