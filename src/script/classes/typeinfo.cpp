#include "script/typeinfo.h"

#include <algorithm>
#include <cstddef>

// The compiler writes a record for each type: std::type_info, and behind it what that kind of type adds. The C++ ABI of
// all our devices lays its form down, but not every library declares it.

namespace __cxxabiv1
{
class __class_type_info;
extern "C" void* __dynamic_cast(const void* object, const __class_type_info* from, const __class_type_info* to,
                                std::ptrdiff_t hint);
} // namespace __cxxabiv1

namespace script
{

namespace
{

/// A class with one base, which is public and lies at its start.
struct OneBase
{
    const std::type_info* type;
};
struct Base
{
    const std::type_info* type;
    long place; // in bytes, above eight flags
    static constexpr long VIRTUAL = 1;
};
struct SeveralBases
{
    unsigned flags, count;
    Base bases[1]; // as many as counted
};
struct Pointer
{
    unsigned flags;
    const std::type_info* type;
    static constexpr unsigned ONLY_DECLARED = 8;
};

template <class Added>
const Added& RecordOf(const std::type_info& type)
{
    return *reinterpret_cast<const Added*>(&type + 1);
}

// One of each kind of type.
struct Plain
{
};
struct Other
{
};
struct Heir : Plain
{
};
struct HeirOfTwo : Plain, Other
{
};
enum class Number
{
};

/// Whether two types are of the same kind: their records are then objects of the same class.
bool IsLike(const std::type_info& type, const std::type_info& sample)
{
    return &typeid(type) == &typeid(sample);
}

template <class F>
bool AnyBase(const std::type_info& type, F matches)
{
    if (IsLike(type, typeid(Heir)))
        return matches(Base{RecordOf<OneBase>(type).type, 0});
    if (!IsLike(type, typeid(HeirOfTwo)))
        return false;
    const auto& several = RecordOf<SeveralBases>(type);
    return std::any_of(several.bases, several.bases + several.count, matches);
}

} // namespace

std::vector<const std::type_info*> BasesOf(const std::type_info& type)
{
    std::vector<const std::type_info*> bases;
    AnyBase(type,
            [&](const Base& base)
            {
                bases.push_back(base.type);
                return false;
            });
    return bases;
}

bool IsBelow(const std::type_info& type, const std::type_info& base)
{
    return type == base || AnyBase(type, [&](const Base& next) { return IsBelow(*next.type, base); });
}

bool IsClass(const std::type_info& type)
{
    return IsLike(type, typeid(Heir)) || IsLike(type, typeid(Plain)) || IsLike(type, typeid(HeirOfTwo));
}

bool IsEnumeration(const std::type_info& type)
{
    return IsLike(type, typeid(Number));
}

Pointee PointeeOf(const std::type_info& type)
{
    if (!IsLike(type, typeid(Plain*)))
        return {};
    const auto& pointer = RecordOf<Pointer>(type);
    return {pointer.type, (pointer.flags & Pointer::ONLY_DECLARED) != 0};
}

void* BaseOf(void* object, const std::type_info& type, const std::type_info& base)
{
    if (!object || type == base)
        return object;
    void* found = nullptr;
    AnyBase(type,
            [&](const Base& next)
            {
                if (!(next.place & Base::VIRTUAL))
                    found = BaseOf(static_cast<char*>(object) + (next.place >> 8), *next.type, base);
                return found != nullptr;
            });
    return found;
}

void* CastObject(void* object, const std::type_info& from, const std::type_info& to)
{
    const auto asClass = [](const std::type_info& type)
    { return reinterpret_cast<const __cxxabiv1::__class_type_info*>(&type); };
    return from == to ? object : __cxxabiv1::__dynamic_cast(object, asClass(from), asClass(to), -1);
}

} // namespace script
