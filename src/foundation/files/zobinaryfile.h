#pragma once

#include "engine/core/math.h"
#include "foundation/files/binaryreader.h"
#include "foundation/files/binarywriter.h"
#include "foundation/files/zofile.h"

/// A record file: values one after the other, without marks or gaps. Records describe their fields once and go through
/// it by LoadRecord and SaveRecord (recordfields.h). The system's record files are all UTF-16LE.
class ZoBinaryFile : public ZoFile
{
public:
    ZoBinaryFile() : ZoFile(FILE_TYPE::BINARY) {}
    explicit ZoBinaryFile(engine::Encoding encoding) : ZoFile(FILE_TYPE::BINARY, encoding) {}
    ~ZoBinaryFile() override;

    bool Open(const std::string& path, OPEN_MODE mode) override;
    bool OpenMem(std::span<std::byte> bytes, OPEN_MODE mode) override;
    void Close() override;

    /// The reader; null unless the file was opened for reading.
    BinaryReader* Reader() const { return mReader; }
    void Reader(const engine::Ref<BinaryReader>& value) { mReader = value; }
    /// The writer; null unless the file was opened for writing.
    BinaryWriter* Writer() const { return mWriter; }
    void Writer(const engine::Ref<BinaryWriter>& value) { mWriter = value; }

    // These count the bytes of what is read. They are 0 for a file that is written.
    std::int64_t GetLength();
    std::int64_t GetPosition();
    std::int64_t GetRemainSize();

    // For scripts: plain values when there is nothing to read from.
    bool ReadBool();
    std::int32_t ReadInt32();
    std::uint32_t ReadUInt32();
    float ReadSingle();
    std::string ReadString();
    engine::Color ReadColor();
    engine::vec3 ReadVector3();
    engine::quat ReadQuaternion();

private:
    void MakeReaderOrWriter(OPEN_MODE mode);

    engine::Ref<BinaryReader> mReader;
    engine::Ref<BinaryReader> mOwnReader; // of the file's bytes, also when another has been put in its place
    engine::Ref<BinaryWriter> mWriter;
};
