#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"

/// What the follower of a path does at a point, beside moving on. Scripts give the other numbers their meaning.
enum class SPECIAL_MOVE
{
    SPECIAL_PM_NONE = 0
};

/// A point that a path passes.
class ZoBezierPoint : public engine::Counted
{
public:
    engine::vec3 Pos{0}, Dir{0};
    float Speed = 3;              // units a second
    std::int32_t MoveActFlag = 0; // a SPECIAL_MOVE

    void Reset();
    void CloneData(const ZoBezierPoint* source);
    void Describe(engine::Fields& f);
};

/// A place along a path with the time, in seconds, and the speed at which it is passed.
class ZoBezierSample : public engine::Counted
{
public:
    engine::vec3 Pos{0};
    float Speed = 0, Time = 0;

    void Reset();
    void Describe(engine::Fields& f);
};

/// The points that a path's segments share.
struct ZoBezierPoints : engine::Counted
{
    std::vector<engine::Ref<ZoBezierPoint>> list;
};

/// The curve between two points of a path, and the polyline that stands for it. Its follower speeds up or slows down
/// evenly from one point's speed to the other's.
class ZoBezierSeg : public engine::Counted
{
public:
    std::int32_t HeadIdx = 0, TailIdx = 0;
    engine::vec3 HeadCtrl{0}, TailCtrl{0}; // places, not offsets
    float Length = 0;                      // of the polyline
    float SegTime = 0;
    float Acceleration = 0;
    std::vector<engine::Ref<ZoBezierSample>> LstSamples;
    bool NeedUpdate = false; // the samples were made anew

    void Init(const engine::Ref<ZoBezierPoints>& points, std::int32_t head, std::int32_t tail,
              const engine::vec3& headCtrl, const engine::vec3& tailCtrl);
    /// Makes the samples anew; nothing happens while one of the points is missing.
    void UpdateSegment();
    void Reset();

    /// Where the curve is at u, from 0 to 1; run backwards when told so.
    engine::vec3 Bezier(float u, bool forward = true) const;
    /// The directions of both points blended. Backwards it is turned round, but for the ends.
    engine::vec3 Vector(float u, bool forward = true) const;
    /// On the polyline, so many seconds after the head.
    engine::vec3 GetRuntimePos(float timesec) const;
    engine::vec3 GetRuntimeDir(float timesec) const;

    // None, zero and 0 for a missing point.
    ZoBezierPoint* GetHeadPoint() const;
    ZoBezierPoint* GetTailPoint() const;
    engine::vec3 GetHeadPos() const;
    engine::vec3 GetTailPos() const;
    float GetHeadSpeed() const;
    float GetTailSpeed() const;

    void Describe(engine::Fields& f);

private:
    ZoBezierPoint* Point(std::int32_t index) const;
    int SampleCount() const;
    bool BuildSamples();
    void Append(const engine::vec3& pos);
    void TimeSamples();
    /// The sample before the moment; null when there is none after it.
    const ZoBezierSample* FindChord(float timesec, engine::vec3& direction) const;

    engine::Ref<ZoBezierPoints> mPoints;
};
