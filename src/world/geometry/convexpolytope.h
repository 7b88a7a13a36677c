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
    int Degree = 0; // how many patches meet at the vertex; with two or fewer it is no corner any more
};

/// A convex hull that can be made simpler. It removes patches (faces) one by one, always the one whose loss makes the
/// hull grow least. Every step is kept, so a hull with any number of patches can be had again at once. A flat hull
/// becomes a thin slab.
class ConvexPolytope
{
public:
    using Patches = std::vector<std::unique_ptr<Patch>>;

    ConvexPolytope() = default;
    ConvexPolytope(const ConvexPolytope&) = delete;
    ConvexPolytope& operator=(const ConvexPolytope&) = delete;

    /// Takes a finished hull and works out all simpler ones; the simplest one is then the current hull. False for an
    /// unsound hull. Errors are kept as multiples of `error`.
    bool Init(const GiftWrap& hull, float error);
    /// Takes a finished hull with the error base that is set already.
    bool Init(const GiftWrap& hull);
    void Reset();

    /// True when something went wrong: the hull must not be used then.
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
    /// How many vertices the hulls up to the current one have used: the first so many of LstVertecies.
    int CurVNum() const { return mCurVNum; }
    void CurVNum(int value) { mCurVNum = value; }
    /// Every vertex ever made, and what is known of each.
    std::vector<engine::vec3> LstVertecies;
    std::vector<VertexInfo> LstVertexInfo;
    const Patches& LstPatches() const { return mLstPatches; }
    /// Replaces the patches and forgets all steps.
    void LstPatches(Patches value);
    int GetPatchNum() const { return static_cast<int>(mLstPatches.size()); }

    /// Goes to the hull with this many patches. False when there is none.
    bool Goto(int patchNum);
    /// Goes to the simplest hull whose every step had a smaller error than this.
    void Goto(float error);
    /// The number of patches of the hull that Goto(error) goes to.
    int GetLPNByError(float error) const;
    void UndoRemove();
    void RedoRemove();
    bool UndoAll() const { return mCurOperator == -1; }
    bool RedoAll() const { return mCurOperator + 1 == static_cast<int>(mRecords.size()); }
    /// The error of removing the next patch; -1 when no patch can go.
    float GetCurLeastError() const { return mLeastErrorPatch ? mLeastErrorPatch->RemovedError() : -1; }

    /// Writes the current hull into an empty ConvexData.
    void ExportCHData(ConvexData& hull) const;
    /// Finds where planes cut this hull and gives the outline of the cut as seen from above. With `b2ParallelPlanes`
    /// there must be two parallel planes, and the outline covers what lies between them; if their normals are opposite,
    /// the second plane is turned around. False for a steep plane, or when there is no outline.
    bool IntersectPlanesProj2XOZ(std::vector<HalfSpace>& planes, GiftWrap2D& outline, bool b2ParallelPlanes) const;
    AABB GetAABB() const;

    // These test a point as if every patch were moved outwards by a radius.
    const Patch* IsVertexOnPatch(const engine::vec3& point, float inflateRadius) const;
    bool IsVertexOutside(const engine::vec3& point, float inflateRadius) const;
    bool IsVertexInside(const engine::vec3& point, float inflateRadius) const;

    int GetVertexNum() const { return static_cast<int>(LstVertecies.size()); }
    void AddV(const engine::vec3& position, const VertexInfo& info = {});
    /// Adds a point to the list, unless the list has one less than a millimetre away.
    static void AddDifferentV(std::vector<engine::vec3>& points, const engine::vec3& point);
    /// Where the id stands in the list; -1 when it is not there.
    static int FindInArray(int id, const std::vector<int>& ids);

    /// Sets how thick the slab is that a flat hull becomes.
    static void SetHull2DThickness(float thickness) { sHull2DHalfThickness = thickness / 2; }

private:
    struct RemoveOperatorRecord
    {
        std::unique_ptr<Patch> Removed;                  // the patch; null while it is back in the hull
        std::vector<std::pair<Patch*, Patch>> Neighbors; // each neighbour, with its state on the other side of the step
        int VNumAdded;

        void SwapNeighbors();
    };

    /// The corners of the current hull.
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
    std::vector<float> mRemovedErrors; // for each number of patches, the error of the step to one patch fewer
    std::vector<RemoveOperatorRecord> mRecords;
    int mCurOperator = -1; // the last step that was taken
};
