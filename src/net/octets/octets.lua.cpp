/*
 * Offers the byte buffers, their streams, the stream pools and the byte order functions to scripts
 * under YELK.Common names. The constants at the end start this: each gives a name and Describe to
 * script::Class, and the type of the Members parameter decides which Describe belongs to which
 * class. Both stream types go through DescribeStream for what they share and then add their own
 * operations. Entries with the same name are overloads that differ in their arguments.
 */
#include "net/octets/octetsstream.h"
#include "net/octets/octetsstreamle.h"
#include "net/octets/octetsstreampool.h"
#include "script/class.h"

using namespace YELK::Common;

namespace
{

using Bytes = Octets::Bytes;

void Describe(script::Members<Octets>& c)
{
    c.Constructor<>();
    c.Constructor<int>();
    c.Constructor<const Octets&>();
    c.Constructor<const void*, int>();
    c.Constructor<const Bytes&, int, int>();
    c.Constructor<const Octets&, int, int>();

    // A member pointer without script::pick works only while the name has one overload in Octets.
    // A second overload makes the pointer ambiguous, and the line then has to pick one by its
    // parameter types.
    c.Operation("reserve", &Octets::reserve);
    c.Operation("resize", &Octets::resize);
    c.Operation("clear", &Octets::clear);
    c.Operation("reset", &Octets::reset);
    c.Operation("get_size", &Octets::get_size);
    c.Operation("get_capacity", &Octets::get_capacity);

    c.Operation("replace", script::pick<const Octets&>(&Octets::replace));
    c.Operation("replace", [](Octets& o, const Bytes& bytes) -> Octets& { return o.replace(bytes); });
    c.Operation("replace", script::pick<const Octets&, int, int>(&Octets::replace));
    c.Operation("replace",
                [](Octets& o, const Bytes& bytes, int pos, int size) -> Octets&
                { return o.replace(bytes, pos, size); });
    c.Operation("push_back", &Octets::push_back);
    // The index goes through unchanged, so it counts from 0, unlike positions in Lua's own tables
    // and strings. An index equal to get_size() appends: with 4 bytes in the buffer, insert(4,
    // more) puts the new ones after the last.
    c.Operation("insert", script::pick<int, const Octets&>(&Octets::insert));
    c.Operation("insert", [](Octets& o, int from, const Bytes& bytes) -> Octets& { return o.insert(from, bytes); });
    c.Operation("insert", script::pick<int, const Octets&, int, int>(&Octets::insert));
    c.Operation("insert",
                [](Octets& o, int from, const Bytes& bytes, int pos, int size) -> Octets&
                { return o.insert(from, bytes, pos, size); });
    c.Operation("erase", &Octets::erase);
    c.Operation("swap", &Octets::swap);

    c.Operation("get_bytes", &Octets::get_bytes);
    c.Operation("get_buffer", &Octets::get_buffer);
    c.Operation("get_byte", &Octets::get_byte);
    c.Operation("set_byte", &Octets::set_byte);
    c.Operation("get_position", &Octets::get_position);
    c.Operation("get_remain_size", &Octets::get_remain_size);
    c.Operation("get_buffer_ptr", &Octets::get_buffer_ptr);

    c.Operation("to_string_single", &Octets::to_string_single);
    c.Operation("to_string_double", &Octets::to_string_double);
    c.Operation("set_string_single", &Octets::set_string_single);
    c.Operation("set_string_double", &Octets::set_string_double);
    c.Operation("GetEncoding", &Octets::GetEncoding);
    // Bytes(bytes) makes a copy for wrap to take, so the script's own value is not the one handed
    // over.
    c.Operation("wrap", [](const Bytes& bytes) { return Octets::wrap(Bytes(bytes)); });
    c.Operation("wrap", [](const Bytes& bytes, int length) { return Octets::wrap(Bytes(bytes), length); });
    c.Operation("wrap", script::pick<std::string_view, const std::string&>(&Octets::wrap));

    c.Operation("CompareTo", &Octets::CompareTo);
    c.Operation("Equals", &Octets::Equals);
    c.Operation("GetHashCode", &Octets::GetHashCode);
    c.Operation("Clone", &Octets::Clone);
    c.Operation("unmarshal_Octets", &Octets::unmarshal_Octets);
    c.Operation("unmarshal_OctetsStream", &Octets::unmarshal_OctetsStream);
    c.Operation("unmarshal_OctetsStreamLE", &Octets::unmarshal_OctetsStreamLE);
    c.Operation("to_OctetsStream", &Octets::to_OctetsStream);
    c.Operation("to_OctetsStreamLE", &Octets::to_OctetsStreamLE);
    c.Operation("main", &Octets::main);
    c.Operation("dump", &Octets::dump);
}

/// Offers what both kinds of streams have.
template <class Stream>
void DescribeStream(script::Members<Stream>& c)
{
    c.template Constructor<>();
    c.template Constructor<int>();
    c.template Constructor<const Octets&>();

    /// Writes a number as marshal_double does, in 8 bytes.
    c.Operation("marshal", [](Stream& s, double value) -> Stream& { return s.marshal(value); });
    c.Operation("marshal", [](Stream& s, bool value) -> Stream& { return s.marshal(value); });
    c.Operation("marshal", [](Stream& s, const Bytes& bytes) -> Stream& { return s.marshal(bytes); });
    // The plain marshal takes a script number as a double and writes 8 bytes, even for 1. The
    // named versions let a script choose the width that the reader expects, such as marshal_uint
    // for what unmarshal_uint reads.
    c.Operation("marshal_sbyte", &Stream::marshal_sbyte);
    c.Operation("marshal_byte", &Stream::marshal_byte);
    c.Operation("marshal_boolean", &Stream::marshal_boolean);
    c.Operation("marshal_short", &Stream::marshal_short);
    c.Operation("marshal_ushort", &Stream::marshal_ushort);
    c.Operation("marshal_int", &Stream::marshal_int);
    c.Operation("marshal_uint", &Stream::marshal_uint);
    c.Operation("marshal_long", &Stream::marshal_long);
    c.Operation("marshal_ulong", &Stream::marshal_ulong);
    c.Operation("marshal_float", &Stream::marshal_float);
    c.Operation("marshal_double", &Stream::marshal_double);
    c.Operation("marshal_bytes", [](Stream& s, const Bytes& bytes) -> Stream& { return s.marshal_bytes(bytes); });
    c.Operation("marshal_string_single", &Stream::marshal_string_single);
    c.Operation("marshal_string_double", &Stream::marshal_string_double);

    c.Operation("unmarshal_sbyte", &Stream::unmarshal_sbyte);
    c.Operation("unmarshal_byte", &Stream::unmarshal_byte);
    // The two streams differ here: for a byte of 2, OctetsStream gives false, as only 1 counts,
    // and OctetsStreamLE gives true, as anything but 0 does.
    c.Operation("unmarshal_boolean", &Stream::unmarshal_boolean);
    c.Operation("unmarshal_short", &Stream::unmarshal_short);
    c.Operation("unmarshal_ushort", &Stream::unmarshal_ushort);
    c.Operation("unmarshal_int", &Stream::unmarshal_int);
    c.Operation("unmarshal_uint", &Stream::unmarshal_uint);
    c.Operation("unmarshal_long", &Stream::unmarshal_long);
    c.Operation("unmarshal_ulong", &Stream::unmarshal_ulong);
    c.Operation("unmarshal_float", &Stream::unmarshal_float);
    c.Operation("unmarshal_double", &Stream::unmarshal_double);
    // The length in front is a compact integer in OctetsStream and a 32-bit one in OctetsStreamLE,
    // so the reader must be of the writer's kind.
    c.Operation("unmarshal_bytes", &Stream::unmarshal_bytes);
    c.Operation("unmarshal_string_single", &Stream::unmarshal_string_single);
    c.Operation("unmarshal_string_double", &Stream::unmarshal_string_double);

    c.Operation("position", &Stream::position);
    c.Operation("set_position", &Stream::set_position);
    c.Operation("eos", &Stream::eos);
    c.Operation("Begin", &Stream::Begin);
    c.Operation("Rollback", &Stream::Rollback);
    c.Operation("Commit", &Stream::Commit);
}

void Describe(script::Members<OctetsStream>& c)
{
    DescribeStream(c);
    // What is written depends on the object's real type: an Octets goes out with its length, a
    // Marshal writes itself, and anything else leaves the stream as it was.
    c.Operation("marshal",
                [](OctetsStream& s, const engine::Counted& object) -> OctetsStream& { return s.marshal(object); });
    // Takes a value of another kind, writes nothing and returns the stream, so that a chain of
    // calls can go on.
    c.Operation("marshal", [](OctetsStream& s, const script::Value&) -> OctetsStream& { return s; });
    c.Operation("marshal_Octets", &OctetsStream::marshal_Octets);
    c.Operation("marshal_OctetsStream", &OctetsStream::marshal_OctetsStream);
    // Reader and writer must match: compact_sint32 goes with uncompact_int32, compact_uint32 with
    // uncompact_uint32.
    c.Operation("compact_uint32", &OctetsStream::compact_uint32);
    c.Operation("compact_sint32", &OctetsStream::compact_sint32);
    c.Operation("uncompact_uint32", &OctetsStream::uncompact_uint32);
    c.Operation("uncompact_int32", &OctetsStream::uncompact_int32);
}

void Describe(script::Members<OctetsStreamLE>& c)
{
    DescribeStream(c);
    // A default argument in C++ is not part of the function's type, so the charset's default is
    // stated again for scripts that leave it out.
    c.Operation(
        "marshal",
        [](OctetsStreamLE& s, std::string_view text, const std::string& charset) -> OctetsStreamLE&
        { return s.marshal(text, charset); },
        script::Default("UTF-8"));
    // Takes a pointer so that null can come in, and gives null back for it. Otherwise the bytes
    // are swapped into the new stream and the script's buffer is left empty.
    c.Operation("wrap", [](Octets* buffer) { return buffer ? OctetsStreamLE::wrap(*buffer) : nullptr; });
}

void Describe(script::Members<OctetsStreamPool>& c)
{
    c.Operation("Get", &OctetsStreamPool::Get);
    c.Operation("Release", &OctetsStreamPool::Release);
    c.Operation("Dump", &OctetsStreamPool::Dump);
}

void Describe(script::Members<OctetsStreamLEPool>& c)
{
    c.Operation("Get", &OctetsStreamLEPool::Get);
    c.Operation("Release", &OctetsStreamLEPool::Release);
}

void Describe(script::Members<ByteOrder>& c)
{
    c.Operation("byteorder_16", &ByteOrder::byteorder_16);
    c.Operation("byteorder_32", &ByteOrder::byteorder_32);
    c.Operation("byteorder_64", &ByteOrder::byteorder_64);
}

// Nothing outside this unnamed namespace can refer to these constants; they count only for what
// their constructors do during static initialisation, from top to bottom. A linker that takes only
// referenced members out of a static library would drop them, so this object file has to be linked
// in explicitly.
const script::Class<Octets> octets("YELK.Common.Octets", Describe);
const script::Class<OctetsStream> stream("YELK.Common.OctetsStream", Describe);
const script::Class<OctetsStreamLE> streamLE("YELK.Common.OctetsStreamLE", Describe);
const script::Class<OctetsStreamPool> pool("YELK.Common.OctetsStreamPool", Describe);
const script::Class<OctetsStreamLEPool> poolLE("YELK.Common.OctetsStreamLEPool", Describe);
const script::Class<ByteOrder> byteOrder("YELK.Common.ByteOrder", Describe);

} // namespace
