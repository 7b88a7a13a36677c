/*
 * Turns records into bytes and back for the scene tests, without map files kept on disk. `Written`
 * catches what a save routine writes, `FromHex` builds bytes by hand, and `Reading` opens either
 * kind for a load routine. `Filler` is separate: it visits the described fields of a record and
 * numbers them from one running counter, so that neighbouring fields rarely hold the same value
 * and a mix-up shows.
 */
#pragma once

#include "engine/services/digest.h"
#include "foundation/recordfields.h"

#include <filesystem>

/// Records to and from bytes, as map files hold them.
namespace records
{

using engine::Bytes;

/// What `save` writes, as it stands in a file.
template <class Save>
Bytes Written(Save&& save)
{
    // A new GUID in the name keeps two calls, or two test runs at the same time, from writing to
    // the same file.
    const std::string path = (std::filesystem::temp_directory_path() / ("record" + engine::NewGuid())).string();
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
        throw std::runtime_error("can't write " + path);
    save(file.Get());
    // Closed before it is read back, so that the content is complete and the file can be deleted.
    file->Close();
    const std::string content = engine::File::ReadAll(path);
    engine::File::Delete(path);
    const auto bytes = std::as_bytes(std::span(content));
    // Copies out of `content`, which the span only views and which ends with this call.
    return {bytes.begin(), bytes.end()};
}

// Spaces may stand anywhere, even inside a pair, and a single digit left at the end is dropped.
// "2a 00" gives the bytes 42 and 0.
inline Bytes FromHex(std::string_view digits)
{
    Bytes bytes;
    std::string pair;
    for (const char digit : digits)
        if (digit != ' ' && (pair += digit).size() == 2)
        {
            bytes.push_back(static_cast<std::byte>(std::stoi(pair, nullptr, 16)));
            pair.clear();
        }
    return bytes;
}

/// A file open over bytes that it keeps.
struct Reading
{
    // Opens the member and not the parameter, which is empty after the move.
    explicit Reading(Bytes content) : bytes(std::move(content)) { file.OpenRead(bytes); }
    // Zero after a load means that it took exactly the bytes that were there.
    std::size_t Left() const { return file.Reader()->Remaining(); }

    // Declared before `file`, so that it is built first and outlives the file that reads from it.
    Bytes bytes;
    ZoBinaryFile file{engine::Encoding::UTF16LE};
};

/// Gives every described field a value of its own.
class Filler : public engine::Fields
{
public:
    // The first value given is `start` + 1, since `Next` counts up before it returns.
    explicit Filler(int form = 0, int start = 0) : Fields(true, NEWEST, form), mNext(start) {}

    using Fields::operator();
    void operator()(const char*, bool& value) override { value = Next() % 2; }
    void operator()(const char*, std::uint8_t& value) override { value = static_cast<std::uint8_t>(Next()); }
    void operator()(const char*, std::int16_t& value) override { value = static_cast<std::int16_t>(Next()); }
    void operator()(const char*, std::int32_t& value) override { value = Next(); }
    void operator()(const char*, std::uint32_t& value) override { value = static_cast<std::uint32_t>(Next()); }
    void operator()(const char*, std::int64_t& value) override { value = Next(); }
    // The quarter gives each float a fraction, which binary floats hold exactly while the count is
    // small.
    void operator()(const char*, float& value) override { value = static_cast<float>(Next()) + 0.25f; }
    void operator()(const char*, std::string& value) override
    {
        value = "2," + std::to_string(Next()) + "," + std::to_string(Next());
    }
    void operator()(const char*, engine::vec2& value) override { Floats(&value.x, 2); }
    void operator()(const char*, engine::vec3& value) override { Floats(&value.x, 3); }
    void operator()(const char*, engine::vec4& value) override { Floats(&value.x, 4); }
    void operator()(const char*, engine::quat& value) override { Floats(&value.x, 4); }
    void operator()(const char*, engine::Color& value) override { Floats(&value.r, 4); }
    void operator()(const char*, engine::Rect&) override {}
    void operator()(const char*, engine::Box&) override {}
    void operator()(const char*, engine::Curve&) override {}

protected:
    void Choice(const char* name, std::int32_t& value, const std::type_info&) override
    {
        // Taken even when `EventType` doesn't use it, so that the counter moves on by one for each
        // choice.
        const int next = Next();
        // Event types run from 1 to 16 and then start again at 1; any other choice gets 0 or 1.
        value = std::string_view(name) == "EventType" ? 1 + mEvent++ % 16 : next % 2;
    }
    void Reference(const char*, engine::Ref<engine::Object>&, const std::type_info&) override {}
    bool BeginRecord(const char*) override { return true; }
    void EndRecord() override {}
    bool BeginList(const char* name, std::size_t& count) override
    {
        // Sixteen entries let a list of events hold each type from 1 to 16 once.
        count = std::string_view(name).ends_with("RegionEvent") ? 16 : 3;
        return true;
    }
    void EndList() override {}

private:
    int Next() { return ++mNext; }
    // Needs the components to lie one behind the other from `values` on. From a count of 0, a
    // `vec3` becomes 1.25, 2.25, 3.25.
    void Floats(float* values, int count)
    {
        while (count-- > 0)
            (*this)(nullptr, *values++);
    }

    int mNext, mEvent = 0;
};

} // namespace records
