/*
 * Creates render textures, reuses them through a small pool and copies between textures on the
 * device. Take removes a texture from the pool, so it has one user until GiveBack returns it.
 */
#include "engine/rendering/rendertexture.h"

#include "engine/core/type.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/device.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registered = Register<RenderTexture>("RenderTexture").Base<Texture>();
const auto formats =
    Enumeration::Enter<TargetFormat>({{"Device", 0}, {"Bits4", 1}, {"Bits8", 2}, {"Half", 3}, {"Depth", 4}});

/// How many may wait for their next user.
constexpr std::size_t LARGEST_POOL = 16;
std::vector<Ref<RenderTexture>> pool;

} // namespace

Ref<RenderTexture> RenderTexture::sActive;

RenderTexture::RenderTexture(const TargetInfo& info) : mInfo(info)
{
    // A size or sample count of 0 or less becomes 1.
    mInfo.width = std::max(mInfo.width, 1);
    mInfo.height = std::max(mInfo.height, 1);
    mInfo.samples = std::max(mInfo.samples, 1);
    Wrap(engine::Wrap::Clamp);
}

Ref<RenderTexture> RenderTexture::Take(const TargetInfo& info)
{
    // Empty references have to go first, because the search looks into each texture.
    std::erase_if(pool, [](const auto& texture) { return !texture; });
    const auto found = std::find_if(pool.begin(), pool.end(), [&](const auto& t) { return t->Info() == info; });
    if (found == pool.end())
        return Make<RenderTexture>(info);
    // This reference is taken before the erase drops the pool's own.
    const Ref<RenderTexture> texture = *found;
    pool.erase(found);
    return texture;
}

void RenderTexture::GiveBack(RenderTexture* texture)
{
    // A texture that was entered twice could be handed to two users at once.
    if (!texture || texture->IsDestroyed() || std::find(pool.begin(), pool.end(), texture) != pool.end())
        return;
    // A full pool drops the texture that has waited longest, at the front.
    if (pool.size() == LARGEST_POOL)
        pool.erase(pool.begin());
    pool.push_back(texture);
}

void RenderTexture::Copy(Texture* source, RenderTexture* destination, Material* material, int pass)
{
    Device* device = Device::Current();
    // Without a device the copy is skipped and the destination stays as it is.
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
