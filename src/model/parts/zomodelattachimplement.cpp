/*
 * Hangs a plain object or a whole actor on a point of a model's skeleton. Load fetches either one
 * by its path, while HangEntity takes an actor that exists already. Finished loads pass through
 * ProcessAttach to AttachToSkeleton, which binds the thing and tells the model. Afterwards Update
 * runs the movers and LateUpdate keeps a carried actor in its place. mIsChildLoadedHere decides
 * how an actor leaves: one loaded here goes back to the pool, one handed over is only set free.
 * Calls to the model may change what hangs here, so several methods check ChildEntity again after
 * them.
 */
#include "model/parts/zomodelattachimplement.h"

#include "action/zoactionparam.h"
#include "effects/zoentityeffectcomponent.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/services/text.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "foundation/contentlayout.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/scopedcount.h"
#include "frame/zoengineroot.h"
#include "model/data/zomodelrecords.h"
#include "model/elementeffectinfo.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"

namespace
{

engine::Ref<engine::Node> msAttachHelper;

// Makes the shared helper node on first use, and again after ReleaseAttachHelper has emptied the
// pointer.
engine::Transform& AttachHelper()
{
    if (!msAttachHelper)
    {
        msAttachHelper = ZoStelletUtil::NewStellet("_AttachHelper");
        ZoStelletUtil::DontDestroyOnLoad(msAttachHelper);
    }
    return msAttachHelper->GetTransform();
}

/// Loads an attachment that is an actor itself. Model files that name each other as attachments would load without end;
/// an actor that loads at once does not know its carrier yet, so the carriers are counted here.
engine::Ref<ZoActorEntity> LoadNestedWeapon(ZoActorEntityPool& pool, const ZoEntityParam& request, int carriers)
{
    constexpr int DEEPEST = 8;
    static int depth = 0;
    const ScopedCount level(depth);
    // Adds the loads nested within this call to the carriers that already hang above. Beyond the
    // limit the result is null, which LoadEntityAsWeapon treats as a failed load.
    return depth + carriers <= DEEPEST ? pool.LoadActorEntity(request) : nullptr;
}

// Leaves the scale alone: the helper has to keep a scale of 1.
void PlaceLike(engine::Transform& placed, const engine::Transform& model)
{
    placed.Rotation(model.Rotation());
    placed.Position(model.Position());
}

/// An entity without a parent would go back to its own local place, which is the middle of the world for most.
void LeaveWhereItIs(ZoActorEntity& entity)
{
    // The caller may hold the last other reference, so the actor is kept alive until its place is
    // restored.
    const engine::Ref<ZoActorEntity> held = &entity;
    const engine::vec3 place = entity.Position(), ahead = entity.Direction();
    entity.Parent(nullptr);
    if (!entity.Transform())
        return;
    entity.Position(place);
    entity.Direction({ahead.x, 0, ahead.z}); // upright, whatever carried it
}

} // namespace

ZoModelAttachImplement::ZoModelAttachImplement() : ZoModelImplement(ZoMODEL_TYPE::ATTACH) {}

ZoModelAttachImplement::~ZoModelAttachImplement()
{
    // Takes this object out of the actor's Carrier, which would otherwise go on naming it.
    ExchangeChild(nullptr);
}

// Moves `root` so that its inner `point` lies on `target`, then makes it a child of `target`. The
// root hangs under the helper while that goes from the point to the target, and so is carried
// along rigidly. Without any turning, a point 0.2 m above the root's origin and a target at height
// 1.5 put the root at 1.3.
bool ZoModelAttachImplement::DoAttach(engine::Transform* root, engine::Transform* point, engine::Transform* target,
                                      bool keepScale)
{
    HOOK(root, point, target, keepScale);
    if (!root || !point || !target)
        return false;
    // LateUpdate asks for this again and again; when nothing has moved, it ends here without
    // changing a parent.
    const bool wasChild = root->Parent() == target;
    if (wasChild && engine::Near(point->Position(), target->Position()) &&
        engine::Near(point->Rotation(), target->Rotation()))
        return true;
    // Hanging the root on something below itself would close the tree into a ring.
    if (target->GetNode()->IsBelow(root->GetNode()))
        return false;

    const engine::vec3 scale = root->LocalScale();
    engine::Transform& helper = AttachHelper();
    helper.LocalScale(engine::vec3(1));
    PlaceLike(helper, *point);
    root->Parent(&helper);
    PlaceLike(helper, *target);
    root->Parent(target);
    // A change of parent recomputes the local scale to keep the size in the world. For a root that
    // hung here already the old value is put back, so that repeated moves do not let it drift; a
    // new one keeps the recomputed scale unless keepScale is set.
    if (keepScale || wasChild)
        root->LocalScale(scale);
    return true;
}

