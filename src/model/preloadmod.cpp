/*
 * Loads a character through the actor pool and, if it stands for the player, dresses it like the
 * player. LoadModel and LoadModelForEditor both go through Load, which gives back the former
 * entity and sends a request; OnModelLoaded takes the answer, dresses the entity, removes the
 * placeholders and reports through Finish. SetHostPlayerInfo must be called before the load, which
 * reads the path and the looks from its fields. The answer may come while the pool is still being
 * called, so the flags are set before each call that leads outside.
 */
#include "model/preloadmod.h"

#include "engine/core/fields.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/zoentitymodel.h"

namespace
{

const auto preLoadModRegistered = engine::Register<PreLoadMod>("PreLoadMod");

engine::Ref<FashionDyeingInfo> HostDye(SkinModelType slot, int count, const engine::Color& first,
                                       const engine::Color& second)
{
    return count == 0 ? nullptr : engine::Make<FashionDyeingInfo>(slot, count, first, second);
}

} // namespace

PreLoadMod::PreLoadMod() = default;
PreLoadMod::~PreLoadMod() = default;

void PreLoadMod::SetHostPlayerInfo(const std::string& modPath, ZoActorEntity* entity, const std::string& skinPath,
                                   const std::string& headPath, int bodyCount, const engine::Color& bodyColor1,
                                   const engine::Color& bodyColor2, int headCount, const engine::Color& headColor1,
                                   const engine::Color& headColor2)
{
    HOOK_VOID(this, modPath, entity, skinPath, headPath, bodyCount, bodyColor1, bodyColor2, headCount, headColor1,
              headColor2);
    mHostModPath = modPath;
    mHostEntity = entity;
    mHostSkinPath = skinPath;
    mHostHeadPath = headPath;
    mHostBodyFashionDyeingInfo = HostDye(SkinModelType::Body, bodyCount, bodyColor1, bodyColor2);
    mHostHeadFashionDyeingInfo = HostDye(SkinModelType::Head, headCount, headColor1, headColor2);
}

void PreLoadMod::LoadModel(bool sync, bool hasShadow)
{
    HOOK_VOID(this, sync, hasShadow);
    // Both fields are set before Load, since a load that is answered at once reads them before
    // Load returns.
    mHasShadow = hasShadow;
    mIsLoadFromEditor = false;
    Load(sync ? LOAD_ASYNC::SYNC : LOAD_ASYNC::ASYNC, ZoRenderLayerDef::RL_NPC);
}

void PreLoadMod::LoadModelForEditor()
{
    HOOK_VOID(this);
    mIsLoadFromEditor = true;
    Load(LOAD_ASYNC::ASYNC, 0);
}

void PreLoadMod::Load(LOAD_ASYNC mode, int layer)
{
    // This also ends the waiting for an earlier request.
    ReleaseEntity();
    isLoaded = false;
    if (!GetNode())
        return;
    ZoEntityParam request(PathToLoad());
    request.Priority = LOADPRIORITY::HIGH;
    request.AsyncType = mode;
    request.Layer = layer;
    request.OnLoadResource = {this, &PreLoadMod::OnModelLoaded};

    // Must be set before the pool is asked: OnModelLoaded ignores an answer that nobody waits for,
    // and it may be called from within LoadActorEntity.
    mIsWaiting = true;
    const std::uint32_t number = mRequests;
    ZoActorEntityPool* const pool = ZoEngineRoot::ActorEntityPool();
    const engine::Ref<ZoActorEntity> entity = pool ? pool->LoadActorEntity(request) : nullptr;
    // A listener may have started another load or destroyed the model during the call. If the
    // number was 4 and is now 5, the entity belongs to a request that is over, and storing it
    // would overwrite the newer state.
    if (number != mRequests)
        return;
    mEntity = entity;
    // Without an entity no answer will come, so one is made up here to end the waiting and tell
    // the listeners. If an answer did come, mIsWaiting is false and this does nothing.
    if (!entity)
        OnModelLoaded(ZoEntityMessageParam(ZoMODEL_TYPE::ENTITY));
}

const std::string& PreLoadMod::PathToLoad() const
{
    return isHostPlayer && isModOverride && mHostEntity ? mHostModPath : ModPath;
}

