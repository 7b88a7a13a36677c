/*
 * Shows pictures in UI widgets: sprites from the main atlas, and pictures read from a file or
 * downloaded by URL. A download runs as a coroutine, so the widget can be destroyed or asked for
 * another picture meanwhile. awaitedPictures therefore notes for each waiting widget the URL it
 * last asked for, and a finished download is shown just if that note still stands. Downloaded
 * textures stay in a cache by URL and are shared between widgets.
 */
#include "ui/tools/zouitools.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "engine/web/webrequest.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hooksteps.h"
#include "ui/controls/widgets/textureload.h"
#include "ui/dialog/shared/uiatlasman.h"

#include <unordered_map>

namespace
{

constexpr std::size_t LARGEST_DOWNLOAD = 64 << 20;

std::unordered_map<std::string, engine::Ref<engine::Texture2D>> msWwwTextureCache;
// The frame lets ForgetTextureFromUrl spare a request made in the same frame in which it is
// called.
struct AwaitedPicture
{
    std::string url;
    int frame; // in which it was asked for
};
/// What each widget waits for, by its instance id.
std::unordered_map<std::int32_t, AwaitedPicture> awaitedPictures;

/// The texture for a picture's bytes; null for bytes that are no picture.
engine::Ref<engine::Texture2D> DecodedTexture(std::string_view bytes)
{
    auto picture = engine::Picture::Decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
    return picture ? engine::Make<engine::Texture2D>(std::move(*picture)) : nullptr;
}

engine::Texture2D* DownloadedPicture(const std::string& url)
{
    const auto known = msWwwTextureCache.find(url);
    // An entry whose texture has been destroyed also gives null, so the picture is loaded again.
    return known != msWwwTextureCache.end() ? known->second.Get() : nullptr;
}

engine::Steps DownloadPicture(std::string url)
{
    const auto request = engine::Make<engine::WebRequest>(url);
    const engine::RequestOfSteps ownRequest(request);
    request->AllowOnlyWeb();
    request->AtMost(LARGEST_DOWNLOAD);
    request->Send();
    co_await engine::Ref<engine::Operation>(request);
    // Another widget may have loaded the same URL during the wait; the first texture stays, so
    // both show the same one.
    if (DownloadedPicture(url))
        co_return;
    if (const engine::Ref<engine::Texture2D> picture = DecodedTexture(request->Text()))
        msWwwTextureCache[url] = picture;
}

engine::Steps ShowDownloaded(std::string url, engine::Ref<engine::UITexture> texture)
{
    if (!texture || url.empty())
        co_return;
    // The id is taken before the wait, since the widget may be gone after it and its note must
    // still be removed.
    const std::int32_t widget = texture->InstanceId();
    awaitedPictures[widget] = {url, engine::Time::FrameNumber()};
    if (!DownloadedPicture(url))
        co_await DownloadPicture(url);
    const auto awaited = awaitedPictures.find(widget);
    // If a widget asks for A and then B, the end of A finds the note for B and leaves the widget
    // alone. A missing note means that the request was forgotten or already served.
    if (awaited == awaitedPictures.end() || awaited->second.url != url)
        co_return;
    awaitedPictures.erase(awaited);
    if (!texture)
        co_return;
    texture->mainTexture(DownloadedPicture(url));
    if (!texture->mainTexture())
        co_return;
    TextureLoad::Drop(*texture); // a stand-in that is still loading comes too late now
    if (texture->IsUpdateRect())
        texture->Enable(true); // it is off until the stand-in is there
}

} // namespace

void ZoUITools::SnapSprite(engine::UISprite* sprite, bool keepScale)
{
    HOOK_VOID(sprite, keepScale);
    const engine::UISpriteData* const entry = sprite && sprite->GetNode() ? sprite->GetAtlasSprite() : nullptr;
    if (!entry)
        return;
    const vec3 scale = sprite->GetTransform().LocalScale();
    sprite->SetDimensions(entry->width, entry->height);
    sprite->MarkAsChanged();
    sprite->MakePixelPerfect();
    if (keepScale)
        TransformExtensions::SetLocalScale(sprite->GetTransform(), scale);
}

void ZoUITools::SnapTexure(engine::UITexture* texture)
{
    HOOK_VOID(texture);
    const engine::Texture* const picture = texture ? texture->mainTexture() : nullptr;
    if (!picture)
        return;
    texture->SetDimensions(picture->Width(), picture->Height());
    texture->MarkAsChanged();
}

void ZoUITools::SetSpriteName(engine::UISprite* sprite, const std::string& spriteName, SpriteSetType resizeType)
{
    HOOK_VOID(sprite, spriteName, resizeType);
    if (!sprite || spriteName.empty())
        return;
    engine::UIAtlas* const atlas = UIAtlasMan::Instance().GetMainAltas();
    // This must be compared before the atlas is set, or it would be false every time.
    const bool isOtherAtlas = sprite->atlas() != atlas;
    sprite->atlas(atlas);
    sprite->spriteName(atlas ? spriteName : "");
    if (resizeType == SpriteSetType::Always || (resizeType == SpriteSetType::ResizeIfAtlasChanged && isOtherAtlas))
        SnapSprite(sprite, false);
}

engine::Ref<engine::Texture2D> ZoUITools::GetPictureByURL(const std::string& url)
{
    HOOK(url);
    if (url.empty())
        return nullptr;
    try
    {
        if (const engine::Ref<engine::Texture2D> texture = DecodedTexture(engine::File::ReadAll(url)))
            return texture;
        // Caught just below, so a file that is no picture is logged with its path and gives null.
        throw std::runtime_error("the file is no picture");
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"CaptureByPath url=", url, " exception:", exception.what()});
        return nullptr;
    }
}

engine::Steps ZoUITools::LoadTextureFromUrl(std::string url, engine::Ref<engine::UITexture> texture)
{
    HOOK(url, texture);
    return ShowDownloaded(std::move(url), std::move(texture));
}

void ZoUITools::ForgetTextureFromUrl(const engine::UITexture* texture, bool alsoNew)
{
    HOOK_VOID(texture, alsoNew);
    // Removing the note does not stop the download: its picture can still reach the cache, but
    // ShowDownloaded finds no note and leaves the widget alone.
    const auto awaited = texture ? awaitedPictures.find(texture->InstanceId()) : awaitedPictures.end();
    if (awaited != awaitedPictures.end() && (alsoNew || awaited->second.frame != engine::Time::FrameNumber()))
        awaitedPictures.erase(awaited);
}
