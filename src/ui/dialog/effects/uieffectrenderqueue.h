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
    /// Numbers the materials' queues from `first` on. An opaque material keeps its own queue, but uses up a number.
    void SetRenderQueue(int first);

    void First();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    EffectMaterials mMaterials;
};
