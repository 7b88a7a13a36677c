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
    float PathMoveCheckRadius = 20; // how far the samples below lie apart, but at least 5
    bool ParadeCurve = false;
    std::vector<engine::Ref<ZoBezierSample>> LstPathMoveSamples; // timed from the path's start
    std::vector<AABB> LstPathMoveAABBs;                          // one for each stretch between two samples
    bool DoNotSkip = false;
    bool HighAccuracySample = false;

    /// For scripts.
    static inline engine::Ref<ZoScnDataBezier> TestBezier;

    /// The client has no use for it.
    bool IsSkipInClient() const;
    bool IsClosedCurve() const;
    /// As seen from above; touching ends don't count.
    bool IsSelfIntersect() const;

    std::int32_t GetPointNum() const;
    std::int32_t GetSegNum() const;
    // None for a number that there isn't.
    engine::Ref<ZoBezierPoint> GetPoint(std::int32_t n) const;
    engine::Ref<ZoBezierSeg> GetSegment(std::int32_t n) const;
    std::vector<engine::Ref<ZoBezierSeg>> GetSegments() const;
    engine::Ref<ZoBezierSeg> GetPreSeg(ZoBezierSeg* seg) const;
    engine::Ref<ZoBezierSeg> GetNextSeg(ZoBezierSeg* seg) const;
    /// The segments that end and begin at a point; those that there aren't stay as they were passed.
    bool GetCurPointSeg(std::int32_t point, engine::Ref<ZoBezierSeg>& segpre, engine::Ref<ZoBezierSeg>& segnex) const;

    // Every change makes all segments anew.
    /// At the end, whatever the index.
    engine::Ref<ZoBezierPoint> AddPoint(const engine::vec3& pos, std::int32_t idx = 0);
    /// None, and no change, for an index outside.
    engine::Ref<ZoBezierPoint> InsertPoint(const engine::vec3& pos, std::int32_t idx = 0);
    bool RemovePoint(std::int32_t index);
    /// Numbers the segments by their order.
    void CheckBezier();
    void UpdateBezierCurve();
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
