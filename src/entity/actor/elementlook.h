#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "resources/assethold.h"

class ElementEffectInfo;

/// An element's shader values on an actor's own renderer. It holds the textures that the renderer shows, and when it
/// goes the renderer has the values again that it had before.
class ElementLook
{
public:
    ~ElementLook();

    /// On the first renderer below the node; false when there is none. A texture that is missing is left out.
    bool Apply(engine::Node& node, const ElementEffectInfo& info);

private:
    engine::Ref<engine::Renderer> mElementRender;
    engine::PropertyBlock mFirstBlock;
    AssetHold mMainTexture, mChannelTexture;
};
