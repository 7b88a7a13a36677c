#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"

/// What somebody who follows a path does at one of its points. Scripts give the other numbers their meaning.
enum class SPECIAL_MOVE
{
    SPECIAL_PM_NONE = 0
};

/// A point through which a path leads.
class ZoBezierPoint : public engine::Counted
{
public:
    engine::vec3 Pos{0}, Dir{0};
    float Speed = 3;              // metres a second
    std::int32_t MoveActFlag = 0; // a number of SPECIAL_MOVE

    void Reset();
    void CloneData(const ZoBezierPoint* source);
    void Describe(engine::Fields& f);
};

/// A position along a path, with the time in seconds and the speed at which the follower passes it.
class ZoBezierSample : public engine::Counted
{
public:
    engine::vec3 Pos{0};
    float Speed = 0, Time = 0;

    void Reset();
    void Describe(engine::Fields& f);
};

/// The points of a path, which its segments share.
struct ZoBezierPoints : engine::Counted
{
    std::vector<engine::Ref<ZoBezierPoint>> list;
};

/// The curve between two points of a path, and a line of short straight pieces (the samples) close to it. Whoever
/// follows the path speeds up or slows down evenly from one point's speed to the other's.
class ZoBezierSeg : public engine::Counted
{
public:
    std::int32_t HeadIdx = 0, TailIdx = 0;
    engine::vec3 HeadCtrl{0}, TailCtrl{0}; // positions in the world, not offsets from the points
    float Length = 0;                      // of the line through the samples, in metres
    float SegTime = 0;
    float Acceleration = 0;
    std::vector<engine::Ref<ZoBezierSample>> LstSamples;
    bool NeedUpdate = false; // the samples have changed

    /// Leads from the point `head` to the point `tail`, both counted from 0. The control points are positions in the
    /// world.
    void Init(const engine::Ref<ZoBezierPoints>& points, std::int32_t head, std::int32_t tail,
              const engine::vec3& headCtrl, const engine::vec3& tailCtrl);
    /// Makes the samples anew. Nothing happens while one of the two points is missing.
    void UpdateSegment();
    void Reset();

    /// The point of the curve at u, from 0 at the head to 1 at the tail. With `forward` false it runs from the tail to
    /// the head.
    engine::vec3 Bezier(float u, bool forward = true) const;
    /// The direction at u, blended from the directions of both points. With `forward` false it points backwards, except
    /// at the two ends.
    engine::vec3 Vector(float u, bool forward = true) const;
    /// Where the follower is this many seconds after the head; at the tail when the time is up.
    engine::vec3 GetRuntimePos(float timesec) const;
    /// Where the follower heads at that time.
    engine::vec3 GetRuntimeDir(float timesec) const;

    // Null, zero or 0 when the point is missing.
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
    /// The sample that the follower has passed last at this time; null when the time is up.
    const ZoBezierSample* FindChord(float timesec, engine::vec3& direction) const;

    engine::Ref<ZoBezierPoints> mPoints;
};
