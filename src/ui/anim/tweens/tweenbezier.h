#pragma once

#include "engine/widgets/tween/uitweener.h"

/// Moves its node along a curve. All points are positions, and nothing moves the two inner ones.
class TweenBezier : public engine::ValueTweener<TweenBezier, engine::vec3>
{
public:
    using vec3 = engine::vec3;

    vec3 point1{0}, point2{0};
    bool usePoint2 = true;
    bool worldSpace = false;

    TweenBezier() : ValueTweener(vec3(0)) {}
    static TweenBezier* Begin(engine::Node& node, float duration, const vec3& pos);
    static TweenBezier* Begin(engine::Node& node, float duration, const vec3& pos, bool worldSpace);

    vec3 value() const;
    void value(const vec3& position);
    /// Starts again, from where the node is now. Without a duration it stops at its old end.
    void SetDurationAndTargetPosInPlaying(float newDuration, const vec3& pos);
    void SetCurrentValueToStart();
    void SetCurrentValueToEnd();

    void Describe(engine::Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};
