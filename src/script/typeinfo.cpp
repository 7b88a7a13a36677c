/*
 * Reads the records behind std::type_info to learn the bases of a class, what sort of type it is
 * and where a base lies within an object. AnyBase is the one place that walks the direct bases;
 * BasesOf, IsBelow and BaseOf hand it a function that returns true to stop. The last two call
 * themselves for each base and so search the whole hierarchy, depth first.
 */
#include "script/typeinfo.h"

#include <algorithm>
#include <cstddef>

// The compiler, not its library, writes these records, in the form that the C++ ABI of all our devices lays down. Some
// libraries don't declare them.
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

struct TypeRecord
{
    const void* kind; // the functions of type_info's derived class
    const char* name;
};
struct OneBase : TypeRecord
{
    // This form is used only for a single public, non-virtual base at the start of the object; any
    // other set of bases gets SeveralBases.
    const std::type_info* base;
};
struct Base
{
    const std::type_info* type;
    long place; // in bytes, above eight flags, the first of which tells of a virtual base
};
struct SeveralBases : TypeRecord
{
    unsigned flags, count;
    Base bases[1]; // as many as counted
};
struct Pointer : TypeRecord
{
    unsigned flags;
    const std::type_info* pointee;
};

// One of each kind.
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

template <class Record>
const Record& RecordOfType(const std::type_info& type)
{
    return reinterpret_cast<const Record&>(type);
}

bool IsLike(const std::type_info& type, const std::type_info& sample)
{
    // Each kind of record is an object of its own class derived from type_info, so records of the
    // same kind share the pointer to their virtual functions.
    return RecordOfType<TypeRecord>(type).kind == RecordOfType<TypeRecord>(sample).kind;
}

template <class F>
bool AnyBase(const std::type_info& type, F matches)
{
    if (IsLike(type, typeid(Heir)))
        return matches(Base{RecordOfType<OneBase>(type).base, 0});
    if (!IsLike(type, typeid(HeirOfTwo)))
        return false;
    const auto& several = RecordOfType<SeveralBases>(type);
    return std::any_of(several.bases, several.bases + several.count, matches);
}

} // namespace

std::vector<const std::type_info*> BasesOf(const std::type_info& type)
{
    std::vector<const std::type_info*> bases;
    AnyBase(type,
            [&](const Base& base)
            {
                // Returning false keeps the walk going, so all direct bases are gathered.
                bases.push_back(base.type);
                return false;
            });
    return bases;
}

bool IsBelow(const std::type_info& type, const std::type_info& base)
{
    return type == base || AnyBase(type, [&](const Base& next) { return IsBelow(*next.type, base); });
}

void* BaseOf(void* object, const std::type_info& type, const std::type_info& base)
{
    if (!object || type == base)
        return object;
    void* found = nullptr;
    AnyBase(type,
            [&](const Base& next)
            {
                char* const start = static_cast<char*>(object);
                // The offset is above the lowest eight bits: a place of 0x1002 gives 16 bytes,
                // with the virtual flag clear.
                long offset = next.place >> 8;
                if (next.place & 1)
                    offset = *reinterpret_cast<const long*>(*reinterpret_cast<char**>(start) + offset);
                found = BaseOf(start + offset, *next.type, base);
                // A null result lets the search go on to the next base. When a base occurs more
                // than once, the first one found is returned.
                return found != nullptr;
            });
    return found;
}

bool IsClass(const std::type_info& type)
{
    // The three samples stand for no bases, one simple base, and all other sets of bases.
    return IsLike(type, typeid(Plain)) || IsLike(type, typeid(Heir)) || IsLike(type, typeid(HeirOfTwo));
}

bool IsEnumeration(const std::type_info& type)
{
    return IsLike(type, typeid(Number));
}

const std::type_info* PointeeOf(const std::type_info& type)
{
    return IsLike(type, typeid(void*)) ? RecordOfType<Pointer>(type).pointee : nullptr;
}

void* CastObject(void* object, const std::type_info& from, const std::type_info& to)
{
    const auto asClass = [](const std::type_info& type)
    { return reinterpret_cast<const __cxxabiv1::__class_type_info*>(&type); };
    // The object must not be null unless both types are equal, and from must be the type the
    // pointer really has, since the cast starts at its virtual functions. The hint -1 says that
    // nothing is known beforehand about how the two classes relate.
    return from == to ? object : __cxxabiv1::__dynamic_cast(object, asClass(from), asClass(to), -1);
}

} // namespace script
