#pragma once

#include "world/geometry/aabb.h"
#include "world/geometry/patch.h"

#include <memory>
#include <vector>

class ConvexData;
class GiftWrap;
class GiftWrap2D;

struct VertexInfo
{
    bool Invalid = false;
    int Degree = 0; // how many patches meet there; with two or fewer it is no corner any more
};

/// A convex hull that can be made simpler: patch by patch it drops those whose loss makes it grow least. Every step is
/// kept, so that any number of patches can be had again at once. A flat hull becomes a thin slab.
class ConvexPolytope
{
public:
    using Patches = std::vector<std::unique_ptr<Patch>>;

    ConvexPolytope() = default;
    ConvexPolytope(const ConvexPolytope&) = delete;

    /// Takes a finished hull and finds all simpler ones; it is at the simplest then. False for an unsound hull. Errors
    /// are kept as multiples of the given one.
    bool Init(const GiftWrap& hull, float error);
    /// With the error base of the last time.
    bool Init(const GiftWrap& hull);
    void Reset();

    /// The result is not to be used.
    bool ExceptionOccur() const { return mExceptionOccur; }
    void ExceptionOccur(bool value) { mExceptionOccur = value; }
    const engine::vec3& Centroid() const { return mCentroid; }
    void Centroid(const engine::vec3& value) { mCentroid = value; }
    float ErrorBase() const { return mErrorBase; }
    void ErrorBase(float value) { mErrorBase = value; }
    int OriginPatchNum() const { return mOriginPatchNum; }
    void OriginPatchNum(int value) { mOriginPatchNum = value; }
    int MinPatchNum() const { return mMinPatchNum; }
    void MinPatchNum(int value) { mMinPatchNum = value; }
    /// The vertices that belong to the current hull come first.
    int CurVNum() const { return mCurVNum; }
    void CurVNum(int value) { mCurVNum = value; }
    /// Every vertex ever made, and what is known of each.
    std::vector<engine::vec3> LstVertecies;
    std::vector<VertexInfo> LstVertexInfo;
    const Patches& LstPatches() const { return mLstPatches; }
    /// The steps taken so far are forgotten.
    void LstPatches(Patches value);
    int GetPatchNum() const { return static_cast<int>(mLstPatches.size()); }

    /// With that many patches; false when there is no such hull.
    bool Goto(int patchNum);
    /// As simple as it gets with smaller errors.
    void Goto(float error);
    int GetLPNByError(float error) const;
    void UndoRemove();
    void RedoRemove();
    bool UndoAll() const { return mCurOperator == -1; }
    bool RedoAll() const { return mCurOperator + 1 == static_cast<int>(mRecords.size()); }
    /// Of the next patch to go; -1 when there is none.
    float GetCurLeastError() const { return mLeastErrorPatch ? mLeastErrorPatch->RemovedError() : -1; }

    /// Into an empty hull.
    void ExportCHData(ConvexData& hull) const;
    /// The outline, from above, of what lies on planes that are not steep, or between two parallel ones. Of two with
    /// opposite normals the second is turned around.
    bool IntersectPlanesProj2XOZ(std::vector<HalfSpace>& planes, GiftWrap2D& outline, bool b2ParallelPlanes) const;
    AABB GetAABB() const;

    // With every patch moved out by a radius.
    const Patch* IsVertexOnPatch(const engine::vec3& point, float inflateRadius) const;
    bool IsVertexOutside(const engine::vec3& point, float inflateRadius) const;
    bool IsVertexInside(const engine::vec3& point, float inflateRadius) const;

    int GetVertexNum() const { return static_cast<int>(LstVertecies.size()); }
    void AddV(const engine::vec3& position, const VertexInfo& info = {});
    /// Unless one of the points lies within a millimetre.
    static void AddDifferentV(std::vector<engine::vec3>& points, const engine::vec3& point);
    /// -1 when it is not there.
    static int FindInArray(int id, const std::vector<int>& ids);

    /// Of the slab that a flat hull becomes.
    static void SetHull2DThickness(float thickness) { sHull2DHalfThickness = thickness / 2; }

private:
    struct RemoveOperatorRecord
    {
        std::unique_ptr<Patch> Removed;                  // none while it stands in the hull
        std::vector<std::pair<Patch*, Patch>> Neighbors; // each with its state on the other side of the step
        int VNumAdded;

        void SwapNeighbors();
    };

    /// Of the current hull.
    std::vector<engine::vec3> Corners() const;
    void AddPatch(const HalfSpace& plane, const std::vector<int>& vids);
    void AddSolid(const GiftWrap& hull);
    bool AddSlab(const GiftWrap& hull);
    void SearchLeastErrorPatch();
    void ReduceAll();
    bool RemovePatch(Patch& patch);

    static inline float sHull2DHalfThickness = 0.05f;

    engine::vec3 mCentroid{0};
    bool mExceptionOccur = false;
    float mErrorBase = 1;
    int mOriginPatchNum = 0, mMinPatchNum = 4;
    int mCurVNum = 0;
    Patches mLstPatches;
    Patch* mLeastErrorPatch = nullptr;
    std::vector<float> mRemovedErrors; // of the step down from each number of patches
    std::vector<RemoveOperatorRecord> mRecords;
    int mCurOperator = -1; // the last step taken
};
