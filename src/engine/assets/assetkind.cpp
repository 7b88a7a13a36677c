/*
 * Keeps the list of known file kinds, which Enter fills, and finds a kind by its name or by the
 * end of a path. Entries are never removed.
 */
#include "engine/assets/assetkind.h"

#include "engine/assets/jsonpacker.h"

#include <algorithm>
#include <deque>

namespace engine
{

namespace
{

std::deque<AssetKind>& Kinds()
{
    // As a local static it exists as soon as the first Enter needs it, in whatever order the
    // globals of the program start. A deque leaves its elements in place when it grows at the end,
    // so the pointers from Find and OfFile stay valid.
    static std::deque<AssetKind> kinds;
    return kinds;
}

bool EndsWith(std::string_view path, std::string_view extension)
{
    return path.size() > extension.size() &&
           std::equal(extension.begin(), extension.end(), path.end() - static_cast<std::ptrdiff_t>(extension.size()),
                      [](char wanted, char c) { return wanted == (c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c); });
}

} // namespace

bool AssetKind::Enter(std::string name, std::vector<std::string> extensions, Load load, Decode decode)
{
    return Enter({std::move(name), std::move(extensions), load, decode, nullptr});
}

bool AssetKind::Enter(AssetKind kind)
{
    Kinds().push_back(std::move(kind));
    return true;
}

void AssetKind::Describe(Object& object, JsonPacker& json)
{
    object.Describe(json);
}

const AssetKind* AssetKind::Find(std::string_view name)
{
    const auto found =
        std::find_if(Kinds().begin(), Kinds().end(), [&](const auto& kind) { return kind.name == name; });
    return found == Kinds().end() ? nullptr : &*found;
}

const AssetKind* AssetKind::OfFile(std::string_view path)
{
    const AssetKind* best = nullptr;
    std::size_t length = 0;
    // With ".json" and ".mat.json" known, "x.mat.json" takes the second. Between equal extensions
    // the kind entered first stays.
    for (const AssetKind& kind : Kinds())
        for (const std::string& extension : kind.extensions)
            if (extension.size() > length && EndsWith(path, extension))
                best = &kind, length = extension.size();
    return best;
}

} // namespace engine
