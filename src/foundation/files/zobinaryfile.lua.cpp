#include "foundation/files/zobinaryfile.h"

#include "script/class.h"

namespace
{

void DescribeBase(script::Members<ZoFile>& c)
{
    c.Operation("Open", &ZoFile::Open);
    // Bytes are texts for scripts, and those can only be read.
    c.Operation("OpenMem", [](ZoFile& file, const std::string& bytes, OPEN_MODE mode)
                { return mode == OPEN_MODE::OPEN_READ && file.OpenCopy(bytes); });
    c.Operation("OpenRead", [](ZoFile& file, const std::string& path) { return file.OpenRead(path); });
    c.Operation("OpenWrite", &ZoFile::OpenWrite);
    c.Operation("Close", &ZoFile::Close);
    c.Property("FileType", script::pick<>(&ZoFile::FileType), script::pick<FILE_TYPE>(&ZoFile::FileType));
    c.Property("FilePath", script::pick<>(&ZoFile::FilePath), script::pick<const std::string&>(&ZoFile::FilePath));
    c.Property("FileName", script::pick<>(&ZoFile::FileName), script::pick<const std::string&>(&ZoFile::FileName));
    c.Property("CurEncoding", script::pick<>(&ZoFile::CurEncoding),
               script::pick<engine::Encoding>(&ZoFile::CurEncoding));
}
const script::Class<ZoFile> offeredFile("ZoFile", DescribeBase);

void Describe(script::Members<ZoBinaryFile>& c)
{
    c.Constructor<>();
    c.Constructor<engine::Encoding>();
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

const bool enteredBinaryFileNames =
    engine::Enumeration::Enter<FILE_TYPE>({{"BINARY", 0}, {"TEXT", 1}}) &&
    engine::Enumeration::Enter<OPEN_MODE>(
        {{"OPEN_READ", 0}, {"OPEN_WRITE", 1}, {"OPEN_WRITE_CREATE", 2}, {"OPEN_APPEND", 3}});
const script::Enumeration<FILE_TYPE> types("FILE_TYPE");
const script::Enumeration<OPEN_MODE> modes("OPEN_MODE");

} // namespace
