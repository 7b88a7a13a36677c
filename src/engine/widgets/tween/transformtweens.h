#pragma once

#include "engine/widgets/tween/uitweener.h"

#include <optional>

namespace engine
{

/// Makes the values of the node's TweenPositions ways from the place that others give it, as a list does to its cells.
class Detour : public Component
{
public:
    const vec3& Way() const { return mWay; }
    void Way(const vec3& way);
    /// Puts the node in its place until it is let go.
    void Suspend(bool isSuspended);
    /// Forgets where the node was; it stands in its place now.
    void Restart();

    void Describe(Fields& f) override;

private:
    vec3 Place() const;
    void Lead(const vec3& place);

    vec3 mWay{0}, mPlace{0}, mHere{0};
    bool mIsSuspended = false;
};

class TweenPosition : public ValueTweener<TweenPosition, vec3>
{
public:
    bool worldSpace = false;

    TweenPosition() : ValueTweener(vec3(0)) {}
    vec3 value() const;
    void value(const vec3& position);
    /// Starts again from where the node is now, to a new target.
    void SetDurationAndTargetPosInPlaying(float newDuration, const vec3& target);

    /// Sets the position in the way that the tweener does: an anchored rectangle keeps it, instead of being pulled
    /// back.
    static void Place(Node& node, const vec3& position, bool worldSpace);
    /// The node's local position, or the one to which it is just sliding. For whoever measures it only once.
    static vec3 Destination(const Node& node);

    void Describe(Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
    void TakeCurrentValue(bool asStart) override;

private:
    Detour* GetDetour() const;
};

/// Turns the node by Euler angles in degrees. Each angle changes by itself, so 0 to 360 is a full turn.
class TweenRotation : public ValueTweener<TweenRotation, vec3>
{
public:
    TweenRotation() : ValueTweener(vec3(0)) {}
    vec3 value() const;
    void value(const vec3& degrees);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenScale : public ValueTweener<TweenScale, vec3>
{
public:
    TweenScale() : ValueTweener(vec3(1)) {}
    vec3 value() const;
    void value(const vec3& scale);

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

/// Moves the node between two others, by position, rotation and scale. These may move meanwhile.
class TweenTransform : public UITweener
{
public:
    Ref<Transform> from, to; // without `from` the node starts where it is

    static TweenTransform* Begin(Node& node, float duration, Transform* from, Transform* to);
    void Describe(Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    struct Pose
    {
        vec3 position;
        quat rotation;
        vec3 scale;
    };
    static Pose PoseOf(const Transform& transform);

    std::optional<Pose> mOwnStart;
};

} // namespace engine
