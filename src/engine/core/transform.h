#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <optional>

namespace engine
{

/// Where a node stands. The local values are stored, and read back bit for bit. Everything else is computed from them
/// when asked for, so a change holds at once for parents and children.
class Transform : public Component
{
public:
    /// A flag that a moving transform raises, so that nobody has to ask many transforms for their version in every
    /// frame.
    struct MoveFlag : Counted
    {
        bool isRaised = false;
    };

    const vec3& LocalPosition() const { return mPosition; }
    const quat& LocalRotation() const { return mRotation; }
    const vec3& LocalScale() const { return mScale; }
    vec3 LocalEuler() const { return ToEuler(mRotation); }
    void LocalPosition(const vec3& value);
    void LocalRotation(const quat& value);
    void LocalScale(const vec3& value);
    void LocalEuler(const vec3& degrees) { LocalRotation(FromEuler(degrees)); }
    void SetLocal(const vec3& position, const quat& rotation, const vec3& scale);

    // A node that a list arranges has a seat: the place where it belongs. Slides show it elsewhere. All others move the
    // place when they set the position, but only along the axes that they change, and only until a slide goes on.
    /// Gives it a seat where it belongs by now, and puts it there.
    void TakeSeat();
    bool IsSeated() const { return mSeat != nullptr; }
    /// The seat's place, or else the local position.
    const vec3& Place() const { return mSeat ? mSeat->place : mPosition; }
    /// Moves the place, and the node with it, which stays as far aside as it is.
    void Place(const vec3& value);
    /// For slides: shows the seated node at that local position, or as soon as it is let go.
    void ShowAt(const vec3& position);
    /// While a seated node is held, slides leave it in its place. It stays where one has left it before, unless
    /// `putsBack`.
    void HoldSeat(bool isHeld, bool putsBack);
    /// From now on slides lead to the place as it is. Returns how far that is from where they have led.
    vec3 LeadSlidesHere();

    vec3 Position() const { return vec3(LocalToWorld()[3]); }
    quat Rotation() const;
    vec3 Euler() const { return ToEuler(Rotation()); }
    vec3 Scale() const;
    void Position(const vec3& value);
    void Rotation(const quat& value);
    void Euler(const vec3& degrees) { Rotation(FromEuler(degrees)); }

    vec3 Forward() const { return Rotation() * vec3(0, 0, 1); }
    vec3 Right() const { return Rotation() * vec3(1, 0, 0); }
    vec3 Up() const { return Rotation() * vec3(0, 1, 0); }
    void Forward(const vec3& direction) { Rotation(LookRotation(direction)); }

    const mat4& LocalToWorld() const
    {
        if (mWorldIsStale)
            ComputeWorld();
        return mWorld;
    }
    const mat4& WorldToLocal() const;
    /// A number that changes whenever this transform or one above it was changed. It is never 0.
    std::uint32_t Version() const;
    /// Sets the flag to raise whenever the version changes. A transform has only one flag.
    void RaiseOnMove(Ref<MoveFlag> flag) { mMoveFlag = std::move(flag); }
    vec3 ToWorld(const vec3& point) const { return TransformPoint(LocalToWorld(), point); }
    vec3 ToLocal(const vec3& point) const { return TransformPoint(WorldToLocal(), point); }
    /// Turns a direction to the world, with rotation and scale but without position.
    vec3 DirectionToWorld(const vec3& direction) const { return TransformDirection(LocalToWorld(), direction); }
    vec3 DirectionToLocal(const vec3& direction) const { return TransformDirection(WorldToLocal(), direction); }

    /// Turns +z to a point of the world, with +y up. The transform's own position changes nothing.
    void LookAt(const vec3& point);

    Transform* Parent() const { return mParent; }
    /// Moves the node below another one; see Node::Parent.
    void Parent(Transform* parent, bool keepWorld = true);

    void Describe(Fields& f) override;

private:
    friend class Node;

    void Changed()
    {
        if (!mWorldIsStale) // otherwise everything below is stale too
            MarkStale();
    }
    void MarkStale();
    void ComputeWorld() const;
    void Link(Transform* parent);
    void MoveSeat(const vec3& position);

    // The node's tree once more, with the children in no order, so that moving a skeleton touches no node.
    Transform *mParent = nullptr, *mFirstChild = nullptr, *mNextSibling = nullptr, *mPreviousSibling = nullptr;
    vec3 mPosition{0};
    quat mRotation = IDENTITY;
    vec3 mScale{1};
    mutable std::uint32_t mVersion = 1;
    mutable bool mWorldIsStale = false;
    mutable mat4 mWorld{1};
    Ref<MoveFlag> mMoveFlag;

    struct KeptInverse
    {
        mat4 matrix{1};
        std::uint32_t version = 0;
    };
    mutable std::unique_ptr<KeptInverse> mInverse; // few nodes are ever asked for it

    struct Seat
    {
        vec3 place, slidesLeadTo;
        bool isHeld = false;
        std::optional<vec3> aside; // where slides want the node while it is held, as seen from its place
    };
    std::unique_ptr<Seat> mSeat;
};

} // namespace engine
