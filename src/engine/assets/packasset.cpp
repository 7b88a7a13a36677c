/*
 * Turns a source file into a bundle asset by the kind that its path picks: kinds with a pack
 * function get their JSON parsed and packed, others keep their bytes.
 */
#include "engine/assets/packasset.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/jsonpacker.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <stdexcept>

namespace engine
{

namespace
{

bool IsCompressed(std::string_view path)
{
    constexpr std::string_view EXTENSIONS[] = {".png", ".jpg", ".ogg", ".mp3", ".mp4"};
    return std::any_of(std::begin(EXTENSIONS), std::end(EXTENSIONS), [&](auto end) { return path.ends_with(end); });
}

} // namespace

BundleWriter::Asset PackAsset(std::string path, std::string source, std::string settings)
{
    const AssetKind* kind = AssetKind::OfFile(path);
    if (!kind)
        throw std::runtime_error("no kind of asset has this extension");

    BundleWriter::Asset asset;
    asset.kind = kind->name;
    if (kind->pack)
    {
        // The last two arguments make malformed JSON throw and let comments stand in it.
        const nlohmann::json json = nlohmann::json::parse(source, nullptr, true, true);
        JsonPacker packer(json);
        kind->pack(packer);
        asset.content = packer.Finish();
        // They come from a set, so each path appears once, in sorted order.
        asset.refs.assign(packer.Assets().begin(), packer.Assets().end());
    }
    else
    {
        asset.compress = !IsCompressed(path);
        asset.content = std::move(source);
    }
    // Moved only now, as the lookups above still need the path.
    asset.path = std::move(path);
    asset.settings = std::move(settings);
    return asset;
}

} // namespace engine
