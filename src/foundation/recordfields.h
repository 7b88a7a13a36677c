#pragma once

#include "engine/core/fields.h"
#include "foundation/files/zobinaryfile.h"

/// How a record goes in and out of a record file. It names its fields once:
///
///     void ZoScnDataCreature::Describe(engine::Fields& f)
///     {
///         ZoScnData::Describe(f);
///         f("Position", mPosition);
///         if (f.Since(10))                       // absent from older files; always written
///             f("ShowRadius", mShowRadius);
///         f.Byte("Loop", mLoop);                 // a bool of one byte; f("Loop", mLoop) takes four
///         f.ShortText("Bone", mBone);            // a text behind a short count; f("Bone", mBone) behind four bytes
///         f("Points", mPoints);                  // a count and the items: values, records, or Refs to records
///         f.Items(mGenerators, mNumGen);         // items whose number stands elsewhere
///     }
///     bool ZoScnDataCreature::Load(ZoBinaryFile* file, std::uint32_t version)
///     {
///         HOOK(this, file, version);
///         return LoadRecord(file, *this, version);
///     }
///
/// Data that end early throw EndOfData; the file's owner catches it.
template <class T>
bool LoadRecord(ZoBinaryFile* file, T& record, std::uint32_t version = engine::Fields::NEWEST, int form = 0);
template <class T>
bool SaveRecord(ZoBinaryFile* file, T& record, int form = 0);

/// What the reader and the writer of a record know of its file.
class RecordFields : public engine::Fields
{
public:
    /// The fields as those of a record file; null when they are none.
    static RecordFields* Of(engine::Fields& f)
    {
        auto* const record = dynamic_cast<RecordFields*>(&f);
        return record && record->file ? record : nullptr;
    }

    ZoBinaryFile* const file;
    const std::uint32_t version;
    bool isSaved = true; // false once a part could not be saved

protected:
    RecordFields(bool reading, std::uint32_t fileVersion, int form, ZoBinaryFile* recordFile)
        : Fields(reading, fileVersion, form), file(recordFile), version(fileVersion)
    {
    }
};

/// Describes a part that has a load and a save of its own. In a record file these do the work, so that hot fixes on
/// them count.
template <class T, class Load, class Save>
void DescribePart(engine::Fields& f, T& part, Load load, Save save)
{
    RecordFields* const record = RecordFields::Of(f);
    if (!record)
        part.Describe(f);
    else if (f.IsReading())
        (part.*load)(record->file, record->version);
    else
        record->isSaved &= (part.*save)(record->file);
}
template <class T>
void DescribePart(engine::Fields& f, const char* name, T& part)
{
    if (!RecordFields::Of(f))
        return f(name, part);
    DescribePart(f, part, &T::Load, static_cast<bool (T::*)(ZoBinaryFile*)>(&T::Save));
}

class RecordReader final : public RecordFields
{
public:
    explicit RecordReader(BinaryReader& reader, std::uint32_t fileVersion = NEWEST, int form = 0,
                          ZoBinaryFile* recordFile = nullptr)
        : RecordFields(true, fileVersion, form, recordFile), mReader(reader)
    {
    }

    using Fields::operator();
    void operator()(const char*, bool& value) override { value = mReader.ReadInt32() != 0; }
    void operator()(const char*, std::uint8_t& value) override { Plain(value); }
    void operator()(const char*, std::int16_t& value) override { Plain(value); }
    void operator()(const char*, std::int32_t& value) override { Plain(value); }
    void operator()(const char*, std::uint32_t& value) override { Plain(value); }
    void operator()(const char*, std::int64_t& value) override { Plain(value); }
    void operator()(const char*, float& value) override { Plain(value); }
    void operator()(const char*, engine::vec2& value) override { Plain(value); }
    void operator()(const char*, engine::vec3& value) override { Plain(value); }
    void operator()(const char*, engine::vec4& value) override { Plain(value); }
    void operator()(const char*, engine::quat& value) override;
    void operator()(const char*, engine::Color& value) override { Plain(value); }
    void operator()(const char*, engine::Rect& value) override { Plain(value); }
    void operator()(const char*, engine::Box& value) override { Plain(value); }
    void operator()(const char*, engine::Curve& value) override;
    void operator()(const char*, std::string& value) override;
    void Byte(const char*, bool& value) override { value = mReader.ReadBoolean(); }
    void Fixed4(const char*, float& value) override;
    void ShortText(const char*, std::string& value) override { value = mReader.ReadString(); }
    void Reserved(std::size_t count) override;

protected:
    void Choice(const char*, std::int32_t& value, const std::type_info&) override { Plain(value); }
    void Reference(const char*, engine::Ref<engine::Object>& object, const std::type_info&) override;
    bool BeginRecord(const char*) override { return true; }
    void EndRecord() override {}
    bool BeginList(const char*, std::size_t& count) override;
    void EndList() override {}

private:
    template <class T>
    void Plain(T& value)
    {
        value = mReader.Read<T>();
    }

    BinaryReader& mReader;
};

class RecordWriter final : public RecordFields
{
public:
    explicit RecordWriter(BinaryWriter& writer, int form = 0, ZoBinaryFile* recordFile = nullptr)
        : RecordFields(false, NEWEST, form, recordFile), mWriter(writer)
    {
    }

    using Fields::operator();
    void operator()(const char*, bool& value) override { mWriter.Write(std::int32_t{value}); }
    void operator()(const char*, std::uint8_t& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, std::int16_t& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, std::int32_t& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, std::uint32_t& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, std::int64_t& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, float& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::vec2& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::vec3& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::vec4& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::quat& value) override;
    void operator()(const char*, engine::Color& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::Rect& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::Box& value) override { mWriter.WriteValue(value); }
    void operator()(const char*, engine::Curve& value) override;
    void operator()(const char*, std::string& value) override;
    void Byte(const char*, bool& value) override { mWriter.Write(value); }
    void Fixed4(const char*, float& value) override;
    void ShortText(const char*, std::string& value) override { mWriter.Write(value); }
    void Reserved(std::size_t count) override;

protected:
    void Choice(const char*, std::int32_t& value, const std::type_info&) override { mWriter.WriteValue(value); }
    void Reference(const char*, engine::Ref<engine::Object>& object, const std::type_info&) override;
    bool BeginRecord(const char*) override { return true; }
    void EndRecord() override {}
    bool BeginList(const char*, std::size_t& count) override;
    void EndList() override {}

private:
    BinaryWriter& mWriter;
};

/// Reads a record by its description. False, and nothing is read, without a file that is open for reading.
template <class T>
bool LoadRecord(ZoBinaryFile* file, T& record, std::uint32_t version, int form)
{
    if (!file || !file->Reader())
        return false;
    const engine::Ref<BinaryReader> reader = file->Reader(); // a script may close the file meanwhile
    RecordReader fields(*reader, version, form, file);
    record.Describe(fields);
    return true;
}

/// Writes a record by its description. False, and nothing is written, without a file that is open for writing. False
/// too when a part was not saved.
template <class T>
bool SaveRecord(ZoBinaryFile* file, T& record, int form)
{
    if (!file || !file->Writer())
        return false;
    const engine::Ref<BinaryWriter> writer = file->Writer();
    RecordWriter fields(*writer, form, file);
    record.Describe(fields);
    return fields.isSaved;
}
