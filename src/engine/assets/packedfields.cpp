/*
 * Writes fields in a compact binary form and reads them back by name. The content is a head, a
 * table of names and then one outer record, whose fields refer to names by their place in the
 * table. The writer keeps a stack of open records and lists and fills in their sizes as they end.
 * The reader keeps a similar stack of ranges inside the content; BeginRecord and BeginList push
 * one, which the matching end has to pop. Find checks that a value ends inside its range before
 * handing it out.
 */
#include "engine/assets/packedfields.h"

#include "engine/assets/assets.h"
#include "engine/core/curve.h"
#include "engine/core/node.h"

#include <bit>
#include <cstring>
#include <limits>
#include <stdexcept>

namespace engine
{

static_assert(std::endian::native == std::endian::little, "packed fields are stored as they stand in memory");

namespace
{

constexpr std::string_view HEAD = "FIELDS 1";
constexpr std::size_t DEEPEST = 256;
// One byte for the target and four each for which and component: 1 + 4 + 4. The struct in memory
// may hold padding, so it is written member by member.
constexpr std::size_t REFERENCE_SIZE = 9;

/// The size of each kind of value. It is 0 for kinds whose values begin with their size.
constexpr std::size_t SIZES[] = {0, 1, 1, 2, 4, 4, 8, 4, 8, 12, 16, 24, 0, REFERENCE_SIZE, 0, 0};

[[noreturn]] void Damaged()
{
    throw std::runtime_error("damaged content");
}

template <class T>
T Get(const char* at)
{
    T value;
    std::memcpy(&value, at, sizeof value);
    return value;
}

/// The end of a value. Throws when that is outside the content.
const char* After(const char* value, const char* end, PackedKind kind)
{
    const auto left = static_cast<std::size_t>(end - value);
    if (kind == PackedKind::Nothing || static_cast<std::size_t>(kind) >= std::size(SIZES))
        Damaged();
    std::size_t size = SIZES[static_cast<std::size_t>(kind)];
    if (size == 0)
    {
        if (left < 4)
            Damaged();
        // The stored size doesn't count its own four bytes: the text "door" has size 4 and takes
        // 8.
        size = std::size_t{4} + Get<std::uint32_t>(value);
    }
    if (size > left)
        Damaged();
    return value + size;
}

} // namespace

// Writer

PackedWriter::PackedWriter()
{
    // Takes place 0 for the empty text, so that a reference whose component is 0 names no class.
    NameOf("");
    // The outer record has no size of its own and needs no End; it reaches to the end of the
    // content.
    mOpen.push_back({0, PackedKind::Record});
}

template <class T>
void PackedWriter::Put(const T& value)
{
    mBody.append(reinterpret_cast<const char*>(&value), sizeof value);
}

std::uint32_t PackedWriter::NameOf(std::string_view text)
{
    const auto [found, isNew] = mPlaces.try_emplace(std::string(text), static_cast<std::uint32_t>(mPlaces.size()));
    if (isNew)
    {
        if (text.size() > std::numeric_limits<std::uint16_t>::max())
            throw std::length_error("a name is too long");
        const auto size = static_cast<std::uint16_t>(text.size());
        mNames.append(reinterpret_cast<const char*>(&size), sizeof size).append(text);
    }
    return found->second;
}

void PackedWriter::Head(const char* name, PackedKind kind)
{
    Open& open = mOpen.back();
    ++open.count;
    if (open.kind == PackedKind::List)
    {
        // Items carry neither name nor kind; the kind stands once in the list's head, after its
        // size and count. Each item overwrites it, so all items of a list must have the same kind.
        mBody[open.at + 8] = static_cast<char>(kind);
        return;
    }
    const std::uint32_t place = NameOf(name);
    if (place > std::numeric_limits<std::uint16_t>::max())
        throw std::length_error("too many names");
    Put(static_cast<std::uint16_t>(place));
    Put(kind);
}

void PackedWriter::Plain(const char* name, PackedKind kind, const void* value)
{
    Head(name, kind);
    mBody.append(static_cast<const char*>(value), SIZES[static_cast<std::size_t>(kind)]);
}

void PackedWriter::Text(const char* name, std::string_view text)
{
    Head(name, PackedKind::Text);
    Put(static_cast<std::uint32_t>(text.size()));
    mBody += text;
}

void PackedWriter::Reference(const char* name, PackedReference reference)
{
    Head(name, PackedKind::Reference);
    Put(reference.target);
    Put(reference.which);
    Put(reference.component);
}

void PackedWriter::Begin(const char* name, PackedKind recordOrList)
{
    Head(name, recordOrList);
    mOpen.push_back({mBody.size(), recordOrList});
    // Room for what is filled in later: four bytes of size, and for a list also four of count and
    // one of kind. A list that gets no items keeps the kind 0, Nothing.
    mBody.append(recordOrList == PackedKind::List ? 9 : 4, '\0');
}

void PackedWriter::End()
{
    const Open open = mOpen.back();
    mOpen.pop_back();
    // Counts what follows the size itself: a list of three Ints takes 9 + 12 = 21 bytes and stores
    // 17.
    const auto size = static_cast<std::uint32_t>(mBody.size() - open.at - 4);
    std::memcpy(mBody.data() + open.at, &size, 4);
    if (open.kind == PackedKind::List)
        std::memcpy(mBody.data() + open.at + 4, &open.count, 4);
}

std::string PackedWriter::Finish()
{
    const auto names = static_cast<std::uint32_t>(mPlaces.size());
    std::string whole(HEAD);
    whole.append(reinterpret_cast<const char*>(&names), sizeof names);
    return whole + mNames + mBody;
}

// Reader

PackedReader::PackedReader(std::string_view content)
{
    const char* at = content.data();
    const char* const end = at + content.size();
    if (!content.starts_with(HEAD) || content.size() < HEAD.size() + 4)
        throw std::runtime_error("no packed content");
    at += HEAD.size();
    const auto count = Get<std::uint32_t>(at);
    at += 4;
    // Each name takes at least its two bytes of size, so a larger count is damage, found before
    // memory is reserved for it.
    if (count > static_cast<std::size_t>(end - at) / 2)
        Damaged();
    mNames.reserve(count);
    for (std::uint32_t i = 0; i < count; ++i)
    {
        const std::size_t left = static_cast<std::size_t>(end - at);
        const std::size_t size = left < 2 ? left : Get<std::uint16_t>(at);
        if (left < 2 + size)
            Damaged();
        mNames.emplace_back(at + 2, size);
        at += 2 + size;
    }
    mOpen.push_back({at, end, at});
}

std::string_view PackedReader::Name(std::uint32_t place) const
{
    if (place >= mNames.size())
        Damaged();
    return mNames[place];
}

const char* PackedReader::Find(const char* name, PackedKind kind)
{
    Open& open = mOpen.back();
    if (open.isList)
    {
        const char* value = open.next;
        // Moves on even when the kind doesn't match, so that a loop over the count stays in step
        // with the items.
        open.next = After(value, open.end, open.itemKind);
        return open.itemKind == kind ? value : nullptr;
    }

    if (!name) // a value that only older binary records hold
        return nullptr;

    // Mostly it is the next field, as the class names its fields in the order in which they were packed.
    const char* at = open.next;
    const char* end = open.end;
    // The first round goes from the next field to the end, the second from the beginning up to
    // where the first started. With fields a, b, c and b read last, asking for a looks at c and
    // then finds a. A missing field leaves next where it was.
    for (int round = 0; round < 2; ++round, at = open.begin, end = open.next)
        while (at < end)
        {
            if (open.end - at < 3)
                Damaged();
            const auto stored = static_cast<PackedKind>(at[2]);
            const char* after = After(at + 3, open.end, stored);
            if (Name(Get<std::uint16_t>(at)) == name)
            {
                open.next = after;
                // A field stored with another kind counts as missing, and the member keeps the
                // value it had.
                return stored == kind ? at + 3 : nullptr;
            }
            at = after;
        }
    return nullptr;
}

template <class T>
void PackedReader::Plain(const char* name, PackedKind kind, T& value)
{
    static_assert(std::is_trivially_copyable_v<T>);
    if (const char* at = Find(name, kind))
        std::memcpy(&value, at, sizeof value);
}

void PackedReader::operator()(const char* name, bool& value)
{
    // Not copied as it stands, since a bool may hold only 0 or 1 and the byte could be anything.
    if (const char* at = Find(name, PackedKind::Bool))
        value = *at != 0;
}
void PackedReader::operator()(const char* name, std::uint8_t& value)
{
    Plain(name, PackedKind::Byte, value);
}
void PackedReader::operator()(const char* name, std::int16_t& value)
{
    Plain(name, PackedKind::Short, value);
}
void PackedReader::operator()(const char* name, std::int32_t& value)
{
    Plain(name, PackedKind::Int, value);
}
void PackedReader::operator()(const char* name, std::uint32_t& value)
{
    Plain(name, PackedKind::Unsigned, value);
}
void PackedReader::operator()(const char* name, std::int64_t& value)
{
    Plain(name, PackedKind::Long, value);
}
void PackedReader::operator()(const char* name, float& value)
{
    Plain(name, PackedKind::Float, value);
}
void PackedReader::operator()(const char* name, vec2& value)
{
    Plain(name, PackedKind::Floats2, value);
}
void PackedReader::operator()(const char* name, vec3& value)
{
    Plain(name, PackedKind::Floats3, value);
}
void PackedReader::operator()(const char* name, vec4& value)
{
    Plain(name, PackedKind::Floats4, value);
}
void PackedReader::operator()(const char* name, quat& value)
{
    Plain(name, PackedKind::Floats4, value);
}
void PackedReader::operator()(const char* name, Color& value)
{
    Plain(name, PackedKind::Floats4, value);
}
void PackedReader::operator()(const char* name, Rect& value)
{
    Plain(name, PackedKind::Floats4, value);
}
void PackedReader::operator()(const char* name, Box& value)
{
    Plain(name, PackedKind::Box, value);
}

void PackedReader::operator()(const char* name, std::string& value)
{
    if (const char* at = Find(name, PackedKind::Text))
        value.assign(at + 4, Get<std::uint32_t>(at));
}

void PackedReader::operator()(const char* name, Curve& value)
{
    if (!BeginRecord(name))
        return;
    if (std::size_t count = 0; BeginList("keys", count))
    {
        value.keys.clear();
        for (; count > 0; --count)
            Plain(nullptr, PackedKind::Floats4, value.keys.emplace_back());
        EndList();
    }
    (*this)("repeats", value.repeats);
    EndRecord();
}

void PackedReader::Choice(const char* name, std::int32_t& value, const std::type_info&)
{
    Plain(name, PackedKind::Int, value);
}

void PackedReader::Reference(const char* name, Ref<Object>& object, const std::type_info& wanted)
{
    const char* at = Find(name, PackedKind::Reference);
    if (!at)
        return;
    const auto which = Get<std::uint32_t>(at + 1);
    switch (static_cast<PackedReference::Target>(*at))
    {
    case PackedReference::ASSET:
        object = Assets::Find(Name(which));
        break;
    case PackedReference::NODE:
        // Relies on the whole tree having been read; a reference to a later node would count as
        // damage if it were read sooner.
        if (which >= nodes.size())
            Damaged();
        object = nodes[which];
        break;
    default:
        object = nullptr;
    }

    // A field for a component that names its node means the component.
    const Node* node = dynamic_cast<Node*>(object.Get());
    const std::string_view component = Name(Get<std::uint32_t>(at + 5));
    // Without a class name the type of the field decides. A field for a node keeps the node, as
    // its type already fits.
    const Type* type = component.empty() ? Type::Of(wanted) : Type::Find(component);
    if (node && type && !type->IsClassOf(node))
        object = node->Get(*type);
}

void PackedReader::Push(const Open& open)
{
    // Each level of child nodes takes two entries, the list and the record, so about 127 levels
    // fit. Reading goes down by recursion, and without a limit deeply nested content could use up
    // the stack.
    if (mOpen.size() >= DEEPEST)
        Damaged();
    mOpen.push_back(open);
}

bool PackedReader::BeginRecord(const char* name)
{
    const char* at = Find(name, PackedKind::Record);
    if (at)
        Push({at + 4, at + 4 + Get<std::uint32_t>(at), at + 4});
    return at;
}

void PackedReader::EndRecord()
{
    mOpen.pop_back();
}

bool PackedReader::BeginList(const char* name, std::size_t& count)
{
    const char* at = Find(name, PackedKind::List);
    if (!at)
        return false;
    const auto size = Get<std::uint32_t>(at);
    // Count and kind take 5 bytes and an item at least one, so a list of size 17 can have at most
    // 12 items. The size is tested first, as the subtraction would wrap below 5.
    if (size < 5 || Get<std::uint32_t>(at + 4) > size - 5)
        Damaged();
    count = Get<std::uint32_t>(at + 4);
    const char* items = at + 9;
    Push({items, at + 4 + size, items, static_cast<PackedKind>(at[8]), true});
    return true;
}

void PackedReader::EndList()
{
    mOpen.pop_back();
}

} // namespace engine
