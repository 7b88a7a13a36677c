#pragma once

#include "engine/core/fields.h"

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine
{

class Node;

/// The kind of a value in packed fields.
enum class PackedKind : std::uint8_t
{
    Nothing, // the items of an empty list
    Bool,
    Byte,
    Short,
    Int,
    Unsigned,
    Long,
    Float,
    Floats2,
    Floats3,
    Floats4,
    Box,
    Text,      // size, characters
    Reference, // PackedReference
    Record,    // size, then each field with name, kind and value
    List       // size, number of items, their kind, then the items
};

/// The target of a reference: an asset, a node of the same tree, or a component of either.
struct PackedReference
{
    enum Target : std::uint8_t
    {
        NONE,
        ASSET,
        NODE
    };
    Target target = NONE;
    std::uint32_t which = 0;     // the asset's path in the table of names, or the node's place in the tree
    std::uint32_t component = 0; // the class in the table of names
};

/// Writes fields as bundles hold them: a table of names and one record. Every field has its name and kind, so that a
/// class may gain and lose fields while older content stays readable.
class PackedWriter
{
public:
    PackedWriter();

    /// The name is null for an item of a list.
    void Plain(const char* name, PackedKind kind, const void* value);
    void Text(const char* name, std::string_view text);
    void Reference(const char* name, PackedReference reference);
    void Begin(const char* name, PackedKind recordOrList);
    void End();

    /// The place of a text in the table of names. The empty text has place 0.
    std::uint32_t NameOf(std::string_view text);
    /// The packed fields. Every record and list has to be ended first.
    std::string Finish();

private:
    struct Open
    {
        std::size_t at;
        PackedKind kind;
        std::uint32_t count = 0;
    };

    void Head(const char* name, PackedKind kind);
    template <class T>
    void Put(const T& value);

    std::string mNames, mBody;
    std::unordered_map<std::string, std::uint32_t> mPlaces;
    std::vector<Open> mOpen;
};

/// A reader that can also visit a list of records whose class depends on their content.
class ContentFields : public Fields
{
public:
    using Fields::operator();

    /// Calls `item` inside each record of a list.
    template <class F>
    void Each(const char* name, F&& item)
    {
        std::size_t count = 0;
        if (!BeginList(name, count))
            return;
        for (; count > 0; --count)
        {
            if (!BeginRecord(nullptr))
                continue;
            item();
            EndRecord();
        }
        EndList();
    }

protected:
    ContentFields() : Fields(true) {}
};

/// Fills described fields from packed ones. Damaged content throws, and never makes it read outside the content.
class PackedReader : public ContentFields
{
public:
    /// The content has to outlive the reader.
    explicit PackedReader(std::string_view content);

    void operator()(const char* name, bool& value) override;
    void operator()(const char* name, std::uint8_t& value) override;
    void operator()(const char* name, std::int16_t& value) override;
    void operator()(const char* name, std::int32_t& value) override;
    void operator()(const char* name, std::uint32_t& value) override;
    void operator()(const char* name, std::int64_t& value) override;
    void operator()(const char* name, float& value) override;
    void operator()(const char* name, std::string& value) override;
    void operator()(const char* name, vec2& value) override;
    void operator()(const char* name, vec3& value) override;
    void operator()(const char* name, vec4& value) override;
    void operator()(const char* name, quat& value) override;
    void operator()(const char* name, Color& value) override;
    void operator()(const char* name, Rect& value) override;
    void operator()(const char* name, Box& value) override;
    void operator()(const char* name, Curve& value) override;
    using Fields::operator();

    /// The place of a record, which can be read later.
    struct Place
    {
        const char* begin;
        const char* end;
    };
    Place Here() const { return {mOpen.back().begin, mOpen.back().end}; }
    void Enter(const Place& place) { mOpen.push_back({place.begin, place.end, place.begin}); }
    void Leave() { mOpen.pop_back(); }

    /// The nodes of the tree in their order, for the references between them.
    std::vector<Node*> nodes;

protected:
    void Choice(const char* name, std::int32_t& value, const std::type_info& enumeration) override;
    void Reference(const char* name, Ref<Object>& object, const std::type_info& wanted) override;
    bool BeginRecord(const char* name) override;
    void EndRecord() override;
    bool BeginList(const char* name, std::size_t& count) override;
    void EndList() override;

private:
    struct Open
    {
        const char* begin;
        const char* end;
        const char* next;
        PackedKind itemKind = PackedKind::Nothing; // the kind of a list's items
        bool isList = false;
    };

    /// The value of a field, or of the next item of a list; null when there is none of that kind.
    const char* Find(const char* name, PackedKind kind);
    template <class T>
    void Plain(const char* name, PackedKind kind, T& value);
    std::string_view Name(std::uint32_t place) const;
    void Push(const Open& open);

    std::vector<std::string_view> mNames;
    std::vector<Open> mOpen;
};

} // namespace engine
