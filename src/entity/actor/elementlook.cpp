/*
 * Writes the numbers and textures of an element into the property block of one renderer, and puts
 * the first block back on destruction. The renderer is chosen by the first Apply that finds one
 * and is kept for later calls.
 */
#include "entity/actor/elementlook.h"

#include "effects/material/zomaterialutil.h"
#include "foundation/nodes/zostelletutil.h"
#include "model/elementeffectinfo.h"

namespace
{

void ShowElementTexture(engine::PropertyBlock& block, engine::PropertyId id, const std::string& path, AssetHold& shown)
{
    AssetHold wanted;
    if (path.empty() || !engine::Cast<engine::Texture>(wanted.Load(path)))
        return;
    // The block gets the new texture before the old hold is replaced. A failed load changes
    // neither.
    block.Texture(id, wanted.Get<engine::Texture>());
    shown = std::move(wanted);
}

} // namespace

ElementLook::~ElementLook()
{
    if (mElementRender)
        mElementRender->Block(mFirstBlock);
}

bool ElementLook::Apply(engine::Node& node, const ElementEffectInfo& info)
{
    if (!mElementRender)
    {
        // Not that of an effect, which may hang on the actor by now and is only lent.
        const std::vector<engine::Renderer*> renderers = ZoStelletUtil::GetStelletRenderer(&node);
        if (renderers.empty())
            return false;
        mElementRender = renderers.front();
        // Saved before the first write, as the destructor needs the untouched block.
        mFirstBlock = mElementRender->Block();
    }
    engine::PropertyBlock block = mElementRender->Block();
    info.WriteNumbers(block);
    ShowElementTexture(block, ZoMaterialUtil::Property_MainTexID, info.TexturePathName, mMainTexture);
    ShowElementTexture(block, ZoMaterialUtil::Property_ChannelTexID, info.TextureNBPathName, mChannelTexture);
    mElementRender->Block(std::move(block));
    return true;
}
