#pragma once

#include "engine/core/node.h"

#include <optional>

/// Connects a chain effect with the component on its node that draws the beam. The node may still be loading.
template <class Beam, class Param>
class BeamLink
{
public:
    /// The component that draws the beam; null until a start has found it.
    Beam* Script() const { return mScript; }

    void Begin(const engine::Node* node, const Param& param)
    {
        mParam = param;
        BeginIfAsked(node);
    }
    /// To be called when the node has loaded: starts the beam if Begin was called before that.
    void BeginIfAsked(const engine::Node* node)
    {
        if (!node || !mParam)
            return;
        if (!mScript)
            mScript = node->Get<Beam>();
        if (mScript)
            mScript->Begin(*mParam);
    }
    void Update(const Param& param)
    {
        if (mScript)
            mScript->UpdateInfo(param);
    }

private:
    std::optional<Param> mParam; // the parameters of the last start
    engine::Ref<Beam> mScript;
};
