// The pose and other settings that an entity keeps for its node, and what it finds on the node.

#include "diagnostics/zologman.h"
#include "entity/components/zoentityshakecomponent.h"
#include "entity/zoentity.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

using engine::quat;
using engine::Ref;
using engine::vec3;

namespace
{

/// The rotation of the entity. A twist turns only the node, so it is taken off.
quat WithoutTwist(const quat& shown, const ZoEntityShakeComponent* shake)
{
    // The twist was multiplied on the right, so its inverse must be too: R * T * conjugate(T) = R
    // for unit quaternions. With a turn of 90 degrees and a twist of 10 about the same axis, the
    // node shows 100 and this gives 90.
    return shake ? shown * glm::conjugate(shake->CurrentTwist()) : shown;
}

// For use after a plain rotation was written to the node, which wipes out the twist. The getters
// take the twist off, so the node has to carry it again.
void TwistAgain(ZoEntityShakeComponent* shake)
{
    if (shake)
        shake->TwistAgain();
}

/// How far a shake has moved the node, along its parent's axes. It does not move the entity, so it is taken off.
vec3 ShakenBy(const ZoEntityShakeComponent* shake)
{
    return shake ? shake->Offset() : vec3(0);
}

// The same for the offset: a plain position was written, and the getters will subtract the offset
// from it.
void ShakeAgain(ZoEntityShakeComponent* shake)
{
    if (shake)
        shake->ShakeAgain();
}

} // namespace

// Brings a node in line with what the entity keeps. The node's own local pose is cleared first, so
// that nothing of it is left when the kept pose, layer and visibility are applied.
void ZoEntity::InitStellet()
{
    HOOK_VOID(this);
    engine::Transform* const transform = Transform();
    if (!transform)
        return;
    TransformExtensions::SetLocalPosition(*transform, vec3(0));
    transform->LocalRotation(engine::IDENTITY);
    ResetEntityScale();
    // The marker means that nobody has set a position yet. It has to go before InitParent, which
    // would otherwise write it to a node without a parent.
    if (mPosition == INVALID_POSITION)
        SetPos(DEFAULT_POSITION);
    InitParent();
    ApplyStelletLayer();
    ApplyStelletVisible();
}

void ZoEntity::InitParent()
{
    HOOK_VOID(this);
    if (mParent)
        return SetParent(mParent);
    // Each setter moves the same node, so the last one wins. Local values go first and world
    // values decide: local (0, 0, 0) and position (5, 0, 0) leave the node at (5, 0, 0).
    SetLocalPos(mLocalPosition);
    SetLocalRotation(mLocalRotation);
    SetPos(mPosition);
    SetRotation(mRotation);
}

void ZoEntity::OnLoadResSetPos()
{
    HOOK_VOID(this);
    SetPos(mPosition);
    SetLocalPos(mLocalPosition);
    SetRotation(mRotation);
    SetLocalRotation(mLocalRotation);
    SetScale(mScale);
}

// Copies the node's present pose into the kept fields: the getters read the node without shake and
// twist, and the setters store what they are given. Without a node the fields are just written
// back to themselves.
void ZoEntity::KeepPose()
{
    SetPos(GetPos());
    SetRotation(GetRotation());
    // The local fields keep their old values when there is no parent.
    if (!mParent)
        return;
    SetLocalPos(GetLocalPos());
    SetLocalRotation(GetLocalRotation());
}

// Changes only the fields, not the node. The marker makes the next InitStellet use the default
// position, unless one is set before that.
void ZoEntity::ForgetPose()
{
    mPosition = INVALID_POSITION;
    mLocalPosition = vec3(0);
    mRotation = mLocalRotation = engine::IDENTITY;
}

// Position

vec3 ZoEntity::GetPos() const
{
    HOOK(this);
    if (!mStellet)
        return mPosition;
    const engine::Transform* const parent = Transform()->Parent();
    const vec3 shaken = ShakenBy(mShakeComp);
    // The offset runs along the parent's axes, so it is turned into world axes before it is
    // subtracted. If the parent is turned half round about Y, an offset of (1, 0, 0) is (-1, 0, 0)
    // in the world, and a node seen at x = 4 belongs to an entity at x = 5.
    return Transform()->Position() - (parent && shaken != vec3(0) ? parent->DirectionToWorld(shaken) : shaken);
}

