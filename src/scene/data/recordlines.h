#pragma once

#include "engine/core/fields.h"
#include "foundation/files/zotextfile.h"
#include "scene/data/zoscndata.h"

/// Writes a record as lines for people to read, "  Key:value". The description that serves its file also serves this.
class RecordLines final : public engine::Fields
{
public:
    enum class Bools
    {
        NUMBERS, // 1 and 0
        WORDS    // True and False
    };

    /// Each part that is a record itself begins with the line `partHeading`.
    RecordLines(ZoTextFile& file, Bools bools, const char* partHeading)
        : Fields(false, NEWEST, ZoScnData::LINES), mFile(file), mBools(bools), mPartHeading(partHeading)
    {
    }

    using Fields::operator();
    void operator()(const char* name, bool& value) override;
    void operator()(const char* name, std::uint8_t& value) override { Line(name, std::to_string(value)); }
    void operator()(const char* name, std::int16_t& value) override { Line(name, std::to_string(value)); }
    void operator()(const char* name, std::int32_t& value) override { Line(name, std::to_string(value)); }
    void operator()(const char* name, std::uint32_t& value) override { Line(name, std::to_string(value)); }
    void operator()(const char* name, std::int64_t& value) override { Line(name, std::to_string(value)); }
    void operator()(const char* name, float& value) override { Line(name, Text(value)); }
    void operator()(const char* name, std::string& value) override { Line(name, value); }
    void operator()(const char* name, engine::vec2& v) override { Numbers(name, {v.x, v.y}); }
    void operator()(const char* name, engine::vec3& v) override { Numbers(name, {v.x, v.y, v.z}); }
    void operator()(const char* name, engine::vec4& v) override { Numbers(name, {v.x, v.y, v.z, v.w}); }
    void operator()(const char* name, engine::quat& q) override { Numbers(name, {q.x, q.y, q.z, q.w}); }
    void operator()(const char* name, engine::Color& c) override { Numbers(name, {c.r, c.g, c.b, c.a}); }
    void operator()(const char* name, engine::Rect& r) override { Numbers(name, {r.x, r.y, r.width, r.height}); }
    void operator()(const char*, engine::Box&) override {}
    void operator()(const char*, engine::Curve&) override {}

    /// The shortest text that reads back to the same value.
    static std::string Text(float value);

protected:
    void Choice(const char* name, std::int32_t& value, const std::type_info& enumeration) override;
    void Reference(const char*, engine::Ref<engine::Object>&, const std::type_info&) override {}
    bool BeginRecord(const char* name) override;
    void EndRecord() override {}
    bool BeginList(const char*, std::size_t&) override { return false; }
    void EndList() override {}

private:
    void Line(const char* name, const std::string& value);
    void Numbers(const char* name, std::initializer_list<float> numbers);

    ZoTextFile& mFile;
    Bools mBools;
    const char* mPartHeading;
};

/// Writes a heading and the lines of a record. False when the file is not open for writing.
template <class T>
bool WriteLines(ZoTextFile* file, const char* heading, T& record,
                RecordLines::Bools bools = RecordLines::Bools::NUMBERS, const char* partHeading = nullptr)
{
    if (!file || !file->Writer())
        return false;
    file->WriteLine(heading);
    RecordLines lines(*file, bools, partHeading);
    record.Describe(lines);
    return true;
}
