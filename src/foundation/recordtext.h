#pragma once

#include "engine/core/fields.h"
#include "foundation/files/zoedittextfile.h"

/// Writes a record as lines of text, by the description that also serves its record file. Each field is a line that
/// begins with its name; a list begins with a line for the number of its items; a field without a name gives no line.
class RecordText final : public engine::Fields
{
public:
    explicit RecordText(ZoEditTextFile& file, int form = 0) : Fields(false, NEWEST, form), mFile(file) {}

    using Fields::operator();
    void operator()(const char* name, bool& value) override { Line(name, value); }
    void operator()(const char* name, std::uint8_t& value) override { Line(name, value); }
    void operator()(const char* name, std::int16_t& value) override { Line(name, value); }
    void operator()(const char* name, std::int32_t& value) override { Line(name, value); }
    void operator()(const char* name, std::uint32_t& value) override { Line(name, value); }
    void operator()(const char* name, std::int64_t& value) override { Line(name, value); }
    void operator()(const char* name, float& value) override { Line(name, value); }
    void operator()(const char* name, std::string& value) override;
    void operator()(const char* name, engine::vec2& value) override { Numbers(name, {value.x, value.y}); }
    void operator()(const char* name, engine::vec3& value) override { Numbers(name, {value.x, value.y, value.z}); }
    void operator()(const char* name, engine::vec4& v) override { Numbers(name, {v.x, v.y, v.z, v.w}); }
    void operator()(const char* name, engine::quat& q) override { Numbers(name, {q.x, q.y, q.z, q.w}); }
    void operator()(const char* name, engine::Color& c) override { Numbers(name, {c.r, c.g, c.b, c.a}); }
    void operator()(const char* name, engine::Rect& r) override { Numbers(name, {r.x, r.y, r.width, r.height}); }
    void operator()(const char* name, engine::Box& box) override;
    void operator()(const char*, engine::Curve&) override {}

protected:
    void Choice(const char* name, std::int32_t& value, const std::type_info&) override { Line(name, value); }
    void Reference(const char*, engine::Ref<engine::Object>&, const std::type_info&) override {}
    bool BeginRecord(const char*) override { return true; }
    void EndRecord() override {}
    bool BeginList(const char* name, std::size_t& count) override;
    void EndList() override {}

private:
    template <class T>
    void Line(const char* name, const T& value)
    {
        if (name)
            mFile.SaveValueLine(name, value);
    }
    void Numbers(const char* name, std::initializer_list<float> numbers);

    ZoEditTextFile& mFile;
};

/// Writes a record as text. False, and nothing is written, without a file that is open for writing.
template <class T>
bool SaveRecordText(ZoEditTextFile* file, T& record, int form = 0)
{
    if (!file || !file->Writer())
        return false;
    RecordText fields(*file, form);
    record.Describe(fields);
    return true;
}
