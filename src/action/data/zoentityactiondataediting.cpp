/*
 * Answers the editor's questions about an action: its model's name, the length and looping of a
 * clip, and the animator layers of its animation elements. Clip questions go to the bound bar when
 * there is one; otherwise StateOf finds the animation state through the model that was set
 * directly. Layers are not kept in the elements: they are read from and written to the model's
 * animation states, found by clip name, so a change here changes the model's data.
 */
#include "action/data/zoentityactiondata.h"

#include "action/data/zoactionanimationdata.h"
#include "action/zologicactionbar.h"
#include "engine/animation/clip.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zomodeldata.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

std::string ZoEntityActionData::GetModName() const
{
    HOOK(this);
    return mModel ? mModel->GetModName() : "";
}

void ZoEntityActionData::InitClass(ZoLogicActionBar* bar)
{
    HOOK_VOID(this, bar);
    // The action holds the bar's shared link instead of the bar itself, so ActionBar() gives null
    // once the bar has emptied the link. A null bar unbinds the action.
    mBar = bar ? bar->Link() : nullptr;
}

void ZoEntityActionData::SetDirty()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoLogicActionBar> bar = ActionBar())
        bar->SetDirty();
}

ZoAnimationStateData* ZoEntityActionData::StateOf(const std::string& clipName) const
{
    // A bound bar decides alone: if its OwnerModel() is null, mModel is not tried. A null at any
    // step below ends in a null state, which callers must expect.
    const ZoEntityModel* const model = ActionBar() ? ActionBar()->OwnerModel() : mModel;
    const ZoModelData* const file = model ? model->ModelData() : nullptr;
    const auto* const animations = file ? file->GetModelData<ZoAnimationData>() : nullptr;
    return animations ? animations->GetAnimStateDataByClipName(clipName) : nullptr;
}

float ZoEntityActionData::GetAnimTimeByAnimName(const std::string& name) const
{
    HOOK(this, name);
    if (ActionBar())
        return ActionBar()->GetAnimTimeByAnimName(name);
    const auto clip = ZoLogicActionBar::ClipInEditor(StateOf(name));
    return clip ? clip->Length() : 0;
}

bool ZoEntityActionData::IsAnimLoopOfAnimName(const std::string& name) const
{
    HOOK(this, name);
    if (ActionBar())
        return ActionBar()->IsAnimLoopOfAnimName(name);
    const auto clip = ZoLogicActionBar::ClipInEditor(StateOf(name));
    return clip && clip->isLooping;
}

std::vector<ZoAnimatorLayer> ZoEntityActionData::GetAnimLayers() const
{
    HOOK(this);
    // The result is packed: elements of other kinds, and animations without a state, add no entry.
    // Its indexes are therefore not those of LstData.
    std::vector<ZoAnimatorLayer> layers;
    for (const auto& record : LstData)
        if (const auto* animation = record->As<ZoActionAnimationData>())
            if (const ZoAnimationStateData* state = StateOf(animation->Animation()))
                layers.push_back(state->GetAnimLayer());
    return layers;
}

void ZoEntityActionData::SetAnimLayers(const std::vector<ZoAnimatorLayer>& layers)
{
    HOOK_VOID(this, layers);
    // Here the index counts elements, not animations. With a sound at 0 and an animation at 1, the
    // animation gets layers[1] and layers[0] is ignored. The shorter list sets the end.
    for (std::size_t i = 0; i < std::min(LstData.size(), layers.size()); ++i)
        if (const auto* animation = LstData[i]->As<ZoActionAnimationData>())
            if (ZoAnimationStateData* state = StateOf(animation->Animation()))
                state->SetAnimLayer(layers[i]);
}
