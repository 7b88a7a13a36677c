#pragma once

#include "engine/core/node.h"

#include <optional>

/// The way from a chain effect to the beam on its node, which may still be loading.
template <class Beam, class Param>
class BeamLink
{
public:
    /// None until a start has found it.
    Beam* Script() const { return mScript; }

    void Begin(const engine::Node* node, const Param& param)
    {
        mParam = param;
        BeginIfAsked(node);
    }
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
    std::optional<Param> mParam; // of the last start
    engine::Ref<Beam> mScript;
};
