#pragma once

#include "ui/dialog/effects/effectmaterials.h"

/// Gives the transparent materials of its node fixed render queues.
class UIEffectRenderQueue : public engine::Component
{
public:
    static constexpr int TRANSPARENT_RENDER_QUEUE_MIN = 3000;

    bool ResetOnStart = true;
    int queue = 2000;
    bool includeChildren = false;

    bool ResetQueue(bool forceReset);
    bool Changed() const;
    /// One after the other; an opaque material keeps its queue, but takes up a place.
    void SetRenderQueue(int first);

    void First();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    EffectMaterials mMaterials;
};
