// Makes the game's data folder from readable content: bundles in OUTPUT_FOLDER/StreamingAssets, what must be there
// before any bundle in OUTPUT_FOLDER/Resources. It returns at once when nothing has changed since the last time, so
// call it before every start. Exit code 0 only when all of it is packed; else the old output stays, and each line says
// which file to mend.

#include "tools/pack/packer.h"
#include "tools/pack/publish.h"

#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/services/text.h"

#include <stdexcept>

namespace
{

constexpr char USAGE[] = R"(usage: pack CONTENT_FOLDER OUTPUT_FOLDER [OPTION]...

  --version N       the resource version, 1 unless given; a patch needs a higher one than the players have
  --publish TREE    make it the newest version in this folder, which any web server can give out
  --key FILE        sign what is published, with an Ed25519 key as `openssl genpkey -algorithm ed25519` makes it
  --small           a small package: without the bundles that bundles.json marks as later
  --tools           for the game's --test-scene and --effect-profiler: their scenes too, and all assets built in)";

struct Options
{
    std::string content, output, tree;
    std::optional<std::string> key;
    PackageOptions package;
};

Options Parse(const std::vector<std::string>& words)
{
    if (words.size() < 2)
        throw std::invalid_argument(USAGE);
    Options options{words[0], words[1], {}, {}, {}};
    for (std::size_t i = 2; i < words.size(); ++i)
    {
        const bool hasValue = i + 1 < words.size();
        if (words[i] == "--small")
            options.package.isSmall = true;
        else if (words[i] == "--tools")
            options.package.isForTools = true;
        else if (words[i] == "--version" && hasValue)
            options.package.resourceVersion = engine::Read<std::int32_t>(words[++i]).value_or(0);
        else if (words[i] == "--publish" && hasValue)
            options.tree = words[++i];
        else if (words[i] == "--key" && hasValue)
            options.key = engine::File::ReadAll(words[++i]);
        else
            throw std::invalid_argument(USAGE);
    }
    if (options.package.resourceVersion < 1)
        throw std::invalid_argument("--version needs a number from 1 on");
    if (options.package.isSmall && !options.tree.empty())
        throw std::invalid_argument("the server needs all files: publish without --small");
    if (options.key && options.tree.empty())
        throw std::invalid_argument("--key signs what --publish publishes");
    return options;
}

} // namespace

int main(int count, char** arguments)
{
    try
    {
        const Options options = Parse({arguments + 1, arguments + count});
        Packer packer(options.content, options.output, options.package);
        if (packer.IsCurrent())
            packer.RepeatWarnings();
        else if (!packer.Pack())
            return 1;
        if (!options.tree.empty())
            Publish(options.output, options.tree, options.key);
        return 0;
    }
    catch (const std::exception& exception)
    {
        engine::Console::Error(exception.what());
        return 1;
    }
}
