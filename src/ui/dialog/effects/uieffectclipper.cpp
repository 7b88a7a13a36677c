/*
 * Limits the drawing of effects to the area shared by the soft-clipping panels above them. Init
 * looks for those panels and goes on to the renderers only when there is one. InitRenders then
 * takes their materials and switches the shader keyword on, after which EachFrame writes the
 * common area into them. ResetRenders empties the material list, so EachFrame does nothing until
 * InitRenders runs again.
 */
#include "ui/dialog/effects/uieffectclipper.h"

#include "script/hook.h"

namespace
{

const auto effectClipperType = engine::Register<UIEffectClipper>("ZoDialog.UIEffectClipper").Base<engine::Component>();

} // namespace

void UIEffectClipper::Init()
{
    HOOK_VOID(this);
    if (FindClipPanel())
        InitRenders();
}

bool UIEffectClipper::FindClipPanel()
{
    HOOK(this);
    if (const engine::Node* const parent = GetNode()->Parent(); !std::exchange(mHasTryFindClipPanel, true) && parent)
        for (engine::UIPanel* const panel : parent->GetAllAbove<engine::UIPanel>(true))
            if (panel->clipping() == engine::UIPanel::Clipping::SoftClip)
                mLstClipPanel.emplace_back(panel);
    return !mLstClipPanel.empty();
}

void UIEffectClipper::InitRenders()
{
    HOOK_VOID(this);
    mMaterials.FindRenderers(GetNode(), true);
    mMaterials.TakeMaterials();
    for (const engine::Ref<engine::Material>& material : mMaterials.materials)
        material->Keyword(SHADER_KEYWORD_CLIP_AREA, true);
    EachFrame(); // the effect is drawn before the next EachFrame
}

void UIEffectClipper::ResetRenders()
{
    HOOK_VOID(this);
    for (const engine::Ref<engine::Material>& material : std::exchange(mMaterials, {}).materials)
        if (material)
            material->Keyword(SHADER_KEYWORD_CLIP_AREA, false);
}

void UIEffectClipper::EachFrame()
{
    HOOK_VOID(this);
    if (mMaterials.materials.empty())
        return;
    // The area starts unbounded and each panel can only narrow it: panels from x 0 to 100 and from
    // x 40 to 200 leave 40 to 100. Panels that have gone meanwhile are skipped.
    engine::vec2 low(std::numeric_limits<float>::lowest()), high(std::numeric_limits<float>::max());
    for (const engine::Ref<engine::UIPanel>& panel : mLstClipPanel)
        if (panel)
        {
            const engine::Corners corners = panel->worldCorners();
            low = glm::max(low, engine::vec2(corners[0]));
            high = glm::min(high, engine::vec2(corners[2]));
        }
    mClipArea = engine::vec4(low, high);
    static const engine::PropertyId CLIP_AREA("_ClipArea");
    for (const engine::Ref<engine::Material>& material : mMaterials.materials)
        if (material)
            material->Vector(CLIP_AREA, mClipArea);
}
