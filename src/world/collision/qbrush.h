#pragma once

#include "world/debug/zodebugmeshrender.h"
#include "world/geometry/halfspace.h"

#include <vector>

class CDBrush;
class ConvexData;

/// Turns a convex hull into the sides of a brush: its faces, then the bevels (see CDSide). The first six sides face -x,
/// +x, -y, +y, -z and +z. One builder can serve many hulls, one after the other.
class QBrush
{
public:
    /// A brush with that many sides gets no more bevels.
    static constexpr int MAX_FACE_IN_HULL = 200;

    int GetSideNum() const { return static_cast<int>(mLstQPlanes.size()); }
    const HalfSpace* GetSide(int i) const;
    bool IsBevel(int i) const;

    void Reset();
    /// Builds all sides. False, and no brush, for an empty hull or one with too many faces.
    bool AddBrushBevels(const ConvexData& chData);
    /// Writes the sides into a brush.
    void Export(CDBrush& cdBrush) const;

    // The steps of AddBrushBevels.
    bool FlushCH(const ConvexData& chData);
    void AddAngleBevel();
    /// Adds bevels between slanting edges and the axes. AddBrushBevels does not do this.
    bool AddObseluteAngleBevel();

    // Shows the faces in the running scene.
    void DebugRender(bool debug);
    void ClearDebugRender() { mDebugRender.Clear(); }
    void Update();

private:
    struct QPlane
    {
        HalfSpace HS;
        int CHIndex = 0; // the number of the hull's face
        bool Bevel = false;
    };

    bool AddAxialBevels();
    bool HasPlane(const HalfSpace& plane) const;
    bool IsFull(const char* message) const;

    const ConvexData* mCHData = nullptr;
    std::vector<QPlane> mLstQPlanes;
    OwnDrawing<ZoDebugMeshRender> mDebugRender;
};
