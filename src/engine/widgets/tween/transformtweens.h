#pragma once

#include "engine/widgets/tween/uitweener.h"

#include <optional>

namespace engine
{

class TweenPosition : public ValueTweener<TweenPosition, vec3>
{
public:
    bool worldSpace = false;

    TweenPosition() : ValueTweener(vec3(0)) {}
    vec3 value() const;
    void value(const vec3& position);
    /// Starts again from where the node is now, to a new target.
    void SetDurationAndTargetPosInPlaying(float newDuration, const vec3& target);

    /// Sets the position in the way that the tweener does: a seated node keeps its place, and an anchored rectangle is
    /// not pulled back.
    static void Place(Node& node, const vec3& position, bool worldSpace);
    /// The node's local position, or the one to which it is just sliding. For whoever measures it only once.
    static vec3 Destination(const Node& node);

    void Describe(Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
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