void ZoEntity::SetPos(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mStellet)
        TransformExtensions::SetPosition(*Transform(), position);
    // Has to follow the write above, which put the node at the bare position.
    ShakeAgain(mShakeComp);
    mPosition = position;
}

void ZoEntity::SetPosFloat3(float x, float y, float z)
{
    HOOK_VOID(this, x, y, z);
    SetPos({x, y, z});
}

vec3 ZoEntity::GetLocalPos() const
{
    HOOK(this);
    // Local position and offset share the parent's axes, so no turning is needed.
    return mStellet ? Transform()->LocalPosition() - ShakenBy(mShakeComp) : mLocalPosition;
}

void ZoEntity::SetLocalPos(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mStellet)
        TransformExtensions::SetLocalPosition(*Transform(), position);
    ShakeAgain(mShakeComp);
    mLocalPosition = position;
}

// Rotation

quat ZoEntity::GetRotation() const
{
    HOOK(this);
    return mStellet ? WithoutTwist(Transform()->Rotation(), mShakeComp) : mRotation;
}

void ZoEntity::SetRotation(const quat& rotation)
{
    HOOK_VOID(this, rotation);
    if (mStellet)
        Transform()->Rotation(rotation);
    TwistAgain(mShakeComp);
    mRotation = rotation;
}

void ZoEntity::SetRotationFloat3(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    // The quaternion takes w first, while callers pass it last.
    SetRotation({w, x, y, z});
}

quat ZoEntity::GetLocalRotation() const
{
    HOOK(this);
    return mStellet ? WithoutTwist(Transform()->LocalRotation(), mShakeComp) : mLocalRotation;
}

void ZoEntity::SetLocalRotation(const quat& rotation)
{
    HOOK_VOID(this, rotation);
    if (mStellet)
        Transform()->LocalRotation(rotation);
    TwistAgain(mShakeComp);
    mLocalRotation = rotation;
}

vec3 ZoEntity::GetDirection() const
{
    HOOK(this);
    // Forward is the Z axis, so an unturned entity gives (0, 0, 1). Without a node the answer is
    // the last vector given to SetDirection, with its length: (0, 0, 5) stays (0, 0, 5).
    return mStellet ? WithoutTwist(Transform()->Rotation(), mShakeComp) * vec3(0, 0, 1) : mDirection;
}

void ZoEntity::SetDirection(const vec3& direction)
{
    HOOK_VOID(this, direction);
    // A zero vector points nowhere, so the entity keeps its rotation.
    if (engine::Near(direction, vec3(0)))
        return;
    mDirection = direction;
    SetRotation(engine::LookRotation(direction));
}

// Parent

engine::Transform* ZoEntity::GetParent() const
{
    HOOK(this);
    return mStellet ? Transform()->Parent() : mParent.Get();
}

void ZoEntity::SetParent(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    // Kept even without a node, so that InitParent can apply it later.
    mParent = parent;
    if (mStellet)
        Transform()->Parent(parent); // components on the node hear of it, and may end the entity
    // Asked for anew, because the node may have gone during the call above.
    engine::Transform* const transform = Transform();
    if (!transform)
        return;
    // The entity takes its kept local pose below the new parent, not its former place in the
    // world. With a local position of (0, 1, 0) and an unturned, unscaled parent at (10, 0, 0),
    // mPosition becomes (10, 1, 0).
    TransformExtensions::SetLocalPosition(*transform, mLocalPosition);
    transform->LocalRotation(mLocalRotation);
    // The rotation just written holds no twist, so none may be taken off it later.
    if (mShakeComp)
        mShakeComp->ForgetTwist();
    if (const vec3 scale = GetEntityScale(); !engine::Near(transform->LocalScale(), scale))
        TransformExtensions::SetLocalScale(*transform, scale);
    // Read before the shake is put back, or the offset would end up in the kept position.
    mPosition = transform->Position();
    mRotation = transform->Rotation();
    ShakeAgain(mShakeComp);
}

// Scale

vec3 ZoEntity::GetScale() const
{
    HOOK(this);
    return mStellet ? Transform()->LocalScale() : mScale;
}

void ZoEntity::GetScaleFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    x = mScale.x, y = mScale.y, z = mScale.z;
}

