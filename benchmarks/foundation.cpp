/*
 * Holds two comparisons: records read field by field against plain memory copies, and look-ups in
 * a StringsMap against those in a standard hash map. RecordFile writes its items once through
 * SaveRecord, and both readers go over the same bytes. LookUp runs the same keys against either
 * table, so that the find function passed in is what differs.
 */
#include "foundation/config/stringsmap.h"
#include "foundation/recordfields.h"
#include "ratio.h"

#include <unordered_map>

namespace
{

struct Item
{
    std::uint32_t id = 0;
    std::int32_t kind = 0;
    float width = 0, height = 0;
    engine::vec3 position{0};
    std::string name;
    bool visible = false, loops = false;
    std::int64_t time = 0;
    std::string path;

    // CopyValues repeats this order and these widths by hand, so a field added, moved or resized
    // here must be changed there as well.
    void Describe(engine::Fields& f)
    {
        f("ID", id);
        f("Kind", kind);
        f("Width", width);
        f("Height", height);
        f("Position", position);
        f("Name", name);
        f("Visible", visible);
        f.Byte("Loops", loops);
        f("Time", time);
        f("Path", path);
    }
};

/// 10,000 items of ten fields.
const engine::Bytes& RecordFile()
{
    // The items are written at the first call; later calls return the same bytes.
    static const engine::Bytes file = []
    {
        // Room for 1,000 bytes an item, far more than its two short texts and few numbers take.
        engine::Bytes bytes(10'000'000);
        ZoBinaryFile writer(engine::Encoding::UTF16LE);
        writer.OpenWriter(bytes);
        for (std::int32_t i = 0; i < 10'000; ++i)
        {
            Item item{static_cast<std::uint32_t>(i),
                      i % 7,
                      1.5f,
                      2.5f,
                      {1, 2, 3},
                      "item " + std::to_string(i),
                      true,
                      false,
                      i,
                      "Assets&Resources&Model&item" + std::to_string(i) + ".mod.bytes"};
            SaveRecord(&writer, item);
        }
        return bytes;
    }();
    return file;
}

void ReadRecords(benchmark::State& state)
{
    // The items outlive the iterations, so their strings can keep the memory they have once got.
    std::vector<Item> items(10'000);
    for (auto _ : state)
    {
        ZoBinaryFile file(engine::Encoding::UTF16LE);
        file.OpenRead(RecordFile());
        for (Item& item : items)
            LoadRecord(&file, item);
        benchmark::DoNotOptimize(items.data());
    }
}

/// The same values, taken out of memory without a look at its end.
void CopyValues(benchmark::State& state)
{
    std::vector<Item> items(10'000);
    for (auto _ : state)
    {
        const std::byte* next = RecordFile().data();
        const auto copy = [&next](auto& value)
        {
            std::memcpy(&value, next, sizeof value);
            next += sizeof value;
        };
        const auto text = [&](std::string& value)
        {
            // A text is its size in bytes, as 32 bits, followed by UTF-16: "item 7" has six
            // characters and so a size of 12. The size moves the pointer on as it is, without
            // doubling.
            std::int32_t size;
            copy(size);
            engine::Decode({next, static_cast<std::size_t>(size)}, engine::Encoding::UTF16LE, value);
            next += size;
        };
        for (Item& item : items)
        {
            // Visible takes four bytes in the file but one in the item. Copied straight into the
            // bool, it would leave the pointer three bytes short for all that follows. Loops is
            // written as a single byte and can be copied directly.
            std::int32_t visible;
            copy(item.id), copy(item.kind), copy(item.width), copy(item.height), copy(item.position);
            text(item.name), copy(visible), copy(item.loops), copy(item.time), text(item.path);
            item.visible = visible != 0;
        }
        benchmark::DoNotOptimize(items.data());
    }
}

const Ratio records("read 100,000 fields of a record file", "copying the same values by hand", ReadRecords, CopyValues);

std::string Key(int i)
{
    // Wraps the number, so that any index from 0 up gives a key the tables contain.
    return "STATIC_LABEL_" + std::to_string(i % 10'000);
}

template <class Table, class Find>
void LookUp(benchmark::State& state, Table& table, Find find)
{
    // Keys are built ahead, which leaves the making of strings out of the time. An iteration is
    // 1,024 look-ups.
    std::vector<std::string> keys;
    for (int i = 0; i < 1024; ++i)
        keys.push_back(Key(i * 7919));
    for (auto _ : state)
        for (const std::string& key : keys)
            benchmark::DoNotOptimize(find(table, key));
}

void LookUpInTable(benchmark::State& state)
{
    StringsMap table;
    for (int i = 0; i < 10'000; ++i)
        table.Add(Key(i), "text");
    LookUp(state, table, [](StringsMap& in, const std::string& key) { return in.GetString(key); });
}

void LookUpInHashMap(benchmark::State& state)
{
    std::unordered_map<std::string, std::string> table;
    for (int i = 0; i < 10'000; ++i)
        table.emplace(Key(i), "text");
    // The iterator is followed without a check for the end, which holds because LookUp asks for
    // keys made by Key and all of those were added above.
    LookUp(state, table, [](auto& in, const std::string& key) { return &in.find(key)->second; });
}

const Ratio lookUp("look a key up in a table of 10,000 texts", "one hash map look-up", LookUpInTable, LookUpInHashMap);

} // namespace