void ZoModelAttachImplement::ReleaseAttachHelper()
{
    ZoStelletUtil::Destroy(std::exchange(msAttachHelper, nullptr));
}

void ZoModelAttachImplement::SetData(ZoModelCompData* record)
{
    HOOK_OVER_VOID(ZoModelImplement::SetData(record), this, record);
    ZoModelImplement::SetData(record);
    // With a record of another kind the three names stay as they were.
    if (const auto* const attachment = GetData<ZoAttachData>())
    {
        HangerName = attachment->HangerName;
        ParentHangPoint = attachment->ParentHangPoint;
        ChildHangPoint = attachment->ChildHangPoint;
    }
}

bool ZoModelAttachImplement::Load()
{
    HOOK_OVER(ZoModelImplement::Load(), this);
    // IsLoaded counts this state as loaded, so there is nothing to fetch and nobody is kept
    // waiting.
    if (State == MODEL_PART_LOAD_STATE::BEFORE_LOADING_ATTACH_FOR_ELEMENT)
        return true;
    if (!PathName.empty() && !HangerName.empty())
    {
        DropElements(); // not when it arrives, for those that are set from here on are meant for it
        return IsModelFile() ? LoadEntityAsWeapon() : ZoModelImplement::Load();
    }

    if (const ZoActorEntity* const actor = Actor(); PathName.empty())
        ZoLogMan::LogError({"attach LoadModelPart error name: ", PathName, " entity: ", actor ? actor->PathName() : "",
                            " guid: ", actor ? engine::Text(actor->GUID()) : ""});
    else
        ZoLogMan::LogError({"attach LoadModelPart error hangerName is empty!!!  name: ", PathName, ActorText(),
                            " hangerName: ", HangerName});
    Fail();
    return true;
}

bool ZoModelAttachImplement::LoadEntityAsWeapon()
{
    HOOK(this);
    DestoryObject();
    // Both have to follow DestoryObject, which clears the flag while it releases the old child.
    // They also have to come before the request, for the callback may run inside it and accepts a
    // weapon only in this state.
    State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
    mIsChildLoadedHere = true;

    ZoEntityParam request(PathName);
    request.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
    request.OnLoadResource = {this, &ZoModelAttachImplement::OnLoadedEntityAsWeapon};
    if (const ZoActorEntity* const actor = Actor())
    {
        request.AsyncType = actor->AsyncType;
        request.Layer = actor->Layer();
    }
    // Taken after DestoryObject, which raises the count itself.
    const std::uint32_t changes = mChildChanges;
    ZoActorEntityPool* const pool = ZoEngineRoot::ActorEntityPool();
    const engine::Ref<ZoActorEntity> weapon = pool ? LoadNestedWeapon(*pool, request, CountCarriers()) : nullptr;
    // The callback may already have run inside the request, and its listeners may have detached or
    // released the weapon or begun another load. The count then differs and this result is out of
    // date: storing it would bring the old weapon back, and failing would hit the newer load.
    if (changes != mChildChanges)
        return weapon != nullptr;
    ExchangeChild(weapon);
    if (!weapon)
        Fail();
    return weapon != nullptr;
}

