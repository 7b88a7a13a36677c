/*
 * Supplies an empty body for each kind of field, so that a derived visitor overrides just what it
 * wants to see. Values stay unchanged, as nothing here writes to the references.
 */
#pragma once

#include "engine/core/fields.h"

namespace engine
{

/// A visitor that ignores every field and enters no record or list. Derive from it to see only a few kinds of fields.
class IdleFields : public Fields
{
public:
    // Overriding one of these hides the other overloads by name in the derived class, unless it
    // has a using line of its own; calls through a Fields reference still reach them.
    void operator()(const char*, bool&) override {}
    void operator()(const char*, std::uint8_t&) override {}
    void operator()(const char*, std::int16_t&) override {}
    void operator()(const char*, std::int32_t&) override {}
    void operator()(const char*, std::uint32_t&) override {}
    void operator()(const char*, std::int64_t&) override {}
    void operator()(const char*, float&) override {}
    void operator()(const char*, std::string&) override {}
    void operator()(const char*, vec2&) override {}
    void operator()(const char*, vec3&) override {}
    void operator()(const char*, vec4&) override {}
    void operator()(const char*, quat&) override {}
    void operator()(const char*, Color&) override {}
    void operator()(const char*, Rect&) override {}
    void operator()(const char*, Box&) override {}
    void operator()(const char*, Curve&) override {}
    using Fields::operator();

protected:
    using Fields::Fields;

    void Choice(const char*, std::int32_t&, const std::type_info&) override {}
    void Reference(const char*, Ref<Object>&, const std::type_info&) override {}
    // A derived visitor that wants the fields inside records must return true here, and likewise
    // in BeginList for lists.
    bool BeginRecord(const char*) override { return false; }
    void EndRecord() override {}
    bool BeginList(const char*, std::size_t&) override { return false; }
    void EndList() override {}
};

} // namespace engine
