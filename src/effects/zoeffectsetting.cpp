/*
 * Runs the life time of one effect and lets its particles be born on a renderer of its owner. Init
 * starts the clock, the manager's Tick advances it, and at the end InvokeCallback tells the user
 * of the effect. SetSpecialParticleRender changes the emission shapes after saving them, and Reset
 * puts them back for the next user. OnRelease drops the handler and the animators.
 */
#include "effects/zoeffectsetting.h"

#include "diagnostics/zologman.h"
#include "effects/zoeffectsettingmanager.h"
#include "engine/animation/animator.h"
#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "script/hook.h"

using engine::EmissionKind;
using engine::Ref;

namespace
{

const auto settingRegistered = engine::Register<ZoEffectSetting>("ZoEffectSetting").Base<engine::Component>();

std::string NamesOfSystems(const std::vector<Ref<engine::ParticleSystem>>& systems)
{
    std::string names;
    for (const Ref<engine::ParticleSystem>& system : systems)
        if (system)
            names += (names.empty() ? "" : ", ") + system->Name();
    return names;
}

} // namespace

/// How a particle system that now emits from a renderer did so before.
struct ZoEffectSetting::LentShape
{
    Ref<engine::ParticleSystem> system;
    // The whole shape is kept, so restoring it brings back the emission kind and both renderer
    // references at once.
    engine::EmissionShape own;
};

// Both are defined here because the vector of LentShape needs the complete type, which the header
// only declares.
ZoEffectSetting::ZoEffectSetting() = default;
ZoEffectSetting::~ZoEffectSetting() = default;

void ZoEffectSetting::Init(EffectLV lv)
{
    HOOK_VOID(this, lv);
    JoinManager(); // its time also runs on a node that has never been shown
    Enable(true);
    mIsEnableTick = true;
    curTime = 0;
    level = lv;
    mIsCallbackInvoked = false;
    // Written as a negation, the test also catches a life time that is not a number. The setting
    // then stays without an automatic end until AutoDestory is set again.
    if (!(LifeTime > 0))
        AutoDestory = false;
}

void ZoEffectSetting::Tick()
{
    HOOK_VOID(this);
    if (!mIsEnableTick || !AutoDestory || !GetNode() || !engine::Application::isPlaying)
        return;
    curTime += engine::Time::Frame();
    // With a LifeTime of 2 and frames of 0.5, the fourth tick reaches 2 and goes on to the end.
    if (curTime < LifeTime)
        return;
    // The clock is stopped before the callback, so a handler that calls Init again starts a new
    // life time that is not switched off afterwards.
    Enable(false);
    mIsEnableTick = false;
    InvokeCallback();
}

void ZoEffectSetting::InvokeCallback()
{
    HOOK_VOID(this);
    // The flag is set before the handler runs, so a nested call returns at once. Init and
    // OnRelease clear it.
    if (std::exchange(mIsCallbackInvoked, true))
        return;
    OnDestroyHandler();
}

void ZoEffectSetting::PlayAnimators()
{
    HOOK_VOID(this);
    // Animators that are gone, not initialised or without a controller are passed over.
    for (std::size_t i = 0; i < animators.size(); ++i)
        if (const Ref<engine::Animator> animator = animators[i];
            animator && animator->IsInitialised() && animator->Controller())
        {
            animator->Play(animator->CurrentState(0).pathHash, 0, 0);
            animator->Update(0); // the first pose shows at once, also late in a frame
        }
}

void ZoEffectSetting::SetSpecialParticleRender(engine::Renderer* render)
{
    HOOK_VOID(this, render);
    if (!render || dynamicSet.empty())
        return ZoLogMan::LogError({"zoeffectsetting SetSpecialParticleRender error! render: ",
                                   render ? render->Name() : "", " dynamicSet: ", NamesOfSystems(dynamicSet)});

    // The exact type is compared, which makes the static_cast below valid. For any other renderer
    // the dynamic_cast gives null unless it is a MeshRenderer.
    const bool isSkinned = typeid(*render) == typeid(engine::SkinnedMeshRenderer);
    for (const Ref<engine::ParticleSystem>& system : dynamicSet)
    {
        if (!system)
            continue;
        engine::EmissionShape& shape = system->shape;
        // The shape is saved only the first time. A second call would otherwise store the lent
        // shape as the system's own, and Reset could not bring back the original.
        if (std::ranges::find(mLentShapes, system, &LentShape::system) == mLentShapes.end())
            mLentShapes.push_back({system, shape});
        shape.kind = isSkinned ? EmissionKind::SkinnedMeshRenderer : EmissionKind::MeshRenderer;
        if (isSkinned)
            shape.skinnedMeshRenderer = static_cast<engine::SkinnedMeshRenderer*>(render);
        else
            shape.meshRenderer = dynamic_cast<engine::MeshRenderer*>(render);
    }
}

void ZoEffectSetting::ForgetSpecialParticleRender()
{
    HOOK_VOID(this);
    // The saved shapes stay in the list, so Reset can still restore them, and another renderer can
    // be set before that.
    for (const LentShape& lent : mLentShapes)
        if (lent.system)
        {
            lent.system->shape.skinnedMeshRenderer = nullptr;
            lent.system->shape.meshRenderer = nullptr;
        }
}

void ZoEffectSetting::Reset()
{
    HOOK_VOID(this);
    // The list is emptied in the same step, so a second Reset does not write old shapes over newer
    // changes.
    for (const LentShape& lent : std::exchange(mLentShapes, {}))
        if (lent.system)
            lent.system->shape = lent.own;
    IsFixedRotation = mIsFixedInAsset;
}

void ZoEffectSetting::OnRelease()
{
    HOOK_VOID(this);
    OnDestroyHandler = nullptr;
    // The list is filled only in Created, so PlayAnimators has nothing to restart after this.
    animators.clear();
    level = EffectLV::NORMAL;
    curTime = 0;
    mIsCallbackInvoked = false;
}

void ZoEffectSetting::Created()
{
    HOOK_VOID(this);
    JoinManager();
    const auto below = GetNode()->GetAllBelow<engine::Animator>(true);
    animators.assign(below.begin(), below.end());
}

void ZoEffectSetting::JoinManager()
{
    // Init and Created both come here, in either order. Joining twice would tick the setting twice
    // a frame and halve its life time.
    if (!std::exchange(mHasJoined, true))
        ZoEffectSettingManager::Instance()->AddEffectSetting(this);
}

void ZoEffectSetting::Enabled()
{
    HOOK_VOID(this);
    PlayAnimators();
}

void ZoEffectSetting::Destroyed()
{
    HOOK_VOID(this);
    // Existing is used because Instance would create a new manager just to remove something from
    // it.
    if (ZoEffectSettingManager* manager = ZoEffectSettingManager::Existing())
        manager->RemoveObject(this);
    OnRelease();
}

void ZoEffectSetting::Describe(engine::Fields& f)
{
    f("dynamicSet", dynamicSet);
    f("AutoDestory", AutoDestory);
    f("LifeTime", LifeTime);
    f("IsFixedRotation", IsFixedRotation);
    // The asset's value is noted only on reading, so Reset returns to it even if IsFixedRotation
    // has been changed since.
    if (f.IsReading())
        mIsFixedInAsset = IsFixedRotation;
}
