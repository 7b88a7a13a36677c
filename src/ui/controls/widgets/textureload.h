#pragma once

#include "resources/assethold.h"

#include <unordered_map>

/// A wrapper's load of its widget's texture. Several wrappers can stand for one widget, and only the latest of their
/// loads may be shown.
class TextureLoad
{
public:
    /// The ending of a picture's stand-in of low resolution.
    static constexpr std::string_view LOW_RES_END_MARK = "_low.png";

    TextureLoad() = default;
    TextureLoad(const TextureLoad&) = delete;
    TextureLoad& operator=(const TextureLoad&) = delete;
    ~TextureLoad() { End(); }

    /// The picture in full resolution and in the current language.
    static std::string PathOf(const std::string& path);
    /// Loads a texture at once: from the resource manager, whose reference goes into `hold`, or else from the built-in
    /// resources.
    static engine::Ref<engine::Object> LoadNow(AssetHold& hold, const std::string& path, bool isFromBundle);
    /// How many widgets wait for a texture.
    static std::size_t Count() { return Latest().size(); }
    static bool IsAwaitedBy(const engine::Object& widget) { return Latest().contains(widget.InstanceId()); }
    /// The widget waits for no texture any more, whoever loads one for it.
    static void Drop(const engine::Object& widget) { Latest().erase(widget.InstanceId()); }

    void Begin(const engine::Object& widget, const std::string& path);
    /// Whether the widget waits for that path. When it does, it stops waiting.
    bool Take(const engine::Object& widget, const std::string& path);
    /// The widget stops waiting, unless another load has begun since.
    void End();

private:
    struct Awaited
    {
        std::string path;
        const TextureLoad* by;
    };

    /// What each widget waits for, by its instance id, so that no widget is kept in memory.
    static std::unordered_map<std::int32_t, Awaited>& Latest();

    std::int32_t mWidget = 0;
};
