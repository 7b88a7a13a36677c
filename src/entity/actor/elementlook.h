#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "resources/assethold.h"

class ElementEffectInfo;

/// Shows the look of an element (such as fire) on an actor's own renderer, by shader values. It holds the textures for
/// that. When it is destroyed, the renderer gets its earlier values back.
class ElementLook
{
public:
    ~ElementLook();

    /// Writes the values to the first renderer below the node. False when there is none. A missing texture is left out.
    bool Apply(engine::Node& node, const ElementEffectInfo& info);

private:
    engine::Ref<engine::Renderer> mElementRender;
    engine::PropertyBlock mFirstBlock;
    AssetHold mMainTexture, mChannelTexture;
};
