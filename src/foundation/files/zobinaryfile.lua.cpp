/*
 * Offers the file classes, the binary writer and their enumerations to scripts. Each Describe
 * function lists what scripts may call on one class, and a constant beside it hands that function
 * over while the program starts. Since texts are the scripts' only form of bytes, the functions
 * that open memory work on a copy which the file keeps. Where C++ has several functions of one
 * name, pick chooses one by its parameter types.
 */
#include "foundation/files/zobinaryfile.h"

#include "engine/services/text.h"
#include "script/class.h"

namespace
{

/// Opens a file by its path, or bytes that hold a zero, as no path does. OpenMem takes any bytes.
bool OpenRead(ZoFile& file, const std::string& pathOrBytes)
{
    // "data/a.bin" holds no zero and is opened as a path. Bytes without a zero would be taken for
    // a path as well, so a script that has such bytes must call OpenMem.
    const bool isPath = pathOrBytes.find('\0') == pathOrBytes.npos;
    return isPath ? file.OpenRead(pathOrBytes) : file.OpenCopy(pathOrBytes);
}

void DescribeBase(script::Members<ZoFile>& c)
{
    // Open and Close are virtual, so a call through these pointers reaches the version of the
    // derived class, which also makes or closes its reader and writer.
    c.Operation("Open", &ZoFile::Open);
    // Bytes are texts for scripts, which cannot change: a copy is written, and Bytes gives it.
    c.Operation("OpenMem", [](ZoFile& file, const std::string& bytes, OPEN_MODE mode)
                { return mode == OPEN_MODE::OPEN_READ ? file.OpenCopy(bytes) : file.OpenWriterOnCopy(bytes); });
    // Does the same as OpenMem with a writing mode. There the mode only decides between reading
    // and writing, as OpenWriterOnCopy uses OPEN_WRITE in either case.
    c.Operation("OpenWriter", &ZoFile::OpenWriterOnCopy);
    c.Property("Bytes", &ZoFile::Copy);
    c.Operation("OpenRead", &OpenRead);
    c.Operation("OpenWrite", &ZoFile::OpenWrite);
    c.Operation("Close", &ZoFile::Close);
    // A property takes two functions: the one without parameters reads it, the one with a
    // parameter sets it.
    c.Property("FileType", script::pick<>(&ZoFile::FileType), script::pick<FILE_TYPE>(&ZoFile::FileType));
    c.Property("FilePath", script::pick<>(&ZoFile::FilePath), script::pick<const std::string&>(&ZoFile::FilePath));
    c.Property("FileName", script::pick<>(&ZoFile::FileName), script::pick<const std::string&>(&ZoFile::FileName));
    c.Property("CurEncoding", script::pick<>(&ZoFile::CurEncoding),
               script::pick<engine::Encoding>(&ZoFile::CurEncoding));
}
const script::Class<ZoFile> offeredFile("ZoFile", DescribeBase);

// Finds an encoding by its name in capital or small letters: "UTF-8" becomes "utf-8" and matches
// the first entry. The names in the table must therefore be in small letters. A name that is not
// in it throws.
engine::Encoding EncodingNamed(const std::string& name)
{
    using enum engine::Encoding;
    for (const auto& [known, encoding] : {std::pair("utf-8", UTF8),
                                          {"utf-16le", UTF16LE},
                                          {"utf-16", UTF16LE},
                                          {"ascii", ASCII},
                                          {"iso-8859-1", LATIN1}})
        if (engine::ToLower(name) == known)
            return encoding;
    throw std::invalid_argument("there is no encoding " + name);
}

void DescribeWriter(script::Members<BinaryWriter>& c)
{
    // The overloads of Write differ only in the type of their argument, which settles how the
    // value is stored. A script chooses the type by the name it calls, so each name must stay with
    // its type, or files would get another layout.
    c.Operation("WriteBoolean", script::pick<bool>(&BinaryWriter::Write));
    c.Operation("WriteByte", script::pick<std::uint8_t>(&BinaryWriter::Write));
    c.Operation("WriteInt16", script::pick<std::int16_t>(&BinaryWriter::Write));
    c.Operation("WriteInt32", script::pick<std::int32_t>(&BinaryWriter::Write));
    c.Operation("WriteUInt32", script::pick<std::uint32_t>(&BinaryWriter::Write));
    c.Operation("WriteInt64", script::pick<std::int64_t>(&BinaryWriter::Write));
    c.Operation("WriteSingle", script::pick<float>(&BinaryWriter::Write));
    c.Operation("WriteBytes", script::pick<std::span<const std::byte>>(&BinaryWriter::Write));
    c.Operation("WriteString", script::pick<std::string_view>(&BinaryWriter::Write));
    c.Operation("Close", &BinaryWriter::Close);
}
const script::Class<BinaryWriter> offeredWriter("BinaryWriter", DescribeWriter);

void Describe(script::Members<ZoBinaryFile>& c)
{
    c.Constructor<>();
    c.Constructor<engine::Encoding>();
    // Lets a script give the encoding as a text too. An unknown name throws before any file is
    // made.
    c.Maker([](const std::string& name) { return engine::Make<ZoBinaryFile>(EncodingNamed(name)); });
    // Setting the reader leaves the file's own one in place, which Close and the destructor still
    // shut.
    c.Property("Reader", script::pick<>(&ZoBinaryFile::Reader),
               script::pick<const engine::Ref<BinaryReader>&>(&ZoBinaryFile::Reader));
    c.Property("Writer", script::pick<>(&ZoBinaryFile::Writer),
               script::pick<const engine::Ref<BinaryWriter>&>(&ZoBinaryFile::Writer));
    c.Operation("GetLength", &ZoBinaryFile::GetLength);
    c.Operation("GetPosition", &ZoBinaryFile::GetPosition);
    c.Operation("GetRemainSize", &ZoBinaryFile::GetRemainSize);
    c.Operation("ReadBool", &ZoBinaryFile::ReadBool);
    c.Operation("ReadInt32", &ZoBinaryFile::ReadInt32);
    c.Operation("ReadUInt32", &ZoBinaryFile::ReadUInt32);
    c.Operation("ReadSingle", &ZoBinaryFile::ReadSingle);
    c.Operation("ReadString", &ZoBinaryFile::ReadString);
    c.Operation("ReadColor", &ZoBinaryFile::ReadColor);
    c.Operation("ReadVector3", &ZoBinaryFile::ReadVector3);
    c.Operation("ReadQuaternion", &ZoBinaryFile::ReadQuaternion);
}
const script::Class<ZoBinaryFile> offeredBinaryFile("ZoBinaryFile", Describe);

// The constant exists for the calls in its initial value, which run at program start. The numbers
// have to agree with the values of the C++ enumerations. As && stops at the first false, a failed
// Enter keeps the later ones from running.
const bool enteredBinaryFileNames =
    engine::Enumeration::Enter<FILE_TYPE>({{"BINARY", 0}, {"TEXT", 1}}) &&
    engine::Enumeration::Enter<engine::Encoding>({{"UTF8", 0}, {"UTF16LE", 1}, {"ASCII", 2}, {"LATIN1", 3}}) &&
    engine::Enumeration::Enter<OPEN_MODE>(
        {{"OPEN_READ", 0}, {"OPEN_WRITE", 1}, {"OPEN_WRITE_CREATE", 2}, {"OPEN_APPEND", 3}});
// Objects of one source file are initialised from top to bottom, so these three come after the
// names have been entered.
const script::Enumeration<FILE_TYPE> types("FILE_TYPE");
const script::Enumeration<engine::Encoding> encodings("Encoding");
const script::Enumeration<OPEN_MODE> modes("OPEN_MODE");

} // namespace
