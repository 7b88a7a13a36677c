#pragma once

#include "engine/physics/groundcollider.h"

#include <btBulletDynamicsCommon.h>

#include <memory>

namespace engine
{

inline btVector3 ToBullet(const vec3& v)
{
    return {v.x, v.y, v.z};
}

inline btTransform ToBullet(const vec3& position, const quat& rotation)
{
    return btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w).normalized(), ToBullet(position));
}

inline vec3 FromBullet(const btVector3& v)
{
    return {v.x(), v.y(), v.z()};
}

inline quat FromBullet(const btQuaternion& q)
{
    return {q.w(), q.x(), q.y(), q.z()};
}

// Bullet knows no mirrored bodies: the body of a mirrored node has its x axis pointing the other way.
bool IsMirrored(const Transform& node);
quat BodyRotation(const Transform& node);
void BodyRotation(Transform& node, const quat& rotation);

/// A collider's shape in metres, with its node's scale applied.
struct ShapeForm
{
    enum Kind
    {
        NONE,
        BOX,
        SPHERE,
        CAPSULE,
        GROUND
    };
    Kind kind = NONE;
    vec3 centre{0};  // on the body's axes
    vec3 half{0.1f}; // half the size of the box around it
    int axis = 1;
    Ref<GroundShape> ground;

    /// The form of a collider. It is NONE for kinds that bodies don't meet, and for sizes that are not finite.
    static ShapeForm Of(const Collider* collider);
    bool operator==(const ShapeForm&) const = default;
};

/// What Bullet makes of a form, about the form's centre. NONE gives a small ball, so that a body has some inertia.
class BulletShape
{
public:
    explicit BulletShape(const ShapeForm& form);

    btCollisionShape& Get() const { return *mShapes.front(); }

private:
    template <class T, class... Arguments>
    T* Add(Arguments&&... arguments);
    void AddCapsule(const ShapeForm& form);
    void AddGround(const GroundShape& ground);

    std::vector<float> mHeights; // Bullet only points to them
    std::vector<std::unique_ptr<btCollisionShape>> mShapes;
};

} // namespace engine
