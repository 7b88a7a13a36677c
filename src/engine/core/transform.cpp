/*
 * Keeps position, rotation and scale relative to the parent and derives the world matrix from
 * them. Setters end in Changed, and MarkStale passes a change on to the children. ComputeWorld
 * raises the version, by which WorldToLocal sees that its kept inverse is out of date. An optional
 * seat holds a place apart from the position shown, so the two can differ for a while.
 */
#include "engine/core/transform.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/product.h"

namespace engine
{

namespace
{

const auto registeredTransform = Register<Transform>("Transform").Base<Component>();

vec3 Diagonal(const glm::mat3& m)
{
    return {m[0][0], m[1][1], m[2][2]};
}

/// The matrix that leads back from the world. An axis with a scale of 0 gives 0.
mat4 Inverse(const mat4& matrix)
{
    const glm::mat3 turn(matrix);
    if (std::abs(glm::determinant(turn)) > 1e-30f)
        return glm::inverse(matrix);

    glm::mat3 filled = turn;
    bool flat[3];
    // Flat is an axis shorter than 1e-10.
    for (int i = 0; i < 3; ++i)
        flat[i] = glm::dot(turn[i], turn[i]) < 1e-20f;
    for (int i = 0; i < 3; ++i)
        if (flat[i])
        {
            // A flat axis is replaced by a unit vector across the other two, which makes the
            // matrix invertible. If those give no direction either, the plain x, y or z axis
            // stands in.
            const vec3 a = filled[(i + 1) % 3], b = filled[(i + 2) % 3], across = glm::cross(a, b);
            filled[i] = glm::dot(across, across) > 1e-20f ? glm::normalize(across) : vec3(i == 0, i == 1, i == 2);
        }
    if (std::abs(glm::determinant(filled)) < 1e-30f)
        return mat4(0);
    glm::mat3 back = glm::inverse(filled);
    for (int i = 0; i < 3; ++i)
        if (flat[i])
            back[0][i] = back[1][i] = back[2][i] = 0;
    mat4 inverse(back);
    inverse[3] = vec4(-(back * vec3(matrix[3])), 1);
    return inverse;
}

} // namespace

void Transform::LocalPosition(const vec3& value)
{
    MoveSeat(value);
    mPosition = value;
    Changed();
}

void Transform::LocalRotation(const quat& value)
{
    // Of length 1, however often it is turned a little.
    const float length = glm::dot(value, value);
    // `length` is the squared length. Tiny deviations are left alone, and a quaternion of zeros is
    // stored as it is.
    mRotation = length > 0 && std::abs(length - 1) > 1e-4f ? glm::normalize(value) : value;
    Changed();
}

void Transform::LocalScale(const vec3& value)
{
    mScale = value;
    Changed();
}

void Transform::SetLocal(const vec3& position, const quat& rotation, const vec3& scale)
{
    MoveSeat(position);
    mPosition = position;
    mRotation = rotation;
    mScale = scale;
    Changed();
}

void Transform::MoveSeat(const vec3& position)
{
    // The seat follows on the axes that change. With a place of (10, 0, 0) and a position of (5,
    // 0, 0), moving to (5, 3, 0) gives the place (10, 3, 0). It compares with the old mPosition,
    // so callers set that afterwards.
    if (mSeat)
        mSeat->place = glm::mix(mSeat->place, position, glm::notEqual(position, mPosition));
}

void Transform::TakeSeat()
{
    LocalPosition(Place());
    mSeat = std::make_unique<Seat>(mPosition, mSeat ? mSeat->slidesLeadTo : mPosition);
}

void Transform::Place(const vec3& value)
{
    if (!mSeat)
        return LocalPosition(value);
    // The shown position moves as far as the place does: place 10, shown at 12, moved to 20 gives
    // 22.
    mPosition += value - std::exchange(mSeat->place, value);
    Changed();
}

void Transform::ShowAt(const vec3& position)
{
    // Needs a seat. While it is held, the position is not shown; its distance from slidesLeadTo is
    // kept for HoldSeat to apply on release.
    if (mSeat->isHeld)
    {
        mSeat->aside = position - mSeat->slidesLeadTo;
        return LocalPosition(mSeat->place);
    }
    // Set directly, because LocalPosition would pull the place along with the shown position.
    mSeat->place = mSeat->slidesLeadTo;
    mPosition = position;
    Changed();
}

void Transform::HoldSeat(bool isHeld, bool putsBack)
{
    if (!mSeat)
        return;
    if (isHeld && putsBack)
        LocalPosition(mSeat->place);
    mSeat->isHeld = isHeld;
    if (isHeld || !mSeat->aside)
        return;
    mPosition = mSeat->place + *std::exchange(mSeat->aside, std::nullopt);
    Changed();
}

vec3 Transform::LeadSlidesHere()
{
    // Gives how far the place is from slidesLeadTo and closes that gap: 130 against 100 gives 30,
    // and a second call gives 0.
    return mSeat ? mSeat->place - std::exchange(mSeat->slidesLeadTo, mSeat->place) : vec3(0);
}

void Transform::MarkStale()
{
    mWorldIsStale = true;
    if (mMoveFlag)
        mMoveFlag->isRaised = true;
    for (Transform* child = mFirstChild; child; child = child->mNextSibling)
        child->Changed();
}

void Transform::Link(Transform* parent)
{
    // Whatever pointed here, the previous sibling or the parent, now points to the next sibling.
    if (mParent)
        (mPreviousSibling ? mPreviousSibling->mNextSibling : mParent->mFirstChild) = mNextSibling;
    if (mNextSibling)
        mNextSibling->mPreviousSibling = mPreviousSibling;
    mParent = parent;
    mPreviousSibling = nullptr;
    // Goes to the front, so the list runs from the last linked child to the first.
    mNextSibling = parent ? std::exchange(parent->mFirstChild, this) : nullptr;
    if (mNextSibling)
        mNextSibling->mPreviousSibling = this;
}

void Transform::Parent(Transform* parent, bool keepWorld)
{
    if (Node* node = GetNode())
        node->Parent(parent ? parent->GetNode() : nullptr, keepWorld);
}

void Transform::ComputeWorld() const
{
    const mat4 local = Matrix(mPosition, mRotation, mScale);
    mWorld = mParent ? Product(mParent->LocalToWorld(), local) : local;
    mWorldIsStale = false;
    // When the count overflows it goes on at 1, so no computed matrix has version 0.
    mVersion = std::max(mVersion + 1, 1u);
}

const mat4& Transform::WorldToLocal() const
{
    if (!mInverse)
        mInverse = std::make_unique<KeptInverse>();
    // Version also brings mWorld up to date, so it has to be called before mWorld is read.
    if (mInverse->version != Version())
        *mInverse = {Inverse(mWorld), mVersion};
    return mInverse->matrix;
}

std::uint32_t Transform::Version() const
{
    LocalToWorld();
    return mVersion;
}

quat Transform::Rotation() const
{
    quat rotation = OrIdentity(mRotation);
    for (const Transform* parent = Parent(); parent; parent = parent->Parent())
        rotation = OrIdentity(parent->mRotation) * rotation;
    return rotation;
}

vec3 Transform::Scale() const
{
    // Turning the world matrix back leaves the scale on the diagonal: 2 on the parent and 3 here
    // give 6 without rotations. The transpose equals the inverse only for a rotation of length 1,
    // hence the normalising.
    return Parent() ? Diagonal(glm::transpose(glm::mat3_cast(glm::normalize(Rotation()))) * glm::mat3(LocalToWorld()))
                    : mScale;
}

void Transform::Position(const vec3& value)
{
    const Transform* parent = Parent();
    LocalPosition(parent ? parent->ToLocal(value) : value);
}

void Transform::Rotation(const quat& value)
{
    // Of length 1, however often it is turned a little.
    const Transform* parent = Parent();
    // Takes the parent's turn off the wanted one: 120 degrees in the world under a parent turned
    // by 90 about the same axis leaves 30.
    LocalRotation(glm::normalize(parent ? glm::inverse(parent->Rotation()) * OrIdentity(value) : value));
}

void Transform::LookAt(const vec3& point)
{
    const vec3 direction = Normalised(point - Position());
    // A point at its own position gives no direction, and the rotation stays.
    if (direction != vec3(0))
        Rotation(LookRotation(direction));
}

void Transform::Describe(Fields& f)
{
    f("position", mPosition);
    f("rotation", mRotation);
    f("scale", mScale);
    // Reading writes the members without the setters, so the change is announced here.
    if (f.IsReading())
        Changed();
}

} // namespace engine
