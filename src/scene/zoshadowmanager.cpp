/*
 * Keeps a short list of the actors that may cast a real-time shadow. Each one offered is sorted in
 * by distance, and whoever falls off the end is switched off; Update then switches on those that
 * are left and empties the list for the next round. A change of level, a new scene or a ban on
 * shadows goes through Reset, which switches the gathered actors off. Apart from this, one plane
 * is kept to catch a model's shadow.
 */
#include "scene/zoshadowmanager.h"

#include "engine/physics/collider.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "frame/zoengineroot.h"
#include "scene/environment/zolightman.h"
#include "scene/zoscene.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

ZoShadowManager::ZoShadowManager() = default;
ZoShadowManager::~ZoShadowManager() = default;

ZoShadowManager& ZoShadowManager::GetInstance()
{
    static ZoShadowManager instance;
    return instance;
}

// Settings

void ZoShadowManager::SetShadowLv(ShadowLv lv, int shadowCount, float shadowRadius)
{
    HOOK_VOID(this, lv, shadowCount, shadowRadius);
    mShadowLvl = lv;
    // Comes before the check for a pipeline, so the gathered actors are dropped even when there is
    // none. The new level is then kept, but count, radius and light stay as they were.
    Reset();
    engine::Pipeline* const pipeline = engine::Pipeline::Current();
    if (!pipeline)
        return;
    pipeline->shadowNormalBias = 0.2f;
    pipeline->shadowDepthBias = 2;
    pipeline->shadowCascades = 1;
    if (lv == ShadowLv::REALTIME_LOW || lv == ShadowLv::REALTIME_HIGH)
    {
        pipeline->shadowMapSize =
            lv == ShadowLv::REALTIME_LOW ? SHADOW_RENDER_TEXTURE_SIZE_LOW : SHADOW_RENDER_TEXTURE_SIZE_HIGH;
        mShowShadowCount = shadowCount;
        ShowShadowRadius(shadowRadius);
    }
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->LightMan().SwitchShadow(lv > ShadowLv::NONE);
}

void ZoShadowManager::SetShadowEnable(bool enable)
{
    HOOK_VOID(this, enable);
    mShadowEnable = enable;
    if (!enable)
        Reset();
}

bool ZoShadowManager::IsShowShadow() const
{
    HOOK(this);
    return mShadowEnable && mShadowLvl > ShadowLv::NONE;
}

void ZoShadowManager::OnEnterScene(bool enable)
{
    HOOK_VOID(this, enable);
    mShadowEnable = enable;
    // Applies the kept settings once more. The radius passes through its root and is squared
    // again: 225 becomes 15, then 225.
    SetShadowLv(mShadowLvl, mShowShadowCount, ShowShadowRadius());
}

void ZoShadowManager::OnLeaveScene()
{
    HOOK_VOID(this);
    SetShadowEnable(false);
}

void ZoShadowManager::SetShadowDistance(float distance)
{
    HOOK_VOID(this, distance);
    if (engine::Pipeline* pipeline = engine::Pipeline::Current())
        pipeline->shadowDistance = distance;
    mShowShadowDistance = distance;
}

float ZoShadowManager::GetCurShowShadowDistance() const
{
    HOOK(this);
    return mShowShadowDistance;
}

// The centre

void ZoShadowManager::SetShadowCenterEntity(ZoActorEntity* entity)
{
    HOOK_VOID(this, entity);
    mShadowCenterEntity = entity;
}

float ZoShadowManager::ShowShadowRadius() const
{
    return std::sqrt(mShowShadowRadiusSqr);
}

void ZoShadowManager::SetShadowRadius(float radius)
{
    HOOK_VOID(this, radius);
    ShowShadowRadius(radius);
}

float ZoShadowManager::GetShadowDistanceSrq(const engine::vec3& position) const
{
    HOOK(this, position);
    // Without a centre the result is beyond any radius. Otherwise it stays squared, to be compared
    // with ShowShadowRadiusSqr: an offset of (3, 0, 4) gives 25.
    if (!mShadowCenterEntity || !mShadowCenterEntity->InUse)
        return std::numeric_limits<float>::max();
    const engine::vec3 way = position - mShadowCenterEntity->Position();
    return glm::dot(way, way);
}

// The casters

void ZoShadowManager::InitArrShadowCaster(int size)
{
    HOOK_VOID(this, size);
    mArrShadowCaster.clear();
}

