/*
 * Gathers the effects of one camera that share an injection point and draws them one after
 * another. SetupComponents must come first, as it fills the list and the mask, then Setup names
 * the targets. Execute records the commands through Write and forgets all of this again, so both
 * calls are needed anew for each frame.
 */
#include "camera/postfx/zoimageeffectrenderpass.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/rendering/camera.h"
#include "script/hook.h"

ZoImageEffectRenderPass::ZoImageEffectRenderPass(std::string tag, ZoImageEffectInjectionPoint injectionPoint)
    : profilerTag(std::move(tag)), mInjectionPoint(injectionPoint)
{
    point = injectionPoint == ZoImageEffectInjectionPoint::AfterOpaqueAndSky ? engine::PassPoint::AfterOpaque
                                                                             : engine::PassPoint::BeforePostProcessing;
}

bool ZoImageEffectRenderPass::SetupComponents(engine::Camera* camera)
{
    HOOK(this, camera);
    activeComponents.clear();
    mask = 0;
    const auto found = ZoImageEffect::CAMERA_IMAGE_EFFECT_DIC.find(camera);
    if (found == ZoImageEffect::CAMERA_IMAGE_EFFECT_DIC.end())
        return false;
    std::ranges::copy_if(found->second, std::back_inserter(activeComponents),
                         [this](const auto& effect) { return effect && effect->InjectionPoint == mInjectionPoint; });
    // Setup also reaches effects that are off. IsActive is asked only afterwards, so the filter
    // sees whatever Setup has changed.
    for (std::size_t i = 0; i < activeComponents.size(); ++i)
        activeComponents[i]->Setup(camera);
    std::erase_if(activeComponents, [](const auto& effect) { return !effect->IsActive(); });

    // Lower numbers draw first. Effects with equal numbers keep their order from the camera's
    // list, which is why the sort has to be stable.
    const auto order = [](const auto& effect) { return effect->OrderInPass(); };
    if (!std::ranges::is_sorted(activeComponents, {}, order)) // sorting allocates
        std::ranges::stable_sort(activeComponents, {}, order);
    // One bit for each active effect: numbers 2 and 5 give 4 + 32 = 36. CanRender reads from this
    // which others are active in the same pass.
    for (const auto& effect : activeComponents)
        mask |= 1 << effect->Mask();
    return !activeComponents.empty();
}

void ZoImageEffectRenderPass::Setup(const engine::TargetId& from, const engine::TargetId& to)
{
    HOOK_VOID(this, from, to);
    source = from;
    destination = to;
}

void ZoImageEffectRenderPass::Execute(engine::RenderContext& context, const engine::FrameData& frame)
{
    HOOK_VOID(this, context, frame);
    // Write copies its temporary target back without asking whether a lone effect drew into it, so
    // this check must come first. If no effect can draw, the destination keeps its picture.
    if (std::ranges::any_of(activeComponents, [this](const auto& effect) { return effect->CanRender(mask); }))
    {
        engine::CommandList& list = engine::CommandList::Take(profilerTag);
        Write(list, frame);
        context.Execute(list);
        engine::CommandList::GiveBack(list);
    }
    activeComponents.clear();
    source = destination = {};
}

void ZoImageEffectRenderPass::Write(engine::CommandList& list, const engine::FrameData& frame)
{
    static const engine::PropertyId tempRT0 = "_TemporaryRenderTexture0", tempRT1 = "_TemporaryRenderTexture1";
    const engine::TargetInfo plain{frame.target.width, frame.target.height, 0, frame.target.format};
    const bool isAlone = activeComponents.size() == 1;
    engine::TargetId current = tempRT0, other = tempRT1;

    list.Allocate(tempRT0, plain);
    // A lone effect reads the source directly, which saves a copy and the second target. No other
    // effect can hold it back, so 0 serves as its mask.
    if (isAlone)
        activeComponents.front()->Render(list, frame, source, current, 0);
    else
    {
        // `current` holds the newest picture. With two effects the path is source to RT0, RT0 to
        // RT1, RT1 to RT0, and RT0 is copied out. An effect that may not draw must not swap
        // either, or the target without the newest picture would become the current one.
        list.Allocate(tempRT1, plain);
        list.Copy(source, current);
        for (const auto& effect : activeComponents)
            if (effect->CanRender(mask))
            {
                effect->Render(list, frame, current, other, mask);
                std::swap(current, other);
            }
    }
    list.Copy(current, destination);
    list.Release(tempRT0);
    if (!isAlone)
        list.Release(tempRT1);
}