void ZoModelAttachImplement::OnLoadedEntityAsWeapon(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    const engine::Ref<ZoActorEntity> weapon = message.OutActorEntity();
    // ChildEntity may still be null here, when the message comes before LoadEntityAsWeapon has
    // received its result. A child other than the weapon means that the place has been taken
    // meanwhile.
    if (!message.IsLoadType(ZoMODEL_TYPE::ENTITY) || !weapon || (ChildEntity && ChildEntity != weapon))
        return;
    // Drops late messages, either for a path that has been replaced or after ClearCallBack has set
    // the state back to INIT.
    if (message.Path != PathName || State != MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        return;
    // Even a weapon that failed becomes the child, so that ReleaseChildEntity later gives it back
    // to the pool.
    ExchangeChild(weapon);
    if (!message.LoadSuccess)
        return Fail();

    SetAttachRender(weapon->Stellet());
    ProcessAttach(weapon->Stellet());
    // ProcessAttach tells the model of the binding, and that may have removed or replaced the
    // weapon; the rest is only for one that still hangs here.
    if (ChildEntity != weapon)
        return;
    weapon->PlayAnimationOnLoad();
    if (const ZoActorEntity* const actor = Actor())
        weapon->HasShadow = actor->HasShadow;
    if (ZoModel)
        ZoModel->OnWeaponStelletLoaded();
}

bool ZoModelAttachImplement::OnLoadModelAsset(const std::string& name, engine::Object* asset)
{
    HOOK_OVER(ZoModelImplement::OnLoadModelAsset(name, asset), this, name, asset);
    // False alone does not mean failure, so only LOADING_FAILED is announced.
    if (!ZoModelImplement::OnLoadModelAsset(name, asset))
    {
        if (State == MODEL_PART_LOAD_STATE::LOADING_FAILED)
            NotifyTypeLoaded();
        return false;
    }
    SetAttachRender(mCompObj);
    if (mAttachRender)
        mMaterials.Copy(*mAttachRender);
    ProcessAttach(mCompObj);
    return true;
}

void ZoModelAttachImplement::ClearCallBack()
{
    HOOK_OVER_VOID(ZoModelImplement::ClearCallBack(), this);
    if (State == MODEL_PART_LOAD_STATE::LOADING_COMPONENT && IsModelFile())
        State = MODEL_PART_LOAD_STATE::INIT; // the weapon goes on loading, and is not heard
    ZoModelImplement::ClearCallBack();
}

bool ZoModelAttachImplement::IsLoaded() const
{
    HOOK_OVER(ZoModelImplement::IsLoaded(), this);
    return State == MODEL_PART_LOAD_STATE::LOADING_SUCCEED ||
           State == MODEL_PART_LOAD_STATE::BEFORE_LOADING_ATTACH_FOR_ELEMENT;
}

ZoEntityMessageParam ZoModelAttachImplement::CreateMessageParam(ZoMODEL_TYPE type) const
{
    HOOK_OVER(ZoModelImplement::CreateMessageParam(type), this, type);
    ZoEntityMessageParam message = ZoModelImplement::CreateMessageParam(type);
    // Names the hanger of the last successful binding. HangerName may already be set for the next
    // one.
    message.HangerName = mLastHangerName;
    return message;
}

// Takes over an actor that was loaded elsewhere. A new one first leaves its old carrier, then
// whatever hung or was loading here is cleared away, and only then does it become the child. The
// same actor handed in again is merely bound anew.
void ZoModelAttachImplement::HangEntity(ZoActorEntity& entity)
{
    HOOK_VOID(this, entity);
    if (ChildEntity != &entity)
    {
        // DetachEntity on the old carrier drops that carrier's reference, which may be the last
        // one.
        const engine::Ref<ZoActorEntity> held = &entity;
        if (entity.Carrier) // an actor hangs in one place at a time
            entity.Carrier->DetachEntity();
        ClearCallBack();
        if (ChildEntity || mCompObj)
        {
            DropElements();
            DestoryObject();
        }
        PathName.clear();
        State = MODEL_PART_LOAD_STATE::INIT;
        mIsChildLoadedHere = false;
        // An empty mCCTrans tells LateUpdate that a handed-over actor still has to be bound once
        // it is loaded.
        mCCTrans = nullptr;
        ExchangeChild(&entity);
    }
    if (entity.IsLoaded())
        AttachToSkeleton(true);
    else // it takes its place in the LateUpdate after its load, for which nobody waits here
        State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
}

// Lets the actor go without giving it to the pool; it stays where it was, without a parent. This
// also serves a weapon loaded here that another attachment claims through HangEntity.
void ZoModelAttachImplement::DetachEntity()
{
    HOOK_VOID(this);
    // Needs the child's node, so it has to come before ExchangeChild empties ChildEntity.
    FreeEffects();
    if (const engine::Ref<ZoActorEntity> entity = ExchangeChild(nullptr))
    {
        ++mChildChanges;
        // With an empty name IsTheSameHanger no longer matches, so the same request is not
        // mistaken for one already met.
        mLastHangerName.clear();
        mAttachRender = nullptr;
        // The actor may still be loading, and its message is no longer meant for this attachment.
        entity->OnLoadResource.Remove({this, &ZoModelAttachImplement::OnLoadedEntityAsWeapon});
        entity->EndPassedOnMaterialChanges();
        LeaveWhereItIs(*entity);
        entity->ApplyStelletLayer(); // it had the carrier's
    }
}

void ZoModelAttachImplement::FreeHandedEntity()
{
    HOOK_VOID(this);
    if (IsHandedOver())
        DetachEntity();
}

void ZoModelAttachImplement::DropElements() const
{
    const bool isLoading = State == MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
    if (ZoModel && (mHHTrans.Identity() || isLoading)) // else one may wait for the first that hangs here
        ZoModel->OnCompDestroyObject();
}

void ZoModelAttachImplement::DestoryObject()
{
    HOOK_OVER_VOID(ZoModelImplement::DestoryObject(), this);
    if (ChildEntity && mAttachRender) // OnReset has hidden it, and the weapon goes to another actor
        mAttachRender->Enable(true);
    mAttachRender = nullptr;
    mCCTrans = nullptr;
    mAttachTransDic.Clear();
    // A handed-over actor has to be detached first. ReleaseChildEntity then finds no child; in the
    // other order it would put somebody else's actor into the pool.
    FreeHandedEntity();
    ReleaseChildEntity();
    ReleaseMaterials();
    ZoModelImplement::DestoryObject();
}

void ZoModelAttachImplement::OnResetClass()
{
    HOOK_OVER_VOID(ZoModelImplement::OnResetClass(), this);
    // Has to run before mHHTrans is cleared below, because DropElements looks at it to see whether
    // anything has hung here.
    DropElements(); // they go with their weapon
    ZoModelImplement::OnResetClass();
    mFloatMove.Reset();
    mTrickSurround.Reset();
    HangerName = ParentHangPoint = ChildHangPoint = "";
    mLastHangerName = mLastParentHangPoint = mLastChildHangPoint = "";
    mHHTrans = mFloatTrans = nullptr;
    FollowType = ATTACH_FOLLOW_TYPE::NONE;
    CurPos = engine::vec3(0);
    mCurTime = 0;
    mIsHidden = false;
}

void ZoModelAttachImplement::ProcessAttach(engine::Node* node)
{
    HOOK_VOID(this, node);
    if (!node)
        return;
    // First, so that whoever hears of the binding finds the attachment complete.
    if (ZoModel)
        ZoStelletUtil::SetLayer(node, ZoModel->GetEntityLayer());
    // Rebuilt for each new node, since GetTransformByName looks up the points of a plain object in
    // it.
    mAttachTransDic.Clear();
    mAttachTransDic.AddBelow(*node);
    AttachToSkeleton(true);
}

// Binds what is there and, with `broadcast`, reports it. Without it only the place changes:
// neither the state nor the model hears of it. The model is told even if the binding failed.
bool ZoModelAttachImplement::AttachToSkeleton(bool broadcast)
{
    HOOK(this, broadcast);
    const bool isBound = IsCompMatchSkeleton() && BindInPlainSize();
    // Binding has just put it on the bone. A follower goes back to its last position, so that it
    // does not jump there until the next tick; zero stands for no position yet.
    if (isBound && FollowType != ATTACH_FOLLOW_TYPE::NONE && !engine::Near(CurPos, engine::vec3(0)))
        SetAttachPos(CurPos);
    // Moving the old object to other points neither ends the wait for the new one nor makes its failure good.
    if (isBound && broadcast)
        State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;

    if (const engine::Ref<ZoEntityModel> model = broadcast ? ZoModel : nullptr)
    {
        // Those who are told may let go of this attachment, so it holds itself until the calls are
        // over.
        const engine::Ref<ZoModelAttachImplement> held = this;
        NotifyTypeLoaded();
        if (ZoActorEntity* const actor = model->ActorEntity())
            actor->ResetMaterial();
        model->DoChangeHanger();
        model->CheckAction(); // one that hides the weapons hides this one too
    }
    return isBound;
}

/// Binds it while the actor and its mount have their plain sizes, so that it grows and shrinks with them from now on,
/// even from nothing.
bool ZoModelAttachImplement::BindInPlainSize()
{
    std::vector<std::pair<engine::Ref<engine::Transform>, engine::vec3>> sizes;
    const engine::Ref body = Actor() ? Actor()->Transform() : nullptr;
    // Goes from the actor up to the topmost parent, noting each scale. An actor shrunk to 0 with a
    // ModelScale of 1.2 counts as 1.2 during the binding and is put back to 0 afterwards, so the
    // attachment's local scale is never worked out from 0.
    for (engine::Ref above = body; above; above = above->Parent())
    {
        sizes.emplace_back(above, above->LocalScale());
        above->LocalScale(engine::vec3(above == body ? Actor()->ModelScale() : 1));
    }
    // Taken off while the sizes are plain, it has no parent when DoAttach sees it. DoAttach
    // therefore works out its scale afresh instead of putting the old one back.
    RemoveFromSkeleton();
    const bool isBound = BindToSkeleton();
    for (const auto& [above, size] : sizes)
        if (above)
            above->LocalScale(size);
    return isBound;
}

bool ZoModelAttachImplement::IsCompMatchSkeleton() const
{
    HOOK_OVER(ZoModelImplement::IsCompMatchSkeleton(), this);
    // An actor that is still loading does not count yet.
    return (ChildEntity && ChildEntity->IsLoaded()) || mCompObj;
}

bool ZoModelAttachImplement::BindToSkeleton()
{
    HOOK_OVER(ZoModelImplement::BindToSkeleton(), this);
    if (!ZoModel || !ZoModel->Skeleton() || (!ChildEntity && !mCompObj))
        return false;
    ResetFloatTrans();
    mHHTrans = ZoModel->GetSkeletonTransform(ParentHangPoint);
    // An unknown point is no failure: the thing then hangs on the root of the skeleton.
    if (!mHHTrans)
        mHHTrans = ZoModel->Skeleton()->GetTransform();

    // RemoveFromSkeleton has switched a plain object off, and this switches it on again unless it
    // is hidden. The visibility of a handed-over actor is not touched by a binding.
    if (!IsHandedOver())
        ApplyVisible();
    engine::Node* const node = ChildEntity ? ChildEntity->Stellet() : mCompObj.Get();
    engine::Transform* const root = node ? &node->GetTransform() : nullptr;
    mCCTrans = ZoStelletUtil::GetStelletTransform(node, ChildHangPoint);
    if (!mCCTrans)
    {
        mCCTrans = root;
        ZoLogMan::LogError({"cant find point: ", ChildHangPoint, " in attach: ", node ? node->Name() : ""});
    }
    if (!DoAttach(root, mCCTrans, mHHTrans, false))
    {
        LogFailedBinding();
        return false;
    }

    if (ChildEntity)
        ChildEntity->ResetEntityScale();
    // Noted only after success, so these names tell how it really hangs, while the ones without
    // `Last` tell what is wanted.
    mLastHangerName = HangerName;
    mLastParentHangPoint = ParentHangPoint;
    mLastChildHangPoint = ChildHangPoint;
    return true;
}

// Returns from a new request to what still hangs here. The path and the two points may already
// name the next attachment; they are set back to match the present one, which then counts as
// loaded. A weapon that is not fully loaded cannot be kept.
bool ZoModelAttachImplement::KeepWhatItHas()
{
    HOOK_OVER(ZoModelImplement::KeepWhatItHas(), this);
    const bool hasWeapon = ChildEntity && mIsChildLoadedHere && ChildEntity->IsLoaded();
    if (!mCompObj && !IsHandedOver() && !hasWeapon)
        return false;
    PathName = hasWeapon ? ChildEntity->PathName() : HeldPath();
    ParentHangPoint = mLastParentHangPoint;
    ChildHangPoint = mLastChildHangPoint;
    State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
    return true;
}

void ZoModelAttachImplement::RemoveFromSkeleton()
{
    HOOK_OVER_VOID(ZoModelImplement::RemoveFromSkeleton(), this);
    if (ChildEntity)
        LeaveWhereItIs(*ChildEntity);
    else if (mCompObj)
    {
        // Without a parent it would be seen loose in the world, so it stays off until
        // BindToSkeleton applies its visibility.
        mCompObj->Parent(nullptr);
        mCompObj->Activate(false);
    }
}

bool ZoModelAttachImplement::IsTheSameHanger(const std::string& hanger, const std::string& parentPoint,
                                             const std::string& childPoint, const std::string& path,
                                             ATTACH_FOLLOW_TYPE followType) const
{
    HOOK(this, hanger, parentPoint, childPoint, path, followType);
    // Compares the path with the wanted one but the hanger and points with the last binding. After
    // a failure, or before anything was bound, the answer is false, so that a caller does not take
    // the request for done.
    return State != MODEL_PART_LOAD_STATE::LOADING_FAILED && followType == FollowType && path == PathName &&
           !mLastHangerName.empty() && hanger == mLastHangerName && parentPoint == mLastParentHangPoint &&
           childPoint == mLastChildHangPoint;
}

bool ZoModelAttachImplement::IsTheSameEntityAttach(const std::string& parentPoint, const std::string& childPoint,
                                                   const ZoActorEntity* entity) const
{
    HOOK(this, parentPoint, childPoint, entity);
    // Without an actor, or with both points empty, there is nothing to compare, and it counts as
    // the same.
    if (!entity || (parentPoint.empty() && childPoint.empty()))
        return true;
    return IsLoaded() && parentPoint == mLastParentHangPoint && childPoint == mLastChildHangPoint &&
           entity == ChildEntity.Get();
}

engine::Transform* ZoModelAttachImplement::GetTransformByName(const std::string& name) const
{
    HOOK(this, name);
    if (IsModelFile() && State == MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        return nullptr; // a weapon from the pool is whole before it hangs here
    if (ChildEntity)
        return ChildEntity->GetBindPoint(name);
    // For a plain object an empty name or "default" in any case, such as "Default", means the
    // object itself; other names are searched among its nodes.
    if (mCompObj && (name.empty() || engine::EqualsIgnoringCase(name, "default")))
        return GetTransform();
    return mAttachTransDic.Find(name);
}

// Floating needs only the bone to follow, and circling needs no new binding if it hangs at CCStand
// already. Otherwise it is bound again, silently. The mover starts last, so its position wins over
// that of the binding.
void ZoModelAttachImplement::ChangeAttacherHangPoint(ATTACH_FOLLOW_TYPE followType)
{
    HOOK_VOID(this, followType);
    FollowType = followType;
    if (followType == ATTACH_FOLLOW_TYPE::FLOAT)
        ResetFloatTrans();
    else if (followType != ATTACH_FOLLOW_TYPE::SURROUND || mLastParentHangPoint != ZoModelBoneDef::CCStand)
        AttachToSkeleton(false);
    BeginMove();
}

void ZoModelAttachImplement::BeginMove()
{
    HOOK_VOID(this);
    if (FollowType == ATTACH_FOLLOW_TYPE::SURROUND)
    {
        mFloatMove.Reset();
        // Begin keeps the mover's count, so an attachment that circles already goes on from where
        // it is.
        mTrickSurround.Begin(Actor());
        mTrickSurround.TickSurroundFollow(0); // its first picture shows it on its circle
    }
    else if (FollowType == ATTACH_FOLLOW_TYPE::FLOAT)
    {
        if (mTrickSurround.InUse)
            mTrickSurround.Reset();
        mFloatMove.Begin(Actor());
    }
    else
    {
        mFloatMove.Reset();
        mTrickSurround.Reset();
    }
}

void ZoModelAttachImplement::ResetFloatTrans()
{
    HOOK_VOID(this);
    if (!ZoModel)
        return;
    const bool isFloating = FollowType == ATTACH_FOLLOW_TYPE::FLOAT;
    // Floating follows the wanted point, other kinds keep the right hand's weapon bone ready. If
    // the skeleton lacks the bone, the former one stays.
    if (auto* target = ZoModel->GetSkeletonTransform(isFloating ? ParentHangPoint : ZoModelBoneDef::HHRightHandWeapon))
        mFloatTrans = target;
}

engine::vec3 ZoModelAttachImplement::GetFloatTargetPos() const
{
    HOOK(this);
    return mFloatTrans ? mFloatTrans->Position() : engine::vec3(0);
}

void ZoModelAttachImplement::SetAttachPos(const engine::vec3& position)
{
    HOOK_VOID(this, position);
    if (ChildEntity)
        ChildEntity->Position(position);
    else if (mCompObj)
        mCompObj->GetTransform().Position(position);
    else
        return;
    // Kept so that AttachToSkeleton can restore it after a new binding; with nothing to move the
    // old value stays.
    CurPos = position;
}

void ZoModelAttachImplement::Update()
{
    HOOK_OVER_VOID(ZoModelImplement::Update(), this);
    const double now = engine::Time::Real();
    // An mCurTime of 0 stands for no earlier update, so the first step is 0 long instead of the
    // whole running time. From 100.00 to 100.02 the movers get 0.02 s.
    const auto seconds = static_cast<float>(mCurTime == 0 ? 0 : now - mCurTime);
    mCurTime = now;
    mTrickSurround.TickSurroundFollow(seconds);
    mFloatMove.TickFloatFollow(seconds);
}

// Puts a carried actor back on its point after its own movement or the bone's has shifted it. A
// plain object needs no such step, being a child of the bone.
void ZoModelAttachImplement::LateUpdate()
{
    HOOK_OVER_VOID(ZoModelImplement::LateUpdate(), this);
    if (!ChildEntity || !ChildEntity->IsLoaded() || !ChildEntity->Stellet() || !ChildEntity->Stellet()->IsActive())
        return;
    // This is the first binding of a handed-over actor that was still loading when HangEntity took
    // it.
    if (!mCCTrans && IsHandedOver())
        AttachToSkeleton(true);
    else if (FollowType == ATTACH_FOLLOW_TYPE::NONE) // else a mover has placed it
        DoAttach(ChildEntity->Transform(), mCCTrans, mHHTrans, false);
    // Checked again because the broadcast above may have removed the actor.
    if (ChildEntity)
        ChildEntity->ResetEntityScale();
}

void ZoModelAttachImplement::OnBegin()
{
    HOOK_OVER_VOID(ZoModelImplement::OnBegin(), this);
    if (mAttachRender && ChildEntity)
        ChildEntity->Visible(true);
    if (mAttachRender)
        mAttachRender->Enable(true);
}

void ZoModelAttachImplement::OnReset()
{
    HOOK_OVER_VOID(ZoModelImplement::OnReset(), this);
    FollowType = ATTACH_FOLLOW_TYPE::NONE;
    // With FollowType at NONE this stops both movers; otherwise they would carry it off again
    // after the next line.
    BeginMove();
    DoAttach(GetTransform(), mCCTrans, mHHTrans, false); // a mover may have taken it away
    if (mAttachRender)
        mAttachRender->Enable(false);
    // The element holds the textures that were written into the materials, so it is let go only
    // after these are reset.
    ResetMaterials();
    mElement = nullptr;
}

void ZoModelAttachImplement::SetVisible(bool visible)
{
    HOOK_OVER_VOID(ZoModelImplement::SetVisible(visible), this, visible);
    // Remembered apart from the actual switching, so that later bindings keep to it.
    mIsHidden = !visible;
    ApplyVisible();
}

void ZoModelAttachImplement::ApplyVisible()
{
    if (mCompObj)
        mCompObj->Activate(!IsHidden());
    else if (ChildEntity)
        ChildEntity->HideByCarrier(IsHidden());
}

bool ZoModelAttachImplement::IsHidden() const
{
    // A look that hides the model's attachments spares a handed-over actor with a model of its
    // own. SetVisible(false) hides that one too.
    const bool hasOwnLooks = IsHandedOver() && ChildEntity->Model();
    return mIsHidden || (ZoModel && ZoModel->IsHiddenByLook() && !hasOwnLooks);
}

bool ZoModelAttachImplement::IsHandedOver() const
{
    HOOK(this);
    return ChildEntity && !mIsChildLoadedHere;
}

void ZoModelAttachImplement::SetRenderLayer(int layer, const std::string& exceptHanger)
{
    HOOK_OVER_VOID(ZoModelImplement::SetRenderLayer(layer, exceptHanger), this, layer, exceptHanger);
    // The excepted hanger keeps its layer with all that hangs on it; otherwise a child gets the
    // name passed on for its own attachments.
    if (!exceptHanger.empty() && exceptHanger == HangerName)
        return;
    if (ChildEntity)
        ChildEntity->SetRenderLayer(layer, exceptHanger);
    ZoStelletUtil::SetLayer(mCompObj, layer);
}

void ZoModelAttachImplement::GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach,
                                               bool inCombine) const
{
    HOOK_OVER_VOID(ZoModelImplement::GetActiveRenderer(renderers, inAttach, inCombine), this, renderers, inAttach,
                   inCombine);
    if (inAttach && mAttachRender)
        renderers.push_back(mAttachRender);
}

void ZoModelAttachImplement::SetAttachRender(engine::Node* node)
{
    HOOK_VOID(this, node);
    if (node)
        mAttachRender = node->GetBelow<engine::Renderer>(true);
}

engine::Renderer* ZoModelAttachImplement::GetSpecialRender() const
{
    HOOK(this);
    engine::Renderer* const own = ChildEntity ? ChildEntity->GetSpecialRender(ZoMODEL_TYPE::ATTACH, "") : nullptr;
    return own ? own : mAttachRender.Get();
}

bool ZoModelAttachImplement::ApplyElementInfo(ElementEffectInfo* info)
{
    HOOK(this, info);
    // While a weapon loads, the values would go to the old object. Returning false leaves Dirty
    // set, which marks them as still to be applied.
    if (!info || !mAttachRender || State == MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        return false;
    for (engine::Material* const material :
         ZoModel ? ZoModel->GetMaterials(mAttachRender) : mAttachRender->SharedMaterials())
        if (material)
            info->WriteShaderValues(*material);
    // Keeps the info alive, because it holds the loaded textures that the materials now use.
    if (!info->TexturePathName.empty())
        mElement = info;
    info->Dirty = false;
    return true;
}

void ZoModelAttachImplement::ReleaseMaterials()
{
    HOOK_VOID(this);
    mMaterials.Release();
    mElement = nullptr;
}

void ZoModelAttachImplement::PlayChildEntityActionInEditor(const ZoActionParam& param)
{
    HOOK_VOID(this, param);
    if (ChildEntity)
        ChildEntity->PlayAction(param);
}

bool ZoModelAttachImplement::IsModelFile() const
{
    return PathName.ends_with(ContentLayout::ModExt);
}

// Each change of ChildEntity goes through here, so that the child and its Carrier agree. The old
// child is returned, and a caller that still needs it has to keep that reference.
engine::Ref<ZoActorEntity> ZoModelAttachImplement::ExchangeChild(ZoActorEntity* entity)
{
    // Another attachment may have claimed the actor already, and its entry must not be wiped out.
    if (ChildEntity && ChildEntity->Carrier == this)
        ChildEntity->Carrier = nullptr;
    if (entity)
        entity->Carrier = this;
    return std::exchange(ChildEntity, entity);
}

// Climbs from carrier to carrier: 0 if the actor hangs nowhere, 1 if it hangs on an actor that
// itself hangs nowhere.
int ZoModelAttachImplement::CountCarriers() const
{
    const ZoActorEntity* const actor = Actor();
    return actor && actor->Carrier ? actor->Carrier->CountCarriers() + 1 : 0;
}

/// Takes the actor's effects off what hangs here.
void ZoModelAttachImplement::FreeEffects() const
{
    if (const engine::Ref effects = Actor() ? Actor()->EffectMan() : nullptr)
        effects->LeaveStellet(ChildEntity ? ChildEntity->Stellet() : mCompObj.Get());
}

void ZoModelAttachImplement::ReleaseChildEntity()
{
    // Runs before the exchange, while ChildEntity still leads to the node that the effects are on.
    FreeEffects();
    ++mChildChanges;
    mIsChildLoadedHere = false;
    const engine::Ref<ZoActorEntity> entity = ExchangeChild(nullptr);
    if (!entity)
        return;
    // Changes still running on the materials are stopped before the pool can give the weapon to
    // another actor.
    entity->StopAllMaterialChanges();
    if (ZoActorEntityPool* const pool = ZoEngineRoot::ActorEntityPool())
        pool->ReleaseActorEntity(entity);
}

void ZoModelAttachImplement::LogFailedBinding() const
{
    const std::string model = Actor() ? ModelPath() + " ---inuse: " + engine::Text(Actor()->InUse) : "";
    ZoLogMan::LogError({"AttachNodeInOffset error of hangname: ", HangerName, " attachname:", PathName,
                        " attached bone: ", ParentHangPoint, " attach bone: ", ChildHangPoint, " model: ", model});
}