bool ZoShadowManager::AddShadowCaster(ZoActorEntity* caster)
{
    HOOK(this, caster);
    if (!caster || !IsShowShadow())
        return false;
    auto& casters = mArrShadowCaster;
    // The list must be sorted for this search. A newcomer goes behind those equally near: with a
    // count of 5 and squared distances 1, 4, 9, 16, 25, one at 9 takes index 3 and pushes out 25,
    // while one at 25 would get index 5 and is refused. A count of 0 refuses everyone.
    const auto place =
        std::ranges::upper_bound(casters, caster->SqrDistForShadow(), {}, &ZoActorEntity::SqrDistForShadow);
    if (place - casters.begin() >= mShowShadowCount)
        return false;
    casters.emplace(place, caster);
    if (std::ssize(casters) > mShowShadowCount)
    {
        // Keeps the actor alive after it has left the list, until it has been switched off.
        const engine::Ref<ZoActorEntity> farthest = std::move(casters.back());
        casters.pop_back();
        farthest->DoCastShadow(false);
    }
    return true;
}

bool ZoShadowManager::CheckCanUpdate() const
{
    HOOK(this);
    return IsShowShadow() && mShowShadowCount > 0 && !mArrShadowCaster.empty();
}

void ZoShadowManager::SwitchCasters(bool cast)
{
    // The size is read again at each step and a reference to the actor is held, so a call that
    // changes the list doesn't upset the loop.
    for (std::size_t i = 0; i < mArrShadowCaster.size(); ++i)
        engine::Ref(mArrShadowCaster[i])->DoCastShadow(cast);
    mArrShadowCaster.clear();
}

void ZoShadowManager::Update()
{
    HOOK_VOID(this);
    if (CheckCanUpdate())
        SwitchCasters(true);
}

void ZoShadowManager::ClearShadowCaster()
{
    HOOK_VOID(this);
    SwitchCasters(false);
}

void ZoShadowManager::Reset()
{
    HOOK_VOID(this);
    ClearShadowCaster();
    // Writes the kept distance to the current pipeline, which may not be the one that had it.
    SetShadowDistance(mShowShadowDistance);
}

void ZoShadowManager::Destroy()
{
    HOOK_VOID(this);
    mShadowEnable = false;
    mShadowLvl = ShadowLv::REALTIME_HIGH; // as at the first start
    mShowShadowCount = 5;
    mArrShadowCaster.clear();
    mShadowCenterEntity = nullptr;
    // The member is null before the plane goes, so the next ShowShadowPlane makes a new one.
    ZoStelletUtil::Destroy(std::exchange(mUIModelShadowReceiverPlane, nullptr));
}

// The plane

engine::Ref<engine::Node> ZoShadowManager::CreateShadowReceiverPlane()
{
    HOOK(this);
    const engine::Ref<engine::Node> plane = engine::NewPlane();
    plane->Name("_ShadowReceiverPlane");
    auto* const renderer = plane->Get<engine::Renderer>();
    renderer->SharedMaterial(
        engine::Make<engine::Material>(ZoMacroConf::GetShader(TRANSPARENT_SHADOW_RECEIVER_SHADER)));
    renderer->shadowCasting = engine::ShadowCasting::Off;
    // Without its collider the plane takes no part in physics. It outlasts a change of scene,
    // until Destroy removes it.
    ZoStelletUtil::Destroy(plane->Get<engine::Collider>());
    ZoStelletUtil::DontDestroyOnLoad(plane);
    return plane;
}

void ZoShadowManager::ShowShadowPlane(bool show, engine::Transform* parent)
{
    HOOK_VOID(this, show, parent);
    if (!mUIModelShadowReceiverPlane)
        mUIModelShadowReceiverPlane = CreateShadowReceiverPlane();
    const engine::Ref<engine::Node> plane = mUIModelShadowReceiverPlane;
    if (!plane)
        return;
    plane->Activate(show);
    engine::Transform& transform = plane->GetTransform();
    // A hidden plane has no parent, so it doesn't go when that is destroyed. Each call resets
    // position, scale and rotation, so set those of your own after it.
    transform.Parent(show ? parent : nullptr);
    TransformExtensions::SetLocalPosition(transform, engine::vec3(0));
    TransformExtensions::SetLocalScale(transform, engine::vec3(1));
    transform.LocalRotation(engine::IDENTITY);
}

void ZoShadowManager::SetShadowPlanePosition(const engine::vec3& position, bool isLocal)
{
    HOOK_VOID(this, position, isLocal);
    if (mUIModelShadowReceiverPlane && isLocal)
        TransformExtensions::SetLocalPosition(mUIModelShadowReceiverPlane->GetTransform(), position);
    else if (mUIModelShadowReceiverPlane)
        mUIModelShadowReceiverPlane->GetTransform().Position(position);
}

void ZoShadowManager::SetShadowPlaneScale(const engine::vec3& scale)
{
    HOOK_VOID(this, scale);
    if (mUIModelShadowReceiverPlane)
        mUIModelShadowReceiverPlane->GetTransform().LocalScale(scale);
}

void ZoShadowManager::SetShadowPlaneColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    // Goes to the shared render state, not to the plane, so it works before there is one.
    engine::RenderState::values.Color(UI_MODEL_SHADOW_COLOR_KEY, color);
}
