/*
 * Adjusts the renderers, materials and textures of placed scenery. DuplicateLightmap walks two
 * node trees in step when it is created and copies where each renderer finds its light map.
 * RenderQueueSet writes one queue number into materials, at its start if ResetOnStart is set and
 * at each ResetQueue. TextureMipmapbiasChange writes its biases when Process is called.
 */
#include "effects/art/scenery.h"

#include "engine/core/fields.h"
#include "engine/rendering/assets/texture.h"
#include "script/hook.h"

namespace
{

const auto registeredDuplicateLightmap = engine::Register<DuplicateLightmap>("DuplicateLightmap");
const auto registeredRenderQueueSet = engine::Register<RenderQueueSet>("RenderQueueSet");
const auto registeredTextureMipmapbiasChange = engine::Register<TextureMipmapbiasChange>("TextureMipmapbiasChange");

void CopyLightMapPlace(const engine::Node& source, engine::Node& target)
{
    const auto* const from = source.Get<engine::MeshRenderer>();
    auto* const to = target.Get<engine::MeshRenderer>();
    if (!from || !to)
        return;
    to->lightMap = from->lightMap;
    to->lightMapArea = from->lightMapArea;
}

} // namespace

void DuplicateLightmap::Created()
{
    HOOK_VOID(this);
    copy(frome, &GetTransform());
}

void DuplicateLightmap::copy(engine::Transform* source, engine::Transform* target)
{
    HOOK_VOID(this, source, target);
    const engine::Node* const from = source ? source->GetNode() : nullptr;
    engine::Node* const to = target ? target->GetNode() : nullptr;
    // Children are matched by their position, not by name. Where the counts differ, the walk goes
    // no deeper: a root pair then gets nothing at all, while a deeper pair has already been copied
    // by the loop of its parent.
    if (!from || !to || from->ChildCount() != to->ChildCount())
        return;
    CopyLightMapPlace(*from, *to);
    for (int i = 0; i < from->ChildCount(); ++i)
    {
        CopyLightMapPlace(*from->Child(i), *to->Child(i));
        copy(&from->Child(i)->GetTransform(), &to->Child(i)->GetTransform());
    }
}

void DuplicateLightmap::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("frome", frome);
}

void RenderQueueSet::First()
{
    HOOK_VOID(this);
    if (ResetOnStart)
        ResetQueue();
}

void RenderQueueSet::ResetQueue()
{
    HOOK_VOID(this);
    // The list is built at the first reset with setChild on and then kept, so renderers that join
    // the tree later are not reached.
    if (setChild && !mChildRenderers && GetNode())
    {
        const auto found = GetNode()->GetAllBelow<engine::Renderer>();
        mChildRenderers.emplace(found.begin(), found.end());
    }
    // Without a renderer on the node this holds a single null, which the loop skips.
    const std::vector<engine::Ref<engine::Renderer>> own{Get<engine::Renderer>()};
    for (const auto& renderer : (setChild && mChildRenderers) ? *mChildRenderers : own)
        if (renderer)
            SetRenderQueue(renderer->Materials(), queue);
}

void RenderQueueSet::SetRenderQueue(const std::vector<engine::Ref<engine::Material>>& materials, int renderQueue)
{
    HOOK_VOID(this, materials, renderQueue);
    for (const auto& material : materials)
        if (material)
            material->Queue(renderQueue);
}

void RenderQueueSet::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("ResetOnStart", ResetOnStart);
    f("queue", queue);
    f("setChild", setChild);
}

void TextureMipmapbiasChange::OnAwake()
{
    HOOK_VOID(this);
    Process();
}

void TextureMipmapbiasChange::Process()
{
    HOOK_VOID(this);
    // The bias belongs to the texture, not to the material. If two entries lead to the same main
    // texture, the later one wins.
    for (const Data& entry : data)
        if (entry._mat && entry._mat->MainTexture())
            entry._mat->MainTexture()->MipBias(entry._bias);
}

void TextureMipmapbiasChange::Data::Describe(engine::Fields& f)
{
    f("_mat", _mat);
    f("_bias", _bias);
}

void TextureMipmapbiasChange::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("data", data);
}
