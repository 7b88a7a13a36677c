#pragma once

#include "world/debug/zodebugrender.h"

class AABB;

/// Draws the edges of a box for developers. It follows the box when that moves, so the box must live as long as the
/// drawing.
class ZoDebugAABB : public ZoDebugRender
{
public:
    using ZoDebugRender::ZoDebugRender;

    void BeginDebug(const AABB& aabb);
    /// Draws another box from now on. An empty box is ignored.
    void SetAABB(const AABB& aabb);
    /// Takes the corners of the box as they are now.
    void SetPointinfo();
    void Update() override;

    /// The points of one line that runs along all edges.
    static std::vector<vec3> Outline(const AABB& aabb);

private:
    const AABB* mDebugAABB = nullptr;
};