void ZoEntity::SetScale(const vec3& scale)
{
    HOOK_VOID(this, scale);
    mScale = scale;
    ResetEntityScale();
}

vec3 ZoEntity::GetEntityScale()
{
    HOOK(this);
    return mScale;
}

void ZoEntity::ResetEntityScale()
{
    HOOK_VOID(this);
    if (mStellet)
        TransformExtensions::SetLocalScale(*Transform(), GetEntityScale());
}

// Visibility

void ZoEntity::Visible(bool visible)
{
    HOOK_VOID(this, visible);
    // Showing the entity also lifts the carrier's hiding; hiding it leaves that flag as it is.
    SetVisible(visible, mIsHiddenByCarrier && !visible);
}

void ZoEntity::HideByCarrier(bool hide)
{
    HOOK_VOID(this, hide);
    SetVisible(mVisible, hide);
}

void ZoEntity::SetVisible(bool visible, bool isHiddenByCarrier)
{
    const bool wasVisible = Visible();
    mVisible = visible;
    mIsHiddenByCarrier = isHiddenByCarrier;
    // Both fields are set before this check, so a call that changes both reports at most one
    // change.
    if (Visible() != wasVisible)
        OnVisibleChanged();
}

void ZoEntity::SetVisibleImmediately(bool visible)
{
    HOOK_VOID(this, visible);
    Visible(visible);
    ApplyStelletVisible();
}

void ZoEntity::OnVisibleChanged()
{
    HOOK_VOID(this);
}

void ZoEntity::ApplyStelletVisible()
{
    HOOK_VOID(this);
    // A visible entity that is not placed yet keeps its node inactive.
    if (mStellet)
        mStellet->Activate(Visible() && IsPlaced);
}

bool ZoEntity::ObjectVisible() const
{
    return mStellet ? mStellet->IsActiveItself() : Visible();
}

// Layer

void ZoEntity::SetLayer(int layer)
{
    HOOK_VOID(this, layer);
    mLayer = layer;
    ApplyStelletLayer();
}

void ZoEntity::ApplyStelletLayer()
{
    HOOK_VOID(this);
    if (mStellet)
        ZoStelletUtil::SetLayer(mStellet, mLayer);
}

void ZoEntity::SetRenderLayer(int layer, const std::string& excepthang)
{
    HOOK_VOID(this, layer, excepthang);
    // Layers run from 0 to 31, and a node on an effect layer stays there. mLayer is not changed,
    // so the next ApplyStelletLayer replaces this layer.
    if (layer >= 0 && layer <= 31 && mStellet && !ZoStelletUtil::IsEffectLayer(mStellet->Layer()))
        mStellet->Layer(layer);
}

// What is found on the node

engine::Transform* ZoEntity::GetBindPoint(const std::string& name)
{
    HOOK(this, name);
    return IsLoaded() ? ZoStelletUtil::GetBindPoint(mStellet, name) : nullptr;
}

engine::Transform* ZoEntity::GetBindPoint(const std::string& name, const std::string& attachHangerName, bool isattach)
{
    HOOK(this, name, attachHangerName, isattach);
    // The qualified name calls this class's own version, even if a subclass overrides it.
    return ZoEntity::GetBindPoint(name);
}

engine::Transform* ZoEntity::GetTransform(const std::string& name)
{
    HOOK(this, name);
    return ZoEntity::GetBindPoint(name);
}

std::optional<std::vector<engine::Transform*>> ZoEntity::GetTransforms()
{
    HOOK(this);
    // An empty optional says that there is no node, which differs from an empty list.
    if (!mStellet)
        return {};
    return mStellet->GetAllBelow<engine::Transform>(true);
}

std::vector<engine::Renderer*> ZoEntity::GetActiveRenderer(bool inattach, bool incombine)
{
    HOOK(this, inattach, incombine);
    return ZoStelletUtil::GetStelletRenderer(mStellet);
}

const engine::Node* ZoEntity::LoadedStellet() const
{
    if (!IsLoaded())
        return nullptr;
    // Not being loaded is an ordinary case and gives null silently; being loaded without a node is
    // logged, and still gives null.
    if (!mStellet)
        ZoLogMan::LogException({"GetVarneComponent<T> Error, mStellet == null, PathName : ", mPathName});
    return mStellet;
}
