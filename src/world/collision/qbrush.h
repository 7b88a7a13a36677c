#pragma once

#include "world/debug/zodebugmeshrender.h"
#include "world/geometry/halfspace.h"

#include <vector>

class CDBrush;
class ConvexData;

/// Turns a convex hull into the sides of a brush: its faces, then the bevels that keep boxes from sharp edges. The
/// first six sides face -x, +x, -y, +y, -z and +z. One builder serves hull after hull.
class QBrush
{
public:
    /// No bevel joins that many planes.
    static constexpr int MAX_FACE_IN_HULL = 200;

    int GetSideNum() const { return static_cast<int>(mLstQPlanes.size()); }
    const HalfSpace* GetSide(int i) const;
    bool IsBevel(int i) const;

    void Reset();
    /// All of it: false, and no brush, for an empty hull or one with too many faces.
    bool AddBrushBevels(const ConvexData& chData);
    void Export(CDBrush& cdBrush) const;

    // The steps of it.
    bool FlushCH(const ConvexData& chData);
    void AddAngleBevel();
    /// Bevels between slanting edges and the axes; no step of the above.
    bool AddObseluteAngleBevel();

    // Shows the faces in the running scene.
    void DebugRender(bool debug);
    void ClearDebugRender() { mDebugRender.Clear(); }
    void Update();

private:
    struct QPlane
    {
        HalfSpace HS;
        int CHIndex = 0; // the hull's face
        bool Bevel = false;
    };

    bool AddAxialBevels();
    bool HasPlane(const HalfSpace& plane) const;
    bool IsFull(const char* message) const;

    const ConvexData* mCHData = nullptr;
    std::vector<QPlane> mLstQPlanes;
    OwnDrawing<ZoDebugMeshRender> mDebugRender;
};
