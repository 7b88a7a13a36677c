#pragma once

#include "scene/data/paths/zobezierseg.h"
#include "world/geometry/aabb.h"

enum class BEZIER_LOOP
{
    LOOP_ONEWAY = 0,
    LOOP_CICLE = 1,
    LOOP_RETURN = 2
};

/// A path through the map: points, and the curves between them. Segment i joins the points i and i + 1.
class ZoScnDataBezier : public ZoScnData
{
public:
    ZoScnDataBezier() : ZoScnData(ScnDataType::SDT_BEZIER) {}

    std::uint32_t NextPathID = 0;
    BEZIER_LOOP LoopType = BEZIER_LOOP::LOOP_ONEWAY;
    bool PassMapVail = false;
    bool HighAccuracy = false;
    bool PathMoveCurve = false;
    float PathMoveCheckRadius = 20; // the distance between the samples below, in metres; 5 at least
    bool ParadeCurve = false;
    std::vector<engine::Ref<ZoBezierSample>> LstPathMoveSamples; // their time counts from the start of the path
    std::vector<AABB> LstPathMoveAABBs;                          // a box around the path between each two samples
    bool DoNotSkip = false;
    bool HighAccuracySample = false;

    /// A place where scripts can keep a path for tests. The client does not use it.
    static inline engine::Ref<ZoScnDataBezier> TestBezier;

    /// Whether the client leaves this path out, because only the server needs it.
    bool IsSkipInClient() const;
    bool IsClosedCurve() const;
    /// Whether the path crosses itself, as seen from above. Ends that only touch do not count.
    bool IsSelfIntersect() const;

    std::int32_t GetPointNum() const;
    std::int32_t GetSegNum() const;
    // Both are counted from 0. Null when there is no point or segment with this number.
    engine::Ref<ZoBezierPoint> GetPoint(std::int32_t n) const;
    engine::Ref<ZoBezierSeg> GetSegment(std::int32_t n) const;
    engine::Ref<ZoBezierSeg> GetPreSeg(ZoBezierSeg* seg) const;
    engine::Ref<ZoBezierSeg> GetNextSeg(ZoBezierSeg* seg) const;

    std::vector<engine::Ref<ZoBezierSeg>> GetSegments() const;
    /// Finds the segments before and after a point. False when there is no such point. At an end of the path the
    /// missing segment's parameter is not changed.
    bool GetCurPointSeg(std::int32_t point, engine::Ref<ZoBezierSeg>& segpre, engine::Ref<ZoBezierSeg>& segnex) const;

    // Each change of the points makes the samples of all segments anew.
    /// Adds a point at the end. `idx` is not used.
    engine::Ref<ZoBezierPoint> AddPoint(const engine::vec3& pos, std::int32_t idx = 0);
    /// Adds a point before the one with this index. Null, and no change, for an index outside the path.
    engine::Ref<ZoBezierPoint> InsertPoint(const engine::vec3& pos, std::int32_t idx = 0);
    bool RemovePoint(std::int32_t index);
    /// Makes segment i join the points i and i + 1 again.
    void CheckBezier();
    void UpdateBezierCurve();
    /// Fills the lists of path move samples and their boxes.
    void GeneratePathMoveSamples();

    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<ZoBezierSeg> NewSegment(std::int32_t head, const engine::vec3& headCtrl, const engine::vec3& tailCtrl);

    engine::Ref<ZoBezierPoints> mPoints = engine::Make<ZoBezierPoints>();
    std::vector<engine::Ref<ZoBezierSeg>> mSegments;
};
