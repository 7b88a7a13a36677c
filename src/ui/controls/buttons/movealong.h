#pragma once

#include "engine/core/transform.h"

#include <vector>

/// Keeps a node, mostly one with a trail, going round a closed path.
class MoveAlongBase : public engine::Component
{
public:
    using vec3 = engine::vec3;

    float Speed = 1;
    bool IsLocal = true; // else the path is the world's
    bool MoveOnStart = true;

    virtual void StartMove();
    void StopMove();
    virtual void Reset();
    virtual float GetSpeed() const;
    /// Switches the component's own node on or off. While it is off, the target stands still.
    void Show(bool isShow);

    vec3 GetPosition() const;
    void SetPosition(const vec3& position);
    engine::quat GetRotation() const;
    void SetRotation(const engine::quat& rotation);

    virtual void First();
    virtual void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    virtual void ApplyDelta(float seconds) = 0;
    engine::Transform& Target() const { return mTarget ? *mTarget : GetTransform(); }

    engine::Ref<engine::Transform> mTarget; // null: the own node
    bool mIsMoving = false;
};

/// Moves the target clockwise round a circle, `Speed` turns a second, with its up axis pointing outward.
class MoveAlongCircle : public MoveAlongBase
{
public:
    float R = 0;
    vec3 Center{0};

    void Describe(engine::Fields& f) override;

protected:
    void ApplyDelta(float seconds) override;
};

/// Moves the target from corner to corner. It stays on each corner until the next frame, and stops for good where two
/// corners in a row are equal.
class MoveAlongPolygon : public MoveAlongBase
{
public:
    /// Local units a second at a speed of 1.
    static constexpr float LOCAL_SPEED_RATIO = 350;

    std::vector<vec3> Vertexes;

    void InitVertexes(const std::vector<vec3>& vertexes);
    void StartMove() override;
    /// Puts the target on the first corner. It goes on in the direction of the edge that it was on.
    void Reset() override;
    float GetSpeed() const override;

    void First() override;
    void Describe(engine::Fields& f) override;

protected:
    void ApplyDelta(float seconds) override;

private:
    std::size_t mIndex = 0; // the corner at which its edge begins
};
