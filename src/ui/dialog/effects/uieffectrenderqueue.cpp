/*
 * Gives the materials of one renderer, or of the renderers found from its node, rising render
 * queues that start at a set number. ResetQueue gathers the renderers, takes their materials and
 * has SetRenderQueue number them.
 */
#include "ui/dialog/effects/uieffectrenderqueue.h"

#include "engine/core/fields.h"
#include "engine/services/text.h"
#include "script/hook.h"

namespace
{

const auto effectRenderQueueType =
    engine::Register<UIEffectRenderQueue>("ZoDialog.UIEffectRenderQueue").Base<engine::Component>();

} // namespace

bool UIEffectRenderQueue::ResetQueue(bool forceReset)
{
    HOOK(this, forceReset);
    if (!includeChildren)
        mMaterials.renderers = {Get<engine::Renderer>()};
    else if (forceReset || Changed())
        mMaterials.FindRenderers(GetNode(), false);
    if (mMaterials.renderers.empty())
        return false;
    mMaterials.TakeMaterials();
    SetRenderQueue(queue);
    return true;
}

bool UIEffectRenderQueue::Changed() const
{
    HOOK(this);
    return mMaterials.Changed();
}

void UIEffectRenderQueue::SetRenderQueue(int first)
{
    HOOK_VOID(this, first);
    mMaterials.SortByQueue();
    double next = first;
    for (const engine::Ref<engine::Material>& material : mMaterials.materials)
    {
        // Materials below the limit keep their queue but still use up a number: from 3000, one
        // such material followed by two others gives 3001 and 3002.
        if (material->Queue() >= TRANSPARENT_RENDER_QUEUE_MIN)
            material->Queue(engine::ToInt<int>(next));
        ++next;
    }
}

void UIEffectRenderQueue::First()
{
    HOOK_VOID(this);
    if (ResetOnStart)
        ResetQueue(true);
}

void UIEffectRenderQueue::Destroyed()
{
    HOOK_VOID(this);
    mMaterials.DestroyMaterials(false);
}

void UIEffectRenderQueue::Describe(engine::Fields& f)
{
    f("ResetOnStart", ResetOnStart);
    f("queue", queue);
    f("includeChildren", includeChildren);
}
