#pragma once

#include "engine/widgets/uipanel.h"
#include "ui/dialog/effects/effectmaterials.h"

/// Tells the shaders of the effects below its node where the clipping panels above it end.
class UIEffectClipper : public engine::Component
{
public:
    static constexpr char SHADER_KEYWORD_CLIP_AREA[] = "CLIP_AREA";

    void Init();
    /// Looks only once.
    bool FindClipPanel();
    void InitRenders();
    /// So that a pooled instance is not clipped elsewhere.
    void ResetRenders();

    void EachFrame();

private:
    std::vector<engine::Ref<engine::UIPanel>> mLstClipPanel;
    EffectMaterials mMaterials;
    engine::vec4 mClipArea{0}; // left, bottom, right, top in the world
    bool mHasTryFindClipPanel = false;
};
