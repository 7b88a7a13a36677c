/*
 * Keeps a render target's description within limits, reads and writes it as fields, and draws one
 * texture over another through a borrowed command list. The constructor and Describe both change
 * the description through Info, which also drops the device's memory, so that no memory of an
 * older size or format stays in use.
 */
#include "engine/rendering/assets/rendertexture.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/device.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredRenderTexture = Register<RenderTexture>("RenderTexture").Base<Texture>();
const bool enteredRenderTexture = AssetKind::Enter<RenderTexture>("render texture", {".rendertexture"});
const auto formats =
    Enumeration::Enter<TargetFormat>({{"Device", 0}, {"Bits4", 1}, {"Bits8", 2}, {"Half", 3}, {"Depth", 4}});

} // namespace

Ref<RenderTexture> RenderTexture::sActive;

RenderTexture::RenderTexture(const TargetInfo& info)
{
    Info(info);
    Wrap(engine::Wrap::Clamp);
}

// A width of 0 becomes 1 and one of 20000 becomes 16384; depth bits, format and mipmaps are taken
// as they come.
void RenderTexture::Info(const TargetInfo& info)
{
    constexpr int LARGEST_SIDE = 16384;
    mInfo = info;
    mInfo.width = std::clamp(info.width, 1, LARGEST_SIDE);
    mInfo.height = std::clamp(info.height, 1, LARGEST_SIDE);
    mInfo.samples = std::max(info.samples, 1);
    Release();
}

void RenderTexture::Describe(Fields& f)
{
    Texture::Describe(f);
    // The fields work on a copy, so that Info runs, and the content is lost, only when a value has
    // really changed.
    TargetInfo info = mInfo;
    f("width", info.width);
    f("height", info.height);
    f("depthBits", info.depthBits);
    f("format", info.format);
    f("samples", info.samples);
    f("mipMaps", info.hasMipMaps);
    if (info != mInfo)
        Info(info);
}

void RenderTexture::Copy(Texture* source, RenderTexture* destination, Material* material, int pass)
{
    Device* device = Device::Current();
    if (!device)
        return;
    CommandList& list = CommandList::Take("Copy");
    if (material)
        list.Draw(source, destination, *material, pass);
    else
        list.Copy(source, destination);
    device->Run(list);
    CommandList::GiveBack(list);
}

} // namespace engine
