#pragma once

#include "engine/core/math.h"
#include "engine/core/object.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <typeinfo>
#include <vector>

namespace engine
{

struct Curve;

/// The way in which a class names its stored fields once, for reading, writing, copies and tools. A field that the data
/// lack keeps its value; data that end early throw.
///
///     void Describe(engine::Fields& f) { f("ID", ID); f("Name", Name); if (f.Since(11)) f("Width", Width); }
class Fields
{
public:
    virtual ~Fields() = default;

    /// True when the variables are being filled, false when they are only read.
    bool IsReading() const { return mReading; }
    /// Whether the data have the fields that this format version added; always true for a writer.
    bool Since(std::uint32_t version) const { return mVersion >= version; }
    /// Whether the record is in this of its stored forms. The numbers are the record's own.
    bool Form(int form) const { return mForm == form; }
    /// True in the packer, which reports everything that the game could not use.
    virtual bool Checks() const { return false; }
    /// Tells that the value just read is of no use. The packer makes an error of it; other readers ignore it.
    virtual void Refuse(const char* /*name*/, const std::string& /*reason*/) {}

    virtual void operator()(const char* name, bool& value) = 0;
    virtual void operator()(const char* name, std::uint8_t& value) = 0;
    virtual void operator()(const char* name, std::int16_t& value) = 0;
    virtual void operator()(const char* name, std::int32_t& value) = 0;
    virtual void operator()(const char* name, std::uint32_t& value) = 0;
    virtual void operator()(const char* name, std::int64_t& value) = 0;
    virtual void operator()(const char* name, float& value) = 0;
    virtual void operator()(const char* name, std::string& value) = 0;
    virtual void operator()(const char* name, vec2& value) = 0;
    virtual void operator()(const char* name, vec3& value) = 0;
    virtual void operator()(const char* name, vec4& value) = 0;
    virtual void operator()(const char* name, quat& value) = 0;
    virtual void operator()(const char* name, Color& value) = 0;
    virtual void operator()(const char* name, Rect& value) = 0;
    virtual void operator()(const char* name, Box& value) = 0;
    virtual void operator()(const char* name, Curve& value) = 0;

    /// A bool that a record file keeps in one byte. Other formats treat it as a plain bool.
    virtual void Byte(const char* name, bool& value) { (*this)(name, value); }
    /// A float that a record file keeps as an integer, in ten-thousandths. Other formats treat it as a plain float.
    virtual void Fixed4(const char* name, float& value) { (*this)(name, value); }
    /// A text with a short length, of one to five bytes, in a record file. Other formats treat it as a plain text.
    virtual void ShortText(const char* name, std::string& value) { (*this)(name, value); }
    /// Bytes without a meaning in a record file: they are skipped when read and written as zeros.
    virtual void Reserved(std::size_t) {}
    /// A value that no class keeps any more. It is thrown away when read, and `value` is written.
    template <class T>
    void Dropped(T value = {})
    {
        (*this)(nullptr, value);
    }

    template <class E>
    requires std::is_enum_v<E>
    void operator()(const char* name, E& value)
    {
        auto number = static_cast<std::int32_t>(value);
        Choice(name, number, typeid(E));
        value = static_cast<E>(number);
    }

    /// A nested record: anything with a Describe of its own.
    template <class T>
    requires requires(T& value, Fields& f) { value.Describe(f); }
    void operator()(const char* name, T& record)
    {
        if (!BeginRecord(name))
            return;
        record.Describe(*this);
        EndRecord();
    }

    /// A node, component or asset that the field refers to, or a record that it owns.
    template <class T>
    void operator()(const char* name, Ref<T>& reference)
    {
        if constexpr (std::derived_from<T, Object>)
        {
            Ref<Object> object = reference;
            Reference(name, object, typeid(T));
            reference = Cast<T>(object);
        }
        else
        {
            if (!reference.Identity())
                reference = Make<T>();
            (*this)(name, *reference);
        }
    }

    template <class T>
    void operator()(const char* name, std::vector<T>& list)
    {
        List(name, list, [this](T& item) { (*this)(nullptr, item); });
    }

    /// A list whose items need more than a Describe, such as a kind in front or an object made by a factory:
    ///     f.List("Events", Events, [&](Ref<ZoEvent>& event) { DescribeEvent(f, event); });
    template <class T, class Item>
    void List(const char* name, std::vector<T>& list, Item&& describe)
    {
        std::size_t count = list.size();
        if (!BeginList(name, count))
            return;
        Items(list, count, describe);
        EndList();
    }

    /// The items of a list whose length is a field of its own.
    template <class T>
    void Items(std::vector<T>& list, std::int64_t count)
    {
        Items(list, count, [this](T& item) { (*this)(nullptr, item); });
    }
    template <class T, class Item>
    void Items(std::vector<T>& list, std::int64_t count, Item&& describe)
    {
        if (!mReading)
            return static_cast<void>(std::for_each(list.begin(), list.end(), describe));
        list.clear(); // the list grows by what is really read, never by a count in the data alone
        for (std::int64_t i = 0; i < count; ++i)
            describe(list.emplace_back());
    }

    void operator()(const char* name, std::vector<bool>& list) = delete; // use std::vector<std::uint8_t>

    static constexpr std::uint32_t NEWEST = ~0u;

protected:
    explicit Fields(bool reading, std::uint32_t version = NEWEST, int form = 0)
        : mReading(reading), mVersion(version), mForm(form)
    {
    }

    virtual void Choice(const char* name, std::int32_t& value, const std::type_info& enumeration) = 0;
    virtual void Reference(const char* name, Ref<Object>& object, const std::type_info& wanted) = 0;
    /// BeginRecord and BeginList give false when the data have no such record or list. A reader sets `count`, after
    /// checking it against the data that are left.
    virtual bool BeginRecord(const char* name) = 0;
    virtual void EndRecord() = 0;
    virtual bool BeginList(const char* name, std::size_t& count) = 0;
    virtual void EndList() = 0;

private:
    bool mReading;
    std::uint32_t mVersion;
    int mForm;
};

} // namespace engine
