/*
 * Makes bones trail behind their animated pose. First links a bone to its children and adds the
 * component where it is missing. Only a root acts on Late; it bends itself and then calls
 * UpdateBone down the tree, parents first, because a child's world position depends on its parent.
 */
#include "effects/art/swingbone.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "script/hook.h"

namespace
{

const auto swingBoneRegistered = engine::Register<SwingBone>("SwingBone");

engine::quat Swung(const engine::quat& from, const engine::quat& to, float drag)
{
    // With a drag of 50, a frame of 0.01 seconds covers half the way; from 0.02 seconds on, the
    // clamp stops it at `to`.
    return engine::Nlerp(from, to, std::clamp(drag * engine::Time::Frame(), 0.0f, 1.0f));
}

} // namespace

void SwingBone::First()
{
    HOOK_VOID(this);
    mHasStarted = true;
    for (const engine::Ref<engine::Node>& child : GetNode()->Children())
    {
        SwingBone* bone = child->Get<SwingBone>();
        if (!bone)
        {
            bone = child->Add<SwingBone>();
            bone->drag = drag;
            bone->angelDrag = angelDrag;
        }
        bone->mIsRoot = false;
        mBones.emplace_back(bone);
    }
}

void SwingBone::Enabled()
{
    HOOK_VOID(this);
    // Zero and identity mean that nothing is remembered, so Bend does not swing from an old pose.
    mLastPos = engine::vec3(0);
    mLastRot = engine::IDENTITY;
}

void SwingBone::Late()
{
    HOOK_VOID(this);
    if (mIsRoot)
        UpdateBone();
}

void SwingBone::UpdateBone()
{
    HOOK_VOID(this);
    if (!mHasStarted || !GetNode())
        return;
    Bend();
    for (SwingBone* const bone : mBones)
    {
        if (!bone)
            continue;
        if (affectChild)
        {
            bone->affectChild = true;
            bone->drag = drag;
            bone->angelDrag = angelDrag;
        }
        bone->UpdateBone();
    }
}

void SwingBone::Bend()
{
    engine::Transform& bone = GetTransform();
    if (!engine::Near(mLastRot, engine::IDENTITY))
        bone.Rotation(Swung(mLastRot, bone.Rotation(), angelDrag));

    const engine::vec3 position = bone.Position();
    if (const engine::quat rotation = bone.Rotation(); !engine::Near(mLastRot, rotation))
    {
        mLastRot = rotation;
        if (bone.Parent() && !engine::Near(mLastPos, engine::vec3(0)) && !engine::Near(mLastPos, position))
        {
            const engine::vec3 joint = bone.Parent()->Position();
            // Seen from the parent's joint, this arc turns the bone back to where it last was;
            // `drag` then brings it part of the way to `rotation`.
            mLastRot = engine::FromTo(position - joint, mLastPos - joint) * rotation;
            bone.Rotation(Swung(mLastRot, rotation, drag));
        }
    }
    mLastPos = position;
}

void SwingBone::Describe(engine::Fields& f)
{
    f("drag", drag);
    f("angelDrag", angelDrag);
    f("affectChild", affectChild);
}
