#pragma once

#include "world/debug/zodebugrender.h"

class AABB;

/// The edges of a box. It follows the box, which must stay as long as it is drawn.
class ZoDebugAABB : public ZoDebugRender
{
public:
    using ZoDebugRender::ZoDebugRender;

    void BeginDebug(const AABB& aabb);
    /// An empty box changes nothing.
    void SetAABB(const AABB& aabb);
    void SetPointinfo();
    void Update() override;

    /// One line along all edges.
    static std::vector<vec3> Outline(const AABB& aabb);

private:
    const AABB* mDebugAABB = nullptr;
};
