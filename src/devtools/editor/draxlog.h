#pragma once

#include "engine/core/node.h"

/// Watches the position or rotation of a node, and logs when it differs from the value that was logged last.
class ShowVectorChangeBase
{
public:
    using Transform = engine::Transform;
    using vec3 = engine::vec3;

    bool showLog = false;
    bool checkX = false, checkY = true, checkZ = false;
    bool isAnd = false; // whether all checked axes must have changed, not just one
    bool isLocal = false;
    float minDiff = 0.1f;

    virtual ~ShowVectorChangeBase() = default;

    void CheckVectorChange(const Transform& transform, std::string_view tag);
    bool IsShowChangeLog(const vec3& old, const vec3& current) const;
    /// Tells for each checked axis whether it has changed. The flags of the others are not written.
    void IsXYZChanged(const vec3& old, const vec3& current, bool& x, bool& y, bool& z) const;
    bool IsChanged(float old, float current) const;
    vec3 GetVector(const Transform& transform) const;
    std::string GetVectorNameWithLocalOrWorld() const;

    virtual vec3 GetLocalVector(const Transform& transform) const = 0;
    virtual vec3 GetWorldVector(const Transform& transform) const = 0;
    virtual std::string GetVectorName() const = 0;

    void Describe(engine::Fields& f);

private:
    vec3 mVector{0};
};

class ShowPositionChange : public ShowVectorChangeBase
{
public:
    vec3 GetLocalVector(const Transform& transform) const override { return transform.LocalPosition(); }
    vec3 GetWorldVector(const Transform& transform) const override { return transform.Position(); }
    std::string GetVectorName() const override { return "Position"; }
};

/// Watches the rotation in degrees. A small turn across 0 looks like a change of nearly 360.
class ShowRotationChange : public ShowVectorChangeBase
{
public:
    vec3 GetLocalVector(const Transform& transform) const override { return transform.LocalEuler(); }
    vec3 GetWorldVector(const Transform& transform) const override { return transform.Euler(); }
    std::string GetVectorName() const override { return "Rotation"; }
};

/// Put this on a node to find out what happens to it, and when. It logs when the node is made, switched, moved or
/// destroyed, with the name of the step in which it noticed that.
class DraxLog : public engine::Component
{
public:
    ShowPositionChange showPositionChange;
    ShowRotationChange showRotationChange;
    bool showChildParentChangeLog = false;

    engine::Transform& target() const { return GetTransform(); }
    void ShowDebug(std::string_view tag) const;
    void CheckTransformLog(std::string_view tag);

    void Created() { ShowDebug("Created"); }
    void Enabled() { ShowDebug("Enabled"); }
    void First() { ShowDebug("First"); }
    void EachFrame() { CheckTransformLog("EachFrame"); }
    void Late() { CheckTransformLog("Late"); }
    void ParentChanging() { ShowFamilyChange("ParentChanging"); }
    void ParentChanged() { ShowFamilyChange("ParentChanged"); }
    void ChildrenChanged() { ShowFamilyChange("ChildrenChanged"); }
    void Disabled() { ShowDebug("Disabled"); }
    void Destroyed() { ShowDebug("Destroyed"); }
    void Describe(engine::Fields& f) override;

private:
    void ShowFamilyChange(std::string_view tag) const;
};
