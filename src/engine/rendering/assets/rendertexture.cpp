#include "engine/rendering/assets/rendertexture.h"

#include "engine/core/type.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/device.h"
#include "engine/rendering/pipeline.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredRenderTexture = Register<RenderTexture>("RenderTexture").Base<Texture>();
const auto formats =
    Enumeration::Enter<TargetFormat>({{"Device", 0}, {"Bits4", 1}, {"Bits8", 2}, {"Half", 3}, {"Depth", 4}});

/// For how many frames one waits for its next user.
constexpr std::uint32_t LONGEST_WAIT = 30;
struct Waiting
{
    Ref<RenderTexture> texture;
    std::uint32_t since;
};
std::vector<Waiting> pool;

} // namespace

Ref<RenderTexture> RenderTexture::sActive;

RenderTexture::RenderTexture(const TargetInfo& info) : mInfo(info)
{
    mInfo.width = std::max(mInfo.width, 1);
    mInfo.height = std::max(mInfo.height, 1);
    mInfo.samples = std::max(mInfo.samples, 1);
    Wrap(engine::Wrap::Clamp);
}

Ref<RenderTexture> RenderTexture::Take(const TargetInfo& info)
{
    std::erase_if(pool,
                  [](const Waiting& one) { return !one.texture || Pipeline::LastFrame() - one.since > LONGEST_WAIT; });
    const auto found =
        std::find_if(pool.begin(), pool.end(), [&](const Waiting& one) { return one.texture->Info() == info; });
    if (found == pool.end())
        return Make<RenderTexture>(info);
    const Ref<RenderTexture> texture = found->texture;
    pool.erase(found);
    return texture;
}

void RenderTexture::GiveBack(RenderTexture* texture)
{
    const auto isIt = [&](const Waiting& one) { return one.texture == texture; };
    if (texture && !texture->IsDestroyed() && std::none_of(pool.begin(), pool.end(), isIt))
        pool.push_back({texture, Pipeline::LastFrame()});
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
