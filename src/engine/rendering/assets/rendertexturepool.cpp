#include "engine/rendering/assets/rendertexturepool.h"

#include "engine/input/screen.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/pipeline.h"

#include <algorithm>

namespace engine
{

namespace
{

/// For how many frames a texture stays in the pool without a user.
constexpr std::uint32_t LONGEST_WAIT = 30;
struct Waiting
{
    Ref<RenderTexture> texture;
    std::uint32_t since;
};
std::vector<Waiting> pool;
vec2 screenSize(0);

} // namespace

Ref<RenderTexture> RenderTexture::Take(const TargetInfo& info)
{
    const auto found = std::find_if(pool.begin(), pool.end(),
                                    [&](const Waiting& one) { return one.texture && one.texture->Info() == info; });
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

void DropIdleRenderTextures()
{
    // While somebody drags the window's edge, each frame leaves textures of a size that nobody will ask for again.
    const bool isResized = std::exchange(screenSize, Screen::Size()) != Screen::Size();
    const std::uint32_t longestWait = isResized ? 1 : LONGEST_WAIT;
    std::erase_if(pool,
                  [&](const Waiting& one) { return !one.texture || Pipeline::LastFrame() - one.since > longestWait; });
}

} // namespace engine