void PreLoadMod::OnModelLoaded(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    // The flag is cleared only by a message of the type ENTITY, as the test stops at the first
    // part for others. A second answer to the same request is dropped.
    if (!message.IsLoadType(ZoMODEL_TYPE::ENTITY) || !std::exchange(mIsWaiting, false))
        return;
    const engine::Ref<ZoActorEntity> entity = mEntity = message.OutActorEntity();
    if (!message.LoadSuccess || !entity)
    {
        ZoLogMan::LogError({"PreLoadMod load model error: ", PathToLoad()});
        ReleaseEntity();
        return Finish();
    }
    entity->HasShadow = mHasShadow; // what he carries takes it over when it loads
    if (isHostPlayer)
        DressAsHost(*entity);
    // Goes through a copy of the list, as destroying a node changes the children. After a failed
    // load the placeholders stay.
    for (engine::Node* const placeholder : std::vector(GetNode()->Children()))
        ZoStelletUtil::Destroy(placeholder, true);
    entity->SetModelAnimatorCullingMode(0); // always animates
    entity->SetUpdateWhenOffscreen(true);
    entity->SetVisibleImmediately(!isHideInit);
    Finish();
}

void PreLoadMod::DressAsHost(ZoActorEntity& entity)
{
    // The type is changed only for the dressing and put back at the end, so later loads of this
    // entity keep their own.
    const LOAD_ASYNC mode = entity.AsyncType;
    if (mHostEntity && mHostEntity->IsResLoaded(ZoMODEL_TYPE::SKIN))
        entity.AsyncType = LOAD_ASYNC::SYNC; // what the player wears is there, and shows from the first frame on
    // In the editor the skins are not set from the paths; the copy below then gets true as its
    // last argument.
    const bool wearsSkins = isHostHighMod && !mIsLoadFromEditor;
    if (wearsSkins)
    {
        entity.SetModelSkin(mHostSkinPath, SkinModelType::Body);
        entity.SetModelSkin(mHostHeadPath, SkinModelType::Head);
    }
    entity.CopyEntityModelAndEffect(mHostEntity, !wearsSkins);
    entity.FashionDyeing(mHostBodyFashionDyeingInfo);
    entity.FashionDyeing(mHostHeadFashionDyeingInfo);
    entity.AsyncType = mode;
}

void PreLoadMod::Finish()
{
    // All flags are settled before the callback, because a listener may call ResetTransform or
    // start the next load. Nothing may follow the callback, or it would change the state of that
    // load.
    mIsSetParent = mIsLoadFromEditor = false;
    isLoaded = true;
    modelLoaded();
}

ZoActorEntity* PreLoadMod::GetEntity() const
{
    HOOK(this);
    // mEntity may already be set while its parts are still on their way, so it is held back until
    // the answer.
    return mIsWaiting ? nullptr : mEntity.Get();
}

void PreLoadMod::ResetTransform()
{
    HOOK_VOID(this);
    // The flag is set only if there is a character, so a call that comes too early doesn't use up
    // the one chance.
    if (GetEntity() && !std::exchange(mIsSetParent, true))
        mEntity->Parent(&GetTransform());
}

void PreLoadMod::DestroyModel()
{
    HOOK_VOID(this);
    if (!mEntity && !isLoaded)
        return;
    ReleaseEntity();
    isLoaded = false;
    modelLoaded = nullptr;
    mHostEntity = nullptr;
    mHostBodyFashionDyeingInfo = mHostHeadFashionDyeingInfo = nullptr;
}

void PreLoadMod::ReleaseEntity()
{
    // Tells a Load that is still inside the call to the pool that its request is over.
    ++mRequests;
    mIsWaiting = mIsSetParent = false;
    // The field is emptied before the pool is called, so the entity can't be given back twice.
    const engine::Ref<ZoActorEntity> entity = std::exchange(mEntity, nullptr);
    if (!entity)
        return;
    if (ZoActorEntityPool* const pool = ZoEngineRoot::ActorEntityPool())
        pool->ReleaseActorEntity(entity);
}

void PreLoadMod::Describe(engine::Fields& f)
{
    f("ModPath", ModPath);
    f("isHostPlayer", isHostPlayer);
    f("isHostHighMod", isHostHighMod);
    f("isModOverride", isModOverride);
    f("isHideInit", isHideInit);
}

void PreLoadMod::Dead()
{
    ReleaseEntity();
    modelLoaded = nullptr;
    mHostEntity = nullptr;
    Component::Dead();
}
