#pragma once

#include "engine/widgets/uipanel.h"
#include "ui/dialog/effects/effectmaterials.h"

/// Tells the shaders of the effects below its node where the clipping panels above it end.
class UIEffectClipper : public engine::Component
{
public:
    static constexpr char SHADER_KEYWORD_CLIP_AREA[] = "CLIP_AREA";

    void Init();
    /// Finds the clipping panels above the node, in the first call only; false when there are none.
    bool FindClipPanel();
    void InitRenders();
    /// Switches the clipping off in the materials, since the pool may lend the instance to another place.
    void ResetRenders();

    void EachFrame();

private:
    std::vector<engine::Ref<engine::UIPanel>> mLstClipPanel;
    EffectMaterials mMaterials;
    engine::vec4 mClipArea{0}; // left, bottom, right, top in the world
    bool mHasTryFindClipPanel = false;
};
