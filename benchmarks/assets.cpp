/*
 * Times loading asset bundles against the bare work behind it: reading and unpacking the bytes for
 * texts, and making the nodes in code for layouts. A Sample writes a bundle of a hundred equal
 * assets to the temporary directory and deletes it when it is destroyed. Both samples are static
 * locals, built on first use, which comes before the timed loop, and kept until the program ends.
 */
#include "ratio.h"

#include "engine/assets/bundle.h"
#include "engine/assets/bundlefile.h"
#include "engine/assets/packasset.h"
#include "engine/core/file.h"
#include "engine/core/node.h"

#include <filesystem>

#include <zlib.h>

using namespace engine;

namespace
{

/// A bundle on disk with a hundred assets of one kind.
class Sample
{
public:
    // The process id in the file name keeps two runs at the same time from sharing a file.
    Sample(const std::string& name, const std::string& extension, const std::string& source)
        : mFile(std::filesystem::temp_directory_path() / (name + std::to_string(::getpid())))
    {
        BundleWriter writer(name);
        for (int i = 0; i < 100; ++i)
            writer.Add(PackAsset("Assets/Resources/" + std::to_string(i) + extension, source));
        File::Replace(mFile, writer.Finish());
    }
    ~Sample() { File::Delete(mFile); }

    void Load(benchmark::State& state) const
    {
        for (auto _ : state)
        {
            const Ref<Bundle> bundle = Bundle::Open(mFile);
            for (const std::string& path : bundle->Paths())
                if (!bundle->Load(path))
                    state.SkipWithError("an asset is missing");
            // Closing and sweeping are part of the measured time, and they clear away this round's
            // bundle before the next one is opened.
            bundle->Close();
            SweepMarked();
        }
    }
    void Decompress(benchmark::State& state) const
    {
        // The list of entries is read once, outside the timing. The loop reads the whole file and
        // unpacks each entry from its offset.
        const std::vector<BundleFile::Entry> entries = BundleFile(mFile).Entries();
        for (auto _ : state)
        {
            const std::string bytes = File::ReadAll(mFile);
            for (const BundleFile::Entry& entry : entries)
            {
                std::string content(entry.size, '\0');
                // On the way in this is the room in the buffer, on the way out the unpacked
                // length, so each entry needs it set anew.
                uLongf size = content.size();
                uncompress(reinterpret_cast<Bytef*>(content.data()), &size,
                           reinterpret_cast<const Bytef*>(bytes.data() + entry.at), entry.packed);
                benchmark::DoNotOptimize(content.data());
            }
        }
    }

private:
    std::string mFile;
};

/// Lines as configuration tables have them.
std::string Table()
{
    std::string text;
    // The factor scatters the keys: entries 0, 1 and 2 get 0, 7919 and 15838, while entry 13 wraps
    // round to 2944.
    for (int i = 0; i < 1000; ++i)
        text += std::to_string(i * 7919 % 100003) + "=the value of entry " + std::to_string(i) + "\n";
    return text;
}

/// A layout of a hundred nodes.
std::string Layout()
{
    std::string text = R"({"name": "Layout", "children": [)";
    // The comma goes before each cell but the first, since JSON allows none after the last.
    for (int i = 0; i < 100; ++i)
        text += (i ? "," : "") + std::string(R"({"name": "Cell)") + std::to_string(i) + R"(", "layer": 16,
            "position": [)" +
                std::to_string(i * 40) + R"(, 12.5, 0], "scale": [1, 1, 1]})";
    return text + "]}";
}

// Makes what loading the bundle of layouts makes: a hundred roots with a hundred cells each, with
// the names, layer and positions that Layout writes. The vector holds the roots until the round
// ends, so that all the layouts exist at once.
void MakeNodes(benchmark::State& state)
{
    for (auto _ : state)
    {
        std::vector<Ref<Node>> layouts;
        for (int layout = 0; layout < 100; ++layout)
        {
            const Ref<Node> root = layouts.emplace_back(Make<Node>("Layout"));
            for (int i = 0; i < 100; ++i)
            {
                const Ref<Node> cell = Make<Node>("Cell" + std::to_string(i));
                cell->Parent(root, false);
                cell->Layer(16);
                cell->GetTransform().LocalPosition({i * 40, 12.5f, 0});
            }
        }
    }
}

const Sample& Tables()
{
    static const Sample sample("tables.bundle", ".txt", Table());
    return sample;
}
const Sample& Layouts()
{
    static const Sample sample("layouts.bundle", ".prefab", Layout());
    return sample;
}

const Ratio tables(
    "loading a bundle of texts", "reading and decompressing its bytes", [](auto& state) { Tables().Load(state); },
    [](auto& state) { Tables().Decompress(state); });
const Ratio layouts(
    "loading a bundle of layouts, 10,000 nodes", "making the same nodes in code",
    [](auto& state) { Layouts().Load(state); }, MakeNodes);

} // namespace
