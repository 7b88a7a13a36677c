#include "script/class.h"
#include "script/modules.h"
#include "script/octetbytes.h"

#include "engine/services/encoding.h"

namespace script
{

namespace
{

/// A byte buffer with a read position, the same operations and bytes as the client's own streams. Writing appends.
struct Octets
{
    std::vector<std::uint8_t> bytes;
    std::size_t position = 0;

    std::uint8_t* Append(std::size_t size)
    {
        bytes.resize(bytes.size() + size);
        return bytes.data() + bytes.size() - size;
    }
    /// Throws at the end of the buffer and leaves the position as it was.
    const std::uint8_t* Take(std::size_t size)
    {
        if (size > bytes.size() - position)
            throw Error("the octets end here");
        position += size;
        return bytes.data() + position - size;
    }
};

/// Appends a number, the high byte first.
template <class T>
void Write(Octets& octets, T value)
{
    WriteBigEndian(octets.Append(sizeof(T)), value);
}
template <class T>
T Read(Octets& octets)
{
    return ReadBigEndian<T>(octets.Take(sizeof(T)));
}

/// Appends the number of bytes, and then the bytes.
void WriteText(Octets& octets, std::string_view text)
{
    std::uint8_t compact[LARGEST_COMPACT];
    const std::size_t size = WriteCompactSigned(compact, static_cast<std::int32_t>(text.size()));
    octets.bytes.insert(octets.bytes.end(), compact, compact + size);
    octets.bytes.insert(octets.bytes.end(), text.begin(), text.end());
}

template <class T>
T ReadCompact(Octets& octets, T (*read)(const std::uint8_t*))
{
    const std::size_t start = octets.position;
    const std::size_t size = CompactSize(*octets.Take(1));
    octets.position = start;
    return read(octets.Take(size));
}

std::string_view ReadText(Octets& octets)
{
    const std::size_t start = octets.position;
    const std::uint32_t size = ReadCompact(octets, &ReadCompactUnsigned);
    const std::size_t before = std::exchange(octets.position, start) - start; // the bytes of the size
    return {reinterpret_cast<const char*>(octets.Take(before + size) + before), size};
}

std::string ReadText(Octets& octets, engine::Encoding encoding)
{
    std::string text = engine::Decode(engine::AsBytes(ReadText(octets)), encoding);
    text.erase(text.find_last_not_of('\0') + 1);
    return text;
}

void Describe(Members<Octets>& c)
{
    /// Empty octets. They grow as needed, whatever `capacity` says.
    c.Operation(
        "new",
        [](std::uint32_t capacity)
        {
            Octets octets;
            octets.bytes.reserve(std::min(capacity, 1u << 20)); // more comes as it is used
            return octets;
        },
        Default(128));
    /// Octets with the bytes of a text, or with those at an address.
    c.Operation("copy", [](std::span<const std::uint8_t> text) { return Octets{{text.begin(), text.end()}}; });
    c.Operation("copy",
                [](const void* address, std::uint32_t size)
                {
                    const auto* const bytes = static_cast<const std::uint8_t*>(address);
                    return Octets{{bytes, bytes + (address ? size : 0)}};
                });

    c.Operation("marshal_sbyte", &Write<std::int8_t>);
    c.Operation("marshal_byte", &Write<std::uint8_t>);
    c.Operation("marshal_boolean", [](Octets& o, bool value) { Write<std::uint8_t>(o, value); });
    c.Operation("marshal_short", &Write<std::int16_t>);
    c.Operation("marshal_ushort", &Write<std::uint16_t>);
    c.Operation("marshal_int", &Write<std::int32_t>);
    c.Operation("marshal_uint", &Write<std::uint32_t>);
    c.Operation("marshal_long", &Write<std::int64_t>);
    c.Operation("marshal_ulong", &Write<std::uint64_t>);
    c.Operation("marshal_float", [](Octets& o, float value) { Write(o, std::bit_cast<std::uint32_t>(value)); });
    c.Operation("marshal_double", [](Octets& o, double value) { Write(o, std::bit_cast<std::uint64_t>(value)); });
    /// Appends a number in 1 to 5 bytes: the smaller it is, the fewer.
    c.Operation("compact_uint32",
                [](Octets& o, std::uint32_t value)
                {
                    std::uint8_t* const end = o.Append(LARGEST_COMPACT);
                    o.bytes.resize(o.bytes.size() - LARGEST_COMPACT + WriteCompactUnsigned(end, value));
                });
    /// Appends a number, which may be negative, in 1 to 5 bytes.
    c.Operation("compact_sint32",
                [](Octets& o, std::int32_t value)
                {
                    std::uint8_t* const end = o.Append(LARGEST_COMPACT);
                    o.bytes.resize(o.bytes.size() - LARGEST_COMPACT + WriteCompactSigned(end, value));
                });
    c.Operation("marshal_bytes", &WriteText);
    /// Appends the number of bytes, and then the bytes.
    c.Operation("marshal_Octets", [](Octets& o, const Octets& other)
                { WriteText(o, std::string(reinterpret_cast<const char*>(other.bytes.data()), other.bytes.size())); });
    /// Appends a text in Latin-1: the number of bytes, and then the bytes.
    c.Operation("marshal_string_single", [](Octets& o, std::string_view text)
                { WriteText(o, engine::AsText(engine::Encode(text, engine::Encoding::LATIN1))); });
    /// Appends a text in UTF-16: the number of bytes, and then the bytes.
    c.Operation("marshal_string_double", [](Octets& o, std::string_view text)
                { WriteText(o, engine::AsText(engine::Encode(text, engine::Encoding::UTF16LE))); });

    c.Operation("unmarshal_sbyte", &Read<std::int8_t>);
    c.Operation("unmarshal_byte", &Read<std::uint8_t>);
    c.Operation("unmarshal_boolean", [](Octets& o) { return Read<std::uint8_t>(o) == 1; });
    c.Operation("unmarshal_short", &Read<std::int16_t>);
    c.Operation("unmarshal_ushort", &Read<std::uint16_t>);
    c.Operation("unmarshal_int", &Read<std::int32_t>);
    c.Operation("unmarshal_uint", &Read<std::uint32_t>);
    c.Operation("unmarshal_long", &Read<std::int64_t>);
    c.Operation("unmarshal_ulong", &Read<std::uint64_t>);
    c.Operation("unmarshal_float", [](Octets& o) { return std::bit_cast<float>(Read<std::uint32_t>(o)); });
    c.Operation("unmarshal_double", [](Octets& o) { return std::bit_cast<double>(Read<std::uint64_t>(o)); });
    c.Operation("uncompact_uint32", [](Octets& o) { return ReadCompact(o, &ReadCompactUnsigned); });
    c.Operation("uncompact_int32", [](Octets& o) { return ReadCompact(o, &ReadCompactSigned); });
    c.Operation("unmarshal_bytes", pick<Octets&>(&ReadText));
    c.Operation("unmarshal_Octets",
                [](Octets& o)
                {
                    const std::string_view text = ReadText(o);
                    return Octets{{text.begin(), text.end()}};
                });
    c.Operation("unmarshal_string_single", [](Octets& o) { return ReadText(o, engine::Encoding::LATIN1); });
    c.Operation("unmarshal_string_double", [](Octets& o) { return ReadText(o, engine::Encoding::UTF16LE); });

    c.Operation("position", [](Octets& o) { return o.position; });
    /// Sets where the next unmarshal reads, in bytes from 0.
    c.Operation("set_position",
                [](Octets& o, double position)
                {
                    if (!(position >= 0 && position <= static_cast<double>(o.bytes.size())))
                        throw Error("a position outside the octets");
                    return o.position = static_cast<std::size_t>(position);
                });
    c.Operation("get_size", [](Octets& o) { return o.bytes.size(); });
    c.Operation("get_remain_size", [](Octets& o) { return o.bytes.size() - o.position; });
    c.Operation("clear", [](Octets& o) { o.bytes.clear(), o.position = 0; });
    c.Operation("get_buffer_ptr", [](Octets& o) -> void* { return o.bytes.data() + o.position; });
    c.Operation("tostring", [](Octets& o)
                { return std::string_view(reinterpret_cast<const char*>(o.bytes.data()), o.bytes.size()); });
}
const Class<Octets> offeredOctets("octets", Describe);

} // namespace

int OpenOctets(lua_State* L)
{
    lua_getfield(L, LUA_REGISTRYINDEX, "_LOADED");
    lua_getfield(L, LUA_GLOBALSINDEX, "octets");
    lua_pushvalue(L, -1);
    lua_setfield(L, -3, "octets");
    return 1;
}

} // namespace script
