/*
 * Holds the record conversions that need more than a plain read or write. Reader and writer mirror
 * each other, so a change to the layout on one side needs the same change on the other. The reader
 * compares counts with the bytes that remain and throws EndOfData when they cannot fit.
 */
#include "foundation/recordfields.h"

#include "engine/services/text.h"

#include <cmath>

namespace
{

// A logic_error, unlike EndOfData, points to a description that names an unsupported field, not to
// a file that is too short.
[[noreturn]] void NotInRecords()
{
    throw std::logic_error("record files hold no curves and no references to objects");
}

} // namespace

void RecordReader::operator()(const char*, engine::quat& value)
{
    // The file stores x, y, z, w, but the quaternion is built with w first: 0, 0, 0, 1 becomes {1,
    // 0, 0, 0}.
    const auto xyzw = mReader.Read<engine::vec4>();
    value = {xyzw.w, xyzw.x, xyzw.y, xyzw.z};
}

void RecordReader::operator()(const char*, engine::Curve&)
{
    NotInRecords();
}

void RecordReader::Fixed4(const char*, float& value)
{
    // The file holds ten-thousandths: 12345 is read as about 1.2345.
    value = static_cast<float>(mReader.ReadInt32()) * 0.0001f;
}

void RecordReader::Reserved(std::size_t count)
{
    if (mReader.ReadBytes(count).size() < count)
        throw EndOfData();
}

void RecordReader::Reference(const char*, engine::Ref<engine::Object>&, const std::type_info&)
{
    NotInRecords();
}

void RecordReader::operator()(const char*, std::string& value)
{
    // The count is read once just to test it; then the position goes back, because ReadCountedText
    // starts from the count.
    const std::size_t start = mReader.Position();
    if (const std::int32_t count = mReader.ReadInt32();
        count > 0 && static_cast<std::size_t>(count) > mReader.Remaining())
        throw EndOfData();
    mReader.Position(start);
    mReader.ReadCountedText(value);
}

bool RecordReader::BeginList(const char*, std::size_t& count)
{
    const std::int32_t named = mReader.ReadInt32();
    // A negative count becomes zero, since the cast alone would turn it into a huge number.
    count = static_cast<std::size_t>(std::max(named, 0));
    if (count > mReader.Remaining()) // every item takes a byte at least
        throw EndOfData();
    return true;
}

void RecordWriter::operator()(const char*, engine::quat& value)
{
    mWriter.WriteValue(engine::vec4(value.x, value.y, value.z, value.w));
}

void RecordWriter::operator()(const char*, engine::Curve&)
{
    NotInRecords();
}

void RecordWriter::operator()(const char*, std::string& value)
{
    // The count is that of the encoded bytes, not of the string before encoding.
    const engine::Bytes bytes = Encode(value, mWriter.Encoding());
    mWriter.Write(static_cast<std::int32_t>(bytes.size()));
    mWriter.Write(bytes);
}

void RecordWriter::Fixed4(const char*, float& value)
{
    // Rounding comes before the conversion, so that a product such as 12344.999 is stored as
    // 12345.
    mWriter.Write(engine::ToInt<std::int32_t>(std::round(value * 10000.0f)));
}

void RecordWriter::Reserved(std::size_t count)
{
    mWriter.Write(engine::Bytes(count));
}

void RecordWriter::Reference(const char*, engine::Ref<engine::Object>&, const std::type_info&)
{
    NotInRecords();
}

bool RecordWriter::BeginList(const char*, std::size_t& count)
{
    mWriter.Write(static_cast<std::int32_t>(count));
    return true;
}
