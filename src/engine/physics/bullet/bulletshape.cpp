#include "engine/physics/bullet/bulletshape.h"

#include "engine/core/transform.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>

#include <algorithm>

namespace engine
{

namespace
{

constexpr float THINNEST = 0.01f, LARGEST = 1e5f; // halves, in metres

bool IsWithinWorld(const vec3& v)
{
    return glm::all(glm::lessThan(glm::abs(v), vec3(LARGEST)));
}

vec3 BodyScale(const Transform& node)
{
    if (!IsMirrored(node))
        return node.Scale();
    const glm::mat3 scaled = glm::transpose(glm::mat3_cast(BodyRotation(node))) * glm::mat3(node.LocalToWorld());
    return {scaled[0][0], scaled[1][1], scaled[2][2]};
}

} // namespace

bool IsMirrored(const Transform& node)
{
    return glm::determinant(glm::mat3(node.LocalToWorld())) < 0;
}

quat BodyRotation(const Transform& node)
{
    const glm::mat3 axes(node.LocalToWorld());
    return IsMirrored(node) ? LookRotation(axes[2], axes[1]) : node.Rotation();
}

void BodyRotation(Transform& node, const quat& rotation)
{
    if (!IsMirrored(node))
        return node.Rotation(rotation);
    const glm::mat3 turn = glm::mat3_cast(rotation * glm::inverse(BodyRotation(node)));
    const glm::mat3 parent = node.Parent() ? glm::mat3(node.Parent()->LocalToWorld()) : glm::mat3(1);
    const quat turnOnParent = glm::quat_cast(glm::inverse(parent) * turn * parent);
    node.LocalRotation(glm::normalize(turnOnParent * OrIdentity(node.LocalRotation())));
}

ShapeForm ShapeForm::Of(const Collider* collider)
{
    if (!collider)
        return {};
    // In steps, or the rounding of a turning node's scale would make it a new shape each time.
    const vec3 scale = glm::round(BodyScale(collider->GetTransform()) * 1024.0f) / 1024.0f, size = glm::abs(scale);
    ShapeForm form;
    if (const auto* box = dynamic_cast<const BoxCollider*>(collider))
        form = {BOX, box->centre * scale, glm::abs(box->size) * size / 2.0f, 1, {}};
    else if (const auto* sphere = dynamic_cast<const SphereCollider*>(collider))
        form = {SPHERE, sphere->centre * scale, vec3(sphere->radius * std::max({size.x, size.y, size.z})), 1, {}};
    else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(collider))
    {
        const int axis = capsule->Axis();
        const float radius = capsule->radius * std::max(size[(axis + 1) % 3], size[(axis + 2) % 3]);
        form = {CAPSULE, capsule->centre * scale, vec3(radius), axis, {}};
        form.half[axis] = std::max(capsule->height * size[axis] / 2, radius);
    }
    else if (const auto* ground = dynamic_cast<const GroundCollider*>(collider); ground && ground->shape)
        form = {GROUND, vec3(0), vec3(1), 1, ground->shape};
    if (!IsWithinWorld(form.half) || !IsWithinWorld(form.centre))
        return {};
    form.half = glm::max(form.half, THINNEST);
    return form;
}

template <class T, class... Arguments>
T* BulletShape::Add(Arguments&&... arguments)
{
    mShapes.push_back(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    return static_cast<T*>(mShapes.back().get());
}

BulletShape::BulletShape(const ShapeForm& form)
{
    if (form.kind == ShapeForm::BOX)
        Add<btBoxShape>(ToBullet(form.half));
    else if (form.kind == ShapeForm::CAPSULE)
        AddCapsule(form);
    else if (form.kind == ShapeForm::GROUND)
        AddGround(*form.ground);
    else
        Add<btSphereShape>(form.half.x);
}

void BulletShape::AddCapsule(const ShapeForm& form)
{
    const float radius = form.half[(form.axis + 1) % 3], straight = 2 * (form.half[form.axis] - radius);
    if (form.axis == 0)
        Add<btCapsuleShapeX>(radius, straight);
    else if (form.axis == 1)
        Add<btCapsuleShape>(radius, straight);
    else
        Add<btCapsuleShapeZ>(radius, straight);
}

void BulletShape::AddGround(const GroundShape& ground)
{
    auto* all = Add<btCompoundShape>();
    for (const GroundShape::Solid& solid : ground.solids)
    {
        if (!IsWithinWorld(solid.position) || !IsWithinWorld(solid.size) || !IsWithinWorld(solid.euler))
            continue;
        const btVector3 half = ToBullet(glm::max(solid.size / 2.0f, THINNEST));
        const btTransform place = ToBullet(solid.position, FromEuler(solid.euler));
        if (solid.isRound)
            all->addChildShape(place, Add<btCylinderShape>(half));
        else
            all->addChildShape(place, Add<btBoxShape>(half));
    }

    const int columns = ground.columns, rows = ground.Rows();
    if (columns < 2 || rows < 2 || !(ground.cellSize >= THINNEST) || !IsWithinWorld({ground.corner, ground.cellSize}) ||
        !std::ranges::all_of(ground.heights, [](float height) { return std::abs(height) < LARGEST; }))
        return;
    mHeights = ground.heights;
    const auto [lowest, highest] = std::ranges::minmax(mHeights);
    auto* field = Add<btHeightfieldTerrainShape>(columns, rows, mHeights.data(), lowest, highest, 1, false);
    field->setLocalScaling({ground.cellSize, 1, ground.cellSize});
    // Bullet puts the middle of the field's box at the origin.
    const vec2 middle = ground.corner + vec2(columns - 1, rows - 1) * ground.cellSize / 2.0f;
    all->addChildShape(ToBullet({middle.x, (lowest + highest) / 2, middle.y}, IDENTITY), field);
}

} // namespace engine
