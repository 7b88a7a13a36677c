#pragma once

#include "engine/assets/packedfields.h"

#include <nlohmann/json_fwd.hpp>

#include <map>
#include <set>

namespace engine
{

/// Reads described fields from JSON, as people write content, and packs them for a bundle. The object that describes
/// itself is filled too, apart from its references to nodes. A field that is unknown or has a wrong value throws an
/// error with its name.
class JsonPacker : public ContentFields
{
public:
    /// With `strict`, unknown fields are errors.
    explicit JsonPacker(const nlohmann::json& json, bool strict = true);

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

    /// The record or list whose fields are being read.
    const nlohmann::json& Json() const { return *mOpen.back().json; }
    [[noreturn]] void Fail(const std::string& reason) const;

    bool Checks() const override { return mStrict; }
    void Refuse(const char* name, const std::string& reason) override;

    struct TreeNode
    {
        std::uint32_t place;
        const nlohmann::json* json;
    };
    /// The nodes of the tree by path.
    std::multimap<std::string, TreeNode, std::less<>> nodes;
    /// The paths of the assets that were named.
    const std::set<std::string>& Assets() const { return mAssets; }

    /// The packed fields.
    std::string Finish();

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
        const nlohmann::json* json;
        std::string name;
        std::size_t next = 0; // the next item of a list
        std::set<std::string, std::less<>> known;
    };

    /// The value of a field, or of the next item of a list; null when it is left out.
    const nlohmann::json* Find(const char* name);
    template <class T>
    void Integer(const char* name, PackedKind kind, T& value);
    void Floats(const char* name, PackedKind kind, float* values, std::size_t count);
    std::uint32_t FindNode(const std::string& path, const std::type_info& wanted) const;
    static bool Has(const TreeNode& node, const Type& component);
    void CheckKnown() const;

    PackedWriter mWriter;
    bool mStrict;
    std::vector<Open> mOpen;
    std::string mField; // the name of the field last asked for
    std::set<std::string> mAssets;
};

} // namespace engine
